namespace SMath;

/// <summary>A point or direction in space: what stage zones and placements are computed with.</summary>
public struct Vector3(float x, float y, float z) : IEquatable<Vector3>
{
    public const float kEpsilon = 0.00001f;

    public static readonly Vector3 left = new(-1, 0, 0);
    public static readonly Vector3 down = new(0, -1, 0);
    public static readonly Vector3 up = new(0, 1, 0);
    public static readonly Vector3 back = new(0, 0, -1);
    public static readonly Vector3 forward = new(0, 0, 1);
    public static readonly Vector3 one = new(1, 1, 1);
    public static readonly Vector3 zero = new(0, 0, 0);
    public static readonly Vector3 right = new(1, 0, 0);
    public static readonly Vector3 nan = new(float.NaN, float.NaN, float.NaN);

    public float x = x;
    public float y = y;
    public float z = z;

    public Vector3(float x, float y) : this(x, y, 0) { }

    public Vector3(Vector2 xy, float z) : this(xy.x, xy.y, z) { }

    public readonly float magnitude => Mathf.Sqrt(sqrMagnitude);

    public readonly float sqrMagnitude => x * x + y * y + z * z;

    /// <summary>The same direction with length 1; zero for vectors too short to have one.</summary>
    public readonly Vector3 normalized => magnitude > kEpsilon ? this / magnitude : zero;

