namespace Harbour.Server;

/// <summary>
/// The maps on which one meets others: who is there, and what comes of their fights. Nothing of it is stored but what was won;
/// whoever comes back finds all foes at home.
/// </summary>
internal sealed class Fields : Feature
{
    private const int GoldOfLevel = 4, EliteWorth = 3;

    /// <summary>Diamonds for the first stray of a day on each map, and what the player hears of them.</summary>
    private const int ForStray = 10, StrayNews = 20024, StrayFound = 20025;

    /// <summary>Seconds until who arrives sees the place.</summary>
    private const int Arrived = 4;

    /// <summary>So many foes a day leave something behind: energy shall stay worth its price.</summary>
    private const int PaidADay = 40;

    /// <summary>A fallen player who doesn't wait stands up with less.</summary>
    private const double EarlyShare = 0.5;
    private const int Waited = 1;

    /// <summary>No blow takes more, times the level of who strikes.</summary>
    private const int MostOfBlow = 350;

    private static readonly Dictionary<int, string> Places = new()
    {
        [Scenes.City] = "MajorCityTable", [20100] = "LGhuangyuanTable", [20300] = "ShiguangsenlinTable",
    };

    private readonly Dictionary<int, Field> fields = [];

    /// <summary>From which map players came last.</summary>
    private readonly Dictionary<long, int> coming = [];

    public override void Answer(Answers on)
    {
        // Others would see it, if there were any.
        on.Message(Ask.Strike, static _ => { });
        on.Message(Ask.Wound, Wound);
        on.Message(Ask.Rested, call => Of(call)?.Heal(call.Player, call.Asked.Int("arg1")));
        on.Message(Ask.Rise, call =>
        {
            var share = call.Asked.Int("rt") == Waited ? 1 : EarlyShare;
            if (Of(call)?.Rise(call.Player, share) is { } risen)
                call.Reply.Add(risen);
        });
    }

    public override void Enter(Turn turn) => Leave(turn.Player);

    public override void After(Call call, int request)
    {
        switch (request)
        {
            case Ask.SceneLoaded:
                Leave(call.Player);
                if (Places.ContainsKey(call.Of<Role>().Map))
                    Come(call, call.Of<Role>());
                break;
            case Ask.ChangeScene:
                Leave(call.Player);
                coming[call.Player] = call.Asked.Int("fr");
                break;
            case Ask.Walk:
                Of(call)?.Walk(call.Player, new Spot(call.Asked.Fraction("px"), call.Asked.Fraction("pz")));
                break;
        }
    }

    public override void Pass(GameServer server)
    {
        foreach (var field in fields.Values)
            field.Pass(server.Time.GetUtcNow());
    }

    private Field? Of(Turn turn) => fields.Values.FirstOrDefault(field => field.Has(turn.Player));

    private void Leave(long player)
    {
        foreach (var field in fields.Values)
            field.Leave(player);
    }

    private void Come(Call call, Role role)
    {
        if (!fields.TryGetValue(role.Map, out var field))
            fields.Add(role.Map, field = new Field(call.Server, role.Map, Places[role.Map]));
        var place = Scenes.Arrival(call, coming.GetValueOrDefault(call.Player), role.Map);
        field.Come(call, new Spot(place[0], place[2]), Heroes.HealthOf(call, role.Hero));
        call.Server.Later(call.Player, Arrived, turn =>
        {
            if (field.Has(turn.Player) && field.Stray is { } stray && !HasShownHome(turn, stray.Key))
                turn.Tell(Say.News, new Body { ["code"] = StrayNews, ["boss"] = stray.Place.TypeId });
        });
    }

    /// <summary>The player's hero has struck somebody, or healed.</summary>
    private void Wound(Call call)
    {
        var (target, health) = (call.Asked.Long("tk"), call.Asked.Int("hp"));
        if (Of(call) is not { } field)
            return;
        if (target == call.Player)
        {
            field.Heal(call.Player, -health);
            return;
        }

        var most = MostOfBlow * call.Of<Roster>().Heroes[call.Of<Role>().Hero].Level;
        if (field.Strike(call.Player, target, Math.Clamp(health, 0, most)) is { } calmed)
            Pay(call, calmed);
    }

    /// <summary>What a foe leaves behind for a player who has struck it.</summary>
    public static void Pay(Turn turn, Foe calmed)
    {
        var day = Today(turn);
        var gold = day.Paid++ < PaidADay ? calmed.Level * GoldOfLevel * (calmed.Place.Type == Place.Elite ? EliteWorth : 1) : 0;
        turn.Ledger.Give(Thing.Gold, gold);
        turn.Tell(Say.Calmed, new Body { ["tk"] = calmed.Place.TypeId, ["gd"] = gold, ["px"] = calmed.At.X, ["py"] = 0.0,
            ["pz"] = calmed.At.Z });
        MainTasks.Calm(turn, calmed.Place.TypeId);
        if (calmed.Place.Weekday == 0 || !day.Strays.Add(calmed.Key))
            return;
        turn.Ledger.Give(Thing.Diamonds, ForStray);
        turn.Tell(Say.News, new Body { ["code"] = StrayFound, ["boss"] = calmed.Place.TypeId, ["count"] = ForStray });
    }

    /// <summary>The player has shown them the way today.</summary>
    public static bool HasShownHome(Turn turn, long stray) => Today(turn).Strays.Contains(stray);

    private static Wandering Today(Turn turn)
    {
        var day = turn.Of<Wandering>();
        if (day.Day != turn.Today)
            (day.Day, day.Paid, day.Strays) = (turn.Today, 0, []);
        return day;
    }
}

/// <summary>What a player has won on the open maps today.</summary>
internal sealed class Wandering : ISaved
{
    public static string Name => "wandering";

    public long Day { get; set; }

    public int Paid { get; set; }

    /// <summary>Whom the player has shown the way home today.</summary>
    public HashSet<long> Strays { get; set; } = [];
}
