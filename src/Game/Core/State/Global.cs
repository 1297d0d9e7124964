using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How much the device can show.</summary>
public enum MobileLevel { Low, Common, High }

/// <summary>What outlives panels and scenes.</summary>
[PerAccount]
public static partial class Global
{
    /// <summary>Every request is written into the player's record file.</summary>
    public static bool IsRecord;

    /// <summary>The screen has a notch of that width.</summary>
    public static bool isLiuHai;
    public static float liuHaiWith;

    /// <summary>The fight that teaches a newcomer is running.</summary>
    public static bool isFightGuide;

    /// <summary>The first night is over: who chooses again needn't fight it twice.</summary>
    public static bool isNightOver;
    [OutlivesAccount] public static MobileLevel mobileLevel;

    /// <summary>Seconds online that aren't in today's saved time yet.</summary>
    public static long onlineTimer;

    /// <summary>Seconds between two saves of today's time online.</summary>
    public static float onlineRecordRefreshTime = 30;

    /// <summary>Sums above this are shown in tens of thousands.</summary>
    public static long moneyCount = 9999999;
    public static Colour carnivalChangeLabelColor = new(0.42352942f, 0.19607843f, 0.15294118f);
    public static Colour carnivalChangeLabelNomalColor = new(0.9372549f, 0.654902f, 0.61960787f);

    /// <summary>Where the game saves; empty when it saves nothing.</summary>
    public static string pathDir => Host.Current?.Options.Home is { } home ? home + "/" : "";
}
