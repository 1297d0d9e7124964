using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// The second face of a guest: once they have made peace they look out of large dark eyes, smile, and have another mouth for what is sad. All of it lies
/// on whatever they have for a face, bent as that is, so nobody has to be made twice. Their brows lift by themselves (<see cref="Countenance"/>).
/// </summary>
internal static class KindFace
{
    /// <summary>Shares of an eye: what is dark in it now, and the glints in that.</summary>
    private const float Pupil = 0.6f, Glint = 0.3f, SmallGlint = 0.16f;

    /// <summary>Half as wide as a smile is, in widths of an eye and in distances from the middle to an eye; how deep it is for that, and how far below the eyes.</summary>
    private const float OfEye = 0.42f, OfWay = 0.4f, Deep = 0.92f, Below = 0.14f;

    /// <summary>So uneven a face may be there for its width; lower down it may be smoother.</summary>
    private const float Smooth = 0.3f, Roughest = 0.9f;
    private const int Places = 5;

    /// <summary>A narrow face has a smaller one.</summary>
    private static readonly float[] Widths = [1, 0.8f, 0.62f];

    /// <summary>The other mouth is so wide and so high, in halves of the smile's width, and its lips so thick.</summary>
    private const float RuefulWide = 0.62f, RuefulHigh = 0.3f, Lips = 0.15f;

    private static readonly float[] Arc = [-1, -0.6f, 0, 0.6f, 1];

    /// <summary>So little everything stands out.</summary>
    private const float Proud = 0.012f;

    /// <param name="parts">With the carriers that <see cref="Features"/> has given them.</param>
    /// <param name="face">In their space.</param>
    /// <param name="joints">Where each bone begins.</param>
    /// <param name="offset">Where a unit's own line wants the smile, from where it would be,</param>
    /// <param name="up">and by how many degrees it looks further up: below a round face one would only see its upper edge.</param>
    /// <returns>Nothing for whoever has no eyes.</returns>
    public static List<PlacedShape> Of(List<PlacedShape> parts, Countenance face, Vector3[] joints, Func<string, Tone> tone, Vector3 offset, float up, bool hasMouth)
    {
        var made = new List<PlacedShape>();
        if (BoxOf(parts, Countenance.Left) is not var (low, high))
            return made;
        var skin = new Skin(parts.FindAll(static part => (Bone)part.Bone is Bone.Hips or Bone.Chest or Bone.Head && !part.IsBrow && !part.IsFrown), part => joints[part.Bone] - joints[(int)face.On]);
        var (eye, size) = ((low + high) / 2, high - low);
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            var carrier = side > 0 ? Countenance.Left : Countenance.Right;
            var at = new Vector2(eye.X * side, eye.Y);
            var around = new Vector2(size.X, size.Y) * (Pupil / 2);
            if (skin.Fit(at, around * 0.7f) is not { } ground)
                continue;
            Add(Shape.Ball(new Vector3(around * 2, size.X * 0.12f), 0, 18), "ink", default, ground, carrier);
            Add(Shape.Ball(new Vector3(new Vector2(size.X * Glint), size.X * 0.08f), 0, 12), "white", new Vector3(-around.X * 0.34f, around.Y * 0.42f, size.X * 0.07f), ground, carrier);
            Add(Shape.Ball(new Vector3(new Vector2(size.X * SmallGlint), size.X * 0.08f), 0, 10), "white", new Vector3(around.X * 0.4f, -around.Y * 0.42f, size.X * 0.06f), ground, carrier);
        }

