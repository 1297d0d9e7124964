using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The roads to supplies as a player takes them: what a run brought is there after a restart, and two runs a day are all.</summary>
public sealed class SuppliesTests : Journey
{
    private const int Broth = 105010100;

    /// <summary>One more than will go, so that the game asks whether she shall stay at home.</summary>
    private static readonly int[] Heroines = [201000900, 201001400, 201002700, 201000100];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    protected override DateTime? Day => new(2026, 1, 11, 12, 0, 0, DateTimeKind.Utc); // on Sundays all are open

    private static playerData Player => playerData.GetInstance();

    [Theory]
    [InlineData("Drug", ActivityIndex._2)]
    [InlineData("DarkCanyou", ActivityIndex._3)]
    public void A_road_is_taken_from_the_town_and_home_again(string road, ActivityIndex way)
    {
        BeginGrown(Heroines);
        Play(ToSupply(road));
        ChooseTeam();
        var (gold, broth) = (Player.GetMyMoneyByType(MoneyType.Gold), GoodsDataOperation.Instance.GetItemCountById(Broth));
        Play("""
            tap SceneEntry/BtnBattle
            wait UIPopUp
            pass 0.5
            tap UIPopUp/CancelBtn
            wait BattleHud 40
            pass 1
            tap PanelBtns/Btn/Row/AutoBtn
            """);
        var row = SceneBaseManager.instance!.sceneNode!;
        Play("""
            wait UITheBattlePanel/CloseAnAccount 220
            pass 4
            """);
        LeaveVictory();
        Play("wait Npc1001 40"); // neighbours come and go
        Assert.Equal(gold + row.gold, Player.GetMyMoneyByType(MoneyType.Gold));
        if (way == ActivityIndex._2)
            Assert.InRange(GoodsDataOperation.Instance.GetItemCountById(Broth) - broth, 2, 5); // one of them for what those at their limit could have learned
        Assert.Equal(1, GameLibrary.eventdList[(int)way]);
        var after = (Player.GetMyMoneyByType(MoneyType.Gold), GoodsDataOperation.Instance.GetItemCountById(Broth));
        End();
        ComeBack();
        Assert.Equal(after, (Player.GetMyMoneyByType(MoneyType.Gold), GoodsDataOperation.Instance.GetItemCountById(Broth)));
    }

    private static void ChooseTeam()
    {
        foreach (var lineUp in (int[][])[Global.ed2FightHero, Global.ed3FightHero, Global.ed4FightHero])
        {
            Array.Clear(lineUp);
            Heroines[..3].CopyTo(lineUp, 0);
        }
    }
}
