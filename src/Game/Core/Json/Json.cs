using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// JSON values as messages and tables carry them. Whole numbers are int, else long, else decimal; numbers written with a
/// fraction or exponent are double. An array whose elements are of one kind has that type (int[], string[], int[][]); an
/// empty or a mixed one is object[].
/// </summary>
public static class Json
{
    private const int SmallNumbers = 256;

    // Values that come again and again are boxed once.
    private static readonly object True = true;
    private static readonly object False = false;
    private static readonly object[] Small = [.. Enumerable.Range(0, SmallNumbers).Cast<object>()];
    private static string?[] names = new string?[1021];

    /// <summary>Members and items of what is being read, before their map or list is made.</summary>
    [ThreadStatic]
    private static List<object?>? scratch;

    /// <summary>Reads the first value of the text; what follows it doesn't count.</summary>
    /// <exception cref="JsonException">The text is no JSON.</exception>
    public static object? Read(string text) => Read(Encoding.UTF8.GetBytes(text));

    /// <inheritdoc cref="Read(string)"/>
    public static object? Read(ReadOnlySpan<byte> text)
    {
        var reader = new Utf8JsonReader(text);
        var parts = scratch ??= new List<object?>(256);
        parts.Clear();
        reader.Read();
        return Value(ref reader, parts);
    }

    /// <summary>The value as plain text: 4.0 gives "4", true gives "True", none gives an empty text.</summary>
    public static string TextOf(object? value) => value switch
    {
        null => "",
        string text => text,
        double number => NumberText.Of(number),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "",
    };

    /// <summary>The value's text read as a number of that kind; fractions are no whole numbers.</summary>
    public static bool TryNumber<T>(object? value, out T number) where T : struct, INumber<T>
    {
        if (value is T same)
        {
            number = same;
            return true;
        }

        if (typeof(T) == typeof(float) && value is double wide)
        {
            number = T.CreateTruncating(wide);
            return true;
        }

        var style = typeof(T) == typeof(float) || typeof(T) == typeof(double) ? NumberStyles.Float : NumberStyles.Integer;
        return T.TryParse(TextOf(value), style, CultureInfo.InvariantCulture, out number);
    }

    /// <summary>The value if it is a list of plain values, lists or objects; a list of texts or of numbers is none.</summary>
    public static object?[]? Values(object? value) => value is string[] ? null : value as object?[];

    /// <summary>Each element's text read as a number. No array gives null.</summary>
    /// <exception cref="FormatException">An element is no such number.</exception>
    public static T[]? Numbers<T>(object? value) where T : struct, INumber<T>
    {
        if (value is not Array items)
            return null;
        var numbers = new T[items.Length];
        var i = 0;
        foreach (var item in items)
        {
            if (!TryNumber(item, out numbers[i++]))
                throw new FormatException($"\"{TextOf(item)}\" is no {typeof(T).Name}");
        }

        return numbers;
    }

    private static object? Value(ref Utf8JsonReader reader, List<object?> parts) => reader.TokenType switch
    {
        JsonTokenType.StartObject => Map(ref reader, parts),
        JsonTokenType.StartArray => List(ref reader, parts),
        JsonTokenType.String => reader.GetString(),
        JsonTokenType.Number => Number(ref reader),
        JsonTokenType.True => True,
        JsonTokenType.False => False,
        _ => null,
    };

    private static JsonMap Map(ref Utf8JsonReader reader, List<object?> parts)
    {
        var start = parts.Count;
        while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
        {
            parts.Add(Name(ref reader));
            reader.Read();
            parts.Add(Value(ref reader, parts));
        }

        var members = CollectionsMarshal.AsSpan(parts)[start..];
        var map = JsonMap.Of(members);
        parts.RemoveRange(start, members.Length);
        return map;
    }

    private static Array List(ref Utf8JsonReader reader, List<object?> parts)
    {
        var start = parts.Count;
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            parts.Add(Value(ref reader, parts));
        var items = CollectionsMarshal.AsSpan(parts)[start..];
        var list = Typed(items);
        parts.RemoveRange(start, items.Length);
        return list;
    }

    private static Array Typed(ReadOnlySpan<object?> items)
    {
        var kind = items.IsEmpty ? null : items[0]?.GetType();
        foreach (var item in items)
        {
            if (item?.GetType() != kind)
                return items.ToArray();
        }

        if (kind == typeof(int))
            return Unboxed<int>(items);
        if (kind == null || kind == typeof(bool) || kind == typeof(decimal))
            return items.ToArray();
        if (kind == typeof(double))
            return Unboxed<double>(items);
        var typed = Array.CreateInstance(kind, items.Length);
        Array.Copy(items.ToArray(), typed, items.Length);
        return typed;
    }

    private static T[] Unboxed<T>(ReadOnlySpan<object?> items) where T : struct
    {
        var typed = new T[items.Length];
        for (var i = 0; i < typed.Length; i++)
            typed[i] = (T)items[i]!;
        return typed;
    }

    /// <summary>Messages and tables repeat the same names thousands of times: one text serves them all.</summary>
    private static string Name(ref Utf8JsonReader reader)
    {
        var bytes = reader.ValueSpan;
        if (reader.ValueIsEscaped || bytes.Length is 0 or > 32)
            return reader.GetString()!;
        ref var known = ref names[(bytes.Length * 31 + bytes[0] * 7 + bytes[^1] + bytes[bytes.Length / 2] * 131) % names.Length];
        if (known is { } name && Ascii.Equals(bytes, name))
            return name;
        return known = reader.GetString()!;
    }

    private static object Number(ref Utf8JsonReader reader)
    {
        if (reader.TryGetInt32(out var small))
            return small is >= 0 and < SmallNumbers ? Small[small] : small;
        if (reader.ValueSpan.IndexOfAny((byte)'.', (byte)'e', (byte)'E') >= 0)
            return reader.GetDouble();
        if (reader.TryGetInt64(out var big))
            return big;
        return reader.TryGetDecimal(out var huge) ? huge : reader.GetDouble();
    }
}
