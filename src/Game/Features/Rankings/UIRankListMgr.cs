/*
 * Turns the server's duel records into BattleLogData through Read. A player's own records replace
 * the list in playerRankData, while a shared fight is passed on to ChatAbattoirManager.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about duels that were fought.</summary>
public sealed class UIRankListMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_arena_fight_record_ret, ArenaFightHandle);
        RegistHandle(MessageID.pve_arena_fight_record_by_id_ret, SharedFightHandle);
    }

    /// <summary>A fight that somebody has shown in the chat.</summary>
    private static bool SharedFightHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // A missing "item", or one that isn't a JsonMap array, counts as no fights, and the
        // message is still reported as handled.
        foreach (var fight in packet.data?.GetValueOrDefault("item") as JsonMap[] ?? [])
            ChatAbattoirManager.Instance.OnAbattoirRecordHandle(Read(fight));
        return true;
    }

    private static bool ArenaFightHandle(CReadPacket packet)
    {
        // A refused request returns before the assignment, so the list fetched earlier stays.
        if (packet.GetInt("ret") != 0)
            return false;
        // The whole list is replaced, not added to, so asking twice doesn't double the entries.
        playerData.GetInstance().playerRankData.battleLogList =
            [.. (packet.data?.GetValueOrDefault("item") as JsonMap[] ?? []).Select(Read)];
        return true;
    }

    /// <summary>
    /// Several keys differ from the fields they fill, such as "tp" for isAttack and "rc" for
    /// rankingUp. The last argument is the fallback, 0 or empty text.
    /// </summary>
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
}
