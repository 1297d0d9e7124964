using Harbour.Engine;

namespace Harbour.Game;

// Where the player goes from the result.
public partial class UITheBattle
{
    /// <summary>After so long without an answer the player may ask again.</summary>
    private const float AnswerSeconds = 5;

    private bool isLeaveBtnClick, wantsMore;

    /// <summary>Leaves the battle for the city. Only the first wish counts.</summary>
    public void OnLeaveBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.IntensifyCli, true, "type: 确定");
        if (isLeaveBtnClick)
            return;
        isLeaveBtnClick = true;
        CallLaterInRealTime(LetAskAgain, AnswerSeconds);
        SceneBaseManager.GoHome();
    }

    private void OnBGClick()
    {
        CancelCalls(OnBGClick);
        if (Time.RealSeconds - shownAt < UntilRead)
            Hurry();
        Notices.Of(mobaBG.Object).Click = null;
        ShowMore();
    }

    private void ShowMore()
    {
        // Who fights again at once doesn't wait for what else there is.
        if (!isLeaveBtnClick && !ShowChapterReward())
            ShowLevelUp();
    }

    /// <summary>Shows beside the winners who is better off with what was found, and then goes on. False when nobody is.</summary>
    private partial bool ShowFinds(Action then);

    /// <summary>What comes next is as short as it can be.</summary>
    private partial void Hurry();

    /// <summary>Shows what a whole chapter has brought, then who has risen. False when there is nothing.</summary>
    private partial bool ShowChapterReward();

    private void ShowLevelUp()
    {
        if (!Global.isDungeonsUpgrade)
        {
            ContinueClick();
            return;
        }

        StandBack();
        Global.isDungeonsUpgrade = false;
        Control.ShowGUI(UIPanelID.UIUpgrade, EnumOpenUIType.HalfOrChild, false, [(Action)ContinueClick]);
    }

    /// <summary>What follows has the picture for itself.</summary>
    internal void StandBack() => GetComponent<Panel>()!.Alpha = 0;

    /// <summary>The city hasn't answered: the player may ask again.</summary>
    private void LetAskAgain() => (isLeaveBtnClick, GetComponent<Panel>()!.Alpha) = (false, 1);

    /// <summary>Back to where the battle was entered from.</summary>
    private void ContinueClick()
    {
        Notices.Of(mobaBG.Object).Click = _ => OnLeaveBtnClick(); // should the city not answer
        BattleKind.Running.Leave(this);
    }

    internal partial void GoOnWithTheStory();

    /// <summary>Whoever has chosen something takes it with them, wherever they go. False where nothing is chosen.</summary>
    private partial bool TakesChosen(Action then);

    private void OnFightingBtnClick()
    {
        if (!TakesChosen(FightAgain))
            FightAgain();
    }

    /// <summary>Once more: the same team fights the level again at once. Who has pressed on before they saw the button means it all the same.</summary>
    private void FightAgain()
    {
        wantsMore = true;
        BattleKind.Running.Repeat(this);
        wantsMore = false;
    }

    internal partial void OpenLevelAgain();

    /// <summary>The city opens that panel once it is there.</summary>
    internal void GoTo(UIPanelID panel, params object[] parameters)
    {
        if (!isLeaveBtnClick || wantsMore)
            Global.backPanelParameter = [panel, .. parameters];
        OnLeaveBtnClick();
    }
}
