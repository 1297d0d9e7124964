using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Between the interface's world and the 1280 x 720 picture. One design unit is 2 / design height world units; the picture's
/// middle is the interface's origin.
/// </summary>
public static class ScreenSpace
{
    public const float DesignHeight = 720;

    internal const float UnitsPerWorld = DesignHeight / 2;
    private static readonly Vector2 Middle = new(Input.ScreenWidth / 2f, Input.ScreenHeight / 2f);

    public static Vector2 FromWorld(Vector3 world) => new Vector2(world.X, world.Y) * UnitsPerWorld + Middle;

    public static Vector3 ToWorld(Vector2 point) => new((point - Middle) / UnitsPerWorld, 0);

    /// <summary>
    /// A point of the screen in an object's own units: where a finger is on a widget, or where a name plate belongs.
    /// </summary>
    public static Vector2 ToLocal(Vector2 point, SceneObject space)
    {
        var local = space.ToLocal(ToWorld(point) with { Z = space.Position.Z });
        return new Vector2(local.X, local.Y);
    }

    public static Vector2 FromLocal(Vector2 local, SceneObject space) => FromWorld(space.ToWorld(new Vector3(local, 0)));

    /// <summary>Whether a point of the screen lies in a rectangle of an object's own space, as the eye sees it.</summary>
    public static bool IsInside(Vector2 point, SceneObject space, Vector2 start, Vector2 size)
    {
        var matrix = space.Matrix;
        var origin = Corner(0, 0);
        var (across, up, way) = (Corner(1, 0) - origin, Corner(0, 1) - origin, point - origin);
        var area = across.X * up.Y - across.Y * up.X;
        if (MathF.Abs(area) < 1e-6f)
            return false;
        var x = (way.X * up.Y - way.Y * up.X) / area;
        var y = (across.X * way.Y - across.Y * way.X) / area;
        return x >= 0 && x <= 1 && y >= 0 && y <= 1;

        Vector2 Corner(float right, float top) =>
            FromWorld(Vector3.Transform(new Vector3(start.X + right * size.X, start.Y + top * size.Y, 0), matrix));
    }

    /// <summary>The lower left and upper right ends of what a rectangle of an object's own space takes of the screen.</summary>
    internal static (Vector2 Low, Vector2 High) Bounds(SceneObject space, Vector2 start, Vector2 size)
    {
        var matrix = space.Matrix;
        var origin = FromWorld(Vector3.Transform(new Vector3(start, 0), matrix));
        var across = new Vector2(matrix.M11, matrix.M12) * (size.X * UnitsPerWorld);
        var up = new Vector2(matrix.M21, matrix.M22) * (size.Y * UnitsPerWorld);
        return (origin + Vector2.Min(across, Vector2.Zero) + Vector2.Min(up, Vector2.Zero),
            origin + Vector2.Max(across, Vector2.Zero) + Vector2.Max(up, Vector2.Zero));
    }
}
