using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How somebody does what others do at the same moment: one goes higher, the next sets off later and turns over sideways, a third waves as they fly. So a crowd is many people, and not one block. It is theirs for all of a fight.
/// </summary>
/// <param name="High">How high they go, as a share of the highest.</param>
/// <param name="Late">So much of the time that they don't need in the air they stand there first.</param>
/// <param name="Aside">To that side they turn over, in degrees from straight on.</param>
/// <param name="Rests">So much of the time for which others lie there they do.</param>
/// <param name="Limbs">What arms and legs do in the air.</param>
internal readonly record struct Knack(float High, float Late, float Aside, float Rests, string Limbs)
{
    private const float Lowest = 0.5f, MostAside = 70, LeastRest = 0.7f, Strays = 0.5f, Nearest = 0.75f, Furthest = 1.5f;

    private static readonly string[] Flails = ["fly", "sat", "startle", "fly", "wave", "sat", "exclaim"];

    /// <summary>What goes less high is down sooner, as a share of the highest one's time.</summary>
    public float Airtime => MathF.Sqrt(High);

    /// <summary>Once more than others they turn over who fly that high.</summary>
    public int MoreTurns => High > 0.85f ? 1 : 0;

    public static Knack Of(CharacterState unit) => new(Maths.Lerp(Lowest, 1, Share(unit, 0.618f)), Share(unit, 0.414f), Maths.Lerp(-MostAside, MostAside, Share(unit, 0.755f)),
        Maths.Lerp(LeastRest, 1, Share(unit, 0.57f)), Flails[unit.Nth % Flails.Length]);

    /// <summary>Thrown that way they come down about there, and nobody in line with the next.</summary>
    public Vector3 Scatter(Vector3 way) => Vector3.Transform(way, Maths.Turn(Aside * Strays, Vector3.UnitY)) * Maths.Lerp(Nearest, Furthest, Late);

    /// <summary>With such steps neighbours are never alike, nor are the next few.</summary>
    private static float Share(CharacterState unit, float step) => (unit.Nth + 1) * step % 1;
}
