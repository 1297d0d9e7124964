/*
 * Fills two top-up pages, one for the month and forever cards and one for the growth fund. Refresh
 * asks the server for the state, and the callback joins the reply with the product tables and sets
 * texts, marks and buttons. A button's click handler captures the state it was drawn with, so it
 * either claims through Take or starts a purchase through FerrowUtil.Buy. After a state change the
 * page shows the new state only once Refresh has run again.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Two cards that give something each day: one for a month, one for good.</summary>
public sealed class MonthObjCtrl : TopUpPage
{
    private const int MonthCard = 2, ForeverCard = 3;

    public SceneObject month, forever;

    public override void Refresh()
    {
        // The two cards are asked for separately and drawn by their own replies, so neither waits
        // for the other. A reply without "rewardState" counts as -1, which is NotGet.
        Ask(MessageID.common_monthcard_get_state_req, reply =>
            Show(month, MonthCard, (GetState)AscertainUtil.TryGetInt(reply, "rewardState", -1),
                MessageID.common_monthcard_get_reward_req, TI18N.GetLang(101616)));
        Ask(MessageID.common_foreverCard_get_state_req, reply =>
        {
            // Kept as a number because the player's data stores it that way; only Show needs it as
            // a GetState.
            var state = AscertainUtil.TryGetInt(reply, "rewardState", -1);
            playerData.GetInstance().selfData.foreverCard = state;
            Show(forever, ForeverCard, (GetState)state, MessageID.common_foreverCard_get_reward_req, TI18N.GetLang(101619));
        });
    }

    /// <summary>
    /// Draws either card. The message in take is used only when a reward waits, and question only
    /// when the click leads to a purchase.
    /// </summary>
    private void Show(SceneObject card, int type, GetState state, uint take, string question)
    {
        // Without a product of this type there is no price or reward to show, so the card stays as
        // it is.
        if (Products(type).FirstOrDefault() is not { } product)
            return;
        card.Find<Label>("Des").Text = product.des;
        card.Find<Label>("BackNum").Text = FerrowUtil.Amount(product.diamond);
        card.Find<Label>("State/Label").Text = TI18N.GetLang(state == GetState.NotGet ? 102501 : 102502);
        card.Find("On")!.Active = state != GetState.NotGet;
        Icons(card.Find<Grid>("Gifts/Grid"), product.prop, SovereignWelfareTipPosType.Month);
        // "Days" is optional in a card. With 12 days left the text is formatted with 12; with zero
        // or fewer it becomes a blank, which also wipes an older count.
        if (card.Find("Days") is { } days)
            days.GetComponent<Label>()!.Text = UIChargePanel.DaysLeft is > 0 and var left
                ? string.Format(TI18N.GetLang("110500"), left) : " ";

        // A month card can be renewed at any time, a forever card needs nothing more.
        var isDone = type == ForeverCard && state == GetState.AlreadyGet;
        if (card.Find("Active") is { } mark)
            mark.Active = isDone;
        var button = card.Find<GUISingleButton>("Button");
        button.Object.Active = !isDone;
        // Get offers the claim. Otherwise the price is shown, with one ending for AlreadyGet and
        // another for NotGet. On the forever card AlreadyGet is never seen here, because the
        // button was just hidden.
        button.text = state == GetState.Get ? TI18N.GetLang(101623)
            : product.displayPrice + TI18N.GetLang(state == GetState.AlreadyGet ? 110501 : 101622);
        button.onClick = () =>
        {
            if (state == GetState.Get)
                Take(take, []);
            else
                FerrowUtil.Buy(product.id, product.price, product.diamond, question, product.isCheck);
        };
    }
}

/// <summary>A fund that is bought once and pays as the player's level rises.</summary>
public sealed class UpObjCtrl : TopUpPage
{
    private const int Fund = 4;

    public SceneObject itemPrefab;
    public Grid grid;
    public GUISingleButton buyBtn;
    public Label giveNumLabel, allGiveNumLabel;

    public override void Refresh() => Ask(MessageID.common_opening_server_fund_list_req, reply =>
    {
        var isBought = AscertainUtil.TryGetString(reply, "bought", "") == "1";
        // Only the order of this list ties it to the fund's rows: entry 0 belongs to row 0.
        // Sorting either one before they are joined would mix up the levels.
        var paid = Maps(reply, "state").Select(static state => AscertainUtil.TryGetInt(state, "st", 0) == 1).ToArray();
        var rows = Tables.Rows<GrowthFundNode>().ToArray();
        var level = playerData.GetInstance().selfData.level;
        // Before the purchase all rows are NotGet. Afterwards, at player level 12, an unpaid row
        // for level 10 is Get and one for level 15 is NotGet. A row beyond the end of paid counts
        // as unpaid. The sort is stable, so rows of equal state keep the table's order.
        var entries = rows.Select((row, at) =>
            (Row: row, State: !isBought ? GetState.NotGet : paid.ElementAtOrDefault(at) ? GetState.AlreadyGet : level < row.level
                ? GetState.NotGet : GetState.Get))
            .OrderBy(static entry => entry.State switch { GetState.Get => 0, GetState.NotGet => 1, _ => 2 }).ToArray();
        foreach (var (view, (row, state)) in Rows<UpItemView>(grid, itemPrefab, entries.Length).Zip(entries))
            view.Show(row, state, this);

        // The rows are already drawn at this point; without a product only the texts and the buy
        // button are left untouched.
        if (Products(Fund).FirstOrDefault() is not { } product)
            return;
        giveNumLabel.Text = TI18N.GetLang(101672) + FerrowUtil.Amount(product.diamond) + TI18N.GetLang(101673);
        // Sums all rows whatever their state, so the total does not shrink as rewards are claimed.
        allGiveNumLabel.Text = TI18N.GetLang(101674) + FerrowUtil.Amount(rows.Sum(UpItemView.Diamonds)) + TI18N.GetLang(101675);
        buyBtn.text = isBought ? TI18N.GetLang(101676) : product.displayPrice + TI18N.GetLang(101677);
        buyBtn.state = isBought ? ButtonState.Disabled : ButtonState.Normal;
        buyBtn.onClick = () => FerrowUtil.Buy(product.id, product.price, product.diamond, TI18N.GetLang(101671), true);
    });
}

/// <summary>What the fund pays at a level. What stands at level 0 comes with the purchase.</summary>
public sealed class UpItemView : Component
{
    public Label desLabel, countLabel;
    public GUISingleButton btn;

    /// <summary>
    /// A negative addition counts as nothing: 100 with -1 gives 100, 100 with 20 gives 120. The
    /// row's label and the page's total both use this, so they agree.
    /// </summary>
    internal static int Diamonds(GrowthFundNode row) => row.reward_item_count + Math.Max(0, row.added_reward_item_count);

    internal void Show(GrowthFundNode row, GetState state, TopUpPage page)
    {
        countLabel.Text = FerrowUtil.Amount(Diamonds(row));
        desLabel.Text = row.level == 0 ? TI18N.GetLang(101668) : TI18N.GetLang(101669) + row.level + TI18N.GetLang(101670);
        btn.text = TI18N.GetLang(state == GetState.AlreadyGet ? 101667 : 101666);
        btn.state = state == GetState.Get ? ButtonState.Normal : ButtonState.Disabled;
        // The handler is set in any state; the button's state, Normal only for Get, is what holds
        // back a claim that is not due.
        btn.onClick = () => page.Take(MessageID.common_opening_server_fund_req, new JsonMap { ["fundId"] = (long)row.id });
    }
}
