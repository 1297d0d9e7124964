using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Everything that lies over a fight. The kind of the fight decides what of it is shown.</summary>
public partial class SceneUIManager : Component
{
    private const string Template = "Prefab/UIPanel/BattleHud", Panels = "Prefab/UIPanel/", Effects = "PanelUIEffects/";
    internal const string Replay = "ReplayBattlePanel";

    public static SceneUIManager? instance;

    /// <summary>Shows the way to those who are out of the picture.</summary>
    public ArrowSetting? guideArrow;

    /// <summary>What is shown in which kinds only.</summary>
    private static readonly (string Path, ScreenParts Part)[] Shown =
    [
        (Effects + "UIRole", ScreenParts.Player),
        (Effects + "MiniMap/MiniMap", ScreenParts.Court | ScreenParts.Point),
        ("PanelBtns/MobaStatic", ScreenParts.Court),
        ("PanelBtns/Btn/TpBtn", ScreenParts.Court),
        (Effects + "Delay", ScreenParts.Countdown),
        (Effects + "ArenaPanel", ScreenParts.Teams),
        ("ArenaDragCam", ScreenParts.Teams),
        (Effects + "ScoreAndCD", ScreenParts.Clock),
        (Effects + "TowerPoint", ScreenParts.Point),
        (Effects + "TowerDefence", ScreenParts.Waves),
        (Effects + "GamePromptPanel/EscapeGold", ScreenParts.Purse),
        (Effects + "ACTCounter", ScreenParts.Coins | ScreenParts.Books),
        (Effects + "ACTCounter/Coin", ScreenParts.Coins),
        (Effects + "ACTCounter/Book", ScreenParts.Books),
        (Effects + "EscortNpcHp", ScreenParts.Ward),
    ];

    /// <summary>So long one reads it, in seconds.</summary>
    internal const float LossIsRead = 2.5f;

    private float lostAt = float.MinValue;

    /// <summary>The clock.</summary>
    public BattleCDandScore? scoreCD { get; private set; }

    /// <summary>Knows what lies where.</summary>
    internal PlateRoom Plates { get; private set; } = null!;

    /// <summary>Something that the screen shows lies there.</summary>
    public bool IsCovered(System.Numerics.Vector2 at) => Plates.IsTaken(at);

    /// <summary>What the player should know.</summary>
    internal FightWords? Words { get; private set; }

    /// <summary>What there is to do.</summary>
    internal DeedLine? Deeds { get; private set; }

    /// <summary>What people say over their heads.</summary>
    internal FightBubble? Speech { get; private set; }

    internal MomentCall? Calls { get; private set; }

    /// <summary>The place of large words.</summary>
    internal Headlines Headlines { get; private set; } = null!;

    public BossWarning? bossWarning { get; private set; }

    /// <summary>How whoever is escorted is doing.</summary>
    public EscorNpcHp? escoiNpc { get; private set; }

    public SceneObject? bloodScreen { get; private set; }

    /// <summary>What the battle tells at once: its banner, its warnings.</summary>
    public GamePrompt? gamePrompt { get; private set; }

    /// <summary>Counts the waves of the attribute trials.</summary>
    public UITowerDefence? TowerDefence { get; private set; }

    public SceneObject? autoFight { get; private set; }

    /// <summary>Counts the seconds until the own hero stands again, in battles in which they do.</summary>
    public RebornPanel? pnReborn { get; private set; }

    /// <summary>What one sees of two teams that fight by themselves, and the count before they begin.</summary>
    public UIArenaPanel? arenaPanel { get; private set; }

    public Delay? delay { get; private set; }

    private readonly HashSet<string> announced = [];
    private SummonHeroEnterUI? callEntrance;
    private SummonHeroSkillTipUI? callTip;

    /// <summary>Brings the screen of a battle whose kind is known. Where nobody watches there is none.</summary>
    public static void Create()
    {
        if (UiRoot.Current.Alive() is not { } root || ResourceManager.Instance.LoadPrefab(Template) is not { } template)
            return;
        var made = template.Copy(root.Object);
        made.Name = "BattleHud";
    }

