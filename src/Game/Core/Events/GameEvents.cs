/*
 * Carries the values of loading, scene, speed and connection events to their listeners. A pooled
 * event is taken with Get, filled by reset, and can go back through Recyle with its old values
 * still in it, so each reset has to overwrite every value its class holds. The classes without
 * EventDeclare at the end are not stocked by EventPool.InitPool.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The JSON tables have been loaded.</summary>
[EventDeclare]
public sealed class EventLoadDatumFinish : EventBase<EventLoadDatumFinish>
{
    public EventLoadDatumFinish reset() => this;
}

[EventDeclare]
public sealed class EventDatumLoadComplete : EventBase<EventDatumLoadComplete>
{
    public EventDatumLoadComplete reset() => this;
}

[EventDeclare]
public sealed class EventDatumLoadProgressChanged : EventBase<EventDatumLoadProgressChanged>
{
    public float Progress;

    /// <summary>
    /// Returns the object itself, so Get().reset(0.5f) is one expression whose type is this class,
    /// the key under which EventManager finds listeners.
    /// </summary>
    public EventDatumLoadProgressChanged reset(float progress)
    {
        Progress = progress;
        return this;
    }
}

/// <summary>The tables are there and the next scene is half loaded: its heroes can be prepared.</summary>
[EventDeclare]
public sealed class EventLoadSceneProgressBiggerThan50 : EventBase<EventLoadSceneProgressBiggerThan50>
{
    public EventLoadSceneProgressBiggerThan50 reset() => this;
}

/// <summary>A scene is being loaded.</summary>
[EventDeclare]
public sealed class EventSceneEnter : EventBase<EventSceneEnter>
{
    /// <summary>
    /// Null until the first reset; a recycled object keeps its last operation referenced until it
    /// is filled again.
    /// </summary>
    private Progress? mOperation;
    private string mSceneName = "";

    public Progress? Operation => mOperation;

    public string SceneName => mSceneName;

    public EventSceneEnter reset(string sceneName, Progress operation)
    {
        mOperation = operation;
        mSceneName = sceneName;
        return this;
    }
}

[EventDeclare]
public sealed class EventSceneEnterFinish : EventBase<EventSceneEnterFinish>
{
    public string PreSceneName { get; private set; } = "";

    public string SceneName { get; private set; } = "";

    public EventSceneEnterFinish reset(string preSceneName, string sceneName)
    {
        PreSceneName = preSceneName;
        SceneName = sceneName;
        return this;
    }
}

[EventDeclare]
public sealed class EventSceneSwitch : EventBase<EventSceneSwitch>
{
    public string LeaveSceneName { get; private set; } = "";

    public string EnterSceneName { get; private set; } = "";

    /// <summary>
    /// The scene being left comes first: reset("A", "B") gives LeaveSceneName "A" and
    /// EnterSceneName "B".
    /// </summary>
    public EventSceneSwitch reset(string preSceneName, string sceneName)
    {
        LeaveSceneName = preSceneName;
        EnterSceneName = sceneName;
        return this;
    }
}

[EventDeclare]
public sealed class EventClearCacheRes : EventBase<EventClearCacheRes>
{
    public EventClearCacheRes reset() => this;
}

[EventDeclare]
public sealed class EventGameSpeed : EventBase<EventGameSpeed>
{
    public float gameSpeed { get; private set; }

    public float oldSpeed { get; private set; }

    /// <summary>
    /// Takes the old speed before the new one, the reverse of the property order; both are floats,
    /// so swapped arguments would still compile.
    /// </summary>
    public EventGameSpeed reset(float oldValue, float newValue)
    {
        oldSpeed = oldValue;
        gameSpeed = newValue;
        return this;
    }
}

/// <summary>A request goes to the connection. The object is used again after the call: copy what you need.</summary>
public sealed class Evt_SendMessage : EventArgs
{
    public C2SMessageType SendType;
    public uint MessageId;

    /// <summary>
    /// Returns nothing, unlike the pooled events' reset, so it has to be called before the object
    /// is passed on.
    /// </summary>
    public void Reset(uint messageId, C2SMessageType sendType)
    {
        MessageId = messageId;
        SendType = sendType;
    }
}

/// <summary>
/// Has no data: the class alone tells listeners what happened.
/// </summary>
public sealed class Evt_ReconectingBegin : EventArgs;

public sealed class Evt_Reconected : EventArgs;
