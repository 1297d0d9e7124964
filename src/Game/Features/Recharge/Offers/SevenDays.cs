/*
 * Shows the rewards for topping up and for spending in the first week, on two tabs of one panel. A
 * tab sets isSpending and calls Refresh, which asks the server through SevenDayModel; the reply
 * fills the static model of that side, and only then is a row drawn for each place. Rows read the
 * model and the bonus table by place, so the model must be filled before OnInfo runs. A claim,
 * granted or refused, leads back to Refresh.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What was topped up and spent in the player's first week, and how its rewards stand. Those go by their place in the table, from
/// 1 on.
/// </summary>
[PerAccount]
public sealed class SevenDayModel
{
    /// <summary>What these replies call a success.</summary>
    private const int Done = 1;

    private static SevenDayModel buying = new(), spending = new();

    /// <summary>
    /// The places split by state: not reached yet, ready to take, and taken. Take replaces all
    /// three together.
    /// </summary>
    private int[] CantList = [], CanList = [], CompList = [];

    public long rechargeAllNum { get; private set; }

    /// <summary>The week goes on, or something waits.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>
    /// Builds a new array of the whole table at each read. Place 1 is index 0, so the places depend
    /// on the order in which the rows come.
    /// </summary>
    public static RechargeBonusNode[] rechargeBonus => [.. Tables.Rows<RechargeBonusNode>()];

    /// <summary>The places of the rewards.</summary>
    public IEnumerable<int> Places => CantList.Concat(CanList).Concat(CompList).Order();

    public static SevenDayModel Of(bool isSpending) => isSpending ? spending : buying;

    /// <summary>Asks the server how things stand.</summary>
    internal static void Ask(bool isSpending, Action done) =>
        RewardClaim.Ask(isSpending ? MessageID.server_open_consumption_list_req : MessageID.server_open_recharge_list_req, [],
            reply =>
        {
            // The model is filled before done runs, because done draws from it.
            Of(isSpending).Take(reply);
            done();
        }, success: Done);

    /// <summary>
    /// Leaves the model untouched in both outcomes; the caller has to ask again to see the new
    /// state.
    /// </summary>
    internal static void Claim(bool isSpending, int place, Action done, Action refused) =>
        RewardClaim.Ask(isSpending ? MessageID.server_open_consumption_reward_req : MessageID.server_open_recharge_reward_req,
            new JsonMap { ["id"] = place },
            _ => done(), refused, Done);

    /// <summary>
    /// CompList is looked at first, so a place that is also in CanList counts as taken. A place in
    /// neither of the two is NotGet.
    /// </summary>
    internal GetState StateOf(int place) =>
        CompList.Contains(place) ? GetState.AlreadyGet : CanList.Contains(place) ? GetState.Get : GetState.NotGet;

    /// <summary>
    /// Tolerates gaps in the reply: a list that is missing or no int array becomes empty, a missing
    /// count is 0, and a missing isOpen counts as open.
    /// </summary>
    private void Take(JsonMap reply)
    {
        (CantList, CanList, CompList) = (Places("list1"), Places("list2"), Places("list3"));
        (rechargeAllNum, IsOpen) = (AscertainUtil.TryGetLong(reply, "count", 0),
            AscertainUtil.TryGetInt(reply, "isOpen", 1) != 0);

        int[] Places(string key) => reply.GetValueOrDefault(key) as int[] ?? [];
    }
}

/// <summary>Rewards for what was topped up in the first week, and for what was spent.</summary>
public sealed class UI7DayCharge : GUIBase
{
    public GUISingleButton closeBtn;
    public SevenDaysGiftsMag days;
    public Grid grid;
    public SceneObject pattern;

    private bool isSpending;

    public override UIPanelID GetUIKey() => UIPanelID.UI7DayCharge;

    protected override void SetUI(object?[]? uiParams)
    {
        // Only a first parameter of the int 1 opens the spending side; null, an empty array or
        // another value opens topping up.
        isSpending = uiParams is [1, ..];
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        closeBtn.onClick = () =>
        {
            Control.HideGUI(GetUIKey());
            UISovereignWelfarePanel.RefreshOpen();
        };
        days.Chosen = index =>
        {
            isSpending = index == 1;
            Refresh();
        };
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // Refresh is not called here. The request starts from days.Chosen, which the tabs' onClick
        // invokes, so Init must have set it by then.
        days.CheckBoxsDay.DefauleIndex = isSpending ? 1 : 0;
    }

    private void Refresh()
    {
        var asked = isSpending;
        SevenDayModel.Ask(asked, () =>
        {
            // Meanwhile the player may look at the other one.
            if (this == null || asked != isSpending)
                return;
            var places = SevenDayModel.Of(asked).Places.ToArray();
            foreach (var (view, place) in TopUpPage.Rows<sevenDayChargeItem>(grid, pattern, places.Length).Zip(places))
                view.OnInfo(place, asked, Refresh);
        });
    }
}

/// <summary>A reward of the first week.</summary>
public sealed class sevenDayChargeItem : Component
{
    private const string Quiet = "[ACD5FFFF]", Bright = "[FFFFFFFF]";

    public SceneObject icon;

    internal void OnInfo(int place, bool isSpending, Action changed)
    {
        // Places start at 1 and the array at 0, so place 3 reads rechargeBonus[2]. The place must
        // lie between 1 and the number of rows.
        var (model, row) = (SevenDayModel.Of(isSpending), SevenDayModel.rechargeBonus[place - 1]);
        var (sum, state, things) = (model.rechargeAllNum, model.StateOf(place), RewardClaim.Things(row.rewardItem));
        // The total is given in full, but the progress stops at the condition: with 800 topped up
        // and a condition of 500, the figures are 800, then 500/500.
        Object.Find<Label>("Des").Text = string.Concat(
            [Quiet, TI18N.GetLang(100050), Bright, FerrowUtil.Amount(sum), Quiet, TI18N.GetLang(100051), "\n\n",
                TI18N.GetLang(100052), "(", Bright,
                    $"{FerrowUtil.Amount(Math.Min(sum, row.condition))}/{FerrowUtil.Amount(row.condition)}", Quiet,
                    TI18N.GetLang(100053)]);
        GreatIcon(things);
        Object.Find("AllReadyGet")!.Active = state == GetState.AlreadyGet;
        var button = Object.Find<GUISingleButton>("GetBtn");
        button.Object.Active = state != GetState.AlreadyGet;
        button.SetState(state == GetState.Get ? ButtonState.Normal : ButtonState.Disabled);
        button.onClick = () =>
        {
            // Disabled while the claim is under way. Either outcome calls changed, and the redraw
            // that follows sets the button by the state the server then gives.
            button.SetState(ButtonState.Disabled);
            SevenDayModel.Claim(isSpending, place, () =>
            {
                RewardClaim.Show(things);
                changed();
            }, changed);
        };
    }

    /// <summary>
    /// Cells are added until there are enough, and those left over are hidden, not destroyed: with
    /// 3 things and 5 cells, cells 3 and 4 are switched off. A row may serve another place after a
    /// refresh, so picture, count and click are set again each time.
    /// </summary>
    private void GreatIcon(List<ItemData> things)
    {
        var grid = Object.Find("7Dayicon_grid")!;
        while (grid.Children.Count < things.Count)
            icon.Copy(grid);
        foreach (var (at, cell) in grid.Children.ToArray().Index())
        {
            cell.Active = at < things.Count;
            if (!cell.Active)
                continue;
            var thing = things[at];
            ItemLook.DrawIcon(cell.GetComponent<Sprite>()!, thing);
            cell.Find<Sprite>("cheek").SpriteName = ItemData.GetFrameByGradeType(thing.GradeTYPE);
            cell.Find<Label>("num").Text = FerrowUtil.Amount(thing.Count);
            Notices.Of(cell).Click = _ => ItemLook.Tip(thing);
        }

        grid.GetComponent<Grid>()!.LayOut();
    }
}

/// <summary>Tabs that stick out from behind a page; the chosen one further than the others.</summary>
public sealed class SevenDaysGiftsMag : Component
{
    private const float Rise = 30;

    public GUISingleCheckBoxGroup CheckBoxsDay;

    [NotContent] public Action<int>? Chosen;

    private SceneObject? BoxsDay;

    protected override void OnCreated() => CheckBoxsDay.onClick = OnCheckBoxsDay;

    private void OnCheckBoxsDay(int index, bool boo)
    {
        var tab = CheckBoxsDay.GetBoxList()[index].Object;
        // Lift moves a tab from where it stands, so a second click on the chosen one must not
        // raise it again. The former tab drops by the same 30 it had risen; at the first click
        // there is none, and Lift skips the null.
        if (tab != BoxsDay)
        {
            Lift(BoxsDay, -Rise);
            Lift(BoxsDay = tab, Rise);
        }

        // Runs for a click on the chosen tab too, which makes the page ask the server again.
        Chosen?.Invoke(index);

        static void Lift(SceneObject? tab, float by)
        {
            if (tab != null)
                tab.LocalPosition += new System.Numerics.Vector3(0, by, 0);
        }
    }
}
