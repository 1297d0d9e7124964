/*
 * Shows the achievements panel, with an overview page and one page for each kind, chosen by
 * _index. Opening it or changing tabs asks the server; the answer arrives in ReceiveData, which
 * shows the panel again, and ShowHandler draws the page from the player data. The overview is
 * drawn by two components on the same object: Achieve1_ScrollView for the lists and the level
 * reward, Achieve_ing for points, level and rank. A kind's page sorts its rows into itemDataList,
 * from which the table fills its items as it scrolls.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>All achievements: an overview with points and levels, and a page for each kind.</summary>
public sealed class UIAchieveAll : GUIBase
{
    private const int Overview = 0;

    public GUISingleCheckBoxGroup ReachBox;
    public SceneObject ReachMultList, UnReachMultList;
    public GUISingleButton backBtn, LookAllReward;
    public ScrollView ScrollView;

    private static UIAchieveAll? live;

    private GUISingleCheckBoxGroup CheckBox = null!;
    private SceneObject Achieve1 = null!, EquipUp = null!, lb_Reach_No = null!;
    private UIFantasticTable Grid_hero = null!;
    private AchieveAllNode[] itemDataList = [];
    /// <summary>
    /// 0 for the overview, otherwise the type of the achievements shown. It is also the position of
    /// the tab.
    /// </summary>
    private int _index;
    /// <summary>
    /// Set once the overview has had achievements under way to show; from then on the player's
    /// choice of list is left alone.
    /// </summary>
    private bool hasLooked;

    public static UIAchieveAll? Instance => live.Alive();

    private static UIAchieveData Player => playerData.GetInstance().uiAchieveData;

    /// <summary>Asks how far the player is with all of them.</summary>
    public static void SendReq() => Ask(Overview, C2SMessageType.Active);

    protected override uint[] HearsOf => [MessageID.common_player_achievement_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIAchievePanel;

    /// <summary>Something has changed: points and levels, and the page that is shown.</summary>
    public void Renew()
    {
        // Asked even from a kind's page: the answer for one kind carries no points, level or rank.
        SendReq();
        if (_index != Overview)
            Ask(_index, C2SMessageType.Active);
    }

    public override void ReceiveData(uint messageID) => Show();

    protected override void SetUI(object?[]? uiParams)
    {
        // Without a number in front, the page chosen before stays.
        if (uiParams is [int index, ..])
            _index = index;
        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        live = this;
        base.OnLoad();
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
    }

    protected override void OnLoadData() => Ask(_index, C2SMessageType.ActiveWait);

    protected override void Init()
    {
        (Achieve1, EquipUp) = (Object.Find("Achieve_1")!, Object.Find("EquipUp")!);
        lb_Reach_No = Achieve1.Find("lb_Reach_No")!;
        CheckBox = Object.Find<GUISingleCheckBoxGroup>("Sc_checkbox/CheckBoxs");
        CheckBox.onClick = OnCheckClick;
        CheckBox.setMaskState(_index);
        ReachBox.onClick = OnReachClick;
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        LookAllReward.onClick = static () => Control.ShowGUI(UIPanelID.UIAllReward, EnumOpenUIType.Fullscreen, false, [0]);
        Grid_hero = EquipUp.Find<UIFantasticTable>("SV_un_Reach/Grid_hero");
        // Reads the field at the time of the call, so a list replaced by CreatItem is used without
        // setting this again.
        Grid_hero.onReposition = (row, at, _) => row.GetComponent<Achieve_ItemA>()!.Refesh(itemDataList[at]);
        InitRedDotObserver();
    }

    protected override void ShowHandler()
    {
        Achieve1.Active = _index == Overview;
        EquipUp.Active = _index != Overview;
        if (_index != Overview)
        {
            CreatItem();
            return;
        }

        Achieve1.GetComponent<Achieve1_ScrollView>()!.Start1();
        Achieve1.GetComponent<Achieve_ing>()!.GetAchieve_ing();
        // With nothing to take but some under way, the first look opens the second list. With both
        // empty, hasLooked stays false, and a later answer can still switch.
        if (!hasLooked && Player.achvComp.Length == 0 && Player.achvCompWill.Length > 0)
        {
            // Nothing waits to be taken: what comes next says more than an empty list.
            ReachBox.setMaskState(1);
            // Called directly, so that the lists and the empty notice follow the box whether or
            // not setMaskState reports a click.
            OnReachClick(1, true);
        }

        hasLooked |= Player.achvCompWill.Length > 0;
        ShowText();
    }

    private static void Ask(int kind, C2SMessageType type) =>
        ClientSendDataMgr.GetSingle().GetAchieveSend().SendGetUIAchieveList(type, kind);

    private void OnCheckClick(int index, bool isOn)
    {
        if (index == _index)
            return;
        // Set before ShowHandler, which picks the page by it. The page is drawn from what is
        // already known, then again when the answer to Ask arrives.
        _index = index;
        itemDataList = [];
        ShowHandler();
        EquipUp.Find<UIFantasticScrollView>("SV_un_Reach").ResetPosition();
        Ask(index, C2SMessageType.Active);
    }

    /// <summary>First what can be taken, then what is under way, then what was taken.</summary>
    private void CreatItem()
    {
        // Rows not released are left out. The group outweighs the table's order: one to take with
        // order 9 stands before one under way with order 1. Taken is tested first, so an id in
        // both lists goes to the end.
        itemDataList = [.. UIAchieveData.Rows.Where(row => row.type == _index && row.released == 1)
            .OrderBy(static row => Player.achvReward.Contains((int)row.achievements_id) ? 2
                : Player.achvComp.Contains((int)row.achievements_id) ? 0 : 1)
            .ThenBy(static row => row.order)];
        Grid_hero.TableDataCount = itemDataList.Length;
        Grid_hero.RefreshData();
    }

    private void OnReachClick(int index, bool isOn)
    {
        ReachMultList.Active = index == 0;
        UnReachMultList.Active = index == 1;
        ScrollView.ResetPosition();
        ShowText();
    }

    /// <summary>
    /// The notice belongs to the list of rewards to take, and shows only while that list is open
    /// and empty.
    /// </summary>
    private void ShowText() => lb_Reach_No.Active = ReachMultList.Active && Player.achvComp.Length == 0;

    private void InitRedDotObserver()
    {
        if (GameRedDot.RedDotMgr is not { } badges)
            return;
        var tabs = CheckBox.GetBoxList();
        // Starts at 1 because tab 0 is the overview, which gets the root badge below. Tab 3
        // listens to the key of kind 3, so the tabs must stand in the order of the kinds.
        for (var kind = 1; kind < tabs.Length; kind++)
            badges.AddObserver(GameRedDot.KeyOf(RedDotEnum.Red_Achieve_NonLeaf_Format, kind),
                new CommonRedDotObserver(tabs[kind].Object));
        badges.AddObserver(RedDotEnum.Red_Achieve_Root_NonLeaf, new CommonRedDotObserver(tabs[Overview].Object));
    }
}

/// <summary>Lists of the overview, and the reward of the next level.</summary>
public sealed class Achieve1_ScrollView : Component
{
    private const int Take = 100055, NotReached = 100056, RewardOf = 100057;

    public RootContext View;
    public GUISingleButton GetBtn_Lv;

    private readonly UIAchieveContext m_Context = new();
    private List<ItemData> iteamDate = [];
    /// <summary>
    /// The level on offer, not the one the player has. Achieve_rew sets it together with iteamDate,
    /// and the claim uses both.
    /// </summary>
    private int Level;

    private static UIAchieveData Player => playerData.GetInstance().uiAchieveData;

    /// <summary>
    /// Runs each time the overview is drawn; Refill replaces the former rows.
    /// </summary>
    public void Start1()
    {
        m_Context.Items.Refill(Rows(Player.achvComp));
        m_Context.Items2.Refill(Rows(Player.achvCompWill));
        Achieve_rew();
    }

    protected override void OnCreated()
    {
        View.SetContext(m_Context);
        GetBtn_Lv.onClick = OnGetBtn_Lv;
        GameRedDot.RedDotMgr?.AddObserver(RedDotEnum.Red_Achieve_Reward_Leaf, new CommonRedDotObserver(GetBtn_Lv.Object));
    }

    /// <summary>
    /// Goes through the table rather than the ids, so rows come in table order and an id without a
    /// row is dropped.
    /// </summary>
    private static IEnumerable<ItemContext> Rows(int[] ids) =>
        UIAchieveData.Rows.Where(row => ids.Contains((int)row.achievements_id)).Select(AchieveRows.Describe);

    /// <summary>The lowest level whose reward wasn't taken; the last one when all were.</summary>
    private void Achieve_rew()
    {
        // Levels that give nothing are skipped, so they never hold up the next reward. With
        // rewards at 2 and 4 and level 2 taken, a player at level 3 is shown 4 as not reached.
        var levels = UIAchieveData.Levels.Where(static row => row.itemsItem?.Length > 0).ToArray();
        if ((levels.FirstOrDefault(static row => !UIAchieveData.achvLvReward.Contains(row.achieve_lv)) ?? levels.LastOrDefault())
            is not { } next)
            return;
        Level = next.achieve_lv;
        // The second test matters when all were taken: the last level is then shown again, but
        // can't be claimed twice.
        var canTake = UIAchieveData.jindu_level >= Level && !UIAchieveData.achvLvReward.Contains(Level);
        GetBtn_Lv.SetState(canTake ? ButtonState.Normal : ButtonState.Disabled);
        GetBtn_Lv.text = TI18N.GetLang(canTake ? Take : NotReached);
        Object.Find<Label>("pn_DengJiNum/lb_ts").Text = TI18N.GetLang(RewardOf) + Level;
        iteamDate = RewardClaim.Things(next.itemsItem);
        RewardSlot.Fill(Object.Find("pn_DengJiNum/Grid_icon")!, "Prefab/UIPanel/sp_reward", iteamDate);
    }

    private void OnGetBtn_Lv()
    {
        GetBtn_Lv.SetState(ButtonState.Disabled);
        JiangLi_icons.Claim(Level, iteamDate, null, () =>
        {
            // A refusal works the button out anew from the player data instead of simply enabling
            // it.
            if (this != null)
                Achieve_rew();
        });
    }

    public sealed class UIAchieveContext : DataContext
    {
        public DataList<ItemContext> Items { get; } = [];

        public DataList<ItemContext> Items2 { get; } = [];
    }
}

/// <summary>Points of each kind and of all, the level, and the place among all players.</summary>
public sealed class Achieve_ing : Component
{
    private const int Unranked = 101871;

    public void GetAchieve_ing()
    {
        var state = playerData.GetInstance().uiAchieveData;
        // The full score of a kind is the sum of the points of its rows: rows worth 10, 20 and 20
        // make 50. Each kind in the table is looked up under its number, such as lb_achieve_3.
        var most = UIAchieveData.Rows.ToLookup(static row => row.type, static row => row.achievements_schedule);
        foreach (var kind in most)
            ShowBar($"pn_chengjiudian/Grid_achieve/lb_achieve_{kind.Key}", "Label", state.achieveing.GetValueOrDefault(kind.Key),
                kind.Sum());
        ShowBar("pn_chengjiudian/jindu_hand", "Label", state.jindu_hand, most.Sum(static kind => kind.Sum()));
        TextOf("pn_DengJiNum/Lb_Numlevel", FerrowUtil.Amount(UIAchieveData.jindu_level));

        // Whoever has the last level has a full bar.
        var next = UIAchieveData.Levels.FirstOrDefault(static row => row.achieve_lv > UIAchieveData.jindu_level)
            ?? UIAchieveData.Levels.LastOrDefault();
        // Takes the first level above the player's, which relies on the table running upwards. At
        // the last level the needed points stand in for the player's own, so 500 reads as 500/500.
        // An empty table gives 0/0 and an empty bar.
        var needed = (int)(next?.achieve_count ?? 0);
        ShowBar("pn_DengJiNum/fill_dengji", "dengji",
            next?.achieve_lv > UIAchieveData.jindu_level ? state.jindu_level_sli : needed, needed);
        // The present rank is written first, since the action only reports changes.
        OnChangeValue(state.AllServiceRanking);
        state.allServiceRankAction = OnChangeValue;
    }

    /// <summary>
    /// The player data holds the action beyond this component's life; left in place, the next
    /// change of rank would write to a destroyed label.
    /// </summary>
    protected override void OnDestroyed() => playerData.GetInstance().uiAchieveData.allServiceRankAction = null;

    private void OnChangeValue(int place) =>
        TextOf("pn_DengJiNum/paiming_lb", place != 0 ? FerrowUtil.Amount(place) : TI18N.GetLang(Unranked));

    private void TextOf(string path, string text) => Object.Find<Label>(path).Text = text;

    /// <summary>
    /// The label must be a child of the bar. Points aren't capped in the text.
    /// </summary>
    private void ShowBar(string path, string label, int points, int most)
    {
        Object.Find<Slider>(path).Value = most > 0 ? (float)points / most : 0;
        TextOf($"{path}/{label}", $"{points}/{most}");
    }
}
