using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Called when a panel goes from one state to the next.</summary>
public delegate void StateChangedHandler(object sender, EnumObjectState newState, EnumObjectState oldState);

/// <summary>
/// Base of every panel, on the root of its template. Finds the panel's widgets by the names of its fields and calls its
/// hooks in a fixed order: OnLoad, SetUI, Init, ShowHandler, OnLoadData, later HideHandler, OnRelease, OnDoDestroy.
/// </summary>
public abstract partial class GUIBase : Component
{
    /// <summary>The panel covers the whole screen: the 3D city behind it needn't be drawn.</summary>
    public bool IsFullScreenUI;

    /// <summary>The widget that was found last.</summary>
    protected GUIComponentBase? cop;

    private EnumObjectState state = EnumObjectState.Initial;

    protected GUIBase()
    {
    }

    public event StateChangedHandler? StateChanged;

    public EnumObjectState State
    {
        get => state;
        protected set
        {
            if (state == value)
                return;
            var old = state;
            state = value;
            StateChanged?.Invoke(this, value, old);
        }
    }

    /// <summary>Closing a panel always destroys it, whatever this says.</summary>
    public bool CloseImDestory { get; set; } = true;

    /// <summary>The panel has its buttons and lists.</summary>
    internal bool HasBegun { get; private set; }

    public SceneObject MyGameObject => Object;

    public SceneObject MyTransform => Object;

    /// <summary>
    /// Replies and notices that <see cref="ReceiveData"/> is told of, from <see cref="Init"/> to the panel's end.
    /// </summary>
    protected virtual uint[] HearsOf => [];

    /// <summary>Something is chosen, spent or replaced here. Nobody does that by a press that was meant for what came before.</summary>
    protected virtual bool Decides => false;

    /// <summary>The id under which the panel opens, is found and hears of replies.</summary>
    public abstract UIPanelID GetUIKey();

    /// <summary>A reply that the panel registered for has arrived and was handled.</summary>
    public virtual void ReceiveData(uint messageID)
    {
    }

    /// <summary>Each time the panel is opened, also while it is open: takes the parameters and loads the data anew.</summary>
    public void SetUIWhenOpening(object?[]? uiParams)
    {
        CheckCover();
        if (Decides)
            TouchRouter.Spare(Object);
        SetUI(uiParams);
        SetDepthToTop();
        if (Game.Instance is { } game)
            game.StartRoutine(OnLoadDataAsyn());
    }

    /// <summary>Turns the panel round for languages that read from right to left.</summary>
    public void CheckCover() => GUIManager.Instance.CheckTransCover(GetComponent<Panel>());

    public void Show()
    {
        if (this == null)
            return;
        if (!Object.ActiveInTree)
            Object.Active = true;
        else if (HasBegun)
            ShowHandler(); // else it is about to be
    }

    public void Hide()
    {
        if (this != null)
            Object.Active = false;
    }

    public void ShowOrHide() => Object.Active = !Object.Active;

    public bool IsShow() => IsActiveAndEnabled;

    /// <summary>Another open panel covers the whole screen, to be seen or not.</summary>
    public bool HaveOtherFullScreenUI() => GUIManager.Instance.GetAllOpenUI().Values.Any(go =>
        go != null && go.GetComponent<GUIBase>() is { IsFullScreenUI: true } panel && panel.GetUIKey() != GetUIKey());

    /// <summary>Closes the panel. <see cref="Control.HideGUI(UIPanelID)"/> is what features call.</summary>
    public virtual void Release()
    {
        State = EnumObjectState.Closing;
        OnRelease();
        PanelExit.Leave(Object);
        Object.Destroy();
    }

    // ---- Hooks of panels ----

    /// <summary>Takes the parameters with which the panel was opened.</summary>
    protected virtual void SetUI(object?[]? uiParams) => State = EnumObjectState.Loading;

    /// <summary>One frame after each opening: asks for the panel's data.</summary>
    protected virtual void OnLoadData()
    {
    }

    /// <summary>Once, on the first frame: buttons and lists.</summary>
    protected virtual void Init()
    {
    }

    /// <summary>Each time the panel comes to be seen.</summary>
    protected virtual void ShowHandler()
    {
    }

    /// <summary>Each time the panel is hidden, also before it goes.</summary>
    protected virtual void HideHandler()
    {
    }

    /// <summary>Once, when the panel is made.</summary>
    protected virtual void OnLoad()
    {
        State = EnumObjectState.Loading;
        OnPlayOpenUIEffectAudio();
        OnPlayOpenUIAudio();
    }

    /// <summary>When the panel is closed.</summary>
    protected virtual void OnRelease()
    {
        State = EnumObjectState.None;
        OnPlayCloseUIEffectAudio();
        OnPlayCloseUIAudio();
        cop = null;
    }

    /// <summary>When the panel is destroyed, closed or not: takes back its registrations.</summary>
    protected virtual void OnDoDestroy() => State = EnumObjectState.None;

    /// <summary>
    /// Gives the panel's public fields their widgets: those of its children, or on request of everything below.
    /// </summary>
    protected virtual void InitComponent(bool isFindChild) => cop = WidgetFields.Bind(this, isFindChild);

    /// <summary>Each time the panel is opened. Parts of a screen, which keep their place there, leave it out.</summary>
    protected virtual void SetDepthToTop()
    {
        if (this != null)
            GUIManager.Instance.Set2Top(Object);
    }

    protected virtual void OnPlayOpenUIAudio()
    {
    }

    protected virtual void OnPlayOpenUIEffectAudio()
    {
    }

    protected virtual void OnPlayCloseUIAudio()
    {
    }

    protected virtual void OnPlayCloseUIEffectAudio()
    {
    }

    // ---- Hooks of the engine ----

    protected override void OnCreated()
    {
        State = EnumObjectState.Initial;
        try
        {
            InitComponent(isFindChild: false);
        }
        catch (Exception exception)
        {
            // A panel that lacks a widget still opens.
            Log.Exception(exception);
        }

        foreach (var message in HearsOf)
            MessageController.Instance.RegistMessageID(message, GetUIKey());
        OnLoad();
        Object.GetOrAddComponent<PanelEntrance>();
    }

    protected override void OnEnabled()
    {
        if (HasBegun)
            ShowHandler();
    }

    protected override void OnStarted()
    {
        Init();
        HasBegun = true;
        ShowHandler();
        SetDepthToTop();
    }

    protected override void OnDisabled() => HideHandler();

    protected override void OnDestroyed()
    {
        foreach (var message in HearsOf)
            MessageController.Instance.RemoveKey(message, GetUIKey());
        OnDoDestroy();
    }

    private IEnumerator OnLoadDataAsyn()
    {
        yield return Wait.Seconds(0);
        if (State != EnumObjectState.Loading)
            yield break;
        OnLoadData();
        State = EnumObjectState.Ready;
    }
}
