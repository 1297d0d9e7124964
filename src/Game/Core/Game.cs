using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the game, or a panel, is doing.</summary>
public enum EnumObjectState { None, Initial, Loading, Ready, Disabled, Closing, ReLoad, Waiting }

/// <summary>
/// The main behaviour. There is one, from the first login scene to the end: it starts what the whole game uses, moves the
/// connection and the timers on once a frame, and leads back to the login.
/// </summary>
public partial class Game : Component
{
    private const float PingSeconds = 10;
    private const float MinuteSeconds = 61;

    private float currtime;
    private float recordTimer;

    /// <summary>Seconds until today's time online is saved.</summary>
    private float countDown = 3;

    /// <summary>Where the game stands with its connection: <see cref="EnumObjectState.Waiting"/> wants it back.</summary>
    public EnumObjectState State { get; set; } = EnumObjectState.Initial;

    protected override void OnFrame()
    {
        ClientNetMgr.GetSingle().Update();
        ReloadGame.Instance.Update();
        if (IsOver(ref currtime, PingSeconds) && ClientSendDataMgr.GetSingle().GetWalkSend() is { ping: true } walk)
            walk.Ping();
        if (IsOver(ref recordTimer, MinuteSeconds))
            OnOneMinuteFunc();
        countDown -= Time.RealDelta;
        if (countDown <= 0)
        {
            countDown = Global.onlineRecordRefreshTime;
            ChangeTodayRecordOnlineTime();
        }

        TimmerManager.Instance.Update();
    }

    /// <summary>Counts real time, so that a pause or a slow battle never looks like a lost connection.</summary>
    private static bool IsOver(ref float passed, float period)
    {
        passed += Time.RealDelta;
        if (passed <= period)
            return false;
        passed = 0;
        return true;
    }
}
