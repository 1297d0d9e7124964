/*
 * Runs the page on which a team is gathered and from which the search starts. ShowOrigannizePanel
 * comes first, because it sets playerCount, on which the number of places, the mates shown and the
 * invitation buttons all depend. Both tabs draw their people through List; its buttons open the
 * letter, and agreeing to the letter sends the request. Refresh redraws the places from the team
 * model. The ids in asked keep a button disabled when its row is drawn again.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Where the player gathers a team for a live match. Friends and neighbours are asked one by one; those who come take the free places.
/// Whatever is still free when the search begins is left to whoever happens to be there.
/// </summary>
public sealed class UIPVPOrganizeTeamPanel : MatchPage
{
    /// <summary>
    /// Own is the player's own place and is filled directly, while Places holds only the mates, one
    /// fewer than the side has players.
    /// </summary>
    private const string Team = "CenterBG/ActualTeamItem", Places = Team + "/TeamList/TeamGrid", Own = Team + "/TeamList/Player_1", People = "FriendTeam/FriendList/FriendGrid";
    private const string Friends = "FriendTeam/FriendTitle", Neighbours = "FriendTeam/RecentFriendTitle", Letter = "FriendTeam/InvitationPanel";
    private const string LetterBox = Letter + "/InvitationBG/INvitatePlayer/", Phrases = "QuickTalkContent", Line = "TeamChat/ChatBtn/ChatLB";
    private const int Mate = 102002, NoPhrase = 102003, Online = 102005, Offline = 102006, Three = 102008, Five = 102009;

    /// <summary>
    /// Ids of people already asked. Nothing in this class removes one, so their buttons stay
    /// disabled through every redraw and on both tabs.
    /// </summary>
    private readonly HashSet<long> asked = [];
    /// <summary>
    /// Whom the open letter is for; set when the letter opens and read when the player agrees.
    /// </summary>
    private (string Name, long Id) invited;
    private int playerCount;
    private bool showsNeighbours;

    public UIPVPOrganizeTeamPanel() : base("UIOrganizeTeamPanel")
    {
        // Without the page's objects there is nothing to hook up; ShowOrigannizePanel and Refresh
        // stop at the same check.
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
    private IEnumerable<JsonMap> Mates => TeamModle.Instance.Teammember.Where(static member => member.Key != Player.selfData.playerId)
        .Select(static member => member.Value).Take(playerCount - 1);

    public void ShowOrigannizePanel(int mCount)
    {
        if (!IsThere)
            return;
        // The places come first: List needs the new playerCount to decide who is a mate and
        // whether invitations are possible.
        ShowTeamList(mCount);
        ShowFriendList();
    }

    /// <summary>
    /// Needs a count of at least 1, as Enumerable.Range throws on a negative length.
    /// </summary>
    public void ShowTeamList(int playerCount)
    {
        this.playerCount = playerCount;
        SetText("TeamLB", playerCount switch { 5 => TI18N.GetLang(Five), 3 => TI18N.GetLang(Three), _ => TI18N.GetLang("one_a_side") });
        var block = Part(Team);
        // The block moves 152 to the right for every two players fewer, from 0 at five to 304 at
        // one.
        block.LocalPosition = block.LocalPosition with { X = playerCount switch { 5 => 0, 3 => 152, _ => 304 } };
        Part(Places).Active = playerCount > 1;
        SetHead(Part(Own), Player.selfData.playerSkinId);
        SetText(Own + "/Name", ChatText.Name(Player.selfData.playeName));
        // ElementAtOrDefault gives null past the last mate, and SelectHero draws null as a free
        // place. With playerCount 3 and one mate, the two places get that mate and null.
        Fill(Places, "Player_1", Enumerable.Range(0, playerCount - 1).Select(Mates.ElementAtOrDefault), SelectHero);
    }

    public void ShowFriendList()
    {
        // Set before List runs, which reads it to decide whether the "Nobody" note may show.
        showsNeighbours = false;
        ShowTab(Friends, Neighbours);
        List(Global.FriendMgrModel.friendList.Values.OrderByDescending(static friend => friend.isOnLine).ThenByDescending(static friend => friend.friendCloseValue)
            .Select(static friend => (friend.friendId, friend.friendName, (long)friend.friendSkinId, friend.isOnLine)));
    }

    /// <summary>Everybody who is about: the server tells who could come.</summary>
    public void ShowNearPlayPlayer()
    {
        // The empty list clears the friends' rows until people are handed to the other overload,
        // and the flag keeps the "Nobody" note hidden meanwhile.
        showsNeighbours = true;
        ShowTab(Neighbours, Friends);
        List([]);
        Sender.team_invite_list_request(1);
    }

    public void ShowNearPlayPlayer(JsonMap[] people)
    {
        // People who come after the player has gone back to the friends are dropped, so they can't
        // overwrite that list. Everyone here is passed on as online.
        if (showsNeighbours)
            List(people.Select(static who => (AscertainUtil.TryGetLong(who, "playerid", 0), AscertainUtil.TryGetString(who, "name", ""), AscertainUtil.TryGetLong(who, "heroskin", 0), true)));
    }

    /// <summary>Somebody has come, or had to go.</summary>
    public override void Refresh()
    {
        if (!IsThere)
            return;
        // Friends are drawn again because their state and buttons depend on who is in the team.
        // The neighbours are kept in no field, so their rows stay as they are.
        ShowTeamList(playerCount);
        if (!showsNeighbours)
            ShowFriendList();
    }

    /// <summary>Calls the chosen phrase across town, for which one needs a horn.</summary>
    public void SendQuickChat()
    {
        // The label itself holds the choice. While it still shows the NoPhrase text nothing is
        // chosen, and the button toggles the phrases instead of sending.
        var phrase = Part<Label>(Line).Text;
        if (phrase == TI18N.GetLang(NoPhrase))
            OnQuikTalkBtnClick();
        else if (GoodsDataOperation.Instance.GetItemCountById(UIChatPanel.SmallHorn) < 1)
            Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, [TI18N.GetLang("horn_missing")]);
        else
            UIChatPanel.Send(ChatType.WorldChat, phrase);
    }

    /// <summary>Shows who takes a place; nobody leaves it free.</summary>
    private static void SelectHero(SceneObject place, JsonMap? mate)
    {
        place.Find("Free")!.Active = mate is null;
        foreach (var part in (ReadOnlySpan<string>)["Icon", "Name", "Level"])
            place.Find(part)!.Active = mate is not null;
        if (mate is null)
            return;
        SetHead(place, AscertainUtil.TryGetLong(mate, "heroskin", 0));
        SetText(place, "Name", ChatText.Name(AscertainUtil.TryGetString(mate, "name", "")));
        SetText(place, "Level", TI18N.GetLang(Mate));
    }

    private void List(IEnumerable<(long Id, string Name, long Skin, bool IsOnline)> people)
    {
        // Gathered once as a set, since each row looks itself up in it twice.
        var here = Mates.Select(static mate => AscertainUtil.TryGetLong(mate, "playerid", 0)).ToHashSet();
        Fill(People, "ArenaFriendItem", people, (row, who) =>
        {
            SetHead(row, who.Skin);
            SetText(row, "Name", ChatText.Name(who.Name));
            var state = row.Find("OnLine")!.GetComponent<Label>()!;
            // Being a mate outranks being online or offline.
            state.Text = TI18N.GetLang(here.Contains(who.Id) ? Mate : who.IsOnline ? Online : Offline);
            if (!who.IsOnline)
                state.Colour = Colour.FromBytes(150, 160, 190);
            var button = row.Find("InvitationBtn")!.GetComponent<GUISingleButton>()!;
            // Only somebody online who is not yet a mate can be invited, and only when the side
            // has more than one player. Whoever was asked before still shows the button, but
            // disabled.
            button.Object.Active = who.IsOnline && playerCount > 1 && !here.Contains(who.Id);
            button.SetState(asked.Contains(who.Id) ? ButtonState.Disabled : ButtonState.Normal);
            button.onClick = () => OnInvitationBtnClick(who.Id, who.Name);
        });
        Part("FriendTeam/Nobody").Active = Part(People).ChildCount == 0 && !showsNeighbours;
    }

    /// <summary>The player reads their invitation before it goes out.</summary>
    private void OnInvitationBtnClick(long who, string name)
    {
        // Nothing is sent yet. Refusing or closing only hides the letter, and the next invitation
        // overwrites this pair.
        invited = (name, who);
        Part(Letter).Active = true;
        SetHead(Part(LetterBox.TrimEnd('/')), Player.selfData.playerSkinId);
        SetText(LetterBox + "Name", ChatText.Name(Player.selfData.playeName));
        SetText(LetterBox + "To", ChatText.Name(name));
    }

    private void OnAgreeBtnClick()
    {
        // Remembering the id serves later redraws; the loop below disables the button in the rows
        // already on screen, without rebuilding the list.
        asked.Add(invited.Id);
        Part(Letter).Active = false;
        Sender.team_invite_request((int)invited.Id);
        // Rows carry no id, so they are found by their shown name. It has to pass through
        // ChatText.Name just as in List, or the texts would not match.
        foreach (var row in Part(People).Children.Where(row => row.Find("Name")!.GetComponent<Label>()!.Text == ChatText.Name(invited.Name)))
            row.Find("InvitationBtn")!.GetComponent<GUISingleButton>()!.SetState(ButtonState.Disabled);
    }

    private void OnQuikTalkBtnClick()
    {
        // Toggled first, because the arrow's angle is taken from the resulting state: 90 when the
        // phrases are open, -90 when closed.
        TogglePhrases(Phrases, Phrases + "/QuickList/QuickTalkGrid", Line);
        Part("TeamChat/QuikTalk/DropDown").LocalAngles = new(0, 0, Part(Phrases).Active ? 90 : -90);
    }

    private void OnStartOrganizeBtnClick()
    {
        CloseUI();
        // Hands the size of the side on to the arena page, and does nothing more if that page is
        // not alive.
        UIArenaMode.instance.Alive()?.ShowWaitTime(playerCount);
    }
}
