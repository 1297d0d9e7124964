/*
 * Turns ChatModel's lines into labels on the bar and keeps the newest in view. ShowHandler refills
 * the whole list through RefreshChatShow, and UpdataSingle adds one line that has just come. Both
 * run Add as a routine, since a shared fight has to wait for its names; Add leaves out what the
 * settings hide, and CreateRichLabel takes a label from the cache and lays all of them out again.
 * ShowNewest then fits the view to whole lines. Init must have found the children before any of
 * this runs.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The town's talk at the edge of the screen: its newest lines, and the ways to friends, letters and what the guild has waiting.
/// A touch opens the whole of it.
/// </summary>
public sealed partial class UIChat : GUIBase
{
    /// <summary>
    /// Function numbers that CityWays is asked about before a panel opens or a voice button is
    /// used.
    /// </summary>
    private const int FriendsOpen = 12, MailOpen = 70, WorldOpen = 15, GuildOpen = 20;
    /// <summary>
    /// LayOut and RowsIn both count with this gap; if they differed, the view would cut into a
    /// line.
    /// </summary>
    internal const int LineGap = 3;
    private const int MostLines = 10;
    private const int Duel = 100553, BossNear = 102315, NoBoxBoss = 102295;
    private const int PageSound = 11003, MailSound = 11000;
    private const int VoicePage = 2;
    /// <summary>
    /// Seconds that a shared fight may wait for its names.
    /// </summary>
    private const float Patience = 10;

    public static UIChat? Instance;

    /// <summary>The player holds a button to speak.</summary>
    public static bool bIsRecordNow;

    public GUISingleSprite bgBtn;
    public GUISingleButton openBtn, friendBtn, mailBtn, voiceSettingBtn, societyBossBtn, BoxBossBtn, redpackBtn;

    /// <summary>Tells that friends want something.</summary>
    public SceneObject? friendBtnRed;

    public WalkieTalkieButton worldVoiceBtn, unionVoiceBtn;
    public bool isOpen;
    public ScrollView chatScrollView;
    public HeightTween chatScrollTween;

    /// <summary>The pattern of a line, and where lines stand.</summary>
    public SceneObject ChatContinerContent, ChatContiner;

    public List<RedPoint> RPointList = [];

    /// <summary>
    /// One builder serves all lines, even when several routines are under way. That works because
    /// Begin clears it only after the waiting is done, and CreateRichLabel turns it into a string
    /// before the routine can pause again.
    /// </summary>
    private readonly StringBuilder singleChatString = new();
    /// <summary>
    /// Null until the first line is made, so its readers allow for that.
    /// </summary>
    private GameObjectListCache? gameObjectListCache;
    /// <summary>
    /// The refill started last, kept so that the next one can stop it.
    /// </summary>
    private Routine? refreshing;

    /// <summary>
    /// Init sets it once more, so Instance may already be there while the children are not yet
    /// found.
    /// </summary>
    public UIChat() => Instance = this;

    protected override uint[] HearsOf =>
        [MessageID.common_server_chat_friend_msg_notify_push, MessageID.common_server_chat_msg_notify,
            MessageID.common_msg_notify];

    public override UIPanelID GetUIKey() => UIPanelID.UIChat;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.union_query_redpacket_info_ret)
            RefreshTipPanel();
        else if (messageID == MessageID.union_redpacket_notify)
            showRedPack();
    }

    /// <summary>Shows a line that has just come.</summary>
    public void UpdataSingle(ChatData chatData)
    {
        // Nothing is added while the bar is hidden; the next ShowHandler reads the whole of
        // chatList anyway.
        if (Object.ActiveInTree)
            StartRoutine(AddNew(chatData));
    }

    /// <summary>The desktop plays no voices.</summary>
    public void AutoPlayVoice(ChatData chatData, VoiceType type) =>
        GameDebug.LogError("0-------------------------------语音文件播放条件判断AutoPlayVoice" + type, DebugLevel.None);

    /// <summary>Shows the way to the friends once it is open.</summary>
    public void SetFriendBtnShow() => friendBtn.Object.Active = IsFree(FriendsOpen);

    /// <summary>The guild's guest is there, or gone.</summary>
    public void ShowBossBt(bool isshow)
    {
        // Both are needed: a player without a guild never sees the button, whatever the caller
        // says.
        societyBossBtn.Object.Active = isshow && SocietyManager.Single().isJoinSociety;
        societyBossBtn.Object.Find<Label>("societyBossBtnLabel").Text = TI18N.GetLang(BossNear);
    }

    protected override void Init()
    {
        base.Init();
        Instance = this;
        var scroll = Object.Find("Content/ChatScrollView")!;
        chatScrollView = scroll.GetComponent<ScrollView>()!;
        // The height is animated on the scroll view's parent, whose Height is the room that
        // ShowNewest measures.
        chatScrollTween = scroll.Parent!.GetComponent<HeightTween>()!;
        ChatContiner = scroll.Find("Container")!;
        ChatContinerContent = ChatContiner.Find("Content")!;
        voiceSettingBtn = Child<GUISingleButton>("VoiceSetting");
        (worldVoiceBtn, unionVoiceBtn) = (Child<WalkieTalkieButton>("WorldVoice"), Child<WalkieTalkieButton>("UnionVoice"));
        (societyBossBtn, BoxBossBtn, redpackBtn) =
            (Child<GUISingleButton>("societyBossBtn"), Child<GUISingleButton>("BoxBossBtn"),
                Child<GUISingleButton>("societyRedPackBtn"));
        FindEnvelope();

        bgBtn.onClick = OpenWindow;
        Notices.Of(scroll).Click = static _ => OpenWindow();
        openBtn.onClick = OnOpenBtnClick;
        friendBtn.onClick = () => Enter(FriendsOpen, UIPanelID.UIFriendPanel, PageSound);
        mailBtn.onClick = () => Enter(MailOpen, UIPanelID.UIMailPanel, MailSound);
        voiceSettingBtn.onClick = static () =>
        {
            CityWays.Open(UIPanelID.UIRoleSettingPanel, VoicePage);
            Play(PageSound);
        };
        BoxBossBtn.onClick = static () => Control.Tip(NoBoxBoss);
        societyBossBtn.onClick = OnSocietyBossClick;
        worldVoiceBtn.onPressed = unionVoiceBtn.onPressed = WalkieTalkiePressed;

        RedPointControl.Instance.InitLocalRedPointData(RPointList, EnumMainRedPoint.RD_City, EnumRedPointLayer.Layer1, -1);
        // The manager's event holds on to this bar, so OnDoDestroy takes the handler off again;
        // otherwise a destroyed bar would still be called.
        RedPointManager.Instance.RefreshRedPointEvent += RefreshSeverData;
        GameRedDot.RedDotMgr?.AddObserver(RedDotEnum.Red_Mail_Root_Leaf, new CommonRedDotObserver(mailBtn.Object));
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        RedPointControl.Instance.SetServerRedPointData(RPointList);
        SetFriendBtnShow();
        showRedPack();
        // Drawn from what ChatModel already holds, without waiting for the answer to the request
        // below.
        RefreshChatShow();
        Global.ShowOrHideFriendRedTip();
        ShowBossBt(GameLibrary.ShowSocietyBossBt);
        MessageController.Instance.Send(MessageID.chat_content_list_req, C2SMessageType.ActiveWait);
    }

    /// <summary>The bar is part of a screen and keeps its place there.</summary>
    protected override void SetDepthToTop()
    {
    }

    protected override void OnDoDestroy()
    {
        RedPointManager.Instance.RefreshRedPointEvent -= RefreshSeverData;
        base.OnDoDestroy();
    }

    /// <summary>
    /// With isSkipFunction set, every function counts as open.
    /// </summary>
    private static bool IsFree(int function) => DataDefine.isSkipFunction || CityWays.IsOpen(function);

    private static void Play(int sound) => AudioController.Instance.PlayMusic(sound, 0, null, null, false);

    private static void OpenWindow() => Control.ShowGUI(UIPanelID.UIChatPanel);

    private static void Enter(int function, UIPanelID panel, int sound)
    {
        if (CityWays.Enter(function))
            CityWays.Open(panel);
        // The sound is heard even if the function is still closed and no panel opens.
        Play(sound);
    }

    /// <summary>Nothing is recorded here; whoever may speak has chosen their channel.</summary>
    private static void WalkieTalkiePressed(WalkieTalkieButton button, int index, bool state)
    {
        bIsRecordNow = false;
        // The buttons are told apart by the name of their object: any name but "WorldVoice" means
        // the guild.
        var isWorld = button.Object.Name == "WorldVoice";
        PlayerDataManager.Single().selectChatChannel = isWorld ? ChatType.WorldChat : ChatType.SocietyChat;
        // The channel is set on press and on release, but the function is asked about only on
        // press.
        if (state)
            CityWays.Enter(isWorld ? WorldOpen : GuildOpen);
    }

    private T Child<T>(string name) where T : Component => Object.Find<T>(name);

    private void RefreshSeverData(int id) => RedPointControl.Instance.SetSingleServerRedPointData(RPointList, id);

    private void OnOpenBtnClick()
    {
        isOpen = !isOpen;
        openBtn.Object.LocalAngles = new Vector3(0, 0, isOpen ? 180 : 0);
        chatScrollTween.Play(backwards: !isOpen);
        // The room's height changes while the tween plays, so the view is fitted once it has come
        // to its end.
        chatScrollTween.Finished = ShowNewest;
    }

    private void RefreshChatShow()
    {
        // A refill that still waits for a fight would go on adding its remaining lines behind
        // those of the new one, and they would stand there twice.
        if (refreshing != null)
            StopRoutine(refreshing);
        gameObjectListCache?.RecycleList();
        if (Object.ActiveInTree)
            refreshing = StartRoutine(AddAll());
    }

    private IEnumerator<Wait?> AddAll()
    {
        // The list may grow while Add waits, so it is read by index with a fresh Count each time;
        // a foreach over a List that changes would throw.
        for (var i = 0; i < ChatModel.Instance.chatList.Count; i++)
        {
            // The inner routine is stepped by hand and its waits are passed on. Order is kept that
            // way: a fight without an answer holds back the lines behind it for up to ten seconds.
            var adding = Add(ChatModel.Instance.chatList[i]);
            while (adding.MoveNext())
                yield return adding.Current;
        }

        ShowNewest();
    }

    /// <summary>
    /// Each new line has a routine of its own, so a plain line may overtake a fight that still
    /// waits.
    /// </summary>
    private IEnumerator<Wait?> AddNew(ChatData line)
    {
        var adding = Add(line);
        while (adding.MoveNext())
            yield return adding.Current;
        ShowNewest();
    }

    /// <summary>
    /// The newest lines are seen, and the view begins with what somebody says: the end of a sentence tells nobody anything.
    /// </summary>
    private void ShowNewest()
    {
        var anchor = chatScrollView.GetComponent<Anchor>()!;
        var room = chatScrollTween.GetComponent<Widget>()!.Height;
        anchor.Top!.offset = RowsIn(room, gameObjectListCache?.ContainerSpawn ?? []) - room;
        // The view takes its new size first, and only then is its position set by it.
        anchor.Follow();
        chatScrollView.ResetPosition();
    }

    /// <summary>
    /// How much of the room whole lines take, counted from the last one up, or whole rows of one that is too long; all of it
    /// where nothing is left over.
    /// </summary>
    private static float RowsIn(float room, List<SceneObject> lines)
    {
        var used = 0f;
        foreach (var line in Enumerable.Reverse(lines))
        {
            var label = line.GetComponent<SymbolsLabel>()!;
            var row = label.Measure("A").Y;
            if (used + label.Height > room)
                return used > 0 ? used : MathF.Floor(room / row) * row;
            used += label.Height + LineGap;
        }

        // Every line fits, or there is none: the offset becomes 0.
        return room;
    }

    /// <summary>A shared fight is told once it is known who fought; one that nobody knows is passed over.</summary>
    private IEnumerator<Wait?> Add(ChatData line)
    {
        // Type 0 is plain text, which the settings may hide if it is of the Personage or
        // SystemChat channel. Type 1 carries the number of a fight as its text; if that is no
        // number, or the type is another, no label is made.
        if (line.ShareType == 0)
        {
            var settings = serverMgr.GetInstance();
            if ((ChatType)line.Type != ChatType.Personage || settings.GetShowPersonageChat())
            {
                if ((ChatType)line.Type != ChatType.SystemChat || settings.GetShowSystemChat())
                    CreateRichLabel(Begin(line).Append(ChatText.Of(line)));
            }
        }
        else if (line.ShareType == 1 && int.TryParse(line.ChatContent, CultureInfo.InvariantCulture, out var fight))
        {
            BattleLogData? log = null;
            ChatAbattoirManager.Instance.GetBattleLogDataFromId(fight, line.Id, found => log = found);
            // The answer comes through the callback above. If it is there at once, the loop does
            // not cost a frame; if it is missing after ten seconds, the line is dropped without a
            // message.
            for (var end = Time.RealSeconds + Patience; log == null && Time.RealSeconds < end;)
                yield return null;
            if (log != null)
                CreateRichLabel(Begin(line, "    ").Append("[[").Append(ChatText.Name(log.selfName)).Append("]VS[")
                    .Append(ChatText.Name(log.targetName)).Append(TI18N.GetLang(Duel)));
        }
    }

    /// <summary>The channel's badge, and who speaks.</summary>
    private StringBuilder Begin(ChatData line, string gap = "")
    {
        // What is returned is the shared builder itself, so it has to be used up before the next
        // call of Begin.
        singleChatString.Clear().Append(ChatModel.Instance.GetChannelLabel(line)).Append(gap);
        // A line without a speaker gets its badge alone, not empty brackets.
        if (line.NickName.Length == 0)
            return singleChatString;
        return singleChatString.Append($"[71c5ff][{ChatText.Name(line.NickName)}][-] ");
    }

    private void CreateRichLabel(StringBuilder text)
    {
        // The cache copies the pattern line and is limited to ten, so the bar keeps to the newest
        // lines.
        gameObjectListCache ??= new GameObjectListCache(ChatContinerContent) { MaxCacheValue = MostLines };
        var line = gameObjectListCache.Spawn();
        GameObjectExtending.SetObjParent(line, ChatContiner);
        line.Active = true;
        var label = line.GetComponent<SymbolsLabel>()!;
        label.CoverPivot();
        // This puts the pictures in and may add line breaks, so it has to come before LayOut,
        // which reads the label's height.
        label.faceText = text.ToString();
        LayOut(gameObjectListCache.ContainerSpawn!, ChatContinerContent.LocalPosition);
    }

    /// <summary>Lines stand below each other, the oldest where the pattern is.</summary>
    internal static void LayOut(List<SceneObject> lines, Vector3 at)
    {
        foreach (var line in lines)
        {
            line.LocalPosition = at;
            at.Y -= line.GetComponent<SymbolsLabel>()!.Height + LineGap;
        }
    }

    private void OnSocietyBossClick()
    {
        var activities = SocietyManager.Single().SocietyActivityList;
        SocietyManager.Single().FindActivities();
        // The panel is opened with the first activity, so an empty list has to end here, before
        // the request is sent.
        if (activities.Count == 0)
            return;
        MessageController.Instance.Send(MessageID.union_boss_info_request, C2SMessageType.ActiveWait);
        CityWays.Open(UIPanelID.UISocietyBossPanel, activities[0]);
    }
}
