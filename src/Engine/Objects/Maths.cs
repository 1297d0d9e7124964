using System.Numerics;

namespace Harbour.Engine;

/// <summary>Rotations and vectors beyond System.Numerics: left-handed, degrees, turned about z, then x, then y.</summary>
public static class Maths
{
    public const float Radians = MathF.PI / 180;

    public static Quaternion Turn(Vector3 angles) =>
        Turn(angles.Y, Vector3.UnitY) * Turn(angles.X, Vector3.UnitX) * Turn(angles.Z, Vector3.UnitZ);

    public static Quaternion Turn(float degrees, Vector3 axis) => axis.LengthSquared() < 1e-12f
        ? Quaternion.Identity
        : Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * Radians);

    /// <summary>Angles of a rotation, each from 0 up to 360, stable near 0.</summary>
    public static Vector3 Angles(Quaternion q)
    {
        var sinX = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        float x, y, z;
        if (MathF.Abs(sinX) > 0.99999f)
        {
            x = MathF.CopySign(MathF.PI / 2, sinX);
            y = 2 * MathF.Atan2(q.Y, q.W);
            z = 0;
        }
        else
        {
            x = MathF.Asin(sinX);
            y = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            z = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }

        return new Vector3(Positive(x / Radians), Positive(y / Radians), Positive(z / Radians));
    }

    /// <summary>The rotation whose forward is <paramref name="forward"/>. None for a vector without length.</summary>
    public static Quaternion LookRotation(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-12f)
            return Quaternion.Identity;
        forward = Vector3.Normalize(forward);
        var right = Vector3.Cross(up, forward);
        if (right.LengthSquared() < 1e-10f)
            right = Vector3.Cross(MathF.Abs(forward.Y) > 0.9f ? -Vector3.UnitZ * MathF.Sign(forward.Y) : Vector3.UnitY, forward);
        right = Vector3.Normalize(right);
        up = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, forward.X, forward.Y, forward.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>Where a way along the ground leads, in degrees as an object there is turned: 0 along Z, 90 along X.</summary>
    public static float Bearing(Vector3 way) => MathF.Atan2(way.X, way.Z) / Radians;

    /// <summary>So far along the ground, with that bearing.</summary>
    public static Vector3 Towards(float bearing, float far = 1) => Vector3.Transform(Vector3.UnitZ * far, Turn(bearing, Vector3.UnitY));

    /// <summary>As far along the ground, to the right of that way.</summary>
    public static Vector3 RightOf(Vector3 way) => new(way.Z, 0, -way.X);

    /// <summary>The shorter way round from one angle to another, by no more than a step, in degrees.</summary>
    public static float TurnTowards(float from, float to, float step) => from + Math.Clamp(DeltaAngle(from, to), -step, step);

    /// <summary>The shortest way from one angle to another, -180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        var way = Positive(to - from);
        return way > 180 ? way - 360 : way;
    }

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        var length = way.Length();
        return length <= step || length == 0 ? to : from + way / length * step;
    }

    public static float MoveTowards(float from, float to, float step) =>
        MathF.Abs(to - from) <= step ? to : from + MathF.Sign(to - from) * step;

    /// <summary>Between two numbers; shares outside 0 to 1 give the ends.</summary>
    public static float Lerp(float from, float to, float share) => from + (to - from) * Math.Clamp(share, 0, 1);

    public static Vector3 Lerp(Vector3 from, Vector3 to, float share) => Vector3.Lerp(from, to, Math.Clamp(share, 0, 1));

    /// <summary>The same, but thrown so high above the straight line.</summary>
    public static Vector3 Arc(Vector3 from, Vector3 to, float high, float share) => Vector3.Lerp(from, to, share) + Vector3.UnitY * (high * Thrown(share));

    /// <summary>How high whatever flies is after that share of its time, as a share of the highest: all that is thrown has weight, and comes down faster than it went up.</summary>
    public static float Thrown(float share)
    {
        const float heavier = 0.25f;
        var gone = share * (1 - heavier + heavier * share);
        return 4 * gone * (1 - gone);
    }

    /// <summary>The same share of a way that begins and ends gently.</summary>
    public static float Smooth(float share) => Math.Clamp(share, 0, 1) is var s ? s * s * (3 - 2 * s) : 0;

    /// <summary>Nears the goal like a critically damped spring.</summary>
    public static float SmoothDamp(float from, float to, ref float velocity, float seconds, float delta)
    {
        if (delta <= 0)
            return from;
        var omega = 2 / Math.Max(0.0001f, seconds);
        var x = omega * delta;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = from - to;
        var pull = (velocity + omega * change) * delta;
        velocity = (velocity - omega * pull) * decay;
        var result = to + (change + pull) * decay;
        if (to > from != result > to)
            return result;
        velocity = 0;
        return to;
    }

    public static Vector3 SmoothDamp(Vector3 from, Vector3 to, ref Vector3 velocity, float seconds, float delta) => new(
        SmoothDamp(from.X, to.X, ref velocity.X, seconds, delta),
        SmoothDamp(from.Y, to.Y, ref velocity.Y, seconds, delta),
        SmoothDamp(from.Z, to.Z, ref velocity.Z, seconds, delta));

    /// <summary>Axis by axis; dividing by 0 gives 0, so that flat scales break nothing.</summary>
    internal static Vector3 Divide(Vector3 a, Vector3 b) =>
        new(b.X == 0 ? 0 : a.X / b.X, b.Y == 0 ? 0 : a.Y / b.Y, b.Z == 0 ? 0 : a.Z / b.Z);

    private static float Positive(float degrees)
    {
        degrees %= 360;
        if (MathF.Abs(degrees) < 1e-4f)
            return 0;
        return degrees < 0 ? degrees + 360 : degrees;
    }
}
