using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Asks the server about team battles.</summary>
public sealed class CMobaSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>How a lane battle ended: 1 won, 2 lost.</summary>
    public void SendMobaResult(int types)
    {
        var told = new JsonMap { ["arg1"] = types };
        if (SceneBaseManager.instance.Alive() is { } battle)
        {
            (told["passTime"], told["damageMax"]) = (battle.battleTime, battle.currentBattleMaxDamage);
            (told["heroId"], told["mobaType"]) = (battle.maxbattleHeroid, (int)battle.sceneType);
        }

        PackNormalKvpAndSend(MessageID.pve_moba_settlement_req, told, C2SMessageType.ActiveWait);
    }

    /// <summary>Turns cards after a victory, by their order.</summary>
    public void SendFlopResult(int[] dn) =>
        PackNormalKvpAndSend(MessageID.pve_draw_moba_reward_req, new JsonMap { ["arg1"] = dn }, C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public CMobaSend GetMobaSend() => Of<CMobaSend>();
}
