using Harbour.Engine;

namespace Harbour.Game;

/// <summary>By which of the city's ways the player last went to a level.</summary>
public enum UISceneEntryType { ActivityType, RiskyType }

/// <summary>
/// The menu of the main city: the ways into all features that are open to the player, and the function that opens next.
/// </summary>
public sealed partial class UI_Setting : TimeBase
{
    private const int OpensByLevel = 1;
    private const int OpensAt = 100036;
    private const int Notebook = 102065;
    private const string AllOpen = "all_open";

    private static UI_Setting? instance;

    // The template binds these; the others are found where they lie.
    public GUISingleButton bagBtn;
    public GUISingleButton heroBtn;
    public GUISingleButton equipBtn;
    public GUISingleButton inscriptionBtn;
    public GUISingleButton unlockNoticeBtn;

    /// <summary>The newcomer's welfare.</summary>
    public GUISingleButton activity66Btn;
    public GUISingleButton vipBtn;
    public GUISingleButton sovereignWelfareBtn;

    [NotContent] public GUISingleButton taskBtn;
    [NotContent] public GUISingleButton rankListBtn;
    [NotContent] public GUISingleButton welfareBtn;

    /// <summary>Calls heroes.</summary>
    [NotContent] public GUISingleButton altarBtn;
    [NotContent] public GUISingleButton shopBtn;
    [NotContent] public GUISingleButton shopMallBtn;
    [NotContent] public GUISingleButton onlineRewardBtn;
    [NotContent] public GUISingleButton timeLimitBtn;
    [NotContent] public GUISingleButton carnivalBtn;
    [NotContent] public GUISingleButton arenaABtn;
    [NotContent] public GUISingleButton societyBtn;

    /// <summary>Outings: everything that is no adventure.</summary>
    [NotContent] public GUISingleButton enchantBtn;

    /// <summary>The adventure's map.</summary>
    [NotContent] public GUISingleButton ectypeBtn;

    [NotContent] public UISceneEntryType mEntryType = UISceneEntryType.RiskyType;

    private readonly FreeDrawWatch freeDraws = new();
    private ConnectionStatus connection;
    private GUISingleButton? firstChargeBtn;

    private Sprite unlockSP;
    private Label unlockName;
    private Label unlockLevel;

    /// <summary>Functions that open with the player's level, the next first.</summary>
    private List<UnLockFunctionNode> functionList = [];

    protected override uint[] HearsOf =>
        [MessageID.player_function_unlock_task_list_ret, MessageID.player_function_unlock_task_reward_ret, MessageID.player_function_unlock_task_notify_ret];

    /// <summary>The menu on the screen.</summary>
    public static UI_Setting? GetInstance() => instance.Alive();

    public override UIPanelID GetUIKey() => UIPanelID.UISetting;

    /// <summary>Shows how long an answer of the server takes, in milliseconds.</summary>
    public void SetPingLb(int ping) => connection.SetPingLb(ping);

