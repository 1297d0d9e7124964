using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The frame around everything about teams: the list of those that can be joined, or the player's own.</summary>
public sealed class TeamBgPanel : TeamPanel
{
    public GUISingleButton BackBtn;

    protected override uint[] HearsOf => [MessageID.team_leave_response, MessageID.team_member_leave_notify];

    protected override bool IsPage => true;

    public override UIPanelID GetUIKey() => UIPanelID.TeamBgPanel;

    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.team_leave_response || Team.LeveId == playerData.GetInstance().selfData.playerId)
            GoAway();
    }

    protected override void Init()
    {
        base.Init();
        BackBtn.onClick = OnBackClick;
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
        Open(Team.IsInTeam ? UIPanelID.UITeamPanel : UIPanelID.UITeamRoomPanel);
    }

    protected override void OnRelease()
    {
        Control.HideGUI(UIPanelID.UITeamPanel);
        Control.HideGUI(UIPanelID.UITeamRoomPanel);
        base.OnRelease();
    }

    private static void Open(UIPanelID page) => Control.ShowGUI(page);

    /// <summary>The player has no team any more: here are others.</summary>
    private static void GoAway()
    {
        Team.EndTeam();
        foreach (var panel in (ReadOnlySpan<UIPanelID>)[UIPanelID.UITeamPanel, UIPanelID.TeamInvitePanel,
            UIPanelID.UITeamSettingPanel])
            Control.HideGUI(panel);
        if (Control.GetUIObject(UIPanelID.UITeamRoomPanel) == null)
            Open(UIPanelID.UITeamRoomPanel);
    }

    /// <summary>The first way back is out of the team.</summary>
    private void OnBackClick()
    {
        if (Team.IsInTeam)
            Sender.team_leave_request();
        else
            Control.HideGUI(GetUIKey());
    }
}
