using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// What a blow does to the picture of a unit: it stands still for a moment, is thrown back and leans, and comes back to where it stands.
/// Only the picture moves; nobody else ever sees it elsewhere.
/// </summary>
internal struct Jolt
{
    /// <summary>How long one usually stands still, in which the blow already shifts one by this share of the way.</summary>
    public const float Still = 0.07f;
    private const float Shifted = 0.35f;

    /// <summary>How soon one is as far away as one gets, and how long the way back takes.</summary>
    private const float Out = 0.05f, Back = 0.24f;

    /// <summary>A blow that comes sooner shakes anew, but nobody stands still for longer: else they would seem stuck.</summary>
    private const float Between = 0.3f;

    /// <summary>How far one leans for each pace of the way, and by which share one is squashed.</summary>
    private const float Lean = 0.9f, Squash = 0.28f;

    /// <summary>Whoever falls flies for so long, as high as this share of the way, and then bounces once, lower and shorter.</summary>
    private const float Flight = 0.36f, Height = 0.42f, Bounce = 0.2f, Last = 0.82f, Lower = 0.22f;

    /// <summary>How soon the last blow has turned one's face to where it came from.</summary>
    private const float Turning = 0.16f;

    private Vector3 way;
    private bool isThrown;
    private float start, hold, stillSince, still;

    /// <summary>How far the last blow throws one; none before it.</summary>
    public readonly Vector3 Fallen => isThrown ? way : default;

    /// <param name="halt">How long one stands still: longer for a great blow, not at all for one that should hardly be seen.</param>
    public void Begin(Vector3 to, float now, float halt = Still)
    {
        if (isThrown)
            return;
        // What should hardly be seen doesn't end a real blow's.
        if (halt == 0 && Share(now - start) > 0)
            return;
        (way, start, hold) = (to, now, halt);
        if (halt > 0 && (now - stillSince > Between || now < stillSince || halt > still))
            (stillSince, still) = (now, halt);
    }

    /// <summary>The last blow: one is thrown that far and lies there.</summary>
    /// <param name="wait">So long one still stands there, struck: others fall first.</param>
    public void Throw(Vector3 to, float now, float wait = 0)
    {
        (isThrown, way, start) = (true, to, now + wait);
        if (wait > 0)
            (stillSince, still) = (now, wait + Still);
    }

    /// <summary>The pose waits.</summary>
    public readonly bool IsStill(float now) => stillSince > 0 && now >= stillSince && now - stillSince < still;

    /// <summary>Where the unit is seen that stands there.</summary>
    public readonly Matrix4x4 Move(Matrix4x4 place, float now)
    {
        var far = way.Length();
        if (isThrown)
            return far > 0 ? Thrown(place, far, now - start - Still) : place;
        var share = Share(now - start);
        if (share <= 0 || far <= 0)
            return place;
        var foot = place.Translation;
        var (seen, flat) = (foot + way * share, 1 - far * share * Squash);
        var lean = Quaternion.CreateFromAxisAngle(Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way)), far * share * Lean);
        return place * Matrix4x4.CreateTranslation(-foot) * Matrix4x4.CreateScale(1, flat, 1) * Matrix4x4.CreateFromQuaternion(lean)
            * Matrix4x4.CreateTranslation(seen);
    }

    private readonly Matrix4x4 Thrown(Matrix4x4 place, float far, float time)
    {
        var (foot, there, up) = (place.Translation, 1f, 0f);
        if (time < 0)
        {
            there = 0;
        }
        else if (time < Flight)
        {
            var share = time / Flight;
            (there, up) = (share * Last, 4 * share * (1 - share) * Height);
        }
        else if (time < Flight + Bounce)
        {
            var share = (time - Flight) / Bounce;
            (there, up) = (Last + (1 - Last) * share * (2 - share), 4 * share * (1 - share) * Height * Lower);
        }

        var facing = MathF.Atan2(place.M31, place.M33);
        var turn = Maths.DeltaAngle(facing / Maths.Radians, MathF.Atan2(-way.X, -way.Z) / Maths.Radians) * Maths.Radians * Math.Clamp(time / Turning, 0, 1);
        return place * Matrix4x4.CreateTranslation(-foot) * Matrix4x4.CreateRotationY(turn)
            * Matrix4x4.CreateTranslation(foot + way * there + new Vector3(0, up * far, 0));
    }

    private readonly float Share(float time)
    {
        if (time < 0 || time > hold + Out + Back)
            return 0;
        if (time < hold)
            return Shifted;
        if (time < hold + Out)
            return Maths.Lerp(Shifted, 1, (time - hold) / Out);
        var left = 1 - (time - hold - Out) / Back;
        return left * left * (3 - 2 * left);
    }
}
