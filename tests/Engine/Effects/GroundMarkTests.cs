using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>Marks on the ground: effects below an object without height.</summary>
public sealed class GroundMarkTests : IDisposable
{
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
        Assert.Equal((2f, 5f), (Extent(corners, c => c.X), Extent(corners, c => c.Z)), Near);
        Assert.Equal(Middle.Z, corners.Min(corner => corner.Position.Z), 3); // it begins at the object

        // Twice as wide a circle has no thicker rim.
        float Rim(float wide) => Extent(Draw(Mark(EffectKind.Ring, half: 0.5f, new Vector3(wide, 0, wide))), c => c.X) - wide;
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
        Assert.InRange(Draw(mark).Max(corner => corner.Colour.A), half * 2 - 2, half * 2 + 2);
    }

    [Theory]
    [InlineData(EffectSide.Any, true, 1)]
    [InlineData(EffectSide.Own, false, 1)]
    [InlineData(EffectSide.Friend, false, 0.5f)]
    public void Only_a_foes_marks_are_red_and_those_of_companions_are_pale(EffectSide side, bool isRed, float most)
    {
        var mark = Mark(EffectKind.Ring, half: 0.5f, Vector3.One, new Vector3(1, 0.48f, 0.12f));
        mark.Side = side;
        var strongest = Draw(mark).MaxBy(static corner => corner.Colour.A).Colour;
        Assert.Equal(isRed, strongest.R > strongest.B);
        Assert.InRange(strongest.A / 255f, 0.1f, most);
    }

    [Fact]
    public void Marks_that_meet_are_one_area_and_what_is_free_between_them_stays_free()
    {
        var ground = new MarkedGround();
        List<EffectPlayer> marks = [Warning(new Vector3(-1.5f, 0, 2), 2), Warning(new Vector3(1.5f, 0, 2), 2), Warning(new Vector3(5.5f, 0, 2), 1)];
        for (var frame = 0; frame < 3; frame++)
            host.Frame(); // they have grown to their size
        Assert.InRange(At(-0.6f).Next, -2, -0.6f); // where the second circle's edge would be
        Assert.InRange(At(3.4f).Next, -0.2f, 0.05f);
        Assert.Equal((0f, true), (At(0).Heat, At(4).Next > 0.2f));
        Assert.True(At(0).Shared < -0.2f && At(-1.4f).Shared > 0.2f); // each circle's edge is seen within the other

        marks[0].Strength = 0.5f; // it comes later
        Assert.True(At(-2).Next > 0 && At(-2).Later < -0.5f);
        marks[0].Strength = 0;
        Assert.True(At(-2).Later > 0);

        // The edge grows inwards until the blow lands.
        var middle = At(1.4f).Hollow;
        for (var frame = 0; frame < 11; frame++)
            host.Frame();
        Assert.True(middle < -1 && At(1.4f) is { Hollow: > -0.4f, Heat: 1 });
        host.Frame();
        host.Frame();
        Assert.True(At(1.4f).Next > 0);

        MarkCorner At(float x)
        {
            ground.Collect(view, marks);
            return ground.Shown.ToArray().Append(new MarkCorner(new Vector3(x, 0, 2), 9, 9, 9, 0, 9))
                .MinBy(corner => MathF.Abs(corner.Position.X - x) + MathF.Abs(corner.Position.Z - 2) + (corner.Next >= 9 ? 0.3f : 0));
        }

    }

    [Fact]
    public void Nothing_is_marked_beside_the_ground()
    {
        new SceneObject("Pier").AddComponent<PlaceRenderer>().Place = new Place { Meshes = [], Outline = [new(-1, -9), new(1, -9), new(1, 9), new(-1, 9)] };
        List<EffectPlayer> marks = [Warning(new Vector3(0, 0, 2), 3)];
        for (var frame = 0; frame < 3; frame++)
            host.Frame();
        var ground = new MarkedGround();
        ground.Collect(view, marks);

        var marked = ground.Shown.ToArray().Where(static corner => corner.Next < 0).ToArray();
        Assert.InRange(marked.Max(static corner => MathF.Abs(corner.Position.X)), 0.9f, 1.25f); // feet have room on it
        Assert.InRange(marked.Max(static corner => corner.Position.Z), 4, 5);
    }

    private static EffectPlayer Warning(Vector3 at, float radius)
    {
        var warning = new SceneObject("Warning") { Position = at }.AddComponent<EffectPlayer>();
        warning.Effect = new Effect([new EffectLayer { Kind = EffectKind.Area, Last = 1, Colour = Vector3.UnitX }]);
        warning.Foretell(new Vector3(radius), 0.5f);
        return warning;
    }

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
        brush.Draw(mark.Effect!, time, float.MaxValue, mark, view, EffectPass.Ground);
        return brush.Corners.ToArray();
    }
}
