/*
 * Checks how an Animator walks through a small state machine: which states it enters and leaves,
 * which clip events it calls and how it blends poses. The constructor builds one layer with Idle,
 * Run, Attack1 and Hit, and Unit puts a new animator on that machine. Each state made by State
 * carries a Diary, which writes into the shared list that the tests compare. Time passes only when
 * a test runs the host, so a parameter or trigger that is set takes effect in the frames that
 * follow.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class AnimatorTests : IDisposable
{
    private readonly Host host = new(null, new AnimationRoom());
    private readonly List<string> heard = [];
    private readonly StateMachine machine = new();
    private readonly MachineLayer layer;
    /// <summary>
    /// Kept as a field because the test of the events empties its event list while a unit is using
    /// the machine.
    /// </summary>
    private readonly AnimationClip blow;

    public AnimatorTests()
    {
        layer = machine.AddLayer("Base");
        blow = new AnimationClip("Attack1", Clip("attack", loops: false, 3), 1)
        {
            Events = [new(0, "OnBegin"), new(0.5f, "OnBlow", Text: "attack1"), new(1, "OnNever")],
        };
        var idle = State("Idle", new AnimationClip("Idle", Clip("idle", loops: true, 0), 2));
        var run = State("Run", new AnimationClip("Run", Clip("run", loops: true, 1), 0.5f) { Events = [new(0.25f, "OnStep")] });
        var attack = State("Attack1", blow);
        var hit = State("Hit", new AnimationClip("Hit", null, 0.4f));
        // Speed 1 leads from Idle to Run and Speed 0 back again. A test that wants a unit to stay
        // in Run must therefore keep Speed set.
        idle.Go(run, 0.2f, Condition.Is("Speed"));
        run.Go(idle, 0.2f, Condition.Is("Speed", 0));
        run.Go(attack, 0.1f, Condition.Fired("Attack"));
        // The attack lasts one second and begins to leave at 0.9 with a fade of 0.1, so the fade
        // is over about when the event at 1 would be due.
        attack.GoAfter(0.9f, idle, 0.1f);
        hit.GoAfter(1, idle, 0.1f);
        // Belongs to the layer, not to one state, so it also breaks into a running fade and into
        // Hit itself.
        layer.Interrupt(hit, 0.1f, Condition.Fired("Hit"));
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Behaviours_enter_and_leave_strictly_in_pairs()
    {
        var unit = Unit();
        unit.SetInt("Speed", 1);
        // Half of the fade of 0.2 seconds from Idle to Run, so both states are open here.
        host.Run(0.1f);
        Assert.True(unit.IsInTransition());
        Assert.True(unit.Current().Is("Idle") && unit.Next().Is("Base.Run"));
        unit.SetTrigger("Hit"); // in the middle of the change
        host.Run(0.2f);
        unit.SetTrigger("Hit"); // again while struck
        host.Run(2);
        // A state is entered when its fade begins and the old one is left when the fade ends or is
        // broken. The first Hit closes Idle at once and Run after its own fade; the second enters
        // Hit anew before the first is left. Speed is still 1, so the way back through Idle ends
        // in Run.
        Assert.Equal(
            ["+Idle", "+Run", "-Idle", "+Hit", "-Run", "+Hit", "-Hit", "+Idle", "-Hit", "+Run", "-Idle"], heard);
        // Hiding the unit closes the open state at once, without a frame, and showing it starts
        // again in Idle, not in Run where it was.
        unit.Object.Active = false;
        Assert.Equal("-Run", heard[^1]);
        unit.Object.Active = true;
        Assert.Equal("+Idle", heard[^1]);
        unit.Enabled = false;
        unit.Enabled = true;
        Assert.Equal("+Idle", heard[^1]);
    }

    [Fact]
    public void Who_gets_a_body_from_the_pool_does_nothing_that_was_asked_of_the_one_before()
    {
        var pool = new ObjectPool("Bodies");
        var template = new SceneObject("Body") { Active = false };
        template.AddComponent<Animator>();
        Animator Take()
        {
            var unit = pool.Take("body", template, default, Quaternion.Identity).GetComponent<Animator>()!;
            // A body that comes back from the pool already has its machine, and only a new one is
            // given it.
            unit.Machine ??= machine;
            return unit;
        }

        var first = Take();
        host.Run(0.1f);
        first.SetTrigger("Hit");
        first.Object.Active = false; // before it was seen to be struck
        pool.Return(first.Object);
        var next = Take();
        host.Run(0.1f);
        // The pool must really have handed out the same body, or the next assertion would prove
        // nothing about the forgotten trigger.
        Assert.Same(first, next);
        Assert.True(next.Current().Is("Idle") && !next.IsInTransition());
    }

    [Fact]
    public void Events_are_called_at_their_time_and_never_at_the_end()
    {
        var unit = Unit();
        var ear = unit.Object.AddComponent<Ear>();
        unit.Play("Base.Attack1");
        host.Run(0.4f);
        Assert.Equal("begin ", ear.Heard);
        host.Run(3);
        Assert.Equal("begin attack1 ", ear.Heard);
        unit.Play("Run");
        // Without this Run would go back to Idle. One round of Run takes 0.5 seconds, so 2.1
        // seconds hold four whole rounds with a step each, and the fifth has not come to its step.
        unit.SetInt("Speed", 1);
        host.Run(2.1f);
        Assert.Equal("begin attack1 step step step step ", ear.Heard);

        // The events are taken from the clip as it is now: the second attack calls none, and the
        // one "begin" counted below is from the first.
        blow.Events = [];
        unit.Play("Attack1");
        host.Run(1);
        Assert.DoesNotContain("never", ear.Heard);
        Assert.Equal(1, ear.Heard.Split("begin").Length - 1);
    }

    [Fact]
    public void Fades_never_jump_even_when_one_breaks_into_another()
    {
        var unit = Unit();
        IPoser poser = unit;
        var pose = new Pose();
        var (last, widest) = (0f, 0f);
        for (var frame = 0; frame < 120; frame++)
        {
            if (frame == 20)
                unit.SetInt("Speed", 1);
            // Three frames after Speed was set, while the fade into Run of 0.2 seconds is still
            // going on.
            if (frame == 23)
                unit.CrossFade("Attack1", 0.1f);
            if (frame == 60)
                unit.CrossFade("Attack1", 0.2f);
            host.Frame();
            poser.Write(pose);
            widest = MathF.Max(widest, MathF.Abs(pose[Track.Hips].X - last));
            last = pose[Track.Hips].X;
        }

        // The hips rest at 0 in Idle, 1 in Run and 3 in Attack1, so a hard cut from Idle to
        // Attack1 would be a step of 3. The lower bound shows that they moved at all.
        Assert.InRange(widest, 0.1f, 1.5f);
    }

    [Fact]
    public void What_a_machine_lacks_is_ignored()
    {
        var unit = Unit();
        unit.SetTrigger("Sing");
        unit.CrossFade("Base.Sing", 0.1f);
        unit.CrossFade(null, 0.1f);
        host.Run(0.1f);
        // What is unknown has fixed answers: -1 for a layer, 0 for a number and false for a state.
        Assert.Equal((-1, 0, false), (unit.LayerIndex("Sky"), unit.GetInt("Sing"), unit.HasState(0, Animator.Hash("Base.Sing"))));
        Assert.Equal((0, true), (unit.LayerIndex("Base"), unit.HasState(0, Animator.Hash("Base.Run"))));
        Assert.True(unit.Current().Is("Idle"));
        Assert.Equal(["Idle", "Run", "Attack1", "Hit"], machine.Clips.Select(clip => clip.Name));

        // An animator without a machine takes parameters and frames without failing, and its
        // current state has the hash 0.
        var bare = new SceneObject("bare").AddComponent<Animator>();
        bare.SetInt("Speed", 1);
        host.Run(0.1f);
        Assert.Equal(0, bare.Current().Hash);
    }

    [Fact]
    public void Frozen_units_stand_and_unscaled_ones_go_on_in_a_pause()
    {
        var (unit, other) = (Unit(), Unit());
        (unit.Speed, other.InRealTime) = (0, true);
        using (Time.Pause())
            host.Run(1);
        // One second of the two that Idle lasts gives 0.5 for the unit in real time.
        Assert.Equal((0, 0.5f), (unit.Current().NormalizedTime, MathF.Round(other.Current().NormalizedTime, 3)));
    }

    [Fact]
    public void Behaviours_that_change_the_state_or_hide_the_unit_leave_no_pair_open()
    {
        // One instance serves all four states, so its count of open states is that of the whole
        // unit.
        var restless = new Restless();
        foreach (var state in layer.States)
            state.Behaviours.Add(() => restless);
        var unit = Unit();
        for (var frame = 0; frame < 5000; frame++)
        {
            // The last round may have left the unit hidden. Shown, it has one open state, or two
            // during a fade; hidden, it must have none.
            unit.Object.Active = true;
            restless.Act(unit);
            host.Frame();
            Assert.True(unit.Object.Active ? restless.Open is 1 or 2 : restless.Open == 0, $"{restless.Open} open in frame {frame}");
        }
    }

    /// <summary>
    /// Both keys hold the same pose, so a clip alone never moves the hips and any movement seen in
    /// a test comes from blending.
    /// </summary>
    private static PoseClip Clip(string name, bool loops, float hips)
    {
        var pose = new Pose { [Track.Hips] = new Vector3(hips, 0, 0) };
        return new PoseClip(name, loops, new PoseKey(pose, 0), new PoseKey(pose, 1));
    }

    private Animator Unit()
    {
        var unit = new SceneObject("unit").AddComponent<Animator>();
        unit.Machine = machine;
        return unit;
    }

    private MachineState State(string name, AnimationClip clip)
    {
        var state = layer.AddState(name, clip);
        state.Behaviours.Add(() => new Diary(heard));
        return state;
    }

    private sealed class Diary(List<string> heard) : StateBehaviour
    {
        public override void OnEnter(Animator animator, StateInfo state, int layer) => heard.Add("+" + state.State!.Name);

        public override void OnExit(Animator animator, StateInfo state, int layer) => heard.Add("-" + state.State!.Name);
    }

    /// <summary>Does at random what spells do to a unit, also while it is told of a change.</summary>
    private sealed class Restless : StateBehaviour
    {
        /// <summary>
        /// The fixed seed repeats the same course in each run, so a failing frame can be found
        /// again.
        /// </summary>
        private readonly Random random = new(3);
        private int depth;

        public int Open { get; private set; }

        public override void OnEnter(Animator animator, StateInfo state, int layer)
        {
            Open++;
            Act(animator);
        }

        public override void OnExit(Animator animator, StateInfo state, int layer)
        {
            Open--;
            Act(animator);
        }

        public void Act(Animator animator)
        {
            // A change made here can call OnEnter or OnExit, which call Act again. At most three
            // calls are nested, which keeps the recursion finite.
            if (depth > 2)
                return;
            depth++;
            var name = random.Next(2) == 0 ? "Attack1" : "Run";
            // Only five of twenty draws do anything, so fades also get time to run to their end.
            switch (random.Next(20))
            {
                case 0: animator.SetTrigger("Hit"); break;
                case 1: animator.CrossFade(name, 0.2f); break;
                case 2: animator.Play(name); break;
                case 3: animator.Object.Active = false; break;
                // The targets are assigned from left to right, so the unit is hidden and shown
                // again within one call.
                case 4: (animator.Object.Active, animator.Object.Active) = (false, true); break;
            }

            depth--;
        }
    }

    /// <summary>
    /// Sits on the same object as the animator, which calls these private methods by the names in
    /// the clip events. A renamed method would no longer be found; OnBlow receives the event's
    /// text.
    /// </summary>
    private sealed class Ear : Component
    {
        public string Heard { get; private set; } = "";

        private void OnBegin() => Heard += "begin ";

        private void OnBlow(string key) => Heard += key + " ";

        private void OnStep() => Heard += "step ";

        private void OnNever() => Heard += "never ";
    }
}
