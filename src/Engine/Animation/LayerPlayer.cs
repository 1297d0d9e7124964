namespace Harbour.Engine;

/// <summary>
/// Plays one layer of a machine for one unit. A fade begins at the pose that is shown, so that nothing ever jumps, also when
/// one change follows on the heels of another.
/// </summary>
internal sealed class LayerPlayer(Animator animator, MachineLayer layer)
{
    /// <summary>Blows are a picture or so late as a rule, and draw back in two; whoever is later than that, out of a run, has to be sooner there.</summary>
    private const float Usual = 0.05f;

    /// <summary>Whoever sets off is in step so soon: the ground goes by from the first moment on.</summary>
    private const float InStep = 0.1f;

    private readonly Dictionary<MachineState, List<StateBehaviour>> behaviours = [];
    private readonly List<(StateBehaviour Behaviour, MachineState State, int Turn)> entered = [];

    /// <summary>How often each of those was played that look otherwise each time.</summary>
    private readonly Dictionary<MachineState, int> rounds = [];
    private Pose from = new();
    private Pose spare = new();
    private Pose lookedFrom = new();
    private Pose spareLook = new();
    private Playhead now;
    private Playhead next;
    private float fade;
    private float fadeLength;
    private int turn;

    /// <summary>So many behaviours are being told of a change: the next change waits until they know of this one.</summary>
    private int telling;
    private (MachineState State, float Seconds, float Offset)? waiting;

    public MachineLayer Layer => layer;

    public float Weight { get; set; } = 1;

    public bool IsFading => next.State is not null;

    /// <summary>Runs, or is about to.</summary>
    public bool IsRunning => (next.State ?? now.State)?.Clip.IsRun == true;

    /// <summary>Stands and breathes, with nothing to do, or is about to.</summary>
    public bool IsWaiting => (next.State ?? now.State) is { Clip.IsRun: false, Clip: { Loops: true, Events.Length: 0 } };

    public StateInfo Info => now.Info;

    public StateInfo NextInfo => next.Info;

    public void Begin()
    {
        if (now.State is not null || layer.States.Count == 0)
            return;
        now = new Playhead(layer.States[0], 0, ++turn, 0);
        Enter(now);
    }

    public void End()
    {
        // A behaviour may show the unit again at once: that begins anew.
        var (first, second) = (now, next);
        (now, next, waiting) = (default, default, null);
        Exit(first);
        Exit(second);
    }

    public void Advance(float seconds, float[] values)
    {
        StartWaiting();
        if (now.State is null)
            return;
        now.Advance(animator, seconds);
        next.Advance(animator, seconds);
        if (IsFading)
        {
            fade += seconds;
            if (fade >= fadeLength)
                Finish();
        }

        // An event or a behaviour may have hidden the unit.
        if (now.State is null)
            return;
        Choose(values);
        Update();
    }

    public void Start(MachineState state, float seconds, float offset)
    {
        if (now.State is null)
            return;
        if (telling > 0)
        {
            waiting = (state, seconds, offset);
            return;
        }

        Write(spare);
        (from, spare) = (spare, from);
        if (layer.HasLook)
        {
            WriteLook(spareLook);
            (lookedFrom, spareLook) = (spareLook, lookedFrom);
            animator.Ahead = 0;
        }

        if (IsFading)
            Finish();
        if (now.State is null) // a behaviour has hidden the unit
            return;
        next = new Playhead(state, offset * state.Clip.Length, ++turn, RoundOf(state));
        (fade, fadeLength) = (0, seconds);
        Enter(next);
        if (seconds <= 0 && IsFading)
            Finish();
    }

    private int RoundOf(MachineState state)
    {
        if (!state.Clip.Varies)
            return 0;
        var round = rounds.GetValueOrDefault(state);
        rounds[state] = round + 1;
        return round;
    }

    private void StartWaiting()
    {
        if (waiting is not var (state, seconds, offset))
            return;
        waiting = null;
        Start(state, seconds, offset);
    }

    public void Write(Pose pose)
    {
        if (!IsFading)
        {
            now.Sample(pose);
            return;
        }

        next.Sample(pose);
        pose.Approach(from, Left);
    }

