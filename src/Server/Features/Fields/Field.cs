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
internal sealed class Field(GameServer server, int map, string table)
{
    private const double Step = 0.25, LongestPause = 2;

    /// <summary>From how far players are told of others, and how far those may go until they are forgotten.</summary>
    private const double Sight = 16, Forgotten = 20;

    /// <summary>The game takes no news of others while it knows more than twenty.</summary>
    private const int MostKnown = 18;

    /// <summary>How far a hero's blow can reach, with what the way of a message adds.</summary>
    private const double Reach = 14;
    private const double BetweenBodies = 0.5;
    private const int SecondsToReturn = 25;

    /// <summary>From the beginning of a foe's blow until it lands.</summary>
    private const double BlowLands = 0.45;

    private const int HasPlace = 1, HasHealth = 64;

    private readonly List<Foe> foes =
        [.. server.Tables.Rows<Place>(table).Where(static row => row.Value.Type is Place.Monster or Place.Elite)
            .Select(row => new Foe(row.Key, row.Value, server.Tables.Row<FoeRow>("MonsterAttrData", row.Value.TypeId)))];

    private readonly Dictionary<long, Visitor> visitors = [];
    private readonly List<(double At, long Player, Foe By)> blows = [];

    private DateTimeOffset last;

    /// <summary>Seconds that have passed here.</summary>
    private double now;

    public bool Has(long player) => visitors.ContainsKey(player);

    public void Come(long player, Spot place, int health)
    {
        visitors[player] = new Visitor { At = place, Health = health, MaxHealth = health };
        Show(player, visitors[player]);
    }

    public void Leave(long player)
    {
        if (!visitors.Remove(player))
            return;
        foreach (var foe in foes.Where(foe => foe.Target == player))
            foe.Target = 0;
    }

    public void Walk(long player, Spot place)
    {
        visitors[player].At = place;
        Show(player, visitors[player]);
    }

    public void Heal(long player, int health)
    {
        if (visitors[player] is { Health: > 0 } visitor)
            visitor.Health = Math.Clamp(visitor.Health + Math.Max(0, health), 0, visitor.MaxHealth);
    }

    /// <summary>A fallen player stands again, at the map's camp.</summary>
    public Body? Rise(long player, double share)
    {
        var visitor = visitors[player];
        if (visitor.Health > 0)
            return null;
        var camp = server.Tables.Rows<Place>(table).Values.First(static place => place.Type == Place.Camp);
        (visitor.At, visitor.Health) = (new Spot(camp.X, camp.Z), Math.Max(1, (int)(visitor.MaxHealth * share)));
        return new Body { ["tk"] = player, ["hp"] = visitor.Health, ["mh"] = visitor.MaxHealth, ["px"] = camp.X, ["py"] = 0.0, ["pz"] = camp.Z };
    }

    /// <summary>A player's blow has landed. Gives the foe whom it calmed.</summary>
    public Foe? Strike(long player, long target, int health)
    {
        var visitor = visitors[player];
        if (foes.Find(foe => foe.Key == target) is not { Health: > 0 } foe || visitor.Health <= 0 || health <= 0 || foe.At.To(visitor.At) > Reach)
            return null;
        foe.Health = Math.Max(0, foe.Health - health);
        if (foe.Target == 0)
            foe.Target = player;
        if (foe.Health > 0)
        {
            TellAll(foe, Say.Wounded, new Body { ["sk"] = player, ["tk"] = foe.Key, ["hp"] = foe.Health, ["sd"] = 0, ["bv"] = 0.0 });
            return null;
        }

        TellAll(foe, Say.Fallen, new Body { ["sk"] = player, ["tk"] = foe.Key, ["rc"] = 0 });
        foreach (var other in visitors.Values)
            other.Known.Remove(foe.Key);
        (foe.Target, foe.ReturnsAt) = (0, now + SecondsToReturn);
        return foe;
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
        foreach (var blow in blows.Where(blow => blow.At <= now).ToArray())
        {
            blows.Remove(blow);
            Land(blow.Player, blow.By);
        }

        foreach (var (player, visitor) in visitors)
            Show(player, visitor);
    }

    private void Live(Foe foe, double seconds)
    {
        if (foe.Health <= 0)
        {
            if (now >= foe.ReturnsAt)
                foe.Return();
            return;
        }

        if (foe.Target != 0 && (!visitors.TryGetValue(foe.Target, out var prey) || prey.Health <= 0 || prey.At.To(foe.Home) > foe.Row.ChaseDistanc + foe.Row.FieldDistance))
        {
            // Nobody is worth leaving home for good. There it recovers.
            foe.Target = 0;
            foe.Health = foe.MaxHealth;
            TellAll(foe, Say.Wounded, new Body { ["sk"] = 0, ["tk"] = foe.Key, ["hp"] = foe.Health, ["sd"] = 0, ["bv"] = 0.0 });
        }

        if (foe.Target == 0 && foe.At.To(foe.Home) < 1)
            foe.Target = visitors.FirstOrDefault(other => other.Value.Health > 0 && other.Value.At.To(foe.At) < foe.Row.FieldDistance).Key;
        if (foe.Target == 0)
        {
            Go(foe, foe.Home, seconds);
            return;
        }

        var target = visitors[foe.Target].At;
        var reach = foe.Row.StrikingDistance + BetweenBodies;
        if (foe.At.To(target) > reach)
        {
            Go(foe, target.Towards(foe.At, reach * 0.8), seconds);
        }
        else if (now >= foe.NextBlow)
        {
            foe.NextBlow = now + 1 / foe.Row.AttackSpeed;
            blows.Add((now + BlowLands, foe.Target, foe));
            TellAll(foe, Say.FoeStrikes, new Body { ["sk"] = foe.Key, ["tk"] = foe.Target, ["sd"] = 0 });
        }
    }

