/*
 * Plays levels from the town's map to the result and home again, with most outcomes forced by
 * calling the scene's WinCondition instead of fighting to the end. Enter taps its way in and
 * returns once the level's clock runs; tests then read the gold, force an end and compare. Pay is
 * the sum a first victory must add, and it serves as the exact yardstick wherever a reward could
 * be lost or doubled. Other tests break the line, end the game at bad moments or fill the store,
 * and check that the purse is still right.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using PB_Datas;
using Microsoft.Data.Sqlite;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>From the town into a level and back, as a player goes; game and server run as they ship.</summary>
public sealed class LevelTests : Journey
{
    /// <summary>
    /// FirstPrize is the loot row whose entries are searched for Gold. The pay is the level's own
    /// gold plus the amounts of those entries: 100 in the level and an entry of 50 make 150.
    /// </summary>
    private const int First = 101, FirstPrize = 1000101, Gold = 114000100;

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static playerData Player => playerData.GetInstance();

    /// <summary>What the first victory there brings.</summary>
    private static long Pay => QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(First)!.gold
        + DatasManager.Instance.GetData<LootData>(FirstPrize)!.show.Where(static thing => thing.value[0] == Gold).Sum(static thing => thing.value[1]);

    [Fact]
    public void A_won_level_pays_once_and_opens_the_next()
    {
        Begin();
        Play(Newcomer);
        Enter(First);
        Assert.True(GameLibrary.starTime > 0);
        // Read inside the level, so that only what the victory brings is measured.
        var gold = Player.baginfo.gold;

        FightOn();
        // Declares the victory directly; how the fight would have gone plays no part.
        SceneBaseManager.instance!.WinCondition(true, false);
        Assert.True(Host.RunUntil(() => Player.baginfo.gold > gold, 10));
        Assert.Equal(gold + Pay, Player.baginfo.gold);
        Assert.Equal(Pay, GameLibrary.receiveGolds);
        Assert.NotEmpty(GameLibrary.receiveGoods!);

        Play("wait UITheBattlePanel/CloseAnAccount 15\npass 2");
        LeaveVictory();
        Play("wait UIRewardPanel\nwait UIUpgrade\ngone UIUpgrade");
        Assert.True(Host.RunUntil(() => GameLibrary.IsMajorScene() && UI_Setting.GetInstance() != null, 40));
        Host.Run(5);
        // Checked again at home: neither the result panel nor the way back may pay a second time.
        Assert.Equal(gold + Pay, Player.baginfo.gold);
    }

    /// <summary>Who gives up comes home, too, and has won nothing; also when nobody hears it at first.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_level_that_is_given_up_leads_home(bool isLineLost)
    {
        Begin();
        Play(Newcomer);
        Enter(First);
        var gold = Player.baginfo.gold;
        // Cut only after the level has begun, so the giving up itself is what the server can't
        // hear at first.
        if (isLineLost)
            Line.Dispose();
        SceneBaseManager.instance!.WinCondition(false, true);
        Assert.True(Host.RunUntil(() => GameLibrary.IsMajorScene() && UI_Setting.GetInstance() != null, 40));
        // Coming home must work and leave the purse alone in both cases.
        Assert.Equal(gold, Player.baginfo.gold);
    }

    /// <summary>What is hard for one of them is hard for all.</summary>
    [Theory]
    [InlineData(1, "Words")]
    [InlineData(3, "OfOneKind")]
    public void A_team_of_one_kind_that_has_lost_is_told_to_mix(int heroes, string advice)
    {
        Begin();
        Play(Newcomer);
        Enter(First);
        var team = (HeroTeamScene)SceneBaseManager.instance!;
        // Repeats the same hero object, so the team is of one kind whatever its size, and marking
        // the first as fallen marks them all. One hero brings the advice under Words, three the
        // one under OfOneKind.
        team.mCurHero = [.. Enumerable.Repeat(team.mCurHero[0], heroes)];
        team.mCurHero[0].isDie = true;
        // The second argument is false here: a fight that was lost, unlike the true passed where a
        // level is given up.
        team.WinCondition(false, false);
        Play($"wait UITheBattlePanel/Head/ResultPanel/FailedPanel/{advice} 15");
    }

    /// <summary>In the first chapters friends only hold out while the player's own hero lies there, but whoever has lost twice running isn't left alone, until they have won.</summary>
    [Fact]
    public void Friends_fight_on_for_who_has_lost_a_level_twice_running()
    {
        const int Lost = 109;
        BeginGrown([201000900, 201001400]);
        // Wins everything up to 107, so that 109 can be entered.
        HaveWon(Lost - 2);
        Global.isRoomTold = true; // else the first level asks for a larger team
        (Global.minifightHero[1], Global.fightHero[1]) = (201000900, 201000900);
        // The first two entries end in defeat with the friends holding back; in the third they
        // must fight on.
        foreach (var fightsOn in new[] { false, false, true })
        {
            Play("tap EctypeBtn\nwait LevelScene\npass 1");
            EnterLevel(Lost);
            Play("wait BattleHud 60\npass 3");
            // Auto mode is switched off so that the player's own hero is the one in hand when he
            // falls.
            CharacterManager.GetOrCreate().SwitchAutoMode(false);
            var own = CharacterManager.playerCS!.heroId;
            for (var falls = 0; falls < 2 && CharacterManager.playerCS!.heroId == own; falls++) // the first time a friend beside them may pull them up
            {
                // Ten times his full health, so that one blow is certain to be enough; the loop
                // ends once another hero is in hand.
                CharacterManager.playerCS.DropHp(CharacterManager.playerCS.maxHp * 10);
                Host.Run(0.5f);
            }

            Assert.NotEqual(own, CharacterManager.playerCS!.heroId);
            // Above 0.9 counts as fighting with full force, and that may be so only in the third
            // round.
            Assert.Equal(fightsOn, CharacterManager.playerCS!.Force.Plain > 0.9f);
            // Leaves the loop with the level still running, because it is won below.
            if (fightsOn)
                break;
            // Giving up is what counts as the defeat, and the next round needs the town's menu
            // again.
            SceneBaseManager.instance!.WinCondition(false, true);
            Assert.True(Host.RunUntil(static () => GameLibrary.IsMajorScene() && UI_Setting.GetInstance() != null, 40));
            Play("pass 3");
        }

        FightOn();
        SceneBaseManager.instance!.WinCondition(true, false);
        Play("wait UITheBattlePanel/CloseAnAccount 15");
        // The victory must have wiped the count of defeats on the server.
        Server.Do(Player.selfData.playerId, static turn => Assert.Empty(turn.Of<Server.Progress>().Defeats));
    }

    /// <summary>Energy is only paid for what has been won, and that stays, even if the game never hears of it.</summary>
    [Fact]
    public void A_game_that_dies_in_a_level_loses_nothing_and_one_that_dies_at_the_victory_keeps_it()
    {
        Begin();
        Play(Newcomer);
        Enter(First);
        var (gold, energy) = (Player.baginfo.gold, Player.baginfo.strength);
        // Ends the game in the middle of the level, before anything is won; gold and energy must
        // be as they were.
        End();

        Begin();
        Play(Return);
        Assert.Equal((gold, energy), (Player.baginfo.gold, Player.baginfo.strength));
        Enter(First);
        // From here on this is the expected purse, not the one read.
        gold += Pay;
        FightOn();
        SceneBaseManager.instance!.WinCondition(true, false);
        // Follows the victory at once, with no wait for an answer, so the client may never learn
        // of its pay.
        End();

        // Twice: the first return shows that the pay arrived, the second that returning doesn't
        // pay it again.
        for (var i = 0; i < 2; i++)
        {
            Begin();
            Play(Return);
            Assert.Equal(gold, Player.baginfo.gold);
            End();
        }
    }

    /// <summary>The player is told why nothing comes, and gets it once there is room.</summary>
    [Fact]
    public void A_victory_on_a_full_disk_is_paid_when_there_is_room()
    {
        Begin();
        Play(Newcomer);
        Enter(First);
        var gold = Player.baginfo.gold;
        var store = Server.Store;
        // Caps the database at its present number of pages, so it can't grow any more, just as on
        // a full disk.
        store.One<long>($"PRAGMA max_page_count = {store.One<long>("PRAGMA page_count")}");
        // Free space inside the existing pages would still take the victory, so it is used up
        // first.
        Assert.Throws<SqliteException>(FillLastPage);
        FightOn();
        SceneBaseManager.instance!.WinCondition(true, false);
        Play("wait UITooltips 10\nsee UITooltips Your disk is full. Nothing was lost: make some room, then go on.");
        // Long enough for further attempts; none of them may pay while the store is full.
        Host.Run(25);
        Assert.Equal(gold, Player.baginfo.gold);

        // Lifts the cap while the game runs on: the pay must arrive without a new victory or a
        // restart.
        store.One<long>("PRAGMA max_page_count = 1000000");
        Assert.True(Host.RunUntil(() => Player.baginfo.gold > gold, 15));
        // A late second payment would show in the exact sum after this wait.
        Host.Run(25);
        Assert.Equal(gold + Pay, Player.baginfo.gold);

        void FillLastPage()
        {
            // Has no end of its own: it writes reply after reply under new numbers until the store
            // throws, which is what the assertion waits for.
            for (var i = 0; ; i++)
                store.KeepReply(i, "fills the last page", []);
        }
    }

    [Fact]
    public void Each_step_of_growth_moves_the_mark_on_the_scale_of_chances()
    {
        Begin();
        Play(Newcomer + "\npass 1\ntap EctypeBtn\nwait Map100/LevelScene\npass 1\ntap Map100/LevelScene\nwait SceneEntry/BtnBattle\npass 1");
        var (page, hero) = (UISceneEntry.Instance!, Player.GetHeroDataByID(Global.miniFightTeam[0]!.id)!);
        var wanted = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(First)!.fighting_capacity;
        // Starts from exactly the strength the level asks for and lets the mark come to rest, so
        // the first step has a firm starting place.
        hero.fc = wanted;
        page.RefreshUI();
        Host.Run(2);
        for (var step = 1; step < 3; step++)
        {
            var before = Place();
            // Strength grows by a tenth of what is wanted at each step: for 1000 that is 1100,
            // then 1200.
            hero.fc = wanted * (1 + 0.1f * step);
            // Refreshed twice in a row: the second call must neither make the mark jump to its
            // goal nor hold it back.
            page.RefreshUI();
            page.RefreshUI();
            Host.Run(0.2f);
            var underWay = Place();
            Host.Run(2);
            // Place is asked once more here, after the mark has come to rest. In between it must
            // have been at least 1 away from both ends, which proves that it glides.
            Assert.InRange(underWay, before + 1, Place() - 1);
        }

        float Place() => page.chancesMark.LocalPosition.X;
    }

    /// <summary>Nobody who plays a level once more is stronger there without having seen why.</summary>
    [Fact]
    public void Who_goes_in_again_grows_first_and_reads_it_on_the_way()
    {
        const int enough = 500, bowls = 20;
        BeginAfter(static turn =>
        {
            // Experience and broth in the bag are what the hero can grow from before the fight.
            turn.Ledger.Give(Thing.AccountExperience, enough);
            turn.Ledger.Give(Thing.SmallBroth, bowls);
        });
        var (level, hero) = (QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(First)!, Global.miniFightTeam[0]!.id);
        // The hero's level before the dialog opens, to show that going in raises it.
        var before = Player.GetHeroDataByID(hero)!.lvl;
        Global.IsCloseBranchGuide = false; // as for everybody who plays
        Control.ShowGUI(UIPanelID.SceneEntry, [level, OpenSourceType.Dungeons, true, true, false]);
        // The loading screen is there only for a while, so its text is polled; until it exists the
        // pattern simply doesn't match. Either wording will do.
        Assert.True(Host.RunUntil(static () => Control.GetUIObject(UIPanelID.UILoading)?.GetComponent<UI_Loading>() is { } loading && (loading.label.Text.Contains("% harder", StringComparison.Ordinal) || loading.label.Text.Contains("% longer", StringComparison.Ordinal)), 10));
        Assert.True(Player.GetHeroDataByID(hero)!.lvl > before);
        Assert.True(Host.RunUntil(() => World.Current.SceneName == level.MapName, 40));
    }

    /// <summary>Taps through the chapter map and the level's dialog, and waits until its clock runs.</summary>
    private void Enter(int level)
    {
        var row = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(level)!;
        Play("pass 1\ntap EctypeBtn\nwait Map100/LevelScene\npass 1\ntap Map100/LevelScene\nwait SceneEntry/BtnBattle\npass 1\ntap SceneEntry/BtnBattle");
        // Cleared after the tap, since an earlier level may have left a value; above zero then
        // means that this level's clock has started.
        GameLibrary.starTime = 0;
        Assert.True(Host.RunUntil(() => World.Current.SceneName == row.MapName && GameLibrary.starTime > 0, 40));
    }
}
