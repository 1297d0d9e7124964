/*
 * Builds the requests about teams, each a message number with a map of named values, and passes
 * them through Ask to the sending base class. Nothing is returned to the caller: the server's
 * answers arrive later at the readers that TeamHandle registers. Most values come in as arguments,
 * but the settings of a team, the activity and the refused invitation are read from TeamModle at
 * the moment of the call, so they must be in place before it.
 */
namespace Harbour.Game;

/// <summary>Asks the server about teams.</summary>
public sealed class TeamSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Makes a team, or tells who may join the one that the player leads.</summary>
    /// <param name="Mid"><see cref="MessageID.team_create_request"/> or <see cref="MessageID.team_set_request"/>.</param>
    public void team_set_request(uint Mid)
    {
        var team = TeamModle.Instance;
        // Set back on every call, so the request carries 3 whatever was chosen before, and later
        // list requests use it too.
        team.activityId = TeamActivityType.OtherType;
        // The two flags are true only if there is something to check: IsAfc with an afc of 0 goes
        // out as false, and so does a wanted password that is empty. The values themselves are
        // sent either way.
        Ask(Mid, new()
        {
            ["activityId"] = (int)team.activityId, ["afc"] = team.afc, ["isafc"] = team.IsAfc && team.afc > 0,
            ["ispasswd"] = team.IsNeedPassWord && !string.IsNullOrEmpty(team.Passwd), ["passwd"] = team.Passwd,
        });
    }

    /// <summary>
    /// Leaves out the "passwd" key altogether instead of sending an empty one.
    /// </summary>
    public void team_join_requestNoPwd(int TeamId) => Ask(MessageID.team_join_request, new() { ["teamid"] = TeamId });

    public void team_join_requestWithPwd(int TeamId, string Pwd) =>
        Ask(MessageID.team_join_request, new() { ["teamid"] = TeamId, ["passwd"] = Pwd });

    public void team_leave_request() => Ask(MessageID.team_leave_request);

    /// <summary>Sends somebody away.</summary>
    public void team_ticked_request(int destid) => Ask(MessageID.team_kickout_request, new() { ["destid"] = destid });

    public void team_invite_request(int destid) => Ask(MessageID.team_invite_request, new() { ["destid"] = destid });

    /// <summary>
    /// Agreen goes out as a number here, while team_reply_apply_request sends a bool under the same
    /// key.
    /// </summary>
    public void team_reply_invite_request(int Agreen, int teamId) =>
        Ask(MessageID.team_reply_invite_request, new() { ["agree"] = Agreen, ["teamid"] = teamId });

    public void team_reply_apply_request(int destid, bool Agreen) =>
        Ask(MessageID.team_reply_apply_request, new() { ["destid"] = destid, ["agree"] = Agreen });

    public void team_appoint_captain_request(int destid) =>
        Ask(MessageID.team_appoint_captain_request, new() { ["destid"] = destid });

    /// <summary>Teams that can be joined.</summary>
    public void team_list_request() =>
        Ask(MessageID.team_list_request, new() { ["activity_id"] = (int)TeamModle.Instance.activityId });

    /// <summary>The captain wants to begin.</summary>
    public void team_enter_dungeon_request() => Ask(MessageID.team_enter_dungeon_request);

    /// <param name="quare">1: the player is ready; 0: not any more.</param>
    public void team_boss_prepare_request(int quare) => Ask(MessageID.team_boss_prepare_request, new() { ["prepare"] = quare });

    /// <summary>Who could be invited.</summary>
    public void team_invite_list_request(int start) => Ask(MessageID.team_invite_list_request, new() { ["start"] = start });

    public void team_info_request() => Ask(MessageID.team_info_request);

    /// <summary>
    /// Sends the first waiting invitation as it was received, or null if there is none; callers
    /// must therefore clear InviteDic only afterwards.
    /// </summary>
    public void team_reject_allinvite_request() =>
        Ask(MessageID.team_reject_allinvite_request,
            new() { ["teamlist"] = TeamModle.Instance.InviteDic.Values.FirstOrDefault() });

    /// <summary>How often the player has taken part today.</summary>
    public void activity_player_info_request() => Ask(MessageID.activity_player_info_request);

    /// <summary>
    /// The one way out for these requests; those without values send an empty map rather than null.
    /// </summary>
    private void Ask(uint request, JsonMap? values = null) =>
        PackNormalKvpAndSend(request, values ?? [], C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public TeamSend GetTeamSend() => Of<TeamSend>();
}
