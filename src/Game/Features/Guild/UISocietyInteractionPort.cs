/*
 * Shows one guild member and offers up to six actions on them. SetUI takes the rights and the
 * member, OnLoadData asks the server for that player's record, and ReceiveData draws it through
 * ShowPlayer when the answer comes. Init ties the buttons to entries of the rights array and hides
 * those not granted. Handing over, giving a post, removing and making friends go through Ask,
 * which closes the card and acts after the player agrees; writing and sparring act at once. The
 * record lies in the shared playerData, so it is matched against memberData before it is drawn.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A guild member's card: who they are, who fights for them, and what the player can do about them.</summary>
public sealed class UISocietyInteractionPort : GUIBase
{
    private const int FrontRow = 100669, BackRow = 100670, Power = 100671, Unranked = 100672, Rank = 100673, InGuild = 100674,
    NoGuild = 100675,
        LevelBefore = 100676, LevelAfter = 100677, Surprise = 102179;
    /// <summary>
    /// These and the next row are text ids too: refusals shown by Control.Tip, questions put by
    /// Ask, and the two answers of the friend request.
    /// </summary>
    private const int NotYourself = 102208, HandOver = 102170, MakeDeputy = 102171, IsDeputy = 102222, Remove = 102169;
    private const int BeFriends = 101251, Send = 101252, DontSend = 101253, NotToYourself = 102176, NotAgainstYourself = 102175;

    /// <summary>Buttons beside each other, and the room that a row of them takes.</summary>
    private const int InARow = 3, RowHeight = 52;

    public RankListItemTipsHero sneakHero;
    public Label SneakLabel;

    /// <summary>
    /// Null until SetUI has been given a member; the methods that act on it check for that.
    /// </summary>
    public SocietyMemberData? memberData;

    /// <summary>The position that the next change gives: 5 or 3.</summary>
    public int SocietyPos;

    /// <summary>What the player may do: write, make friends, spar, hand the guild over, give a post, remove.</summary>
    private int[] jurisdictionArr = [];

    /// <summary>
    /// One record shared through playerData, so until the answer arrives it can still describe
    /// another player.
    /// </summary>
    private static PlayerInfoDataTips Card => playerData.GetInstance().playerInfoDataTips;

    /// <summary>
    /// False when there is no member, because a missing id equals no player's id.
    /// </summary>
    private bool IsOwn => memberData?.playerId == playerData.GetInstance().selfData.playerId;

    protected override uint[] HearsOf => [MessageID.common_query_player_info_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UISocietyInteractionPort;

    public override void ReceiveData(uint messageID) => ShowPlayer();

    protected override void SetUI(object?[]? uiParams)
    {
        // The two patterns are tested apart, so a list with rights but no member still sets the
        // rights. A part that is missing or of another type leaves the earlier value in place.
        if (uiParams is [int[] rights, ..])
            jurisdictionArr = rights;
        if (uiParams is [_, SocietyMemberData member, ..])
            memberData = member;
        // Called after both fields are stored, so that the base class works with the new member
        // and rights.
        base.SetUI(uiParams);
    }

    protected override void OnLoadData()
    {
        // The answer comes back as common_query_player_info_ret, which HearsOf names, and leads to
        // ReceiveData. Without a member the id sent is 0.
        MessageController.Instance.Send(MessageID.common_query_player_info_req,
            new JsonMap { ["arg1"] = memberData?.playerId ?? 0 }, C2SMessageType.ActiveWait);
    }

    protected override void Init()
    {
        base.Init();
        Notices.Of(Object.Find("Mask")!).Click = _ => Close();
        // The number is the button's place in jurisdictionArr, not its place on the screen: 0
        // write, 1 befriend, 2 spar, 3 hand over, 4 make deputy, 5 remove. Whoever opens the card
        // must fill the array in this order.
        Bind("DemiseBtn", 3, () => Confirm(HandOver, SocietyStatus.President));
        Bind("addTeamBtn", 4, () => Confirm(MakeDeputy, SocietyStatus.VicePresident));
        Bind("KickoutBtn", 5, () =>
            Ask(Remove, member =>
                MessageController.Instance.Send(MessageID.union_kickout_someone_req, new JsonMap { ["arg1"] = member.playerId },
                    C2SMessageType.ActiveWait)));
        Bind("privateChatBtn", 0, Write);
        Bind("shieldBtn", 2, Spar);
        Bind("addFriendBtn", 1,
            () => Ask(BeFriends, static member => MessageController.Instance.Send(MessageID.common_add_friend_req,
            new JsonMap { ["arg1"] = member.playerId, ["arg2"] = member.accountId }, C2SMessageType.ActiveWait), Send, DontSend));
        // Comes after the Bind calls, since they decide which buttons are active.
        Object.Find<Grid>("Container/Grid").LayOut();
        // Up to three granted rights fit in one row, so the background loses the second row's 52.
        // With [1, 1, 1, 0, 0, 0] it shrinks; a fourth 1 keeps the full height. The height is
        // changed relative to its present value, so a second run would take off another 52.
        if (jurisdictionArr.Count(static right => right == 1) <= InARow)
            Part<Sprite>("Container/BgSprite").Height -= RowHeight;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ShowPlayer();
    }

    private void Bind(string name, int right, GUISingleButton.VoidSingleButton click)
    {
        var button = Object.Find($"Container/Grid/{name}")!;
        button.GetComponent<GUISingleButton>()!.onClick = click;
        // An array that is too short yields 0 here, which hides the button instead of throwing.
        button.Active = jurisdictionArr.ElementAtOrDefault(right) == 1;
    }

    private void Close() => Control.HideGUI(GetUIKey());

    private void Ask(int question, Action<SocietyMemberData> then, int yes = SocietyTexts.Confirm, int no = SocietyTexts.Cancel)
    {
        // The member is held in a local that the callback captures, so the answer applies to the
        // one who was asked about, even if memberData changes meanwhile.
        if (memberData is not { } member)
            return;
        SocietyTexts.Ask(question, ChatText.Name(member.memberName), yes, no, () =>
        {
            Close();
            then(member);
        });
    }

    private void Confirm(int question, SocietyStatus post)
    {
        // The player's own card is refused first. The second test concerns the deputy's post
        // alone: a member who has it gets a tip instead of a question.
        if (IsOwn)
            Control.Tip(NotYourself);
        else if (post == SocietyStatus.VicePresident && memberData?.societyStatus == post)
            Control.Tip(IsDeputy);
        else
            Ask(question, member => FriendItemInfoTips.GivePost(member.playerId, SocietyPos = (int)post));
    }

    private void Write()
    {
        if (IsOwn)
        {
            Control.Tip(NotToYourself);
            return;
        }

        // The card closes before the chat opens, and it closes even when there is no member to
        // write to.
        Close();
        if (memberData is { } member)
            Control.ShowGUI(UIPanelID.UIChatPanel, [ChatType.PrivateChat, member.playerId, member.accountId, member.memberName]);
    }

    private void Spar()
    {
        // A missing member gets the same refusal as the player's own card, so member is set for
        // the rest of the method.
        if (IsOwn || memberData is not { } member)
        {
            Control.Tip(NotAgainstYourself);
            return;
        }

        // Set before the line-up panel is shown, so that the flag already holds while that panel
        // opens.
        Global.isFriendPk = true;
        Control.ShowGUI(UIPanelID.UIEmbattle, [OpenSourceType.friendTeam, member.playerId]);
        Close();
    }

    private T Part<T>(string name) where T : Component => Object.Find<T>(name);

    /// <summary>
    /// Runs when the card is shown and again when the answer arrives. The first run hides the
    /// details if the record belongs to someone else, and the second brings them back.
    /// </summary>
    private void ShowPlayer()
    {
        // The last card's record isn't this member's.
        var isKnown = Card.playerId == memberData?.playerId;
        foreach (var name in new[] { "IconSp", "IconFrameSp", "NameLab", "LevelLab", "UnionNameLab", "FightingLab", "RankLab",
            "TwoMultList", "ThreeMultList" })
            Object.Find(name)!.Active = isKnown;
        sneakHero.Object.Active = SneakLabel.Object.Active = isKnown;
        if (!isKnown)
            return;
        FerrowUtil.GetIconAtlasBySindId(Part<Sprite>("IconSp"), Card.skinId);
        Part<Sprite>("IconFrameSp").SpriteName =
            FerrowUtil.GetHeroFrameNameByHeroNode(DatasManager.Instance.GetData<PB_Datas.HeroPbData>(Card.heroId));
        Part<Label>("NameLab").Text = ChatText.Name(Card.name);
        Part<Label>("LevelLab").Text = $"{TI18N.GetLang(LevelBefore)}{Card.lv}{TI18N.GetLang(LevelAfter)}";
        Part<Label>("FightingLab").Text = TI18N.GetLang(Power) + FerrowUtil.Amount(Card.sunFight);
        // Rank 0 stands for a player without a rank and gets its own text instead of the number.
        Part<Label>("RankLab").Text = Card.rank == 0 ? TI18N.GetLang(Unranked) : $"{TI18N.GetLang(Rank)}{Card.rank}";
        Part<Label>("UnionNameLab").Text = Card.unionName.Length > 0 ? TI18N.GetLang(InGuild) + ChatText.Name(Card.unionName)
            : TI18N.GetLang(NoGuild);
        SneakLabel.Text = TI18N.GetLang(Surprise);
        // The front row goes to the list named for three and the back row to the one for two.
        FriendItemInfoTips.ShowRow(Part<GUISingleMultList>("ThreeMultList"), FrontRow, Card.rankItemTipsOneList);
        FriendItemInfoTips.ShowRow(Part<GUISingleMultList>("TwoMultList"), BackRow, Card.rankItemTipsTwoList);
        sneakHero.Info(Card.rankItemTipsSneak);
        // Read after Info has run, so the label follows the state in which the hero's item was
        // left.
        SneakLabel.Object.Active = sneakHero.Object.Active;
    }
}
