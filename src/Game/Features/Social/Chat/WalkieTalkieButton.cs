/*
 * Follows a press on the talk button and shows the player what letting go would do. OnPress starts
 * and ends a press, OnLateFrame compares the finger with where it began, and TalkiePanelMgr shows
 * whether the words would be sent or cancelled. SetTimeLimit lets Reduce count down and end the
 * press when time is up. UIChat.bIsRecordNow and the muting reach beyond the button, so whatever
 * ends a press must put both back.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Held to speak: the game is silent meanwhile, and a finger that slides up takes the words back. The desktop records nothing,
/// and its templates hide these buttons; a recorder would hear of them by <see cref="onPressed"/>.
/// </summary>
public sealed class WalkieTalkieButton : Component
{
    private const int Seconds = 10, TimeIsUp = 100585;
    private const float ScreenHeight = 720, SlideShare = 0.25f, Pressed = 1.1f;

    public float offSet = 100;
    public Vector2 oldPosition, touch;
    public bool doCheck, sendVoice, bHasExit, musicState, soundState;
    public int index;
    public int limitTime = Seconds;
    public OnPressDele? onPressed;

    public delegate void OnPressDele(WalkieTalkieButton button, int index, bool pressed);

    public static Vector2 GetPosition() => Input.Pointer;

    /// <summary>Silences the game, or lets the player hear again what they haven't switched off.</summary>
    public static void IsCloseGameSound(bool isClosed)
    {
        var (settings, sounds) = (serverMgr.GetInstance(), AudioController.Instance);
        // Both settings are true for switched off, so after a press only what the player allowed
        // is heard.
        sounds.SoundMute(isClosed || settings.GetGameSoundEffect());
        sounds.Mute(isClosed || settings.GetGameMusic());
    }

    public void SetTimeLimit(int limit)
    {
        limitTime = limit;
        // Reduce goes on being called until StopTimeLimit cancels it, so the two belong together.
        CallEvery(Reduce, 1, 1);
    }

    public void StopTimeLimit()
    {
        limitTime = Seconds;
        CancelCalls(Reduce);
    }

    protected override void OnStarted() => offSet = ScreenHeight * SlideShare;

    protected override void OnLateFrame()
    {
        if (!doCheck)
            return;
        touch = GetPosition();
        // OnStarted makes offSet 720 * 0.25 = 180: a press begun at Y 100 still sends at 280 and
        // cancels above that.
        sendVoice = touch.Y - oldPosition.Y <= offSet;
        if (sendVoice)
            TalkiePanelMgr.Instance.SendState();
        else
            TalkiePanelMgr.Instance.CancelState();
    }

    private void OnPress(bool pressed)
    {
        UIChat.bIsRecordNow = doCheck = pressed;
        IsCloseGameSound(pressed);
        // After the time ran out, bHasExit stops the finger's own release here, so the tween and
        // onPressed don't run twice. The sound has been put back by then.
        if (pressed)
            (oldPosition, bHasExit) = (GetPosition(), false);
        else if (bHasExit)
            return;
        var grow = Object.GetOrAddComponent<GrowTween>();
        (grow.From, grow.To, grow.Seconds) = (Vector3.One, new Vector3(Pressed), 1);
        grow.Play(backwards: !pressed);
        onPressed?.Invoke(this, index, pressed);
    }

    private void Reduce()
    {
        if (--limitTime > 0)
            return;
        Control.Tip(TimeIsUp);
        OnPress(false);
        // Set only after OnPress(false), which would otherwise return before it told onPressed.
        bHasExit = true;
    }
}

/// <summary>What the player sees while they speak.</summary>
public sealed class TalkiePanelMgr
{
    private const string Template = "Prefab/UIPanel/UITalkiePanel";
    private const int SlideToCancel = 100587, LetGoToCancel = 100588, TooShort = 100586;

    private static TalkiePanelMgr? instance;
    private static SceneObject? panel;

    private readonly Sprite? state;
    private readonly Label? statetext;

    private TalkiePanelMgr()
    {
        // Without a root or a template the parts stay null, and Show then does nothing.
        if (Game.UiRoot == null || Resources.Load<SceneObject>(Template) is not { } template)
            return;
        panel = template.Copy();
        GameObjectExtending.SetObjParent(panel, Game.UiRoot);
        (state, statetext) = (panel.Find("state")!.GetComponent<Sprite>(), panel.Find("statetext")!.GetComponent<Label>());
        panel.Active = false;
    }

    /// <summary>
    /// Made again if the panel is gone, because the old parts went with it.
    /// </summary>
    public static TalkiePanelMgr Instance => instance is { } made && panel != null ? made : instance = new TalkiePanelMgr();

    public void EnterPanel()
    {
        if (panel == null)
            return;
        // Drawn before the panel appears, so a cancel picture from the last press isn't seen.
        SendState();
        GUIManager.Instance.Set2Top(panel);
        panel.Active = true;
    }

    public void SendState() => Show("liaotian_icon", new Vector2(54, 78), SlideToCancel);

    public void CancelState() => Show("liaotian_fasong", new Vector2(58, 70), LetGoToCancel);

    public void QuitPanel(bool sendVoice)
    {
        // Active is read before it is cleared below, so the tip comes only for a panel that was
        // open.
        if (panel.Alive() is { Active: true } && !sendVoice)
            Control.Tip(TooShort);
        WalkieTalkieButton.IsCloseGameSound(isClosed: false);
        UIChat.bIsRecordNow = false;
        if (panel != null)
            panel.Active = false;
    }

    private void Show(string sprite, Vector2 size, int text)
    {
        if (state == null || statetext == null)
            return;
        state.SpriteName = sprite;
        state.Resize((int)size.X, (int)size.Y);
        statetext.Text = TI18N.GetLang(text);
    }
}
