using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How fast the server answers, once that can be felt; and how full the battery is, where there is one.</summary>
public sealed class ConnectionStatus : Component
{
    private const float BatteryPeriod = 60;

    /// <summary>Milliseconds from which on one notices them.</summary>
    private const int Felt = 100;

    public Sprite wifiState;
    public Label pingNum;
    public Sprite batteryState;

    /// <summary>Shows how long an answer of the server takes, in milliseconds.</summary>
    public void SetPingLb(int ping)
    {
        var isConnected = ClientNetMgr.GetSingle().IsConnect();
        var (sprite, colour) = !isConnected || ping >= 200 ? ("wifi_1", new Colour(1, 0.42f, 0.36f))
            : ping >= Felt ? ("wifi_2", new Colour(1, 0.82f, 0.3f))
            : ("wifi_3", new Colour(0.48f, 0.88f, 0.48f));
        wifiState.SpriteName = sprite;
        wifiState.Object.Active = !isConnected || ping >= Felt;
        pingNum.Colour = colour;
        if (isConnected)
            pingNum.Text = $"{ping}ms";
    }

    protected override void OnCreated()
    {
        pingNum.Text = " ";
        (wifiState.Object.Active, batteryState.Object.Parent!.Active) = (false, Device.HasBattery);
        CallEvery(ShowBattery, 0, BatteryPeriod);
    }

    private void ShowBattery() => batteryState.Fill = Device.BatteryLevel;
}
