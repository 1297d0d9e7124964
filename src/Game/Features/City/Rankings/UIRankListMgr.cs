/*
 * Turns three server answers into state the client can show. RegistAllHandle ties each message to
 * a static handler, which returns false when it refuses the answer. Duel records replace the list
 * in the player's data, while gift states are kept nowhere here and go straight to the open gift
 * page.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about duels that were fought and about level gifts.</summary>
public sealed class UIRankListMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_arena_fight_record_ret, ArenaFightHandle);
        RegistHandle(MessageID.common_level_reward_list_ret, OnLevelState);
        RegistHandle(MessageID.common_get_level_reward_ret, OnRewardLevel);
    }

    private static bool ArenaFightHandle(CReadPacket packet)
    {
        if (packet.GetInt("ret") != 0)
            return false;
        // The whole list is replaced, so an answer whose "item" is missing or of another type
        // empties the log.
        playerData.GetInstance().playerRankData.battleLogList = [.. (packet.data?.GetValueOrDefault("item") as JsonMap[] ?? []).Select(Read)];
        return true;
    }

    private static BattleLogData Read(JsonMap fight) => new()
    {
        idx = AscertainUtil.TryGetInt(fight, "idx", 0),
        id = AscertainUtil.TryGetInt(fight, "id", 0),
        iconId = AscertainUtil.TryGetLong(fight, "heroId", 0),
        timeDes = AscertainUtil.TryGetString(fight, "tcs", ""),
        rankingUp = AscertainUtil.TryGetInt(fight, "rc", 0),
        selfName = AscertainUtil.TryGetString(fight, "peername", ""),
        targetName = AscertainUtil.TryGetString(fight, "name", ""),
        lv = AscertainUtil.TryGetInt(fight, "level", 0),
        isAttack = AscertainUtil.TryGetInt(fight, "tp", 0),
        win = AscertainUtil.TryGetInt(fight, "win", 0),
        recordUrl = AscertainUtil.TryGetString(fight, "records", ""),
    };

    /// <summary>How the gifts for each level stand.</summary>
    private static bool OnLevelState(CReadPacket packet)
    {
        if (!Succeeded(packet) || packet.data?.GetValueOrDefault("rewards") is not JsonMap[] gifts)
            return false;
        var states = new Dictionary<int, int>();
        foreach (var gift in gifts)
        {
            // A repeated id refuses the whole answer before the page is touched: ids 3, 4, 3
            // change no button.
            if (!states.TryAdd(AscertainUtil.TryGetInt(gift, "id", 0), AscertainUtil.TryGetInt(gift, "st", 0)))
                return false;
        }

        // With the page closed the states are dropped, and the answer still counts as handled.
        if (UIUpgradeGiftBag.Instance is { Object.ActiveInTree: true } page)
            page.ChangeBtnState(states);
        return true;
    }

    /// <summary>A gift was claimed: the list shows it, whatever came of it.</summary>
    private static bool OnRewardLevel(CReadPacket packet)
    {
        // Sent before the result is checked, so a refused claim also asks for the list again;
        // OnLevelState takes that answer.
        MessageController.Instance.Send(MessageID.common_level_reward_list_req, [], C2SMessageType.ActiveWait);
        if (!Succeeded(packet))
            return false;
        Control.ShowGUI(UIPanelID.UITaskRewardPanel, EnumOpenUIType.HalfOrChild, false, null);
        return true;
    }
}
