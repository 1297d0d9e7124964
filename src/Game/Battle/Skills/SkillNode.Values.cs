using System.Globalization;
using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Game;

// How much a skill does for a unit, and how it is described.
public partial class SkillNode
{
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

    /// <summary>The same with one number for each blow, as it rises over who is hit: for those who read it in passing.</summary>
    public string GetPlainSkillDes(CharacterData? cd) => BlowAndBonus().Replace(GetSkillDes(cd, false), found =>
        Json.TextOf(int.Parse(found.Groups[1].ValueSpan, CultureInfo.InvariantCulture)
            + int.Parse(found.Groups[2].ValueSpan, CultureInfo.InvariantCulture)));

    [GeneratedRegex(@"(\d+)\[\w{6}\]\(\+(\d+)\)\[-\]")]
    private static partial Regex BlowAndBonus();

    private float BattleValue(CharacterData? cd, float ratio) =>
        First(base_num1) + Level(cd) * First(growth_ratio1) + Attribute(cd, First(stats)) * ratio;

    /// <summary>Tables number attributes from 1; 0 is none.</summary>
    private static float Attribute(CharacterData? cd, int number) =>
        cd != null && number >= 1 ? Formula.GetSingleAttribute(cd, (AttrType)(number - 1)) : 0;

    private static int Level(CharacterData? cd) => Math.Max(cd?.lvl ?? 1, 1);
}
