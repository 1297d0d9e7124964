/*
 * Runs a unit's state machine. Init subscribes Message to each key in All; Message checks the
 * unit's id and calls ChangeState, which lets BattleStatechange filter the request, ends the
 * current LogicBaseState, starts the next and then sets State. LogicUpdate drives the current
 * state's update hook. Buffs come in through AddBuffState and RemoveBuffState, and return as
 * messages.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Knows in which state a unit is, and lets its hooks run. It hears of what the unit does, never asks.</summary>
public sealed partial class LogicStateController
{
    public enum EBattleState
    {
        /// <summary>
        /// The order matters: NameOf computes text numbers from it, and BattleStateFactory loops
        /// from EBorn to ERun.
        /// </summary>
        EBorn, EIdle, EAttack, ESkill, EHit, EHitFly, EFrozen, EDizzy, EDead, ERun, EBackHome, ENextPoint, EFollow, EPursue, EElude,
    }

    /// <summary>The text for <see cref="EBattleState.EBorn"/>; the others follow in order, without one for idle.</summary>
    private const int FirstText = 101822;

    private readonly Dictionary<EBattleState, LogicBaseState> mDicState = [];
    private readonly BattleStateMessage mMessageState;
    private readonly CharacterState mCharacterState;
    private readonly BattleStatechange mChangeState;
    /// <summary>
    /// Set without running a start hook; mCurrentLogicState stays null, and LogicUpdate idle, until
    /// the first change.
    /// </summary>
    private EBattleState mState = EBattleState.EBorn;
    private LogicBaseState? mCurrentLogicState;

    public LogicStateController(BattleStateMessage message, CharacterState state)
    {
        (mMessageState, mCharacterState) = (message, state);
        mChangeState = new BattleStatechange(state, this);
    }

    public EBattleState State
    {
        get => mState;
        set
        {
            // Assigning only records the state and shows its name. Hooks run in ChangeState alone.
            mState = value;
            if (mCharacterState != null)
                mCharacterState.SetCharacterStatus(NameOf(value));
        }
    }

    /// <summary>Listens to what the unit does.</summary>
    public void Init()
    {
        foreach (var key in BattleStateMessage.BattleStateMessageKey.All.Keys)
            mMessageState.RegisterMessage(Message, key);
    }

    public void Message(string messageKey, long characterID, object? param1, object? param2)
    {
        // The id check keeps out messages about other units. Without CharData the comparison with
        // null is false, and the message is dropped.
        if (mCharacterState != null && mCharacterState.CharData?.id == characterID
            && BattleStateMessage.BattleStateMessageKey.All.TryGetValue(messageKey, out var state))
            ChangeState(state);
    }

    /// <summary>Enters a state, as far as nothing holds the unit in another: then the present one begins anew.</summary>
    public void ChangeState(EBattleState state)
    {
        if (state == mState)
            return;
        // May return the present state. A frozen unit asked to run gets EFrozen back, so its end
        // and start hooks run again.
        var next = mChangeState.filter(mState, state);
        mCurrentLogicState?.EndState();
        // A state without an entry leaves the previous object current, so its hooks go on running
        // although State changes.
        if (mDicState.TryGetValue(next, out var entered))
            mCurrentLogicState = entered;
        // Runs before State is set, so a start hook that reads State still sees the old one.
        mCurrentLogicState?.StartState();
        State = next;
    }

    /// <summary>
    /// The first entry for a key wins; a later one is ignored without an error.
    /// </summary>
    public void AddState(EBattleState key, LogicBaseState state) => mDicState.TryAdd(key, state);

    public void AddState(EBattleState key, LogicBaseState.StartFun? startFun, LogicBaseState.UpdateFun? updateFun, LogicBaseState.EndFun? endFun)
    {
        if (mDicState.ContainsKey(key))
            return;
        var state = new LogicBaseState();
        state.RegisterStart(startFun);
        state.RegisterUpdate(updateFun);
        state.RegisterEnd(endFun);
        mDicState.Add(key, state);
    }

    /// <summary>
    /// Takes away only the entry: if that state is current, mCurrentLogicState still holds it and
    /// its hooks run on.
    /// </summary>
    public void RemoveState(EBattleState key) => mDicState.Remove(key);

    public void RemoveState(EBattleState key, LogicBaseState.StartFun? startFun, LogicBaseState.UpdateFun? updateFun, LogicBaseState.EndFun? endFun)
    {
        if (!mDicState.Remove(key, out var state))
            return;
        // Stripping the hooks matters when the removed state is still current, as they would
        // otherwise keep being called.
        state.UnRegisterStart(startFun);
        state.UnRegisterUpdate(updateFun);
        state.UnRegisterEnd(endFun);
    }

    public void LogicUpdate(float timecd) => mCurrentLogicState?.LogicUpdate(timecd);

    /// <summary>Holds the unit in a state for as long as a buff lasts.</summary>
    public void AddBuffState(EBattleState state) => mChangeState.AddBuffState(state);

    public void RemoveBuffState(EBattleState state) => mChangeState.RemoveBuffState(state);

    /// <summary>
    /// Idle has no number, so states after it move down by one: EBorn (0) gives 101822, EAttack (2)
    /// gives 101822 + 2 - 1 = 101823.
    /// </summary>
    private static string NameOf(EBattleState state) => state == EBattleState.EIdle ? "Idle"
        : TI18N.GetLang(FirstText + (int)state - (state > EBattleState.EIdle ? 1 : 0));
}

/// <summary>What runs when a state begins, lasts and ends.</summary>
public class LogicBaseState
{
    private UpdateFun? mUpdateFun;
    private StartFun? mStartFun;
    private EndFun? mEndFun;

    public delegate void UpdateFun(float ct);

    public delegate void StartFun();

    public delegate void EndFun();

    /// <summary>
    /// Adding null changes nothing, so the factory can pass null for hooks that a state doesn't
    /// have.
    /// </summary>
    public void RegisterStart(StartFun? fun) => mStartFun += fun;

    public void UnRegisterStart(StartFun? fun) => mStartFun -= fun;

    public void RegisterUpdate(UpdateFun? fun) => mUpdateFun += fun;

    public void UnRegisterUpdate(UpdateFun? fun) => mUpdateFun -= fun;

    public void RegisterEnd(EndFun? fun) => mEndFun += fun;

    public void UnRegisterEnd(EndFun? fun) => mEndFun -= fun;

    /// <summary>
    /// Several hooks run in the order in which they were registered; with none, nothing happens.
    /// </summary>
    public virtual void StartState() => mStartFun?.Invoke();

    public virtual void LogicUpdate(float ct) => mUpdateFun?.Invoke(ct);

    public virtual void EndState() => mEndFun?.Invoke();
}