        if (hasMouth)
            return made;
        var widest = size.X * OfEye + eye.X * OfWay;
        var frown = BoxOf(parts, Countenance.Frowns) is var (from, to) ? (from + to) / 2 : (Vector3?)null;
        (Ground Ground, float Wide)? best = null;
        foreach (var share in Widths)
        {
            var small = widest * share;
            for (var i = 0; i < Places && !(best?.Ground.Rough < best?.Wide * Smooth); i++)
            {
                var top = offset.Y + (frown is { } mouth ? mouth.Y + small * (Deep / 2 + i * 0.2f) : eye.Y - size.Y / 2 - small * (Below + i * 0.25f));
                if (skin.Fit(new Vector2(offset.X, top - small * Deep / 2), new Vector2(small * 0.9f, small * Deep * 0.45f)) is { } at && (best is null || at.Rough / small < best.Value.Ground.Rough / best.Value.Wide))
                    best = (at, small);
            }
        }

        if (best is not var (place, wide) || place.Rough > wide * Roughest)
            return made;
        if (up != 0)
            place = place with { Place = Matrix4x4.CreateRotationX(-up * Maths.Radians) * place.Place };
        place = place with { Rough = place.Rough + offset.Z };
        var (half, thick) = (wide * Deep / 2, wide * 0.16f);
        Smile("mouth-", 0, [0.3f, -1], [0.68f, -0.72f], [0.93f, -0.1f], [1, 0.75f], [0.93f, 1]);
        Smile("blush", 1, [0.26f, -0.86f], [0.5f, -0.6f], [0.42f, -0.3f], [0.2f, -0.16f]);
        Smile("white", 1, [0.86f, 0.46f], [0.92f, 0.76f], [0.86f, 0.92f]);
        foreach (var (colour, lips, ahead) in (ReadOnlySpan<(string, float, float)>)[("mouth-", Lips, 0), ("blush", Lips / 2, Lips / 2)])
        {
            var (side, rise) = (RuefulWide * wide, RuefulHigh * wide / 2);
            Add(Shape.Tube([.. Arc.Select(x => new[] { x * side, (1 - 2 * x * x) * rise, 0, lips * wide * (1 - 0.3f * x * x) })], 6, 0.5f, 2), colour, new Vector3(0, 0, ahead * wide), place, Countenance.Rues);
        }

        return made;

        // Rows from below, in halves of its width and height.
        void Smile(string name, int layer, params float[][] rows) =>
            Add(Shape.Plate([.. rows.Select(row => new[] { row[0] * wide, row[1] * half })], thick, 0, 0, 0), name, new Vector3(0, 0, layer * Proud), place, Countenance.Speaks);

