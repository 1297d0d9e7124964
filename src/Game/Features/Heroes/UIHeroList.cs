/*
 * Keeps one ordered list of released heroes and draws the chosen tab's part of it as rows that are
 * reused. OnLoad fills the list; until then ShowHeroes does nothing. Opening the panel and the
 * replies named in HearsOf both go through ShowHeroes, where Order sorts the heroes before
 * ShowRows fills the rows. A tab click only changes the class and runs ShowRows, so the order
 * stays as it was. The side task that is being guided can move one of the player's heroes to the
 * very front.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// All heroes of the game: first those whom the player can summon, then their own, then the others. Tabs show one class alone.
/// </summary>
public sealed partial class UIHeroList : GUIBase
{
    private const string RowTemplate = "Prefab/UIPanel/HeroListItem";

    /// <summary>Side tasks that lead to a hero.</summary>
    private const int SoupForSkerry = 10901, BetterSkill = 11001, SecondStar = 11501, BetterColour = 12401, KnownFriends = 14001;
    private const long Skerry = 201000900;

    /// <summary>The list on the screen.</summary>
    public static UIHeroList? instance;

    /// <summary>Called when the player goes back.</summary>
    public OnClosePanel? OnClose;

    public GUISingleButton backBtn;

    /// <summary>The tabs' places are values of <see cref="HeroType"/>.</summary>
    public GUISingleCheckBoxGroup typeHeroTab;

    /// <summary>The heroes in the order in which they are shown, whatever the tab.</summary>
    public List<HeroData> heroList = [];

    /// <summary>Those whose soul stones are enough.</summary>
    public List<HeroPbData> summonList = [];

    public HeroType heroType;

    /// <summary>Red points that the server lights.</summary>
    public List<RedPoint> RPointList = [];

    /// <summary>The rows; row i shows entry i of <see cref="GetHeroData"/>.</summary>
    public List<ItemHeroList> _goList = [];

    /// <summary>Greets who was summoned as long as there is no greater entrance.</summary>

    private SceneObject HeroListScrollView;
    private Grid grid;

    public delegate void OnClosePanel();

    /// <summary>The hero whose summon was asked for last.</summary>
    public HeroPbData? summmonHero { get; set; }

    private static playerData Player => playerData.GetInstance();

    /// <summary>The hero to whom a side task leads; 0 without one.</summary>
    internal static long GuidedHero =>
        SublineTaskManager.Instance is { isSublineGuide: true, startTaskId: var task } ? FindHeroFor(task)?.id ?? 0 : 0;

    protected override uint[] HearsOf =>
    [
        MessageID.common_upgrade_hero_level_ret, MessageID.common_upgrade_hero_star_ret, MessageID.common_break_through_hero_ret,
        MessageID.common_update_hero_list_ret, MessageID.common_update_item_list_ret, MessageID.common_change_hero_skin_ret,
        MessageID.common_buy_and_use_hero_skin_ret, MessageID.common_soulgem_exchange_hero_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UIHeroList;

    /// <summary>What the chosen tab shows; null when no hero is of that class.</summary>
    public List<HeroData>? GetHeroData()
    {
        // Under All this is heroList itself, not a copy, so callers must only read it. Under
        // another tab a hero comes once for each entry of describe that equals the class; one
        // without a row or without classes is left out.
        var shown = heroType == HeroType.All
            ? heroList
            : [.. heroList.SelectMany(hero =>
                (hero.node?.describe?.value ?? []).Where(type => type == (int)heroType).Select(_ => hero))];
        return shown.Count > 0 ? shown : null;
    }

    /// <summary>
    /// The id is not looked at: levels, stars, items and summons can all change who stands where,
    /// so any of these replies sorts and draws everything again.
    /// </summary>
    public override void ReceiveData(uint messageID) => ShowHeroes();

    protected override void OnLoad()
    {
        base.OnLoad();
        // These entries are made from the id alone; Order later puts the player's own data in
        // place of those whom the player has.
        heroList = [.. (DatasManager.Instance.GetDatas<HeroPbData>() ?? []).Where(static h => h.released == 1)
            .Select(static h => new HeroData(h.ID))];
    }

    protected override void Init()
    {
        instance = this;
        IsFullScreenUI = true;
        HeroListScrollView = Object.Find("HeroListScrollView")!;
        grid = HeroListScrollView.Find<Grid>("Grid");
        backBtn.onClick = OnBackBtnClick;
        typeHeroTab.onClick = OnTypeHeroTabClick;
        // OnRelease must take this handler off again, or the event would go on calling a released
        // panel.
        RedPointManager.Instance.RefreshRedPointEvent += RefreshSeverData;
    }

    protected override void ShowHandler()
    {
        RedPointControl.Instance.SetServerRedPointData(RPointList);
        ShowHeroes();
        // In the first evenings growing leaves nothing to choose: here they do so by themselves, too.
        if (UI_Setting.IsQuiet && !SublineTaskManager.Instance.isSublineGuide)
            NextStep.TakeAll(static () => { });
        SublineTaskManager.Instance.GoOn(2);
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void HideHandler() => ShowCity();

    protected override void OnRelease()
    {
        base.OnRelease();
        ShowCity();
        RedPointManager.Instance.RefreshRedPointEvent -= RefreshSeverData;
    }

    /// <summary>Who can do what the task asks for; else the most experienced.</summary>
    private static HeroData? FindHeroFor(int task)
    {
        var own = Player.herodataList;
        // A missing row or item makes the comparison with null false, so that hero is passed over.
        // For a star, a hero at star 2 needs stone_num_star[2] stones; for a colour, the level
        // must reach break_lv of the next grade.
        var able = task switch
        {
            SoupForSkerry => own.Find(static hero => hero.id == Skerry),
            SecondStar => own.Find(static hero => hero.node is { } row && hero.star < GameLibrary.HeroStar
                && Player.GetItemDatatByID(row.soulGem)?.Count >= Tables.Row<UpgradeRarityConsumeNode>(row.rarity)?.stone_num_star?[hero.star]),
            BetterColour => own.Find(static hero =>
                playerData.GetHeroAttriNode(hero.id, hero.grade + 1) is { } next && hero.lvl >= next.break_lv),
            BetterSkill or KnownFriends => own.MaxBy(static hero => hero.lvl),
            _ => null,
        };
        // Only these two tasks fall back to the highest level. Without Skerry, SoupForSkerry finds
        // nobody and GuidedHero becomes 0.
        return able ?? (task is SecondStar or BetterColour ? own.MaxBy(static hero => hero.lvl) : null);
    }

    private void ShowCity()
    {
        // Runs on hiding and on release; the models stay hidden as long as another full-screen
        // panel covers them.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    private void RefreshSeverData(int id) => RedPointControl.Instance.SetSingleServerRedPointData(RPointList, id);

    private void OnBackBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Hero, ModuleInstructType.HeroCli_Close, true);
        SublineTaskManager.Instance.Leave();
        OnClose?.Invoke();
        Control.HideGUI(GetUIKey());
        Control.PlayBGmByClose(GetUIKey());
    }

    private void OnTypeHeroTabClick(int index, bool boo)
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Hero, ModuleInstructType.HeroCli_SwitchTab, true, $"tabIndex: {index}");
        // The group also reports a tab that is switched off; only the one switched on may set the
        // class.
        if (!boo)
            return;
        if (index != 0)
            SublineTaskManager.Instance.Leave();
        heroType = (HeroType)index;
        Global.isC = false;
        ShowRows();
    }

    private void ShowHeroes()
    {
        if (heroList.Count == 0)
            return;
        HeroNews.Look();
        // Without any own heroes the order and summonList stay as they were, but the rows are
        // still drawn.
        if (Player.herodataList.Count == 0)
            GameDebug.Log("英雄列表为空-服务器列表呢?", DebugLevel.None);
        else
            Order();
        ShowRows();
    }

    private void Order()
    {
        // Each Take moves one hero from rest to ordered, so the first claim on a place wins and
        // nobody is listed twice or lost. A guided hero, for example, is no longer in rest when
        // the loop over the player's own heroes reaches them.
        var rest = new List<HeroData>(heroList);
        var ordered = new List<HeroData>(heroList.Count);
        // Must run before summonList is read below.
        FindSummonable();
        if (GuidedHero is not 0 and var guided && Player.GetHeroDataByID(guided) is { } led)
            Take(guided, led);
        foreach (var hero in summonList)
            Take(hero.ID, null);
        foreach (var own in Player.herodataList)
            Take(own.id, own);
        // Whoever is left is neither owned nor ready to be summoned: rarest first, then the higher
        // id.
        ordered.AddRange(rest.OrderByDescending(static h => h.node?.rarity).ThenByDescending(static h => h.id));
        heroList = ordered;
        Player.allHeroDataList = [.. ordered];

        void Take(long id, HeroData? own)
        {
            // Not found means already placed, or not among the released heroes.
            var at = rest.FindIndex(hero => hero.id == id);
            if (at < 0)
                return;
            ordered.Add(own ?? rest[at]);
            rest.RemoveAt(at);
        }
    }

    private void FindSummonable()
    {
        // Drops those who have joined the player since the last pass; the Contains check below
        // keeps the remaining ones from being added again.
        summonList.RemoveAll(static hero => Player.GetHeroDataByID(hero.ID) != null);
        foreach (var hero in heroList.Select(static h => h.node).OfType<HeroPbData>())
        {
            // Having exactly the required number is enough: with a cost of 10, 10 stones count and
            // 9 do not.
            if (Player.GetHeroDataByID(hero.ID) == null && !summonList.Contains(hero)
                && Player.GetItemDatatByID(hero.soulGem) is { } stones
                && Tables.Row<UpgradeRarityConsumeNode>(hero.rarity) is { } costs
                && stones.Count >= costs.call_stone_num)
                summonList.Add(hero);
        }

        summonList = [.. summonList.OrderByDescending(static h => h.rarity).ThenByDescending(static h => h.ID)];
    }

    private void ShowRows()
    {
        var shown = GetHeroData() ?? [];
        // Rows are only ever added. With 12 rows and 20 heroes, 12 to 19 are made; a later tab
        // with 5 heroes fills 0 to 4 and hides the other 15. The prefab is loaded only when rows
        // are lacking, and if that fails the existing rows are still filled.
        var template = shown.Count > _goList.Count ? ResourceManager.Instance.LoadPrefab(RowTemplate) : null;
        for (var i = _goList.Count; i < shown.Count && template != null; i++)
        {
            var made = GUIManager.Instance.CreatPrefab(template, grid.Object, null)!;
            made.Name = $"{i}";
            var row = made.GetOrAddComponent<ItemHeroList>();
            row.InitUI();
            _goList.Add(row);
        }

        foreach (var (i, row) in _goList.Index())
        {
            if (i < shown.Count)
                row.Info(shown[i]);
            row.Object.Active = i < shown.Count;
        }

        grid.LayOut();
        // Each redraw, including one caused by a server reply, takes the list back to its start.
        HeroListScrollView.GetComponent<Engine.ScrollView>()!.ResetPosition();
    }
}
