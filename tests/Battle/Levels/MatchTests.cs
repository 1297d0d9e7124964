using Harbour.Engine;
using Harbour.Game;
using Xunit.Abstractions;

namespace Harbour.Battle.Tests;

/// <summary>Matches of one a side on the Sand Courts, both heroes fighting by themselves.</summary>
public sealed class MatchTests(ITestOutputHelper output)
{
    private const int Matches = 20, Level = 30;
    private static readonly int[] Heroes = [10, 7, 30, 12, 16, 35, 4, 6, 13, 26];

    [Fact]
    public void Twenty_matches_end_in_time_for_either_side()
    {
        var matches = Enumerable.Range(0, Matches).Select(seed => Play(seed, Heroes[seed % 10], Heroes[(seed * 3 + 1 + seed / 10) % 10])).ToArray();
        foreach (var (seed, (isWon, seconds)) in matches.Index())
            output.WriteLine($"{seed}: {(isWon ? "won" : "lost")} after {seconds} s");
        output.WriteLine($"{matches.Count(static match => match.IsWon)} of {Matches} won, median {matches.Select(static match => match.Seconds).Order().ElementAt(Matches / 2)} s");
        Assert.InRange(matches.Count(static match => match.IsWon), 4, 16);
        Assert.InRange(matches.Select(static match => match.Seconds).Order().ElementAt(Matches / 2), 90, 240);
    }

    private static (bool IsWon, int Seconds) Play(int seed, int own, int other)
    {
        using var host = TestGame.Start(new HostOptions { Seed = seed }, new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());
        TestGame.AddFlow();
        Client.StageTrial.LoadTables(host);
        host.Run(1);
        (Global.mobaMyTeam[0], Global.mobaEnemyTeam[0]) = (Raise(own), Raise(other));
        playerData.GetInstance().herodataList.Add(Global.mobaMyTeam[0]!);
        (Global.isFB, Global.mCurSceneType) = (false, SceneType.MB1);
        SceneManage.Instance.ChangeScene(EnumSceneID.PVP_Moba, 0, false, null, null);
        Assert.True(host.RunUntil(static () => SceneBaseManager.instance.Alive() is SceneMoba1 { herosRed.Count: > 0 }, 30));
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        var match = (SceneMoba1)SceneBaseManager.instance!;
        Assert.True(host.RunUntil(() => match.IsOver, 310));
        return (match.IsWon, match.battleTime);
    }

    private static HeroData Raise(int number)
    {
        var hero = new HeroData(201000000 + 100 * number, Level, 8, 2, true);
        hero.AddFakeEquips(Level, 8);
        hero.RefreshAttr();
        hero.fc = 9000;
        return hero;
    }
}
