/*
 * Carries news of what a unit does to its state machine, under string keys. DispenseMessage calls
 * the listeners of a key, among them LogicStateController.Message, which finds the wanted state in
 * All. The factory builds that controller: it adds the states first and calls Init last, so that a
 * message finds them in place.
 */
using static Harbour.Game.LogicStateController;

namespace Harbour.Game;

/// <summary>Tells whoever listens what a unit does.</summary>
public sealed partial class BattleStateMessage
{
    private readonly Dictionary<string, MessageFun?> dicMessage = [];

    public delegate void MessageFun(string messageKey, long characterID, object? param1, object? param2);

    /// <summary>
    /// A missing key yields null, and null + fun is simply fun, so the first listener needs no case
    /// of its own. A listener registered twice runs twice.
    /// </summary>
    public void RegisterMessage(MessageFun fun, string messageKey) =>
        dicMessage[messageKey] = dicMessage.GetValueOrDefault(messageKey) + fun;

    public void UnRegisterMessage(MessageFun fun, string messageKey)
    {
        // Taking away the last listener leaves null under the key, which DispenseMessage passes
        // over.
        if (dicMessage.TryGetValue(messageKey, out var listeners))
            dicMessage[messageKey] = listeners - fun;
    }

    /// <summary>
    /// Delegates are immutable, so a listener that registers or unregisters during the call changes
    /// only later messages.
    /// </summary>
    public void DispenseMessage(string messageKey, long characterID, object? param1, object? param2) =>
        dicMessage.GetValueOrDefault(messageKey)?.Invoke(messageKey, characterID, param1, param2);

    /// <summary>The messages that a unit's states listen to.</summary>
    public static class BattleStateMessageKey
    {
        public const string messageEnterIdle = "messageEnterIdle", messageEnterRun = "messageEnterRun", messageEnterHit = "messageEnterHit",
            messageEnterAttack = "messageEnterAttack", messageEnterSkill = "messageEnterSkill", messageEnterFrozen = "messageEnterFrozen",
            messageEnterHitFly = "messageEnterHitFly", messageEnterDizzy = "messageEnterDizzy";

        /// <summary>Each with the state that it asks for.</summary>
        internal static readonly Dictionary<string, EBattleState> All = new()
        {
            [messageEnterIdle] = EBattleState.EIdle,
            [messageEnterRun] = EBattleState.ERun,
            [messageEnterHit] = EBattleState.EHit,
            [messageEnterAttack] = EBattleState.EAttack,
            [messageEnterSkill] = EBattleState.ESkill,
            [messageEnterFrozen] = EBattleState.EFrozen,
            [messageEnterHitFly] = EBattleState.EHitFly,
            [messageEnterDizzy] = EBattleState.EDizzy,
        };
    }
}

/// <summary>Makes a unit's states.</summary>
public static partial class BattleStateFactory
{
    /// <summary>
    /// Inclusive end of the loops below. States that stand after it in the enum get no entry here.
    /// </summary>
    private const EBattleState Last = EBattleState.ERun;

    public static LogicStateController CreateBaseLogicStateController(BattleStateMessage message, CharacterState state)
    {
        var controller = new LogicStateController(message, state);
        AddStates(controller, state);
        controller.Init();
        return controller;
    }

    /// <summary>Adds those states that are missing.</summary>
    public static void AddStates(LogicStateController? controller, CharacterState state)
    {
        // Idle has to come before the loop: AddState keeps the first entry for a key, so the
        // loop's empty one for EIdle is ignored.
        controller?.AddState(EBattleState.EIdle, state.StartIdleFun, state.IdleUpdateFun, null);
        for (var i = EBattleState.EBorn; i <= Last; i++)
            controller?.AddState(i, null, null, null);
    }

    public static void CleanLogicStateController(LogicStateController? controller)
    {
        for (var i = EBattleState.EBorn; i <= Last; i++)
            controller?.RemoveState(i);
    }
}
