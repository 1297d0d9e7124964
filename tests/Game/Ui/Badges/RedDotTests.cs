/*
 * Checks the badges that tell the player where something waits. The first class drives a
 * RedDotModule alone: keys are added, SetUp closes the tree, leaf values are set, and Update works
 * out the groups and tells the observers. The second class fills the data tables, starts
 * GameRedDot so that its tree is built from them, and feeds server messages to a RedDotHandle. Its
 * results are read from the shared GameRedDot.RedDotMgr, and a frame or more of the host must run
 * before changes show.
 */
using Harbour.Engine;
using Oremond;
using PB_Datas;

namespace Harbour.Game.Tests;

/// <summary>The tree of badges by itself.</summary>
public sealed class RedDotModuleTests
{
    private readonly RedDotModule tree = new();

    [Fact]
    public void Groups_follow_their_leaves_from_below_once_a_pass()
    {
        // Groups may name keys that don't exist yet, since dependencies are resolved in SetUp.
        tree.AddNonLeaf("all", NonLeafOperation.Sum, ["sum", "any", "c"]);
        // The key "a" is listed twice but counts once, as the dependencies and the sum of 5 below
        // show.
        tree.AddNonLeaf("sum", NonLeafOperation.Sum, ["a", "b", "a"]);
        tree.AddNonLeaf("any", NonLeafOperation.Or, ["a", "b"]);
        // The empty key ends the list, so "d" behind it is never added.
        tree.AddLeaves(["a", "b", "c", "", "d"]);
        tree.SetUp();
        Assert.False(tree.HasNode("d"));
        Assert.Equal(["a", "b"], tree.GetDependencies("sum")!);
        Assert.Equal(["sum", "any"], tree.GetReverseDependencies("a")!);

        var heard = new Listener();
        foreach (var key in new[] { "a", "sum", "any", "all" })
            tree.AddObserver(key, heard);
        tree.SetLeafValue("a", 2);
        tree.SetLeafValue("b", 3);
        // A negative value is ignored, so b stays at 3. So is the next call, because "sum" is a
        // group and can't be set by hand.
        tree.SetLeafValue("b", -1);
        tree.SetLeafValue("sum", 9);
        // Adding an observer tells it the current value at once. The values set since then wait
        // for Update.
        Assert.Equal("a0 sum0 any0 all0", heard.Take());
        tree.Update();
        // With a = 2 and b = 3 the sum is 5 and the or is 1, so together with c = 0 the top shows
        // 6.
        Assert.Equal("a2 sum5 any1 all6", heard.Take());
        Assert.True(tree.RemoveObserver("all", heard));
        tree.SetLeafValue("a", 4);
        // Now 4 + 1 is again 5 and the or is still 1, so those groups haven't changed and their
        // observers hear nothing.
        tree.SetLeafValue("b", 1);
        tree.Update();
        Assert.Equal("a4", heard.Take());
    }

    [Fact]
    public void An_observer_may_set_badges_and_one_that_is_gone_is_dropped()
    {
        tree.AddLeaves(["a", "b"]);
        tree.SetUp();
        var gone = new Listener { IsGone = true };
        tree.AddObserver("b", gone);
        var heard = new Listener();
        tree.AddObserver("b", heard);
        // Sets another leaf in the middle of an update. Two updates follow, so the test accepts
        // the new value of b in either of them.
        tree.AddObserver("a", new Listener { Then = value => tree.SetLeafValue("b", value) });
        tree.SetLeafValue("a", 7);
        tree.Update();
        tree.Update();
        Assert.Equal("b0 b7", heard.Take());
        // It heard the value on being added, but IsGone keeps it from hearing the change to 7.
        Assert.Equal("b0", gone.Take());
    }

