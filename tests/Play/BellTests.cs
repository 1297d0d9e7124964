/*
 * Follows one player through four pulls at the altar's lottery, with the server changed between
 * them. The first pull succeeds, the second is refused because the server no longer has the
 * ticket, the third goes out after the line was closed, and the fourth must succeed. The steps
 * build on each other, since the tickets left by one are what the next starts from.
 */
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Play.Tests;

/// <summary>Calls at the Bell Tower, between game and server.</summary>
public sealed class BellTests : Journey
{
    private const int SmallTicket = 124002011;
    private const int Tansy = 107001700;

    private static long Player => playerData.GetInstance().selfData.playerId;

    [Fact]
    public void Whoever_was_refused_or_not_heard_can_ring_again_and_an_old_friend_leaves_tokens()
    {
        BeginAfter(static turn =>
        {
            turn.Of<Belongings>().Level = 11;
            turn.Ledger.Give(SmallTicket, 2);
            // Tansy is owned before the first pull, so drawing her brings the 6 tokens that the
            // script looks for.
            turn.Ledger.Give(Tansy, 1);
        });
        Play("""
            tap AltarBtn
            wait UILottery
            pass 1
            tap UILottery/GoldLottery/LeftBtn
            wait UILottryHeroEffect 10
            see UILottryHeroEffect/Des Already on your List. Instead you get 6 x Tansy's Token
            pass 1.2
            tap UILottryHeroEffect/SpriteBtn
            gone UILottryHeroEffect
            pass 1
            see Grid/0/Count 6
            """);

        // The game still believes in its tickets.
        Server.Do(Player, static turn => turn.Of<Belongings>().Things.Remove(SmallTicket));
        Play("tap UIResultLottery/BuyBtn\npass 1");
        Assert.False(LotteryInfoModel.isShow);
        // One ticket for two pulls: the unheard one must not use it up, and the last one brings
        // the count to 0.
        Server.Do(Player, static turn => turn.Ledger.Give(SmallTicket, 1));

        // Nobody has heard this pull.
        Line.Dispose();
        Play("tap UIResultLottery/BuyBtn\npass 8");
        Assert.False(LotteryInfoModel.isShow);
        Play("tap UIResultLottery/BuyBtn\npass 4.5");
        Assert.NotNull(LotteryInfoModel.Instance.itemList.SingleOrDefault());
        Play("tap UIResultLottery/OKBtn\ngone UIResultLottery\ntap UILottery/BackBtn\ngone UILottery");
        Assert.Equal(0, GoodsDataOperation.Instance.GetMoneyCount(MoneyType.CoinScroll));
    }
}
