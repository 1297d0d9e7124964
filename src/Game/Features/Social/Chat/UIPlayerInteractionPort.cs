/*
 * Opens a small menu for the player behind a chat line and carries out the chosen action. Open
 * stores the player's data in PlayerDataManager and shows the window; SetUI takes the data
 * together with whether the chat was open, and ShowHandler shows the fitting buttons. Looking and
 * private chat close the menu at once, a friend request only after the player agrees.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What can be done with somebody who speaks in the chat.</summary>
public sealed class UIPlayerInteractionPort : GUIBase
{
    /// <summary>
    /// Must stay equal to the place of the private tab in UIChatPanel, which uses it as the index
    /// of its channel.
    /// </summary>
    private const int PrivateTab = 3;
    private const int FriendsOpen = 12;
    private const int offset = 40;

    public GUISingleButton lookPlayerInfoBtn, privateChatBtn, addFriendBtn, inviteAddSocietyBtn, shieldBtn;

    /// <summary>The chat is open already.</summary>
    private bool alreadyOpen;

    private PlayerLookData? data;
    private Grid grid;

    private static PlayerDataManager Talk => PlayerDataManager.Single();

    /// <summary>Opens it for whoever said that line.</summary>
    public static void Open(ChatData line)
    {
        // isFriend says whether the add button is offered, not whether they are friends: it is
        // true if friends are open and this player isn't in the list yet.
        Talk.playerLookdata = new PlayerLookData
        {
            playerId = line.Id, playerAId = line.AccountId, playerName = line.NickName, isLook = true,
            isFriend = CityWays.IsOpen(FriendsOpen) && !Global.FriendMgrModel.friendList.ContainsKey(line.Id),
        };
        Control.ShowGUI(UIPanelID.UIPlayerInteractionPort, EnumOpenUIType.HalfOrChild, false,
            Talk.GetObjectArr(alreadyOpen: UIChatPanel.Instance != null));
    }

    public override UIPanelID GetUIKey() => UIPanelID.UIPlayerInteractionPort;

    protected override void SetUI(object?[]? uiParams)
    {
        // Parameters of another form leave the former values, and without data ShowHandler leaves
        // the buttons alone.
        if (uiParams is [bool isOpen, PlayerLookData who, ..])
            (alreadyOpen, data) = (isOpen, who);
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        grid = Object.Find<Grid>("Container/Grid");
        (lookPlayerInfoBtn, privateChatBtn, addFriendBtn) =
            (Button("lookPlayerInfoBtn"), Button("privateChatBtn"), Button("addFriendBtn"));
        (inviteAddSocietyBtn, shieldBtn) = (Button("inviteAddSocietyBtn"), Button("shieldBtn"));
        Notices.Of(Object.Find("Mask")!).Click += _ => Close();
        lookPlayerInfoBtn.onClick = OnLook;
        privateChatBtn.onClick = OnPrivateChat;
        addFriendBtn.onClick = OnAddFriend;

        GUISingleButton Button(string name) => grid.Object.Find<GUISingleButton>(name);
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (data == null)
            return;
        lookPlayerInfoBtn.Object.Active = data.isLook;
        privateChatBtn.Object.Active = data.isPrivate;
        addFriendBtn.Object.Active = data.isFriend;
        inviteAddSocietyBtn.Object.Active = shieldBtn.Object.Active = false;
        grid.LayOutLater();
        // Only active buttons count, so this comes after they are switched: three at a cell height
        // of 50 give 40 + 150 = 190.
        Object.Find<Sprite>("Sprite").Height = offset
            + (int)(grid.CellHeight * grid.Object.Children.Count(static button => button.Active));
    }

    private void Close() => Control.HideGUI(GetUIKey());

    private void OnLook()
    {
        Control.ShowGUI(UIPanelID.FriendItemInfoTips, [data!.playerId, data.playerAId]);
        Close();
    }

    private void OnPrivateChat()
    {
        // alreadyOpen was taken when this menu was opened, so the chat must still be alive as
        // well; otherwise it is opened anew with the target as parameters.
        if (alreadyOpen && UIChatPanel.Instance.Alive() is { } chat)
        {
            (Talk.privateChatPlayerId, Talk.privateChatPlayerAId) = (data!.playerId, data.playerAId);
            (Talk.chatingPlayerNickName, Talk.isHavePrivateTarget) = (data.playerName, true);
            // The target has to be set by now, because OnChatChannelClick reads
            // isHavePrivateTarget to decide on the field.
            chat.checkBoxs.setMaskState(PrivateTab);
            chat.OnChatChannelClick(PrivateTab, true);
        }
        else
        {
            Control.ShowGUI(UIPanelID.UIChatPanel, [ChatType.PrivateChat, data!.playerId, data.playerAId, data.playerName]);
        }

        Close();
    }

    private void OnAddFriend()
    {
        const int Question = 100582, Yes = 100583, No = 100584;
        UIPopUp.Instance.InitUI(TI18N.GetLang(Question), UIPopupType.EnSureAndCancel, TI18N.GetLang(Yes), TI18N.GetLang(No), () =>
        {
            Close();
            ClientSendDataMgr.GetSingle().GetFriendSend().FriendsAdd1(data!.playerId, CFriendSend.Friend);
        }, null, 0);
    }
}
