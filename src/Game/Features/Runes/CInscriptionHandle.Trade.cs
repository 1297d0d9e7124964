/*
 * Applies the server's replies about selling, buying and carving runes to the shared
 * InscriptionModel, then refreshes the shop panels or opens the reward panel. Each reply handler
 * returns false when the server refused or the reply lacks what it needs, and true once the model
 * is updated. Tell is used by the mount and unmount handlers in the other half of the class.
 */
namespace Harbour.Game;

// What is bought, sold and carved, and what the player reads of a rune that was put in or taken out.
public sealed partial class CInscriptionHandle
{
    private const int OneRune = 0;
    private const int WholePage = 1;

    private const int SoldOne = 1;
    private const int SoldMany = 2;

    private const int TakenOut = 101956;
    private const int Mounted = 101957;

    /// <summary>Runes became dust. How many copies are gone tells how much.</summary>
    private static bool Runes_sell_ret(CReadPacket packet)
    {
        if (!Succeeded(packet) || packet.data!.GetValueOrDefault("list") is not Array { Length: > 0 }
            || Model.m_BagDataList.Count == 0)
            return false;
        // The dust is not read from the reply but added up below from the copies that disappeared.
        var (kind, dust) = (AscertainUtil.TryGetInt(packet.data, "tp", 0), 0);
        foreach (var told in Maps(packet.data, "list"))
        {
            if (Model.GetInscriptionDataByID(IdOf(told, "id")) is not { } rune)
                continue;
            // The old count must be read before SetCopies takes over the new one. With 5 copies
            // before, 3 after and an sprice of 20, this adds 2 * 20 = 40 dust.
            var before = rune.Count;
            rune.SetCopies(told, "at", "mat");
            dust += (before - rune.Count) * rune.Node.sprice;
            // A single sale ends at the first rune that the model knows; other kinds go on through
            // the whole list.
            if (kind != SoldOne)
                continue;
            InscriptionBuyPanle.Instance.OnLoadData(rune);
            break;
        }

        // The batch panel is loaded once after the loop, so that it sees the new counts of all
        // runes sold.
        if (kind == SoldMany)
            InscriptionBatchPanle.Instance.OnLoadData();
        if (dust > 0)
            ShowReward(new ItemData(InscriptionBuyPanle.inscriptionDebris) { Count = dust });
        return true;
    }

    private static bool Runes_buy_retData(CReadPacket packet)
    {
        if (!Succeeded(packet) || packet.data!.GetValueOrDefault("item") is not JsonMap told
            || Model.GetInscriptionDataByID(IdOf(told, "id")) is not { } rune)
            return false;
        rune.SetCopies(told, "at", "mat");
        InscriptionBuyPanle.Instance.OnLoadData(rune);
        // The reward shows one copy, whatever total the reply gives for the rune.
        ShowReward(new ItemData(rune.Id) { Count = 1 });
        return true;
    }

    private static bool Common_lucky_runes_info_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        SetCounters(packet.data!);
        return true;
    }

    /// <summary>Runes were carved. After a refusal the player can try again.</summary>
    private static bool Common_lucky_runes_ret(CReadPacket packet)
    {
        if (!Succeeded(packet) || packet.data!.GetValueOrDefault("item") is not Array)
        {
            // Results of an earlier carving are dropped and the lottery is told to give up its
            // wait, or the player could not start again.
            Model.itemList.Clear();
            InscriptionLottery.GiveUp();
            return false;
        }

        SetCounters(packet.data!);
        Model.itemList.Clear();
        Model.itemList.AddRange(Maps(packet.data, "item")
            .Select(static told => new ItemData(IdOf(told, "id")) { Count = AscertainUtil.TryGetInt(told, "at", 0) }));
        return true;
    }

    private static void SetCounters(JsonMap told)
    {
        // A counter missing from the reply becomes 0 rather than keeping its old value.
        Model.goldLotteryCount = AscertainUtil.TryGetInt(told, "goldCount", 0);
        Model.diamondLotteryCount = AscertainUtil.TryGetInt(told, "diamondCount", 0);
        Model.diamondLotteryTimer = AscertainUtil.TryGetLong(told, "diamondTime", 0);
    }

    private static void ShowReward(ItemData thing) =>
        Control.ShowGUI(UIPanelID.UITaskRewardPanel, [thing]);

    /// <summary>Tells which rune it was and what it gives.</summary>
    private static void Tell(int what, long id)
    {
        var rune = new ItemData(id);
        // A rune without a name gives no tip at all.
        if (rune.Node.name is { Length: > 0 } name)
        {
            var text = TI18N.GetLang(what) + name + "[-]\n" + GoodsDataOperation.Instance.GetInscriptionArr(rune);
            Control.Tip(text.TrimEnd('\n'));
        }
    }
}
