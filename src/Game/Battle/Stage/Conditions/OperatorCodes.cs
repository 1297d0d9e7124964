namespace Harbour.Game;

/// <summary>What a condition of a trigger looks at.</summary>
public enum OperatorTargetType
{
    OTT_MonsterTypeOpt = 1,
    OTT_CharacterTypeOpt = 2,
    OTT_AliveStateOpt = 3,
    OTT_ExistStateOpt = 4,
    OTT_TimmerStateOpt = 5,
    OTT_TriggerStateOpt = 6,
    OTT_TriggerManOpt = 7,
    OTT_HPOpt = 8,
    OTT_StageBoolValueOpt = 9,
    OTT_StageIntValueOpt = 10,
    OTT_MonsterGroupExistOpt = 11,
    OTT_SurveyedAreaTrapedStateOpt = 12,
}

/// <summary>How a condition compares.</summary>
public enum OperatorType
{
    None = 0,
    Is = 1,
    Not = 2,
    EqualToValue = 10,
    LessThanValue = 11,
    BiggerThanValue = 13,
    EqualToPercent = 14,
    LessThanPercent = 15,
    BiggerThanPercent = 16,
}

public enum LiveStateInfoType { LS_Alive = 1001, LS_Dead = 1002 }

public enum TimmerRunningStateInfoType { TRS_NotStart = 3001, TRS_Paused = 3002, TRS_Running = 3003, TRS_Stoped = 3004 }

public enum TriggerRunningStateInfoType { Enabled = 4001, Disabled = 4002 }

/// <summary>Whether a stage's script finds the thing that it asks for.</summary>
public enum ExistInfoType { EXT_Exist = 5001, EXT_NotExist = 5002 }
