using System.Globalization;
using PB_Datas;

namespace Harbour.Game;

/// <summary>One of a hero's skills as screens show it.</summary>
public sealed class HeroSkillData
{
    public string? iconAtlas, iconName, skillName, des;
    public int level;
    public uint upLevelCost;
    public long skillId;
    public float cooling;
    public int skilltype;
}

/// <summary>What a hero was like at one moment, to show how they changed.</summary>
public sealed class HeroAttriGradeData
{
    public long heroid;
    public int lv;
    public string? iconAtlasName, iconName, frameName, nameLabel, fightLabel;
    public int starCount;
    public List<string> attriList = [];

    /// <summary>A hero as they are now, with some of their attributes; null without a hero.</summary>
    public static HeroAttriGradeData? Of(HeroData? hero, IEnumerable<string> attributes)
    {
        if (hero?.node is not { } row || hero.heroSkin is not { } skin)
            return null;
        var goods = GoodsDataOperation.Instance;
        return new HeroAttriGradeData
        {
            heroid = hero.id,
            lv = hero.lvl,
            iconAtlasName = skin.headIconAtlas,
            iconName = skin.iconName,
            frameName = goods.GetFrameByGrade(hero.grade),
            nameLabel = goods.GetHeroNameColorByGrade(hero.grade) + row.name() + goods.GetHeroDetailGrade(hero.grade) + "[-]",
            fightLabel = ((long)hero.fc).ToString(CultureInfo.InvariantCulture),
            starCount = hero.star,
            attriList = [.. attributes],
        };
    }
}

/// <summary>A hero as a picture with a name.</summary>
public sealed class HeroModel
{
    public long id;
    public string? iconSpriteName, frameSpriteName, name;
}

/// <summary>The hero whose passive attributes are shown.</summary>
public sealed class HeroPassiveData
{
    public long HeroId;
    public HeroPbData? heronode;
}

/// <summary>Orders heroes to choose from: the strongest first.</summary>
public sealed class HeroDataComparer : IComparer<HeroData>
{
    public int Compare(HeroData? x, HeroData? y)
    {
        if (x == null || y == null)
            return (x == null).CompareTo(y == null);
        var byStrength = y.fc.CompareTo(x.fc);
        if (byStrength == 0)
            byStrength = y.lvl.CompareTo(x.lvl);
        return byStrength != 0 ? byStrength : x.id.CompareTo(y.id);
    }
}

/// <summary>What a skin leads to.</summary>
public static class SkinDataExt
{
    public static ModelNode? modelNode(this SkinData skin) => Tables.Row<ModelNode>(skin.model);
}

/// <summary>What a hero's row leads to.</summary>
public static class HeroPbDataExt
{
    /// <summary>The hero's name in the player's language.</summary>
    public static string name(this HeroPbData row) => FerrowUtil.GetLanguageConfigValue(row.name);

    /// <summary>By how much an attribute grows with each level: health, attack, magic, armour, magic resistance.</summary>
    public static float GetStarGrowUpRate(this HeroPbData row, int attrIndex, int star) =>
        row.GetStarGrowUpData(star)?.ElementAtOrDefault(attrIndex) ?? 0;

    public static float[]? GetStarGrowUpData(this HeroPbData row, int Index) =>
        (Index switch
        {
            1 => row.rate1,
            2 => row.rate2,
            3 => row.rate3,
            4 => row.rate4,
            5 => row.rate5,
            6 => row.rate6,
            _ => null,
        })?.value.ToArray();
}
