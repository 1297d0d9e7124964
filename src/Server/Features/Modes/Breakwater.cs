namespace Harbour.Server;

/// <summary>How a player stands on the breakwater: today's run, and the best of all.</summary>
internal sealed class Watch : ISaved
{
    public static string Name => "breakwater";

    /// <summary>The most waves that were ever held.</summary>
    public int Best { get; set; }

    /// <summary>How long the best run took, how long the present one has, and since when it goes on.</summary>
    public long BestSeconds { get; set; }

    public long Seconds { get; set; }

    public long Since { get; set; }

    /// <summary>Waves whose present of the first time was taken.</summary>
    public HashSet<int> Presents { get; set; } = [];

    /// <summary>The day of the run, and whether it is over.</summary>
    public int Day { get; set; }

    public bool IsOver { get; set; }

    /// <summary>Waves that are behind the player in this run, and how many of the last of them are still to be paid.</summary>
    public int Held { get; set; }

    public int Unpaid { get; set; }

    /// <summary>Counts the times that the player has set off; 0 waves may follow.</summary>
    public int Number { get; set; }

    /// <summary>Who stands there, by their place. Empty until the player first sets off.</summary>
    public Dictionary<int, int> Team { get; set; } = [];

    /// <summary>What health they have left; who isn't here has all.</summary>
    public Dictionary<int, int> Health { get; set; } = [];

    /// <summary>What this run has brought.</summary>
    public OrderedDictionary<int, long> Brought { get; set; } = [];
}

/// <summary>
/// The Endless Breakwater: a hundred waves, one run a day, from a few below the player's best. Each wave is paid at once, so that
/// who stops or is cut off keeps it all, and goes on behind the last wave that was held.
/// </summary>
internal sealed class Breakwater : Feature
{
    public const int Function = 47;
    private const int Places = 6;
    private const int Won = 1;

    /// <summary>
    /// A run begins so many waves below the best. Those before are no danger any more, and are paid with the first fight.
    /// </summary>
    private const int RunUp = 10;

