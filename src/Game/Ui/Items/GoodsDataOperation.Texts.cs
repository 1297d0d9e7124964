using System.Globalization;
using System.Text;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// How items are named, framed, described and sorted.
public sealed partial class GoodsDataOperation
{
    /// <summary>The colours of heroes' names by grade.</summary>
    public string fc_white = "[ffffff]", fc_green = "[7BE07A]", fc_blue = "[6DB6FF]", fc_purple = "[C89BFF]",
        fc_orange = "[FFB054]",
        fc_red = "[FF8F82]";

    private const string Marker = "[N]";

    /// <summary>
    /// A name in the colour of a grade: the bright one for dark backgrounds (0), or the dark one for light backgrounds.
    /// </summary>
    public string JointNameColour(string? name, GradeType grade, int index) => FerrowUtil.MoreStringFormat(
        index == 0 ? FerrowUtil.Get16BitColorByGrade((int)grade) : FerrowUtil.Get16BitColorByGrade2((int)grade), name, "[-]");

    public string JointHeroNameColour(string? name, GradeType grade) => JointNameColour(name, grade, 0);

    public string JointEquipNameColour(string? name, GradeType grade) => JointNameColour(name, grade, 0);

    public string GetFrameByGrade(int grade) => ItemData.GetFrameByGradeType(grade);

    /// <summary>The mark-up that begins the colour of a hero's name.</summary>
    public string GetHeroNameColorByGrade(int grade) => HeroBand(grade) switch
    {
        1 => fc_white,
        2 => fc_green,
        4 => fc_blue,
        7 => fc_purple,
        11 => fc_orange,
        16 => fc_red,
        _ => UnknownGrade(grade.ToString(CultureInfo.InvariantCulture)),
    };

    /// <summary>How far a hero is within the colour of its grade, such as "+2".</summary>
    public string GetHeroDetailGrade(int grade) => HeroBand(grade) switch
    {
        0 => UnknownGrade(""),
        var first when first == grade => "",
        var first => FerrowUtil.MoreStringFormat("+", grade - first),
    };

    /// <summary>What an item's text says of this stack.</summary>
    public string ConvertGoodsDes(ItemData stack)
    {
        var row = stack.Node;
        if (row.types == (int)ItemType.Rune)
            return GetInscriptionArr(stack);
        var text = row.describe ?? "";
        int? number = (ItemType)row.types switch
        {
            ItemType.SoulStone => TokensFor(row.target_id),
            ItemType.ExpProp or ItemType.ZhanDuiExp => row.exp_gain,
            ItemType.GoldProp => row.sprice,
            ItemType.RecoverProp => row.power_add,
            ItemType.Skin => row.term_time,
            ItemType.PetExp => row.pet_exp,
            _ => null,
        };
        return number is { } value ? text.Replace(Marker, value.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal)
            : text;
    }

    /// <summary>A line for each attribute that a rune raises.</summary>
    public string GetInscriptionArr(ItemData stack)
    {
        var text = new StringBuilder();
        foreach (var (index, value) in (stack.Node.propertylist ?? []).Index())
        {
            if (value <= 0)
                continue;
            var texts = HeroAttributeData.Instance;
            text.Append("[BCBFD0FF]").Append(texts.GetHeroAttribute(index)).Append('+')
                .Append(texts.AttributeShowHandle(value, (AttrType)index)).Append("[-]\n");
        }

        return text.ToString();
    }

    /// <summary>Where a kind of item stands in lists; lower numbers come first.</summary>
    public int GetItemSortPriorityByItemType(int type) => type switch
    {
        (int)ItemType.Skin => 0,
        (int)ItemType.GiftBag => 1,
        (int)ItemType.JewelBox => 2,
        (int)ItemType.CommonItem => 3,
        (int)ItemType.ExpProp => 4,
        (int)ItemType.ZhanDuiExp => 5,
        (int)ItemType.PetSkill => 6,
        (int)ItemType.PetExp => 7,
        (int)ItemType.SweptVolume => 8,
        (int)ItemType.EnchantDrawing => 9,
        (int)ItemType.EnchantProp => 10,
        (int)ItemType.EquipMentDrawing => 11,
        (int)ItemType.GoldProp => 12,
        (int)ItemType.RecoverProp => 13,
        (int)ItemType.Horn => 14,
        (int)ItemType.Equip => 15,
        (int)ItemType.SoulStone => 16,
        (int)ItemType.Rune => 18,
        (int)ItemType.Material => 19,
        (int)ItemType.MaterialChip => 20,
        (int)ItemType.EnchantMaterial => 21,
        (int)ItemType.Debris => 22,
        28 => 23,
        _ => 100,
    };

    /// <summary>The first grade of a hero's colour; 0 for no grade.</summary>
    private static int HeroBand(int grade) => grade switch
    {
        1 => 1,
        2 or 3 => 2,
        >= 4 and <= 6 => 4,
        >= 7 and <= 10 => 7,
        >= 11 and <= 15 => 11,
        >= 16 and <= 21 => 16,
        _ => 0,
    };

    private static string UnknownGrade(string grade)
    {
        Log.Error($"当前英雄品质无对应的颜色值：{grade}");
        return "";
    }

    /// <summary>Tokens that call the hero; null when there is no such hero.</summary>
    private static int? TokensFor(long hero) => DatasManager.Instance.GetData<HeroPbData>(hero) is { } row
        ? Tables.Row<UpgradeRarityConsumeNode>(row.rarity)?.call_stone_num
        : null;
}

/// <summary>A flask of experience as the trial panel of flasks lists it.</summary>
public sealed class GoodsData
{
    public string Name { get; set; } = "";

    public int Count { get; set; }

    public int ExpNumber { get; set; }
}

/// <summary>The flasks of the trial panel.</summary>
public sealed class GoodsDataManager
{
    private const int Kinds = 6;

    private static GoodsDataManager? instance;

    private readonly List<GoodsData> lisGoodsData =
    [
        .. Enumerable.Range(0, Kinds).Select(static kind =>
            new GoodsData { Name = TI18N.GetLang(100730), Count = 100 + kind, ExpNumber = 100 * (kind + 1) }),
    ];

    public static GoodsDataManager Instance => instance ??= new GoodsDataManager();

    public List<GoodsData> GetGoodsList() => lisGoodsData;
}
