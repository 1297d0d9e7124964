using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// What a blow does to the picture of a unit: it stands still for a moment, is thrown back and leans, and comes back to where it stands.
/// Only the picture moves; nobody else ever sees it elsewhere.
/// </summary>
internal struct Jolt
{
    /// <summary>How long one stands still, in which the blow already shifts one by this share of the way.</summary>
    private const float Still = 0.07f, Shifted = 0.35f;

    /// <summary>How soon one is as far away as one gets, and how long the way back takes.</summary>
    private const float Out = 0.05f, Back = 0.24f;

    /// <summary>A blow that comes sooner shakes anew, but nobody stands still for longer: else they would seem stuck.</summary>
    private const float Between = 0.3f;

    /// <summary>How far one leans for each pace of the way, and by which share one is squashed.</summary>
    private const float Lean = 0.9f, Squash = 0.28f;

    private Vector3 way;
    private float start, stillSince;

    public void Begin(Vector3 to, float now)
    {
        (way, start) = (to, now);
        if (now - stillSince > Between || now < stillSince)
            stillSince = now;
    }

    /// <summary>The pose waits.</summary>
    public readonly bool IsStill(float now) => stillSince > 0 && now >= stillSince && now - stillSince < Still;

    /// <summary>Where the unit is seen that stands there.</summary>
    public readonly Matrix4x4 Move(Matrix4x4 place, float now)
    {
        var share = Share(now - start);
        var far = way.Length();
        if (share <= 0 || far <= 0)
            return place;
        var foot = place.Translation;
        var (seen, flat) = (foot + way * share, 1 - far * share * Squash);
        var lean = Quaternion.CreateFromAxisAngle(Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way)), far * share * Lean);
        return place * Matrix4x4.CreateTranslation(-foot) * Matrix4x4.CreateScale(1, flat, 1) * Matrix4x4.CreateFromQuaternion(lean)
            * Matrix4x4.CreateTranslation(seen);
    }

    private static float Share(float time)
    {
        if (time is < 0 or > Still + Out + Back)
            return 0;
        if (time < Still)
            return Shifted;
        if (time < Still + Out)
            return Maths.Lerp(Shifted, 1, (time - Still) / Out);
        var left = 1 - (time - Still - Out) / Back;
        return left * left * (3 - 2 * left);
    }
}
