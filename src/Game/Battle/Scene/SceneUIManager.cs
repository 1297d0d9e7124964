using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Everything that lies over a fight. The kind of the fight decides what of it is shown.</summary>
public partial class SceneUIManager : Component
{
    private const string Template = "Prefab/UIPanel/BattleHud", Panels = "Prefab/UIPanel/", Effects = "PanelUIEffects/";
    private const string Replay = "ReplayBattlePanel";
    private const int FirstNight = 10000, LessonForThree = 10001;
    private const int MostBubbles = 2;

    public static SceneUIManager? instance;

    /// <summary>Pattern of the speech bubbles.</summary>
    public SceneObject? bubble;

    /// <summary>Shows the way to those who are out of the picture.</summary>
    public ArrowSetting? guideArrow;

    private static readonly SceneType[] Lanes = [SceneType.MB1, SceneType.MB3, SceneType.MB5, SceneType.Dungeons_MB1];
    private static readonly SceneType[] Arenas = [SceneType.PVP3, SceneType.Throne, SceneType.Friends];
    private static readonly SceneType[] Fields = [SceneType.FD_LG, SceneType.FD_SGSL];

    private static readonly SceneType[] Runs =
        [SceneType.ACT_GOLD, SceneType.ACT_EXP, SceneType.ACT_POWER, SceneType.ACT_INTEL, SceneType.ACT_AGILE];

    private static readonly SceneType[] Teams =
    [
        SceneType.KM, SceneType.TD, SceneType.TP, SceneType.KV, SceneType.ES, SceneType.WorldBoss, SceneType.SocietyBoss, SceneType.TeamBoss,
        SceneType.EndlessTrial, .. Runs,
    ];

    /// <summary>What is shown in which kinds only.</summary>
    private static readonly (string Path, SceneType[] Kinds)[] Shown =
    [
        (Effects + "UIRole", [SceneType.NONE, SceneType.BO, SceneType.XinShou, .. Fields]),
        (Effects + "MiniMap/MiniMap", Lanes),
        ("PanelBtns/MobaStatic", Lanes),
        ("PanelBtns/Btn/TpBtn", Lanes),
        (Effects + "Delay", [SceneType.Expedition, .. Arenas]),
        (Effects + "ArenaPanel", Arenas),
        ("ArenaDragCam", Arenas),
        (Effects + "ScoreAndCD", [SceneType.KM, SceneType.KV, .. Runs]),
        (Effects + "TowerPoint", [SceneType.TP]),
        (Effects + "TowerDefence", [SceneType.ACT_POWER, SceneType.ACT_INTEL, SceneType.ACT_AGILE]),
        (Effects + "GamePromptPanel/EscapeGold", [SceneType.ES]),
        (Effects + "ACTCounter", [SceneType.ACT_GOLD, SceneType.ACT_EXP]),
        (Effects + "ACTCounter/Coin", [SceneType.ACT_GOLD]),
        (Effects + "ACTCounter/Book", [SceneType.ACT_EXP]),
        (Effects + "EscortNpcHp", [SceneType.KV, SceneType.ACT_EXP]),
    ];

