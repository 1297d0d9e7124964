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

    private Label? shown;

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
        if (shown != null)
            shown.Object.Active = DataDefine.isShowPing;
        if (!DataDefine.isShowPing)
            return;
        if (shown == null)
            shown = MakeLabel();
        if (shown == null)
            return;
        var milliseconds = GetPingTime();
        shown.Text = "ping:" + milliseconds.ToString(CultureInfo.InvariantCulture) + "ms";
        shown.Colour = ColourOf(milliseconds);
    }

    /// <summary>In the upper left corner, above all panels.</summary>
    private static Label? MakeLabel()
    {
        if (Game.UiRoot is not { } root)
            return null;
        var corner = new SceneObject("Ping", root) { LocalPosition = new(-630, 310, 0) };
        corner.AddComponent<Panel>().Depth = 5000;
        var label = corner.AddComponent<Label>();
        (label.FontSize, label.Pivot) = (40, Pivot.TopLeft);
        return label;
    }
}
