namespace Harbour.Server;

/// <summary>Whom a player knows, and what neighbours are about to do.</summary>
internal sealed class Bonds : ISaved
{
    public static string Name => "friends";

    public OrderedDictionary<long, Bond> Friends { get; set; } = [];

    /// <summary>
    /// Friendships that have ended, as they were: who becomes a friend again has forgotten nothing, and gives nothing twice.
    /// </summary>
    public Dictionary<long, Bond> Former { get; set; } = [];

    /// <summary>People with whom the player wants nothing to do.</summary>
    public List<long> Blocked { get; set; } = [];

    /// <summary>People with whom the player talked, and who are nothing else.</summary>
    public List<long> Strangers { get; set; } = [];

    /// <summary>Who wants to be a friend, and whom the player has asked.</summary>
    public List<long> Askers { get; set; } = [];

    public List<long> Asked { get; set; } = [];

    public List<long> Followed { get; set; } = [];

    /// <summary>What the player hasn't read yet, the oldest first.</summary>
    public List<Spoken> Unread { get; set; } = [];

    public List<Plan> Plans { get; set; } = [];

    /// <summary>The day that neighbours have made plans for, and how many gifts of energy the player has fetched on it.</summary>
    public int Day { get; set; }

    public int Fetched { get; set; }

    /// <summary>The friend who has no energy left that day, or 0.</summary>
    public long Tired { get; set; }

    /// <summary>The day on which somebody last sent something in return for energy.</summary>
    public int Thanked { get; set; }

    /// <summary>The friend against whom the player fights, or 0.</summary>
    public long Opponent { get; set; }

    /// <summary>The day on which a friend last gave the player an outfit.</summary>
    public int OutfitDay { get; set; }

    /// <summary>How many have said yes to the player.</summary>
    public int Accepted { get; set; }

    /// <summary>Whose names the player was shown last, so that others come next.</summary>
    public List<long> Recommended { get; set; } = [];

    /// <summary>Ends a friendship. Returns whether there was one.</summary>
    public bool Part(long who)
    {
        if (!Friends.Remove(who, out var bond))
            return false;
        Former[who] = bond;
        return true;
    }
}

/// <summary>A friendship.</summary>
internal sealed class Bond
{
    public int Closeness { get; set; }

    /// <summary>There is energy of theirs to fetch.</summary>
    public bool HasGift { get; set; }

    /// <summary>The days on which the player last gave them energy, talked with them and fought against them.</summary>
    public int GivenDay { get; set; }

    public int TalkDay { get; set; }

    public int FightDay { get; set; }

    /// <summary>Fights of that day, and the closeness that came of them.</summary>
    public int Fights { get; set; }

    public int FromFights { get; set; }

    /// <summary>Fights that the friend has lost.</summary>
    public int Lost { get; set; }

    /// <summary>Outfits that the player has given them, and the day on which the player last asked for one.</summary>
    public SortedSet<int> Outfits { get; set; } = [];

    public int AskedDay { get; set; }

    /// <summary>The newest first.</summary>
    public List<Duel> Duels { get; set; } = [];
}

/// <summary>A friendly fight that was.</summary>
internal sealed record Duel(long At, bool IsWon, string Record = "");

/// <summary>What a neighbour is going to do, and when.</summary>
internal sealed record Plan(long At, Whim What, long Who);

/// <summary>What neighbours do by themselves. Stored by number: new ones go to the end.</summary>
internal enum Whim { Accepts, Asks, Gives, Greets, IsTired, Thanks, WantsFight }
