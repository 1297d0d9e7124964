using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Plays a state machine on its object: moves the model beside it and calls the clips' events. Parameters, layers and states
/// that the machine lacks are ignored.
/// </summary>
public class Animator : Component, IPoser
{
    private StateMachine? machine;
    private float[] values = [];
    private LayerPlayer[] players = [];
    private ModelRenderer? model;
    private Pose? overlay;

    /// <summary>1 is as made, 0 freezes.</summary>
    [Content]
    public float Speed { get; set; } = 1;

    /// <summary>Goes on while the game is paused.</summary>
    [Content]
    public bool InRealTime { get; set; }

    /// <summary>Setting another one begins it anew.</summary>
    public StateMachine? Machine
    {
        get
        {
            if (machine is null && MakeMachine() is { } made)
                Machine = made;
            return machine;
        }

        set
        {
            End();
            machine = value;
            values = new float[value?.ParameterCount ?? 0];
            players = value is null ? [] : [.. value.Layers.Select(layer => new LayerPlayer(this, layer))];
            if (Object is not null && IsActiveAndEnabled)
                Begin();
        }
    }

    public int PoseVersion { get; private set; }

    /// <summary>
    /// At this many leg lengths a second steps are as long as clips have them. Faster ones are longer, and come sooner: about as
    /// much of each.
    /// </summary>
    private const float UsualPace = 7.6f, ShortestStep = 0.3f, LongestStep = 1.4f;

    /// <summary>
    /// How soon steps grow, and how far through the first of them one sets off, and how long it is: on one foot, the other about
    /// to come forwards.
    /// </summary>
    private const float Growth = 9, FirstStep = 0.7f, FirstLength = 0.6f;

    /// <summary>By how much of a breath each is behind the one before.</summary>
    private const float Apart = 0.618f;

    /// <summary>How long steps are now, to those of the clip.</summary>
    internal float Step { get; private set; } = 1;

    /// <summary>
    /// Leg lengths that the unit was seen to run, in steps as the clip has them. Only how it looks goes by them.
    /// </summary>
    internal double Ground { get; private set; }

    /// <summary>
    /// Where in their breath somebody is, from 0 to 1: no two beside each other move in step. Only how it looks goes by it.
    /// </summary>
    internal float Rhythm { get; private set; }

    /// <summary>It comes to blows: one sees it in how somebody stands and runs.</summary>
    public bool IsReady { get; set; }

    /// <summary>So many seconds the picture of a movement is ahead of it: the movement began late, and its blow lands on time. Afterwards that melts away by this share.</summary>
    public float Ahead { get; set; }
    private const float Melts = 0.4f;

    /// <summary>How far they are ready, from 0 to 1, and how soon they are.</summary>
    internal float Readiness { get; private set; }
    private const float Readies = 0.3f;

    private Pose? ready;

    /// <summary>Goes over to how somebody stands ready, or carries a weapon as they run.</summary>
    internal void Ready(Pose pose, PoseClip clip, double time, bool isHandsOnly)
    {
        clip.Sample((float)(time % Math.Max(clip.Length, float.Epsilon)), ready ??= new Pose());
        var share = Maths.Smooth(Readiness);
        if (!isHandsOnly)
        {
            pose.Approach(ready, share);
            return;
        }

        foreach (var track in (ReadOnlySpan<Track>)[Track.HandR, Track.AimR, Track.HandL, Track.AimL])
            pose[track] = Vector3.Lerp(pose[track], ready[track], share);
    }

    void IPoser.Run(float legLengths, float seconds)
    {
        if (seconds <= 0)
            return;
        var wanted = Math.Clamp(MathF.Sqrt(legLengths / seconds / UsualPace), ShortestStep, LongestStep);
        Step += (wanted - Step) * (1 - MathF.Exp(-Growth * seconds));
        Ground += legLengths / Step;
    }

    /// <summary>A run begins with a short first step.</summary>
    public void SetOff() => (Ground, Step) = (FirstStep, FirstLength);

    /// <summary>The number by which states are known: of the full path, such as "Base.Run".</summary>
    public static int Hash(string path)
    {
        var hash = 2166136261;
        foreach (var letter in path)
            hash = (hash ^ letter) * 16777619;
        return (int)hash;
    }

    public void SetInt(string name, int value) => Set(name, value);

    public void SetBool(string name, bool value) => Set(name, value ? 1 : 0);

    public void SetTrigger(string name) => Set(name, 1);

    public void ResetTrigger(string name) => Set(name, 0);

    public int GetInt(string name) => (int)GetFloat(name);

    public float GetFloat(string name) => Machine?.Find(name) is >= 0 and var index ? values[index] : 0;

    /// <summary>The number of a layer, or -1.</summary>
    public int LayerIndex(string name)
    {
        for (var i = 0; i < Machine?.Layers.Count; i++)
        {
            if (machine!.Layers[i].Name == name)
                return i;
        }

        return -1;
    }

    public void SetLayerWeight(int layer, float weight)
    {
        if (Player(layer) is { } player)
            player.Weight = Math.Clamp(weight, 0, 1);
    }

    public bool HasState(int layer, int hash) => Player(layer)?.Layer.Find(hash) is not null;

    /// <summary>What a layer plays; while it fades to another state still the old one.</summary>
    public StateInfo Current(int layer = 0) => Player(layer)?.Info ?? default;

    /// <summary>What a layer fades to, if it does.</summary>
    public StateInfo Next(int layer = 0) => Player(layer)?.NextInfo ?? default;

    public bool IsInTransition(int layer = 0) => Player(layer)?.IsFading ?? false;

