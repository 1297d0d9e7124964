using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Everything that lies over a fight. The kind of the fight decides what of it is shown.</summary>
public partial class SceneUIManager : Component
{
    private const string Template = "Prefab/UIPanel/BattleHud", Panels = "Prefab/UIPanel/", Effects = "PanelUIEffects/";
    internal const string Replay = "ReplayBattlePanel";
    /// <summary>On courts the way home and what works on the hero lie where hints stand elsewhere.</summary>
    private const float OverOrders = 104;

    /// <summary>The room for hints ends before the buttons, left of the middle: short ones stand in the middle all the same.</summary>
    private const float FromMiddle = 80;

    /// <summary>How long one can read what is counted; then only the number stays.</summary>
    private const float CountOpen = 5;

    public static SceneUIManager? instance;

    /// <summary>Pattern of the speech bubbles.</summary>
    public SceneObject? bubble;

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

    /// <summary>The clock.</summary>
    public BattleCDandScore? scoreCD { get; private set; }

    /// <summary>Knows where words may lie that follow somebody.</summary>
    internal PlateRoom Plates { get; private set; } = null!;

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

    /// <summary>What the player is being told.</summary>
    public SceneObject? Hint { get; private set; }

    public SceneObject? autoFight { get; private set; }

    /// <summary>Counts the seconds until the own hero stands again, in battles in which they do.</summary>
    public RebornPanel? pnReborn { get; private set; }

    /// <summary>What one sees of two teams that fight by themselves, and the count before they begin.</summary>
    public UIArenaPanel? arenaPanel { get; private set; }

    public Delay? delay { get; private set; }

    private int countsShown;
    private string counted = "";
    private readonly HashSet<string> announced = [];
    private SummonHeroEnterUI? callEntrance;
    private SummonHeroSkillTipUI? callTip;

    /// <summary>What a called hero has done lies beside the buttons.</summary>
    public bool IsCallTold => callTip.Alive() is { Object.ActiveInTree: true };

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

    /// <summary>
    /// Lets somebody say something over their head. One speaks at a time: whoever comes next takes the word, but nobody takes it from a boss, and nobody else speaks while the
    /// player reads a hint.
    /// </summary>
    public SceneObject? InsDialogBubble(SceneObject? speaker, string text, float seconds)
    {
        if (speaker == null || bubble.Alive() is not { Parent: { } place } pattern || Hint.Alive() is not null && !TaskBubbleItem.IsBoss(speaker))
            return null;
        foreach (var said in place.GetComponentsBelow<TaskBubbleItem>())
        {
            if (said.IsOfBoss && !TaskBubbleItem.IsBoss(speaker))
                return null;
            said.Object.Destroy();
        }

        var made = pattern.Copy(place);
        made.Active = true;
        made.GetComponent<TaskBubbleItem>()!.DialogBubble(speaker, text, seconds);
        return made;
    }

    /// <summary>The player is still reading one: what can wait comes after it.</summary>
    public static bool IsHintRead => instance.Alive()?.Hint.Alive() is not null;

    /// <summary>Tells the player something where it covers neither the fight nor a button. A new hint takes the place of the last.</summary>
    public SceneObject? ShowHint(string text, float seconds)
    {
        if (Object.Find("Hints/Hint") is not { Parent: { } place } pattern)
            return null;
        Hint.Alive()?.Destroy();
        Hint = pattern.Copy(place);
        Hint.Active = true;
        var words = Hint.Find("Text")!.GetComponent<Label>()!;
        words.Text = text;
        TaskBubbleItem.Wrap(Hint.GetComponent<Widget>()!, words);
        Hint.LocalPosition += new Vector3(Math.Min(FromMiddle, (pattern.GetComponent<Widget>()!.Width - Hint.GetComponent<Widget>()!.Width) / 2), 0, 0);
        if ((BattleKind.Running.Parts & ScreenParts.Court) != 0)
            Hint.LocalPosition += new Vector3(0, OverOrders, 0);
        Hint.Destroy(seconds);
        return Hint;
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
        foreach (var part in (ReadOnlySpan<string>)["PanelUIEffects", "PanelBtns", "PanelEasyTouch", "BuffGrid", "Panel", "teamboss", "Hints", Replay])
            Show(part, false);
        if (callTip != null)
            callTip.End();
    }

    /// <summary>So many things have been picked up.</summary>
    public void RefreshACTCounter(int count)
    {
        if (Object.Find(Effects + "ACTCounter/Label") is { } label)
            label.GetComponent<Label>()!.Text = "x " + FerrowUtil.Amount(count);
    }

    /// <summary>How far the player is with what the level asks for: new words can be read for a while, then only the count stays.</summary>
    /// <param name="star">How the star stands for which it counts, as its picture is called; none for a search.</param>
    public void ShowCount(string words, string count, string? star = null)
    {
        if (Object.Find(Effects + "Count") is not { } plate || Object.Find(Effects + "Tally") is not { } tally)
            return;
        Fill(plate, count.Length > 0 ? $"{words} ({count})" : words);
        Fill(tally, count);
        var isNew = words != counted;
        counted = words;
        if (!isNew && plate.Active)
            return;
        (plate.Active, tally.Active) = (false, false); // each change makes it grow anew
        (isNew ? plate : tally).Active = true;
        if (!isNew)
            return;
        var shown = ++countsShown;
        CallLater(() =>
        {
            if (shown == countsShown)
                (plate.Active, tally.Active) = (false, count.Length > 0);
        }, CountOpen);

        void Fill(SceneObject part, string text)
        {
            (part.Find("Icon")!.Active, part.Find("Star")!.Active) = (star == null, star != null);
            part.Find("Star")!.GetComponent<Sprite>()!.SpriteName = star ?? "star";
            part.Find("Label")!.GetComponent<Label>()!.Text = text;
        }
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

    /// <summary>Whoever has been here already comes without ado: one wants to see the fight. In the first night calls are hardly ever not ready, and this keeps them apart.</summary>
    private void AnnounceCall(Evt_PlaySummonHeroUI call)
    {
        if (callEntrance == null || !announced.Add(call.HeroTexName) && !Global.isFightGuide)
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

    private void Show(string path, bool isShown)
    {
        if (Object.Find(path) is { } part)
            part.Active = isShown;
    }
}
