using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The grades of items and heroes, from plain to rare.</summary>
public enum GradeType
{
    None = 0,
    White = 1,
    Green = 2,
    Green1 = 3,
    Blue = 4,
    Blue1 = 5,
    Blue2 = 6,
    Purple = 7,
    Purple1 = 8,
    Purple2 = 9,
    Purple3 = 10,
    Gold = 11,
    Gold1 = 12,
    Gold2 = 13,
    Gold3 = 14,
    Gold4 = 15,
    Orange = 16,
    Red = 17,
    Cai = 18,
    Max = 19,
}

public static partial class FerrowUtil
{
    /// <summary>The colour of a grade: the bright one for dark backgrounds (0), or the dark one for light backgrounds.</summary>
    public static Colour GetRGBAColorByGrade(int grade, int index)
    {
        var (bright, dark) = (GradeType)grade switch
        {
            GradeType.White => (Colour.White, Colour.FromBytes(115, 79, 65)),
            GradeType.Green or GradeType.Green1 => (Colour.FromBytes(0x7B, 0xE0, 0x7A), Colour.FromBytes(42, 150, 56)),
            >= GradeType.Blue and <= GradeType.Blue2 => (Colour.FromBytes(0x6D, 0xB6, 0xFF), Colour.FromBytes(84, 141, 157)),
            >= GradeType.Purple and <= GradeType.Purple3 => (Colour.FromBytes(0xC8, 0x9B, 0xFF), Colour.FromBytes(130, 84, 157)),
            >= GradeType.Gold and <= GradeType.Gold4 => (Colour.FromBytes(0xFF, 0xB0, 0x54), Colour.FromBytes(184, 139, 0)),
            GradeType.Orange or GradeType.Cai => (Colour.FromBytes(0xFF, 0x8F, 0x82), Colour.FromBytes(219, 123, 0)),
            GradeType.Red => (Colour.FromBytes(0xFF, 0x8F, 0x82), Colour.FromBytes(192, 81, 72)),
            _ => (Colour.White, Colour.White),
        };
        return index == 0 ? bright : dark;
    }

    /// <summary>The mark-up that begins a grade's colour on dark backgrounds; "[-]" ends it.</summary>
    public static string Get16BitColorByGrade(int grade) => (GradeType)grade switch
    {
        GradeType.Green or GradeType.Green1 => "[7BE07A]",
        >= GradeType.Blue and <= GradeType.Blue2 => "[6DB6FF]",
        >= GradeType.Purple and <= GradeType.Purple3 => "[C89BFF]",
        >= GradeType.Gold and <= GradeType.Gold4 => "[FFB054]",
        GradeType.Orange or GradeType.Red or GradeType.Cai => "[FF8F82]",
        _ => "[ffffff]",
    };

    /// <summary>The mark-up that begins a grade's colour on light backgrounds; "[-]" ends it.</summary>
    public static string Get16BitColorByGrade2(int grade) => (GradeType)grade switch
    {
        GradeType.Green or GradeType.Green1 => "[549d5c]",
        >= GradeType.Blue and <= GradeType.Blue2 => "[548d9d]",
        >= GradeType.Purple and <= GradeType.Purple3 => "[82549d]",
        >= GradeType.Gold and <= GradeType.Gold4 => "[e5934b]",
        GradeType.Orange or GradeType.Cai => "[deab22]",
        GradeType.Red => "[c05148]",
        _ => "[734f41]",
    };

    /// <summary>The name of a grade, such as "Blue+1".</summary>
    public static string GetStringNameByGrade(int grade)
    {
        var (key, first) = (GradeType)grade switch
        {
            GradeType.Green or GradeType.Green1 => (101411, GradeType.Green),
            >= GradeType.Blue and <= GradeType.Blue2 => (101412, GradeType.Blue),
            >= GradeType.Purple and <= GradeType.Purple3 => (101413, GradeType.Purple),
            >= GradeType.Gold and <= GradeType.Gold4 => (101414, GradeType.Gold),
            GradeType.Red => (101801, GradeType.Red),
            _ => (101410, (GradeType)grade),
        };
        var step = grade - (int)first;
        return step == 0 ? TI18N.GetLang(key) : MoreStringFormat(TI18N.GetLang(key), "+", step);
    }

    /// <summary>Shows the item's name in the colour of its grade.</summary>
    public static void ChangeItemDataLabelColorByItemData(ItemData item, Label label) =>
        label.Text = Get16BitColorByGrade((int)item.GradeTYPE) + item.Name;

    /// <summary>Shows the item's name in the colour of its grade.</summary>
    public static void ChangeItemDataLabelColorByItemNodeState(ItemNodeState item, Label label) =>
        label.Text = Get16BitColorByGrade(item.grade) + item.name;

    /// <summary>The sprite that frames a hero of that rarity; none without a hero.</summary>
    public static string GetHeroFrameNameByHeroNode(HeroPbData? hero) => hero?.rarity switch
    {
        null => "",
        2 => "skuang",
        3 => "sskuang",
        4 => "ssskuang",
        5 => "XSkuang",
        _ => "Akuang",
    };

    public static Colour GetRGBAColorByHeroNode(HeroPbData? hero) => hero?.rarity switch
    {
        1 => Colour.FromBytes(187, 187, 187),
        2 => Colour.FromBytes(195, 124, 255),
        >= 3 and <= 5 => Colour.FromBytes(255, 188, 23),
        _ => Colour.White,
    };
}
