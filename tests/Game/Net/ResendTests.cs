/*
 * Checks that MessageResend repeats a request at a fixed period until the reply is dispatched, the
 * repeats run out or the account is reset. Time is simulated by running the Host, so the counts
 * are exact.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class ResendTests
{
    private const MessageMediatType Settled = MessageMediatType.pve_dungeon_settlement_ret;

    /// <summary>
    /// Execute doesn't send at once. With period 2 and 5 repeats it sends at 2, 4, 6, 8 and 10
    /// seconds and fails at 12, while a reply at 5 leaves just the repeats at 2 and 4.
    /// </summary>
    [Theory]
    [InlineData(2, 5, 0, 5, true)]
    [InlineData(3, 1, 0, 1, true)]
    [InlineData(2, 5, 5, 2, false)]
    public void A_request_is_repeated_until_its_reply_or_the_end(float period, int times, float replyAt, int repeats, bool fails)
    {
        Statics.Cover(typeof(Game).Assembly);
        using var host = new Host();
        var (sent, failed) = (0, false);
        MessageResend.Execute(Settled, () => sent++, () => failed = true, period, times);
        if (replyAt > 0)
        {
            host.Run(replyAt);
            MessageMediator.Dispatch(Settled, new CReadPacket());
        }
        else
        {
            // Stops just short of the failure, at 11.9 of 12 seconds or 5.9 of 6, to show that the
            // last repeat also gets a full period to be answered.
            host.Run((times + 1) * period - 0.1f);
            Assert.False(failed);
        }

        host.Run(20);
        Assert.Equal((repeats, fails), (sent, failed));
    }

    [Fact]
    public void The_next_account_repeats_nothing_of_the_last()
    {
        Statics.Cover(typeof(Game).Assembly);
        using var host = new Host();
        var sent = 0;
        MessageResend.Execute(Settled, () => sent++, null, 2, 5);
        host.Run(3);
        Statics.ResetAccount();
        host.Run(10);
        Assert.Equal(1, sent);
    }
}
