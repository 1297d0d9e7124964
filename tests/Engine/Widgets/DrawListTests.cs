/*
 * Checks how a DrawList turns panels and widgets into ordered quads and batches. The fields set up
 * a host, a root, one list and two atlases; AddPanel and Add build the tree, and Update refreshes
 * the list and picks out one panel's drawing. Widgets are told apart by the red of their colour,
 * which Reds reads back in drawing order. A drawing's Version counts how often its quads were
 * rebuilt, and several tests rest on it. Changes to the tree reach the drawings no earlier than
 * the next call of list.Update.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class DrawListTests : IDisposable
{
    /// <summary>
    /// Fields are set from top to bottom, so the host is there before the root and its objects are
    /// made.
    /// </summary>
    private readonly Host host = new();
    private readonly UiRoot root = UiRoot.Make();
    private readonly DrawList list = new();
    private readonly Atlas plates = MakeAtlas();
    /// <summary>
    /// Looks just like the plates but is an atlas of its own, so sprites from the two can't share a
    /// batch.
    /// </summary>
    private readonly Atlas icons = MakeAtlas();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Widgets_draw_by_depth_and_equal_ones_in_the_order_of_the_tree()
    {
        var panel = AddPanel(0);
        Add(panel, 5, Colour.FromBytes(3, 0, 0));
        // Far below what 16 bits can hold, so depths must not be cut to a short when they are
        // sorted.
        Add(panel, -40000, Colour.FromBytes(1, 0, 0));
        Add(panel, 5, Colour.FromBytes(4, 0, 0));
        Add(panel, 0, Colour.FromBytes(2, 0, 0));
        // The two at depth 5 keep the order in which they were added, 3 before 4.
        Assert.Equal([1, 2, 3, 4], Reds());
    }

    [Fact]
    public void Panels_draw_by_depth_whatever_their_nesting()
    {
        var upper = AddPanel(10);
        var lower = AddPanel(-3, upper.Object);
        Add(upper, 0, Colour.FromBytes(2, 0, 0));
        // A depth of 99 counts within its own panel alone: the panel at -3 still lies below the
        // one at 10, even as its child.
        Add(lower, 99, Colour.FromBytes(1, 0, 0));
        Assert.Equal([1, 2], Reds());
        lower.Depth = 11;
        Assert.Equal([2, 1], Reds());
        lower.Enabled = false;
        Assert.Equal([2], Reds());
    }

    [Fact]
    public void What_lies_below_a_solid_picture_as_large_as_the_screen_is_left_out()
    {
        Add(AddPanel(0), 0, Colour.White);
        var page = AddPanel(5);
        Add(page, -1, Colour.White);
        var back = new SceneObject("Back", page.Object).AddComponent<Picture>();
        (back.Texture, back.Depth) = (new Wall(), 0);
        // Exactly as large as the screen, so the slightest shift leaves a strip uncovered.
        back.Resize(Input.ScreenWidth, Input.ScreenHeight);
        Add(page, 1, Colour.White);
        Assert.True(Fills());
        // Lowest names the panel and the batch at which drawing may begin. In the page the sprite
        // at -1 is batch 0 and the picture batch 1, so everything before that pair can be left
        // out.
        Assert.Equal((list.Panels.ToList().FindIndex(p => p.Panel == page), 1), list.Lowest);
        // From here each condition is broken by itself and then restored: a see-through panel, a
        // see-through picture, one moved by 4, and a hidden page. Where nothing covers the screen,
        // Lowest falls back to (0, 0) and everything is drawn.
        page.Alpha = 0.9f;
        Assert.False(Fills());
        Assert.Equal((0, 0), list.Lowest);
        page.Alpha = 1;
        back.Alpha = 0.9f;
        Assert.False(Fills());
        back.Alpha = 1;
        Assert.True(Fills());
        back.Object.LocalPosition = new Vector3(4, 0, 0);
        Assert.False(Fills());
        back.Object.LocalPosition = default;
        page.Object.Active = false;
        Assert.False(Fills());

        bool Fills()
        {
            list.Update();
            return list.FillsTheScreen;
        }
    }

    /// <summary>Batches may reorder what doesn't touch; what overlaps keeps its order.</summary>
    [Fact]
    public void Few_batches_never_swap_widgets_that_overlap()
    {
        var panel = AddPanel(0);
        // A fixed seed, so each run gets the same layout and a failure can be repeated.
        var chance = new Random(7);
        for (var i = 0; i < 250; i++)
        {
            // The red holds the widget's number, which is also its depth. A byte is enough for the
            // 250 of them.
            var sprite = Add(panel, i, Colour.FromBytes((byte)i, 0, 1));
            sprite.Atlas = chance.Next(2) == 0 ? plates : icons;
            sprite.Resize(chance.Next(10, 90), chance.Next(10, 90));
            sprite.Object.LocalPosition = new Vector3(chance.Next(-640, 640), chance.Next(-1500, 360), 0);
        }

        list.Update();
        var drawing = list.Panels.Single(p => p.Panel == panel);
        var quads = new List<(int Number, Vector3 Low, Vector3 High)>();
        // A quad has four corners in a row, of which the first and the third lie opposite each
        // other and give its box.
        for (var q = 0; q < drawing.Corners.Length; q += 4)
            quads.Add((drawing.Corners[q].Colour.R, drawing.Corners[q].Position, drawing.Corners[q + 2].Position));
        Assert.Equal(250, quads.Count);
        // Two atlases need at least 2 batches. Strict order would change between them at about
        // every second sprite, so at most 80 shows that quads were gathered.
        Assert.InRange(drawing.Batches.Count, 2, 80);
        for (var a = 0; a < quads.Count; a++)
        {
            for (var b = a + 1; b < quads.Count; b++)
            {
                // Strict comparisons: quads that just share an edge don't overlap and may change
                // places.
                var overlap = quads[a].Low.X < quads[b].High.X && quads[b].Low.X < quads[a].High.X
                    && quads[a].Low.Y < quads[b].High.Y && quads[b].Low.Y < quads[a].High.Y;
                // Quads are listed in drawing order, so a comes before b. Where they overlap, a
                // must be the one with the lower number.
                Assert.False(overlap && quads[a].Number > quads[b].Number, $"{quads[a]} lies under {quads[b]}");
            }
        }
    }

    [Fact]
    public void A_list_of_rows_takes_one_batch_of_plates_and_one_of_letters()
    {
        var panel = AddPanel(0);
        for (var i = 0; i < 40; i++)
        {
            var row = Add(panel, i * 2, Colour.White);
            row.Resize(500, 72);
            // Rows are 72 high and 80 apart, which leaves a gap of 8. As no row touches another,
            // all plates may be drawn before all letters; by depth alone, plates and letters would
            // alternate through 80 batches.
            row.Object.LocalPosition = new Vector3(0, 300 - i * 80, 0);
            var text = new SceneObject("Name", row.Object).AddComponent<Label>();
            (text.Text, text.Depth, text.Width) = ($"Row {i}", i * 2 + 1, 300);
        }

        list.Update();
        Assert.Equal(2, list.Panels.Single(p => p.Panel == panel).Batches.Count);
    }

    [Fact]
    public void An_unchanged_screen_costs_no_memory_and_a_moved_panel_keeps_its_quads()
    {
        var panel = AddPanel(0);
        var widgets = Enumerable.Range(0, 200).Select(i => Add(panel, i, Colour.White)).ToList();
        var drawing = Update(panel);
        // One change and one more update before measuring, so that what a first rebuild allocates
        // isn't counted.
        widgets[0].Object.LocalPosition = Vector3.One;
        list.Update();
        var before = GC.GetAllocatedBytesForCurrentThread();
        var version = drawing.Version;
        for (var i = 0; i < 50; i++)
        {
            // Moving or fading a whole panel, even down to an alpha of 0, must leave its quads
            // alone, so the version stays.
            panel.Object.LocalPosition = new Vector3(i, 0, 0);
            panel.Alpha = i / 50f;
            list.Update();
        }

        var afterMoves = drawing.Version;
        for (var i = 0; i < 50; i++)
        {
            // Each step moves another widget and so costs exactly one rebuild, 50 in all, which
            // must get by with the memory it already has.
            widgets[i].Object.LocalPosition = new Vector3(i, 1, 0);
            list.Update();
        }

        // Read before the list of changes below is built, as its array and lambdas take memory
        // themselves.
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal((version, version + 50), (afterMoves, drawing.Version));
        version += 50;

        // Each of these changes must be noticed by the next update and cause one rebuild, neither
        // none nor two. They build on one another: widget 3 is recoloured, moved and raised before
        // it is switched off.
        foreach (var change in new Action[]
        {
            () => widgets[3].Colour = Colour.Black,
            () => widgets[3].Object.LocalPosition += Vector3.UnitX,
            () => widgets[3].Depth = 1000,
            () => widgets[3].Enabled = false,
            () => widgets[4].Object.Active = false,
            () => widgets[5].Object.SetParent(widgets[6].Object),
            () => widgets[6].Alpha = 0.5f,
            () => widgets[7].Destroy(),
        })
        {
            change();
            list.Update();
            Assert.Equal(++version, drawing.Version);
        }
    }

    [Fact]
    public void Fading_reaches_everything_below()
    {
        var outer = AddPanel(0);
        var above = Add(outer, 0, Colour.White);
        var inner = AddPanel(1, above.Object);
        var below = Add(outer, 0, Colour.White, above.Object);
        (outer.Alpha, above.Alpha, below.Alpha, inner.Alpha) = (0.5f, 0.5f, 0.5f, 0.5f);
        // Corner 4 begins the second quad, which is the lower sprite. Its alpha is 0.5 * 0.5 =
        // 0.25 of 255, rounded to 64: the panel's own alpha isn't part of the quads, so that a
        // panel can fade without a rebuild.
        Assert.Equal(64, Update(outer).Corners[4].Colour.A);
        // The drawing's alpha takes in all that lies above the inner panel: outer, sprite and
        // itself, 0.5 * 0.5 * 0.5.
        Assert.Equal(0.125f, Update(inner).Alpha);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(180)]
    public void Panels_clip_what_leaves_them_and_those_around_them(float turn)
    {
        var outer = AddPanel(0);
        (outer.Clip, outer.Region, outer.Softness) = (Clip.Soft, new Vector4(0, 0, 200, 200), new Vector2(10, 10));
        // The offset of 50 moves the inner region, 100 wide, to x from 0 to 100, while the outer
        // one ends at 100 on every side.
        var inner = AddPanel(1, outer.Object);
        (inner.Clip, inner.Region, inner.ClipOffset) = (Clip.Hard, new Vector4(0, 0, 100, 1000), new Vector2(50, 0));
        outer.Object.LocalAngles = new Vector3(0, turn, 0);
        var clips = Update(inner).Clips;
        // At x = -1 the inner panel cuts, at 101 both do. At y = 95 the point is 5 inside the
        // outer edge, half of the softness of 10, so half is left; at 101 it is outside.
        Assert.Equal([0f, 1f, 0f, 0.5f, 0f], new[] { (-1, 0), (1, 0), (101, 0), (50, 95), (50, 101) }.Select(p => ShareAt(p.Item1, p.Item2)));

        float ShareAt(float x, float y)
        {
            // Points are given in the outer panel's own space, so the same shares must come out
            // when it is turned by 180 degrees. The clips' shares are multiplied, so a single 0
            // hides the point.
            var point = outer.Object.ToWorld(new Vector3(x, y, 0));
            return MathF.Round(clips.Aggregate(1f, (share, clip) => share * clip.ShareAt(point)), 3);
        }
    }

    /// <summary>In a mirrored panel a text moves to the other side, but its letters stand as they do elsewhere.</summary>
    [Fact]
    public void Mirrored_panels_still_read()
    {
        var panel = AddPanel(0);
        var label = new SceneObject("Label", panel.Object) { LocalPosition = new Vector3(-100, 0, 0) }.AddComponent<Label>();
        (label.Pivot, label.Overflow, label.Text) = (Pivot.Left, Overflow.Clamp, "AB");
        label.Resize(200, 30);
        var (left, _, width) = Letters();
        panel.IsMirrored = true;
        var (mirrored, reads, sameWidth) = Letters();
        Assert.True(reads);
        Assert.Equal(width, sameWidth, 1f);
        // What ran from left to left + width now runs from -left - width to -left. A text 20 wide
        // starting at -100 would start at 80.
        Assert.Equal(-left - width, mirrored, 1.5f);

        // A map in the panel stays as it is: its names too.
        label.Object.AddComponent<Unmirrored>();
        label.Text = "BA";
        host.Frame();
        var (kept, stillReads, _) = Letters();
        Assert.True(stillReads);
        Assert.Equal(left, kept, 3f);

        (float Left, bool Reads, float Width) Letters()
        {
            var drawing = Update(panel);
            // World space has 1 for 360 units of the interface, so this brings the corners back to
            // the units in which widgets are placed.
            var corners = drawing.Corners.ToArray().Select(c => (At: Vector3.Transform(c.Position, panel.Object.Matrix) * 360, c.Uv)).ToArray();
            // Letters read rightly when going from corner 0 to corner 3 leads the same way in x on
            // the screen as in the texture. In mirrored letters the two would disagree.
            return (corners.Min(c => c.At.X), corners[3].At.X > corners[0].At.X == corners[3].Uv.X > corners[0].Uv.X,
                corners.Max(c => c.At.X) - corners.Min(c => c.At.X));
        }
    }

    /// <summary>What is tied to the left of the screen stands at its right then, as wide as before.</summary>
    [Fact]
    public void Sides_tied_to_the_screen_change_places_in_a_mirrored_panel()
    {
        var panel = AddPanel(0);
        panel.IsMirrored = true;
        // Placed beside the panel and not inside it, so the screen itself isn't mirrored.
        var screen = new SceneObject("Screen", panel.Object.Parent).AddComponent<Widget>();
        screen.Resize(1280, 720);
        var bar = new SceneObject("Bar", panel.Object).AddComponent<Widget>();
        var anchor = bar.Object.AddComponent<Anchor>();
        (anchor.Left, anchor.Right) = (new AnchorSide { target = screen.Object, offset = 10 }, new AnchorSide { target = screen.Object, share = 0.5f });
        anchor.Follow();
        // The left side is tied to -640 + 10 = -630 and the right one to the middle, 0, which
        // makes 630.
        Assert.Equal(630, bar.Width, 0.1f);
        // Unmirrored the bar would run from -630 to 0; mirrored it runs from 0 to 630, so its
        // leftmost corner is at 0.
        Assert.Equal(0, bar.WorldCorners().Min(c => screen.Object.ToLocal(c).X), 0.1f);
    }

    /// <summary>The chat's lines show as much as their frame is high, also after they were scrolled.</summary>
    [Fact]
    public void What_a_panel_shows_can_follow_a_widget()
    {
        var frame = new SceneObject("Frame", AddPanel(0).Object).AddComponent<Widget>();
        frame.Resize(300, 60);
        // The panel sits 25 higher and its clip offset is 25 lower, as after scrolling, so the
        // region still covers the frame.
        var lines = new SceneObject("Lines", frame.Object) { LocalPosition = new Vector3(0, 25, 0) }.AddComponent<Panel>();
        (lines.Region, lines.ClipOffset) = (new Vector4(0, 0, 300, 60), new Vector2(0, -25));
        var anchor = lines.Object.AddComponent<Anchor>();
        (anchor.Bottom, anchor.Top) = (new AnchorSide { target = frame.Object }, new AnchorSide { target = frame.Object, share = 1 });
        frame.Height = 136;
        anchor.Follow();
        // Bottom and top give the new height of 136 around the frame's middle, with the scrolling
        // already reckoned out. Left and right aren't tied, so the width stays 300.
        Assert.Equal(new Vector4(0, 0, 300, 136), lines.Region);
    }

    [Fact]
    public void Flat_panels_and_buttons_still_draw_and_parked_ones_do_not()
    {
        var panel = AddPanel(0);
        // A z scale of 0 makes the matrix impossible to invert, so bringing widgets into the
        // panel's space has to cope with that.
        panel.Object.LocalScale = new Vector3(0.6f, 0.6f, 0);
        var sprite = Add(panel, 0, Colour.White);
        sprite.Object.LocalPosition = new Vector3(10, 0, 0);
        sprite.Object.LocalScale = new Vector3(1, 1, 0);
        // The sprite is 100 by 100 around x = 10, so its first corner is at 10 - 50 = -40. The
        // panel's scale of 0.6 isn't in it, as corners are kept in the panel's own space.
        Assert.Equal(new Vector3(-40, -50, 0), Update(panel).Corners[0].Position);
        sprite.Object.LocalPosition = new Vector3(10000, 10000, 10000);
        Assert.Empty(Update(panel).Batches);
    }

    /// <summary>Letters may be made anew, for another window size, while a panel is hidden.</summary>
    [Fact]
    public void A_panel_shown_again_has_the_present_letters()
    {
        var panel = AddPanel(0);
        var label = new SceneObject("Label", panel.Object).AddComponent<Label>();
        label.Text = "Harbour";
        Update(panel);
        panel.Object.Active = false;
        list.Update(2);
        panel.Object.Active = true;
        list.Update(2);
        var fresh = label.Quads(list.Lettering).Corners[0].Uv;
        Assert.Equal(fresh, list.Panels.Single(p => p.Panel == panel).Corners[0].Uv);
        // Built once at first and once more on its return. Without the second time its corners
        // would still point to where the old letters were.
        Assert.Equal(2, list.Panels.Single(p => p.Panel == panel).Version);
    }

    [Fact]
    public void The_camera_shows_its_layers_alone()
    {
        var panel = AddPanel(0);
        Add(panel, 0, Colour.FromBytes(1, 0, 0)).Object.Layer = 14;
        Add(panel, 0, Colour.FromBytes(2, 0, 0));
        // The mask has just bit 14 set, so the sprite left on its usual layer drops out.
        root.Camera!.LayerMask = 1 << 14;
        Assert.Equal([1], Reds());
    }

    /// <summary>Static fields, lists and events often still know a panel that was closed.</summary>
    [Fact]
    public void Closed_panels_keep_next_to_nothing_even_where_somebody_remembers_them()
    {
        // The limit is in bytes for each closed panel, though each had 60 widgets with quads and
        // texts.
        const int many = 50, most = 4096;
        var remembered = new List<EngineObject>(2 * many);
        // One round before measuring, so that what is made once and kept afterwards isn't counted.
        OpenAndClose();
        var before = GC.GetTotalMemory(forceFullCollection: true);
        for (var i = 0; i < many; i++)
            OpenAndClose();
        // Memory may also have shrunk, so there is no lower limit.
        Assert.InRange((GC.GetTotalMemory(forceFullCollection: true) - before) / many, long.MinValue, most);
        // Keeps the list alive past the measurement; otherwise the collector could free the very
        // objects whose cost is to be measured.
        GC.KeepAlive(remembered);

        void OpenAndClose()
        {
            var panel = AddPanel(0);
            Label? label = null;
            for (var i = 0; i < 30; i++)
            {
                Add(panel, i, Colour.White);
                label = new SceneObject("Label", panel.Object).AddComponent<Label>();
                label.Text = "A harbour in the morning";
            }

            remembered.AddRange([panel, label!]);
            list.Update();
            panel.Object.Destroy();
            // The frame lets the destruction take effect, and the update after it lets the list
            // forget the panel's drawing.
            host.Frame();
            list.Update();
        }
    }

    private static Atlas MakeAtlas() =>
        new([new AtlasSheet(Texture.FromPixels(64, 64, new byte[64 * 64 * 4]), 1)], [new AtlasSprite("plate", 0, 0, 64, 64)]);

    private Panel AddPanel(int depth, SceneObject? parent = null)
    {
        var panel = new SceneObject("Panel", parent ?? root.Object).AddComponent<Panel>();
        panel.Depth = depth;
        return panel;
    }

    private Sprite Add(Panel panel, int depth, Colour colour, SceneObject? parent = null)
    {
        var sprite = new SceneObject("Sprite", parent ?? panel.Object).AddComponent<Sprite>();
        (sprite.Depth, sprite.Colour, sprite.Atlas, sprite.SpriteName) = (depth, colour, plates, "plate");
        return sprite;
    }

    private PanelDrawing Update(Panel panel)
    {
        list.Update();
        // Single also fails when a panel is missing from the list or stands in it twice.
        return list.Panels.Single(p => p.Panel == panel);
    }

    /// <summary>The red part of every quad, in the order in which they reach the screen.</summary>
    private List<int> Reds()
    {
        list.Update();
        var reds = new List<int>();
        foreach (var panel in list.Panels.Where(p => p.Panel.Enabled))
        {
            // One corner of each quad is enough, as the plates have one colour all over.
            for (var q = 0; q < panel.Corners.Length; q += 4)
                reds.Add(panel.Corners[q].Colour.R);
        }

        return reds;
    }

    private sealed class Wall : Texture
    {
        /// <summary>
        /// No pixels are needed: the size and the word that it is solid are what the test of
        /// covering relies on.
        /// </summary>
        public Wall() => (Width, Height, IsSolid) = (4, 4, true);
    }
}
