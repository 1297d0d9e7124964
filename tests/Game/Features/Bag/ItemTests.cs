/*
 * Runs the game without sockets, feeds it server messages by number and checks the player's bag,
 * along with the item data and texts derived from table rows. The constructor registers the
 * message handlers and puts three items into GameLibrary, where ItemData looks them up. Messages
 * then go through the wire to the handlers, which change the bag that the tests read back as text
 * such as "104x99 103x3".
 */
namespace Harbour.Game.Tests;

/// <summary>Stacks, what they know of their items, and how the server's word changes them.</summary>
public sealed class ItemTests : IDisposable
{
    private const int Axe = 101, Button = 104, Piece = 103, Lost = 199;

    private readonly InGame game = new(overSockets: false);

    public ItemTests()
    {
        CHandleMgr.GetSingle().RegistAllHandle();
        Know(new() { props_id = Axe, types = 1, name = "Axe", grade = 7, piles = 10, icon_name = "axe", place = 2, props_lv = 6 });
        Know(new() { props_id = Button, types = 4, name = "Button", grade = 1, piles = 99, sprice = 5, icon_name = "coin", describe = "[N] or [N]" });
        // The fragment has no grade, level or place of its own, so the values a test sees there
        // must come from the axe its target_id points to.
        Know(new() { props_id = Piece, types = 29, name = "pieces", piles = 999, target_id = Axe, Synthetic_quantity = 20 });
    }

    private static BagData Bag => playerData.GetInstance().baginfo;

    private static GoodsDataOperation Goods => GoodsDataOperation.Instance;

    private static string Contents => string.Join(' ', Bag.itemlist.Select(static stack => $"{stack.Id}x{stack.Count}"));

    [Fact]
    public void Fragments_tell_about_what_they_become()
    {
        var piece = new ItemData(Piece);
        Assert.Equal((7, 6, 2, "zi"), ((int)piece.GradeTYPE, piece.Node.props_lv, piece.Node.place, piece.GradIconName));
        Assert.StartsWith("Axe", piece.Node.name);
        Assert.Contains("20", piece.Node.describe);

        // A table that leads in a circle ends nothing.
        Know(new() { props_id = Lost, types = 29, target_id = Lost, grade = 3 });
        // The row names itself as its target. The lookup must come to an end and keep the row's
        // own grade.
        Assert.Equal(3, new ItemData(Lost).Node.grade);
    }

    [Fact]
    public void A_stack_of_another_item_looks_like_that_one()
    {
        var stack = new ItemData(Axe);
        Assert.Equal(("axe", "zi"), (stack.IconName, stack.GradIconName));
        // Changing the id looks the item up again. An id without a row, such as 7 below, gives an
        // empty node and the plainest frame.
        stack.Id = Button;
        Assert.Equal(("coin", "bai"), (stack.IconName, stack.GradIconName));
        stack.Id = 7;
        Assert.Equal((0, 0, "bai"), (stack.Node.types, stack.Node.piles, stack.GradIconName));
    }

    [Fact]
    public void The_bag_follows_what_the_server_says()
    {
        // 1281 replaces the whole bag. The 120 buttons are cut to their pile limit of 99, and
        // entries with an amount of 0 or none make no stack.
        Say(1281, """{"ret":0,"item":[{"id":104,"at":120},{"id":103,"at":3},{"id":101,"at":0},{"id":104}]}""");
        Assert.Equal("104x99 103x3", Contents);
        // 1290 sets amounts and does not add to them: of the two entries for 103 the later one, 4,
        // stands. The new axe is placed before the older stacks.
        Say(1290, """{"ret":0,"item":[{"id":101,"at":2,"uid":""},{"id":103,"at":5},{"id":103,"at":4}]}""");
        Assert.Equal("101x2 104x99 103x4", Contents);
        Global.seletIndex = 4;
        Say(1290, """{"ret":0,"item":[{"id":104,"at":0},{"id":99,"at":0}]}""");
        // An amount of 0 removes the stack and puts the selection back to 0; the same for item 99,
        // which the bag does not hold, does no harm.
        Assert.Equal(("101x2 103x4", 0, 4, 0), (Contents, Global.seletIndex, Goods.GetItemCountById(Piece), Goods.GetItemCountById(Button)));
        Say(1281, """{"ret":-1}""");
        Assert.Equal("101x2 103x4", Contents);
        Say(1281, """{"ret":0,"item":[]}""");
        Assert.Empty(Bag.ItemDic);
    }

