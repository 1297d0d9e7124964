/*
 * Holds the lighthouse line-ups as numbers; throneTeam looks its heroes up anew at each read.
 */
namespace Harbour.Game;

// Line-ups of the lighthouse.
public static partial class Global
{
    public static int[] throneFightHero = new int[7];
    public static int[] throneEnemyHero = new int[6];

    public static HeroData?[] throneTeam => GetDatasFromLocalDict(throneFightHero);
}