        void Add(Shape shape, string name, Vector3 at, Ground ground, int carrier) => made.Add(new PlacedShape
        {
            Shape = ground.Bend(shape, at with { Z = at.Z + ground.Rough + Proud }), Tone = tone(name), Bone = (int)face.On, Carrier = carrier, Place = ground.Place, Fade = 0, Shade = 0,
        });
    }

    /// <summary>Where something lies on a face.</summary>
    /// <param name="Rough">How far that comes forward from there.</param>
    /// <param name="Curve">How far it goes back at a distance of 1 from the middle, sideways and upwards.</param>
    private sealed record Ground(Matrix4x4 Place, float Rough, Vector2 Curve)
    {
        /// <summary>Each triangle becomes four, so that it goes round with the face.</summary>
        public Shape Bend(Shape flat, Vector3 at)
        {
            var bent = new Shape { Crease = flat.Crease };
            for (var i = 0; i < flat.Points.Count; i += 3)
            {
                var (a, b, c, light) = (flat.Points[i], flat.Points[i + 1], flat.Points[i + 2], flat.Light[i / 3]);
                var (ab, bc, ca) = ((a + b) / 2, (b + c) / 2, (c + a) / 2);
                foreach (var (one, two, three) in (ReadOnlySpan<(Vector3, Vector3, Vector3)>)[(a, ab, ca), (ab, b, bc), (ca, bc, c), (ab, bc, ca)])
                    bent.Triangle(Put(one), Put(two), Put(three), light);
            }

            return bent;

            Vector3 Put(Vector3 point)
            {
                point += at;
                return point with { Z = point.Z - Curve.X * point.X * point.X - Curve.Y * point.Y * point.Y };
            }
        }
    }

    /// <summary>The box around all that a carrier has.</summary>
    public static (Vector3 Low, Vector3 High)? BoxOf(List<PlacedShape> parts, int carrier)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var part in parts.Where(part => part.Carrier == carrier))
        {
            foreach (var point in part.Shape.Points)
            {
                var at = Vector3.Transform(point, part.Place);
                (low, high) = (Vector3.Min(low, at), Vector3.Max(high, at));
            }
        }

        return low.X > high.X ? null : (low, high);
    }

    /// <summary>What one sees of a face from ahead.</summary>
    private sealed class Skin(List<PlacedShape> parts, Func<PlacedShape, Vector3> from)
    {
        private readonly Vector3[][] shapes = [.. parts.Select(part => part.Shape.Points.Select(point => Vector3.Transform(point, part.Place) + from(part)).ToArray())];

        /// <summary>Lays something on it, as steep and as round as it is there.</summary>
        /// <returns>Null beside the face.</returns>
        public Ground? Fit(Vector2 middle, Vector2 half)
        {
            var depths = new float[3, 3];
            for (var row = 0; row < 3; row++)
            {
                for (var column = 0; column < 3; column++)
                {
                    if (DepthAt(middle + half * new Vector2(column - 1, row - 1)) is not { } depth)
                        return null;
                    depths[row, column] = depth;
                }
            }

            var (under, over) = ((depths[0, 0] + depths[0, 1] + depths[0, 2]) / 3, (depths[2, 0] + depths[2, 1] + depths[2, 2]) / 3);
            var (left, right) = ((depths[0, 0] + depths[1, 0] + depths[2, 0]) / 3, (depths[0, 2] + depths[1, 2] + depths[2, 2]) / 3);
            var (rise, turn) = ((over - under) / 2, (right - left) / 2);
            var (aside, upwards) = (MathF.Max((depths[0, 1] + depths[1, 1] + depths[2, 1]) / 3 - (left + right) / 2, 0), MathF.Max((depths[1, 0] + depths[1, 1] + depths[1, 2]) / 3 - (under + over) / 2, 0));
            var mean = (under + over + (depths[1, 0] + depths[1, 1] + depths[1, 2]) / 3) / 3 + (aside + upwards) * 2 / 3;
            var rough = 0f;
            for (var row = 0; row < 3; row++)
            {
                for (var column = 0; column < 3; column++)
                    rough = MathF.Max(rough, depths[row, column] - (mean + rise * (row - 1) + turn * (column - 1) - aside * Math.Abs(column - 1) - upwards * Math.Abs(row - 1)));
            }

            return new Ground(Matrix4x4.CreateRotationX(MathF.Atan2(rise, half.Y)) * Matrix4x4.CreateRotationY(-MathF.Atan2(turn, half.X))
                * Matrix4x4.CreateTranslation(middle.X, middle.Y, mean), rough, new Vector2(aside, upwards) / (half * half));
        }

        private float? DepthAt(Vector2 at)
        {
            float? nearest = null;
            foreach (var points in shapes)
            {
                for (var i = 0; i < points.Length; i += 3)
                {
                    var (a, b, c) = (points[i], points[i + 1], points[i + 2]);
                    var whole = Cross(b - a, c - a);
                    if (MathF.Abs(whole) < 1e-9f)
                        continue;
                    var p = new Vector3(at, 0);
                    var (u, v) = (Cross(p - a, c - a) / whole, Cross(b - a, p - a) / whole);
                    if (u < 0 || v < 0 || u + v > 1)
                        continue;
                    var depth = a.Z + u * (b.Z - a.Z) + v * (c.Z - a.Z);
                    if (nearest is null || depth > nearest)
                        nearest = depth;
                }
            }

            return nearest;

            static float Cross(Vector3 a, Vector3 b) => a.X * b.Y - a.Y * b.X;
        }
    }
}
