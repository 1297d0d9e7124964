namespace Harbour.Game;

/// <summary>Words that notices to all players use.</summary>
public static partial class SystemNotifyUtil
{
    public static string GetASByGrade(int grade) => grade switch { 2 => "S", 3 => "SS", 4 => "SSS", 5 => "XS", _ => "A" };

    /// <summary>A colour from 1 to 21 as a mark in a text.</summary>
    public static string GetColor(int colour) => colour is >= 1 and <= 21 ? TI18N.GetLang(102180 + colour) : "";

    /// <summary>The name of an item's grade; that of the first for a grade that there isn't.</summary>
    public static string GetItemGradeStrByGrady(int grade) => FerrowUtil.GetStringNameByGrade(grade is >= 1 and <= 19 ? grade : 1);
}