    [Fact]
    public void An_observer_that_fails_keeps_no_badge_from_the_others()
    {
        tree.AddLeaf("a");
        tree.AddNonLeaf("all", NonLeafOperation.Sum, ["a"]);
        tree.SetUp();
        var heard = new Listener();
        // Being added with value 0 is harmless, as 1 / -1 works. The later change to 1 divides by
        // zero and throws.
        tree.AddObserver("a", new Listener { Then = value => _ = 1 / (value - 1) });
        tree.AddObserver("a", heard);
        tree.AddObserver("all", heard);
        using var log = new LogLines();
        tree.SetLeafValue("a", 1);
        tree.Update();
        Assert.Equal("a0 all0 a1 all1", heard.Take());
        Assert.Single(log.Errors);
    }

    [Fact]
    public void A_wrong_tree_is_refused_and_can_be_mended()
    {
        tree.AddLeaf("leaf");
        Assert.Throws<ArgumentException>(() => tree.AddLeaf("leaf"));
        // Empty keys don't count as dependencies, and a group without any is refused.
        Assert.Throws<InvalidOperationException>(() => tree.AddNonLeaf("empty", NonLeafOperation.Or, [""]));
        Assert.Throws<ArgumentException>(() => tree.AddNonLeaf("odd", (NonLeafOperation)7, ["leaf"]));
        // Values can't be read before SetUp has succeeded.
        Assert.Throws<InvalidOperationException>(() => tree.GetValue("leaf"));
        tree.AddNonLeaf("group", NonLeafOperation.Sum, ["late"]);
        using (var log = new LogLines())
        {
            Assert.Throws<KeyNotFoundException>(tree.SetUp);
            Assert.Equal(["Key [late] in [group]'s dependencies doesn't exist."], log.Errors);
        }

        // The failed SetUp leaves the tree open, so the missing key can be added and SetUp called
        // again. Only after a success is another call refused.
        tree.AddLeaf("late");
        tree.SetUp();
        Assert.Throws<InvalidOperationException>(tree.SetUp);

        var circle = new RedDotModule();
        circle.AddNonLeaf("x", NonLeafOperation.Sum, ["y"]);
        circle.AddNonLeaf("y", NonLeafOperation.Sum, ["x"]);
        // The message ends with the keys that form the circle, so the faulty entries can be found.
        Assert.EndsWith("\n[y, x]", Assert.Throws<InvalidOperationException>(circle.SetUp).Message);
    }

    private sealed class Listener : IRedDotObserver
    {
        private readonly List<string> heard = [];

        public bool IsGone { get; set; }

        /// <summary>
        /// Runs after the call has been noted, so a listener that throws or sets values has still
        /// recorded what it heard.
        /// </summary>
        public Action<int>? Then { get; init; }

        public void OnChange(string key, int value)
        {
            heard.Add(key + value);
            Then?.Invoke(value);
        }

        /// <summary>
        /// Empties the list as well, so each assertion sees only what came since the one before.
        /// </summary>
        public string Take()
        {
            var all = string.Join(' ', heard);
            heard.Clear();
            return all;
        }
    }
}

/// <summary>What the server says becomes badges.</summary>
public sealed class RedDotMessageTests : IDisposable
{
    /// <summary>Midnight where the player lives.</summary>
    private static readonly long Today = new DateTimeOffset(new DateTime(2026, 1, 5, 0, 0, 0, DateTimeKind.Local)).ToUnixTimeSeconds();

    private readonly Host host;
    private readonly RedDotHandle handle = new(null);

