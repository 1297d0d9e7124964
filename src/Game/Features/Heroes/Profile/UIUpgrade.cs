using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Celebrates a new level of the player: what they have now, and what opens.</summary>
public sealed class UIUpgrade : GUIBase
{
    public static UIUpgrade? instance;

    public SceneObject m_PlayerMsgParent;
    public SceneObject m_LineParent;
    public Label m_Level;
    public Label m_LastLevel;
    public Label m_CurLevel;
    public Label m_LastStrengthLimit;
    public Label m_CurStrengthLimit;
    public Label m_LastStrength;
    public Label m_CurStrength;

    /// <summary>Template of a function that opens.</summary>
    public SceneObject m_UnlockFuncItem;
    public SceneObject m_Mask;
    public Label m_CloseTip;
    public Label m_ExpLabel;
    public Label m_MaxEnergyLabel;
    public Label m_CurEnergyLabel;

    /// <summary>
    /// All that is shown between a fight and the next thing: the level, and what the hero learns in the next fight, else what has opened, else how far they grow on the next level's page.
    /// </summary>
    public SceneObject strip;
    public Label stripTitle, stripLevel, stripName, stripOpens;
    public Sprite stripIcon;

    private const int Tasks = 37;
    private const int UsualReward = 10;
    private const float UntilLevel = 1.4f;
    private const float UntilClick = 3;

    /// <summary>Nobody needs to press, and where nothing opens there is little to read.</summary>
    private const float UntilBriefEnd = 2.2f, UntilPassed = 1.8f, UntilRead = 4;

    /// <summary>Who is on the way may press it away as soon as it can have been seen.</summary>
    private const float UntilSeen = 0.3f;

    private const float UntilSlide = 1.4f, UntilBriefSlide = 0.4f;

    /// <summary>Where functions wait outside the screen, before they slide in.</summary>
    private const float Outside = 800;

    private const string Opened = "[84CE67]";
    private const string Locked = "[FF8F82]";
    private const string Alone = "[FFFFFF]";

    /// <summary>After a victory the hero looks from nearer by, and there are no buttons: the strip lies so much lower.</summary>
    private static readonly Vector3 BelowVictor = new(0, -88, 0);

    /// <summary>Of a strip with nothing but the number and its title.</summary>
    private const float BareWidth = 320, BareHeight = 76;

    private static readonly Vector3 m_PlayerMsgPos1 = new(108, 0, 0);
    private static readonly Vector3 m_PlayerMsgPos2 = new(108, -103, 0);
    private static readonly Vector3[] m_OpenFuncTargetPos = [new(0, -35.86f, 0), new(0, -128.5f, 0), new(0, -73.9f, 0)];

    private readonly List<SceneObject> items = [];

    /// <summary>What whoever opened the panel does once it is closed.</summary>
    private Action? m_ClickCallback;
    private UnLockFunctionNode? m_CurUnlockFunc;
    private Vector3 stripPlace;
    private List<UnLockFunctionNode> m_LockedFuncs = [];
    private SceneObject? m_UpgrateAni;

    private static playerData Player => playerData.GetInstance();

    /// <summary>Who is on the way somewhere isn't stopped. In town the sign of what has opened flies to its place.</summary>
    private bool IsOnWay => m_ClickCallback != null || StoryWay.IsOn;

    private static BlurEffect? Blur => Camera.Main.Alive()?.GetComponent<BlurEffect>().Alive();

    public override UIPanelID GetUIKey() => UIPanelID.UIUpgrade;

