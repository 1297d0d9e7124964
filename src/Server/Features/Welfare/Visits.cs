namespace Harbour.Server;

/// <summary>The days on which a player was there, as the server counts days: what gifts for days go by.</summary>
internal sealed class Visits : ISaved
{
    public static string Name => "visits";

    /// <summary>The first and the last day, and how many there were.</summary>
    public int First { get; set; }

    public int Last { get; set; }

    public int Count { get; set; }

    /// <summary>When a day begins, in seconds since 1970.</summary>
    public static long Midnight(Turn turn, DateOnly day)
    {
        var local = day.ToDateTime(TimeOnly.MinValue);
        return new DateTimeOffset(local, turn.Server.Time.LocalTimeZone.GetUtcOffset(local)).ToUnixTimeSeconds();
    }

    /// <summary>A day as the game reads and writes it: 20260301.</summary>
    public static int Number(DateOnly day) => day.Year * 10000 + day.Month * 100 + day.Day;

    /// <summary>The player is here: a new day counts as soon as it has begun.</summary>
    public static Visits Of(Turn turn)
    {
        var (visits, today) = (turn.Of<Visits>(), turn.Today);
        if (visits.First == 0)
            visits.First = today;
        if (visits.Last < today)
            (visits.Last, visits.Count) = (today, visits.Count + 1);
        return visits;
    }

    /// <summary>The day since the player came, from 1 on.</summary>
    public static int DayOf(Turn turn) => turn.Today - Of(turn).First + 1;

    /// <summary>When the player's day of that number begins.</summary>
    public static long Begin(Turn turn, int day) => Midnight(turn, DateOnly.FromDayNumber(Of(turn).First + day - 1));
}
