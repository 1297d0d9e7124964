/*
 * Plays the arena and the sand courts through scripted taps, and compares ranks, coins, attempts
 * and logs before and after. BeginGrown prepares the player on the server, ToTheStage or
 * ToTheCourts walks there from the town, and Challenge starts an arena fight. Tests that call End
 * and ComeBack check that results outlast a restart. Results are read while the fight's scene is
 * still the current one, because leaving it replaces SceneBaseManager.instance.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Play.Tests;

/// <summary>The Gladiators' Stage as a player takes it: from the town's button into fights, up the board, and home again.</summary>
public sealed class StageFightTests : Journey
{
    private const int Level = 20;
    private static readonly int[] Team = [201001000, 201000400, 201000600, 201003000, 201004000, 201000800];

    /// <summary>Challenges the nearest neighbour, with the team that stands there already.</summary>
    private const string Challenge = """
        pass 0.5
        tap UIAbattiorList/OtherPlayer/PlayerHero3/Btn
        wait NewUIEmbattle
        pass 1
        tap NewUIEmbattle/ConfirmBtn
        gone NewUIEmbattle 20
        wait BattleHud 40
        """;

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static playerData Player => playerData.GetInstance();

    [Fact]
    public void Who_fights_climbs_and_finds_it_so_after_a_restart()
    {
        BeginGrown();
        Play(ToTheStage);
        // The rank before the fight, to compare with afterwards; a smaller number is a better
        // place.
        var place = Player.selfData.rank;
        Play(Challenge + "\npass 1");
        var eye = Camera.Main!.Object.Position;
        Play("drag BattleHud/ArenaDragCam 200 0");
        // A drag of 200 to the right moves the camera by 2 along Z, so 100 on the screen make one
        // unit in the world.
        Assert.Equal(eye.Z - 2, Camera.Main.Object.Position.Z, 0.1f);
        Play("wait AbattoirWinPanel 60\npass 1");
        Assert.True(SceneBaseManager.instance!.isWin);
        Assert.True(Player.selfData.rank < place);
        // A won arena fight brings 6 coins; a lost one that was fought to its end brings 3, as the
        // replay test expects.
        Assert.Equal(6, Player.GetMyMoneyByType(MoneyType.PVPcoin));

        // The lobby is there at once, then the town.
        Play("""
            tap AbattoirWinPanel/WinPanel/ConfirmBtn
            wait UIAbattiorList/OtherPlayer/PlayerHero3
            pass 1
            tap UIAbattiorList/BackBtn
            wait UIPvP/AbattoirBtn
            pass 1
            tap UIPvP/BackBtn
            wait Thea 40
            pass 2
            """);
        place = Player.selfData.rank;
        End();

        ComeBack();
        Play(ToTheStage);
        // After the restart the rank can come only from what was kept, so it has to equal the one
        // read before End.
        Assert.Equal(place, Player.selfData.rank);
        Play("tap UIAbattiorList/LogBtn\nwait UIBattleLog\npass 1");
        // The newest fight is the last in the list, and 1 means won.
        Assert.Equal(1, Player.playerRankData.battleLogList[^1].win);
    }

    [Fact]
    public void A_fight_can_be_watched_again_after_a_restart()
    {
        BeginGrown();
        Play(ToTheStage + Challenge + "\nwait AbattoirWinPanel 60\npass 1");
        // Kept before End, since the scene that holds the result goes with the game.
        var fought = Ended();
        End();

        ComeBack();
        Play(ToTheStage + """
            tap UIAbattiorList/LogBtn
            wait UIBattleLog/ScrollView/GoodsMultList/0
            pass 1
            tap UIBattleLog/ScrollView/GoodsMultList/0/Replay
            wait ReplayBattlePanel/Pause 40
            pass 5
            tap ReplayBattlePanel/Pause
            pass 1
            """);
        // Game time must stand still during the pause, while the script's own "pass 3" still runs
        // through.
        var halted = Time.Seconds;
        Play("pass 3");
        Assert.Equal(halted, Time.Seconds);
        Play("tap ReplayBattlePanel/Child/ReplayGoon\nwait AbattoirWinPanel/ReplayAgain 60\npass 1");
        IsAsFought();
        // The old result panel has to be gone first, or the wait for ReplayBack would be met by
        // the panel of the showing just ended.
        Play("tap AbattoirWinPanel/ReplayAgain\ngone AbattoirWinPanel 20\nwait AbattoirWinPanel/ReplayBack 60\npass 1");
        IsAsFought();

        // Watching wins nothing, and the next fight is a real one.
        Assert.Equal(fought.IsWon ? 6 : 3, Player.GetMyMoneyByType(MoneyType.PVPcoin));
        // One of five attempts was spent on the fight itself; watching it twice has cost none.
        Play("tap AbattoirWinPanel/ReplayBack\nwait UIAbattiorList/LogBtn\npass 1\nsee UIAbattiorList/ChallengeTimes/DareNum 4/5");
        // A replay left behind here would turn the next fight into a showing.
        Assert.Null(ReplaySystem.Instance);

        // Who wins is recorded; how hard each blow was is worked out anew.
        void IsAsFought()
        {
            var seen = Ended();
            Assert.Equal(fought.IsWon, seen.IsWon);
            // Damage may differ by a quarter either way: a fight that dealt 1000 may show 750 to
            // 1250.
            Assert.InRange(seen.Damage, fought.Damage * 0.75f, fought.Damage * 1.25f);
        }
    }

    /// <summary>
    /// One sum over all heroes in the list, since single blows differ between showings. Outside a
    /// team fight it gives a loss with 0 damage.
    /// </summary>
    private static (bool IsWon, float Damage) Ended() => SceneBaseManager.instance is TeamFightScene battle
        ? (battle.isWin, battle.damageHeroList.Sum(static hero => (float)hero.damage)) : default;

    [Fact]
    public void Who_leaves_in_the_middle_finds_the_fight_lost()
    {
        BeginGrown();
        Play(ToTheStage);
        var place = Player.selfData.rank;
        // Five seconds in, the fight is still undecided when the game ends.
        Play(Challenge + "\npass 5");
        End();

        ComeBack();
        Play(ToTheStage + "tap UIAbattiorList/LogBtn\nwait UIBattleLog\npass 1");
        // Nothing is gained and no place is lost: the rank is the old one and there are no coins,
        // not even the 3 of a fight lost to its end.
        Assert.Equal((place, 0L), (Player.selfData.rank, Player.GetMyMoneyByType(MoneyType.PVPcoin)));
        // The fight is logged all the same, just once, and 0 means lost.
        Assert.Equal(0, Assert.Single(Player.playerRankData.battleLogList).win);
        Assert.Equal("4", $"{GameLibrary.ArenaNumber![3]}");
    }

    [Fact]
    public void A_match_on_the_sand_courts_leads_back_to_its_lobby()
    {
        BeginGrown();
        Play(ToTheCourts + """
            tap UIArenaModePanel/SoloBtn
            """ + SendTheBest + """
            tap PanelBtns/Btn/Row/AutoBtn
            wait MatchResult/GoOnBtn 320
            pass 1
            """);
        // Read before the result is closed, because the buttons that follow depend on it and the
        // match scene goes away.
        var isWon = SceneMoba1.instance!.IsWon;
        // The points add up to 100: a win gives 15 and leaves 85, a loss gives 0 and leaves 100.
        // Only a win leads through the cards; a loss goes by way of the battle panel.
        Play($"see MatchResult/Points {(isWon ? "+15 points. 85 more" : "0 points. 100 more")}\ntap MatchResult/GoOnBtn\n"
            + (isWon ? "wait FlopPanel/BtnOK 10\npass 1\ntap FlopPanel/BtnOK" : "wait UITheBattlePanel/LeaveBtn 10\npass 1\ntap UITheBattlePanel/LeaveBtn") + "\nwait UIArenaModePanel 60\npass 1");
        // A win brings 9 coins and a loss 4, but the attempts read 2 either way.
        Assert.Equal((isWon ? 9 : 4, 2), (Player.GetMyMoneyByType(MoneyType.AreanCoin), Player.MaxMobaDare));
    }

    [Fact]
    public void Who_has_fallen_on_the_sand_courts_looks_around_until_they_stand_again()
    {
        BeginGrown();
        Play(ToTheCourts + "tap UIArenaModePanel/SoloBtn\n" + SendTheBest + "pass 3");
        var eye = Camera.Main!.Object;
        var hero = CharacterManager.playerCS!;
        // Felled directly, without a killer, so that the test needn't wait for an enemy to do it.
        hero.HandleDieLogic(null, false);
        Play("wait BattleHud/RebornPanel 5\npass 1");
        var start = eye.Position;
        Play("drag BattleHud/RebornPanel -300 0\npass 0.5");
        // Dragging 300 to the left moves the camera 3 to the right, again 100 to a unit.
        Assert.Equal(start.X + 3, eye.Position.X, 0.1f);

        // Buttons and the map stay within reach, and letting go of the map doesn't lead back to who lies there.
        Assert.All(["PanelBtns/Btn/Row/PauseBtn", "PanelUIEffects/MiniMap/MiniMap"], static path => Assert.True(TouchRouter.CanTouch(SceneUIManager.instance!.Object.Find(path)!), path));
        Play("drag BattleHud/PanelUIEffects/MiniMap/MiniMap 60 0\npass 0.5");
        var looked = eye.Position;
        Play("pass 1");
        // A second without touching anything must not move the camera, which would show it gliding
        // back to the fallen hero.
        Assert.Equal(looked, eye.Position);

        Play("gone BattleHud/RebornPanel 60\npass 1");
        // Whoever stands up is a new object, so a reference kept from before the fall is stale;
        // the camera has to follow the new one.
        Assert.NotEqual(hero, CharacterManager.playerCS);
        Assert.Equal(CharacterManager.playerCS!.Object, ThirdCamera.instance!._MainPlayer);
    }

    [Fact]
    public void A_victory_of_three_a_side_deals_cards_and_leads_to_the_next_match()
    {
        BeginGrown(30);
        Play(ToTheCourts + "tap UIArenaModePanel/V3Btn\n" + SendTheBest);
        var match = SceneMoba3.instance!;
        // Six different heroes over both sides: nobody meets their own double, and no side has one
        // twice.
        Assert.Equal(6, match.herosBlue.Concat(match.herosRed).Select(static hero => hero!.heroId).Distinct().Count());
        // The fall of the red camp ends the match as a victory at once, without playing it out.
        match.CampRed!.HandleDieLogic(null, false);
        Play("""
            wait MatchResult/GoOnBtn 20
            pass 1
            tap MatchResult/GoOnBtn
            wait FlopPanel/GdCards/FlopCardItem 20
            pass 1
            see FlopPanel/GdCards/FlopCardItem/Cost/Price Free
            tap FlopPanel/GdCards/FlopCardItem/Turn/UnFlopCard
            pass 2
            see FlopPanel/AllPrice 130
            tap FlopPanel/BtnFightAgain
            wait UIEmbattle/ConfirmBtn 40
            """);
        Assert.Equal((9, 2), (Player.GetMyMoneyByType(MoneyType.AreanCoin), Player.MaxMobaDare));
    }

    /// <summary>A player with six heroes who have kept up.</summary>
    private void BeginGrown(int level = Level) => BeginAfter(turn =>
    {
        turn.Of<Belongings>().Level = level;
        foreach (var hero in Team)
        {
            // The hero has to join first; only then is there an entry in the roster to raise.
            Heroes.Join(turn, hero);
            var one = turn.Of<Roster>().Heroes[hero];
            (one.Level, one.Star, one.Grade) = (level, 2, 5);
        }
    });
}
