using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Nobody waits like a statue: weight goes over to the other foot now and then, and eyes wander. Only the picture moves.
/// </summary>
internal struct Ease
{
    /// <summary>How soon somebody is at ease who has come to stand, and how soon they are ready again.</summary>
    private const float Settles = 1.6f, Wakes = 0.18f;

    /// <summary>Seconds on both feet in turn, and how quickly weight goes over: it rests on one, then shifts.</summary>
    private const float Shift = 6.4f, Rests = 2.6f;

    /// <summary>How far hips go, in leg lengths, and how they tilt and turn, in degrees; the chest keeps its balance.</summary>
    private const float Hips = 0.075f, Sinks = 0.02f, Tilt = 4.5f, Turn = 4, Balance = 1.5f;

    /// <summary>
    /// Seconds from one look around to the next, how much of them it takes, and how far the head turns, in degrees.
    /// </summary>
    private const float Glances = 7.7f, Short = 0.7f, Aside = 24;

    private float share, time;

    /// <param name="isWaiting">Does nothing else.</param>
    /// <param name="looks">Looks at somebody: their eyes don't wander.</param>
    /// <param name="rhythm">From 0 to 1: no two do so at once.</param>
    public void Stand(Pose pose, bool isWaiting, bool looks, float rhythm, float now)
    {
        var seconds = Math.Clamp(now - time, 0, 0.1f);
        time = now;
        share = Maths.MoveTowards(share, isWaiting ? 1 : 0, seconds / (isWaiting ? Settles : Wakes));
        if (share <= 0)
            return;
        var much = Maths.Smooth(share);
        var weight = MathF.Tanh(Rests * MathF.Sin(MathF.Tau * (now / Shift + rhythm))) * much;
        pose[Track.Hips] += new Vector3(Hips * weight, -Sinks * MathF.Abs(weight), 0);
        pose[Track.Turn] += new Vector3(0, Turn * weight, Tilt * weight);
        pose[Track.Chest] -= new Vector3(0, Turn * weight, Balance * Tilt * weight);
        if (looks)
            return;
        var turn = now / Glances + rhythm * 3;
        var glance = MathF.Max(0, MathF.Sin(MathF.Tau * turn) - Short) / (1 - Short);
        pose[Track.Head] += new Vector3(0, Aside * MathF.Min(1, 2 * glance) * ((int)turn % 2 == 0 ? much : -much), 0);
    }
}
