namespace Harbour.Server;

/// <summary>The titles that a player has earned, and the one that they wear.</summary>
internal sealed class Honours : ISaved
{
    public static string Name => "titles";

    public HashSet<int> Earned { get; set; } = [];

    /// <summary>0 for none.</summary>
    public int Worn { get; set; }
}

/// <summary>Titles for what a player has done. Once earned they are kept; the one that is worn makes all heroes a little stronger.</summary>
internal sealed class Titles : Feature
{
    private const int PutOn = 1;
    private const int TakeOff = 2;

    /// <summary>The high half of an end that never comes.</summary>
    private const int ForGood = -1;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Titles, static call => call.Reply.Add(Describe(call)));
        on.Message(Ask.WearTitle, static call =>
        {
            var (title, what, honours) = (call.Asked.Int("titleId"), call.Asked.Int("oprType"), call.Of<Honours>());
            if (what is not (PutOn or TakeOff))
                throw new Refusal("wrong_choice");
            if (!honours.Earned.Contains(title))
                throw new Refusal("not_yours");
            if (what == PutOn)
                honours.Worn = title;
            else if (honours.Worn == title)
                honours.Worn = 0;
            (call.Reply["titleId"], call.Reply["oprType"]) = (title, what);
            Runes.TellStrength(call, call.Of<Roster>().Heroes.Keys);
        });
    }

    public override void Enter(Turn turn)
    {
        Earn(turn);
        turn.Tell(Say.Titles, Describe(turn));
    }

    public override void After(Call call, int request)
    {
        if ((call.Touched<Deeds>() || call.Touched<Belongings>()) && Earn(call))
            call.TellAfterwards(Say.Titles, Describe(call));
    }

    public override void Strengthen(Turn turn, int hero, double[] attributes)
    {
        if (turn.Tables.Numbers("title", HeroStrength.Names).GetValueOrDefault(turn.Of<Honours>().Worn) is not { } given)
            return;
        for (var i = 0; i < given.Length; i++)
            attributes[i] += given[i];
    }

    /// <summary>Notes titles for which enough is done. Returns whether there are new ones.</summary>
    private static bool Earn(Turn turn)
    {
        var isNew = false;
        foreach (var (id, row) in turn.Tables.Rows<Row>("title"))
        {
            if (row.ServerCount is [var deed, .. var wanted] && Feats.IsReached(turn, deed, wanted))
                isNew |= turn.Of<Honours>().Earned.Add((int)id);
        }

        return isNew;
    }

    private static Body Describe(Turn turn)
    {
        var honours = turn.Of<Honours>();
        return new Body
        {
            ["ret"] = 0,
            ["titleInfo"] = honours.Earned.Where(id => turn.Tables.Rows<Row>("title").ContainsKey(id))
                .Select(id => new[] { id, ForGood, 0, id == honours.Worn ? 1 : 0 }).ToArray(),
        };
    }

    /// <param name="ServerCount">What has to be done, and how often.</param>
    private sealed record Row(int[]? ServerCount);
}
