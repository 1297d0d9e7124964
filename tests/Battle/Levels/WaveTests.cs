/*
 * Measures how far teams of raised heroes come when they fight by themselves, in endless waves and
 * on the floors of the Throne scene. Begin and Fight both start a seeded host, load the tables,
 * raise heroes, write them and the scene type into global state and only then change the scene,
 * which has to find all of that in place. Hold turns a run of waves into the wave reached, Fight
 * turns a floor into won or lost. The tests compare those results with a range for the level.
 */
using Harbour.Engine;
using Harbour.Game;
using Oremond;
using Xunit.Abstractions;

namespace Harbour.Battle.Tests;

/// <summary>How far a team comes on the breakwater, and how high in the lighthouse, that has looked after itself.</summary>
public sealed class WaveTests(ITestOutputHelper output)
{
    /// <summary>The levels at which heroes usually have one more star.</summary>
    private static readonly int[] Stars = [12, 30, 50, 70];

    /// <summary>Somebody who stands in front, one who strikes, one who shoots.</summary>
    private static readonly int[] Team = [13, 22, 15], Five = [13, 22, 15, 26, 36];

    [Theory]
    [InlineData(30, 6, 25)]
    [InlineData(45, 20, 60)]
    [InlineData(60, 50, 100)]
    public void A_team_holds_waves_of_about_its_own_level(int level, int least, int most)
    {
        // Three runs with seeds 1 to 3, sorted, so that waves[1] is the median and one lucky or
        // unlucky run does not decide.
        int[] waves = [.. Enumerable.Range(1, 3).Select(seed => Hold(level, seed)).Order()]; // guests come every fifth wave, and chance says which of them is the last
        output.WriteLine($"level {level}: waves {string.Join(", ", waves)}");
        Assert.InRange(waves[1], least, most);
    }

    [Fact]
    public void The_hundredth_wave_ends_the_run_once()
    {
        using var host = Begin(80, 100);
        var scene = SceneEndlessTrial.instance!;
        // Gives the heroes so much health that they outlast the wave. Half of the largest int
        // leaves room for adding as much again without overflow.
        foreach (var hero in scene.mCurHero)
            hero.SetHP(int.MaxValue / 2, int.MaxValue / 2);
        Assert.True(host.RunUntil(() => scene.isEndWaveFinished, 600));
        // Twenty more seconds must neither start wave 101 nor end the run; only the click on the
        // reward does that.
        host.Run(20);
        Assert.Equal((100, false), (scene.currentWaveId, scene.isEnd)); // until the player has seen it
        UIEndlessTrialBattleMgr.Instance.OnClickReward(null);
        Assert.True(scene.isEnd);
    }

    [Fact]
    public void Friends_strike_harder_beside_a_player_who_steers()
    {
        using var host = Begin(45, 1);
        // The second hero is a friend, not the one the player steers. Their force is plain in auto
        // mode and greater as soon as it is off.
        var friend = SceneEndlessTrial.instance!.mCurHero[1];
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        Assert.Equal(1, friend.Force.Plain);
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        Assert.True(friend.Force.Plain > 1);
    }

    /// <summary>Whoever waits there wears nothing, but has more stars.</summary>
    [Theory]
    [InlineData(25, 3, 12)]
    [InlineData(45, 30, 60)]
    public void A_team_climbs_floors_of_about_its_own_level(int level, int least, int most)
    {
        var highest = 0;
        // Climbs three floors after each win, and a loss then ends the climb: won at 4 and lost at
        // 7 gives 4 >= 6 at floor 10, which fails. Only a lost floor 1 is followed by another try,
        // since 0 >= 0 holds at floor 4.
        for (var floor = 1; floor <= 100 && highest >= floor - 4; floor += 3)
        {
            if (Fight(level, floor))
                highest = floor;
        }

        output.WriteLine($"level {level}: floor {highest}");
        Assert.InRange(highest, least, most);
    }

    /// <summary>The wave at which they fall.</summary>
    private static int Hold(int level, int seed)
    {
        using var host = Begin(level, 1, seed);
        var scene = SceneEndlessTrial.instance!;
        // The result is not checked: a team still standing after 4000 seconds counts with the wave
        // it has reached.
        host.RunUntil(() => scene.isEnd, 4000);
        return scene.currentWaveId;
    }

    /// <summary>Three heroes of a level stand on the breakwater.</summary>
    private static Host Begin(int level, int wave, int seed = 3)
    {
        var host = TestGame.Start(new HostOptions { Seed = seed }, EngineRoom.ForUnits);
        TestGame.AddFlow();
        Client.StageTrial.LoadTables(host);
        host.Run(1);
        HeroData[] heroes = [.. Team.Select(number => Raise(number, level))];
        playerData.GetInstance().herodataList.AddRange(heroes);
        for (var i = 0; i < heroes.Length; i++)
            Global.endlessTrialFightHero[i] = (int)heroes[i].id;
        (Global.mCurSceneType, UIEndlessTrialMgr.nextWave, UIEndlessTrialMgr.highWave, GameLibrary.autoMode) = (SceneType.EndlessTrial, wave, 0, true);
        // Team, scene type, wave and auto mode must be set by now. The change takes a while, so
        // the next line waits until the scene lives and has heroes in it.
        SceneManage.Instance.ChangeScene(EnumSceneID.Wujinshilian, 0, false, null, null);
        Assert.True(host.RunUntil(static () => SceneEndlessTrial.instance.Alive() is { mCurHero.Count: > 0 }, 30));
        return host;
    }

    private static bool Fight(int level, int floor)
    {
        // The floor is also the seed, so the same floor plays the same way for a given team.
        using var host = TestGame.Start(new HostOptions { Seed = floor }, EngineRoom.ForUnits);
        TestGame.AddFlow();
        Client.StageTrial.LoadTables(host);
        host.Run(1);
        var row = QvDataNodeTable<ThroneNode>.GetSingleton().FindDataByType(floor)!;
        HeroData[] own = [.. Five.Select(number => Raise(number, level))];
        playerData.GetInstance().herodataList.AddRange(own);
        for (var i = 0; i < own.Length; i++)
            Global.throneFightHero[i] = (int)own[i].id;
        // The floor's row names the opponents, and their position in it is their place in the
        // arena. Level, grade and stars come from the same row for all of them.
        foreach (var (place, id) in row.hero_id!.Index())
        {
            var other = new HeroData(id, row.hero_lv, row.hero_grade, row.hero_star, true);
            other.RefreshAttr();
            Global.ArenaEnemy[place] = other;
        }

        Global.mCurSceneType = SceneType.Throne;
        SceneManage.Instance.ChangeScene(EnumSceneID.Pata, 0, false, null, null);
        Assert.True(host.RunUntil(static () => SceneArena.instance.Alive() is { damageHeroList.Count: > 0 }, 30));
        Assert.True(host.RunUntil(static () => SceneArena.instance!.isDungeonsEnd, 400));
        return SceneArena.instance!.isWin;
    }

    private static HeroData Raise(int number, int level)
    {
        // Grades rise every four levels and stars at the levels in Stars: level 45 gives grade 1 +
        // 44 / 4 = 12 and, with 12 and 30 passed, 3 stars. Attributes are refreshed last, after
        // the equipment is on.
        var grade = 1 + (level - 1) / 4;
        var hero = new HeroData(201000000 + 100 * number, level, grade, 1 + Stars.Count(at => level >= at), true);
        hero.AddFakeEquips(level, grade);
        hero.RefreshAttr();
        return hero;
    }
}
