using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who comes along? Heroes to choose from, the places of the line-up below, and figures on the stage. Taps put heroes in and take
/// them out; dragging carries them from anywhere to any place. What the places are is up to the panel.
/// </summary>
public abstract partial class LineUpPanel : GUIBase, ILineUpTable
{
    private const int Full = 100627;
    private const int Locked = 110107;

    public GUISingleButton backBtn, ConfirmBtn, bestBtn;

    /// <summary>The tabs' places are values of <see cref="HeroDescribe"/>.</summary>
    public GUISingleCheckBoxGroup TypeHeroTab;
    public Grid itemEmbattleGrid;
    public SceneObject heroList;

    /// <summary>The slots, and what stands at the figures' feet: one for each place.</summary>
    public List<FormationHeroIconItem> itemHeroFormationIconItems = [];
    public List<UIFormationViewItem> itemHeroModul = [];

    /// <summary>Words over the slots.</summary>
    public Label before, later, behind;
    public Label fcLabel;
    public SceneObject _zhanLiEffect;
    public ItemEmbattleDrag hand;
    public Picture stageView;

    /// <summary>The line-up, place by place.</summary>
    [NotContent] public HeroData?[] heroPlayList = new HeroData?[LineUps.Places];

    /// <summary>The rows of the list.</summary>
    public List<EmbattleListItem> heroItemList { get; } = [];

    protected static playerData Player => playerData.GetInstance();

    protected static HeroEmbattlePos? Stage => HeroEmbattlePos.instance.Alive();

    /// <summary>So many places there are, and so many of them stand on the stage.</summary>
    protected abstract int PlaceCount { get; }

    protected virtual int Figures => PlaceCount;

    /// <summary>A hero in the list.</summary>
    protected virtual string Row => "Prefab/UIPanel/ItemEmbattle";

    protected override uint[] HearsOf =>
    [
        MessageID.runes_edit_page_ret, MessageID.runes_page_hero_use_ret, MessageID.runes_page_list_ret,
        MessageID.common_player_hero_fight_capacity_ret,
    ];

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.common_player_hero_fight_capacity_ret)
        {
            ShowPower(isCounting: false);
            return;
        }

        foreach (var seat in itemHeroModul)
            seat.SetHeroRuneName();
    }

    /// <summary>The stage stands as it is in every language, but the way back is where it always is.</summary>
    private void TurnHeader()
    {
        foreach (var part in new[] { backBtn.Object, Object.Find("Title"), Object.Find("Hint") }.OfType<SceneObject>())
        {
            part.LocalPosition = part.LocalPosition with { X = -part.LocalPosition.X };
            if (part.GetComponent<Label>() is { } label)
                (label.Align, label.Pivot) = label.Align == TextAlign.Right ? (TextAlign.Left, Pivot.TopLeft)
                    : (TextAlign.Right, Pivot.TopRight);
        }

        if (backBtn.Object.Find("Icon") is { } arrow)
            arrow.LocalScale = arrow.LocalScale with { X = -arrow.LocalScale.X };
    }

    public static void ShowTips() => Control.Tip(Full);

    public static void ShowPlaceLockedTips() => Control.Tip(Locked);

    /// <summary>What the panel was opened for; scripts give its name.</summary>
    protected static OpenSourceType SourceOf(object?[]? uiParams, OpenSourceType otherwise) => uiParams?.FirstOrDefault() switch
    {
        OpenSourceType source => source,
        string name when Enum.TryParse<OpenSourceType>(name, out var source) => source,
        _ => otherwise,
    };

    protected override void OnLoad()
    {
        IsFullScreenUI = true;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        if (Mirroring.CoverUIByHorizontally)
            TurnHeader();
        TypeHeroTab.onClick = (type, isSelected) =>
        {
            if (isSelected)
                ShowClass((HeroDescribe)type);
        };
        bestBtn.onClick = () =>
        {
            Array.Clear(heroPlayList);
            FillUp();
            Refresh(isCounting: true);
        };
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
        if (InscriptionModel.Instance.datalist.Count == 0 && CityWays.IsOpen(UIFormationViewItem.Runes))
            RunePanels.Send(MessageID.runes_page_list_req, []);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (HeroEmbattlePos.Make() is { } stage)
        {
            stage.Object.Active = true;
            stageView.GetComponent<CameraPicture>()!.Camera = stage.showCamera;
        }

        LoadLineUp();
        if (IsToFill)
            FillUp();
        ShowHeroes();
        LayOut();
        Refresh(isCounting: false);
        TypeHeroTab.DefauleIndex = 0;
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        if (Stage is { } stage)
        {
            stage.Clear();
            stage.Object.Active = false;
        }

        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    /// <summary>Takes over the last line-up.</summary>
    protected abstract void LoadLineUp();

    /// <summary>Places slots and figures.</summary>
    protected abstract void LayOut();

    /// <summary>Heroes who are listed here.</summary>
    protected virtual bool CanCome(HeroData hero) => true;

    /// <summary>Nobody has to tap six heroes who only wants the best.</summary>
    protected virtual bool IsToFill => !Array.Exists(heroPlayList, static hero => hero != null);

    /// <summary>The mark at the corner of a slot.</summary>
    protected virtual void MarkSlot(FormationHeroIconItem slot, int place) => slot.ShowClass();

    /// <summary>Everybody who could come: first those who are in, then by their strength.</summary>
    private void ShowHeroes()
    {
        foreach (var old in itemEmbattleGrid.Object.Children.ToArray())
            old.DestroyNow();
        heroItemList.Clear();
        if (ResourceManager.Instance.LoadPrefab(Row) is not { } template)
            return;
        var heroes = Player.herodataList.Where(CanCome).OrderByDescending(heroPlayList.Contains)
            .ThenBy(static hero => hero, new HeroDataComparer());
        foreach (var (i, hero) in heroes.Index())
        {
            var made = GUIManager.Instance.CreatPrefab(template, itemEmbattleGrid.Object, null)!;
            made.Name = $"{i}";
            var row = made.GetComponent<EmbattleListItem>()!;
            hero.isPlay = heroPlayList.Contains(hero);
            row.RefreshItemUI(hero);
            row.SetUsed(WhyNot(hero));
            row.OnClickItem = OnIECallBack;
            hand.Watch(row.icon.Object, () => row.heroData);
            heroItemList.Add(row);
        }
    }

    private void ShowClass(HeroDescribe type)
    {
        foreach (var row in heroItemList)
            row.Object.Active = type == HeroDescribe.All || FormationUtil.HeroIsType(row.heroData!, type);
        heroList.Find("Nobody")!.Active = !heroItemList.Exists(static row => row.Object.Active);
        itemEmbattleGrid.LayOut();
        itemEmbattleGrid.Object.GetComponentAbove<ScrollView>()!.ResetPosition();
    }
}