    /// <summary>The player leaves the bell: free calls for gold that are left, and which kinds still count down.</summary>
    public void SetFreshValue(int freeNum, bool isShowGold, bool isShowDiamond) => freeDraws.Await(freeNum, isShowGold, isShowDiamond);

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.common_player_levelup_notify)
        {
            SetUnlocData();
            ShowGifts();
        }
        else
            SetFunctionRedPointState();
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        Control.AddPanleID(GetUIKey(), Object);
        EventManager.Instance.AddListener<Evt_FunctionID>(OnOffer);
    }

    protected override void Init()
    {
        base.Init();
        instance = this;
        FindWidgets();
        InitStatus();
        InitButtons();
        InitRedDotObserver();
        ShowTextureTip.Instance.Init(Object);
        timeLimitBtn.Object.Active = carnivalBtn.Object.Active = false;
        SetMainCityUnlocSystemBtnShow();
        SetActivity66BtnState(NewPlayerWelfarePanelModul.ActivityEndDate >= Time.Now);
        functionList =
        [
            .. Tables.Rows<UnLockFunctionNode>()
                .Where(static f => f is { unlock_system_type: OpensByLevel, need_check: 1, released: 1, unlock_task: 1 })
                .OrderBy(static f => f.condition_parameter),
        ];
        MessageController.Instance.Send(MessageID.common_query_online_reward_req, C2SMessageType.ActiveWait);
        MessageController.Instance.Send(MessageID.common_active_unlock_icon_list_req, C2SMessageType.ActiveWait);
        GoBack();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ShowChargeButtons();
        SetUnlocData();
        LineUps.FillOpened();
        GuideManager.Single().InitData();
        ShowStatus();
    }

    protected override void OnOneSecondFunc()
    {
        SetUnlocData();
        ShowTextureTip.Instance.OnOneSecondFunc();
        freeDraws.Look();
        heroRedPoint.Active = HeroNews.Look();
        settlingRedPoint.Active = NewPlayerWelfarePanelModul.RewardDataDetails.Exists(static gift => gift.state == GiftState.Waits);
        ShowQuietDots();
    }

    /// <summary>The menu is part of a screen and keeps its place there.</summary>
    protected override void SetDepthToTop()
    {
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        RedPointManager.Instance.RefreshRedPointEvent -= RefreshSeverData;
        EventManager.Instance.RemoveListener<Evt_FunctionID>(OnOffer);
        if (Control.GetUIObject(GetUIKey()) is not { } known || known == Object)
            Control.RemovePanleID(GetUIKey());
    }

    private void FindWidgets()
    {
        const string Ways = "Drawer/Ways/";
        connection = GetComponent<ConnectionStatus>()!;
        firstChargeBtn = Child<GUISingleButton>(Ways + "FirstChargeBtn");
        taskBtn = Child<GUISingleButton>(Ways + "TaskBtn");
        rankListBtn = Child<GUISingleButton>(Ways + "RankListBtn");
        welfareBtn = Child<GUISingleButton>(Ways + "WelfareBtn");
        altarBtn = Child<GUISingleButton>(Ways + "AltarBtn");
        shopBtn = Child<GUISingleButton>(Ways + "ShopBtn");
        shopMallBtn = Child<GUISingleButton>(Ways + "ShopMallBtn");
        onlineRewardBtn = Child<GUISingleButton>(Ways + "OnlineRewardBtn");
        timeLimitBtn = Child<GUISingleButton>(Ways + "TimeLimitBag");
        carnivalBtn = Child<GUISingleButton>(Ways + "CarnivalBtn");
        arenaABtn = Child<GUISingleButton>(Ways + "ArenaABtn");
        societyBtn = Child<GUISingleButton>(Ways + "SocietyBtn");
        enchantBtn = Child<GUISingleButton>(Ways + "EnchantBtn");
        ectypeBtn = Child<GUISingleButton>("EctypeBtn");
        unlockSP = Child<Sprite>("Drawer/UnlockNoticeBtn/UnlocSyetem");
        unlockName = Child<Label>("Drawer/UnlockNoticeBtn/SystemName");
        unlockLevel = Child<Label>("Drawer/UnlockNoticeBtn/UnlockLevel");
    }

    private T Child<T>(string path) where T : Component => Object.Find<T>(path);

    /// <summary>Shows the function that opens next; once all are open, what lies behind the button.</summary>
    private void SetUnlocData()
    {
        if (!GameLibrary.IsMajorScene() || functionList.Count == 0)
            return;
        var level = playerData.GetInstance().selfData.level;
        var next = functionList.Find(f => f.condition_parameter > level);
        unlockSP.SpriteName = (next ?? functionList[^1]).icon_name;
        unlockName.Text = next?.remark ?? TI18N.GetLang(Notebook);
        unlockLevel.Text = next == null ? TI18N.GetLang(AllOpen) : FerrowUtil.WithLevel(TI18N.GetLang(OpensAt), next.condition_parameter);
        if (next != null && IsQuiet) // a name alone makes one ask what that is
            (unlockName.Text, unlockLevel.Text) = ($"{next.remark}  [AEBDEB]{unlockLevel.Text}[-]", next.system_des);
    }
}
