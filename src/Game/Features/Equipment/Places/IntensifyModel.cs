/*
 * Shows the level, attributes and price of a hero's chosen place for gear and asks the server to
 * raise that place or all of them. OnItemClicked is the centre: it chooses a row, then fills the
 * labels, the cost, the comparison and the plain view, in that order. The buttons lead to
 * Intensify, which checks gold, level and materials before Send; the levels change only when
 * RefreshEquipmentSite is given the strengthened places. StepsOf works out beforehand how far the
 * gold would go, for the plain view and for callers that only want the gain.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Strengthens the places for gear of the hero on the gear page.</summary>
public sealed class IntensifyModel : GUIBase
{
    /// <summary>
    /// This and AllPlaces go to the server as "types"; the raising itself is not done here.
    /// </summary>
    private const int OneLevel = 1;
    private const int AllPlaces = 3;

    private const int Strengthening = 76;

    /// <summary>Either opens the button for all places.</summary>
    private const int Several = 81;
    private const int All = 82;

    private const int TopLevel = 110109;

    /// <summary>
    /// How long the rows wait after an answer before all of them are drawn again.
    /// </summary>
    private const float Settled = 0.5f;
    private const string Gain = "[2dd740]▲       ";

    /// <summary>As wide as the arrow, before what stays as it is.</summary>
    private const string Same = "[2dd740]           ";

    public static IntensifyModel? instance;

    public RootContext View;
    public GUISingleButton intensifyOnceBtn;
    public GUISingleButton intensifyFiveBtn;
    public GUISingleButton approachOfAchievingBtn;
    public GUISingleLabel intensifyFiveText;
    public GUISingleLabel intensifyFiveDes;
    public GUISingleLabel titleLabel38;
    public GUISingleLabel nowLvLabel;
    public GUISingleLabel nextLvLabel;
    public GUISingleLabel intensifyOnceGoldLabel;
    public GUISingleLabel attributeNameLabel;
    public GUISingleLabel attributeLabel;
    public GUISingleLabel attributeNextLabel;

    /// <summary>What the chosen place's next level takes beside gold.</summary>
    [NotContent] public List<ItemData> itemlist = [];

    /// <summary>The chosen place; none at first.</summary>
    [NotContent] public EquipmentSiteItemContext? selectItem;

    /// <summary>What is told of one place: nothing for who is new, and strengthens them all.</summary>
    private static readonly string[] OfOnePlace =
        ["TitleLabel38", "Levels", "NowLvLabel", "Arrow", "NextLvLabel", "AttributeNameLabel", "AttributeLabel",
            "AttributeNextLabel", "IntensifyAttributeAdd", "IntensifyOnceBtn", "ApproachOfAchievingBtn"];

    /// <summary>Where the button for all places stands beside the one for one.</summary>
    private System.Numerics.Vector3? besideOne;

    /// <summary>Plays when several places have become stronger.</summary>
    private SceneObject UI_QiangHua_02;

    public IntensifyContext m_Context { get; } = new();

    /// <summary>
    /// Read anew at each use, so code that runs later, such as the delayed redraw, has to check it
    /// for null again.
    /// </summary>
    private static HeroData? Hero => playerData.GetInstance().GetHeroDataByID(Global.equipSelectHero?.id ?? 0);

    internal static bool CanStrengthenAll => CityWays.IsOpen(Several) || CityWays.IsOpen(All);

    /// <summary>
    /// One line for each of the two functions; one without a row in the table leaves its line
    /// empty.
    /// </summary>
    private static string Locked => string.Join('\n', new[] { Several, All }
        .Select(static function => Tables.Row<UnLockFunctionNode>(function)?.limit_tip));

    public override UIPanelID GetUIKey() => throw new NotSupportedException("a part of the gear page");

    /// <summary>Whether some place of a hero can be strengthened now.</summary>
    public static bool HasNews(HeroData hero) =>
        CityWays.IsOpen(Strengthening) && hero.equipSite.Values.Any(place => CanGrow(hero, place));

    /// <summary>Shows the hero's places, and the one that was chosen last.</summary>
    public void RefreshEquipmentSite()
    {
        if (Hero is not { equipSite.Count: > 0 } hero)
            return;
        // The rows must exist before one can be chosen by its index below.
        ShowPlaces(hero);
        if (EquipModel.instance.Alive() is { } page && m_Context.Items.ElementAtOrDefault(page.equipSiteSlect - 1) is { } chosen)
            OnItemClicked(chosen);
    }

    /// <summary>The server has strengthened some places.</summary>
    public void RefreshEquipmentSite(List<EquipData> size)
    {
        // Switched off first, so that it starts again when it is still on from the last answer.
        UI_QiangHua_02.Active = false;
        if (size.Count > 1)
            UI_QiangHua_02.Active = true;
        else if (size.Count == 1)
            AudioController.Instance.PlayUISound("forge", false, true);
        // Each place is chosen in turn, so the last one in the list stays chosen. The rows are
        // reached by index, so ShowPlaces must have made them already.
        foreach (var place in size)
        {
            var row = m_Context.Items[place.Site - 1];
            row.Data = place;
            row.Shine();
            OnItemClicked(row);
        }

        // Moves on from a place that can't grow to the next that can. Sites count from 1, so Site
        // taken as an index is already the following row: of 6 rows, site 2 leads to Items[2],
        // which is site 3, and site 6 to Items[0], which is site 1. The count of i ends the search
        // after one round when no place can grow.
        for (var i = 0; size.Count > 0 && i < m_Context.Items.Count && selectItem is { Data: { } place }
            && !NextSite(place, selectItem); i++)
            OnItemClicked(m_Context.Items[place.Site % m_Context.Items.Count]);
        // The view may be gone or the hero no longer found by then, so both are checked inside.
        // All rows are drawn, not just the changed ones, because the gold spent can change what
        // the others can afford.
        CoroutineUtil.Instance.WaitTime(Settled, false, () =>
        {
            if (this != null && Hero is { } hero)
                ShowPlaces(hero);
        });
    }

    /// <summary>Chooses a place.</summary>
    public void OnItemClicked(object? oItem)
    {
        // Choosing the same row again falls through to the redraw below, which is how an answer
        // from the server reaches the labels.
        if (oItem is EquipmentSiteItemContext chosen && chosen != selectItem)
        {
            if (selectItem != null)
                selectItem.SelectIconIsShow = false;
            (selectItem, chosen.SelectIconIsShow) = (chosen, true);
            if (EquipModel.instance.Alive() is { } page && chosen.Data != null)
                page.equipSiteSlect = chosen.Data.Site;
        }

        if (selectItem?.Data is not { } place)
            return;
        // Level 0 is told without a number; from 1 on, the title ends in "+1" and so forth.
        var level = place.IntensifyLevel;
        titleLabel38.text = level < 1 ? TI18N.GetLang(101471) + place.siteDes
            : $"{TI18N.GetLang(101470)}{place.siteDes}[7BE07A] +{level}";
        nowLvLabel.text = $"{TI18N.GetLang(101472)} + {level}";
        // Has to come before ShowPlain, which writes over the price and the visibility of "Cost"
        // when the plain view is on.
        ShowCost(NextOf(place));
        nextLvLabel.text = NextOf(place) == null ? TI18N.GetLang(TopLevel) : $"{TI18N.GetLang(101472)} + {level + 1}";
        GetEquipSiteArr();
        ShowPlain();
    }

    /// <summary>Asks the server to strengthen a place once, or all places, unless something is missing.</summary>
    public void Intensify(int type, EquipData? data)
    {
        // The task moves on with the press itself, whether or not a request follows.
        if (SublineTaskManager.Instance.currTaskId == 13104)
            SublineTaskManager.Instance.GoOn(4);
        // A place at the top level has no next row, so nothing is sent or told for it.
        if (data == null || NextOf(data) is not { } next || Hero is not { } hero)
            return;
        // Only the first thing missing is told: gold, then the hero's level, then materials. A
        // place at level 10 is refused while the hero is at level 10. For all places, data is the
        // weakest one, so the checks cover only the first step.
        if (playerData.GetInstance().baginfo.gold < next.consume)
            FerrowUtil.ShowNeedGold(HintBox.Instance);
        else if (data.IntensifyLevel >= hero.lvl)
            Control.Tip(101475);
        else if (!HasMaterials(next))
            Control.Tip(101474);
        else
            Send(hero, data, type);
    }

    /// <summary>Raises all places of a hero as far as the player's gold goes.</summary>
    internal static void StrengthenAll(HeroData hero)
    {
        // Without the function for all places this asks for one level on the weakest place. A hero
        // without places gives null, and nothing is sent.
        if (hero.equipSite.Values.MinBy(static place => place.IntensifyLevel) is { } weakest)
            Send(hero, weakest, CanStrengthenAll ? AllPlaces : OneLevel);
    }

    private static void Send(HeroData hero, EquipData place, int type) =>
        MessageController.Instance.Send(MessageID.new_equip_pos_stronger_req,
        new JsonMap { ["heroId"] = (int)hero.id, ["posId"] = place.Site, ["types"] = type }, C2SMessageType.ActiveWait);

    /// <summary>Whether a place can grow further, whatever it costs.</summary>
    public bool NextSite(EquipData data, EquipmentSiteItemContext oContext) =>
        oContext.Data is { } place && NextOf(place) != null && data.IntensifyLevel < Hero?.lvl;

    /// <summary>Marks a place that can be strengthened now.</summary>
    public void DisposeLVarrows(EquipData? data, EquipmentSiteItemContext oContext) =>
        oContext.IsShow = data != null && Hero is { } hero && CanGrow(hero, data);

    /// <summary>Compares what the chosen place gives now with the next level.</summary>
    public void GetEquipSiteArr()
    {
        (attributeNameLabel.text, attributeLabel.text, attributeNextLabel.text) = ("", "", "");
        // The labels were emptied above, so at the top level the comparison stays blank.
        if (selectItem?.Data is not { } place || NextOf(place) == null)
            return;
        // A separate EquipData one level up supplies the attributes to compare with; the chosen
        // place itself stays unchanged.
        var next = new EquipData(place.EquipSiteId, place.IntensifyLevel + 1).equipSiteTotalAttrs;
        // The same indices feed all three labels, so that their lines stay level with each other.
        var shown = Enumerable.Range(0, next.Length).Where(i => next[i] > 0).ToArray();
        attributeNameLabel.text = Lines(shown.Select(HeroAttributeData.Instance.GetHeroAttribute));
        attributeLabel.text = Lines(shown.Select(i => Plain(place.equipSiteTotalAttrs[i])));
        // Compares the rounded values, as they are shown: 10.2 to 10.4 reads 10 and 10 and gets no
        // arrow, while 10.4 to 10.6 reads 10 and 11 and gets one.
        attributeNextLabel.text = Lines(shown.Select(i =>
            (MathF.Round(next[i]) > MathF.Round(place.equipSiteTotalAttrs[i]) ? Gain : Same) + Plain(next[i])));
    }

    protected override void InitComponent(bool isFindChild) => base.InitComponent(true);

    protected override void OnLoad()
    {
        base.OnLoad();
        View.SetContext(m_Context);
        instance = this;
        UI_QiangHua_02 = Object.Find("UI_QiangHua_02")!;
    }

    protected override void Init()
    {
        base.Init();
        intensifyFiveBtn.onClick = OnIntensifyFiveBtnClick;
        intensifyOnceBtn.onClick = OnIntensifyOnceClick;
        approachOfAchievingBtn.onClick = ReloadingModel.OnApproachOfAchievingBtnClick;
        m_Context.m_OnIntensifyAttributeAddClicked = OnIntensifyAttributeAddBtnClicked;
        // The field is an Action, so of the two overloads this takes the one without parameters.
        m_Context.m_InitEquipmentSite = RefreshEquipmentSite;
        intensifyFiveText.text = TI18N.GetLang(102286);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        UI_QiangHua_02.Active = false;
        RefreshEquipmentSite();
        // The hint about what opens the button is needed only while neither function is open.
        intensifyFiveDes.Object.Active = !CanStrengthenAll;
        intensifyFiveDes.text = Locked;
    }

    /// <summary>Who is new reads what all places together bring in fights, and what that costs.</summary>
    private void ShowPlain()
    {
        // All three are needed: the quiet setting, the right to strengthen all places, and a hero
        // to tell the gains of.
        var isPlain = UI_Setting.IsQuiet && CanStrengthenAll && Hero != null;
        foreach (var part in OfOnePlace)
            Object.Find(part)!.Active = !isPlain;
        var (gains, all) = (Object.Find("Gains")!, intensifyFiveBtn.Object);
        // Kept from the first call only. Later calls may find the button already moved, and would
        // otherwise take that spot for its home.
        besideOne ??= all.LocalPosition;
        // Only X is taken from "Cost"; the height stays that of the button's own place.
        all.LocalPosition = isPlain ? besideOne.Value with { X = Object.Find("Cost")!.LocalPosition.X } : besideOne.Value;
        gains.Active = isPlain;
        Object.Find("Top")!.Active = false;
        if (!isPlain || Hero is not { } hero)
            return;
        // A price of 0 means that StepsOf found no step to charge for, so "Top" takes the place of
        // the cost.
        var price = StepsOf(hero).Price;
        Object.Find("Cost")!.Active = price > 0;
        Object.Find("Top")!.Active = price == 0;
        intensifyOnceGoldLabel.text = price > 0 ? FerrowUtil.Amount(price) : "";
        gains.GetComponent<FightGainView>()!.Show(hero, GainOf(hero));
    }

    /// <summary>What all places together bring, as far as the player's gold goes.</summary>
    internal static FightGain GainOf(HeroData hero) => FightGain.Of(hero, attributes => AddSteps(StepsOf(hero).Levels, attributes));

    /// <summary>What a hero who will have a level strengthens for so much gold, and its price; nothing where the first step is too dear.</summary>
    internal static long Strengthen(HeroData hero, int level, long gold, float[] attributes)
    {
        // StepsOf counts the first step even when it can't be paid, so the price can exceed the
        // gold; then 0 is returned and the attributes are left as they were.
        var (levels, price) = StepsOf(hero, level, gold);
        if (!CityWays.IsOpen(Strengthening) || price > gold)
            return 0;
        AddSteps(levels, attributes);
        return price;
    }

    /// <summary>
    /// Adds only the difference to what the place gives now, since the attributes passed in already
    /// hold that. The array must reach as far as magic_resist, which is included.
    /// </summary>
    private static void AddSteps(Dictionary<EquipData, int> levels, float[] attributes)
    {
        foreach (var (place, level) in levels)
        {
            var next = new EquipData(place.EquipSiteId, level).equipSiteTotalAttrs;
            for (var i = 0; i <= (int)AttrType.magic_resist; i++)
                attributes[i] += next[i] - place.equipSiteTotalAttrs[i];
        }
    }

    private static (Dictionary<EquipData, int> Levels, long Price) StepsOf(HeroData hero) => StepsOf(hero, hero.lvl, playerData.GetInstance().baginfo.gold);

    /// <summary>
    /// How far the gold raises each place, always the weakest next; at least one step is told, paid or not.
    /// </summary>
    private static (Dictionary<EquipData, int> Levels, long Price) StepsOf(HeroData hero, int most, long gold)
    {
        // The levels are copied into a dictionary, so the trial steps never touch the hero's
        // places.
        var (levels, price) = (hero.equipSite.Values.ToDictionary(static place =>
            place, static place => place.IntensifyLevel), 0L);
        // Say the hero is at level 5, two places are at 3 and 4, level 4 costs 100, level 5 costs
        // 150, there is gold for 260 and the materials are there. The first place goes to 4 for
        // 100, then, as the first of two equals, to 5 for 250 in all; the other would make 400, so
        // it stops. While the price is 0 the gold isn't asked, which lets the first step through.
        while (levels.MinBy(static place => place.Value) is var (weakest, level) && level < most
            && Tables.Row<EquipUpgradeNode>(level + 1) is { } next
            && (price == 0 || price + next.consume <= gold && HasMaterials(next)))
        {
            price += next.consume;
            levels[weakest] = level + 1;
        }

        return (levels, price);
    }

    /// <summary>
    /// Null means the top level: the table has no row for the level after this one.
    /// </summary>
    private static EquipUpgradeNode? NextOf(EquipData place) =>
        Tables.Row<EquipUpgradeNode>(place.IntensifyLevel + 1);

    /// <summary>
    /// What a place needs to be raised right now; the arrows, the news mark and the normal state of
    /// the buttons all rest on it.
    /// </summary>
    private static bool CanGrow(HeroData hero, EquipData place) => place.IntensifyLevel < hero.lvl && NextOf(place) is { } next
        && playerData.GetInstance().baginfo.gold >= next.consume && HasMaterials(next);

    /// <summary>What can't be paid for, or waits for the hero's level, says so when it is pressed.</summary>
    private static ButtonState StateFor(EquipData[] places) =>
        Hero is { } hero && places.Any(place => CanGrow(hero, place)) ? ButtonState.Normal
        : places.Any(static place => NextOf(place) != null) ? ButtonState.CanClickDisabled : ButtonState.Disabled;

    private static IEnumerable<ItemData> MaterialsOf(EquipUpgradeNode next)
    {
        // Each row of break_item is an item id and a count. When it is null the comparison is
        // false, so the loop yields nothing.
        for (var i = 0; i < next.break_item?.GetLength(0); i++)
            yield return new ItemData(next.break_item[i, 0]) { Count = (int)next.break_item[i, 1] };
    }

    /// <summary>
    /// A level that takes no materials passes, since All is true for an empty sequence.
    /// </summary>
    private static bool HasMaterials(EquipUpgradeNode next) => MaterialsOf(next).All(static item => Owned(item) >= item.Count);

    private static int Owned(ItemData item) => GoodsDataOperation.Instance.GetItemCountById(item.Id);

    private static string Lines(IEnumerable<string> lines) => string.Join('\n', lines);

    private static string Plain(float value) => FerrowUtil.Amount((long)MathF.Round(value));

    private static void OnIntensifyAttributeAddBtnClicked(object? sender) =>
        Control.ShowGUI(UIPanelID.IntensifyAttributePanle);

    /// <summary>
    /// Writes each place into its row again and renews its arrow, then passes the news to the page,
    /// so that the marks in the rows and the red point follow the same check.
    /// </summary>
    private void ShowPlaces(HeroData hero)
    {
        for (var site = 1; site <= hero.equipSite.Count; site++)
        {
            if (site > m_Context.Items.Count)
                m_Context.Items.Add(new EquipmentSiteItemContext { EquipSiteDes = " ", OnEquipSiteItemClicked = OnItemClicked });
            var row = m_Context.Items[site - 1];
            row.Data = hero.equipSite[site];
            DisposeLVarrows(row.Data, row);
        }

        EquipModel.instance.Alive()?.SetIntensifyEquipRedPointState(HasNews(hero));
    }

    /// <summary>At the top level there is nothing left to pay.</summary>
    private void ShowCost(EquipUpgradeNode? next)
    {
        // The buttons and the list below show the price of one step for the chosen place;
        // ShowPlain may put the price for all places in its stead.
        itemlist = next == null ? [] : [.. MaterialsOf(next)];
        intensifyOnceGoldLabel.text = next == null ? "" : FerrowUtil.Amount(next.consume);
        Object.Find("Cost")!.Active = next != null;
        // No chosen place gives an empty array, for which StateFor finds nothing to raise and
        // returns Disabled.
        intensifyOnceBtn.state = StateFor(selectItem?.Data is { } place ? [place] : []);
        // One place that can grow is enough to make the button for all places normal.
        intensifyFiveBtn.state = StateFor(Hero?.equipSite.Values.ToArray() ?? []);
        m_Context.MaterialsItems.Refill(itemlist.Select(static item => new MaterialsIntensifyItemContext
        {
            MaterialsFrameIcon = item.GradIconName, MaterialsIcon = item.Node.icon_name,
            MaterialsIconAtlas = item.Node.icon_atlas,
            CountText = $"{FerrowUtil.Amount(Owned(item))}/{FerrowUtil.Amount(item.Count)}",
        }));
    }

    private void OnIntensifyOnceClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Equip, ModuleInstructType.EquipTabCli_IntensifyOnce, true,
            $"EquipIndex: {selectItem?.Data?.EquipSiteId ?? 0}");
        Intensify(OneLevel, selectItem?.Data);
    }

    private void OnIntensifyFiveBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Equip, ModuleInstructType.EquipTabCli_IntensifyAll, true);
        // The weakest place stands for all of them in the checks of Intensify; without a hero it
        // is null, and Intensify returns.
        if (CanStrengthenAll)
            Intensify(AllPlaces, Hero?.equipSite.Values.MinBy(static place => place.IntensifyLevel));
        else
            Control.ShowGUI(UIPanelID.UIPromptBox, [Locked]);
    }
}
