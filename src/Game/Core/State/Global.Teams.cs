namespace Harbour.Game;

// The heroes chosen for each kind of battle, as ids; 0 for an empty place.
public static partial class Global
{
    /// <summary>The main line-up.</summary>
    public static int[] minifightHero = new int[6];

    // The five trials: gold, experience, strength, agility, intelligence.
    public static int[] ed1FightHero = new int[6];
    public static int[] ed2FightHero = new int[6];
    public static int[] ed3FightHero = new int[6];
    public static int[] ed4FightHero = new int[6];
    public static int[] ed5FightHero = new int[6];

    public static int[] throneFightHero = new int[7];
    public static int[] expeditionFightHero = new int[7];

    /// <summary>Goes into dungeons.</summary>
    public static int[] fightHero = new int[6];

    /// <summary>Arena line-ups with their formations.</summary>
    public static TeamInfo ArenaDefenTeamInfo = new();
    public static TeamInfo ArenaChallengeTeamInfo = new();
}
