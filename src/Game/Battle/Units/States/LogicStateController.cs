namespace Harbour.Game;

/// <summary>Knows in which state a unit is, and lets its hooks run.</summary>
public sealed partial class LogicStateController(BattleStateMessage message, CharacterState state)
{
    public enum EBattleState
    {
        EBorn, EIdle, EAttack, ESkill, EHit, EHitFly, EFrozen, EDizzy, EDead, ERun, EBackHome, ENextPoint, EFollow, EPursue, EElude,
    }

    private readonly BattleStateMessage mMessageState = message;
    private readonly CharacterState mCharacterState = state;

    public void LogicUpdate(float timecd)
    {
    }

    /// <summary>Holds the unit in a state for as long as a buff lasts.</summary>
    public void AddBuffState(EBattleState state)
    {
    }

    public void RemoveBuffState(EBattleState state)
    {
    }
}

/// <summary>Tells whoever listens what a unit does.</summary>
public sealed partial class BattleStateMessage
{
    public delegate void MessageFun(string messageKey, long characterID, object? param1, object? param2);

    private readonly Dictionary<string, MessageFun?> dicMessage = [];

    public void RegisterMessage(MessageFun fun, string messageKey) =>
        dicMessage[messageKey] = dicMessage.GetValueOrDefault(messageKey) + fun;

    public void UnRegisterMessage(MessageFun fun, string messageKey)
    {
        if (dicMessage.TryGetValue(messageKey, out var listeners))
            dicMessage[messageKey] = listeners - fun;
    }

    public void DispenseMessage(string messageKey, long characterID, object? param1, object? param2) =>
        dicMessage.GetValueOrDefault(messageKey)?.Invoke(messageKey, characterID, param1, param2);
}

/// <summary>Makes a unit's states.</summary>
public static partial class BattleStateFactory
{
    public static LogicStateController CreateBaseLogicStateController(BattleStateMessage message, CharacterState state) => new(message, state);

    public static void CleanLogicStateController(LogicStateController? controller)
    {
    }
}
