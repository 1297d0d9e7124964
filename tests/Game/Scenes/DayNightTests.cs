/*
 * Checks that DayNightCycler switches on the one object that fits the time of day and that its
 * light reaches the scenery. The host's start time sets the hour.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class DayNightTests
{
    [Theory]
    [InlineData("00:00", 0)]
    [InlineData("05:30", 1)]
    [InlineData("22:10", 2)]
    [InlineData("03:59", 0)]
    public void Each_hour_has_its_light(string time, int shown)
    {
        Statics.Cover(typeof(Game).Assembly);
        // Parse turns the instant into local time, so it is converted back to UTC and doesn't
        // depend on the machine's zone.
        using var host = new Host(new HostOptions { Start = DateTime.Parse($"2026-01-05T{time}:00Z", System.Globalization.CultureInfo.InvariantCulture).ToUniversalTime() });
        var cycler = new SceneObject("Light").AddComponent<DayNightCycler>();
        var times = Enumerable.Range(0, 3).Select(i => new SceneObject($"{i}", cycler.Object) { Active = false }).ToArray();
        // The lights are 1, 2 and 3, so the sun's X tells whose settings are in force.
        foreach (var (i, one) in times.Index())
            one.AddComponent<SceneRenderSettings>().SunLight = new Vector3(i + 1);
        cycler.TimeCycles = [.. times, times[0]]; // the morning looks like the day

        host.Run(0.1f);
        Assert.Equal([shown == 0, shown == 1, shown == 2], times.Select(static one => one.Active));
        Assert.Equal(shown + 1, Scenery.Current.Light.Sun.X);
    }
}
