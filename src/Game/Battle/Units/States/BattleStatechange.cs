/*
 * Keeps a count for each buff state and decides by it which state a unit may enter. AddBuffState
 * and RemoveBuffState change the count first and then send a message through the unit; when the
 * controller is asked for a state, it calls filter, which reads the same counts. Frozen outranks
 * thrown, and thrown outranks dizzy. States that filter doesn't list, such as EDead, pass whatever
 * holds the unit.
 */
using static Harbour.Game.BattleStateMessage.BattleStateMessageKey;
using static Harbour.Game.LogicStateController;

namespace Harbour.Game;

/// <summary>Counts what holds a unit: while it is frozen, thrown or dizzy, it enters no other state.</summary>
public sealed class BattleStatechange(CharacterState cs, LogicStateController mController)
{
    private readonly Dictionary<EBattleState, int> mBuffRecord = [];

    public void AddBuffState(EBattleState state)
    {
        // Recorded before any return below, so a throw during a freeze isn't lost: RemoveBuffState
        // finds it once the ice is gone.
        RecordBuff(state);
        var now = mController.State;
        if (state == EBattleState.EFrozen)
            cs.BattleStateMessageFun(messageEnterFrozen);
        else if (now == EBattleState.EFrozen)
            return;
        else if (state == EBattleState.EHit)
            cs.BattleStateMessageFun(messageEnterHit);
        else if (state == EBattleState.EHitFly)
            cs.BattleStateMessageFun(messageEnterHitFly);
        else if (state == EBattleState.EDizzy && now != EBattleState.EHitFly)
            cs.BattleStateMessageFun(messageEnterDizzy);
    }

    public void RemoveBuffState(EBattleState state)
    {
        UnRecordBuff(state);
        if (state is not (EBattleState.EHitFly or EBattleState.EDizzy or EBattleState.EFrozen))
            return;
        // Asking for idle is harmless while a hold remains. With two freezes, removing one leaves
        // a count of 1, and filter answers idle with the present state.
        if (state == EBattleState.EFrozen && isHitFly())
            cs.BattleStateMessageFun(messageEnterHitFly);
        else
            cs.BattleStateMessageFun(state != EBattleState.EDizzy && isDizzy() ? messageEnterDizzy : messageEnterIdle);
    }

    public void RecordBuff(EBattleState state) => mBuffRecord[state] = mBuffRecord.GetValueOrDefault(state) + 1;

    public void UnRecordBuff(EBattleState state)
    {
        // Stops at 0, so a surplus removal can't cancel out the next buff.
        if (mBuffRecord.TryGetValue(state, out var count))
            mBuffRecord[state] = Math.Max(0, count - 1);
    }

    public bool isHitFly() => mBuffRecord.GetValueOrDefault(EBattleState.EHitFly) > 0;

    public bool isDizzy() => mBuffRecord.GetValueOrDefault(EBattleState.EDizzy) > 0;

    public bool isFrozen() => mBuffRecord.GetValueOrDefault(EBattleState.EFrozen) > 0;

    /// <summary>The state that the unit enters when it is asked for one.</summary>
    public EBattleState filter(EBattleState pre, EBattleState change) => change switch
    {
        EBattleState.EIdle or EBattleState.EAttack or EBattleState.ESkill or EBattleState.EHit or EBattleState.ERun =>
            isFrozen() || isHitFly() || isDizzy() ? pre : change,
        EBattleState.EHitFly => isFrozen() ? EBattleState.EFrozen : change,
        EBattleState.EDizzy => isFrozen() || isHitFly() ? pre : change,
        _ => change,
    };
}
