/*
 * Opens the panels for using items and checks that the number on the counter is the number taken
 * from the bag and credited to the player. Both kinds of item are given on the server first, and
 * each panel is then opened by Open and worked by a script. The three rounds build on each other,
 * as the stock left by one is what the next starts with.
 */
using Harbour.Game;

namespace Harbour.Heroes.Tests;

/// <summary>What the player confirms in the panels of items is what happens.</summary>
public sealed class UseItemTests : Journey
{
    private const int GingerBeer = 109000200;
    private const int Broth = 105010100;

    private static playerData Player => playerData.GetInstance();

    [Fact]
    public void As_many_are_used_as_were_chosen()
    {
        Begin();
        Play(Newcomer);
        var (had, energy, pool) = (Owned(Broth), Player.baginfo.strength, Player.selfData.expPool);
        // Brings the broth to exactly two, whatever the newcomer had: with one in the bag, 2 - 1 =
        // 1 is added.
        Server.Do(Player.selfData.playerId, turn => turn.Ledger.Give([[GingerBeer, 3], [Broth, 2 - had]]));
        Host.Run(1);

        Open(UIPanelID.UIUseEnergyItemPanel, GingerBeer);
        // This counter starts at one and goes neither below one nor above the stock. Three bottles
        // give 180, which is 60 each.
        Play("""
            see UIUseEnergyItemPanel/SaleCount 1/3
            tap UIUseEnergyItemPanel/ReduceBtn
            see UIUseEnergyItemPanel/SaleCount 1/3
            tap UIUseEnergyItemPanel/MaxCountBtn
            tap UIUseEnergyItemPanel/AddBtn
            see UIUseEnergyItemPanel/SaleCount 3/3
            see UIUseEnergyItemPanel/TotalExpValue 180
            tap UIUseEnergyItemPanel/SureBtn
            gone UIUseEnergyItemPanel
            pass 1
            """);
        Assert.Equal((0, energy + 180), (Owned(GingerBeer), Player.baginfo.strength));

        // Down to nothing: nothing is used.
        Open(UIPanelID.UIUseExpVialPanel, Broth);
        // The vial panel differs: it starts at the full stock and can go down to zero.
        Play("""
            see UIUseExpVialPanel/SaleCount 2/2
            tap UIUseExpVialPanel/ReduceBtn
            tap UIUseExpVialPanel/ReduceBtn
            see UIUseExpVialPanel/SaleCount 0/2
            tap UIUseExpVialPanel/SureBtn
            gone UIUseExpVialPanel
            pass 1
            """);
        Assert.Equal((2, pool), (Owned(Broth), Player.selfData.expPool));

        Open(UIPanelID.UIUseExpVialPanel, Broth);
        Play("""
            tap UIUseExpVialPanel/ReduceBtn
            tap UIUseExpVialPanel/SureBtn
            pass 1
            """);
        // Reducing 2 by one leaves one to use, so the pool grows by a single exp_gain.
        Assert.Equal((1, pool + GameLibrary.Instance().ItemStateList[Broth].exp_gain), (Owned(Broth), Player.selfData.expPool));
    }

    private static int Owned(long id) => GoodsDataOperation.Instance.GetItemCountById(id);

    /// <summary>
    /// Looks the item up in the client's bag, so the player must own it and the client must have
    /// heard of it before the call.
    /// </summary>
    private void Open(UIPanelID panel, long id)
    {
        Control.ShowGUI(panel, EnumOpenUIType.HalfOrChild, false, [Player.baginfo.ItemDic[id]]);
        Host.Run(0.5f);
    }
}
