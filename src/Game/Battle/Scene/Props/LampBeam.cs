using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the lamp of 2-7 throws, from its glass to the ground. It is light: whoever stands in it is seen.</summary>
internal static class LampBeam
{
    /// <summary>The glass is so high, and so much of the beam covers what is behind it.</summary>
    private const float High = 1.15f;
    private const float Clear = 0.42f;

    /// <summary>It falls on whom it meets: so far around where it lies.</summary>
    private const float Around = 3.4f, Bright = 4;

    private static readonly Colour Yellow = new(1, 0.8f, 0.3f);

    /// <param name="longer">Where it falls further from the lamp than it is made for, 3.2 paces.</param>
    public static SceneObject Show(SceneObject parent, Vector3 foot, float longer = 1)
    {
        var beam = new SceneObject("Beam", parent) { Position = foot + Vector3.UnitY * High, LocalScale = new Vector3(1, 1, longer) }.LookLike("lamp_beam");
        beam.GetComponent<ModelRenderer>()!.Tint = new Colour(1, 1, 1, Clear);
        return beam;
    }

    public static void Light(SceneObject place)
    {
        var light = place.AddComponent<LampLight>();
        (light.Colour, light.Reach, light.Strength) = (Yellow, Around, Bright);
    }
}
