using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// After a level the story goes on.
public partial class UITheBattle
{
    /// <summary>Levels up to this one lead to the city when they are ordinary ones: the first hour happens there.</summary>
    private const int LastOfTheFirstChapter = 199;

    /// <summary>Up to this one each first victory leads to the city: one sees whom it has brought home.</summary>
    private const int LastOfTheSecondChapter = 299;

    /// <summary>Levels of other types belong to the supplies.</summary>
    private const int Elite = 2;

    internal partial void GoOnWithTheStory()
    {
        var from = GameLibrary.fromPanel;
        GameLibrary.fromPanel = (UIPanelID)(-1);
        var isFirstHour = GameLibrary.dungeonId <= LastOfTheFirstChapter && GameLibrary.dungeonId % 2 == 1;
        var isAwaited = isWin && TaskManager.MainTask is { taskProgress: not TaskProgress.NoAccept, tasknode: { requiretype: TaskKind.Level, opt1: var wanted } }
            && wanted == GameLibrary.dungeonId; // somebody in town wants to hear of it
        var comesHome = isWin && Bells.HasNews && GameLibrary.dungeonId <= LastOfTheSecondChapter;
        var hasWonChapter = isWin && UIRewardHandle.times == 0; // the map shows what that brought
        if (hasWonChapter)
            GoTo(UIPanelID.UILevel, OpenLevelType.NormalOpen);
        else if (from <= 0 || from == UIPanelID.UILevel && (isFirstHour || isAwaited || comesHome))
            OnLeaveBtnClick();
        else
            GoTo(from, OpenLevelType.NormalOpen);
    }

    internal partial void OpenLevelAgain()
    {
        StoryWay.GiveWay(); // the story waits until the player is done here
        UI_Loading.LeadsOn = sceneNode is { Type: <= Elite };
        if (sceneNode is { Type: <= Elite } level)
            GoTo(UIPanelID.UILevel, OpenLevelType.FightAgain, level.SceneId);
        else if (sceneNode is { bigmap_id: > LevelNumbers.Supplies and var map })
            GoTo(UIPanelID.UITreasurePanel, (ActivityIndex)LevelNumbers.WayOf(map));
        else
            GoTo(UIPanelID.UIActivity);
    }

    private bool IsOfStory => sceneNode is { } level && NextLevel.IsStory(level.SceneId);

    /// <summary>There one sees who goes, and who could.</summary>
    private void OpenLevelsCard() => GoTo(UIPanelID.UILevel, OpenLevelType.ByIDOpen, sceneNode!.SceneId);

    private partial void ShowTime(SceneObject plate)
    {
        if (sceneNode is not { Type: <= Elite } || BestTimes.OfVictory is not var (time, place, next, note))
            return;
        const int lineHeight = 30, gap = 36;
        plate.Active = true;
        againBtn.Object.Active = !head.Find("Missed")!.Active;
        foreach (var (line, words) in new[] { ("Time", time), ("Place", place), ("Next", next), ("Note", note) })
            plate.Find<Label>(line).Text = words;
        var card = plate.GetComponent<Sprite>()!;
        if (note.Length == 0)
            card.Height -= lineHeight;
        if (!UICloseAnAccount.IsBrief) // what was won lies where the button stands: it goes below the time
            againBtn.Object.LocalPosition = plate.LocalPosition - new Vector3((card.Width - againBtn.Widget!.Width) / 2f, card.Height + gap, 0);
    }

    private partial bool BringsPrize => NextLevel.IsStory(GameLibrary.dungeonId) && !BestTimes.IsAgain;

    private partial void Hurry() => StoryWay.Hurry();

    private partial bool ShowChapterReward()
    {
        if (UIRewardHandle.times == 0 || !GameLibrary.FirstChapterPerLevelPass() || sceneNode is not { Type: <= Elite } level)
            return false;
        if (StoryWay.IsOn && UIRewardEntry.IsUnderWay(level))
            return false; // the way home tells of it
        StandBack();
        (UIRewardHandle.mapID, UIRewardHandle.types) = (level.bigmap_id, level.Type);
        Control.ShowGUI(UIPanelID.UIRewardPanel, EnumOpenUIType.HalfOrChild, false, [(Action)ShowLevelUp]);
        return true;
    }
}