    [Fact]
    public void Gold_that_is_no_amount_changes_nothing()
    {
        Say(1282, """{"ret":0,"gold":4000000000}""");
        // Amounts above 2,100,000,000 are cut to that number, which still fits an int.
        Assert.Equal(2_100_000_000, Bag.gold);
        using var log = new LogLines();
        Say(1282, """{"ret":0,"gold":"much"}""");
        Assert.Equal(2_100_000_000, Bag.gold);
    }

    [Fact]
    public void Used_things_show_what_they_gave()
    {
        playerData.GetInstance().selfData.expPool = 50;
        Say(1283, """{"ret":0,"expsPool":80,"item":[{"id":104,"at":3},{"at":2}]}""");
        // The new pool of 80 replaces the old one, whose 50 is kept in beforeExpCount. The things
        // listed are shown in a panel but do not enter the bag.
        Assert.Equal((80, 50), (playerData.GetInstance().selfData.expPool, SocietyManager.Single().beforeExpCount));
        Assert.True(InGame.IsOpen(UIPanelID.UITaskRewardPanel));
        Assert.Empty(Bag.itemlist);
    }

    [Theory]
    [InlineData(114000100, MoneyType.Gold)]
    [InlineData(124002013, MoneyType.SoulBoxScroll)]
    [InlineData(114000300, MoneyType.None)]
    [InlineData(0, MoneyType.None)]
    public void Some_items_stand_for_money(long item, MoneyType money) => Assert.Equal(money, Goods.GetMoneyType(item));

    [Fact]
    public void Selling_takes_from_the_last_stack_that_has_enough()
    {
        Bag.itemlist.AddRange([new(Button) { Count = 9 }, new(Button) { Count = 3 }]);
        Goods.SaleGood(Button, "", 5);
        // The last stack has only 3, so the 5 come from the stack of 9. The next sale takes
        // exactly 3, which empties the last stack and removes it.
        Assert.Equal("104x4 104x3", Contents);
        Goods.SaleGood(Button, "", 3);
        Assert.Equal("104x4", Contents);
        Goods.SaleGood(Button, "", 5);
        // No single stack has 5, so nothing is sold. Both [N] marks in the description become the
        // selling price.
        Assert.Equal(("104x4", "5 or 5"), (Contents, Goods.ConvertGoodsDes(Bag.itemlist[0])));
    }

    /// <summary>
    /// The steps count from the grade at which a colour begins: 16 opens a new colour without
    /// steps, and 21 is five above it.
    /// </summary>
    [Theory]
    [InlineData(1, "[ffffff]", "")]
    [InlineData(14, "[FFB054]", "+3")]
    [InlineData(16, "[FF8F82]", "")]
    [InlineData(21, "[FF8F82]", "+5")]
    public void Heroes_wear_the_colour_of_their_grade(int grade, string colour, string steps) =>
        Assert.Equal((colour, steps), (Goods.GetHeroNameColorByGrade(grade), Goods.GetHeroDetailGrade(grade)));

    public void Dispose() => game.Dispose();

    private static void Know(ItemNodeState row) => GameLibrary.Instance().ItemStateList[row.props_id] = row;

    /// <summary>
    /// Lets the game run on by 0.1 after sending, so the caller looks at the state after that step.
    /// </summary>
    private void Say(uint id, string body)
    {
        game.Wire.Send(Wire.Frame(id, body));
        game.Pass(0.1f);
    }
}
