using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Hears that a page of a chapter was won to the end, and keeps it until the player has seen what it brought.</summary>
[PerAccount]
public sealed class UIRewardHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public const int LastOfFirstMaps = 200;
    private const int ChapterStep = 100, Elite = 2;

    /// <summary>The chapter, and its page: 1 the normal, 2 the elite one.</summary>
    public static int mapID, types;

    /// <summary>0 while the reward for a first time hasn't been seen.</summary>
    public static int times = 1;

    public override void RegistAllHandle() => RegistHandle(MessageID.common_dungeons_broken_getting_reward_ret, Chapter);

    /// <summary>After the rewards of the first two chapters the story goes on in town.</summary>
    public static void LeaveFirstMaps()
    {
        if (times != 0 || mapID > LastOfFirstMaps)
            return;
        times = 1;
        UIMapContainer.instance?.OnBack();

        // Whoever opens the map again sees where it goes on.
        if (types != Elite && playerData.GetInstance().CanEnterMap.Contains(mapID + ChapterStep))
            Global.LastMapID = mapID + ChapterStep;
    }

    private static bool Chapter(CReadPacket packet)
    {
        if (packet.data is not { } told)
            return false;
        times = AscertainUtil.TryGetInt(told, "times", 0);
        mapID = AscertainUtil.TryGetInt(told, "mapId", 0);
        types = AscertainUtil.TryGetInt(told, "type", 0);

        // The map opens with the page that was won.
        if (times == 0)
            (Global.LastMapID, Global.LastMapType) = (mapID, types);
        return times == 0;
    }
}
