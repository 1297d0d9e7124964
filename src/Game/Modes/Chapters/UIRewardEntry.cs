using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What a page of a chapter brings to whoever wins all of it, and how far the player is. After a first time the things fly into the
/// bag when the panel closes.
/// </summary>
public sealed class UIRewardEntry : GUIBase
{
    private const int Elite = 2, ChapterStep = 100;
    private const int Progress = 110248;

    /// <summary>Shares of the bar in a second.</summary>
    private const float Speed = 0.8f;
    private const float Pause = 0.5f, UntilStamp = 0.3f;

    /// <summary>Between a fight and the town only the bar is shown, and goes by itself.</summary>
    private const float UntilHome = 1.3f, BriefPause = 0.2f;

    /// <summary>What a whole chapter has brought stands so long before the story goes on.</summary>
    private const float Admired = 5;

    public Grid Grid;
    public SceneObject ChapterBox;
    public SceneObject collect;
    public GUISingleLabel desLabel;
    public Picture bg;
    public SceneObject progressTrans;
    public Label progressLabel, progressNum;
    public Slider progressSlider;
    public SceneObject strip;
    public Label stripName, stripNum;
    public Slider stripSlider;

    private GUISingleButton cancelBtn, mask;
    private MapNode? node;
    private Action? callback;
    private UnitSheet? backdrop;
    private int types = 1;
    private float end;
    private bool isMoving;

    public override UIPanelID GetUIKey() => UIPanelID.UIRewardPanel;

    private static bool IsFirstTime => UIRewardHandle.times == 0;

    private int[][] Rewards => RewardsOf(node, types);

    /// <summary>What a page of a chapter brings: things, each with how many.</summary>
    internal static int[][] RewardsOf(MapNode? map, int type) => (type == Elite ? map?.elite_chapter_reward : map?.chapter_reward) ?? [];

    /// <summary>What happens after the panel.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        callback = uiParams?.ElementAtOrDefault(0) as Action;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        cancelBtn = Object.Find<GUISingleButton>("CancelBtn");
        mask = Object.Find<GUISingleButton>("Mask");
        cancelBtn.onClick = mask.onClick = maskClick;
        progressLabel.Text = TI18N.GetLang(Progress);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        types = UIRewardHandle.types == Elite ? Elite : 1;
        node = Tables.Row<MapNode>(UIRewardHandle.mapID);
        if (node == null || Rewards.Length == 0)
        {
            Control.HideGUI(GetUIKey());
            return;
        }

