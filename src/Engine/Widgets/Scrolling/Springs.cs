using System.Numerics;

namespace Harbour.Engine;

/// <summary>Movement that slows down by itself, the same at any frame rate.</summary>
internal static class Springs
{
    /// <summary>What is covered of the way to a target within a time.</summary>
    public static float Share(float strength, float seconds) => 1 - MathF.Exp(-strength * seconds);

    public static float Towards(float from, float to, float strength, float seconds) =>
        from + (to - from) * Share(strength, seconds);

    /// <summary>Slows a movement, given as the way in a sixtieth of a second, and returns the way that it still covers.</summary>
    public static Vector3 Dampen(ref Vector3 momentum, float strength, float seconds)
    {
        var way = momentum * (60 * (strength > 0 ? Share(strength, seconds) / strength : seconds));
        momentum *= 1 - Share(strength, seconds);
        return way;
    }
}
