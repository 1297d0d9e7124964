/*
 * Steers a rival hero in a fight over a point through states that share one mind and one
 * PointSide. The controller ranks death, health, target and place to name the next state, and each
 * state tells through IsStateEnd when it has run its course. The states walk, stand and strike
 * through mind.aiSkillHandler and find foes through mind.GetAttackTarget, so they keep hardly any
 * data of their own.
 */
using Harbour.Engine;
using static Harbour.Game.CharacterAiStateId;

namespace Harbour.Game;

/// <summary>A rival goes to the point, fights, runs home when badly hurt, and stays there until it is well.</summary>
internal sealed class PointRivalController(TotalFight_EnemyAI mind, PointSide side) : CharacterAiController
{
    /// <summary>
    /// Read both by the choice of the next state and by the end of the attack state. If the two
    /// differed, a fight could end only to be chosen again.
    /// </summary>
    public const float Flees = 0.3f;

    protected override void LoadStates()
    {
        foreach (var state in (IState[])[new TotalPointsEnemyAiState_Idle(Owner),
            new TotalPointsEnemyAiState_RunHome(Owner, mind, side),
            new TotalPointsEnemyAiState_StayInHome(Owner, mind), new TotalPointsEnemyAiState_GoToCenterPoint(Owner, mind, side),
            new TotalPointsEnemyAiState_AttackNormal(Owner, mind)])
            m_states.Add(state.StateId, state);
    }

    /// <summary>
    /// The order is the ranking: health goes before a target, a target before recovery. With a foe,
    /// 0.25 of health gives RunHome and 0.5 gives AttackNormal, even at home. Without one, 0.5 at
    /// home gives StayInHome, and full health sends it to the point.
    /// </summary>
    protected override CharacterAiStateId GetNextStateId() =>
        Owner.isDie ? TotalFight_EnemyAI_Idle
        : Owner.hpPercent < Flees ? TotalFight_EnemyAI_RunHome
        : mind.targetCs != null && !Minds.IsCamp(mind.targetCs.groupIndex) ? TotalFight_EnemyAI_AttackNormal
        : side.IsAtHome(Owner.Object.Position) && Owner.currentHp < Owner.maxHp ? TotalFight_EnemyAI_StayInHome
        : TotalFight_EnemyAI_GoToCenterPoint;
}

internal sealed class TotalPointsEnemyAiState_Idle(CharacterState owner) : IState(owner, TotalFight_EnemyAI_Idle)
{
    public override bool IsStateEnd => !m_owner.isDie;
}

/// <summary>Once as it sets out, it casts something at who follows.</summary>
internal sealed class TotalPointsEnemyAiState_RunHome(CharacterState owner, TotalFight_EnemyAI mind, PointSide side)
    : IState(owner, TotalFight_EnemyAI_RunHome)
{
    /// <summary>
    /// With a HomeRadius of 4 the controller counts it as at home from about 4, but this state
    /// walks on to about 2, so it does not halt on the edge.
    /// </summary>
    private const float WellInside = 0.5f;

    public override bool IsStateEnd => m_owner.currentHp >= m_owner.maxHp || side.IsAtHome(m_owner.Object.Position, WellInside);

    /// <summary>
    /// Update only renews the walk, so the skill is tried once for each entry, and not at a camp.
    /// </summary>
    public override void OnEnterState()
    {
        Update();
        mind.aiSkillHandler.Restore();
        if (m_owner.attackTarget != null && !Minds.IsCamp(m_owner.attackTarget.groupIndex))
            mind.aiSkillHandler.ControllSkill();
    }

    public override void Update()
    {
        // Without a Home, IsAtHome is false too, and only full health ends the state.
        if (side.Home != null)
            mind.aiSkillHandler.WalkTo(side.Home.Position);
    }
}

internal sealed class TotalPointsEnemyAiState_StayInHome(CharacterState owner, TotalFight_EnemyAI mind)
    : IState(owner, TotalFight_EnemyAI_StayInHome)
{
    public override bool IsStateEnd => m_owner.currentHp >= m_owner.maxHp;

    public override void OnEnterState() => mind.aiSkillHandler.Stand(true);
}

internal sealed class TotalPointsEnemyAiState_GoToCenterPoint(CharacterState owner, TotalFight_EnemyAI mind, PointSide side)
    : IState(owner, TotalFight_EnemyAI_GoToCenterPoint)
{
    private const float Near = 2, AtPost = 0.1f;

    public override bool IsStateEnd => IsThere || mind.GetAttackTarget(Near) != null;

    /// <summary>
    /// A hero without a post counts as there, so it stands still. That also makes the forced value
    /// in Update sound: whenever this is false, PostOf has given a place.
    /// </summary>
    private bool IsThere => side.PostOf(mind.heroIndex, m_owner.Object.Position) is not { } post
        || BattleUtil.ReachPos(m_owner.Object.Position, post, AtPost);

    public override void OnEnterState() => Update();

    public override void Update()
    {
        if (!IsThere)
            mind.aiSkillHandler.WalkTo(side.PostOf(mind.heroIndex, m_owner.Object.Position)!.Value);
        else
            mind.aiSkillHandler.Stand(true);
    }
}

/// <summary>Without anybody near it goes for the player's hero.</summary>
internal sealed class TotalPointsEnemyAiState_AttackNormal(CharacterState owner, TotalFight_EnemyAI mind)
    : IState(owner, TotalFight_EnemyAI_AttackNormal)
{
    private const float Near = 2, RestoreHp = 0.6f;

    private CharacterState? targetCs;

    /// <summary>
    /// Once the attack target no longer stands, the fight lasts only while somebody is within 2.
    /// While it stands, the target found by the last Update decides.
    /// </summary>
    public override bool IsStateEnd => m_owner.isDie || m_owner.hpPercent < PointRivalController.Flees
        || (!m_owner.attackTarget.IsStanding() ? mind.GetAttackTarget(Near) == null
            : targetCs == null || Minds.IsCamp(targetCs.groupIndex));

    public override void OnEnterState() => Update();

    public override void Update()
    {
        targetCs = mind.GetAttackTarget(m_owner.TargetRange);
        // This fallback has no range limit; the group check keeps it from turning on its own side.
        if (targetCs == null && CharacterManager.PlayerAlive && CharacterManager.playerCS!.groupIndex != m_owner.groupIndex)
            targetCs = CharacterManager.playerCS;
        if (targetCs == null)
            return;
        m_owner.SetAttackTargetTo(targetCs);
        if (!mind.aiSkillHandler.NormalAISkill(null, null, RestoreHp))
            mind.aiSkillHandler.NormalAttack();
    }
}
