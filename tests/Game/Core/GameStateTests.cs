/*
 * Checks the static state in Global and GameLibrary: line-ups, stars, the next level to play,
 * locked places and effects that have appeared. The tests write straight into those static members
 * and into the playerData singleton, then read the result back through the lookup methods. xUnit
 * builds a new instance for every test case, so a Screen is made before the case and disposed
 * after it. The lookups depend on what was written before, so the order of the steps within a test
 * matters.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

/// <summary>Line-ups, stars and what is locked.</summary>
public sealed class GameStateTests : IDisposable
{
    private readonly Screen screen = new();

    public void Dispose() => screen.Dispose();

    [Theory]
    [InlineData(SceneType.NONE, 100)]
    [InlineData(SceneType.KM, 200)]
    [InlineData(SceneType.TD, 200)]
    [InlineData(SceneType.ACT_INTEL, 500)]
    [InlineData(SceneType.ACT_AGILE, 400)]
    [InlineData(SceneType.EndlessTrial, 600)]
    [InlineData(SceneType.XinShou, 100)]
    public void Each_battle_has_its_line_up(SceneType battle, long first)
    {
        // The heroes must be in the player's list before a line-up can name them. Every array gets
        // an id of its own, so the id that comes back tells which array was read.
        Give(100, 200, 400, 500, 600);
        Global.minifightHero[0] = 100;
        Global.fightHero[0] = 200;
        Global.ed4FightHero[0] = 400;
        Global.ed5FightHero[0] = 500;
        Global.endlessTrialFightHero[0] = 600;
        Assert.Equal(first, Global.Heros((int)battle)[0]!.id);
        // The guide moves SceneType.KM from fightHero (200) to minifightHero (100) and leaves the
        // other battles as they were.
        Global.isFightGuide = true;
        Assert.Equal(battle == SceneType.KM ? 100 : first, Global.Heros((int)battle)[0]!.id);
    }

    [Fact]
    public void The_players_hero_leads_an_empty_line_up_and_heroes_of_the_last_wave_go_first()
    {
        Assert.Equal(GameLibrary.player, Global.Heros(0)[0]!.id);
        // Filling the empty first place with the player's hero happens in the answer alone; the
        // stored array keeps its 0.
        Assert.Equal(0, Global.minifightHero[0]);
        // Hero 300 is not in the player's list, so it can come only from the data of the last
        // wave.
        Global.endlessTrialFightHeroData[2] = new HeroData(300);
        Assert.Equal(300, Global.Heros((int)SceneType.EndlessTrial)[2]!.id);
        Global.throneEnemyHero[5] = 700;
        // An id in throneEnemyHero counts as being in a team; 300, which stands in the wave data
        // alone, does not.
        Assert.Equal((true, false), (Global.IsHeroInBattleTeam(700), Global.IsHeroInBattleTeam(300)));
    }

    /// <summary>
    /// A -1 marks a level that was not played and is skipped: 3 + 2 gives 5. With nothing but -1,
    /// or no levels, the total is -1, while a single 0 is enough to make it 0.
    /// </summary>
    [Theory]
    [InlineData(5, 3, 2, -1)]
    [InlineData(-1, -1, -1)]
    [InlineData(0, -1, 0)]
    [InlineData(-1)]
    public void Stars_count_only_levels_that_were_played(int total, params int[] stars) => Assert.Equal(total, Global.GetStar(stars));

    [Fact]
    public void The_next_level_is_the_first_without_stars()
    {
        Assert.Equal((-1, -1, false), (GameLibrary.GetMaxLevel(1), GameLibrary.LevelStar(101), GameLibrary.LevelIsPass(101)));
        // The levels are put in out of order, and 101 alone has stars. The variable is the very
        // dictionary held by mapOrdinary, so writing to it below changes the game's state.
        var levels = GameLibrary.mapOrdinary[100] = new() { [103] = [0, 0, 0], [101] = [3, 3, 3], [102] = [0, 0, 0] };
        Assert.Equal((103, 102), (GameLibrary.GetMaxLevel(1), GameLibrary.GetMaxLevel(2)));
        Assert.Equal((9, true, false), (GameLibrary.LevelStar(101), GameLibrary.LevelIsPass(101), GameLibrary.LevelIsPass(103)));
        levels[103] = levels[102] = [1, 0, 0];
        Assert.Equal(-1, GameLibrary.GetMaxLevel(1));
        // With stars on every stored level and maps 100 and 200 open, the answer is 300, which is
        // neither a stored level nor an open map.
        playerData.GetInstance().CanEnterMap.AddRange([100, 200]);
        Assert.Equal(300, GameLibrary.GetMaxLevel(2));
    }

    [Theory]
    [InlineData(5, 3)]
    [InlineData(10, 2)]
    [InlineData(25, 1)]
    [InlineData(30, 0)]
    public void Places_of_the_line_up_open_with_the_level(int level, int locked)
    {
        // Three places open at levels 10, 20 and 30, and reaching the number is enough: level 10
        // leaves two locked, level 25 leaves one.
        foreach (var (function, from) in new[] { (83, 10), (84, 20), (85, 30) })
            QvDataNodeTable<UnLockFunctionNode>.GetSingleton().AddData(function, new UnLockFunctionNode { condition_parameter = from });
        playerData.GetInstance().selfData.level = level;
        Assert.Equal(locked, GameLibrary.GetEmbattleLockNum());
    }

    [Fact]
    public void Effects_are_kept_until_somebody_destroys_them()
    {
        var (first, second) = (new SceneObject("first"), new SceneObject("second"));
        Global.AddAppearedEffect("hero", first);
        Global.AddAppearedEffect("hero", second);
        Global.AddAppearedEffect("pet", second);
        Assert.Same(first, Global.GetAppearedEffect("hero"));
        first.DestroyNow();
        // The name gives null now, although the second effect was added under it too.
        Assert.Null(Global.GetAppearedEffect("hero"));
        Global.DestroyAppearedEffect();
        screen.Host.Frame();
        // The variable still holds its object, so this passes through the type's own comparison
        // with null; Assert.Null would look at the reference.
        Assert.True(second == null);
        Assert.Empty(Global.effectDic);
    }

    private static void Give(params long[] heroes) =>
        playerData.GetInstance().herodataList.AddRange(heroes.Select(id => new HeroData(id)));
}
