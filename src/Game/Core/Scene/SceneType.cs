namespace Harbour.Game;

/// <summary>What kind of battle a scene is. The numbers are stored in tables and messages.</summary>
public enum SceneType
{
    NONE = 0, KM = 1, TP = 2, KV = 3, ES = 4, TD = 5, BO = 6, ACT_GOLD = 7, ACT_EXP = 8, ACT_POWER = 9, ACT_INTEL = 10,
    ACT_AGILE = 11, MB1 = 12, MB3 = 13, MB5 = 14, PVP3 = 15, FD_LG = 16, Dungeons_MB1 = 17, Throne = 18, Expedition = 19,
    Friends = 20, EndlessTrial = 21, WorldBoss = 22, XinShou = 23, SocietyBoss = 24, TeamBoss = 25, FD_SGSL = 26,
}
