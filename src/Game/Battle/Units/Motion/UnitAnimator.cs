/*
 * Builds the state machine that a unit's animator runs on, and adds what a body shows when it
 * halts, turns or sets off. UnitAnimator looks for a machine under the model and kind; if there is
 * none, UnitMachine adds the layers, then the states with their clips, then the ways between them.
 * The names of states are a contract: PlayerMotion tells from "Run", "Attack1" or "Skill102" what
 * a unit is doing. Clips also carry timed events, named by strings, by which a blow reaches the
 * rules. HaltLook and RunLook hang on the fighter's stances and run, and both refresh whether the
 * weapon is held ready.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Which states a unit has: heroes and monsters, pets and mounts, or townspeople.</summary>
public enum UnitKind { Fighter, Companion, Person }

/// <summary>The animator of a unit. Its machine comes from the clips of the model beside it; alike units share one.</summary>
public sealed class UnitAnimator : Animator
{
    /// <summary>
    /// The kind belongs to the key because one model gets other layers and states as a fighter than
    /// as a companion. Whatever is changed in a stored machine changes for all units that share it.
    /// </summary>
    private static Dictionary<(Model, UnitKind), StateMachine> machines = [];

    /// <summary>
    /// Has to be set before MakeMachine runs, which reads it both for the weight and for the choice
    /// of the machine.
    /// </summary>
    [Content]
    public UnitKind Kind { get; set; }

    protected override StateMachine? MakeMachine()
    {
        // Without a renderer or a living model nothing is stored, so a later call can still build
        // the machine.
        if (GetComponent<ModelRenderer>() is not { } renderer || renderer.Model.Alive() is not { } model)
            return null;
        // This belongs to the single renderer, not to the shared machine, so it comes before the
        // lookup and is done even when the machine is already there.
        renderer.HasWeight = Kind != UnitKind.Companion;
        if (!machines.TryGetValue((model, Kind), out var machine))
            machines.Add((model, Kind), machine = new UnitMachine(model).Make(Kind));
        return machine;
    }
}

/// <summary>
/// Derives from a model's few movements all states in which the game knows a unit. A clip of a state's own name ("skill2") goes
/// before the common one.
/// </summary>
internal sealed class UnitMachine(Model model)
{
    private const float Fade = 0.15f;
    /// <summary>
    /// For blows, skills and interrupting reactions, which must show at once; the ways back to a
    /// stance or a run take the longer Fade.
    /// </summary>
    private const float QuickFade = 0.08f;

    /// <summary>Skills take longer than plain blows.</summary>
    private const float SkillPace = 0.85f;

    private readonly StateMachine machine = new();

    /// <summary>
    /// To be called once for each UnitMachine: the layers go into its one machine, and a second
    /// call would add them to it again.
    /// </summary>
    public StateMachine Make(UnitKind kind)
    {
        if (kind == UnitKind.Fighter)
            MakeFighter(machine.AddLayer("Base"));
        else if (kind == UnitKind.Companion)
            MakeCompanion(machine.AddLayer("BaseCw"));
        else
            MakePerson();
        return machine;
    }

    private void MakeFighter(MachineLayer layer)
    {
        machine.Keep("ANIMATION_STATE", "RightSpeed", "LeftSpeed", "TurnLeftSpeed", "TurnRightSpeed");
        var idle = Add(layer, "Idle", "idle");
        var run = Add(layer, "Run", "run");
        // Looks like Idle unless the model has a clip "prepare", but stays a state of its own, so
        // that CheckPlayerPrePareState can tell the two apart.
        var prepare = Add(layer, "Prepare", "idle");
        var variation = layer.AddState("Idle01", Held("Idle01", "victory", 1.4f));
        foreach (var stance in (MachineState[])[idle, prepare])
            stance.Behaviours.Add(static () => new HaltLook());
        run.Behaviours.Add(static () => new RunLook());
        AddAttacks(layer, idle, run, prepare);
        AddReactions(layer, idle, run, prepare);

        Stay(layer, "Gather", "attack", idle, "Gather");
        Stay(layer, "Ride", "idle", idle, "isRiding");
        foreach (var from in (MachineState[])[idle, prepare, variation])
            from.Go(run, Fade, Condition.Is("Speed"));
        idle.Go(prepare, Fade, Condition.Is("Prepare"));
        prepare.Go(idle, Fade, Condition.Is("Prepare", 0));
        // At Speed 0 with Prepare set, this way and the next are both open, so the one that asks
        // for more is added first.
        run.Go(prepare, Fade, Condition.Is("Speed", 0), Condition.Is("Prepare"));
        run.Go(idle, Fade, Condition.Is("Speed", 0));
        idle.Go(variation, Fade, Condition.Fired("Idle01"));
        variation.GoAfter(1, idle, Fade);
    }

    private void AddAttacks(MachineLayer layer, MachineState idle, MachineState run, MachineState prepare)
    {
        var common = layer.AddState("Attack", Blow("Attack", "attack1", 1));
        Rest(common, idle, prepare);
        // All five blows must exist before they are linked, since each can follow any other; hence
        // one loop to add them and another to link them.
        var steps = new MachineState[5];
        for (var i = 0; i < steps.Length; i++)
            steps[i] = layer.AddState("Attack" + (i + 1), Blow("Attack" + (i + 1), "attack" + (i + 1), 1));
        for (var i = 0; i < steps.Length; i++)
        {
            foreach (var from in (MachineState[])[idle, prepare, run, .. steps])
            {
                // The parameter counts from 1, the array from 0: Attack at 3 leads to steps[2],
                // "Attack3". A blow has no way to itself, or it would start afresh for as long as
                // its number stands.
                if (from != steps[i])
                    from.Go(steps[i], QuickFade, Condition.Is("Attack", i + 1));
            }
        }

        foreach (var step in steps)
        {
            step.Behaviours.Add(static () => new PlayerAttackState());
            // A blow is broken off for running only once Attack is back at 0; until then it plays
            // to its end or gives way to another number.
            step.Go(run, Fade, Condition.Is("Attack", 0), Condition.Is("Speed"));
            Rest(step, idle, prepare);
        }

        AddSkills(layer, idle, run, prepare, steps);
    }

    private void AddSkills(MachineLayer layer, MachineState idle, MachineState run, MachineState prepare, MachineState[] blows)
    {
        // Each number makes a state, a trigger and an event text: 102 gives "Skill102", fired by
        // "Skill102", with events that say "skill102". PlayerMotion.GetCurrentState counts it as
        // skill1, like "Skill1".
        foreach (var number in (int[])[1, 2, 3, 4, 102, 202, 302, 402])
        {
            var skill = layer.AddState("Skill" + number, Blow("Skill" + number, "skill" + number, SkillPace));
            skill.Behaviours.Add(static () => new PlayerSkillState());
            layer.Interrupt(skill, QuickFade, Condition.Fired(skill.Name));
            // Until the HandedOver flag is set, neither running nor a blow cuts a skill short;
            // without it the skill ends through Rest.
            skill.Go(run, Fade, Condition.Is(PlayerSkillState.HandedOver), Condition.Is("Speed"));
            for (var i = 0; i < blows.Length; i++)
                skill.Go(blows[i], QuickFade, Condition.Is(PlayerSkillState.HandedOver), Condition.Is("Attack", i + 1));
            Rest(skill, idle, prepare);
        }
    }

    private void AddReactions(MachineLayer layer, MachineState idle, MachineState run, MachineState prepare)
    {
        var control = Add(layer, "Control", "hurt");
        control.Go(prepare, Fade, Condition.Is("Control", 0));
        // A clip that doesn't loop is entered again at its end, so that the state lasts until
        // Control is 0 and not just for one "hurt".
        if (!control.Clip.Loops)
            control.GoAfter(1, control, Fade);
        foreach (var from in (MachineState[])[idle, run, prepare])
            from.Go(control, Fade, Condition.Is("Control"));

        var fall = Held("Die", "down", 0.6f);
        fall.Events = [new ClipEvent(0, "PlayMusic", Text: "die")];
        // Rest is left out on purpose of the flag: the end of the clip leads nowhere, and the way
        // back made here is "reborn", into Prepare.
        var die = layer.AddState("Die", fall, isFinal: true);
        layer.Interrupt(die, QuickFade, Condition.Fired("Die"));
        die.Go(prepare, Fade, Condition.Fired("reborn"));
        Once("Hit", "hurt", 0.45f, "Hit").Behaviours.Add(static () => new HitState());
        Once("Down", "down", 1.6f, "Down");
        Once("Fly", "down", 1, "Fly");
        Once("HangIn", "hurt", 0.8f, "HangIn");
        Once("Summon", "victory", 1, "Summon");
        Once("Init", "victory", 0.8f, "Init");
        Once("Enter", "victory", 4, "Enter").Behaviours.Add(static () => new EnterState());
        Once("Chuchang", "victory", 1.6f, "Appeared");
        Once("Victory", "victory", 2, "Victory");

        // Adds a reaction that breaks in on its trigger, lasts at least the given length and then
        // returns to the stance. Name and trigger are separate because they can differ: "Chuchang"
        // starts on "Appeared".
        MachineState Once(string name, string poses, float length, string trigger)
        {
            var state = layer.AddState(name, Held(name, poses, length));
            layer.Interrupt(state, QuickFade, Condition.Fired(trigger));
            Rest(state, idle, prepare);
            return state;
        }
    }

    private void MakeCompanion(MachineLayer layer)
    {
        // The companion's stance is called "Idle01", a name that for fighters and persons means a
        // passing variation.
        var idle = Add(layer, "Idle01", "idle");
        var run = Add(layer, "Run", "run");
        var look = Held("Idle02", "victory", 1.4f);
        look.Events = [new ClipEvent(0, "PlayMusic", Text: "call")];
        var other = layer.AddState("Idle02", look);
        other.Behaviours.Add(static () => new MountAndPetState());
        foreach (var flag in (string[])["Run", "isRun"]) // pets have one, mounts the other
        {
            idle.Go(run, Fade, Condition.Is(flag));
            other.Go(run, Fade, Condition.Is(flag));
        }

        // Either flag starts the run, so both must be 0 to end it. With "Run" alone asked, a unit
        // that runs by "isRun" would drop back to its stance at once.
        run.Go(idle, Fade, Condition.Is("Run", 0), Condition.Is("isRun", 0));
        idle.Go(other, Fade, Condition.Fired("Idle02"));
        other.Go(idle, Fade, Condition.Fired("Idle"));
        other.GoAfter(1, idle, Fade);
        idle.Go(idle, Fade, Condition.Fired("Idle"));
        if (model.Clip("rest") == null)
            return;
        var rest = Add(layer, "Rest", "rest");
        idle.Go(rest, 2 * Fade, Condition.Is("Rest"));
        rest.Go(run, Fade, Condition.Is("Run"));
        rest.Go(idle, 2 * Fade, Condition.Is("Rest", 0));
    }

    /// <summary>Whoever shows a person gives the second layer its weight.</summary>
    private void MakePerson()
    {
        foreach (var name in (string[])["Base", "BaseNpc"])
        {
            var layer = machine.AddLayer(name);
            var stand = Add(layer, "Idle", "idle");
            var run = Add(layer, "Run", "run");
            stand.Go(run, Fade, Condition.Is("Speed"));
            run.Go(stand, Fade, Condition.Is("Speed", 0));
            // The first layer only stands and runs; the second has the same two states and, beyond
            // them, the gestures.
            if (layer.Index == 0)
                continue;
            foreach (var (state, trigger) in ((string, string)[])[("Idle01", "Idle"), ("Talk", "Talk")])
            {
                var shown = layer.AddState(state, Held(state, "talk", 1.6f));
                stand.Go(shown, Fade, Condition.Fired(trigger));
                shown.Go(run, Fade, Condition.Is("Speed"));
                shown.GoAfter(1, stand, Fade);
            }
        }
    }

    private MachineState Add(MachineLayer layer, string name, string poses) => layer.AddState(name, Clip(name, poses));

    /// <summary>A state that lasts as long as its flag.</summary>
    private void Stay(MachineLayer layer, string name, string poses, MachineState idle, string flag)
    {
        var state = Add(layer, name, poses);
        // Finds its sources by name among the states added so far, so Idle, Prepare and Run must
        // be in the layer before this is called.
        foreach (var from in layer.States)
        {
            if (from.Name is "Idle" or "Prepare" or "Run")
                from.Go(state, Fade, Condition.Is(flag));
        }

        state.Go(idle, Fade, Condition.Is(flag, 0));
        if (!state.Clip.Loops)
            state.GoAfter(1, state, Fade);
    }

    /// <summary>At its end a state leads back to the stance.</summary>
    private static void Rest(MachineState state, MachineState idle, MachineState prepare)
    {
        // With Prepare set both ways are open at the end, so the guarded one comes before the one
        // that goes to Idle without asking.
        state.GoAfter(1, prepare, Fade, Condition.Is("Prepare"));
        state.GoAfter(1, idle, Fade);
    }

    /// <summary>
    /// A state "Skill2" looks for "skill2" first, then for the common clip. The result is null if
    /// the model has neither, and the callers then set a length themselves.
    /// </summary>
    private PoseClip? Poses(string state, string common) => model.Clip(state.ToLowerInvariant()) ?? model.Clip(common);

    private AnimationClip Clip(string name, string common)
    {
        var poses = Poses(name, common);
        return new AnimationClip(name, poses, poses?.Length ?? 1);
    }

    /// <summary>Holds its last pose for a while.</summary>
    private AnimationClip Held(string name, string common, float length)
    {
        var poses = Poses(name, common);
        // The longer of the two counts: with 1.4 asked for, poses of 1 hold their end for another
        // 0.4, while poses of 2 play out in full. Without poses the asked length stands alone.
        return new AnimationClip(name, poses, MathF.Max(length, poses?.Length ?? 0));
    }

    /// <summary>
    /// A strike with what the rules need of it: it is cast while the arm swings, and hits, leaps and blinks when the arm arrives.
    /// </summary>
    private AnimationClip Blow(string name, string key, float pace)
    {
        var poses = Poses(name, "attack");
        // A model that names its own moments is taken at its word: the clip keeps its length and
        // times, and pace isn't applied.
        if (poses is { Moments.Length: > 0 })
            return new AnimationClip(name, poses, poses.Length) { Events = [.. EventsOf(poses.Moments, key)] };
        var length = (poses?.Length ?? 1) / pace;
        var (swing, hit) = BlowOf(poses);
        // Times read from the poses are divided by pace, like the length, or the events would run
        // ahead of the slower picture. A skill without poses, at 0.85, lasts about 1.18; its swing
        // of 0.3 comes at 0.35, its hit of 0.4 at 0.47, and the cast midway at 0.41.
        return new AnimationClip(name, poses, length, pace)
        {
            Events =
            [
                new(swing / pace, "PlayMusic", Text: key),
                new(swing / pace, "QuartzAction", Text: key),
                new((swing + hit) / 2 / pace, "Attack", Text: key),
                new((swing + hit) / 2 / pace, "JumpDelegate", 0),
                new(hit / pace, "FlashMove"),
                new(hit / pace, "HitAction", Text: key),
                new(hit / pace, "JumpDelegate", 1),
            ],
        };
    }

    /// <summary>What the model's own moments ask of the rules; the flash at the weapon comes a little before the first.</summary>
    private static IEnumerable<ClipEvent> EventsOf(PoseMoment[] moments, string key)
    {
        const float before = 0.15f;
        // The deed is asked for again because FirstOrDefault also returns something when no cast
        // is found; then there is no sound or flash.
        if (moments.FirstOrDefault(m => m.Deed == PoseDeed.Cast) is { Deed: PoseDeed.Cast } first)
        {
            // A cast at 0.5 is announced at 0.35; one at 0.1 would fall before the clip and is
            // moved to 0.
            yield return new ClipEvent(MathF.Max(0, first.Time - before), "PlayMusic", Text: key);
            yield return new ClipEvent(MathF.Max(0, first.Time - before), "QuartzAction", Text: key);
        }

        // Each moment gives its own event, so a clip with three hits strikes three times, whereas
        // a blow without moments strikes once.
        foreach (var (deed, time, number) in moments)
        {
            switch (deed)
            {
                case PoseDeed.Cast: yield return new ClipEvent(time, "Attack", Text: key); break;
                case PoseDeed.Hit: yield return new ClipEvent(time, "HitAction", Text: key); break;
                case PoseDeed.Leap: yield return new ClipEvent(time, "JumpDelegate", 0); break;
                case PoseDeed.Land: yield return new ClipEvent(time, "JumpDelegate", 1); break;
                case PoseDeed.Blink: yield return new ClipEvent(time, "FlashMove"); break;
                case PoseDeed.Shake: yield return new ClipEvent(time, "ShakeAction", number); break;
            }
        }
    }

    /// <summary>When the first blow of a clip begins and when it lands.</summary>
    private static (float Swing, float Hit) BlowOf(PoseClip? poses)
    {
        // Fits the length of 1 that Blow assumes without poses, and is the same share as the
        // fallback below.
        if (poses is null)
            return (0.3f, 0.4f);
        // Starts at the second key, since the swing begins at the key before the blow: keys at 0,
        // 0.2 and a blow at 0.35 give 0.2 and 0.35. A blow on the very end of the clip doesn't
        // count.
        for (var i = 1; i < poses.Keys.Length; i++)
        {
            if (poses.Keys[i].IsBlow && poses.Keys[i].Time < poses.Length)
                return (poses.Keys[i - 1].Time, poses.Keys[i].Time);
        }

        return (poses.Length * 0.3f, poses.Length * 0.4f);
    }
}

/// <summary>Whoever has run for a while and stops has to catch their weight; who turns far round takes a step. One sees it; the rules don't.</summary>
internal sealed class HaltLook : StateBehaviour
{
    public const string Halt = "halt";

    /// <summary>Radians that a body turns on its feet.</summary>
    private const float OnTheSpot = 0.9f;

    public override void OnEnter(Animator animator, StateInfo state, int layer)
    {
        // While a state is being entered, Current still gives the one that is left. Above 1 the
        // run has gone through its clip at least once, so a short step ends without the halt.
        if (animator.Current(layer) is { NormalizedTime: > 1 } before && before.Is("Run")
            && animator.GetComponent<ModelRenderer>() is { IsActing: false } body)
            body.Act(Halt);
    }

    public override void OnUpdate(Animator animator, StateInfo state, int layer)
    {
        GetReady(animator);
        // What is left to turn has a sign for the side, so its size is compared; 0.9 is about 52
        // degrees. A body that is already acting isn't interrupted.
        if (animator.GetComponent<ModelRenderer>() is { IsActing: false } body && MathF.Abs(body.LeftToTurn) > OnTheSpot)
            body.Act("turn", isQuick: true);
    }

    /// <summary>Whoever has a foe before them, or was in a fight just now, stands and runs with the weapon ready. Who talks or has won is at ease.</summary>
    public static void GetReady(Animator animator)
    {
        // Either a running battle timer or a living target of another group is enough, but death,
        // an open dialogue or a decided fight overrules both. A unit without a CharacterState
        // keeps the value it has.
        if (animator.GetComponent<CharacterState>() is { } who)
            animator.IsReady = !who.isDie && !UIFubenTaskDialogue.IsOpen && !FightTouch.IsDecided && (who.inBattleTimer > 0 || who.attackTarget.Alive() is { isDie: false } foe && foe.groupIndex != who.groupIndex);
    }
}

/// <summary>Whoever sets off pushes themselves away, and whoever turns back on their way throws their weight round.</summary>
internal sealed class RunLook : StateBehaviour
{
    /// <summary>So long somebody has stood who sets off, as a share of a breath; and what a turn takes to be one, in radians.</summary>
    private const float Stood = 0.15f, Back = 1.7f;

    public override void OnEnter(Animator animator, StateInfo state, int layer)
    {
        if (animator.GetComponent<ModelRenderer>() is not { } body)
            return;
        // Comes before the early return, so that a halt still being shown never goes on into the
        // run.
        body.StopActing(HaltLook.Halt);
        var before = animator.Current(layer);
        var hasStood = before.Is("Idle") || before.Is("Prepare");
        // A stance left this soon is only a gap between two runs, so nothing is pushed off. From a
        // blow or another state SetOff is still called, but "start" is not played.
        if (hasStood && before.NormalizedTime <= Stood)
            return;
        animator.SetOff();
        if (hasStood && !body.IsActing)
            body.Act("start", isQuick: true);
    }

    public override void OnUpdate(Animator animator, StateInfo state, int layer)
    {
        HaltLook.GetReady(animator);
        // About 97 degrees, more than a quarter turn; smaller changes of direction are run through
        // without a pivot.
        if (animator.GetComponent<ModelRenderer>() is { IsActing: false } body && MathF.Abs(body.LeftToTurn) > Back)
            body.Act("pivot", isQuick: true);
    }
}
