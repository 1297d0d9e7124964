namespace Harbour.Game;

/// <summary>
/// Raises or lowers attributes of its unit, and takes back what it gave, whatever became of the unit meanwhile.
/// </summary>
public abstract class AttributeBuff(float baseVal, long buffId, float existtime, AttributeBuff.Measure measure,
    params AttrType[] types)
    : SkillBuff(baseVal, buffId, existtime)
{
    // What a buff's strength is worth in an attribute: so many points, percent, or percent of what the unit has by itself.
    protected static readonly Measure Points = static (_, _, strength) => strength;
    protected static readonly Measure LostPoints = static (_, _, strength) => -strength;
    protected static readonly Measure Percent = static (_, _, strength) => strength / 100;
    protected static readonly Measure LostPercent = static (_, _, strength) => -strength / 100;
    protected static readonly Measure OfOwn = static (unit, type, strength) =>
        Formula.GetAttr((unit.useServerAttr ? unit.finalAttrs : unit.attrNode?.base_Propers) ?? [], type) * strength / 100;

    private readonly float[] given = new float[types.Length];

    /// <summary>The unit's record that was changed.</summary>
    private CharacterData? record;

    public delegate float Measure(CharacterData unit, AttrType type, float strength);

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        record = cs.CharData;
        Strengthen(cs, mCurValue);
    }

    public override void Strengthen(CharacterState cs, float more)
    {
        for (var i = 0; i < types.Length && record is not null; i++)
            Give(i, measure(record, types[i], more));
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        for (var i = 0; i < types.Length; i++)
            Give(i, -given[i]);
    }

    /// <summary>Changes one of its attributes, by its place among them.</summary>
    protected void Give(int i, float amount)
    {
        if (record is null || amount == 0)
            return;
        Formula.AddAttrWith(ref record.buffAttrs, types[i], amount);
        given[i] += amount;
    }
}

/// <summary>The same for numbers that the unit itself has: speeds, and how it takes damage and healing.</summary>
public abstract class NumberBuff(float baseVal, long buffId, float existtime, NumberBuff.Number number,
    NumberBuff.Measure measure)
    : SkillBuff(baseVal, buffId, existtime)
{
    protected static readonly Number MoveSpeed = static (CharacterState cs) => ref cs.moveSpeed;
    protected static readonly Number AttackSpeed = static (CharacterState cs) => ref cs.attackSpeed;
    protected static readonly Measure Percent = static (_, strength) => strength / 100;
    protected static readonly Measure LostPercent = static (_, strength) => -strength / 100;
    protected static readonly Measure OfMoveSpeed = static (cs, strength) => cs.moveInitSpeed * strength / 100;
    protected static readonly Measure LostMoveSpeed = static (cs, strength) => -cs.moveInitSpeed * strength / 100;
    protected static readonly Measure OfAttackSpeed = static (cs, strength) => cs.attackInitSpeed * strength / 100;
    protected static readonly Measure LostAttackSpeed = static (cs, strength) => -cs.attackInitSpeed * strength / 100;

    /// <summary>What it has changed the number by.</summary>
    private float value;

    public delegate ref float Number(CharacterState cs);

    public delegate float Measure(CharacterState cs, float strength);

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        Strengthen(cs, mCurValue);
    }

    public override void Strengthen(CharacterState cs, float more)
    {
        var change = measure(cs, more);
        number(cs) += change;
        value += change;
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        number(cs) -= value;
        value = 0;
    }
}
