/*
 * Checks the marks that effects lay on the ground, in two ways. Mark makes a player whose own
 * scale is the mark's size, and Draw sends it through the brush in the ground pass alone. Warning
 * makes a player that foretells a blow, and MarkedGround collects such players into corners that
 * carry how full the mark is and how strongly it flashes. Warnings age with the host's frames, so
 * their tests count frames of a thirtieth of a second.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>Marks on the ground: effects below an object without height.</summary>
public sealed class GroundMarkTests : IDisposable
{
    /// <summary>
    /// Away from the origin, so that a mark drawn there instead of at its object is noticed.
    /// </summary>
    private static readonly Vector3 Middle = new(3, 0, -2);

    private readonly Host host = new();
    private readonly EffectBrush brush = new();
    private readonly View view = new() { Position = new Vector3(0, 5, -5), Rotation = Maths.Turn(45, Vector3.UnitX) };

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_width_and_length_of_the_object_are_those_of_the_mark()
    {
        var lane = Mark(EffectKind.Lane, half: 0.5f, new Vector3(2, 0, 5));
        var corners = Draw(lane);
        // Half a width of 0.5 makes 1, times the scale of 2 gives 2; the length of 1 times 5 gives
        // 5. The height of 0 must not matter.
        Assert.Equal((2f, 5f), (Extent(corners, c => c.X), Extent(corners, c => c.Z)), Near);
        Assert.Equal(Middle.Z, corners.Min(corner => corner.Position.Z), 3); // it begins at the object

        // Twice as wide a circle has no thicker rim.
        float Rim(float wide) => Extent(Draw(Mark(EffectKind.Ring, half: 0.5f, new Vector3(wide, 0, wide))), c => c.X) - wide;
        // Rim takes the circle's own width off the extent and leaves what stands out beyond it,
        // which must not grow with the scale.
        Assert.Equal(Rim(2), Rim(4), 3);
        Assert.InRange(Rim(4), 0, 0.1f);

        bool Near((float, float) a, (float, float) b) => MathF.Abs(a.Item1 - b.Item1) + MathF.Abs(a.Item2 - b.Item2) < 0.01f;
    }

    [Fact]
    public void A_tint_takes_the_place_of_its_colours()
    {
        var mark = Mark(EffectKind.Lane, half: 0.5f, Vector3.One);
        mark.Tint = new Colour(1, 0, 0, 0.5f);
        Assert.All(Draw(mark), corner => Assert.Equal((0, 0), (corner.Colour.G, corner.Colour.B)));
        var half = Draw(mark).Max(corner => corner.Colour.A);
        mark.Tint = new Colour(1, 0, 0, 1);
        // Twice the tint's alpha gives twice the corners' alpha; the two steps either way allow
        // for rounding.
        Assert.InRange(Draw(mark).Max(corner => corner.Colour.A), half * 2 - 2, half * 2 + 2);
    }

    [Theory]
    [InlineData(EffectSide.Any, true, true)]
    [InlineData(EffectSide.Own, true, false)]
    [InlineData(EffectSide.Friend, false, false)]
    public void Only_a_foes_marks_are_red_and_companions_leave_none(EffectSide side, bool isSeen, bool isRed)
    {
        var mark = Mark(EffectKind.Ring, half: 0.5f, Vector3.One, new Vector3(1, 0.48f, 0.12f));
        mark.Side = side;
        // The corner with the greatest alpha decides, since fainter ones say little about the
        // colour. A companion's mark must still yield corners, as the search fails on an empty
        // drawing.
        var strongest = Draw(mark).MaxBy(static corner => corner.Colour.A).Colour;
        Assert.Equal((isSeen, isRed), (strongest.A > 25, strongest.R > strongest.B));
    }

    [Fact]
    public void Each_mark_fills_until_its_blow_lands_and_the_next_to_land_lies_on_top()
    {
        var ground = new MarkedGround();
        // The centres are 3 apart with a radius of 2 each, so the marks overlap and their order
        // matters.
        List<EffectPlayer> marks = [Warning(new Vector3(-1.5f, 0, 2), 2), Warning(new Vector3(1.5f, 0, 2), 2, seconds: 0.25f)];
        host.Frame();
        var (later, next) = Shown();
        // After one frame the mark of 0.25 seconds is about 0.13 full and the one of 0.5 about
        // 0.07.
        Assert.True(next.Position.Y > later.Position.Y && next.Full > later.Full && later.Full > 0);
        Assert.Equal((0, 0), (next.Flash, later.Flash));
        Assert.Equal(2, next.Shape.X, 3);

        marks[1].Strength = 0; // nobody is to see it yet
        Assert.Single(Ways());
        marks[1].Strength = 1;

        // Eight frames in all are 0.27 seconds, just past the 0.25 of the nearer blow.
        for (var frame = 0; frame < 7; frame++)
            host.Frame();
        Assert.Equal((1, 0), (Shown().Next.Full, Shown().Next.Flash)); // full, and there until the blow lands
        marks[1].Land();
        Assert.Equal(1, Shown().Next.Flash, 3);
        for (var frame = 0; frame < 5; frame++)
            host.Frame();
        // The landed mark is gone five frames after its blow, while the other, at 13 frames or
        // 0.43 seconds, still waits.
        Assert.Single(Ways());

        (MarkCorner Later, MarkCorner Next) Shown()
        {
            // Collected anew at each call, because strength, landing and time change between them.
            // The next to land comes first, the latest last.
            ground.Collect(view, marks);
            return (ground.Shown[^1], ground.Shown[0]);
        }

        IEnumerable<float> Ways()
        {
            ground.Collect(view, marks);
            // Spot is measured from the middle of the mark, so the difference is the middle's x,
            // and the distinct values count the marks shown.
            return ground.Shown.ToArray().Select(static corner => MathF.Round(corner.Position.X - corner.Spot.X, 2)).Distinct();
        }
    }

    [Fact]
    public void Nothing_is_marked_beside_the_ground()
    {
        // A strip 2 wide and 18 long. The circle of radius 3 around z = 2 would reach 3 to each
        // side, so only its width has to be cut; lengthwise it may go on to nearly 2 + 3 = 5.
        new SceneObject("Pier").AddComponent<PlaceRenderer>().Place = new Place { Meshes = [], Outline = [new(-1, -9), new(1, -9), new(1, 9), new(-1, 9)] };
        List<EffectPlayer> marks = [Warning(new Vector3(0, 0, 2), 3)];
        for (var frame = 0; frame < 3; frame++)
            host.Frame();
        var ground = new MarkedGround();
        ground.Collect(view, marks);

        var marked = ground.Shown.ToArray().Where(static corner => corner.Spot.Z < 0 && new Vector2(corner.Spot.X, corner.Spot.Y).Length() < 3).ToArray();
        Assert.InRange(marked.Max(static corner => MathF.Abs(corner.Position.X)), 0.9f, 1.25f); // feet have room on it
        Assert.InRange(marked.Max(static corner => corner.Position.Z), 4, 5);
    }

    /// <summary>
    /// The radius goes into all three axes, and the seconds are the time until the blow is to land.
    /// </summary>
    private static EffectPlayer Warning(Vector3 at, float radius, float seconds = 0.5f)
    {
        var warning = new SceneObject("Warning") { Position = at }.AddComponent<EffectPlayer>();
        warning.Effect = new Effect([new EffectLayer { Kind = EffectKind.Area, Last = 1, Colour = Vector3.UnitX }]);
        warning.Foretell(new Vector3(radius), seconds);
        return warning;
    }

    /// <summary>
    /// Each curve has a single value and so stays the same over the mark's life; differences
    /// between drawings come from scale, tint or side.
    /// </summary>
    private static EffectPlayer Mark(EffectKind kind, float half, Vector3 scale, Vector3? colour = null)
    {
        var layer = new EffectLayer { Kind = kind, Anchor = EffectAnchor.Ground, Last = 2, Colour = colour ?? Vector3.One };
        layer.Set(EffectKey.Size, [half]);
        layer.Set(EffectKey.Long, [1]);
        layer.Set(EffectKey.Wide, [0.06f]);
        layer.Set(EffectKey.Alpha, [1]);
        var player = new SceneObject("Mark") { Position = Middle, LocalScale = scale }.AddComponent<EffectPlayer>();
        player.Effect = new Effect([layer]) { Loop = 2 };
        return player;
    }

    private static float Extent(EffectCorner[] corners, Func<Vector3, float> along) =>
        corners.Max(corner => along(corner.Position)) - corners.Min(corner => along(corner.Position));

    private EffectCorner[] Draw(EffectPlayer mark, float time = 1)
    {
        brush.Begin(LightSetup.Portrait);
        // The player is passed as its own stage, which is how its place, scale, tint and side
        // reach the drawing. Time 1 is the middle of the layer's two seconds.
        brush.Draw(mark.Effect!, time, float.MaxValue, mark, view, EffectPass.Ground);
        return brush.Corners.ToArray();
    }
}