    /// <summary>
    /// A new level in town or out on the maps. Who is in a hurry is told in passing what it opens.
    /// </summary>
    internal static void Celebrate()
    {
        if (!StoryWay.IsHurried)
        {
            CityWays.OpenBeside(UIPanelID.UIUpgrade);
            return;
        }

        if (ShowUpgradeEffectPanel.Instance.Tell() is var (_, name, words))
            Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, [$"{name}{FerrowUtil.Colon}{words}"]);
        Game.Instance.Alive()?.IsShowUnlock();
    }

    protected override void SetUI(object?[]? uiParams)
    {
        m_ClickCallback = uiParams is [Action then, ..] ? then : null;
        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        instance = this;
        IsFullScreenUI = true;
        base.OnLoad();
        stripPlace = strip.LocalPosition;
        SetName(m_ExpLabel, "UIUpgradeLCLabel3");
        SetName(m_MaxEnergyLabel, "UIUpgradeLCLabel4");
        SetName(m_CurEnergyLabel, "UIUpgradeLCLabel5");
    }

    protected override void Init()
    {
        base.Init();
        ResourceManager.Instance.LoadAsync<SceneObject>("Prefab/UIPanel/upgrade2", loaded =>
        {
            if (this == null || loaded is not SceneObject template)
                return;
            m_UpgrateAni = template.Copy(Object);
            m_UpgrateAni.LocalPosition = Vector3.Zero;
            m_UpgrateAni.Active = !strip.Active || m_ClickCallback != null;
            if (m_UpgrateAni.Find("lv/title").Alive()?.GetComponent<Label>() is { } title)
                title.Text = TI18N.GetLang("110257");
        });
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        Notices.Of(m_Mask).Click = null;
        strip.LocalPosition = stripPlace + (GameLibrary.IsMajorScene() ? default : BelowVictor);
        foreach (var part in Object.Children)
            part.Active = part == m_Mask || (part == strip) == IsOnWay;
        m_CloseTip.Object.Active = m_Level.Object.Active = m_LineParent.Active = false;
        CallLater(() => m_Level.Object.Active = m_LineParent.Active = !strip.Active, UntilLevel);
        CallLater(() =>
        {
            m_CloseTip.Object.Active = !strip.Active; // a strip goes by itself, and lies where the words would be
            m_CloseTip.Text = TI18N.GetLang("CW_FJ_026");
            Notices.Of(m_Mask).Click = OnClick;
        }, UntilClick);
        ShowPlayerMsg();
        ShowUnlockFunc();
        if (IsOnWay)
            ShowStrip();
        else if (m_CurUnlockFunc == null)
            CallLater(GoHome, UntilBriefEnd);
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        m_ClickCallback = null;
    }

    private void ShowStrip()
    {
        items.ForEach(static item => item.Active = false);
        m_Mask.GetComponent<Sprite>()!.Enabled = false;
        (stripTitle.Text, stripLevel.Text) = (TI18N.GetLang("YourLevel"), m_CurLevel.Text);
        var words = News(stripIcon, m_ClickCallback != null);
        stripIcon.Object.Active = stripName.Object.Active = stripOpens.Object.Active = words != null;
        if (words is { } told)
        {
            (stripIcon.SpriteName, stripName.Text, stripOpens.Text) = told;
        }
        else
        {
            // Nothing to read below the title: the plate is as small as title and number, which stand side by side.
            var plate = strip.GetComponent<Sprite>()!;
            var spare = plate.Width - BareWidth;
            (plate.Width, plate.Height) = (BareWidth, BareHeight);
            var middle = plate.LocalStart.Y + BareHeight / 2;
            foreach (var text in (ReadOnlySpan<Label>)[stripTitle, stripLevel])
                text.Object.LocalPosition = new Vector3(text.Object.LocalPosition.X + spare / 2,
                    middle - text.LocalStart.Y - text.Height / 2, 0);
        }

        AudioController.Instance.PlayUISound("level-up", false, true);
        CallLater(GoHome, words == null || StoryWay.IsHurried ? UntilPassed : UntilRead);
        CallLater(() => Notices.Of(m_Mask).Click = OnClick, UntilSeen);
    }

    /// <summary>What a new level brings: the skill that the hero learns in the next level, else what has opened, else how far they can grow now.</summary>
    internal static (string Icon, string Name, string Words)? News(Sprite icon, bool isAfterFight)
    {
        var words = ShowUpgradeEffectPanel.Instance.Tell();
        if (isAfterFight && GearFinds.Team.FirstOrDefault() is { } hero && SkillLesson.Ahead(hero) is var (skill, grows))
        {
            icon.Atlas = ResourceManager.Instance.GetUIAtlas(skill.skill_atlas);
            return (skill.skill_icon ?? "", skill.skill_name ?? "", string.Format(TI18N.GetLang(grows ? "SkillGrows" : "SkillNew"), skill.site));
        }

        if (words != null || GearFinds.Team.FirstOrDefault() is not { heroSkin: { } looks, node: { } row } lead || new TeamGrowth().LeadsLevel <= lead.lvl)
            return words;
        icon.Atlas = ResourceManager.Instance.GetUIAtlas(looks.headIconAtlas);
        return (looks.iconName ?? "", FightGain.IsPlayer(lead) ? TI18N.GetLang("HeroYou") : row.name(), TI18N.GetLang("HeroGrows"));
    }

    private static void SetName(Label label, string key)
    {
        label.Text = TI18N.GetLang(key);
        FerrowUtil.SetLabelConfig(label, key);
    }

    private static PlayerLevelUpNode? LevelRow(int level) => Tables.Row<PlayerLevelUpNode>(level);

    private void ShowPlayerMsg()
    {
        var (before, level) = (Player.beforePlayerLevel, Player.selfData.level);
        // What was spent to get here isn't the new level's doing.
        var reward = Enumerable.Range(before, Math.Max(0, level - before))
            .Sum(static reached => LevelRow(reached)?.rewardPower ?? UsualReward);
        m_LastStrength.Text = $"{Math.Max(0, Player.baginfo.strength - reward)}";
        m_CurStrength.Text = $"{Player.baginfo.strength}";
        m_LastLevel.Text = $"{before}";
        m_CurLevel.Text = m_Level.Text = $"{level}";
        if (LevelRow(before) is { } last)
            m_LastStrengthLimit.Text = $"{last.maxPower}";
        if (LevelRow(level) is { } now)
            m_CurStrengthLimit.Text = $"{now.maxPower}";
        // What stays as it was is no news.
        var isMore = m_LastStrengthLimit.Text != m_CurStrengthLimit.Text;
        m_LastStrengthLimit.Object.Active = isMore;
        m_PlayerMsgParent.Find("Arrow2")!.Active = isMore;
        m_CurStrengthLimit.Colour = isMore ? m_CurStrength.Colour : m_LastStrengthLimit.Colour;
        if (SceneManage.Instance.SceneID is EnumSceneID.UI_MajorCity01 or EnumSceneID.LGhuangyuan or EnumSceneID.Shiguangsenlin_YW
            && Blur is { } blur)
            (blur.Enabled, blur.Iterations) = (true, 1);
    }

    /// <summary>Shows what opens now and what comes next.</summary>
    private void ShowUnlockFunc()
    {
        items.ForEach(static item => item.Destroy());
        items.Clear();
        m_CurUnlockFunc = ShowUpgradeEffectPanel.Instance.FindUntold();
        m_LockedFuncs = [.. ShowUpgradeEffectPanel.Ahead];
        m_PlayerMsgParent.LocalPosition = m_CurUnlockFunc == null && m_LockedFuncs.Count == 0 ? m_PlayerMsgPos2 : m_PlayerMsgPos1;
        if (m_CurUnlockFunc != null)
        {
            CreateOpenFuncItem(m_CurUnlockFunc, 0, Opened);
            if (m_LockedFuncs is [var next, ..])
                CreateOpenFuncItem(next, 1, Locked);
        }
        else if (m_LockedFuncs is [var only])
        {
            CreateOpenFuncItem(only, 2, Alone);
        }
        else if (m_LockedFuncs is [var first, var second, ..])
        {
            CreateOpenFuncItem(first, 0, Locked);
            CreateOpenFuncItem(second, 1, Locked);
        }

        if (Player.mUnloc.Exists(static function => function.id == Tasks))
            UITaskTracker.instance.Alive()?.SetTaskTrackerShow();
    }

    private void CreateOpenFuncItem(UnLockFunctionNode function, int slot, string colour)
    {
        var place = m_OpenFuncTargetPos[slot];
        var item = m_UnlockFuncItem.Copy(Object);
        item.LocalPosition = place with { X = Outside };
        item.Active = true;
        item.GetComponent<UIUpgradeUnlockFuncItem>()!.Show(function, colour, place,
            m_CurUnlockFunc == null ? UntilBriefSlide : UntilSlide);
        items.Add(item);
    }

    private void GoHome()
    {
        if (Object.ActiveInTree)
            OnClick(m_Mask);
    }

    private void OnClick(SceneObject mask)
    {
        GuideManager.Single().SetObject(Object);
        var (then, opened) = (m_ClickCallback, m_CurUnlockFunc);
        Control.HideGUI(GetUIKey());
        if (Blur is { } blur)
            blur.Enabled = false;
        if (then != null)
        {
            then();
        }
        else if (opened != null && GameLibrary.IsMajorScene())
        {
            Control.HideGUI(true);
            ShowUpgradeEffectPanel.Instance.SetUpgradeData(opened, isTold: true);
        }
    }
}

