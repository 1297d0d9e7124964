namespace Harbour.Engine.Tests;

public class RhythmTests
{
    private const double Step = 1 / 30.0;

    /// <summary>Screens that make whoever draws wait for their next picture, and one that doesn't.</summary>
    [Theory]
    [InlineData(60, 59.94)]
    [InlineData(60, 60.05)]
    [InlineData(75, 75)]
    [InlineData(120, 120)]
    [InlineData(144, 143.9)]
    [InlineData(50, 50)]
    [InlineData(60, 0)]
    public void A_quick_machine_shows_each_picture_of_the_screen_and_all_moves_evenly(int rate, double real)
    {
        var pictures = Play(rate, real, takes: 0.003);

        Assert.InRange(pictures.Count / 20.0, rate * 0.98, rate * 1.05);
        // How fast all moves from picture to picture, to how fast it should: nobody sees a tenth.
        var paces = pictures.Zip(pictures.Skip(1), static (a, b) => (b.Shown - a.Shown) / (b.At - a.At)).Order().ToArray();
        Assert.InRange(paces[paces.Length / 100], 0.9, 1.1);
        Assert.InRange(paces[^(paces.Length / 100 + 1)], 0.9, 1.1);
        Assert.True(pictures.Average(static p => p.At - p.Shown) < Step * 1.1, "it is late");
    }

    [Theory]
    [InlineData(0.025)]
    [InlineData(0.05)]
    public void A_slow_one_draws_each_step_once_as_it_is(double takes)
    {
        var pictures = Play(60, 0, takes);

        Assert.All(pictures, static p => Assert.Equal((true, 1f), (p.IsStep, p.Share)));
        Assert.Equal(1 / Math.Max(takes, Step), pictures.Count / 20.0, 0.2);
    }

    /// <summary>With little to see it would have the time, and with more it hasn't: it doesn't change over each second.</summary>
    [Fact]
    public void One_that_keeps_up_now_and_then_changes_its_ways_seldom()
    {
        var pictures = Play(60, 0, 0.018, seconds: 120, takesMore: 0.008);

        var isQuick = pictures.Chunk(30).Select(static some => some.Any(static p => !p.IsStep)).ToArray();
        Assert.InRange(isQuick.Zip(isQuick.Skip(1)).Count(static two => two.First != two.Second), 0, 12);
    }

    [Fact]
    public void Steps_keep_to_the_clock()
    {
        foreach (var real in (double[])[59.94, 60.3, 0])
            Assert.InRange(Play(60, real, 0.004, seconds: 100).Count(static p => p.IsStep), 2849, 2851); // the first five seconds aren't told
    }

    /// <summary>Plays for some seconds, and tells of all pictures but those of the first five.</summary>
    /// <param name="rate">What the screen says of itself.</param>
    /// <param name="real">How many pictures it shows; 0 for one that takes any at any time.</param>
    /// <param name="takesMore">So much longer a picture takes in every other second.</param>
    private static List<Shot> Play(int rate, double real, double takes, double seconds = 25, double takesMore = 0)
    {
        var (now, steps, rhythm, pictures) = (0.0, 0, new Rhythm(0, 1.0 / (rate + 1)), new List<Shot>());
        while (now < seconds)
        {
            if (rhythm.Wait(now) is > 0 and var wait)
            {
                now += Math.Min(0.002, wait);
                continue;
            }

            var isStep = rhythm.IsStepDue(now);
            steps += isStep ? 1 : 0;
            var share = rhythm.Begin(now, isStep);
            if (now > 5)
                pictures.Add(new Shot(now, (steps - 1 + share) * Step, share, isStep));
            now += takes + (int)now % 2 * takesMore;
            if (real > 0)
                now = (Math.Floor(now * real) + 1) / real;
            rhythm.End(now);
        }

        return pictures;
    }

    /// <param name="Shown">The moment of the game that is seen.</param>
    private sealed record Shot(double At, double Shown, float Share, bool IsStep);
}
