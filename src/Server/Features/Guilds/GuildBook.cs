namespace Harbour.Server;

/// <summary>What has become of the guilds around a player. Those that are as the tables tell don't stand in it.</summary>
internal sealed class GuildBook : ISaved
{
    public static string Name => "guild";

    /// <summary>The player's guild, or 0.</summary>
    public long Mine { get; set; }

    /// <summary>From when on the player can join or found one, in seconds since 1970.</summary>
    public long MayJoinAt { get; set; }

    /// <summary>Guilds that the player has asked to join.</summary>
    public List<Knock> Asked { get; set; } = [];

    /// <summary>Guilds that the player founded or has been in, by their number.</summary>
    public OrderedDictionary<long, House> Houses { get; set; } = [];

    /// <summary>What the player has given on that day, by the kind of gift.</summary>
    public int GiftDay { get; set; }

    public Dictionary<int, int> Gifts { get; set; } = [];

    /// <summary>The last day on which the player visited a guild's guest, in whichever guild.</summary>
    public int VisitDay { get; set; }
}

/// <summary>The player wants to join a guild. Somebody opens at that time.</summary>
internal sealed record Knock(long Guild, long At);

/// <summary>A guild.</summary>
internal sealed class House
{
    /// <summary>None: they are those of the tables, in the player's language.</summary>
    public string? Title { get; set; }

    public string? Motto { get; set; }

    public string Icon { get; set; } = "";

    public int MinLevel { get; set; } = 1;

    /// <summary>Whoever asks is let in.</summary>
    public bool IsOpen { get; set; } = true;

    public long Founded { get; set; }

    public int Level { get; set; } = 1;

    /// <summary>What was given since the last level.</summary>
    public long Filled { get; set; }

    /// <summary>The player among them, once they belong to it.</summary>
    public OrderedDictionary<long, Member> Members { get; set; } = [];

    /// <summary>Neighbours who want to join, and since when.</summary>
    public OrderedDictionary<long, long> Applicants { get; set; } = [];

    /// <summary>Neighbours who were refused or removed. They don't ask again.</summary>
    public List<long> TurnedAway { get; set; } = [];

    /// <summary>When the next neighbour without a guild comes to the door; 0 when nobody does.</summary>
    public long NextGuest { get; set; }

    /// <summary>The oldest first.</summary>
    public List<GuildEvent> Log { get; set; } = [];

    /// <summary>The guild's guest, as she was when somebody last looked.</summary>
    public GuestDay Guest { get; set; } = new();

    public long Master => Members.FirstOrDefault(static member => member.Value.Post == Posts.Master).Key;
}

/// <summary>Somebody in a guild, and what they have given.</summary>
internal sealed class Member
{
    public int Post { get; set; } = Posts.Member;

    public long Total { get; set; }

    /// <summary>The last day on which they gave something, and how much.</summary>
    public int Day { get; set; }

    public long OfDay { get; set; }

    public long OfWeek { get; set; }

    public long TodayOn(int day) => Day == day ? OfDay : 0;

    /// <summary>Weeks begin on Mondays, as day 0 was one.</summary>
    public long WeekOn(int day) => Day / 7 == day / 7 ? OfWeek : 0;

    public void Give(int day, long worth)
    {
        (OfWeek, OfDay) = (WeekOn(day) + worth, TodayOn(day) + worth);
        (Day, Total) = (day, Total + worth);
    }
}

/// <summary>Something that happened in a guild.</summary>
/// <param name="To">Whom it happened to, or 0.</param>
/// <param name="Post">The post that they got, where they got one.</param>
internal sealed record GuildEvent(GuildNews What, long At, long By, long To = 0, int Post = 0);

/// <summary>The kinds of events, as the game numbers them.</summary>
internal enum GuildNews { Joined = 1, Removed = 2, NewPost = 3, Left = 4, Founded = 5 }
