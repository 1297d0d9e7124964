using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// The second face of a guest: once they have made peace they look out of large dark eyes, and smile. Both lie on whatever they have for a face, so
/// nobody has to be made twice. Their brows lift by themselves (<see cref="Countenance"/>).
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
            Add(Shape.Ball(new Vector3(around * 2, size.X * 0.12f), 0, 10), "ink", ground.Place, carrier, ground.Rough);
            Add(Shape.Ball(new Vector3(new Vector2(size.X * Glint), size.X * 0.08f), 0, 7), "white",
                Matrix4x4.CreateTranslation(-around.X * 0.34f, around.Y * 0.42f, size.X * 0.07f) * ground.Place, carrier, ground.Rough);
            Add(Shape.Ball(new Vector3(new Vector2(size.X * SmallGlint), size.X * 0.08f), 0, 6), "white",
                Matrix4x4.CreateTranslation(around.X * 0.4f, -around.Y * 0.42f, size.X * 0.06f) * ground.Place, carrier, ground.Rough);
        }

        if (hasMouth)
            return made;
        var widest = size.X * OfEye + eye.X * OfWay;
        var frown = BoxOf(parts, Countenance.Frowns) is var (from, to) ? (from + to) / 2 : (Vector3?)null;
        (Matrix4x4 Place, float Rough, float Wide)? best = null;
        foreach (var share in Widths)
        {
            var small = widest * share;
            for (var i = 0; i < Places && !(best?.Rough < best?.Wide * Smooth); i++)
            {
                var top = offset.Y + (frown is { } mouth ? mouth.Y + small * (Deep / 2 + i * 0.2f) : eye.Y - size.Y / 2 - small * (Below + i * 0.25f));
                if (skin.Fit(new Vector2(offset.X, top - small * Deep / 2), new Vector2(small * 0.9f, small * Deep * 0.45f)) is var (at, rough) && (best is null || rough / small < best.Value.Rough / best.Value.Wide))
                    best = (at, rough, small);
            }
        }

        if (best is not { } place || place.Rough > place.Wide * Roughest)
            return made;
        var wide = place.Wide;
        if (up != 0)
            place.Place = Matrix4x4.CreateRotationX(-up * Maths.Radians) * place.Place;
        var (half, thick) = (wide * Deep / 2, wide * 0.16f);
        Smile("mouth-", 0, [0.3f, -1], [0.68f, -0.72f], [0.93f, -0.1f], [1, 0.75f], [0.93f, 1]);
        Smile("blush", 1, [0.26f, -0.86f], [0.5f, -0.6f], [0.42f, -0.3f], [0.2f, -0.16f]);
        Smile("white", 1, [0.86f, 0.46f], [0.92f, 0.76f], [0.86f, 0.92f]);
        return made;

        // Rows from below, in halves of its width and height.
        void Smile(string name, int layer, params float[][] rows) =>
            Add(Shape.Plate([.. rows.Select(row => new[] { row[0] * wide, row[1] * half })], thick, 0, 0, 0), name, place.Place, Countenance.Speaks, place.Rough + offset.Z + layer * Proud);

        void Add(Shape shape, string name, Matrix4x4 place, int carrier, float ahead)
        {
            made.Add(new PlacedShape { Shape = shape, Tone = tone(name), Bone = (int)face.On, Carrier = carrier, Place = Matrix4x4.CreateTranslation(0, 0, ahead + Proud) * place, Fade = 0, Shade = 0 });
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

        /// <summary>Lays something flat on it, as steep as it is there.</summary>
        /// <returns>Its place, and how far the face comes forward from that; null beside the face.</returns>
        public (Matrix4x4 Place, float Rough)? Fit(Vector2 middle, Vector2 half)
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
            var (mean, rise, turn) = ((under + over) / 2, (over - under) / 2, (right - left) / 2);
            var rough = 0f;
            for (var row = 0; row < 3; row++)
            {
                for (var column = 0; column < 3; column++)
                    rough = MathF.Max(rough, depths[row, column] - (mean + rise * (row - 1) + turn * (column - 1)));
            }

            return (Matrix4x4.CreateRotationX(MathF.Atan2(rise, half.Y)) * Matrix4x4.CreateRotationY(-MathF.Atan2(turn, half.X))
                * Matrix4x4.CreateTranslation(middle.X, middle.Y, mean), rough);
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
