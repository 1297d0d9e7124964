using System.Globalization;
using System.Numerics;
using System.Text.Json;

namespace Harbour.Server;

/// <summary>What the game sent. Whatever is missing or has another form reads as the default.</summary>
internal sealed class Asked
{
    private readonly JsonElement values;

    /// <param name="text">An object in JSON; a 0 may follow it.</param>
    public Asked(ReadOnlySpan<byte> text)
    {
        try
        {
            var reader = new Utf8JsonReader(text.TrimEnd((byte)0));
            values = JsonElement.ParseValue(ref reader);
        }
        catch (JsonException)
        {
            // Nothing can be read from it, and the answer will say what is missing.
        }
    }

    private Asked(JsonElement values) => this.values = values;

    /// <summary>An object within this one.</summary>
    public Asked Part(string key) => new(Find(key) ?? default);

    /// <summary>A list of objects.</summary>
    public IEnumerable<Asked> Parts(string key) => Items(Find(key)).Select(static part => new Asked(part));

    public int Int(string key, int otherwise = 0) => Number(key, otherwise);

    public long Long(string key, long otherwise = 0) => Number(key, otherwise);

    public double Fraction(string key, double otherwise = 0) => Number(key, otherwise);

    public bool Flag(string key) => Find(key) is { ValueKind: JsonValueKind.True };

    public string Text(string key)
    {
        try
        {
            return Find(key) is { } value ? value.ToString() : "";
        }
        catch (InvalidOperationException)
        {
            // Half a character is no text.
            return "";
        }
    }

    /// <summary>The members of an object whose names are numbers: places of a line-up, ids of skills.</summary>
    public IEnumerable<(long Key, long Value)> Pairs(string key)
    {
        if (Find(key) is not { ValueKind: JsonValueKind.Object } map)
            yield break;
        foreach (var member in map.EnumerateObject())
        {
            if (long.TryParse(member.Name, CultureInfo.InvariantCulture, out var name)
                && long.TryParse(member.Value.ToString(), CultureInfo.InvariantCulture, out var value))
                yield return (name, value);
        }
    }

    /// <summary>
    /// A list of lists of whole numbers, such as things and their counts. Whatever is no such number reads as 0.
    /// </summary>
    public long[][] Rows(string key) =>
        [.. Items(Find(key)).Select(static row => Items(row).Select(Whole).ToArray())];

    /// <summary>A list of whole numbers. Whatever is no such number reads as 0.</summary>
    public long[] Numbers(string key) => [.. Items(Find(key)).Select(Whole)];

    private static IEnumerable<JsonElement> Items(JsonElement? list) =>
        list is { ValueKind: JsonValueKind.Array } items ? items.EnumerateArray() : [];

    private static long Whole(JsonElement cell) =>
        cell.ValueKind == JsonValueKind.Number && cell.TryGetInt64(out var number) ? number : 0;

    private T Number<T>(string key, T otherwise) where T : INumber<T> =>
        T.TryParse(Text(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : otherwise;

    private JsonElement? Find(string key) =>
        values.ValueKind == JsonValueKind.Object && values.TryGetProperty(key, out var value) ? value : null;
}
