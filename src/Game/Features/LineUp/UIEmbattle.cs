using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The line-up for levels, towers, guests and friends. A battle says how many fight at once and how many can be called.
/// </summary>
public sealed partial class UIEmbattle : LineUpPanel
{
    private const int Man = 1;
    private const int FirstLockFunction = 83;
    private const int First = 100634;
    private const int Later = 100636;

    /// <summary>Of six who fight at once the last comes from behind.</summary>
    private const int HiddenPlace = 5;

    public static UIEmbattle? instance;

    /// <summary>What the open panel is for; the city while there is none.</summary>
    public static OpenSourceType sourceType = OpenSourceType.City;

    private static readonly Dictionary<LineUpKind, float[]> SlotLefts = new()
    {
        [LineUpKind.One] = [456, 670, 770, 870],
        [LineUpKind.Three] = [356, 456, 556, 670, 770, 870],
    };

    private static readonly LineUpStage Alone = new(new(-0.58f, 0.88f, -5), 5, 27, [(0, 0, 180)]);
    private static readonly LineUpStage Three = Alone with { Stands = [(-0.9f, 0, 180), (0, 0, 180), (0.9f, 0, 180)] };

    /// <summary>As for a photograph: the front row is nearer. Whoever comes from behind waits at the side.</summary>
    private static readonly LineUpStage ThreeInFront = new(new(-0.8f, 3.1f, -7.2f), 20, 26,
        [(-1.55f, -0.6f, 180), (-0.4f, -0.6f, 180), (0.75f, -0.6f, 180), (-0.98f, 0.9f, 180), (0.18f, 0.9f, 180),
            (1.85f, 0.3f, 215)]);

    private static readonly LineUpStage TwoInFront = ThreeInFront with
    {
        Stands = [(-0.98f, -0.6f, 180), (0.18f, -0.6f, 180), (-1.55f, 0.9f, 180), (-0.4f, 0.9f, 180), (0.75f, 0.9f, 180),
            (1.85f, 0.3f, 215)],
    };

    /// <summary>Told when the player is done: true after confirming, false after going back.</summary>
    [NotContent] public Action<bool>? OnConfirm;

    public Label PromptLabel;
    public GUISingleButton twoBtn, threeBtn;
    public UISummonHeroSkillPanel summonHeroSkillPanel;

    private OpenSourceType source = OpenSourceType.City;
    private LineUpKind kind;
    private LineUpUse use = LineUpUse.Of(OpenSourceType.City, LineUpKind.One);

    /// <summary>Heroes who can neither join nor leave.</summary>
    private List<int> invalidHeros = [];
    private long mFirendId;

    /// <summary>Somebody of the last line-up can't come this time.</summary>
    private bool hasLeftOut;

    /// <summary>Three of five stand in the front row.</summary>
    public bool GetIsThreeState { get; private set; } = true;

    protected override int PlaceCount => (kind, sourceType) switch
    {
        (_, OpenSourceType.Moba or OpenSourceType.Moba3V3) => 1, // nobody can be called into a match
        (LineUpKind.One, _) => 4,
        (_, OpenSourceType.TeamBoss) => 3,
        (_, OpenSourceType.throneTeam) => 5,
        _ => LineUps.Places,
    };

    protected override int Figures => Math.Min(AtOnce, PlaceCount);

    /// <summary>On an expedition one sees how everybody is.</summary>
    protected override string Row => sourceType == OpenSourceType.expeditionTeam ? "Prefab/UIPanel/ExpeditionHeroIcon" : base.Row;

    /// <summary>Some line-ups begin with the player's first hero alone. The story's grows hero by hero.</summary>
    protected override bool IsToFill => base.IsToFill
        || sourceType != OpenSourceType.Dungeons && (hasLeftOut || heroPlayList.Count(static hero => hero != null) == 1);

    protected override uint[] HearsOf => [.. base.HearsOf, MessageID.pve_search_moba_list_ret];

