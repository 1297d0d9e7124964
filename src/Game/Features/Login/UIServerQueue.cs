using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where the player stands while too many want to enter at once; each notice of the server brings new numbers.</summary>
public sealed class UIServerQueue : GUIBase
{
    private const int ClockLayout = 110071;

    public GUISingleLabel label;
    public GUISingleLabel label2;
    public GUISingleLabel hintLabel;
    public GUISingleButton ensureBtn;

    private int numberOfPeople;

    /// <summary>Seconds still to wait, as far as the server can tell.</summary>
    private float waittimeS;

    public override UIPanelID GetUIKey() => UIPanelID.UIServerQueue;

    /// <summary>The place in the queue, and the seconds to wait.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [int place, float wait, ..])
            (numberOfPeople, waittimeS) = (place, wait);
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        ensureBtn.onClick = OnGiveUp;
        CallEvery(OnSecond, 1, 1);
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        hintLabel.text = $"[{Label.Escape(Global.SelectedServer?.name ?? "")}]{TI18N.GetLang(100399)}";
        label.SetLabelConfig(ClockLayout);
        ShowNumbers();
    }

    private void OnSecond()
    {
        waittimeS = Math.Max(0, waittimeS - 1);
        ShowNumbers();
    }

    private void ShowNumbers()
    {
        label.text = TimeManager.Instance.GetTimeClockText((long)waittimeS);
        label2.text = TI18N.GetLang(102368) + numberOfPeople + TI18N.GetLang(102369);
    }

    private void OnGiveUp()
    {
        ClientNetMgr.GetSingle().Close();
        Control.HideGUI(GetUIKey());
    }
}
