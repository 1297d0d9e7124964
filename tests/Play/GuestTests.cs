/*
 * Fights one large guest twice with different heroes and follows its health, the used heroes and
 * the diamonds through the lobby and the result panel. Visit fills the shared team array, plays
 * one automatic fight and returns to the lobby, where the test reads the labels. The first visit
 * must leave the guest part of its health, the second none. The diamonds are then compared across
 * a restart.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The large guests as a player meets them: two visits put one to bed, with the neighbours' help, and what that brought is there after a restart.</summary>
public sealed class GuestTests : Journey
{
    private const int Nod = 20100;

    /// <summary>
    /// Taken in two halves of three: Visit(0) uses the first three, Visit(3) the rest, so no hero
    /// is needed twice.
    /// </summary>
    private static readonly int[] Team = [201000900, 201001400, 201002700, 201000100, 201000600, 201000400];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    protected override DateTime? Day => new(2026, 1, 11, 12, 0, 0, DateTimeKind.Utc); // on Sundays all are here

    private static playerData Player => playerData.GetInstance();

    /// <summary>
    /// Looked up at each use, since the lobby may be built anew after a fight; it must be open, or
    /// the lookup gives nothing.
    /// </summary>
    private static SceneObject Lobby => World.Find("UIChallengeBossPanel(Clone)")!;

    [Fact]
    public void Two_visits_put_a_guest_to_bed()
    {
        BeginGrown(Team, new Growth(Level: 60, Star: 4, Grade: 12));
        // Taken before the first fight, because both fights and the final place pay into the same
        // purse.
        var diamonds = Player.GetMyMoneyByType(MoneyType.Diamond);
        Play(ToSupplies);
        UIChallengeBossPanelMgr.Instance().SendInfo();
        Play("wait UIChallengeBossPanel(Clone)/Bottom/BattleBtn 5\npass 1");
        Assert.Equal("100.00 %", Text("BossBoodBg/bloodPercent"));
        Visit(0);
        var left = UIChallengeBossPanelMgr.usedHeroIDDic[Nod];
        // Sorted on both sides: who fought matters, not the order in which they are kept.
        Assert.Equal(Team[..3].Order(), left.Order());
        // Only the number before the blank is parsed, with a point as decimal mark whatever the
        // machine's language. The range keeps the balance: one visit does at least half the work
        // but never all of it.
        Assert.InRange(float.Parse(Text("BossBoodBg/bloodPercent").Split(' ')[0], System.Globalization.CultureInfo.InvariantCulture), 15, 50);
        Visit(3);
        Assert.Equal("0.00 %", Text("BossBoodBg/bloodPercent"));
        Assert.True(Lobby.Find("DamageRankRewardPanel")!.Active);
        // Read while the first session still runs, to be matched exactly after the restart; a
        // reward lost or paid twice would show.
        var now = Player.GetMyMoneyByType(MoneyType.Diamond);
        Assert.True(now >= diamonds + 10 + 15); // both fights, and a place among the first ten
        Play("tap UIChallengeBossPanel(Clone)/BackBtn\nwait UIExpeditionEnterPanel/PvePanel 40");
        End();
        ComeBack();
        Assert.Equal(now, Player.GetMyMoneyByType(MoneyType.Diamond));
    }

    private static string Text(string path) => Lobby.Find(path)!.GetComponent<Label>()!.Text;

    /// <summary>Fights on auto with three heroes from that place on, and comes back to the lobby.</summary>
    private void Visit(int first)
    {
        // Emptied first, so that no hero of the last visit stays in a slot; then only slots 0 to 2
        // are filled.
        Array.Clear(Global.worldBossFightTeam);
        for (var i = 0; i < 3; i++)
            Global.worldBossFightTeam[i] = Player.GetHeroDataByID(Team[first + i]);
        Play("""
            tap UIChallengeBossPanel(Clone)/Bottom/BattleBtn
            wait UIEmbattle/ConfirmBtn 5
            pass 1
            tap UIEmbattle/ConfirmBtn
            wait BattleHud 40
            pass 1
            tap PanelBtns/Btn/Row/AutoBtn
            wait ChallengeBossResultPanel(Clone)/CBRewardPanel/SureBtn 220
            pass 1
            """);
        // The label must show the same damage as the result data, grouped in thousands: 1234567
        // reads 1,234,567.
        Assert.Equal(ChallengeBossResultMgr.cbResultData.damage.ToString("N0", System.Globalization.CultureInfo.InvariantCulture), World.Find("ChallengeBossResultPanel(Clone)")!.Find("Help/Damage")!.GetComponent<Label>()!.Text);
        Assert.InRange(ChallengeBossResultMgr.cbResultData.rank, 1, 50);
        // Opens and closes the damage list on the way, then waits for the lobby, which the caller
        // reads next.
        Play("""
            tap ChallengeBossResultPanel(Clone)/CBRewardPanel/damageInfoBtn
            wait UIDamageInfoPanel 3
            pass 1
            tap UIDamageInfoPanel/Mask
            pass 1
            tap ChallengeBossResultPanel(Clone)/CBRewardPanel/SureBtn
            wait UIChallengeBossPanel(Clone)/Bottom/BattleBtn 5
            pass 2
            """);
    }
}
