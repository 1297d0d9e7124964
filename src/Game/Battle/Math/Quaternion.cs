/*
 * Keeps rotations as four numbers, converts them to and from Euler angles, axis and angle,
 * directions and 3x3 matrices, and lets Transform pair one with a place and a scale. Building from
 * directions and reading Euler angles go by way of a Matrix3x3f that one method creates and
 * another fills; Euler and AngleAxis work out the four numbers directly. Rotating points,
 * comparing and measuring angles count on length 1, which sums, quotients and plain construction
 * don't ensure, so Normalize belongs before them. Euler, EulerToMatrix and MatrixToEuler share one
 * axis order and must change together. Transform's angle and direction properties read and replace
 * a single rotation field.
 */
namespace SMath;

/// <summary>A rotation. Euler angles turn about z, then x, then y, in degrees unless a member says otherwise.</summary>
public struct Quaternion(float x, float y, float z, float w) : IEquatable<Quaternion>
{
    public const float kPI = 3.1415927f;
    public const float kEpsilon = 0.000001f;

    public static readonly Quaternion identity = new(0, 0, 0, 1);

    public float x = x;
    public float y = y;
    public float z = z;
    public float w = w;

    /// <summary>
    /// Reading works the angles out afresh through a matrix, so they can differ from those set and
    /// still mean the same rotation: (100, 0, 0) reads back as about (80, 180, 180), because the
    /// arcsine only gives x between -90 and 90 before negative angles are wrapped.
    /// </summary>
    public Vector3 eulerAngles
    {
        readonly get => QuaternionToEuler(this) * Mathf.Rad2Deg;
        set => this = Euler(value);
    }

    public float this[int index]
    {
        readonly get => index switch { 0 => x, 1 => y, 2 => z, 3 => w, _ => throw BadIndex() };
        set
        {
            // Checked here because SetQuatValue silently ignores numbers it doesn't know; it also
            // counts from 1, hence the index + 1 below.
            if (index is < 0 or > 3)
                throw BadIndex();
            SetQuatValue(ref this, index + 1, value);
        }
    }

    public static implicit operator Quaternion(System.Numerics.Quaternion q) => new(q.X, q.Y, q.Z, q.W);

    public static implicit operator System.Numerics.Quaternion(Quaternion q) => new(q.x, q.y, q.z, q.w);

    public static Quaternion operator +(Quaternion lhs, Quaternion rhs) =>
        new(lhs.x + rhs.x, lhs.y + rhs.y, lhs.z + rhs.z, lhs.w + rhs.w);

    public static Quaternion operator -(Quaternion lhs, Quaternion rhs) =>
        new(lhs.x - rhs.x, lhs.y - rhs.y, lhs.z - rhs.z, lhs.w - rhs.w);

    /// <summary>
    /// Nothing guards against a scale of zero, which gives infinities or NaN; Normalize tests the
    /// length before it divides.
    /// </summary>
    public static Quaternion operator /(Quaternion lhs, float scale) =>
        new(lhs.x / scale, lhs.y / scale, lhs.z / scale, lhs.w / scale);

    /// <summary>Turns by the right one first, then by the left one.</summary>
    public static Quaternion operator *(Quaternion lhs, Quaternion rhs) => new(
        lhs.w * rhs.x + lhs.x * rhs.w + lhs.y * rhs.z - lhs.z * rhs.y,
        lhs.w * rhs.y + lhs.y * rhs.w + lhs.z * rhs.x - lhs.x * rhs.z,
        lhs.w * rhs.z + lhs.z * rhs.w + lhs.x * rhs.y - lhs.y * rhs.x,
        lhs.w * rhs.w - lhs.x * rhs.x - lhs.y * rhs.y - lhs.z * rhs.z);

    /// <summary>
    /// Multiplies by the rotation's 3x3 matrix, written out by rows. The formula holds for length 1
    /// only; other lengths distort the point, which is why QuaternionToMatrix normalizes first.
    /// </summary>
    public static Vector3 operator *(Quaternion rotation, Vector3 point)
    {
        var (x, y, z, w) = (rotation.x, rotation.y, rotation.z, rotation.w);
        var (x2, y2, z2) = (2 * x, 2 * y, 2 * z);
        return new Vector3(
            (1 - (y * y2 + z * z2)) * point.x + (x * y2 - w * z2) * point.y + (x * z2 + w * y2) * point.z,
            (x * y2 + w * z2) * point.x + (1 - (x * x2 + z * z2)) * point.y + (y * z2 - w * x2) * point.z,
            (x * z2 - w * y2) * point.x + (y * z2 + w * x2) * point.y + (1 - (x * x2 + y * y2)) * point.z);
    }

