using Harbour.Engine;

namespace Harbour.Game;

// What a hit does: worked out here and nowhere else. docs/battle.md shows it with numbers.
public partial class GameLibrary
{
    private const byte Physical = 1, Magic = 2, Fixed = 3;

    /// <summary>Bonuses on plain blows and skills, and what units give and take more, go this far.</summary>
    private const float MostBonus = 0.3f;

    /// <summary>
    /// Notes what a cast is worth as of now. The attributes stay the attacker's own: what changes them later still counts.
    /// </summary>
    public static void SetSkillDamageCharaData(ref CharacterData? characterData, SkillNode skillNode, CharacterState attackerCs)
    {
        var attacker = attackerCs.CharData!;
        characterData = attacker.Clone();
        (characterData.state, characterData.groupIndex) = (attackerCs.state, attackerCs.groupIndex);
        characterData.skill_Damage = skillNode.GetSkillBattleValue(attacker)
            * (skillNode.alertedType != 0 ? attackerCs.Force.Warned : attackerCs.Force.Plain);
        characterData.buff_Damage = new float[skillNode.add_state?.Length ?? 0];
        for (var i = 0; i < characterData.buff_Damage.Length; i++)
            characterData.buff_Damage[i] = skillNode.GetBuffBattleValue(i, attacker);
    }

    /// <summary>Numbers rise only over fights that concern the player.</summary>
    public static bool ShouldShowHud(CharacterState defender, CharacterState? attacker) =>
        CheckSceneType(SceneType.ACT_POWER) || defender.state == Modestatus.Player
        || attacker != null && (attacker.state == Modestatus.Player && !defender.Invisible
            || attacker.state == Modestatus.SummonHero && attacker.Master != null && attacker.Master.state == Modestatus.Player);

    /// <summary>What is left of a hit after armour, immunities and bonuses.</summary>
    /// <param name="kind">1 physical, 2 magic, 3 fixed: nothing but an immunity lessens it.</param>
    public static float NewCalcSkillDamage(
        float value, int kind, int defenderLevel, int attackerLevel, SkillNode skill, CharacterState defender,
        CharacterState attacker)
    {
        if (!CanBeHurt(defender) || IsImmune(kind, defender, attacker))
            return 0;
        var left = value * (1 - ReductionOf(kind, defender, attacker, defenderLevel, attackerLevel));
        if (skill.attack_type is not (1 or 2 or 3))
            return left;
        var more = Formula.GetSingleAttribute(attacker.CharData, AttrType.hurt_addition)
            - Formula.GetSingleAttribute(defender.CharData, AttrType.hurt_remission);
        return left * (1 + BonusOf(skill, attacker)) * (1 + Math.Clamp(more, -MostBonus, MostBonus));
    }

    /// <summary>What of a hit strikes back at the attacker. The defender's armour doesn't lessen that.</summary>
    public static float CalcReboundDamage(
        float damage, int kind, int defenderLevel, int attackerLevel, SkillNode skill, CharacterState defender,
        CharacterState attacker)
    {
        if (kind is not (Physical or Magic) || !CanBeHurt(defender) || damage <= 0)
            return 0;
        var share = Formula.GetSingleAttribute(defender.CharData,
            kind == Physical ? AttrType.physical_rebound : AttrType.magic_rebound);
        return share <= 0 ? 0 : damage * (1 + BonusOf(skill, attacker)) * share
            / (1 - ReductionOf(kind, defender, attacker, defenderLevel, attackerLevel));
    }

    /// <summary>The same for what hurts bit by bit: armour and immunities count, bonuses don't.</summary>
    public static float CalcSkillDamage(float value, int kind, int defenderLevel, CharacterState defender,
        CharacterState? attacker)
    {
        if (!CanBeHurt(defender) || IsImmune(kind, defender, attacker))
            return 0;
        return kind switch
        {
            Fixed => value,
            Magic => value * (1 - Formula.GetSingleAttributeRate(defender.CharData!, AttrType.magic_resist, defenderLevel)),
            _ => value * (1 - Formula.GetSingleAttributeRate(defender.CharData!, AttrType.armor, defenderLevel)),
        };
    }

    private static bool CanBeHurt(CharacterState defender) => defender.IsStanding() && !defender.Invincible;

    /// <summary>Who takes no such damage says so.</summary>
    private static bool IsImmune(int kind, CharacterState defender, CharacterState? attacker)
    {
        var (takes, words) = kind switch
        {
            Physical => (defender.RecievePhysicDamage, HUDType.PhysicImmune),
            Magic => (defender.RecieveMagicDamage, HUDType.MagicImmune),
            Fixed => (defender.RecieveFixDamage, HUDType.Immune),
            _ => (true, HUDType.Immune),
        };
        if (!takes && ShouldShowHud(defender, attacker) && HUDAndHPBarManager.instance.Alive() is { } screen)
            screen.HUD(defender.Object, 0, words, 0, attacker);
        return !takes || kind is < Physical or > Fixed;
    }

    private static float ReductionOf(int kind, CharacterState defender, CharacterState attacker, int defenderLevel,
        int attackerLevel) => kind switch
    {
        Physical => Formula.NewGetSingleAttributeRate(
            defender.CharData!, attacker.CharData!, SingleAttributeRateType.physical_armor_reduction_rate, defenderLevel,
            attackerLevel),
        Magic => Formula.NewGetSingleAttributeRate(
            defender.CharData!, attacker.CharData!, SingleAttributeRateType.spell_resistance_reduction_rate, defenderLevel,
            attackerLevel),
        _ => 0,
    };

    private static float BonusOf(SkillNode skill, CharacterState attacker) =>
        skill.attack_type is not (1 or 2 or 3) ? 0 : Math.Clamp(
        Formula.GetSingleAttribute(attacker.CharData, skill.attack_type == 1 ? AttrType.attack_hurt : AttrType.skill_hurt), 0,
        MostBonus);
}
