namespace Harbour.Game;

/// <summary>The unit in which a duration is told; or the two largest.</summary>
public enum TimeType { Day, Hour, Minute, second, All }

/// <summary>Tells durations in words.</summary>
public static class DataUtil
{
    /// <summary>
    /// The duration's largest unit and the next, such as "2 days 03 hours"; or one of these two alone when it is asked for.
    /// </summary>
    public static string GetTimeString(long seconds, TimeType timeType)
    {
        var (days, hours, minutes, rest) = (seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
        if (days > 0)
            return Tell(timeType, (TimeType.Day, days, 102125), (TimeType.Hour, hours, 102127));
        if (hours > 0)
            return Tell(timeType, (TimeType.Hour, hours, 102128), (TimeType.Minute, minutes, 102130));
        if (minutes > 0)
            return Tell(timeType, (TimeType.Minute, minutes, 102131), (TimeType.second, rest, 102133));
        return rest > 0 ? rest + TI18N.GetLang(timeType == TimeType.second ? 102135 : 102134) : "";
    }

    /// <summary>
    /// Each unit's texts follow each other: after a leading zero, after a number, and alone. The large unit's key is that after
    /// a number, the small one's that after a leading zero.
    /// </summary>
    private static string Tell(
        TimeType wanted, (TimeType Unit, long Value, int Key) large, (TimeType Unit, long Value, int Key) small)
    {
        if (wanted == large.Unit)
            return large.Value + TI18N.GetLang(large.Key + 1);
        if (wanted == small.Unit)
            return small.Value + TI18N.GetLang(small.Key + 2);
        var text = large.Value + TI18N.GetLang(large.Key);
        return small.Value switch
        {
            0 => text,
            < 10 => text + "0" + small.Value + TI18N.GetLang(small.Key),
            _ => text + small.Value + TI18N.GetLang(small.Key + 1),
        };
    }
}