    private void Go(Foe foe, Spot goal, double seconds)
    {
        if (foe.At == goal)
            return;
        foe.At = foe.At.Towards(goal, foe.Row.MovementSpeed * seconds);
        if (foe.Told.To(goal) < 0.3)
            return;
        foe.Told = goal;
        TellAll(foe, Say.Moved, new Body { ["fg"] = HasPlace, ["ky"] = foe.Key, ["si"] = map, ["px"] = goal.X, ["py"] = 0.0, ["pz"] = goal.Z, ["tp"] = 0 });
    }

    private void Land(long player, Foe by)
    {
        if (!visitors.TryGetValue(player, out var visitor) || visitor.Health <= 0 || by.Health <= 0)
            return;
        visitor.Health = Math.Max(0, visitor.Health - by.Blow);
        Tell(player, Say.Moved, new Body { ["fg"] = HasHealth, ["ky"] = player, ["si"] = map, ["hp"] = visitor.Health });
        if (visitor.Health == 0)
            Tell(player, Say.Fallen, new Body { ["sk"] = by.Key, ["tk"] = player, ["rc"] = 0 });
    }

    /// <summary>Tells a player who has come into sight, and who has left it.</summary>
    private void Show(long player, Visitor visitor)
    {
        var gone = visitor.Known.Where(key => foes.Find(foe => foe.Key == key) is not { Health: > 0 } foe || foe.At.To(visitor.At) > Forgotten)
            .Select(static key => (int)key).ToArray();
        if (gone.Length > 0)
        {
            visitor.Known.ExceptWith(gone.Select(static key => (long)key));
            Tell(player, Say.OthersLeft, new Body { ["dl"] = gone });
        }

        var fresh = foes.Where(foe => foe.Health > 0 && !visitor.Known.Contains(foe.Key) && foe.At.To(visitor.At) < Sight)
            .OrderBy(foe => foe.At.To(visitor.At)).Take(MostKnown - visitor.Known.Count).ToArray();
        if (fresh.Length == 0)
            return;
        visitor.Known.UnionWith(fresh.Select(static foe => foe.Key));
        Tell(player, Say.OthersCame, new Body { ["al"] = fresh.Select(foe => Describe(foe)).ToArray() });
    }

    private Body Describe(Foe foe) => new()
    {
        ["ky"] = foe.Key, ["si"] = map, ["px"] = foe.At.X, ["py"] = 0.0, ["pz"] = foe.At.Z, ["ai"] = 0, ["pi"] = 0, ["ri"] = 0,
        ["td"] = foe.Place.TypeId, ["tp"] = foe.Place.Type, ["rc"] = 0, ["hp"] = foe.Health, ["mh"] = foe.MaxHealth, ["lv"] = foe.Level,
    };

    private void TellAll(Foe about, int message, Body body)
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

        /// <summary>Of whom the game was told.</summary>
        public HashSet<long> Known { get; } = [];
    }
}

/// <summary>Something that has its place on an open map.</summary>
internal sealed record Place(int Type, long TypeId, double X, double Z, int Level)
{
    public const int Monster = 1, Camp = 4, Elite = 6;
}

/// <summary>What a foe is.</summary>
internal sealed record FoeRow(
    double Hp, double LvHp, double Attack, double LvAttack, double MovementSpeed, double StrikingDistance, double FieldDistance, double ChaseDistanc,
    double AttackSpeed);

/// <summary>A foe on an open map.</summary>
internal sealed class Foe(long row, Place place, FoeRow what)
{
    /// <summary>Foes and players are told apart by their keys.</summary>
    private const long FirstKey = 500_000_000;

    /// <summary>Rows are made for teams of three; here somebody walks alone.</summary>
    private const double BlowShare = 0.12;

    public long Key { get; } = FirstKey + row;

    public Place Place => place;

    public FoeRow Row => what;

    public int Level => place.Level;

    public Spot Home { get; } = new(place.X, place.Z);

    public int MaxHealth { get; } = (int)(what.Hp + what.LvHp * place.Level);

    public int Blow { get; } = Math.Max(1, (int)((what.Attack + what.LvAttack * place.Level) * BlowShare));

    public Spot At { get; set; } = new(place.X, place.Z);

    /// <summary>Where games believe that it goes.</summary>
    public Spot Told { get; set; } = new(place.X, place.Z);

    public int Health { get; set; } = (int)(what.Hp + what.LvHp * place.Level);

    /// <summary>The player whom it is after, or 0.</summary>
    public long Target { get; set; }

    public double NextBlow { get; set; }

    public double ReturnsAt { get; set; }

    public void Return() => (At, Told, Health, Target) = (Home, Home, MaxHealth, 0);
}
