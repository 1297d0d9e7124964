/*
 * Shows three lists of packs, for the month, the week and the day, which share one base and differ
 * in the type number, scene paths and claim message they pass to it. When shown, after a claim and
 * on RefreshOpen, the base asks the server how each pack stands and joins the reply with the
 * sale's row in the tables. Each card gets its product, parcel and state, and either calls back
 * into the base to claim the parcel or starts a purchase. The states are not kept in a field, so
 * each reply draws the cards anew.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Packs with a parcel each, on sale once a month, a week or a day. They lie below the tabs of the bank.</summary>
public abstract class MonthActivityBase(int viewType, string list, string pattern, uint claim) : GUIBase
{
    private Grid grid;
    private SceneObject row;

    /// <summary>Something was bought: the open event asks how it stands now.</summary>
    public static void RefreshOpen()
    {
        foreach (var id in (ReadOnlySpan<UIPanelID>)[UIPanelID.UIChargeMonthActivity, UIPanelID.UIChargeWeekActivity,
            UIPanelID.UIChargeDayActivity])
        {
            // A panel that is not on the screen is passed over, since its ShowHandler asks anyway
            // when it appears.
            if (Control.GetUI<MonthActivityBase>(id) is { Object.ActiveInTree: true } open)
                open.Refresh();
        }
    }

    public void ShowLeft(string left) => Object.Find<Label>("countDownTipText").Text = TI18N.GetLang(101563) + left;

    protected override void Init()
    {
        grid = Object.Find<Grid>(list);
        row = Object.Find(pattern)!;
        // Rows switches on the rows it needs by itself, so hiding the pattern does not hide its
        // copies.
        row.Active = false;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        Refresh();
    }

    private void Refresh() =>
        RewardClaim.Ask(MessageID.common_surprise_event_recharge_product_recharge_state_req, new JsonMap { ["type"] = viewType },
            reply =>
    {
        // The reply can come after the panel is gone, so that is tested before anything in it is
        // touched. The sale is the first table row whose type equals viewType; without one the
        // list stays as it is.
        if (this == null || QvDataNodeTable<ActivityStartRewardNode>.GetSingleton().DataNodeList?.Values.FirstOrDefault(entry =>
            entry.type == viewType) is not { } sale)
            return;
        // For viewType 9 this reads state, then type9, then the product's id. A missing map
        // becomes an empty one, and a pack without an entry gets -1.
        var states = (reply.GetValueOrDefault("state") as JsonMap)?.GetValueOrDefault($"type{viewType}") as JsonMap ?? [];
        // The place in matterList also picks the row in award, whose first column is the parcel's
        // id. The two must therefore run in step, and the pairing has to come before Where drops
        // ids without a product. False sorts before true, so taken packs go to the end, and the
        // others keep the table's order because OrderBy is stable.
        var packs = (sale.matterList ?? []).Select((id, at) => (Product: Tables.Row<ReChargeNode>(id),
            Gift: Tables.Row<ItemGiftsNode>(sale.award![at, 0]), State: (GetState)AscertainUtil.TryGetInt(states, $"{id}", -1)))
            .Where(static pack => pack.Product is not null).OrderBy(static pack => pack.State == GetState.AlreadyGet).ToArray();
        foreach (var (view, pack) in TopUpPage.Rows<ChargePackView>(grid, row, packs.Length).Zip(packs))
            view.Show(pack.Product!, pack.Gift, pack.State, () => Take(pack.Product!));
    });

    /// <summary>
    /// The rewards are shown even if the panel has gone in the meantime; only the new request needs
    /// it.
    /// </summary>
    private void Take(ReChargeNode product) => RewardClaim.Ask(claim, new JsonMap { ["wannaId"] = (int)product.id }, reply =>
    {
        RewardClaim.Show(TopUpPage.Read(reply));
        if (this != null)
            Refresh();
    });
}

/// <summary>This month's packs.</summary>
public sealed class MonthChargeActivtyPanel()
    : MonthActivityBase(9, "Scroll View/Grid", "accumulativeItemPrefab",
        MessageID.common_surprise_event_every_month_recharge_get_reward_req)
{
    public override UIPanelID GetUIKey() => UIPanelID.UIChargeMonthActivity;
}

/// <summary>This week's packs.</summary>
public sealed class WeekChargeActivity()
    : MonthActivityBase(10, "Scroll View/Grid", "accumulativeItemPrefab",
        MessageID.common_surprise_event_every_week_recharge_get_reward_req)
{
    public override UIPanelID GetUIKey() => UIPanelID.UIChargeWeekActivity;
}

/// <summary>Today's packs.</summary>
public sealed class RecommendChargeActiivity()
    : MonthActivityBase(11, "BigScroll View/Grid", "singleChargeItemPrefab",
        MessageID.common_surprise_event_every_day_recharge_get_reward_req)
{
    public override UIPanelID GetUIKey() => UIPanelID.UIChargeDayActivity;
}

/// <summary>A pack of an event: what its parcel holds, and the way to buy it and to take the parcel.</summary>
public abstract class ChargePackView(string button, string title, string left, string inside, string? perhaps) : Component
{
    public void Show(ReChargeNode product, ItemGiftsNode? gift, GetState state, Action take)
    {
        TopUpPage.Icons(Object.Find<Grid>(inside), gift?.item_fixed, SovereignWelfareTipPosType.Accumulative);
        if (perhaps is not null)
            TopUpPage.Icons(Object.Find<Grid>(perhaps), gift?.item_random, SovereignWelfareTipPosType.Accumulative);

        Object.Find<Label>(title).Text = product.title;
        // With released at 3, the number is 3 in state NotGet and 0 in any other state.
        Object.Find<Label>(left).Text = TI18N.GetLang(102442) + (state == GetState.NotGet ? product.released : 0);
        Object.Find("state1Obj")!.Active = state == GetState.AlreadyGet;
        var pay = Object.Find<GUISingleButton>(button);
        pay.Object.Active = state != GetState.AlreadyGet;
        pay.text = state == GetState.Get ? TI18N.GetLang(101603) : product.displayPrice;
        // The click acts on the state from the last reply. Cards are used again for other packs,
        // so the handler is replaced at each Show and holds that call's product and state.
        pay.onClick = () =>
        {
            if (state == GetState.Get)
                take();
            else
                FerrowUtil.Buy(product.id, product.price, product.diamond, product.des, product.isCheck);
        };
    }
}

/// <summary>A card of the month's and the week's packs.</summary>
public sealed class ChargeActivityView() : ChargePackView("bg/PayBtn", "bg/giveLabel", "bg/ differenceTipText", "bg/Grid", null);

/// <summary>A card of today's packs, whose parcels hold one more thing by chance.</summary>
public sealed class DayActivityView() : ChargePackView("chargeBtn", "giveLabel", "countDownLabel", "SuretoGet", "RandomToget");
