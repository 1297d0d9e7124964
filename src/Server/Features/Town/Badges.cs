namespace Harbour.Server;

/// <summary>What the player hasn't looked at yet.</summary>
internal sealed class News : ISaved
{
    public static string Name => "news";

    /// <summary>Things of which the bag had none before.</summary>
    public HashSet<int> Things { get; set; } = [];

    /// <summary>When the player last looked at a function, by its number.</summary>
    public Dictionary<int, long> Visits { get; set; } = [];

    /// <summary>The red points of <see cref="Server.Reminders"/> that are lit.</summary>
    public HashSet<int> Reminders { get; set; } = [];
}

/// <summary>Lights the badges on the game's buttons, and puts out what the player has seen.</summary>
internal sealed class Badges : Feature
{
    public const int Market = 80000;
    public const int BellTower = 90000;
    public const int Bag = 130000;
    public const int Gear = 160000;

    /// <summary>The message that lights badges. It may come at any time.</summary>
    public static Body Tell(Turn turn, Body waiting) => new() { ["ret"] = 0, ["time"] = turn.Now, ["info"] = waiting };

    public static Body NewThings(IEnumerable<int> things) => new() { ["add"] = things.Select(static thing => $"{thing}").ToArray() };

    public override void Answer(Answers on)
    {
        on.Message(Ask.Badges, call =>
        {
            var waiting = new Body();
            call.Server.Wait(call, waiting);
            call.Reply.Add(Tell(call, waiting));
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

    /// <summary>The market has new goods every day.</summary>
    public override void Wait(Turn turn, Body waiting)
    {
        var news = turn.Of<News>();
        waiting[$"{Market}"] = new Body { ["time"] = news.Visits.GetValueOrDefault(Market) };
        waiting[$"{Bag}"] = NewThings(news.Things.Where(thing => turn.Ledger.Count(thing) > 0));
    }
}