    public RedDotMessageTests()
    {
        Statics.Cover(typeof(Game).Assembly);
        host = new Host();
        Add(new AchieveAllNode { achievements_id = 5, type = 1 }, 5);
        Add(new AchieveAllNode { achievements_id = 6, type = 2 }, 6);
        Add(new ReChargeNode { id = 12, type = 6 }, 12);
        Add(new ReChargeNode { id = 13, type = 6 }, 13);
        Add(new MealAttrNode { id = 1, startTime = 12, endTime = 14, releassed = 1 }, 1);
        Add(new MealAttrNode { id = 2, startTime = 18, endTime = 20, releassed = 1 }, 2);
        // Day 1 has the types 1 and 2, day 2 has type 3. Detail 31 is of type 1 and detail 32 of
        // type 3, so on the first day only 31 may light a badge even if the server reports both.
        var first = new CarnivalTarget { ID = 1, day = 1, type = new() };
        first.type.value.AddRange([1, 2]);
        var second = new CarnivalTarget { ID = 2, day = 2, type = new() };
        second.type.value.Add(3);
        DatasManager.Instance.Store(new CarnivalTargettable { tlist = { first, second } });
        DatasManager.Instance.Store(new CarnivalTargetDetailtable { tlist = { new() { ID = 31, type = 1 }, new() { ID = 32, type = 3 } } });
        GameLibrary.Instance().ItemStateList[109000100] = new() { props_id = 109000100, types = 22 };
        // The tables must be filled before the loading event below, because leaves such as
        // Achieve_Leaf_5 are named after their rows.
        GameRedDot.Startup();
        // The event is sent twice on purpose. The second one must not add the same keys again,
        // which the tree would refuse.
        EventManager.Instance.Trigger(new EventLoadDatumFinish());
        EventManager.Instance.Trigger(new EventLoadDatumFinish());
    }

    private static RedDotManager Tree => GameRedDot.RedDotMgr!;

    public void Dispose() => host.Dispose();

    /// <summary>
    /// The expected keys leave out "Red_" and carry their value only above 1. Two gifts and three
    /// levels, for example, give Welfare_Root_NonLeaf=5. An empty string means that no badge at all
    /// is lit.
    /// </summary>
    [Theory]
    [InlineData("""{"50000":{"data":[5],"level_reward":[2]}}""", "Achieve_Leaf_5 Achieve_Reward_Leaf Achieve_NonLeaf_1 Achieve_Root_NonLeaf=2")]
    [InlineData("""{"70100":{"signin_count":8,"accum_reward":1,"signin_date":TODAY}}""", "Welfare_Sign_Leaf_1 Welfare_Sign_Leaf_2 Welfare_Sign_NonLeaf=2 Welfare_Root_NonLeaf=2")]
    [InlineData("""{"70300":[2,5],"70400":[1,2,3]}""", "Welfare_Gift_Leaf_2 Welfare_Gift_Leaf_5 Welfare_Level_Leaf_RedNum=3 Welfare_Root_NonLeaf=5")]
    [InlineData("""{"80000":{"time":TODAY}}""", "BlackMarket_Root_Leaf")]
    [InlineData("""{"100100":{"12":0,"13":1,"99":0}}""", "SuperWelfare_DoubleCharge_Leaf_12 SuperWelfare_Root_NonLeaf")]
    [InlineData("""{"100200":{"7":0,"8":1}}""", "SuperWelfare_MonthCard_Leaf")]
    [InlineData("""{"100400":{"recharge_time":0,"state":[{"rewarded":0,"index":1,"extraState":1},{"rewarded":-1,"index":2,"extraState":0}]}}""", "SuperWelfare_DayCharge_Leaf_0 SuperWelfare_DayCharge_Leaf_2 SuperWelfare_DayCharge_NonLeaf=2")]
    [InlineData("""{"130000":{"add":["109000100"]}}""", "Item_Leaf_109000100 Item_Consume_NonLeaf Item_Root_NonLeaf Equip_Root_NonLeaf")]
    [InlineData("""{"130000":{"add":["109000100"],"del":["109000100"]},"190100":{}}""", "")]
    [InlineData("""{"150000":{"create_time":TODAY,"data":[31,32],"target_reward":1}}""", "Carnival_Leaf_31 Carnival_Type_NonLeaf_1 Carnival_Day_NonLeaf_1 Carnival_TargetReward_Leaf Carnival_Root_NonLeaf=2")]
    [InlineData("""{"250000":{"normal":2,"attach":1}}""", "Mail_Root_Leaf=3")]
    public void Functions_light_their_badges(string info, string lit)
    {
        Hear(info, Today + 100);
        // The value is part of the text, so a group with the wrong count doesn't match its
        // expected entry.
        var shown = Tree.Module!.GetNodeKeys().Where(static k => Tree.GetValue(k) > 0)
            .Select(static k => k["Red_".Length..] + (Tree.GetValue(k) > 1 ? "=" + Tree.GetValue(k) : "")).ToHashSet();
        // Checks one direction only: further badges may be lit without failing the test, unless
        // none is expected.
        Assert.All(lit.Split(' ', StringSplitOptions.RemoveEmptyEntries), key => Assert.Contains(key, shown));
        Assert.Equal(lit.Length > 0, shown.Count > 0);
    }

