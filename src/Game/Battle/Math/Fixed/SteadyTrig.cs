namespace Corvane;

/// <summary>
/// Angles computed with nothing but the basic operations, which all processors round alike. The platform's own functions
/// may differ in the last bit from machine to machine.
/// </summary>
internal static class SteadyTrig
{
    private const double QuarterTurn = Math.PI / 2;

    /// <summary>What a quarter turn has beyond the digits of a double.</summary>
    private const double QuarterTurnRest = 6.123233995736766e-17;

    public static double Sin(double x) => Sin(x, 0);

    public static double Cos(double x) => Sin(x, 1);

    public static double Asin(double x) => Atan2(x, Math.Sqrt((1 - x) * (1 + x)));

    public static double Acos(double x) => Atan2(Math.Sqrt((1 - x) * (1 + x)), x);

    public static double Atan2(double y, double x)
    {
        var (up, along) = (Math.Abs(y), Math.Abs(x));
        var angle = up == 0 && along == 0 ? 0
            : up <= along ? SmallAtan(up / along)
            : QuarterTurn - SmallAtan(along / up);
        return Math.CopySign(double.IsNegative(x) ? Math.PI - angle : angle, y);
    }

    /// <summary>Sine of x and some quarter turns.</summary>
    private static double Sin(double x, int ahead)
    {
        // What is left of x after whole quarter turns lies within an eighth of a turn, where the series are short.
        var quarters = Math.Round(x / QuarterTurn);
        var rest = Math.FusedMultiplyAdd(-quarters, QuarterTurn, x) - quarters * QuarterTurnRest;
        return (((long)quarters + ahead) & 3) switch
        {
            0 => Series(rest, rest, 2),
            1 => Series(1, rest, 1),
            2 => -Series(rest, rest, 2),
            _ => -Series(1, rest, 1),
        };
    }

    /// <summary>The series of sine and cosine: each term is the one before times -x² / (n (n + 1)).</summary>
    private static double Series(double first, double x, int n)
    {
        var (sum, term) = (0.0, first);
        for (; n < 22; n += 2)
        {
            sum += term;
            term *= -x * x / (n * (n + 1));
        }

        return sum;
    }

    /// <summary>For 0 to 1.</summary>
    private static double SmallAtan(double x)
    {
        // Halving the angle twice makes the series short.
        x /= 1 + Math.Sqrt(1 + x * x);
        x /= 1 + Math.Sqrt(1 + x * x);
        var (sum, power) = (0.0, x);
        for (var n = 1; n < 26; n += 2)
        {
            sum += power / n;
            power *= -x * x;
        }

        return 4 * sum;
    }
}
