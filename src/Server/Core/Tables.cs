using System.Buffers.Binary;
using System.Globalization;
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Harbour.Server;

/// <summary>The game's tables, read from the content pack.</summary>
internal sealed class Tables(string path)
{
    private readonly Dictionary<(string, Type), object> read = [];
    private readonly Dictionary<string, IReadOnlyDictionary<long, double[]>> numbers = [];
    private readonly Dictionary<(string, string), string> texts = [];

    /// <summary>Fails when the file was cut short: what is missing would only be missed in the middle of the game.</summary>
    public void Check()
    {
        const int sizeOfPage = 16, pages = 28, header = 100, largestPage = 65536;
        if (!File.Exists(path))
            return;
        using var file = File.OpenRead(path);
        var start = new byte[header];
        if (file.ReadAtLeast(start, header, throwOnEndOfStream: false) < header)
            throw new DamagedFileException(path);
        var size = BinaryPrimitives.ReadUInt16BigEndian(start.AsSpan(sizeOfPage)) is var told && told == 1 ? largestPage : told;
        if (file.Length < (long)size * BinaryPrimitives.ReadUInt32BigEndian(start.AsSpan(pages)))
            throw new DamagedFileException(path);
    }

    /// <summary>
    /// All rows by their id. A row is a record whose parameters are called like the columns, in the writing of C#. A table or
    /// column that isn't there gives no rows or default values.
    /// </summary>
    public IReadOnlyDictionary<long, T> Rows<T>(string table) where T : class
    {
        if (read.TryGetValue((table, typeof(T)), out var known))
            return (IReadOnlyDictionary<long, T>)known;
        var rows = Read<T>(table);
        read.Add((table, typeof(T)), rows);
        return rows;
    }

    /// <summary>The row, or a refusal: the game named one that doesn't exist.</summary>
    public T Row<T>(string table, long id) where T : class =>
        Rows<T>(table).GetValueOrDefault(id) ?? throw new Refusal("not_found");

    /// <summary>Columns of numbers as a list for each row, in the order of the names.</summary>
    public IReadOnlyDictionary<long, double[]> Numbers(string table, string[] columns)
    {
        if (numbers.TryGetValue(table, out var known))
            return known;
        var rows = new Dictionary<long, double[]>();
        Read(table, (id, reader, places) =>
            rows.Add(id, [.. columns.Select(name =>
                places.TryGetValue(name, out var at) && !reader.IsDBNull(at) ? reader.GetDouble(at) : 0)]));
        numbers.Add(table, rows);
        return rows;
    }

    /// <summary>The words behind a key, in a language of the pack: "en", "zh" and so on. Unknown ones give "".</summary>
    public string Text(string key, string language)
    {
        if (!texts.TryGetValue((key, language), out var text))
            texts[(key, language)] = text = ReadText(key, language);
        return text;
    }

    private string ReadText(string key, string language)
    {
        if (!File.Exists(path))
            return "";
        using var file = Open();
        using var command = file.CreateCommand();
        command.CommandText = "SELECT * FROM texts WHERE key = $0";
        command.Parameters.AddWithValue("$0", key);
        using var reader = command.ExecuteReader();
        return reader.Read() && Columns(reader).TryGetValue(language, out var column) ? reader.GetValue(column).ToString()! : "";
    }

    private OrderedDictionary<long, T> Read<T>(string table) where T : class
    {
        var rows = new OrderedDictionary<long, T>();
        var make = typeof(T).GetConstructors()[0];
        Read(table, (id, reader, columns) =>
            rows.Add(id, (T)make.Invoke([.. make.GetParameters().Select(parameter =>
                columns.TryGetValue(parameter.Name!, out var at) ? Cell(reader.GetValue(at), parameter.ParameterType) : null)])));
        return rows;
    }

    private void Read(string table, Action<long, SqliteDataReader, Dictionary<string, int>> take)
    {
        try
        {
            if (File.Exists(path))
                ReadAll(table, take);
        }
        catch (SqliteException fault) when (Store.IsDamage(fault))
        {
            throw new DamagedFileException(path, fault);
        }
    }

    private void ReadAll(string table, Action<long, SqliteDataReader, Dictionary<string, int>> take)
    {
        using var file = Open();
        using var command = file.CreateCommand();
        command.CommandText = "SELECT name FROM pragma_table_info($0) WHERE pk = 1";
        command.Parameters.AddWithValue("$0", table);
        if (command.ExecuteScalar() is not string id)
            return;

        // Names can't be parameters; this one is that of a table that exists.
        command.CommandText = $"SELECT * FROM \"{table}\"";
        using var reader = command.ExecuteReader();
        var idColumn = reader.GetOrdinal(id);
        var columns = Columns(reader);
        while (reader.Read())
            take(reader.GetInt64(idColumn), reader, columns);
    }

    private SqliteConnection Open()
    {
        var file = new SqliteConnection(new SqliteConnectionStringBuilder
        {
            DataSource = path, Mode = SqliteOpenMode.ReadOnly, Pooling = false,
        }.ToString());
        file.Open();
        return file;
    }

    /// <summary>The columns' places by name; "magic_resist", "magicResist" and "MagicResist" are one.</summary>
    private static Dictionary<string, int> Columns(SqliteDataReader reader)
    {
        var columns = new Dictionary<string, int>(StringComparer.OrdinalIgnoreCase);
        for (var i = 0; i < reader.FieldCount; i++)
            columns.TryAdd(reader.GetName(i).Replace("_", ""), i);
        return columns;
    }

    /// <summary>Lists are texts in JSON.</summary>
    private static object? Cell(object cell, Type type) =>
        cell is DBNull ? null
        : type == typeof(string) ? Convert.ToString(cell, CultureInfo.InvariantCulture)
        : type.IsPrimitive ? Convert.ChangeType(cell, type, CultureInfo.InvariantCulture)
        : JsonSerializer.Deserialize((string)cell, type);
}

/// <summary>A file of the content pack can't be used.</summary>
public sealed class DamagedFileException(string path, Exception? cause = null)
    : IOException($"{path} is damaged. ./play makes it anew.", cause)
{
    public string File { get; } = path;
}
