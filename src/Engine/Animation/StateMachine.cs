namespace Harbour.Engine;

/// <summary>
/// What must hold for a state to change: a parameter has a value or, without one, a trigger was fired. The change uses that up.
/// </summary>
public readonly record struct Condition(string Parameter, float? Value = null)
{
    public static Condition Is(string parameter, float value = 1) => new(parameter, value);

    public static Condition Fired(string trigger) => new(trigger);
}

/// <summary>
/// The states of a kind of unit, and what leads from one to another. Made once and shared by all animators that play it.
/// </summary>
public sealed class StateMachine
{
    private readonly Dictionary<string, int> parameters = [];
    private readonly List<MachineLayer> layers = [];

    public IReadOnlyList<MachineLayer> Layers => layers;

    /// <summary>The clips of all states in their order; one that several states use comes several times.</summary>
    public IReadOnlyList<AnimationClip> Clips => [.. layers.SelectMany(layer => layer.States).Select(state => state.Clip)];

    internal int ParameterCount => parameters.Count;

    public MachineLayer AddLayer(string name)
    {
        var layer = new MachineLayer(this, name, layers.Count);
        layers.Add(layer);
        return layer;
    }

    /// <summary>Parameters that no change asks for, so that they can be read back.</summary>
    public void Keep(params ReadOnlySpan<string> names)
    {
        foreach (var name in names)
            IndexOf(name);
    }

    /// <summary>The place of a parameter, which begins to exist with the first question for it.</summary>
    internal int IndexOf(string parameter)
    {
        if (!parameters.TryGetValue(parameter, out var index))
            parameters.Add(parameter, index = parameters.Count);
        return index;
    }

    internal int Find(string parameter) => parameters.GetValueOrDefault(parameter, -1);
}

/// <summary>States of which one at a time is played. Later layers lie over earlier ones by their weight.</summary>
public sealed class MachineLayer
{
    private readonly StateMachine machine;
    private readonly List<MachineState> states = [];
    private readonly Dictionary<int, MachineState> byHash = [];

    internal MachineLayer(StateMachine machine, string name, int index) => (this.machine, Name, Index) = (machine, name, index);

    public string Name { get; }

    public int Index { get; }

    /// <summary>The first one is where everybody begins.</summary>
    public IReadOnlyList<MachineState> States => states;

    /// <summary>Changes that may happen in every state, also while another change is under way.</summary>
    internal List<Change> FromAnywhere { get; } = [];

    /// <summary>Any of its states looks other than the rules have it.</summary>
    internal bool HasLook { get; private set; }

    public MachineState AddState(string name, AnimationClip clip, bool isFinal = false)
    {
        var state = new MachineState(machine, this, name, clip) { IsFinal = isFinal };
        states.Add(state);
        HasLook |= clip.HasLook;
        byHash.Add(state.Hash, state);
        return state;
    }

    /// <summary>Lets a state begin whatever is played.</summary>
    /// <param name="fade">Seconds.</param>
    public void Interrupt(MachineState by, float fade, params ReadOnlySpan<Condition> when) =>
        FromAnywhere.Add(new Change(machine, by, fade, 0, when));

    /// <summary>By the hash of the full path, or null.</summary>
    internal MachineState? Find(int hash) => byHash.GetValueOrDefault(hash);
}

/// <summary>A clip that a unit plays until a change leads on.</summary>
public sealed class MachineState
{
    private readonly StateMachine machine;

    internal MachineState(StateMachine machine, MachineLayer layer, string name, AnimationClip clip)
    {
        (this.machine, Name, Clip) = (machine, name, clip);
        Path = layer.Name + "." + name;
        Hash = Animator.Hash(Path);
    }

    public string Name { get; }

    /// <summary>With the layer: "Base.Run".</summary>
    public string Path { get; }

    public int Hash { get; }

    public AnimationClip Clip { get; }

    /// <summary>Only this state's own changes lead on: the dead aren't struck.</summary>
    public bool IsFinal { get; init; }

    /// <summary>Make what accompanies the state; each unit gets its own.</summary>
    public List<Func<StateBehaviour>> Behaviours { get; } = [];

    internal List<Change> Changes { get; } = [];

    /// <summary>Leads on as soon as all conditions hold.</summary>
    /// <param name="fade">Seconds.</param>
    public void Go(MachineState to, float fade, params ReadOnlySpan<Condition> when) =>
        Changes.Add(new Change(machine, to, fade, 0, when));

    /// <summary>Leads on when a share of the clip has been played and all conditions hold.</summary>
    public void GoAfter(float share, MachineState to, float fade, params ReadOnlySpan<Condition> when) =>
        Changes.Add(new Change(machine, to, fade, share, when));
}

/// <summary>A way from one state to another.</summary>
internal sealed class Change
{
    private readonly (int Parameter, float? Value)[] conditions;

    public Change(StateMachine machine, MachineState to, float fade, float after, ReadOnlySpan<Condition> when)
    {
        (To, Fade, After) = (to, fade, after);
        conditions = new (int, float?)[when.Length];
        for (var i = 0; i < when.Length; i++)
            conditions[i] = (machine.IndexOf(when[i].Parameter), when[i].Value);
    }

    public MachineState To { get; }

    public float Fade { get; }

    public float After { get; }

    public bool Holds(float[] values)
    {
        foreach (var (parameter, wanted) in conditions)
        {
            if (wanted is null ? values[parameter] == 0 : values[parameter] != wanted)
                return false;
        }

        return true;
    }

    public void UseUp(float[] values)
    {
        foreach (var (parameter, wanted) in conditions)
        {
            if (wanted is null)
                values[parameter] = 0;
        }
    }
}

/// <summary>
/// Accompanies a state of one unit. Enter comes when the way to the state begins, exit when the way from it ends; each enter
/// has its exit.
/// </summary>
public abstract class StateBehaviour
{
    public virtual void OnEnter(Animator animator, StateInfo state, int layer) { }

    /// <summary>Every frame between them.</summary>
    public virtual void OnUpdate(Animator animator, StateInfo state, int layer) { }

    public virtual void OnExit(Animator animator, StateInfo state, int layer) { }
}

/// <summary>A state and how far it has been played: 1 is once through; a clip that begins again goes past it.</summary>
public readonly record struct StateInfo(MachineState? State, float NormalizedTime)
{
    /// <summary>Of the full path; 0 when there is no state.</summary>
    public int Hash => State?.Hash ?? 0;

    /// <summary>Seconds.</summary>
    public float Length => State?.Clip.Length ?? 0;

    /// <summary>By the full path or the name alone.</summary>
    public bool Is(string name) => State is not null && (State.Name == name || State.Path == name);
}
