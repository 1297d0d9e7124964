using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Client;

/// <summary>
/// Looks over the shoulder of whoever plays an evening: whether game and server agree on what the player owns, whether a text on the screen is
/// broken, and whether anything was logged as an error. A fault is told when it is first seen; a script with faults fails at its end.
/// </summary>
internal sealed partial class Auditor
{
    /// <summary>Replies may be on their way.</summary>
    private const float PatienceSeconds = 2;

    private static readonly (int Thing, Func<BagData, long> Count)[] Purse =
    [
        (114000100, static bag => bag.gold), (114000200, static bag => bag.diamond), (114000500, static bag => bag.pvpCoin), (114000600, static bag => bag.areanCoin),
        (114000700, static bag => bag.societyCoin), (114000800, static bag => bag.rewardCoin), (114000900, static bag => bag.pveCoin), (114001200, static bag => bag.rnmk),
        (114001500, static bag => bag.coupons),
    ];

    /// <summary>Moneys and experience: what lies in no bag.</summary>
    private const int Countless = 114;

    /// <summary>Labels that say such things rightly: what a sweep takes, a lower price, a button for ten fewer, languages in their own words, the
    /// points that a lost match on the courts costs, what a piece of gear does less than another, and a wound.</summary>
    private static readonly string[] Right = ["Vitality", "Discount", "ReduceTen", "Chinese", "Traditional", "-8", "Lines", "HUD Text(Clone)"];

    private readonly HashSet<string> read = [], told = [];
    private readonly ConcurrentQueue<string> heard = [];
    private LocalServer? server;
    private int energy;

    public Auditor() => Log.Written += Hear;

    public int Faults => told.Count;

    /// <summary>Energy that was spent since the server began.</summary>
    public int Spent { get; private set; }

    private static playerData Player => playerData.GetInstance();

    /// <summary>A new visit.</summary>
    public void Begin(LocalServer? at) => (server, Spent, energy) = (at, 0, 0);

    /// <summary>The connection breaks, and there is none for so long.</summary>
    public void Disconnect(float seconds) => server?.Lose(seconds);

    /// <summary>Reads what is new on the screen.</summary>
    public void Read()
    {
        if (Player.baginfo.strength < energy)
            Spent += energy - Player.baginfo.strength;
        energy = Player.baginfo.strength;
        while (heard.TryDequeue(out var line))
            Tell(line);
        foreach (var label in World.FindComponents<Label>())
        {
            if (label.Key.Length > 0 && label.Text.Length == 0 && label.IsVisible)
                Tell($"nothing stands in {label.Object}, where text {label.Key} should be");
            if (label.Text.Length > 0 && read.Add(label.Text) && label.IsVisible && !IsRight(label) && (Broken().IsMatch(label.Text) || (!DataDefine.IsChinese && Chinese().IsMatch(label.Text))))
                Tell($"{label.Object} says \"{label.Text}\"");
        }
    }

    /// <summary>Compares what game and server say that the player owns.</summary>
    public void Compare(Driver driver)
    {
        if (server is null || !GameLibrary.IsMajorScene() || Differences() is [])
            return;
        driver.Pass(PatienceSeconds);
        foreach (var difference in Differences())
            Tell(difference);
    }

    private string[] Differences()
    {
        var (bag, held) = (Player.baginfo, server!.Server.HoldingsOf(Player.selfData.playerId));
        var pairs = new List<(string What, object Game, object Server)>
        {
            ("level", Player.selfData.level, held.Level), ("experience", Player.selfData.exprience, held.Experience), ("energy", bag.strength, held.Energy), ("power", Player.selfData.FightLv, held.Power),
            ("heroes", Player.herodataList.Count, held.Heroes.Count),
        };
        pairs.AddRange(Purse.Select(money => ($"money {money.Thing}", (object)money.Count(bag), (object)held.Things.GetValueOrDefault(money.Thing))));
        pairs.AddRange(held.Things.Keys.Where(static thing => thing / 1_000_000 != Countless).Union(bag.ItemDic.Keys.Select(static thing => (int)thing))
            .Select(thing => ($"thing {thing}", (object)(long)Player.GetItemCountById(thing), (object)held.Things.GetValueOrDefault(thing))));
        pairs.AddRange(Player.herodataList.Select(hero => ($"hero {hero.id}", (object)new HeldHero(hero.lvl, hero.exps, hero.grade, hero.star), (object)held.Heroes.GetValueOrDefault((int)hero.id))));
        return
        [
            .. pairs.Where(static pair => !pair.Game.Equals(pair.Server)).Select(static pair => $"{pair.What}: the game has {pair.Game}, the server {pair.Server}"),
            .. held.Things.Where(static thing => thing.Value < 0).Select(static thing => $"thing {thing.Key}: {thing.Value}"),
        ];
    }

    private static bool IsRight(Label label) => Right.Contains(label.Name) || Right.Contains(label.Text) || Right.Contains(label.Object.Parent?.Name);

    private void Hear(LogLine line)
    {
        if (line.Kind is LogKind.Error or LogKind.Exception or LogKind.Assertion || ServerFault().IsMatch(line.Message))
            heard.Enqueue(line.Message);
    }

    private void Tell(string fault)
    {
        if (told.Add(fault))
            Console.WriteLine($"FAULT {Time.UtcNow:ddd HH:mm} {fault}");
    }

    /// <summary>A number below nothing, a key, or a place that was never filled in.</summary>
    [GeneratedRegex(@"(?<![\w.)\]%:-])-\d|\{\d\}|%[ds]\b|\bnull\b|\bNaN\b|∞|\b0001\b|^[A-Za-z]+(_[A-Za-z0-9]+)+$|\(\)|""""|^\s*[:,]|^\s*\.(?!\.)")]
    private static partial Regex Broken();

    [GeneratedRegex(@"[\u4e00-\u9fff]")]
    private static partial Regex Chinese();

    [GeneratedRegex(@"^(request|time|/).*Exception")]
    private static partial Regex ServerFault();
}
