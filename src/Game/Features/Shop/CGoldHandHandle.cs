/*
 * Registers two handlers for the exchange replies and writes what they bring into the account's
 * GoldHandData. Each handler first lets WasRefused decide whether the packet is usable, then takes
 * the counters, then the records. The reply to a count request replaces the whole record list,
 * while the reply to an exchange puts its new records in front.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about diamonds turned into gold.</summary>
public sealed class CGoldHandHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private static GoldHandData Model => playerData.GetInstance().goldHand;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_lucky_draw_count_ret, GetGoldHandTimesResult);
        RegistHandle(MessageID.common_use_lucky_draw_ret, UseGoldHandResult);
    }

    private static bool GetGoldHandTimesResult(CReadPacket packet)
    {
        if (WasRefused(packet))
            return false;
        TakeCounts(packet.data!);
        Model.goldHandList = Read(packet.data!, "list", isSeen: true);
        return true;
    }

    private static bool UseGoldHandResult(CReadPacket packet)
    {
        if (WasRefused(packet))
            return false;
        TakeCounts(packet.data!);
        // A sum that the reply lacks is skipped; without the key check the fallback 0 would be
        // passed on as the amount.
        foreach (var (key, money) in ((string, MoneyType)[])[("goldsum", MoneyType.Gold), ("diamondsum", MoneyType.Diamond)])
        {
            if (packet.data!.ContainsKey(key))
                playerData.GetInstance().RoleMoneyHadler(money, AscertainUtil.TryGetLong(packet.data, key, 0));
        }

        Model.goldHandList.InsertRange(0, Read(packet.data!, "info", isSeen: false));
        return true;
    }

    private static bool WasRefused(CReadPacket packet)
    {
        // A code other than 0 shows its error tip. With code 0 the packet still counts as refused,
        // silently, if it has no data, which is why callers may use packet.data! afterwards.
        if (packet.GetInt("ret") is not (not 0 and var code))
            return packet.data == null;
        ServerErrorCode.ShowServerErrorTip(code);
        return true;
    }

    private static void TakeCounts(JsonMap data)
    {
        Model.maxcount = Known("max", Model.maxcount);
        Model.alreadyUseCount = Known("bat", Model.alreadyUseCount);
        Model.id = Known("bal", Model.id);
        Model.time = Known("balt", Model.time);

        // A key that is absent keeps the earlier value, so a partial reply doesn't reset the other
        // counters.
        int Known(string key, int before) => data.ContainsKey(key) ? AscertainUtil.TryGetInt(data, key, before) : before;
    }

    /// <summary>
    /// Reverses the order received, so the last entry told becomes the first. A missing key or a
    /// value that isn't an array gives an empty list.
    /// </summary>
    private static List<GoldHandItemData> Read(JsonMap data, string key, bool isSeen) =>
        [.. ((data.GetValueOrDefault(key) as Array)?.OfType<JsonMap>() ?? []).Reverse().Select(told => new GoldHandItemData
        {
            jewelCount = AscertainUtil.TryGetInt(told, "diamonds", 0),
            goldCount = AscertainUtil.TryGetLong(told, "golds", 0),
            critCount = AscertainUtil.TryGetInt(told, "times", 1),
            IsRecord_c = isSeen,
        })];
}
