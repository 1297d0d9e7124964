/*
 * Builds, joins, blends and reads rotations held as the cosine of half the turning angle and an
 * axis times its sine. SteadyTrig works out sines and arcs in floating point, and FInt.Create
 * rounds them to 1/256; FixedRules wraps this for the Euler angles and matrices too. The formulas
 * count on a length of 1, which rounding wears away in chains of products and normalize brings
 * back. A new value is all zeros and no rotation, so call identity or a setter before use.
 */
namespace Corvane;

/// <summary>A rotation in fixed-point numbers.</summary>
public struct IQuaternion
{
    public FInt w;
    public FInt x;
    public FInt y;
    public FInt z;

    /// <summary>Turns by the left one first, then by the right one.</summary>
    public static IQuaternion operator *(IQuaternion b, IQuaternion a) => new()
    {
        w = b.w * a.w - b.x * a.x - b.y * a.y - b.z * a.z,
        x = b.w * a.x + b.x * a.w + b.z * a.y - b.y * a.z,
        y = b.w * a.y + b.y * a.w + b.x * a.z - b.z * a.x,
        z = b.w * a.z + b.z * a.w + b.y * a.x - b.x * a.y,
    };

    /// <summary>
    /// For two rotations of length 1 this is the cosine of half the angle between them, which slerp
    /// relies on. Each product is rounded down, so the sum can be slightly low.
    /// </summary>
    public static FInt dotProduct(IQuaternion a, IQuaternion b) => a.w * b.w + a.x * b.x + a.y * b.y + a.z * b.z;

    /// <summary>The way back.</summary>
    public static IQuaternion conjugate(IQuaternion q) => new() { w = q.w, x = -q.x, y = -q.y, z = -q.z };

    /// <summary>Turns evenly from one rotation to another. Blending a rotation with itself gives zeros.</summary>
    public static IQuaternion slerp(IQuaternion q0, IQuaternion q1, FInt t)
    {
        if (t <= 0)
            return q0;
        if (t >= 1)
            return q1;

        var cosine = dotProduct(q0, q1);
        // A quaternion and its negative are the same rotation, so negating q1 makes the blend take
        // the shorter way.
        if (cosine < 0)
        {
            q1 = new IQuaternion { w = -q1.w, x = -q1.x, y = -q1.y, z = -q1.z };
            cosine = -cosine;
        }

        var (k0, k1) = (1 - t, t);
        // Rounding can put the cosine above 1, where no arc can be measured; the straight weights
        // 1 - t and t then stay. Otherwise sines weigh the two: with a cosine of 0 and t = 0.5,
        // both weights are sin(π/4), kept as 181/256.
        if (cosine <= 1)
        {
            var sine = FInt.Sqrt(1 - cosine * cosine);
            var omega = SteadyTrig.Atan2(sine.ToFloat(), cosine.ToFloat());
            var scale = (1 / sine).ToFloat();
            k0 = FInt.Create(SteadyTrig.Sin(omega * (1 - t.ToFloat())) * scale);
            k1 = FInt.Create(SteadyTrig.Sin(omega * t.ToFloat()) * scale);
        }

        return new IQuaternion
        {
            w = k0 * q0.w + k1 * q1.w,
            x = k0 * q0.x + k1 * q1.x,
            y = k0 * q0.y + k1 * q1.y,
            z = k0 * q0.z + k1 * q1.z,
        };
    }

    /// <summary>The rotation done a number of times, or a part of it.</summary>
    public static IQuaternion pow(IQuaternion q, FInt exponent)
    {
        if (FInt.Abs(q.w) > 1)
            return q;
        var alpha = SteadyTrig.Acos(q.w.ToFloat());
        var newAlpha = (FInt.Create(alpha) * exponent).ToFloat();
        // x, y and z carry the sine of the old half angle, and this swaps it for the new one. A
        // quarter turn about X has w = x = 181/256; with exponent 2 the scale is 362/256, and x
        // becomes 255/256 with w = 0, a half turn. With w = 1 the division by zero gives 0, so no
        // turn stays no turn.
        var scale = FInt.Create(SteadyTrig.Sin(newAlpha)) / FInt.Create(SteadyTrig.Sin(alpha));
        return new IQuaternion { w = FInt.Create(SteadyTrig.Cos(newAlpha)), x = q.x * scale, y = q.y * scale, z = q.z * scale };
    }

    public void identity() => this = new IQuaternion { w = 1 };

    public void setToRotateAboutX(FInt theta)
    {
        // Clears the two parts that the next line doesn't write.
        this = default;
        (x, w) = FixedRules.SineCosine(theta >> 1);
    }