    /// <summary>Shows what belongs to a kind of battle, and hides the rest.</summary>
    public void ShowUIByScene(SceneType type)
    {
        var kind = BattleKind.Of(type);
        foreach (var (path, part) in Shown)
            Show(path, (kind.Parts & part) != 0);
        if (LevelNumbers.IsFirstNight(GameLibrary.dungeonId))
            Show(Effects + "ScoreAndCD", false);
        Show("PanelEasyTouch", !kind.IsWatched);
        if (Object.Find("PanelBtns").Alive()?.GetComponent<Panel>() is { } buttons)
            buttons.Alpha = kind.IsWatched ? 0 : 1;
    }

    /// <summary>How whoever is guarded is doing, and how long one has: shown, or out of the picture for a while.</summary>
    public void ShowWard(bool isShown)
    {
        Show(Effects + "EscortNpcHp", isShown);
        Show(Effects + "ScoreAndCD", isShown);
    }

    /// <summary>It has just lost something: one has to read how much is left, whoever stands behind that.</summary>
    internal bool HasKeptLost => Time.Seconds < lostAt + LossIsRead;

    /// <summary>How what one looks after is doing, below what there is to do, from the first wave to the end. The star stands where it is lost.</summary>
    public void ShowKept(string icon, float share, bool isOver)
    {
        const float starAt = 0.5f, jolt = 1.15f, seconds = 0.25f;
        if (Object.Find(Effects + "Kept") is not { } plate || plate.Find("Bar") is not { } bar || bar.GetComponent<Slider>() is not { } meter)
            return;
        if (isOver || !plate.Active)
            plate.Find("Icon")!.GetComponent<Sprite>()!.SpriteName = icon;
        else if (share < meter.Value)
        {
            GrowTween.Begin(plate, new Vector3(jolt, jolt, 1), Vector3.One, seconds);
            lostAt = Time.Seconds;
        }

        (plate.Active, meter.Value) = (!isOver, share);
        bar.Find("Star")!.GetComponent<Sprite>()!.SpriteName = share < starAt ? "star-empty" : "star";
    }

    /// <summary>The red corners of somebody who needs help.</summary>
    public void SwitchBloodScreen(bool b)
    {
        if (bloodScreen != null && !GameLibrary.CheckSceneArena())
            bloodScreen.Active = b;
    }

    /// <summary>Nobody can touch anything: the battle is over.</summary>
    public void SetMaskPanel(bool isEnable)
    {
        if (Object.Find("MaskPanel") is not { } mask)
            return;
        mask.Active = isEnable;
        if (isEnable)
            GUIManager.Instance.Set2Top(mask);
    }

    /// <summary>Leaves the picture to the result.</summary>
    public void HideUI()
    {
        foreach (var part in (ReadOnlySpan<string>)["PanelUIEffects", "PanelBtns", "PanelEasyTouch", "BuffGrid", "Panel", "teamboss", "Words", "Speech", Replay])
            Show(part, false);
        callEntrance.Alive()?.Object.Active = false;
        if (callTip != null)
            callTip.End();
    }

    /// <summary>Somebody says something though the fight is over.</summary>
    internal void Hear(SceneObject speaker, string words, float seconds)
    {
        Show("Speech", true);
        FightWords.Say(speaker, words, seconds);
    }

    /// <summary>So many things have been picked up.</summary>
    public void RefreshACTCounter(int count)
    {
        if (Object.Find(Effects + "ACTCounter/Label") is { } label)
            label.GetComponent<Label>()!.Text = "x " + FerrowUtil.Amount(count);
    }

    /// <summary>Adds a part that the screen itself doesn't have.</summary>
    public void AddPanel(string template)
    {
        if (ResourceManager.Instance.LoadPrefab(Panels + template) is { } pattern)
            pattern.Copy(Object.Find("PanelUIEffects")).Name = template;
    }

    /// <summary>Lays the result of a battle over everything else.</summary>
    public T? AddResult<T>(string template) where T : Component
    {
        if (ResourceManager.Instance.LoadPrefab(Panels + template) is not { } pattern)
            return null;
        var made = pattern.Copy(Object);
        (made.Name, made.Active) = (template, true);
        if (made.GetComponent<Panel>() is { } page && made.GetComponent<Unmirrored>() == null)
            page.IsMirrored = Mirroring.CoverUIByHorizontally;
        GUIManager.Instance.Set2Top(made);
        return made.GetComponent<T>();
    }

