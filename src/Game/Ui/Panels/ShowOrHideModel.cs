using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Stops drawing the city while a panel covers the whole screen. It waits a second, so that a short look at a panel doesn't make
/// the city blink.
/// </summary>
public partial class ShowOrHideModel : Component
{
    private const float HideDelay = 1;

    public static ShowOrHideModel? Instance;

    /// <summary>Shows or hides the city; null until it was first entered.</summary>
    public static ShowDele? ShowEvent;

    /// <summary>Requests are obeyed.</summary>
    public bool IsControl = true;

    private int m_orgCullingMask;
    private ShowType m_ShowType;

    public delegate void ShowDele(bool isShow);

    private enum ShowType { None, Show, Hide }

    protected override void OnCreated()
    {
        Instance = this;
        ShowEvent = ShowHandler;
        EventManager.Instance.AddListener<Evt_ShowOrHideModelControl>(SetControl);
        if (Camera.Main is { } camera)
            m_orgCullingMask = camera.LayerMask;
    }

    protected override void OnDestroyed() => EventManager.Instance.RemoveListener<Evt_ShowOrHideModelControl>(SetControl);

    private void SetControl(Evt_ShowOrHideModelControl e) => IsControl = e.IsActive;

    private void ShowHandler(bool show)
    {
        var wanted = show ? ShowType.Show : ShowType.Hide;
        if (this == null || !IsControl || m_ShowType == wanted)
            return;
        m_ShowType = wanted;
        if (!show)
        {
            Tick.AddCallback(Hide, HideDelay, 1);
            return;
        }

        Tick.RemoveCallback(Hide);
        Hide();
        m_ShowType = ShowType.None;
    }

    private void Hide()
    {
        if (this != null && Camera.Main is { } camera)
            camera.LayerMask = m_ShowType == ShowType.Hide ? 0 : m_orgCullingMask;
    }
}
