using System.Collections;

namespace Harbour.Engine;

/// <summary>
/// A piece of behaviour on a scene object. Subclasses override the hooks they need; an exception in a hook ends that hook
/// alone and is logged. The parameterless constructor runs before content fields are filled and must register nothing.
/// </summary>
public abstract class Component : EngineObject
{
    private bool enabled = true;

    /// <summary>The object that carries this component.</summary>
    public SceneObject Object { get; internal set; } = null!;

    public string Name
    {
        get => Object.Name;
        set => Object.Name = value;
    }

    /// <summary>The component's own switch. Changing it runs the enabled or disabled hook at once.</summary>
    [Content]
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (Object is not null)
                Life.Refresh(this);
        }
    }

    /// <summary>Enabled, on an object that is active in the tree.</summary>
    public bool IsActiveAndEnabled => enabled && !IsEnding && Object.ActiveInTree;

    /// <summary>The created hook has run.</summary>
    internal bool WasCreated { get; set; }

    internal bool WasStarted { get; set; }

    /// <summary>The enabled hook has run and the disabled one hasn't since.</summary>
    internal bool IsRunning { get; set; }

    /// <summary>Destruction has been asked for, its hooks haven't run yet.</summary>
    internal bool Doomed { get; set; }

    /// <summary>Once, when the object is first active: the whole instance stands, with its fields filled.</summary>
    protected internal virtual void OnCreated() { }

    /// <summary>Each time the component becomes active and enabled.</summary>
    protected internal virtual void OnEnabled() { }

    /// <summary>Once, before the first fixed step and the first frame.</summary>
    protected internal virtual void OnStarted() { }

    /// <summary>Every 0.02 s of game time.</summary>
    protected internal virtual void OnFixedStep() { }

    /// <summary>30 times a second, also while the game is paused.</summary>
    protected internal virtual void OnFrame() { }

    /// <summary>After every component's frame: for what follows others.</summary>
    protected internal virtual void OnLateFrame() { }

    /// <summary>Each time the component stops being active and enabled, also before it is destroyed.</summary>
    protected internal virtual void OnDisabled() { }

    /// <summary>Place, siblings and data of the object can still be read.</summary>
    protected internal virtual void OnDestroyed() { }

    protected internal virtual void OnTakenFromPool() { }

    protected internal virtual void OnReturnedToPool() { }

    /// <summary>A camera sees the object after none did.</summary>
    protected internal virtual void OnBecameVisible() { }

    /// <summary>At least once a frame after all movement: developer overlays and late layout.</summary>
    protected internal virtual void OnGui() { }

    /// <summary>The application goes to the background, or comes back.</summary>
    protected internal virtual void OnPaused(bool paused) { }

    protected internal virtual void OnFocus(bool focused) { }

    protected internal virtual void OnQuit() { }

    protected internal virtual void OnLowMemory() { }

    /// <summary>The first component of a type beside this one.</summary>
    public T? GetComponent<T>() where T : class => Object.GetComponent<T>();

    /// <summary>
    /// Runs a routine whose first stretch runs inside this call. It ends when the object is hidden or destroyed.
    /// </summary>
    public Routine? StartRoutine(IEnumerator steps) => Routines.Start(this, steps);

    public void StopRoutine(Routine? routine) => Routines.Stop(routine);

    public void StopAllRoutines() => Routines.StopAll(this);

    /// <summary>Calls the operation once after some game time, on the next frame at the earliest.</summary>
    public DelayedCall CallLater(Action operation, float delay) =>
        DelayedCalls.Add(this, operation, operation.Method.Name, delay);

    /// <summary>Calls the operation again and again; several times a frame when the period is shorter than one.</summary>
    public DelayedCall CallEvery(Action operation, float first, float period) =>
        DelayedCalls.Add(this, operation, operation.Method.Name, first, period);

    /// <summary>As <see cref="CallLater(Action, float)"/>, in real time: speed and pause don't matter.</summary>
    public DelayedCall CallLaterInRealTime(Action operation, float delay) =>
        DelayedCalls.Add(this, operation, operation.Method.Name, delay, inRealTime: true);

    /// <summary>Cancels the calls of this component to one operation, or all of them.</summary>
    public void CancelCalls(string? operation = null) => DelayedCalls.Cancel(this, operation);

    public void CancelCalls(Action operation) => DelayedCalls.Cancel(this, operation.Method.Name);

    /// <summary>True while a call to the operation is due.</summary>
    public bool IsCallDue(string operation) => DelayedCalls.IsDue(this, operation);

    /// <summary>Destroys this component alone: gone from look-ups at once, its hooks run at the frame's end.</summary>
    public void Destroy() => Life.Destroy(this);

    public void DestroyNow() => Life.DestroyNow(this);

    public override string ToString() => Object is null ? GetType().Name : $"{Object.Name} ({GetType().Name})";
}
