using System.Text;
using System.Text.Json;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Turns JSON text into values, for messages, tables and saved files. Bad text is logged and gives none.</summary>
public static partial class Jsontext
{
    public static object? ReadeData(string? text) =>
        text is null or "" or "\n" or "\r\n" or "\r" ? null : ReadeData(Encoding.UTF8.GetBytes(text));

    /// <summary>Reads text that stands in UTF-8.</summary>
    public static object? ReadeData(ReadOnlySpan<byte> text)
    {
        if (text.IsEmpty || text.SequenceEqual("\n"u8) || text.SequenceEqual("\r\n"u8) || text.SequenceEqual("\r"u8))
            return null;
        try
        {
            return Json.Read(text);
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            Log.Error("Parse Json Error:MSG:" + e.Message);
            return null;
        }
    }
}
