/*
 * Looks at three boxes from one distant eye and counts the triangles that are marked as seen. Box
 * turns a size and a position into the corners that Sights works on, and Look answers with one
 * flag per triangle for each box.
 */
using System.Numerics;

namespace Harbour.Pack.Tests;

public class SightsTests
{
    [Fact]
    public void From_far_away_only_what_faces_an_eye_with_nothing_between_is_seen()
    {
        // From z = 30 the box of size 4 hides the one of size 1 behind it.
        var (front, behind, aside) = (Box(new(0, 0, 0), 4), Box(new(0, 0, -6), 1), Box(new(20, 0, -6), 1));
        var seen = new Sights([new(0, 0, 30)], 10).Look([front, behind, aside]);
        Assert.Equal(2, Seen(0)); // the two triangles of one side
        Assert.Equal(0, Seen(1));
        Assert.Equal(4, Seen(2)); // seen from its corner
        // The same eye sees nothing of the same box once the second number is 100 instead of 10.
        Assert.DoesNotContain(new Sights([new(0, 0, 30)], 100).Look([front])[0], static face => face);

        int Seen(int part) => seen[part].Count(static face => face);
    }

    private static Corners Box(Vector3 at, float size)
    {
        var shape = Shape.Box(new Vector3(size), Vector2.One, 0);
        var part = new PlacedShape { Shape = shape, Tone = new Tone(Vector3.One, 0), Place = Matrix4x4.CreateTranslation(at) };
        return Corners.Of(part, shape, Matrix4x4.Identity);
    }
}
