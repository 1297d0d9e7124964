namespace Harbour.Game;

/// <summary>Asks the server about the player's name, frame and main hero.</summary>
public sealed class CRoleSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Gives the player another name.</summary>
    public void SendRoleInfo(string name) => PackNormalKvpAndSend(
        MessageID.login_change_name_req, new JsonMap { ["arg1"] = name }, C2SMessageType.Active);

    /// <summary>Stores the portrait and its frame as they are chosen.</summary>
    public void SendIcon()
    {
        var player = playerData.GetInstance();
        PackNormalKvpAndSend(MessageID.login_change_photo_frame_req,
            new JsonMap { ["photo"] = (long)player.iconData.icon_id, ["frame"] = (long)player.iconFrameData.iconFrame_id },
            C2SMessageType.Active);
    }

    /// <summary>Lets a hero stand for the player.</summary>
    public void SendMainHeroId(long id) => PackNormalKvpAndSend(
        MessageID.common_set_current_hero_req, new JsonMap { ["arg1"] = id }, C2SMessageType.Active);
}

public sealed partial class ClientSendDataMgr
{
    public CRoleSend GetRoleSend() => Of<CRoleSend>();
}