    /// <summary>So many places fight from the start.</summary>
    private int AtOnce => kind switch { LineUpKind.One => 1, LineUpKind.Three => 3, _ => LineUps.Places };

    public override UIPanelID GetUIKey() => UIPanelID.UIEmbattle;

    /// <summary>Five heroes stand in two rows, and a sixth comes from behind.</summary>
    public static bool CheckIsAbattoir() =>
        sourceType is OpenSourceType.ArenaDefen or OpenSourceType.Arena or OpenSourceType.throneTeam
        or OpenSourceType.expeditionTeam or OpenSourceType.friendTeam;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.pve_search_moba_list_ret)
            CDTimer.GetInstance().AddCD(1, (_, _) => ShowMatchSuccessPanel());
    }

    /// <summary>
    /// What the line-up is for; then whether three fight at once, or the friend who is challenged; then who can't go.
    /// </summary>
    protected override void SetUI(object?[]? uiParams)
    {
        sourceType = source = SourceOf(uiParams, source);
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
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        backBtn.onClick = OnBackBtnClick;
        ConfirmBtn.onClick = OnConfirmBtnClick;
        twoBtn.onClick = () => SetFront(false);
        threeBtn.onClick = () => SetFront(true);
        foreach (var seat in itemHeroModul[..HiddenPlace])
            Notices.Of(seat.DragSprite).Click += _ => LetLead(seat.heroData);
    }

    protected override void ShowHandler()
    {
        sourceType = source;
        base.ShowHandler();
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        sourceType = OpenSourceType.City;
    }

    /// <summary>The last line-up, without those who can't come.</summary>
    protected override void LoadLineUp()
    {
        (heroPlayList, hasLeftOut) = (new HeroData?[LineUps.Places], false);
        if (sourceType == OpenSourceType.endlessTrial)
            Global.endlessTrialFightTeam.CopyTo(heroPlayList, 0);
        else if (use.Saved?.Invoke() is { } saved && sourceType != OpenSourceType.friendTeam)
            (use.Team?.Invoke() ?? LineUps.Load(saved, kind)).CopyTo(heroPlayList, 0);
        if (kind == LineUpKind.Rows)
            GetIsThreeState = LineUps.HasThreeInFront(use.Saved!());
        for (var i = 0; i < heroPlayList.Length; i++)
        {
            if (heroPlayList[i] is { id: not 0 } hero && i < PlaceCount && CanCome(hero) && WhyNot(hero) == null)
                continue;
            hasLeftOut |= i < PlaceCount && heroPlayList[i] is { id: not 0 };
            heroPlayList[i] = null;
        }
    }

    protected override void LayOut()
    {
        PlaceSlots(kind == LineUpKind.Rows ? LeftsOfRows() : SlotLefts[kind]);
        if (kind == LineUpKind.Rows)
        {
            var (front, rows) = (Front, FormationModule.GetFormationTypeData(FormationModule.First)!.positionTypeName);
            Head(before, 0, front, rows[1]);
            Head(later, front, 5, rows[0]);
            Head(behind, 5, PlaceCount, rows[2]);
        }
        else
        {
            Head(before, 0, Figures, TI18N.GetLang(First));
            Head(later, AtOnce, PlaceCount, TI18N.GetLang(Later));
            Head(behind, 0, 0, "");
        }

        twoBtn.Object.Active = threeBtn.Object.Active = kind == LineUpKind.Rows;
        Object.Find("Hint")!.Active = kind != LineUpKind.Rows;
        (twoBtn.Sprite.Alpha, threeBtn.Sprite.Alpha) = GetIsThreeState ? (0.47f, 1f) : (1f, 0.47f);
        PromptLabel.Object.Active = sourceType == OpenSourceType.actPower;
        ConfirmBtn.text = TI18N.GetLang(use.Confirm);
        PlaceFigures(kind switch
        {
            LineUpKind.One => Alone,
            LineUpKind.Three => Three,
            _ => GetIsThreeState ? ThreeInFront : TwoInFront,
        }, kind == LineUpKind.Rows ? 0.7f : 1);
    }

    protected override bool CanCome(HeroData hero) => sourceType switch
    {
        OpenSourceType.actPower => hero.node?.sex != Man,
        _ => true,
    };

    protected override bool IsFixed(HeroData? hero) => hero != null && invalidHeros.Contains((int)hero.id);

    protected override string? WhyNot(HeroData hero) => HasFallen(hero) ? FerrowUtil.GetLanguageConfigValue("lineup_fallen")
        : sourceType == OpenSourceType.worldBoss && IsFixed(hero) ? FerrowUtil.GetLanguageConfigValue("UIExpeditionHeroLCdead1")
        : null;

    /// <summary>
    /// Who is hurt helps less on an expedition, and in the old warehouse those whose blows the things there don't feel.
    /// </summary>
    protected override float WorthOf(HeroData hero) => base.WorthOf(hero) * sourceType switch
    {
        OpenSourceType.expeditionTeam => UIEpeditionHeroIcon.HealthOf(hero),
        _ => LineUps.ShareOf(sourceType, hero),
    };

    protected override int FitOf(HeroData hero, int place) =>
        kind != LineUpKind.Rows ? base.FitOf(hero, place) : FitOfRow(hero, place < Front);

    /// <summary>Places for those who are called open one by one.</summary>
    protected override bool IsLocked(int place) =>
        base.IsLocked(place) || (place >= AtOnce && !CityWays.IsOpen(FirstLockFunction + place - AtOnce));

    protected override string OpensAt(int place) => CityWays.OpensAt(FirstLockFunction + place - AtOnce);

    protected override void MarkSlot(FormationHeroIconItem slot, int place)
    {
        slot.SetMainPlay(sourceType == OpenSourceType.expeditionTeam && heroPlayList[place] is { } hero
            && hero.id == SceneExpedition.controlHeroId);
        if (kind == LineUpKind.Rows)
            base.MarkSlot(slot, place);
        else
            slot.ChangeSubscript(true, true, place < AtOnce);
    }

    /// <summary>Somebody has to be there from the start, not only when called or from behind.</summary>
    protected override bool CanGo() => Array.Exists(heroPlayList[..Math.Min(AtOnce, 5)], static hero => hero != null);

    /// <summary>Somebody always leads an expedition: the first, until the player taps another figure.</summary>
    protected override void Refresh(bool isCounting)
    {
        if (sourceType == OpenSourceType.expeditionTeam
            && !heroPlayList[..HiddenPlace].Any(static hero => hero?.id == SceneExpedition.controlHeroId))
            SceneExpedition.controlHeroId = heroPlayList[..HiddenPlace].FirstOrDefault(static hero => hero != null)?.id ?? -1;
        base.Refresh(isCounting);
    }

    private int Front => GetIsThreeState ? 3 : 2;

    /// <summary>From left to right: the back row, the front row, who hides; as on the stage of the gladiators.</summary>
    private float[] LeftsOfRows()
    {
        const int inRows = HiddenPlace;
        const float step = 96, gap = 24, first = 356;
        return [.. Enumerable.Range(0, LineUps.Places).Select(place => place == HiddenPlace ? first + inRows * step + 2 * gap
            : place < Front ? first + (inRows - Front + place) * step + gap : first + (place - Front) * step)];
    }

    /// <summary>Down until the expedition ends.</summary>
    private static bool HasFallen(HeroData hero) => sourceType == OpenSourceType.expeditionTeam && hero.currentExpeditionHp == 0;

    private void LetLead(HeroData? hero)
    {
        if (sourceType != OpenSourceType.expeditionTeam || hero == null)
            return;
        SceneExpedition.controlHeroId = hero.id;
        Refresh(isCounting: false);
    }

    private void SetFront(bool isThree)
    {
        if (GetIsThreeState == isThree)
            return;
        GetIsThreeState = isThree;
        LayOut();
    }
}
