using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How fast the server answers, and how full the battery is.</summary>
public sealed class ConnectionStatus : Component
{
    private const float BatteryPeriod = 60;

    public Sprite wifiState;
    public Label pingNum;
    public Sprite batteryState;

    /// <summary>Shows how long an answer of the server takes, in milliseconds.</summary>
    public void SetPingLb(int ping)
    {
        var isConnected = ClientNetMgr.GetSingle().IsConnect();
        var (sprite, colour) = !isConnected || ping >= 200 ? ("wifi_1", new Colour(1, 0.42f, 0.36f))
            : ping >= 100 ? ("wifi_2", new Colour(1, 0.82f, 0.3f))
            : ("wifi_3", new Colour(0.48f, 0.88f, 0.48f));
        wifiState.SpriteName = sprite;
        pingNum.Colour = colour;
        if (isConnected)
            pingNum.Text = $"{ping}ms";
    }

    protected override void OnCreated()
    {
        pingNum.Text = " ";
        CallEvery(ShowBattery, 0, BatteryPeriod);
    }

    private void ShowBattery() => batteryState.Fill = Device.BatteryLevel;
}
