using System.Text.Json;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Turns JSON text into values, for messages, tables and saved files. Bad text is logged and gives none.</summary>
public static partial class Jsontext
{
    public static object? ReadeData(string? text)
    {
        if (text is null or "" or "\n" or "\r\n" or "\r")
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