    /// <summary>Equal but for rounding. The same rotation with the opposite sign counts as another.</summary>
    public static bool operator ==(Quaternion lhs, Quaternion rhs) => Dot(lhs, rhs) > 0.999999f;

    /// <summary>
    /// The limit is on the cosine of half the angle, so unit rotations less than about 0.16 degrees
    /// apart count as equal. With a NaN in either operand both == and != give false.
    /// </summary>
    public static bool operator !=(Quaternion lhs, Quaternion rhs) => Dot(lhs, rhs) <= 0.999999f;

    /// <summary>Sets x, y, z or w by a number from 1 to 4; others do nothing.</summary>
    public static void SetQuatValue(ref Quaternion q, int index, float value)
    {
        switch (index)
        {
            case 1: q.x = value; break;
            case 2: q.y = value; break;
            case 3: q.z = value; break;
            case 4: q.w = value; break;
        }
    }

    /// <summary>
    /// For unit rotations this is the cosine of half the angle between them: 90 degrees apart gives
    /// 0.7071 or, with one sign flipped, -0.7071. Angle, == and the blends rest on this.
    /// </summary>
    public static float Dot(Quaternion a, Quaternion b) => a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;

    public static float SqrMagnitude(Quaternion q) => Dot(q, q);

    public static float Magnitude(Quaternion q) => Mathf.Sqrt(SqrMagnitude(q));

    /// <summary>
    /// The length test also turns an all-zero value, such as default, into the identity instead of
    /// dividing by zero.
    /// </summary>
    public static Quaternion Normalize(Quaternion q) => Magnitude(q) <= Mathf.Epsilon ? identity : q / Magnitude(q);

    public static Quaternion Conjugate(Quaternion q) => new(-q.x, -q.y, -q.z, q.w);

    /// <summary>The way back, for rotations of length 1.</summary>
    public static Quaternion Inverse(Quaternion q) => Conjugate(q);

    public static float Deg2Rad(float deg) => deg / 360 * 2 * kPI;

    public static float Rad2Deg(float rad) => rad * 0.5f / kPI * 360;

    public static bool CompareApproximately(float f0, float f1, float epsilon) => Mathf.EqualAbs(f0, f1, epsilon);

    public static Quaternion Euler(float x, float y, float z) => Euler(new Vector3(x, y, z));

    /// <summary>
    /// The rightmost factor acts first, so the point turns about z, then x, then y. Swapping
    /// factors would break the match with MatrixToEuler, and eulerAngles would no longer read back
    /// the rotation that was set.
    /// </summary>
    public static Quaternion Euler(Vector3 eulerDegree) =>
        AngleAxis(eulerDegree.y, Vector3.up)
        * AngleAxis(eulerDegree.x, Vector3.right)
        * AngleAxis(eulerDegree.z, Vector3.forward);

    /// <summary>Turns by degrees about an axis of length 1.</summary>
    public static Quaternion AngleAxis(float angle, Vector3 axis)
    {
        // Half the angle, because rotating a point uses products of two parts, which double it. 90
        // degrees about up gives (0, 0.7071, 0, 0.7071), which carries forward onto right. The
        // axis isn't normalized, so its length carries over into x, y and z.
        var half = angle * Mathf.Deg2Rad * 0.5f;
        var sine = Mathf.Sin(half);
        return new Quaternion(axis.x * sine, axis.y * sine, axis.z * sine, Mathf.Cos(half));
    }

    /// <summary>As <see cref="AngleAxis"/>, in radians.</summary>
    public static Quaternion AxisAngle(Vector3 axis, float angle) => AngleAxis(angle * Mathf.Rad2Deg, axis);

    /// <summary>The shortest turn of one direction onto another.</summary>
    public static Quaternion FromToRotation(Vector3 from, Vector3 to)
    {
        // Only directions matter: both vectors are normalized before the matrix is built from
        // them.
        MatrixToQuaternion(new Matrix3x3f().SetFromToRotation(from.normalized, to.normalized), out var q);
        return q;
    }

    public static Quaternion LookRotation(Vector3 forward) => LookRotation(forward, Vector3.up);

    /// <summary>Looks along a view; the identity when the two vectors leave no such rotation.</summary>
    public static Quaternion LookRotation(Vector3 viewVec, Vector3 upVec)
    {
        var m = new Matrix3x3f();
        if (!Matrix3x3f.LookRotationToMatrix(viewVec, upVec, m))
            return identity;
        MatrixToQuaternion(m, out var q);
        return q;
    }

