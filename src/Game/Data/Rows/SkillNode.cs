using Harbour.Engine;
using static Harbour.Game.SkillBuffType;

namespace Harbour.Game;

// What a skill is good for.
public partial class SkillNode
{
    private static readonly SkillBuffType[] Controls =
        [Frozen, KnockBack, Dizzy, BlowUp, Imprison, Disarm, RollUp, Hover, Petrified, YingMoImprison, FengxingzheSkill4];

    private static readonly SkillBuffType[] Restores = [Cure, Restore, EvilRestore];

    private static readonly SkillBuffType[] Protections =
    [
        Resist, AddMaxHp, AddArmor, Virtualize, Invincible, AbsorbDamage, Invisible, MagicImmunity, PhysicalImmunity,
        ControlImmunity, Blur, YingMoAbsorbDamage, DifaAbsorbDamage, InvincibleNotEffect, MagicAndControlImmunity,
        LanpangAbsorbDamage,
    ];

    private static readonly SkillBuffType[] Speeds = [Slow, Fast, FengxingzheJiasu, LanpangSlow, LanpangFast];

    private static readonly SkillBuffType[] Debuffs =
        [KnockBack, ReduceAtkSpeed, ReduceCure, Poison, Curse, DelayEffective, ReduceArmor];

    /// <summary>Whoever casts it is gone until they come down on somebody.</summary>
    private const long LookUp = 301001507;

    private static readonly SkillBuffType[] Boosts =
    [
        AddonAttack, Bleeding, AddSuckBlood, AddAttack, AddAtkSpeed, SuckBloodHalo, Fast, Spurting, Grow, PaipxAddAttack,
        PaipxAddAtkSpeed, ChenmoAddonAttack, FengxingzheJiasu, LanpangFast,
    ];

    public bool IsSerialSkill() => skill_parts is { Length: > 1 };

    public bool IsPartSkill() => skill_parts is { Length: 1 };

    public bool isNormalAttack() => spell_motion?.StartsWith("attack", StringComparison.Ordinal) == true;

    /// <summary>The blow with which a row ends.</summary>
    public bool IsLastOfRow => site == 0 && spell_motion == "attack3";

    /// <summary>The skill moves its caster.</summary>
    public bool IsTransfer() => skill_type is SkillCastType.BlinkSkill or SkillCastType.FrontSprintSkill
        or SkillCastType.JumpChopSkill or SkillCastType.FrontSprintSkill2;

    /// <summary>Its caster is up in the air for a second, and comes down where they were.</summary>
    public bool GoesUp => skill_id == LookUp;

    /// <summary>It gets its caster off marked ground: they run or leap along, or are nowhere for a second.</summary>
    public bool IsWayOut => GoesUp
        || target == TargetState.None && (IsTransfer()
            || skill_type is SkillCastType.TractionForward or SkillCastType.BounceForward or SkillCastType.JumpBack);

    public bool IsControl() => Gives(Controls);

    public bool IsRestore() => Gives(Restores);

    public bool IsProtect() => Gives(Protections);

    public bool IsMoveSpeed() => Gives(Speeds);

    public bool IsDebuff() => Gives(Debuffs);

    public bool IsBoost() => Gives(Boosts);

    /// <summary>What an attribute adds, in its colour; nothing when it adds nothing.</summary>
    public string JointExtraDamageString(string extra, int index)
    {
        if (!Json.TryNumber<float>(extra, out var value) || value <= 0)
            return "";
        return index switch
        {
            1 or 3 => $"[{c3}](+{extra})[-]",
            4 => $"[{c4}](+{extra})[-]",
            _ => extra,
        };
    }

    /// <summary>An effect of the skill as numbers: its delay, its row, its arguments.</summary>
    public static double[]? GetEffectsConfig(object? config) =>
        config is int[] || Json.Values(config) != null ? Json.Numbers<double>(config) : null;

    /// <summary>The effects that a list of such numbers names, with their arguments filled in.</summary>
    public static SkillEffectNode?[] GetSkillEffectNodes(object[] effectConfigs) =>
        Array.ConvertAll(effectConfigs, static config => EffectNode(GetEffectsConfig(config)));

    private static SkillEffectNode? EffectNode(double[]? numbers)
    {
        if (numbers is not [var timing, var id, .. var arguments]
            || Tables.Row<SkillEffectNode>((long)id) is not { } row)
            return null;
        return new SkillEffectNode
        {
            effectTiming = (int)timing,
            effectType = row.effectType,
            config = arguments.Length == 0 ? row.config : string.Format(row.config, [.. arguments.Select(static a => (object)a)]),
        };
    }

    private static T? First<T>(T[]? list) => list is [var first, ..] ? first : default;

    private bool Gives(SkillBuffType[] buffs) =>
        add_state != null && Array.Exists(add_state, id => Array.IndexOf(buffs, (SkillBuffType)id) >= 0);
}

/// <summary>A skill of a monster; once loaded it stands among the heroes' skills.</summary>
public sealed class MonsterSkillNode : SkillNode;

/// <summary>A skill of an item.</summary>
public sealed class PropSkillNode : SkillNode;
