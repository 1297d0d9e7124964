/*
 * Runs the levels in which something large chases the heroes, and the lesson for three, on one
 * host per test. Some tests let the level play itself to its end; others place or move the hero by
 * hand and watch the chaser, the count of catches, the gold and the gate. Most of them cast the
 * scene to SceneToEscape, so their numbers must belong to such levels. Each level is closed at the
 * end of its test, before Dispose closes the host.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Runs before something large, and the lesson for three.</summary>
public sealed class EscapeTests : IDisposable
{
    private const int Dry = 111, Slipway = 207, LessonForThree = 10001;

    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(104)]
    [InlineData(Slipway)]
    [InlineData(507)]
    [InlineData(607)]
    [InlineData(707)]
    [InlineData(807)]
    [InlineData(907)]
    [InlineData(1007)]
    [InlineData(1107)]
    public void Who_runs_gets_away_and_even(int number)
    {
        using var level = new LevelTrial(host, number, "yx_010, yx_007, yx_030");
        Assert.True(level.ToTheEnd());
        // If this fails, the message lists what happened in the level, line by line.
        Assert.True(level.Scene is { isWin: true, Glod: > 0 }, string.Join('\n', level.Story));
    }

    [Fact]
    public void Who_stands_still_is_caught()
    {
        using var level = new LevelTrial(host, Slipway, "yx_010, yx_007, yx_030");
        var run = (SceneToEscape)level.Scene;
        host.Run(8);
        Assert.True(run.playerbeAtt7 > 0);
        // Both counters have to rise together: each catch counts as a hit as well.
        Assert.Equal(run.playerbeAtt7, run.playerbeAtt11);
        // At most 20 times 10 seconds, and it stops as soon as the level has ended.
        for (var i = 0; i < 20 && !run.isDungeonsEnd; i++)
            host.Run(10);
        Assert.True(run is { isDungeonsEnd: true, isWin: false });
    }

    [Fact]
    public void Whoever_is_caught_is_warned_before_it_costs_gold()
    {
        const int found = 12;
        using var level = new LevelTrial(host, Dry, "yx_010");
        var run = (SceneToEscape)level.Scene;
        run.RunTime();
        run.CollectItems(found);
        // With 12 found, the first catch leaves all 12 and the second leaves 12 / 2 = 6.
        foreach (var (times, left) in new[] { (1, found), (2, found / 2) })
        {
            Assert.True(host.RunUntil(() => run.playerbeAtt7 == times, 20));
            Assert.Equal(left, run.Glod);
        }
    }

    [Fact]
    public void Who_chases_is_seen_from_the_start()
    {
        using var level = new LevelTrial(host, Slipway, "yx_010, yx_007, yx_030");
        Assert.True(host.RunUntil(() => ((SceneToEscape)level.Scene).StarBoss != null, 10));
        var body = ((SceneToEscape)level.Scene).StarBoss!.GetComponent<ModelRenderer>()!;
        host.Run(0.5f);
        // The point is the top of its body: position plus height. In the viewport 0 and 1 are the
        // edges, so the head must be well inside the picture.
        Assert.InRange(Camera.Main!.ToViewport(body.Object.Position + new Vector3(0, ThirdCamera.HeightOf(body.Object), 0)).Y, 0.1f, 0.9f);
        host.Run(3);
        // Either factor could make the body see-through, so their product is checked: only a full
        // 1 means that it has faded in completely.
        Assert.Equal(1, body.Presence * body.Tint.A);
    }

    [Theory]
    [InlineData(Dry)]
    [InlineData(Slipway)]
    public void Who_chases_follows_a_steered_hero_however_far_they_run(int number)
    {
        using var level = new LevelTrial(host, number, "yx_010");
        var run = (SceneToEscape)level.Scene;
        host.Run(6);
        Assert.True(CharacterManager.IsSteered);
        var way = CharacterManager.GetOrCreate().autos!;
        // Sets the hero down halfway along the route at one stroke, a far greater lead than
        // running could give; the chaser has to be within 4 again in time.
        CharacterManager.player!.Position = way[way.Length / 2].Position;
        Assert.True(host.RunUntil(() => Vector3.Distance(run.StarBoss!.Position, CharacterManager.player!.Position) < 4, 10));
    }

    /// <summary>First one sees and hears them, then one may run; a stack falls on them, into which one of them shoots by herself, past who has stepped aside; and in the end they slide past, on to where they fight.</summary>
    [Theory]
    [InlineData(Dry)]
    [InlineData(Slipway)]
    public void Who_chases_is_carried_past_the_hero(int number)
    {
        using var level = new LevelTrial(host, number, "yx_010");
        var run = (SceneToEscape)level.Scene;
        run.RunTime();
        Assert.True(host.RunUntil(() => run.StarBoss != null, 10));
        // The hero is held while the chaser is introduced and must be let go within 3 seconds.
        Assert.False(CharacterManager.playerCS!.pm!.canMove);
        Assert.True(host.RunUntil(() => CharacterManager.playerCS!.pm!.canMove, 3));
        host.Run(1);
        Assert.InRange(Camera.Main!.ToViewport(run.StarBoss!.GetComponent<ModelRenderer>()!.Foot).X, 0.05f, 0.5f);
        var way = CharacterManager.GetOrCreate().autos!;
        var stack = run.Object.Find("Stack")!.Position;
        // Points from the stack back to the start of the route, so its negative is the way
        // onwards.
        var back = Vector3.Normalize(way[0].Position - stack);
        // Where the scene beckons, the hero goes there; otherwise 4 before the stack and 1.3 to
        // the side, clear of where it falls.
        Fight.Put(CharacterManager.playerCS!, run.Beckons?.Position ?? stack + back * 4 + Maths.RightOf(back) * 1.3f);
        Assert.True(host.RunUntil(() =>
        {
            CharacterManager.playerCS!.pm!.Move(-back, false);
            // A speed of 0 tells that the chaser has been stopped at the stack, while the hero
            // keeps walking on past it.
            return run.StarBoss!.GetComponent<CharacterState>()!.moveSpeed == 0;
        }, 4));
        Fight.Put(CharacterManager.playerCS!, way[^5].Position);
        Assert.True(host.RunUntil(() => Vector3.Distance(run.StarBoss!.Position, run.bossSmEnd!.Object.Position) < 1, 12));
        // All this must happen without a single catch.
        Assert.Equal(0, run.playerbeAtt7);
    }

    [Fact]
    public void The_gate_stays_open_for_who_turns_back_on_its_threshold()
    {
        using var level = new LevelTrial(host, Slipway, "yx_010");
        var run = (SceneToEscape)level.Scene;
        host.Run(2);
        var gate = run.teTigger!.Object;
        // Steps are measured along the gate's own Z: on the threshold, 2 back, on it again, then
        // 1.5 beyond. Only the last closes the way behind the hero, by switching the obstacle on.
        foreach (var (step, isThrough) in new[] { (0f, false), (-2f, false), (0f, false), (1.5f, true) })
        {
            CharacterManager.player!.Position = gate.ToWorld(new Vector3(0, 0, step));
            host.Run(0.2f);
            Assert.Equal(isThrough, gate.GetComponent<NavigationObstacle>()!.Enabled);
        }
    }

    [Fact]
    public void The_lesson_for_three_goes_up_to_the_others()
    {
        using var level = new LevelTrial(host, LessonForThree, "yx_010 10");
        var lesson = (SceneNewbieTeaching)level.Scene;
        // The first is the player's own hero; the others are hidden until the lesson reaches them.
        Assert.All(lesson.mCurHero.Skip(1), static hero => Assert.True(hero.Invisible));
        Assert.True(level.ToTheEnd());
        Assert.True(lesson.isWin, string.Join('\n', level.Story));
        Assert.All(lesson.mCurHero, static hero => Assert.False(hero.Invisible));
        Assert.True(GameLibrary.dungeonId == 0 && !Global.isFightGuide); // the choice of a hero follows, and a night of its own
    }
}
