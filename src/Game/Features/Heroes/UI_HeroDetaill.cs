using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// One hero, seen from all sides, with a page for each way to grow. The pages are panels of their own that open inside this one
/// and work on <see cref="Global.selectHero"/>.
/// </summary>
public sealed partial class UI_HeroDetaill : GUIBase
{
    private const int SkinTab = 0;

    private static readonly UIPanelID[] _panles =
        [UIPanelID.HeroSkin, UIPanelID.HeroUpgrade, UIPanelID.HeroBreak, UIPanelID.HeroDestiny, UIPanelID.HeroThrough];

    /// <summary>What must be open before a tab is; 0 for nothing.</summary>
    private static readonly int[] Functions = [0, 0, HeroNews.StarFunction, 49, HeroNews.GradeFunction];

    /// <summary>The panel on the screen.</summary>
    public static UI_HeroDetaill? instance;

    public GUISingleButton backBtn;
    public GUISingleCheckBoxGroup detailsTab;

    /// <summary>Dragging over it turns the hero.</summary>
    public SpinWithMouse dragSprite;

    public GUISingleButton leftBtn;
    public GUISingleButton rightBtn;
    public Label fightingLabel;
    public SceneObject fighting;
    public GUISingleButton? detailedAttributeBtn;
    public GUISingleButton? approachOfAchievingBtn;

    /// <summary>The class whose heroes the arrows lead through.</summary>
    public HeroType herotype;

    public HeroData? hd;
    public SkinData? currentheroSkin;

    /// <summary>The tabs whose page was opened.</summary>
    private readonly Dictionary<int, UIPanelID> panleDic = [];

    private int heroIndex;
    private int _index = SkinTab;

    private static playerData Player => playerData.GetInstance();

    protected override uint[] HearsOf =>
    [
        MessageID.common_upgrade_hero_level_ret, MessageID.common_upgrade_hero_star_ret, MessageID.common_use_item_ret,
        MessageID.common_break_through_hero_ret, MessageID.common_player_hero_fight_capacity_ret,
        MessageID.common_query_hero_attrib_ret,
    ];

    /// <summary>Who was shown last: nobody greets twice in a row.</summary>
    private long hasSpoken;

    public override UIPanelID GetUIKey() => UIPanelID.UIHeroDetail;

