using BattleCore;
using ProtoBuf;

namespace PB_StageDatas;

/// <summary>A battle to play again: its start, what the players did, and the result.</summary>
[ProtoContract]
public class ReplayData : Extensible
{
    [ProtoMember(1)] public StageInfo? stageInfos { get; set; }
    [ProtoMember(2)] public PlayerInfo? playerInfos { get; set; }
    [ProtoMember(3)] public List<OperatorMessage> operators { get; } = [];
    [ProtoMember(4)] public ResultInfo? result { get; set; }
}

/// <summary>Which stage was played, and its random seed.</summary>
[ProtoContract]
public class StageInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int StageType { get; set; } // a STAGE_TYPE
    [ProtoMember(2, IsRequired = true)] public int StageSerial { get; set; }
    [ProtoMember(3, IsRequired = true)] public int StageSeed { get; set; }
}

/// <summary>The armies that took part.</summary>
[ProtoContract]
public class PlayerInfo : Extensible
{
    [ProtoMember(1)] public List<ArmyInfo> Armies { get; } = [];
}

/// <summary>A player's id and side.</summary>
[ProtoContract]
public class UserInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public ulong UserID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int UserCamp { get; set; }
}

/// <summary>Something that a player did, and in which frame.</summary>
[ProtoContract]
public class OperatorMessage : Extensible
{
    /// <summary>What a player can do in a battle.</summary>
    public enum OperatorType
    {
        CLICK_GROUND = 1,
        CAST_SKILL = 2,
        CLICK_MONSTER = 3,
        SET_BATTLE_OPT = 4,
        CLICK_FOLLOW = 6,
        CALL_SOLDIER = 7,
        USER_PURSE = 8,
        CALL_FRIEND_HERO = 9,
        MOVE_TOWARD = 10,
        STOP_MOVE_TOWARD = 11,
        QUIT_STAGE = 12,
        ADD_ARMY = 13,
        REMOVE_ARMY = 14,
        ARMY_CHANGE_POSITION = 15,
        START_WAR = 16,
    }

    [ProtoMember(1, IsRequired = true)] public int Frame { get; set; }
    [ProtoMember(2, IsRequired = true)] public OperatorType OptType { get; set; }
    [ProtoMember(3, IsRequired = true)] public int Camp { get; set; }
    [ProtoMember(4)] public Replay_Vector3? Position { get; set; }
    [ProtoMember(5)] public float FloatParam { get; set; } // what these four mean depends on the operation
    [ProtoMember(6)] public int IntParam1 { get; set; }
    [ProtoMember(7)] public int IntParam2 { get; set; }
    [ProtoMember(8)] public bool BoolParam { get; set; }
    [ProtoMember(9)] public ArmyInfo? ArmyParam { get; set; }
    [ProtoMember(10)] public UnitChangePos? ChangePosParam { get; set; }
}

/// <summary>A position in a replay.</summary>
[ProtoContract]
public class Replay_Vector3 : Extensible
{
    [ProtoMember(1)] public float x { get; set; }
    [ProtoMember(2)] public float y { get; set; }
    [ProtoMember(3)] public float z { get; set; }
}

/// <summary>How a replayed battle ended.</summary>
[ProtoContract]
public class ResultInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public bool Sucess { get; set; }
    [ProtoMember(2)] public PB_StageArchieveInfo? Info { get; set; }
}

/// <summary>A stage begins. Sent as <see cref="MsgDef.Msg_StageCreate"/>.</summary>
[ProtoContract]
public class PB_StageCreate : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int StageId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int StageSerial { get; set; }
    [ProtoMember(3)] public List<PB_StageUserCamp> UserCamps { get; } = [];
}

/// <summary>The side of one player in a stage.</summary>
[ProtoContract]
public class PB_StageUserCamp : Extensible
{
    [ProtoMember(1, IsRequired = true)] public ulong UserID { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Camp { get; set; }
}

/// <summary>A stage has ended. Sent as <see cref="MsgDef.Msg_StageEnd"/>.</summary>
[ProtoContract]
public class PB_StageEnd : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int StageId { get; set; }
    [ProtoMember(2)] public bool IsSucess { get; set; }
    [ProtoMember(3)] public PB_StageArchieveInfo? ArchieveInfo { get; set; }
    [ProtoMember(4)] public string FailInfo { get; set; } = "";
}

/// <summary>What was achieved in a stage: stars, score, damage and losses.</summary>
[ProtoContract]
public class PB_StageArchieveInfo : Extensible
{
    [ProtoMember(1)] public int Star { get; set; }
    [ProtoMember(2)] public int Score { get; set; }
    [ProtoMember(3)] public int Damage { get; set; }
    [ProtoMember(4)] public List<PB_ArmyIndex_Position> UnitLost { get; } = [];
}

/// <summary>A lost unit.</summary>
[ProtoContract]
public class PB_ArmyIndex_Position : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int ArmyIndex { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Position { get; set; }
    [ProtoMember(3)] public int MaxHp { get; set; }
    [ProtoMember(4)] public int LeftHp { get; set; }
}
