/*
 * Lists teams from the team model's AllteamDic. The list is requested on showing, by the flush
 * button and on a timer; the answer arrives in ReceiveData, and ShowTeams rebuilds the rows only
 * when their content has changed. Each row is a UITeamRoomMessage, which adds a UITeamPlayerIcon
 * for each member and either sends the request to join or opens the password panel. The icon also
 * serves UITeamPanelPlayerMsg for the heroes a member brings.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Teams that look for somebody. The player joins one, makes one, or sees who has invited them.</summary>
public sealed class UITeamRoomPanel : TeamPanel
{
    private const int MostRows = 10;
    private const float RefreshSeconds = 5;

    public GUISingleButton TeamRoomCreatTeamBtn, TeamRoomFlushBtn, TeamRoomInvitinginformationBtn;
    public Grid TeamRoomGrid;
    public Label TextShow;

    /// <summary>Lights when an invitation waits.</summary>
    public SceneObject invited;

    /// <summary>What the rows show: as long as that stays the same they stay, too, and no tap is lost.</summary>
    private string shown = "";

    protected override uint[] HearsOf => [MessageID.team_list_response, MessageID.team_invite_notify];

    public override UIPanelID GetUIKey() => UIPanelID.UITeamRoomPanel;

    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.team_list_response)
            ShowTeams();
        // Runs for both messages, so an invitation lights the mark without touching the rows.
        invited.Active = Team.InviteDic.Count > 0;
    }

    protected override void Init()
    {
        base.Init();
        TextShow.Object.Active = false;
        TeamRoomFlushBtn.onClick = Sender.team_list_request;
        TeamRoomCreatTeamBtn.onClick = static () =>
        {
            // UITeamPanel sets the same flag to false before it opens the settings, so it has to
            // be set again here.
            Team.IsCreatTeam = true;
            Sender.team_set_request(MessageID.team_create_request);
        };
        TeamRoomInvitinginformationBtn.onClick = static () => Control.ShowGUI(UIPanelID.TeamInvitingPanel);
        CallEvery(Sender.team_list_request, RefreshSeconds, RefreshSeconds);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        invited.Active = Team.InviteDic.Count > 0;
        Sender.team_list_request();
    }

    private void ShowTeams()
    {
        var teams = Team.AllteamDic.Values.Take(MostRows).ToArray();
        // The listed teams written out as text serve as the key for a change; teams beyond
        // MostRows don't count and cause no rebuild.
        var told = string.Concat(teams.Select(static team => Jsontext.WriteData(team).ToString()));
        // Set before the comparison, so that it is right even when the rows stay.
        TextShow.Object.Active = teams.Length == 0;
        if (told == shown)
            return;
        shown = told;
        Clear(TeamRoomGrid);
        foreach (var team in teams)
        {
            if (team.GetValueOrDefault("teambase") is JsonMap room
                && AddRow<UITeamRoomMessage>(UIPanelID.TeamRoomMsg, TeamRoomGrid) is { } row)
                row.Show(room, [.. TeamHandle.Maps(team, "memberlist")]);
        }

        TeamRoomGrid.LayOut();
    }
}

/// <summary>A team in the list: whose it is, who is there, and the way in.</summary>
public sealed class UITeamRoomMessage : Component
{
    private const string TeamOf = "team_of";

    public Label TeamRoomName;
    public Grid TeamRoomGrid;
    public GUISingleButton TeamRoomJoinBtn;

    /// <summary>Closed teams ask for a password.</summary>
    public SceneObject closed;

    /// <summary>
    /// Heads are added and none removed, so this is to be called once on a fresh row, as ShowTeams
    /// does after clearing the grid.
    /// </summary>
    public void Show(JsonMap room, JsonMap[] members)
    {
        var (id, captain, rules) = (AscertainUtil.TryGetInt(room, "teamid", 0), AscertainUtil.TryGetInt(room, "captainid", 0),
            room.GetValueOrDefault("teamset") as JsonMap);
        closed.Active = AscertainUtil.TryGetBool(rules, "is_need_passwd");
        foreach (var member in members)
        {
            // The title is written only when the loop meets the member whose id is the room's
            // captainid.
            if (AscertainUtil.TryGetInt(member, "playerid", 0) == captain)
                TeamRoomName.Text = FerrowUtil.GetLanguageConfigValue(TeamOf)
                    .Replace("{0}", ChatText.Name(AscertainUtil.TryGetString(member, "name", "")), StringComparison.Ordinal);
            if (Control.CreatPrefab(UIPanelID.TeamRoomHeadIcon, TeamRoomGrid.Object, null)?.GetComponent<UITeamPlayerIcon>()
                is { } head)
                head.SetIconMsg(member);
        }

        TeamRoomGrid.LayOut();
        TeamRoomJoinBtn.onClick = () => Join(id, closed.Active);
    }

    private static void Join(int team, bool isClosed)
    {
        // 0 is the fallback for a room without a teamid, and then nothing is sent or opened.
        if (team == 0)
            return;
        if (isClosed)
            Control.ShowGUI(UIPanelID.TeamPwdIpt, [team]);
        else
            ClientSendDataMgr.GetSingle().GetTeamSend().team_join_requestNoPwd(team);
    }
}

/// <summary>Somebody's head in a team, in the frame of a grade.</summary>
public sealed class UITeamPlayerIcon : Component
{
    public Sprite IconGrade;

    /// <summary>The hero whom a player shows, as good as the first one they bring.</summary>
    public void SetIconMsg(JsonMap member)
    {
        // The entry under key "1" of the member's square gives the frame, with grade 1 as the
        // fallback; the picture itself comes from the member's own heroskin.
        var first = (member.GetValueOrDefault("square") as JsonMap)?.GetValueOrDefault("1") as JsonMap;
        SetTeamPlayerIcon(AscertainUtil.TryGetInt(member, "heroskin", 0), AscertainUtil.TryGetInt(first, "grade", 1));
    }

    public void SetTeamPlayerIcon(int SkinId, int grade)
    {
        // Needs a Sprite on the same object as this component; IconGrade is a separate one for the
        // frame.
        FerrowUtil.GetIconAtlasBySindId(GetComponent<Sprite>()!, SkinId);
        IconGrade.SpriteName = GoodsDataOperation.Instance.GetFrameByGrade(grade);
    }
}
