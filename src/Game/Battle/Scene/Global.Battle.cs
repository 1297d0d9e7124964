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

    /// <summary>Goes into dungeons.</summary>
    public static int[] fightHero = new int[6];

    public static HeroData?[] miniFightTeam => GetDatasFromLocalDict(fightHero);

    public static HeroData?[] playHeroList => GetDatasFromLocalDict(minifightHero);

    /// <summary>The player's heroes of these ids, each in its place; a new array each time.</summary>
    public static HeroData?[] GetDatasFromLocalDict(int[] ids) =>
        Array.ConvertAll(ids, static id => id == 0 ? null : playerData.GetInstance().GetHeroDataByID(id));

    public static bool CheckArr([NotNullWhen(true)] HeroData?[]? arr) => arr is not null && Array.Exists(arr, static h => h is not null);

    /// <summary>
    /// On the way to a place without battles: the level and kind of the last one count no longer. Battles that begin there tell only what
    /// they need, and go by these defaults for the rest.
    /// </summary>
    public static void ForgetBattle()
    {
        (mCurSceneType, isFB, isFightGuide, heroFightType) = (SceneType.NONE, false, false, DungeonHeroFightType.Three);
        (GameLibrary.dungeonId, GameLibrary.mapId, GameLibrary.dungeonType, GameLibrary.chooseFB) = (0, 1, 1, null);
        (GameLibrary.isMoba, GameLibrary.isPVP3, GameLibrary.starTime, GameLibrary.endTime) = (false, false, 0, 300);
    }

    /// <summary>The heroes that fight in a kind of battle; 0 means the battle that is running.</summary>
    public static HeroData?[] Heros(int sceneType)
    {
        var battle = SceneBaseManager.instance.Alive();
        if (sceneType == 0 && battle != null)
            sceneType = (int)battle.sceneType;
        return BattleKind.Of((SceneType)sceneType).LineUp;
    }

    /// <summary>The main line-up, led by the player's own hero when nobody else does.</summary>
    public static HeroData?[] MainTeam()
    {
        var team = playHeroList;
        if (team[0] is null or { id: 0 })
            team[0] = new HeroData(GameLibrary.player);
        return team;
    }
}
