using System.Numerics;

namespace Harbour.Engine;

/// <summary>How all bodies meet the ground: it presses them flat for a few pictures, so that one feels their weight, and then they spring out of it, long and flat in turn.</summary>
internal static class Landing
{
    /// <summary>For so long they stay flat, and don't leave the ground.</summary>
    public const float Holds = 0.07f;

    private const float Quiver = 22, Calm = 7;

    /// <param name="since">How long ago they have touched it.</param>
    /// <param name="flat">By which share of their height.</param>
    public static Matrix4x4 Pressed(float since, float flat)
    {
        var after = MathF.Max(0, since - Holds);
        if (since < 0 || after * Calm > 5)
            return Matrix4x4.Identity;
        var by = flat * MathF.Exp(-Calm * after) * MathF.Cos(Quiver * after);
        return Matrix4x4.CreateScale(1 + by / 2, 1 - by, 1 + by / 2);
    }
}
