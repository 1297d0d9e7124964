namespace Corvane;

/// <summary>
/// A number with 8 binary places, kept as a whole number of 1/256. The same steps give the same bits on every machine, and no
/// operation fails: sums wrap around, dividing by zero gives zero.
/// </summary>
public struct FInt : IEquatable<FInt>, IComparable<FInt>
{
    public const int SHIFT_AMOUNT = 8;
    public const long One = 1 << SHIFT_AMOUNT;
    public const int OneI = 1 << SHIFT_AMOUNT;

    public static readonly FInt OneF = 1;
    public static readonly FInt ZeroF = 0;
    public static readonly FInt OneNegativeF = -1;

    public long RawValue;

    public readonly int IntValue => (int)(RawValue >> SHIFT_AMOUNT);

    /// <summary>The same number with the other sign.</summary>
    public readonly FInt Inverse => Raw(-RawValue);

    public static implicit operator FInt(int value) => Raw((long)value << SHIFT_AMOUNT);

    public static explicit operator FInt(long value) => Raw(value << SHIFT_AMOUNT);

    public static explicit operator FInt(ulong value) => Raw((long)(value << SHIFT_AMOUNT));

    public static explicit operator FInt(float value) => Create((double)value);

    public static explicit operator FInt(double value) => Create(value);

    public static explicit operator int(FInt value) => value.IntValue;

    public static FInt operator +(FInt a, FInt b) => Raw(a.RawValue + b.RawValue);

    public static FInt operator -(FInt a, FInt b) => Raw(a.RawValue - b.RawValue);

    public static FInt operator -(FInt a) => a.Inverse;

    public static FInt operator *(FInt a, FInt b) => Raw((a.RawValue * b.RawValue) >> SHIFT_AMOUNT);

    public static FInt operator /(FInt a, FInt b) => b.RawValue switch
    {
        0 => ZeroF,
        -1 => Raw(-(a.RawValue << SHIFT_AMOUNT)), // The processor refuses to divide the most negative number by -1.
        _ => Raw((a.RawValue << SHIFT_AMOUNT) / b.RawValue),
    };

    public static FInt operator %(FInt a, FInt b) => b.RawValue is 0 or -1 ? ZeroF : Raw(a.RawValue % b.RawValue);

    public static FInt operator <<(FInt a, int count) => Raw(a.RawValue << count);

    public static FInt operator >>(FInt a, int count) => Raw(a.RawValue >> count);

    public static bool operator ==(FInt a, FInt b) => a.RawValue == b.RawValue;

    public static bool operator !=(FInt a, FInt b) => a.RawValue != b.RawValue;

    public static bool operator <(FInt a, FInt b) => a.RawValue < b.RawValue;

    public static bool operator <=(FInt a, FInt b) => a.RawValue <= b.RawValue;

    public static bool operator >(FInt a, FInt b) => a.RawValue > b.RawValue;

    public static bool operator >=(FInt a, FInt b) => a.RawValue >= b.RawValue;

    /// <summary>From a whole number, or from the raw value when not multiplied.</summary>
    public static FInt Create(long StartingRawValue, bool UseMultiple) =>
        Raw(UseMultiple ? StartingRawValue << SHIFT_AMOUNT : StartingRawValue);

    /// <summary>The nearest number, halves to the even one. What 32 bits can't hold becomes the nearest that they can.</summary>
    public static FInt Create(double DoubleValue) => Raw((int)Math.Round(DoubleValue * One));

    public static FInt Create(float DoubleValue) => Raw((int)Math.Round((double)(DoubleValue * One)));

    /// <summary>A whole number and thousandths, which are added whatever its sign.</summary>
    public static FInt FromParts(int PreDecimal, int PostDecimal) => PreDecimal + Create((float)PostDecimal) / 1000;

    public static FInt Abs(FInt F) => F >= 0 ? F : F.Inverse;

    /// <summary>The root, with more steps for larger numbers.</summary>
    public static FInt Sqrt(FInt f) => Sqrt(f, f.RawValue <= 409600 ? 8 : f.RawValue < 2710001 ? 12 : 20);

    /// <summary>The root after some steps of Newton's method; 0 for negative numbers.</summary>
    public static FInt Sqrt(FInt f, int NumberOfIterations)
    {
        if (f <= 0)
            return ZeroF;
        var root = (f + 1) >> 1;
        for (var i = 0; i < NumberOfIterations; i++)
            root = (root + f / root) >> 1;
        return root < 0 ? ZeroF : root;
    }

    /// <summary>The first four terms of the sine's series: good for small angles only.</summary>
    public static double sin(double x)
    {
        var angle = Create(x);
        var (sum, power, factorial, sign) = (angle, angle, OneF, 1);
        for (var n = 1; n < 7; n += 2)
        {
            factorial = factorial * (n + 1) * (n + 2);
            power *= angle * angle;
            sign = -sign;
            sum += power / factorial * sign;
        }

        return sum.ToDouble();
    }

    /// <summary>The cosine's series, as far as its terms can be held.</summary>
    public static double cos(double x)
    {
        var angle = Create(x);
        var (sum, power, factorial, sign) = (OneF, OneF, OneF, -1);
        for (var n = 0; n < 16; n += 2)
        {
            power = power * angle * angle;
            factorial = factorial * (n + 1) * (n + 2);
            var term = power / (factorial * sign);
            if (term == 0)
                break;
            sign = -sign;
            sum += term;
        }

        return sum.ToDouble();
    }

    public static double tan(double x) => (Create(sin(x)) / Create(cos(x))).ToDouble();

    public static double cot(double x) => (Create(cos(x)) / Create(sin(x))).ToDouble();

    /// <summary>The next whole number below.</summary>
    public readonly int ToInt() => IntValue;

    public readonly long ToLong() => RawValue >> SHIFT_AMOUNT;

    public readonly double ToDouble() => RawValue * 0.00390625;

    public readonly float ToFloat() => RawValue * 0.00390625f;

    public readonly FInt Floor() => Create(Math.Floor(ToDouble()));

    public readonly int CompareTo(FInt other) => RawValue.CompareTo(other.RawValue);

    public readonly bool Equals(FInt other) => RawValue == other.RawValue;

    public override readonly bool Equals(object? other) => other is FInt f && Equals(f);

    public override readonly int GetHashCode() => (int)RawValue ^ (int)(RawValue >> 32);

    /// <summary>The raw value.</summary>
    public override readonly string ToString() => RawValue.ToString();

    private static FInt Raw(long value) => new() { RawValue = value };
}
