using System.Text.Json;

namespace Harbour.Pack;

/// <summary>
/// Holds the rows against what was declared: cells of the right kind, numbers that lead somewhere, texts that exist. Texts
/// that stand in place are filed under a key, which takes their place.
/// </summary>
internal sealed class TableChecks(TableList list, IReadOnlyDictionary<string, Table> tables, GameTexts texts, PackBench bench)
{
    private readonly Dictionary<string, HashSet<long>> ids = [];

    private readonly Translations translations = new(bench, "tables");

    private readonly NamedThings things = new(bench);

    /// <summary>Texts that stood in rows, by their new keys.</summary>
    public List<(string Key, string[] Words)> RowTexts { get; } = [];

    public void Check(Table table)
    {
        foreach (var row in table.Rows.Values)
        {
            foreach (var (place, (name, value)) in row.Cells.Index().ToArray())
            {
                if (table.Declaration.Columns.TryGetValue(name, out var column))
                    Check(table, row, column, value);
                else if (place > 0 && !name.StartsWith(TableColumn.ServerMark, StringComparison.Ordinal))
                    Complain(row, $"{table.Name} has no column \"{name}\"");
            }
        }

        if (table.Declaration.Rules.Contains(TableDeclaration.Dense) && Enumerable.Range(1, table.Rows.Count).FirstOrDefault(id => !table.Rows.ContainsKey(id)) is > 0 and var gap)
            bench.Mistake(TableList.Columns, table.Declaration.Line, $"The ids of {table.Name} go from 1 without a gap, but there is no {gap}");
    }

    /// <summary>The rows and texts that the game's code asks for by number.</summary>
    public void CheckCalled(string called)
    {
        foreach (var (names, line, body) in TableList.Entries(called))
        {
            foreach (var number in TableList.Numbers(body))
            {
                if (names[0] == "texts" ? !texts.Has(number) : !IdsOf(names[0]).Contains(long.Parse(number)))
                    bench.Mistake(TableList.Called, line, $"The game asks for {number} of {names[0]}, which isn't there");
            }
        }
    }

    /// <summary>The author's list of things still to be made, once all tables were checked.</summary>
    public void CheckAwaited() => things.CheckAwaited();

    private void Check(Table table, TableRow row, TableColumn column, JsonElement value)
    {
        if (!column.Kind.Fits(value))
            Complain(row, $"{column.Name} is no {column.Kind.Name}: {value.GetRawText()}");
        else if (column.Kind.IsText)
            row.Cells[column.Name] = Filed(row, $"{table.Name}.{row.Id}.{column.Name}", value);
        else if (column.NamesThings)
        {
            foreach (var thing in TextsIn(value).Select(name => things.Missing(column, name)).OfType<string>())
                Complain(row, $"{column.Name} names \"{thing}\", which isn't there");
        }
        else if (column.LeadsTo.Length > 0)
        {
            foreach (var number in column.Kind.NumbersIn(value).Where(number => number != 0 && !IdsOf(column.LeadsTo).Contains(number)))
                Complain(row, $"{column.Name} leads to {number} of {column.LeadsTo}, which isn't there");
        }
    }

    /// <summary>The names in a cell. "0" and "null" stand for none.</summary>
    private static IEnumerable<string> TextsIn(JsonElement value) => value.ValueKind == JsonValueKind.Array
        ? value.EnumerateArray().SelectMany(TextsIn)
        : value.GetString() is { } name && name is not ("" or "0" or "null") ? [name] : [];

    /// <summary>The cell with keys for texts in place.</summary>
    private JsonElement Filed(TableRow row, string key, JsonElement value)
    {
        switch (value.ValueKind)
        {
            case JsonValueKind.Array:
                return JsonSerializer.SerializeToElement(value.EnumerateArray().Select((part, place) => Filed(row, $"{key}.{place + 1}", part)));
            case JsonValueKind.Object:
                RowTexts.Add((key, WordsOf(row, value)));
                return JsonSerializer.SerializeToElement(key);
            default:
                var named = value.ToString();
                if (named is not ("" or "0" or "#") && !texts.Has(named))
                    Complain(row, $"There is no text {named}");
                return value;
        }
    }

    /// <summary>English and Chinese always stand there. Other languages may; else they have the common translation, or English.</summary>
    private string[] WordsOf(TableRow row, JsonElement value)
    {
        var words = value.EnumerateObject().ToDictionary(word => word.Name, word => word.Value.GetString());
        if (words.Keys.Except(GameTexts.Languages).FirstOrDefault() is { } strange)
            Complain(row, $"There is no language {strange}");
        if (!words.ContainsKey("en") || !words.ContainsKey("zh"))
            Complain(row, $"A text stands in English and Chinese: {value.GetRawText()}");
        var english = words.GetValueOrDefault("en") ?? "";
        return [.. GameTexts.Languages.Select(language => words.GetValueOrDefault(language) ?? translations.Find(english, language) ?? english)];
    }

    private HashSet<long> IdsOf(string name)
    {
        if (!ids.TryGetValue(name, out var known))
            ids.Add(name, known = [.. list.Behind(name).SelectMany(table => tables.TryGetValue(table, out var rows) ? rows.Rows.Keys.ToArray() : [])]);
        return known;
    }

    private void Complain(TableRow row, string message) => bench.Mistake(row.File, row.Line, message);
}
