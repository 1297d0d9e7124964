using System.Globalization;

namespace Harbour.Game;

/// <summary>Names and looks of the attributes of heroes, as all screens show them.</summary>
public sealed partial class HeroAttributeData : Singleton<HeroAttributeData>
{
    private const int Count = (int)AttrType.hp_regain_value + 1;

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
            .ToString(hasFraction ? "0.0" : "0", CultureInfo.InvariantCulture);
        return isShare ? text + "%" : text;
    }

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
