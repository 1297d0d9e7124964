namespace Harbour.Game;

/// <summary>Told once a second.</summary>
public delegate void OnSecondNotify();

/// <summary>What the whole game does every second and every minute; lives on the game's own object.</summary>
public sealed class CountdownManager : TimeBase
{
    public static CountdownManager? instance;

    public event OnSecondNotify? OnSecondNotifyEvent;

    protected override void OnLoad() => instance = this;

    /// <summary>It isn't to be seen, so there is nothing to raise.</summary>
    protected override void SetDepthToTop()
    {
    }

    protected override void OnOneSecondFunc()
    {
        Global.onlineTimer++;
        OnSecondNotifyEvent?.Invoke();
        PropertyManager.Instance.EnergyTimeCountDown();
        WalkReconnectCountDown();
    }

    protected override void OnOneMinuteFunc()
    {
        if (!ChatModel.Instance.isHaveNewChatData)
            return;
        ChatModel.Instance.isHaveNewChatData = false;
        ChatSerializeDataManager.Instance.SaveData("chat");
    }

    protected override void OnBaseUpdate(float deltaTime)
    {
        PropertyManager.Instance.VitalityTimeCountDown();
        PropertyManager.Instance.SkillPointsCountdown();
    }

    /// <summary>The player walks on without a network for a while; then the connection counts as lost.</summary>
    private static void WalkReconnectCountDown()
    {
        var reconnect = ReloadGame.Instance;
        if (!reconnect.isWalkReloadStart || reconnect.NetWorkIsOK() || --reconnect.IsWalkReloadStartTime > 0)
            return;
        reconnect.isWalkReloadStart = false;
        reconnect.IsWalkReloadStartTime = ReloadGame.WalkSeconds;
        reconnect.Reload = true;
        if (Game.Instance is { } game)
            game.State = EnumObjectState.Waiting;
        if (Control.GetUIObject(UIPanelID.UIWaitForSever) == null && ReloadTips.Instance.objPanle == null)
            Control.ShowGUI(UIPanelID.UIWaitForSever, [ReloadUse.Reload]);
    }
}