    [Fact]
    public void Badges_come_and_go_with_the_time_also_after_a_log_out()
    {
        var info = """{"70200":{"conf_id":0},"90000":{"gold_time":NOON,"gold_val":1,"gold_max_val":5,"diamond_time":0}}""";
        // The message arrives 3 seconds before noon, when the first meal starts and the gold
        // becomes due. After 1.5 seconds only the diamonds count, and after 2 more noon has passed
        // and both others have joined.
        Hear(info, Today + 12 * 3600 - 3);
        host.Run(1.5f);
        Assert.Equal((0, 1), (Tree.GetValue(RedDotEnum.Red_Welfare_Root_NonLeaf), Tree.GetValue(RedDotEnum.Red_Altar_Root_NonLeaf)));
        host.Run(2);
        Assert.Equal((1, 2), (Tree.GetValue(RedDotEnum.Red_Welfare_Root_NonLeaf), Tree.GetValue(RedDotEnum.Red_Altar_Root_NonLeaf)));

        Tree.ForgetAccount();
        // Time runs on after the log-out to show that no pending timer lights a badge of the
        // forgotten account.
        host.Run(2);
        Assert.Equal((0, 0), (Tree.GetValue(RedDotEnum.Red_Welfare_Root_NonLeaf), Tree.GetValue(RedDotEnum.Red_Altar_Root_NonLeaf)));
        // The clock must work again for the next login, so the meal lights up once more.
        Hear(info, Today + 12 * 3600);
        host.Run(1.5f);
        Assert.Equal(1, Tree.GetValue(RedDotEnum.Red_Welfare_Root_NonLeaf));
    }

    [Fact]
    public void A_badge_shows_its_number_and_a_closed_panel_is_forgotten()
    {
        var button = new SceneObject("MailBtn");
        // The observer looks for a child "RedDot" under the button and shows the number in the
        // label below it.
        var count = new SceneObject("Count", new SceneObject("RedDot", button)).AddComponent<Label>();
        Tree.AddObserver(RedDotEnum.Red_Mail_Root_Leaf, new CommonRedDotObserver(button));
        // Hidden as soon as the observer is added, because the value is still 0.
        Assert.False(button.Find("RedDot")!.Active);
        Hear("""{"250000":{"normal":2,"attach":1}}""", Today);
        Assert.Equal((true, "3"), (count.Object.ActiveInTree, count.Text));
        // The observer is still registered when its button dies. The next message changes the
        // value, and the test passes if nothing throws.
        button.DestroyNow();
        Hear("""{"250000":{"normal":0,"attach":0}}""", Today);
    }

    private static void Add<T>(T row, long id) where T : QvDataNodeBase, new() => QvDataNodeTable<T>.GetSingleton().AddData(id, row);

    /// <summary>
    /// Plays a message from the server without a connection: it builds the frame, parses it and
    /// hands it straight to the handler. The words TODAY and NOON stand in the test data because
    /// attributes take only constants, and they become seconds here.
    /// </summary>
    private void Hear(string info, long now)
    {
        info = info.Replace("TODAY", $"{Today}").Replace("NOON", $"{Today + 12 * 3600}");
        var frame = Wire.Frame(MessageID.red_point_info_ret, $$"""{"ret":0,"time":{{now}},"info":{{info}}}""");
        var packet = new CReadPacket(frame, frame.Length);
        packet.ReadData();
        Assert.True(handle.FetchRedDotInfoReturn(packet));
        // The handler only sets leaves. This frame lets the tree pass them on to groups and
        // observers.
        host.Frame();
    }
}
