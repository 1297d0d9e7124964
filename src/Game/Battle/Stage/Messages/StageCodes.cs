namespace Harbour.Game;

/// <summary>The kinds of object that a trigger can name.</summary>
public enum TriggerTargetType
{
    TTT_None = 0,

    /// <summary>Whoever set the trigger off.</summary>
    TTT_RuntimeEntity = 1,
    TTT_Monster = 2,
    TTT_Character = 3,
    TTT_Timmer = 4,
    TTT_Trigger = 5,
    TTT_SurveyedArea = 6,
    PTTT_oint = 7,
    TTT_BoolValue = 8,
    TTT_IntValue = 9,
    TTT_Tower = 10,
    TTT_MonsterGroup = 11,
    TTT_Path = 12,
    TTT_StarValue = 13,
    TTT_Door = 14,
    TTT_StageScript = 15,
    TTT_ClientCharacter = 16,
    TTT_CameraEdit = 17,
    TTT_MonsterGroupArray = 18,
    TTT_PointArray = 19,
    TTT_FloatValue = 20,
    TTT_Obstacle = 1000,
}

/// <summary>The kinds of node in the graph of a trigger.</summary>
public enum TriggerNodeType
{
    TNT_EMPTY = 0,
    TNT_CONDITION = 1,
    TNT_ACTION = 2,
}

/// <summary>Where a condition finds the value that it compares with.</summary>
public enum ParamSourceType
{
    PST_None = 0,
    PST_ReadExcel = 1,
    PST_Enum = 2,
    PST_UserSelect = 3,
    PST_UserInputInt = 4,
    PST_UserInputFloat = 5,
    PST_UserInputString = 6,
}

/// <summary>How neighbouring conditions are joined.</summary>
public enum ConditionRelationType
{
    And = 0,
    Or = 1,
}

/// <summary>How a path is walked: once, to and fro, or round and round.</summary>
public enum LOOP_TYPE
{
    LT_ONCE = 1,
    LT_PINGPANG = 2,
    LT_LOOP = 3,
}

/// <summary>How often a timer of the stage fires.</summary>
public enum TIMMER_REPEAT_TYPE
{
    TRT_Forever = 0,
    TRT_CertainTimes = 1,
}

/// <summary>The shapes of a watched zone.</summary>
public enum SURVEYED_AREA_TYPE
{
    SAT_Circle = 0,
    SAT_Square = 1,
}
