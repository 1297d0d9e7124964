using System.Numerics;

namespace Harbour.Engine;

/// <summary>The last blows that bent the grass around them.</summary>
internal sealed class Gusts
{
    /// <summary>As many as the shader knows (world.vert).</summary>
    private const int Count = 2;

    /// <summary>How quickly leaves swing, and how soon they are at rest.</summary>
    private const float Swing = 10, Calm = 4.5f, Over = 1.2f;

    /// <summary>Makes the first swing as wide as the blow is strong.</summary>
    private const float Full = 1.8f;

    private readonly (Vector3 Place, float Reach, float Strength, float Start)[] blows =
        new (Vector3, float, float, float)[Count];
    private readonly Vector4[] rows = new Vector4[Count];
    private int next;

    public void Begin(Vector3 place, float reach, float strength, float now)
    {
        blows[next] = (place, reach, strength, now);
        next = (next + 1) % Count;
    }

    /// <summary>
    /// For each the place on the ground, how far it reaches, and how far the highest leaves lean away beside it.
    /// </summary>
    public ReadOnlySpan<Vector4> At(float now)
    {
        for (var i = 0; i < Count; i++)
        {
            var (place, reach, strength, start) = blows[i];
            var age = now - start;
            var lean = age is < 0 or > Over ? 0 : strength * Full * MathF.Exp(-Calm * age) * MathF.Sin(Swing * age);
            rows[i] = new Vector4(place.X, place.Z, MathF.Max(reach, 0.1f), lean);
        }

        return rows;
    }
}
