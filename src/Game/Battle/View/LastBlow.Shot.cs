using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who shoots or casts does so from afar: one sees them aim, the eye flies along to him, and they come running once it has met him.
internal sealed partial class LastBlow
{
    /// <summary>So far from where they stand in the end, or where that is beyond the floor, and so much room they leave between him and them there.</summary>
    private const float FarOff = 2.4f, OffFloor = 1.6f, Room = 0.5f;

    /// <summary>It is on its way for so long.</summary>
    private const float FliesFor = 0.36f;

    /// <summary>From so near, and so slowly it goes on while both halt.</summary>
    private const float ShotSize = 0.7f, Stands = 0.1f;

    /// <summary>No blade ends it, but what the hero sends.</summary>
    private bool isShot;

    private static float Leaves => DrawsBack + Swings;

    private static string? ShotOf(CharacterState hero) => hero.emission.Alive() is { } emission ? emission.GetEffectResourceRoot() + emission.GetSkillName(Row, null) : null;

    private void LetFly(CharacterState hero, CharacterState guest)
    {
        if (ShotOf(hero) is not { } path || Flash(path, own!.Foot) is not { } sent)
            return;
        (sent.Caster, sent.Target, sent.Size, sent.Spot, arc) = (own, guest.Object, ShotSize, way * side + Vector3.UnitY * meets, sent);
        if (sent.Effect.Alive() is { Flight: > 0 and var flight })
            sent.Speed = flight / FliesFor; // it is there as he is struck
    }

    /// <summary>How much of their way to him is over, so long after it has met him.</summary>
    private float RunUp(float after) => Math.Clamp(after * RunsAt / Vector3.Distance(start, stand), 0, 1);

    private bool IsRunningUp => isShot && deed == null && age > Swing + Halt && RunUp(age - Swing - Halt) < 1;

    private (PoseClip, float) RunsUp(float after) =>
        RunUp(after) < 1 && own!.Model!.Clip("run") is { } runs ? (runs, after % runs.Length) : (blow!.Look ?? blow, (blow.Look ?? blow).Length);
}
