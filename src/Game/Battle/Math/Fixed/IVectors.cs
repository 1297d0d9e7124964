/*
 * Holds points and directions in two and three dimensions, with the arithmetic that the
 * fixed-point rotations and matrices build on. Floats are rounded to 1/256 on the way in, and from
 * then on sums, products and roots stay in FInt. Lengths come from the squared length through
 * FInt.Sqrt, and Normalize divides by that length. The structs can be changed in place, by their
 * fields, indexers and, in space, Normalize and GetHalf, while the operators return new values.
 */
using System.Numerics;

namespace Corvane;

/// <summary>A point or direction in the plane, in fixed-point numbers.</summary>
public struct IVector2(FInt x, FInt y) : IEquatable<IVector2>
{
    public static readonly IVector2 zero = new(0f, 0f);
    public static readonly IVector2 one = new(1f, 1f);
    public static readonly IVector2 half = new(0.5f, 0.5f);

    public FInt X = x;
    public FInt Y = y;

    public IVector2(IVector2 point) : this(point.X, point.Y) { }

    /// <summary>
    /// Rounds to the nearest 1/256, so a float may not come back the same: 0.1 is kept as 26/256,
    /// which is 0.1015625.
    /// </summary>
    public IVector2(float X, float Y) : this(FInt.Create(X), FInt.Create(Y)) { }

    public IVector2(Vector2 vector) : this(vector.X, vector.Y) { }

    /// <summary>
    /// Each square is rounded down to 1/256, so a part smaller than 16/256 adds nothing.
    /// </summary>
    public readonly FInt sqrMagnitudeFInt => X * X + Y * Y;

    /// <summary>
    /// The raw value, 256 times the squared length: 6400 for (3, 4), where magnitudeLong gives 1280
    /// and not 5.
    /// </summary>
    public readonly long sqrMagnitudeLong => sqrMagnitudeFInt.RawValue;

    public readonly FInt magnitudeFInt => FInt.Sqrt(sqrMagnitudeFInt);

    public readonly long magnitudeLong => magnitudeFInt.RawValue;

    /// <summary>0 reads X and any other number Y; only 0 and 1 write.</summary>
    public FInt this[int index]
    {
        readonly get => index == 0 ? X : Y;
        set
        {
            if (index == 0)
                X = value;
            else if (index == 1)
                Y = value;
        }
    }

    public static bool operator ==(IVector2 lhs, IVector2 rhs) => lhs.Equals(rhs);

    public static bool operator !=(IVector2 lhs, IVector2 rhs) => !lhs.Equals(rhs);

    public static IVector2 operator +(IVector2 lhs, IVector2 rhs) => new(lhs.X + rhs.X, lhs.Y + rhs.Y);

    public static IVector2 operator -(IVector2 lhs, IVector2 rhs) => new(lhs.X - rhs.X, lhs.Y - rhs.Y);

    /// <summary>
    /// The factor is a whole number, not a raw value: (1.5, 2) * 2 is (3, 4). It goes through a
    /// 32-bit raw value, so factors are exact only up to 8388607 either way.
    /// </summary>
    public static IVector2 operator *(IVector2 lhs, long rhs) =>
        new(lhs.X * FInt.Create((float)rhs), lhs.Y * FInt.Create((float)rhs));

    /// <summary>
    /// Dividing by 0 gives the zero vector, as FInt does. Quotients are cut towards zero, while
    /// products are rounded down.
    /// </summary>
    public static IVector2 operator /(IVector2 lhs, long rhs) =>
        new(lhs.X / FInt.Create((float)rhs), lhs.Y / FInt.Create((float)rhs));

    /// <summary>
    /// Exact for parts up to 65536 either way; beyond that a float can't hold all the bits of the
    /// raw value.
    /// </summary>
    public readonly Vector2 ToVector2() => new(X.ToFloat(), Y.ToFloat());

    public readonly bool Equals(IVector2 other) => X == other.X && Y == other.Y;

    /// <summary>Comparing with anything but a vector of this kind is a mistake and fails.</summary>
    public override readonly bool Equals(object? other) => other is not null && Equals((IVector2)other);

    /// <summary>
    /// The shift keeps swapped parts apart: (1, 0) gives 256 and (0, 1) gives 1024.
    /// </summary>
    public override readonly int GetHashCode() => X.GetHashCode() ^ (Y.GetHashCode() << 2);
}

/// <summary>A point or direction in space, in fixed-point numbers. The three named directions have length 256.</summary>
public struct IVector3(FInt x, FInt y, FInt z) : IEquatable<IVector3>
{
    public static readonly IVector3 zero = new(0f, 0f, 0f);
    public static readonly IVector3 one = new(1f, 1f, 1f);
    public static readonly IVector3 half = new(0.5f, 0.5f, 0.5f);
    /// <summary>
    /// These three are too long for setToRotateAboutAxis, which changes nothing for them. Normalize
    /// turns this one into exactly (0, 0, 1).
    /// </summary>
    public static readonly IVector3 forward = new(0f, 0f, 256f);
    public static readonly IVector3 up = new(0f, 256f, 0f);
    public static readonly IVector3 right = new(256f, 0f, 0f);

