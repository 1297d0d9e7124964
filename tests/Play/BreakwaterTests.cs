/*
 * Plays one run of the endless trial in two sittings. Three grown heroes hold the waves up to
 * Half, quit, and the session ends; after the return the wave and the health must be as they were
 * left, and the run goes on to the last wave. SetOff and HoldUntil serve both sittings, and
 * HoldUntil returns with the panel between two waves still open, which is where a run can be quit
 * or ended.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;
using Xunit.Abstractions;

namespace Harbour.Play.Tests;

/// <summary>The breakwater as a player holds it: wave after wave, with a night's rest of the game in between.</summary>
public sealed class BreakwaterTests(ITestOutputHelper output) : Journey
{
    private const int Waves = 20, Half = 9;

    private static readonly int[] Heroes = [201000900, 201001400, 201002700];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static playerData Player => playerData.GetInstance();

    [Fact]
    public void Twenty_waves_are_held_over_a_restart_and_what_they_brought_stays()
    {
        BeginGrown(Heroes, new Growth(Grade: 8));
        Open();
        Heroes.CopyTo(Global.endlessTrialFightHero, 0);
        // Read before the first wave, because the sum at the end covers the rewards of both
        // sittings.
        var gold = Player.GetMyMoneyByType(MoneyType.Gold);
        SetOff();
        var held = HoldUntil(Half);
        Play("tap Widget2/Container1/QuitButton\nwait UIEndlessTrial 40\npass 1");
        // Has to be read before End, to be compared with what the next login brings.
        var left = HealthOf();
        End();

        ComeBack();
        Open();
        // The try is still there after quitting: lastTimes is 1 here and 0 once the run has been
        // ended.
        Assert.Equal((held, false, 1), (UIEndlessTrialMgr.Instance.currentWave, UIEndlessTrialMgr.Instance.isNewHero, UIEndlessTrialMgr.Instance.lastTimes));
        Assert.Equal(left, HealthOf());
        SetOff();
        held = HoldUntil(Waves);
        SceneEndlessTrial.instance!.EndRun();
        Play("wait CBRewardPanel/Back\npass 1\ntap CBRewardPanel/Back\nwait UIEndlessTrial 40\npass 1");
        Assert.Equal((held, 0), (UIEndlessTrialMgr.highWave, UIEndlessTrialMgr.Instance.lastTimes));
        var rows = QvDataNodeTable<EndlessTrialRewardNode>.GetSingleton().DataNodeList!.Values;
        // Adds up the gold of the reward rows from the first wave to the one held, so waves from
        // before the restart must be paid too, and none twice.
        Assert.Equal(gold + rows.Where(row => row.waveId <= held).Sum(static row => row.rewardDataList!.Find(static thing => thing.id == Thing.Gold)!.count), Player.GetMyMoneyByType(MoneyType.Gold));
    }

    /// <summary>
    /// An empty place in the team counts as 0, and fractions of health are cut off before
    /// comparing.
    /// </summary>
    private static int[] HealthOf() => [.. Global.endlessTrialFightTeam.Select(static hero => (int)(hero?.currentHp ?? 0))];

    private void Open()
    {
        UIEndlessTrialMgr.Instance.RequestData();
        Play("wait UIEndlessTrial\npass 1");
    }

    private void SetOff()
    {
        Play("tap Info/ChallengeBtn\nwait BattleHud 60\npass 1");
        if (!GameLibrary.autoMode) // it stays as the player left it
            Play("tap PanelBtns/Btn/Row/AutoBtn");
    }

    /// <summary>Goes on until that wave is held, or a later one. Returns its number.</summary>
    private int HoldUntil(int wave)
    {
        while (true)
        {
            // Waits up to 300 seconds for the panel that follows a wave. With 9 as the goal, wave
            // 8 leads to a tap on the challenge button and wave 9 returns.
            Play("wait Widget2/Container1 300\npass 0.5");
            var scene = SceneEndlessTrial.instance!;
            output.WriteLine($"wave {scene.currentWaveId}: {scene.currntTime} s, health {string.Join(", ", scene.mCurHero.Select(static hero => $"{hero.hpPercent:P0}"))}");
            if (scene.currentWaveId >= wave)
                return scene.currentWaveId;
            Play("tap Widget2/Container1/ChallengeButton\npass 1");
        }
    }
}