    /// <summary>Degrees between two rotations.</summary>
    public static float Angle(Quaternion a, Quaternion b) => Mathf.Acos(Mathf.Min(Mathf.Abs(Dot(a, b)), 1)) * 2 * Mathf.Rad2Deg;

    public static Quaternion Lerp(Quaternion from, Quaternion to, float t) => LerpUnclamped(from, to, Mathf.Clamp01(t));

    public static Quaternion LerpUnclamped(Quaternion from, Quaternion to, float t)
    {
        // A rotation and its negative turn points alike, but lie on opposite sides. Flipping one
        // when the dot is negative makes the blend take the shorter way round.
        if (Dot(from, to) < 0)
            to = Negative(to);
        return Normalize(new Quaternion(
            from.x + t * (to.x - from.x), from.y + t * (to.y - from.y),
            from.z + t * (to.z - from.z), from.w + t * (to.w - from.w)));
    }

    public static Quaternion Slerp(Quaternion from, Quaternion to, float t) => SlerpUnclamped(from, to, Mathf.Clamp01(t));

    public static Quaternion UnclampedSlerp(Quaternion from, Quaternion to, float t) => SlerpUnclamped(from, to, t);

    /// <summary>Turns evenly from one rotation to another; near ones are blended in a straight line.</summary>
    public static Quaternion SlerpUnclamped(Quaternion from, Quaternion to, float t)
    {
        // Repeats the sign flip of LerpUnclamped, since the dot must be positive before it is
        // compared and passed to the arccosine.
        var dot = Dot(from, to);
        if (dot < 0)
        {
            to = Negative(to);
            dot = -dot;
        }

        // A dot of 0.95 is a turn of about 36 degrees. Going straight there costs little evenness
        // and keeps the sine below away from zero, where the division would fail.
        if (dot >= 0.95f)
            return LerpUnclamped(from, to, t);
        // Half the turn between the two, in radians. For rotations 90 degrees apart and t = 0.5 it
        // is 45 degrees, and both weights are sin 22.5 / sin 45, about 0.541, which gives the 45
        // degree turn at length 1.
        var angle = Mathf.Acos(dot);
        var scale = 1 / Mathf.Sin(angle);
        var (a, b) = (Mathf.Sin((1 - t) * angle), Mathf.Sin(t * angle));
        return new Quaternion(
            (to.x * b + from.x * a) * scale, (to.y * b + from.y * a) * scale,
            (to.z * b + from.z * a) * scale, (to.w * b + from.w * a) * scale);
    }

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float maxDegreesDelta)
    {
        // Turns by the share maxDegreesDelta / angle: 30 of 90 degrees is a third of the way. The
        // cap at 1 prevents overshooting, the test for 0 avoids a division by zero, and a negative
        // delta turns away from the target.
        var angle = Angle(from, to);
        return angle == 0 ? to : UnclampedSlerp(from, to, Mathf.Min(1, maxDegreesDelta / angle));
    }

    public static void QuaternionToMatrix(Quaternion q, Matrix3x3f m)
    {
        q = Normalize(q);
        m.SetOrthoNormalBasis(q * Vector3.right, q * Vector3.up, q * Vector3.forward);
    }

    public static void MatrixToQuaternion(Matrix3x3f kRot, out Quaternion q)
    {
        // Must be assigned before the indexer below can set single parts of an out parameter.
        q = default;
        // For a pure rotation the trace is 4w² - 1, so it is positive for turns under 120 degrees.
        // Then w is above 0.5 in size and safe to divide by.
        var trace = kRot.Get(0, 0) + kRot.Get(1, 1) + kRot.Get(2, 2);
        if (trace > 0)
        {
            var root = Mathf.Sqrt(trace + 1);
            var scale = 0.5f / root;
            q = new Quaternion(
                (kRot.Get(2, 1) - kRot.Get(1, 2)) * scale,
                (kRot.Get(0, 2) - kRot.Get(2, 0)) * scale,
                (kRot.Get(1, 0) - kRot.Get(0, 1)) * scale,
                0.5f * root);
        }
        else
        {
            // The largest part comes first: dividing by a small one would lose digits.
            var i = kRot.Get(1, 1) > kRot.Get(0, 0) ? 1 : 0;
            // Compares with the larger of the first two, so i ends as the axis with the largest
            // diagonal entry.
            if (kRot.Get(2, 2) > kRot.Get(i, i))
                i = 2;
            // j and k follow i in the cycle 0, 1, 2. Swapping them would flip the sign of w and so
            // reverse the turn.
            var j = (i + 1) % 3;
            var k = (j + 1) % 3;
            // The root is twice the part on axis i. A half turn about y has the diagonal (-1, 1,
            // -1): the trace is -1, i is 1, the root is 2 and q becomes (0, 1, 0, 0).
            var root = Mathf.Sqrt(kRot.Get(i, i) - kRot.Get(j, j) - kRot.Get(k, k) + 1);
            var scale = 0.5f / root;
            q[i] = 0.5f * root;
            q[j] = (kRot.Get(j, i) + kRot.Get(i, j)) * scale;
            q[k] = (kRot.Get(k, i) + kRot.Get(i, k)) * scale;
            q.w = (kRot.Get(k, j) - kRot.Get(j, k)) * scale;
        }

        // Takes out the rounding that the matrix and the root brought in.
        q = Normalize(q);
    }

    /// <summary>Euler angles in radians.</summary>
    public static void EulerToMatrix(Vector3 v, Matrix3x3f matrix)
    {
        // The vectors below are the images of right, up and forward, the matrix's columns, in the
        // same z, x, y order as Euler.
        var (cx, cy, cz) = (Mathf.Cos(v.x), Mathf.Cos(v.y), Mathf.Cos(v.z));
        var (sx, sy, sz) = (Mathf.Sin(v.x), Mathf.Sin(v.y), Mathf.Sin(v.z));
        matrix.SetOrthoNormalBasis(
            new Vector3(cy * cz + sx * sy * sz, cx * sz, sx * cy * sz - cz * sy),
            new Vector3(cz * sx * sy - cy * sz, cx * cz, sx * cy * cz + sy * sz),
            new Vector3(cx * sy, -sx, cx * cy));
    }

    /// <summary>
    /// Euler angles in radians. False when the matrix looks straight up or down, where many angles give the same.
    /// </summary>
    public static bool MatrixToEuler(Matrix3x3f matrix, out Vector3 v)
    {
        // The height of the turned forward axis, which is -sin x. Beyond 0.999, about 87.4 degrees
        // of pitch, the two arctangents below would work on values near zero.
        var slope = matrix.Get(1, 2);
        var unique = slope is > -0.999f and < 0.999f;
        if (unique)
        {
            v = new Vector3(
                Mathf.Asin(-slope),
                Mathf.Atan2(matrix.Get(0, 2), matrix.Get(2, 2)),
                Mathf.Atan2(matrix.Get(1, 0), matrix.Get(1, 1)));
        }
        else if (slope < 0.999f)
        {
            // Straight down, only y - z can be told from the matrix, so z is set to 0 and y takes
            // it all: y = 30 and z = 10 come back as y = 20.
            v = new Vector3(kPI / 2, Mathf.Atan2(matrix.Get(0, 1), matrix.Get(0, 0)), 0);
        }
        else
        {
            // Straight up, the matrix only holds y + z, which again goes to y: 30 and 10 come back
            // as 40. MakePositive then turns the pitch of -90 degrees into 270.
            v = new Vector3(-kPI / 2, Mathf.Atan2(-matrix.Get(0, 1), matrix.Get(0, 0)), 0);
        }

        MakePositive(ref v);
        return unique;
    }

    /// <summary>Euler angles in radians, each from 0 to a full turn.</summary>
    public static Vector3 QuaternionToEuler(Quaternion quat)
    {
        var m = new Matrix3x3f();
        QuaternionToMatrix(quat, m);
        MatrixToEuler(m, out var euler);
        return euler;
    }

    /// <summary>
    /// Brings radians within one turn of the positive range into it; tiny negative ones stay, so that 0 doesn't flicker.
    /// </summary>
    public static void MakePositive(ref Vector3 euler) =>
        euler = new Vector3(Positive(euler.x), Positive(euler.y), Positive(euler.z));

    public static void SanitizeEuler(ref Vector3 euler) => MakePositive(ref euler);

    public void Set(float new_x, float new_y, float new_z, float new_w) => this = new Quaternion(new_x, new_y, new_z, new_w);

    public void SetAxisAngle(Vector3 axis, float angle) => this = AxisAngle(axis, angle);

    public void SetFromToRotation(Vector3 from, Vector3 to) => this = FromToRotation(from, to);

    public void SetLookRotation(Vector3 view) => this = LookRotation(view);

    public void SetLookRotation(Vector3 view, Vector3 up) => this = LookRotation(view, up);

    /// <summary>The turn in degrees and its axis; the x axis when there is no turn.</summary>
    public readonly void ToAngleAxis(out float angle, out Vector3 axis)
    {
        var q = Normalize(this);
        // Set beforehand, since both the early return and a sine of zero leave the axis as it is.
        // The latter happens at w = -1, a full turn of 360 degrees.
        axis = Vector3.right;
        angle = 2 * Mathf.Acos(Mathf.Clamp(q.w, -1, 1));
        if (CompareApproximately(angle, 0, kEpsilon))
            return;
        // The length of (x, y, z) in a unit rotation, so dividing by it gives an axis of length 1.
        var sine = Mathf.Sqrt(1 - q.w * q.w);
        if (sine > 0)
            axis = new Vector3(q.x, q.y, q.z) / sine;
        angle *= Mathf.Rad2Deg;
    }

    /// <summary>As <see cref="ToAngleAxis"/>, in radians.</summary>
    public readonly void ToAxisAngle(out Vector3 axis, out float targetAngle)
    {
        ToAngleAxis(out var angle, out axis);
        targetAngle = angle * Mathf.Deg2Rad;
    }

    /// <summary>
    /// Exact, unlike ==: rotations that differ only by rounding are unequal here, while NaN equals
    /// NaN.
    /// </summary>
    public readonly bool Equals(Quaternion other) =>
        x.Equals(other.x) && y.Equals(other.y) && z.Equals(other.z) && w.Equals(other.w);

    public override readonly bool Equals(object? other) => other is Quaternion q && Equals(q);

    /// <summary>
    /// Goes with Equals, not with ==: two rotations that == takes for the same can have different
    /// hashes and be separate keys in a dictionary.
    /// </summary>
    public override readonly int GetHashCode() =>
        FloatRules.Hash(x) ^ (FloatRules.Hash(y) << 2) ^ (FloatRules.Hash(z) >> 2) ^ (FloatRules.Hash(w) >> 1);

    /// <summary>
    /// One decimal is for reading only: 0.7071 prints as 0.7, too coarse to restore a rotation
    /// from.
    /// </summary>
    public override readonly string ToString() => ToString("F1");

    public readonly string ToString(string format) =>
        $"({x.ToString(format)}, {y.ToString(format)}, {z.ToString(format)}, {w.ToString(format)})";

    private static Quaternion Negative(Quaternion q) => new(-q.x, -q.y, -q.z, -q.w);

    /// <summary>
    /// Adds or takes off one turn at most: -π/2 becomes 3π/2, but -3π only becomes -π. Values just
    /// under a full turn drop to about 0 and can end slightly negative, as 6.28315 does.
    /// </summary>
    private static float Positive(float radians)
    {
        const float turn = 2 * kPI;
        const float close = 0.0001f;
        return radians < -close ? radians + turn : radians > turn - close ? radians - turn : radians;
    }

    private static IndexOutOfRangeException BadIndex() => new("Invalid Quaternion index!");
}

