using System.Globalization;

namespace Harbour.Server;

/// <summary>What the player hasn't looked at yet.</summary>
internal sealed class News : ISaved
{
    public static string Name => "news";

    /// <summary>Things of which the bag had none before.</summary>
    public HashSet<int> Things { get; set; } = [];

    /// <summary>When the player last looked at a function, by its number.</summary>
    public Dictionary<int, long> Visits { get; set; } = [];
}

/// <summary>
/// Lights the badges on the game's buttons, and puts them out: whatever features say that waits is compared after each request
/// with what the game knows.
/// </summary>
internal sealed class Badges : Feature
{
    public const int Market = 80000;
    public const int BellTower = 90000;
    public const int Bag = 130000;
    public const int Gear = 160000;

    /// <summary>From here on a number is a red point's: the game learns of each by itself.</summary>
    private const int FirstPoint = 1000000;

    /// <summary>What each player's game knows since it has asked, and of which day that is.</summary>
    private readonly Dictionary<long, (int Day, Dictionary<string, byte[]> Functions)> told = [];

    /// <summary>The message that lights badges. It may come at any time.</summary>
    public static Body Tell(Turn turn, Body waiting) => new() { ["ret"] = 0, ["time"] = turn.Now, ["info"] = waiting };

    public static Body NewThings(IEnumerable<int> things) => new() { ["add"] = Texts(things) };

    public override void Answer(Answers on)
    {
        on.Message(Ask.Badges, call =>
        {
            told[call.Player] = (call.Today, []);
            call.Reply.Add(Tell(call, Fresh(call)));
        });
        on.Message(Ask.SeenBadge, call =>
        {
            var function = call.Asked.Int("funcId");
            if (function == Bag)
                call.Of<News>().Things.Clear();
            else if (function == Market)
                call.Of<News>().Visits[function] = call.Now;
        });
    }

    /// <summary>After a lost connection nobody knows what has arrived.</summary>
    public override void Enter(Turn turn)
    {
        if (told.ContainsKey(turn.Player))
            told[turn.Player] = (turn.Today, []);
    }

    /// <summary>Also what time has brought since the last request.</summary>
    public override void After(Call call, int request)
    {
        if (request is Ask.Badges or Ask.Walk or Ask.Turn || !told.TryGetValue(call.Player, out var known))
            return;
        if (known.Day != call.Today)
            told[call.Player] = (call.Today, []);
        if (Fresh(call) is var news && news.Any())
            call.TellAfterwards(Say.Badges, Tell(call, news));
    }

    /// <summary>The market has new goods every day.</summary>
    public override void Wait(Turn turn, Body waiting)
    {
        var news = turn.Of<News>();
        waiting[$"{Market}"] = new Body { ["time"] = news.Visits.GetValueOrDefault(Market) };
        var gone = news.Things.ToLookup(thing => turn.Ledger.Count(thing) == 0);
        waiting[$"{Bag}"] = new Body { ["add"] = Texts(gone[false]), ["del"] = Texts(gone[true]) };
    }

    private static string[] Texts(IEnumerable<int> things) => [.. things.Select(static thing => $"{thing}")];

    /// <summary>What the game doesn't know yet. It knows it from now on.</summary>
    private Body Fresh(Turn turn)
    {
        var (waiting, news, known) = (new Body(), new Body(), told[turn.Player].Functions);
        turn.Server.Wait(turn, waiting);
        foreach (var (function, value) in waiting)
        {
            // Nothing must arrive, too: an empty list wouldn't.
            var body = new Body { [function] = value.IsLeftOut ? 0 : value };
            var text = body.ToBytes();
            if (known.TryGetValue(function, out var before) && text.AsSpan().SequenceEqual(before))
                continue;
            known[function] = text;
            if (int.Parse(function, CultureInfo.InvariantCulture) is >= FirstPoint and var point)
                turn.Tell(Say.RedFlag, new Body { ["label_id"] = point, ["label_change"] = value });
            else
                news.Add(body);
        }

        return news;
    }
}
