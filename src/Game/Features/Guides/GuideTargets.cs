using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Finds what a step of a guide points at. Lists and maps are named as a whole; which of their entries it is depends on the
/// player.
/// </summary>
internal static class GuideTargets
{
    private const string Map = "UI Root/UILevel(Clone)/MapContainer/";
    private const string LineUp = "UIEmbattle(Clone)/HeroListScrollView/Grid";
    private const string MainHeroes = "AllofMultList";
    private const string Stamps = "UISign_in/Days";
    private const string Charts = "UIExpeditionSelectLvl(Clone)/Panel_Button";
    private const string Gates = "UIExpeditionCall(Clone)/PanelItems";
    private const int FirstTalk = 1000, StepsOfTask = 100, LevelsOfMap = 100, LineUpPlaces = 6;

    /// <summary>Tasks whose step 1 is the door of the town's drawer: it opens by itself, and panels don't count it.</summary>
    private static readonly int[] BehindDoor =
        [10201, 10601, 10901, 11001, 11301, 11501, 12401, 12601, 12701, 12801, 12901, 13001, 13101];

    /// <summary>The row of a task's step.</summary>
    public static int StepOf(int task, int step) =>
        task == FirstTalk ? task : task / StepsOfTask * StepsOfTask + step + (BehindDoor.Contains(task) ? 1 : 0);

    /// <summary>What the player is to press, if it is on the screen.</summary>
    public static SceneObject? Find(SublineGuideStepNode step)
    {
        if (step.step_path is not { } path)
            return null;
        if (path == Map)
            return NextLevel();
        if (World.Find(path) is not { } place)
            return null;
        if (path.EndsWith(LineUp, StringComparison.Ordinal))
            return NextHero();
        if (path.EndsWith(MainHeroes, StringComparison.Ordinal))
            return Touchable(place.Children.Where(static row => row.Active).Take(2).LastOrDefault());
        if (path.EndsWith(Stamps, StringComparison.Ordinal))
            return Touchable(place.Children.FirstOrDefault(static day => day.Find("Today")?.Active == true));
        if (path.EndsWith(Charts, StringComparison.Ordinal))
            return Touchable(place.Parent?.GetComponent<UiExpeditionSelectLvlPanel>()?.Next);
        if (path.EndsWith(Gates, StringComparison.Ordinal))
            return place.GetComponentsBelow<HitArea>().FirstOrDefault(static gate => gate.IsActiveAndEnabled)?.Object;
        return Touchable(place);
    }

    /// <summary>The next level of the story, when its map is open.</summary>
    public static SceneObject? NextLevel() => World.Find(Map + LevelName(GameLibrary.GetMaxLevel(1)));

    /// <summary>The level of the story that comes next: the map's template and the place on it.</summary>
    private static string LevelName(int level)
    {
        var map = level / LevelsOfMap * LevelsOfMap;
        var at = Array.IndexOf(Tables.Row<MapNode>(map)?.ordinary ?? [], (long)level);
        return $"Map{map}(Clone)/LevelScene" + (at > 0 ? $" ({at})" : "");
    }

    /// <summary>Who can still join; none when the line-up is complete.</summary>
    private static SceneObject? NextHero()
    {
        if (UIEmbattle.instance.Alive() is not { } panel)
            return null;
        var rows = panel.heroItemList;
        return rows.Count(static row => row.heroData?.isPlay == true) >= LineUpPlaces - GameLibrary.GetEmbattleLockNum()
            ? null
            : rows.Find(static row => row.heroData?.isPlay == false)?.icon.Object;
    }

    /// <summary>
    /// The object itself, the button that it is the caption of, or the first thing in it that takes touches. A tab that is open
    /// needs none.
    /// </summary>
    private static SceneObject? Touchable(SceneObject? place)
    {
        if (place == null || place.GetComponent<GUISingleCheckBox>() is { isSelected: true })
            return null;
        var area = place.GetComponent<HitArea>() ?? place.GetComponentBelow<HitArea>()
            ?? place.Parent.Alive()?.GetComponent<HitArea>();
        return area == null ? null : area.Object;
    }
}
