/*
 * Looks keys up in a JsonMap and turns a missing map, a missing key or an unsuitable value into a
 * report and a fallback, so that callers needn't check first. Single numbers go through Number,
 * which leaves conversion to Json.TryNumber; flat lists go through List, which tests the array
 * type that Json gave them. Nested lists go through Lists, and there a value of the wrong shape
 * can also throw a FormatException. Find does the lookup for these paths and Refuse reports;
 * TryGetToVector3 alone does without Find. Nothing is kept between calls, so their order doesn't
 * matter.
 */
using System.Numerics;

namespace Harbour.Game;

/// <summary>
/// Typed reads of received messages and table rows: whoever asks gets the value in that type, or the given default and a
/// line in the debug log. Single values are read from their text; lists must have exactly the kind asked for.
/// </summary>
public static class AscertainUtil
{
    private const string Gap = "               ";

    /// <summary>
    /// Returns the value itself, not whether it was found: a missing key, a null and an unreadable
    /// value give false just as a stored false does. The text "true" counts in any case, the number
    /// 1 doesn't.
    /// </summary>
    public static bool TryGetBool(JsonMap? map, string key)
    {
        if (!Find(map, key, "don't find" + key, out var value))
            return false;
        return bool.TryParse(Json.TextOf(value), out var result) ? result : Refuse("Bool type parse error!" + Gap + key, false);
    }

    public static int TryGetInt(JsonMap? map, string key, int otherwise) =>
        Number(map, key, otherwise, "\n", "Int type parse error!" + Gap + key);

    public static uint TryGetUint(JsonMap? map, string key, uint otherwise) =>
        Number(map, key, otherwise, "", "uint type parse error!");

    /// <summary>
    /// A number outside the type's range is refused, not wrapped: 300 gives the default, not 44.
    /// </summary>
    public static byte TryGetByte(JsonMap? map, string key, byte otherwise) =>
        Number(map, key, otherwise, "", "Byte type parse error!");

    public static short TryGetShort(JsonMap? map, string key, short otherwise) =>
        Number(map, key, otherwise, "", "Short type parse error!");

    public static long TryGetLong(JsonMap? map, string key, long otherwise) =>
        Number(map, key, otherwise, "", "Long type parse error!");

    /// <summary>
    /// A key that is present with a null gets its own message here. Without this check Number would
    /// report it as a parse error, with the same result.
    /// </summary>
    public static float TryGetFloat(JsonMap? map, string key, float otherwise) =>
        map != null && map.TryGetValue(key, out var value) && value == null
            ? Refuse("the value is null", otherwise)
            : Number(map, key, otherwise, "", "Float type parse error!");

    public static double TryGetDouble(JsonMap? map, string key, double otherwise) =>
        Number(map, key, otherwise, "", "Float type parse error!");

    /// <summary>
    /// A present null gives the default, but an empty text is a value and is returned as it is.
    /// Numbers come back as their text, so 4.0 gives "4".
    /// </summary>
    public static string TryGetString(JsonMap? map, string key, string otherwise)
    {
        if (!Find(map, key, "don't find" + key, out var value))
            return otherwise;
        return value == null ? Refuse("Value值为NULL", otherwise) : Json.TextOf(value);
    }

    public static string[]? TryGetStringIntArr(JsonMap? map, string key, string[]? otherwise) =>
        List(map, key, 1, otherwise, static (string[] texts) => [.. texts]);

    public static int[]? TryGetIntArr(JsonMap? map, string key, int[]? otherwise) =>
        List(map, key, 1, otherwise, static (int[] numbers) => [.. numbers]);

    /// <summary>
    /// The list must be an int[], which is then widened. One number beyond the range of int makes
    /// Json build another array type, and the whole list is refused.
    /// </summary>
    public static long[]? TryGetLongArr(JsonMap? map, string key, long[]? otherwise) =>
        List(map, key, 2, otherwise, static (int[] numbers) => Array.ConvertAll(numbers, static n => (long)n));

    public static float[]? TryGetFloatArr(JsonMap? map, string key, float[]? otherwise) =>
        List(map, key, 3, otherwise, static (float[] numbers) => [.. numbers]);

    public static double[]? TryGetDoubleArr(JsonMap? map, string key, double[]? otherwise) =>
        List(map, key, 4, otherwise, static (double[] numbers) => [.. numbers]);

    /// <summary>Pairs of whole numbers; entries of another kind stay 0.</summary>
    /// <exception cref="FormatException">The value is no list of values, or an entry has more than two numbers.</exception>
    public static int[,]? TryGetTwoDimensionIntArr(JsonMap? map, string key, int[,]? otherwise) =>
        Grid<int>(map, key, otherwise);

    /// <summary>Pairs of floats; entries of another kind stay 0.</summary>
    /// <exception cref="FormatException">The value is no list of values, or an entry has more than two numbers.</exception>
    public static float[,]? TryGetTwoDimensionFloatArr(JsonMap? map, string key, float[,]? otherwise) =>
        Grid<float>(map, key, otherwise);

