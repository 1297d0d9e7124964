/*
 * Answers yes-or-no questions about one unit for triggers. Each operator checks the type of its
 * parameter or target, looks the unit up with _getTargetCharacter and compares one property of it.
 * Three of them pass the result through IsOrNot, while HPOpt picks its comparison from m_operator
 * itself.
 */
namespace Harbour.Game;

/// <summary>Is the unit of this row of attributes?</summary>
public sealed class CharacterTypeOpt : IOperator
{
    /// <summary>
    /// A param that is no int, or a unit that is not found, gives false before IsOrNot is reached.
    /// </summary>
    public override bool Calculate(long targetId, TriggerTargetType targetType, object param) =>
        param is int row && _getTargetCharacter(targetId, targetType) is { } unit && IsOrNot(unit.Serial() == row);
}

/// <summary>Does the unit live, or is it dead?</summary>
public sealed class AliveStateOpt : IOperator
{
    public override bool Calculate(long targetId, TriggerTargetType targetType, object param) =>
        param is int state && _getTargetCharacter(targetId, targetType) is { } unit && (LiveStateInfoType)state switch
        {
            LiveStateInfoType.LS_Alive => IsOrNot(!unit.IsDead()),
            LiveStateInfoType.LS_Dead => IsOrNot(unit.IsDead()),
            _ => false,
        };
}

/// <summary>Was it the unit placed under this editor id that caused the run?</summary>
public sealed class TriggerManOpt : IOperator
{
    /// <summary>
    /// Convert.ToInt64 takes an id of any integer width, where the other operators insist on an
    /// int.
    /// </summary>
    public override bool Calculate(long targetId, TriggerTargetType targetType, object param) =>
        targetType == TriggerTargetType.TTT_RuntimeEntity
        && _getTargetCharacter(targetId, targetType) is { } unit
        && IsOrNot(unit.EditorID == Convert.ToInt64(param));
}

/// <summary>Compares a unit's health, as points or in percent.</summary>
public sealed class HPOpt : IOperator
{
    public override bool Calculate(long targetId, TriggerTargetType targetType, object param)
    {
        if (param is not int value || _getTargetCharacter(targetId, targetType) is not CharacterState unit)
            return false;
        // Whole percents become the fraction that hpPercent is compared with: 35 gives 0.35. The
        // float divisor matters, as 35 / 100 in ints would be 0.
        var share = value / 100f;
        return m_operator switch
        {
            OperatorType.EqualToValue => unit.currentHp == value,
            OperatorType.LessThanValue => unit.currentHp < value,
            OperatorType.BiggerThanValue => unit.currentHp > value,
            OperatorType.EqualToPercent => SMath.Mathf.Equals(unit.hpPercent, share),
            OperatorType.LessThanPercent => SMath.Mathf.LessThan(unit.hpPercent, share, SMath.Mathf.Epsilon),
            OperatorType.BiggerThanPercent => SMath.Mathf.BiggerThan(unit.hpPercent, share, SMath.Mathf.Epsilon),
            _ => false,
        };
    }
}
