using System.Globalization;
using System.Text.Json;

namespace Harbour.Engine;

/// <summary>
/// Small values that outlast the game: the player's choices. Kept in one file in the host's home, written with every change;
/// without a home they live in memory only. Nothing secret belongs here.
/// </summary>
public static class Settings
{
    private const string FileName = "settings.json";

    private static Dictionary<string, string> values = [];
    private static string? file;

    public static bool Has(string key) => values.ContainsKey(key);

    public static int Get(string key, int absent) =>
        int.TryParse(values.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var number) ? number : absent;

    public static float Get(string key, float absent) =>
        float.TryParse(values.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var number) ? number : absent;

    public static string Get(string key, string absent) => values.GetValueOrDefault(key, absent);

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, float value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, string value)
    {
        if (values.GetValueOrDefault(key) == value)
            return;
        values[key] = value;
        Save();
    }

    public static void Delete(string key)
    {
        if (values.Remove(key))
            Save();
    }

    public static void DeleteAll()
    {
        values.Clear();
        Save();
    }

    /// <summary>Reads what an earlier game left in this home.</summary>
    internal static void Open(string? home)
    {
        values = [];
        file = home is null ? null : Path.Combine(home, FileName);
        if (!File.Exists(file))
            return;
        try
        {
            values = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(file)) ?? [];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warning($"The settings can't be read and start anew: {exception.Message}");
        }
    }

    /// <summary>The old file is replaced whole, so that a crash never leaves half of one.</summary>
    private static void Save()
    {
        if (file is null)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file + ".new", JsonSerializer.SerializeToUtf8Bytes(values));
            File.Move(file + ".new", file, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The settings can't be saved: {exception.Message}");
        }
    }
}