    /// <summary>Opens a page for who leads the player's team: the rarest hero may be one whom nobody has ever used.</summary>
    public static void OpenLead(int tab)
    {
        var lead = Global.playHeroList.OfType<HeroData>().Select(static hero => Player.GetHeroDataByID(hero.id))
            .FirstOrDefault(static hero => hero != null)
            ?? Player.GetHeroDataByID(GameLibrary.mainPlayer) ?? Player.herodataList.FirstOrDefault();
        CityWays.Open(UIPanelID.UIHeroDetail, lead == null ? [tab, HeroType.All] : [tab, HeroType.All, lead]);
    }

    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.common_query_hero_attrib_ret)
        {
            ShowHealth(isCounting: true);
            return;
        }

        if (messageID != MessageID.common_player_hero_fight_capacity_ret)
            ShowRedPoint();
        if (messageID != MessageID.common_use_item_ret)
            ShowFighting(isCounting: true);
        if (messageID is MessageID.common_upgrade_hero_level_ret or MessageID.common_break_through_hero_ret)
            AskHealth();
        if (messageID is MessageID.common_upgrade_hero_level_ret or MessageID.common_upgrade_hero_star_ret
            or MessageID.common_break_through_hero_ret)
            Cheer(messageID != MessageID.common_upgrade_hero_level_ret);
    }

    /// <summary>Shows <see cref="Global.selectHero"/>.</summary>
    /// <param name="staysHere">They step up where the last one stood, and say nothing: several come one after the other.</param>
    public void ChangeHero(bool staysHere = false)
    {
        if (Global.selectHero is not { } selected)
            return;
        hd = selected.isHas ? Player.GetHeroDataByID(selected.id) : new HeroData(selected.id);
        currentheroSkin = hd?.heroSkin;
        Refreshed();
        InShowHero(staysHere);
        ShowFighting();
    }

    /// <summary>Puts the hero on the showcase, in front of one of the places that suit them.</summary>
    public void InShowHero(bool staysHere = false)
    {
        if (hd == null || currentheroSkin is not { } skin)
        {
            GameDebug.LogError("英雄数据为空", DebugLevel.None);
            return;
        }

        if (HeroPosEmbattle.instance.Alive() is not { } stage)
            return;
        stage.DestryModel(ModelDataType.HeroDetails);
        stage.CreatModelFromModelNodeByIDAsync(skin.iconName + "_show", skin.model, PosType.TitlePos, ModelDataType.HeroDetails,
            dragSprite, null);
        if (staysHere)
            return;
        if (hasSpoken != hd.id)
            AudioController.Instance.PlayMusic(0, 3, GameLibrary.Resource_Sound + skin.path + "/dlg1", null, true);
        hasSpoken = hd.id;
        if (skin.heroBg?.value is { Count: > 0 } places)
            stage.ChangeTexture(places[Looks.Range(0, places.Count)]);
    }

    /// <summary>The hero is glad to have grown.</summary>
    private static void Cheer(bool withLight)
    {
        if (HeroPosEmbattle.instance.Alive() is not { } stage)
            return;
        stage.Act("Victory");
        if (withLight)
            stage.ShowUpLevelEfect();
    }

    public void ShowFighting() => ShowFighting(isCounting: false);

    /// <summary>Shows the chosen tab's page and hides the others.</summary>
    public void Refreshed()
    {
        if (hd?.node is { } row)
            Object.Find<Label>("Title").Text = row.name();
        foreach (var panel in _panles)
            Control.Hide(panel);
        if (!panleDic.TryAdd(_index, _panles[_index]))
        {
            Control.Show(_panles[_index]);
        }
        else
        {
            Game.SetParent(Object);
            Control.ShowGUI(_panles[_index]);
        }

        ShowRedPoint();
        ShowHealth(isCounting: false);
        AskHealth();
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        if (uiParams is not [int tab, HeroType type, .. var more])
            return;
        (_index, herotype) = (tab, type);
        Global.selectHero = more is [HeroData hero, ..] ? hero : Player.herodataList.FirstOrDefault();
        hd = Global.selectHero;
        currentheroSkin = hd?.heroSkin;
        if (hd != null)
            return;
        GameDebug.LogError("英雄列表为空", DebugLevel.None);
        Control.HideGUI(GetUIKey());
    }

    protected override void Init()
    {
        instance = this;
        IsFullScreenUI = true;
        redObj = Object.Find("Red")!;
        redArr = [.. Enumerable.Range(1, 3).Select(i => redObj.Find($"RedPoint{i}")!)];
        backBtn.onClick = OnBackBtnClick;
        leftBtn.onClick = () => Step(-1);
        rightBtn.onClick = () => Step(1);
        detailsTab.onClick = OnDetailsTabClick;
        if (approachOfAchievingBtn != null)
            approachOfAchievingBtn.onClick = OnApproachOfAchievingBtnClick;
        if (detailedAttributeBtn != null)
            detailedAttributeBtn.onClick = OnDetailedAttributeBtnClick;
        // Rubies only buy outfits, which say themselves how many one has: who is new takes them for the square's diamonds.
        Control.CreatPrefab(UIPanelID.UIMoney, Object,
            UI_Setting.IsQuiet ? [MoneyType.Gold] : [MoneyType.Gold, MoneyType.Diamond, MoneyType.Coupons]);
    }

    protected override void ShowHandler()
    {
        HeroPosEmbattle.Make().Alive()?.SetCameraLensEnable(true);
        ShowOrHideModel.ShowEvent?.Invoke(false);
        UIPlayerPromotePanelMgr.Instance.StepAside(true);
        detailsTab.ShowClosed(Functions);
        LeaveOutClosed();
        detailedAttributeBtn.Alive()?.Object.Active = !UI_Setting.IsQuiet || CityWays.IsOpen(HeroNews.StarFunction);
        if (hd != null)
            InShowHero();
        ShowFighting();
        detailsTab.DefauleIndex = _index;
        var guide = SublineTaskManager.Instance;
        if ((hd?.id, guide.currTaskId) is (201002700, 11503) or (201000900, 10903) or (_, 12403))
            guide.GoOn(3);
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        HeroPosEmbattle.instance.Alive()?.SetCameraLensEnable(false);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        (currentheroSkin, hd) = (null, null);
        UIPlayerPromotePanelMgr.Instance.StepAside(false);
        HeroPosEmbattle.instance.Alive()?.DestryModel(ModelDataType.HeroDetails);
        foreach (var panel in _panles)
            Control.HideGUI(panel);
    }

    private static void OnApproachOfAchievingBtnClick()
    {
        if (Global.selectHero is { } hero)
            Control.ShowGUI(UIPanelID.HeroAttribute, [hero.id]);
    }

    private static void OnDetailedAttributeBtnClick()
    {
        if (Global.selectHero?.node is { } hero)
            CityWays.OpenBeside(UIPanelID.UIGoodsGetWayPanel, (long)hero.soulGem);
    }

    private void OnBackBtnClick()
    {
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        SublineTaskManager.Instance.Leave();
        Control.HideGUI(GetUIKey());
        Control.Show(UIPanelID.UIHeroList);
        AudioController.Instance.StopUISound();
    }

    private void OnDetailsTabClick(int index, bool boo)
    {
        if (!boo)
            return;
        if (Functions[index] != 0 && !CityWays.Enter(Functions[index]))
        {
            detailsTab.setMaskState(_index);
            return;
        }

        // An outfit that was only looked at stays on its page.
        if (_index == SkinTab && index != SkinTab && hd?.heroSkin is { } worn
            && HeroSkin.instance.Alive()?.outSelectSkinNode is { } seen && seen.ID != worn.ID)
        {
            currentheroSkin = worn;
            InShowHero();
        }

        _index = index;
        Refreshed();
    }

    /// <summary>Goes on to the next hero of the list, or back; the last leads to the first.</summary>
    private void Step(int by)
    {
        SublineTaskManager.Instance.Leave();
        if (!Player.GetAllHeroDataList(out var heroes, herotype))
            return;
        if (heroes.FindIndex(hero => hero.id == Global.selectHero?.id) is >= 0 and var at)
            heroIndex = at;
        heroIndex = (Math.Min(heroIndex, heroes.Count - 1) + by + heroes.Count) % heroes.Count;
        Global.selectHero = heroes[heroIndex];
        ChangeHero();
        BuriedPointMgr.BuriedPointCall(ModuleType.Hero, ModuleInstructType.HeroCli_SwitchHero, true,
            $"heroID: {heroes[heroIndex].id}");
    }

    private void ShowFighting(bool isCounting)
    {
        if (fightingLabel == null)
            return;
        var isOwn = hd is { isHas: true };
        fighting.Active = isOwn;
        if (isOwn)
            CountUp.Show(fightingLabel, (long)hd!.fc, isCounting);
        else
            fightingLabel.Text = " ";
    }
}
