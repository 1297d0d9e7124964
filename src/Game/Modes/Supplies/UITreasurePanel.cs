/*
 * Lets the player pick a level of one way to supplies, then a difficulty, and go on to the entry
 * of the fight. SetUI takes the way, Init wires the buttons, and ShowFarthest makes the first
 * selection. Choose sets the level and calls ChooseStep, which sets the difficulty and draws its
 * drops; OnChallenge reads both and opens SceneEntry. Levels, difficulties and runs left are read
 * from UIActivtityModel at each use, so after a server answer ReceiveData only has to select and
 * redraw. Slots, steps and pages count from 0.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A way to supplies: the player chooses a level, then how hard it is to be.</summary>
public sealed class UITreasurePanel : GUIBase
{
    private const int Locked = 102431;

    /// <summary>The ways' texts begin behind this row; their line-ups behind this kind.</summary>
    private const int TextsBefore = 4, LineUpsBefore = 2;

    private const string LevelPlate = "dengjiweixuanzhong", ChosenLevelPlate = "dengjixuanzhong", StepPlate = "weixuanzhong";

    /// <summary>For each difficulty its plate when chosen, its tag and its name.</summary>
    private static readonly (string Plate, string Tag, string Name)[] Steps =
    [
        ("jiandanxuanzhong", "jiandanbiaoqian", "100093"),
        ("putongxuanzhong", "putongbiaoqian", "100095"),
        ("kunnanxuanzhong", "kunnanbiaoqian", "100096"),
        ("dashixuanzhong", "dashijibiaoqian", "100097"),
    ];

    public Colour difLableColorNotSelected, levelLockedLableColor, levelUnLockedLableColor;
    public Colour[] difLableColorSelected;
    public Picture activityIcon;
    public SceneObject normalDiffBtnRoot, endlessDiffBtnRoot;
    public GUISingleButton backBtn, rankbth, difLbth, difRbth, ChallengeBtn;

    /// <summary>The levels of a page.</summary>
    public GUISingleButton[] difLevel;
    public GUISingleButton EasyBtn, NormalBtn, HardBtn, HardDifficultyBtn;
    public Sprite diffLevelBg;
    public Label diffLevelLable, leftTimeCountLable, pageTitleLable, pageName, timeLimite, heroLimite;
    public Grid goodsGrid;
    public SceneObject goodsItemPrefab;

    private ActivityIndex _curActivityIndex = ActivityIndex._1;
    private ActivtityLevelInfo? m_curSelectedLevel;
    private int m_curSelectedDiffLevelStep;
    private int m_curPage;
    private UnitSheet? backdrop;

    protected override uint[] HearsOf => [MessageID.pve_eventdungeon_list_ret, MessageID.pve_eventdungeon_flash_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UITreasurePanel;

    /// <summary>
    /// The order is that of Steps and of levelStates, easiest first; a button's index is the step
    /// that ChooseStep gets.
    /// </summary>
    private GUISingleButton[] StepButtons => [EasyBtn, NormalBtn, HardBtn, HardDifficultyBtn];

    private List<ActivtityLevelInfo> Levels => UIActivtityModel.GoldDungonLevelInfos(_curActivityIndex);

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        // A new list can replace the level objects, so m_curSelectedLevel has to be chosen again.
        // After another message page and choice stay, and only the runs are redrawn.
        if (messageID == MessageID.pve_eventdungeon_list_ret)
            ShowFarthest();
        ShowTimes();
    }

    /// <summary>Which way.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // Without a way as the first parameter the earlier one stays. Init reads the field for
        // texts, rank button and levels, so it must be set by then.
        if (uiParams is [ActivityIndex activity, ..])
            _curActivityIndex = activity;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        ShowTexts();
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        rankbth.Object.Active = _curActivityIndex == ActivityIndex._1;
        rankbth.onClick = static () => CityWays.Open(UIPanelID.UIRankPanel, 140);
        difLbth.onClick = () => GoToPage(m_curPage - 1);
        difRbth.onClick = () => GoToPage(m_curPage + 1);
        ChallengeBtn.onClick = OnChallenge;
        // m_curPage is read at the click, not here: with 5 slots, slot 2 on page 1 means
        // Levels[7]. ShowPage hides slots past the last level, which keeps the index in range.
        foreach (var (slot, button) in difLevel.Index())
            button.onClick = () => Choose(Levels[m_curPage * difLevel.Length + slot], 0);
        foreach (var (step, button) in StepButtons.Index())
            button.onClick = () => ChooseStep(step);
        ShowFarthest();
        ShowTimes();
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        backdrop.Alive()?.Rest();
        Control.HideGUI(UIPanelID.SceneEntry);
    }

    /// <summary>Name and rules of a way to supplies.</summary>
    internal static ActivityConfigData? TextsOf(int way) => DatasManager.Instance.GetData<ActivityConfigData>(TextsBefore + way);

    private void ShowTexts()
    {
        var map = Tables.Row<MapNode>(LevelNumbers.MapOf((int)_curActivityIndex));
        activityIcon.Texture = ResourceManager.Instance.GetTexture2D(map?.ordinary_bg_texture ?? "");
        backdrop = activityIcon.Texture as UnitSheet;
        // Way 1 gives the key DG_n_016 and way 5 gives DG_n_020.
        pageTitleLable.Text = TI18N.GetLang($"DG_n_0{15 + (int)_curActivityIndex}");
        if (TextsOf((int)_curActivityIndex) is not { } texts)
            return;
        pageName.Text = TI18N.GetLang(texts.name);
        timeLimite.Text = TI18N.GetLang(texts.describeTime);
        heroLimite.Text = TI18N.GetLang(texts.describeLimite);
    }

    /// <summary>Begins with the hardest that the player may do.</summary>
    private void ShowFarthest()
    {
        // FindLastIndex gives -1 when no level is unlocked, hence the 0. With 5 slots and index 7
        // unlocked last, the page is 1. The step is the last one before the first locked: passed,
        // unlocked, locked, locked gives 2 - 1 = 1. An empty list only draws the page, with its
        // slots hidden.
        var at = Math.Max(0, Levels.FindLastIndex(static level => level.UnLocked));
        m_curPage = at / difLevel.Length;
        if (at < Levels.Count)
            Choose(Levels[at], Math.Max(0,
                StatesOf(Levels[at]).TakeWhile(static step => step.state != LevelState.Locked).Count() - 1));
        else
            ShowPage();
    }

    private void GoToPage(int page)
    {
        // Refuses a page that would begin past the last level: with 5 slots and 7 levels page 1
        // begins at 5, but page 2 at 10. Turning the page leaves the selected level alone.
        if (page < 0 || page * difLevel.Length >= Levels.Count)
            return;
        m_curPage = page;
        ShowPage();
    }

    private void ShowPage()
    {
        for (var slot = 0; slot < difLevel.Length; slot++)
        {
            var button = difLevel[slot];
            var level = Levels.ElementAtOrDefault(m_curPage * difLevel.Length + slot);
            button.Object.Active = level != null;
            if (level == null)
                continue;
            var (caption, isOpen) = (button.Object.Find("Label")!, level.UnLocked);
            // Compares objects, not level numbers, so the plate is lit only for the very instance
            // that Choose stored.
            button.spriteName = level == m_curSelectedLevel ? ChosenLevelPlate : LevelPlate;
            button.Object.Find("Lock")!.Active = !isOpen;
            caption.GetComponent<Label>()!.Text = level.IsEndless ? TI18N.GetLang("UI_JB_FB_010")
                : level.Level.ToString(CultureInfo.InvariantCulture) + TI18N.GetLang("UI_JB_FB_011");
            caption.GetComponent<Label>()!.Colour = isOpen ? levelUnLockedLableColor : levelLockedLableColor;
            caption.LocalPosition = caption.LocalPosition with { Y = isOpen ? 0 : -15 };
        }

        difLbth.Sprite.Grey = m_curPage == 0;
        difRbth.Sprite.Grey = (m_curPage + 1) * difLevel.Length >= Levels.Count;
    }

    private void Choose(ActivtityLevelInfo level, int step)
    {
        // A locked level leaves the current selection untouched; the hint is drawn from its
        // easiest difficulty.
        if (!level.UnLocked)
        {
            TellWhatOpens(StatesOf(level).FirstOrDefault());
            return;
        }

        // Must be set before ShowPage and ChooseStep, which both read it.
        m_curSelectedLevel = level;
        normalDiffBtnRoot.Active = !level.IsEndless;
        endlessDiffBtnRoot.Active = level.IsEndless;
        ShowPage();
        ChooseStep(step);
    }

    /// <summary>
    /// Gives an empty list, not null, when no level is chosen or the model has none under its
    /// number, so callers can look up a step without checks.
    /// </summary>
    private List<ActivtityLevelDungeonInfo> StatesOf(ActivtityLevelInfo? level) =>
        level == null ? [] : UIActivtityModel.GoldDungonLevelDifffcultyInfos(_curActivityIndex)
            .GetValueOrDefault(level.Level)?.levelStates ?? [];

    private void ChooseStep(int step)
    {
        var states = StatesOf(m_curSelectedLevel);
        // A step beyond the list yields null and is refused like a locked one; the earlier
        // difficulty then stays selected.
        if (states.ElementAtOrDefault(step) is not { state: not LevelState.Locked } chosen)
        {
            TellWhatOpens(states.ElementAtOrDefault(step));
            return;
        }

        m_curSelectedDiffLevelStep = step;
        foreach (var (i, button) in StepButtons.Index())
        {
            var isOpen = states.ElementAtOrDefault(i) is { state: not LevelState.Locked };
            button.spriteName = i == step ? Steps[i].Plate : StepPlate;
            button.Object.Find<Label>("Label").Colour = i == step ? difLableColorSelected[i] : difLableColorNotSelected;
            button.Object.Find<Sprite>("Sprite").Grey = !isOpen;
            button.Object.Find("Lock")!.Active = !isOpen;
        }

        diffLevelBg.SpriteName = m_curSelectedLevel!.IsEndless ? "wuxianbiao" : Steps[step].Tag;
        diffLevelLable.Text = TI18N.GetLang(m_curSelectedLevel.IsEndless ? "FB_n_00402" : Steps[step].Name);
        ShowDrops(chosen.dungeonId);
        SublineTaskManager.Instance.GoOn(4);
    }

    /// <summary>A step opens at a level of the player's, and once the easier one is won.</summary>
    private static void TellWhatOpens(ActivtityLevelDungeonInfo? step)
    {
        // A missing step or row counts as level 0, which leads to the text about the easier
        // difficulty. A pass_lv of 25 is named to a player of level 20, but not to one of level
        // 25.
        var from = Tables.Row<SceneNode>(step?.dungeonId ?? 0)?.pass_lv ?? 0;
        Control.Tip(TI18N.GetLang(Locked) + (from > playerData.GetInstance().selfData.level
            ? string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("SuppliesFromLevel"), from)
            : TI18N.GetLang("SuppliesAfterEasier")));
    }

    private void ShowDrops(int level)
    {
        // Loops over a copy, because destroying a child can change the collection of children.
        foreach (var old in goodsGrid.Object.Children.ToArray())
            old.DestroyNow();
        var row = Tables.Row<SceneNode>(level);
        foreach (var thing in DatasManager.Instance.GetData<LootData>(row?.drop ?? 0)?.show ?? [])
        {
            if (thing.value is not [var id, ..])
                continue;
            var (made, item) = (goodsItemPrefab.Copy(goodsGrid.Object), new ItemData(id));
            ItemLook.DrawIcon(made.GetComponent<Sprite>()!, item);
            made.Find<Sprite>("frame").SpriteName = ItemData.GetFrameByGradeType(item.Node.grade);
            // The second number is printed only when it is above 1: [id, 5] shows an amount of 5,
            // while [id, 1] and [id] show nothing.
            made.Find<Label>("Count").Text = thing.value is [_, > 1 and var most, ..] ? FerrowUtil.Amount(most) : "";
            Notices.Of(made).Click = _ => ItemLook.Tip(item);
        }

        goodsGrid.LayOut();
    }

    private void ShowTimes()
    {
        var times = UIActivtityModel.TimesInfo(_curActivityIndex);
        leftTimeCountLable.Text = $"[FFE3C2]{TI18N.GetLang("102292").TrimEnd()}: [-]{times.LeftTimes}/{times.TotalTimes}";
        // A closed way keeps a button that can be clicked, since OnChallenge answers that click
        // with the open days.
        ChallengeBtn.state = times.LeftTimes > 0 && UIActivtityModel.IsOpen(_curActivityIndex) ? ButtonState.Normal
            : ButtonState.CanClickDisabled;
    }

    /// <summary>On days on which the way is closed the player reads when it is open.</summary>
    private void OnChallenge()
    {
        // timeLimite was filled by ShowTexts. On an open day SceneEntry gets the level's row, the
        // line-up (way 1 gives 3) and the selected level; without a chosen difficulty or a row
        // nothing opens.
        if (!UIActivtityModel.IsOpen(_curActivityIndex))
            Control.Tip(timeLimite.Text);
        else if (StatesOf(m_curSelectedLevel).ElementAtOrDefault(m_curSelectedDiffLevelStep) is { } chosen
            && Tables.Row<SceneNode>(chosen.dungeonId) is { } level)
            Control.ShowGUI(UIPanelID.SceneEntry,
                [level, (OpenSourceType)(LineUpsBefore + (int)_curActivityIndex), false, m_curSelectedLevel]);
    }
}