    /// <summary>The clock.</summary>
    public BattleCDandScore? scoreCD { get; private set; }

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
        foreach (var (path, kinds) in Shown)
            Show(path, kinds.Contains(type));
        if (GameLibrary.dungeonId is FirstNight or LessonForThree)
            Show(Effects + "ScoreAndCD", false);
        var isArena = Arenas.Contains(type);
        Show("PanelEasyTouch", !isArena);
        if (Object.Find("PanelBtns").Alive()?.GetComponent<Panel>() is { } buttons)
            buttons.Alpha = isArena ? 0 : 1;
    }

    /// <summary>Lets somebody say something over their head; none when two others are speaking.</summary>
    public SceneObject? InsDialogBubble(SceneObject? speaker, string text, float seconds)
    {
        if (speaker == null || bubble.Alive() is not { Parent: { } place } pattern || place.ChildCount > MostBubbles)
            return null;
        var made = pattern.Copy(place);
        made.Active = true;
        made.GetComponent<TaskBubbleItem>()!.DialogBubble(speaker, text, seconds);
        return made;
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
        foreach (var part in (ReadOnlySpan<string>)["PanelUIEffects", "PanelBtns", "PanelEasyTouch", "BuffGrid", "Panel", "teamboss", Replay])
            Show(part, false);
    }

    /// <summary>So many things have been picked up.</summary>
    public void RefreshACTCounter(int count)
    {
        if (Object.Find(Effects + "ACTCounter/Label") is { } label)
            label.GetComponent<Label>()!.Text = "x " + count;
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
        scoreCD = Object.Find(Effects + "ScoreAndCD")?.GetComponent<BattleCDandScore>();
        bossWarning = Object.Find(Effects + "Warning")?.GetComponent<BossWarning>();
        bloodScreen = Object.Find(Effects + "GamePromptPanel/UIBloodScreen");
        gamePrompt = Object.Find(Effects + "GamePromptPanel")?.GetComponent<GamePrompt>();
        TowerDefence = Object.Find(Effects + "TowerDefence")?.GetComponent<UITowerDefence>();
        escoiNpc = Object.Find(Effects + "EscortNpcHp")?.GetComponent<EscorNpcHp>();
        autoFight = Object.Find(Effects + "zidongzhandou");
        bubble = Object.Find("TaskBubble/Bubble");
        guideArrow = Object.Find(Effects + "ArrowSetting")?.GetComponent<ArrowSetting>();
        callEntrance = Object.Find("UI_zhaohuan")?.GetComponent<SummonHeroEnterUI>();
        callTip = Object.Find("SummonSkillTips")?.GetComponent<SummonHeroSkillTipUI>();
        pnReborn = Object.Find("RebornPanel")?.GetComponent<RebornPanel>();
        arenaPanel = Object.Find(Effects + "ArenaPanel")?.GetComponent<UIArenaPanel>();
        delay = Object.Find(Effects + "Delay")?.GetComponent<Delay>();
        FindCourtParts();
        foreach (var later in (ReadOnlySpan<string>)["UI_zhaohuan", "SummonSkillTips", "RebornPanel"])
            Show(later, false);
        EventManager.Instance.AddListener<Evt_PlaySummonHeroUI>(AnnounceCall);
        EventManager.Instance.AddListener<Evt_SummonSkillTipUIInOut>(BeginCallTip);
        EventManager.Instance.AddListener<Evt_RefreshSummonSkillTipValue>(CountOnCallTip);
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return;
        ShowUIByScene(scene.sceneType);
        RefreshACTCounter(0);
        AddTeam(scene.sceneType);
        if (Arenas.Contains(scene.sceneType))
            LetDrag();
        if (scene.sceneType == SceneType.Expedition)
            ResourceManager.Instance.LoadPrefab(Panels + "ExpeditionPanel")?.Copy(Object.Find("PanelUIEffects"));
        if (scene.sceneType == SceneType.PVP3 && ReplaySystem.Instance is { isReplayMode: true })
            AddResult<ReplayBattlePanel>(Replay);
        if (scene.sceneType is SceneType.WorldBoss or SceneType.SocietyBoss or SceneType.TeamBoss)
            ResourceManager.Instance.LoadPrefab(Panels + "PlayerToBossDamage")?.Copy(Object.Find("PanelUIEffects"));
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener<Evt_PlaySummonHeroUI>(AnnounceCall);
        EventManager.Instance.RemoveListener<Evt_SummonSkillTipUIInOut>(BeginCallTip);
        EventManager.Instance.RemoveListener<Evt_RefreshSummonSkillTipValue>(CountOnCallTip);
        base.OnDestroyed();
    }

    private void AnnounceCall(Evt_PlaySummonHeroUI call)
    {
        if (callEntrance == null)
            return;
        call.IsShown = true;
        callEntrance.PlaySummonUIEffect(call.HeroTexName, call.HeroSkillName, call.OnShown);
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

    /// <summary>The camera goes as far as the stage does.</summary>
    private void LetDrag()
    {
        const float pace = 0.01f;
        if (Camera.Main is not { } camera)
            return;
        var drag = camera.Object.GetOrAddComponent<GroundDrag>();
        (drag.Handle, drag.Scale) = (Object.Find("ArenaDragCam"), new Vector2(pace));
        drag.SetDragBounds(8.25f, 4, 3.5f, -3.5f, -90);
    }

    private void Show(string path, bool isShown)
    {
        if (Object.Find(path) is { } part)
            part.Active = isShown;
    }

    private void AddTeam(SceneType type)
    {
        var strip = type == SceneType.Expedition ? "ManyPeopleExpedition"
            : type is SceneType.MB1 or SceneType.MB3 or SceneType.MB5 ? "ManyPeopleMoba"
            : Teams.Contains(type) ? "ManyPeople" : null;
        if (strip is not null && ResourceManager.Instance.LoadPrefab(Panels + strip) is { } template)
            template.Copy(Object.Find("PanelUIEffects")).Name = strip;
    }
}
