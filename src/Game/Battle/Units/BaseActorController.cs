namespace Harbour.Game;

/// <summary>What can be asked of every unit that acts.</summary>
public partial class BaseActorController : BattleCore.Entity
{
    public virtual bool IsDead() => false;
}
