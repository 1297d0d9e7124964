/*
 * Asks for the list of supply roads and passes the server's answer on to UIActivtityModel.
 * RequesrDungonList only sends; the answer arrives later through the handler that RegistAllHandle
 * ties to its message, so that must be registered by then.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about the expedition, and about the ways to supplies.</summary>
public sealed class UIExpeditionMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Asks how the ways to supplies stand.</summary>
    public static void RequesrDungonList() => MessageController.Instance.Send(MessageID.pve_eventdungeon_list_req, C2SMessageType.ActiveWait);

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_eventdungeon_list_ret, GetEventdungeonListHandle);
        RegistNotBuilt(
            MessageID.pve_expedition_info_ret, MessageID.pve_update_current_gate_ret,
            MessageID.pve_expedition_start_ret, MessageID.pve_expedition_finish_ret, MessageID.pve_expedition_box_reward_ret,
            MessageID.pve_expedition_ready_fight_ret, MessageID.pve_expedition_dungeon_info_ret,
            MessageID.pve_expedition_exit_ret, MessageID.expedition_buff_select_ret);
    }

    private static bool GetEventdungeonListHandle(CReadPacket packet)
    {
        // Without data, with a ret other than 0, or without "edi", it returns false before the
        // model is touched, so earlier values stay.
        if (packet.data is not { } told || AscertainUtil.TryGetInt(told, "ret", 0) != 0 || !told.ContainsKey("edi"))
            return false;
        UIActivtityModel.Take(told);
        return true;
    }
}
