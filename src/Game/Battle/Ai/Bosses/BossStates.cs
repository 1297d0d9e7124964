/*
 * Drives a boss through a ring of states: idle, battle, the walk home and idle again, with death
 * cutting in from any of them. A state only sets IsStateEnd when it is done; GetNextStateId alone
 * decides what follows. All but the death state share one Home, so healing, the chase limit and
 * the way back are measured from the same place. Battle picks the target, writes it to both
 * Boss_AI and the CharacterState, and leaves walking, casting and striking to the skill handler.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A boss waits, fights, walks home and waits again.</summary>
public sealed class BossAiController : CharacterAiController
{
    public override void Update()
    {
        // The base goes first, so that the mind is told the state that holds after this update.
        base.Update();
        if (Owner.GetComponent<Boss_AI>() is { } mind)
            mind.aiState = CurState?.StateId ?? CharacterAiStateId.None;
    }

    protected override void LoadStates()
    {
        var home = Home.Of(Owner);
        foreach (var state in (IState[])[new BossIdleState(Owner, home), new BossBattleState(Owner, home),
            new BossReturnBornPointState(Owner, home), new BossDieState(Owner)])
            m_states.Add(state.StateId, state);
    }

    /// <summary>
    /// Death is asked first and so overrides the ring. A boss in BossDie that isn't dead gets None.
    /// </summary>
    protected override CharacterAiStateId GetNextStateId() => Owner.isDie ? CharacterAiStateId.BossDie : CurState?.StateId switch
    {
        null or CharacterAiStateId.BossReturnToBornPoint => CharacterAiStateId.BossIdle,
        CharacterAiStateId.BossIdle => CharacterAiStateId.BossBattle,
        CharacterAiStateId.BossBattle => CharacterAiStateId.BossReturnToBornPoint,
        _ => CharacterAiStateId.None,
    };
}

/// <summary>Waits for somebody to fight. At home in the open field it recovers.</summary>
internal sealed class BossIdleState(CharacterState owner, Home home) : IState(owner, CharacterAiStateId.BossIdle)
{
    private const float HealSeconds = 1, HealShare = 0.02f, AtHome = 1;

    private float Hptimer = HealSeconds;

    public override void Update()
    {
        if (m_owner.attackTarget != null || CharacterManager.instance.Alive()?.GetAttackTarget(FieldSight.Of(m_owner), m_owner) != null)
            IsStateEnd = true;
        else if (BattleKind.Running.HasRoom)
            Recover();
    }

    private void Recover()
    {
        if (Hptimer > 0)
            Hptimer -= Time.Delta;
        // The timer stays run down while the boss is whole or away from home, so the first heal
        // after that comes at once.
        if (Hptimer > 0 || m_owner.currentHp >= m_owner.maxHp || !BattleUtil.ReachPos(m_owner.Object.Position, home.Place, AtHome))
            return;
        // A negative amount heals. Rounding up gives at least 1: of 1010 health, 2% is 20.2, so 21
        // come back.
        m_owner.Hp(-(int)MathF.Ceiling(m_owner.maxHp * HealShare), HUDType.Cure, true, null, false);
        Hptimer = HealSeconds;
    }
}

/// <summary>Fights the nearest of all whom the boss has seen or who have struck it.</summary>
internal sealed class BossBattleState(CharacterState owner, Home home) : IState(owner, CharacterAiStateId.BossBattle)
{
    private const float RestoreHp = 0.6f;

    /// <summary>In the open field a boss that fights sees far.</summary>
    private const int OpenSight = 3;

    private readonly List<CharacterState> m_hateList = [];
    /// <summary>
    /// Read while the state is being built, so Boss_AI must be on the owner before LoadStates runs.
    /// </summary>
    private readonly Boss_AI m_Boss_AI = owner.GetComponent<Boss_AI>()!;

    /// <summary>It was drawn too far from home, where there is room for that.</summary>
    private bool IsDrawnAway => SceneBaseManager.instance.Alive()?.sceneType is SceneType.KM or SceneType.ES
        && Vector3.Distance(m_owner.Object.Position, home.Place) >= m_owner.ChaseRange;

    public override void OnEnterState()
    {
        base.OnEnterState();
        Hate(m_owner.attackTarget);
    }

    /// <summary>
    /// Forgets everybody, so that the next fight doesn't begin with old foes from the list.
    /// </summary>
    public override void OnLeaveState()
    {
        base.OnLeaveState();
        m_hateList.Clear();
        m_Boss_AI.targetCs = null;
        m_owner.SetAttackTargetTo(null);
    }

    public override void Update()
    {
        var sight = m_owner.TargetRange * (BattleKind.Running.HasRoom ? OpenSight : 1);
        Hate(CharacterManager.instance.Alive()?.GetAttackTarget(sight, m_owner));
        // Attackers may have been put into targetCs since the last update; they must be remembered
        // before the next line overwrites it.
        Hate(m_Boss_AI.targetCs);
        // Being drawn away beats every target: null ends the fight in this same update.
        m_Boss_AI.targetCs = IsDrawnAway ? null : m_Boss_AI.Rival ?? m_Boss_AI.Prey ?? GetNearestTarget();
        if (m_Boss_AI.targetCs == null)
        {
            IsStateEnd = true;
            return;
        }

        m_owner.SetAttackTargetTo(m_Boss_AI.targetCs);
        if (m_Boss_AI.TakesTheFloor())
            return;
        var hands = m_Boss_AI.aiSkillHandler;
        // The plain blow comes only if the handler did nothing, no skill is running and the mind
        // doesn't hold back. Without Prey no skill is filtered out.
        if (!hands.NormalAISkill(null, m_Boss_AI.Prey == null ? null : IsSeenInTime, RestoreHp) && !IsCasting() && !m_Boss_AI.TakesHisTime())
            hands.NormalAttack();
    }

    /// <summary>What nobody could get away from he doesn't do while somebody steers.</summary>
    private static bool IsSeenInTime(SkillNode skill) => skill.alertedType == 0 || skill.warn_time > 1;

    private static bool CanBeFought(CharacterState unit) => unit.IsStanding() && !unit.Invincible && !unit.Invisible;

    private bool IsCasting() => m_owner.pm!.GetCurrentState() is >= SkillStatus.skill1 and <= SkillStatus.skill4;

    private void Hate(CharacterState? unit)
    {
        if (unit != null && !m_hateList.Contains(unit))
            m_hateList.Add(unit);
    }

    private CharacterState? GetNearestTarget()
    {
        CharacterState? nearest = null;
        var least = float.MaxValue;
        foreach (var unit in m_hateList)
        {
            // Who can't be fought now is skipped but stays in the list, and counts again once
            // visible. At equal distance the one hated earlier wins.
            if (!CanBeFought(unit) || Vector3.Distance(unit.Object.Position, m_owner.Object.Position) is var distance && distance >= least)
                continue;
            (nearest, least) = (unit, distance);
        }

        return nearest;
    }
}

/// <summary>Walks home, in the open field a little faster.</summary>
internal sealed class BossReturnBornPointState(CharacterState owner, Home home) : IState(owner, CharacterAiStateId.BossReturnToBornPoint)
{
    private const float Haste = 1.2f;

    public override void OnEnterState()
    {
        base.OnEnterState();
        m_owner.SetAttackTargetTo(null);
        // Reckoned from the initial speed, so repeated walks home don't add up.
        m_owner.moveSpeed = m_owner.moveInitSpeed * (BattleKind.Running.HasRoom ? Haste : 1);
    }

    public override void Update() => IsStateEnd = home.StepBack(m_owner);
}

/// <summary>Nothing follows.</summary>
internal sealed class BossDieState(CharacterState owner) : IState(owner, CharacterAiStateId.BossDie);
