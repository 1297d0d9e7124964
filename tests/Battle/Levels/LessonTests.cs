using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Each trick of a guest or a crowd is taught by its first go, and that costs nothing: one is called off its red, wherever one stands, and the first hit leaves the third star.</summary>
public sealed class LessonTests
{
    /// <summary>Whoever reads has to see it by then.</summary>
    private const float Called = 0.5f;

    internal static readonly int[] FirstTwoChapters = [.. Enumerable.Range(0, 20).Select(static n => 100 * (1 + n / 10) + 1 + 2 * (n % 10))];

    public static TheoryData<int> Levels => [.. FirstTwoChapters];

    [Theory]
    [MemberData(nameof(Levels))]
    public void The_first_time_is_a_lesson(int which)
    {
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var level = new LevelTrial(host, which, "yx_010, yx_007, yx_009");
        level.Scene.RunTime();
        var (called, silent, since, trick, isLost) = (new HashSet<string>(), new HashSet<string>(), 0f, "", false);
        new Steering(new Driver(hands, Look, null), hands, PlayStyle.Careless).Fight(90, isTold: false);
        Assert.True(silent.Count == 0, silent.FirstOrDefault());

        void Look()
        {
            host.Frame();
            if (!isLost && level.Scene is HeroTeamScene { IsStarLost: true })
            {
                isLost = true;
                Assert.True(level.Scene.Hits > 1);
            }

            var red = DeedLine.IsUrgent ? EffectBossWarn.Under(CharacterManager.Steered!) : null;
            if (red?.Trick != trick || red == null)
                (trick, since) = (red?.Trick ?? "", Time.Seconds);
            if (red == null)
                return;
            if (World.FindComponents<MomentCall>().Any(static call => call.plate.Object.ActiveInTree) || DeedLine.IsAboutRed)
                called.Add(trick);
            else if (Time.Seconds > since + Called && !called.Contains(trick))
                silent.Add($"{trick} at {Time.Seconds:0.0}");
        }
    }
}
