namespace Harbour.Game;

/// <summary>Where the arena takes its line-ups from.</summary>
public enum AbattoirBattleType { None, Abattoir, FriendHandle, Reply }

// Duels in the arena and with friends: line-ups, the opponent, the last settlement.
public static partial class Global
{
    /// <summary>Arena line-ups with their formations.</summary>
    public static TeamInfo ArenaDefenTeamInfo = new();
    public static TeamInfo ArenaChallengeTeamInfo = new();

    /// <summary>Defends the player's place in the arena.</summary>
    public static int[] adFightHero = new int[7];

    public static int[] arenaFightHero = new int[7];
    public static int[] friendFightHero = new int[7];

    /// <summary>The opponent's heroes in arena, throne and friendly duels.</summary>
    public static HeroData?[] ArenaEnemy = new HeroData?[7];

    public static int ArenaState = 1;
    public static AbattoirBattleType abattoirBattleType = AbattoirBattleType.Abattoir;
    public static int ArenaPlaterID;
    public static ArenaHero? OwnerArenahero;
    public static ArenaHero? EnemyArenahero;
    public static List<List<ArenaHero>> arenaHero = [];
    public static bool ArenaRkisOne = true;
    public static bool ArenaLastWin = true;
    public static bool isFriendPk;

    // The last settlement of the arena.
    public static int mrk;
    public static int drk;
    public static int dPhoto;
    public static int maxRk;
    public static int diamond;
    public static int juedoubi;
    public static int upRank;

    public static HeroData?[] defendTeam => GetDatasFromLocalDict(adFightHero);

    public static HeroData?[] challengeTeam => GetDatasFromLocalDict(arenaFightHero);

    public static HeroData?[] friendTeam => GetDatasFromLocalDict(friendFightHero);
}
