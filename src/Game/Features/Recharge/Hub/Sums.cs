/*
 * Draws two event pages: rewards for a monthly sum, topped up or spent, and the daily top-up with
 * its boxes. Refresh asks the server, hands the reply to Begin, and joins its states with the
 * bonus rows of the matching type. The views and boxes then claim through Take, with the row's id
 * as "wannaId". ShowLeft puts the remaining time it is given into the page's own label.
 * AccumulativeObjCtrl serves both sums, and IsSpending decides which one is asked for and drawn.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Rewards for what was topped up this month, or for what was spent.</summary>
public sealed class AccumulativeObjCtrl : TopUpEvent
{
    private const int ForBuying = 2, ForSpending = 3;

    public Label countDownTipText, accumulativeTipText;
    public Grid grid;
    public SceneObject accumulativeItemPrefab;

    /// <summary>Leads to the rewards of the player's first week, as long as there are any.</summary>
    public GUISingleButton firstWeekBtn;

    /// <summary>
    /// Must be set before Refresh, which reads it once at its start; changing it alone redraws
    /// nothing.
    /// </summary>
    [NotContent] public bool IsSpending;

    public override void Refresh()
    {
        // A copy for the callbacks, so that each knows which sum it was asked for even if the
        // field changes in the meantime.
        var isSpending = IsSpending;
        firstWeekBtn.onClick = () => CityWays.OpenBeside(UIPanelID.UI7DayCharge, isSpending ? 1 : 0);
        SevenDayModel.Ask(isSpending, () =>
        {
            // The answer can come when the page is already gone, and then its button must not be
            // touched.
            if (this != null)
                firstWeekBtn.Object.Active = SevenDayModel.Of(isSpending).IsOpen;
        });
        Ask(isSpending ? MessageID.common_accumulate_consumption_list_req : MessageID.common_accumulate_recharge_list_req,
            reply =>
        {
            // Meanwhile the player may look at the other one.
            if (isSpending != IsSpending)
                return;
            Begin(reply);
            var sum = AscertainUtil.TryGetInt(reply, "accumulateSum", 0);
            accumulativeTipText.Text =
                $"{TI18N.GetLang(isSpending ? 101552 : 101550)}[2DD740]{FerrowUtil.Amount(sum)}{TI18N.GetLang(101551)}";
            // The two replies differ in shape. Spending sends entries such as id 5 with st 1,
            // while buying uses the id itself as the key, 5 with the value 1. Both become "5"
            // leading to 1, so the rows below need only one lookup. A repeated id would make
            // ToDictionary throw.
            var states = isSpending
                ? Maps(reply, "state").ToDictionary(static state =>
                    $"{AscertainUtil.TryGetLong(state, "id", 0)}", static state => AscertainUtil.TryGetInt(state, "st", -1))
                : Maps(reply, "state").SelectMany(static state =>
                    state.Keys.Select(key => (key, AscertainUtil.TryGetInt(state, key, -1)))).ToDictionary();
            var rows = Bonuses(isSpending ? ForSpending : ForBuying).OrderBy(static row => row.condition).ToArray();
            // A row without a state in the reply counts as NotGet.
            foreach (var (view, row) in Rows<AccumulativeItemView>(grid, accumulativeItemPrefab, rows.Length).Zip(rows))
                view.Show(row, isSpending, (GetState)states.GetValueOrDefault($"{row.id}", -1), sum, this);
        });
    }

    protected override void ShowLeft(string left) => countDownTipText.Text = TI18N.GetLang(101564) + left;
}

/// <summary>A reward for a sum, and what is missing.</summary>
public sealed class AccumulativeItemView : Component
{
    public Label accumulativeTipText, differenceTipText, accumulativeTypeText;
    public Grid grid;
    public GUISingleButton btn;
    public Sprite accumulativeChargeBgSprite;
    public SceneObject haveToGetObj;

    internal void Show(RechargeBonusNode row, bool isSpending, GetState state, int sum, TopUpPage page)
    {
        accumulativeTypeText.Text = TI18N.GetLang(isSpending ? 101559 : 101558);
        accumulativeChargeBgSprite.SpriteName = isSpending ? "golden-chest" : "silver-chest";
        accumulativeTipText.Text = FerrowUtil.Amount(row.condition) + TI18N.GetLang(101560);
        TopUpPage.Icons(grid, row.rewardItem, SovereignWelfareTipPosType.Accumulative);
        // With a condition of 500 and a sum of 320, NotGet shows 180 as missing. The lower bound
        // of 0 keeps a negative number away when the sum is already reached but the state still
        // says NotGet.
        differenceTipText.Text = state switch
        {
            GetState.NotGet =>
                TI18N.GetLang(101555) + FerrowUtil.Amount(Math.Max(0, row.condition - sum)) + TI18N.GetLang(101556),
            GetState.Get => TI18N.GetLang(101557),
            _ => " ",
        };
        (btn.Object.Active, haveToGetObj.Active) = (state != GetState.AlreadyGet, state == GetState.AlreadyGet);
        btn.state = state == GetState.Get ? ButtonState.Normal : ButtonState.Disabled;
        btn.onClick = () =>
            page.Take(isSpending ? MessageID.common_accumulate_consumption_get_reward_req
                : MessageID.common_accumulate_recharge_get_reward_req,
            new JsonMap { ["wannaId"] = (long)row.id });
    }
}

/// <summary>A little every day: a gift for each day of the week with a top-up, and boxes for several such days.</summary>
public sealed class DayChargeObjCtrl : TopUpEvent
{
    private const int ForDay = 4, ForDays = 5;

    public Label countDownNumLabel, diamondChargeNumLabel;
    public GUISingleButton extraButton;
    public List<SceneObject> rewardButtonList;
    public Grid grid;
    public Slider slider;

    public override void Refresh() => Ask(MessageID.common_everyday_recharge_req, reply =>
    {
        Begin(reply);
        var sum = AscertainUtil.TryGetInt(reply, "daySum", 0);
        // The day's gift is the first row of its type. Boxes and states are matched by position
        // only, so both must keep their order.
        var (day, boxes, states) = (Bonuses(ForDay).FirstOrDefault(), Bonuses(ForDays).ToArray(), Maps(reply, "state").ToArray());
        diamondChargeNumLabel.Text = TI18N.GetLang(101591) + FerrowUtil.Amount(sum) + TI18N.GetLang(101592)
            + FerrowUtil.Amount(Math.Max(0, (day?.condition ?? 0) - sum)) + TI18N.GetLang(101593);
        Icons(grid, day?.rewardItem, SovereignWelfareTipPosType.Day);
        // Zip stops at the shortest list: with five boxes in the scene but three rows or states,
        // the last two boxes are left as they were.
        foreach (var (box, (row, state)) in rewardButtonList.Zip(boxes.Zip(states)))
            ShowBox(box, row, (GetState)AscertainUtil.TryGetInt(state, "extraState", -1));

        // The bar ends at the box of the last full day.
        var full = states.Count(static state => AscertainUtil.TryGetInt(state, "rewarded", -1) != (int)GetState.NotGet);
        // The first box stands at the bar's start, hence the minus one. With five boxes, three
        // full days give 2 / 4 = 0.5, and no full day gives -0.25, which is raised to 0.
        slider.Value = Math.Clamp((full - 1f) / (rewardButtonList.Count - 1), 0, 1);

        // A waiting gift of any listed day counts, not just today's. Without a row for the day the
        // condition is 0, so the day counts as done.
        var (waits, isDone) = (states.Any(static state => AscertainUtil.TryGetInt(state, "rewarded", -1) == (int)GetState.Get),
            sum >= (day?.condition ?? 0));
        // A waiting gift goes before the rest, so the button stays usable after today's sum is
        // reached. It is disabled only when the sum is reached and nothing waits; otherwise it
        // leads to the top-up panel.
        extraButton.text = TI18N.GetLang(waits ? 102063 : isDone ? 102272 : 102232);
        extraButton.state = isDone && !waits ? ButtonState.Disabled : ButtonState.Normal;
        extraButton.onClick = () =>
        {
            if (waits)
                Take(MessageID.common_everyday_recharge_get_reware_req, Wanted(boxes[0], 0));
            else
                UIChargeMgr.ShowChargePanel(OpenChargePanelType.Charge, playerData.GetInstance().selfData.vip);
        };
    });

    protected override void ShowLeft(string left) => countDownNumLabel.Text = "[2DD740]" + left;

    /// <summary>
    /// The type tells the claims apart: 0 comes from the page's button, 1 from a box.
    /// </summary>
    private static JsonMap Wanted(RechargeBonusNode row, int type) =>
        new() { ["wannaId"] = (long)row.id, ["type"] = type, ["date"] = 0 };

    /// <summary>A box can be opened, or looked into.</summary>
    private void ShowBox(SceneObject box, RechargeBonusNode row, GetState state)
    {
        // Set for both outcomes, so a box that was grey gets its colour back when a later reply no
        // longer says AlreadyGet.
        foreach (var picture in box.GetComponentsBelow<Sprite>())
            picture.Grey = state == GetState.AlreadyGet;
        box.Find("RedDot")!.Active = state == GetState.Get;
        // Only a waiting box sends a claim. One not yet earned or already emptied just shows its
        // contents.
        Notices.Of(box).Click = _ =>
        {
            if (state == GetState.Get)
                Take(MessageID.common_everyday_recharge_get_reware_req, Wanted(row, 1));
            else
                UIMoreShowPanel.Open(RewardClaim.Things(row.rewardItem));
        };
    }
}
