using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>What is known about the machine that the game runs on.</summary>
public static class Device
{
    /// <summary>Two letters of the language that the desktop is set to.</summary>
    public static string Language =>
        new[] { "LC_ALL", "LC_MESSAGES", "LANG" }.Select(Environment.GetEnvironmentVariable).FirstOrDefault(l => l?.Length >= 2)?[..2] ?? "en";

    /// <summary>Names this installation; drawn once, and the same in every later run.</summary>
    public static string Id
    {
        get
        {
            if (!Settings.Has("deviceId"))
                Settings.Set("deviceId", Guid.NewGuid().ToString("N"));
            return Settings.Get("deviceId", "");
        }
    }

    /// <summary>What kind of machine it is.</summary>
    public static string Model => RuntimeInformation.OSDescription;

    /// <summary>What is left in the battery, from 0 to 1; a machine without one never runs out.</summary>
    public static float Battery
    {
        get
        {
            const string Supplies = "/sys/class/power_supply";
            if (!Directory.Exists(Supplies))
                return 1;
            foreach (var supply in Directory.GetDirectories(Supplies, "BAT*"))
            {
                var file = Path.Combine(supply, "capacity");
                if (File.Exists(file) && int.TryParse(File.ReadAllText(file), out var percent))
                    return percent / 100f;
            }

            return 1;
        }
    }
}
