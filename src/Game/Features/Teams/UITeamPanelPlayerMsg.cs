/*
 * Shows one place of the team panel for the PlayerID that UITeamPanel sets before it calls Show.
 * Show reads the member from TeamModle afresh, so it has to be called again after each change. The
 * buttons only send requests; what they bring about appears when a server message makes the panel
 * refresh.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A place in the player's team: a member with the heroes they bring, or a way to invite somebody.</summary>
public sealed class UITeamPanelPlayerMsg : Component
{
    public SceneObject CapTainSp, MemberSp, IsOk;
    public Label CaptainPlayerName, CaptainLv, MemberPlayerName, MemberLv, TeamTextShow;
    public GUISingleButton TeamRoomInvitinginformationBtn, IsCaptainBtn, GoAwayBtn;
    public ModelView model;
    public List<UITeamPlayerIcon> PlayerIcon = [];

    /// <summary>Who stands here; 0 for nobody.</summary>
    [NotContent] public int PlayerID;

    private static TeamModle Team => TeamModle.Instance;

    private static TeamSend Sender => ClientSendDataMgr.GetSingle().GetTeamSend();

    public void Show()
    {
        var member = Team.GetTeamMemberMsg(PlayerID);
        var isCaptain = PlayerID == Team.CurrentCaptain;
        TeamRoomInvitinginformationBtn.Object.Active = member is null;
        CapTainSp.Active = member is not null && isCaptain;
        MemberSp.Active = member is not null && !isCaptain;
        // Asks whether the player at this device is captain, while isCaptain above asks it of
        // whoever stands here.
        IsCaptainBtn.Object.Active = GoAwayBtn.Object.Active = Team.IsCaptain;
        IsOk.Active = AscertainUtil.TryGetInt(member, "prepare", 0) == 1;
        CaptainPlayerName.Text = MemberPlayerName.Text = ChatText.Name(AscertainUtil.TryGetString(member, "name", ""));
        CaptainLv.Text = MemberLv.Text = AscertainUtil.TryGetString(member, "level", "");
        model.Model = member is null ? "" : ModelOf(AscertainUtil.TryGetInt(member, "heroskin", 0));
        ShowHeroes(member is null ? [] : Team.GetHeroTeam(PlayerID));
        // Has to follow ShowHeroes, which switches the first head on or off: the text is for a
        // member without heroes.
        TeamTextShow.Object.Active = member is not null && !PlayerIcon[0].Object.Active;
    }

    protected override void OnCreated()
    {
        TeamRoomInvitinginformationBtn.onClick = static () => Sender.team_invite_list_request(1);
        // PlayerID is read at the tap, so the button acts on whoever has the place by then.
        IsCaptainBtn.onClick = () => Sender.team_appoint_captain_request(PlayerID);
        GoAwayBtn.onClick = () => Sender.team_ticked_request(PlayerID);
    }

    private static string ModelOf(int skin) =>
        skin != 0 && DatasManager.Instance.GetData<SkinData>(skin) is { } row
            ? Tables.Row<ModelNode>(row.model)?.respath ?? "" : "";

    private void ShowHeroes(List<JsonMap> heroes)
    {
        // Runs over the heads, so spare ones are hidden and heroes beyond the last head aren't
        // shown.
        foreach (var (i, head) in PlayerIcon.Index())
        {
            head.Object.Active = i < heroes.Count;
            if (head.Object.Active)
                head.SetTeamPlayerIcon(AscertainUtil.TryGetInt(heroes[i], "skinId", 0),
                    AscertainUtil.TryGetInt(heroes[i], "grade", 0));
        }
    }
}
