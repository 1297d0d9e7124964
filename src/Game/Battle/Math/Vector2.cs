/*
 * Plane vector arithmetic, with the float rules shared by the larger vectors. Operators and static
 * functions build new values, while Set, Normalize, Scale and the index setter change the variable
 * they are called on. Lengths go through sqrMagnitude and then magnitude, and normalized,
 * Distance, Angle and the movement functions build on those. Equality comes in two kinds: the
 * operators allow for rounding, while Equals compares exactly and agrees with GetHashCode on zeros
 * of either sign. SmoothDamp keeps no state of its own, so the caller must hand the same velocity
 * variable back at each step.
 */
namespace SMath;

/// <summary>A point or direction in the plane.</summary>
public struct Vector2(float x, float y) : IEquatable<Vector2>
{
    /// <summary>
    /// A length, not a square: normalized gives zero for anything this short or shorter.
    /// </summary>
    public const float kEpsilon = 0.00001f;

    public static readonly Vector2 zero = new(0, 0);
    public static readonly Vector2 one = new(1, 1);
    public static readonly Vector2 up = new(0, 1);
    public static readonly Vector2 right = new(1, 0);
    /// <summary>
    /// Comparing this with == is false even against itself, and so is !=, because NaN fails both
    /// comparisons. Equals does find it equal to itself.
    /// </summary>
    public static readonly Vector2 nan = new(float.NaN, float.NaN);

    public float x = x;
    public float y = y;

    public readonly float magnitude => Mathf.Sqrt(sqrMagnitude);

    public readonly float sqrMagnitude => x * x + y * y;

    /// <summary>The same direction with length 1; zero for vectors too short to have one.</summary>
    public readonly Vector2 normalized => magnitude > kEpsilon ? this / magnitude : zero;

