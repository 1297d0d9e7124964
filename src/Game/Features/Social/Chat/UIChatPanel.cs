/*
 * Runs the chat window from slide-in to slide-out. SetUI picks the channel and tab, OnLoadData
 * starts the slide, and OnChatChannelClick decides whether the player may speak before it redraws
 * through RefreshChatShow, which hands over to ShowSystem for the system channel and to
 * ShowChannel for the rest. New lines enter by ShowUnreadChatCount, where dragLock settles whether
 * they are drawn or counted. The chosen channel and the private target live in PlayerDataManager,
 * shared with the input field and the player menu, so they must be set before a redraw.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The whole chat, which slides in over the town: a channel at a time, its lines, and the field to write in. Whoever has scrolled
/// up to older lines is told how many new ones have come.
/// </summary>
public sealed partial class UIChatPanel : GUIBase
{
    /// <summary>
    /// Places in Channels that are also tab numbers, so both must keep the same order. The sixth,
    /// TroopsChat, has no constant and falls to the default case in OnChatChannelClick.
    /// </summary>
    private const int World = 0, System = 1, Guild = 2, Private = 3, Nearby = 4;
    private const int WorldOpen = 15, GuildOpen = 20;
    private const int OnlyNews = 100570, NoGuild = 100571, NoTarget = 100572, NoTeam = 100575, Unread = 100577;
    private const float RowGap = 14, NearEnd = 24;

    /// <summary>The channels by their tabs.</summary>
    private static readonly ChatType[] Channels =
        [ChatType.WorldChat, ChatType.SystemChat, ChatType.SocietyChat, ChatType.PrivateChat, ChatType.NearbyChat,
            ChatType.TroopsChat];

    public static UIChatPanel? Instance;

    public GUISingleButton backBtn;
    public GUISingleCheckBoxGroup checkBoxs, systemCheckBoxs;
    public GUISingleMultList chatMultList;
    public GUISingleButton unReadCountBtn;
    public ScrollView WorldChatScrollView, SystemChatScrollView;
    public SceneObject SystemChatContiner, SystemChatMod, worldTexture, maskObj;

    private SceneObject nobody;
    public ScrollBar scrollBar;
    public MoveTween pannle;

    /// <summary>The window is still sliding in.</summary>
    public bool playAnimator;

    /// <summary>The tab to begin with, and the last one that wasn't refused.</summary>
    public int tabelIndex, indx;
    public int ChatUnReadCount;

    /// <summary>The newest line is in sight, and stays so.</summary>
    public bool dragLock = true;

    private GameObjectListCache? systemChatListCache;

    private static ChatModel Lines => ChatModel.Instance;

    private static PlayerDataManager Talk => PlayerDataManager.Single();

    protected override uint[] HearsOf =>
    [
        MessageID.common_update_item_list_ret, MessageID.common_server_chat_msg_notify, MessageID.common_msg_notify,
        MessageID.common_player_chat_msg_ret, MessageID.chat_content_list_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UIChatPanel;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        switch (messageID)
        {
            case MessageID.common_server_chat_msg_notify:
                ShowHornCall();
                break;
            // The field is emptied only if it still holds the text that was sent, so words typed
            // while the answer was on its way are kept.
            case MessageID.common_player_chat_msg_ret when inputContent.text == sent:
                inputContent.text = "";
                break;
            case MessageID.common_update_item_list_ret:
                RefreshHorbCount();
                break;
            case MessageID.chat_content_list_ret when Talk.selectChatChannel == ChatType.WorldChat:
                RefreshChatShow();
                break;
        }
    }

    public void OnChatChannelClick(int index, bool boo)
    {
        if (!boo)
            return;
        // A closed guild tab is refused before anything is stored: the mark goes back to the last
        // remembered tab and CityWays takes over.
        if (index == Guild && !IsFree(GuildOpen))
        {
            checkBoxs.setMaskState(indx);
            CityWays.Enter(GuildOpen);
            return;
        }

        Talk.selectChatChannel = Channels[index];
        // Nearby and troops aren't remembered. After world and then nearby, a refused guild tab
        // puts the mark back on world, 0.
        if (index <= Guild)
            (indx, tabelIndex) = (index, index);
        // World chat is free by function 15, by isSkipFunction or by a VIP level above 0; the
        // other channels don't depend on this.
        var isFree = index != World || IsFree(WorldOpen) || playerData.GetInstance().selfData.vip > 0;
        (Talk.playerCanSpeak, var reason) = index switch
        {
            World => (isFree, isFree ? "" : Tables.Row<UnLockFunctionNode>(WorldOpen)?.limit_tip ?? ""),
            System => (false, TI18N.GetLang(OnlyNews)),
            Guild => (Talk.isHaveSociety, TI18N.GetLang(NoGuild)),
            Private => (Talk.isHavePrivateTarget, TI18N.GetLang(NoTarget)),
            Nearby => (true, ""),
            _ => (Talk.isHaveTeam, TI18N.GetLang(NoTeam)),
        };
        // RefreshChatUIShow shows this prompt in place of the field when playerCanSpeak is false,
        // so both are set before it runs.
        cannotSpeakPrompt.text = reason;
        systemCheckBoxs.Object.Active = index == System;
        RefreshHorbCount();
        RefreshChatUIShow();
        RefreshChatShow();
    }

    /// <summary>Closes the window as its back button does.</summary>
    public void OnCloseClick(SceneObject? clicked) => OnBackBtnClick();

    /// <summary>A line has come: it is shown, or counted while the player reads older ones.</summary>
    public void ShowUnreadChatCount(ChatData data)
    {
        if (!Object.ActiveInTree || !IsShown(data))
            return;
        if (dragLock)
        {
            Append(data);
            return;
        }

        ChatUnReadCount++;
        unReadCountBtn.Object.Active = true;
        unReadCountBtn.text = ChatUnReadCount + TI18N.GetLang(Unread);
    }

    /// <summary>Shows the channel anew.</summary>
    public void RefreshChatShow()
    {
        ChatUnReadCount = 0;
        faceBg.Active = unReadCountBtn.Object.Active = false;
        // After a full redraw nothing is left unread, so lines that follow are drawn at once until
        // the player scrolls up.
        dragLock = true;
        var isSystem = Talk.selectChatChannel == ChatType.SystemChat;
        worldTexture.Active = WorldChatScrollView.Object.Active = !isSystem;
        nobody.Active = false;
        SystemChatScrollView.Object.Active = isSystem;
        if (isSystem)
            ShowSystem();
        else
            ShowChannel();
    }

    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [ChatType channel, ..])
        {
            Talk.selectChatChannel = channel;
            // Personage has no tab of its own and uses the system one; a channel that isn't in
            // Channels gives -1, which becomes tab 0.
            tabelIndex = Math.Max(0, Array.IndexOf(Channels, channel == ChatType.Personage ? ChatType.SystemChat : channel));
            // The private target is replaced only if id, account and name all come with these
            // types; otherwise the former one stays.
            if (channel == ChatType.PrivateChat && uiParams is [_, long player, long account, string name, ..])
            {
                (Talk.privateChatPlayerId, Talk.privateChatPlayerAId, Talk.chatingPlayerNickName) = (player, account, name);
                Talk.isHavePrivateTarget = true;
            }
        }

        base.SetUI([]);
    }

    /// <summary>
    /// OnLoad must have run, because pannle is used here. InitInput finds faceBg, which
    /// RefreshChatShow and the back button need.
    /// </summary>
    protected override void Init()
    {
        base.Init();
        var list = Object.Find("ChatScrollView")!;
        (WorldChatScrollView, chatMultList) = (list.GetComponent<ScrollView>()!, list.Find<GUISingleMultList>("ChatMultList"));
        var system = Object.Find("SystemChatScrollView")!;
        (SystemChatScrollView, SystemChatContiner, SystemChatMod) =
            (system.GetComponent<ScrollView>()!, system.Find("SystemChat")!, system.Find("SystemChatMod")!);
        nobody = Object.Find("Empty/Nobody")!;
        (worldTexture, maskObj, scrollBar) =
            (Object.Find("Empty/WorldTexture")!, Object.Find("Mask")!, Object.Find<ScrollBar>("ScrollBar"));
        GameObjectExtending.SetObjParent(unReadCountBtn.Object, Object.Find("UnReadShow")!);
        unReadCountBtn.Object.LocalPosition = Vector3.Zero;

        systemCheckBoxs.State = CheckBoxGroupState.Mult;
        systemCheckBoxs.Colorstate = CheckBoxGroupColor.None;
        systemCheckBoxs.onClick = SystemCheckBoxsOnClick;
        checkBoxs.onClick = OnChatChannelClick;
        unReadCountBtn.onClick = RefreshChatShow;
        backBtn.onClick = OnBackBtnClick;
        Notices.Of(maskObj).Click += OnCloseClick;
        pannle.Finished = HidePanle;
        WorldChatScrollView.onStoppedMoving = RefreshChatView;
        InitInput();
        Game.SetParent(Object);
        ShowHornCall();
        SublineTaskManager.Instance.GoOn(2);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        Instance = this;
        pannle = GetComponent<MoveTween>()!;
    }

    protected override void OnLoadData()
    {
        Show();
        checkBoxs.ShowClosed(0, 0, GuildOpen);
        if (!playAnimator)
            pannle.PlayForward();
        // HidePanle reads this when the tween ends: true means that the window has arrived, false
        // that it has left. Until then it also keeps another OnLoadData from starting the slide
        // again.
        playAnimator = true;
        checkBoxs.DefauleIndex = tabelIndex;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        scrollBar.Value = 1;
    }

    protected override void OnRelease()
    {
        Control.HideGUI(UIPanelID.BigHorbTopPanel);
        SublineTaskManager.Instance.DestroyAllGuideHand();
        Talk.selectChatChannel = ChatType.WorldChat;
        base.OnRelease();
    }

    private static bool IsFree(int function) => DataDefine.isSkipFunction || CityWays.IsOpen(function);

    /// <summary>
    /// Personage lines also belong to the system channel; otherwise the line's type must equal the
    /// chosen channel.
    /// </summary>
    private static bool IsShown(ChatData line) => (ChatType)line.Type == Talk.selectChatChannel
        || (ChatType)line.Type == ChatType.Personage && Talk.selectChatChannel == ChatType.SystemChat;

    /// <summary>
    /// Called from Init as well as on a notice, so a big horn call that came before the window
    /// opened is shown too.
    /// </summary>
    private static void ShowHornCall()
    {
        if (playerData.GetInstance().horbData.mBigHorbData != null)
            Control.ShowGUI(UIPanelID.BigHorbTopPanel);
    }

    private void OnBackBtnClick()
    {
        Control.HideGUI(UIPanelID.BigHorbTopPanel);
        // With the emoticons open, a press closes only them, and the next one slides the window
        // out. While it is still sliding in, the window stays.
        if (faceBg.Active)
        {
            faceBg.Active = false;
        }
        else if (!playAnimator)
        {
            pannle.PlayReverse();
            Game.SetParent(null);
        }
    }

    /// <summary>The window has come to rest, or is out of sight.</summary>
    private void HidePanle()
    {
        Lines.systemChatDataChange = Lines.worldChatDataChange = true;
        if (playAnimator)
            playAnimator = false;
        else
            Control.HideGUI(GetUIKey());
    }

    private void ShowChannel()
    {
        // A null list is treated as no lines, which brings up the nobody picture.
        ChatData[] lines = [.. Lines.GetChatDataList(new ChatData { Type = (int)Talk.selectChatChannel }) ?? []];
        Lines.worldChatDataChange &= Talk.selectChatChannel != ChatType.WorldChat;
        worldTexture.Active = lines.Length > 0;
        nobody.Active = lines.Length == 0;
        chatMultList.InSize(lines.Length, 1);
        chatMultList.Info(lines);
        LayOutRows();
    }

    private void Append(ChatData line)
    {
        if (Talk.selectChatChannel == ChatType.SystemChat)
        {
            ShowSystem();
            return;
        }

        // One row is added only between the first line and the limit. An empty list needs
        // ShowChannel to hide nobody and show worldTexture, and a full one is rebuilt from what
        // the model holds.
        if (chatMultList.ItemList() is { Count: > 0 } rows && rows.Count < Lines.chatlimiCount)
        {
            chatMultList.AddOtherList(line);
            LayOutRows();
        }
        else
        {
            ShowChannel();
        }
    }

    /// <summary>Lines are as high as their text.</summary>
    private void LayOutRows()
    {
        // Starting at Y 0, rows 40 and 60 high stand at 0 and -54, and a third at -128, since
        // RowGap adds 14 after each. Each row must carry a ChatItem, which knows its height.
        var at = chatMultList.A!.LocalPosition;
        foreach (var row in chatMultList.ItemList() ?? [])
        {
            row.LocalPosition = at;
            at.Y -= row.GetComponent<ChatItem>()!.Height + RowGap;
        }

        WorldChatScrollView.ResetPosition();
    }

    /// <summary>At the end of its way: whoever is back at the newest line sees those that came meanwhile.</summary>
    private void RefreshChatView()
    {
        var view = WorldChatScrollView.panel!.FinalRegion;
        // Y is the view's centre and W its height, so this is the distance from the view's lower
        // edge to the end of the lines. With centre 0 and height 400 the edge is at -200: lines
        // ending at -210 leave 10, under 24, and count as the end; lines ending at -300 leave 100
        // and don't.
        var isAtEnd = view.Y - view.W / 2 - WorldChatScrollView.bounds.Min.Y < NearEnd;
        if (isAtEnd && !dragLock)
            RefreshChatShow();
        dragLock = isAtEnd;
    }

    private void ShowSystem()
    {
        var settings = serverMgr.GetInstance();
        var (news, own) = (settings.GetShowSystemChat(), settings.GetShowPersonageChat());
        Mark(0, news);
        Mark(1, own);
        Lines.systemChatDataChange = false;
        // The cache is made once and its rows are used again. RecycleList must come before Spawn,
        // or earlier rows would stand among the new ones.
        systemChatListCache ??= new GameObjectListCache(SystemChatMod) { MaxCacheValue = Lines.chatlimiCount };
        systemChatListCache.RecycleList();
        foreach (var line in Lines.systemChatList.Where(line => (ChatType)line.Type == ChatType.Personage ? own : news))
        {
            var row = systemChatListCache.Spawn();
            GameObjectExtending.SetObjParent(row, SystemChatContiner);
            row.Active = true;
            var label = row.GetComponent<SymbolsLabel>()!;
            label.CoverPivot();
            label.faceText = Lines.GetChannelLabel(line) + ChatText.Of(line);
        }

        var rows = systemChatListCache.ContainerSpawn ?? [];
        nobody.Active = rows.Count == 0;
        UIChat.LayOut(rows, Vector3.Zero);
        // Rows higher than the view together hang from the bottom, so the last ones are in sight;
        // a short list starts at the top.
        var isLong = rows.Sum(static row =>
            row.GetComponent<SymbolsLabel>()!.Height + UIChat.LineGap) > SystemChatScrollView.panel!.FinalRegion.W;
        SystemChatScrollView.contentPivot = isLong ? Pivot.Bottom : Pivot.Top;
        SystemChatScrollView.ResetPosition();

        void Mark(int box, bool isOn)
        {
            if (isOn)
                systemCheckBoxs.setMaskState(box);
            else
                systemCheckBoxs.HideMask(box);
        }
    }

    /// <summary>
    /// ShowSystem reads the settings anew, so the choice is stored before the redraw.
    /// </summary>
    private void SystemCheckBoxsOnClick(int index, bool boo)
    {
        var settings = serverMgr.GetInstance();
        if (index == 0)
            settings.SetShowSystemChat(boo);
        else
            settings.SetShowPersonageChat(boo);
        settings.saveData();
        RefreshChatShow();
    }
}
