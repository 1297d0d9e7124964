/*
 * Plays the mount page of the shop with a real server behind it, and reaches into that server to
 * set up cases a player can't cause by tapping. Server.Do first sends a timed offer and later
 * takes away diamonds the game still counts. The script lines then check that the page follows the
 * clock and survives a refused purchase.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Play.Tests;

/// <summary>The Grand Arcade, between game and server.</summary>
public sealed class MallTests : Journey
{
    private const int Mount = 5004;
    private const int Shelf = (int)MallTabBtnType.ShopType_PetMounts;

    private static long Player => playerData.GetInstance().selfData.playerId;

    [Fact]
    public void An_offer_passes_and_whoever_was_refused_keeps_the_page()
    {
        Begin();
        Play(Newcomer + """

            tap ShopMallBtn
            wait UIShopMallRecommondPanel
            pass 1
            tap LeftTabBtnScrollView/Grid/PetMounts
            pass 1
            see UIShopMallPetMountPanel/Frame/View/Wrap/0/3/Name Clawfoot
            """);

        // Two and a half minutes are left for it.
        Server.Do(Player, turn => turn.Tell(4868, new Body
        {
            ["ret"] = 0, ["label"] = Shelf,
            ["goods"] = new[] { new Body { ["id"] = Mount, ["isRetain"] = 1, ["currentPrice"] = 300, ["open_time"] = 1, ["targetTimes"] = Auxiliary.GetNowTime() + 150 } },
        }));
        // The label shows whole minutes: about 149 seconds left reads as 2, and after 62 more
        // about 87 reads as 1. Once the offer is over, the same row shows Dapple.
        Play("""
            pass 1
            see UIShopMallPetMountPanel/Frame/View/Wrap/0/3/Tag/Label [503607]2[-] min
            pass 62
            see UIShopMallPetMountPanel/Frame/View/Wrap/0/3/Tag/Label [503607]1[-] min
            pass 60
            see UIShopMallPetMountPanel/Frame/View/Wrap/0/3/Name Dapple
            """);

        // The game believes in diamonds that aren't there any more.
        Server.Do(Player, static turn => turn.Ledger.Give(Thing.Diamonds, 500));
        // Gives the 500 diamonds time to reach the game before the server loses them.
        Host.Run(1);
        Server.Do(Player, static turn => turn.Of<Belongings>().Things.Remove(Thing.Diamonds));
        Play("""
            tap UIShopMallPetMountPanel/Frame/View/Wrap/0/3/Buy
            wait UIShopMallPetMountBuyPanel
            pass 0.5
            tap UIShopMallPetMountBuyPanel/BuyBtn
            gone UIShopMallPetMountBuyPanel
            pass 1
            see UIShopMallPetMountPanel/Frame/View/Wrap/0/3/Name Dapple
            """);
        Assert.Empty(MountAndPetNodeData.Instance.haveMountlist);
        // The server's count must still be zero, so the refused purchase may not push it below.
        Assert.Equal(0, new Turn(Server, Player).Ledger.Count(Thing.Diamonds));
    }
}
