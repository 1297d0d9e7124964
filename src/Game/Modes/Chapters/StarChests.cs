using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Chests that open for the stars of a chapter's page: by a press on the map, or by themselves on the way to the next fight.</summary>
[PerAccount]
internal static class StarChests
{
    private const int Ordinary = 1;

    /// <summary>How a page's chests look.</summary>
    private static readonly string[] Icons = ["wooden-chest", "silver-chest", "golden-chest"];

    /// <summary>Asked for, and not yet opened: should the server refuse, the map has the chest.</summary>
    private static (Chest Chest, int Place)? asked;

    public static void Open(MapNode map, int type, Chest chest, int place)
    {
        asked = (chest, place);
        ClientSendDataMgr.GetSingle().GetBattleSend().SendDrawDungeonBoxReward(map.MapId, 0, type, chest.Stars);
    }

    /// <summary>Opens what the stars have earned. Returns whether there was anything.</summary>
    public static bool Next()
    {
        if (asked != null)
            return false;
        foreach (var map in UIMapContainer.Chapters())
        {
            var (chests, stars) = (UIMapContainer.ChestsOf(map, Ordinary).ToArray(), UIMapContainer.GetStarsNum(map, Ordinary));
            if (Array.FindIndex(chests, chest => chest.IsReady(stars)) is not (>= 0 and var place))
                continue;
            Open(map, Ordinary, chests[place], place);
            return true;
        }

        return false;
    }

    /// <summary>The server has opened the chest: the player sees what was in it.</summary>
    public static void Show()
    {
        if (asked is not var (chest, place))
            return;
        asked = null;
        chest.Open();
        UIMapContainer.instance?.RefreshBox();
        var things = TaskManager.Single().itemlist;
        things.Clear();
        things.AddRange(chest.Things.Select(static thing => new ItemData(thing.Id) { Count = thing.Count }));
        TaskManager.Single().chest = StoryWay.IsHurried ? null : Icons[place]; // who is in a hurry only sees what it was
        if (things.Count > 0)
            CityWays.OpenBeside(UIPanelID.UITaskRewardPanel);
    }
}

// A victory's stars are counted towards the chapter's next chest, which opens on the way home.
public partial class UICloseAnAccount
{
    private const int Ordinary = 1;

    private static partial (int Stars, int Wanted)? StarsToChest()
    {
        if (Tables.Row<SceneNode>(GameLibrary.dungeonId) is not { Type: Ordinary, bigmap_id: var page }
            || Tables.Row<MapNode>(page) is not { } map
            || UIMapContainer.ChestsOf(map, Ordinary).FirstOrDefault(static chest => !chest.IsOpen) is not { } next)
            return null;
        // The page may not have heard of this victory yet.
        var gained = Math.Max(0, GameLibrary.star.Count(static star => star == 1) - Math.Max(0, GameLibrary.LevelStar(GameLibrary.dungeonId)));
        var before = UIMapContainer.GetStarsNum(map, Ordinary);
        return before >= next.Stars ? null : (Math.Min(next.Stars, before + gained), next.Stars); // one that was full before is as good as open
    }
}
