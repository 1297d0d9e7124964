/*
 * Plays one team visit from the city and back through the interface, with a grown player and team
 * members who join without the test inviting them. The scripts press the buttons, while the
 * assertions between them read the client's team, scene and money. The steps depend on each other:
 * the team must be full enough and ready before the start is pressed, and the result must be
 * confirmed before the reward and the clean-up can be checked.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The team's guest as a player meets it: neighbours come along, it is put to bed, and everybody goes home.</summary>
public sealed class TeamVisitTests : Journey
{
    private static readonly int[] Heroes = [201000900, 201001400, 201002700];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    protected override DateTime? Day => new(2026, 1, 11, 18, 0, 0, DateTimeKind.Utc); // many are about in the evening

    private static playerData Player => playerData.GetInstance();

    [Fact]
    public void A_team_puts_its_guest_to_bed()
    {
        BeginGrown(Heroes, new Growth(14000, 44, 3, 10));
        Play(ToTheTeamsGuest);
        // Read before the visit, so that the check at the end measures the gain of 10 and not the
        // total.
        var diamonds = Player.GetMyMoneyByType(MoneyType.Diamond);
        Play("""
            tap UIActivityTeam/BattleBtn
            wait UITeamRoomPanel 5
            pass 1
            tap UITeamRoomPanel/TeamRoomCreatTeamBtn
            wait UITeamPanel 5
            """);
        // Looks again after every "pass 5", at most 30 times. If the others never come, the range
        // check below fails on fewer than three members.
        for (var i = 0; i < 30 && !(TeamModle.Instance.Teammember.Count > 2 && IsEverybodyReady()); i++)
            Play("pass 5");
        var team = TeamModle.Instance.Teammember.Count;
        Assert.InRange(team, 3, TeamModle.Most);
        Play("""
            tap UITeamPanel/TeamPanelStartBtn
            wait BattleHud 40
            pass 1
            tap PanelBtns/Btn/Row/AutoBtn
            """);
        // Others leaves out the player: a team of three must show two of them in the scene.
        Assert.Equal(team - 1, SceneTeamBoss.instance!.Others.Count());
        Play("wait SocietyBossResultPanel/SureBtn 200\npass 1");
        Console.WriteLine($"{SceneTeamBoss.instance!.GetAllDamage()} of {TeamBossManager.Single().TeamBossdata.bossmaxhp} by one of {team}, {SceneTeamBoss.instance.SecondsLeft} s left");
        Play("tap SocietyBossResultPanel/SureBtn\nwait Thea 40\npass 2");
        Assert.Equal(diamonds + 10, Player.GetMyMoneyByType(MoneyType.Diamond));
        Assert.False(TeamModle.Instance.IsInTeam);
        Assert.Equal(0, GameLibrary.dungeonId); // else the next match on a court would look for this level's people
        Play("tap PvpPanel/teamBossBtn\nwait UIActivityTeam 5\npass 1");
        Assert.Equal("0/1", World.Find("UIActivityTeam(Clone)")!.Find("CountNum")!.GetComponent<Label>()!.Text);
    }

    /// <summary>
    /// The player's own entry counts as ready whatever its flag says. All is also true for an empty
    /// team, which is why the caller checks the number of members first.
    /// </summary>
    private static bool IsEverybodyReady() => TeamModle.Instance.Teammember.Values.All(static member =>
        AscertainUtil.TryGetInt(member, "playerid", 0) == Player.selfData.playerId || AscertainUtil.TryGetInt(member, "prepare", 0) == 1);
}
