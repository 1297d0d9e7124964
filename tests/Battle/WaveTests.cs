/*
 * Sends one team of three into the endless trial at three levels and checks that the wave it
 * reaches lies in the range for that level. The heroes are raised, added to the player's data and
 * chosen by id before the scene changes. After that auto mode plays, and the test only watches the
 * wave number.
 */
using Harbour.Engine;
using Harbour.Game;
using Xunit.Abstractions;

namespace Harbour.Battle.Tests;

/// <summary>How far a team comes on the breakwater, and how high in the lighthouse, that has looked after itself.</summary>
public sealed class WaveTests(ITestOutputHelper output)
{
    /// <summary>Somebody who stands in front, one who strikes, one who shoots.</summary>
    private static readonly int[] Team = [13, 22, 15];

    [Theory]
    [InlineData(30, 6, 25)]
    [InlineData(45, 25, 60)]
    [InlineData(60, 50, 100)]
    public void A_team_holds_waves_of_about_its_own_level(int level, int least, int most)
    {
        using var host = TestGame.Start(new HostOptions { Seed = 3 }, new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());
        TestGame.AddFlow();
        Client.StageTrial.LoadTables(host);
        host.Run(1);
        HeroData[] heroes = [.. Team.Select(number => Raise(number, level))];
        playerData.GetInstance().herodataList.AddRange(heroes);
        // The choice holds only ids, so the heroes must also be in herodataList, where they were
        // added just before.
        for (var i = 0; i < heroes.Length; i++)
            Global.endlessTrialFightHero[i] = (int)heroes[i].id;
        (Global.mCurSceneType, UIEndlessTrialMgr.nextWave, UIEndlessTrialMgr.highWave, GameLibrary.autoMode) = (SceneType.EndlessTrial, 1, 0, true);
        SceneManage.Instance.ChangeScene(EnumSceneID.Wujinshilian, 0, false, null, null);
        // Waits until the scene has heroes, as they are read in every wave report.
        Assert.True(host.RunUntil(static () => SceneEndlessTrial.instance.Alive() is { mCurHero.Count: > 0 }, 30));
        var scene = SceneEndlessTrial.instance!;
        var wave = 0;
        // The condition also writes the report: a line for each new wave, with the assignment
        // inside the text. Whether the scene ends or 4000 seconds pass, the wave reached by then
        // is judged.
        host.RunUntil(() =>
        {
            if (scene.currentWaveId != wave)
            {
                output.WriteLine($"wave {wave = scene.currentWaveId} after {Time.Seconds:0} s, health {string.Join(", ", scene.mCurHero.Select(static hero => $"{hero.hpPercent:P0}"))}");
            }

            return scene.isEnd;
        }, 4000);
        Assert.InRange(scene.currentWaveId, least, most);
    }

    private static HeroData Raise(int number, int level)
    {
        // Whole-number division raises equipment in steps: level 30 gives grade 8 and a fourth
        // value of 3, level 60 gives 16 and 5. That fourth value is capped at 6.
        var grade = level / 4 + 1;
        var hero = new HeroData(201000000 + 100 * number, level, grade, Math.Min(6, 1 + level / 15), true);
        hero.AddFakeEquips(level, grade);
        hero.RefreshAttr();
        return hero;
    }
}
