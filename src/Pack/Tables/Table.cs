using System.Text.Json;

namespace Harbour.Pack;

/// <summary>A row as its author wrote it, with the place where it stands. Texts in place have become keys.</summary>
internal sealed record TableRow(string File, int Line, long Id, OrderedDictionary<string, JsonElement> Cells);

/// <summary>All rows of a table, from all its files.</summary>
internal sealed class Table(TableDeclaration declaration)
{
    public TableDeclaration Declaration { get; } = declaration;

    public string Name => Declaration.Name;

    public OrderedDictionary<long, TableRow> Rows { get; } = [];

    /// <summary>The column that holds the id: the first of each row.</summary>
    public string IdColumn => Rows.Count > 0 ? Rows.GetAt(0).Value.Cells.GetAt(0).Key : "id";

    /// <summary>Reads one line a row, and names every line that is none.</summary>
    public void Read(string file, PackBench bench)
    {
        foreach (var (index, line) in bench.Text(file).Split('\n').Index())
        {
            if (line.Length == 0)
                continue;
            try
            {
                var cells = new OrderedDictionary<string, JsonElement>();
                foreach (var cell in JsonElement.Parse(line, new JsonDocumentOptions { AllowDuplicateProperties = false }).EnumerateObject())
                    cells.Add(cell.Name, cell.Value);
                Add(new TableRow(file, index + 1, cells.GetAt(0).Value.GetInt64(), cells), bench);
            }
            catch (Exception exception) when (exception is JsonException or InvalidOperationException or FormatException or ArgumentOutOfRangeException)
            {
                bench.Mistake(file, index + 1, $"This is no row that begins with its id: {exception.Message}");
            }
        }
    }

    /// <summary>The table as the game reads it: an object of rows by id.</summary>
    public byte[] ToJson()
    {
        using var memory = new MemoryStream();
        using (var json = new Utf8JsonWriter(memory, new JsonWriterOptions { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            json.WriteStartObject();
            foreach (var (id, row) in Rows)
            {
                json.WriteStartObject(id.ToString());
                foreach (var column in Declaration.Columns.Values)
                {
                    var isThere = row.Cells.TryGetValue(column.Name, out var value);
                    if (!isThere && column.MayBeMissing)
                        continue;
                    json.WritePropertyName(column.Name);
                    column.Kind.Write(json, isThere ? value : column.Kind.Default);
                }

                json.WriteEndObject();
            }

            json.WriteEndObject();
        }

        return memory.ToArray();
    }

    private void Add(TableRow row, PackBench bench)
    {
        if (Rows.TryGetValue(row.Id, out var other))
            bench.Mistake(row.File, row.Line, $"{Name} has a row {row.Id} already, at {other.File}:{other.Line}");
        else if (Rows.Count > 0 && row.Cells.GetAt(0).Key != IdColumn)
            bench.Mistake(row.File, row.Line, $"A row of {Name} begins with \"{IdColumn}\"");
        else
            Rows.Add(row.Id, row);
    }
}
