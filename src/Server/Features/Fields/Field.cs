namespace Harbour.Server;

/// <summary>A place on a map, seen from above.</summary>
internal readonly record struct Spot(double X, double Z)
{
    public double To(Spot other) => Math.Sqrt((X - other.X) * (X - other.X) + (Z - other.Z) * (Z - other.Z));

    /// <summary>So far on the way to the other one, but not past it.</summary>
    public Spot Towards(Spot other, double way)
    {
        var distance = To(other);
        return distance <= way ? other : new(X + (other.X - X) * way / distance, Z + (other.Z - Z) * way / distance);
    }
}

/// <summary>
/// One open map. Foes keep to their grounds, go for whoever comes near, give up whom they can't catch, and are back a while after
/// they were calmed. The game only shows what it is told from here.
/// </summary>
internal sealed partial class Field(GameServer server, int map, string table)
{
    private const double Step = 0.25, LongestPause = 2;

    /// <summary>From how far players are told of others, and how far those may go until they are forgotten.</summary>
    private const double Sight = 16, Forgotten = 20;

    /// <summary>The game takes no news of others while it knows more than twenty.</summary>
    private const int MostKnown = 18;

    /// <summary>How far a hero's blow can reach, with what the way of a message adds.</summary>
    private const double Reach = 14;

    /// <summary>
    /// Nobody goes so far in a second, not even on the fastest mount. What a lost connection kept back is made up for.
    /// </summary>
    private const double Fastest = 15, KeptBack = 2;
    private const double BetweenBodies = 0.5;
    private const int SecondsToReturn = 25;

    /// <summary>From the beginning of a foe's blow until it lands.</summary>
    private const double BlowLands = 0.45;

    /// <summary>
    /// A trick is warned of for so long; it reaches so far, and so far to both sides of its line, and is worth so many blows.
    /// </summary>
    private const double Warned = 1.5, TrickReach = 5, TrickHalf = 0.7, TrickPause = 8;
    private const int TrickBlows = 8, TrickButton = 4;

    /// <summary>So long it sees nothing afterwards; meanwhile blows count so much.</summary>
    private const double Blind = 3, BlindBears = 2.5;

    private const int HasPlace = 1, HasTurn = 2, HasHealth = 64;

    /// <summary>Who lives here, by their rows.</summary>
    private readonly KeyValuePair<long, Place>[] homes =
        [.. server.Tables.Rows<Place>(table)
            .Where(static row => row.Value is { Type: Place.Monster or Place.Elite, Weekday: 0 })];

    private readonly List<Foe> foes = [];

    private readonly Dictionary<long, Visitor> visitors = [];
    private readonly List<(double At, long Player, Foe By)> blows = [];
    private readonly List<(double At, Foe By, Spot From, Spot To)> tricks = [];

    private DateTimeOffset last;

    /// <summary>Seconds that have passed here.</summary>
    private double now;

    /// <summary>Who has strayed here today.</summary>
    public Foe? Stray { get; private set; }

    public bool Has(long player) => visitors.ContainsKey(player);

    public void Come(Turn turn, Spot place, int health)
    {
        var player = turn.Player;
        if (visitors.Count == 0 && (homes.Length > 0 || now >= nextShift))
        {
            Settle(turn);
            Invite(turn, place);
        }

        visitors[player] = new Visitor
        {
            At = place, Health = health, MaxHealth = health, Way = new Allowance(Fastest, KeptBack),
            Blows = Belief.Blows(HeroStrength.Of(turn, turn.Of<Role>().Hero).Power),
        };
        Show(player, visitors[player]);
    }

