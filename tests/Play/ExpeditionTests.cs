/*
 * Drives an expedition through the game's own panels with scripted taps, then checks the client's
 * globals and hero data. GoOut opens the chart, SailTo repeats Pass until enough gates are behind
 * the player, and Pass either empties a chest or runs LookAtGate, ChooseTeam and an automatic
 * fight. Global.expeditionChallengeEnemy is the zero-based index of the next gate and steers every
 * loop, so progress depends on the game moving it on after a victory. One test demands sixteen
 * gates passed across a restart; the other lets weaker heroes sail until they lose and measures
 * their fights.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;
using Xunit.Abstractions;

namespace Harbour.Play.Tests;

/// <summary>An expedition as a player sails it: from the town's outings through sixteen gates and home again, with a night's rest of the game in between.</summary>
public sealed class ExpeditionTests(ITestOutputHelper output) : Journey
{
    /// <summary>
    /// Half counts gates passed, while GatesOfPage turns a gate's index into its place on the page;
    /// they happen to be equal but can't stand in for each other. Gate index 11, for example, lies
    /// at place 11 % 8 = 3.
    /// </summary>
    private const int Gates = 16, Half = 8, GatesOfPage = 8;
    private const int Chart = 40102;

    private static readonly int[] Heroes =
        [201000900, 201001400, 201002700, 201000100, 201001300, 201002200, 201002600, 201003600, 201000400, 201000600, 201003000, 201004000];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static playerData Player => playerData.GetInstance();

    [Fact]
    public void A_whole_expedition_is_sailed_over_a_restart_with_the_health_that_was_left()
    {
        BeginGrown(Heroes);
        GoOut("tap UIExpeditionSelectLvl/Panel_Button/0");
        SailTo(Half);
        LookAtGate();
        // Read before the session ends, as the yardstick for what the next one shows.
        var (health, opponent) = (HealthOf(), Global.expeditionEnmey[Half]!.enemyName);
        // Without one hero left with health, the comparison after the restart could pass on
        // nothing but zeros or -1.
        Assert.Contains(health, static left => left > 0);
        End();

        ComeBack();
        // A chart under way is entered through MapState, not through the plain button used for the
        // first start.
        GoOut("tap Panel_Button/0/MapState");
        LookAtGate();
        Assert.Equal((Half, opponent), (Global.expeditionChallengeEnemy, Global.expeditionEnmey[Half]!.enemyName));
        Assert.Equal(health, HealthOf());
        // The gate's panel has to be closed first, because Pass opens it again by tapping the gate
        // itself.
        Play("tap UIExpeditionEnemyInfo/CancelBtn\npass 0.5");
        SailTo(Gates);

        // The last chest was the end: the charts are there again, and today's expedition is over.
        Play("wait UIExpeditionSelectLvl 10\npass 2");
        Assert.Equal((0, 0), (UIExpeditionMgr.fightingDungeonID, UIExpeditionMgr.rtime));
        Assert.All(Player.herodataList, static hero => Assert.Equal(-1, hero.currentExpeditionHp));
        // Adds up the currency of all the chart's gates. The exact match needs each gate paid once
        // and a purse that held none of it before.
        var shells = QvDataNodeTable<ExpeditionNode>.GetSingleton().DataNodeList!.Values.Where(static gate => gate.transcript_id == Chart).Sum(static gate => gate.currency);
        Assert.Equal(shells, GoodsDataOperation.Instance.GetMoneyCount(MoneyType.PVEcion));
    }

    /// <summary>Heroes as they usually are when the first chart opens come to the second page, and their fights can be followed.</summary>
    [Fact]
    public void Usual_heroes_see_fights_of_some_length()
    {
        BeginGrown(Heroes);
        // Overwrites what BeginGrown gave on the server's side; the session is then closed and
        // reopened before the sailing starts.
        Server.Do(Player.selfData.playerId, static turn =>
        {
            foreach (var hero in Heroes)
                (turn.Of<Roster>().Heroes[hero].Level, turn.Of<Roster>().Heroes[hero].Star, turn.Of<Roster>().Heroes[hero].Grade) = (24, 2, 6);
        });
        End();
        ComeBack();
        GoOut("tap UIExpeditionSelectLvl/Panel_Button/0");
        var seconds = new List<int>();
        // The var pattern matches whatever Pass returns and only names its two values. The gate
        // count is tested first, so no Pass is tried beyond the last gate.
        while (Global.expeditionChallengeEnemy < Gates && Pass() is var (isWon, lasted))
        {
            // A chest reports 0 seconds and would pull the median down.
            if (lasted > 0)
                seconds.Add(lasted);
            if (!isWon)
                break;
        }

        // The middle fight by length: of nine fights the one at index 4, of ten the one at index
        // 5.
        Assert.InRange(seconds.Order().ElementAt(seconds.Count / 2), 18, 32);
        // Both ends are included, so 8 to 15 gates must be passed: the second page is reached, but
        // the voyage has to end in a defeat.
        Assert.InRange(Global.expeditionChallengeEnemy, Half, Gates - 1);
    }

    /// <summary>
    /// Ordered by id, so that two readings compare hero by hero even if the list's own order
    /// changed.
    /// </summary>
    private static int[] HealthOf() => [.. Player.herodataList.OrderBy(static hero => hero.id).Select(static hero => hero.currentExpeditionHp)];

    private void GoOut(string chooseChart) => Play(ToTrials + $"""
        tap PvpPanel/expeditionBtn
        wait UIExpeditionSelectLvl
        pass 0.5
        {chooseChart}
        wait UIExpeditionPassType/ChallengeBtn
        pass 0.5
        tap UIExpeditionPassType/ChallengeBtn
        wait UIExpeditionCall/PanelItems
        pass 0.5
        """);

    private void LookAtGate()
    {
        ChooseWind();
        // The first gate of the second page has index 8 and so place 0, tapped as PanelItems/0/0.
        var place = Global.expeditionChallengeEnemy % GatesOfPage;
        Play($"tap PanelItems/{place}/{place}\nwait UIExpeditionEnemyInfo/PrepareBtn\npass 0.5");
    }

    private void ChooseWind()
    {
        if (World.Find("UIBlessingPanel(Clone)") != null)
            Play("tap UIBlessingPanel/SureBtn\ngone UIBlessingPanel\npass 0.3");
    }

    /// <summary>Those in the best health go.</summary>
    private static void ChooseTeam()
    {
        // The sort is stable: while all are equally healthy, the first six of Heroes go.
        var team = Heroes.OrderByDescending(static hero => UIEpeditionHeroIcon.HealthOf(Player.GetHeroDataByID(hero)!)).Take(6).ToArray();
        // Seven entries: five heroes, the value 1 at index 5, and the sixth hero last.
        Global.expeditionFightHero = [.. team[..5], 1, team[5]];
    }

    /// <summary>Passes gates until so many lie behind the player.</summary>
    private void SailTo(int passed)
    {
        // Does nothing if that many are already passed. A single defeat fails the test, which also
        // keeps the loop from trying a lost gate again.
        while (Global.expeditionChallengeEnemy < passed)
            Assert.True(Pass().IsWon);
    }

    /// <summary>Opens the chest at the next gate, or fights there on auto.</summary>
    private (bool IsWon, int Seconds) Pass()
    {
        // Kept from before the fight, so that the line written afterwards names this gate even if
        // the global has moved on.
        var gate = Global.expeditionChallengeEnemy;
        if (Global.expeditionEnmey[gate]!.type == ExpeditionEnmey.Chest)
        {
            Play($"tap PanelItems/{gate % GatesOfPage}\nwait UITaskRewardPanel/Close\npass 1\ntap UITaskRewardPanel/Close\npass 0.5");
            return (true, 0);
        }

        LookAtGate();
        ChooseTeam();
        Play("""
            tap UIExpeditionEnemyInfo/PrepareBtn
            wait UIEmbattle/ConfirmBtn
            pass 0.5
            tap UIEmbattle/ConfirmBtn
            gone UIExpeditionCall 20
            wait BattleHud 40
            pass 4
            """);
        // Auto mode may still be on from an earlier fight, so the button is pressed only while it
        // is off.
        if (!GameLibrary.autoMode)
            Play("tap PanelBtns/Btn/Row/AutoBtn");
        Play("wait ExpeditionWinPanel 320\npass 1");
        var scene = SceneExpedition.instance!;
        // Counted back from 300: with 275 left on the clock, the fight took 25 seconds.
        var seconds = 300 - scene.SecondsLeft;
        output.WriteLine($"gate {gate + 1}, {Global.ExpeEnemy!.enemyPower}: {(scene.isWin ? "won" : "lost")} in {seconds} s, health {string.Join(", ", scene.mCurHero.Select(static hero => $"{(hero.isDie ? 0 : hero.hpPercent):P0}"))}");
        // After a defeat the result panel stays open; both callers stop there, so nothing has to
        // close it.
        if (scene.isWin)
            Play("tap ExpeditionWinPanel/Win/Confirm\nwait UIExpeditionCall/PanelItems\npass 0.5");
        return (scene.isWin, seconds);
    }
}