/// <summary>A place, a rotation and a scale. It has no parent: world and local values are the same.</summary>
public sealed class Transform
{
    private Vector3 m_LocalPosition;
    private Quaternion m_LocalRotation;
    private Vector3 m_LocalScale = Vector3.one;

    public Vector3 position { get => m_LocalPosition; set => m_LocalPosition = value; }

    public Vector3 localPosition { get => m_LocalPosition; set => m_LocalPosition = value; }

    public Quaternion rotation { get => m_LocalRotation; set => m_LocalRotation = value; }

    public Quaternion localRotation { get => m_LocalRotation; set => m_LocalRotation = value; }

    public Vector3 localScale { get => m_LocalScale; set => m_LocalScale = value; }

    /// <summary>
    /// Sets the angles on the field itself; the rotation property hands out a copy of the struct,
    /// which can't be changed in place.
    /// </summary>
    public Vector3 eulerAngles { get => m_LocalRotation.eulerAngles; set => m_LocalRotation.eulerAngles = value; }

    public Vector3 localEulerAngles { get => eulerAngles; set => eulerAngles = value; }

    public Vector3 right
    {
        get => m_LocalRotation * Vector3.right;
        // Takes the shortest turn from the world's right axis, not from the present rotation,
        // which is lost along with any roll.
        set => m_LocalRotation = Quaternion.FromToRotation(Vector3.right, value);
    }

    public Vector3 up
    {
        get => m_LocalRotation * Vector3.up;
        set => m_LocalRotation = Quaternion.FromToRotation(Vector3.up, value);
    }

    public Vector3 forward
    {
        get => m_LocalRotation * Vector3.forward;
        // Replaces the whole rotation with the world's up as reference, so earlier roll is
        // dropped; a direction that gives no look rotation resets it to the identity.
        set => m_LocalRotation = Quaternion.LookRotation(value);
    }

    /// <summary>Always none.</summary>
    public Transform? GetParent() => null;
}
