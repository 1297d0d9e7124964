/*
 * Keeps the expedition's state in statics that the gates and the fight share:
 * ExpeditionEnmey.TakeTeam writes the opponents' heroes and formation, and SceneExpedition reads
 * them beside the player's own.
 */
namespace Harbour.Game;

// The expedition: line-ups, opponents, how far it has come.
public static partial class Global
{
    /// <summary>
    /// Entry 5 is the formation, no hero: 1 puts three in front.
    /// </summary>
    public static int[] expeditionFightHero = new int[7];
    public static HeroData?[] ExpeEnemyHeros = new HeroData?[7];

    /// <summary>The opponents of the expedition, gate by gate.</summary>
    public static ExpeditionEnmey?[] expeditionEnmey = new ExpeditionEnmey?[16];
    public static ExpeditionEnmey? ExpeEnemy;
    public static int ExpeEnemyHerosDefenseType = 1;
    public static int expeditionChallengeEnemy;
    public static int expeditionChallengeState = -1;
    public static int expeditionWishSkill = -1;
    public static bool ExpeditionEnd;
    public static bool isEnd;
    public static int buffFlag;
    public static int[]? buffArr;
    public static int[]? curBuff;
    public static int[]? expeditionOpenBox;

    public static HeroData?[] expeditionTeam => GetDatasFromLocalDict(expeditionFightHero);
}
