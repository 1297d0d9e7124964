using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Asks the server about login, role creation and changing scene.</summary>
public sealed class CLoginSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    // Which of the server's modules a request is for.
    private const int LoginModule = 1010;
    private const int SceneModule = 1040;

    /// <summary>Asks whether the account has a role on this server.</summary>
    public void SendCheckAccount() => PackNormalKvpAndSend(MessageID.login_check_account_req,
        new JsonMap { ["mid"] = LoginModule, ["session"] = AccountService.Session }, C2SMessageType.Active);

    public void SendPlayerLogin(uint playerId, long heroId, int areaId, int bOnline) =>
        PackNormalKvpAndSend(MessageID.login_player_login_req, new JsonMap
        {
            ["mid"] = LoginModule,
            ["playerId"] = playerId,
            ["heroId"] = heroId,
            ["areaId"] = areaId,
            ["bOnline"] = bOnline,
            ["cv"] = DataDefine.ClientVersion,
        }, C2SMessageType.Active);

    public void SendCreateRole(string strName, long heroId, string areaId) =>
        PackNormalKvpAndSend(MessageID.login_create_player_req, new JsonMap
        {
            ["tt"] = 3,
            ["mid"] = LoginModule,
            ["name"] = strName,
            ["heroId"] = heroId,
            ["areaId"] = int.TryParse(areaId, CultureInfo.InvariantCulture, out var area) ? area : 0,
            ["cv"] = DataDefine.ClientVersion,
            ["udid"] = Device.Id,
            ["src_sign"] = DataDefine.Src_sign,
        }, C2SMessageType.Active);

    /// <summary>Asks to move to another map. The player always leaves the map that the role is on.</summary>
    public void SendChengeScene(int fromScenceid, int toScenceid, int flag)
    {
        ReloadGame.Instance.Destination = toScenceid;
        PackNormalKvpAndSend(MessageID.s_player_change_scene, new JsonMap
        {
            ["mid"] = SceneModule,
            ["fr"] = playerData.GetInstance().selfData.mapID,
            ["to"] = toScenceid,
            ["fl"] = flag,
        }, C2SMessageType.Active);
    }
}

public sealed partial class ClientSendDataMgr
{
    public CLoginSend GetLoginSend() => Of<CLoginSend>();
}
