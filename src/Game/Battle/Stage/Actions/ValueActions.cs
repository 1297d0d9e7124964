/*
 * Changes the values of a stage: whole-number arithmetic with constants, float maths between
 * values, and random draws. Parameter 0 names the value that receives the result, and the later
 * parameters give the operands. IntValueAction and MathAction do the lookups and the writing in a
 * sealed Do, so that their subclasses supply only the calculation. AddValues registers the actions
 * with the factory, which pools and reuses them; they therefore keep no state of a run.
 */
using System.Globalization;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

public partial class TriggerActionFactory
{
    /// <summary>
    /// A new action needs a line here, or GetAction returns null for its serial. A serial that is
    /// added twice throws while the factory is being built.
    /// </summary>
    private void AddValues()
    {
        Add<TC_IntValueAdd>(TRIGGER_ACTION_SERIAL.T_A_S_IntValueAdd);
        Add<TC_IntValueSub>(TRIGGER_ACTION_SERIAL.T_A_S_IntValueSub);
        Add<TC_IntValueSet>(TRIGGER_ACTION_SERIAL.T_A_S_IntValueSet);
        Add<TC_BoolValueSet>(TRIGGER_ACTION_SERIAL.T_A_S_BoolValueSet);
        Add<TC_IntValueMut>(TRIGGER_ACTION_SERIAL.T_A_S_IntValueMut);
        Add<TC_IntValueDiv>(TRIGGER_ACTION_SERIAL.T_A_S_IntValueDiv);
        Add<TC_MathAdd>(TRIGGER_ACTION_SERIAL.T_A_S_MathAdd);
        Add<TC_MathSub>(TRIGGER_ACTION_SERIAL.T_A_S_MathSub);
        Add<TC_MathMul>(TRIGGER_ACTION_SERIAL.T_A_S_MathMul);
        Add<TC_MathDiv>(TRIGGER_ACTION_SERIAL.T_A_S_MathDiv);
        Add<TC_MathFloor>(TRIGGER_ACTION_SERIAL.T_A_S_MathFloor);
        Add<TC_MathCeil>(TRIGGER_ACTION_SERIAL.T_A_S_MathCeil);
        Add<TC_MathRound>(TRIGGER_ACTION_SERIAL.T_A_S_MathRound);
        Add<TC_MathPow>(TRIGGER_ACTION_SERIAL.T_A_S_MathPow);
        Add<TC_MathSqrt>(TRIGGER_ACTION_SERIAL.T_A_S_MathSqrt);
        Add<TC_MathAbs>(TRIGGER_ACTION_SERIAL.T_A_S_MathAbs);
        Add<TC_MathSin>(TRIGGER_ACTION_SERIAL.T_A_S_MathSin);
        Add<TC_MathAsin>(TRIGGER_ACTION_SERIAL.T_A_S_MathAsin);
        Add<TC_MathCos>(TRIGGER_ACTION_SERIAL.T_A_S_MathCos);
        Add<TC_MathAcos>(TRIGGER_ACTION_SERIAL.T_A_S_MathAcos);
        Add<TC_MathTan>(TRIGGER_ACTION_SERIAL.T_A_S_MathTan);
        Add<TC_MathAtan>(TRIGGER_ACTION_SERIAL.T_A_S_MathAtan);
        Add<TC_RandomRange>(TRIGGER_ACTION_SERIAL.T_A_S_RandomRange);
        Add<TC_RandomRangeFromIntValue>(TRIGGER_ACTION_SERIAL.T_A_S_RandomRangeFromIntValue);
    }
}

/// <summary>Changes a whole number of the stage by a constant; sums beyond 32 bits wrap around.</summary>
public abstract class IntValueAction : InstantAction
{
    /// <summary>
    /// Gets the present value and the constant from parameter 1; what it returns is stored.
    /// </summary>
    protected abstract int Calculate(int value, int number);

    /// <summary>
    /// Only a StageIntValue is changed. A missing object or another kind of value is left alone
    /// without a message.
    /// </summary>
    protected sealed override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        if (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) is StageIntValue value)
            value.SetValue(Calculate((int)value.GetValue(), IntOf(info, 1)));
    }
}

public sealed class TC_IntValueAdd : IntValueAction
{
    /// <summary>
    /// At the upper end 2147483647 + 1 becomes -2147483648.
    /// </summary>
    protected override int Calculate(int value, int number) => value + number;
}

public sealed class TC_IntValueSub : IntValueAction
{
    protected override int Calculate(int value, int number) => value - number;
}

public sealed class TC_IntValueSet : IntValueAction
{
    /// <summary>
    /// The present value is ignored, but the target must still be a StageIntValue.
    /// </summary>
    protected override int Calculate(int value, int number) => number;
}

/// <summary>Sets flags that are kept as whole numbers.</summary>
public sealed class TC_BoolValueSet : IntValueAction
{
    /// <summary>
    /// The constant is stored as it is, not narrowed to 0 or 1: a 5 stays 5.
    /// </summary>
    protected override int Calculate(int value, int number) => number;
}

/// <summary>Adds, as stage files expect of it.</summary>
public sealed class TC_IntValueMut : IntValueAction
{
    /// <summary>
    /// A value of 3 with the constant 4 becomes 7, not 12.
    /// </summary>
    protected override int Calculate(int value, int number) => value + number;
}

/// <summary>Divides; by 0 gives 0.</summary>
public sealed class TC_IntValueDiv : IntValueAction
{
    /// <summary>
    /// Fractions are cut towards zero, so -7 by 2 gives -3. The case for -1 negates because
    /// int.MinValue / -1 throws in .NET, while the negation wraps back to int.MinValue.
    /// </summary>
    protected override int Calculate(int value, int number) => number switch
    {
        0 => 0,
        -1 => -value,
        _ => value / number,
    };
}

