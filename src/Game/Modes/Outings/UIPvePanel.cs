/*
 * Wires the five buttons of the trials page when it starts. Three of them take a name from the
 * level table and are bound to an outing; the other two only open a prompt. ShowLeft hands the
 * same three buttons to the same outings again, so both methods must keep the same pairs.
 * UIPvpPanel also calls Announce and NameOf, and a change to either shows on both pages.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The hub's page of trials: what waits there, from which level on, and the way in.</summary>
public sealed class UIPvePanel : Component
{
    private const int TrialRow = 40103, LighthouseRow = 40104, GuestsRow = 40105;
    private const string Later = "UI_HD_TY_005";

    public GUISingleButton endlessTrial, activityBtn1, godsWardBtn, activityBtn2, throneBtn;
    public Label endlessName, btnName, godsName, btn2Name, throneName;
    public Label endlessDesc, btnDesc, godsDesc, btn2Desc, throneDesc;
    public SceneObject endlessLock, btnLock, godsLock, btn2Lock, thoneLock;
    public MoveTween[] tweeners = [];
    public FadeTween[] tweenAlpha = [];

    protected override void OnStarted()
    {
        // The row number only supplies the name here; the outing gets just the button and its
        // cover.
        Bind(endlessTrial, endlessName, endlessLock, TrialRow, Outings.Breakwater);
        Bind(godsWardBtn, godsName, godsLock, GuestsRow, Outings.Guests);
        Bind(throneBtn, throneName, thoneLock, LighthouseRow, Outings.Lighthouse);
        foreach (var (button, cover) in (ReadOnlySpan<(GUISingleButton, SceneObject)>)[(activityBtn1, btnLock),
            (activityBtn2, btn2Lock)])
            Announce(button, cover);
    }

    /// <summary>The server has told what is left today.</summary>
    public void ShowLeft()
    {
        Outings.Breakwater.ShowLeft(endlessTrial);
        Outings.Guests.ShowLeft(godsWardBtn);
        Outings.Lighthouse.ShowLeft(throneBtn);
    }

    private static void Bind(GUISingleButton button, Label name, SceneObject cover, int level, Outing way)
    {
        name.Text = NameOf(level);
        way.Bind(button, cover);
    }

    /// <summary>A way that will lead somewhere one day.</summary>
    internal static void Announce(GUISingleButton way, SceneObject cover)
    {
        // The cover is hidden so that the button does not look locked, and a click answers with a
        // prompt.
        cover.Active = false;
        way.onClick = static () => Control.ShowGUI(UIPanelID.UIPromptBox, [FerrowUtil.GetLanguageConfigValue(Later)]);
    }

    /// <summary>
    /// A level without a row, or without a name, gives an empty label instead of a failure.
    /// </summary>
    internal static string NameOf(int level) => Tables.Row<SceneNode>(level)?.SceneName ?? "";
}
