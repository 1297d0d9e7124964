/*
 * Runs the conversation beside the lists: opening it, drawing its lines, marking what arrives
 * unseen, checking and sending the input, and the page for shutting somebody out. A line is drawn
 * only while currId, the host's currDestId and an active chatScrollView agree, so the row's touch
 * must tell the host first and OnItemClick must switch the view on before it loads lines. Stored
 * lines stay in the two global dictionaries, from which a closed conversation is built up again.
 */
using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

// The conversation with a player, and whom the player shuts out.
public sealed partial class UiContectPanelCtrl
{
    private const int Friend = 102250, You = 102251, And = 102252, Shut = 100699, Stranger = 100698, ShutHint = 100695;
    private const int NobodySelected = 100708, NothingTyped = 100709, ShutOut = 102267, NothingSought = 100710, Myself = 100713;
    private const int DeleteTalk = 102253, DeleteTalkEnd = 102254;

    public SceneObject chatItemPrefab, walkieBtn, faceBg, faceGrid, blackObj;
    public Grid chatGrid;
    public ScrollView chatScrollView;
    public SceneObject closeValueSP;
    public Label closeValueLabel, friendStateLabel;
    public GUISingleInput chatInput, blackInput;
    public GUISingleButton addBtn, delectChatBtn, faceBtn, sendMessageBtn, blackSearchBtn;
    public UiAddFriendItemView blackView;
    /// <summary>
    /// Empty until the face panel is first opened.
    /// </summary>
    [NotContent] public List<FaceItem> Facelist = [];

    /// <summary>Whose conversation is open, or 0.</summary>
    [NotContent] public long currId;

    [NotContent] public string currName = "";

    /// <summary>What is on its way to the server.</summary>
    private string? sent;

    /// <summary>
    /// Holds the one Settle that may run, for the conversation or for the news. Stop it before
    /// starting another, or the older one could still move a list.
    /// </summary>
    private Routine? scrolling;

    /// <summary>Opens a player's conversation or, among the followed, what is new of them.</summary>
    public void OnItemClick(FriendState friendState, long id, string friendName, int closeValua)
    {
        (currId, currName) = (id, friendName);
        HideTalk();
        ChangeTitle(friendState, id, closeValua);
        SetChatState(friendState != FriendState.BaiXiaoSheng);
        Host.ShowOrHideNoneTip("", Host.nonePos);
        if (friendState == FriendState.BaiXiaoSheng)
        {
            ShowNewsOf(id);
            return;
        }

        // HideTalk has switched this view off, and ShowLine draws nothing while it is off, so it
        // has to be on before MoveInfo.
        chatScrollView.Object.Active = true;
        MoveInfo(id);
    }

    /// <summary>Shows a line if its conversation is open. What is shown there was read.</summary>
    public void CreateChatItem(long id, FriendChatData data)
    {
        var isShown = ShowLine(id, data);
        // The player's own line needs no sound, no unread mark and no notice to the server.
        if (data.isSelf)
            return;
        if (!isShown)
        {
            Mark(id);
            return;
        }

        AudioController.Instance.PlayUISound("chat", false, true);
        // Sent only when the line was really drawn; otherwise it has to stay unread until MoveInfo
        // shows it.
        Sender.DeleteOfflineNotification(id);
    }

    /// <summary>Somebody has written whose conversation isn't open.</summary>
    private void Mark(long id)
    {
        IsShowRed();
        // The row may be missing, destroyed or hidden. Then friendToogleRed is the only sign left,
        // and IsShowRed lights it for friends alone.
        if (dic.GetValueOrDefault(id).Alive() is not { Object.Active: true } row)
            return;
        (row.red.Active, row.Object.SiblingIndex) = (true, 0);
        // A new sibling index changes the order only; the layout has to run again to move the row
        // to the top.
        row.Object.Parent!.GetComponent<Layout>()!.LayOutLater();
    }

    /// <summary>The server has taken the player's line.</summary>
    public void OnSent()
    {
        // The input is emptied only if it still holds what was sent. If "hi" was sent and the
        // player has meanwhile typed "hi there", the new text stays.
        if (chatInput.text == sent)
            chatInput.text = "";
        sent = null;
    }

    public void ResetTitle()
    {
        // With currId at 0 a player's line no longer matches in ShowLine, and the delete button
        // does nothing.
        currId = 0;
        foreach (var part in (ReadOnlySpan<SceneObject>)[addBtn.Object, delectChatBtn.Object, closeValueSP,
            friendStateLabel.Object])
            part.Active = false;
        closeValueLabel.Text = friendStateLabel.Text = " ";
    }

