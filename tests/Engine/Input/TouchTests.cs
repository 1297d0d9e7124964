/*
 * Plays a pointer over a small scene and checks which object hears the press, the release and the
 * click. The constructor makes a host with a touch router and a scaled root, Box hangs touchable
 * squares under that root, and their notices write into one shared list. Tap and Drag move the
 * pointer through three frames, after which a test compares the list; other tests ask the router
 * directly through Find and IsTaken. A slider, a text input and a tween are tried on the same kind
 * of box.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class TouchTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly SceneObject root;
    /// <summary>
    /// Filled by the handlers that Box attaches, in the order in which the notices come. A test
    /// clears it before a second round, so that only new lines are compared.
    /// </summary>
    private readonly List<string> heard = [];

    public TouchTests()
    {
        // The host comes first, because scene objects are made without naming the host they belong
        // to.
        host = new Host(null, hands, new TouchRouter());
        // With this scale one unit under the root is one pixel, and the root lies at (640, 360). A
        // box at (x, y) is therefore touched at (640 + x, 360 + y).
        root = new SceneObject("UI Root") { LocalScale = new Vector3(2 / 720f) };
        root.AddComponent<Panel>();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void The_topmost_area_alone_takes_the_touch_and_keeps_it()
    {
        Box("below", 0, 0, 200, depth: 1);
        Box("above", 50, 0, 100, depth: 2);
        // Both squares cover x = 700: "below" spans 540 to 740 and "above" 640 to 740.
        Tap(640 + 60, 360);
        Assert.Equal(["press above", "release above", "click above"], heard);

        heard.Clear();
        // Begins at 580, where only "below" lies, and ends at 700, where "above" covers it. The
        // release still goes to the one that was pressed, and no click follows.
        Drag(new(640 - 60, 360), new(640 + 60, 360));
        Assert.Equal(["press below", "release below"], heard);
    }

    /// <summary>Nobody pays by a click that was meant for the button which opens the till.</summary>
    [Fact]
    public void Clicks_on_what_opens_something_press_nothing_in_it()
    {
        var till = Box("till", 0, 0, 100, depth: 2);
        till.Active = false;
        Notices.Of(Box("door", 0, 0, 100, depth: 1)).Click += _ => till.Active = true;
        // The first tap opens the till right over the door. The other seven land on the till and
        // have to stay silent, so the list holds the door's three lines and nothing else.
        for (var i = 0; i < 8; i++)
            Tap(640, 360);
        Assert.Equal(["press door", "release door", "click door"], heard);

        heard.Clear();
        host.Run(0.4f);
        Tap(640, 360);
        Tap(640, 360);
        Assert.Equal(2, heard.Count(static line => line == "click till"));
    }

    /// <summary>Nobody goes to a fight by a press that was meant for the town.</summary>
    [Fact]
    public void A_page_that_came_unasked_hears_no_press_before_it_was_seen()
    {
        Box("town", 0, 0, 100, depth: 1);
        Tap(640, 360);
        heard.Clear();
        TouchRouter.Spare(Box("card", 0, 0, 100, depth: 2), 1);
        TouchRouter.Spare(Box("another", 300, 0, 100, depth: 2)); // both are spared, each for its time
        // The card covers the town and swallows this tap: neither of the two hears it.
        Tap(640, 360);
        host.Run(0.7f);
        Tap(640, 360);
        Assert.Empty(heard);
        // After 0.7 s the card's own second was not yet over; with another 0.5 s it is.
        host.Run(0.5f);
        Tap(640, 360);
        Assert.Equal(["press card", "release card", "click card"], heard);
    }

    /// <summary>Who moves to one of two presents wants that one.</summary>
    [Fact]
    public void Whoever_has_moved_to_something_on_a_new_page_is_heard_sooner()
    {
        // Leaves the pointer at the centre before the card appears. The card spans 790 to 890, so
        // the tap at 840 is a real move to it.
        Tap(640, 360);
        TouchRouter.Spare(Box("card", 200, 0, 100, depth: 2));
        Tap(840, 360);
        Assert.Empty(heard);
        host.Run(0.3f);
        Tap(840, 360);
        Assert.Equal(["press card", "release card", "click card"], heard);
    }

    [Fact]
    public void A_close_button_touches_the_veil_that_closes_its_window()
    {
        var veil = Box("veil", 0, 0, 600, depth: 1);
        // The relay passes on the click alone: the veil hears no press and no release, and its
        // click comes after that of the cross.
        Box("cross", 100, 100, 40, depth: 2).AddComponent<ClickRelay>().To = veil;
        Tap(740, 460);
        Assert.Equal(["press cross", "release cross", "click cross", "click veil"], heard);
    }

    [Fact]
    public void Of_equal_depths_the_later_in_the_tree_lies_above()
    {
        var first = Box("first", 0, 0, 100, depth: 1);
        var second = Box("second", 0, 0, 100, depth: 1);
        // Read from parent to child, the tree runs first, inside, second, so second lies on top.
        // With second moved to the front it runs second, first, inside, and the child wins over
        // its parent.
        var inside = Box("inside", 0, 0, 50, depth: 1, first);
        Assert.Same(second, TouchRouter.Find(new(640, 360)));
        second.SiblingIndex = 0;
        Assert.Same(inside, TouchRouter.Find(new(640, 360)));
        inside.Active = false;
        Assert.Same(first, TouchRouter.Find(new(640, 360)));
    }

    [Fact]
    public void Turned_and_mirrored_objects_are_hit_where_the_eye_sees_them()
    {
        var box = Box("wide", 100, 0, 200, depth: 1);
        box.GetComponent<Widget>()!.Height = 20;
        // Turned by 90 degrees, the bar of 200 by 20 covers x from 90 to 110 and y from -100 to
        // 100. The point (740, 440) is (100, 80) and hits; (800, 360) is (160, 0), which only the
        // unturned bar would cover.
        box.LocalAngles = new Vector3(0, 0, 90);
        Assert.Same(box, TouchRouter.Find(new(740, 440)));
        Assert.Null(TouchRouter.Find(new(800, 360)));
        // Half a turn about the upright axis changes x to -x, so the bar is now met around 540
        // instead of 740.
        root.LocalAngles = new Vector3(0, 180, 0);
        Assert.Same(box, TouchRouter.Find(new(540, 440)));
    }

    [Fact]
    public void Points_are_taken_where_a_touch_would_meet_something()
    {
        var view = new SceneObject("view", root) { LocalAngles = new Vector3(0, 0, 30) };
        var panel = view.AddComponent<Panel>();
        (panel.Clip, panel.Region, panel.Depth) = (Clip.Soft, new Vector4(0, 0, 100, 100), 1);
        Box("row", 0, 0, 300, depth: 1, view);
        Box("mirrored", 200, 50, 80, depth: 1).LocalAngles = new Vector3(0, 180, 45);
        var taken = 0;
        for (var x = 400; x < 1000; x += 7)
        {
            for (var y = 200; y < 600; y += 7)
            {
                var isTaken = TouchRouter.Find(new(x, y)) != null;
                taken += isTaken ? 1 : 0;
                // IsTaken has to agree with Find at each point of the grid, inside and outside a
                // turned, clipped panel and a mirrored box.
                Assert.Equal(isTaken, TouchRouter.IsTaken([new(x, y)]));
            }
        }

        // Guards the comparison against being empty: among the 4988 points of the grid there must
        // be enough hits and enough misses.
        Assert.InRange(taken, 100, 2000);
        // One point that meets something is enough; the first and the last of these meet nothing.
        Assert.True(TouchRouter.IsTaken([new(0, 0), new(640, 360), new(1200, 700)]));
    }

    [Fact]
    public void What_a_panel_cuts_off_takes_no_touch()
    {
        var view = new SceneObject("view", root);
        var panel = view.AddComponent<Panel>();
        (panel.Clip, panel.Region, panel.Depth) = (Clip.Soft, new Vector4(0, 0, 100, 100), 1);
        var row = Box("row", 0, 0, 300, depth: 1, view);
        // The region is a centre and a size, so it ends 50 units from the middle. 680 is 40 units
        // out and hits; 700 is 60 out and misses, though the row itself reaches to 150.
        Assert.Same(row, TouchRouter.Find(new(680, 360)));
        Assert.Null(TouchRouter.Find(new(700, 360)));
    }

    [Fact]
    public void Sliders_follow_the_drag_and_tell_only_real_changes()
    {
        var slider = Box("slider", 0, 0, 200, depth: 1).AddComponent<Slider>();
        // Five steps allow 0, 0.25, 0.5, 0.75 and 1. The slider spans 540 to 740, so 560 is 0.1
        // and snaps to 0, while 690 is exactly 0.75.
        slider.Steps = 5;
        var told = new List<float>();
        slider.Changed = v =>
        {
            told.Add(v);
            // Writing the value back from within the notice must not raise the notice again.
            slider.Value = v;
        };
        Drag(new(560, 360), new(690, 360));
        Assert.Equal([0, 0.75f], told);
    }

    [Fact]
    public void Typing_goes_to_the_touched_input_within_its_limit()
    {
        var box = Box("name", 0, 0, 200, depth: 1);
        var input = box.AddComponent<TextInput>();
        input.Limit = 4;
        // Nothing has the focus yet, so these letters are lost. The input has no label at this
        // point either and must get along without one.
        hands.Type("no");
        host.Frame();
        Assert.Equal("", input.Value);
        input.Label = new SceneObject("label", box).AddComponent<Label>();
        Tap(640, 360);
        hands.Type("Rowan");
        host.Frame();
        Assert.Equal("Rowa", input.Value);
        // Pressed and released between two frames, the key still takes away one letter.
        hands.Press(Key.Backspace);
        hands.Release(Key.Backspace);
        host.Run(0.1f);
        Assert.Equal("Row", input.Value);
        // Held for a second, the key repeats and clears the three letters that are left.
        hands.Press(Key.Backspace);
        host.Run(1);
        Assert.Equal("", input.Value);
        hands.Release(Key.Backspace);
        hands.Type("[b]");
        host.Frame();
        // What was typed is shown escaped, so that the label doesn't read it as markup.
        Assert.StartsWith(Label.Escape("[b]"), input.Label.Text);
    }

    [Fact]
    public void A_tween_ends_once_and_can_go_back_from_its_end()
    {
        var tween = Box("box", 0, 0, 10, depth: 1).AddComponent<MoveTween>();
        tween.To = new Vector3(10, 0, 0);
        var ends = 0;
        tween.Finished = () => ends++;
        // The tween reaches its end while game time stands still, so it runs on real time.
        using (Time.Pause())
            host.Run(0.3f);
        Assert.Equal((10f, 1), (tween.Object.LocalPosition.X, ends));
        tween.PlayReverse();
        host.Run(0.1f);
        // Shows that the way back is a movement too and not a jump to the start.
        Assert.InRange(tween.Object.LocalPosition.X, 1, 9);
        host.Run(0.3f);
        Assert.Equal((0f, 2), (tween.Object.LocalPosition.X, ends));
    }

    /// <summary>
    /// Makes a square centred on (x, y) of its parent, the root if none is given, and notes its
    /// press, release and click in the list under its name.
    /// </summary>
    private SceneObject Box(string name, float x, float y, float size, int depth, SceneObject? parent = null)
    {
        var box = new SceneObject(name, parent ?? root) { LocalPosition = new Vector3(x, y, 0) };
        var widget = box.AddComponent<Widget>();
        (widget.Width, widget.Height, widget.Depth) = (size, size, depth);
        var notices = Notices.Of(box);
        notices.Click += o => heard.Add("click " + o.Name);
        notices.Press += (o, down) => heard.Add((down ? "press " : "release ") + o.Name);
        return box;
    }

    private void Tap(float x, float y) => Drag(new(x, y), new(x, y));

    /// <summary>
    /// Press, movement and release get a frame each, so the router sees them one by one. A tap is a
    /// drag that stays in its place.
    /// </summary>
    private void Drag(Vector2 from, Vector2 to)
    {
        hands.MovePointer(from);
        hands.Press();
        host.Frame();
        hands.MovePointer(to);
        host.Frame();
        hands.Release();
        host.Frame();
    }
}
