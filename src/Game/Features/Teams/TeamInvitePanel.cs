/*
 * Fills two lists of rows, one with players who can be invited and one with the invitations that
 * wait. TeamInvitePanel is given its people by TeamHandle.SetMsg, while TeamInvitingPanel reads
 * Team.InviteDic itself, both when it is shown and when team_invite_notify arrives. Each row keeps
 * the map it was given and sends its own request when its button is clicked. Both lists are
 * rebuilt from nothing each time and laid out once at the end.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Those who could come along.</summary>
public sealed class TeamInvitePanel : TeamPanel
{
    public GUISingleButton CloseBtn;
    public Grid Grid;

    public override UIPanelID GetUIKey() => UIPanelID.TeamInvitePanel;

    /// <summary>Shows these, and nobody else.</summary>
    public void List(JsonMap[] people)
    {
        // The old rows must go first, because AddRow names a new row by the number of children in
        // the grid.
        Clear(Grid);
        foreach (var who in people)
        {
            if (AddRow<TeamInviteMsg>(UIPanelID.TeamInviteMsg, Grid) is { } row)
                row.Show(who);
        }

        Grid.LayOut();
    }

    protected override void Init()
    {
        base.Init();
        CloseBtn.onClick = () => Control.HideGUI(GetUIKey());
    }
}

/// <summary>One of them.</summary>
public sealed class TeamInviteMsg : Component
{
    public GUISingleButton InvitingBtn;
    public Label PlayerNameLb, LevelLb, AfcLb;
    public UITeamPlayerIcon HeroIcon;

    public void Show(JsonMap who)
    {
        PlayerNameLb.Text = ChatText.Name(AscertainUtil.TryGetString(who, "name", ""));
        LevelLb.Text = AscertainUtil.TryGetString(who, "level", "");
        AfcLb.Text = FerrowUtil.Amount(AscertainUtil.TryGetInt(who, "afc", 0));
        HeroIcon.SetTeamPlayerIcon(AscertainUtil.TryGetInt(who, "heroskin", 0), 1);
        // The player's number is read from the captured map at the moment of the click.
        InvitingBtn.onClick = () =>
            ClientSendDataMgr.GetSingle().GetTeamSend().team_invite_request(AscertainUtil.TryGetInt(who, "playerid", 0));
    }
}

/// <summary>Teams that would like the player to come.</summary>
public sealed class TeamInvitingPanel : TeamPanel
{
    public GUISingleButton AllNoBtn, CloseBtn;
    public Label Noinvite;
    public Grid Grid;

    protected override uint[] HearsOf => [MessageID.team_invite_notify];

    public override UIPanelID GetUIKey() => UIPanelID.TeamInvitingPanel;

    public override void ReceiveData(uint messageID) => ShowInvitations();

    protected override void Init()
    {
        base.Init();
        CloseBtn.onClick = () => Control.HideGUI(GetUIKey());
        AllNoBtn.onClick = OnAllNoClick;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ShowInvitations();
    }

    private void OnAllNoClick()
    {
        // The request must go out before the clearing below, because it takes the invitation it
        // names from InviteDic. With nothing waiting, nothing is sent.
        if (Team.InviteDic.Count > 0)
            Sender.team_reject_allinvite_request();
        Team.InviteDic.Clear();
        ShowInvitations();
    }

    /// <summary>
    /// Draws the present state of InviteDic: with no entry the note shows and the refuse-all button
    /// hides, otherwise the other way round.
    /// </summary>
    private void ShowInvitations()
    {
        Clear(Grid);
        Noinvite.Object.Active = Team.InviteDic.Count == 0;
        AllNoBtn.Object.Active = Team.InviteDic.Count > 0;
        foreach (var (team, invitation) in Team.InviteDic)
        {
            if (AddRow<TeamInvitingMsg>(UIPanelID.TeamInvitingMsg, Grid) is { } row)
                row.Show(team, invitation);
        }

        Grid.LayOut();
    }
}

/// <summary>One of them.</summary>
public sealed class TeamInvitingMsg : Component
{
    private const int Activity = 3;

    public GUISingleButton AgreeBtn;
    public Label TeamNameLb, CountNumLb, TaskNameLb, TimeLb;

    public void Show(int team, JsonMap invitation)
    {
        TeamNameLb.Text = ChatText.Name(AscertainUtil.TryGetString(invitation, "name", ""));
        // A team that reports a membernum of 3 reads "3/5", as TeamModle.Most is 5; without the
        // number it reads "0/5".
        CountNumLb.Text =
            $"{AscertainUtil.TryGetInt(invitation.GetValueOrDefault("teambase") as JsonMap, "membernum", 0)}/{TeamModle.Most}";
        TaskNameLb.Text = Tables.Row<ActivityopentimeNode>(Activity)?.name ?? "";
        // The pattern tests the time and names it in one go; 0, which also stands for a missing
        // time, leaves the label empty.
        TimeLb.Text = AscertainUtil.TryGetLong(invitation, "time", 0) is > 0 and var at
            ? TimeManager.Instance.ConvertIntDateTime(at).ToString("HH:mm", CultureInfo.InvariantCulture) : "";
        // The 1 goes out as "agree", next to the number under which InviteDic held the invitation.
        AgreeBtn.onClick = () => ClientSendDataMgr.GetSingle().GetTeamSend().team_reply_invite_request(1, team);
    }
}
