using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Stands between a level's button and its fight: who waits there, what the stars ask for, what may drop, who goes. This file shows
/// the level; its team and its buttons have files of their own.
/// </summary>
[PerAccount]
public sealed partial class UISceneEntry : GUIBase
{
    private const long Voucher = 110000100;
    private const int ManyDrops = 5;

    /// <summary>So high are the conditions of the stars; without them the rest moves up.</summary>
    private const float RoomOfStars = 132;

    /// <summary>Pixels of the place behind the card.</summary>
    private const int FarWide = 480, FarHigh = 270;

    // The guest stands on the showcase, which shows so much of them.
    private const int LeadSkeleton = 20012;
    private const float Tallest = 0.84f, Widest = 1.36f;

    /// <summary>What they do there.</summary>
    private static readonly string[] Shows = ["idle", "skill1", "skill2"];

    /// <summary>The story brings the card by itself, perhaps under a finger that taps through a talk: the ways on from it only come once it has been seen.</summary>
    private const float UntilSeen = 0.6f;

    private const float BeforeBoast = 0.7f, BetweenBoasts = 5;
    private const int Boasts = 2;

    public Label BtnBattleLabel, LaSceneName, LaBossName, introduceLabel, LaCleanoutTokenNum, LaRemainTimes, LaCostVigor, laMayReward, laMayReward1;
    public GUISingleButton BackBtn, BtnBattle, BtnLineup, BtnCleanout, BtnCleanout5;
    public FormationHeroIconItem[] itemHeroPlay;

    /// <summary>What is only there for stars.</summary>
    public SceneObject[] StarRows;
    public WdStarCondition[] WdStarConditions;
    public Grid gridHeroPlay, SvMayRewardGrid;
    public ScrollView SvMayReward;
    public SceneObject MaybeGainbg;
    public GoodsTips goodsTips;

    /// <summary>The guest is turned here; the level's picture lies behind.</summary>
    public SpinWithMouse spinDrug;

    public Label LaFightCompare, LaFightCompareResult, LaWaits, LaChest, LaBest;
    public GUISingleButton btnStronger;

    /// <summary>From a strong team to a weak one.</summary>
    public Colour[] fightCompareResultColor;

    private const float RoomOfFaces = 500, UsualFace = 1.2f, LargestFace = 1.8f, FacesRise = 60, BesideFaces = 12;

    private static readonly Vector3 StarsBelowPicture = new(-488, -386, 0), WaitsByPrice = new(-168, -142, 0);

    /// <summary>Large faces grow to the right and down, away from the words and the picture.</summary>
    private static readonly Vector3 RoomToGrow = new(42, -56, 0);
    private float facesGrown;

    /// <summary>Who has energy for so many fights needn't know yet that there is such a thing.</summary>
    private const int Plenty = 3;

    private static UISceneEntry? instance;

    private OpenSourceType type = OpenSourceType.Dungeons;
    private bool showStarCondition = true, isBegun, isTold, hasFaces;
    private int boasts;
    private SceneNode? scene;
    private SceneObject? go;
    private SceneObject? SpVigorIcon;
    private UnitSheet? backdrop;

    /// <summary>The same out of focus, behind the whole card.</summary>
    private UnitSheet? ground;

    public static UISceneEntry? Instance => instance.Alive();

    /// <summary>The level that is shown; 0 for none.</summary>
    public int Level => scene?.SceneId ?? 0;

    private static playerData Player => playerData.GetInstance();

    private bool IsStory => type == OpenSourceType.Dungeons;

    /// <summary>Under which number the supplies' runs of the day are counted.</summary>
    private int Way => LevelNumbers.WayOf(scene?.bigmap_id ?? 0);

    public override UIPanelID GetUIKey() => UIPanelID.SceneEntry;

    /// <summary>Shows the level anew; on request another, or for another line-up.</summary>
    public void Refresh(object?[]? uiParams)
    {
        Take(uiParams);
        LaGrowth.Text = "";
        RefreshUI();
    }

    public void RefreshUI()
    {
        if (scene is not { } level)
            return;
        // A way to supplies calls its levels only by their difficulty.
        LaSceneName.Text = !IsStory && UITreasurePanel.TextsOf(Way) is { } way ? $"{TI18N.GetLang(way.name)}{FerrowUtil.Colon}{level.SceneName}" : LevelNumbers.Named(level.SceneId, level.SceneName);
        introduceLabel.Text = level.Info;
        LaBossName.Text = level.animationName;
        LaCostVigor.Text = level.power_cost.ToString(CultureInfo.InvariantCulture);
        ShowBackdrop(level);
        ShowGuest(level);
        ShowDrops(level);
        ShowStars(level);
        BuySweepVoucher();
        ShowTimes(level);
        ShowTeam();
        ShowEnergy(IsStory && !(IsPlain && Player.baginfo.strength >= Plenty * level.power_cost) && UI_Setting.GetInstance() is not { mEntryType: UISceneEntryType.ActivityType });
        ShowFaces(IsPlain);
        ShowStory();
    }

