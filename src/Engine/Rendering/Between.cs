using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Pictures between two steps. The game goes 30 steps a second; a window that has the time draws more pictures (<see cref="Rhythm"/>), and each
/// shows all that moves on its way from the last step to this one, at <see cref="Host.Share"/>. Nothing of the game runs for them: units keep the
/// bones of both steps (<see cref="DrawItem"/>), cameras where they looked from, widgets where they were (<see cref="PanelDrawing"/>); effects are drawn
/// at an earlier second, and go along with whom they are on (<see cref="EffectPlayer"/>). What was put elsewhere is there at once, and after a
/// cut all is.
/// </summary>
internal static class Between
{
    /// <summary>Nobody runs or falls so far in a step.</summary>
    private const float Elsewhere = 2;

    /// <summary>An eye that goes so far in a step, or turns so far (as a cosine), looks at another picture.</summary>
    private const float CutWay = 1.5f, CutTurn = 0.97f;

    /// <summary>So far a widget slides in a step, in units of the design: bars are handed on from one to the next.</summary>
    private const float FarOnScreen = 100;

    public static bool IsElsewhere(Vector3 last, Vector3 now) => Vector3.DistanceSquared(last, now) > Elsewhere * Elsewhere;

    public static bool IsCut(in Stand last, in Stand now) => Vector3.DistanceSquared(last.Position, now.Position) > CutWay * CutWay
        || Vector3.Dot(Vector3.Transform(Vector3.UnitZ, last.Rotation), Vector3.Transform(Vector3.UnitZ, now.Rotation)) < CutTurn;

    /// <summary>Bones on their way, three rows each: joints go straight, and what hangs on them keeps its size as it turns.</summary>
    public static void Mix(ReadOnlySpan<Vector4> last, ReadOnlySpan<Vector4> now, float share, Span<Vector4> into)
    {
        for (var i = 0; i < now.Length; i += 3)
        {
            var (x, y, z) = (Vector4.Lerp(last[i], now[i], share), Vector4.Lerp(last[i + 1], now[i + 1], share), Vector4.Lerp(last[i + 2], now[i + 2], share));
            var size = Vector4.Lerp(Size(last[i], last[i + 1], last[i + 2]), Size(now[i], now[i + 1], now[i + 2]), share)
                / Vector4.Max(Size(x, y, z), new Vector4(1e-4f));
            size.W = 1; // that column is the place
            (into[i], into[i + 1], into[i + 2]) = (x * size, y * size, z * size);
        }

        static Vector4 Size(Vector4 x, Vector4 y, Vector4 z) => Vector4.SquareRoot(x * x + y * y + z * z);
    }

    /// <summary>A panel on its way over the screen, or a widget over its panel.</summary>
    /// <param name="unit">How long a unit of the design is there.</param>
    public static Matrix4x4 Mix(in Matrix4x4 last, in Matrix4x4 now, float share, float unit = 1) =>
        share == 1 || Vector3.Distance(last.Translation, now.Translation) > FarOnScreen * unit ? now : Matrix4x4.Lerp(last, now, share);

    /// <summary>How a camera stands in a step.</summary>
    public readonly record struct Stand(Vector3 Position, Quaternion Rotation, float FieldOfView, float Size, Vector3 ShadowCentre)
    {
        public static Stand Of(View view) => new(view.Position, view.Rotation, view.FieldOfView, view.OrthographicSize, view.ShadowCentre);

        /// <summary>Lets a view look from between two steps.</summary>
        public static void Mix(in Stand last, in Stand now, float share, View into)
        {
            into.Position = Vector3.Lerp(last.Position, now.Position, share);
            into.Rotation = Quaternion.Slerp(last.Rotation, now.Rotation, share);
            into.FieldOfView = Maths.Lerp(last.FieldOfView, now.FieldOfView, share);
            into.OrthographicSize = Maths.Lerp(last.Size, now.Size, share);
            into.ShadowCentre = Vector3.Lerp(last.ShadowCentre, now.ShadowCentre, share);
        }
    }
}
