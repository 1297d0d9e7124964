using Harbour.Engine;
using static Harbour.Game.SkillBuffType;

namespace Harbour.Game;

// What a skill is good for, how much it does for a unit, and how it is described.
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

    private static readonly SkillBuffType[] Boosts =
    [
        AddonAttack, Bleeding, AddSuckBlood, AddAttack, AddAtkSpeed, SuckBloodHalo, Fast, Spurting, Grow, PaipxAddAttack,
        PaipxAddAtkSpeed, ChenmoAddonAttack, FengxingzheJiasu, LanpangFast,
    ];

    public bool IsSerialSkill() => skill_parts is { Length: > 1 };

    public bool IsPartSkill() => skill_parts is { Length: 1 };

    public bool isNormalAttack() => spell_motion?.StartsWith("attack", StringComparison.Ordinal) == true;

    /// <summary>The skill moves its caster.</summary>
    public bool IsTransfer() => skill_type is SkillCastType.BlinkSkill or SkillCastType.FrontSprintSkill
        or SkillCastType.JumpChopSkill or SkillCastType.FrontSprintSkill2;

    public bool IsControl() => Gives(Controls);

    public bool IsRestore() => Gives(Restores);

    public bool IsProtect() => Gives(Protections);

    public bool IsMoveSpeed() => Gives(Speeds);

    public bool IsDebuff() => Gives(Debuffs);

    public bool IsBoost() => Gives(Boosts);

    /// <summary>The skill's value without what attributes add; it grows with the level of a unit that has the skill.</summary>
    public float GetSkillBaseValue(CharacterData? cd)
    {
        var value = First(base_num1);
        return growth_ratio1 is { Length: > 0 } && cd != null && cd.skill.ContainsKey(skill_id)
            ? value + growth_ratio1[0] * cd.lvl
            : value;
    }

    /// <summary>What one of the unit's attributes adds.</summary>
    public float GetSkillExtraValue(CharacterData? cd) => Attribute(cd, First(stats)) * First(skill_ratio);

    public float GetSkillBattleValue(CharacterData? cd) => BattleValue(cd, First(skill_ratio));

    /// <summary>A share of what the attribute adds, and nothing else.</summary>
    public float GetSkillBattleValueByRatio(CharacterData? cd, float ratio) =>
        Attribute(cd, First(stats)) * (First(skill_ratio) * ratio);

    /// <summary>Stronger the more health the target has lost, in whole percent.</summary>
    public float GetSkillBattleValueByLuosa(CharacterData? cd, float lost) =>
        BattleValue(cd, lost * 0.0025f + First(skill_ratio));

    /// <summary>The value of one of the buffs that the skill gives.</summary>
    public float GetBuffBattleValue(int index, CharacterData? cd)
    {
        if (index < 0 || index >= buff_base_num1?.Length || index >= buff_stats?.Length || index >= buff_growth_ratio1?.Length
            || index >= buff_ratio?.Length || buff_base_num1 == null || buff_stats == null || buff_growth_ratio1 == null
            || buff_ratio == null)
            return 0;
        return buff_base_num1[index] + Level(cd) * buff_growth_ratio1[index]
            + Attribute(cd, buff_stats[index]) * buff_ratio[index];
    }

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

    /// <summary>The description with the numbers that hold for a unit.</summary>
    public string GetSkillDes(CharacterData? cd, bool isHave)
    {
        var value = Json.TextOf(Math.Ceiling((double)GetSkillBaseValue(cd)));
        var extra = Json.TextOf(Math.Ceiling((double)GetSkillExtraValue(cd)));
        var text = des.Replace("NM", value + JointExtraDamageString(extra, First(stats)));
        for (var key = 101816; key <= 101820; key += 2)
        {
            if (TI18N.GetLang(key) is { Length: > 0 } plain)
                text = text.Replace(plain, TI18N.GetLang(key + 1));
        }

        text = text.Replace("A1", "[FF9933]").Replace("A2", "[-]");
        for (var i = 1; i <= (add_state?.Length ?? 0); i++)
        {
            if (text.Contains("B" + i))
                text = text.Replace("B" + i, Json.TextOf(Math.Floor((double)GetBuffBattleValue(i - 1, cd))));
            if (text.Contains("S" + i) && i <= buff_add_time?.Length)
                text = text.Replace("S" + i, $"[6ae878]{NumberText.Of(buff_add_time[i - 1])}[-]");
        }

        for (var i = 1; i <= (damage_ratio?.Length ?? 0); i++)
            text = text.Replace("P" + i, NumberText.Of(float.Parse(value) * damage_ratio![i - 1]));
        return $"[b2bbcc]{text}[-]";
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
            || QvDataNodeTable<SkillEffectNode>.GetSingleton().FindDataByType((long)id) is not { } row)
            return null;
        return new SkillEffectNode
        {
            effectTiming = (int)timing,
            effectType = row.effectType,
            config = arguments.Length == 0 ? row.config : string.Format(row.config, [.. arguments.Select(static a => (object)a)]),
        };
    }

    private float BattleValue(CharacterData? cd, float ratio) =>
        First(base_num1) + Level(cd) * First(growth_ratio1) + Attribute(cd, First(stats)) * ratio;

    /// <summary>Tables number attributes from 1; 0 is none.</summary>
    private static float Attribute(CharacterData? cd, int number) =>
        cd != null && number >= 1 ? Formula.GetSingleAttribute(cd, (AttrType)(number - 1)) : 0;

    private static int Level(CharacterData? cd) => Math.Max(cd?.lvl ?? 1, 1);

    private static T? First<T>(T[]? list) => list is [var first, ..] ? first : default;

    private bool Gives(SkillBuffType[] buffs) =>
        add_state != null && Array.Exists(add_state, id => Array.IndexOf(buffs, (SkillBuffType)id) >= 0);
}

/// <summary>A skill of a monster; once loaded it stands among the heroes' skills.</summary>
public sealed class MonsterSkillNode : SkillNode;

/// <summary>A skill of an item.</summary>
public sealed class PropSkillNode : SkillNode;
