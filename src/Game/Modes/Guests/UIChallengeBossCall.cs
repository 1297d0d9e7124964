/*
 * Builds the lobby for the large guests from a prefab and keeps its parts at hand for the code
 * that fills them. The constructor copies the prefab and looks up each widget by its path, so the
 * paths have to match the prefab. Fill makes rows in a grid and hands each to its caller;
 * BossGradeItem dresses such a row as a grade, and GuestGoods draws a reward in a cell. ShowBlood
 * only sets a goal: WorldBossPanel, a component on the same object, moves the bar there frame by
 * frame, and also asks for fresh health and ranks at intervals.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The widgets of the lobby of the large guests.</summary>
public sealed class UIChallengeBossCall
{
    private const string Panels = "Prefab/UIPanel/";

    public readonly SceneObject gameObject, Button_back, selectedFrame;
    public readonly Grid bossGrid, m_bossGradeGrid, itemGrid;
    public readonly GUISingleButton ruleBtn, battleBtn, rewardBtn, rankBtn;
    public readonly WorldBossRankRewardPanel rewardPanel;
    public readonly WorldBossDamageRankPanel damageRankPanel;
    public readonly WorldBossDamageRankRewardPanel damageRankRewardPanel;
    public readonly Label bossName, level, time, des, count, bossHpBar_Name;

    private readonly Picture bossBg;

    public UIChallengeBossCall(SceneObject root)
    {
        gameObject = ResourceManager.Instance.LoadPrefab(Panels + "UIChallengeBossPanel")!.Copy(root);
        GUIManager.Instance.Set2Top(gameObject);
        Button_back = gameObject.Find("BackBtn")!;
        selectedFrame = gameObject.Find("SelectedFrame")!;
        (bossGrid, m_bossGradeGrid, itemGrid) =
            (Get<Grid>("ScrollView/MultList"), Get<Grid>("bossGradeScrollView/MultList"), Get<Grid>("Bottom/Things/ItemGrid"));
        (ruleBtn, battleBtn, rewardBtn) =
            (Get<GUISingleButton>("RuleBtn"), Get<GUISingleButton>("Bottom/BattleBtn"),
                Get<GUISingleButton>("Bottom/DropPreview"));
        // This button lies inside the damage ranking, so it disappears with it when ShowRanks
        // turns to the honours.
        rankBtn = Get<GUISingleButton>("DamageRankPanel/RankBtn");
        rewardPanel = Get<WorldBossRankRewardPanel>("Rank");
        damageRankPanel = Get<WorldBossDamageRankPanel>("DamageRankPanel");
        damageRankRewardPanel = Get<WorldBossDamageRankRewardPanel>("DamageRankRewardPanel");
        (bossName, level, time, des) = (Get<Label>("Info/Name"), Get<Label>("Info/Level"), Get<Label>("Info/Time"),
            Get<Label>("Info/Des"));
        (count, bossHpBar_Name) = (Get<Label>("Bottom/Count"), Get<Label>("BossBoodBg/BossName"));
        bossBg = Get<Picture>("bossBG");
        GUIManager.Instance.CheckTransCover(gameObject.GetComponent<Panel>());
    }

    /// <summary>
    /// The fields cannot be set again and still point at what was destroyed, so showing the lobby
    /// anew takes a new instance.
    /// </summary>
    public void CloseUI()
    {
        if (gameObject != null)
            gameObject.Destroy();
    }

    /// <summary>Puts rows of a template into a grid, in place of those that are there.</summary>
    public void Fill(Grid grid, string template, int count, Action<SceneObject, int> show)
    {
        // Goes through a copy of the list, because destroying a child may change the list itself.
        foreach (var old in grid.Object.Children.ToArray())
            old.Destroy();
        var pattern = ResourceManager.Instance.LoadPrefab(Panels + template)!;
        // Here count is the parameter, not the label of the same name. With 0 the grid is just
        // emptied.
        for (var i = 0; i < count; i++)
        {
            var row = pattern.Copy(grid.Object);
            (row.Name, row.Active) = ($"{i}", true);
            // The row is already in the grid, named by its index and active, when the caller gets
            // it. The layout waits until all rows are there.
            show(row, i);
        }

        grid.LayOut();
    }

    /// <summary>The ranking of those who help; or, once the guest sleeps, the honours.</summary>
    public void ShowRanks(bool isOn)
    {
        damageRankPanel.Object.Active = isOn;
        damageRankRewardPanel.Object.Active = !isOn;
    }

    /// <summary>
    /// The picture is loaded by name each time another guest is chosen for display.
    /// </summary>
    public void ShowHome(string picture) => bossBg.Texture = ResourceManager.Instance.GetTexture2D(picture);

    /// <summary>How much health the guest has.</summary>
    public void ShowBlood(float share) => gameObject.GetComponent<WorldBossPanel>()!.Share = share;

    private T Get<T>(string path) where T : Component => gameObject.Find<T>(path);
}

/// <summary>A grade in the lobby's strip.</summary>
public sealed class BossGradeItem(SceneObject row)
{
    /// <summary>
    /// One below the first name, since grades count from 1: grade 1 has text 100094, grade 4 has
    /// 100097.
    /// </summary>
    private const int FirstName = 100093;

    /// <summary>
    /// In the order of the grades, from 1. The length also caps the number in Info, so another
    /// grade needs an entry here and a text after the last name.
    /// </summary>
    private static readonly (string Icon, Colour Line)[] Looks =
    [
        ("step-green", Colour.FromBytes(0x7B, 0xE0, 0x7A)), ("step-blue", Colour.FromBytes(0x6D, 0xB6, 0xFF)),
        ("step-purple", Colour.FromBytes(0xC8, 0x9B, 0xFF)), ("step-orange", Colour.FromBytes(0xFF, 0xB0, 0x54)),
    ];

    public void Info(BossLittleLevelData grade, bool isChosen, Action choose)
    {
        // The last digit of the scene's id is the grade, held between 1 and 4. An id ending in 3
        // gives the purple look and text 100096; one ending in 0 counts as 1, one ending in 7 as
        // 4.
        var number = Math.Clamp(grade.sceneNode.SceneId % 10, 1, Looks.Length);
        var (icon, line) = Looks[number - 1];
        row.Find<Label>("DifficultyItem/Label").Text = TI18N.GetLang(FirstName + number);
        row.Find<Sprite>("DifficultyItem/titleBg").Colour = line;
        var picture = row.Find<Sprite>("DifficultyItem/Icon");
        (picture.SpriteName, picture.Grey) = (icon, grade.isOpen != WorldBossState.Opened);
        row.Find<Label>("DesLabel").Text = FerrowUtil.WithLevel(TI18N.GetLang(100074), grade.sceneNode.pass_lv);
        row.Find("UI_zhushenzhizhan")!.Active = isChosen;
        // Grey is only a look: the button calls choose for a grade that is not open, too.
        // Assigning replaces the handler from an earlier call.
        row.GetComponent<GUISingleButton>()!.onClick = () => choose();
    }
}

/// <summary>Keeps the lobby up to date: others are at the guest's, too.</summary>
public sealed class WorldBossPanel : Component
{
    private const float Interval = 10, CountSeconds = 0.3f;

    /// <summary>
    /// The bar starts full, in step with Share, and moves only once another share is set.
    /// </summary>
    private float lastTime, shown = 1;
    private Sprite? blood;
    private Label? percent;

    /// <summary>How much health the chosen guest has. The bar runs there.</summary>
    public float Share { get; set; } = 1;

    protected override void OnCreated()
    {
        (blood, percent) = (Object.Find("BossBoodBg/Sprite")?.GetComponent<Sprite>(),
            Object.Find("BossBoodBg/bloodPercent")?.GetComponent<Label>());
        // Counting from now puts the first request a full interval after the lobby has appeared.
        lastTime = Time.Seconds;
    }

    protected override void OnFrame()
    {
        var step = Time.RealDelta / CountSeconds;
        // The bar covers its full length in 0.3 seconds and never overshoots. From 1 to 0.4, with
        // frames of 0.03 seconds, each step is 0.1 and the way takes six frames.
        shown += Math.Clamp(Share - shown, -step, step);
        // Bar and text are written only when the value has changed. The check covers the bar
        // alone, so wherever there is a bar, the label has to exist as well.
        if (blood != null && blood.Fill != shown)
            (blood.Fill, percent!.Text) = (shown, UIChallengeBossPanelMgr.GetBloodPercentText(shown));
        if (Time.Seconds - lastTime < Interval)
            return;
        // The interval starts anew before the requests go out, so they are sent once per interval
        // and not in each frame.
        lastTime = Time.Seconds;
        UIChallengeBossPanelMgr.Instance().SendSyncHpInfo(0);
        UIChallengeBossPanelMgr.Instance().SendRequestRankList(true);
    }
}

/// <summary>A thing that a guest leaves behind, as it lies in rewards.</summary>
internal static class GuestGoods
{
    public static void Show(SceneObject cell, ItemData thing)
    {
        var icon = cell.Find<Sprite>("Itemicon");
        IconPrefabView.Draw(thing.Node, icon, cell.Find<Sprite>("Qualityframe"));
        cell.Find<Label>("Itemcount").Text = FerrowUtil.Amount(thing.Count);
        ItemData.ShowCorner(cell.Find<Sprite>("Debris"), DataHelp.CheckCorner(thing.Node.types));
        // The handler holds on to this thing; drawing another into the same cell has to come
        // through here, so that the tip changes with the picture.
        Notices.Of(cell).Click = _ => ItemLook.Tip(thing);
    }
}
