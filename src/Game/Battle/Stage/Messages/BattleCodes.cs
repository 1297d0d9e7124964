namespace BattleCore;

/// <summary>The kinds of stage.</summary>
public enum STAGE_TYPE
{
    ST_NONE = 0,
    ST_NORMAL = 1,
    ST_PVP_AUTO = 2,
    ST_PVP_MANUAL = 3,
    ST_CUSTOM_SKIRMISHES = 4,
    ST_CITY_SKIRMISHES = 5,
    ST_FIELD_SKIRMISHES = 6,
    ST_WAR = 7,
}

/// <summary>The part that a hero plays in an army.</summary>
public enum IDENTITY_TYPE
{
    IDT_None = 0,
    IDT_Player = 1,
    IDT_Servant = 2,
}

/// <summary>The kinds of fighter.</summary>
public enum ACTOR_TYPE
{
    Actor_None = 0,
    Actor_Hero = 1,
    Actor_Soldier = 2,
    Actor_Tower = 3,
    Actor_Trap = 4,
    Actor_Monster = 5,
}

/// <summary>What a unit can run out of.</summary>
public enum BATTLE_RESOURCE_DEF
{
    br_begin = 0,
    HP = 0,
    br_end = 1,
}

/// <summary>What the death of a unit gives back to others.</summary>
public enum STAGE_RESUME_TYPE
{
    S_RESUME_NONE = 0,
    S_RESUME_HP = 1,
    S_RESUME_MP = 2,
}

/// <summary>The kinds of computer control.</summary>
public enum AI_TYPE
{
    AI_TYPE_NONE = 0,
    AI_TYPE_PLAYER = 1,
    AI_TYPE_SERVANT = 2,
    AI_TYPE_SOLDIER = 3,
    AI_TYPE_TOWER = 4,
    AI_TYPE_MONSTER = 5,
    AI_TYPE_CLIENT_CHARACTER = 6,
    AI_TYPE_PATROL_CHARACTER = 7,
    AI_TYPE_SKIRMISHES = 8,
    AI_TYPE_ARMY_GROUP = 9,
}

/// <summary>Why a hit did nothing.</summary>
public enum SPECIAL_HIT_EVENT
{
    SHE_MISS = 1,
    SHE_IMMUNE = 2,
}

/// <summary>What a unit can be immune to.</summary>
public enum IMMUNE_TYPE
{
    IMT_Damage = 1,
    IMT_Motion = 2,
    IMT_Buff = 3,
    IMT_Effect = 4,
}

/// <summary>What happens to a state of a unit.</summary>
public enum STATE_OPTION
{
    S_ENTER = 0,
    S_INTERRUPT = 1,
    S_QUIT = 2,
    S_NONE = 3,
}

/// <summary>The states that take control from a unit.</summary>
public enum ENTITY_STATE
{
    STATE_MOTION = 1,
    STATE_DIZZY = 2,
    STATE_FROZEN = 3,
    STATE_DIE = 4,
    STATE_SKILL = 5,
}

/// <summary>What a skill or state is aimed at.</summary>
public enum TARGET_TYPE
{
    TT_None = 0,
    TT_Entity = 1,
    TT_Point = 2,
    TT_Entity_Point = 3,
}

/// <summary>How a sound is heard: as music, everywhere, or from its place.</summary>
public enum SOUND_TYPE
{
    _bg = 1,
    _2d = 2,
    _3d = 3,
}

/// <summary>Whether an object of the stage is shown.</summary>
public enum ObjectVisibleState
{
    Hide = 0,
    Show = 1,
}
