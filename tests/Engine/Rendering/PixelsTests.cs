/*
 * Checks that shrinking an RGBA picture averages each square of pixels channel by channel, on a
 * picture small enough to reckon by hand.
 */
namespace Harbour.Engine.Tests;

public sealed class PixelsTests
{
    [Fact]
    public void Shrinking_takes_the_mean_of_each_colour_in_each_square()
    {
        byte[] upper = [255, 0, 10, 255, 255, 4, 10, 255, 1, 2, 3, 4, 1, 2, 3, 4];
        byte[] lower = [255, 0, 10, 0, 255, 3, 11, 255, 1, 2, 3, 4, 1, 2, 3, 8];
        var small = new Pixels(4, 2, [.. upper, .. lower]).Shrink(2);
        Assert.Equal((2, 1), (small.Width, small.Height));
        // Means are rounded down: green is (0 + 4 + 0 + 3) / 4 = 1.75, giving 1, and alpha 765 / 4
        // gives 191. The pixel with alpha 0 counts as much for the colours as the others.
        Assert.Equal([255, 1, 10, 191, 1, 2, 3, 5], small.Rgba);
    }
}
