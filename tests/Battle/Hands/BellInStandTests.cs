/*
 * Checks that blows struck while the bell is heard take a fair piece of a guest's health. Steering
 * plays the level by itself until LetsGo holds, then the test takes over the same input device,
 * rings the bell and keeps the blow key down until the bell falls silent.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Whoever keeps the bell for a guest's end has something of it.</summary>
public sealed class BellInStandTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public BellInStandTests() => host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);

    public void Dispose() => host.Dispose();

    /// <summary>What blows take from him meanwhile he needn't show any more, before his last stand and in it.</summary>
    [Theory]
    [InlineData(203, true)]
    [InlineData(205, true)]
    [InlineData(205, false)]
    [InlineData(211, true)]
    public void Blows_in_a_dance_take_a_piece_of_what_he_has_left(int level, bool isAtStand)
    {
        using var trial = new LevelTrial(host, level, "yx_010, yx_009, yx_014");
        trial.Scene.RunTime();
        // Before the boss has come there is no mind, and the answer null keeps LetsGo false.
        Boss_AI? Mind() => trial.Scene.bossCs.Alive()?.GetComponent<Boss_AI>();
        new Steering(new Driver(hands, host.Frame, null), hands, PlayStyle.Good, isReading: false)
        {
            // Steering stops in his last stand, or else before it: below 22% of his health with
            // something still to show. The bell has to be ready both times.
            LetsGo = () => Mind() is { } mind && (isAtStand ? mind.IsAtHisStand : mind is { IsAtHisStand: false, HasShownAll: false } && trial.Scene.bossCs!.hpPercent < 0.22f) && HomeBell.Current!.IsReady,
        }.Fight(300, isTold: false);
        host.Run(0.1f);
        var guest = trial.Scene.bossCs!;
        Assert.False(guest.isDie);
        var before = guest.hpPercent;
        Assert.True(HomeBell.Current!.Ask());
        hands.Press(Key.Space);
        host.RunUntil(() => !HomeBell.Current.IsHeard, 12);
        hands.Release(Key.Space);
        // He must lose more than 2.5% of his full health: from 0.220 he has to fall below 0.195.
        Assert.True(before - guest.hpPercent > 0.025f, $"{before:0.000} -> {guest.hpPercent:0.000}");
    }
}
