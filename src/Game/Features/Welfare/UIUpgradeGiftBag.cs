/*
 * Shows the gifts for account levels and lets the player take them. Each time the page is enabled
 * it asks the server how the gifts stand, joins the answer with the rows of the level table, and
 * gives one LevelGift per row to the list. A row's item draws itself from that record and sends
 * the claim when its button is pressed. Whether the claim succeeds or not, it calls RefreshPanel
 * on the page, so what is shown comes from the server's next answer and not from a local guess.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How a gift stands, as the server says it.</summary>
internal enum GiftState { NotYet = -1, Waits = 0, Taken = 1 }

/// <summary>The gifts for each account level.</summary>
public sealed class UIUpgradeGiftBag : Component
{
    protected override void OnEnabled() => RefreshPanel();

    /// <summary>Asks how the gifts stand, and shows them.</summary>
    public void RefreshPanel() => RewardClaim.Ask(MessageID.common_level_reward_list_req, [], reply =>
    {
        // The answer may come after the page is gone.
        if (this == null)
            return;
        var states = GiftStates.Read(reply);
        var list = Object.Find<GUISingleMultList>("GiftbagScrollView/MultList");
        // A gift that the answer doesn't name counts as NotYet. False sorts before true and the
        // sort is stable, so taken gifts sink to the end while the rest keep the table's order.
        object[] rows = [.. Tables.Rows<LevelRewardNode>()
            .Select(row => new LevelGift(row, states.GetValueOrDefault(row.id, GiftState.NotYet), this))
            .OrderBy(static gift => gift.State == GiftState.Taken)];
        list.InSize(rows.Length, 1);
        list.Info(rows);
    });
}

internal sealed record LevelGift(LevelRewardNode Row, GiftState State, UIUpgradeGiftBag Page);

internal static class GiftStates
{
    /// <summary>The state of each gift by its number.</summary>
    public static Dictionary<int, GiftState> Read(JsonMap reply)
    {
        var states = new Dictionary<int, GiftState>();
        // An answer without a list of rewards gives an empty map. If a number comes twice, the
        // later entry wins.
        foreach (var gift in reply.GetValueOrDefault("rewards") as JsonMap[] ?? [])
            states[AscertainUtil.TryGetInt(gift, "id", 0)] = (GiftState)AscertainUtil.TryGetInt(gift, "st", 0);
        return states;
    }
}

/// <summary>A gift among others: what it takes, what is in it, and whether it can be taken.</summary>
public abstract class GiftBagItem : GUISingleItemList
{
    protected void Show(string condition, List<ItemData> things, Action claim)
    {
        Object.Find<Label>("GetCondition").Text = condition;
        var cells = Object.Find<GUISingleMultList>("MultList");
        cells.InSize(things.Count, things.Count);
        cells.Info([.. things]);
        var button = Object.Find<GUISingleButton>("CanGetBtn");
        button.onClick = () =>
        {
            // Hidden before the claim goes out, so that a second press can't send it again. Only
            // ShowState brings it back.
            button.Object.Active = false;
            claim();
        };
    }

    internal void ShowState(GiftState state)
    {
        // The three marks exclude each other: a known state lights just one.
        Object.Find("CanGetBtn")!.Active = state == GiftState.Waits;
        Object.Find("AlreadyGet")!.Active = state == GiftState.Taken;
        Object.Find("DontGet")!.Active = state == GiftState.NotYet;
    }
}

/// <summary>The gift for a level.</summary>
public sealed class UpgradeGiftBagItem : GiftBagItem
{
    private const int AndUp = 100725;
    private const long Gold = 114000100, Diamonds = 114000200, Energy = 114001100;

    /// <summary>What is in the gift for a level.</summary>
    internal static List<ItemData> Things(LevelRewardNode row) =>
        [.. RewardClaim.Things(new[,] { { Gold, row.gold }, { Diamonds, row.diamond }, { Energy, (long)row.power } }),
            .. RewardClaim.Things(row.goodsItem)];

    public override void Info(object? obj)
    {
        if (obj is not LevelGift { Row: var row } gift)
            return;
        // Made once, so that what is announced after the claim is what the row has shown.
        var things = Things(row);
        Show(row.need_lv + TI18N.GetLang(AndUp), things,
            () => RewardClaim.Ask(MessageID.common_get_level_reward_req, new JsonMap { ["id"] = row.id }, _ =>
        {
            RewardClaim.Show(things);
            Refresh();
        }, Refresh));
        ShowState(gift.State);

        void Refresh()
        {
            // The page may have gone while the claim was under way.
            if (gift.Page != null)
                gift.Page.RefreshPanel();
        }
    }
}

/// <summary>A thing in a gift.</summary>
public sealed class UpgradeGiftBagGoodsItem : GUISingleItemList
{
    public GUISingleButton icon;
    public GUISingleLabel count;
    public SceneObject debris;

    public override void Info(object? obj)
    {
        if (obj is not ItemData item)
            return;
        GetComponent<Sprite>()!.SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        ItemLook.DrawIcon(icon.GetComponent<Sprite>()!, item);
        count.text = FerrowUtil.Amount(item.Count);
        ItemData.ShowCorner(debris.GetComponent<Sprite>()!, DataHelp.CheckCorner(item.Node.types));
        icon.onClick = () => ItemLook.Tip(item);
    }
}
