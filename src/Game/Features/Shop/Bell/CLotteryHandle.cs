/*
 * Takes three server answers into LotteryInfoModel: what a call brought, who is featured, and who
 * is featured after a refresh. An answer whose ret isn't 0 shows an error tip and leaves the model
 * as it was. The things of a call go on to LotteryResultManager, which updates the counters
 * through TakeTimes, reads and orders the things, and stores them as itemList. When neither
 * lottery panel exists, it also has new heroes shown.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about calls at the Bell Tower.</summary>
public sealed class CLotteryHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int Tokens = 1;
    private const int Hero = 2;

    private static LotteryInfoModel Model => LotteryInfoModel.Instance;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_lucky_gamble_ret, CreateGoodsHandle);
        RegistHandle(MessageID.common_lucky_gamble_list_ret, ShowHotHandle);
        RegistHandle(MessageID.common_refresh_lucky_gamble_ret, Common_refresh_lucky_gamble_ret);
    }

    private static bool CreateGoodsHandle(CReadPacket packet)
    {
        if (packet.GetInt("ret") is not 0 and var code)
        {
            ServerErrorCode.ShowServerErrorTip(code);
            // DrawView.Ring sets isShow before it asks and begins nothing while that stands. A
            // refusal therefore ends in GiveUp, which LotteryRequest also hands to Send.
            UILottery.GiveUp();
            return false;
        }

        LotteryResultManager.Instance.LotteryHandler(packet.data!);
        return true;
    }

    private static bool ShowHotHandle(CReadPacket packet)
    {
        if (WasRefused(packet))
            return false;
        TakeTimes(packet.data!);
        Model.ssRefreshSoulCardTimes = packet.GetInt("ssRefreshSoulCardTimes");
        Model.sRefreshSoulCardTimes = packet.GetInt("sRefreshSoulCardTimes");
        // The result is passed over: without tokens the old hotList stays, and the hero's card is
        // still taken.
        TakeTokens(packet.data!);
        Model.hero_card = new ItemData(packet.GetInt("hero_card"));
        return true;
    }

    private static bool Common_refresh_lucky_gamble_ret(CReadPacket packet)
    {
        if (WasRefused(packet))
            return false;
        // Only the refreshed half changes: type 2 leaves the tokens alone, type 1 the hero. An
        // unknown type changes nothing.
        switch (packet.GetInt("refreshType"))
        {
            case Hero:
                Model.ssRefreshSoulCardTimes = packet.GetInt("ssRefreshSoulCardTimes");
                Model.hero_card = new ItemData(packet.GetInt("hero_card"));
                return true;
            case Tokens:
                Model.sRefreshSoulCardTimes = packet.GetInt("sRefreshSoulCardTimes");
                return TakeTokens(packet.data!);
            default:
                return false;
        }
    }

    private static bool WasRefused(CReadPacket packet)
    {
        if (packet.GetInt("ret") is not 0 and var code)
        {
            ServerErrorCode.ShowServerErrorTip(code);
            return true;
        }

        // An answer without data counts as refused, though without a tip. Callers rely on this
        // when they use packet.data afterwards.
        return packet.data == null;
    }

    /// <summary>
    /// Serves both the list of the featured and the result of a call. A key that the server leaves
    /// out keeps its old value, so a partial answer doesn't reset the counters.
    /// </summary>
    internal static void TakeTimes(JsonMap data)
    {
        Model.diamondDrawCounnt = Known("dd", Model.diamondDrawCounnt);
        Model.goldDrawCount = Known("gd", Model.goldDrawCount);
        Model.diamondTime = data.ContainsKey("ddt") ? AscertainUtil.TryGetLong(data, "ddt", 0) : Model.diamondTime;
        Model.goldTime = data.ContainsKey("gdt") ? AscertainUtil.TryGetLong(data, "gdt", 0) : Model.goldTime;

        int Known(string key, int before) => data.ContainsKey(key) ? AscertainUtil.TryGetInt(data, key, before) : before;
    }

    private static bool TakeTokens(JsonMap data)
    {
        if (data.GetValueOrDefault("soul_stone") is not int[] { Length: > 0 } tokens)
        {
            GameDebug.LogError("服务器热点英雄数据为空", DebugLevel.Exception);
            return false;
        }

        Model.hotList = [.. tokens.Select(static id => new ItemData(id))];
        return true;
    }
}

/// <summary>Takes over what a call brought.</summary>
public sealed class LotteryResultManager : Singleton<LotteryResultManager>
{
    public void LotteryHandler(JsonMap data)
    {
        CLotteryHandle.TakeTimes(data);
        // A missing or differently typed "item" gives an empty list, and entries that aren't maps
        // are dropped.
        var items = (data.GetValueOrDefault("item") as Array)?.OfType<JsonMap>() ?? [];
        var drawn = items.Select(Read).ToList();
        LotteryResultSort(drawn);
        LotteryInfoModel.Instance.itemList = drawn;
        // With either panel there, nothing is shown from here. Otherwise only hero cards that
        // weren't converted are.
        if (UILottery.instance == null && UIResultLottery.instance == null)
            drawn.FindAll(static thing => thing is { IsConverted: false, Node.types: (int)ItemType.HeroCard })
                // rung on the way
                .ForEach(static thing =>
                    HeroArrivals.Show([(long)thing.Node.target_id, ShowHeroEffectType.Othter, HeroOrSoul.Hero, 0]));
    }

    /// <summary>Mixes the things, so that the best doesn't always come last. Whoever comes twice is new the first time.</summary>
    public void LotteryResultSort(List<LotteryItemData> list)
    {
        // Ten things get 5 swaps, a single one none. A swap may pick the same place twice and
        // change nothing.
        for (var pass = 0; pass < list.Count / 2; pass++)
        {
            var (a, b) = (Looks.Range(0, list.Count), Looks.Range(0, list.Count));
            (list[a], list[b]) = (list[b], list[a]);
        }

        // Must come after the mixing, which can put a converted hero before the new one. Converted
        // A, B, new A becomes new A, B, converted A. The search starts at i, so a new one that
        // stands earlier is left alone.
        for (var i = 0; i < list.Count; i++)
        {
            var first = list[i].IsConverted ? list.FindIndex(i, other => other.Id == list[i].Id && !other.IsConverted) : -1;
            if (first > i)
                (list[i], list[first]) = (list[first], list[i]);
        }
    }

    /// <summary>
    /// The presence of conv_id alone marks a thing as converted; conv_at is read only then.
    /// </summary>
    private static LotteryItemData Read(JsonMap told) => new()
    {
        Id = AscertainUtil.TryGetInt(told, "id", 0),
        Count = AscertainUtil.TryGetInt(told, "at", 0),
        conv_id = told.ContainsKey("conv_id") ? AscertainUtil.TryGetInt(told, "conv_id", 0) : 0,
        conv_at = told.ContainsKey("conv_id") ? AscertainUtil.TryGetInt(told, "conv_at", 0) : 0,
        state = told.ContainsKey("conv_id") ? 1 : 0,
    };
}
