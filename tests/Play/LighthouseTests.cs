/*
 * Drives the game through script lines, climbing two floors from the panel behind throneBtn, then
 * checks the player's floor, reward mark and gold again after End and ComeBack. Climb plays one
 * floor and finishes on the tap that leads onward, so the next call can start by waiting for the
 * tower panel. The last part replays a recorded win and compares the same state with what it was
 * before.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The lighthouse as a player climbs it: floor after floor from its door, and what was climbed stays climbed.</summary>
public sealed class LighthouseTests : Journey
{
    private static readonly int[] Heroes = [201000900, 201001400, 201002700, 201000100];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static playerData Player => playerData.GetInstance();

    [Fact]
    public void Two_floors_are_climbed_and_stay_climbed()
    {
        BeginGrown(Heroes, null, (Thing.LampOil, 20));
        Play(ToTrials + "tap PvePanel/throneBtn");
        Climb("wait UIEmbattle/ConfirmBtn\npass 0.5"); // the best stand there already
        // Five places are filled, one more than the four ids in Heroes.
        Assert.Equal(5, Global.throneTeam.Count(static hero => hero != null));
        Climb("wait UIEmbattle/ConfirmBtn\npass 0.5");
        Play("wait UIIceTowerPanel 40\npass 2");
        Assert.Equal(2, Player.throneData.layer);
        var (gold, oil) = (Player.GetMyMoneyByType(MoneyType.Gold), GoodsDataOperation.Instance.GetMoneyCount(MoneyType.ThroneBadge));
        // The 20 here is the lamp oil handed to BeginGrown; the whole sum is 35.
        Assert.Equal(20 + 5 - 2 + 12, oil);
        Play("tap getRewardBtn\npass 1");
        Assert.True(Player.GetMyMoneyByType(MoneyType.Gold) > gold);
        // Read again after the reward, as this is the sum that must survive the return and the
        // replay.
        gold = Player.GetMyMoneyByType(MoneyType.Gold);
        End();
        ComeBack();
        UIIceTowerMgr.Instance().Show(false);
        Play("wait UIIceTowerPanel\npass 2");
        Assert.Equal((2, 1, gold), (Player.throneData.layer, Player.throneData.receive, Player.GetMyMoneyByType(MoneyType.Gold)));

        // How it was won can be watched; that counts, and wins nothing.
        var floor = QvDataNodeTable<ThroneNode>.GetSingleton().FindDataByType(1);
        Control.ShowGUI(UIPanelID.UIIceTwoerRecord, EnumOpenUIType.HalfOrChild, false, [floor]);
        Play("""
            wait RecordsMultList/0/replayBtn
            pass 1
            tap RecordsMultList/0/replayBtn
            wait ReplayBattlePanel/Pause 40
            wait AbattoirWinPanel/ReplayBack 120
            pass 1
            """);
        Assert.True(SceneBaseManager.instance!.isWin);
        Play("tap AbattoirWinPanel/ReplayBack\nwait UIIceTowerPanel 40\npass 2");
        Control.ShowGUI(UIPanelID.UIIceTwoerRecord, EnumOpenUIType.HalfOrChild, false, [floor]);
        Play("wait RecordsMultList/0/replayBtn\npass 1");
        // Records without a replay address count as 0, so a maximum of 1 means that the single
        // viewing was counted.
        Assert.Equal((2, gold, 1), (Player.throneData.layer, Player.GetMyMoneyByType(MoneyType.Gold), Player.throneData.recordList.Max(static record => record.record_replayUrl.Length > 0 ? record.play_count : 0)));
    }

    /// <summary>
    /// The chooseTeam lines run between battleBtn and ConfirmBtn, so they must end with ConfirmBtn
    /// ready for a tap.
    /// </summary>
    private void Climb(string chooseTeam)
    {
        Play($"""
            wait UIIceTowerPanel 40
            pass 2
            tap battleBtn
            {chooseTeam}
            tap UIEmbattle/ConfirmBtn
            wait UIThroneResult/Win 120
            pass 1
            tap UIThroneResult/Win/DareBtn
            """);
    }
}
