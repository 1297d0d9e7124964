/*
 * Describes what a table column may hold. AllKinds builds each kind from a name, a default and a
 * test put together from small checks, and All finds it by that name; the constructor is private,
 * so new kinds are added there. Fits checks a cell, NumbersIn gathers its references and Write
 * spells it out as JSON. These and IsText also compare Name with fixed words, so renaming a kind
 * or adding a similar one means looking through them too.
 */
using System.Text.Json;

namespace Harbour.Pack;

/// <summary>What may stand in a column, and how the game's readers want it spelled.</summary>
internal sealed class CellKind
{
    /// <summary>Every kind by the name that authors use.</summary>
    public static readonly Dictionary<string, CellKind> All = AllKinds().ToDictionary(kind => kind.Name);

    private readonly Func<JsonElement, bool> fits;

    private CellKind(string name, string absent, Func<JsonElement, bool> fits, string sqlType = "TEXT")
    {
        (Name, this.fits, SqlType) = (name, fits, sqlType);
        // The default is given as JSON, so an empty text needs its own quotation marks.
        Default = JsonElement.Parse(absent);
    }

    public string Name { get; }

    /// <summary>What a row holds that doesn't say.</summary>
    public JsonElement Default { get; }

    /// <summary>Lists are kept as JSON text.</summary>
    public string SqlType { get; }

    /// <summary>A text that stands in place, or a key.</summary>
    public bool IsText => Name is "words" or "shown" or "key" or "keys";

    /// <summary>
    /// Null is decided here and doesn't reach the kind's test; only "ints+" refuses it.
    /// </summary>
    public bool Fits(JsonElement value) => value.ValueKind == JsonValueKind.Null ? Name != "ints+" : fits(value);

    /// <summary>The numbers in a cell that lead to another table.</summary>
    public IEnumerable<long> NumbersIn(JsonElement value)
    {
        if (value.ValueKind == JsonValueKind.String)
            return long.TryParse(value.GetString(), out var number) ? [number] : [];
        // GetInt64 throws on a fraction, so a cell must hold whole numbers to be asked for
        // references.
        if (value.ValueKind != JsonValueKind.Array)
            return value.ValueKind == JsonValueKind.Number ? [value.GetInt64()] : [];
        // In a "pair" only the first number leads elsewhere, in a "crowd" every second one from
        // the start: [7, 2, 9, 3] gives 7 and 9. Otherwise an inner list counts by its first
        // number, so it must not be empty: [[7, 1], [9, 4]] gives 7 and 9.
        return Name switch
        {
            "pair" => value.EnumerateArray().Take(1).Select(part => part.GetInt64()),
            "crowd" => value.EnumerateArray().Where((_, place) => place % 2 == 0).Select(part => part.GetInt64()),
            _ => value.EnumerateArray().Select(part => (part.ValueKind == JsonValueKind.Array ? part[0] : part).GetInt64()),
        };
    }

    /// <summary>Writes a cell as the game's readers take it: some want a point in each number of a list.</summary>
    public void Write(Utf8JsonWriter json, JsonElement value)
    {
        if (value.ValueKind != JsonValueKind.Array || Name is not ("fractions" or "points" or "shape"))
        {
            value.WriteTo(json);
            return;
        }

        json.WriteStartArray();
        foreach (var (place, part) in value.EnumerateArray().Index())
        {
            if (part.ValueKind != JsonValueKind.Number)
                Write(json, part);
            else if (IsWhole(part, long.MinValue, long.MaxValue) && (Name != "shape" || place > 0))
                json.WriteRawValue(part.GetRawText() + ".0");
            else
                part.WriteTo(json);
        }

        json.WriteEndArray();
    }

    private static IEnumerable<CellKind> AllKinds()
    {
        static bool Int(JsonElement value) => IsWhole(value, int.MinValue, int.MaxValue);
        static bool Long(JsonElement value) => IsWhole(value, long.MinValue, long.MaxValue);
        static bool Number(JsonElement value) => value.ValueKind == JsonValueKind.Number;
        static bool Text(JsonElement value) => value.ValueKind == JsonValueKind.String;
        static bool List(JsonElement value) => value.ValueKind == JsonValueKind.Array;
        static bool Place(JsonElement value) => List(value) && value.GetArrayLength() == 3 && value.EnumerateArray().All(Number);
        static bool Any(JsonElement value) => true;

        yield return new("byte", "0", value => IsWhole(value, byte.MinValue, byte.MaxValue), "INTEGER");
        yield return new("short", "0", value => IsWhole(value, short.MinValue, short.MaxValue), "INTEGER");
        yield return new("int", "0", Int, "INTEGER");
        yield return new("uint", "0", value => IsWhole(value, uint.MinValue, uint.MaxValue), "INTEGER");
        yield return new("long", "0", Long, "INTEGER");
        yield return new("number", "0", Number, "REAL");
        yield return new("text", "\"\"", Text);
        yield return new("words", "\"\"", Any);
        yield return new("shown", "\"\"", Any);
        yield return new("key", "\"\"", Any);
        yield return new("keys", "[]", List);
        yield return new("any", "[]", Any);
        yield return new("ints", "[]", Each(Long));
        // Each comes first because GetArrayLength throws on anything but an array.
        yield return new("ints+", "[0]", value => Each(Long)(value) && value.GetArrayLength() > 0);
        yield return new("numbers", "[]", Each(Number));
        yield return new("fractions", "[]", Each(Number));
        yield return new("texts", "[]", Each(Text));
        yield return new("lists", "[]", Each(List));
        // A row must be complete, so the empty default doesn't pass this kind's own test; "place",
        // "shape" and "crowd" are alike in this.
        yield return new("pair", "[]", Row(Int, Int));
        yield return new("pairs", "[]", Each(Row(Int, Int)));
        yield return new("triples", "[]", Each(Row(Int, Int, Int)));
        yield return new("place", "[]", Place);
        yield return new("places", "[]", Each(Place));
        yield return new("points", "[]", Each(Place));
        yield return new("shape", "[]", value => Each(Number)(value) && value.GetArrayLength() > 1 && Int(value[0]));
        yield return new("groups", "[]", Each(Row(Int, Number, Int, Text)));
        // Numbers come in twos: [7, 2, 9, 3] fits, while an empty list or three numbers don't.
        yield return new("crowd", "[]", value => Each(Int)(value) && value.GetArrayLength() is > 0 and var count && count % 2 == 0);
    }

    /// <summary>
    /// An empty list passes, as there is nothing in it to fail the test.
    /// </summary>
    private static Func<JsonElement, bool> Each(Func<JsonElement, bool> test) =>
        value => value.ValueKind == JsonValueKind.Array && value.EnumerateArray().All(test);

    /// <summary>
    /// The lengths are compared first because Zip stops at the shorter side: without that, [1, 2,
    /// 3] would pass as a row of two.
    /// </summary>
    private static Func<JsonElement, bool> Row(params Func<JsonElement, bool>[] tests) =>
        value => value.ValueKind == JsonValueKind.Array && value.GetArrayLength() == tests.Length
            && value.EnumerateArray().Zip(tests, (part, test) => test(part)).All(fits => fits);

    /// <summary>
    /// Both bounds are included. The kind is checked first because TryGetInt64 throws on a value
    /// that isn't a number; for a fraction it returns false.
    /// </summary>
    private static bool IsWhole(JsonElement value, long least, long most) =>
        value.ValueKind == JsonValueKind.Number && value.TryGetInt64(out var number) && number >= least && number <= most;
}
