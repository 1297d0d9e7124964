namespace Harbour.Server;

/// <summary>The letters that wait for a player. Each comes at its occasion, most with something inside.</summary>
internal sealed class Post : Feature
{
    public const int Badge = 250000;

    private const int SecondsPerDay = 24 * 60 * 60;
    private const int DaysKept = 30;

    /// <summary>A letter with something inside isn't thrown away: it always has some days left.</summary>
    private const int DaysLeftAtLeast = 7;
    private const int MostHeld = 100;

    private const int LongAway = 7, ManyDays = 100;
    private const int NeighboursWriteFrom = 11;

    private const int Empty = 1, Delete = 2;

    /// <summary>What the bag has no room for comes in this one.</summary>
    private const string BagFull = "bag_full";

    public override void Answer(Answers on)
    {
        on.Message(Ask.Letters, static call =>
        {
            var (letters, below) = (Sorted(call), call.Asked.Long("arg1"));
            (call.Reply["maxCount"], call.Reply["count"]) = (MostHeld, letters.Held.Count);

            // All of them: the game claims and deletes "all" that it knows.
            call.Reply["mail"] = letters.Held.Where(letter => below == 0 || letter.Id < below)
                .OrderByDescending(static letter => letter.Id)
                .Select(letter => Describe(call, letter)).ToArray();
        });
        on.Message(Ask.ReadLetter, static call =>
        {
            var letter = Find(call, call.Asked.Long("arg1"));
            letter.IsRead = true;
            call.Reply["mail"] = new Body { ["idx"] = letter.Id };
        });
        on.Message(Ask.EmptyLetter, static call =>
        {
            var letter = Find(call, call.Asked.Long("arg1"));
            if (!letter.HoldsThings)
                throw new Refusal("already_taken");
            if (!Take(call, letter))
                throw new Refusal("bag_full_for_mail");
            call.Reply["mail_id"] = letter.Id;
        });
        on.Message(Ask.DeleteLetter, static call =>
        {
            var letter = Find(call, call.Asked.Long("arg1"));
            if (letter.HoldsThings)
                throw new Refusal("mail_holds_things");
            call.Of<Letters>().Held.Remove(letter);
            call.Reply["mail_id"] = letter.Id;
        });
        on.Message(Ask.UnreadLetters,
            static call => call.Reply["count"] = call.Of<Letters>().Held.Count(static letter => !letter.IsRead));
        on.Message(Ask.ChangeLetters, ChangeMany);
    }

    /// <summary>Some letters come with the days.</summary>
    public override void Enter(Turn turn)
    {
        var (letters, today) = (turn.Of<Letters>(), turn.Today);
        if (letters.LastDay >= today)
            return;
        var away = letters.LastDay == 0 ? 0 : today - letters.LastDay;
        (letters.LastDay, letters.Days) = (today, letters.Days + 1);
        if (letters.Days == 1)
            Send(turn, "first_login");
        if (letters.Days == 2)
            Send(turn, "second_day");
        if (away > LongAway)
            Send(turn, "away");
        if (letters.Days == ManyDays)
            Send(turn, "hundred_days");
    }

    public override void After(Call call, int request)
    {
        if (call.Touched<Belongings>() && call.Ledger.Level >= NeighboursWriteFrom
            && call.Of<Letters>() is { HasNeighbours: false } letters)
        {
            letters.HasNeighbours = true;
            if (Person.All(call.Tables).Keys.FirstOrDefault() is not 0 and var who)
                Send(call, "next_door", who);
        }
    }

    public override void Wait(Turn turn, Body waiting) => waiting[$"{Badge}"] = Waiting(turn);

    /// <summary>Sends the letter of an occasion: a row of `server_letters`.</summary>
    /// <param name="from">The neighbour who writes it; 0 where the letter names its writer.</param>
    /// <param name="things">What it brings besides the things that are always inside.</param>
    /// <param name="words">What its text has in place of {0}, {1} ... A number among them must not stand alone: it would become a
    /// place's name.</param>
    public static void Send(Turn turn, string occasion, long from = 0, IEnumerable<long[]>? things = null, params string[] words)
    {
        var letters = Sorted(turn);
        if (letters.Held.Count >= MostHeld && letters.Held.Find(static letter => !letter.HoldsThings) is { } oldest)
            letters.Held.Remove(oldest);
        var letter = new Letter
        {
            Id = ++letters.Last, Occasion = occasion, From = from, Words = words, Sent = turn.Now,
            Things = [.. RowOf(turn.Tables, occasion)?.Item ?? [], .. things ?? []],
        };
        letters.Held.Add(letter);
        Announce(turn, letter);
    }

    /// <summary>
    /// Sends what the player's bag has no room for: each thing by itself, and never more than the bag could hold, so that every
    /// letter can be emptied.
    /// </summary>
    public static void Forward(Turn turn, int thing, long count)
    {
        var most = turn.Ledger.MostOf(thing);
        if (turn.Of<Letters>().Held.FindLast(held => held.Occasion == BagFull && held.HoldsThings
            && held.Things is [[var kind, var inside]] && kind == thing && inside < most) is { } letter)
        {
            var more = Math.Min(count, most - letter.Things[0][1]);
            letter.Things[0][1] += more;
            letter.IsRead = false;
            count -= more;
            Announce(turn, letter);
        }

        for (; count > 0; count -= most)
            Send(turn, BagFull, things: [[thing, Math.Min(count, most)]]);
    }

