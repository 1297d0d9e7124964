using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Red ground means one thing in all levels: who stands on it as it comes down is hit, and nobody else.</summary>
public sealed class RedGroundTests
{
    public static TheoryData<int> Levels => LessonTests.Levels;

    public static TheoryData<int> Rooted => [.. LessonTests.FirstTwoChapters];

    [Theory]
    [MemberData(nameof(Rooted))]
    public void It_hits_whoever_stands_on_it(int which) => Assert.Empty(Fight(which, PlayStyle.Rooted));

    [Theory]
    [MemberData(nameof(Levels))]
    public void Who_leaves_it_at_the_last_moment_is_free(int which) => Assert.Empty(Fight(which, PlayStyle.Late));

    /// <summary>Each time that it hasn't kept its word.</summary>
    private static List<string> Fight(int which, PlayStyle style)
    {
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var level = new LevelTrial(host, which, "yx_010, yx_009, yx_007");
        level.Scene.RunTime();
        var steering = new Steering(new Driver(hands, host.Frame, null), hands, style);
        steering.Fight(60, isTold: false);
        return steering.Red.Lies;
    }
}