/// <summary>A function that a new level opens, or that a later one will.</summary>
public sealed class UIUpgradeUnlockFuncItem : Component
{
    public Sprite m_FuncIcon;
    public Label m_FuncName;
    public Label m_OpenLv;
    public Label m_FuncDesc;

    private const float SlideSeconds = 0.4f;

    /// <summary>Tells of the function, and slides from outside to its place.</summary>
    public void Show(UnLockFunctionNode function, string colour, Vector3 place, float delay)
    {
        m_FuncIcon.SpriteName = function.icon_name;
        m_FuncName.Text = colour + function.remark;
        m_OpenLv.Text = function.limit_Show;
        m_FuncDesc.Text = function.system_des;
        var slide = Object.GetOrAddComponent<MoveTween>();
        (slide.From, slide.To, slide.Delay, slide.Seconds) = (Object.LocalPosition, place, delay, SlideSeconds);
        slide.PlayForward();
    }
}

// On the way to the next fight a new level needs no page of its own.
public partial class UITheBattle
{
    private partial void ShowNewLevel()
    {
        if (!Global.isDungeonsUpgrade || !UICloseAnAccount.IsBrief)
            return;
        Global.isDungeonsUpgrade = false;
        var (plate, level) = (Object.Find("NewLevel")!, $"{playerData.GetInstance().selfData.level}");
        plate.Active = true;
        plate.Find<Label>("Level").Text = level;
        var icon = plate.Find<Sprite>("Icon");
        if (UIUpgrade.News(icon, isAfterFight: true) is var (picture, name, words))
            (icon.SpriteName, plate.Find<Label>("Name").Text, plate.Find<Label>("Opens").Text) = (picture, name, words);
        else
            icon.Object.Active = false;
        AudioController.Instance.PlayUISound("level-up", false, true);
    }
}
