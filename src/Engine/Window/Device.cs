using System.Globalization;
using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>What is known about the machine that the game runs on.</summary>
public static class Device
{
    /// <summary>Two letters of the language that the desktop is set to.</summary>
    public static string Language =>
        new[] { "LC_ALL", "LC_MESSAGES", "LANG" }.Select(Environment.GetEnvironmentVariable)
            .FirstOrDefault(l => l?.Length >= 2)?[..2] ?? "en";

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

    /// <summary>Memory that the game may use.</summary>
    public static long MemoryMegabytes => GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;

    /// <summary>The processor's speed; null where nothing tells of it.</summary>
    public static int? ProcessorMegahertz
    {
        get
        {
            const string Fastest = "/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq";
            try
            {
                if (File.Exists(Fastest))
                    return int.Parse(File.ReadAllText(Fastest), CultureInfo.InvariantCulture) / 1000;
                var now = File.Exists("/proc/cpuinfo")
                    ? File.ReadLines("/proc/cpuinfo").FirstOrDefault(static l =>
                        l.StartsWith("cpu MHz", StringComparison.Ordinal)) : null;
                return now is null ? null : (int)float.Parse(now[(now.IndexOf(':') + 1)..], CultureInfo.InvariantCulture);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or FormatException)
            {
                return null;
            }
        }
    }

    public static bool HasBattery => Battery is not null;

    /// <summary>0 to 1; 1 also where there is no battery, or nothing tells of it.</summary>
    public static float BatteryLevel
    {
        get
        {
            try
            {
                var battery = Battery;
                return battery is null ? 1 : int.Parse(File.ReadAllText(Path.Combine(battery, "capacity")),
                    CultureInfo.InvariantCulture) / 100f;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or FormatException)
            {
                return 1;
            }
        }
    }

    private static string? Battery
    {
        get
        {
            const string Supplies = "/sys/class/power_supply";
            return Directory.Exists(Supplies) ? Directory.GetDirectories(Supplies, "BAT*").FirstOrDefault() : null;
        }
    }
}
