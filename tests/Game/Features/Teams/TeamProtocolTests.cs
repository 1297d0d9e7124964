/*
 * Sends team messages as frames and checks the state that the handlers leave in TeamModle,
 * TeamBossManager and Global. The constructor registers the handlers and sets the player's own id,
 * by which the messages tell the player from the mates. The tests follow a team from its start to
 * the last leave, invitations, team lists, and a boss fight from entering to the award. Later
 * messages build on the state left by earlier ones, so their order within a test matters.
 */
namespace Harbour.Game.Tests;

/// <summary>What the game makes of the server's messages about teams.</summary>
public sealed class TeamProtocolTests : IDisposable
{
    private const int Me = 7, Mate = 71;
    private const int Own = 201000200, Second = 201000300;

    private readonly Wire wire = new();

    public TeamProtocolTests()
    {
        CHandleMgr.GetSingle().RegistAllHandle();
        playerData.GetInstance().selfData.playerId = Me;
    }

    private static TeamModle Team => TeamModle.Instance;

    private static TeamBossManager Fight => TeamBossManager.Single();

    public void Dispose() => wire.Dispose();

    [Fact]
    public void Members_come_get_ready_and_leave_and_without_the_player_there_is_no_team()
    {
        // The space between the last two braces is needed: in a raw string with two dollar signs,
        // two closing braces in a row would be read as the end of an interpolation and not
        // compile.
        Send(MessageID.team_init_notify, $$"""{"teamdata":{"teambase":{"captainid":{{Mate}}},"memberlist":[{"playerid":{{Me}},"prepare":0},{"playerid":{{Mate}},"prepare":0}]} }""");
        Assert.True(Team is { IsInTeam: true, IsCaptain: false, Teammember.Count: 2 } && PlayerDataManager.Single().isHaveTeam);
        Send(MessageID.team_boss_prepare_notify, $$"""{"playerid":{{Mate}},"prepare":1}""");
        // Player 99 is not in the team, so this message must leave QuaPlayer at Mate.
        Send(MessageID.team_boss_prepare_notify, """{"playerid":99,"prepare":1}""");
        Assert.Equal((1, Mate), (AscertainUtil.TryGetInt(Team.GetTeamMemberMsg(Mate), "prepare", 0), Team.QuaPlayer));
        // Heroes stand in slots 1 and 3; the gap at 2 yields no entry, which gives [5, 6].
        Send(MessageID.team_prepare_formation_notify, $$"""{"playerid":{{Mate}},"hero":{"1":{"heroId":5},"3":{"heroId":6} } }""");
        Assert.Equal([5, 6], Team.GetHeroTeam(Mate).Select(static hero => AscertainUtil.TryGetInt(hero, "heroId", 0)));
        Send(MessageID.team_member_leave_notify, $$"""{"playerid":{{Mate}}}""");
        // The captain has left, and this message names the player as the new one. IsCaptain
        // follows from captainid being equal to the player's own id.
        Send(MessageID.team_base_data_notify, $$"""{"teambase":{"captainid":{{Me}},"teamset":{} } }""");
        Assert.True(Team is { IsCaptain: true, Teammember.Count: 1 });
        // When the player's own id leaves, the team ends and the member list is emptied.
        Send(MessageID.team_member_leave_notify, $$"""{"playerid":{{Me}}}""");
        Assert.True(Team is { IsInTeam: false, Teammember.Count: 0 });
    }

    [Fact]
    public void The_newest_invitation_waits_until_it_is_followed()
    {
        Send(MessageID.team_invite_notify, """{"teambase":{"teamid":3,"membernum":2},"name":"A"}""");
        // The second invitation pushes out the first, so just team 4 remains as a key.
        Send(MessageID.team_invite_notify, """{"teambase":{"teamid":4,"membernum":3},"name":"B"}""");
        // A refused reply, with ret other than 0, keeps the invitation open and joins nothing; ret
        // 0 below clears it and puts the player in the team.
        Send(MessageID.team_reply_invite_response, """{"ret":5}""");
        Assert.Equal([4], Team.InviteDic.Keys);
        Assert.False(Team.IsInTeam);
        Send(MessageID.team_reply_invite_response, """{"ret":0}""");
        Assert.Empty(Team.InviteDic);
        Assert.True(Team.IsInTeam);
    }

    [Fact]
    public void A_list_replaces_the_one_before_unless_it_was_refused()
    {
        Send(MessageID.team_list_response, """{"ret":0,"teamlist":[{"teambase":{"teamid":1}},{"teambase":{"teamid":2}}]}""");
        // A refusal carries no list and must not be taken for an empty one; the empty list with
        // ret 0 further down does clear the teams.
        Send(MessageID.team_list_response, """{"ret":5}""");
        Assert.Equal([1, 2], Team.AllteamDic.Keys);
        Send(MessageID.team_list_response, """{"ret":0,"teamlist":[]}""");
        Assert.Empty(Team.AllteamDic);
    }

    [Fact]
    public void Everybody_keeps_their_own_heroes_in_the_fight()
    {
        // The player and Mate bring the same hero id at levels 3 and 4, so HerosData needs the
        // player id in its key. Player 8 brings no heroes and takes no row in otherheroattr: Mate,
        // though third in the message, is found in row 0 and row 1 stays empty.
        Send(MessageID.team_enter_dungeon_notify, $$"""
            {"bossid":205000500,"bosslv":40,"bossmaxhp":5000.0,"bosscurhp":5000.0,"data":[
                {"playerid":{{Me}},"name":"A","hero":{"a":{"id":{{Own}},"lv":3,"hp":9} } }, {"playerid":8,"name":"B"},
                {"playerid":{{Mate}},"name":"C","hero":{"1":{"id":{{Own}},"lv":4,"hp":9},"2":{"id":{{Second}},"lv":5,"hp":9} } }]}
            """);
        Assert.Equal((3, 4), (Fight.HerosData[(Me, Own)].lvl, Fight.HerosData[(Mate, Own)].lvl));
        Assert.Equal((Own, null), (Global.teamBossFightTeam[0]?.id, Global.teamBossFightTeam[1]));
        Assert.Equal((Own, Second, null, null), (Fight.otherheroattr[0, 0]?.id, Fight.otherheroattr[0, 1]?.id, Fight.otherheroattr[0, 2], Fight.otherheroattr[1, 0]));
        // The two awards part ways: 114000200 ends up as the number 10 in zuanshicount, and the
        // other is the single entry in award with count 500. Damage is keyed by player and hero as
        // text, again because both fought with the same hero.
        Send(MessageID.team_boss_end_notify, $$"""
            {"win":true,"killaward":[{"id":114000200,"at":10},{"id":114000100,"at":500}],"damage_list":[
                {"playerid":{{Me}},"name":"A","damage":30,"herolist":[{"heroid":{{Own}},"damage":30}]}, {"playerid":{{Mate}},"name":"C","damage":70,"herolist":[{"heroid":{{Own}},"damage":70}]}]}
            """);
        Assert.Equal((30L, 70L, 10, 500), (Fight.allheroDps[($"{Me}", $"{Own}")], Fight.allheroDps[($"{Mate}", $"{Own}")], Fight.zuanshicount, Assert.Single(Fight.award).count));
    }

    private void Send(uint id, string body) => wire.Send(Wire.Frame(id, body));
}