/// <summary>Calculates with values of the stage, whatever their kind. Angles are in radians.</summary>
public abstract class MathAction : InstantAction
{
    /// <summary>
    /// Null means that there is no such value, which differs from a value of 0. Whole numbers
    /// become floats and lose exactness beyond 16777216: 16777217 is read as 16777216.
    /// </summary>
    protected static float? NumberOf(long editorId) => EditorObjectManager.Instance.GetEditerObject(editorId) is StageValue value
        ? Convert.ToSingle(value.GetValue(), CultureInfo.InvariantCulture)
        : null;

    /// <summary>
    /// Null says that an operand is missing; Do then leaves the result value untouched.
    /// </summary>
    protected abstract float? Calculate(TriggerHandlerCellInfo info);

    /// <summary>
    /// The result value is looked up first, so nothing is calculated when there is nowhere to store
    /// it. It may also be one of the operands, as they are read before it is written.
    /// </summary>
    protected sealed override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        if (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) is StageValue result && Calculate(info) is { } number)
            result.SetValue(number);
    }
}

/// <summary>Calculates with one value.</summary>
public abstract class MathAction1(Func<float, float> calculate) : MathAction
{
    /// <summary>
    /// The operand is named by parameter 1, since parameter 0 is the result.
    /// </summary>
    protected sealed override float? Calculate(TriggerHandlerCellInfo info) =>
        NumberOf(TargetOf(info, 1)) is { } a ? calculate(a) : null;
}

/// <summary>Calculates with two values.</summary>
public abstract class MathAction2(Func<float, float, float> calculate) : MathAction
{
    /// <summary>
    /// Both operands must exist; a missing one is not taken as 0.
    /// </summary>
    protected sealed override float? Calculate(TriggerHandlerCellInfo info) =>
        NumberOf(TargetOf(info, 1)) is { } a && NumberOf(TargetOf(info, 2)) is { } b ? calculate(a, b) : null;
}

public sealed class TC_MathAdd() : MathAction2(static (a, b) => a + b);

/// <summary>
/// Order matters: parameter 1 minus parameter 2.
/// </summary>
public sealed class TC_MathSub() : MathAction2(static (a, b) => a - b);

public sealed class TC_MathMul() : MathAction2(static (a, b) => a * b);

/// <summary>
/// Float division doesn't throw: 1 / 0 gives infinity and 0 / 0 gives NaN, unlike TC_IntValueDiv,
/// which gives 0.
/// </summary>
public sealed class TC_MathDiv() : MathAction2(static (a, b) => a / b);

/// <summary>
/// Goes down for negative numbers too: -1.5 becomes -2.
/// </summary>
public sealed class TC_MathFloor() : MathAction1(MathF.Floor);

/// <summary>
/// Goes up for negative numbers too: -1.5 becomes -1.
/// </summary>
public sealed class TC_MathCeil() : MathAction1(MathF.Ceiling);

/// <summary>Halves go to the even neighbour.</summary>
public sealed class TC_MathRound() : MathAction1(MathF.Round);

/// <summary>The square.</summary>
public sealed class TC_MathPow() : MathAction1(static a => a * a);

/// <summary>
/// A negative operand gives NaN, which is stored like any other number.
/// </summary>
public sealed class TC_MathSqrt() : MathAction1(MathF.Sqrt);

public sealed class TC_MathAbs() : MathAction1(MathF.Abs);

public sealed class TC_MathSin() : MathAction1(MathF.Sin);

/// <summary>
/// Operands outside -1 to 1 give NaN; the others give an angle from -π/2 to π/2.
/// </summary>
public sealed class TC_MathAsin() : MathAction1(MathF.Asin);

public sealed class TC_MathCos() : MathAction1(MathF.Cos);

/// <summary>
/// Operands outside -1 to 1 give NaN; the others give an angle from 0 to π.
/// </summary>
public sealed class TC_MathAcos() : MathAction1(MathF.Acos);

public sealed class TC_MathTan() : MathAction1(MathF.Tan);

/// <summary>
/// Takes a single ratio, so the angle stays between -π/2 and π/2 and opposite directions can't be
/// told apart.
/// </summary>
public sealed class TC_MathAtan() : MathAction1(MathF.Atan);

/// <summary>Draws a whole number between two constants, both possible.</summary>
public sealed class TC_RandomRange : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        // Any kind of StageValue can take the number, and a missing one is logged.
        if (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) is StageValue result)
            result.SetValue(Draw(IntOf(info, 1), IntOf(info, 2)));
        else
            Debug.LogError($"There is no value {TargetOf(info, 0)} for a drawn number");
    }

    /// <summary>
    /// The bounds may come in either order: 5 and 2 call Range(2, 6), where the added 1 lets 5 be
    /// drawn. An upper bound of int.MaxValue is passed unchanged, as adding 1 would wrap it to
    /// int.MinValue.
    /// </summary>
    internal static int Draw(int a, int b)
    {
        var (from, to) = (Math.Min(a, b), Math.Max(a, b));
        return to == int.MaxValue ? SMath.Random.Range(from, to) : SMath.Random.Range(from, to + 1);
    }
}

/// <summary>Draws a whole number between a constant and a value of the stage, both possible.</summary>
public sealed class TC_RandomRangeFromIntValue : InstantAction
{
    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        // The result may be any StageValue, but the bound must be a StageIntValue. If either is
        // missing nothing is drawn or logged.
        if (EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 0)) is StageValue result
            && EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 2)) is StageIntValue bound)
            result.SetValue(TC_RandomRange.Draw(IntOf(info, 1), (int)bound.GetValue()));
    }
}