    public void OnBackBtn()
    {
        SublineTaskManager.Instance.Leave();
        Global.isSaoDang = false;
        Control.HideGUI(GetUIKey());
    }

    /// <summary>The level; for which line-up; whether stars are to be won; of supplies, the level of the way.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        Take(uiParams);
        if (uiParams is [_, _, bool hasStars, ..])
            showStarCondition = hasStars;
        isBegun = uiParams is [_, _, _, true, ..];
        isTold = uiParams is [_, _, _, _, true, ..];
        if (IsStory)
            Global.openSceenID = 0;
        if (scene != null)
        {
            foreach (var reply in Awaited)
                MessageController.Instance.RegistMessageID(reply, GetUIKey());
        }

        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        SpVigorIcon = Object.Find(nameof(SpVigorIcon));
        BackBtn.onClick = OnBackBtn;
        if (StoryWay.HasLed)
        {
            TouchRouter.Spare(Object, UntilSeen);
            ShowWaysOn(false);
            CallLater(GrowOnArrival, UntilSeen);
        }

        BtnBattle.onClick = OnBattleBtnClick;
        BtnLineup.onClick = OnLineupBtnClick;
        BtnCleanout.onClick = OnCleanoutBtnClick;
        BtnCleanout5.onClick = OnCleanout5BtnClick;
        btnStronger.onClick = OnStrongerClick;
        if (!showStarCondition)
        {
            laMayReward.Text = FerrowUtil.GetLanguageConfigValue("UISceneEntryLCLaMayReward2");
            foreach (var row in StarRows)
                row.Active = false;
            Raise(RoomOfStars * 2 / 3, laMayReward.Object, laMayReward1.Object, SvMayReward.Object);
            Raise(RoomOfStars / 3, Object.Find("TeamHead")!, LaWaits.Object, gridHeroPlay.Object, BtnLineup.Object);
        }

