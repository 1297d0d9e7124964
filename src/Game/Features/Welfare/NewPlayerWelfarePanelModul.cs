using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A gift for settling in.</summary>
public sealed class RewardDataDetail(JsonMap gift)
{
    public readonly int id = AscertainUtil.TryGetInt(gift, "id", 0);

    /// <summary>When it can be taken.</summary>
    public readonly DateTime dateToGet = TimeManager.Instance.ConvertIntDateTime(AscertainUtil.TryGetLong(gift, "get_time", 0));

    internal GiftState state = (GiftState)AscertainUtil.TryGetInt(gift, "state", 0);

    public int dayIndex => DatasManager.Instance.GetData<Noob66Data>(id)?.acquireDay ?? 0;

    public List<ItemData> Things => Loots.Things(DatasManager.Instance.GetData<Noob66Data>(id)?.awardId ?? 0);
}

/// <summary>What is known about the gifts for settling in.</summary>
[PerAccount]
public static class NewPlayerWelfarePanelModul
{
    /// <summary>In the order of their days.</summary>
    public static List<RewardDataDetail> RewardDataDetails = [];

    /// <summary>The first chapter is done: the gifts can be taken.</summary>
    public static bool MapOneIsPassed;

    /// <summary>When it ends, in local time; over until the server has spoken.</summary>
    public static DateTime ActivityEndDate;
}

/// <summary>Takes the server's messages about the gifts for settling in.</summary>
public sealed class NewPlayerWelfareHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistHandle(MessageID.common_noob_66_list_ret, Get66ListRet);

    private static bool Get66ListRet(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        NewPlayerWelfarePanelModul.RewardDataDetails = [.. (packet.data?.GetValueOrDefault("data") as JsonMap[] ?? [])
            .Select(static gift => new RewardDataDetail(gift)).Where(static gift => gift.dayIndex > 0)
            .OrderBy(static gift => gift.dayIndex)];
        NewPlayerWelfarePanelModul.MapOneIsPassed = packet.GetInt("pass1") == 1;
        NewPlayerWelfarePanelModul.ActivityEndDate =
            TimeManager.Instance.ConvertIntDateTime(AscertainUtil.TryGetLong(packet.data, "expire_time", 0));
        UI_Setting.GetInstance()?.SetActivity66BtnState(NewPlayerWelfarePanelModul.ActivityEndDate > Time.Now);
        return true;
    }
}

/// <summary>What is behind the number of a loot.</summary>
internal static class Loots
{
    public static List<ItemData> Things(int loot) => [.. (DatasManager.Instance.GetData<LootData>(loot)?.show ?? [])
        .Select(static pair => pair.value is [var id, var count, ..]
            ? GoodsDataOperation.Instance.SetItemDataByIdAndCount(id, count, "") : null).OfType<ItemData>()];
}