    /// <summary>How the unit looks; rules never ask for it.</summary>
    public void WriteLook(Pose pose)
    {
        if (!IsFading)
        {
            now.SampleLook(animator, pose);
            return;
        }

        next.SampleLook(animator, pose);
        var sooner = Math.Clamp(animator.Ahead - Usual, 0, fadeLength / 2);
        pose.Approach(lookedFrom, Maths.Smooth(MathF.Max(0, 1 - (fade + sooner) / (next.State!.Clip.IsRun ? MathF.Min(InStep, fadeLength) : fadeLength))));
    }

    /// <summary>The share that the pose before still has.</summary>
    private float Left => Maths.Smooth(1 - fade / fadeLength);

    private void Choose(float[] values)
    {
        var state = next.State ?? now.State!;
        if (!state.IsFinal)
        {
            foreach (var change in layer.FromAnywhere)
            {
                if (change.Holds(values))
                {
                    Take(change, values);
                    return;
                }
            }
        }

        if (IsFading)
            return;
        foreach (var change in state.Changes)
        {
            if (now.Info.NormalizedTime >= change.After && change.Holds(values))
            {
                Take(change, values);
                return;
            }
        }
    }

    private void Take(Change change, float[] values)
    {
        change.UseUp(values);
        Start(change.To, change.Fade, 0);
    }

    private void Finish()
    {
        var last = now;
        (now, next) = (next, default);
        Exit(last);
    }

    private List<StateBehaviour> Of(MachineState state)
    {
        if (!behaviours.TryGetValue(state, out var made))
            behaviours.Add(state, made = [.. state.Behaviours.Select(make => make())]);
        return made;
    }

    private void Enter(Playhead head)
    {
        if (head.State!.Behaviours.Count == 0)
            return;
        foreach (var behaviour in Of(head.State).ToArray())
        {
            if (head.Turn != now.Turn && head.Turn != next.Turn) // the one before has hidden the unit
                return;
            entered.Add((behaviour, head.State, head.Turn));
            Call(behaviour, head.Info, static (b, a, info, l) => b.OnEnter(a, info, l));
        }
    }

    private void Exit(Playhead head)
    {
        for (var i = FindEntered(head.Turn); i >= 0; i = FindEntered(head.Turn))
        {
            var behaviour = entered[i].Behaviour;
            entered.RemoveAt(i);
            Call(behaviour, head.Info, static (b, a, info, l) => b.OnExit(a, info, l));
        }
    }

    private int FindEntered(int since)
    {
        for (var i = 0; i < entered.Count; i++)
        {
            if (entered[i].Turn == since)
                return i;
        }

        return -1;
    }

    private void Update()
    {
        for (var i = 0; i < entered.Count; i++)
        {
            var (behaviour, _, by) = entered[i];
            Call(behaviour, by == now.Turn ? now.Info : next.Info,
                static (b, a, info, l) => b.OnUpdate(a, info, l), isChange: false);
        }
    }

    private void Call(StateBehaviour behaviour, StateInfo info, Action<StateBehaviour, Animator, StateInfo, int> hook,
        bool isChange = true)
    {
        telling += isChange ? 1 : 0;
        try
        {
            hook(behaviour, animator, info, layer.Index);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }

        telling -= isChange ? 1 : 0;
    }

    /// <summary>A state and how many seconds of it have been played.</summary>
    private struct Playhead(MachineState state, double time, int turn, int round)
    {
        private double time = time;
        private double told = time - 1e-6;

        public readonly MachineState? State => state;

        /// <summary>Tells one play of a state from the next.</summary>
        public readonly int Turn => turn;

        public readonly StateInfo Info => State is null ? default : new StateInfo(state, (float)(time / state.Clip.Length));

        public readonly void Sample(Pose into) => State?.Clip.Sample(time, into);

        public readonly void SampleLook(Animator animator, Pose into) => State?.Clip.SampleLook(time, animator, round, into);

        public void Advance(Animator animator, float seconds)
        {
            if (State is null)
                return;
            time += seconds;
            var after = told;
            told = time;
            if (state.Clip.Events.Length > 0)
                state.Clip.Fire(animator.Object, after, time);
        }
    }
}
