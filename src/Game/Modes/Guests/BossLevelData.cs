namespace Harbour.Game;

/// <summary>Whether a large guest sleeps, is elsewhere, or is here.</summary>
public enum WorldBossState { Dead = -1, NotOpen, Opened }

/// <summary>How hard the fight with a guest may be.</summary>
public sealed class BossLittleLevelData
{
    public required SceneNode sceneNode;
    public WorldBossState isOpen;
}

/// <summary>A large guest of the town, as the lobby knows it.</summary>
public sealed class BossLevelData
{
    public MapNode? mapNode;

    /// <summary>The scene of the chosen grade.</summary>
    public SceneNode? sceneNode;
    public WorldBossState isOpen;
    public int leftTimes, totalTimes;

    /// <summary>The hardest grade that is open; 0 when none is known.</summary>
    public long openSceneId;

    /// <summary>What the guest leaves behind.</summary>
    public List<ItemData> bossRewardList = [];
    public List<BossLittleLevelData> littleLevelData = [];
}
