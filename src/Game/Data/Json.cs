using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.Json;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A JSON object: its members in the order of the text.</summary>
public sealed class JsonMap : OrderedDictionary<string, object?>;

/// <summary>
/// JSON values as messages and tables carry them. Whole numbers are int, else long, else decimal; numbers written with a
/// fraction or exponent are double. An array whose elements are of one kind has that type (int[], string[], int[][]); an
/// empty or a mixed one is object[].
/// </summary>
public static class Json
{
    /// <summary>Reads the first value of the text; what follows it doesn't count.</summary>
    /// <exception cref="JsonException">The text is no JSON.</exception>
    public static object? Read(string text) => Read(Encoding.UTF8.GetBytes(text));

    /// <inheritdoc cref="Read(string)"/>
    public static object? Read(ReadOnlySpan<byte> text)
    {
        var reader = new Utf8JsonReader(text);
        reader.Read();
        return Value(ref reader);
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

    private static object? Value(ref Utf8JsonReader reader) => reader.TokenType switch
    {
        JsonTokenType.StartObject => Map(ref reader),
        JsonTokenType.StartArray => List(ref reader),
        JsonTokenType.String => reader.GetString(),
        JsonTokenType.Number => Number(ref reader),
        JsonTokenType.True => true,
        JsonTokenType.False => false,
        _ => null,
    };

    private static JsonMap Map(ref Utf8JsonReader reader)
    {
        var map = new JsonMap();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
        {
            var name = reader.GetString()!;
            reader.Read();
            map[name] = Value(ref reader);
        }

        return map;
    }

    private static Array List(ref Utf8JsonReader reader)
    {
        var items = new List<object?>();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            items.Add(Value(ref reader));

        var kind = items.Count > 0 ? items[0]?.GetType() : null;
        if (kind == null || kind == typeof(bool) || kind == typeof(decimal) || items.Exists(i => i?.GetType() != kind))
            return items.ToArray();
        var typed = Array.CreateInstance(kind, items.Count);
        Array.Copy(items.ToArray(), typed, items.Count);
        return typed;
    }

    private static object Number(ref Utf8JsonReader reader)
    {
        if (reader.ValueSpan.IndexOfAny((byte)'.', (byte)'e', (byte)'E') >= 0)
            return reader.GetDouble();
        if (reader.TryGetInt32(out var small))
            return small;
        if (reader.TryGetInt64(out var big))
            return big;
        return reader.TryGetDecimal(out var huge) ? huge : reader.GetDouble();
    }
}