        RefreshUI();
        if (IsPlain && !said.Object.Parent!.Active)
            Raise(RoomOfStars, gridHeroPlay.Object, BtnLineup.Object, LaGrowth.Object);
        if (isBegun || isTold && !HasMoreToTell)
            GoStraightIn();
    }

    private void ShowWaysOn(bool isOn)
    {
        BtnBattle.Object.LocalScale = isOn ? Vector3.One : Vector3.Zero;
        if (isOn)
            StepIn(BtnBattle.Object, 0, StepsUp);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        if (go != null)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
        backdrop.Alive()?.Rest();
        ground.Alive()?.Rest();
        Control.HideGUI(UIPanelID.UIRaids);
    }

    protected override void OnDoDestroy()
    {
        foreach (var reply in Awaited)
            MessageController.Instance.RemoveKey(reply, GetUIKey());
        base.OnDoDestroy();
    }

    private void Take(object?[]? uiParams)
    {
        if (uiParams is [SceneNode level, ..])
            scene = level;
        if (uiParams is [_, OpenSourceType source, ..])
            type = source;
        PrepareTeam();
    }

    /// <summary>The team has a say: places are free, or somebody is new.</summary>
    private bool HasMoreToTell => !IsPlain || HasPlusIconActive() || Team.Any(IsNew);

    /// <summary>The player has said already that they are coming. The page is only seen if something keeps the team back.</summary>
    private void GoStraightIn()
    {
        const float longest = 2;
        var page = Object.GetComponent<Panel>()!;
        if (Object.GetComponent<PanelEntrance>() is { } entrance)
            entrance.Enabled = false;
        (page.Alpha, isBegun) = (0, true);
        CallLater(() =>
        {
            if (!GrowFirst())
                OnBattleEnterEvent();
        }, 0);
        CallLater(() => page.Alpha = 1, longest);
    }

    private static void Raise(float by, params SceneObject[] things)
    {
        foreach (var thing in things)
            thing.LocalPosition += Vector3.UnitY * by;
    }

    /// <summary>As long as the town is quiet, one reads who waits there, what for, and what the victory brings, also when playing again.</summary>
    private bool IsPlain => IsStory && UI_Setting.IsQuiet && scene is { Type: 1 };

    /// <summary>What isn't needed yet: drops by chance, places that open later, chances, and energy while there is plenty.</summary>
    private void LeaveOut()
    {
        LaChest.Text = LaBest.Text = "";
        laMayReward1.Object.Active = LaPower.Object.Active = false;
        Object.Find("Chances")!.Active = false;
        var hasMore = HasPlusIconActive();
        foreach (var (i, place) in itemHeroPlay.Index())
            place.Object.Active &= !place.IsLocked && (hasMore || IsThere(Team.ElementAtOrDefault(i)));
        BtnLineup.Object.Active = hasMore || Candidates.Count > AtOnce;
        gridHeroPlay.LayOut();
    }

    /// <summary>On a plain card the story is told beside the guest's picture, above the faces of those who go. What the stars ask for stands below the picture, what the victory brings has a place of its own.</summary>
    private void ShowFaces(bool isOn)
    {
        var places = gridHeroPlay.Object.Children.Count(static place => place.Active);
        var scale = isOn ? Math.Clamp(RoomOfFaces / (gridHeroPlay.CellWidth * Math.Max(1, places)), 1, LargestFace) : 1;
        gridHeroPlay.Object.LocalScale = new Vector3(scale, scale, 1);
        var grown = Math.Max(0, scale - UsualFace);
        gridHeroPlay.Object.LocalPosition += RoomToGrow * (grown - facesGrown);
        facesGrown = grown;
        laMayReward.Object.Active = SvMayReward.Object.Active = !isOn;
        if (hasFaces == isOn)
            return;
        hasFaces = isOn;
        var way = isOn ? 1 : -1;
        Object.Find("TeamHead")!.Active = !isOn;
        LaWaits.Object.LocalPosition += WaitsByPrice * way;
        foreach (var row in StarRows)
            row.LocalPosition += StarsBelowPicture * way;
        Raise(FacesRise * way, gridHeroPlay.Object, BtnLineup.Object);
        gridHeroPlay.Object.LocalPosition += Vector3.UnitX * (BesideFaces * way);
    }

    private void ShowEnergy(bool isShown)
    {
        if (SpVigorIcon != null)
            SpVigorIcon.Active = isShown;
        LaCostVigor.Object.Active = isShown;
    }

    private void ShowBackdrop(SceneNode level)
    {
        if (spinDrug.GetComponent<Picture>() is not { } picture || string.IsNullOrEmpty(level.sceneEntryBg))
            return;
        picture.Texture = ResourceManager.Instance.GetTexture2D(level.sceneEntryBg);
        if (picture.Texture is not UnitSheet place || place == backdrop)
            return;
        ground.Alive()?.Rest();
        (backdrop, ground) = (place, new UnitSheet(FarWide, FarHigh, [place.Shots[0] with { Kind = ShotKind.Far, X = 0, Y = 0, Width = FarWide, Height = FarHigh }]));
        Object.Find("Veil/Ground")!.GetComponent<Picture>()!.Texture = ground;
    }

    /// <summary>Whoever waits in the level shows themselves; they stay while the dialog is open.</summary>
    private void ShowGuest(SceneNode level)
    {
        if (go != null || HeroPosEmbattle.Make() is not { } stage)
            return;
        var model = QvDataNodeTable<MonsterAttrNode>.GetSingleton().FindDataByType(level.boss)?.model
            ?? QvDataNodeTable<HeroAttrNode>.GetSingleton().FindDataByType(level.boss)?.model;
        if (model is not { } row)
        {
            GameDebug.LogError("scene.boss attr not find:" + level.boss, DebugLevel.None);
            return;
        }

        stage.CreatModelFromModelNodeByIDAsync(null, row, PosType.DetailPos, ModelDataType.SceneEntry, spinDrug, guest =>
        {
            go = guest;
            if (guest == null)
                return;
            guest.LocalScale = new Vector3(Math.Min(level.model_size, SizeOf(guest)));
            if (row == LeadSkeleton)
                guest.GetOrAddComponent<CharacterState>();
            CallLater(Boast, BeforeBoast);
        });
    }

    /// <summary>Now and then the guest shows what one is in for. The showcase may be somebody else's meanwhile.</summary>
    private void Boast()
    {
        if (go == null)
            return;
        if (go.ActiveInTree)
            HeroPosEmbattle.instance.Alive()?.Act("Skill" + (boasts++ % Boasts + 1));
        CallLater(Boast, BetweenBoasts);
    }

    /// <summary>So large they stay in the picture whole, also with their wings up.</summary>
    private static float SizeOf(SceneObject unit)
    {
        if (unit.GetComponentBelow<ModelRenderer>()?.Model.Alive() is not { } looks)
            return Tallest;
        var (high, wide) = (looks.Plain.High.Y, 0f);
        foreach (var clip in Shows.Select(looks.Clip).OfType<PoseClip>())
        {
            foreach (var key in (clip.Look ?? clip).Keys)
            {
                foreach (var (_, at) in looks.CornersIn(key.Pose))
                    (high, wide) = (Math.Max(high, at.Y), Math.Max(wide, Math.Abs(at.X)));
            }
        }

        return Math.Min(Tallest / high, Widest / 2 / wide);
    }

    /// <summary>The first victory brings something of its own, which comes first.</summary>
    private void ShowDrops(SceneNode level)
    {
        foreach (var old in SvMayRewardGrid.Object.Children.ToArray())
            old.DestroyNow();
        foreach (var first in GameLibrary.LevelIsPass(level.SceneId) ? [] : DropsOf(level.first_prize).Where(IsForLeader).Take(1))
            AddDrop(first, true);
        foreach (var drop in IsPlain ? [] : DropsOf(level.drop))
            AddDrop(drop, false);
        SvMayReward.contentPivot = !IsPlain && SvMayRewardGrid.Object.Children.Count < ManyDrops ? Pivot.Centre : Pivot.Left;
        SvMayRewardGrid.LayOut();
        SvMayReward.ResetPosition();
    }

    /// <summary>Of weapons the first victory brings the one that the player's first hero can hold.</summary>
    private static bool IsForLeader(int thing) =>
        new ItemData(thing).Node is not { types: (int)ItemType.Equip } piece || GearFinds.Team.FirstOrDefault() is not { } hero || GearFinds.Suits(piece, hero);

    /// <summary>The things that a row of loot shows.</summary>
    internal static IEnumerable<int> DropsOf(int loot) =>
        DatasManager.Instance.GetData<LootData>(loot)?.show.Where(static thing => thing.value.Count > 0).Select(static thing => thing.value[0]) ?? [];

    private void AddDrop(int thing, bool isFirstPass)
    {
        var made = MaybeGainbg.Copy();
        made.SetParent(SvMayRewardGrid.Object, Keep.Nothing);
        made.Active = true;
        made.GetComponent<MaybeGain>()!.Init(thing, isFirstPass);
    }

    private void ShowStars(SceneNode level)
    {
        var won = StarsOf(level);
        foreach (var (i, condition) in WdStarConditions.Index())
            condition.RefreshUI(HeroTeamScene.Asks(level, i), won?.ElementAtOrDefault(i) > 0);
        var missing = IsStory && QvDataNodeTable<MapNode>.GetSingleton().FindDataByType(level.bigmap_id) is { } chapter ? UIMapContainer.StarsToChest(chapter, level.Type) : 0;
        LaChest.Text = missing > 0 ? With("StarsToChest", missing) : "";
        LaBest.Text = IsStory ? BestTimes.Of(level.SceneId) : "";
    }

    /// <summary>The level's stars; none where it was never won.</summary>
    private int[]? StarsOf(SceneNode level) => IsStory
        ? GameLibrary.mapOrdinary.GetValueOrDefault(level.bigmap_id)?.GetValueOrDefault(level.SceneId)
        : GameLibrary.eventsList.GetValueOrDefault(Way)?.ElementAtOrDefault(level.SceneId - level.bigmap_id - 1);
}

