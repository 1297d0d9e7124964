using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// What hangs on a body comes a little later than the body, and swings on when it stops: cape, hair, tail and skirt, and the head
/// on its neck. Steps, blows and turns all move it, whoever makes them. Only the picture moves.
/// </summary>
internal struct Slack
{
    /// <summary>How fast it swings, and how soon it is calm.</summary>
    private const float Swing = 11, Calm = 0.42f;

    /// <summary>
    /// How long it hangs and how far behind the chest, and the furthest that it swings away, as shares of the height.
    /// </summary>
    private const float Long = 0.34f, Back = 0.16f, Furthest = 0.3f;

    /// <summary>
    /// How far what hangs goes along forwards, where the body is, and how far a head nods, in degrees for each of its own.
    /// </summary>
    private const float Forwards = -16, Nods = 0.2f, MostNod = 13;

    /// <summary>Nobody moves as fast as that: they have been put elsewhere.</summary>
    private const float Leap = 14, Step = 1 / 120f, Longest = 0.25f;

    /// <summary>The same for a hem: it comes after all that is above it.</summary>
    private const float HemSwing = 15, HemCalm = 0.45f;

    private Vector3 from, pace, behind, speed, hem, hemSpeed;
    private float time;

    /// <summary>Lets what hangs follow, and puts it into the pose.</summary>
    /// <param name="chest">Where the chest was seen in the last picture, seen from the unit.</param>
    public void Follow(Pose pose, Matrix4x4 chest, Matrix4x4 place, float height, float now)
    {
        var at = Vector3.Transform(Vector3.Transform(new Vector3(0, 0, -Back * height), chest), place);
        var seconds = now - time;
        var way = at - from;
        if (seconds != 0)
            (time, from) = (now, at);
        if (seconds is < 0 or > Longest || way.Length() > Leap * seconds)
            (pace, behind, speed, hem, hemSpeed) = (default, default, default, default, default);
        else if (seconds > 0)
            Hang(way / seconds, seconds, Furthest * height);

        if (!Matrix4x4.Invert(chest * place, out var toChest))
            return;
        var (hanging, degrees) = (Vector3.TransformNormal(behind, toChest) / (Long * height), 1 / Maths.Radians);
        var (back, aside) = (MathF.Atan(-hanging.Z) * degrees, MathF.Atan(hanging.X) * degrees);
        var trails = MathF.Atan(-Vector3.TransformNormal(hem, toChest).Z / (Long * height)) * degrees - back;
        var flow = pose[Track.Flow];
        pose[Track.Flow] = flow with { X = MathF.Max(flow.X + back, MathF.Min(flow.X, Forwards)), Y = flow.Y + aside, Z = flow.Z + trails };
        pose[Track.Head] -= new Vector3(Math.Clamp(back * Nods, -MostNod, MostNod), 0,
            Math.Clamp(aside * Nods, -MostNod, MostNod));
    }

    private void Hang(Vector3 now, float seconds, float most)
    {
        // Over a long picture the body gains its pace bit by bit.
        var gain = (now - pace) / seconds;
        pace = now;
        for (var left = seconds; left > 0; left -= Step)
        {
            var step = MathF.Min(left, Step);
            speed -= (gain + behind * (Swing * Swing) + speed * (2 * Calm * Swing)) * step;
            behind += speed * step;
            hemSpeed += ((behind - hem) * (HemSwing * HemSwing) - hemSpeed * (2 * HemCalm * HemSwing)) * step;
            hem += hemSpeed * step;
        }

        if (behind.Length() is var far && far > most)
            behind *= most / far;
    }
}