    /// <summary>Who holds so many waves has won something that day.</summary>
    private const int Victory = 5;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Breakwater, static call =>
        {
            var watch = Today(call);
            (call.Reply["bft"], call.Reply["lmx"], call.Reply["bat"]) = (watch.Held, watch.Best, watch.IsOver ? 0 : 1);
            (call.Reply["rwl"], call.Reply["hero"]) = (watch.Presents.ToArray(), Describe(call, watch));
        });
        on.Message(Ask.ManBreakwater, SetOff);
        on.Message(Ask.WaveComes, static call =>
        {
            if (call.Of<Watch>() is { IsOver: true } or { Team.Count: 0 })
                throw new Refusal("too_late");
            call.Of<Watch>().Since = call.Now;
        });
        on.Message(Ask.EndWave, End);
        on.Message(Ask.TakeWavePresent, static call =>
        {
            var (watch, wave) = (call.Of<Watch>(), call.Asked.Int("arg1"));
            if (call.Tables.Rows<WaveRow>("endlessTrials").GetValueOrDefault(wave)?.FirstReward is not { Length: > 0 } present)
                throw new Refusal("not_found");
            if (wave > watch.Best)
                throw new Refusal("not_finished");
            if (!watch.Presents.Add(wave))
                throw new Refusal("already_taken");
            call.Ledger.Give(present);
            (call.Reply["layer"], call.Reply["item"]) =
                (wave, present.Select(static thing => new Body { ["id"] = thing[0], ["at"] = thing[1] }).ToArray());
        });
    }

    /// <summary>A wave that was held for the first time has left something.</summary>
    public static bool HasPresent(Turn turn) => Functions.IsOpen(turn, Function) && turn.Of<Watch>() is { Best: > 0 } watch
        && turn.Tables.Rows<WaveRow>("endlessTrials")
            .Any(wave => wave.Key <= watch.Best && wave.Value.FirstReward is { Length: > 0 }
                && !watch.Presents.Contains((int)wave.Key));

    /// <summary>The run of today. Yesterday's is over, wherever it stood.</summary>
    private static Watch Today(Turn turn)
    {
        if (!Functions.IsOpen(turn, Function))
            throw new Refusal("not_open");
        var watch = turn.Of<Watch>();
        if (watch.Day == turn.Today)
            return watch;
        (watch.Day, watch.IsOver, watch.Seconds) = (turn.Today, false, 0);
        watch.Held = watch.Unpaid = Math.Max(0, watch.Best - RunUp);
        (watch.Team, watch.Health, watch.Brought) = ([], [], []);
        return watch;
    }

    public static (int Left, int Most) LeftToday(Turn turn) => (Today(turn) switch
    {
        { IsOver: true } => 0,
        var watch when !HasWave(turn, watch.Held + 1) => 0,
        { Team.Count: > 0 } => Supplies.UnderWay,
        _ => 1,
    }, 1);

    private static bool HasWave(Turn turn, int wave) => turn.Tables.Rows<WaveRow>("endlessTrials").ContainsKey(wave);

    private static void SetOff(Call call)
    {
        var watch = Today(call);
        if (watch.IsOver)
            throw new Refusal("no_tries_left");
        if (call.Asked.Int("arg1") != watch.Held + 1 || !HasWave(call, watch.Held + 1))
            throw new Refusal("locked");
        if (watch.Team.Count == 0)
        {
            var team = call.Asked.Pairs("arg2").Where(static place => place is { Key: >= 1 and <= Places, Value: not 0 })
                .ToDictionary(static place => (int)place.Key, static place => (int)place.Value);
            if (team.Count == 0)
                throw new Refusal("line_up_empty");
            if (team.Values.Distinct().Count() != team.Count || !team.Values.All(call.Of<Roster>().Heroes.ContainsKey))
                throw new Refusal("line_up_wrong");
            watch.Team = team;
        }

        watch.Number++;
        Belief.Begin(call, "wave", watch.Team.Values);
        watch.Since = call.Now;
        call.Reply["mh"] = Describe(call, watch);
    }

    /// <summary>
    /// A wave is held, or the run is over. Who was quick comes to the next wave sooner, but no further than their best.
    /// </summary>
    private static void End(Call call)
    {
        var (watch, wave, isHeld) = (call.Of<Watch>(), call.Asked.Int("arg1"), call.Asked.Int("arg2") == Won);
        call.Once($"breakwater {watch.Number} {wave} {isHeld}", () =>
        {
            if (watch.IsOver || watch.Team.Count == 0)
                throw new Refusal("too_late");
            if (!isHeld)
            {
                watch.IsOver = true;
                Pay(call, watch, watch.Held);
                call.Reply["item"] = Spoils.Describe(watch.Brought);
                return;
            }

            if (wave <= watch.Held || wave > Math.Max(watch.Held + 1, watch.Best)
                || !call.Tables.Rows<WaveRow>("endlessTrials").ContainsKey(wave))
                throw new Refusal("wrong_choice");
            Belief.CheckVictory(call, "wave");
            Belief.Begin(call, "wave", watch.Team.Values); // the next wave comes at once
            var things = Pay(call, watch, wave);
            (watch.Held, watch.Seconds, watch.Since) = (wave, watch.Seconds + call.Now - watch.Since, call.Now);
            if (wave > watch.Best)
                (watch.Best, watch.BestSeconds) = (wave, watch.Seconds);
            if (wave >= Victory)
                FirstVictory.Count(call, Mode.Breakwater);
            KeepHealth(call, watch);
            call.Reply["item"] = Spoils.Describe(things);
        });
    }

    /// <summary>Pays for all waves up to that one which haven't been paid in this run.</summary>
    private static OrderedDictionary<int, long> Pay(Call call, Watch watch, int last)
    {
        var (things, more, rows) = (new OrderedDictionary<int, long>(), Purchases.VipOf<Rank>(call).Proving,
            call.Tables.Rows<WaveRow>("endlessTrials"));
        for (var wave = watch.Held - watch.Unpaid + 1; wave <= last; wave++)
        {
            call.Of<Deeds>()[Deeds.Waves]++;
            foreach (var thing in rows[wave].Reward ?? [])
                things[(int)thing[0]] = things.GetValueOrDefault((int)thing[0]) + (long)Math.Round(thing[1] * (1 + more));
        }

        watch.Unpaid = 0;
        call.Ledger.Give(things.Select(static thing => new[] { thing.Key, thing.Value }));
        foreach (var (thing, count) in things)
            watch.Brought[thing] = watch.Brought.GetValueOrDefault(thing) + count;
        return things;
    }

    /// <summary>Who has fallen gets up again as they were before the wave.</summary>
    private static void KeepHealth(Call call, Watch watch)
    {
        var told = call.Asked.Part("arg3");
        foreach (var (place, hero) in watch.Team.Where(one => call.Of<Roster>().Heroes.ContainsKey(one.Value)))
        {
            if (told.Part($"{place}").Int("chp") is > 0 and var left)
                watch.Health[place] = Math.Min(left, (int)HeroStrength.Of(call, hero).Attributes[0]);
        }
    }

    private static Body Describe(Turn turn, Watch watch)
    {
        var team = new Body();
        foreach (var (place, id) in watch.Team.Where(one => turn.Of<Roster>().Heroes.ContainsKey(one.Value)))
        {
            var hero = Heroes.Describe(turn, id);
            hero["chp"] = watch.Health.GetValueOrDefault(place);
            team[$"{place}"] = hero;
        }

        return team;
    }

    /// <param name="Proving">The part that comes on top.</param>
    private sealed record Rank(double Proving);

    private sealed record WaveRow(long[][]? Reward, long[][]? FirstReward);
}
