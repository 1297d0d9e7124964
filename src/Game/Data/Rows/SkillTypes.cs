namespace Harbour.Game;

/// <summary>What a cast skill becomes in the world.</summary>
public enum SkillCastType : byte
{
    MeleeEffect = 0,
    CastSkill = 1,
    FlyEffect = 2,
    BlinkSkill = 3,
    FrontSprintSkill = 4,
    ShockWaveSkill = 5,
    TrackSkill = 6,
    CenterSkill = 7,
    TrapSkill = 8,
    SummonSkill = 9,
    AoeSKill = 10,
    LinkSkill = 11,
    ToSelfCenterSkill = 12,
    ChainSkill = 13,
    ThrowBoom = 14,
    Bounce = 15,
    MultiTrackSkill = 16,
    MoveShrinkSkill = 17,
    BurrowSkill = 18,
    JumpChopSkill = 19,
    MultiBounce = 20,
    GenerateObstacle = 21,
    DiffuseSkill = 22,
    MultiTractionSkill = 23,
    LaunchDiffuseMeterSkill = 24,
    SnakeSteerSkill = 25,
    FrontSprintSkill2 = 26,
    JumpBack = 27,
    TargetConnect = 28,
    MoveShoot = 29,
    ContinueAOE = 30,
    TractionForward = 31,
    BounceForward = 32,
    Recycle = 33,
    MultiZoneAoe = 34,
    AoeSKillMove = 35,
    MultiTrap = 36,
    Boom = 37,
    Around = 38,
}

/// <summary>How a flying effect treats what it meets.</summary>
public enum rangeType : byte { none = 0, spurting = 1, canBlock = 2, boost = 3 }

/// <summary>Whether a skill needs a target.</summary>
public enum TargetState { None = 0, Need = 1 }

/// <summary>Which target a skill picks by itself.</summary>
public enum ChoseTarget { none = 0, random = 1, farthest = 2 }

/// <summary>The kinds of effects in the expression-driven skill model.</summary>
public enum SkillEffectType { ChangeValue = 0, CreateArea = 1, CreateObject = 2 }