    public float this[int index]
    {
        readonly get => index switch { 0 => x, 1 => y, _ => throw BadIndex() };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                default: throw BadIndex();
            }
        }
    }

    public static implicit operator Vector2(Vector3 v) => new(v.x, v.y);

    public static implicit operator Vector2(System.Numerics.Vector2 v) => new(v.X, v.Y);

    public static implicit operator System.Numerics.Vector2(Vector2 v) => new(v.x, v.y);

    public static Vector2 operator +(Vector2 a, Vector2 b) => new(a.x + b.x, a.y + b.y);

    public static Vector2 operator -(Vector2 a, Vector2 b) => new(a.x - b.x, a.y - b.y);

    /// <summary>
    /// Subtracting from zero turns a part that is 0 into plain 0, where a sign flip would give
    /// negative zero.
    /// </summary>
    public static Vector2 operator -(Vector2 a) => zero - a;

    public static Vector2 operator *(Vector2 a, float d) => new(a.x * d, a.y * d);

    public static Vector2 operator *(float d, Vector2 a) => a * d;

    public static Vector2 operator /(Vector2 a, float d) => new(a.x / d, a.y / d);

    /// <summary>Equal but for rounding; <see cref="Equals(Vector2)"/> is exact.</summary>
    public static bool operator ==(Vector2 a, Vector2 b) => (a - b).sqrMagnitude < FloatRules.SameSquared;

    public static bool operator !=(Vector2 a, Vector2 b) => (a - b).sqrMagnitude >= FloatRules.SameSquared;

    public static float SqrMagnitude(Vector2 a) => a.sqrMagnitude;

    public static float Dot(Vector2 lhs, Vector2 rhs) => lhs.x * rhs.x + lhs.y * rhs.y;

    public static float Distance(Vector2 a, Vector2 b) => (a - b).magnitude;

    public static Vector2 Scale(Vector2 a, Vector2 b) => new(a.x * b.x, a.y * b.y);

    public static Vector2 Min(Vector2 lhs, Vector2 rhs) => new(Mathf.Min(lhs.x, rhs.x), Mathf.Min(lhs.y, rhs.y));

    public static Vector2 Max(Vector2 lhs, Vector2 rhs) => new(Mathf.Max(lhs.x, rhs.x), Mathf.Max(lhs.y, rhs.y));

    public static Vector2 Lerp(Vector2 from, Vector2 to, float t) => from + (to - from) * Mathf.Clamp01(t);

    /// <summary>Degrees between two directions, 0 to 180.</summary>
    public static float Angle(Vector2 from, Vector2 to) =>
        Mathf.Acos(Mathf.Clamp(Dot(from.normalized, to.normalized), -1, 1)) * Mathf.Rad2Deg;

    /// <summary>
    /// Comparing squares avoids a root for vectors that are short enough. (3, 4) with a limit of
    /// 2.5 has 25 &gt; 6.25 and becomes (1.5, 2).
    /// </summary>
    public static Vector2 ClampMagnitude(Vector2 vector, float maxLength) =>
        vector.sqrMagnitude > maxLength * maxLength ? vector.normalized * maxLength : vector;

    public static Vector2 MoveTowards(Vector2 current, Vector2 target, float maxDistanceDelta)
    {
        var way = target - current;
        var length = way.magnitude;
        // The length test matters for a negative step, which the first test lets through: at the
        // target it would divide by 0. From (0, 0) to (3, 4) with step 2 the length is 5 and the
        // result (1.2, 1.6).
        return maxDistanceDelta >= length || length == 0 ? target : current + way / length * maxDistanceDelta;
    }

    /// <summary>One step of a damped spring that never swings past its target.</summary>
    public static Vector2 SmoothDamp(
        Vector2 current, Vector2 target, ref Vector2 currentVelocity, float smoothTime, float maxSpeed, float deltaTime)
    {
        // The floor keeps the division below finite when the time is zero or negative.
        smoothTime = Mathf.Max(0.0001f, smoothTime);
        var omega = 2 / smoothTime;
        var decay = Mathf.SpringDecay(omega * deltaTime);
        // Capping the gap limits the pull: with maxSpeed 4 and smoothTime 0.5 it counts as at most
        // 2 long. The step then aims at current - change, not at the far target.
        var change = ClampMagnitude(current - target, maxSpeed * smoothTime);
        // Needs the old velocity, so it must come before the next line overwrites it.
        var temp = (currentVelocity + omega * change) * deltaTime;
        currentVelocity = (currentVelocity - omega * temp) * decay;
        var output = current - change + (change + temp) * decay;
        // A positive product means the output lies beyond the target as seen from current.
        // Starting on the target gives 0, so a remaining velocity still carries the point off it.
        if (!(Dot(target - current, output - target) > 0))
            return output;
        currentVelocity = zero;
        return target;
    }

    /// <summary>True when a, b, c turn left or lie on one line.</summary>
    public static bool OrientedCCW(Vector2 a, Vector2 b, Vector2 c) => (a.x - c.x) * (b.y - c.y) - (a.y - c.y) * (b.x - c.x) >= 0;

    public void Set(float new_x, float new_y) => this = new Vector2(new_x, new_y);

    public readonly float SqrMagnitude() => sqrMagnitude;

    public void Normalize() => this = normalized;

    public void Scale(Vector2 scale) => this = Scale(this, scale);

    public readonly bool Equals(Vector2 other) => x.Equals(other.x) && y.Equals(other.y);

    public override readonly bool Equals(object? other) => other is Vector2 v && Equals(v);

    /// <summary>
    /// Without the shift, vectors with two equal parts, such as (1, 1) and (2, 2), would all hash
    /// to 0.
    /// </summary>
    public override readonly int GetHashCode() => FloatRules.Hash(x) ^ (FloatRules.Hash(y) << 2);

    public override readonly string ToString() => ToString("F1");

    public readonly string ToString(string format) => $"({x.ToString(format)}, {y.ToString(format)})";

    private static IndexOutOfRangeException BadIndex() => new("Invalid Vector2 index!");
}

/// <summary>What the float vectors and the quaternion share.</summary>
internal static class FloatRules
{
    /// <summary>Vectors closer than the root of this count as equal.</summary>
    public const float SameSquared = 9.9999994e-11f;

    /// <summary>The bits of a float; both zeros give 0, because they are equal.</summary>
    public static int Hash(float f) => f == 0 ? 0 : BitConverter.SingleToInt32Bits(f);
}
