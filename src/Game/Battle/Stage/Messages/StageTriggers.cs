using ProtoBuf;

namespace PB_StageDatas;

/// <summary>A trigger: waits for an event and then runs a graph of conditions and actions.</summary>
[ProtoContract]
public class TriggerInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3)] public TriggerHandlerInfo? nodes { get; set; }
    [ProtoMember(4, IsRequired = true)] public bool defaultEnabled { get; set; }
}

/// <summary>The graph of a trigger. All its nodes share one space of ids.</summary>
[ProtoContract]
public class TriggerHandlerInfo : Extensible
{
    [ProtoMember(1)] public TriggerRootNodeData? root { get; set; }
    [ProtoMember(2)] public List<TriggerNodeData> emptyNodes { get; } = [];
    [ProtoMember(3)] public List<TriggerActionData> actions { get; } = [];
    [ProtoMember(4)] public List<TriggerConditionData> conditions { get; } = [];
}

/// <summary>What a trigger listens to, and where its graph begins.</summary>
[ProtoContract]
public class TriggerRootNodeData : Extensible
{
    [ProtoMember(1)] public TriggerNodeData? node { get; set; }
    [ProtoMember(2)] public List<TriggerTargetInfo> targets { get; } = []; // none: listens to the stage as a whole
    [ProtoMember(3)] public TriggerEventInfo? eventInfo { get; set; }
}

/// <summary>The event that a trigger waits for.</summary>
[ProtoContract]
public class TriggerEventInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int eventID { get; set; } // an EventTypeID
}

/// <summary>A node of the graph and its neighbours.</summary>
[ProtoContract]
public class TriggerNodeData : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2, IsRequired = true)] public float posx { get; set; } // place in the editor
    [ProtoMember(3, IsRequired = true)] public float posy { get; set; }
    [ProtoMember(4)] public List<int> parents { get; } = [];
    [ProtoMember(5)] public List<int> children { get; } = []; // in the order in which they start
    [ProtoMember(6)] public List<int> childrenWeights { get; } = []; // of a random choice, one a child
    [ProtoMember(7, IsRequired = true)] public int NodeType { get; set; } // a TriggerNodeType, as the editor saw it
}

/// <summary>A node that runs an action.</summary>
[ProtoContract]
public class TriggerActionData : Extensible
{
    [ProtoMember(1)] public TriggerNodeData? node { get; set; }
    [ProtoMember(2)] public TriggerHandlerCellInfo? actionInfo { get; set; }
}

/// <summary>An action with its parameters.</summary>
[ProtoContract]
public class TriggerHandlerCellInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int index { get; set; }
    [ProtoMember(2, IsRequired = true)] public int handlerID { get; set; } // a TRIGGER_ACTION_SERIAL
    [ProtoMember(3)] public List<TriggerHandlerParamInfo> handlerParams { get; } = [];
    [ProtoMember(4)] public bool needCatchRes { get; set; }
    [ProtoMember(5)] public bool notNeedWait { get; set; }
}

/// <summary>A parameter of an action, which takes the one member that it needs.</summary>
[ProtoContract]
public class TriggerHandlerParamInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int index { get; set; }
    [ProtoMember(2)] public int handlerIntParam { get; set; }
    [ProtoMember(3)] public float handlerFloatParam { get; set; }
    [ProtoMember(4)] public TriggerTargetInfo? handlerTarget { get; set; }
    [ProtoMember(5)] public string stringParam { get; set; } = "";
}

/// <summary>A node that lets control through when its test holds.</summary>
[ProtoContract]
public class TriggerConditionData : Extensible
{
    [ProtoMember(1)] public TriggerNodeData? node { get; set; }
    [ProtoMember(2)] public ConditionCellInfo? conditionInfo { get; set; }
}

/// <summary>A test of one object: an operator and the value to compare with.</summary>
[ProtoContract]
public class ConditionCellInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int index { get; set; }
    [ProtoMember(2)] public TriggerTargetInfo? target { get; set; }
    [ProtoMember(3, IsRequired = true)] public int targetAttrId { get; set; } // an OperatorTargetType
    [ProtoMember(4, IsRequired = true)] public int operatorId { get; set; } // an OperatorType
    [ProtoMember(5, IsRequired = true)] public int paramSourceType { get; set; } // a ParamSourceType: which one counts
    [ProtoMember(6)] public int excelParam { get; set; }
    [ProtoMember(7)] public int enumParam { get; set; }
    [ProtoMember(8)] public float inputParam { get; set; }
    [ProtoMember(9)] public TriggerTargetInfo? selectParam { get; set; }
    [ProtoMember(10)] public int inputIntParam { get; set; }
}

/// <summary>Groups of tests that are joined by relations.</summary>
[ProtoContract]
public class TriggerConditionInfo : Extensible
{
    [ProtoMember(1)] public List<ConditionGridInfo> conditionGrids { get; } = [];
    [ProtoMember(2)] public List<int> relations { get; } = []; // each a ConditionRelationType
}

/// <summary>Tests that are joined by relations.</summary>
[ProtoContract]
public class ConditionGridInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int index { get; set; }
    [ProtoMember(2)] public List<ConditionCellInfo> conditionCells { get; } = [];
    [ProtoMember(3)] public List<int> relations { get; } = []; // each a ConditionRelationType
}
