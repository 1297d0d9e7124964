/*
 * Gives acting units neutral answers, such as alive, under control and without a status, which
 * subclasses override where theirs differ; a new status does nothing here.
 */
namespace Harbour.Game;

/// <summary>What can be asked of every unit that acts.</summary>
public partial class BaseActorController : BattleCore.Entity, IActorController
{
    public bool IsLockedPosition { get; set; }

    public bool UnderAttack { get; set; }

    public virtual bool IsDead() => false;

    public virtual bool IsUnderControl() => true;

    public virtual STATUS GetEffectOfBuff() => STATUS.NONE;

    public virtual short GetRoleType() => 0;

    public virtual void OnNewStatus(STATUS lastStatus, STATUS newStatus) { }
}
