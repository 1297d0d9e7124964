using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who comes along? Heroes to choose from, the places of the line-up below, and on the stage those who fight at once. Taps put heroes in
/// and take them out; dragging carries them from anywhere to any place.
/// </summary>
public sealed partial class UIEmbattle : GUIBase
{
    private const string Row = "Prefab/UIPanel/ItemEmbattle";
    private const int ForWomen = 2;
    private const int Man = 1;
    private const int FirstLockFunction = 83;
    private const int Full = 100627;
    private const int Locked = 110107;
    private const int First = 100634;
    private const int Later = 100636;

    private static readonly uint[] Replies =
    [
        MessageID.pve_search_moba_list_ret, MessageID.runes_edit_page_ret, MessageID.runes_page_hero_use_ret,
        MessageID.common_player_hero_fight_capacity_ret, MessageID.runes_page_list_ret,
    ];

    public static UIEmbattle? instance;

    /// <summary>What the open panel is for; the city while there is none.</summary>
    public static OpenSourceType sourceType = OpenSourceType.City;

    /// <summary>Told when the player is done: true after confirming, false after going back.</summary>
    [NotContent] public Action<bool>? OnConfirm;

    public GUISingleButton backBtn, ConfirmBtn;

    /// <summary>The tabs' places are values of <see cref="HeroDescribe"/>.</summary>
    public GUISingleCheckBoxGroup TypeHeroTab;
    public Grid itemEmbattleGrid;
    public SceneObject heroList;

    /// <summary>The slots, and the figures' names on the stage: one for each place.</summary>
    public List<FormationHeroIconItem> itemHeroFormationIconItems = [];
    public List<UIFormationViewItem> itemHeroModul = [];

    public Label fcLabel, PromptLabel;

    /// <summary>Words over the slots: who fights at once and who comes when called; or the rows, and who comes from behind.</summary>
    public Label before, later, behind;
    public GUISingleButton twoBtn, threeBtn;
    public SceneObject _zhanLiEffect;
    public UISummonHeroSkillPanel summonHeroSkillPanel;
    public ItemEmbattleDrag hand;
    public Picture stageView;

    /// <summary>The line-up, place by place.</summary>
    [NotContent] public HeroData?[] heroPlayList = new HeroData?[LineUps.Places];

    private OpenSourceType source = OpenSourceType.City;
    private LineUpKind kind;
    private LineUpUse use = LineUpUse.Of(OpenSourceType.City, LineUpKind.One);

    /// <summary>Heroes who can neither join nor leave.</summary>
    private List<int> invalidHeros = [];
    private long mFirendId;

    /// <summary>The rows of the list.</summary>
    public List<EmbattleListItem> heroItemList { get; } = [];

    /// <summary>Three of five stand in the front row.</summary>
    public bool GetIsThreeState { get; private set; } = true;

    private static playerData Player => playerData.GetInstance();

    /// <summary>So many places fight from the start.</summary>
    private int AtOnce => kind switch { LineUpKind.One => 1, LineUpKind.Three => 3, _ => LineUps.Places };

    private int PlaceCount => (kind, sourceType) switch
    {
        (LineUpKind.One, _) => 4,
        (_, OpenSourceType.TeamBoss) => 3,
        (_, OpenSourceType.throneTeam) => 5,
        _ => LineUps.Places,
    };

    /// <summary>So many stand on the stage.</summary>
    private int Figures => Math.Min(AtOnce, PlaceCount);

    public override UIPanelID GetUIKey() => UIPanelID.UIEmbattle;

