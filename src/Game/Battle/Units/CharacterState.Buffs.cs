using Harbour.Engine;

namespace Harbour.Game;

// Buffs that reach the unit, and the states that they put it in.
public sealed partial class CharacterState
{
    /// <summary>Hears what the unit does, and keeps its state.</summary>
    [NotContent] public BattleStateMessage? mStateMessage;
    [NotContent] public LogicStateController? mLogicStateController;

    /// <summary>Taunted: it can't choose its target.</summary>
    public bool Rificule
    {
        get => ridicule;
        set => ridicule = value;
    }

    /// <summary>Gives the unit what a skill's row adds, and returns what was added.</summary>
    public List<SkillBuff> AddBuffManager(SkillNode skillNode, CharacterState attackerCS, CharacterData attackerData) =>
        NotYet.Built("CharacterState.AddBuffManager", new List<SkillBuff>());

    /// <summary>The value of one of the skill's buffs for this unit.</summary>
    public float GetFinalBuffValue(SkillNode skillNode, CharacterState attackerCS, CharacterData attackerData, int i) =>
        NotYet.Built("CharacterState.GetFinalBuffValue", 0f);

    public void AddBuffState(LogicStateController.EBattleState state) => mLogicStateController?.AddBuffState(state);

    public void RemoveBuffState(LogicStateController.EBattleState state) => mLogicStateController?.RemoveBuffState(state);

    public void CleanBattleState() => BattleStateFactory.CleanLogicStateController(mLogicStateController);

    /// <summary>Tells the unit's states what it does.</summary>
    public void BattleStateMessageFun(string message)
    {
        if (CharData is { } data)
            mStateMessage?.DispenseMessage(message, data.id, null, null);
    }

    private void AddLogicStates()
    {
        mStateMessage = new BattleStateMessage();
        mLogicStateController = BattleStateFactory.CreateBaseLogicStateController(mStateMessage, this);
    }
}
