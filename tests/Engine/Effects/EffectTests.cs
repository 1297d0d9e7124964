/*
 * Checks effects from their file form to the corners that are drawn and the players that run them
 * in a scene. Draw feeds an effect at a chosen time through the shared brush, pass by pass,
 * against a plain Stage, so those tests need no frames. The tests of EffectPlayer put one on a
 * scene object and let time pass with Run or Advance. A frame of the host lasts a thirtieth of a
 * second, from which the expected ages follow.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class EffectTests : IDisposable
{
    private static readonly EffectPass[] Passes = [EffectPass.Ground, EffectPass.Solid, EffectPass.Air];

    private readonly Host host = new();
    private readonly EffectBrush brush = new();
    private readonly View view = new() { Position = new Vector3(0, 5, -5), Rotation = Maths.Turn(45, Vector3.UnitX) };

    public void Dispose() => host.Dispose();

    [Fact]
    public void An_effect_file_gives_back_what_was_written()
    {
        var layer = new EffectLayer { Kind = EffectKind.Solid, Start = 1, Last = 0.5f, Path = [Vector3.One], Facets = [new() { Shine = 2 }] };
        layer.Set(EffectKey.Size, [1, 2, 3]);
        var file = new Effect([layer]) { Loop = 2, IsCarried = true, Moments = [0.5f] }.Write();

        var read = Effect.Read(file, "");

        // The length is the end of the layer, 1 + 0.5.
        Assert.Equal((2f, true, 1.5f), (read.Loop, read.IsCarried, read.Length));
        // Three sizes spread over the layer's life put the second, 2, at its middle.
        Assert.Equal(2, read.Layers[0].Curve(EffectKey.Size, 0.5f, []));
        Assert.Equal(file, read.Write());
        // A file that lost its last six bytes must be refused, not read in part.
        Assert.Throws<InvalidDataException>(() => Effect.Read(file[..^6], ""));
    }

    [Fact]
    public void Copies_of_an_effect_have_its_named_places_and_move_them_in_its_own_time()
    {
        var wave = new Effect([Layer(EffectKind.Star, 0, 2)])
        {
            Points = [new("blades/left (1)", [Vector3.UnitY], 0, 0, 30), new("front", [Vector3.Zero, new Vector3(0, 0, 4)], 0.5f, 1.5f, 0)],
        };
        var copy = EffectTemplate.Make(Effect.Read(wave.Write(), ""), "wave").Copy();
        host.Run(1);

        Assert.Equal(30, copy.Find("blades/left (1)")!.LocalAngles.Y, 3);
        // The way runs from 0.5 to 1.5 seconds, so after one second the place is halfway to 4. The
        // range leaves room for the steps of the frames.
        Assert.InRange(copy.Find("front")!.LocalPosition.Z, 1.8f, 2.2f);
    }

    [Fact]
    public void A_moment_looks_the_same_whatever_was_drawn_before()
    {
        var effect = EveryKind();
        var first = Draw(effect, 0.3f);
        Draw(effect, 0.7f);
        Assert.Equal(first, Draw(effect, 0.3f));
        // Shows that the comparison can tell two moments apart; otherwise equal drawings would
        // prove little.
        Assert.NotEqual(first, Draw(effect, 0.31f));
        // A coordinate that is not a number or is infinite also spoils the squared length, so one
        // check covers all three.
        Assert.All(first, corner => Assert.True(float.IsFinite(corner.Position.LengthSquared())));
    }

    [Fact]
    public void Layers_show_during_their_life_alone_and_loops_begin_again()
    {
        var once = new Effect([Layer(EffectKind.Star, 0.5f, 0.5f)]);
        Assert.Empty(Draw(once, 0.4f));
        Assert.NotEmpty(Draw(once, 0.6f));
        // The layer lives from 0.5 to 1, and the end no longer belongs to it.
        Assert.Empty(Draw(once, 1));

        var loop = new Effect(once.Layers) { Loop = 0.8f };
        Assert.NotEmpty(Draw(loop, 0.8f + 0.1f)); // reaches into the next round
        // The first round's layer ended at 1 and the second's begins only at 0.8 + 0.5 = 1.3, so
        // 1.1 lies in the gap.
        Assert.Empty(Draw(loop, 0.8f + 0.3f));
        Assert.Equal(Draw(loop, 0.8f + 0.6f).Length, Draw(once, 0.6f).Length);
        Assert.Empty(Draw(loop, 1.4f, until: 1)); // stopped meanwhile
    }

    [Fact]
    public void In_a_loop_what_stays_opens_once_and_is_gone_when_it_is_stopped()
    {
        // Opens from 0.1 to 0.3 and then stays, although the loop begins again each second.
        var shield = new EffectLayer { Kind = EffectKind.Dome, Start = 0.1f, Last = 0.2f, Traits = EffectTrait.Stay };
        shield.Set(EffectKey.Size, [0, 2]);
        var effect = new Effect([shield]) { Loop = 1 };

        Assert.Empty(Draw(effect, 0.05f));
        Assert.True(WidthAt(0.2f) < WidthAt(0.5f));
        // 7.05 is only 0.05 into its round, before the layer's start; the full width shows that it
        // did not open again.
        Assert.Equal(WidthAt(0.5f), WidthAt(7.05f), 3);
        Assert.Empty(Draw(effect, 7.5f, until: 7.4f));

        float WidthAt(float time)
        {
            var corners = Draw(effect, time);
            return corners.Max(corner => corner.Position.X) - corners.Min(corner => corner.Position.X);
        }
    }

    [Fact]
    public void Drawing_allocates_nothing_once_it_is_warm()
    {
        var effect = EveryKind();
        var stage = new Stage();
        // The first round lets the brush grow its buffers, and only the second is measured. The
        // stage is made once and the helper Draw is avoided, since that makes a new stage and
        // copies the corners.
        Second();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Second();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Second()
        {
            for (var frame = 0; frame < 30; frame++)
            {
                brush.Begin(LightSetup.Portrait);
                foreach (var pass in Passes)
                    brush.Draw(effect, frame / 30f, float.MaxValue, stage, view, pass);
            }
        }
    }

    [Fact]
    public void It_begins_anew_whenever_it_is_shown()
    {
        var player = new SceneObject("Hit").AddComponent<EffectPlayer>();
        player.Effect = new Effect([Layer(EffectKind.Star, 0, 0.5f)]);
        Run(10);
        // Ten frames are a third of a second; ten more pass the layer's end at 0.5.
        Assert.Equal(1 / 3f, player.Age, 3);
        Run(10);
        Assert.False(player.IsPlaying);

        player.Object.Active = false;
        player.Object.Active = true;
        Assert.Equal((0f, true), (player.Age, player.IsPlaying));
    }

    [Fact]
    public void A_stopped_loop_ends_by_itself_and_a_cleared_one_at_once()
    {
        var player = new SceneObject("Glow").AddComponent<EffectPlayer>();
        player.Effect = new Effect([Layer(EffectKind.Glow, 0, 0.5f)]) { Loop = 0.4f };
        Run(60);
        Assert.True(player.IsPlaying);
        player.Stop();
        // Stopping lets the rounds already begun run out: the layer still shows after 0.1 seconds,
        // and 23 frames are more than its life of 0.5.
        Run(3);
        Assert.True(player.IsPlaying);
        Run(20);
        Assert.False(player.IsPlaying);
        player.Play();
        player.Clear();
        Assert.False(player.IsPlaying);
    }

    [Fact]
    public void What_flies_finds_its_target_unless_the_game_moves_it()
    {
        var player = new SceneObject("Arrow").AddComponent<EffectPlayer>();
        player.Effect = new Effect([Layer(EffectKind.Tail, 0, 3)]) { Flight = 0.5f };
        player.Target = new SceneObject("Foe") { Position = new Vector3(4, 0, 0) };
        player.Play();
        // The object stands still, so the effect carries the flight itself and is at the target
        // when the 0.5 seconds of flight are over.
        Assert.Equal(4, player.At(EffectAnchor.Flight, 0.5f).X, 3);

        player.Object.Position = new Vector3(0, 0, 1);
        player.Advance(0.1f);
        player.Object.Position = new Vector3(0, 0, 2);
        player.Advance(0.1f);
        // Once the object has been moved, its own places count and the target no longer does. A
        // time later than the age of 0.2 gives the newest place.
        Assert.Equal(new Vector3(0, 0, 2), player.At(EffectAnchor.Flight, 0.5f));
        // Earlier places are remembered by age: at 0.1 the object stood at 1.
        Assert.Equal(1, player.At(EffectAnchor.Flight, 0.1f).Z, 3);
    }

    [Fact]
    public void What_a_hit_throws_off_flies_away_from_the_striker()
    {
        var struck = new SceneObject("Struck") { Angles = new Vector3(0, 90, 0) };
        struck.AddComponent<ModelRenderer>();
        var hit = new SceneObject("Hit", new SceneObject("Chest", struck)).AddComponent<EffectPlayer>();
        hit.Effect = new Effect([new() { Kind = EffectKind.Sparks, Anchor = EffectAnchor.Target, Last = 1 }]);
        Assert.Equal(-1, hit.Ahead.X, 3); // it faces along x, to the striker

        (hit.Caster, hit.Target) = (new SceneObject("Striker") { Position = new Vector3(0, 0, -2) }.AddComponent<ModelRenderer>(), struck);
        // With a caster known, the direction leads from it through the struck one, here from z =
        // -2 to 0, whichever way that one faces.
        Assert.Equal(1, hit.Ahead.Z, 3);
    }

    [Fact]
    public void On_pages_it_lies_directly_before_or_behind_the_widget_whose_place_it_takes()
    {
        var page = new SceneObject("Page", UiRoot.Make().Object);
        page.AddComponent<Panel>();
        var atlas = new Atlas([new AtlasSheet(Texture.FromPixels(1, 1, new byte[4]), 1)], [new("cell", 0, 0, 1, 1)]);
        var cell = new SceneObject("Cell", page).AddComponent<Sprite>();
        (cell.Atlas, cell.SpriteName, cell.Depth) = (atlas, "cell", 7);
        // The cell's place in the queue is read below, so the list has to be updated first.
        new DrawList().Update();
        var effect = new SceneObject("Glow", cell.Object).AddComponent<EffectView>();

        ((IQueued)effect).RenderQueue = cell.RenderQueue + 1;
        Assert.Equal(7, effect.Depth);
        ((IQueued)effect).RenderQueue = cell.RenderQueue - 1;
        // One place before the cell means a depth just below its 7, while one place behind keeps
        // the 7.
        Assert.Equal(6, effect.Depth);
    }

    private static EffectLayer Layer(EffectKind kind, float start, float last) => new() { Kind = kind, Start = start, Last = last };

    /// <summary>
    /// The kinds are taken from the enum itself, so one that is added later is drawn and checked as
    /// well.
    /// </summary>
    private static Effect EveryKind() => new([.. Enum.GetValues<EffectKind>().Select(kind => new EffectLayer
    {
        Kind = kind, Last = 1, Colour = Vector3.One, Towards = EffectAnchor.Sky, Facets = [new() { B = Vector3.UnitX, C = Vector3.UnitY }],
    })]);

    private void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            host.Frame();
    }

    /// <summary>
    /// The corners are copied because callers keep one drawing and compare it with later ones from
    /// the same brush.
    /// </summary>
    private EffectCorner[] Draw(Effect effect, float time, float until = float.MaxValue)
    {
        brush.Begin(LightSetup.Portrait);
        foreach (var pass in Passes)
            brush.Draw(effect, time, until, new Stage(), view, pass);
        return brush.Corners.ToArray();
    }

    private sealed class Stage : IEffectStage
    {
        public Vector3 Ahead => Vector3.UnitX;

        public float Floor => 0;

        public bool IsCarried => false;

        public bool IsFlat => false;

        public float Size => 1;

        /// <summary>
        /// Depends on both time and anchor, so a drawing changes if a layer asks for the wrong
        /// moment or the wrong place.
        /// </summary>
        public Vector3 At(EffectAnchor anchor, float time) => new(time, (int)anchor, 0);

        public (Vector3 Low, Vector3 High) BladeAt(float time) => (new Vector3(time, 0, 0), new Vector3(time, 1, 0));
    }
}
