namespace Harbour.Server;

/// <summary>The large guests whom a player has met.</summary>
internal sealed class GuestBook : ISaved
{
    public static string Name => "guests";

    /// <summary>By the guest's map.</summary>
    public Dictionary<int, Visit> Visits { get; set; } = [];
}

/// <summary>A guest's day.</summary>
internal sealed class Visit
{
    public int Day { get; set; }

    /// <summary>The share of its health that is left; at 0 it sleeps.</summary>
    public double Left { get; set; } = 1;

    public List<GuestFight> Fights { get; set; } = [];

    /// <summary>What the neighbours did.</summary>
    public long Others { get; set; }

    /// <summary>The grade of the last fight, and until when it can last; 0 while nobody fights.</summary>
    public int Grade { get; set; }

    public long Until { get; set; }

    /// <summary>When the fight was last heard of, in seconds since 1970.</summary>
    public double Heard { get; set; }

    /// <summary>It was the player's blow after which the guest fell asleep.</summary>
    public bool IsOwnTouch { get; set; }

    /// <summary>The player has got what their place is worth, or still gets it for an earlier day.</summary>
    public bool IsPaid { get; set; }

    public long[][] Owed { get; set; } = [];

    /// <summary>How often the guest has been put to bed in all.</summary>
    public int Homecomings { get; set; }

    /// <summary>Most that the player did in one day.</summary>
    public long Best { get; set; }

    [System.Text.Json.Serialization.JsonIgnore]
    public long Damage => Fights.Sum(static fight => fight.Damage);
}

/// <summary>Who went to a guest, and what they did there.</summary>
internal sealed class GuestFight
{
    public int[] Team { get; set; } = [];

    public long Damage { get; set; }
}