        var next = IsFirstTime && types != Elite ? Tables.Row<MapNode>(node.MapId + ChapterStep) : null;
        bg.Texture = ResourceManager.Instance.GetTexture2D((types == Elite ? node.elite_backgroundPic : (next ?? node).backgroundPic) ?? "");
        backdrop = bg.Texture as UnitSheet;
        desLabel.text = next != null ? string.Format(TI18N.GetLang("ChapterNext"), next.MapName, next.chapter_describes)
            : (types == Elite ? node.elite_chapter_describes : node.chapter_describes) ?? "";
        ShowRewards();
        ShowProgress(node);
    }

    protected override void OnFrame()
    {
        if (!isMoving)
            return;
        progressSlider.Value = stripSlider.Value = Math.Min(end, progressSlider.Value + Speed * Time.RealDelta);
        if (progressSlider.Value < end)
            return;
        isMoving = false;
        if (end >= 1)
            CallLater(Collect, UntilStamp);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        backdrop.Alive()?.Rest();
    }

    /// <summary>The level has brought the player on, but its page isn't won yet: so far nothing is to be taken.</summary>
    internal static bool IsUnderWay(SceneNode level) => Tables.Row<MapNode>(level.bigmap_id) is { } map && CountOf(map, level.Type) is var (won, all) && won < all;

    /// <summary>Levels of the page that were won, and all. Before the map was seen only the present chapter is known.</summary>
    private static (int Won, int All) CountOf(MapNode map, int types)
    {
        if (!GameLibrary.mapOrdinary.ContainsKey(map.MapId))
            return (GameLibrary.GetPassLevelCount(map.MapId), GameLibrary.GetLevelTotalCount(map.MapId));
        var levels = UIMapContainer.LevelsOf(map, types);
        return (levels.Count(static level => GameLibrary.LevelStar((int)level) > 0), levels.Length);
    }

    private void ShowRewards()
    {
        foreach (var old in Grid.Object.Children.ToArray())
            old.DestroyNow();
        foreach (var reward in Rewards)
            ChapterBox.Copy(Grid.Object).GetComponent<ChapterBoxItem>()!.Show(new ItemData(reward[0]), reward[1]);
        Grid.LayOut();
    }

    /// <summary>The bar runs on from where the player saw it last.</summary>
    private void ShowProgress(MapNode map)
    {
        var (won, all) = CountOf(map, types);
        var isPresent = types != Elite && map.MapId == playerData.GetInstance().chapterProgressData.currentChapterID;
        var last = IsFirstTime ? won - 1 : isPresent ? Math.Min(Global.LastPassLevelCount, won) : won;
        if (isPresent)
            Global.LastPassLevelCount = won;
        progressNum.Text = string.Create(CultureInfo.InvariantCulture, $"{won}/{all}");
        end = all > 0 ? (float)won / all : 0;
        progressSlider.Value = all > 0 ? (float)last / all : 0;
        collect.Active = false;
        progressTrans.Active = true;
        var isBrief = callback != null && end < 1;
        if (isBrief)
            ShowStrip(map);
        if (won > last)
            CallLater(() => isMoving = true, isBrief ? BriefPause : Pause);
        else if (end >= 1)
            Collect();
    }

    /// <summary>Leaves the picture of the victory to be seen.</summary>
    private void ShowStrip(MapNode map)
    {
        foreach (var part in Object.Children)
            part.Active = part == strip || part == mask.Object;
        mask.Object.GetComponent<Sprite>()!.Alpha = 0;
        stripName.Text = FerrowUtil.GetLanguageConfigValue(UITaskTracker.GetWhichChapter((int)map.MapId));
        (stripNum.Text, stripSlider.Value) = (progressNum.Text, progressSlider.Value);
        CallLater(GoHome, UntilHome);
    }

    private void Collect()
    {
        collect.Active = true;
        progressTrans.Active = false;
        if (IsFirstTime && StoryWay.IsOn)
            CallLater(GoHome, Admired);
    }

    /// <summary>Nobody waits for the bar: after a login it has a long way to run.</summary>
    private void GoHome()
    {
        isMoving = false;
        if (Object.ActiveInTree)
            maskClick();
    }

    private void maskClick()
    {
        if (isMoving)
        {
            progressSlider.Value = end; // whoever is in a hurry sees at once how far it goes
            return;
        }

        strip.Active = false; // what comes next lies in the same place: it doesn't fade below that
        Control.HideGUI(GetUIKey());
        if (IsFirstTime)
            Take();
        else
            callback?.Invoke();
    }

    /// <summary>The server has given the things already; here they fly into the bag.</summary>
    internal static void Take()
    {
        if (UIRewardHandle.mapID > UIRewardHandle.LastOfFirstMaps)
        {
            UIRewardHandle.times = 1;
            if (UIRewardHandle.types != Elite)
                UIMapContainer.instance?.ShowNext();
        }

        var rewards = RewardsOf(Tables.Row<MapNode>(UIRewardHandle.mapID), UIRewardHandle.types);
        if (!StoryWay.IsOn || UIRewardHandle.mapID > UIRewardHandle.LastOfFirstMaps)
            Control.ShowGUI(UIPanelID.UIRewardTweenEffectPanel, [rewards.Select(static reward => new ItemData(reward[0])).ToList()]);
        MessageController.Instance.Send(MessageID.sync_dungeon_process_req, [], C2SMessageType.ActiveWait);
    }
}

/// <summary>One thing that a whole chapter brings.</summary>
public sealed class ChapterBoxItem : Component
{
    public Sprite icon, iconFrame;
    public Label count;

    private ItemData? item;

    public void Show(ItemData? data, int count)
    {
        if (data == null)
            return;
        item = data;
        ItemLook.DrawIcon(icon, data);
        iconFrame.SpriteName = ItemData.GetFrameByGradeType(data.Node.grade);
        this.count.Text = FerrowUtil.Amount(count);
    }

    private void OnClick() => ItemLook.Tip(item);
}
