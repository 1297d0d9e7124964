/*
 * Puts the server's welfare and sharing replies into shared state. RegistAllHandle ties each
 * message to its handler, which returns false and changes nothing if the packet did not succeed.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about what was bought and eaten, and about sharing.</summary>
public sealed class UISign_inHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.welfare_get_other_data_ret, OnWelfare);
        RegistHandle(MessageID.query_game_share_info_ret, OnShareState);
        RegistHandle(MessageID.game_share_ret, OnShared);
    }

    private static bool OnWelfare(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The whole object is replaced, so pages must read it through singnData again and not keep
        // the old one.
        playerData.GetInstance().singnData.WelfareInfo = new WelfareInfo(packet.data!);
        return true;
    }

    private static bool OnShareState(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var welfare = WelfareModel.Instance;
        // A missing field reads as 0, which means not shared today.
        welfare.issharetoday = AscertainUtil.TryGetInt(packet.data, "isshare", 0) == 1;
        welfare.sharecount = AscertainUtil.TryGetInt(packet.data, "count", 0);
        // Called after both fields are set, so that listeners see the new values.
        welfare.UpdateTips?.Invoke();
        welfare.UpdateRewards?.Invoke();
        return true;
    }

    private static bool OnShared(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        WelfareModel.Instance.issharetoday = true;
        WelfareModel.Instance.UpdateTips?.Invoke();
        UISharePanel.Tell(110524);
        return true;
    }
}
