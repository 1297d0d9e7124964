/*
 * Registers a reader for each team message, writes what it tells into TeamModle, and shows or
 * hides team panels where a message calls for it. Answers to the player's own requests go through
 * Answer, which checks for success first; notices and plain lists go through Hear, which doesn't.
 * Both return true once the message is taken. Most readers share the small helpers at the end,
 * which pick numbers and maps out of a message, while Join is the common end of creating, joining
 * and accepting an invitation.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Takes the server's messages about teams: it keeps what they tell, and opens and closes the panels of a team.
/// </summary>
public sealed partial class TeamHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int Invited = 102348;
    private const float InvitedSeconds = 3;

    private static TeamModle Team => TeamModle.Instance;

    /// <summary>
    /// Narrowed to int so that it compares with what Player reads and with the keys of Teammember.
    /// </summary>
    private static int Me => (int)playerData.GetInstance().selfData.playerId;

    public override void RegistAllHandle()
    {
        Answer(MessageID.team_create_response, static _ =>
        {
            Team.IsCreatTeam = false;
            Control.HideGUI(UIPanelID.UITeamSettingPanel);
            Join();
        });
        Answer(MessageID.team_join_response, static _ =>
        {
            Control.HideGUI(UIPanelID.TeamPwdIpt);
            Join();
        });
        Answer(MessageID.team_leave_response, static told => Team.LeaveTeam(Player(told)));
        Answer(MessageID.team_kickout_response);
        Answer(MessageID.team_invite_response, static _ =>
            Control.ShowGUI(UIPanelID.UITooltips, [TI18N.GetLang(Invited), InvitedSeconds]));
        Answer(MessageID.team_reply_invite_response, static _ =>
        {
            Control.HideGUI(UIPanelID.TeamInvitingPanel);
            // The invitation has been answered, so it goes before the team's panel opens.
            Team.InviteDic.Clear();
            Join();
        });
        Answer(MessageID.team_set_response, static _ => Control.HideGUI(UIPanelID.UITeamSettingPanel));
        Answer(MessageID.team_appoint_captain_response);
        Answer(MessageID.team_prepare_formation_response, static _ => Control.HideGUI(UIPanelID.UIEmbattle));
        Answer(MessageID.team_enter_dungeon_response);
        Answer(MessageID.team_boss_prepare_response);
        Answer(MessageID.team_invite_list_response, static told => SetMsg([.. Maps(told, "online_list")]));

        Hear(MessageID.team_list_response, Team_list_request);
        Hear(MessageID.team_init_notify, static told =>
        {
            Team.IsInTeam = true;
            KeepMembers(told);
        });
        Hear(MessageID.team_info_response, static told =>
        {
            // An answer without team data changes nothing; the members known so far stay.
            if (told.GetValueOrDefault("teamdata") is not JsonMap)
                return;
            Team.IsInTeam = true;
            // SaveTeamMemberMsg only adds players who aren't there yet, so without this the old
            // records would win over the new ones.
            Team.Teammember.Clear();
            KeepMembers(told);
        });
        Hear(MessageID.team_member_leave_notify, static told =>
        {
            Team.LeaveTeam(Player(told));
            // LeaveTeam has just put the leaver's number into LeveId, so this asks whether it was
            // the player who left.
            if (Team.LeveId == Me)
                Team.EndTeam();
        });
        // Without a captain's number the captain becomes 0, unlike in KeepMembers, which then
        // keeps the present one.
        Hear(MessageID.team_base_data_notify,
            static told => Team.CurrentCaptain = AscertainUtil.TryGetInt(Base(told), "captainid", 0));
        Hear(MessageID.team_invite_notify, static told =>
        {
            // Emptied first, so that a newer invitation replaces the waiting one instead of
            // joining it.
            Team.InviteDic.Clear();
            Team.InviteDic[AscertainUtil.TryGetInt(Base(told), "teamid", 0)] = told;
        });
        Hear(MessageID.team_member_join_notify, static told =>
        {
            if (told.GetValueOrDefault("member") is JsonMap member)
                Team.SaveTeamMemberMsg(Player(member), member);
        });
        Hear(MessageID.team_boss_prepare_notify, static told =>
        {
            // SetTeamIsok indexes Teammember directly and would throw for a player who isn't in
            // it.
            if (!Team.Teammember.ContainsKey(Player(told)))
                return;
            Team.SetTeamIsok(Player(told), AscertainUtil.TryGetInt(told, "prepare", 0));
            Team.QuaPlayer = Player(told);
        });
        Hear(MessageID.team_prepare_formation_notify, static told =>
        {
            // An unknown player is ignored by SetHeroTeam. A missing hero map is stored as null,
            // which GetHeroTeam reads as no heroes.
            Team.SetHeroTeam(Player(told), told.GetValueOrDefault("hero") as JsonMap);
            Team.ChangeHeroId = Player(told);
        });
        Hear(MessageID.activity_player_info_response, static told =>
        {
            // Without "activity" the earlier counts stay. Otherwise the list is replaced by one
            // join_time for each activity, which UIActivityTeam adds up.
            if (told.ContainsKey("activity"))
                Team.timearr = [.. Maps(told, "activity")
                    .Select(static activity => AscertainUtil.TryGetInt(activity, "join_time", 0))];
        });
        Hear(MessageID.team_enter_dungeon_notify, EnterBossResult);

        // The panels follow other messages; these need no answer.
        foreach (var notice in (ReadOnlySpan<uint>)[MessageID.team_reply_apply_response, MessageID.team_clear_apply_response,
            MessageID.team_apply_notify,
            MessageID.team_set_notify, MessageID.team_reject_allinvite_response])
            Hear(notice, static _ => { });
    }

    /// <summary>Lists those who can be invited, wherever the player gathers a team.</summary>
    public static void SetMsg(JsonMap[] obj)
    {
        // While the team page for matches is up, it takes the list and the invite panel isn't
        // opened.
        if (LiveMatch.Page is UIPVPOrganizeTeamPanel { IsThere: true } page)
        {
            page.ShowNearPlayPlayer(obj);
            return;
        }

        if (Control.GetUI<TeamInvitePanel>(UIPanelID.TeamInvitePanel) is null)
            Control.ShowGUI(UIPanelID.TeamInvitePanel);
        // Asked a second time because the panel may have come into being only just now; if there
        // is still none, the list is dropped.
        if (Control.GetUI<TeamInvitePanel>(UIPanelID.TeamInvitePanel) is { } panel)
            panel.List(obj);
    }

    /// <summary>
    /// Gives an empty sequence for a missing map, key or list, and leaves out entries that aren't
    /// maps, so callers can loop without checks.
    /// </summary>
    internal static IEnumerable<JsonMap> Maps(JsonMap? told, string key) =>
        Json.Values(told?.GetValueOrDefault(key))?.OfType<JsonMap>() ?? [];

    private static JsonMap? Base(JsonMap told) => told.GetValueOrDefault("teambase") as JsonMap;

    private static int Player(JsonMap told) => AscertainUtil.TryGetInt(told, "playerid", 0);

    /// <summary>The player has a team now: its panel takes the place of the list.</summary>
    private static void Join()
    {
        Control.HideGUI(UIPanelID.UITeamRoomPanel);
        // Set before the panel opens, since IsCaptain is false as long as IsInTeam is.
        Team.IsInTeam = true;
        Control.ShowGUI(UIPanelID.UITeamPanel);
    }

    /// <summary>
    /// Adds the members listed under "teamdata" without removing anybody; a caller that wants a
    /// fresh list clears Teammember beforehand. Each call also moves JoinId, so it ends up at the
    /// last member listed.
    /// </summary>
    private static void KeepMembers(JsonMap told)
    {
        if (told.GetValueOrDefault("teamdata") is not JsonMap data)
            return;
        foreach (var member in Maps(data, "memberlist"))
            Team.SaveTeamMemberMsg(Player(member), member);
        if (Base(data) is { } team)
            Team.CurrentCaptain = AscertainUtil.TryGetInt(team, "captainid", Team.CurrentCaptain);
    }

    private static void Team_list_request(JsonMap told)
    {
        // Registered with Hear, so it checks "ret" itself; a refusal or an answer without a list
        // leaves the known teams in place.
        if (AscertainUtil.TryGetInt(told, "ret", 0) != 0 || !told.ContainsKey("teamlist"))
            return;
        Team.AllteamDic.Clear();
        // When a team number comes twice, TryAdd keeps the first.
        foreach (var team in Maps(told, "teamlist"))
            Team.AllteamDic.TryAdd(AscertainUtil.TryGetInt(Base(team), "teamid", 0), team);
    }

    /// <summary>
    /// Takes the answer to a request. When the server refused it, the player reads why, and no panel hears of it.
    /// </summary>
    private void Answer(uint id, Action<JsonMap>? read = null) => RegistHandle(id, packet =>
    {
        if (!Succeeded(packet))
            return false;
        // Requests whose answer holds nothing to keep, such as a kick-out, pass no reader; only
        // success is checked then.
        read?.Invoke(packet.data!);
        return true;
    });

    /// <summary>
    /// A packet without data reaches the reader as an empty map, so readers need no null check of
    /// their own.
    /// </summary>
    private void Hear(uint id, Action<JsonMap> read) => RegistHandle(id, packet =>
    {
        read(packet.data ?? []);
        return true;
    });
}
