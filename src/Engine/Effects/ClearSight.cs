using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Thins whatever hangs between the eye and the point that nothing may hide: one sees through bubbles and flashes who stands in
/// them.
/// </summary>
internal readonly struct ClearSight
{
    private readonly Vector3 eye, point, way, right, up;
    private readonly float least;
    private readonly bool isOn;

    /// <param name="view">Who looks.</param>
    /// <param name="seen">At what; 0 at the end for nothing.</param>
    /// <param name="size">Half the size of whoever stands there, with some room.</param>
    /// <param name="least">What is left right before that point.</param>
    public ClearSight(View view, Vector4 seen, Vector2 size, float least)
    {
        if (seen.W <= 0)
            return;
        (eye, this.least, isOn) = (view.Position, least, true);
        point = seen.AsVector3() - eye;
        (way, right, up) = (point / point.LengthSquared(), view.Right / size.X, view.Up / size.Y);
    }

    public Rgba Thin(Rgba ink, Vector3 at)
    {
        if (!isOn || ink.A == 0 && ink.R == 0 && ink.G == 0 && ink.B == 0)
            return ink;
        var off = at - eye;
        var along = Vector3.Dot(off, way);
        if (along is <= 0 or >= 1)
            return ink;
        // As far beside the line of sight as it seems from here.
        off = off / along - point;
        var (x, y) = (Vector3.Dot(off, right), Vector3.Dot(off, up));
        var far = x * x + y * y;
        return far >= 1 ? ink : Share(ink, least + (1 - least) * far);
    }

    public static Rgba Share(Rgba ink, float share) =>
        new((byte)(ink.R * share), (byte)(ink.G * share), (byte)(ink.B * share), (byte)(ink.A * share));
}