    /// <summary>Five heroes stand in two rows, and a sixth comes from behind.</summary>
    public static bool CheckIsAbattoir() => sourceType is OpenSourceType.ArenaDefen or OpenSourceType.Arena or OpenSourceType.throneTeam
        or OpenSourceType.expeditionTeam or OpenSourceType.friendTeam;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        switch (messageID)
        {
            case MessageID.pve_search_moba_list_ret:
                CDTimer.GetInstance().AddCD(1, (_, _) => ShowMatchSuccessPanel());
                break;
            case MessageID.common_player_hero_fight_capacity_ret:
                ShowPower(isCounting: false);
                break;
            default:
                foreach (var seat in itemHeroModul)
                    seat.SetHeroRuneName();
                break;
        }
    }

    public static void ShowTips() => Tell(Full);

    public static void ShowPlaceLockedTips() => Tell(Locked);

    /// <summary>What the line-up is for; then whether three fight at once, or the friend who is challenged; then who can't go.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [OpenSourceType asked, ..])
            source = asked;
        sourceType = source;
        var second = uiParams?.ElementAtOrDefault(1);
        mFirendId = second is long friend ? friend : 0;
        invalidHeros = uiParams?.ElementAtOrDefault(2) as List<int> ?? [];
        kind = CheckIsAbattoir() ? LineUpKind.Rows : second is true ? LineUpKind.Three : LineUpKind.One;
        use = LineUpUse.Of(sourceType, kind);
        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        instance = this;
        IsFullScreenUI = true;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        backBtn.onClick = OnBackBtnClick;
        ConfirmBtn.onClick = OnConfirmBtnClick;
        TypeHeroTab.onClick = (type, isSelected) =>
        {
            if (isSelected)
                ShowClass((HeroDescribe)type);
        };
        twoBtn.onClick = () => SetFront(false);
        threeBtn.onClick = () => SetFront(true);
        foreach (var (place, slot) in itemHeroFormationIconItems.Index())
        {
            slot.OnClickFormationHeroIconItem = hero => OnSlotClick(place, hero);
            hand.Watch(slot.mainBorder.Object, () => heroPlayList[place]);
        }

        foreach (var (place, seat) in itemHeroModul.Index())
            hand.Watch(seat.DragSprite, () => heroPlayList[place]);
    }

    protected override void OnLoadData()
    {
        base.OnLoadData();
        SetDepthToTop();
        foreach (var reply in Replies)
            MessageController.Instance.RegistMessageID(reply, GetUIKey());
        if (InscriptionModel.Instance.datalist.Count == 0 && CityWays.IsOpen(UIFormationViewItem.Runes))
            RunePanels.Send(MessageID.runes_page_list_req, []);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        sourceType = source;
        if (HeroEmbattlePos.Make() is { } stage)
        {
            stage.Object.Active = true;
            stageView.GetComponent<CameraPicture>()!.Camera = stage.showCamera;
        }

        LoadLineUp();
        ShowHeroes();
        LayOut();
        Refresh(isCounting: false);
        TypeHeroTab.DefauleIndex = 0;
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        sourceType = OpenSourceType.City;
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        if (HeroEmbattlePos.instance.Alive() is { } stage)
        {
            stage.Clear();
            stage.Object.Active = false;
        }

        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    protected override void OnDoDestroy()
    {
        foreach (var reply in Replies)
            MessageController.Instance.RemoveKey(reply, GetUIKey());
        base.OnDoDestroy();
    }

    private static void Tell(int text) => Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, [TI18N.GetLang(text)]);

    /// <summary>The last line-up, without those who can't come.</summary>
    private void LoadLineUp()
    {
        heroPlayList = new HeroData?[LineUps.Places];
        if (sourceType == OpenSourceType.endlessTrial)
            Global.endlessTrialFightTeam.CopyTo(heroPlayList, 0);
        else if (use.Saved?.Invoke() is { } saved && sourceType != OpenSourceType.friendTeam)
            (use.Team?.Invoke() ?? LineUps.Load(saved, kind)).CopyTo(heroPlayList, 0);
        if (kind == LineUpKind.Rows)
            GetIsThreeState = LineUps.HasThreeInFront(use.Saved!());
        for (var i = 0; i < heroPlayList.Length; i++)
        {
            if (heroPlayList[i] is not { id: not 0 } hero || i >= PlaceCount || !CanCome(hero))
                heroPlayList[i] = null;
        }
    }

    private static bool CanCome(HeroData hero) => sourceType switch
    {
        OpenSourceType.actPower => hero.node?.sex != Man,
        OpenSourceType.expeditionTeam => hero.currentExpeditionHp != 0,
        _ => true,
    };

    /// <summary>Everybody who could come: first those who are in, then by their strength.</summary>
    private void ShowHeroes()
    {
        foreach (var old in itemEmbattleGrid.Object.Children.ToArray())
            old.DestroyNow();
        heroItemList.Clear();
        if (ResourceManager.Instance.LoadPrefab(Row) is not { } template)
            return;
        foreach (var (i, hero) in Player.herodataList.Where(CanCome).OrderByDescending(heroPlayList.Contains).ThenBy(static hero => hero, new HeroDataComparer()).Index())
        {
            var made = GUIManager.Instance.CreatPrefab(template, itemEmbattleGrid.Object, null)!;
            made.Name = ItemLook.Number(i);
            var row = made.GetComponent<EmbattleListItem>()!;
            hero.isPlay = heroPlayList.Contains(hero);
            row.RefreshItemUI(hero);
            row.SetUsed(sourceType == OpenSourceType.worldBoss && invalidHeros.Contains((int)hero.id));
            row.OnClickItem = OnIECallBack;
            hand.Watch(row.icon.Object, () => row.heroData);
            heroItemList.Add(row);
        }
    }

    private void ShowClass(HeroDescribe type)
    {
        foreach (var row in heroItemList)
            row.Object.Active = type == HeroDescribe.All || FormationUtil.HeroIsType(row.heroData!, type);
        itemEmbattleGrid.LayOut();
        itemEmbattleGrid.Object.GetComponentAbove<ScrollView>()!.ResetPosition();
    }
}
