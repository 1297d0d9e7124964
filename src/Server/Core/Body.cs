using System.Buffers;
using System.Collections;
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Harbour.Server;

/// <summary>
/// The values of a message. Only what the game can read back as what it is can be put in: lists are lists of one kind.
/// </summary>
public sealed class Body : IEnumerable<KeyValuePair<string, Value>>
{
    private static readonly JsonWriterOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly OrderedDictionary<string, Value> values = [];

    public Value this[string key]
    {
        get => values[key];
        set => values[key] = value;
    }

    /// <summary>Takes the values out of a text that <see cref="ToBytes"/> has written.</summary>
    public static Body Read(byte[] text)
    {
        var body = new Body();
        foreach (var value in JsonElement.Parse(text).EnumerateObject())
            body[value.Name] = new Value(value.Value);
        return body;
    }

    /// <summary>Puts all values of the other one in, in place of those of the same name.</summary>
    public void Add(Body other)
    {
        foreach (var (key, value) in other)
            this[key] = value;
    }

    public byte[] ToBytes()
    {
        var text = new ArrayBufferWriter<byte>();
        using (var json = new Utf8JsonWriter(text, Plain))
            Write(json);
        return text.WrittenSpan.ToArray();
    }

    public IEnumerator<KeyValuePair<string, Value>> GetEnumerator() => values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    internal void Write(Utf8JsonWriter json)
    {
        json.WriteStartObject();
        foreach (var (key, value) in values)
        {
            if (value.IsLeftOut)
                continue;
            json.WritePropertyName(key);
            value.Write(json);
        }

        json.WriteEndObject();
    }
}

/// <summary>A value of a message: a number, a text, a yes or no, a body, or a list of these.</summary>
public readonly struct Value
{
    private readonly object? content;

    internal Value(object? content) => this.content = content;

    /// <summary>The game couldn't tell what an empty list of numbers or texts is: it takes a missing one for empty.</summary>
    internal bool IsLeftOut => content is int[] { Length: 0 } or double[] { Length: 0 } or string[] { Length: 0 };

    public static implicit operator Value(int value) => new(value);

    public static implicit operator Value(long value) => new(value);

    public static implicit operator Value(double value) => new(value);

    public static implicit operator Value(bool value) => new(value);

    public static implicit operator Value(string value) => new(value);

    public static implicit operator Value(Body value) => new(value);

    public static implicit operator Value(int[] values) => new(values);

    /// <summary>Every number is written with a fraction, so that the list is one of fractions.</summary>
    public static implicit operator Value(double[] values) => new(values);

    public static implicit operator Value(string[] values) => new(values);

    public static implicit operator Value(Body[] values) => new(values);

    /// <summary>Rows of whole numbers.</summary>
    public static implicit operator Value(int[][] values) => new(values);

    public override string ToString() => Convert.ToString(content, CultureInfo.InvariantCulture) ?? "";

    internal void Write(Utf8JsonWriter json)
    {
        switch (content)
        {
            case int number:
                json.WriteNumberValue(number);
                break;
            case long number:
                json.WriteNumberValue(number);
                break;
            case double number:
                json.WriteNumberValue(number);
                break;
            case bool isTrue:
                json.WriteBooleanValue(isTrue);
                break;
            case Body body:
                body.Write(json);
                break;
            case JsonElement element:
                element.WriteTo(json);
                break;
            case double[] fractions:
                json.WriteStartArray();
                foreach (var number in fractions)
                    json.WriteRawValue(number.ToString("0.0###############", CultureInfo.InvariantCulture));
                json.WriteEndArray();
                break;
            case Array list:
                json.WriteStartArray();
                foreach (var item in list)
                    new Value(item).Write(json);
                json.WriteEndArray();
                break;
            default:
                json.WriteStringValue((string?)content);
                break;
        }
    }
}
