/*
 * Prepares a player with two waiting gifts and one collection left for the day, then checks the
 * claim buttons in the friends' panel before and after it is used. BeginAfter sets up the server's
 * state, and Claims reads the buttons from the rows on screen.
 */
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Play.Tests;

/// <summary>Energy from friends can be collected ten times a day; then no button promises more.</summary>
public sealed class FriendGiftTests : Journey
{
    private const int Level = 20;

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    [Fact]
    public void After_the_last_gift_of_the_day_the_others_wait()
    {
        BeginAfter(static turn =>
        {
            turn.Of<Belongings>().Level = Level;
            foreach (var friend in (ReadOnlySpan<long>)[901, 902])
            {
                // The friendship has to exist before its entry can be marked with a gift.
                Friends.Befriend(turn, friend);
                turn.Of<Bonds>().Friends[friend].HasGift = true;
            }

            (turn.Of<Bonds>().Day, turn.Of<Bonds>().Fetched) = (turn.Today, Friends.GiftsADay - 1);
        });
        Play("""
            tap Ways/FriendBtn
            wait UIFriendPanel
            pass 0.5
            tap UIFriendPanel/BoxGroup/Energy
            pass 1
            """);
        Assert.Equal([ButtonState.Normal, ButtonState.Normal], Claims());
        // Collects from 901 by a direct request instead of a tap.
        ClientSendDataMgr.GetSingle().GetFriendSend().GetOrGivePower(CFriendSend.Collect, 901);
        Play("pass 1\nsee UIFriendPanel/PowerView/Countdown 0/10");
        // One button is left and it is disabled: 901 no longer offers a claim, while 902 shows its
        // gift but can't give it today.
        Assert.Equal([ButtonState.Disabled], Claims());
    }

    /// <summary>
    /// Hidden rows and hidden buttons are skipped, so the number of states is also the number of
    /// claims on show.
    /// </summary>
    private static IEnumerable<ButtonState> Claims() => World.FindComponents<UiAddFriendItemView>()
        .Where(static row => row.Object.ActiveInTree && row.getBtn.Active).Select(static row => row.getBtn.GetComponent<GUISingleButton>()!.state);
}
