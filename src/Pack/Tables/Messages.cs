/*
 * Turns a table into protobuf bytes by walking the fields that a .proto text declares for it. The
 * constructor reads the messages out of that text with two patterns, and Write(Table) then puts
 * the table's name and its rows into one stream. Each row is built in a stream of its own first,
 * since its length has to stand before its bytes. Ask Has before writing: a table without a
 * message makes Write fail at its lookup.
 */
using System.Buffers.Binary;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Harbour.Pack;

/// <summary>Writes tables in the protobuf encoding that the game's messages have, after their declaration.</summary>
internal sealed partial class Messages
{
    public const string File = "tables/messages.proto";

    private readonly Dictionary<string, Field[]> messages;

    /// <summary>
    /// Fields keep the order of the declaration, which is also the order of their bytes in a row.
    /// Two messages of one name make ToDictionary throw.
    /// </summary>
    public Messages(string text) =>
        messages = MessageText().Matches(text).ToDictionary(message => message.Groups[1].Value, message => FieldText()
            .Matches(message.Groups[2].Value).Select(f => new Field(f.Groups[1].Value, f.Groups[2].Value, f.Groups[3].Value, int.Parse(f.Groups[4].Value)))
            .ToArray());

    /// <summary>
    /// These values are the low three bits of a key, so they are part of the format and can't be
    /// renumbered.
    /// </summary>
    private enum Wire { Number = 0, Bytes = 2, Float = 5 }

    /// <summary>The game reads this table as protobuf.</summary>
    public bool Has(string table) => messages.ContainsKey(table);

    /// <summary>A whole table: its name, then its rows. A cell that the message has no place for is a mistake.</summary>
    public byte[] Write(Table table)
    {
        var fields = messages[table.Name];
        var names = fields.Select(field => field.Name).ToHashSet();
        // Once this has passed, the lookup of a default by field name below can't fail.
        if (names.FirstOrDefault(name => !table.Declaration.Columns.ContainsKey(name)) is { } undeclared)
            throw new SourceException(TableList.Columns, table.Declaration.Line, $"{table.Name} needs the column {undeclared}, which {File} has");

        var whole = new MemoryStream();
        WriteText(whole, 1, table.Name);
        foreach (var row in table.Rows.Values)
        {
            // Cells for the server may stay in the row: the loop below follows the fields, so it
            // passes them over.
            if (row.Cells.Keys.FirstOrDefault(name => !names.Contains(name) && !name.StartsWith(TableColumn.ServerMark, StringComparison.Ordinal)) is { } lost)
                throw new SourceException(row.File, row.Line, $"The message of {table.Name} has no {lost}");
            var bytes = new MemoryStream();
            foreach (var field in fields)
                Write(bytes, field, row.Cells.TryGetValue(field.Name, out var value) ? value : table.Declaration.Columns[field.Name].Kind.Default);
            WriteBytes(whole, 2, bytes);
        }

        return whole.ToArray();
    }

    private void Write(MemoryStream stream, Field field, JsonElement value)
    {
        if (field.Rule == "repeated")
        {
            // Each part gets a key of its own, the unpacked form. Anything but an array writes
            // nothing.
            foreach (var part in value.ValueKind == JsonValueKind.Array ? value.EnumerateArray() : default)
                WriteOne(stream, field, part);
        }
        else if (field.Rule == "required" || messages.ContainsKey(field.Type) || !IsDefault(value))
            WriteOne(stream, field, value);
    }

    private void WriteOne(MemoryStream stream, Field field, JsonElement value)
    {
        switch (field.Type)
        {
            case "string":
                WriteText(stream, field.Number, value.ToString());
                break;
            case "float":
                WriteKey(stream, field.Number, Wire.Float);
                Span<byte> number = stackalloc byte[4];
                BinaryPrimitives.WriteSingleLittleEndian(number, value.GetSingle());
                stream.Write(number);
                break;
            case "int32" or "int64":
                WriteKey(stream, field.Number, Wire.Number);
                // A negative number turns into its 64-bit two's complement, so -1 takes ten bytes.
                WriteNumber(stream, (ulong)long.Parse(value.ToString()));
                break;
            default:
                // Lists that may be absent come as a message that holds nothing but them.
                var inner = new MemoryStream();
                // The whole value goes to the inner message's one field; Single throws if there
                // are more. So [[1,2],[3]] in a repeated field becomes two inner messages, and
                // null in an optional one a message of length 0.
                Write(inner, messages[field.Type].Single(), value);
                WriteBytes(stream, field.Number, inner);
                break;
        }
    }

    /// <summary>What a new message holds anyway isn't written.</summary>
    private static bool IsDefault(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.Null => true,
        JsonValueKind.String => value.ValueEquals(""),
        JsonValueKind.Number => value.GetDouble() == 0,
        _ => false,
    };

    private static void WriteText(MemoryStream stream, int number, string text) => WriteBytes(stream, number, new MemoryStream(Encoding.UTF8.GetBytes(text)));

    private static void WriteBytes(MemoryStream stream, int number, MemoryStream bytes)
    {
        WriteKey(stream, number, Wire.Bytes);
        WriteNumber(stream, (ulong)bytes.Length);
        bytes.WriteTo(stream);
    }

    /// <summary>
    /// Field 2 with bytes gives 2 &lt;&lt; 3 | 2 = 18.
    /// </summary>
    private static void WriteKey(MemoryStream stream, int number, Wire wire) => WriteNumber(stream, (ulong)(number << 3 | (int)wire));

    private static void WriteNumber(MemoryStream stream, ulong number)
    {
        // Seven bits go in each byte, the lowest first, and the high bit says that more follow:
        // 300 becomes 172, 2. Zero still takes one byte.
        for (; number > 127; number >>= 7)
            stream.WriteByte((byte)(number | 128));
        stream.WriteByte((byte)number);
    }

    private sealed record Field(string Rule, string Type, string Name, int Number);

    /// <summary>
    /// The body ends at the first closing brace, so a message can't be declared inside another.
    /// </summary>
    [GeneratedRegex(@"message (\w+) \{(.*?)\}", RegexOptions.Singleline)]
    private static partial Regex MessageText();

    [GeneratedRegex(@"(required|optional|repeated) (\w+) (\w+) = (\d+);")]
    private static partial Regex FieldText();
}