    private static void ChangeMany(Call call)
    {
        var (letters, what) = (call.Of<Letters>(), call.Asked.Int("type"));
        if (what is not (Empty or Delete))
            throw new Refusal("wrong_choice");
        var wanted = call.Asked.Numbers("arg1").ToHashSet();
        var chosen = letters.Held.Where(letter => wanted.Contains(letter.Id) && letter.HoldsThings == (what == Empty)).ToList();
        if (what == Empty)
        {
            var anything = chosen.Count > 0;
            chosen.RemoveAll(letter => !Take(call, letter));
            if (anything && chosen.Count == 0)
                throw new Refusal("bag_full_for_mail");
        }
        else
        {
            letters.Held.RemoveAll(chosen.Contains);
        }

        (call.Reply["type"], call.Reply["count"]) = (what, letters.Held.Count);
        call.Reply["ids"] = chosen.Select(static letter => $"{letter.Id}").ToArray();
    }

    /// <summary>Gives the player what is inside: everything or, when one thing finds no room, nothing.</summary>
    private static bool Take(Turn turn, Letter letter)
    {
        if (!Fits(turn, letter))
            return false;
        (letter.IsEmptied, letter.IsRead) = (true, true);
        turn.Ledger.Give(letter.Things);
        return true;
    }

    private static bool Fits(Turn turn, Letter letter) =>
        letter.Things.GroupBy(static thing => thing[0])
            .All(same => turn.Ledger.HasRoom((int)same.Key, same.Sum(static thing => thing[1])));

    private static Letter Find(Turn turn, long id) =>
        turn.Of<Letters>().Held.Find(letter => letter.Id == id) ?? throw new Refusal("mail_missing");

    /// <summary>The player's letters without those whose time is over.</summary>
    private static Letters Sorted(Turn turn)
    {
        var letters = turn.Of<Letters>();
        letters.Held.RemoveAll(letter => EndOf(turn, letter) <= turn.Now);
        return letters;
    }

    private static long EndOf(Turn turn, Letter letter)
    {
        var end = letter.Sent + DaysKept * SecondsPerDay;
        return letter.HoldsThings ? Math.Max(end, turn.Now + DaysLeftAtLeast * SecondsPerDay) : end;
    }

    private static void Announce(Turn turn, Letter letter)
    {
        turn.Tell(Say.NewLetter, new Body { ["count"] = 1, ["mailId"] = letter.Id });
        TellWaiting(turn);
    }

    private static void TellWaiting(Turn turn) =>
        turn.Tell(Say.Badges, Badges.Tell(turn, new Body { [$"{Badge}"] = Waiting(turn) }));

    /// <summary>Letters to be read, and read ones with something inside for which there is room.</summary>
    private static Body Waiting(Turn turn)
    {
        var held = turn.Of<Letters>().Held;
        return new Body { ["normal"] = held.Count(static letter => !letter.IsRead),
            ["attach"] = held.Count(letter => letter is { IsRead: true, HoldsThings: true } && Fits(turn, letter)) };
    }

    private static Body Describe(Turn turn, Letter letter)
    {
        var (row, inside) = (RowOf(turn.Tables, letter.Occasion), new Dictionary<long, long>());
        foreach (var thing in letter.Things)
            inside[thing[0]] = inside.GetValueOrDefault(thing[0]) + thing[1];
        var (gold, diamonds) = (inside.GetValueOrDefault(Thing.Gold), inside.GetValueOrDefault(Thing.Diamonds));
        return new Body
        {
            ["idx"] = letter.Id, ["tt"] = WriterOf(turn, letter, row), ["tit"] = row?.Title ?? "", ["c"] = row?.Text ?? "",
            ["param"] = letter.Words,
            ["mt"] = "1", ["st"] = "1", ["dit"] = letter.HoldsThings ? 1 : 0, ["nf"] = letter.IsRead ? 0 : 1,
            ["ct"] = letter.Sent, ["ot"] = EndOf(turn, letter), ["gold"] = gold, ["diamond"] = diamonds,
            ["item"] = inside.Where(static thing => thing.Key is not (Thing.Gold or Thing.Diamonds))
                .Select(static thing => new Body { ["id"] = thing.Key, ["at"] = thing.Value }).ToArray(),
        };
    }

    private static string WriterOf(Turn turn, Letter letter, LetterRow? row) =>
        Person.All(turn.Tables).GetValueOrDefault(letter.From) is { } who
            ? turn.Tables.Text(who.Name, turn.Server.Language)
            : row?.Sender ?? "";

    private static LetterRow? RowOf(Tables tables, string occasion) =>
        tables.Rows<LetterRow>("server_letters").Values.FirstOrDefault(row => row.When == occasion);

    private sealed record LetterRow(string When, string? Sender, string Title, string Text, long[][]? Item);
}

/// <summary>The letters that a player has, the oldest first.</summary>
internal sealed class Letters : ISaved
{
    public static string Name => "letters";

    public List<Letter> Held { get; set; } = [];

    /// <summary>Number of the last one that was sent.</summary>
    public long Last { get; set; }

    /// <summary>On how many days the player has been here, and the last of them.</summary>
    public int Days { get; set; }

    public int LastDay { get; set; }

    /// <summary>The neighbours have written who they are.</summary>
    public bool HasNeighbours { get; set; }
}

/// <summary>A letter.</summary>
internal sealed class Letter
{
    public long Id { get; set; }

    /// <summary>Why it was written; its words are found by that.</summary>
    public string Occasion { get; set; } = "";

    /// <summary>The neighbour who wrote it, or 0.</summary>
    public long From { get; set; }

    public string[] Words { get; set; } = [];

    /// <summary>Things and their counts. They are still known when the letter is emptied.</summary>
    public List<long[]> Things { get; set; } = [];

    public long Sent { get; set; }

    public bool IsRead { get; set; }

    public bool IsEmptied { get; set; }

    internal bool HoldsThings => Things.Count > 0 && !IsEmptied;
}