    /// <summary>Somebody left one of the lists.</summary>
    public void OnDeleted()
    {
        // No id is passed in, so the open conversation closes whoever it was that left.
        Host.CancelSelect(null, 0);
        HideTalk();
        SetChatState(false);
    }

    public void HideTalk()
    {
        // Rows are hidden while the stored lines remain, so opening the same player again brings
        // the lines back.
        FerrowUtil.HideItem(chatGrid);
        FerrowUtil.HideItem(baiXiaoShengGrid);
        (chatScrollView.Object.Active, baiXiaoShengScrollView.Object.Active, blackObj.Active, faceBg.Active) =
            (false, false, false, false);
    }

    /// <summary>Where the player shuts somebody out.</summary>
    public void ShowBlackPanel()
    {
        // HideTalk switches blackObj off, so a caller that needs both must call HideTalk first.
        SetChatState(false);
        Host.ShowOrHideNoneTip("", Host.nonePos);
        (blackObj.Active, blackView.Object.Active, blackInput.text) = (true, false, "");
        Title(ShutHint);
    }

    /// <summary>Shows whom the player may have meant, if there is only one.</summary>
    public void ShowBlackItem(List<FriendModel> models)
    {
        // None or several matches hide the row: with 3 models nothing is offered, with 1 that
        // player is.
        blackView.Object.Active = models.Count == 1;
        if (models.Count == 1)
            blackView.Show(models[0]);
    }

    public void OnBlackListed()
    {
        // Somebody can be shut out while this page is closed; then the search is left alone, and
        // only the titles and the black list are refreshed.
        if (blackObj.Active)
            (blackView.Object.Active, blackInput.text) = (false, "");
        RefrenshTitle();
        btnCtrls[Black].Refrensh();
    }

    private void BindTalk()
    {
        (chatItemPrefab.Active, baiXiaoShengPrefab.Active) = (false, false);
        sendMessageBtn.onClick = OnSendMessageBtnClick;
        chatInput.onSubmit = OnSendMessageBtnClick;
        faceBtn.onClick = OnFaceBtnClick;
        delectChatBtn.onClick = OnDelectChatBtnClick;
        addBtn.onClick = OnAddBtnClick;
        blackSearchBtn.onClick = () =>
        {
            // Surrounding blanks are cut off before the search. Input of three spaces has length 0
            // after that and brings the tip instead of a request.
            if (blackInput.text.Trim() is { Length: > 0 } text)
                Sender.Search(text);
            else
                Control.Tip(NothingSought);
        };
    }

    private void SetChatState(bool isShown)
    {
        foreach (var part in (ReadOnlySpan<SceneObject>)[walkieBtn, chatInput.Object, faceBtn.Object, sendMessageBtn.Object])
            part.Active = isShown;
    }

    private void Title(int text)
    {
        (closeValueLabel.Object.Active, closeValueLabel.Text) = (true, TI18N.GetLang(text));
        LayOutTitle();
    }

    private void LayOutTitle() => closeValueLabel.Object.Parent!.GetComponent<Layout>()?.LayOutLater();

    private void ChangeTitle(FriendState state, long id, int closeness)
    {
        // The model's lists decide the relation, whatever list the row was touched in. For a
        // stranger the add and delete buttons show and the title is the bare name; a friend with
        // closeness 12 gets the delete button and a sentence ending in 12; among the news there
        // are no buttons and no closeness.
        var (isFriend, isShut, isNews) = (Model.friendList.ContainsKey(id), Model.blackList.ContainsKey(id),
            state == FriendState.BaiXiaoSheng);
        (friendStateLabel.Object.Active, friendStateLabel.Text) =
            (true, TI18N.GetLang(isFriend ? Friend : isShut ? Shut : Stranger));
        (addBtn.Object.Active, delectChatBtn.Object.Active, closeValueSP.Active) =
            (!isFriend && !isShut && !isNews, !isShut && !isNews, isFriend && !isNews);
        closeValueLabel.Object.Active = true;
        closeValueLabel.Text = isShut ? TI18N.GetLang(ShutHint) : isFriend && !isNews
            ? $"{TI18N.GetLang(You)}{ChatText.Name(currName)}{TI18N.GetLang(And)}{closeness}" : ChatText.Name(currName);
        LayOutTitle();
    }

