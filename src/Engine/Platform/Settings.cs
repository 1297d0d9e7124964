using System.Globalization;

namespace Harbour.Engine;

/// <summary>
/// Small values that outlast the game: the player's choices. Kept in one file in the host's home, written with every change;
/// without a home they live in memory only. Nothing secret belongs here, but in <see cref="Credentials"/>.
/// </summary>
public static class Settings
{
    private static SavedTexts values = new(null);

    public static bool Has(string key) => values.Get(key) is not null;

    public static int Get(string key, int absent) =>
        int.TryParse(values.Get(key), CultureInfo.InvariantCulture, out var number) ? number : absent;

    public static float Get(string key, float absent) =>
        float.TryParse(values.Get(key), CultureInfo.InvariantCulture, out var number) ? number : absent;

    public static string Get(string key, string absent) => values.Get(key) ?? absent;

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, float value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, string value) => values.Set(key, value);

    public static void Delete(string key) => values.Delete(key);

    public static void DeleteAll() => values.DeleteAll();

    internal static void Open(string? home) => values = new SavedTexts(home is null ? null : Path.Combine(home, "settings.json"));
}
