/*
 * Befriends another player on the server, then drives the friends panel through a sparring fight
 * and a replay of it. Ended reads the result from the running fight scene, so it is called while
 * the result panel is still open. The result of the fight decides which button leads back, and is
 * compared with what the replay shows.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Play.Tests;

/// <summary>A friendly fight as a player takes it: from the friends panel onto the stage, and back to the friend, where it can be watched again.</summary>
public sealed class SparringTests : Journey
{
    private const int Level = 20;
    private const long Friend = 902;

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    [Fact]
    public void Friends_fight_without_anything_at_stake_and_remember_it()
    {
        BeginAfter(static turn =>
        {
            turn.Of<Belongings>().Level = Level;
            foreach (var hero in turn.Of<Roster>().Heroes.Values)
                (hero.Level, hero.Star, hero.Grade) = (Level, 5, 9);
            Friends.Befriend(turn, Friend);
        });
        Play("""
            tap Ways/FriendBtn
            wait UIFriendPanel
            pass 0.5
            tap UIFriendPanel/BoxGroup/Fights
            pass 1
            tap UIFriendPanel/FightView/PkBtn
            wait UIEmbattle/HeroListScrollView/Grid/0
            pass 1
            pass 0.5
            tap UIEmbattle/ConfirmBtn
            wait BattleHud 40
            wait AbattoirWinPanel 120
            pass 1
            """);
        var (isWon, damage) = Ended();
        Assert.Equal((1, 1), (Global.FriendMgrModel.friendList[Friend].fightCount, Global.FriendMgrModel.friendList[Friend].friendCloseValue));
        // The empty first line of the script ends the tap line before it; without it the tap and
        // the wait would run together.
        Play((isWon ? "tap AbattoirWinPanel/WinPanel/ConfirmBtn" : "tap AbattoirWinPanel/LossPanel/MaskBtn") + """

            wait UIFriendPanel 40
            pass 2
            see UIFriendPanel/FightView/PkCount 1
            wait UIFriendPanel/FightView/Friend/Log/Grid/Pattern/Replay
            tap UIFriendPanel/FightView/Friend/Log/Grid/Pattern/Replay
            wait ReplayBattlePanel/Pause 40
            wait AbattoirWinPanel/ReplayBack 120
            pass 1
            """);
        // The replay has to give the same whole-number damage for each hero, in the same order,
        // not just the same winner.
        Assert.Equal((isWon, damage), Ended());
        // Watching doesn't count as another fight, so the count is still 1.
        Play("tap AbattoirWinPanel/ReplayBack\nwait UIFriendPanel 40\npass 2\nsee UIFriendPanel/FightView/PkCount 1");
    }

    /// <summary>
    /// Damage is cut to whole numbers and joined in list order, such as "120 85". Outside a team
    /// fight the text is null, which equals no real result.
    /// </summary>
    private static (bool IsWon, string Damage) Ended() => SceneBaseManager.instance is TeamFightScene battle
        ? (battle.isWin, string.Join(' ', battle.damageHeroList.Select(static hero => (int)hero.damage))) : default;
}
