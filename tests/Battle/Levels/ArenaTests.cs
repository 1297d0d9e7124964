/*
 * Lets whole teams fight without a player and checks how long that takes, how evenly it ends and
 * what calling out a foe does. Enter raises both teams, writes them to the game's static state,
 * changes the scene and returns once the fight is set up. Fight builds on it, waits for the end
 * and returns the result with its duration. The seed given to the host also picks the line-ups, so
 * each fight has its own number to find it by.
 */
using Harbour.Engine;
using Harbour.Game;
using Xunit.Abstractions;

namespace Harbour.Battle.Tests;

/// <summary>Two teams that fight by themselves: on the Gladiators' Stage in formation, in the lighthouse in two rows.</summary>
public sealed class ArenaTests(ITestOutputHelper output)
{
    private const int Fights = 20, Level = 30;
    /// <summary>
    /// Both sides are given this same formation.
    /// </summary>
    private const int SeaWall = 2;

    /// <summary>Line-ups of neighbours.</summary>
    private static readonly int[][] Teams =
    [
        [13, 22, 15, 26, 36, 16], [4, 6, 30, 40, 8, 33], [10, 7, 30, 12, 16, 35], [9, 14, 27, 1, 10, 30], [3, 21, 5, 11, 25, 39], [2, 18, 23, 32, 20, 24],
    ];

    [Theory]
    [InlineData(EnumSceneID.Juedouchang, SceneType.PVP3)]
    [InlineData(EnumSceneID.Pata, SceneType.Throne)]
    public void Twenty_fights_last_half_a_minute_and_are_open(EnumSceneID court, SceneType kind)
    {
        // Own teams go round by seed, and the gap to the other side grows by one every two fights:
        // seed 0 sends team 0 against 1, seed 2 sends 2 against 4. At seeds 10 and 11 the gap is
        // 6, so a team meets its own like. ToArray fights each battle once; a lazy sequence would
        // fight them again at every count below.
        var fights = Enumerable.Range(0, Fights).Select(seed => Fight(court, kind, seed, Teams[seed % Teams.Length], Teams[(seed / 2 + 1 + seed) % Teams.Length])).ToArray();
        foreach (var (seed, (isWon, seconds)) in fights.Index())
            output.WriteLine($"{court} {seed}: {(isWon ? "won" : "lost")} after {seconds:0.0} s");
        output.WriteLine($"{fights.Count(static fight => fight.IsWon)} of {Fights} won, median {fights.Select(static fight => fight.Seconds).Order().ElementAt(Fights / 2):0.0} s");
        // Of 20 sorted times this takes the eleventh, the upper of the two in the middle.
        Assert.InRange(fights.Select(static fight => fight.Seconds).Order().ElementAt(Fights / 2), 25, 50);
        Assert.InRange(fights.Count(static fight => fight.IsWon), 4, 16);
        Assert.All(fights, static fight => Assert.InRange(fight.Seconds, 3, 120));
    }

    [Fact]
    public void Who_is_called_out_while_winding_up_forgets_their_greatest_skill()
    {
        const int greatest = 4;
        using var host = Enter(EnumSceneID.Pata, SceneType.Throne, 1, Teams[0], Teams[1]);
        var battle = (TeamFightScene)SceneBaseManager.instance!;
        Assert.True(host.RunUntil(() => battle.WindsUp is not null, 15));
        var foe = battle.WindsUp!;
        // These waits are read again after the strike without being fetched anew, so the test
        // relies on GetSkillCd handing out the handler's own collection.
        var waits = foe.GetComponent<AISkillHandler>()!.GetSkillCd();
        Assert.InRange(waits[greatest], 0, 3);

        battle.StrikeAt(foe);
        Assert.Equal(1, battle.Stopped);
        Assert.InRange(waits[greatest], 15, 100);
        Assert.True(foe.DamagePercent > 1);

        // The team doesn't listen at once: the next is called out later.
        host.Run(1);
        Assert.Null(battle.WindsUp);
        Assert.True(host.RunUntil(() => battle.WindsUp is not null, 15));
        Assert.NotEqual(foe, battle.WindsUp);
    }

    private static (bool IsWon, float Seconds) Fight(EnumSceneID court, SceneType kind, int seed, int[] own, int[] theirs)
    {
        using var host = Enter(court, kind, seed, own, theirs);
        var battle = SceneBaseManager.instance!;
        host.Run(3);
        // The 3 s before this don't count towards the duration. The limit of 320 s lies well above
        // the 120 s allowed, so an overlong fight is still listed with its time.
        var start = Time.Seconds;
        Assert.True(host.RunUntil(() => battle.isDungeonsEnd, 320));
        return (battle.isWin, Time.Seconds - start);
    }

    /// <summary>
    /// The static fields have to be filled before ChangeScene, as the scene is given no teams of
    /// its own. The caller owns the host and disposes it before the next one starts.
    /// </summary>
    private static Host Enter(EnumSceneID court, SceneType kind, int seed, int[] own, int[] theirs)
    {
        var host = TestGame.Start(new HostOptions { Seed = seed }, EngineRoom.ForUnits);
        TestGame.AddFlow();
        Client.StageTrial.LoadTables(host);
        host.Run(1);
        var player = playerData.GetInstance();
        HeroData[] mine = [.. own.Select(Raise)], others = [.. theirs.Select(Raise)];
        player.herodataList.AddRange(mine);
        Global.ArenaChallengeTeamInfo.Reset(SeaWall, [.. mine.Select(static hero => hero.id)]);
        Global.EnemyArenahero = new ArenaHero { nm = "Marigold", lvl = Level, herolist = others, formation_type = SeaWall };
        // Line-ups hold six heroes: the lists above get all of them, these two arrays the first
        // five.
        for (var i = 0; i < 5; i++)
            (Global.throneFightHero[i], Global.ArenaEnemy[i]) = ((int)mine[i].id, others[i]);
        (Global.mCurSceneType, Global.abattoirBattleType) = (kind, AbattoirBattleType.Abattoir);
        SceneManage.Instance.ChangeScene(court, 0, false, null, null);
        Assert.True(host.RunUntil(() => SceneBaseManager.instance.Alive() is TeamFightScene { damageHeroList.Count: > 0 }, 30));
        return host;
    }

    private static HeroData Raise(int number)
    {
        // Number 13 becomes 201001300. The attributes are refreshed last, after the equipment is
        // on.
        var hero = new HeroData(201000000 + 100 * number, Level, 8, 2, true);
        hero.AddFakeEquips(Level, 8);
        hero.RefreshAttr();
        return hero;
    }
}
