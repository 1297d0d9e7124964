using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Knows how long a word takes to the game server and back, from the game's own pings, and shows it to developers who switched
/// that on.
/// </summary>
public sealed class PingUtil : Component
{
    private const int Slow = 100;
    private const int VerySlow = 200;

    private static float sentAt = -1;
    private static float seconds;

    private readonly ScreenText shown = new("Ping", 10, 50, 40);

    /// <summary>Milliseconds of the last ping that was answered; while one is late, at least its age.</summary>
    public static int GetPingTime()
    {
        var late = sentAt < 0 ? 0 : Time.RealSeconds - sentAt;
        return (int)MathF.Round(MathF.Max(seconds, late) * 1000);
    }

    internal static void OnSent()
    {
        if (sentAt < 0)
            sentAt = Time.RealSeconds;
    }

    internal static void OnAnswered()
    {
        if (sentAt >= 0)
            seconds = Time.RealSeconds - sentAt;
        sentAt = -1;
    }

    internal static Colour ColourOf(int pingValue) => pingValue switch
    {
        < Slow => new Colour(0, 1, 0),
        < VerySlow => new Colour(1, 1, 0),
        _ => new Colour(1, 0, 0),
    };

    protected override void OnFrame()
    {
        var milliseconds = GetPingTime();
        var text = DataDefine.isShowPing ? "ping:" + milliseconds.ToString(CultureInfo.InvariantCulture) + "ms" : "";
        shown.Show(text, ColourOf(milliseconds));
    }
}
