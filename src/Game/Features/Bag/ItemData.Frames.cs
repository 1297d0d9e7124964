namespace Harbour.Game;

public partial class ItemData
{
    /// <summary>The sprite that frames an item of a grade.</summary>
    public static string GetFrameByGradeType(int grade) => grade switch
    {
        2 => "lv",
        3 => "lv1",
        4 => "lan",
        5 => "lan1",
        6 => "lan2",
        7 => "zi",
        8 => "zi1",
        9 => "zi2",
        10 => "zi3",
        11 => "jin",
        12 => "jin1",
        13 => "jin2",
        14 => "jin3",
        15 => "jin4",
        16 => "cheng",
        17 => "hong",
        18 => "caijin",
        _ => "bai",
    };
}