    protected override void OnCreated()
    {
        instance = this;
        Object.AddComponent<FightSounds>();
        Plates = Object.AddComponent<PlateRoom>();
        Headlines = Object.AddComponent<Headlines>();
        Object.AddComponent<ClearFaces>();
        scoreCD = Object.Find(Effects + "ScoreAndCD")?.GetComponent<BattleCDandScore>();
        bossWarning = Object.Find(Effects + "Warning")?.GetComponent<BossWarning>();
        bloodScreen = Object.Find(Effects + "GamePromptPanel/UIBloodScreen");
        gamePrompt = Object.Find(Effects + "GamePromptPanel")?.GetComponent<GamePrompt>();
        TowerDefence = Object.Find(Effects + "TowerDefence")?.GetComponent<UITowerDefence>();
        escoiNpc = Object.Find(Effects + "EscortNpcHp")?.GetComponent<EscorNpcHp>();
        autoFight = Object.Find(Effects + "zidongzhandou");
        Words = Object.Find("Words")?.GetComponent<FightWords>();
        Deeds = Object.Find("Words")?.GetComponent<DeedLine>();
        Speech = Object.Find("Speech")?.GetComponent<FightBubble>();
        Calls = Object.Find("Speech")?.GetComponent<MomentCall>();
        guideArrow = Object.Find(Effects + "ArrowSetting")?.GetComponent<ArrowSetting>();
        callEntrance = Object.Find("UI_zhaohuan")?.GetComponent<SummonHeroEnterUI>();
        callTip = Object.Find("SummonSkillTips")?.GetComponent<SummonHeroSkillTipUI>();
        pnReborn = Object.Find("RebornPanel")?.GetComponent<RebornPanel>();
        arenaPanel = Object.Find(Effects + "ArenaPanel")?.GetComponent<UIArenaPanel>();
        delay = Object.Find(Effects + "Delay")?.GetComponent<Delay>();
        foreach (var later in (ReadOnlySpan<string>)["UI_zhaohuan", "SummonSkillTips", "RebornPanel"])
            Show(later, false);
        EventManager.Instance.AddListener<Evt_PlaySummonHeroUI>(AnnounceCall);
        EventManager.Instance.AddListener<Evt_SummonSkillTipUIInOut>(BeginCallTip);
        EventManager.Instance.AddListener<Evt_RefreshSummonSkillTipValue>(CountOnCallTip);
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return;
        ShowUIByScene(scene.sceneType);
        RefreshACTCounter(0);
        if (scene.Kind.TeamStrip is { } strip)
            AddPanel(strip);
        scene.Kind.Complete(this);
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener<Evt_PlaySummonHeroUI>(AnnounceCall);
        EventManager.Instance.RemoveListener<Evt_SummonSkillTipUIInOut>(BeginCallTip);
        EventManager.Instance.RemoveListener<Evt_RefreshSummonSkillTipValue>(CountOnCallTip);
        base.OnDestroyed();
    }

    /// <summary>
    /// Whoever has been here already comes without ado: one wants to see the fight. In the first night calls are hardly ever not ready, and this keeps them apart.
    /// </summary>
    private void AnnounceCall(Evt_PlaySummonHeroUI call)
    {
        var isNew = announced.Add(call.HeroTexName);
        if (callEntrance != null && (Global.isFightGuide || isNew))
            callEntrance.PlaySummonUIEffect(call.HeroTexName, call.HeroSkillName);
    }

    private void BeginCallTip(Evt_SummonSkillTipUIInOut call)
    {
        if (callTip != null)
            callTip.SetSummonIndex(call.Index, call.During);
    }

    private void CountOnCallTip(Evt_RefreshSummonSkillTipValue hit)
    {
        if (callTip != null)
            callTip.RefreshSkillTips(hit.SkillAtlas, hit.SkillIconName, hit.SkillName, hit.SkillValue, hit.SkillType);
    }

    private void Show(string path, bool isShown)
    {
        if (Object.Find(path) is { } part)
            part.Active = isShown;
    }
}
