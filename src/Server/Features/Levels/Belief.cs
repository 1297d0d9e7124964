namespace Harbour.Server;

/// <summary>
/// What the server believes of what games tell. Fights take place in the game, so only the game knows how they end; but the
/// server knows whom it let into one, when, and how strong they are. A victory counts once somebody can have won it, damage as
/// far as those heroes can have done it by then, and a deed on a map where the player is and no sooner than it takes. All limits
/// lie far beyond what happens in a game that nobody has changed. Whatever is refused changes nothing: told again later, it may
/// be true.
/// </summary>
internal sealed class Belief : ISaved
{
    /// <summary>Seconds in which nobody wins anything.</summary>
    private const double ShortestFight = 3;

    /// <summary>
    /// Who is far too strong for a level still walks through it: that takes a larger part of its time than this.
    /// </summary>
    private const double LeastPartOfTime = 1.0 / 30;

    /// <summary>
    /// Most damage of a hero in a second for each point of power, and how many seconds' worth may come at once.
    /// </summary>
    private const double DamageOfPower = 0.6, AtOnce = 15;

    /// <summary>What is done by hand for a task has a bar that fills in two seconds.</summary>
    private const double ShortestWork = 1.5;

    public static string Name => "belief";

    /// <summary>What the last fight is, when it began, in seconds since 1970, and with whom.</summary>
    public string Fight { get; set; } = "";

    public double Began { get; set; }

    public int[] Team { get; set; } = [];

    /// <summary>
    /// The fight before that, and its seconds: a victory that found no room on the disk is told again, maybe after the next fight
    /// has begun.
    /// </summary>
    public string FightBefore { get; set; } = "";

    public double SecondsBefore { get; set; }

    /// <summary>Until when the player's hands are full with each kind of work.</summary>
    public Dictionary<Handiwork, double> BusyUntil { get; set; } = [];

    /// <summary>The player was let into a fight with these heroes.</summary>
    /// <param name="fight">The same as for <see cref="CheckVictory"/>.</param>
    public static void Begin(Turn turn, string fight, IEnumerable<int> team)
    {
        var belief = turn.Of<Belief>();
        (belief.FightBefore, belief.SecondsBefore) = (belief.Fight, Since(turn, belief.Began));
        (belief.Fight, belief.Began, belief.Team) = (fight, SecondsOf(turn), [.. team]);
    }

    /// <summary>Refuses a victory that nobody can have won yet.</summary>
    /// <param name="limit">Seconds after which the fight would be lost, where there is such a time.</param>
    public static void CheckVictory(Turn turn, string fight, int limit = 0)
    {
        var belief = turn.Of<Belief>();
        var seconds = fight == belief.Fight ? Since(turn, belief.Began) : fight == belief.FightBefore ? belief.SecondsBefore
            : throw new Refusal("too_late");
        if (seconds < Math.Max(ShortestFight, limit * LeastPartOfTime))
            throw new Refusal("too_early");
    }

    /// <summary>
    /// As much of the damage as the player's heroes can have done in the last fight, beside what was counted before.
    /// </summary>
    /// <param name="limit">Seconds that the fight can last.</param>
    public static long Damage(Turn turn, long told, int limit, double before = 0)
    {
        var belief = turn.Of<Belief>();
        var heroes = belief.Team.Where(turn.Of<Roster>().Heroes.ContainsKey);
        var most = heroes.Sum(hero => HeroStrength.Of(turn, hero).Power) * DamageOfPower
            * (Math.Min(limit, Since(turn, belief.Began)) + AtOnce);
        return (long)Math.Clamp(told, 0, Math.Max(0, most - before));
    }

    /// <summary>What a hero can do to the foes of an open map, where fights have no beginning.</summary>
    public static Allowance Blows(double power) => new(power * DamageOfPower, AtOnce);

    /// <summary>Refuses what was done by hand on a map where the player isn't, or faster than hands are.</summary>
    public static void CheckWork(Turn turn, Handiwork what, int map)
    {
        var (belief, now) = (turn.Of<Belief>(), turn.Of<Role>().Map);

        // After a lost connection the game asks for the nearest of the open maps, whichever the player is on.
        if (now != map && (map == Scenes.City || !Scenes.IsOutside(now)))
            throw new Refusal("wrong_choice");

        // One of them may have been held up on its way, and come with the next. Nobody is busy for longer, unless the clock was
        // set back.
        var (seconds, until) = (SecondsOf(turn), belief.BusyUntil.GetValueOrDefault(what));
        var ahead = until - seconds is > 0 and <= 2 * ShortestWork and var rest ? rest : 0;
        if (ahead > ShortestWork)
            throw new Refusal("too_early");
        belief.BusyUntil[what] = seconds + ahead + ShortestWork;
    }

    /// <summary>Somebody has just asked for it: nobody has begun before.</summary>
    public static void BeginWork(Turn turn, params ReadOnlySpan<Handiwork> kinds)
    {
        foreach (var what in kinds)
            turn.Of<Belief>().BusyUntil[what] = SecondsOf(turn) + 2 * ShortestWork;
    }

    /// <summary>Where the clock was set back meanwhile, nobody knows how long it was.</summary>
    private static double Since(Turn turn, double then) =>
        SecondsOf(turn) - then is >= 0 and var seconds ? seconds : double.MaxValue;

    private static double SecondsOf(Turn turn) => turn.Server.Time.GetUtcNow().ToUnixTimeMilliseconds() / 1000.0;
}

/// <summary>So much a second, and what wasn't used for some seconds at once.</summary>
internal sealed class Allowance(double rate, double seconds)
{
    private double left = rate * seconds;
    private DateTimeOffset last;

    /// <summary>As much of it as there is by now.</summary>
    public double Take(double wanted, DateTimeOffset now)
    {
        var passed = last == default ? 0 : Math.Max(0, (now - last).TotalSeconds);
        (left, last) = (Math.Min(rate * seconds, left + rate * passed), now);
        var taken = Math.Clamp(wanted, 0, left);
        left -= taken;
        return taken;
    }
}

/// <summary>What is done by hand on a map. Stored by number: new ones go to the end.</summary>
internal enum Handiwork { Gather, GatherForBounty, UsePlace, HandOver, HandOverForBounty }
