/*
 * Checks that a picture drawn between two steps of the game shows a runner, the bar over them, the
 * light at their feet and the camera at one and the same share of their way. The constructor
 * builds this small scene and takes three steps, so that there is a last and a newest place to
 * draw between. Step moves the objects, runs a frame of the host and then readies the scene and
 * the draw list. Go comes after it and puts both at a share, where 0 is the step before and 1 the
 * newest one.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>A picture between two steps: somebody runs with a bar over their head and a light at their feet, and the eye goes along.</summary>
public sealed class BetweenTests : IDisposable
{
    /// <summary>
    /// Stride is the runner's way in one step, and Crown leads from their feet up to where the bar
    /// hangs.
    /// </summary>
    private static readonly Vector3 Stride = new(0.2f, 0, 0.1f), Crown = new(0, 1.8f, 0);

    private readonly Host host = new(null, EngineRoom.ForUnits);
    private readonly SceneRenderer scene = new();
    private readonly DrawList list = new();
    private readonly Camera eye;
    private readonly ModelRenderer runner;
    private readonly Sprite bar;
    private readonly EffectPlayer glow;

    public BetweenTests()
    {
        var panel = new SceneObject("Panel", UiRoot.Make().Object).AddComponent<Panel>();
        bar = new SceneObject("Bar", panel.Object).AddComponent<Sprite>();
        (bar.Atlas, bar.SpriteName) = (new Atlas([new AtlasSheet(Texture.FromPixels(8, 8, new byte[8 * 8 * 4]), 1)], [new AtlasSprite("plate", 0, 0, 8, 8)]), "plate");
        eye = new SceneObject("Eye") { Tag = Camera.MainTag, Position = new Vector3(0, 4, -6), Angles = new Vector3(25, 0, 0) }.AddComponent<Camera>();
        runner = new SceneObject("Runner") { Position = new Vector3(-1, 0, 1) }.AddComponent<ModelRenderer>();
        runner.Model = Samples.Unit();
        glow = new SceneObject("Glow", runner.Object).AddComponent<EffectPlayer>();
        glow.Effect = new Effect([new EffectLayer { Kind = EffectKind.Glow, Last = 9 }]);
        // The eye glides half as far as the runner, so neither could pass the tests with the
        // other's way.
        for (var i = 0; i < 3; i++)
            Step(Stride, Stride / 2);
    }

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(0)]
    [InlineData(0.5f)]
    [InlineData(0.75f)]
    [InlineData(1)]
    public void All_that_moves_is_as_far_on_its_way(float share)
    {
        // What is still missing from the newest step: at a share of 0.75 late is 0.25, so the
        // runner is expected (0.05, 0, 0.025) short of where the object stands.
        var (foot, from, late) = (runner.Object.Position, eye.Object.Position, 1 - share);

        Go(share);

        Near(foot - Stride * late, Item.Foot);
        // The glow hangs on the runner's object, yet it has to follow the foot as drawn, not the
        // newest place.
        Near(foot - Stride * late, glow.At(EffectAnchor.Ground, 0));
        Near(from - Stride / 2 * late, eye.Look().Position);
        // A bar that shakes against its head is worse than few pictures.
        Assert.InRange(Vector2.Distance(OnScreen(Item.Foot + Crown), BarSeen), 0, 0.7f);
        // One step is drawn at several shares, so going on to 1 must end exactly at the newest
        // places, whatever share came before.
        Go(1);
        Near(foot, Item.Foot);
        Near(from, eye.Look().Position);
    }

    [Fact]
    public void Who_was_put_elsewhere_or_has_just_come_is_there_at_once()
    {
        // Five units in one step count as being put elsewhere. Mixed like a stride, the runner
        // would be drawn 2.5 units short at half the way.
        Step(new Vector3(5, 0, 0), default);
        Go(0.5f);
        Near(runner.Object.Position, Item.Foot);
        Near(runner.Object.Position, glow.At(EffectAnchor.Ground, 0));
        Assert.InRange(Vector2.Distance(OnScreen(Item.Foot + Crown), BarSeen), 0, 0.7f);

        // A step passes while the runner is switched off, so there is no place to come from
        // afterwards; half a stride short would be wrong here.
        runner.Enabled = false;
        Step(Stride, default);
        runner.Enabled = true;
        Step(Stride, default);
        Go(0.5f);
        Near(runner.Object.Position, Item.Foot);
    }

    [Fact]
    public void An_eye_that_looks_elsewhere_has_cut()
    {
        Assert.False(eye.HasCut);
        // Four units in one step are a cut, while the short glide of the constructor's steps is
        // none.
        Step(Stride, new Vector3(0, 0, 4));
        Assert.True(eye.HasCut);
        // The cut belongs to a single step, and a quiet one takes it back.
        Step(Stride, default);
        Assert.False(eye.HasCut);
        // A turn on the spot, without any way gone, has to count as well.
        eye.Object.Angles += new Vector3(0, 40, 0);
        Step(Stride, default);
        Assert.True(eye.HasCut);
    }

    [Fact]
    public void Whoever_turns_keeps_their_size_on_the_way()
    {
        // Mixing two matrices number by number halfway through 80 degrees would shrink the body to
        // the cosine of 40 degrees, about 0.77. A length of 1 shows that the turn itself is shared
        // out.
        runner.Object.Angles += new Vector3(0, 80, 0);
        Step(default, default);
        Go(0.5f);
        // The matrix lies in rows, so the X parts of the three rows together are one axis of the
        // body, and the Z parts another.
        var rows = Item.Rows;
        Assert.Equal(1, new Vector3(rows[0].X, rows[1].X, rows[2].X).Length(), 3);
        Assert.Equal(1, new Vector3(rows[0].Z, rows[1].Z, rows[2].Z).Length(), 3);
    }

    [Fact]
    public void Pictures_between_steps_make_no_garbage()
    {
        // Two pictures go first, so that whatever is made once on first use doesn't count.
        Go(0.3f);
        Go(0.6f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 9; i++)
            Go(i / 9f);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private DrawItem Item => Scenery.Current.Items[0];

    private Vector2 BarSeen
    {
        get
        {
            // Single fails unless exactly one panel has corners, so a missing bar can't pass for
            // one at zero.
            var (panel, sum) = (list.Panels.Single(static panel => panel.Corners.Length > 0), Vector3.Zero);
            // Adding up each corner's share gives the middle of the bar in the world: with four
            // corners each brings a quarter.
            foreach (var corner in panel.Corners)
                sum += Vector3.Transform(corner.Position, panel.Matrix) / panel.Corners.Length;
            return ScreenSpace.FromWorld(sum);
        }
    }

    private static void Near(Vector3 expected, Vector3 seen) => Assert.True(Vector3.Distance(expected, seen) < 1e-3f, $"{expected} {seen}");

    /// <summary>
    /// The pattern matches whatever comes and serves to name the result, of which X and Y are kept.
    /// </summary>
    private Vector2 OnScreen(Vector3 place) => eye.ToScreen(place) is var at ? new Vector2(at.X, at.Y) : default;

    private void Step(Vector3 stride, Vector3 glide)
    {
        runner.Object.Position += stride;
        eye.Object.Position += glide;
        // The bar is placed after both moves, since its place on the screen depends on the runner
        // and on the eye.
        bar.Object.Position = ScreenSpace.ToWorld(OnScreen(runner.Object.Position + Crown));
        host.Frame();
        scene.Prepare(Scenery.Current);
        list.Update();
    }

    private void Go(float share)
    {
        Scenery.Current.Go(share);
        list.Go(share);
    }
}
