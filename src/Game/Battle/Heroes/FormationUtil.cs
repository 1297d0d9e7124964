using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tells what formations ask of heroes, what they give, and where their seats are.</summary>
public static class FormationUtil
{
    /// <summary>The atlas of the classes' marks.</summary>
    public const string ClassIcons = "Heroes";

    private const int Power = 100426;

    public static string GetHeroDescribeString(HeroDescribe type) =>
        type is >= HeroDescribe.Tank and <= HeroDescribe.Auxiliary ? TI18N.GetLang(110115 + (int)type) : "";

    public static bool HeroIsType(HeroData hero, HeroDescribe type) => hero.node?.describe?.value.Contains((int)type) == true;

    public static string GetDescribeSpritName(HeroDescribe type) => type switch
    {
        HeroDescribe.Tank => "roudun",
        HeroDescribe.Warrior => "zhanshi",
        HeroDescribe.Assassin => "cike",
        HeroDescribe.Mage => "fashi",
        HeroDescribe.Striker => "sheshou",
        HeroDescribe.Auxiliary => "fuzhu",
        _ => "tongyong",
    };

    /// <summary>By the class that the hero is first of all.</summary>
    public static string GetDescribeSpritName(HeroData hero) => GetDescribeSpritName(MainType(hero));

    public static HeroDescribe MainType(HeroData hero) => (HeroDescribe)(hero.node?.describe?.value.FirstOrDefault() ?? 0);

    /// <summary>What glows under a hero who fits their seat.</summary>
    public static string GetformationMatchEffectName(HeroDescribe type) => type switch
    {
        HeroDescribe.Tank => "buzhen_roudun_chengse",
        HeroDescribe.Warrior => "buzhen_zhanshi_hongse",
        HeroDescribe.Assassin => "buzhen_cike_zise",
        HeroDescribe.Mage => "buzhen_fashi_lanse",
        HeroDescribe.Striker => "buzhen_sheshou_lvse",
        HeroDescribe.Auxiliary => "buzhen_fuzhu_huangse",
        _ => "",
    };

    public static HeroDescribe GetFormationPointDescribeLimit(FormationTypeData type, FormationPointIndex point) =>
        type.pointInfo.GetValueOrDefault(point)?.Needs ?? HeroDescribe.All;

    /// <summary>The mark of the class that a seat asks for; empty when it asks for none.</summary>
    public static string GetFormationPointDescribeSpritName(FormationPointInfo point) =>
        point.Needs is { } type and not HeroDescribe.All ? GetDescribeSpritName(type) : "";

    public static string GetFormationPointConditionDes(FormationTypeData type, FormationPointIndex point) =>
        GetFormationPointDescribeLimit(type, point) is var needed and not HeroDescribe.All
            ? FerrowUtil.GetLanguageConfigValue("UI_ZX_012") + GetHeroDescribeString(needed) : "";

    /// <summary>What a seat asks for, and whether the hero is that.</summary>
    public static string GetFormationPointConditionDesWithMathResult(FormationTypeData type, FormationPointIndex point,
        HeroData? hero)
    {
        if (GetHeroDescribeString(GetFormationPointDescribeLimit(type, point)).Length == 0)
            return "";
        var (colour, outcome) = IsMatchFormationPointCondition(type, point, hero) ? ("7BE07A", "UI_ZX_013")
            : ("FF8F82", "UI_ZX_014");
        return $"{GetFormationPointConditionDes(type, point)} [{colour}]({FerrowUtil.GetLanguageConfigValue(outcome)})[-]";
    }

    /// <summary>Whether the hero is whom the seat asks for. Only the formation that is being edited can be met.</summary>
    public static bool IsMatchFormationPointCondition(FormationTypeData type, FormationPointIndex point, HeroData? hero)
    {
        if (type.typeId != FormationModule.formationTypeId || !type.pointInfo.TryGetValue(point, out var seat))
            return false;
        return Fits(seat, hero);
    }

    /// <summary>What each hero of a line-up gets from their seat: more when every seat has whom it asks for.</summary>
    public static IReadOnlyDictionary<long, float> BonusOf(FormationTypeData type, FormationPointIndex point,
        Func<FormationPointIndex, HeroData?> heroAt) =>
        !type.pointInfo.TryGetValue(point, out var seat) ? new Dictionary<long, float>()
        : type.pointInfo.All(other => Fits(other.Value, heroAt(other.Key))) ? seat.activeAddBuffs
        : Fits(seat, heroAt(point)) ? seat.normalAddBuffs : new Dictionary<long, float>();

    private static bool Fits(FormationPointInfo seat, HeroData? hero) =>
        seat.Needs is not { } needed || (hero != null && HeroIsType(hero, needed));

    /// <summary>Every seat has whom it asks for, so that the formation gives all it can.</summary>
    public static bool IsAllPointMatch(FormationTypeData type, IReadOnlyDictionary<FormationPointIndex, HeroData?>? heroes) =>
        type.pointInfo.Keys.All(point => IsMatchFormationPointCondition(type, point, heroes?.GetValueOrDefault(point)));

    /// <summary>What the seat gives now.</summary>
    public static string GetFormationPointAddEffectDes(FormationTypeData type, FormationPointIndex point,
        IReadOnlyDictionary<FormationPointIndex, HeroData?> heroes)
    {
        if (!type.pointInfo.TryGetValue(point, out var seat))
            return "Error";
        return type.typeId == FormationModule.formationTypeId && IsAllPointMatch(type, heroes) ? seat.activeAddEffectDes
            : seat.normalAddEffectDes;
    }

    /// <summary>The seat's number, as players count.</summary>
    public static string NumberOf(FormationPointInfo seat) => (seat.pointIndex + 1).ToString(CultureInfo.InvariantCulture);

    public static string GetFormationPointNameStr(FormationPointInfo seat) =>
        NumberOf(seat) + FerrowUtil.GetLanguageConfigValue("UI_ZX_011");

    public static string GetFightString(int power) => TI18N.GetLang(Power) + power.ToString(CultureInfo.InvariantCulture);

    /// <summary>The point of a formation's seat, counted from 0.</summary>
    public static FormationPointIndex GetFormationIndex(FormationTypeData type, int seat) =>
        type.pointInfo.FirstOrDefault(point => point.Value.pointIndex == seat).Key;

    /// <summary>The seat of a point, from 0; -1 when the formation has none there.</summary>
    public static int GetFormationPointIndex(long typeId, FormationPointIndex point) =>
        FormationModule.GetFormationTypeData(typeId)?.pointInfo.GetValueOrDefault(point)?.pointIndex ?? -1;

    public static int GetFormationPosTypePointCount(FormationTypeData type, FormationPosType row) =>
        type.pointInfo.Keys.Count(point => RowOf(point) == row);

    public static FormationPosType RowOf(FormationPointIndex point) => point switch
    {
        <= FormationPointIndex._5 => FormationPosType.FPT_Front,
        <= FormationPointIndex._10 => FormationPosType.FPT_Back,
        _ => FormationPosType.FPT_Sneak,
    };
}
