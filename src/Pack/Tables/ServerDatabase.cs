/*
 * Builds an SQLite database in a temporary file and hands it back as bytes. The constructor opens
 * one transaction that holds all that both Add methods write, and Finish commits it, so add
 * everything before calling Finish, and call that once. Dispose deletes the file, whether or not
 * Finish was reached.
 */
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Harbour.Pack;

/// <summary>
/// The same rows for the local server: a table each, with typed columns; lists are JSON text. The table "texts" holds the
/// words behind all keys.
/// </summary>
internal sealed class ServerDatabase : IDisposable
{
    private readonly string file = Path.GetTempFileName();
    private readonly SqliteConnection database;

    public ServerDatabase()
    {
        // Without pooling, closing the connection really lets go of the file, which Finish then
        // reads and Dispose deletes.
        database = new SqliteConnection($"Data Source={file};Pooling=False");
        database.Open();
        // Both settings must come before BEGIN, as SQLite doesn't change them inside a
        // transaction. They give up recovery after a crash for speed, which costs nothing for a
        // file that is thrown away.
        Run("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF; BEGIN");
    }

    public void Add(Table table)
    {
        var columns = ColumnsOf(table);
        var types = columns.Select(column => $"{Quoted(column.Name)} {column.Type}{(column.Name == table.IdColumn ? " PRIMARY KEY" : "")}");
        Run($"CREATE TABLE {Quoted(table.Name)} ({string.Join(", ", types)})");
        // Values follow the order of ColumnsOf, because the INSERT names no columns. A missing
        // cell gets the column's default, or NULL if it has none; a cell that holds null stays
        // NULL.
        Insert(table.Name, columns.Count, table.Rows.Values.Select(row => columns.Select(column =>
            row.Cells.TryGetValue(column.Name, out var value) ? ValueOf(value) : column.Default is { } otherwise ? ValueOf(otherwise) : DBNull.Value)));
    }

    public void Add(IEnumerable<KeyValuePair<string, string[]>> texts, Traditional traditional)
    {
        string[] languages = [.. GameTexts.Languages, Traditional.Language];
        var chinese = Array.IndexOf(languages, "zh");
        Run($"CREATE TABLE texts (key TEXT PRIMARY KEY, {string.Join(", ", languages.Select(language => language + " TEXT"))}) WITHOUT ROWID");
        // The key, five languages and the traditional text made from the Chinese one give seven
        // values, matching 1 + languages.Length.
        Insert("texts", 1 + languages.Length, texts.Select(text => text.Value.Prepend(text.Key).Append(traditional.Find(text.Key, text.Value[chinese]))));
    }

    /// <summary>Ends the database and gives its file.</summary>
    public byte[] Finish()
    {
        Run("COMMIT");
        database.Close();
        return File.ReadAllBytes(file);
    }

    public void Dispose()
    {
        database.Dispose();
        File.Delete(file);
    }

    /// <summary>The id, the declared columns, and those for the server alone that only the rows know of.</summary>
    private static List<(string Name, string Type, JsonElement? Default)> ColumnsOf(Table table)
    {
        var declared = table.Declaration.Columns;
        var columns = new List<(string Name, string Type, JsonElement? Default)>();
        // Rows may begin with an id that the declaration leaves out; it then becomes the first
        // column.
        if (!declared.ContainsKey(table.IdColumn))
            columns.Add((table.IdColumn, "INTEGER", null));
        columns.AddRange(declared.Values.Select(column =>
            (column.Name, column.Name == table.IdColumn ? "INTEGER" : column.Kind.SqlType, column.MayBeMissing ? null : (JsonElement?)column.Kind.Default)));
        // One cell that is no number, even a null, makes the whole column TEXT.
        foreach (var cells in table.Rows.Values.SelectMany(row => row.Cells).Where(cell => !declared.ContainsKey(cell.Key) && cell.Key != table.IdColumn).GroupBy(cell => cell.Key))
            columns.Add((cells.Key, cells.All(cell => cell.Value.ValueKind == JsonValueKind.Number) ? "NUMERIC" : "TEXT", null));
        return columns;
    }

    /// <summary>
    /// Arrays, objects and booleans fall to the last case, so true is stored as the text "true".
    /// </summary>
    private static object ValueOf(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Null => DBNull.Value,
        JsonValueKind.String => value.GetString()!,
        JsonValueKind.Number => value.TryGetInt64(out var whole) ? whole : value.GetDouble(),
        _ => value.GetRawText(),
    };

    /// <summary>
    /// Quotes let a name that is an SQL keyword, such as order, serve as a table or column.
    /// </summary>
    private static string Quoted(string name) => $"\"{name}\"";

    /// <summary>
    /// One command serves all rows and its parameters keep their values between them, so each row
    /// must give exactly width values; a shorter one would repeat the end of the row before.
    /// </summary>
    private void Insert(string table, int width, IEnumerable<IEnumerable<object>> rows)
    {
        using var insert = database.CreateCommand();
        for (var place = 0; place < width; place++)
            insert.Parameters.Add(new SqliteParameter($"${place}", null));
        insert.CommandText = $"INSERT INTO {Quoted(table)} VALUES ({string.Join(", ", Enumerable.Range(0, width).Select(place => $"${place}"))})";
        foreach (var row in rows)
        {
            foreach (var (place, value) in row.Index())
                insert.Parameters[place].Value = value;
            insert.ExecuteNonQuery();
        }
    }

    private void Run(string sql)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }
}
