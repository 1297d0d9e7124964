/*
 * Keeps the areas that casts have searched for a moment and outlines them with dots. The static
 * Add methods reach the list through the one enabled instance, and without one they do nothing.
 * OnGui first drops what has expired, then projects the rest through the main camera.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// For developers: outlines on the scene where casts have just looked for targets. Adding it anywhere turns it on.
/// </summary>
public sealed class HitShapes : Component
{
    private const float ShowsFor = 0.25f;
    private const int Dots = 48;

    private static HitShapes? instance;

    private readonly List<(Vector3 Middle, Vector3 Half, Quaternion Turn, float Until)> shapes = [];

    /// <summary>
    /// The default turn, all zeros, marks a circle for OnGui. An unturned box has the identity
    /// instead, whose W is 1, so it still counts as a box.
    /// </summary>
    public static void AddSphere(Vector3 middle, float radius) => Add(middle, new Vector3(radius, 0, radius), default);

    public static void AddBox(Vector3 middle, Vector3 half, Quaternion turn) => Add(middle, half, turn);

    protected override void OnEnabled() => instance = this;

    protected override void OnDisabled() => instance = null;

    protected override void OnGui()
    {
        shapes.RemoveAll(static shape => shape.Until < Time.Seconds);
        if (Camera.Main is not { } camera)
            return;
        foreach (var (middle, half, turn, _) in shapes)
        {
            for (var i = 0; i < Dots; i++)
                Dot(camera, middle + (turn == default ? OnCircle(half.X, i) : Vector3.Transform(OnBox(half, i), turn)));
        }
    }

    private static void Add(Vector3 middle, Vector3 half, Quaternion turn)
    {
        if (instance != null)
            instance.shapes.Add((middle, half, turn, Time.Seconds + ShowsFor));
    }

    private static Vector3 OnCircle(float radius, int dot)
    {
        var (sine, cosine) = MathF.SinCos(dot * MathF.Tau / Dots);
        return new Vector3(sine, 0, cosine) * radius;
    }

    private static Vector3 OnBox(Vector3 half, int dot)
    {
        const int side = Dots / 4;
        // Runs from -1 in steps of 1/6 and stops short of 1, since the next side begins at that
        // corner. Dot 18 is on side 1 with 0 here: the middle of that edge.
        var along = dot % side * 2f / side - 1;
        return half * (dot / side) switch
        {
            0 => new(along, 0, 1),
            1 => new(1, 0, -along),
            2 => new(-along, 0, -1),
            _ => new Vector3(-1, 0, along),
        };
    }

    private static void Dot(Camera camera, Vector3 place)
    {
        const float size = 4;
        // Places behind the camera have no positive Z and are skipped.
        if (camera.ToScreen(place) is { Z: > 0 } at)
            Overlay.Box(new Vector4(at.X - size / 2, Input.ScreenHeight - at.Y - size / 2, size, size), Colour.White);
    }
}
