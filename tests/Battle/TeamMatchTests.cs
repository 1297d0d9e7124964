/*
 * Plays twenty matches with seeds 0 to 19 and judges them together by the share of wins and the
 * median length. Play starts a host for each seed, Begin sets up both teams and enters the scene,
 * and auto mode then fights until the match is over. Raise gives all heroes the same level and
 * equipment arguments, so the line-up and the seed make the difference.
 */
using Harbour.Engine;
using Harbour.Game;
using Xunit.Abstractions;

namespace Harbour.Battle.Tests;

/// <summary>Matches of three a side on the Sand Courts, all six heroes fighting by themselves.</summary>
public sealed class TeamMatchTests(ITestOutputHelper output)
{
    private const int Matches = 20, Level = 30;
    private static readonly int[] Heroes = [10, 7, 30, 12, 16, 35, 4, 6, 13, 26];

    [Fact]
    public void Twenty_matches_end_in_time_for_either_side()
    {
        // ToArray plays all matches here, once. Left lazy, each later query would play them again.
        var matches = Enumerable.Range(0, Matches).Select(Play).ToArray();
        foreach (var (seed, (isWon, seconds, story)) in matches.Index())
            output.WriteLine($"{seed}: {(isWon ? "won" : "lost")} after {seconds} s, {story}");
        // Of twenty sorted lengths, index 10 is the eleventh, the upper of the two in the middle.
        output.WriteLine($"{matches.Count(static match => match.IsWon)} of {Matches} won, median {matches.Select(static match => match.Seconds).Order().ElementAt(Matches / 2)} s");
        Assert.InRange(matches.Count(static match => match.IsWon), 5, 15);
        Assert.InRange(matches.Select(static match => match.Seconds).Order().ElementAt(Matches / 2), 120, 270);
    }

    private static (bool IsWon, int Seconds, string Story) Play(int seed)
    {
        using var host = TestGame.Start(new HostOptions { Seed = seed }, new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());
        var match = Begin(host, seed);
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        // A match that is not over after 310 seconds fails here, before it can reach the
        // statistics.
        Assert.True(host.RunUntil(() => match.IsOver, 310));
        // The sum on the id leaves the hero's short number: 201001000 % 10000 is 1000, and 1000 /
        // 100 is 10.
        return (match.IsWon, match.battleTime, $"{match.ScoreBlue} : {match.ScoreRed}, towers {Left(match, 1)} : {Left(match, 0)}; " + string.Join(" ", match.herosDataBlue.Concat(match.herosDataRed).Select(static hero => $"{hero.id % 10000 / 100}:{hero.mobaKillCount}/{hero.mobaDeathCount}/{hero.mobaMorale}")));
    }

    /// <summary>
    /// Destroyed towers may be null or still present with isDie set, and neither counts. Side 1 is
    /// printed with blue, side 0 with red.
    /// </summary>
    private static int Left(SceneMoba3 match, uint side) =>
        match.TowerList.Count(tower => tower != null && tower.GetComponent<CharacterState>() is { isDie: false } unit && unit.groupIndex == side);

    private static SceneMoba3 Begin(Host host, int seed)
    {
        TestGame.AddFlow();
        Client.StageTrial.LoadTables(host);
        host.Run(1);
        // Sorting by a key made from the seed gives a repeatable order in which no hero appears
        // twice. Seed 0 gives the keys 0, 7, 4, 1, 8, 5, 2, 9, 6, 3, so 10, 12 and 4 meet 26, 30
        // and 35. From seed 10 on keys can be equal, and the stable sort then keeps the order of
        // Heroes.
        var order = Heroes.Select((hero, at) => (hero, Key: (at * 7 + seed * 3 + seed / 10 * at) % 10)).OrderBy(static pair => pair.Key).Select(static pair => pair.hero).ToArray();
        foreach (var (place, team) in new[] { Global.moba3v3MyTeam1, Global.moba3v3MyTeam2, Global.moba3v3MyTeam3, Global.moba3v3EnemyTeam1, Global.moba3v3EnemyTeam2, Global.moba3v3EnemyTeam3 }.Index())
            team[0] = Raise(order[place]);
        playerData.GetInstance().herodataList.Add(Global.moba3v3MyTeam1[0]!);
        (Global.isFB, Global.mCurSceneType) = (false, SceneType.MB3);
        SceneManage.Instance.ChangeScene(EnumSceneID.PVP_Moba3v3_2, 0, false, null, null);
        // The scene counts as ready only when three red heroes are in it.
        Assert.True(host.RunUntil(static () => SceneBaseManager.instance.Alive() is SceneMoba3 { herosRed.Count: 3 }, 30));
        return (SceneMoba3)SceneBaseManager.instance!;
    }

    private static HeroData Raise(int number)
    {
        var hero = new HeroData(201000000 + 100 * number, Level, 8, 2, true);
        hero.AddFakeEquips(Level, 8);
        hero.RefreshAttr();
        // Set after RefreshAttr, so that this value is the one that stays.
        hero.fc = 9000;
        return hero;
    }
}
