using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Whoever strikes knows what has come of it: a guest shrugs a blow off in his last stand until he lies open, and one that comes as he dances is heard as a great one, with whatever one strikes.</summary>
public sealed class BlowGradeTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public BlowGradeTests() => host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("yx_010, yx_009, yx_014")]
    [InlineData("yx_014, yx_010, yx_009")]
    public void One_hears_what_has_come_of_a_blow(string team)
    {
        using var trial = new LevelTrial(host, 205, team);
        trial.Scene.RunTime();
        Boss_AI? Mind() => trial.Scene.bossCs.Alive()?.GetComponent<Boss_AI>();
        new Steering(new Driver(hands, host.Frame, null), hands, PlayStyle.Good, isReading: false)
        {
            LetsGo = () => Mind() is { IsAtHisStand: true } && !trial.Scene.bossCs!.IsOpen && HomeBell.Current!.IsReady,
        }.Fight(300, isTold: false);
        var (shrugged, great) = (Sounds.TimesPlayed("shrugged"), Sounds.TimesPlayed("open-struck"));
        hands.Press(Key.Space);
        Assert.True(host.RunUntil(() => Sounds.TimesPlayed("shrugged") > shrugged, 5));
        Assert.Equal(great, Sounds.TimesPlayed("open-struck"));
        Assert.True(HomeBell.Current!.Ask());
        Assert.True(host.RunUntil(() => Sounds.TimesPlayed("open-struck") > great, 5));
        hands.Release(Key.Space);
    }
}
