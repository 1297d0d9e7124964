using Harbour.Engine;

namespace Harbour.Game;

// Who may get which buff, which buffs belong together, and which of them shows.
public sealed partial class SkillBuffManager
{
    private static readonly SkillBuffType[] Shields =
        [SkillBuffType.AbsorbDamage, SkillBuffType.YingMoAbsorbDamage, SkillBuffType.DifaAbsorbDamage,
            SkillBuffType.LanpangAbsorbDamage];

    /// <summary>The unit's buffs, in the order in which they came.</summary>
    public List<SkillBuff> GetSkillBuffListByCs(CharacterState cs) => CharBuffs.TryGetValue(cs, out var buffs) ? buffs : [];

    public List<SkillBuff> GetAllDebuffByCs(CharacterState cs) => GetSkillBuffListByCs(cs).FindAll(static buff =>
        buff.node is { type: BuffType.control or BuffType.decrease or BuffType.continuousDecrease or BuffType.DelayEffective });

    public List<SkillBuff> GetBuffByCsAndType(CharacterState cs, BuffType type) =>
        GetSkillBuffListByCs(cs).FindAll(buff => buff.node?.type == type);

    public SkillBuff? GetSkillBuffByCsAndBuffType(CharacterState cs, long id)
    {
        if (!CharBuffs.TryGetValue(cs, out var buffs))
            return null;
        foreach (var buff in buffs)
        {
            if (buff.id == id)
                return buff;
        }

        return null;
    }

    public List<SkillBuff> GetAllSlowBuffByCs(CharacterState cs) =>
        GetSkillBuffListByCs(cs).FindAll(static buff => IsSlow(buff.id));

    /// <summary>
    /// Friends give what helps, foes what harms; bosses can only be weakened, and who takes no control takes nothing from foes.
    /// </summary>
    public bool CheckCanAdd(SkillBuff sBuff, CharacterState cs, CharacterState? attackerCS)
    {
        var type = sBuff.node?.type ?? 0;
        if (attackerCS == null)
            return cs.Invincible ? Helps(type) : cs.RecieveControl;
        if (attackerCS.groupIndex == cs.groupIndex)
            return Helps(type);
        const int boss = 5;
        return cs.RecieveControl && type switch
        {
            BuffType.decrease or BuffType.continuousDecrease or BuffType.DelayEffective => true,
            BuffType.control or BuffType.translate => cs.CharData?.attrNode?.types != boss,
            _ => false,
        };
    }

    public bool CheckCanAddSlowBuff(SkillBuff sBuff, CharacterState cs) => !cs.ImmuneSlow || !IsSlow(sBuff.id);

    /// <summary>Of the buffs that show at one place of the unit, the most important one is seen.</summary>
    public void SetBuffActive(CharacterState target, int effectPos)
    {
        if (target.Invisible && target.groupIndex == 0 || !CharBuffs.TryGetValue(target, out var buffs))
            return;
        SkillBuff? best = null;
        foreach (var buff in buffs)
        {
            if (buff.buffGo != null && buff.node?.effectPos == effectPos && (best == null || SortSkillBuff(buff, best) < 0))
                best = buff;
        }

        foreach (var buff in buffs)
        {
            if (buff.buffGo != null && buff.node?.effectPos == effectPos && buff.buffGo.Active != (buff == best))
                buff.buffGo.Active = buff == best;
        }
    }

    /// <summary>What matters more comes first.</summary>
    public static int SortSkillBuff(SkillBuff a, SkillBuff b)
    {
        var order = (b.node?.priorityBuff ?? 0).CompareTo(a.node?.priorityBuff ?? 0);
        return order != 0 ? order : (b.node?.priorityShow ?? 0).CompareTo(a.node?.priorityShow ?? 0);
    }

    /// <summary>The id at the head of a list in a row.</summary>
    public static int GetBuffType(object? buffConfig) => Json.Numbers<int>(buffConfig) is [var first, ..] ? first : 0;

    /// <summary>Sorts a short list where it lies. Equals keep their order, so that a fight goes the same way each time.</summary>
    internal static void Sort(List<SkillBuff> buffs, Comparison<SkillBuff> order)
    {
        for (var i = 1; i < buffs.Count; i++)
        {
            var buff = buffs[i];
            var at = i;
            for (; at > 0 && order(buffs[at - 1], buff) > 0; at--)
                buffs[at] = buffs[at - 1];
            buffs[at] = buff;
        }
    }

    /// <summary>The same kind: they do the same thing to the same end.</summary>
    internal static bool IsLike(SkillBuff a, SkillBuff b) =>
        a.node is { } one && b.node is { } other && one.type == other.type && one.buffActionType == other.buffActionType;

    /// <summary>Their strengths can be compared. Odd ones share a kind without having anything in common.</summary>
    private static bool HasCommonStrength(SkillBuff a, SkillBuff b) =>
        IsLike(a, b) && (a.node!.type != BuffType.other || a.GetType() == b.GetType());

    private static bool IsPeriodic(SkillBuff buff) =>
        buff.node is { type: BuffType.continuousDecrease or BuffType.continuousIncrease };

    private static bool IsShield(SkillBuff buff) => Array.IndexOf(Shields, (SkillBuffType)buff.id) >= 0;

    private static bool IsSlow(long id) => (SkillBuffType)id is SkillBuffType.Slow or SkillBuffType.LanpangSlow;

    private static bool Helps(BuffType type) => type is BuffType.increase or BuffType.immune or BuffType.other
        or BuffType.continuousIncrease or BuffType.talent or BuffType.Summon;
}
