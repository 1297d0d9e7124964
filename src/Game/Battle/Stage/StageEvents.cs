/*
 * Carries news about a stage from its sender to its listeners, one class for each kind of news. A
 * sender takes an instance, fills it with reset and passes it on in one expression, as
 * Stage.SetStageStarState does with EventStarStateChanged; this works because reset returns the
 * instance itself. Each reset sets every value that its class declares, so a newly added field
 * needs a line there too, or it keeps whatever the instance held.
 */
using System.Numerics;
using PB_StageDatas;

namespace Harbour.Game;

/// <summary>A star of a stage was won or lost; raised for the stage's id.</summary>
[EventDeclare]
public sealed class EventStarStateChanged : EventBase<EventStarStateChanged>
{
    /// <summary>
    /// Stage passes the star's id, which counts from 1, while GetStarEnable and GetStarError count
    /// from 0: star 1 is asked for with index 0.
    /// </summary>
    public int startIndex;

    /// <summary>All stars of the stage: won ones from bit 0, failed ones from bit 4.</summary>
    public int starState;

    public EventStarStateChanged reset(int startIndex, int starState)
    {
        // Parameter and field share a name, so without "this." the line would assign the parameter
        // to itself and leave the field as it was.
        this.startIndex = startIndex;
        this.starState = starState;
        return this;
    }

    /// <summary>
    /// With starState 5, bits 0 and 2 are set, so indexes 0 and 2 give true and 1 gives false. Won
    /// stars take indexes 0 to 3; index 4 would already read the first failed star.
    /// </summary>
    public bool GetStarEnable(int index) => (starState & (1 << index)) != 0;

    /// <summary>
    /// Moves the index up by 4 to reach the failed stars: index 1 tests bit 5, worth 32, so a state
    /// of 33 means the first star won and the second failed.
    /// </summary>
    public bool GetStarError(int index) => (starState & (1 << (index + 4))) != 0;
}

/// <summary>A counted star condition moved on.</summary>
[EventDeclare]
public sealed class EventStarValueChanged : EventBase<EventStarValueChanged>
{
    public int editorId;
    public int curValue;
    public int maxValue;

    /// <summary>
    /// Takes the numbers as they come; nothing here holds curValue at or below maxValue.
    /// </summary>
    public EventStarValueChanged reset(int editorId, int curValue, int maxValue)
    {
        this.editorId = editorId;
        this.curValue = curValue;
        this.maxValue = maxValue;
        return this;
    }
}

/// <summary>A stage ended.</summary>
[EventDeclare]
public sealed class EventStageEnd : EventBase<EventStageEnd>
{
    public PB_StageEnd? info;

    public EventStageEnd reset(PB_StageEnd info)
    {
        // Keeps the reference, not a copy, so a later change to the record shows in the event too.
        this.info = info;
        return this;
    }
}

[EventDeclare]
public sealed class EventStageScoreChanged : EventBase<EventStageScoreChanged>
{
    /// <summary>
    /// Set only through reset, unlike the public fields of the other events.
    /// </summary>
    public int Score { get; private set; }

    public EventStageScoreChanged reset(int score)
    {
        Score = score;
        return this;
    }
}

/// <summary>The time left in a stage moved on.</summary>
[EventDeclare]
public sealed class EventStageTimeUpdate : EventBase<EventStageTimeUpdate>
{
    public int mLeftTick;

    public EventStageTimeUpdate reset(int leftTick)
    {
        mLeftTick = leftTick;
        return this;
    }
}

/// <summary>A fight's record is ready to be kept.</summary>
[EventDeclare]
public sealed class EventSaveReplay : EventBase<EventSaveReplay>
{
    public ReplayData? replay_;
    public byte[]? bytes_;

    /// <summary>
    /// Both are kept by reference, so the sender must not reuse the byte array while a listener may
    /// still read it.
    /// </summary>
    public EventSaveReplay reset(ReplayData replay, byte[] bytes)
    {
        replay_ = replay;
        bytes_ = bytes;
        return this;
    }
}

[EventDeclare]
public sealed class EventTimmerStart : EventBase<EventTimmerStart>
{
    public int EditorId;

    public EventTimmerStart reset(int editorId)
    {
        EditorId = editorId;
        return this;
    }
}

[EventDeclare]
public sealed class EventTimmerStop : EventBase<EventTimmerStop>
{
    public int EditorId;

    /// <summary>
    /// Carries the same single id as EventTimmerStart, so a listener tells the two apart by their
    /// type.
    /// </summary>
    public EventTimmerStop reset(int editorId)
    {
        EditorId = editorId;
        return this;
    }
}

/// <summary>A node of a stage's script begins to run.</summary>
[EventDeclare]
public sealed class EventTriggerNodeExecBegin : EventBase<EventTriggerNodeExecBegin>
{
    public int TriggerId;
    public int NodeId;
    public int CallerNodeId;

    public EventTriggerNodeExecBegin reset(int triggerId, int nodeId, int callerNodeId)
    {
        TriggerId = triggerId;
        NodeId = nodeId;
        CallerNodeId = callerNodeId;
        return this;
    }
}

/// <summary>A node of a stage's script has run.</summary>
[EventDeclare]
public sealed class EventTriggerNodeExecFinish : EventBase<EventTriggerNodeExecFinish>
{
    public int TriggerId;
    public int NodeId;

    /// <summary>
    /// The caller's node isn't repeated here, so a listener can match this to its
    /// EventTriggerNodeExecBegin only by trigger and node id.
    /// </summary>
    public EventTriggerNodeExecFinish reset(int triggerId, int nodeId)
    {
        TriggerId = triggerId;
        NodeId = nodeId;
        return this;
    }
}

/// <summary>A monster group appeared or is gone.</summary>
[EventDeclare]
public sealed class EventMonsterGroupExistStateChange : EventBase<EventMonsterGroupExistStateChange>
{
    public int EditorId;
    public ExistInfoType State;

    public EventMonsterGroupExistStateChange reset(int editorId, ExistInfoType state)
    {
        EditorId = editorId;
        State = state;
        return this;
    }
}

[EventDeclare]
public sealed class EventDoorCreate : EventBase<EventDoorCreate>
{
    public int entityId;
    public int defaultState;
    public Vector3 position;
    public Vector3 eularAngles;
    public Vector3 scale;
    public int sceneId;

    /// <summary>
    /// Three vectors stand in a row and the other arguments are all int, so a wrong order still
    /// compiles.
    /// </summary>
    public EventDoorCreate reset(int id, int defaultState, Vector3 pos, Vector3 angle, Vector3 scale, int sceneId)
    {
        entityId = id;
        this.defaultState = defaultState;
        position = pos;
        eularAngles = angle;
        this.scale = scale;
        this.sceneId = sceneId;
        return this;
    }
}

/// <summary>The place to go to is to be marked.</summary>
[EventDeclare]
public sealed class EventCreateDestinationEffect : EventBase<EventCreateDestinationEffect>
{
    public Vector3 Position;

    public EventCreateDestinationEffect reset(Vector3 point)
    {
        Position = point;
        return this;
    }
}
