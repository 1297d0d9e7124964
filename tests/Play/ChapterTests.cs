using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The chapter map as a player uses it who has come some way.</summary>
public sealed class ChapterTests : Journey
{
    private const int Last = 119, Slipway = 207;
    private const string ToTheMap = "pass 1\ntap EctypeBtn\nwait Map100/LevelScene\npass 1\n";

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    private static playerData Player => playerData.GetInstance();

    /// <summary>On the second chapter's map the road leads through a run before something large.</summary>
    [Fact]
    public void An_escape_is_entered_from_the_map_and_opens_what_lies_behind_it()
    {
        BeginWith(lastWon: Slipway - 2);
        Play("pass 1\ntap EctypeBtn\nwait Map200/LevelScene\npass 1");
        EnterLevel(Slipway);
        Assert.True(Host.RunUntil(static () => SceneToEscape.instance.Alive()?.StarBoss != null, 40));
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        Assert.True(Host.RunUntil(static () => SceneToEscape.instance!.StarBoss == null, 60));
        Assert.False(SceneToEscape.instance!.isDungeonsEnd);
        SceneToEscape.instance.WinCondition(true, false);
        Play("wait UITheBattlePanel/CloseAnAccount 15");
        Assert.Equal(0, Global.GetStar(GameLibrary.mapOrdinary[200][Slipway + 2])); // open, and not yet won
    }

    [Fact]
    public void Chests_open_for_stars_and_levels_are_swept()
    {
        BeginWith(lastWon: 107);
        Play(ToTheMap + """
            see Frame/PbStarsGotLabel 12
            tap Frame/Box1
            wait UITaskRewardPanel
            gone UITaskRewardPanel 5
            pass 2
            tap Map100/LevelScene
            wait SceneEntry/BtnCleanout
            pass 1
            tap SceneEntry/BtnCleanout
            wait UIRaids/ScrollView/Grid/RaidsItem
            pass 1
            tap UIRaids/DefineBtn
            gone UIRaids
            """);
        Assert.Equal(4, GoodsDataOperation.Instance.GetItemCountById(110000100));
        Assert.Equal([1, 0, 0], GameLibrary.mapBox[101].Select(static chest => chest[5]));
    }

    [Fact]
    public void The_last_level_of_a_chapter_brings_its_reward()
    {
        BeginWith(lastWon: 117);
        Play(ToTheMap);
        EnterLevel(Last);
        GameLibrary.starTime = 0;
        Assert.True(Host.RunUntil(static () => GameLibrary.starTime > 0, 40));
        var diamonds = Player.GetMyMoneyByType(MoneyType.Diamond);
        FightOn();
        SceneBaseManager.instance!.WinCondition(true, false);
        Play("wait UITheBattlePanel/CloseAnAccount 15\npass 3");
        LeaveVictory();
        Play("wait UIRewardPanel 60\npass 3\ntap UIRewardPanel/CancelBtn\ngone UILevel 10");
        Assert.True(Player.GetMyMoneyByType(MoneyType.Diamond) >= diamonds + 100);
        Play("pass 1\ntap EctypeBtn\nwait Map200/LevelScene\npass 4"); // where the story goes on
        Assert.Null(Control.GetUI<GUIBase>(UIPanelID.UIRewardPanel));
    }

    /// <summary>After a login the bar of the chapter has a long way to run: nobody is kept by it.</summary>
    [Fact]
    public void The_first_victory_after_a_login_leads_home()
    {
        const int lastButOne = 117;
        BeginWith(lastWon: 115);
        Play(ToTheMap);
        EnterLevel(lastButOne);
        GameLibrary.starTime = 0;
        Assert.True(Host.RunUntil(static () => GameLibrary.starTime > 0, 40));
        FightOn();
        Global.LastPassLevelCount = 0;
        SceneBaseManager.instance!.WinCondition(true, false);
        Play("wait UITheBattlePanel/CloseAnAccount 15\npass 3");
        LeaveVictory();
        Play("wait UIRewardPanel 10\ngone UIRewardPanel 10");
    }

    /// <summary>Fights of two sides are levels like others: one goes in, is paid, and the next one opens.</summary>
    [Theory]
    [InlineData(407, typeof(SceneTotalPoints))]
    [InlineData(413, typeof(SceneMoba1))]
    public void A_court_is_a_level_of_its_chapter(int level, Type kind)
    {
        BeginWith(lastWon: level - 2, experience: 100000);
        Play(ToTheMap.Replace("Map100", "Map400", StringComparison.Ordinal));
        var row = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(level)!;
        EnterLevel(level);
        GameLibrary.starTime = 0;
        Assert.True(Host.RunUntil(static () => GameLibrary.starTime > 0, 40));
        var battle = SceneBaseManager.instance!;
        Assert.IsType(kind, battle);
        Assert.Contains(battle.enemy, BattleUtil.IsHeroTarget);
        var gold = Player.baginfo.gold;
        FightOn();
        battle.WinCondition(true, false);
        Assert.True(Host.RunUntil(() => Player.baginfo.gold >= gold + row.gold, 10));
        Assert.Equal(0, Global.GetStar(GameLibrary.mapOrdinary[400][level + 2]));
    }

    [Fact]
    public void A_held_camp_opens_the_road_behind_it()
    {
        const int camp = 213;
        BeginWith(lastWon: camp - 2);
        Play("pass 1\ntap EctypeBtn\nwait Map200/LevelScene\npass 1");
        EnterLevel(camp);
        Assert.True(Host.RunUntil(static () => SceneTowerDefence.instance is { monsterList: not null }, 40)); // its lamp is help enough: nobody has to choose
        FightOn();
        var scene = SceneTowerDefence.instance!;
        Assert.True(Host.RunUntil(() =>
        {
            foreach (var guest in scene.monsterList.ToArray())
                guest.HandleDieLogic(null, false);
            return UIFubenTaskDialogue.instance.Alive() != null;
        }, 60));
        Assert.Equal(scene.maxWaveId, scene.currentWaveId);
        Assert.False(scene.isDungeonsEnd);
        Play("pass 1\ntap UIFubenTaskDialogue/Close\npass 1");
        Assert.True(scene.isDungeonsEnd);
        Play("wait UITheBattlePanel/CloseAnAccount 15\npass 3");
        LeaveVictory();
        Play("wait UIRewardPanel\nwait Thea 60\npass 8\ntap EctypeBtn\nwait Map200/LevelScene\npass 1"); // in between, whom they have calmed comes home
        // Whom nobody let do anything never tried to reach the lamp: that star is still to be won.
        Assert.Equal([1, 1, 0], GameLibrary.mapOrdinary[200][camp]);
        Assert.Equal([0, 0, 0], GameLibrary.mapOrdinary[200][camp + 2]);
    }

    /// <summary>A player who has won the levels up to one, all with three stars.</summary>
    private void BeginWith(int lastWon, int experience = 3000)
    {
        Begin();
        Play(Newcomer);
        HaveWon(lastWon);
        Server.Do(Player.selfData.playerId, turn => turn.Ledger.Give(Thing.AccountExperience, experience));
        Play("pass 3");
        if (Control.GetUI<GUIBase>(UIPanelID.UIUpgrade) != null)
            Play("pass 4\ntap UIUpgrade/Mask\ngone UIUpgrade");
    }
}
