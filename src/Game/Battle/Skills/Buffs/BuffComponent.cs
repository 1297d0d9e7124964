using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Attributes that a unit has for a time, without a buff's row.</summary>
public sealed partial class BuffComponent(CharacterState owner)
{
    private readonly CharacterState m_owner = owner;
    private readonly List<IBuff> m_buffs = [];

    /// <summary>Changes an attribute by a share of what the unit came with.</summary>
    public void AddBuff(int attrType, float percentValue, float existTime)
    {
        var buff = new AddAttrBuff((AttrType)attrType, percentValue, m_owner) { ExistTime = existTime };
        m_buffs.Add(buff);
        buff.DoEffect();
    }

    /// <summary>Each fixed step: whose time is over goes.</summary>
    public void Tick()
    {
        for (var i = m_buffs.Count - 1; i >= 0; i--)
        {
            var buff = m_buffs[i];
            buff.Tick();
            if (!buff.IsOverTime)
                continue;
            m_buffs.RemoveAt(i);
            buff.UnDoEffect();
        }
    }
}

/// <summary>A change that counts its own time.</summary>
public class IBuff
{
    public float ExistTime, curExistTime;

    public bool IsOverTime => ExistTime <= curExistTime;

    public virtual void DoEffect() { }

    public virtual void UnDoEffect() { }

    public void Tick() => curExistTime += Time.FixedDelta;
}

/// <summary>Strikes faster or slower for a time.</summary>
public sealed class AddAttrBuff(AttrType attrType, float percentValue, CharacterState owner) : IBuff
{
    private readonly float m_percentValue = percentValue;
    private readonly CharacterState m_owner = owner;

    /// <summary>The attribute that was asked for; speed of attack is the only one that changes.</summary>
    public AttrType m_attrType { get; } = attrType;

    private float Change => m_owner.attackInitSpeed * m_percentValue / 100;

    public override void DoEffect() => m_owner.attackSpeed += Change;

    public override void UnDoEffect() => m_owner.attackSpeed -= Change;
}
