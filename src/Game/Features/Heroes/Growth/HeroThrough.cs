/*
 * Shows what raising a hero by one grade costs and brings, sends the request and celebrates the
 * answer. RefreshUI picks the hero, and ShowHeroUIData looks up the row of their grade, from which
 * Next and thereby price, level and materials follow. A click runs OnBreakThroughClick, which
 * names the first thing that is lacking or goes on to Ask. Ask stores the values before and after
 * and sends the request; the answer reaches Celebrate through ReceiveData, and ShowGains follows
 * after a delay. The material slots hold the state of the materials, so they have to be filled
 * before anything asks whether the hero can be promoted.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The page on which level, gold and materials become a higher grade of the hero.</summary>
public sealed partial class HeroThrough : GUIBase
{
    /// <summary>
    /// Time between the flying materials and the page of gains, which is also given this number.
    /// </summary>
    private const float GainsDelay = 1.5f;

    /// <summary>Of what there isn't enough.</summary>
    private static readonly Colour Short = Colour.FromBytes(0xFF, 0x8F, 0x82);

    public static HeroThrough? Instance;

    public GUISingleButton breakThroughBtn;
    public GUISingleSprite icon, fram;
    public GUISingleLabel heroName, heroLv;

    /// <summary>The price, and the hero at the next grade.</summary>
    public GUISingleSprite goldIcon;
    public Sprite nextIcon, nextFram;
    public Label nextHeroName;

    /// <summary>
    /// The hero on the page, who may be one the player doesn't have.
    /// </summary>
    public HeroData? _curHeroData;

    /// <summary>The row of the hero's grade.</summary>
    public HeroAttrNode? _curHeroAttriData;

    /// <summary>
    /// The slots below Materials, where slot i stands for row i of the next grade's materials. A
    /// slot whose CurItemData is null is not in use.
    /// </summary>
    public List<HeroBreakMaterialUI> _breakMaterList = [];
    /// <summary>
    /// The gear slots of the last request, emptied when the page is shown.
    /// </summary>
    public List<HeroBreakMaterialUI> equipMaterialList = [];

    /// <summary>What the last promotion took.</summary>
    public List<ItemData> aniList = [];

    /// <summary>The hero before and after.</summary>
    public HeroAttriGradeData? preHeroAttriList, curHeroAttriList;

    private SceneObject _materialsPar, _breakEffect, _HeroAttrParPoint, _gradeMaxLvTip;
    private Label _heroPropriName, _heroCurPropri, _heroNextPropri, _heroTip;

    /// <summary>What the hero has after the promotion that was asked for.</summary>
    private string[] promised = [];
    /// <summary>
    /// Worked out in Ask from the hero as they were before the promotion, and kept for ShowGains.
    /// </summary>
    private FightGain gain;

    private static playerData Player => playerData.GetInstance();

    /// <summary>The row of the next grade, with what it takes to get there.</summary>
    private HeroAttrNode? Next => _curHeroAttriData is { next_grade: not 0 and var next }
        ? Tables.Row<HeroAttrNode>(next) : null;

    protected override uint[] HearsOf =>
        [MessageID.common_break_through_hero_ret, MessageID.new_equip_list_ret, MessageID.common_query_hero_attrib_ret];

    public override UIPanelID GetUIKey() => UIPanelID.HeroThrough;

    /// <summary>
    /// A new gear list fills the material slots again, which drops a copy chosen before. The
    /// attribute answer renews just the plain view, and needs a hero on the page.
    /// </summary>
    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.new_equip_list_ret)
            ShowBreakMaterialUI();
        else if (messageID == MessageID.common_break_through_hero_ret)
            Celebrate();
        else if (_curHeroData is { } hero)
            ShowPlain(hero);
    }

    /// <summary>Shows <see cref="Global.selectHero"/>.</summary>
    public void RefreshUI()
    {
        if (Global.selectHero is not { } selected)
        {
            GameDebug.Log("尚未选择英雄Global.selectHero：", DebugLevel.None);
            return;
        }

        // A hero the player lacks gets a fresh HeroData, so the page can show them too;
        // OnBreakThroughClick turns such a hero away.
        _curHeroData = Player.GetHeroDataByID(selected.id) ?? new HeroData(selected.id);
        ShowHeroUIData(isRequestEquipList: true);
        if (SublineTaskManager.Instance.currTaskId == 12404)
            SublineTaskManager.Instance.GoOn(4);
    }

    /// <summary>The player chose which copy of a piece of gear is used up.</summary>
    public void RefreshMaterialUIData(EquipBagItemData ebData, bool isEquip) =>
        _breakMaterList.Find(slot => slot.CurItemData?.Id == ebData.Id).Alive()?.Choose(ebData, isEquip);

    protected override void OnLoad()
    {
        Instance = this;
        base.OnLoad();
    }

    /// <summary>
    /// Has to run before ShowHandler, which looks for the slots below _materialsPar.
    /// </summary>
    protected override void Init()
    {
        _materialsPar = Object.Find("Materials")!;
        _breakEffect = Object.Find("UI_hero_tupo")!;
        _HeroAttrParPoint = Object.Find("HeroProprity")!;
        _gradeMaxLvTip = Object.Find("MaxGradeLvTip")!;
        _heroPropriName = Object.Find<Label>("HeroProprity/AttrName");
        _heroCurPropri = Object.Find<Label>("HeroProprity/CurAttrValue");
        _heroNextPropri = Object.Find<Label>("HeroProprity/NextAttrValue");
        _heroTip = Object.Find<Label>("Bg/Tip");
        _heroTip.Text = FerrowUtil.GetLanguageConfigValue("UI_YX_tp_002");
        breakThroughBtn.text = TI18N.GetLang("UIHeroDetaillLCLabel6");
        breakThroughBtn.onClick = OnBreakThroughClick;
    }

    protected override void ShowHandler()
    {
        equipMaterialList.Clear();
        // Slots that are switched off are taken as well; without them the indexes would no longer
        // match the material rows.
        _breakMaterList = _materialsPar.GetComponentsBelow<HeroBreakMaterialUI>(withInactive: true);
        // InitItem finds the parts that SetMaterialUIData writes to, so it comes before RefreshUI.
        foreach (var slot in _breakMaterList)
            slot.InitItem();
        RefreshUI();
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        // The chooser of gear copies is opened from a material slot through its own Instance, so
        // it is taken down together with this page.
        HeroBreakEquipUI.DestroyInstance();
    }

    private void ShowHeroUIData(bool isRequestEquipList)
    {
        if (_curHeroData is not { } hero)
            return;
        // Comes first, because Next is derived from this row, and materials, cost and button state
        // from Next.
        _curHeroAttriData = playerData.GetHeroAttriNode(hero.id, hero.grade);
        ShowHeroBaseInfo(hero);
        if (_curHeroAttriData is not { } row)
        {
            GameDebug.Log("英雄属性表数据为空", DebugLevel.None);
            return;
        }

        // Before the button state is set: CanPromote reads from the slots whether there is enough
        // of the materials.
        ShowBreakMaterialUI();
        if (isRequestEquipList)
            ClientSendDataMgr.GetSingle().GetHeroSend().SendEquipList();
        ShowCost(hero, row);
        var isTop = row.next_grade == 0;
        // Short of something, the button still takes clicks, so that OnBreakThroughClick can tell
        // what is lacking. At the top grade, where next_grade is 0, it is disabled.
        breakThroughBtn.state = isTop ? ButtonState.Disabled : CanPromote(hero) ? ButtonState.Normal
            : ButtonState.CanClickDisabled;
        _HeroAttrParPoint.Active = !isTop;
        _gradeMaxLvTip.Active = isTop;
        // After the lines above, because the plain view hides _HeroAttrParPoint, which they may
        // just have shown.
        ShowPlain(hero);
        if (!isTop)
            ShowHeroGradeProprity(hero, row);
    }

    /// <summary>Who is new reads what the next grade does in fights instead of its values.</summary>
    private void ShowPlain(HeroData hero)
    {
        var (gains, isPlain) = (Object.Find("Gains")!, UI_Setting.IsQuiet && hero.isHas && Next != null);
        gains.Active = isPlain;
        Object.Find("ValuesPlate")!.Active = !isPlain;
        _heroTip.Object.Active = !hero.isHas; // of somebody unknown only what the grade gives can be told
        // _HeroAttrParPoint is left as ShowHeroUIData set it, since at the top grade it has to
        // stay hidden.
        if (!isPlain)
            return;
        _HeroAttrParPoint.Active = false;
        gains.GetComponent<FightGainView>()!.Show(hero, FightGain.OfGrade(hero));
    }

    /// <summary>Level, gold and materials are there.</summary>
    private bool CanPromote(HeroData hero) =>
        Next is { } next && hero.isHas && hero.lvl >= next.break_lv && Player.baginfo.gold >= next.break_gold
        && _breakMaterList.TrueForAll(static slot => slot.CurItemData == null || slot.IsMateriEnough);

    private void ShowCost(HeroData hero, HeroAttrNode row)
    {
        var next = Next;
        // The row of the next grade holds what it takes to reach it. At the top the hero's own row
        // gives the level, and the price is 0.
        var level = (next ?? row).break_lv;
        var gold = next?.break_gold ?? 0;
        goldIcon.text = FerrowUtil.Amount(gold);
        if (goldIcon.Label is { } price)
            price.Colour = Player.baginfo.gold >= gold ? Colour.White : Short;
        heroLv.text = $"{TI18N.GetLang(next != null ? 100249 : 100250)}{hero.lvl}/{level}";
        // A hero of level 38 with 40 asked for reads 38/40 in the colour Short; from 40 on it is
        // white.
        heroLv.color = hero.lvl >= level ? Colour.White : Short;
        // In quiet mode the level appears just while it is too low.
        heroLv.Object.Active = !UI_Setting.IsQuiet || hero.lvl < level;
    }

    private void ShowHeroBaseInfo(HeroData hero)
    {
        var goods = GoodsDataOperation.Instance;
        if (hero.heroSkin is { } skin)
        {
            icon.uiAtlas = nextIcon.Atlas = ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas);
            icon.spriteName = nextIcon.SpriteName = skin.iconName;
        }

        fram.spriteName = goods.GetFrameByGrade(hero.grade);
        // Asked for grade + 1 at the top grade too, as are the colour and name below.
        nextFram.SpriteName = goods.GetFrameByGrade(hero.grade + 1);
        var name = hero.node?.name();
        heroName.text = goods.GetHeroNameColorByGrade(hero.grade) + Stepped(hero.grade) + "[-]";
        nextHeroName.Text = goods.GetHeroNameColorByGrade(hero.grade + 1) + Stepped(hero.grade + 1);
        _breakEffect.Active = false;

        // Without a step in the grade the name would end in a blank, which TrimEnd takes away.
        string Stepped(int grade) => $"{name} {goods.GetHeroDetailGrade(grade)}".TrimEnd();
    }

    /// <summary>Each material of the next grade has its slot; slots without one are hidden.</summary>
    private void ShowBreakMaterialUI()
    {
        var materials = Next?.material;
        // At the top grade missing materials are expected, so nothing is logged there.
        if (_curHeroAttriData is { next_grade: not 0 } && materials is not { Length: > 0 })
            GameDebug.Log(Next == null ? "ShowBreakMaterialUI数据为空！！！" : "英雄突破材料数据有问题！！！", DebugLevel.None);
        for (var i = 0; i < _breakMaterList.Count; i++)
        {
            // Column 0 holds the id and column 1 the count, and -1 in either means no material.
            // With two rows and four slots, slots 2 and 3 are hidden.
            var isUsed = i < (materials?.GetLength(0) ?? 0) && materials![i, 0] != -1 && materials[i, 1] != -1;
            _breakMaterList[i].SetMaterialUIData(isUsed ? materials![i, 0] : 0, isUsed ? materials![i, 1] : 0, _curHeroData,
                isUsed);
        }
    }

    private void OnBreakThroughClick()
    {
        // The hero is looked up again among the player's own, and checks and request use that
        // record, not the one shown.
        if (_curHeroData is not { } shown || Player.GetHeroDataByID(shown.id) is not { } hero)
        {
            Control.Tip(100251);
            return;
        }

        if (_curHeroAttriData is not { } row)
        {
            GameDebug.Log($"属性为空！！！{hero.id}___{hero.node?.name()}___{hero.grade}", DebugLevel.None);
            return;
        }

        if (Next is not { } next)
        {
            Control.Tip(100252);
            return;
        }

        // Hidden slots have no item and don't count as missing. Level, materials and gold are then
        // checked in this order, and one message is shown for the first that fails.
        var missing = _breakMaterList.Where(static slot => slot.CurItemData != null && !slot.IsMateriEnough).ToList();
        if (hero.lvl < next.break_lv)
            Control.Tip(TI18N.GetLang(100253) + next.break_lv + TI18N.GetLang(100254));
        else if (missing.Count > 0)
            Control.Tip(TI18N.GetLang(100255) + string.Concat(missing.Select(static slot => $"[{slot.CurItemData!.Node.name}],"))
                + TI18N.GetLang(100256));
        else if (Player.baginfo.gold < next.break_gold)
            FerrowUtil.ShowNeedGold(null);
        else
            Ask(hero, row);
    }

    private void Ask(HeroData hero, HeroAttrNode row)
    {
        var used = _breakMaterList.Where(static slot => slot.CurItemData != null).ToList();
        aniList = [.. used.Select(static slot => slot.CurItemData!)];
        equipMaterialList = [.. used.Where(static slot => slot.IsEquipMateri)];
        // Taken before the request, while the hero still has the old grade. If an attribute is
        // 1500 in total, with 1000 from this grade's row and 1300 from the next, ValuesOf gives
        // 1500 here and 1800 for promised.
        preHeroAttriList = HeroAttriGradeData.Of(hero, ValuesOf(hero, row));
        promised = Next is { } next ? ValuesOf(hero, next) : [];
        gain = FightGain.OfGrade(hero);
        // Names the copies of gear to use up; other materials are not listed. The wearer is 0
        // unless a copy that somebody wears was chosen.
        ClientSendDataMgr.GetSingle().GetHeroSend().SendBreakThrough(hero.id, equipMaterialList.Select(static slot => new JsonMap
        {
            ["equipid"] = slot.CurItemData!.Id, ["equip_heroid"] = slot.EquipHeroId,
            ["equip_siteid"] = (long)slot.CurItemData.Node.place,
        }));
        SublineTaskManager.Instance.Leave();
    }

    /// <summary>The materials fly into the hero, then the player reads what it brought.</summary>
    private void Celebrate()
    {
        // Looks up the row by the hero's grade again, so the page moves on once that grade has
        // changed. The slots are filled anew, while aniList still holds the items from Ask.
        ShowHeroUIData(isRequestEquipList: false);
        Control.ShowGUI(UIPanelID.UIBreakTweenEffectPanel, [aniList]);
        AudioController.Instance.PlayUISound("forge", false, true);
        // Uses the values stored by Ask instead of working them out again from the hero, whose
        // grade and attributes may be changing.
        curHeroAttriList = HeroAttriGradeData.Of(_curHeroData, promised);
        CallLater(ShowGains, GainsDelay);
    }

    /// <summary>
    /// The two lists are let go once they are handed over, so they serve one showing; the next Ask
    /// and Celebrate fill them again.
    /// </summary>
    private void ShowGains()
    {
        Control.ShowGUI(UIPanelID.UIHeroAttrriPromote,
            [HeroAttriUpgradeType.BreakThroughType, preHeroAttriList, curHeroAttriList, GainsDelay, gain]);
        (preHeroAttriList, curHeroAttriList) = (null, null);
    }
}
