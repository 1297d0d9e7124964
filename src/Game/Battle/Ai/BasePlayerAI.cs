using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Fights for a unit that no player steers. Its decisions fall once a frame.</summary>
public abstract partial class BasePlayerAI : Component
{
    /// <summary>Whom it has chosen to fight.</summary>
    public CharacterState? targetCs;

    /// <summary>The way it walks when there is nobody to fight.</summary>
    public SceneObject[]? autoPoints;
    public bool isAttack = true;

    /// <summary>It walks its way in a circle.</summary>
    public bool isPatrol;

    /// <summary>What the unit says in a fight: a row of the monsters' lines, 0 for nothing.</summary>
    public int DiaLogID;

    public CharacterState thisCs { get; protected set; } = null!;

    public AISkillHandler aiSkillHandler { get; protected set; } = null!;

    protected virtual void OnAwake() { }

    protected virtual void OnStart() { }

    /// <summary>The decision of a frame.</summary>
    protected virtual void OnFixedUpdate() { }

    /// <summary>What a taunt makes it do.</summary>
    protected virtual void ForcedBehavior() { }

    public virtual CharacterState? GetAttackTarget(float radius) => null;

    protected virtual void PathFinding() { }

    protected virtual void SetMainPlayerRedCircle(CharacterState? target) { }

    protected override void OnStarted() => NotYet.Built(GetType().Name);
}
