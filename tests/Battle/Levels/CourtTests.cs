/*
 * Plays two kinds of court level on a seeded host and checks how they end and which rules hold in
 * between. Each test gets a host from Start, opens a LevelTrial on it, and either plays to the end
 * or steps the time with Run and RunUntil, moving, felling or pinning units between the steps.
 * Hold takes a unit out of the fight, so that a single rule decides the outcome. The trial is
 * declared after the host and therefore disposed before it.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Xunit.Abstractions;

namespace Harbour.Battle.Tests;

/// <summary>Two sides on a court: a point to hold, and a duel between two gates.</summary>
public sealed class CourtTests(ITestOutputHelper output)
{
    /// <summary>
    /// Tests below cast the scene of the first level to SceneTotalPoints and that of the second to
    /// SceneMoba1, so another number here has to open the same kind of scene.
    /// </summary>
    private const int Point = 407, Duel = 413;
    private const string Team = "yx_010, yx_007, yx_030";

    /// <summary>
    /// The seed belongs to its row: a win is claimed for this team with this seed, not for the team
    /// in general. Whoever changes a team or the balance may have to look at the seeds again.
    /// </summary>
    [Theory]
    [InlineData(Point, Team, 2)]
    [InlineData(Point, "yx_012, yx_016, yx_035", 3)]
    [InlineData(Duel, "yx_010", 2)]
    [InlineData(Duel, "yx_030", 3)]
    public void Heroes_who_keep_up_win(int number, string heroes, int seed)
    {
        using var host = Start(seed);
        using var level = new LevelTrial(host, number, heroes);
        Assert.True(level.ToTheEnd());
        // Written before the win is asserted, so a lost fight still leaves its length in the
        // output.
        output.WriteLine($"{number}, seed {seed}: {(level.Scene.isWin ? "won" : "lost")} after {level.Scene.battleTime} s");
        Assert.True(level.Scene.isWin, string.Join('\n', level.Story));
        Assert.InRange(level.Scene.battleTime, 60, 300);
    }

    [Fact]
    public void Twenty_fights_over_the_point_end_in_time_and_are_mostly_won()
    {
        // Seeds 0 to 19 go round the five teams, so each fights four times: seed 7 takes index 7 %
        // 5 = 2, the team that starts with yx_004. Every fight has a host of its own, disposed
        // before the next one starts.
        const int fights = 20;
        string[] teams = [Team, "yx_012, yx_016, yx_035", "yx_004, yx_013, yx_026", "yx_006, yx_030, yx_012", "yx_010, yx_016, yx_026"];
        var (won, lengths) = (0, new List<int>());
        for (var seed = 0; seed < fights; seed++)
        {
            using var host = Start(seed);
            using var level = new LevelTrial(host, Point, teams[seed % teams.Length]);
            Assert.True(level.ToTheEnd());
            output.WriteLine($"{seed}, {teams[seed % teams.Length]}: {(level.Scene.isWin ? "won" : "lost")} after {level.Scene.battleTime} s");
            won += level.Scene.isWin ? 1 : 0;
            lengths.Add(level.Scene.battleTime);
        }

        output.WriteLine($"{won} of {fights} won, median {lengths.Order().ElementAt(fights / 2)} s");
        Assert.InRange(won, 12, fights);
        // With 20 lengths this is index 10, the eleventh in order and thus the upper of the two
        // middle ones. A few very long fights don't move it as they would an average.
        Assert.InRange(lengths.Order().ElementAt(fights / 2), 60, 240);
    }

    [Theory]
    [InlineData(Point, "yx_010 6, yx_007 6, yx_030 6", 400)]
    [InlineData(Duel, "yx_010 4", 120)]
    public void Who_comes_too_early_loses_at_the_latest_with_the_levels_time(int number, string heroes, int seconds)
    {
        using var host = Start(1);
        using var level = new LevelTrial(host, number, heroes);
        // The limit is static, not part of the trial, so it is set before the level plays on.
        // ToTheEnd has to be true all the same: a defeat counts as an end, a fight that never
        // finishes does not.
        GameLibrary.endTime = seconds;
        Assert.True(level.ToTheEnd());
        Assert.False(level.Scene.isWin);
    }

    [Fact]
    public void Who_stands_at_the_point_alone_takes_it_and_scores()
    {
        using var host = Start(1);
        using var level = new LevelTrial(host, Point, "yx_010");
        var (court, score) = ((SceneTotalPoints)level.Scene, UITowerPoint.mInstance!);
        // The rivals are parked far from the point and the hero one unit beside its tower, so only
        // one side counts there.
        foreach (var rival in court.mEnemyHero)
            Hold(rival!, new Vector3(14, 0, -7.4f));
        Hold(court.mCurHero[0], court.Tower!.Position + new Vector3(1, 0, 0));

        host.Run(5);
        Assert.Equal((0, 0), (score.OccuState, score.currBlueScore)); // ten beats: not yet more than 0.6
        // Seven seconds in all make fourteen beats of half a second, enough to pass the threshold.
        host.Run(2);
        Assert.Equal(1, score.OccuState);
        var before = score.currBlueScore;
        host.Run(5);
        // Five seconds hold ten beats, each worth a point. Nine will do, since one beat may fall
        // just outside the window.
        Assert.InRange(score.currBlueScore - before, 9, 10);

        Hold(court.mEnemyHero[0]!, court.Tower.Position - new Vector3(1, 0, 0));
        // Longer than one beat, so the share is read only after the rival's arrival has been
        // counted. The next three seconds must then leave it alone.
        host.Run(0.6f);
        var share = score.BlueShare;
        host.Run(3);
        Assert.Equal((share, 1), (score.BlueShare, score.OccuState)); // both are there: it stays as it is
    }

    [Fact]
    public void The_fallen_return_and_a_team_that_was_down_is_led_by_its_first()
    {
        using var host = Start(1);
        using var level = new LevelTrial(host, Point, "yx_010, yx_007");
        var court = (SceneTotalPoints)level.Scene;
        host.Run(1);
        // Concat reads both lists lazily, so ToArray takes a copy before the deaths can change
        // them.
        foreach (var unit in court.mEnemyHero.Concat(court.mCurHero).ToArray())
            unit!.HandleDieLogic(null, false);
        host.Run(3);
        Assert.True(court.Condition10());
        // A fallen rival leaves null in its slot, while the own heroes stay in their list as dead
        // units: the search below reads isDie without asking for null.
        Assert.All(court.mEnemyHero, static rival => Assert.Null(rival));
        Assert.False(court.isDungeonsEnd);

        Assert.True(host.RunUntil(() => court.mCurHero.Exists(static hero => !hero.isDie), 10));
        // Checked the moment the first hero is back: the player must not be left steering a dead
        // one until the others follow.
        Assert.False(CharacterManager.playerCS!.isDie);
        host.Run(3);
        Assert.All(court.mEnemyHero, static rival => Assert.False(rival!.isDie));
        Assert.All(court.mCurHero, static hero => Assert.False(hero.isDie));
        Assert.Equal(court.mCurHero[court.mControPlayert], CharacterManager.playerCS);
    }

    [Fact]
    public void A_gate_stands_as_long_as_its_tower()
    {
        using var host = Start(1);
        using var level = new LevelTrial(host, Duel, "yx_010");
        var court = (SceneMoba1)level.Scene;
        host.Run(1);
        Assert.True(court.CampRed!.Invincible);
        // Only the red tower falls, so the red gate must open while the blue one stays closed. The
        // second of running time lets the scene notice.
        court.TowerRed!.HandleDieLogic(null, false);
        host.Run(1);
        Assert.False(court.CampRed.Invincible);
        Assert.True(court.CampBlue!.Invincible);
        court.CampRed.HandleDieLogic(null, false);
        host.Run(3);
        Assert.True(court is { isDungeonsEnd: true, isWin: true });
    }

    /// <summary>Up to four fifths more; somebody else begins at the bottom.</summary>
    [Fact]
    public void A_tower_strikes_the_same_hero_harder_each_time_and_takes_its_tea_along()
    {
        using var host = Start(2); // without a critical hit
        using var level = new LevelTrial(host, Duel, "yx_010");
        var court = (SceneMoba1)level.Scene;
        host.Run(1);
        Hold(court.herosRed[0]!, new Vector3(14, 0, -7.4f));
        var (hero, tower) = (court.herosBlue[0]!, court.TowerRed!);
        var hits = new List<float>();
        hero.OnAttackDmg += (_, by, damage) =>
        {
            if (by == tower && hero.LastBlow is not { warn_time: > 0 }) // sacks of sand don't count
                hits.Add(damage);
        };
        // Enough health to outlive seven blows, as a death would break the series.
        hero.maxHp = hero.currentHp = 10_000_000;
        // The condition does work as well: at each check it puts the hero back in front of the
        // tower, so that he neither walks off nor is out of reach.
        Assert.True(host.RunUntil(() =>
        {
            Fight.Put(hero, tower.Object.Position - new Vector3(1.3f, 0, 0));
            return hits.Count == 7;
        }, 30));
        // Each blow is measured against the first. If that took 100, the next take 120, 140, 160
        // and 180, and from the fifth on it stays at 180.
        Assert.Equal([1, 1.2f, 1.4f, 1.6f, 1.8f, 1.8f, 1.8f], hits.Select(hit => MathF.Round(hit / hits[0], 1)));

        var tea = tower.Object.GetComponentBelow<MobaAddLife>(withInactive: true)!;
        Assert.True(host.RunUntil(() => tea.isShowing, 60));
        tower.HandleDieLogic(null, false);
        host.Run(30);
        Assert.False(tea.isShowing);
    }

    [Fact]
    public void In_a_duel_who_beats_the_other_gains_heart_and_time()
    {
        using var host = Start(1);
        using var level = new LevelTrial(host, Duel, "yx_010");
        var court = (SceneMoba1)level.Scene;
        host.Run(1);
        var (hero, rival) = (court.herosBlue[0]!, court.herosRed[0]!);
        var health = hero.maxHp;
        // HandleDieLogic is called without a blow before it, so who struck last is entered by
        // hand.
        rival.LastAttackBy = hero;
        rival.HandleDieLogic(hero, false);
        host.Run(1);
        Assert.Equal((1, 1, 10), (court.ScoreBlue, hero.CharData!.mobaKillCount, hero.CharData.mobaMorale));
        Assert.InRange(hero.maxHp, health * 1.09f, health * 1.11f);
        // One second has already passed since the death. With a RebornCD of 10 this makes 9, still
        // down, and three more make 12, back again.
        host.Run(court.RebornCD - 2);
        Assert.True(court.herosRed[0]!.isDie);
        host.Run(3);
        Assert.False(court.herosRed[0]!.isDie);

        hero.HandleDieLogic(null, false);
        host.Run(court.RebornCD + 2);
        Assert.Equal(court.herosBlue[0], CharacterManager.playerCS);
        // The slot is read anew, because the one who returns need not be the same object. The
        // morale won before has to survive the hero's own death.
        Assert.Equal(10, court.herosBlue[0]!.CharData!.mobaMorale);
    }

    [Fact]
    public void Who_walks_straight_at_a_tower_goes_around_it()
    {
        using var host = Start(1);
        using var level = new LevelTrial(host, Duel, "yx_010");
        var court = (SceneMoba1)level.Scene;
        host.Run(1);
        Hold(court.herosRed[0]!, new Vector3(14, 0, -7.4f));
        var (hero, tower) = (court.herosBlue[0]!, court.TowerBlue!.Object.Position);
        Fight.Put(hero, tower - new Vector3(2, 0, 0));
        Assert.True(host.RunUntil(() =>
        {
            // Move is given again at each check, always straight along X. Only X is tested, so
            // stepping aside in Z is allowed, but being stuck at the tower runs out the five
            // seconds.
            hero.pm!.Move(Vector3.UnitX, false);
            return hero.Object.Position.X > tower.X + 1.5f;
        }, 5));
    }

    [Fact]
    public void The_way_home_takes_six_seconds_unless_somebody_strikes()
    {
        using var host = Start(1);
        using var level = new LevelTrial(host, Duel, "yx_010");
        var court = (SceneMoba1)level.Scene;
        host.Run(1);
        Hold(court.herosRed[0]!, new Vector3(14, 0, -7.4f));
        var hero = court.herosBlue[0]!;
        hero.Object.Position = new Vector3(-12, 0, -8.8f);
        host.Run(0.5f);
        FightTouch._instance!.OnTp(0);
        host.Run(3);
        // Raised by hand, three seconds into the way home. Four more make seven, longer than the
        // whole way takes, so a hero still near -12 shows that it was broken off.
        hero.OnBeAttack!.Invoke(court.herosRed[0]!);
        host.Run(4);
        Assert.InRange(hero.Object.Position.X, -12.1f, -11.9f);

        FightTouch._instance.OnTp(0);
        host.Run(6);
        Assert.True(Vector3.Distance(hero.Object.Position, court.HomeBlue!.Position) < 0.5f);
    }

    private static Host Start(int seed) =>
        TestGame.Start(new HostOptions { Seed = seed }, EngineRoom.ForUnits);

    /// <summary>Puts somebody somewhere, and keeps them there.</summary>
    private static void Hold(CharacterState unit, Vector3 place)
    {
        // With the mind left on, the unit would walk away from its place. Nothing here undoes the
        // hold, but a second call moves the unit elsewhere.
        if (unit.GetComponent<BasePlayerAI>() is { } mind)
            mind.Enabled = false;
        unit.Object.Position = place;
        unit.Invincible = true;
    }
}
