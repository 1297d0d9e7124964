using System.Globalization;

namespace Harbour.Engine;

/// <summary>
/// Numbers as players and saved texts see them: 7 significant digits for float, 15 for double, a decimal point.
/// </summary>
public static class NumberText
{
    public static string Of(float value) => value.ToString("G7", CultureInfo.InvariantCulture);

    public static string Of(double value) => value.ToString("G15", CultureInfo.InvariantCulture);
}
