using System.Globalization;
using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>The kinds of value, as their events name them.</summary>
public enum VALUE_TYPE { VT_Integer, VT_Bool, VT_Float }

/// <summary>
/// A variable of the stage's script. It tells of a change under its editor id, once the new value stands. The maximum is only
/// told along; it limits nothing.
/// </summary>
public abstract class StageValue(EDITOR_OBJECT_TYPE type, long editorId, string? name, long gid)
    : StageTrigger(true, type, editorId, gid)
{
    public override string Name() => name ?? "";

    public abstract object GetValue();

    public abstract void SetValue(object? value);

    public virtual void SetMaxValue(object max) { }
}

/// <summary>A whole number of the stage.</summary>
public sealed class StageIntValue : StageValue
{
    private int m_value, m_maxValue;

    public StageIntValue(ValueInfo info, long gid) : base(EDITOR_OBJECT_TYPE.EOT_Value, info.id, info.name, gid)
    {
        m_maxValue = info.maxValue;
        SetValue(info.defaultValue);
    }

    public override object GetValue() => m_value;

    /// <summary>Takes whole numbers, and numbers cut to whole ones; ignores anything else.</summary>
    public override void SetValue(object? value)
    {
        if (value is not (int or float))
            return;
        var next = value is int whole ? whole : (int)(float)value;
        if (next == m_value)
            return;
        m_value = next;
        EditorEvent_ValueChanged.GetPtr().Set(EditorID, VALUE_TYPE.VT_Integer, next).Raise(EditorID);
        StageBase.AddMsg(MessageStarValueChanged.Set(EditorID, next, m_maxValue));
    }

    public override void SetMaxValue(object max) => m_maxValue = (int)max;

    public void Add(int v) => SetValue(m_value + v);

    public void Sub(int v) => SetValue(m_value - v);

    public override string GetInfoString() => $"[{Name()},{EditorID}]:value={m_value},maxvalue={m_maxValue}";
}

/// <summary>A number of the stage. Differences of up to a ten-thousandth don't count.</summary>
public sealed class StageFloatValue : StageValue
{
    private float m_value, m_maxValue;

    public StageFloatValue(FloatValueInfo info, long gid) : base(EDITOR_OBJECT_TYPE.EOT_FloatValue, info.id, info.name, gid)
    {
        m_maxValue = info.maxValue;
        SetValue(info.defaultValue);
    }

    public override object GetValue() => m_value;

    public override void SetValue(object? value)
    {
        var next = Convert.ToSingle(value, CultureInfo.InvariantCulture);
        if (MathUtil.Equal(next, m_value))
            return;
        m_value = next;
        EditorEvent_FloatValueChanged.GetPtr().Set(EditorID, VALUE_TYPE.VT_Float, next).Raise(EditorID);
    }

    public override void SetMaxValue(object max) => m_maxValue = (float)max;

    public float GetMaxValue() => m_maxValue;

    public override string GetInfoString() =>
        $"[{Name()},{EditorID}]:value={NumberText.Of(m_value)},maxvalue={NumberText.Of(m_maxValue)}";
}

/// <summary>A flag of the stage. Its events carry 1 or 0.</summary>
public sealed class StageBoolValue : StageValue
{
    private bool m_value;

    public StageBoolValue(BoolValueInfo info, long gid) : base(EDITOR_OBJECT_TYPE.EOT_BoolValue, info.id, info.name, gid)
    {
        SetValue(info.defaultValue);
    }

    public override object GetValue() => m_value;

    public override void SetValue(object? value)
    {
        var next = Convert.ToBoolean(value, CultureInfo.InvariantCulture);
        if (next == m_value)
            return;
        m_value = next;
        var number = next ? 1 : 0;
        EditorEvent_ValueChanged.GetPtr().Set(EditorID, VALUE_TYPE.VT_Integer, number).Raise(EditorID);
        StageBase.AddMsg(MessageStarValueChanged.Set(EditorID, number, number));
    }

    public override string GetInfoString() => $"[{Name()},{EditorID}]:value={m_value}";
}

/// <summary>Compares a whole number of the stage.</summary>
public sealed class StageIntValueOpt : IOperator
{
    public override bool Calculate(long targetId, TriggerTargetType targetType, object param) =>
        param is int number && EditorObjectManager.Instance.GetEditerObject(targetId) is StageIntValue found && m_operator switch
        {
            OperatorType.EqualToValue => (int)found.GetValue() == number,
            OperatorType.LessThanValue => (int)found.GetValue() < number,
            OperatorType.BiggerThanValue => (int)found.GetValue() > number,
            _ => false,
        };
}

/// <summary>Compares a flag of the stage with the parameter, 1 being true.</summary>
public sealed class StageBoolValueOpt : IOperator
{
    public override bool Calculate(long targetId, TriggerTargetType targetType, object param) =>
        param is int number && EditorObjectManager.Instance.GetEditerObject(targetId) is StageValue found
        && IsOrNot(Convert.ToBoolean(found.GetValue(), CultureInfo.InvariantCulture) == (number == 1));
}
