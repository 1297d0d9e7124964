using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The server's clock: the device's own may be wrong, so each login and ping brings the difference.</summary>
public static class Auxiliary
{
    /// <summary>Seconds that the server is ahead.</summary>
    private static double mDeltaTime;

    private static double DeviceTime => (Time.UtcNow - DateTime.UnixEpoch).TotalSeconds;

    /// <summary>Whole seconds since 1970, on the server's clock.</summary>
    public static uint GetNowTime() => (uint)(DeviceTime + mDeltaTime);

    public static void SetServerTime(double serverTime) => mDeltaTime = serverTime - DeviceTime;

    /// <summary>The seconds that a clock shows for a duration.</summary>
    public static int ShiftTimeSecond(int seconds) => seconds % 60;
}
