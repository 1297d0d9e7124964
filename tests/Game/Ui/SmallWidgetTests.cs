/*
 * Checks the small components that order, hide and animate things beside the panels. Each test
 * builds its objects from a template under the interface root, sets the public fields and runs
 * frames. Where drawing order matters, a DrawList is updated before the frame, so that the
 * components meet the current queues of their widget or panel.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>
/// Carries just a render queue, so tests can read the place a component was given. Templates name
/// it by its type name, which works because Screen registers the test assembly.
/// </summary>
public sealed class Spark : Component, IQueued
{
    public int RenderQueue { get; set; }
}

public sealed class SmallWidgetTests : IDisposable
{
    private readonly Screen screen = new();

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// The numbers are distances from the widget's own queue. With isAccumule the second effect
    /// goes one further, to 2, instead of sharing 1.
    /// </summary>
    [Theory]
    [InlineData(RenderQueueModifier.RenderType.FRONT, false, 1, 1)]
    [InlineData(RenderQueueModifier.RenderType.BACK, false, -1, -1)]
    [InlineData(RenderQueueModifier.RenderType.FRONT, true, 1, 2)]
    public void Effects_follow_their_widget(RenderQueueModifier.RenderType type, bool inOrder, int first, int second)
    {
        var drawn = new DrawList();
        var widget = screen.Make(Screen.Node("Name", "Label")).GetComponent<Label>()!;
        widget.Text = "Here";
        var effect = screen.Make(Screen.At(0, 0, Screen.Node("Effect", "RenderQueueModifier"), Screen.Node("1", "Spark"), Screen.Node("2", "Spark")));
        var order = effect.GetComponent<RenderQueueModifier>()!;
        (order.m_target, order.m_type, order.isAccumule) = (widget, type, inOrder);
        // The second round runs after the root panel has moved to depth 10, so effects that were
        // placed just once would be found out.
        for (var depth = 0; depth < 2; depth++)
        {
            drawn.Update();
            screen.Host.Frame();
            Assert.Equal([first, second], effect.GetComponentsBelow<Spark>().Select(s => s.RenderQueue - widget.RenderQueue));
            screen.Root.GetComponent<Panel>()!.Depth = 10;
        }
    }

    [Fact]
    public void What_was_hidden_together_comes_back_together()
    {
        var group = screen.Make(Screen.At(0, 0, Screen.Node("Group", "Anim_ShowGameObject"), Screen.Node("1"), Screen.Node("2"), Screen.Node("3")));
        var show = group.GetComponent<Anim_ShowGameObject>()!;
        // Off before Hide is called, so Show must leave it off: it brings back what Hide itself
        // turned off.
        group.GetChild(2).Active = false;
        show.Hide();
        Assert.All(group.Children, c => Assert.False(c.Active));
        show.Show();
        Assert.Equal([true, true, false], group.Children.Select(c => c.Active));
        // After Deactivate a call to Hide has no effect, and the first child stays active.
        show.Deactivate();
        show.Hide();
        Assert.True(group.GetChild(0).Active);
    }

    [Fact]
    public void A_hidden_panel_keeps_what_was_hidden_in_it()
    {
        var panel = screen.Make(Screen.At(0, 0, Screen.Node("Panel", "Panel", "Anim_ShowPanel"),
            Screen.Node("Icon", "Sprite", "HitArea"), Screen.Node("Extra", "Sprite", "Anim_ShowObject")));
        var (show, told) = (panel.GetComponent<Anim_ShowPanel>()!, 0);
        var (icon, extra) = (panel.GetChild(0).GetComponent<Sprite>()!, panel.GetChild(1).GetComponent<Sprite>()!);
        // Hiding and showing together are expected to raise this once.
        show.OnVisibilityChanged += _ => told++;
        // Extra is hidden on its own before the panel is. Showing the panel brings the icon back
        // but must not undo this.
        panel.GetChild(1).GetComponent<Anim_ShowObject>()!.Hide();
        show.Hide();
        Assert.True(!icon.Enabled && !icon.GetComponent<HitArea>()!.Enabled && !panel.GetComponent<Panel>()!.Enabled);
        show.Show();
        Assert.Equal((true, false, 1), (icon.Enabled, extra.Enabled, told));
    }

    [Fact]
    public void Things_take_their_place_in_a_panel()
    {
        var drawn = new DrawList();
        var thing = screen.Make(Screen.Node("Thing", "Spark", "SetRenderQueue"));
        var (spark, panel) = (thing.GetComponent<Spark>()!, screen.Root.GetComponent<Panel>()!);
        // The depth counts from the first queue of the panel. Once m_OnTopOfPanel is set, the 5 no
        // longer matters and the place is one past the last queue.
        thing.GetComponent<SetRenderQueue>()!.m_Depth = 5;
        drawn.Update();
        screen.Host.Frame();
        Assert.Equal(panel.FirstQueue + 5, spark.RenderQueue);
        thing.GetComponent<SetRenderQueue>()!.m_OnTopOfPanel = true;
        screen.Host.Frame();
        Assert.Equal(panel.LastQueue + 1, spark.RenderQueue);
    }

    /// <summary>
    /// Four columns are counted 0 to 3. Ping-pong turns at 3 and at 0, a plain loop jumps from 3 to
    /// 0, and without a loop both stop at 3.
    /// </summary>
    [Theory]
    [InlineData(true, true, "1 2 3 2 1 0 1")]
    [InlineData(false, true, "1 2 3 0 1 2 3")]
    [InlineData(true, false, "1 2 3 3 3 3 3")]
    [InlineData(false, false, "1 2 3 3 3 3 3")]
    public void A_sheet_plays_its_row(bool pingPong, bool loop, string expected)
    {
        var at = screen.Make(Screen.Node("Sheet", "Picture"));
        // Inactive while the fields are filled, so the sheet finds its settings in place when it
        // comes to life.
        at.Active = false;
        var sheet = at.AddComponent<Anim_SpriteSheet>();
        (sheet.m_Texture, sheet.m_active, sheet.m_cols, sheet.m_pingPong, sheet.m_loop) = (at.GetComponent<Picture>(), true, 4, pingPong, loop);
        sheet.m_FPS = 15.1f;
        at.Active = true;
        var shown = new List<string>();
        for (var i = 0; i < 7; i++)
        {
            // At this rate two frames bring the next picture, so each reading is one step on.
            screen.Host.Frame();
            screen.Host.Frame();
            // The offset is a share of the sheet's width: 0.25 times 4 columns is column 1.
            shown.Add(NumberText.Of(sheet.m_Texture!.TextureOffset.X * 4));
        }

        Assert.Equal(expected, string.Join(' ', shown));
    }

    [Fact]
    public void A_touched_thing_hops_and_comes_back()
    {
        var thing = screen.Make(Screen.Node("Thing", "Sprite", "BtnStartClickTween"));
        screen.Press(thing);
        // The thing is never released, so the hop has to end by itself while the finger stays
        // down.
        screen.Host.Run(0.1f);
        Assert.True(thing.LocalScale.X > 1);
        screen.Host.Run(0.3f);
        Assert.Equal(Vector3.One, thing.LocalScale);
    }
}