    /// <summary>
    /// All are at home, and as strong as the first player who comes, but never weaker than their rows say. Each day somebody else
    /// has lost their way, too.
    /// </summary>
    private void Settle(Turn turn)
    {
        foes.Clear();
        foes.AddRange(homes.Select(home => Make(home.Key, home.Value, Math.Max(home.Value.Level, turn.Ledger.Level))));
        var today = ((int)server.Time.GetLocalNow().DayOfWeek + 6) % 7 + 1;
        var (key, place) = server.Tables.Rows<Place>(table).FirstOrDefault(row => row.Value.Weekday == today);
        Stray = place == null ? null : Make(key, place, turn.Ledger.Level);
        if (Stray != null && Fields.HasShownHome(turn, Stray.Key))
            Stray = null;
        if (Stray != null)
            foes.Add(Stray);
    }

    private Foe Make(long row, Place place, int level) =>
        new(row, place with { Level = level }, server.Tables.Row<FoeRow>("MonsterAttrData", place.TypeId));

    public void Leave(long player)
    {
        if (!visitors.Remove(player))
            return;
        foreach (var foe in foes.Where(foe => foe.Target == player))
            foe.Target = 0;
    }

    public void Walk(long player, Spot place)
    {
        var visitor = visitors[player];
        visitor.At = visitor.At.Towards(place, visitor.Way.Take(visitor.At.To(place), server.Time.GetUtcNow()));
        Show(player, visitor);
    }

    public void Heal(long player, int health)
    {
        if (visitors[player] is { Health: > 0 } visitor)
            visitor.Health = visitor.Health + Math.Clamp(health, 0, visitor.MaxHealth - visitor.Health);
    }

    /// <summary>A fallen player stands again, at the map's camp.</summary>
    public Body? Rise(long player, double share)
    {
        var visitor = visitors[player];
        if (visitor.Health > 0)
            return null;
        var camp = server.Tables.Rows<Place>(table).Values.First(static place => place.Type == Place.Camp);
        (visitor.At, visitor.Health) = (new Spot(camp.X, camp.Z), Math.Max(1, (int)(visitor.MaxHealth * share)));
        return new Body { ["tk"] = player, ["hp"] = visitor.Health, ["mh"] = visitor.MaxHealth, ["px"] = camp.X, ["py"] = 0.0,
            ["pz"] = camp.Z };
    }

    /// <summary>A player's blow has landed. Gives the foe whom it calmed.</summary>
    public Foe? Strike(long player, long target, int health)
    {
        var visitor = visitors[player];
        if (foes.Find(foe => foe.Key == target) is not { Health: > 0 } foe || visitor.Health <= 0 || health <= 0
            || foe.At.To(visitor.At) > Reach)
            return null;
        var weight = now >= foe.BlindFrom && now < foe.BlindFrom + Blind ? BlindBears : 1;
        foe.Health = Math.Max(0, foe.Health
            - (int)(weight * visitor.Blows.Take(Math.Min(health, foe.Health), server.Time.GetUtcNow())));
        foe.StruckBy.Add(player);
        if (!visitors.ContainsKey(foe.Target))
            foe.Target = player;
        TellHealth(foe, player);
        return foe.Health > 0 ? null : foe;
    }

    /// <summary>Time goes on for those who are here.</summary>
    public void Pass(DateTimeOffset time)
    {
        foreach (var gone in visitors.Keys.Where(player => !server.Playing.ContainsKey(player)).ToArray())
            Leave(gone);
        var seconds = (time - last).TotalSeconds;
        if (seconds < Step)
            return;
        last = time;
        now += seconds;
        if (visitors.Count == 0)
            return;
        foreach (var foe in foes)
            Live(foe, Math.Min(seconds, LongestPause));
        foreach (var neighbour in folk)
            Live(neighbour, Math.Min(seconds, LongestPause));
        foreach (var blow in blows.Where(blow => blow.At <= now).ToArray())
        {
            blows.Remove(blow);
            Land(blow.Player, blow.By);
        }

        foreach (var trick in tricks.Where(trick => trick.At <= now).ToArray())
        {
            tricks.Remove(trick);
            foreach (var (player, visitor) in visitors)
            {
                if (IsOnLine(visitor.At, trick.From, trick.To))
                    Land(player, trick.By, TrickBlows);
            }
        }

        foreach (var (player, visitor) in visitors)
            Show(player, visitor);
    }