/// <summary>Something that a level may give.</summary>
public sealed class MaybeGain : Component
{
    private const int FirstPass = 110251;

    public Sprite icon, borderS, soulStone;
    public Label firstPassLabel;
    public SceneObject firstPassTrans;

    private ItemData itemData = new();

    public void Init(long item, bool isFirstPass)
    {
        firstPassLabel.Text = TI18N.GetLang(FirstPass);
        firstPassTrans.Active = isFirstPass;
        itemData = new ItemData(item);
        ItemData.SetAngleMarking(soulStone, itemData.Node.types);
        ItemLook.DrawIcon(icon, itemData);
        borderS.SpriteName = itemData.GradIconName;
    }

    /// <summary>Tells about it.</summary>
    private void OnPress(bool isShow)
    {
        if (isShow)
            Control.ShowGUI(UIPanelID.UIgoodstips, EnumOpenUIType.HalfOrChild, false, [itemData]);
    }
}

/// <summary>What a star asks for, and whether it was won.</summary>
public sealed class WdStarCondition : Component
{
    private const int Style = 120037;

    public Label Desc;
    public Sprite star;

    public void RefreshUI(string? des, bool isObtain)
    {
        Desc.Text = string.IsNullOrEmpty(des) ? " " : des;
        FerrowUtil.SetLabelConfig(Desc, Style);
        star.SpriteName = isObtain ? "xingxing" : "huisexingxing";
    }
}
