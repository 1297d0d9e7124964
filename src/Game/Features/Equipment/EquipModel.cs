/*
 * Keeps one hero and one view chosen and makes the model, the name, the power and the badges
 * follow them. OnLoad finds the parts of the scene; Init wires the handlers, fills the drawer and
 * then chooses a tab, which leads to CheckBoxsOnClick. There a hero's tab goes through ShowTab,
 * which stores it and switches the scene, and then through GetEquipSizeData, which writes the
 * power and has the view draw itself. A head in the drawer reaches the same refresh through
 * ChangeSelectHero. The hero is shared as Global.equipSelectHero, which has to be set first:
 * InitData and GetEquipSizeData return on null.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The page on which heroes are equipped: the hero in the middle, the others in a drawer, and four views beside them.
/// </summary>
public sealed class EquipModel : GUIBase
{
    /// <summary>
    /// The tabs by their index in m_checkBoxs. Wear and Strengthen are also indexes into
    /// RPointList, so the order of tabs and badges must change together.
    /// </summary>
    private const int Wear = 0;
    private const int Strengthen = 1;
    private const int Enchant = 2;
    private const int Presets = 3;
    /// <summary>
    /// Rows 0 to 4 don't count for the dot of the closed drawer; ShowDrawersDot looks from row 5
    /// on.
    /// </summary>
    private const int HeroesInSight = 5;
    private const int StrengthenFunction = 76;
    private const string PowerText = "UIAbattiorListLCFighting";

    public static EquipModel? instance;

    /// <summary>Turns the hero.</summary>
    public SpinWithMouse spinWithMouse;

    public GUISingleCheckBoxGroup m_checkBoxs;
    public GUISingleButton heroListArrowsUpBtn;
    public GUISingleLabel heroNameLabel;
    public GUISingleLabel fight;

    /// <summary>The badges of wearing and strengthening.</summary>
    public List<RedPoint> RPointList = [];

    /// <summary>The place for gear that was chosen last, whatever the view.</summary>
    public int equipSiteSlect = 1;

    /// <summary>
    /// One scene object per hero in sorted order, also for a hero without an outfit.
    /// </summary>
    private readonly List<SceneObject> uiList = [];
    /// <summary>
    /// Contexts of the heroes that have an outfit. If the second of three heroes has none, the
    /// third is rows[1] but uiList[2], so don't use one list's index in the other.
    /// </summary>
    private readonly List<EquipHeroItemContext> rows = [];
    private int m_Tableindex;
    /// <summary>
    /// True while the drawer is open. It decides the next direction of both tweens and the angle of
    /// the arrow, and it keeps the arrow's dot off.
    /// </summary>
    private bool isPlay;
    /// <summary>
    /// Written by ChangeSelectHero alone, and null until its first call; Choose refuses for as
    /// long.
    /// </summary>
    private EquipHeroItemContext? selectHeroData;
    private SceneObject equipHeroItem, heroTexture, reloadingModel, intensifyModel;
    private Grid grid;
    private ScrollView scroll;
    private MoveTween heroPos, heroArrowsUpPos;

    private static playerData Player => playerData.GetInstance();

    /// <summary>The chosen view. Writing it chooses its tab as a touch does.</summary>
    public int MTableindex
    {
        get => m_Tableindex;
        set
        {
            m_Tableindex = value;
            m_checkBoxs.DefauleIndex = value;
        }
    }

    public override UIPanelID GetUIKey() => UIPanelID.EquipModel;

    /// <summary>Lists anew what can be worn, also what was found meanwhile.</summary>
    public static void AskForGear() =>
        MessageController.Instance.Send(MessageID.new_equip_list_req, new JsonMap { ["type"] = 1 }, C2SMessageType.ActiveWait);

    public void CheckBoxsOnClick(int index, bool boo)
    {
        if (!boo)
            return;
        switch (index)
        {
            case Wear:
                Note(ModuleInstructType.EquipTabCli_TabChangeEqiup);
                // ShowTab has to come before GetEquipSizeData, which picks the view to draw by
                // m_Tableindex.
                ShowTab(Wear);
                AskForGear();
                GetEquipSizeData();
                break;
            case Strengthen:
                Note(ModuleInstructType.EquipTabCli_TabIntensify);
                // The question comes before ShowTab, so on a refusal m_Tableindex still holds the
                // former tab and the mark can be given back to it.
                if (!CityWays.Enter(StrengthenFunction))
                {
                    m_checkBoxs.setMaskState(m_Tableindex);
                    break;
                }

                ShowTab(Strengthen);
                GetEquipSizeData();
                GoOn(13103);
                break;
            case Enchant:
                ShowTab(Enchant);
                GetEquipSizeData();
                GoOn(13003);
                break;
            case Presets:
                ShowTab(Presets);
                // Presets skip GetEquipSizeData, as no hero is on show here; the view draws what
                // it has while the list is asked for.
                PreinstallModel.instance.Alive()?.RefreshInitUI();
                MessageController.Instance.Send(MessageID.new_equip_preset_list_req, [], C2SMessageType.ActiveWait);
                break;
        }
    }

    public void ChangeSelectHero(EquipHeroItemContext data)
    {
        if (data == selectHeroData)
            return;
        if (selectHeroData != null)
            selectHeroData.IsShow = false;
        // An id the player doesn't own keeps the former hero. This must be set before InitData and
        // GetEquipSizeData, which take the hero from here and not from the row.
        Global.equipSelectHero = Player.GetHeroDataByID(data.heroID) ?? Global.equipSelectHero;
        (selectHeroData, data.IsShow) = (data, true);
        InitData();
        GetEquipSizeData();
    }

    /// <summary>Turns the page to a hero, as a touch of their head does.</summary>
    /// <returns>Whether the page was ready for it.</returns>
    internal bool Choose(long hero)
    {
        // The page isn't ready before a first row was chosen, or while the wanted row is missing
        // or has no selectIconObj yet.
        if (selectHeroData == null || rows.Find(row => row.heroID == hero) is not { selectIconObj: not null } wanted)
            return false;
        ChangeSelectHero(wanted);
        return true;
    }

    /// <summary>Shows the chosen hero.</summary>
    public void InitData()
    {
        // Without a hero or an outfit the former model and name stay on the screen.
        if (Global.equipSelectHero is not { heroSkin: { } outfit } hero)
            return;
        InsHero(outfit);
        heroNameLabel.text = hero.node?.name() ?? "";
    }

    public void GetEquipSizeData()
    {
        if (Global.equipSelectHero is not { } hero)
            return;
        // Another hero's power is set at once; only RefreshFight counts up to a new number.
        CountUp.Show(fight.Label!, PowerOf(hero), isCounting: false);
        SetIntensifyEquipRedPointState(IntensifyModel.HasNews(hero));
        RefreshEquipSizeData();
    }

    /// <summary>Shows the hero in the chosen view.</summary>
    public void RefreshEquipSizeData()
    {
        // The presets have no entry here, so for them nothing is drawn.
        GUIBase? view = m_Tableindex switch
        {
            Wear => ReloadingModel.instance, Strengthen =>
                IntensifyModel.instance, Enchant => EnchantmentModel.instance, _ => null,
        };
        view.Alive()?.Show();
    }

    /// <summary>A hero's power has changed: the player sees by how much.</summary>
    public void RefreshFight(long heroid)
    {
        if (Player.GetHeroDataByID(heroid) is not { } hero)
            return;
        // The old power is read back from the label, so the tip must come before the label is
        // changed. With 1200 on the label and a new power of 1350, the tip gets 1200 and 1350.
        FightTipModel.Instance.InitUI(FerrowUtil.AmountOf(fight.text), PowerOf(hero),
            FerrowUtil.GetLanguageConfigValue(PowerText));
        CountUp.Show(fight.Label!, PowerOf(hero), isCounting: true);
    }

    public void SetReplaceEquipRedPointState(bool isShow) => SetRedPoint(Wear, isShow);

    public void SetIntensifyEquipRedPointState(bool isShow) => SetRedPoint(Strengthen, isShow);

    public void RefreshSeverData(int id) => RedPointControl.Instance.SetServerRedPointData(RPointList);

    protected override void SetUI(object?[]? uiParams)
    {
        // The first parameter is the view, the second the place for gear. EquipSystemModel passes
        // for instance [1, 1], which is strengthening at place 1; [2] changes the view and keeps
        // the place, and null or an empty list keeps both.
        if (uiParams is [var tab, .. var more])
        {
            m_Tableindex = FerrowUtil.StringToInt($"{tab}");
            equipSiteSlect = more is [var site, ..] ? FerrowUtil.StringToInt($"{site}") : equipSiteSlect;
        }

        base.SetUI(uiParams);
        Show();
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
        equipHeroItem = Resources.Load<SceneObject>("Prefab/UIPanel/EquipHeroItemModel")!;
        heroPos = Object.Find<MoveTween>("Herolist");
        scroll = Object.Find<ScrollView>("Herolist/Scroll View");
        grid = Object.Find<Grid>("Herolist/Scroll View/Wrap");
        heroTexture = Object.Find("HeroTexture")!;
        reloadingModel = Object.Find("ReloadingModel")!;
        intensifyModel = Object.Find("IntensifyModel")!;
    }

    protected override void Init()
    {
        base.Init();
        heroArrowsUpPos = heroListArrowsUpBtn.GetComponent<MoveTween>()!;
        // The handler has to be in place before DefauleIndex is written at the end, or the first
        // tab would be marked without its view being prepared.
        m_checkBoxs.onClick = CheckBoxsOnClick;
        heroListArrowsUpBtn.onClick = OnHeroListArrowsUpOrDownBtnClicked;
        InitHeroList();
        // The dot is computed again and again, so a badge that changes in a hidden row later still
        // reaches the arrow. It reads uiList, which InitHeroList has just filled.
        CallEvery(ShowDrawersDot, 0, 1);
        m_checkBoxs.DefauleIndex = m_Tableindex;
    }

    /// <summary>
    /// While UI_Setting.IsQuiet holds, tabs 2 and 3 are left out, and tab 1 as well unless it is
    /// already chosen or a guide is running. Tab 0 stays in every case.
    /// </summary>
    protected override void ShowHandler()
    {
        base.ShowHandler();
        m_checkBoxs.ShowClosed(0, StrengthenFunction);
        // In the first evenings heroes strengthen all by themselves: only whoever is led there does it by hand.
        m_checkBoxs.LeaveOut(tab => UI_Setting.IsQuiet
            && (tab > Strengthen || tab == Strengthen && m_Tableindex != Strengthen && !SublineTaskManager.Instance.isSublineGuide));
        RedPointControl.Instance.SetServerRedPointData(RPointList);
    }

    /// <summary>
    /// MathF.Round takes halves to the even number: 1200.5 gives 1200, 1201.5 gives 1202.
    /// </summary>
    private static int PowerOf(HeroData hero) => (int)MathF.Round(hero.fc);

    private static void Note(ModuleInstructType tab) => BuriedPointMgr.BuriedPointCall(ModuleType.Equip, tab, true);

    /// <summary>
    /// The guide moves on only if it stands at this very task; a tab chosen at another time leaves
    /// it alone.
    /// </summary>
    private static void GoOn(int task)
    {
        if (SublineTaskManager.Instance.currTaskId == task)
            SublineTaskManager.Instance.GoOn(3);
    }

    /// <summary>Whom one plays comes first, then those who fight somewhere, and among them the rarest.</summary>
    private static IEnumerable<HeroData> GetSortedHeroList() => Player.herodataList.OrderByDescending(static hero => hero == GearFinds.Team.FirstOrDefault())
        .ThenByDescending(static hero => Global.IsHeroInBattleTeam(hero.id)).ThenByDescending(static hero => hero.node?.rarity);

    /// <summary>Presets belong to no hero: theirs is the only view without one.</summary>
    private void ShowTab(int tab)
    {
        // Stored first of all, since the refresh that callers start afterwards depends on it. For
        // Enchant both models below are switched off.
        m_Tableindex = tab;
        (reloadingModel.Active, intensifyModel.Active) = (tab == Wear, tab == Strengthen);
        heroTexture.Active = heroPos.Object.Active = heroListArrowsUpBtn.Object.Active = tab != Presets;
    }

    private void SetRedPoint(int tab, bool isShow)
    {
        // With fewer badges than tabs there is nothing to set, and the frame's badge stays as it
        // was.
        if (RPointList.Count <= tab)
            return;
        RPointList[tab].IsShow = isShow;
        // The frame's first badge stands for both views: clearing strengthening leaves it lit
        // while wearing still has news.
        if (EquipSystemModel.instance.Alive() is { RPointList: [var gear, ..] })
            gear.IsShow = RPointList[Wear].IsShow || RPointList[Strengthen].IsShow;
    }

    /// <summary>The closed drawer shows that somebody in it needs gear, too.</summary>
    private void ShowDrawersDot() => heroListArrowsUpBtn.Object.Find("RedDot")!.Active = !isPlay
        && uiList.Skip(HeroesInSight).Any(static row => row.Find("RedDot")!.Active);

    private void InitHeroList()
    {
        foreach (var (i, hero) in GetSortedHeroList().Index())
        {
            // A row is copied only where none exists for this index; its name is the index.
            if (i == uiList.Count)
            {
                uiList.Add(equipHeroItem.Copy(grid.Object));
                uiList[i].Name = i.ToString(CultureInfo.InvariantCulture);
            }

            // The scene object stays, but it gets no context, and the row can't be chosen through
            // Choose.
            if (hero.heroSkin is not { } outfit)
                continue;
            rows.Add(RowOf(hero, outfit, i));
            uiList[i].GetComponent<EquipHeroItemModel>()!.Fill(rows[^1], hero.star);
        }

        grid.LayOutLater();
    }

    /// <summary>
    /// The row is marked if its hero is already the chosen one. Its click leads to
    /// ChangeSelectHero, which moves the mark.
    /// </summary>
    private EquipHeroItemContext RowOf(HeroData hero, PB_Datas.SkinData outfit, int index) => new()
    {
        heroID = hero.id, index = index, LevelLabel = hero.lvl,
        HeroFrameIcon = GoodsDataOperation.Instance.GetFrameByGrade(hero.grade), HeroIcon = outfit.iconName,
        HeroAtlas = outfit.headIconAtlas, IsShow = hero == Global.equipSelectHero, m_OnHeroIconBtnClicked = ChangeSelectHero,
    };

    private void InsHero(PB_Datas.SkinData outfit)
    {
        if (HeroPosEmbattle.Make() is not { } stage)
            return;
        // The former model goes first, because the new one arrives asynchronously and would
        // otherwise share the place with it.
        stage.DestryModel(ModelDataType.Equip);
        stage.CreatModelFromModelNodeByIDAsync(outfit.iconName + "_show", outfit.model, PosType.EquipPos, ModelDataType.Equip,
            spinWithMouse, null);
    }

    /// <summary>Opens the drawer with the heroes, or closes it.</summary>
    private void OnHeroListArrowsUpOrDownBtnClicked()
    {
        ReloadingModel.instance.Alive()?.HideTips();
        // isPlay still tells the state before the click here: the list returns to its start when
        // the drawer is about to close, so the first heroes are the ones in sight.
        if (isPlay)
            scroll.ResetPosition();
        heroPos.Play(backwards: isPlay);
        heroArrowsUpPos.Play(backwards: isPlay);
        isPlay = !isPlay;
        // Must follow the change of isPlay, as the dot depends on it.
        ShowDrawersDot();
        heroListArrowsUpBtn.Object.LocalAngles = new(0, 0, isPlay ? 90 : -90);
    }
}
