/*
 * Turns a value into JSON text by recursion: WriteData starts a StringBuilder, and Write picks a
 * form by the value's runtime type and calls itself through WriteObject and WriteList for what
 * lies inside. Objects of other types are read by reflection, and FindMembers' result is kept in
 * MembersByType, the only shared state. A value must not contain itself, since nothing would end
 * the recursion.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Text;

namespace Harbour.Game;

// Writes compact JSON in plain ASCII: for the server, for saved files, and for battle records, whose readers know this form.
public static partial class Jsontext
{
    /// <summary>
    /// Filled on first use of a type. Several threads may write at once; at worst two of them look
    /// up the same type and one result is kept.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, (string Name, Func<object, object?> Get)[]> MembersByType = [];

    /// <summary>
    /// The type argument is needed: without it the call would choose this overload again and never
    /// end.
    /// </summary>
    public static StringBuilder WriteData(JsonMap map) => WriteData<JsonMap>(map);

    /// <summary>Maps and lists as they are, any other object with its public properties and fields.</summary>
    public static StringBuilder WriteData<T>(T value)
    {
        var text = new StringBuilder();
        Write(text, value);
        return text;
    }

    private static void Write(StringBuilder text, object? value)
    {
        // The order of the cases matters, because many values fit several. Text is also a list of
        // characters, enums and floats also match the general number case, and maps are also lists
        // of pairs.
        switch (value)
        {
            case null:
                text.Append("null");
                break;
            case string words:
                Quote(text, words);
                break;
            case char letter:
                Quote(text, [letter]);
                break;
            case bool flag:
                text.Append(flag ? "true" : "false");
                break;
            // Written as its name in quotes; a value without a name gives its digits, still
            // quoted.
            case Enum member:
                Quote(text, member.ToString());
                break;
            case float number:
                text.Append(Number(number));
                break;
            case double number:
                text.Append(Number(number));
                break;
            // Whole numbers and decimals end here. The invariant culture keeps signs and
            // separators independent of the machine's settings.
            case IConvertible and IFormattable number:
                text.Append(number.ToString(null, CultureInfo.InvariantCulture));
                break;
            case IEnumerable<KeyValuePair<string, object?>> map:
                WriteObject(text, map);
                break;
            // Takes dictionaries whose pairs don't have the type above, such as Dictionary<string,
            // int>. Keys become text, so the key 7 is written as "7".
            case IDictionary map:
                WriteObject(text, map.Keys.Cast<object>().Select(k => KeyValuePair.Create(Json.TextOf(k), map[k])));
                break;
            case IEnumerable list:
                WriteList(text, list);
                break;
            default:
                WriteObject(text, MembersByType.GetOrAdd(value.GetType(), FindMembers)
                    .Select(m => KeyValuePair.Create(m.Name, m.Get(value))));
                break;
        }
    }

    private static void WriteObject(StringBuilder text, IEnumerable<KeyValuePair<string, object?>> members)
    {
        text.Append('{');
        // Empty before the first member and a comma afterwards, so no comma is left at the end and
        // an empty map gives {}.
        var separator = "";
        foreach (var (name, value) in members)
        {
            Quote(text.Append(separator), name);
            Write(text.Append(':'), value);
            separator = ",";
        }

        text.Append('}');
    }

    private static void WriteList(StringBuilder text, IEnumerable list)
    {
        text.Append('[');
        var separator = "";
        foreach (var value in list)
        {
            Write(text.Append(separator), value);
            separator = ",";
        }

        text.Append(']');
    }

    /// <summary>7 digits, or 9 where those read back as another number.</summary>
    private static string Number(float number)
    {
        // JSON has no form for NaN or the infinities.
        if (!float.IsFinite(number))
            return "null";
        var text = number.ToString("G7", CultureInfo.InvariantCulture);
        // 0.1 reads back from 7 digits. 16777216 would become 1.677722E+07, which reads back as
        // 16777220, so it is written with 9.
        return float.Parse(text, CultureInfo.InvariantCulture) == number ? text
            : number.ToString("G9", CultureInfo.InvariantCulture);
    }

    private static string Number(double number)
    {
        if (!double.IsFinite(number))
            return "null";
        var text = number.ToString("G15", CultureInfo.InvariantCulture);
        // The sum of 0.1 and 0.2 shows as 0.3 in 15 digits, which is another number, so it is
        // written as 0.30000000000000004.
        return double.Parse(text, CultureInfo.InvariantCulture) == number ? text
            : number.ToString("G17", CultureInfo.InvariantCulture);
    }

    private static void Quote(StringBuilder text, ReadOnlySpan<char> words)
    {
        text.Append('"');
        foreach (var letter in words)
        {
            _ = letter switch
            {
                '"' => text.Append("\\\""),
                '\\' => text.Append("\\\\"),
                '\b' => text.Append("\\b"),
                '\t' => text.Append("\\t"),
                '\n' => text.Append("\\n"),
                '\f' => text.Append("\\f"),
                '\r' => text.Append("\\r"),
                < ' ' or > '~' or '<' => text.Append("\\u").Append(((int)letter).ToString("X4")),
                _ => text.Append(letter),
            };
        }

        text.Append('"');
    }

    /// <summary>
    /// Properties come first, then fields, and this is their order in the text. Indexers are left
    /// out because they can't be read without an argument.
    /// </summary>
    private static (string Name, Func<object, object?> Get)[] FindMembers(Type type) =>
    [
        .. type.GetProperties(BindingFlags.Public | BindingFlags.Instance)
            .Where(p => p.CanRead && p.GetIndexParameters().Length == 0).Select(p => (p.Name, (Func<object, object?>)p.GetValue)),
        .. type.GetFields(BindingFlags.Public | BindingFlags.Instance).Select(f => (f.Name, (Func<object, object?>)f.GetValue)),
    ];
}
