/*
 * Runs the festival panel: days, tabs, goals, bargain and countdown. Choosing a day or taking a
 * reward calls Renew, which asks CarnivalManager for the state; its answer runs ChangeToggle,
 * which redraws locks, red dots and the current tab through CreateItem. Changing the tab calls
 * CreateItem directly and uses the goals already held. Days and tabs count from 0 here, but
 * requests and the bargain's table count days from 1. CarnivalItemView claims a single goal and
 * then calls Renew through the static Instance.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// The festival of a newcomer's first days: goals on three tabs for each day, a bargain on the fourth, and a hero for having done
/// much.
/// </summary>
public sealed class UICarnivalMgr : GUIBase
{
    private const int BargainTab = 3, Offer = 103;

    public SceneObject[] locks;
    public Label[] tabLabel;
    public CarnivalBtnChangeColor[] tabs;
    public SceneObject iconPrefab, severItemPrefab, scrollViewTrans;
    public AllRewardObjCtrl allRewardObjCtrl;
    public GiftBagView giftBagView;
    public GUISingleButton allRewardBtn;
    public Label countDownTimeLabel, countDownDayLabel;

    private static UICarnivalMgr? live;

    private GUISingleCheckBoxGroup CheckBoxs = null!;
    private SceneObject grid = null!;
    private int currentDayIndex, currentToggleIndex;

    public static UICarnivalMgr? Instance => live.Alive();

    public override UIPanelID GetUIKey() => UIPanelID.UICarnival;

    /// <summary>Something was taken: asks anew.</summary>
    public void Renew() => CarnivalManager.Ask(currentDayIndex + 1, () =>
    {
        // The panel may have been closed before the answer came.
        if (this != null)
            ChangeToggle();
    });

    protected override void OnLoad()
    {
        live = this;
        base.OnLoad();
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Diamond]);
        IsFullScreenUI = true;
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void Init()
    {
        CheckBoxs = Object.Find<GUISingleCheckBoxGroup>("CheckBoxs");
        grid = scrollViewTrans.Find("grid")!;
        CheckBoxs.onClick = (day, _) => OnCheckBoxs(day);
        Object.Find<GUISingleButton>("BackBtn").onClick = () => Control.HideGUI(GetUIKey());
        allRewardBtn.onClick = () => allRewardObjCtrl.Open();
        for (var i = 0; i < tabs.Length; i++)
        {
            // Each button needs its own copy, since the lambdas would otherwise share i and all
            // see its final value.
            var tab = i;
            tabs[i].GetComponent<GUISingleButton>()!.onClick = () => CreateItem(tab);
        }

        if (GameRedDot.RedDotMgr is { } badges)
            badges.AddObserver(RedDotEnum.Red_Carnival_TargetReward_Leaf, new CommonRedDotObserver(allRewardBtn.Object));
        SetTabLabel();
        Renew();
        CallEvery(OnOneSecondFunc, 1, 1);
    }

    protected override void OnRelease()
    {
        // Another full-screen panel still open keeps the models hidden.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        base.OnRelease();
    }

    private void OnCheckBoxs(int day)
    {
        if (day == currentDayIndex)
            return;
        // With CurrentDay 3, indexes 0 to 2 are open. A press on index 3 puts the mark back on the
        // day that is shown.
        if (day >= CarnivalManager.CurrentDay)
        {
            CheckBoxs.setMaskState(currentDayIndex);
            return;
        }

        (currentDayIndex, currentToggleIndex) = (day, 0);
        CheckBoxs.setMaskState(day);
        SetTabLabel();
        Renew();
    }

    private void SetTabLabel()
    {
        var names = CarnivalManager.Days.ElementAtOrDefault(currentDayIndex)?.typename?.value ?? [];
        // Labels and names may differ in number, so only the pairs that exist are written.
        for (var i = 0; i < Math.Min(tabLabel.Length, names.Count); i++)
            tabLabel[i].Text = TI18N.GetLang(names[i]);
    }

    /// <summary>
    /// Goals that can be taken are sorted to the front, so looking at the first is enough. An empty
    /// tab is not waiting.
    /// </summary>
    private static bool IsWaiting(int day, int tab) =>
        CarnivalManager.GetWhichDayAndTabData(day, tab) is [{ Info.state: CarnivalRewardState.Reward }, ..];

    private void ChangeToggle()
    {
        // Shows the countdown at once and not only at the next tick.
        OnOneSecondFunc();
        for (var day = 0; day < locks.Length; day++)
        {
            locks[day].Active = day >= CarnivalManager.CurrentDay;
            // A locked day shows no dot, and the bargain tab is not counted.
            locks[day].Parent!.Find("RedDot")!.Active = !locks[day].Active
                && Enumerable.Range(0, BargainTab).Any(tab => IsWaiting(day, tab));
        }

        for (var tab = 0; tab < BargainTab; tab++)
            tabs[tab].Object.Find("RedDot")!.Active = IsWaiting(currentDayIndex, tab);
        CreateItem(currentToggleIndex);
    }

    private void CreateItem(int tab)
    {
        // Compared before the index is overwritten. A redraw of the same tab, as after a claim,
        // then keeps the scroll position.
        var isOther = tab != currentToggleIndex;
        currentToggleIndex = tab;
        for (var i = 0; i < tabs.Length; i++)
            tabs[i].Show(i == tab);
        scrollViewTrans.Active = tab != BargainTab;
        giftBagView.Object.Active = tab == BargainTab;
        if (tab == BargainTab)
        {
            giftBagView.Show(currentDayIndex + 1, iconPrefab);
            return;
        }

        var goals = CarnivalManager.GetWhichDayAndTabData(currentDayIndex, tab);
        var rows = grid.Children.ToList();
        // Rows are reused: going from 3 goals to 5 copies two more, and going back hides those
        // two.
        while (rows.Count < goals.Length)
            rows.Add(severItemPrefab.Copy(grid));
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i].Active = i < goals.Length;
            if (i < goals.Length)
                rows[i].GetComponent<CarnivalItemView>()!.Show(goals[i].Row, goals[i].Info, iconPrefab);
        }

        // Laid out only after the rows have been shown or hidden.
        grid.GetComponent<Grid>()!.LayOut();
        if (isOther)
            scrollViewTrans.GetComponent<ScrollView>()!.ResetPosition();
    }

    private void OnOneSecondFunc()
    {
        // CurrentDay is 0 until the first answer. Without this check the remaining time of 0 would
        // close the panel before the data arrives.
        if (CarnivalManager.CurrentDay == 0)
            return;
        // The part before the bar is the day text and the part after it the time; a missing second
        // part leaves that label empty.
        var parts = FerrowUtil.ToFomatTime(CarnivalManager.RemainTime, 1).Split('|');
        (countDownDayLabel.Text, countDownTimeLabel.Text) = (parts[0], parts.ElementAtOrDefault(1) ?? "");
        if (CarnivalManager.RemainTime > 0)
            return;
        // When time runs out, the offer's entry is told to hide before the panel closes itself.
        EventManager.Instance.Trigger(new Evt_FunctionID(new TimeLimitData { giftBagID = Offer }, isShow: false));
        Control.HideGUI(GetUIKey());
    }
}

/// <summary>A kind of goals. The chosen one is lit.</summary>
public sealed class CarnivalBtnChangeColor : Component
{
    public void Show(bool isChosen)
    {
        GetComponent<Sprite>()!.SpriteName = isChosen ? "new_jnh_xiaoanniuliang" : "jnh_xiaoanniu";
        Object.Find<Label>("Label").Colour = isChosen ? Colour.White : Global.carnivalChangeLabelNomalColor;
    }
}

/// <summary>A goal of the festival, and what one gets for it. It stands on paper.</summary>
public sealed class CarnivalItemView : Component
{
    private const int OfGrade = 9, OfColour = 13, Grades = 102180, Colours = 101409;

    private static readonly Colour Ink = Colour.FromBytes(148, 82, 79);

    public Label conditionText, currenAndConditionText;
    public SceneObject grid, getSprite;
    public GUISingleButton stateBtn;

    public void Show(CarnivalTargetDetail target, CarnivalInfo info, SceneObject icon)
    {
        var values = target.value?.value ?? [];
        var text = TI18N.GetLang(target.conditionLanguage);
        for (var i = 0; i < values.Count; i++)
        {
            // Only the second value of these two conditions is a text key offset: 4 with OfGrade
            // gives text 102184, and 3 with OfColour gives 101412. Other values are written as
            // amounts.
            var value = (i, target.conditionId) switch
            {
                (1, OfGrade) => TI18N.GetLang(Grades + values[1]),
                (1, OfColour) => TI18N.GetLang(Colours + values[1]),
                _ => FerrowUtil.Amount(values[i]),
            };
            // Value 0 replaces [@$param0] in the text, value 1 replaces [@$param1], and so on.
            text = text.Replace($"[@$param{i}]", value, StringComparison.Ordinal);
        }

        conditionText.Text = text;
        // The first value is the amount to reach. Without values it is 0 and the label reads as
        // reached, while the button still follows info.state.
        var goal = values.FirstOrDefault();
        var isReached = info.currentValue >= goal;
        currenAndConditionText.Colour = isReached ? Ink : Colour.White;
        currenAndConditionText.Text = isReached ? $"{info.currentValue} / {goal}"
            : $"[e00b00]{info.currentValue}[-][94524F] / {goal}[-]";
        var things = Loots.Things(target.reward);
        FestivalThings.Fill(grid, icon, things);
        ChangeState(info.state);
        stateBtn.onClick = () =>
        {
            // Goto is used only for its look, a disabled button, while the request runs;
            // info.state is not changed. Both outcomes call Renew, which shows the row again from
            // the server's answer.
            ChangeState(CarnivalRewardState.Goto);
            RewardClaim.Ask(MessageID.carnival_detail_reward_req, new JsonMap { ["id"] = target.ID }, _ =>
            {
                RewardClaim.Show(things);
                UICarnivalMgr.Instance?.Renew();
            }, static () => UICarnivalMgr.Instance?.Renew());
        };
    }

    private void ChangeState(CarnivalRewardState state)
    {
        // RewardDone shows the sprite in place of the button, Reward an active button, and Goto a
        // disabled one.
        getSprite.Active = state == CarnivalRewardState.RewardDone;
        stateBtn.Object.Active = !getSprite.Active;
        stateBtn.SetState(state == CarnivalRewardState.Reward ? ButtonState.Normal : ButtonState.Disabled);
    }
}

/// <summary>Things of the festival in their frames.</summary>
internal static class FestivalThings
{
    public static void Fill(SceneObject grid, SceneObject pattern, List<ItemData> things)
    {
        var layout = grid.GetComponent<Layout>()!;
        // Goal rows are reused, so icons from the goal shown before are hidden before the new ones
        // are put in.
        FerrowUtil.HideItem(layout);
        foreach (var thing in things)
            FerrowUtil.CreateIconItem(layout, pattern, thing, SovereignWelfareTipPosType.None, false);
        layout.LayOut();
    }
}
