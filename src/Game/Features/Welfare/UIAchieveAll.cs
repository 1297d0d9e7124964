namespace Harbour.Game;

/// <summary>All achievements.</summary>
public abstract partial class UIAchieveAll : GUIBase
{
    /// <summary>Asks how far the player is with all of them.</summary>
    public static void SendReq() =>
        MessageController.Instance.Send(MessageID.common_player_achievement_req, new JsonMap { ["typeId"] = 0 }, C2SMessageType.Active);
}