    public float this[int index]
    {
        readonly get => index switch { 0 => x, 1 => y, 2 => z, _ => throw BadIndex() };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                case 2: z = value; break;
                default: throw BadIndex();
            }
        }
    }

    public static implicit operator Vector3(Vector2 v) => new(v.x, v.y, 0);

    public static implicit operator Vector3(System.Numerics.Vector3 v) => new(v.X, v.Y, v.Z);

    public static implicit operator System.Numerics.Vector3(Vector3 v) => new(v.x, v.y, v.z);

    public static Vector3 operator +(Vector3 a, Vector3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);

    public static Vector3 operator -(Vector3 a, Vector3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);

    public static Vector3 operator -(Vector3 a) => zero - a;

    public static Vector3 operator *(Vector3 a, float d) => new(a.x * d, a.y * d, a.z * d);

    public static Vector3 operator *(float d, Vector3 a) => a * d;

    public static Vector3 operator /(Vector3 a, float d) => a * (1 / d);

    /// <summary>Equal but for rounding; <see cref="Equals(Vector3)"/> is exact.</summary>
    public static bool operator ==(Vector3 a, Vector3 b) => (a - b).sqrMagnitude < FloatRules.SameSquared;

    public static bool operator !=(Vector3 a, Vector3 b) => (a - b).sqrMagnitude >= FloatRules.SameSquared;

    public static float Magnitude(Vector3 a) => a.magnitude;

    public static float SqrMagnitude(Vector3 a) => a.sqrMagnitude;

    public static Vector3 Normalize(Vector3 value) => value.normalized;

    public static float Dot(Vector3 lhs, Vector3 rhs) => lhs.x * rhs.x + lhs.y * rhs.y + lhs.z * rhs.z;

    public static Vector3 Cross(Vector3 lhs, Vector3 rhs) =>
        new(lhs.y * rhs.z - lhs.z * rhs.y, lhs.z * rhs.x - lhs.x * rhs.z, lhs.x * rhs.y - lhs.y * rhs.x);

    public static float Distance(Vector3 a, Vector3 b) => (a - b).magnitude;

    public static Vector3 Scale(Vector3 a, Vector3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);

    public static Vector3 Min(Vector3 lhs, Vector3 rhs) =>
        new(Mathf.Min(lhs.x, rhs.x), Mathf.Min(lhs.y, rhs.y), Mathf.Min(lhs.z, rhs.z));

    public static Vector3 Max(Vector3 lhs, Vector3 rhs) =>
        new(Mathf.Max(lhs.x, rhs.x), Mathf.Max(lhs.y, rhs.y), Mathf.Max(lhs.z, rhs.z));

    public static Vector3 Lerp(Vector3 from, Vector3 to, float t) => LerpUnclamped(from, to, Mathf.Clamp01(t));

    public static Vector3 LerpUnclamped(Vector3 from, Vector3 to, float t) => from + (to - from) * t;

    /// <summary>Degrees between two directions, 0 to 180.</summary>
    public static float Angle(Vector3 from, Vector3 to) => AngleBetween(from, to) * Mathf.Rad2Deg;

    /// <summary>Radians between two directions, 0 to π.</summary>
    public static float AngleBetween(Vector3 from, Vector3 to) =>
        Mathf.Acos(Mathf.Clamp(Dot(from.normalized, to.normalized), -1, 1));

    public static Vector3 ClampMagnitude(Vector3 vector, float maxLength) =>
        vector.sqrMagnitude > maxLength * maxLength ? vector.normalized * maxLength : vector;

    public static Vector3 MoveTowards(Vector3 current, Vector3 target, float maxDistanceDelta)
    {
        var way = target - current;
        var length = way.magnitude;
        return maxDistanceDelta >= length || length == 0 ? target : current + way / length * maxDistanceDelta;
    }

    /// <summary>One step of a damped spring that never swings past its target.</summary>
    public static Vector3 SmoothDamp(
        Vector3 current, Vector3 target, ref Vector3 currentVelocity, float smoothTime, float maxSpeed, float deltaTime)
    {
        smoothTime = Mathf.Max(0.0001f, smoothTime);
        var omega = 2 / smoothTime;
        var decay = Mathf.SpringDecay(omega * deltaTime);
        var change = ClampMagnitude(current - target, maxSpeed * smoothTime);
        var temp = (currentVelocity + omega * change) * deltaTime;
        currentVelocity = (currentVelocity - omega * temp) * decay;
        var output = current - change + (change + temp) * decay;
        if (!(Dot(target - current, output - target) > 0))
            return output;
        currentVelocity = zero;
        return target;
    }

    /// <summary>The part of a vector along a direction of any length.</summary>
    public static Vector3 Project(Vector3 vector, Vector3 onNormal) =>
        onNormal.sqrMagnitude < Mathf.Epsilon ? zero : vector.ProjectTo(onNormal);

    public static Vector3 ProjectOnPlane(Vector3 vector, Vector3 planeNormal) => vector - Project(vector, planeNormal);

    public static Vector3 Exclude(Vector3 excludeThis, Vector3 fromThat) => fromThat - Project(fromThat, excludeThis);

    /// <summary>The way something goes on after it bounces off a surface.</summary>
    public static Vector3 Reflect(Vector3 inDirection, Vector3 inNormal) =>
        inDirection + inNormal * (-2 * Dot(inDirection, inNormal));

    /// <summary>Makes the tangent perpendicular to the normal; lengths are left alone.</summary>
    public static void OrthoNormalize(ref Vector3 normal, ref Vector3 tangent)
    {
        if (!normal.IsZero())
            tangent -= Project(tangent, normal);
    }

    /// <summary>Makes all three perpendicular to each other; lengths are left alone.</summary>
    public static void OrthoNormalize(ref Vector3 normal, ref Vector3 tangent, ref Vector3 binormal)
    {
        OrthoNormalize(ref normal, ref tangent);
        OrthoNormalize(ref normal, ref binormal);
        OrthoNormalize(ref tangent, ref binormal);
    }

    public static bool AreCollinear(Vector3 p1, Vector3 p2, Vector3 p3, float epsilon) =>
        Cross(p2 - p1, p3 - p1).sqrMagnitude <= epsilon;

    public void Set(float new_x, float new_y, float new_z) => this = new Vector3(new_x, new_y, new_z);

    public void Normalize() => this = normalized;

    public void Scale(Vector3 scale) => this = Scale(this, scale);

    public readonly float Dot(Vector3 rhs) => Dot(this, rhs);

    public readonly Vector3 Cross(Vector3 rhs) => Cross(this, rhs);

    public readonly float Distance(Vector3 b) => Distance(this, b);

    public readonly float DistanceSq(Vector3 b) => (this - b).sqrMagnitude;

    /// <summary>Mirrors a direction that points away from the surface, as light is seen in a mirror.</summary>
    public readonly Vector3 Reflect(Vector3 normal) => 2 * ProjectToNorm(normal) - this;

    /// <summary>The part along a direction of any length. A zero direction gives no number.</summary>
    public readonly Vector3 ProjectTo(Vector3 direction) => direction * (Dot(direction) * (1 / direction.sqrMagnitude));

    /// <summary>The part along a direction of length 1.</summary>
    public readonly Vector3 ProjectToNorm(Vector3 direction) => direction * Dot(direction);

    public readonly bool IsZero() => IsZero(Mathf.Epsilon);

    public readonly bool IsZero(float epsilonSq) => sqrMagnitude <= epsilonSq;

    public readonly bool IsNormalized(float epsilonSq) => Mathf.Abs(sqrMagnitude - 1) <= epsilonSq;

    /// <summary>No part is infinite. NaN passes.</summary>
    public readonly bool IsFinite() => !float.IsInfinity(x) && !float.IsInfinity(y) && !float.IsInfinity(z);

    public readonly bool IsPerpendicular(Vector3 other, float epsilon) =>
        Mathf.Abs(Dot(other)) <= magnitude * epsilon * other.magnitude;

    public readonly Vector3 Perpendicular() => Perpendicular(up);

    public readonly Vector3 Perpendicular(Vector3 hint) => Perpendicular(hint, forward);

    /// <summary>
    /// A vector across this one and the hint, of any length; the second hint when the first has the same direction.
    /// </summary>
    public readonly Vector3 Perpendicular(Vector3 hint, Vector3 hint2)
    {
        var across = Cross(hint);
        return across.magnitude == 0 ? hint2 : across;
    }

    public readonly Vector3 AnotherPerpendicular() => AnotherPerpendicular(up, forward);

    /// <summary>The unit vector across this one and its <see cref="Perpendicular(Vector3, Vector3)"/>.</summary>
    public readonly Vector3 AnotherPerpendicular(Vector3 hint, Vector3 hint2) => Cross(Perpendicular(hint, hint2)).normalized;

    /// <summary>
    /// The way this unit direction goes on behind a surface between two media. The normal points to the side it comes from;
    /// light that can't leave is reflected.
    /// </summary>
    public readonly Vector3 Refract(Vector3 normal, float negativeSideRefractionIndex, float positiveSideRefractionIndex)
    {
        var ratio = negativeSideRefractionIndex / positiveSideRefractionIndex;
        var cosine = Dot(normal);
        var sineSquared = ratio * ratio * (1 - cosine * cosine);
        return sineSquared > 1
            ? (-this).Reflect(normal)
            : ratio * this - normal * (ratio * cosine + Mathf.Sqrt(1 - sineSquared));
    }

    public readonly bool Equals(Vector3 other) => x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z);

    public override readonly bool Equals(object? other) => other is Vector3 v && Equals(v);

    public override readonly int GetHashCode() => FloatRules.Hash(x) ^ (FloatRules.Hash(y) << 2) ^ (FloatRules.Hash(z) >> 2);

    public override readonly string ToString() => ToString("F1");

    public readonly string ToString(string format) => $"({x.ToString(format)}, {y.ToString(format)}, {z.ToString(format)})";

    private static IndexOutOfRangeException BadIndex() => new("Invalid Vector3 index!");
}

/// <summary>Hands vectors to routines that work on arrays.</summary>
public static class Vector3Ex
{
    public static float[] GetPtr(Vector3 v) => [v.x, v.y, v.z];
}