    public void setToRotateAboutY(FInt theta)
    {
        this = default;
        (y, w) = FixedRules.SineCosine(theta >> 1);
    }

    public void setToRotateAboutZ(FInt theta)
    {
        this = default;
        (z, w) = FixedRules.SineCosine(theta >> 1);
    }

    /// <summary>An axis that isn't of length 1 changes nothing.</summary>
    public void setToRotateAboutAxis(IVector3 axis, FInt theta)
    {
        // Passes lengths from 254/256 to 258/256: 0.01 is kept as 3/256, and the difference must
        // be less.
        if (!FixedRules.IsUnit(IVector3.vectorMag(axis)))
            return;
        (var sine, w) = FixedRules.SineCosine(theta >> 1);
        (x, y, z) = (axis.X * sine, axis.Y * sine, axis.Z * sine);
    }

    /// <summary>
    /// Joins turns of bank about Z, pitch about X and heading about Y. With pitch and bank 0, only
    /// w and y remain, the cosine and sine of half the heading.
    /// </summary>
    public void setToRotateObjectToInertial(IEulerAngles orientation)
    {
        var (sh, ch) = FixedRules.HalfAngle(orientation.heading);
        var (sp, cp) = FixedRules.HalfAngle(orientation.pitch);
        var (sb, cb) = FixedRules.HalfAngle(orientation.bank);
        w = ch * cp * cb + sh * sp * sb;
        x = ch * sp * cb + sh * cp * sb;
        y = -ch * sp * sb + sh * cp * cb;
        z = -sh * sp * cb + ch * cp * sb;
    }

    /// <summary>
    /// The conjugate of what setToRotateObjectToInertial gives, but for rounding: w is the same,
    /// and x, y and z change sign. A change to one method needs the same in the other.
    /// </summary>
    public void setToRotateInertialToObject(IEulerAngles orientation)
    {
        var (sh, ch) = FixedRules.HalfAngle(orientation.heading);
        var (sp, cp) = FixedRules.HalfAngle(orientation.pitch);
        var (sb, cb) = FixedRules.HalfAngle(orientation.bank);
        w = ch * cp * cb + sh * sp * sb;
        x = -ch * sp * cb - sh * cp * sb;
        y = ch * sp * sb - sh * cb * cp;
        z = sh * sp * cb - ch * cp * sb;
    }

    public void normalize()
    {
        // Squares of parts smaller than 16/256 round down to 0, so a tiny quaternion has length 0
        // and becomes the identity.
        var length = FInt.Sqrt(dotProduct(this, this));
        if (length > 0)
            this = Scaled(1 / length);
        else
            identity();
    }

    public readonly FInt getRotationAngle() => safeAcos(w) * 2;

    /// <summary>The x axis when there is no turn.</summary>
    public readonly IVector3 getRotationAxis()
    {
        var sineSquared = 1 - w * w;
        if (sineSquared <= 0)
            return new IVector3(1f, 0f, 0f);
        // The sine squared is at least 1/256 here, whose root is 16/256, so the scale is never
        // more than 16.
        var scale = 1 / FInt.Sqrt(sineSquared);
        return new IVector3(x * scale, y * scale, z * scale);
    }

    /// <summary>The arc cosine, also for numbers that rounding has put beyond 1.</summary>
    public readonly FInt safeAcos(FInt x)
    {
        if (x <= -1)
            return CorvaneRegularValue.kPi;
        return x >= 1 ? 0 : FInt.Create(SteadyTrig.Acos(x.ToDouble()));
    }

    private readonly IQuaternion Scaled(FInt scale) => new() { w = w * scale, x = x * scale, y = y * scale, z = z * scale };
}

/// <summary>What the fixed-point rotations share.</summary>
internal static class FixedRules
{
    public static (FInt Sine, FInt Cosine) SineCosine(FInt angle) => SineCosine(angle.ToDouble());

    /// <summary>
    /// Halves after leaving fixed point, which keeps the lowest bit that theta &gt;&gt; 1 drops.
    /// </summary>
    public static (FInt Sine, FInt Cosine) HalfAngle(FInt angle) => SineCosine(angle.ToDouble() * 0.5);

    /// <summary>True for a length, or its square, within a hundredth of 1.</summary>
    public static bool IsUnit(FInt length) => FInt.Abs(length - 1) < FInt.Create(0.01f);

    public static FInt Angle(float y, float x) => FInt.Create(SteadyTrig.Atan2(y, x));

    private static (FInt Sine, FInt Cosine) SineCosine(double angle) =>
        (FInt.Create(SteadyTrig.Sin(angle)), FInt.Create(SteadyTrig.Cos(angle)));
}
