using System.Globalization;

namespace Harbour.Game;

/// <summary>What the guild's panels say in the same words.</summary>
internal static class SocietyTexts
{
    public const int Confirm = 101249, Cancel = 101250;

    private const int Master = 102212, Deputy = 102213, Member = 102214;

    /// <summary>How long each unit of time is, and its name; the last one for all that is longer.</summary>
    private static readonly (long Below, long Seconds, int Unit)[] Units =
    [
        (60, 1, 102215), (3600, 60, 102216), (86400, 3600, 102217), (2592000, 86400, 102218), (31104000, 2592000, 102219),
        (long.MaxValue, 31104000, 102220),
    ];

    /// <summary>Asks before something happens that can't be taken back. A name or number stands in place of "[N]".</summary>
    public static void Ask(int question, string about, int yes, int no, Action done, int align = 0) =>
        UIPopUp.Instance.InitUI(With(question, about), UIPopupType.EnSureAndCancel, TI18N.GetLang(yes), TI18N.GetLang(no), done,
            null, align);

    public static string With(int text, string about) => TI18N.GetLang(text).Replace("[N]", about, StringComparison.Ordinal);

    /// <summary>What a position is called; "" for none.</summary>
    public static string PostName(SocietyStatus post) => post switch
    {
        SocietyStatus.President => TI18N.GetLang(Master),
        SocietyStatus.VicePresident => TI18N.GetLang(Deputy),
        SocietyStatus.Member => TI18N.GetLang(Member),
        _ => "",
    };

    /// <summary>A time that has passed, in the largest unit that fits.</summary>
    public static string ReturnTime(long seconds)
    {
        seconds = Math.Max(0, seconds);
        var (_, length, unit) = Array.Find(Units, unit => seconds < unit.Below);
        return FerrowUtil.Ago(seconds / length, unit);
    }

    public static string Count(long number) => FerrowUtil.Amount(number);
}
