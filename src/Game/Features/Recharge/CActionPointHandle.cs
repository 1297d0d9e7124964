/*
 * Turns the server's reply to a purchase of action points into new player data. RegistAllHandle
 * ties the message to BuyActionPointResult, which picks a branch by the reply's "types", updates
 * the points and the purchase count, then plays a sound and shows a tip. A failed reply, one
 * without data or one of another type returns false before anything is changed.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about bought energy.</summary>
public sealed class CActionPointHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int Energy = 1, Vitality = 2, Thanks = 102499;

    public override void RegistAllHandle() => RegistHandle(MessageID.common_buy_action_point_ret, BuyActionPointResult);

    private static bool BuyActionPointResult(CReadPacket packet)
    {
        if (!Succeeded(packet) || packet.data is not { } data)
            return false;
        var player = playerData.GetInstance();
        var points = player.actionData;
        switch (packet.GetInt("types"))
        {
            case Energy:
                // The present strength is the fallback, so a reply without "thew" passes on the
                // value the player already has.
                player.ActionPointHandler(ActionPointType.Energy, AscertainUtil.TryGetInt(data, "thew", player.baginfo.strength));
                points.energyBuyTimes = AscertainUtil.TryGetInt(data, "bat", points.energyBuyTimes);
                points.maxEnergyBuyTimes = AscertainUtil.TryGetInt(data, "max", points.maxEnergyBuyTimes);
                break;
            case Vitality:
                player.ActionPointHandler(ActionPointType.Vitality,
                    AscertainUtil.TryGetInt(data, "vigour", player.baginfo.vitality));
                // Counted up here by one per accepted reply, while the energy branch takes its
                // count from "bat".
                points.vitalityBuyTimes++;
                break;
            default:
                return false;
        }

        AudioController.Instance.PlayUISound("gems", false, true);
        Control.Tip(Thanks);
        return true;
    }
}
