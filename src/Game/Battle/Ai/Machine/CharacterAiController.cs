namespace Harbour.Game;

/// <summary>What a unit with a state machine is about.</summary>
public enum CharacterAiStateId
{
    None, BossDie = 10, BossIdle, BossBattle, BossReturnToBornPoint,
    TotalFight_EnemyAI_Idle = 50, TotalFight_EnemyAI_StayInHome = 52, TotalFight_EnemyAI_GoToCenterPoint, TotalFight_EnemyAI_AttackNormal,
    TotalFight_EnemyAI_RunHome,
}

/// <summary>One thing that a unit is about, until it says that it has ended.</summary>
public abstract class IState(CharacterState owner, CharacterAiStateId id)
{
    public CharacterAiStateId StateId { get; } = id;

    public virtual bool IsStateEnd { get; set; }

    protected CharacterState m_owner { get; } = owner;

    public virtual void Update() { }

    public virtual void OnEnterState() => IsStateEnd = false;

    public virtual void OnLeaveState() => IsStateEnd = false;
}

/// <summary>Leads a unit from one state to the next. Its mind steps it.</summary>
public abstract class CharacterAiController
{
    public IState? CurState { get; private set; }

    public CharacterState Owner { get; private set; } = null!;

    protected Dictionary<CharacterAiStateId, IState> m_states { get; } = [];

    public void InitState(CharacterState owner)
    {
        Owner = owner;
        LoadStates();
    }

    /// <summary>A state that has ended is left and the next one entered in one step; that one acts from the next step on.</summary>
    public virtual void Update()
    {
        if (CurState is { } now)
        {
            now.Update();
            if (!now.IsStateEnd)
                return;
            now.OnLeaveState();
        }

        CurState = GetNextState();
        CurState?.OnEnterState();
    }

    protected virtual void LoadStates() { }

    protected virtual CharacterAiStateId GetNextStateId() => CharacterAiStateId.None;

    protected virtual IState? GetNextState() => m_states.GetValueOrDefault(GetNextStateId());
}