    /// <summary>Somebody stands where a trick goes, which begins at one place and passes through another.</summary>
    private static bool IsOnLine(Spot who, Spot from, Spot to)
    {
        var far = Math.Max(from.To(to), 0.01);
        var (x, z) = ((to.X - from.X) / far, (to.Z - from.Z) / far);
        var (ahead, aside) = ((who.X - from.X) * x + (who.Z - from.Z) * z, (who.X - from.X) * z - (who.Z - from.Z) * x);
        return ahead is > 0 and < TrickReach && Math.Abs(aside) < TrickHalf;
    }

    private void Live(Foe foe, double seconds)
    {
        if (foe.Health <= 0)
        {
            if (now >= foe.ReturnsAt && foe != Stray) // who has been shown the way is home
                foe.Return();
            return;
        }

        if (foe.Target != 0 && (PlaceOf(foe.Target) is not { } prey
            || prey.To(foe.Home) > foe.Row.ChaseDistanc + foe.Row.FieldDistance))
        {
            // Nobody is worth leaving home for good. There it recovers.
            foe.Target = 0;
            foe.Health = foe.MaxHealth;
            TellHealth(foe, 0);
        }

        if (foe.Target == 0 && foe.At.To(foe.Home) < 1)
            foe.Target = visitors.FirstOrDefault(other =>
                other.Value.Health > 0 && other.Value.At.To(foe.At) < foe.Row.FieldDistance).Key;
        if (foe.Target == 0)
        {
            Go(foe, foe.Home, foe.Row.MovementSpeed, seconds);
            return;
        }

        var target = PlaceOf(foe.Target) ?? foe.Home;
        var reach = foe.Row.StrikingDistance + BetweenBodies;
        if (foe.At.To(target) > reach)
            Go(foe, target.Towards(foe.At, reach * 0.8), foe.Row.MovementSpeed, seconds);
        else if (now >= foe.NextBlow)
            StrikeAt(foe, target);
    }

    /// <summary>A trick if one is due, else a plain blow.</summary>
    private void StrikeAt(Foe foe, Spot target)
    {
        if (foe.HasTrick && now >= foe.NextTrick)
        {
            (foe.BlindFrom, foe.NextBlow, foe.NextTrick) = (now + Warned, now + Warned + Blind, now + TrickPause);
            tricks.Add((now + Warned, foe, foe.At, target));
            TellAll(foe, Say.FoeStrikes, new Body { ["sk"] = foe.Key, ["tk"] = foe.Target, ["sd"] = TrickButton });
        }
        else
        {
            foe.NextBlow = now + 1 / foe.Row.AttackSpeed;
            blows.Add((now + BlowLands, foe.Target, foe));
            TellAll(foe, Say.FoeStrikes, new Body { ["sk"] = foe.Key, ["tk"] = foe.Target, ["sd"] = 0 });
        }
    }

    /// <summary>Where somebody stands who can be attacked.</summary>
    private Spot? PlaceOf(long key) =>
        visitors.TryGetValue(key, out var visitor) ? visitor.Health > 0 ? visitor.At : null
        : folk.Find(other => other.Key == key)?.At;

    /// <summary>A foe has lost or won health, or has fallen.</summary>
    private void TellHealth(Foe foe, long by)
    {
        if (foe.Health > 0)
        {
            TellAll(foe, Say.Wounded, new Body { ["sk"] = by, ["tk"] = foe.Key, ["hp"] = foe.Health, ["sd"] = 0, ["bv"] = 0.0 });
            return;
        }

        TellAll(foe, Say.Fallen, new Body { ["sk"] = by, ["tk"] = foe.Key, ["rc"] = 0 });
        foreach (var other in visitors.Values)
            other.Known.Remove(foe.Key);
        (foe.Target, foe.ReturnsAt) = (0, now + SecondsToReturn);
    }