    /// <summary>What was read before comes first.</summary>
    private void MoveInfo(long id)
    {
        Global.chatDataOldDic.GetValueOrDefault(id)?.ForEach(line => ShowLine(id, line));
        // Without an unread entry there is nothing to report to the server.
        if (Global.chatDataNewDic.GetValueOrDefault(id) is not { } unread)
            return;
        // The copy keeps the loop valid should the unread list change while rows are being filled.
        // The server is told only after the lines were handed to the view.
        foreach (var line in unread.ToArray())
            ShowLine(id, line);
        Sender.DeleteOfflineNotification(id);
    }

    private bool ShowLine(long id, FriendChatData data)
    {
        // The host's selection and this panel's currId are separate fields and can differ for a
        // moment; requiring both keeps a line out of somebody else's conversation.
        if (id != Host.currDestId || id != currId || !chatScrollView.Object.Active)
            return false;
        UIFriendPanelMgr.FreeRow(chatItemPrefab, chatGrid).GetComponentBelow<FriendChat>(withInactive: true)!.Info(data);
        chatGrid.LayOutLater();
        // Each new line restarts the scrolling. When ten lines are loaded in a row, nine routines
        // are stopped before they move anything and the last one scrolls once.
        StopRoutine(scrolling);
        scrolling = StartRoutine(Settle(chatScrollView, atEnd: true));
        return true;
    }

    /// <summary>Shows the beginning of a list or, where it is longer than its window, its end.</summary>
    private static IEnumerator Settle(ScrollView list, bool atEnd)
    {
        // The rows take their places first, then their bubbles.
        yield return null;
        yield return null;
        // Both the reset and the overflow test below depend on the bounds, so these must be
        // measured anew after the rows have settled.
        list.InvalidateBounds();
        list.ResetPosition();
        // A conversation that fits into its window stays at the top; only a longer one jumps to
        // its end.
        if (atEnd && list.shouldMoveVertically)
            list.SetDragAmount(0, 1, false);
    }

    private void OnSendMessageBtnClick()
    {
        faceBg.Active = false;
        // The checks run in a fixed order and stop at the first that applies: nobody chosen, only
        // blanks typed, receiver shut out. The input is kept in all three cases, so the player can
        // correct it.
        var (who, text) = (Host.currDestId, chatInput.text);
        if (who == 0)
        {
            Control.Tip(NobodySelected);
        }
        else if (string.IsNullOrWhiteSpace(text))
        {
            Control.Tip(NothingTyped);
        }
        else if (Model.blackList.ContainsKey(who))
        {
            Control.Tip(ShutOut);
        }
        else
        {
            var (player, line) = (playerData.GetInstance(),
                new JsonMap { ["arg1"] = (int)ChatType.PrivateChat, ["arg2"] = text, ["arg3"] = who, ["arg4"] = 0 });
            // Without data for the main hero the key arg5 is left out altogether, not sent as 0.
            if (player.GetHeroDataByID(GameLibrary.mainPlayer) is { } hero)
                line["arg5"] = (long)hero.skinId;
            line["arg6"] = player.selfData.playeName;
            // Remembered before sending, so that OnSent compares with this line and not with an
            // earlier one.
            sent = text;
            MessageController.Instance.Send(MessageID.player_friend_chat_message, line, C2SMessageType.Active);
        }
    }

    private void OnFaceBtnClick()
    {
        faceBg.Active = !faceBg.Active;
        // Filling waits for the first opening. Each face touched later adds its code to the end of
        // the input.
        if (faceBg.Active && Facelist.Count == 0)
            Facelist = FaceItem.Fill(faceGrid, code => chatInput.text += code);
    }

    private void OnDelectChatBtnClick()
    {
        if (currId == 0)
            return;
        // The id is held here because the question stays open while the player may move on. If A's
        // talk is to be deleted and B's is open at the confirmation, A's lines go and B's stay on
        // the screen.
        var (id, question) = (currId, $"{TI18N.GetLang(DeleteTalk)}{ChatText.Name(currName)}{TI18N.GetLang(DeleteTalkEnd)}");
        FerrowUtil.SecondaryConfirmation(HintBox.Instance, question, () =>
        {
            if (currId == id)
                FerrowUtil.HideItem(chatGrid);
            // The saved file is touched only if there were old lines in memory to remove.
            if (Global.chatDataOldDic.Remove(id))
                FriendFileTool.Instance.DeleteChatInfo(id);
        }, null, "取消", "确定");
    }

    private void OnAddBtnClick()
    {
        // Adding goes by the host's selection. An id of 0 means that nobody is chosen, and then
        // nothing is sent and no tip appears.
        if (Host.currDestId == playerData.GetInstance().selfData.playerId)
            Control.Tip(Myself);
        else if (Host.currDestId != 0)
            Sender.FriendsAdd1(Host.currDestId, CFriendSend.Friend);
    }
}
