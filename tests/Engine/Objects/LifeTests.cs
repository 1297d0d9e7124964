/*
 * Checks the life of scene objects: the order of hooks, destroying, copying, routines, delayed
 * calls, time and pooling. Small components write a word into a shared static list from their
 * hooks. A test does something, runs the host for some frames or seconds, and compares what Said
 * returns. Said also empties the list, so each comparison covers only what happened since the one
 * before. Failures are looked for in the log, because they must not stop the host.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class LifeTests : IDisposable
{
    private readonly Host host = new();
    /// <summary>
    /// Static, because the components write to it without knowing the test. The constructor empties
    /// it, since the list outlives each test's own instance.
    /// </summary>
    private static readonly List<string> Heard = [];

    public LifeTests() => Heard.Clear();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Hooks_come_in_order_and_start_once_before_the_first_step()
    {
        var box = new SceneObject("box");
        box.AddComponent<Teller>();
        Assert.Equal("created enabled", Said());
        host.Frame();
        Assert.Equal("started step frame late", Said());
        host.Frame();
        // Fixed steps don't keep pace with frames: the first frame held one, this one holds two.
        Assert.Equal("step step frame late", Said());
        box.Active = false;
        // A frame while hidden adds no word, and being shown again doesn't bring "started" a
        // second time.
        host.Frame();
        box.Active = true;
        Assert.Equal("disabled enabled", Said());
        // Destroying waits for the end of the frame: the object still gets its step, frame and
        // late hooks before the last two.
        box.Destroy();
        Assert.Equal("", Said());
        host.Frame();
        Assert.Equal("step frame late disabled destroyed", Said());
    }

    [Fact]
    public void Hidden_objects_wake_when_first_shown_and_see_their_whole_tree()
    {
        var template = SceneObject.NewTemplate("row");
        template.AddComponent<FindsChild>();
        var child = new SceneObject("Child", template) { Active = false };
        child.AddComponent<Teller>();
        // A component in a template gets no hooks; they begin with the copy.
        Assert.Empty(Heard);

        var row = template.Copy();
        Assert.Equal("row(Clone)", row.Name);
        // The hook already finds the child, though the child is hidden and its own component has
        // not been created yet.
        Assert.Equal("found Child", Said());
        row.Find("Child")!.Active = true;
        Assert.Equal("created enabled", Said());
    }

    [Fact]
    public void Destroyed_things_are_missing_at_once_and_none_after_the_frame()
    {
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent);
        var teller = child.AddComponent<Teller>();
        var map = new Dictionary<SceneObject, int> { [child] = 7 };
        child.Destroy();
        // The object leaves the tree and the search at once, but its reference compares as null
        // only after the frame.
        Assert.Empty(parent.Children);
        Assert.Null(World.Find("child"));
        Assert.True(child != null);
        host.Frame();
        Assert.True(child == null);
        Assert.True(teller == null);
        // The comparison with null is the type's own, while the reference still leads to
        // something. Alive turns it into a true null.
        Assert.Null(teller.Alive());
        // Hash and equality stay as they were, so a destroyed object can still be looked up as a
        // key.
        Assert.Equal(7, map[child!]);
    }

    [Fact]
    public void A_failing_hook_ends_alone()
    {
        var lines = new List<LogLine>();
        Log.Written += lines.Add;
        var box = new SceneObject("box");
        box.AddComponent<Fails>();
        box.AddComponent<Teller>();
        host.Run(0.1f);
        Log.Written -= lines.Add;
        // 0.1 s makes three frames, and the hook fails in each: the component goes on being called
        // after a failure, and its neighbour hears its frames too.
        Assert.Equal(3, lines.Count(l => l.Kind == LogKind.Exception));
        Assert.Contains("frame", Heard);
    }

    [Fact]
    public void A_failing_room_or_scene_notice_stops_nobody_else()
    {
        // The newer host's world becomes the current one, so the notices and the box below belong
        // to it.
        using var game = new Host(null, new BrokenRoom());
        var lines = new List<LogLine>();
        Log.Written += lines.Add;
        World.Current.SceneLoaded += static _ => throw new InvalidOperationException("on purpose");
        World.Current.SceneLoaded += static name => Heard.Add(name);
        // The notice is raised within this call, so "Harbour" comes before the words of the box,
        // although the first listener throws.
        World.Current.ChangeScene("Harbour", null);
        new SceneObject("box").AddComponent<Teller>();
        game.Frame();
        Log.Written -= lines.Add;
        Assert.Equal("Harbour created enabled started step frame late", Said());
        // One exception comes from the listener, the other from the room in the single frame.
        Assert.Equal(2, lines.Count(l => l.Kind == LogKind.Exception));
    }

    [Fact]
    public void Copies_are_deep_and_their_references_lead_into_the_copy()
    {
        var outside = new SceneObject("outside");
        var original = new SceneObject("original");
        var inner = new SceneObject("inner", original);
        var fields = original.AddComponent<Fields>();
        fields.inner = inner;
        fields.both = [inner, outside];
        fields.price = new Price { amount = 5 };
        // References to something inside the copied tree are turned to its counterpart; "outside"
        // is not part of the tree and stays the same object.
        var copy = original.Copy().GetComponent<Fields>()!;
        fields.price.amount = 6;
        Assert.Equal("inner", copy.inner!.Name);
        Assert.NotSame(inner, copy.inner);
        Assert.Same(copy.inner, copy.both[0]);
        Assert.Same(outside, copy.both[1]);
        // The price was copied too: raising the original's amount to 6 leaves 5 here.
        Assert.Equal(5, copy.price!.amount);
    }

    [Fact]
    public void Routines_wait_and_end_when_their_object_is_hidden()
    {
        var teller = new SceneObject("box").AddComponent<Teller>();
        teller.StartRoutine(Steps());
        // A routine runs up to its first wait as soon as it is started.
        Assert.Equal("created enabled one", Said());
        host.Run(0.5f);
        Assert.DoesNotContain("two", Said());
        // Makes 0.6 s in all, past the wait of 0.55.
        host.Run(0.1f);
        Assert.Contains("two", Said());
        // Hiding ends the routine for good, and showing the object again doesn't take it up.
        teller.Object.Active = false;
        teller.Object.Active = true;
        host.Run(2);
        Assert.DoesNotContain("three", Said());

        static IEnumerator Steps()
        {
            Heard.Add("one");
            yield return Wait.Seconds(0.55f);
            Heard.Add("two");
            yield return Wait.Seconds(1);
            Heard.Add("three");
        }
    }

    /// <summary>
    /// Both periods are shorter than a frame, so several calls fall into one. 145 calls of 0.01 s
    /// take 1.45 s, and 99 of 0.005 s just under 0.5.
    /// </summary>
    [Theory]
    [InlineData(0.01f, 145, 1.45f)]
    [InlineData(0.005f, 99, 0.5f)]
    public void Short_periods_catch_up(float period, int calls, float seconds)
    {
        var count = 0;
        var teller = new SceneObject("box").AddComponent<Teller>();
        DelayedCall? call = null;
        call = teller.CallEvery(() =>
        {
            if (++count == calls)
                call!.Cancel();
        }, 0, period);
        host.Run(seconds - 0.1f);
        // After 1.35 s about 135 of the 145 calls are due, between the bounds of 116 and 144.
        Assert.InRange(count, calls * 0.8f, calls - 1);
        host.Run(0.15f);
        Assert.Equal(calls, count);
    }

    [Fact]
    public void Pauses_are_counted_and_stop_game_time_only()
    {
        host.Run(1);
        var game = Time.Seconds;
        var first = Time.Pause();
        var second = Time.Pause();
        // Setting the factor doesn't lift a pause, and neither does ending one of two: game time
        // waits for both.
        Time.Factor = 1;
        first.Dispose();
        host.Run(1);
        Assert.Equal(game, Time.Seconds);
        Assert.Equal(2, Time.RealSeconds, 3);
        second.Dispose();
        // Missed time counts as real time only: 2 + 20 + 1 = 23, while the game moves on by 1.
        host.Miss(20);
        host.Run(1);
        Assert.Equal(game + 1, Time.Seconds, 3);
        Assert.Equal(23, Time.RealSeconds, 3);
    }

    [Fact]
    public void Places_survive_other_parents_and_flat_scales()
    {
        var parent = new SceneObject("parent") { Position = new(1, 2, 3), Angles = new(10, 20, 30), LocalScale = new(2, 2, 2) };
        var child = new SceneObject("child") { Position = new(4, 5, 6), Angles = new(0, 90, 0) };
        // The child keeps its place and angles in the world; only its local values change.
        child.SetParent(parent);
        Assert.True(Vector3.Distance(new(4, 5, 6), child.Position) < 1e-4f);
        Assert.Equal(90, child.Angles.Y, 2);
        // With a scale of 0 in z no local z leads to the wanted place, and dividing by it must not
        // leave NaN.
        parent.LocalScale = new(1, 1, 0);
        child.Position = Vector3.One;
        Assert.False(float.IsNaN(child.LocalPosition.Z));
        Assert.Equal(new Vector3(0, 0, 1), Vector3.Round(new SceneObject().Forward));
    }

    [Fact]
    public void Pooled_instances_come_back_and_dead_ones_are_dropped()
    {
        var pool = new ObjectPool("Effect");
        var template = SceneObject.NewTemplate("hit");
        template.AddComponent<Teller>();
        var first = pool.Take("a\\b", template, Vector3.One, Quaternion.Identity);
        pool.Return(first);
        // Giving the same object back twice does no harm.
        pool.Return(first);
        // Both slashes lead to the same shelf of the pool.
        var again = pool.Take("a/b", template, Vector3.Zero, Quaternion.Identity);
        Assert.Same(first, again);
        pool.Return(again);
        // Destroyed while it rests in the pool, so the pool has to notice and make a new one.
        again.DestroyNow();
        Assert.NotSame(first, pool.Take("a/b", template, Vector3.Zero, Quaternion.Identity));
    }

    [Fact]
    public void Pooled_instances_come_back_as_new_where_they_are_wanted()
    {
        var pool = new ObjectPool("Effect");
        var template = SceneObject.NewTemplate("hit");
        template.AddComponent<TellsPlace>();
        var unit = new SceneObject("unit") { Position = new Vector3(5, 0, 0) };
        var first = pool.Take("a", template, new Vector3(7, 0, 0), Quaternion.Identity, unit);
        // The place is set before the hook runs and is meant in the world: 7, not counted from the
        // unit at 5.
        Assert.Equal("7", Said());
        // This return is still to come when the object is given back and lent again. It must not
        // take the object from its new holder, which is checked a second later.
        pool.Return(first, 0.5f);
        first.Name = "renamed";
        pool.Return(first);
        Assert.Same(first, pool.Take("a", template, Vector3.One, Quaternion.Identity));
        Assert.Equal("hit(Clone)", first.Name);
        host.Run(1);
        Assert.True(first.ActiveInTree);
        pool.Return(first);
        // Destroyed only at the end of the frame, yet the pool must refuse it already.
        first.Destroy();
        Assert.NotSame(first, pool.Take("a", template, Vector3.Zero, Quaternion.Identity));
    }

    [Fact]
    public void The_last_hooks_run_once_and_nothing_they_make_outlives_the_object()
    {
        var pool = new ObjectPool("Effect");
        var parent = new SceneObject("parent");
        // Lent under the parent that is about to be destroyed; Struggles gives it back in its last
        // hook.
        var lent = pool.Take("a", SceneObject.NewTemplate("hit"), Vector3.Zero, Quaternion.Identity, parent);
        parent.AddComponent<Teller>();
        parent.AddComponent<Struggles>().pool = pool;
        parent.DestroyNow();
        // Each last hook ran once although it destroyed the object again, and the Teller added
        // there never came to life.
        Assert.Equal("created enabled disabled destroyed", Said());
        // Given back in time, the lent object isn't destroyed along with its parent.
        Assert.True(pool.IsResting(lent));
        host.Frame();
        Assert.Equal("", Said());
    }

    [Fact]
    public void A_new_group_of_components_makes_nobody_run_twice()
    {
        // Brings in a component of an earlier order while the frame hooks are being run. The new
        // group must not shift the others so that Teller gets its turn twice.
        new SceneObject("box").AddComponent<BringsEarly>();
        new SceneObject("other").AddComponent<Teller>();
        host.Frame();
        Assert.Single(Heard, "frame");
    }

    [Fact]
    public void Objects_keep_their_place_under_the_same_parent_and_find_none_under_a_destroyed_one()
    {
        var parent = new SceneObject("parent");
        var first = new SceneObject("first", parent);
        _ = new SceneObject("second", parent);
        // Setting the parent it already has must not move the first child behind the second.
        first.SetParent(parent, Keep.Nothing);
        Assert.Equal(0, first.SiblingIndex);
        parent.DestroyNow();
        // A destroyed parent is no parent: the new object is active in spite of it.
        Assert.True(new SceneObject("late", parent).ActiveInTree);
    }

    [Fact]
    public void Calls_go_on_while_hidden_and_waits_end_in_their_stage()
    {
        var teller = new SceneObject("box").AddComponent<Teller>();
        teller.StartRoutine(AfterStep("a"));
        var nested = teller.StartRoutine(AfterStep("b"));
        teller.StartRoutine(AfterRoutine(nested));
        host.Frame();
        // Both waits end right after the step, before the frame hooks. The routine that waits for
        // another goes on later in the same frame.
        Assert.Equal("created enabled started step a b frame over late", Said());
        teller.CallLater(() => Heard.Add("game"), 0.1f);
        teller.CallLaterInRealTime(() => Heard.Add("real"), 0.1f);
        teller.Object.Active = false;
        // Throws away "disabled", so that only the calls are heard below.
        Said();
        using (Time.Pause())
            host.Run(0.2f);
        // Real time goes on during the pause, so only that call comes due. The other follows once
        // game time runs, though its object is hidden.
        Assert.Equal("real", Said());
        host.Run(0.2f);
        Assert.Equal("game", Said());

        static IEnumerator AfterStep(string name)
        {
            yield return Wait.FixedStep;
            Heard.Add(name);
        }

        static IEnumerator AfterRoutine(Routine? other)
        {
            yield return other;
            Heard.Add("over");
        }
    }

    [Fact]
    public void Of_two_operations_the_one_that_takes_what_is_given_is_called()
    {
        var box = new SceneObject("box");
        box.AddComponent<TwoForms>();
        // The form is chosen by what is given: nothing calls the plain one, a word the other, even
        // though both are private. A name that nobody has is passed over.
        box.Send("Say");
        box.Send("Say", "word");
        box.Send("Nothing");
        Assert.Equal("plain word", Said());
    }

    /// <summary>
    /// Returns the words in the order they came and empties the list for the next comparison.
    /// </summary>
    private static string Said()
    {
        var said = string.Join(' ', Heard);
        Heard.Clear();
        return said;
    }

    private sealed class Teller : Component
    {
        protected internal override void OnCreated() => Heard.Add("created");
        protected internal override void OnEnabled() => Heard.Add("enabled");
        protected internal override void OnStarted() => Heard.Add("started");
        protected internal override void OnFixedStep() => Heard.Add("step");
        protected internal override void OnFrame() => Heard.Add("frame");
        protected internal override void OnLateFrame() => Heard.Add("late");
        protected internal override void OnDisabled() => Heard.Add("disabled");
        protected internal override void OnDestroyed() => Heard.Add("destroyed");
    }

    private sealed class FindsChild : Component
    {
        protected internal override void OnCreated() => Heard.Add("found " + Object.Find("Child")?.Name);
    }

    private sealed class TellsPlace : Component
    {
        protected internal override void OnCreated() => Heard.Add(Object.Position.X.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Does in its last hook what no hook should.</summary>
    private sealed class Struggles : Component
    {
        public ObjectPool? pool;

        protected internal override void OnDestroyed()
        {
            Object.DestroyNow();
            Object.AddComponent<Teller>();
            // The lent object is the parent's only child.
            pool!.Return(Object.Children[0]);
        }
    }

    private sealed class BringsEarly : Component
    {
        /// <summary>
        /// Asks for the component in each frame but adds it only once.
        /// </summary>
        protected internal override void OnFrame() => Object.GetOrAddComponent<Early>();
    }

    [StageOrder(-5)]
    private sealed class Early : Component
    {
        /// <summary>
        /// Does nothing, but gives the class a frame hook of its own order.
        /// </summary>
        protected internal override void OnFrame() { }
    }

    private sealed class TwoForms : Component
    {
        private void Say() => Heard.Add("plain");

        private void Say(string word) => Heard.Add(word);
    }

    private sealed class BrokenRoom : EngineRoom
    {
        /// <summary>
        /// Fails in each frame that the host runs with this room.
        /// </summary>
        public override void Animate() => throw new InvalidOperationException("on purpose");
    }

    private sealed class Fails : Component
    {
        protected internal override void OnFrame() => throw new InvalidOperationException("on purpose");
    }

    private sealed class Fields : Component
    {
        public SceneObject? inner;
        public List<SceneObject> both = [];
        public Price? price;
    }

    [Content]
    private sealed class Price
    {
        public int amount;
    }

    /// <summary>A sum that went wrong doesn't take the rest of the world with it.</summary>
    [Fact]
    public void Nothing_is_put_where_no_place_is()
    {
        var lines = new List<LogLine>();
        Log.Written += lines.Add;
        var thing = new SceneObject("Thing") { Position = Vector3.One };
        (thing.Position, thing.Angles, thing.LocalScale) = (Vector3.Normalize(Vector3.Zero), new Vector3(float.NaN), new Vector3(float.NaN));
        Log.Written -= lines.Add;
        Assert.Equal((Vector3.One, Quaternion.Identity, Vector3.One), (thing.Position, thing.Rotation, thing.LocalScale));
        Assert.Equal(3, lines.Count(static line => line.Kind == LogKind.Error && line.Message.StartsWith("Thing was to be put", StringComparison.Ordinal)));
    }
}
