/*
 * Measures nested work against a clock that moves only when the test adds to now, so the costs are
 * exact.
 */
namespace Harbour.Engine.Tests;

public sealed class FrameCostTests
{
    private double now;

    [Fact]
    public void A_frame_tells_what_was_only_beside_it_and_names_the_dearest_work_first()
    {
        var use = FrameCost.Measure(() =>
        {
            Work("walk", 0.002);
            using (FrameCost.Aside("draw"))
            {
                now += 0.003;
                using (FrameCost.Aside("server"))
                    now += 0.005;
            }
        }, () => now);
        // All work takes 2 + 3 + 5 ms; draw and server lie aside, which makes 8. Draw is listed
        // with its own 3, without the server's 5 inside it.
        Assert.Equal((0.010, 0.008), (Math.Round(use.Seconds, 6), Math.Round(use.SecondsAside, 6)));
        Assert.EndsWith("server 5, draw 3, walk 2", FrameCost.Tell(use), StringComparison.Ordinal);
        Work("unmeasured", 1);
        Assert.DoesNotContain("unmeasured", FrameCost.Tell(use), StringComparison.Ordinal);
    }

    private void Work(string name, double seconds)
    {
        using var cost = FrameCost.Of(name);
        now += seconds;
    }
}
