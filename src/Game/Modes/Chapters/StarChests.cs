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
    private static (Chest Chest, int Place, MapNode Map)? asked;
    private static float askedAt;

    /// <summary>On the way all that are ready open as one: what was in those that have opened already, and what for.</summary>
    private static List<ItemData> found = [];
    private static OrderedDictionary<int, string> reasons = [];
    private static bool isOnWay;

    /// <summary>So long nobody begins to talk: the chest would open before their words.</summary>
    private const float Answers = 1.5f;

    public static void Open(MapNode map, int type, Chest chest, int place)
    {
        (asked, askedAt, isOnWay) = ((chest, place, map), Time.RealSeconds, false);
        ClientSendDataMgr.GetSingle().GetBattleSend().SendDrawDungeonBoxReward(map.MapId, 0, type, chest.Stars);
    }

    /// <summary>Opens what the stars have earned. Returns whether there was anything.</summary>
    public static bool Next()
    {
        if (asked is var (_, unanswered, _))
        {
            if (Time.RealSeconds - askedAt < Answers)
                return true;
            if (found.Count > 0)
                ShowFound(unanswered); // the others have opened all the same
            return false;
        }

        if (Ready() is not var (map, chest, place))
            return false;
        Open(map, Ordinary, chest, place);
        isOnWay = true;
        return true;
    }

    private static (MapNode Map, Chest Chest, int Place)? Ready()
    {
        foreach (var map in UIMapContainer.Chapters())
        {
            var (chests, stars) = (UIMapContainer.ChestsOf(map, Ordinary).ToArray(), UIMapContainer.GetStarsNum(map, Ordinary));
            if (Array.FindIndex(chests, chest => chest.IsReady(stars)) is >= 0 and var place)
                return (map, chests[place], place);
        }

        return null;
    }

    /// <summary>The server has opened the chest: the player sees what was in it.</summary>
    public static void Show()
    {
        if (asked is not var (chest, place, map))
            return;
        asked = null;
        chest.Open();
        UIMapContainer.instance?.RefreshBox();
        foreach (var thing in chest.Things)
        {
            if (found.Find(item => item.Id == thing.Id) is { } same)
                same.Count += thing.Count;
            else
                found.Add(new ItemData(thing.Id) { Count = thing.Count });
        }

        reasons[map.MapId] = string.Format(TI18N.GetLang("ChestForStars"), chest.Stars, map.MapName);
        if (!isOnWay || !Next())
            ShowFound(place);
    }

    private static void ShowFound(int place)
    {
        var tasks = TaskManager.Single();
        tasks.itemlist.Clear();
        tasks.itemlist.AddRange(found);
        (tasks.chest, tasks.chestReason) = (Icons[place], string.Join(" · ", reasons.Values));
        found.Clear();
        reasons.Clear();
        if (tasks.itemlist.Count > 0)
            CityWays.OpenBeside(UIPanelID.UITaskRewardPanel);
    }
}