    private void Go(Being foe, Spot goal, double speed, double seconds)
    {
        if (foe.At == goal)
            return;
        foe.At = foe.At.Towards(goal, speed * seconds);
        if (foe.Told.To(goal) < 0.3)
            return;
        foe.Told = goal;
        TellAll(foe, Way(foe).Message, Way(foe).Body);
    }

    /// <summary>Where somebody goes. Players are told of in lists.</summary>
    private (int Message, Body Body) Way(Being who)
    {
        var way = new Body { ["fg"] = HasPlace, ["ky"] = who.Key, ["si"] = map, ["px"] = who.Told.X, ["py"] = 0.0,
            ["pz"] = who.Told.Z, ["tp"] = 0 };
        return who is Neighbour ? (Say.PlayersMoved, new Body { ["list"] = new[] { way } }) : (Say.Moved, way);
    }

    private void Land(long player, Foe by, int times = 1)
    {
        if (!visitors.TryGetValue(player, out var visitor) || visitor.Health <= 0 || by.Health <= 0)
            return;
        visitor.Health = Math.Max(0, visitor.Health - times * by.Blow);
        Tell(player, Say.Moved, new Body { ["fg"] = HasHealth, ["ky"] = player, ["si"] = map, ["hp"] = visitor.Health });
        if (visitor.Health == 0)
            Tell(player, Say.Fallen, new Body { ["sk"] = by.Key, ["tk"] = player, ["rc"] = 0 });
    }

    /// <summary>Tells a player who has come into sight, and who has left it.</summary>
    private void Show(long player, Visitor visitor)
    {
        var all = foes.Concat<Being>(folk).Where(static other => other.IsThere).ToArray();
        var gone = visitor.Known.Where(key =>
            Array.Find(all, other => other.Key == key) is not { } known || known.At.To(visitor.At) > Forgotten)
            .Select(static key => (int)key).ToArray();
        if (gone.Length > 0)
        {
            visitor.Known.ExceptWith(gone.Select(static key => (long)key));
            Tell(player, Say.OthersLeft, new Body { ["dl"] = gone });
        }

        var fresh = all.Where(other => !visitor.Known.Contains(other.Key) && other.At.To(visitor.At) < Sight)
            .OrderBy(other => other.At.To(visitor.At)).Take(MostKnown - visitor.Known.Count).ToArray();
        if (fresh.Length == 0)
            return;
        visitor.Known.UnionWith(fresh.Select(static other => other.Key));
        Tell(player, Say.OthersCame, new Body { ["al"] = fresh.Select(Describe).ToArray() });
        foreach (var walking in fresh.Where(static other => other.Told != other.At))
            Tell(player, Way(walking).Message, Way(walking).Body);
    }

    private Body Describe(Being being)
    {
        var body = new Body { ["ky"] = being.Key, ["si"] = map, ["px"] = being.At.X, ["py"] = 0.0, ["pz"] = being.At.Z,
            ["rc"] = 0 };
        body.Add(being switch
        {
            Foe foe => new Body
            {
                ["ai"] = 0, ["td"] = foe.Place.TypeId, ["tp"] = foe.Place.Type, ["hp"] = foe.Health, ["mh"] = foe.MaxHealth,
                ["lv"] = foe.Level,
            },
            Neighbour neighbour => Describe(neighbour),
            _ => [],
        });
        return body;
    }

    private void TellAll(Being about, int message, Body body)
    {
        foreach (var (player, visitor) in visitors)
        {
            if (visitor.Known.Contains(about.Key))
                Tell(player, message, body);
        }
    }

    private void Tell(long player, int message, Body body) => server.Playing.GetValueOrDefault(player)?.Send(message, body);

    /// <summary>A player on this map.</summary>
    private sealed class Visitor
    {
        public Spot At { get; set; }

        public int Health { get; set; }

        public int MaxHealth { get; init; }

        /// <summary>How far they can go, and how hard they can strike.</summary>
        public required Allowance Way { get; init; }

        public required Allowance Blows { get; init; }

        /// <summary>Of whom the game was told.</summary>
        public HashSet<long> Known { get; } = [];
    }
}
