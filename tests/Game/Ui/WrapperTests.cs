/*
 * Checks the wrappers that give sprites and labels the behaviour of buttons, boxes, lists, bars
 * and slots. Tests build a wrapper from a small template, touch it through Screen and compare what
 * its callbacks wrote into a shared list, which Heard joins and empties. Buttons share one pause
 * between clicks, so a tap waits 0.4 seconds unless a test sets another pause to try out that very
 * rule.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class WrapperTests : IDisposable
{
    private readonly Screen screen = new();
    private readonly List<string> told = [];

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// The last two columns are what a button and a sprite tell after one tap. They differ for Gray
    /// alone, where the button refuses and the sprite still answers.
    /// </summary>
    [Theory]
    [InlineData(ButtonState.Normal, "click", "click")]
    [InlineData(ButtonState.Disabled, "", "")]
    [InlineData(ButtonState.CanClickDisabled, "click", "click")]
    [InlineData(ButtonState.Gray, "", "click")]
    public void States_say_who_takes_clicks(ButtonState state, string button, string sprite)
    {
        var first = Make<GUISingleButton>("Sprite");
        (first.state, first.onClick) = (state, () => told.Add("click"));
        screen.Tap(first.Object);
        Assert.Equal(button, Heard());

        // Both widgets stand in the same place, so the first has to go before the second is
        // tapped.
        first.Object.Active = false;
        var second = Make<GUISingleSprite>("Sprite");
        // The template gives this sprite no hit area, so it needs one added before it can be
        // tapped.
        second.AddCollider();
        (second.state, second.onClick) = (state, () => told.Add("click"));
        screen.Tap(second.Object);
        Assert.Equal(sprite, Heard());
    }

    [Fact]
    public void Buttons_show_on_their_plates_what_they_can_do()
    {
        var button = Make<GUISingleButton>("Sprite");
        (button.spriteName, button.state) = ("button-primary", ButtonState.CanClickDisabled);
        Assert.Equal("button-quiet", button.spriteName);
        button.Sprite.SetEnabled(false);
        // Being off is shown by a plate of its own, so the sprite must not be greyed as well.
        Assert.Equal(("button-disabled", false), (button.spriteName, button.Sprite.Grey));

        // The panel has given it another plate meanwhile.
        button.spriteName = "button-secondary";
        button.Sprite.SetEnabled(true);
        button.state = ButtonState.Normal;
        // The name given while the button was off wins over the "button-primary" it had before.
        Assert.Equal("button-secondary", button.spriteName);
    }

    [Fact]
    public void A_button_that_stands_for_another_one_leaves_the_pause_to_it()
    {
        var (corner, mask) = (Make<GUISingleButton>("Sprite"), Make<GUISingleButton>("Sprite", 300));
        mask.onClick = () => told.Add("closed");
        // The corner button has no handler. If its own click began the shared pause, the one it
        // passes on would come too soon and be lost.
        corner.Object.AddComponent<ClickRelay>().To = mask.Object;
        screen.Tap(corner.Object);
        Assert.Equal("closed", Heard());
    }

    [Fact]
    public void All_buttons_share_one_pause_between_clicks()
    {
        var dead = Make<GUISingleButton>("Sprite", 300);
        dead.state = ButtonState.Disabled;
        var (left, right) = (Make<GUISingleButton>("Sprite", -200), Make<GUISingleButton>("Sprite"));
        left.onClick = () => told.Add("left");
        (right.index, right.onItemClick) = (3, i => told.Add($"right {i}"));
        // A tap on a disabled button must not begin the pause, or the left button, tapped right
        // after it, would stay silent.
        screen.Tap(dead.Object);
        screen.Tap(left.Object, pause: 0);
        // Falls into the pause begun by the left button and is dropped. The later tap waits long
        // enough, and the callback gets the index 3.
        screen.Tap(right.Object, pause: 0);
        Assert.Equal("left", Heard());
        screen.Tap(right.Object);
        Assert.Equal("right 3", Heard());
    }

    [Fact]
    public void A_pressed_button_grows_and_comes_back_also_when_it_dies_under_the_finger()
    {
        var button = Make<GUISingleButton>("Sprite");
        button.Object.LocalScale = new Vector3(1.2f, 1.2f, 1);
        screen.Press(button.Object);
        // Pressing sets a fixed scale instead of multiplying the 1.2 from before, which would give
        // 1.32.
        Assert.Equal(new Vector3(1.1f, 1.1f, 0), button.Object.LocalScale);
        // Disabled while the finger is down: the release must still bring the scale back, to one
        // and not to 1.2.
        button.state = ButtonState.Disabled;
        screen.Release();
        Assert.Equal(Vector3.One, button.Object.LocalScale);
    }

    /// <summary>
    /// Held for 0.3 seconds against a delay of 0.5, the down is never told, yet the up is. With an
    /// up delay of 1 the up has not been told when the test listens, right after the release.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0.1f, "down up")]
    [InlineData(0.5f, 0, 0.3f, "up")]
    [InlineData(0.5f, 0, 0.6f, "down up")]
    [InlineData(0.5f, 1, 0.6f, "down")]
    public void Long_presses_are_told_once(float downDelay, float upDelay, float held, string expected)
    {
        var button = Make<GUISingleButton>("Sprite");
        (button.PressDownDelayTime, button.PressUpDelayTime) = (downDelay, upDelay);
        button.onButtonPress = down => told.Add(down ? "down" : "up");
        screen.Press(button.Object);
        screen.Host.Run(held);
        screen.Release();
        Assert.Equal(expected, Heard());
    }

    [Fact]
    public void Tabs_are_selected_one_at_a_time()
    {
        var group = Boxes();
        // Choosing the first tab by code calls back just as a touch does.
        group.DefauleIndex = 1;
        Assert.Equal("1 True", Heard());
        Touch(group, 2);
        // Touching the selected tab again tells False, although the tab stays selected. Tab 1 told
        // nothing when it lost its place.
        Touch(group, 2);
        Assert.Equal("2 True,2 False", Heard());
        Assert.Equal([0, 0, 1], group.GetIndexList());
        // Moves the selection without a callback, as the empty Heard below shows.
        group.setMaskState(0);
        Assert.Equal([1, 0, 0], group.GetIndexList());
        Assert.Equal("", Heard());

        var left = Colour.FromBytes(255, 227, 194);
        // The selected tab has a white label, the others the tint above.
        Assert.Equal([Colour.White, left, left], group.GetBoxList().Select(b => b.Label!.Colour));
    }

    [Fact]
    public void Independent_boxes_show_what_they_tell_however_fast_they_are_touched()
    {
        var group = Boxes();
        group.State = CheckBoxGroupState.Mult;
        Touch(group, 0);
        // Comes within the pause after box 0, so it is dropped. The box must then neither call
        // back nor change its mark, or picture and callback would part ways.
        screen.Tap(group.GetBoxList()[1].Object, pause: 0);
        Touch(group, 2);
        Assert.Equal("0 True,2 True", Heard());
        Assert.Equal([1, 0, 1], group.GetIndexList());
        Assert.Equal([true, false, true], group.GetBoxList().Select(b => b.Mark!.Object.Active));
    }

    [Fact]
    public void A_drop_down_unfolds_lets_choose_and_folds_up()
    {
        // Floor and Item start hidden. Item is the pattern for the entries, and its own label
        // takes their text.
        var list = screen.Make(Screen.At(0, 0, Screen.Node("List", "Sprite", "GUISinglePopupList"),
            Screen.Node("Label", "Label"), Screen.Node("Arrow", "Sprite"), Hidden(Screen.At(0, -100, Screen.Node("Floor", "Sprite"))),
            Hidden(Screen.At(0, -100, Screen.Node("Item", "Sprite", "GUISingleButton"), Screen.Node("Label", "Label")))))
            .GetComponent<GUISinglePopupList>()!;
        list.onChange = i => told.Add($"chose {i}");
        list.AddItem(["one", "two", "three"]);
        var items = list.Object.Children.Where(c => c.Name.StartsWith("Item", StringComparison.Ordinal)).ToArray();
        // The first entry stands where the pattern stood and each next one 103 lower. Exactly
        // three are found, so no spare pattern is left among them.
        Assert.Equal([-100f, -203, -306], items.Select(i => i.LocalPosition.Y));
        Assert.Equal(324, list.Object.Find("Floor")!.GetComponent<Sprite>()!.Height);
        Assert.All(items, i => Assert.False(i.Active));
        Assert.Equal(["one", "two", "three"], items.Select(i => i.GetComponent<GUISingleButton>()!.text));

        screen.Tap(list.Object);
        Assert.All(items, i => Assert.True(i.Active));
        // Choosing the third entry tells its index, counted from 0, puts its text on the list and
        // folds it up.
        screen.Tap(items[2]);
        Assert.Equal("chose 2", Heard());
        Assert.Equal("three", list.Object.Find("Label")!.GetComponent<Label>()!.Text);
        Assert.All(items, i => Assert.False(i.Active));
    }

    /// <summary>
    /// The full bar is 100 wide, so 50 of 200 gives 25. STRING drops the fraction of 35.7. Above
    /// the maximum the caption goes on to 150 % while the bar stops at 100, and a maximum of 0
    /// gives 0 instead of a division by zero.
    /// </summary>
    [Theory]
    [InlineData(ProgressState.FLOAT, 50, 200, "25 %", 25)]
    [InlineData(ProgressState.STRING, 35.7f, 100, "35/100", 35)]
    [InlineData(ProgressState.FLOAT, 300, 200, "150 %", 100)]
    [InlineData(ProgressState.FLOAT, 5, 0, "0 %", 0)]
    public void Bars_show_a_value_of_a_maximum(ProgressState state, float value, float max, string caption, float width)
    {
        var bar = Bar();
        (bar.state, bar.onChange) = (state, share => told.Add(NumberText.Of(share)));
        bar.InValue(value, max);
        screen.Host.Run(0.1f);
        Assert.Equal(caption, bar.Object.Find("Label")!.GetComponent<Label>()!.Text);
        Assert.Equal(width, bar.Object.Find("up")!.GetComponent<Sprite>()!.Width);
        // The frames run above must not raise the callback again for the same value.
        Assert.Single(told);
    }

    [Fact]
    public void Slots_hand_their_picture_over_or_copy_it()
    {
        var (from, to) = (Make<GUISingleDragObject>("Sprite", -200), Make<GUISingleDragObject>("Sprite", 200));
        var (picture, target) = (from.GetComponent<Sprite>()!, to.GetComponent<Sprite>()!);
        (picture.SpriteName, picture.Atlas) = ("sword", new Atlas([], []));
        // With isReserve the source keeps its picture and the target gets a copy. Without it, the
        // drag leaves the source with no atlas.
        from.isReserve = true;
        screen.Drag(from.Object, to.Object);
        Assert.Equal(("sword", true, true), (target.SpriteName, target.Atlas != null, picture.Atlas != null));
        from.isReserve = false;
        screen.Drag(from.Object, to.Object);
        Assert.True(picture.Atlas == null && target.Atlas != null);
    }

    [Fact]
    public void Stars_change_by_number()
    {
        var group = screen.Make(Screen.At(0, 0, Screen.Node("Stars", "GUISingleSpriteGroup"),
            [.. Enumerable.Range(0, 5).Select(i => Screen.Node($"Star{i}", "Sprite", "GUISingleSprite"))])).GetComponent<GUISingleSpriteGroup>()!;
        // Of the first three stars, the one with index 1 gets "B" and the others "A". The rest are
        // turned off and have no picture name.
        group.IsShow("A", "B", 1, 3);
        Assert.Equal(["A", "B", "A", "", ""], group.Sprites.Select(s => s.spriteName));
        Assert.Equal([true, true, true, false, false], group.Sprites.Select(s => s.Object.Active));
        // Leaves star 4 as the one active: it is turned on, and the three shown before are turned
        // off.
        group.IsHide(4);
        Assert.Equal([4], group.Sprites.Where(s => s.Object.Active).Select(s => s.index));
    }

    /// <summary>
    /// Components are looked up by type name, so the name of T serves both as object name and as
    /// component name.
    /// </summary>
    private T Make<T>(string widget, float x = 0) where T : Component =>
        screen.Make(Screen.At(x, 0, Screen.Node(typeof(T).Name, widget, typeof(T).Name))).GetComponent<T>()!;

    private GUISingleCheckBoxGroup Boxes()
    {
        // The boxes stand at -150, 0 and 150, far enough apart for a tap to meet just one. The
        // marks start hidden.
        var boxes = Enumerable.Range(0, 3).Select(i => Screen.At(i * 150 - 150, 0, Screen.Node($"Box{i}", "Sprite", "GUISingleCheckBox"),
            Hidden(Screen.Node("mark", "Sprite")), Screen.Node("Label", "Label")));
        var group = screen.Make(Screen.At(0, 0, Screen.Node("Tabs", "GUISingleCheckBoxGroup"), [.. boxes])).GetComponent<GUISingleCheckBoxGroup>()!;
        group.onClick = (index, flag) => told.Add($"{index} {flag}");
        return group;
    }

    private GUISingleProgressBar Bar() => screen.Make(Screen.At(0, 0, Screen.Node("Bar", "Sprite", "GUISingleProgressBar"),
        Screen.Node("up", "Sprite"), Screen.Node("Label", "Label"))).GetComponent<GUISingleProgressBar>()!;

    private static TreeNode Hidden(TreeNode node)
    {
        node.Active = false;
        return node;
    }

    /// <summary>
    /// Uses the usual pause of Tap, so that a touch is not dropped for coming too soon after the
    /// last.
    /// </summary>
    private void Touch(GUISingleCheckBoxGroup group, int index) => screen.Tap(group.GetBoxList()[index].Object);

    private string Heard()
    {
        // Entries that contain a blank, such as "1 True", are joined by commas to keep them apart;
        // single words are joined by blanks. With nothing told the result is empty.
        var heard = string.Join(told.Exists(t => t.Contains(' ')) ? "," : " ", told);
        told.Clear();
        return heard;
    }
}
