/*
 * Builds the page on which a team for a match is put together: its places, a list of people to
 * ask, an invitation letter and a line for chat. ShowOrigannizePanel starts it and stores the
 * side's size, on which the places, the invite buttons and the later search all depend. Both tabs
 * fill their rows through List, which keeps the people behind them, and ShowStates then marks each
 * row by its position. Refresh draws places and states anew from TeamModle without rebuilding that
 * list.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Where the player gathers a team for a live match. Friends and neighbours are asked one by one; those who come take the free
/// places. Whatever is still free when the search begins is left to whoever happens to be there.
/// </summary>
public sealed class UIPVPOrganizeTeamPanel : MatchPage
{
    private const string Team = "CenterBG/ActualTeamItem", Places = Team + "/TeamList/TeamGrid",
        Own = Team + "/TeamList/Player_1", People = "FriendTeam/FriendList/FriendGrid";
    private const string Friends = "FriendTeam/FriendTitle", Neighbours = "FriendTeam/RecentFriendTitle",
        Letter = "FriendTeam/InvitationPanel";
    private const string LetterBox = Letter + "/InvitationBG/INvitatePlayer/", Phrases = "QuickTalkContent",
        Line = "TeamChat/ChatBtn/ChatLB";
    private const int Mate = 102002, NoPhrase = 102003, Online = 102005, Offline = 102006, Three = 102008, Five = 102009;

    /// <summary>
    /// Ids that were invited from this page. Nothing takes them out again, so whoever was asked
    /// once keeps a disabled button as long as this page object lives.
    /// </summary>
    private readonly HashSet<long> asked = [];
    /// <summary>
    /// The people behind the rows of the list, in the same order; ShowStates relies on that to pair
    /// them.
    /// </summary>
    private Person[] people = [];
    /// <summary>
    /// Whom the open letter is for. Refusing only hides the letter, and the next click on an invite
    /// button overwrites this.
    /// </summary>
    private long invited;
    /// <summary>
    /// Fighters on one side, the player included, so there are playerCount - 1 places for others.
    /// </summary>
    private int playerCount;

    public UIPVPOrganizeTeamPanel() : base("UIOrganizeTeamPanel")
    {
        if (!IsThere)
            return;
        OnClick("BackBtn", CloseUI);
        OnClick("MatchBtn", OnStartOrganizeBtnClick);
        OnClick("TeamChat/QuikTalk/Box", OnQuikTalkBtnClick);
        OnClick("TeamChat/ChatBtn", OnQuikTalkBtnClick);
        OnClick("TeamChat/SendBtn", SendQuickChat);
        OnClick(Friends, ShowFriendList);
        OnClick(Neighbours, ShowNearPlayPlayer);
        OnClick(LetterBox + "AgreeBtn", OnAgreeBtnClick);
        foreach (var way in (ReadOnlySpan<string>)["RefuseBtn", "Close"])
            OnClick(LetterBox + way, () => Part(Letter).Active = false);
    }

    private static playerData Player => playerData.GetInstance();

    private static TeamSend Sender => ClientSendDataMgr.GetSingle().GetTeamSend();

    /// <summary>Those who have come, as far as there is room for them on the court.</summary>
    private IEnumerable<JsonMap> Mates =>
        TeamModle.Instance.Teammember.Where(static member => member.Key != Player.selfData.playerId)
        .Select(static member => member.Value).Take(playerCount - 1);

    public void ShowOrigannizePanel(int mCount)
    {
        if (!IsThere)
            return;
        ShowTeamList(mCount);
        ShowFriendList();
        // ShowFriendList has just put the friends into people. With none of them online there is
        // nobody to ask, so the other tab opens instead.
        if (!Array.Exists(people, static friend => friend.IsOnline))
            ShowNearPlayPlayer();
    }

    public void ShowTeamList(int playerCount)
    {
        // The parameter hides the field, but Mates reads the field: it must be set before the
        // places are filled below.
        this.playerCount = playerCount;
        SetText("TeamLB", playerCount switch
        {
            5 => TI18N.GetLang(Five),
            3 => TI18N.GetLang(Three),
            _ => TI18N.GetLang("one_a_side"),
        });
        // Smaller teams are drawn larger and moved: for three X becomes 1.4 * 152 = 212.8, for
        // five it is 0. X is set and not added to, so repeated refreshes don't push the block
        // further.
        var (block, size) = (Part(Team), playerCount == 5 ? 1 : 1.4f);
        (block.LocalPosition, block.LocalScale) =
            (block.LocalPosition with { X = size * playerCount switch { 5 => 0, 3 => 152, _ => 304 } }, new(size));
        Part(Places).Active = playerCount > 1;
        SetHead(Part(Own), Player.selfData.playerSkinId);
        SetText(Own + "/Name", ChatText.Name(Player.selfData.playeName));
        // Places without a mate get null and show as free: with five a side and two mates, the
        // first two are taken and the other two free. The count must be at least 1, as Range
        // throws on a negative one.
        Fill(Places, "Player_1", Enumerable.Range(0, playerCount - 1).Select(Mates.ElementAtOrDefault), SelectHero);
    }

    public void ShowFriendList()
    {
        ShowTab(Friends, Neighbours);
        List([.. Global.FriendMgrModel.friendList.Values.OrderByDescending(static friend => friend.isOnLine)
            .ThenByDescending(static friend => friend.friendCloseValue)
            .Select(static friend => new Person(friend.friendId, friend.friendName, friend.friendSkinId, friend.isOnLine))]);
        // Has to follow List, which hides this notice. The other tab leaves it hidden, even while
        // its list is empty.
        Part("FriendTeam/Nobody").Active = people.Length == 0;
    }

    /// <summary>Everybody who is about: the server tells who could come.</summary>
    public void ShowNearPlayPlayer()
    {
        ShowTab(Neighbours, Friends);
        // Clears the friends' rows at once, so that they don't stand under the other tab until the
        // answer comes.
        List([]);
        Sender.team_invite_list_request(1);
    }

    /// <summary>
    /// Takes the answer to the request. Everybody in it counts as online, and missing fields become
    /// 0 or an empty name.
    /// </summary>
    public void ShowNearPlayPlayer(JsonMap[] told)
    {
        if (!Part(Neighbours + "/mark").Active)
            List([.. told.Select(static who =>
                new Person(AscertainUtil.TryGetLong(who, "playerid", 0), AscertainUtil.TryGetString(who, "name", ""),
                    AscertainUtil.TryGetLong(who, "heroskin", 0), true))]);
    }

    /// <summary>Somebody has come, or had to go.</summary>
    public override void Refresh()
    {
        if (!IsThere)
            return;
        ShowTeamList(playerCount);
        ShowStates();
    }

    /// <summary>Calls the chosen phrase across town, for which one needs a horn.</summary>
    public void SendQuickChat()
    {
        var phrase = Part<Label>(Line).Text;
        // The label itself holds the choice: while it shows the NoPhrase text nothing is chosen,
        // and the button opens the phrases instead. Without a horn the phrase stays for another
        // try; after sending it is reset, so a second press doesn't repeat it.
        if (phrase == TI18N.GetLang(NoPhrase))
            OnQuikTalkBtnClick();
        else if (GoodsDataOperation.Instance.GetItemCountById(UIChatPanel.SmallHorn) < 1)
            Control.Tip(TI18N.GetLang("horn_missing"));
        else
        {
            UIChatPanel.Send(ChatType.WorldChat, phrase);
            SetText(Line, TI18N.GetLang(NoPhrase));
        }
    }

    /// <summary>Shows who takes a place; nobody leaves it free.</summary>
    private static void SelectHero(SceneObject place, JsonMap? mate)
    {
        place.Find("Free")!.Active = mate is null;
        foreach (var part in (ReadOnlySpan<string>)["Icon", "Name", "Level"])
            place.Find(part)!.Active = mate is not null;
        var away = place.Find<GUISingleButton>("GoAwayBtn");
        away.Object.Active = mate is not null && TeamModle.Instance.IsCaptain;
        if (mate is null)
            return;
        away.onClick = () => Sender.team_ticked_request(AscertainUtil.TryGetInt(mate, "playerid", 0));
        SetHead(place, AscertainUtil.TryGetLong(mate, "heroskin", 0));
        SetText(place, "Name", ChatText.Name(AscertainUtil.TryGetString(mate, "name", "")));
        SetText(place, "Level", TI18N.GetLang(Mate));
    }

    private void List(Person[] people)
    {
        // Must be stored before ShowStates runs, which matches rows to people by index.
        this.people = people;
        Part("FriendTeam/Nobody").Active = false;
        Fill(People, "ArenaFriendItem", people, (row, who) =>
        {
            SetHead(row, who.Skin);
            SetText(row, "Name", ChatText.Name(who.Name));
            row.Find<GUISingleButton>("InvitationBtn").onClick = () => OnInvitationBtnClick(who);
        });
        ShowStates();
    }

    /// <summary>Who is here already, and who can still be asked.</summary>
    private void ShowStates()
    {
        var here = Mates.Select(static mate => AscertainUtil.TryGetLong(mate, "playerid", 0)).ToArray();
        foreach (var (row, who) in Part(People).Children.Zip(people))
        {
            var isHere = here.Contains(who.Id);
            var state = row.Find<Label>("OnLine");
            state.Text = TI18N.GetLang(isHere ? Mate : who.IsOnline ? Online : Offline);
            state.Alpha = who.IsOnline ? 1 : 0.5f;
            var button = row.Find<GUISingleButton>("InvitationBtn");
            button.Object.Active = who.IsOnline && !isHere && playerCount > 1;
            // With three a side and two mates here, 2 >= 2 disables every button still shown; when
            // a mate leaves, Refresh enables those who weren't asked yet.
            button.SetState(asked.Contains(who.Id) || here.Length >= playerCount - 1 ? ButtonState.Disabled : ButtonState.Normal);
        }
    }

    /// <summary>The player reads their invitation before it goes out.</summary>
    private void OnInvitationBtnClick(Person who)
    {
        invited = who.Id;
        Part(Letter).Active = true;
        SetHead(Part(LetterBox.TrimEnd('/')), Player.selfData.playerSkinId);
        SetText(LetterBox + "Name", ChatText.Name(Player.selfData.playeName));
        SetText(LetterBox + "To", string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("letter_to"),
            ChatText.Name(who.Name)));
    }

    private void OnAgreeBtnClick()
    {
        // Noted before ShowStates, so that the button is already disabled when the states are
        // drawn.
        asked.Add(invited);
        Part(Letter).Active = false;
        Sender.team_invite_request((int)invited);
        ShowStates();
    }

    private void OnQuikTalkBtnClick()
    {
        TogglePhrases(Phrases, Phrases + "/QuickList/QuickTalkGrid", Line, _ => TurnArrow());
        // The arrow follows whether the phrases are open, so it is turned after the toggle, and by
        // the callback once more when a phrase is picked.
        TurnArrow();
    }

    private void TurnArrow() => Part("TeamChat/QuikTalk/DropDown").LocalAngles = new(0, 0, Part(Phrases).Active ? 90 : -90);

    private void OnStartOrganizeBtnClick()
    {
        CloseUI();
        UIArenaMode.instance.Alive()?.ShowWaitTime(playerCount);
    }

    /// <summary>Somebody who could come along.</summary>
    private sealed record Person(long Id, string Name, long Skin, bool IsOnline);
}
