using System.Diagnostics.CodeAnalysis;
using Harbour.Engine;

namespace Harbour.Game;

// The heroes chosen for each kind of battle, as ids (0 for an empty place) and as heroes.
public static partial class Global
{
    /// <summary>The main line-up.</summary>
    public static int[] minifightHero = new int[6];

    /// <summary>Defends the player's place in the arena.</summary>
    public static int[] adFightHero = new int[7];

    // The five trials: gold, experience, strength, agility, intelligence.
    public static int[] ed1FightHero = new int[6];
    public static int[] ed2FightHero = new int[6];
    public static int[] ed3FightHero = new int[6];
    public static int[] ed4FightHero = new int[6];
    public static int[] ed5FightHero = new int[6];

    public static int[] arenaFightHero = new int[7];
    public static int[] throneFightHero = new int[7];
    public static int[] expeditionFightHero = new int[7];
    public static int[] friendFightHero = new int[7];

    /// <summary>Goes into dungeons.</summary>
    public static int[] fightHero = new int[6];
    public static int[] endlessTrialFightHero = new int[6];
    public static int[] worldBossFightHero = new int[6];
    public static int[] societyBossFightHero = new int[6];
    public static int[] teamBossFightHero = new int[6];
    public static int[] throneEnemyHero = new int[6];
    public static int[]? onEnBattleHero;

    /// <summary>Arena line-ups with their formations.</summary>
    public static TeamInfo ArenaDefenTeamInfo = new();
    public static TeamInfo ArenaChallengeTeamInfo = new();

    // Sides of the battle that is being entered.
    public static HeroData?[] mobaMyTeam = new HeroData?[6];
    public static CharacterData?[] mobaEnemyTeam = new CharacterData?[6];
    public static HeroData?[] moba3v3MyTeam1 = new HeroData?[6];
    public static HeroData?[] moba3v3MyTeam2 = new HeroData?[6];
    public static HeroData?[] moba3v3MyTeam3 = new HeroData?[6];
    public static HeroData?[] moba3v3EnemyTeam1 = new HeroData?[6];
    public static HeroData?[] moba3v3EnemyTeam2 = new HeroData?[6];
    public static HeroData?[] moba3v3EnemyTeam3 = new HeroData?[6];
    public static HeroData?[] worldBossFightTeam = new HeroData?[6];
    public static HeroData?[] societyBossFightTeam = new HeroData?[6];
    public static HeroData?[] teamBossFightTeam = new HeroData?[6];

    /// <summary>Heroes as they came out of the last wave; they go before <see cref="endlessTrialFightHero"/>.</summary>
    public static HeroData?[] endlessTrialFightHeroData = new HeroData?[6];

    /// <summary>The opponent's heroes in arena, throne and friendly duels.</summary>
    public static HeroData?[] ArenaEnemy = new HeroData?[7];
    public static HeroData?[] ExpeEnemyHeros = new HeroData?[7];

    /// <summary>The hero that the town shows as the player's.</summary>
    public static HeroData? heroDatas;

    /// <summary>Picked in the hero panels, and in the equipment panel.</summary>
    public static HeroData? selectHero;
    public static HeroData? equipSelectHero;

    /// <summary>Who fights in a match of three a side: each of these teams sends its first.</summary>
    public static HeroData?[] moba3v3Blue => [moba3v3MyTeam1[0], moba3v3MyTeam2[0], moba3v3MyTeam3[0]];

    public static HeroData?[] moba3v3Red => [moba3v3EnemyTeam1[0], moba3v3EnemyTeam2[0], moba3v3EnemyTeam3[0]];

    public static HeroData?[] playHeroList => GetDatasFromLocalDict(minifightHero);

    public static HeroData?[] defendTeam => GetDatasFromLocalDict(adFightHero);

    public static HeroData?[] actGold => GetDatasFromLocalDict(ed1FightHero);

    public static HeroData?[] actExpe => GetDatasFromLocalDict(ed2FightHero);

    public static HeroData?[] actPower => GetDatasFromLocalDict(ed3FightHero);

    public static HeroData?[] actAgile => GetDatasFromLocalDict(ed4FightHero);