    /// <summary>Goes over to a state, also to the present one from its start.</summary>
    /// <param name="name">With or without the layer's name.</param>
    /// <param name="duration">As a share of the present state's length.</param>
    /// <param name="layer">-1 for the first that has the state.</param>
    /// <param name="offset">Where the state begins, as a share of its length.</param>
    public void CrossFade(string? name, float duration, int layer = -1, float offset = 0)
    {
        if (name is null || Machine is null)
            return;
        foreach (var player in players)
        {
            if ((layer >= 0 && layer != player.Layer.Index) || Find(player.Layer, name) is not { } state)
                continue;
            player.Start(state, duration * player.Info.Length, offset);
            return;
        }
    }

    public void Play(string? name, int layer = -1, float offset = 0) => CrossFade(name, 0, layer, offset);

    bool IPoser.HasLook => Array.Exists(players, static player => player.Layer.HasLook);

    bool IPoser.IsRunning => Array.Exists(players, static player => player.Weight > 0 && player.IsRunning);

    bool IPoser.IsWaiting =>
        players.Length > 0 && Array.TrueForAll(players, static player => player.Weight <= 0 || player.IsWaiting);

    void IPoser.Write(Pose pose) => Write(pose, static (player, into) => player.Write(into));

    void IPoser.WriteLook(Pose pose) => Write(pose, static (player, into) => player.WriteLook(into));

    private void Write(Pose pose, Action<LayerPlayer, Pose> write)
    {
        for (var i = 0; i < players.Length; i++)
        {
            if (players[i].Weight <= 0)
                continue;
            if (i == 0 || players[i].Weight >= 1)
            {
                write(players[i], pose);
                continue;
            }

            write(players[i], overlay ??= new Pose());
            pose.Approach(overlay, players[i].Weight);
        }
    }

    internal void Advance()
    {
        var seconds = (InRealTime ? Time.RealDelta : Time.Delta) * Speed;
        Ahead = Maths.MoveTowards(Ahead, 0, seconds * Melts);
        foreach (var player in players)
            player.Advance(seconds, values);
        Readiness = Maths.MoveTowards(Readiness, IsReady ? 1 : 0, seconds / Readies);
        PoseVersion++;
    }

    protected internal override void OnEnabled()
    {
        model = GetComponent<ModelRenderer>();
        if (model != null)
            model.Poser = this;
        Rhythm = Animators.Current.Add(this) * Apart % 1;
        if (Machine is not null)
            Begin();
    }

    /// <summary>Hidden with its object it begins anew; switched off alone it stands where it is.</summary>
    protected internal override void OnDisabled()
    {
        Animators.Current.Remove(this);
        if (!Object.ActiveInTree)
            End();
    }

    /// <summary>What it was asked for and hasn't played yet was meant for whom it has been: whoever gets this body next doesn't fall because another one did.</summary>
    protected internal override void OnReturnedToPool() => Array.Clear(values);

    /// <summary>The machine that is played when nobody sets one.</summary>
    protected virtual StateMachine? MakeMachine() => null;

    private static MachineState? Find(MachineLayer layer, string name)
    {
        foreach (var state in layer.States)
        {
            if (state.Name == name || state.Path == name)
                return state;
        }

        return null;
    }

    private void Set(string name, float value)
    {
        if (Machine?.Find(name) is >= 0 and var index)
            values[index] = value;
    }

    private LayerPlayer? Player(int layer) => Machine is not null && (uint)layer < (uint)players.Length ? players[layer] : null;

    private void Begin()
    {
        foreach (var player in players)
            player.Begin();
        PoseVersion++;
    }

    private void End()
    {
        foreach (var player in players)
            player.End();
    }
}

/// <summary>Says how a model stands, whenever its bones are needed.</summary>
internal interface IPoser
{
    /// <summary>Grows when the pose changes.</summary>
    int PoseVersion { get; }

    void Write(Pose pose);

    /// <summary>The picture has movements of its own, see <see cref="PoseClip.Look"/>.</summary>
    bool HasLook => false;

    /// <summary>The pose that is drawn, where it has some.</summary>
    void WriteLook(Pose pose) => Write(pose);

    /// <summary>Its feet go as the ground does.</summary>
    bool IsRunning => false;

    /// <summary>Only stands there.</summary>
    bool IsWaiting => false;

    /// <summary>The ground has passed below the unit, so many lengths of its legs.</summary>
    void Run(float legLengths, float seconds) { }
}

/// <summary>The animators of one world that are on, in the order in which they began.</summary>
internal sealed class Animators
{
    private static Animators current = new(World.Current);

    private readonly World world;
    private readonly List<Animator?> all = [];

    private Animators(World world) => this.world = world;

    public static Animators Current =>
        ReferenceEquals(current.world, World.Current) ? current : current = new Animators(World.Current);

    /// <returns>The how manieth it is.</returns>
    public int Add(Animator animator)
    {
        all.Add(animator);
        return all.Count;
    }

    /// <summary>Leaves a gap, so that a running pass keeps its place.</summary>
    public void Remove(Animator animator)
    {
        var index = all.IndexOf(animator);
        if (index >= 0)
            all[index] = null;
    }

    public void Advance()
    {
        var gaps = false;
        for (var i = 0; i < all.Count; i++)
        {
            var animator = all[i];
            if (animator == null)
                gaps = true;
            else
                animator.Advance();
        }

        if (gaps)
            all.RemoveAll(static animator => animator == null);
    }
}

/// <summary>Moves everything animated on, after the frame's hooks and the walkers.</summary>
public sealed class AnimationRoom : EngineRoom
{
    public override void Animate() => Animators.Current.Advance();
}
