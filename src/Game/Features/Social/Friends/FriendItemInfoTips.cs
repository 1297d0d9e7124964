/*
 * Shows another player's card and sends what the player decides there. SetUI stores whose card it
 * is, and guild rights if the caller passed them; Init wires the buttons and hides those that
 * don't apply; OnLoadData asks the server for the record, and its answer shows the card again.
 * ShowHandler fills the card only when the shared record belongs to destId, then ShowRelation
 * words the buttons by the friend lists. Those lists, the record and destId live outside the
 * panel, so they can change while it is open and outlast its closing.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Another player's card: who they are, who fights for them, and what the player can do about them. Opened from the guild's list
/// of members it also has what the guild's officers do.
/// </summary>
public sealed class FriendItemInfoTips : GUIBase
{
    private const int FrontRow = 100669, BackRow = 100670, Power = 100671, Unranked = 100672, Rank = 100673, Guild = 100674,
    NoGuild = 100675,
        LevelBefore = 100676, LevelAfter = 100677;

    private const int AddFriend = 100678, DeleteFriend = 100679, LetGo = 100680, DeleteHint = 100683, Asked = 100684;
    private const int Follow = 102244, Unfollow = 102245, Shut = 102246, LetIn = 102247, ReleaseHint = 100665, ShutHint = 100666;
    /// <summary>
    /// These two are numbers for CityWays.IsOpen, not texts like the constants around them.
    /// </summary>
    private const int FriendsOpen = 12, GuildsOpen = 20;
    /// <summary>
    /// HandOver, MakeDeputy, HandOverPost and Remove are captions, and RemoveHint is a question.
    /// The others are tips that say why an action is turned down.
    /// </summary>
    private const int HandOver = 102223, MakeDeputy = 102230, HandOverPost = 102224, Remove = 102225, IsAway = 102228,
        IsDeputy = 102222, RemoveHint = 102169,
        NotTheMaster = 102258, NotEachOther = 102283;

    /// <summary>The room that the actions take.</summary>
    private const float Actions = 124;

    /// <summary>How high the card is with the officers' buttons.</summary>
    private const int HeightForOfficers = 426;

    private static FriendItemInfoTips? instance;

    public GUISingleButton backBtn, chatBtn, findDataBtn, deleteBtn, friendePlayBtn;
    public SceneObject attentionBtn, blackBtn, applyBtn;
    public Label attentionBtnLabel, blackLabel, friendLabel, sovcityLabel, demiseBtntext, fudemiseBtntext, kickoutBtntext;
    public GUISingleSprite iconSp, iconFrameSp;
    public GUISingleLabel nameLab, unionNameLab, levelLab, fightingLab, rankLab;
    public GUISingleMultList ThreeMultList, TwoMultList;
    public RankListItemTipsHero sneakHero;

    /// <summary>The guild position that the player has asked for last: 5 or 3.</summary>
    public static int SocietyPos;

    /// <summary>
    /// The member whose card it is, and what the player may do: hand the guild over, give a post, remove. None outside the guild.
    /// </summary>
    private SocietyMemberData? memberData;
    /// <summary>
    /// Read by position: 1 allows the action, while another value or a missing entry hides its
    /// button.
    /// </summary>
    private int[] rights = [];

    /// <summary>The card on the screen.</summary>
    public static FriendItemInfoTips? Instance => instance.Alive();

    private static FriendMgrModel Known => Global.FriendMgrModel;

    private static CFriendSend Sender => ClientSendDataMgr.GetSingle().GetFriendSend();

    /// <summary>Whose card it is.</summary>
    private static long destId
    {
        // Kept with the player's data and not in the panel, so it can still be read after Close,
        // as OnChatClick does.
        get => playerData.GetInstance().friendListData.destId;
        set => playerData.GetInstance().friendListData.destId = value;
    }

    private static PlayerInfoDataTips Card => playerData.GetInstance().playerInfoDataTips;

    protected override uint[] HearsOf => [MessageID.common_query_player_info_ret];

    public override UIPanelID GetUIKey() => UIPanelID.FriendItemInfoTips;

    /// <summary>
    /// HearsOf names a single message, so its number needs no check here.
    /// </summary>
    public override void ReceiveData(uint messageID) => Show();

    protected override void SetUI(object?[]? uiParams)
    {
        // Going through a string accepts a number of any integer type as well as text. A missing,
        // null or unreadable argument becomes 0.
        destId = long.TryParse($"{uiParams?.ElementAtOrDefault(0)}", out var id) ? id : 0;
        // Matches only a call with exactly four arguments that ends in true. In any other case
        // rights and memberData keep their values, which at first are an empty array and null.
        if (uiParams is [_, int[] flags, SocietyMemberData member, true])
            (rights, memberData) = (flags, member);
        // Comes after the id and the rights are stored, so that whatever the base starts already
        // finds the new player.
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        instance = this;
        backBtn.onClick = Close;
        findDataBtn.onClick = static () => Control.Tip(Card.about);
        Notices.Of(applyBtn).Click = static _ =>
            MessageController.Instance.Send(MessageID.union_application_join_req, new JsonMap { ["arg1"] = Card.unionId },
                C2SMessageType.ActiveWait);
        chatBtn.onClick = OnChatClick;
        deleteBtn.onClick = OnDeleteClick;
        friendePlayBtn.onClick = OnFriendePlayClick;
        // The list is looked up at the click, not when the card was filled, so the flag follows
        // the state of that moment: 1 for somebody followed, 0 otherwise.
        Notices.Of(attentionBtn).Click = _ => Sender.Attention(destId, (byte)(Known.attentionList.ContainsKey(destId) ? 1 : 0));
        Notices.Of(blackBtn).Click = _ => OnBlackBtnClick();

        // Nobody is their own friend, and before there are friends nothing can be done here.
        if (HasActions)
        {
            ShowRights();
            return;
        }

        foreach (var action in (ReadOnlySpan<SceneObject>)[chatBtn.Object, deleteBtn.Object, friendePlayBtn.Object, attentionBtn,
            blackBtn])
            action.Active = false;
        // Takes 124 off the present height, so a second run on the same card would shrink it
        // again.
        Object.Find<Sprite>("bg").Height -= Actions;
    }

    protected override void OnLoadData()
    {
        MessageController.Instance.Send(MessageID.common_query_player_info_req, new JsonMap { ["arg1"] = destId },
            C2SMessageType.ActiveWait);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();

        // The last card's record isn't this player's.
        var isKnown = Card.playerId == destId;
        foreach (var part in (ReadOnlySpan<Component>)[iconSp, iconFrameSp, nameLab, unionNameLab, levelLab, fightingLab, rankLab,
            ThreeMultList, TwoMultList, sneakHero])
            part.Object.Active = isKnown;
        // Players who wrote nothing about themselves get no button, since its tip would be empty.
        findDataBtn.Object.Active = isKnown && Card.about.Length > 0;
        if (!isKnown)
            return;
        FerrowUtil.GetIconAtlasBySindId(iconSp.Sprite, Card.skinId);
        iconFrameSp.spriteName =
            FerrowUtil.GetHeroFrameNameByHeroNode(DatasManager.Instance.GetData<PB_Datas.HeroPbData>(Card.heroId));
        nameLab.text = Label.Escape(Card.name);
        levelLab.text = $"{TI18N.GetLang(LevelBefore)}{Card.lv}{TI18N.GetLang(LevelAfter)}";
        fightingLab.text = TI18N.GetLang(Power) + FerrowUtil.Amount(Card.sunFight);
        // Rank 0 means that the player has no rank; with rank 7 the caption is followed by 7.
        rankLab.text = Card.rank == 0 ? TI18N.GetLang(Unranked) : $"{TI18N.GetLang(Rank)}{Card.rank}";
        unionNameLab.text = Card.unionName.Length > 0 ? TI18N.GetLang(Guild) + Label.Escape(Card.unionName)
            : TI18N.GetLang(NoGuild);
        // Applying needs four things: actions are allowed on this card, its player has a guild,
        // the viewer has none, and guilds are open to the viewer.
        applyBtn.Active = HasActions && Card.unionId != 0 && !SocietyManager.Single().isJoinSociety
            && CityWays.IsOpen(GuildsOpen);
        ShowRow(ThreeMultList, FrontRow, Card.rankItemTipsOneList);
        ShowRow(TwoMultList, BackRow, Card.rankItemTipsTwoList);
        sneakHero.Info(Card.rankItemTipsSneak);
        ShowRelation();
    }

    private static bool HasActions => destId != playerData.GetInstance().selfData.playerId && CityWays.IsOpen(FriendsOpen);

    private void ShowRelation()
    {
        var (isFriend, isShut) = (Known.friendList.ContainsKey(destId), Known.blackList.ContainsKey(destId));
        // The first match wins: 1 for a friend, 2 for somebody shut out, 3 for a stranger or an
        // open request in either direction, 0 for nobody known. A friend who is also in
        // inviterList therefore gets 1.
        Card.isFriend = isFriend ? 1 : isShut ? 2
            : Known.strangerList.ContainsKey(destId) || Known.inviteeList.ContainsKey(destId)
            || Known.inviterList.ContainsKey(destId) ? 3 : 0;
        attentionBtnLabel.Text = TI18N.GetLang(Known.attentionList.ContainsKey(destId) ? Unfollow : Follow);
        blackLabel.Text = TI18N.GetLang(isShut ? LetIn : Shut);
        friendLabel.Text = TI18N.GetLang(isFriend ? DeleteFriend : isShut ? LetGo : AddFriend);
        // Somebody shut out can be let in again through blackBtn, which isn't disabled here.
        foreach (var button in (ReadOnlySpan<GUISingleButton>)[chatBtn, deleteBtn])
            button.SetState(isShut ? ButtonState.Disabled : ButtonState.Normal);

        // Friends and members of a guild fight against each other, strangers do so on the stage.
        friendePlayBtn.SetState(isFriend || memberData != null ? ButtonState.Normal : ButtonState.Disabled);
    }

    /// <summary>Opens the conversation. Whoever is in no list becomes an acquaintance.</summary>
    private void OnChatClick()
    {
        Close();
        // The order of the lists decides which model is used when several have the player:
        // somebody both befriended and followed is opened with the model from friendList.
        var who = new[] { Known.friendList, Known.blackList, Known.attentionList, Known.strangerList, Known.inviteeList,
            Known.inviterList }
            .FirstOrDefault(static list => list.ContainsKey(destId))?[destId];
        if (who == null)
        {
            // No list has a model for this player, so one is made from the card's record for the
            // panel to open with.
            who = new FriendModel
            {
                friendId = destId, friendAccountId = Card.accountId, friendSkinId = (int)Card.skinId,
                friendHeroId = (int)Card.heroId, friendState = FriendState.Histroy, societyName = Card.unionName,
                friendName = Card.name, friendLevel = Card.lv,
            };
            // Tells the server only; strangerList isn't changed here.
            Sender.AddStranger(destId);
        }

        Control.ShowGUI(UIPanelID.UIFriendPanel, EnumOpenUIType.Fullscreen, false, [0, who]);
    }

    private void OnDeleteClick()
    {
        // Copied because destId is shared: the answer to the question must concern the player it
        // was asked about, even if another card has been opened since.
        var id = destId;
        if (Known.friendList.ContainsKey(id))
        {
            Ask(DeleteHint, () => Sender.FriendsDelete(id));
            return;
        }

        // Asking needs no confirmation, and the card stays open. The tip appears at once, without
        // waiting for the server.
        Sender.FriendsAdd1(id, CFriendSend.Friend);
        Control.Tip(Asked);
    }

    private void OnBlackBtnClick()
    {
        var id = destId;
        // Letting somebody in uses the same request as ending a friendship, because FriendsDelete
        // finds the list that holds the id and sends its number.
        if (Known.blackList.ContainsKey(id))
            Ask(ReleaseHint, () => Sender.FriendsDelete(id));
        else
            Ask(ShutHint, () => Sender.FriendsAdd1(id, CFriendSend.BlackList));
    }

    private void OnFriendePlayClick()
    {
        // Set before the line-up panel opens, so that the panel can already read it.
        Global.isFriendPk = true;
        Control.ShowGUI(UIPanelID.UIEmbattle, [OpenSourceType.friendTeam, destId]);
        Close();
    }

    /// <summary>Makes a member guildmaster or deputy.</summary>
    public static void GivePost(long member, int post)
    {
        // Stored before the request leaves, so that it is in place when an answer arrives.
        SocietyPos = post;
        MessageController.Instance.Send(MessageID.union_change_someone_position_req,
            new JsonMap { ["arg1"] = member, ["pos"] = post }, C2SMessageType.ActiveWait);
    }

    /// <summary>Shows what the guild's officers can do about this member.</summary>
    private void ShowRights()
    {
        // Without a member this is an ordinary card and its layout stays untouched. Otherwise the
        // clicks below keep this member and don't depend on destId.
        if (memberData is not { } member)
            return;
        var isMaster = SocietyManager.Single().societyStatus == SocietyStatus.President;
        attentionBtn.Active = false;
        // Following isn't offered on a member's card, so blackBtn moves into the gap.
        blackBtn.LocalPosition = attentionBtn.LocalPosition;
        if (rights.Contains(1))
            Object.Find<Sprite>("bg").Height = HeightForOfficers;
        (demiseBtntext.Text, fudemiseBtntext.Text, kickoutBtntext.Text) =
            (TI18N.GetLang(HandOver), TI18N.GetLang(isMaster ? MakeDeputy : HandOverPost), TI18N.GetLang(Remove));
        // With rights of 1, 0, 1 the first and third buttons appear and the second is hidden. The
        // second argument of Promote is the tip that turns the action down, or 0 when nothing
        // stands against it.
        Bind("demiseBtn", 0, () => Promote(SocietyStatus.President, !member.state ? IsAway : 0));
        Bind("fudemiseBtn", 1,
            () => Promote(SocietyStatus.VicePresident, member.societyStatus == SocietyStatus.VicePresident ? IsDeputy : 0));
        Bind("kickoutBtn", 2, () =>
        {
            // The order matters: the guildmaster can't be removed by anybody, a deputy only by the
            // guildmaster, and other members after a confirmation. A deputy who tries it on
            // another deputy gets NotEachOther.
            if (member.societyStatus == SocietyStatus.President)
                Control.Tip(NotTheMaster);
            else if (member.societyStatus == SocietyStatus.VicePresident && !isMaster)
                Control.Tip(NotEachOther);
            else
                SocietyTexts.Ask(RemoveHint, ChatText.Name(member.memberName), SocietyTexts.Confirm, SocietyTexts.Cancel, () =>
                {
                    Close();
                    MessageController.Instance.Send(MessageID.union_kickout_someone_req,
                        new JsonMap { ["arg1"] = member.playerId }, C2SMessageType.ActiveWait);
                });
        });

        void Bind(string name, int right, GUISingleButton.VoidSingleButton click)
        {
            var button = Object.Find(name)!;
            button.Active = rights.ElementAtOrDefault(right) == 1;
            button.GetComponent<GUISingleButton>()!.onClick = click;
        }

        void Promote(SocietyStatus post, int reasonNotTo)
        {
            if (reasonNotTo != 0)
            {
                Control.Tip(reasonNotTo);
                return;
            }

            Close();
            GivePost(member.playerId, (int)post);
        }
    }

    private void Ask(int text, Action action) => FerrowUtil.SecondaryConfirmation(HintBox.Instance, TI18N.GetLang(text), () =>
    {
        // The action runs first and the card closes after it; until the player confirms, neither
        // happens.
        action();
        Close();
    }, null, "取消", "确定");

    private void Close() => Control.HideGUI(GetUIKey());

    /// <summary>Shows one of the two rows of somebody's line-up.</summary>
    internal static void ShowRow(GUISingleMultList row, int caption, List<RankItemTipsData> heroes)
    {
        row.Object.Find<Label>("Label").Text = TI18N.GetLang(caption);
        // The row gets its size before its contents. An empty list leaves the caption with no
        // heroes.
        row.InSize(heroes.Count, heroes.Count);
        row.Info([.. heroes]);
    }
}
