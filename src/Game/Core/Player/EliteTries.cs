namespace Harbour.Game;

/// <summary>An elite level may be fought for so many times a day; more can be bought.</summary>
public static class EliteTries
{
    public const int OfDay = 3;

    /// <summary>The server's day as a number: yyMMdd.</summary>
    public static int Today
    {
        get
        {
            var now = TimeManager.Instance.ConvertIntDateTime(Auxiliary.GetNowTime());
            return now.Year % 100 * 10000 + now.Month * 100 + now.Day;
        }
    }
}
