namespace Harbour.Server;

/// <summary>
/// The Bell Tower: heroes are called with three bells, once or ten times. The third brings tokens of featured heroes.
/// </summary>
internal sealed class BellTower : Feature
{
    private const int Common = 1;
    private const int Rare = 2;
    private const int Tokens = 3;

    private const int OtherTokens = 1;
    private const int OtherHero = 2;
    private const int TokensShown = 3;

    /// <summary>Each bell's draws, and the function that opens it.</summary>
    private static readonly Dictionary<int, (int Once, int Ten, int Function)> Bells = new()
    {
        [Common] = (3, 4, 33), [Rare] = (1, 2, 35), [Tokens] = (13, 14, 31),
    };

    /// <summary>The rare bell costs nothing now.</summary>
    public static bool IsRareFree(Turn turn) => Draws.Free(turn, Bells[Rare].Once) is { Wait: 0, Left: > 0 };

    public override void Answer(Answers on)
    {
        on.Message(Ask.Ring, Ring);
        on.Message(Ask.Bells, static call =>
        {
            var featured = Look(call);
            call.Reply.Add(FreeOnes(call));
            (call.Reply["soul_stone"], call.Reply["hero_card"]) = (featured.Tokens, featured.Hero);
            (call.Reply["sRefreshSoulCardTimes"], call.Reply["ssRefreshSoulCardTimes"]) =
                (featured.OtherTokens, featured.OtherHeroes);
        });
        on.Message(Ask.FeatureOthers, FeatureOthers);
    }

    /// <summary>A bell that may be rung for free.</summary>
    public override void Wait(Turn turn, Body waiting)
    {
        if (!Functions.IsOpen(turn, Bells[Common].Function))
            return;
        var (common, rare) = (Draws.Free(turn, Bells[Common].Once), Draws.Free(turn, Bells[Rare].Once));
        waiting[$"{Badges.BellTower}"] = new Body
        {
            ["gold_val"] = common.Most - common.Left, ["gold_max_val"] = common.Most,
            ["gold_time"] = When(turn, common.Wait),
            ["diamond_time"] = Functions.IsOpen(turn, Bells[Rare].Function) ? When(turn, rare.Wait) : long.MaxValue,
        };
    }

    private void Ring(Call call)
    {
        var (kind, count, isFree) = (call.Asked.Int("arg3"), call.Asked.Int("arg2"), call.Asked.Int("arg1") == 0);
        if (!Bells.TryGetValue(kind, out var bell) || (count != 1 && (count != 10 || isFree)))
            throw new Refusal("wrong_choice");
        if (!Functions.IsOpen(call, bell.Function))
            throw new Refusal("not_open");
        var featured = kind == Tokens ? Known(call) : new Featured();
        var things = Draws.Make(call, count == 1 ? bell.Once : bell.Ten, isFree, [featured.Hero, .. featured.Tokens]);
        call.Of<Deeds>()[Deeds.Calls] += count;
        if (kind == Rare)
            call.Of<Deeds>()[Deeds.RareCalls] += count;
        call.Reply.Add(FreeOnes(call));
        call.Reply["item"] = things.Select(static thing =>
        {
            var told = new Body { ["id"] = thing.Thing, ["at"] = thing.Count };
            if (thing.Instead is var (token, tokens))
                (told["conv_id"], told["conv_at"]) = (token, tokens);
            return told;
        }).ToArray();
    }

    /// <summary>How often was rung for free, and when that goes again.</summary>
    private static Body FreeOnes(Turn turn)
    {
        var (common, rare) = (Draws.Free(turn, Bells[Common].Once), Draws.Free(turn, Bells[Rare].Once));
        return new Body
        {
            ["gd"] = common.Most - common.Left, ["gdt"] = When(turn, common.Wait), ["dd"] = rare.Most - rare.Left,
            ["ddt"] = When(turn, rare.Wait),
        };
    }

    /// <summary>The clocks of game and server may differ a little: what is free now is free at once.</summary>
    private static long When(Turn turn, long wait) => wait == 0 ? 0 : turn.Now + wait;

    /// <summary>Who is featured for the player, for the first time or still.</summary>
    private static Featured Known(Turn turn)
    {
        var featured = turn.Of<Featured>();
        if (featured.Hero == 0)
            Choose(turn, featured, OtherHero);
        if (featured.Tokens.Length == 0)
            Choose(turn, featured, OtherTokens);
        return featured;
    }

    /// <summary>The player looks: each day others are featured. Until then those count that were seen last.</summary>
    private static Featured Look(Turn turn)
    {
        var (featured, today) = (turn.Of<Featured>(), turn.Today);
        if (featured.Day == today)
            return featured;
        (featured.Day, featured.OtherTokens, featured.OtherHeroes) = (today, 0, 0);
        Choose(turn, featured, OtherHero);
        Choose(turn, featured, OtherTokens);
        return featured;
    }

    private static void Choose(Turn turn, Featured featured, int kind)
    {
        var possible = Draws.Featured(turn, Bells[Tokens].Once);
        if (kind == OtherHero)
            featured.Hero = Others(possible[0], [featured.Hero], 1)[0];
        else
            featured.Tokens = Others(possible[1], featured.Tokens, TokensShown);

        int[] Others(int[] all, int[] old, int count)
        {
            var others = all.Except(old).ToArray();
            turn.Server.Chance.Shuffle(others);
            return others[..count];
        }
    }

    private static void FeatureOthers(Call call)
    {
        var (kind, featured) = (call.Asked.Int("refreshType"), Known(call));
        if (kind is not (OtherTokens or OtherHero))
            throw new Refusal("wrong_choice");
        var (used, prices) = (kind == OtherHero ? featured.OtherHeroes : featured.OtherTokens,
            call.Tables.Row<Prices>("buyReset", 1));
        if (used >= Purchases.VipOf<Rank>(call).SoulboxRefresh)
            throw new Refusal("limit_reached");
        call.Ledger.PayAgain(kind == OtherHero ? prices.SsRefresh : prices.SRefresh, used);
        Choose(call, featured, kind);
        call.Reply["refreshType"] = kind;
        if (kind == OtherHero)
            (call.Reply["ssRefreshSoulCardTimes"], call.Reply["hero_card"]) = (++featured.OtherHeroes, featured.Hero);
        else
            (call.Reply["sRefreshSoulCardTimes"], call.Reply["soul_stone"]) = (++featured.OtherTokens, featured.Tokens);
    }

    private sealed record Prices(int[] SRefresh, int[] SsRefresh);

    private sealed record Rank(int SoulboxRefresh);
}

/// <summary>Whom the third bell features for a player: a hero's card, and the tokens of three others.</summary>
internal sealed class Featured : ISaved
{
    public static string Name => "featured";

    public int Hero { get; set; }

    public int[] Tokens { get; set; } = [];

    /// <summary>The day on which they were chosen.</summary>
    public long Day { get; set; }

    /// <summary>How often the player has paid for others since then.</summary>
    public int OtherTokens { get; set; }

    public int OtherHeroes { get; set; }
}