    public FInt X = x;
    public FInt Y = y;
    public FInt Z = z;

    public IVector3(IVector3 point) : this(point.X, point.Y, point.Z) { }

    public IVector3(float X, float Y, float Z) : this(FInt.Create(X), FInt.Create(Y), FInt.Create(Z)) { }

    public IVector3(Vector3 vector) : this(vector.X, vector.Y, vector.Z) { }

    public readonly FInt sqrMagnitudeFInt => Dot(this, this);

    public readonly long sqrMagnitudeLong => sqrMagnitudeFInt.RawValue;

    public readonly FInt magnitudeFInt => FInt.Sqrt(sqrMagnitudeFInt);

    public readonly long magnitudeLong => magnitudeFInt.RawValue;

    /// <summary>The place on the ground.</summary>
    public readonly IVector2 XZ => new(X, Z);

    /// <summary>0 is X, 1 is Y and any other number Z.</summary>
    public FInt this[int index]
    {
        readonly get => index switch { 0 => X, 1 => Y, _ => Z };
        set
        {
            switch (index)
            {
                case 0: X = value; break;
                case 1: Y = value; break;
                default: Z = value; break;
            }
        }
    }

    public static bool operator ==(IVector3 lhs, IVector3 rhs) => lhs.Equals(rhs);

    public static bool operator !=(IVector3 lhs, IVector3 rhs) => !lhs.Equals(rhs);

    public static IVector3 operator +(IVector3 lhs, IVector3 rhs) => new(lhs.X + rhs.X, lhs.Y + rhs.Y, lhs.Z + rhs.Z);

    public static IVector3 operator -(IVector3 lhs, IVector3 rhs) => new(lhs.X - rhs.X, lhs.Y - rhs.Y, lhs.Z - rhs.Z);

    public static IVector3 operator *(IVector3 lhs, long rhs)
    {
        // Made once for all three parts, with the same limits as the factor of IVector2.
        var factor = FInt.Create((float)rhs);
        return new IVector3(lhs.X * factor, lhs.Y * factor, lhs.Z * factor);
    }

    public static IVector3 operator /(IVector3 lhs, long rhs)
    {
        var divisor = FInt.Create((float)rhs);
        return new IVector3(lhs.X / divisor, lhs.Y / divisor, lhs.Z / divisor);
    }

    /// <summary>
    /// Each product is rounded down on its own before the sum, so the result can be up to almost
    /// 3/256 low.
    /// </summary>
    public static FInt Dot(IVector3 lhs, IVector3 rhs) => lhs.X * rhs.X + lhs.Y * rhs.Y + lhs.Z * rhs.Z;

    /// <summary>
    /// The order matters: X across Y gives Z, and swapping the two turns the sign, but for
    /// rounding.
    /// </summary>
    public static IVector3 Cross(IVector3 lhs, IVector3 rhs) =>
        new(lhs.Y * rhs.Z - lhs.Z * rhs.Y, lhs.Z * rhs.X - lhs.X * rhs.Z, lhs.X * rhs.Y - lhs.Y * rhs.X);

    public static FInt vectorMag(IVector3 a) => a.magnitudeFInt;

    public void Normalize() => Normalize(out _);

    /// <summary>Makes the length 1, but for rounding, and tells what it was. The zero vector stays.</summary>
    public void Normalize(out FInt magnitudeBeforeNormalize)
    {
        // The length is taken before the parts change, and a vector so small that its squares
        // round to 0 counts as zero and stays. For (3, 4, 0) it is 5, and the parts become 153/256
        // and 204/256, cut from 153.6 and 204.8, so the new length is 254/256.
        var length = magnitudeBeforeNormalize = magnitudeFInt;
        if (length != 0 && length != 1)
            this = new IVector3(X / length, Y / length, Z / length);
    }

    /// <summary>Halves this vector itself and returns it.</summary>
    public IVector3 GetHalf() => this = new IVector3(X >> 1, Y >> 1, Z >> 1);

    /// <summary>The largest of the three parts.</summary>
    public readonly FInt GetMax() => X >= Y && X >= Z ? X : Y >= Z ? Y : Z;

    public readonly Vector3 ToVector3() => new(X.ToFloat(), Y.ToFloat(), Z.ToFloat());

    /// <summary>
    /// Compares raw values with no tolerance, so results that differ by 1/256 after rounding are
    /// not equal.
    /// </summary>
    public readonly bool Equals(IVector3 other) => X == other.X && Y == other.Y && Z == other.Z;

    /// <summary>Comparing with anything but a vector of this kind is a mistake and fails.</summary>
    public override readonly bool Equals(object? other) => other is not null && Equals((IVector3)other);

    /// <summary>
    /// Equal vectors give equal numbers, as hash tables need. The lowest two bits of Z drop out, so
    /// vectors that differ only there share a number.
    /// </summary>
    public override readonly int GetHashCode() => X.GetHashCode() ^ (Y.GetHashCode() << 2) ^ (Z.GetHashCode() >> 2);
}
