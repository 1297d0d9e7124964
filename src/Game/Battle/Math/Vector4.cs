/*
 * Arithmetic on four floats, in which w is an ordinary part like the other three. Dot is the base:
 * sqrMagnitude is a vector's product with itself, and magnitude, normalized, Distance and
 * MoveTowards follow from it. Shorter vectors convert implicitly by filling the missing parts with
 * 0, and converting back drops the extra parts. The operators == and != share their tolerance with
 * the other vectors through FloatRules, which also supplies the hash of each part.
 */
namespace SMath;

/// <summary>Four floats with the arithmetic of a vector.</summary>
public struct Vector4(float x, float y, float z, float w) : IEquatable<Vector4>
{
    public const float kEpsilon = 0.00001f;

    public static readonly Vector4 zero = new(0, 0, 0, 0);
    public static readonly Vector4 one = new(1, 1, 1, 1);

    public float x = x;
    public float y = y;
    public float z = z;
    public float w = w;

    /// <summary>
    /// Code that needs w to be 1, as for a point multiplied by a matrix that moves it, must use the
    /// constructor with four values.
    /// </summary>
    public Vector4(float x, float y, float z) : this(x, y, z, 0) { }

    public Vector4(float x, float y) : this(x, y, 0, 0) { }

    public readonly float magnitude => Mathf.Sqrt(sqrMagnitude);

    /// <summary>
    /// w counts too, so (1, 2, 3, 0) and (1, 2, 3, 1) are a distance of 1 apart and not equal.
    /// </summary>
    public readonly float sqrMagnitude => Dot(this, this);

    /// <summary>The same direction with length 1; zero for vectors too short to have one.</summary>
    public readonly Vector4 normalized => magnitude > kEpsilon ? this / magnitude : zero;

    public float this[int index]
    {
        readonly get => index switch { 0 => x, 1 => y, 2 => z, 3 => w, _ => throw BadIndex() };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                case 2: z = value; break;
                case 3: w = value; break;
                default: throw BadIndex();
            }
        }
    }

    public static implicit operator Vector4(Vector3 v) => new(v.x, v.y, v.z);

    /// <summary>
    /// Drops w without dividing by it: (2, 4, 6, 2) becomes (2, 4, 6). Being implicit, it also
    /// happens unannounced when a Vector4 is passed where a Vector3 is expected.
    /// </summary>
    public static implicit operator Vector3(Vector4 v) => new(v.x, v.y, v.z);

    public static implicit operator Vector4(Vector2 v) => new(v.x, v.y);

    public static implicit operator Vector2(Vector4 v) => new(v.x, v.y);

    public static Vector4 operator +(Vector4 a, Vector4 b) => new(a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w);

    public static Vector4 operator -(Vector4 a, Vector4 b) => new(a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w);

    public static Vector4 operator -(Vector4 a) => zero - a;

    public static Vector4 operator *(Vector4 a, float d) => new(a.x * d, a.y * d, a.z * d, a.w * d);

    public static Vector4 operator *(float d, Vector4 a) => a * d;

    /// <summary>
    /// Dividing by 0 doesn't throw; the parts become infinite, or NaN where they were 0.
    /// </summary>
    public static Vector4 operator /(Vector4 a, float d) => new(a.x / d, a.y / d, a.z / d, a.w / d);

    /// <summary>Equal but for rounding; <see cref="Equals(Vector4)"/> is exact.</summary>
    public static bool operator ==(Vector4 a, Vector4 b) => (a - b).sqrMagnitude < FloatRules.SameSquared;

    /// <summary>
    /// Written out instead of negating ==, so with a NaN part both operators are false. Code that
    /// relies on one being the opposite of the other must rule out NaN first.
    /// </summary>
    public static bool operator !=(Vector4 a, Vector4 b) => (a - b).sqrMagnitude >= FloatRules.SameSquared;

    public static float Magnitude(Vector4 a) => a.magnitude;

    public static float SqrMagnitude(Vector4 a) => a.sqrMagnitude;

    public static float Dot(Vector4 a, Vector4 b) => a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;

    public static float Distance(Vector4 a, Vector4 b) => (a - b).magnitude;

    public static Vector4 Scale(Vector4 a, Vector4 b) => new(a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w);

    /// <summary>
    /// Works part by part, so the result can differ from both inputs: (1, 5, 0, 0) and (3, 2, 0, 0)
    /// give (1, 2, 0, 0).
    /// </summary>
    public static Vector4 Min(Vector4 lhs, Vector4 rhs) =>
        new(Mathf.Min(lhs.x, rhs.x), Mathf.Min(lhs.y, rhs.y), Mathf.Min(lhs.z, rhs.z), Mathf.Min(lhs.w, rhs.w));

    public static Vector4 Max(Vector4 lhs, Vector4 rhs) =>
        new(Mathf.Max(lhs.x, rhs.x), Mathf.Max(lhs.y, rhs.y), Mathf.Max(lhs.z, rhs.z), Mathf.Max(lhs.w, rhs.w));

    /// <summary>
    /// The clamp keeps the result between the ends: t = 1.5 counts as 1, and t = -1 gives from.
    /// </summary>
    public static Vector4 Lerp(Vector4 from, Vector4 to, float t) => from + (to - from) * Mathf.Clamp01(t);

    public static Vector4 Normalize(Vector4 a) => a.normalized;

    public static Vector4 MoveTowards(Vector4 current, Vector4 target, float maxDistanceDelta)
    {
        var way = target - current;
        var length = way.magnitude;
        // A step that reaches the target returns it exactly, free of rounding, so callers can test
        // for arrival. From zero to (2, 2, 2, 2) the length is 4, and step 1 gives 0.5 in each
        // part.
        return maxDistanceDelta >= length || length == 0 ? target : current + way / length * maxDistanceDelta;
    }

    /// <summary>The part of a along b. A zero b gives no number.</summary>
    public static Vector4 Project(Vector4 a, Vector4 b) => b * Dot(a, b) / Dot(b, b);

    public void Set(float new_x, float new_y, float new_z, float new_w) => this = new Vector4(new_x, new_y, new_z, new_w);

    public readonly float SqrMagnitude() => sqrMagnitude;

    public void Normalize() => this = normalized;

    public void Scale(Vector4 scale) => this = Scale(this, scale);

    public readonly bool Equals(Vector4 other) =>
        x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);

    public override readonly bool Equals(object? other) => other is Vector4 v && Equals(v);

    /// <summary>
    /// Different shifts make the position of a part matter: a lone 1 hashes to 3F800000 in x but
    /// 1FC00000 in w. A new part must be added here and in Equals together.
    /// </summary>
    public override readonly int GetHashCode() =>
        FloatRules.Hash(x) ^ (FloatRules.Hash(y) << 2) ^ (FloatRules.Hash(z) >> 2) ^ (FloatRules.Hash(w) >> 1);

    public override readonly string ToString() => ToString("F1");

    /// <summary>
    /// The default format F1 keeps one decimal, so unequal vectors can print alike. The decimal
    /// sign follows the current culture, so the text is for reading, not for parsing.
    /// </summary>
    public readonly string ToString(string format) =>
        $"({x.ToString(format)}, {y.ToString(format)}, {z.ToString(format)}, {w.ToString(format)})";

    private static IndexOutOfRangeException BadIndex() => new("Invalid Vector4 index!");
}