    /// <summary>Pairs of a whole number and a fraction.</summary>
    /// <exception cref="FormatException">The value is anything else.</exception>
    public static float[,]? TryGetTwoDimensionIntAndFloatArr(JsonMap? map, string key, float[,]? otherwise)
    {
        if (Lists(map, key) is not { } lists)
            return otherwise;
        var grid = new float[lists.Length, 2];
        for (var i = 0; i < lists.Length; i++)
        {
            // The pair [1, 2.5] arrives as object[] because its kinds differ. [1, 2] is an int[]
            // and [1.0, 2.5] a double[], so both throw; a whole second number has to be written as
            // 2.0.
            if (lists[i] is not object?[] { Length: 2 } pair || pair[0] is not int whole || pair[1] is not double fraction)
                throw new FormatException($"{key} holds an entry that is no pair of a whole number and a fraction");
            grid[i, 0] = whole;
            grid[i, 1] = (float)fraction;
        }

        return grid;
    }

    /// <summary>Lists of whole numbers; entries of another kind and empty ones stay empty.</summary>
    /// <exception cref="FormatException">The value is no list of values.</exception>
    public static int[]?[]? TryGetTwoIntArray(JsonMap? map, string key, int[]?[]? otherwise) =>
        Lists(map, key) is { } lists
            ? Array.ConvertAll(lists, static list => list is int[] { Length: > 0 } numbers ? numbers : null)
            : otherwise;

    /// <summary>
    /// Needs exactly three numbers, all written with a fraction or exponent: [1.0, 2.0, 3.0] is a
    /// double[], while [1, 2, 3] is an int[] and gives the default.
    /// </summary>
    public static Vector3 TryGetToVector3(JsonMap? map, string key, Vector3 otherwise)
    {
        var value = map?.GetValueOrDefault(key);
        // Only reports; the result is thrown away. A missing or null value then fails the test
        // below as well, so it is reported twice.
        if (value == null)
            Refuse("字段有问题" + key, 0);
        return value is double[] { Length: 3 } numbers
            ? new Vector3((float)numbers[0], (float)numbers[1], (float)numbers[2])
            : Refuse("objs长度不足" + key, otherwise);
    }

    /// <summary>
    /// Finds the value, then converts it by type or by its text. For an int, 4.0 and "4" both give
    /// 4, while 4.5, true and null are refused with the message in bad. missingEnd only completes
    /// the message for a missing key.
    /// </summary>
    private static T Number<T>(JsonMap? map, string key, T otherwise, string missingEnd, string bad)
        where T : struct, INumber<T>
    {
        if (!Find(map, key, "don't find" + key + missingEnd, out var value))
            return otherwise;
        return Json.TryNumber<T>(value, out var number) ? number : Refuse(bad, otherwise);
    }

    /// <summary>
    /// Accepts just an array of TItem and hands back what copy makes of it, so callers can change
    /// the result without touching the map. An empty JSON list is an object[] and a mixed one too,
    /// so both give the default. sort appears only in the messages.
    /// </summary>
    private static TResult[]? List<TItem, TResult>(JsonMap? map, string key, int sort, TResult[]? otherwise,
        Func<TItem[], TResult[]> copy)
    {
        if (!Find(map, key, $"don't find {sort}{key}", out var value))
            return otherwise;
        return value switch
        {
            null => Refuse($"Value值为NULL {sort}", otherwise),
            TItem[] items => copy(items),
            _ => Refuse($"Value值为NULL或表结构不正确{sort}{key}", otherwise),
        };
    }

    /// <summary>
    /// Fills one row of two for each entry: [[1, 2], [3]] gives the rows 1, 2 and 3, 0. An empty
    /// list gives a grid without rows, not the default.
    /// </summary>
    private static T[,]? Grid<T>(JsonMap? map, string key, T[,]? otherwise)
    {
        if (Lists(map, key) is not { } lists)
            return otherwise;
        var grid = new T[lists.Length, 2];
        for (var i = 0; i < lists.Length; i++)
        {
            // An entry of another kind is passed over whatever its length; the limit of two below
            // is checked only for T[].
            if (lists[i] is not T[] numbers)
                continue;
            if (numbers.Length > 2)
                throw new FormatException($"{key} holds an entry of more than two numbers");
            for (var j = 0; j < numbers.Length; j++)
                grid[i, j] = numbers[j];
        }

        return grid;
    }

    /// <summary>
    /// Null means that the key or its value is missing, which has been reported already, so callers
    /// just return their default. A value that is there but is no list of lists or plain values,
    /// such as the flat int[] of [1, 2], throws instead.
    /// </summary>
    private static object?[]? Lists(JsonMap? map, string key)
    {
        if (!Find(map, key, "don't find 2" + key, out var value))
            return null;
        if (value == null)
            return Refuse<object?[]?>("Value值为NULL或表结构不正确2" + key, null);
        return Json.Values(value) ?? throw new FormatException($"{key} is no list of values");
    }

    /// <summary>
    /// True means that the key is there, even with a null value; callers deal with that null
    /// themselves.
    /// </summary>
    private static bool Find(JsonMap? map, string key, string missing, out object? value)
    {
        // The lookup is skipped when there is no map, so value must be set before it.
        value = null;
        return (map != null && map.TryGetValue(key, out value)) || Refuse(missing, false);
    }

    /// <summary>
    /// Hands back the fallback it was given, so that a report and a result fit into one expression.
    /// </summary>
    private static T Refuse<T>(string message, T otherwise)
    {
        GameDebug.LogError(message, DebugLevel.Exception);
        return otherwise;
    }
}
