using System.Globalization;

namespace Harbour.Game;

/// <summary>Names and looks of the attributes of heroes, as all screens show them.</summary>
public sealed partial class HeroAttributeData : Singleton<HeroAttributeData>
{
    private const int Count = (int)AttrType.hp_regain_value + 1;
    private const int BeforePositions = 100118;
    private const float BarLength = 14.2f;

    /// <summary>The names of all attributes in the player's language, in the order of <see cref="AttrType"/>.</summary>
    public string[] propertyname => [.. Enumerable.Range(0, Count).Select(NameOf)];

    /// <summary>An attribute's name by its index.</summary>
    public string GetHeroAttribute(int index)
    {
        if (index is >= 0 and < Count)
            return NameOf(index);
        GameDebug.LogError("GetHeroAttribute索引错误" + index, DebugLevel.None);
        return "";
    }

    public string AttributeShowHandle(float attribute, AttrType type) => AttributeShowHandle((double)attribute, type);

    /// <summary>A value as players see it: shares as percent, one digit after the point where there is any.</summary>
    public string AttributeShowHandle(double attribute, AttrType type)
    {
        var isShare = IsShare(type);
        // As many digits as the value has: 0.07 of single precision is 7 percent, not 7.0000001.
        var shown = Math.Round(isShare ? attribute * 100 : attribute, 4);
        var hasFraction = attribute > 0 && shown != Math.Floor(shown);
        var text = Math.Round(shown, hasFraction ? 1 : 0, MidpointRounding.AwayFromZero)
            .ToString(hasFraction ? "#,##0.0" : "#,##0", CultureInfo.InvariantCulture);
        return isShare ? text + "%" : text;
    }

    /// <summary>An attribute's name as the list of all attributes has it.</summary>
    public string GetAttributeName(int index) =>
        Tables.Row<AttributeParticularsNode>(index)?.attributeName ?? "";

    /// <summary>The letter of a hero's rarity, which is the name of its sprite too.</summary>
    public string GetHeroType(int starNum) => starNum switch { 2 => "S", 3 => "SS", 4 => "SSS", 5 => "XS", _ => "A" };

    /// <summary>The sprite that frames a hero of a rarity.</summary>
    public string GetHeroTypeBorder(int starNum) => starNum switch
    {
        1 => "yx_zi",
        2 => "yx_cheng",
        3 => "yx_hong",
        4 => "yx_jin",
        5 => "yx_cai",
        _ => "yx_bai",
    };

    /// <summary>What a hero is good at, from 1.</summary>
    public string GetType(int type) => type is >= 1 and <= 6 ? TI18N.GetLang(BeforePositions + type) : "";

    /// <summary>All that a hero is good at.</summary>
    public string? GetHeroPosition(int[]? ps) => ps is { Length: > 0 } ? DataHelp.Listed(ps.Select(GetType)) : null;

    /// <summary>What a hero is known for; a wide comma stands between two traits.</summary>
    public string GetTrait(string type) => TI18N.GetLang(type);

    /// <summary>What a hero does in fights, in a few words.</summary>
    public static string TraitsOf(string? traits) => TI18N.GetLang(traits ?? "").Replace("，", Comma, StringComparison.Ordinal);

    /// <summary>Between traits; in the tables they are parted the Chinese way in every language.</summary>
    private static string Comma => DataDefine.IsChinese ? "，" : DataDefine.languageType == LanguageType.arabic ? "، " : ", ";

    /// <summary>The runes of a type and level. False when there are none.</summary>
    public bool GetInscriptionTypeID(int type, int level, ref int[]? lv)
    {
        if (Tables.Row<RuneTypeNode>(type) is { } row)
            lv = level switch { 2 => row.lv2, 3 => row.lv3, 4 => row.lv4, 5 => row.lv5, _ => row.lv1 };
        return lv != null;
    }

    /// <summary>How long the bar of a growth is.</summary>
    public int GetProgressLength(float Num) => (int)MathF.Round(Num * BarLength);

    private static string NameOf(int index) => TI18N.GetLang(index switch
    {
        <= (int)AttrType.field_distance => 102066 + index,
        <= (int)AttrType.armor_addition => 102100,
        _ => 102086,
    });

    private static bool IsShare(AttrType type) => type
        is >= AttrType.speed_addition and <= AttrType.magic_critical_effect
        or >= AttrType.movement_speedadd and <= AttrType.reduce_cd
        or AttrType.armor_penetration_rate
        or >= AttrType.magic_penetration_rate and <= AttrType.skill_hurt;
}
