using System.Numerics;

namespace Harbour.Game;

/// <summary>What states and stages ask of whoever acts.</summary>
public interface IActorController
{
    bool IsLockedPosition { get; set; }

    bool UnderAttack { get; }

    bool IsDead();

    bool IsUnderControl();

    STATUS GetEffectOfBuff();

    /// <summary>101 to 199 are heroes.</summary>
    short GetRoleType();

    void OnNewStatus(STATUS lastStatus, STATUS newStatus);
}

/// <summary>Takes a wish for another status.</summary>
public interface IStatusHandler
{
    bool ChangeStatusTo(STATUS next);
}

/// <summary>Has a place on the ground.</summary>
public interface BattleAgent
{
    Vector2 Pos { get; }
}

/// <summary>What a template says of a part of the body.</summary>
public sealed class CharacterPart : Harbour.Engine.Component
{
    public RolePart mRolePart;
}
