using System.Diagnostics.CodeAnalysis;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One hero on the field at a time, or all three.</summary>
public enum DungeonHeroFightType { Single, Three }

// The battle that is being entered or was left, and the heroes chosen for it.
public static partial class Global
{
    public static SceneType mCurSceneType;
    public static DungeonHeroFightType heroFightType = DungeonHeroFightType.Three;
    public static bool isFB;

    /// <summary>The player's level rose in the city, or in a dungeon: to be celebrated at the next chance.</summary>
    public static bool isMainCityUpgrade;
    public static bool isDungeonsUpgrade;

    /// <summary>The main line-up.</summary>
    public static int[] minifightHero = new int[6];
    public static int[]? onEnBattleHero;

    public static HeroData?[] playHeroList => GetDatasFromLocalDict(minifightHero);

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
