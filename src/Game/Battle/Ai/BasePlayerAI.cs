using System.Numerics;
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

    /// <summary>Seconds that it still stays at the point that it has reached.</summary>
    protected float waitTime = OnePoint;

    /// <summary>The share of health at which minds rest, and a radius without end.</summary>
    protected const float RestoreHp = 0.6f, Anywhere = 1000;

    private const float OnePoint = 0.02f;
    private const float ShortestStay = 0.1f, LongestStay = 1;

    private int pIndex;
    private SceneObject? currentPathPoint;

    public CharacterState thisCs { get; protected set; } = null!;

    public AISkillHandler aiSkillHandler { get; protected set; } = null!;

    /// <summary>It never casts what only works in a player's hand.</summary>
    internal virtual bool HeedsForbiddenSkills => false;

    /// <summary>Seconds from one decision to the next.</summary>
    protected virtual float Beat => Time.Delta;

    public virtual CharacterState? GetAttackTarget(float radius) => null;

    /// <summary>Turns on who attacks the unit, if it has nobody to fight yet.</summary>
    public void CheckChangeTarget(CharacterState tcs)
    {
        if (thisCs.Rificule)
            return;
        if (targetCs == null)
            targetCs = BehindAttack(tcs);
        thisCs.SetAttackTargetTo(targetCs);
    }

    /// <summary>How far a boss follows who flees.</summary>
    public float GetBossChaseRangeBySceneType() => thisCs.ChaseRange * (BattleKind.Running.HasRoom ? 3 : 1);

    /// <summary>How far a monster follows who flees; levels with long sight have long legs.</summary>
    public float GetMonsterChaseRangeBySceneType() =>
        thisCs.ChaseRange + (BattleKind.Running.HasRoom ? FieldSight.Added : 0);

    protected SceneObject? GetPoint(int index) => autoPoints?.ElementAtOrDefault(index);

    protected virtual void OnAwake() { }

    protected virtual void OnStart() { }

    /// <summary>The decision of a frame.</summary>
    protected virtual void OnFixedUpdate() { }

    /// <summary>What a taunt makes it do.</summary>
    protected virtual void ForcedBehavior()
    {
        if (thisCs.Rificule)
            aiSkillHandler.NormalAttack();
    }

    /// <summary>Casts what is ready, else strikes, at whom it fights.</summary>
    protected void CastOrStrike(IComparer<SkillNode>? order = null)
    {
        if (!aiSkillHandler.NormalAISkill(order, null, RestoreHp))
            aiSkillHandler.NormalAttack();
    }

    /// <summary>The nearest of the units that may be attacked, and suit; of equals the first.</summary>
    protected CharacterState? NearestFoe(List<CharacterState>? units, float radius = Anywhere, Predicate<CharacterState>? suits = null)
    {
        CharacterState? nearest = null;
        var least = float.MaxValue;
        foreach (var unit in units ?? [])
        {
            if (!BattleUtil.IsTargeted(thisCs, unit, radius) || suits?.Invoke(unit) == false
                || DistanceTo(unit.Object.Position) is var distance && distance >= least)
                continue;
            (nearest, least) = (unit, distance);
        }

        return nearest;
    }

    /// <summary>A step along its way, or a rest at one of its points.</summary>
    protected virtual void PathFinding()
    {
        if (currentPathPoint == null)
        {
            if (isPatrol && pIndex >= autoPoints?.Length)
                currentPathPoint = GetPoint(pIndex = 0);
            aiSkillHandler.Stand(true);
            return;
        }

        if (!BattleUtil.ReachPos(thisCs.Object.Position, currentPathPoint.Position, thisCs.pm!.nav.StoppingDistance))
        {
            aiSkillHandler.WalkTo(currentPathPoint.Position);
            return;
        }

        aiSkillHandler.Stand(true);
        if (waitTime <= 0)
            return;
        waitTime -= Beat;
        if (waitTime > 0)
            return;
        currentPathPoint = GetPoint(++pIndex);
        PathFinding();
        waitTime = isPatrol ? Chance.Range(ShortestStay, LongestStay) : OnePoint;
    }

    /// <summary>Shows whom the player's hero fights.</summary>
    protected virtual void SetMainPlayerRedCircle(CharacterState? target)
    {
        if (thisCs != null && thisCs.IsMainHero && CharacterManager.instance.Alive() is { } hub)
            hub.ChangePlayerAttackTargetTo(target);
    }

    protected override void OnCreated()
    {
        thisCs = GetComponent<CharacterState>()!;
        aiSkillHandler = Object.GetOrAddComponent<AISkillHandler>();
        aiSkillHandler.SetSkills(thisCs.GetSkills(), null);
        OnAwake();
    }

    protected override void OnStarted()
    {
        currentPathPoint = GetPoint(pIndex);
        if (currentPathPoint != null)
            Object.FaceTo(currentPathPoint.Position);
        OnStart();
        PrepareDialog();
    }

    protected override void OnFrame()
    {
        if (Time.Scale == 0 || !thisCs.IsStanding() || thisCs.currentHp <= 0 || HomeBell.Leads(thisCs))
            return;
        ForcedBehavior();
        OnFixedUpdate();
        CheckDistanceDialog();
    }

    protected override void OnDisabled() => SetMainPlayerRedCircle(null);

    /// <summary>Whoever takes the unit from the pool gives it a fresh mind.</summary>
    protected override void OnReturnedToPool() => Destroy();

    /// <summary>Turns on the attacker if the unit has nobody to fight, or if the attacker is nearer.</summary>
    protected void TurnOnAttacker(CharacterState tcs)
    {
        if (thisCs.Rificule)
            return;
        if (targetCs == null)
            targetCs = BehindAttack(tcs);
        if (targetCs != null && tcs != null && tcs != targetCs && DistanceTo(tcs.Object.Position) < DistanceTo(targetCs.Object.Position))
            targetCs = tcs;
        thisCs.SetAttackTargetTo(targetCs);
    }

    /// <summary>There is somebody who can be fought.</summary>
    protected static bool IsFoe(CharacterState? unit) => unit != null && !unit.Invisible && !unit.isDie;

    protected void TakeTarget(CharacterState? target)
    {
        targetCs = target;
        thisCs.SetAttackTargetTo(target);
    }

    protected float DistanceTo(Vector3 place) => Vector3.Distance(Object.Position, place);

    /// <summary>Summoned heroes fight for their master.</summary>
    private static CharacterState? BehindAttack(CharacterState? attacker) =>
        attacker != null && attacker.state == Modestatus.SummonHero && attacker.Master != null ? attacker.Master : attacker;
}