    public static HeroData?[] actIntel => GetDatasFromLocalDict(ed5FightHero);

    public static HeroData?[] challengeTeam => GetDatasFromLocalDict(arenaFightHero);

    public static HeroData?[] throneTeam => GetDatasFromLocalDict(throneFightHero);

    public static HeroData?[] expeditionTeam => GetDatasFromLocalDict(expeditionFightHero);

    public static HeroData?[] friendTeam => GetDatasFromLocalDict(friendFightHero);

    public static HeroData?[] miniFightTeam => GetDatasFromLocalDict(fightHero);

    public static HeroData?[] endlessTrialFightTeam =>
        CheckArr(endlessTrialFightHeroData) ? endlessTrialFightHeroData : GetDatasFromLocalDict(endlessTrialFightHero);

    /// <summary>The player's heroes of these ids, each in its place; a new array each time.</summary>
    public static HeroData?[] GetDatasFromLocalDict(int[] ids) =>
        Array.ConvertAll(ids, static id => id == 0 ? null : playerData.GetInstance().GetHeroDataByID(id));

    public static bool CheckArr([NotNullWhen(true)] HeroData?[]? arr) => arr is not null && Array.Exists(arr, static h => h is not null);

    /// <summary>The heroes that fight in a kind of battle; 0 means the battle that is running.</summary>
    public static HeroData?[] Heros(int sceneType)
    {
        var battle = SceneBaseManager.instance.Alive();
        NameFieldMap(battle);
        if (sceneType == 0 && battle != null)
            sceneType = (int)battle.sceneType;
        return (SceneType)sceneType switch
        {
            SceneType.KM or SceneType.ES => isFightGuide ? MainTeam() : miniFightTeam,
            SceneType.TP or SceneType.KV or SceneType.TD => miniFightTeam,
            SceneType.ACT_GOLD => actGold,
            SceneType.ACT_EXP => actExpe,
            SceneType.ACT_POWER => actPower,
            SceneType.ACT_INTEL => actIntel,
            SceneType.ACT_AGILE => actAgile,
            SceneType.MB1 => mobaMyTeam,
            SceneType.MB3 or SceneType.MB5 => moba3v3Blue,
            SceneType.PVP3 => challengeTeam,
            SceneType.Throne => throneTeam,
            SceneType.Expedition => expeditionTeam,
            SceneType.Friends => friendTeam,
            SceneType.EndlessTrial => endlessTrialFightTeam,
            SceneType.WorldBoss => worldBossFightTeam,
            SceneType.SocietyBoss => societyBossFightTeam,
            SceneType.TeamBoss => teamBossFightTeam,
            _ => MainTeam(),
        };
    }

    /// <summary>The hero stands in some line-up.</summary>
    public static bool IsHeroInBattleTeam(long heroID)
    {
        int[]?[] teams =
        [
            onEnBattleHero, minifightHero, adFightHero, ed1FightHero, ed2FightHero, ed3FightHero, ed4FightHero, ed5FightHero,
            arenaFightHero, throneFightHero, expeditionFightHero, friendFightHero, fightHero, endlessTrialFightHero,
            worldBossFightHero, societyBossFightHero, teamBossFightHero, throneEnemyHero,
        ];
        return Array.Exists(teams, t => t is not null && Array.Exists(t, id => id == heroID));
    }

    /// <summary>The field maps have one battle each, whatever brought the player there.</summary>
    private static void NameFieldMap(SceneBaseManager? battle)
    {
        if (battle == null)
            return;
        if (SceneManage.Instance.SceneID == EnumSceneID.LGhuangyuan)
            battle.sceneType = SceneType.FD_LG;
        else if (SceneManage.Instance.SceneID == EnumSceneID.Shiguangsenlin_YW)
            battle.sceneType = SceneType.FD_SGSL;
    }

    /// <summary>The main line-up, led by the player's own hero when nobody else does.</summary>
    private static HeroData?[] MainTeam()
    {
        var team = playHeroList;
        if (team[0] is null or { id: 0 })
            team[0] = new HeroData(GameLibrary.player);
        return team;
    }
}
