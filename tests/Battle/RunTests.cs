/*
 * Plays whole levels through LevelTrial on a host with physics, navigation and animation. Most
 * cases let the level run to its end and then look at isWin. The others step in by hand: they kill
 * the cart, leave the heroes standing, or move the player across a gate. Every trial borrows the
 * host and is disposed before it.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Battles with rules of their own: the first night, carts that have to arrive, and runs before something large.</summary>
public sealed class RunTests : IDisposable
{
    private const int FirstNight = 10000, HourCart = 307, CoalCart = 613, Slipway = 207;

    private readonly Host host = TestGame.Start(new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(FirstNight, "yx_010 10")]
    [InlineData(HourCart, "yx_010 16, yx_007 16, yx_030 16")]
    [InlineData(CoalCart, "yx_010 38, yx_007 38, yx_030 38")]
    public void Heroes_who_keep_up_win(int number, string heroes)
    {
        using var level = new LevelTrial(host, number, heroes);
        // Reaching an end and winning are checked apart, so a level that never ends is told from
        // one that is lost. The story goes into the message of the second check.
        Assert.True(level.ToTheEnd());
        Assert.True(level.Scene.isWin, string.Join('\n', level.Story));
    }

    [Fact]
    public void Without_its_cart_an_escort_is_lost()
    {
        using var level = new LevelTrial(host, HourCart, "yx_010 16");
        // The level gets a second to run before its cart is taken, and three more to notice the
        // loss.
        host.Run(1);
        ((NewSceneEscort)level.Scene).cartCs!.HandleDieLogic(null, false);
        host.Run(3);
        Assert.True(level.Scene is { isDungeonsEnd: true, isWin: false });
    }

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
        Assert.True(level.Scene is { isWin: true, Glod: > 0 }, string.Join('\n', level.Story));
    }

    [Fact]
    public void Who_stands_still_is_caught()
    {
        using var level = new LevelTrial(host, Slipway, "yx_010, yx_007, yx_030");
        var run = (SceneToEscape)level.Scene;
        host.Run(8);
        // Being caught has to show within eight seconds, and both counts must have risen by the
        // same number.
        Assert.True(run.playerbeAtt7 > 0);
        Assert.Equal(run.playerbeAtt7, run.playerbeAtt11);
        // Waits at most 20 times 10 seconds and stops early once the level has ended, so a run
        // that never ends fails below instead of hanging.
        for (var i = 0; i < 20 && !run.isDungeonsEnd; i++)
            host.Run(10);
        Assert.True(run is { isDungeonsEnd: true, isWin: false });
    }

    [Fact]
    public void The_gate_stays_open_for_who_turns_back_on_its_threshold()
    {
        using var level = new LevelTrial(host, Slipway, "yx_010");
        var run = (SceneToEscape)level.Scene;
        host.Run(2);
        var gate = run.teTigger!.Object;
        // Steps are measured along the gate's own Z axis. Standing on the threshold, going back to
        // -2 and returning to 0 leave the obstacle off. Only 1.5 beyond it is the hero through,
        // and the obstacle closes the way.
        foreach (var (step, isThrough) in new[] { (0f, false), (-2f, false), (0f, false), (1.5f, true) })
        {
            CharacterManager.player!.Position = gate.ToWorld(new System.Numerics.Vector3(0, 0, step));
            host.Run(0.2f);
            Assert.Equal(isThrough, gate.GetComponent<NavigationObstacle>()!.Enabled);
        }
    }
}
