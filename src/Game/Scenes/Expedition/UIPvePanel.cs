/*
 * Wires the page's five buttons when it starts. Three go through Bind, which gives each a title
 * from the scene table, a cover that depends on a function number, and a click that asks again
 * before it leads on. The other two go through Announce and only open a prompt.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The hub's page of trials: what waits there, from which level on, and the way in.</summary>
public sealed class UIPvePanel : Component
{
    private const int Trial = 47, Guests = 48, Lighthouse = 40;
    /// <summary>
    /// Keys of SceneNode rows, used for titles alone; the numbers above are functions, used for
    /// cover and entry. Each way needs one of both, as the trial has 47 and 40103.
    /// </summary>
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
        Bind(endlessTrial, endlessName, endlessLock, NameOf(TrialRow), Trial, static () => CHandleMgr.GetSingle().m_UIEndlessTrialMgr.RequestData());
        Bind(godsWardBtn, godsName, godsLock, NameOf(GuestsRow), Guests, static () => UIChallengeBossPanelMgr.Instance().SendInfo());
        Bind(throneBtn, throneName, thoneLock, NameOf(LighthouseRow), Lighthouse, static () => UIIceTowerMgr.Instance().Show(false));
        foreach (var (button, cover) in (ReadOnlySpan<(GUISingleButton, SceneObject)>)[(activityBtn1, btnLock), (activityBtn2, btn2Lock)])
            Announce(button, cover);
    }

    /// <summary>A way that leads somewhere, once its function is open.</summary>
    internal static void Bind(GUISingleButton way, Label name, SceneObject cover, string title, int function, Action enter)
    {
        name.Text = title;
        UIExpeditionFunctionPanel.ShowLock(cover, function);
        way.onClick = () =>
        {
            // Asked at the click, not when the page starts, so a function that opens meanwhile
            // lets the player in. With isSkipFunction set, CityWays.Enter isn't even called.
            if (DataDefine.isSkipFunction || CityWays.Enter(function))
                enter();
        };
    }

    /// <summary>A way that will lead somewhere one day.</summary>
    internal static void Announce(GUISingleButton way, SceneObject cover)
    {
        cover.Active = false;
        way.onClick = static () => Control.ShowGUI(UIPanelID.UIPromptBox, EnumOpenUIType.HalfOrChild, false, [FerrowUtil.GetLanguageConfigValue(Later)]);
    }

    /// <summary>
    /// A missing row gives an empty title, not an exception.
    /// </summary>
    private static string NameOf(int level) => QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(level)?.SceneName ?? "";
}
