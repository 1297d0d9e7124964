/*
 * Plays the bag through the running game and checks what the client holds after a sale, an opened
 * chest, a lost reply and a restart. Requests go out through the send classes, and Host.Run must
 * pass some time before a result is read. Things turns the bag into a string that can be kept
 * across End and Begin, while Bag is fetched anew at each use. Ear wraps the connection for the
 * lost reply.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Heroes.Tests;

/// <summary>What a player does with the bag, and what is in it when the game was started again.</summary>
public sealed class BagTests : Journey
{
    private const int Nail = 102010100;
    private const int WoodenChest = 111000100;
    private const int GoldInChest = 500;

    private static BagData Bag => playerData.GetInstance().baginfo;

    [Fact]
    public void The_sums_are_right_after_the_game_was_started_again()
    {
        Begin();
        Play(Newcomer);
        var nails = GoodsDataOperation.Instance.GetItemCountById(Nail);
        // More than five are needed, so that the sale leaves some nails to count.
        Assert.True(nails > 5);
        ClientSendDataMgr.GetSingle().GetItemSend().SendSellItem([new object[] { (long)Nail, 5 }]);
        Host.Run(1);
        var price = GameLibrary.Instance().ItemStateList[Nail].sprice;
        Assert.Equal((nails - 5, 5L * price), (GoodsDataOperation.Instance.GetItemCountById(Nail), Bag.gold));

        ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(WoodenChest, "", 1);
        Host.Run(1);
        var things = Things();

        End();
        Begin();
        Play(Return);
        Assert.Equal((things, 5L * price + GoldInChest), (Things(), Bag.gold));
    }

    [Fact]
    public void What_a_chest_held_is_shown_and_counted_although_its_reply_was_lost()
    {
        Begin();
        var open = ClientNetMgr.GetSingle().Open;
        Ear? ear = null;
        // Each opening makes a new Ear, which hears until told otherwise, so a connection opened
        // after the deaf one was disposed can bring the news of the chest.
        ClientNetMgr.GetSingle().Open = (ip, port) => ear = new Ear(open(ip, port)!);
        Play(Newcomer);
        ear!.IsDeaf = true;
        var before = Things();
        ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(WoodenChest, "", 1);
        Host.Run(1);
        Assert.Equal((0L, before), (Bag.gold, Things()));
        ear.Dispose();
        Assert.True(Host.RunUntil(static () => Control.GetUIObject(UIPanelID.UITaskRewardPanel) != null, 20));
        Host.Run(1);
        Assert.Equal(GoldInChest, Bag.gold);
        Assert.NotEqual(before, Things());
    }

    [Fact]
    public void A_bag_of_two_thousand_stacks_needs_no_more_rows_than_one_of_fifty()
    {
        Begin();
        Play(Newcomer);
        Assert.Equal(Open(50), Open(2000));
        var panel = UIBagSystemCall.instance!;
        panel.scroView.MoveRelative(new System.Numerics.Vector3(0, 399 * panel.wrap.ItemSize, 0));
        Host.Run(0.5f);
        Assert.True(UIBagSystemMgr.Instance.goodsDataToUI.ContainsKey(UIBagSystemMgr.Instance.itemList[^1]));

        int Open(int stacks)
        {
            // Replaces the list in the game without asking the server; hiding and showing the
            // panel then makes it lay out the new number of stacks.
            Bag.itemlist = [.. Enumerable.Range(0, stacks).Select(static _ => new ItemData(Nail) { Count = 1 })];
            Control.HideGUI(UIPanelID.BagSysPanel);
            Host.Run(0.5f);
            Control.ShowGUI(UIPanelID.BagSysPanel, EnumOpenUIType.HalfOrChild, false, null);
            Host.Run(0.5f);
            return UIBagSystemCall.instance!.wrap.Object.ChildCount;
        }
    }

    /// <summary>A connection on which the game can stop hearing.</summary>
    private sealed class Ear(ITransport line) : ITransport
    {
        public bool IsDeaf { get; set; }

        public bool IsOpen => line.IsOpen;

        /// <summary>
        /// Zero bytes look like a quiet line, not a closed one, as IsOpen still answers for the
        /// real connection. Sending goes on, so the request for the chest gets out.
        /// </summary>
        public int Receive(Span<byte> into) => IsDeaf ? 0 : line.Receive(into);

        public int Send(ReadOnlySpan<byte> bytes) => line.Send(bytes);

        public void Dispose() => line.Dispose();
    }

    /// <summary>
    /// Sorted by id, so that a different order of stacks after a restart doesn't count as a
    /// difference.
    /// </summary>
    private static string Things() =>
        string.Join(", ", Bag.itemlist.OrderBy(static stack => stack.Id).Select(static stack => $"{stack.Id} x {stack.Count}"));
}
