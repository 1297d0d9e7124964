using Harbour.Engine;

namespace Harbour.Game;

// Where the player goes from the result.
public partial class UITheBattle
{
    /// <summary>Levels up to this one lead to the city when they are ordinary ones: the first hour happens there.</summary>
    private const int LastOfTheFirstChapter = 199;

    /// <summary>Levels of other types belong to the supplies.</summary>
    private const int Elite = 2;

    /// <summary>After so long without an answer the player may ask again.</summary>
    private const float AnswerSeconds = 5;

    private bool isLeaveBtnClick;

    /// <summary>Leaves the battle for the city. Only the first wish counts.</summary>
    public void OnLeaveBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.IntensifyCli, true, "type: 确定");
        if (isLeaveBtnClick)
            return;
        isLeaveBtnClick = true;
        CallLaterInRealTime(LetAskAgain, AnswerSeconds);
        SceneBaseManager.GoHome();
        (GameLibrary.dungeonId, GameLibrary.isPVP3, GameLibrary.isBossChuChang, Global.isFB) = (0, false, false, false);
    }

    private void OnBGClick()
    {
        Notices.Of(mobaBG.Object).Click = null;
        if (UIRewardHandle.times == 0 || !GameLibrary.FirstChapterPerLevelPass() || sceneNode is not { Type: <= Elite } level)
        {
            ShowLevelUp();
            return;
        }

        StandBack();
        (UIRewardHandle.mapID, UIRewardHandle.types) = (level.bigmap_id, level.Type);
        Control.ShowGUI(UIPanelID.UIRewardPanel, EnumOpenUIType.HalfOrChild, false, [(Action)ShowLevelUp]);
    }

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

    internal void GoOnWithTheStory()
    {
        var from = GameLibrary.fromPanel;
        GameLibrary.fromPanel = (UIPanelID)(-1);
        var isFirstHour = GameLibrary.dungeonId <= LastOfTheFirstChapter && GameLibrary.dungeonId % 2 == 1;
        var isAwaited = isWin && TaskManager.MainTask?.tasknode is { requiretype: TaskKind.Level, opt1: var wanted }
            && wanted == GameLibrary.dungeonId; // somebody in town wants to hear of it
        var hasWonChapter = isWin && UIRewardHandle.times == 0; // the map shows what that brought
        if (hasWonChapter)
            GoTo(UIPanelID.UILevel, OpenLevelType.NormalOpen);
        else if (from <= 0 || from == UIPanelID.UILevel && (isFirstHour || isAwaited))
            OnLeaveBtnClick();
        else
            GoTo(from, OpenLevelType.NormalOpen);
    }

    /// <summary>Once more: the same team fights the level again at once.</summary>
    private void OnFightingBtnClick() => BattleKind.Running.Repeat(this);

    internal void OpenLevelAgain()
    {
        if (sceneNode is { Type: <= Elite } level)
            GoTo(UIPanelID.UILevel, OpenLevelType.FightAgain, level.SceneId);
        else if (sceneNode is { bigmap_id: > LevelNumbers.Supplies and var map })
            GoTo(UIPanelID.UITreasurePanel, (ActivityIndex)LevelNumbers.WayOf(map));
        else
            GoTo(UIPanelID.UIActivity);
    }

    /// <summary>The city opens that panel once it is there.</summary>
    internal void GoTo(UIPanelID panel, params object[] parameters)
    {
        if (!isLeaveBtnClick)
            Global.backPanelParameter = [panel, .. parameters];
        OnLeaveBtnClick();
    }
}
