namespace Harbour.Server;

/// <summary>What a player has heard and said in town.</summary>
internal sealed class Talk : ISaved
{
    public static string Name => "talk";

    /// <summary>
    /// The last rows of `server_chat` that were said to the player, and scenes that were played, below 0; the newest last.
    /// </summary>
    public List<long> Said { get; set; } = [];

    public long LastSpeaker { get; set; }

    /// <summary>What the town's channel shows to whoever comes, and that of the player's guild.</summary>
    public List<Spoken> World { get; set; } = [];

    public List<Spoken> Guild { get; set; } = [];

    /// <summary>The language in which the neighbours spoke.</summary>
    public string Language { get; set; } = "";

    /// <summary>When the player was last in town, in seconds since 1970; 0 for never.</summary>
    public long LastSeen { get; set; }

    /// <summary>
    /// The day on which the player was last bidden welcome. Once a day is enough: the game keeps what the town announces.
    /// </summary>
    public int Welcomed { get; set; }

    /// <summary>What the town knows of the player, by occasion: their level, how many heroes they have ...</summary>
    public Dictionary<string, int> Known { get; set; } = [];

    /// <summary>The level of the story that the player lost last, and how often since it was won.</summary>
    public int LostAt { get; set; }

    public int Lost { get; set; }

    /// <summary>Calls through a horn that are paid and not made yet, by the horn's number.</summary>
    public Dictionary<int, int> Horns { get; set; } = [];

    /// <summary>Something was said: it isn't heard again for long.</summary>
    public void Remember(long line)
    {
        const int remembered = 60;
        Said.Add(line);
        Said.RemoveRange(0, Math.Max(0, Said.Count - remembered));
    }
}

/// <summary>A line in the town's channel.</summary>
/// <param name="IsFight">The text is the number of a fight on the Gladiators' Stage.</param>
internal sealed record Spoken(long Who, string Text, long At, int Horn = 0, bool IsFight = false);

/// <summary>
/// The channels of the chat. The player is the only visitor: everybody else is a neighbour whom <see cref="Voices"/> plays. Who
/// speaks stops the player from writing for ten seconds, so they answer before that time is over, and keep silent for a while
/// after it.
/// </summary>
internal sealed class Chat : Feature
{
    private const int World = 1, Guild = 2, Private = 3, Nearby = 4, InTeam = 5;
    private const int SmallHorn = 1, BigHorn = 2;
    private const int PaysBigHorn = 1;

    /// <summary>A notice that runs over the screen, as somebody's words.</summary>
    private const int RunsBy = 1, Calls = 1;

    private const int ShownLines = 10, LinesAtFirst = 5;
    private const int MostLetters = 120;

    private const double SlowestAnswer = 9, Breath = 2.5;
    private const double ShortestSilence = 120, LongestSilence = 240;
    private const double SilenceAfterPlayer = 30, SceneAfterPlayer = 60;
    private const double GreetingAfter = 8;
    private const int LongAway = 20 * 3600;

    private const int Won = 2, LostOften = 3;

    /// <summary>Morning, noon, evening and night begin at these hours.</summary>
    private static readonly (int Hour, string Occasion)[] Times =
        [(22, "night"), (17, "evening"), (11, "noon"), (5, "morning"), (0, "night")];

    /// <summary>The notice for whoever comes to town, and the one that is told once an hour at most.</summary>
    private const int Welcome = 20021, FirstOnStage = 20007;

    /// <summary>
    /// Somebody has reached a level: that means something to everybody. Of the rest a newcomer knows nothing before this level.
    /// </summary>
    private const int LevelNews = 20019, KnowsTheTown = 16;

    private const double NewsAfter = 900, GreatNewsAfter = 3600;

    /// <summary>
    /// News about a neighbour, by the notice's number: what it says beside their name. Some levels are too low for some.
    /// </summary>
    private static readonly Dictionary<int, Func<Turn, long, int, Body?>> Notices = new()
    {
        [20008] = static (turn, who, _) =>
        Rankings.PlaceOnStage(turn, who) is > 0 and var rank ? new Body { ["rank"] = rank } : null,
        [20009] = static (_, _, level) => level >= 16 ? [] : null,
        [20010] = static (turn, _, level) => level >= 26 ? new Body { ["floor"] = (int)((level - 24) * 1.7) } : null,
        [20011] = static (turn, _, level) => level >= 30 ? new Body { ["waves"] = 3 + turn.Server.Whims.Next(9) } : null,
        [LevelNews] = static (_, _, level) => new Body { ["level"] = level },
    };

    /// <summary>What is going on with those who are in the game. Nothing of it is stored.</summary>
    private readonly Dictionary<long, Room> rooms = [];

    /// <summary>
    /// Something happened that the town may speak about: somebody does, one of three times. Occasions are those of `server_chat`,
    /// from "level" to "founded".
    /// </summary>
    public static void Mention(Turn turn, string occasion, string about)
    {
        if (turn.Server.Whims.Next(3) == 0
            && Voices.Remark(turn, Voices.Awake(turn), occasion, about) is (not 0 and var who, var text))
            turn.Server.Later(turn.Player, Voices.Pause(turn, who), later => SayInTown(later, who, text));
    }

    /// <summary>A neighbour says something on an occasion to the team that they are in with the player.</summary>
    public static void SayInTeam(Turn turn, long who, string occasion) =>
        Utter(turn, InTeam, who, Voices.Say(turn, who, occasion), 0);

    public override void Answer(Answers on)
    {
        on.Message(Ask.ChatLine, Speak);
        on.Message(Ask.RecentLines,
            static call => call.Reply["content"] = call.Of<Talk>().World.Select(line => Describe(call, line))
            .Concat(call.Of<GuildBook>().Mine == 0 ? [] : call.Of<Talk>().Guild.Select(line => Describe(call, line, Guild)))
            .ToArray());
    }

    /// <summary>A newcomer finds that the town has talked before.</summary>
    public override void Begin(Turn turn) => TalkBefore(turn);

    public override void Enter(Turn turn)
    {
        rooms[turn.Player] = new Room(turn.Server, ShortestSilence * turn.Server.Whims.NextDouble());
        var talk = turn.Of<Talk>();
        if (talk.Language.Length == 0)
            talk.Language = turn.Server.Language;
        if (talk.Language == turn.Server.Language)
            return;

        // What the neighbours said in another language is forgotten.
        foreach (var lines in (ReadOnlySpan<List<Spoken>>)[talk.World, talk.Guild])
            lines.RemoveAll(line => line.Who != turn.Player);
        TalkBefore(turn);
    }

    private static void TalkBefore(Turn turn)
    {
        var talk = turn.Of<Talk>();
        talk.Language = turn.Server.Language;
        for (var line = LinesAtFirst; line > 0; line--)
        {
            if (Voices.Somebody(turn, Voices.Awake(turn), "idle") is not (not 0 and var who)
                || Voices.Say(turn, who, "idle") is not { Length: > 0 } text)
                continue;
            talk.World.Add(new Spoken(who, text, turn.Now - 3600 + 240 * (LinesAtFirst - line)));
            talk.LastSpeaker = who;
        }
    }

    public override void After(Call call, int request)
    {
        switch (request)
        {
            case Ask.SceneLoaded when call.Of<Role>().Map == Scenes.City:
                Greet(call);
                if (call.Of<Talk>().Welcomed != call.Today)
                    call.TellAfterwards(Say.News, new Body { ["code"] = Welcome, ["name"] = call.Of<Role>().PlayerName });
                call.Of<Talk>().Welcomed = call.Today;
                break;
            case Ask.UseThing when call.Asked.Int("arg1") is Thing.SmallHorn or Thing.BigHorn:
                Pay(call, call.Asked.Int("arg1") == Thing.BigHorn ? BigHorn : SmallHorn);
                break;
            case Ask.SpendDiamonds:
                Pay(call, call.Asked.Int("arg1") == PaysBigHorn ? BigHorn : SmallHorn);
                break;
        }

        Notice(call, request);

        static void Pay(Call call, int horn) => call.Of<Talk>().Horns[horn] = call.Of<Talk>().Horns.GetValueOrDefault(horn) + 1;
    }

    /// <summary>Every few minutes somebody says what crosses their mind, or two talk with each other.</summary>
    public override void Pass(GameServer server)
    {
        var now = server.Time.GetUtcNow();
        foreach (var (player, room) in rooms)
        {
            if (now >= room.NextNews && server.Playing.ContainsKey(player))
            {
                room.NextNews = now.AddSeconds(NewsAfter);
                server.Do(player, turn => Report(turn, room));
            }

            if (now < room.Next || !server.Playing.ContainsKey(player))
                continue;
            room.Next = now.AddSeconds(ShortestSilence + (LongestSilence - ShortestSilence) * server.Whims.NextDouble());
            if ((now - room.Spoke).TotalSeconds >= SilenceAfterPlayer)
                server.Do(player, turn => Chatter(turn, (now - room.Spoke).TotalSeconds >= SceneAfterPlayer));
        }
    }

    private static void Chatter(Turn turn, bool mayPlay)
    {
        if (turn.Of<Role>().Map != Scenes.City)
            return;
        var kind = turn.Server.Whims.Next(4);
        if (kind == 0 && mayPlay && Play(turn))
            return;
        var hour = turn.Server.Time.GetLocalNow().Hour;
        var occasion = kind == 1 ? Times.First(time => hour >= time.Hour).Occasion : "idle";
        var (who, text) = Voices.Remark(turn, Voices.Awake(turn), occasion);
        if (who == 0)
            (who, text) = Voices.Remark(turn, Voices.Awake(turn), "idle");
        SayInTown(turn, who, text);
    }

    /// <summary>Something has happened to a neighbour.</summary>
    private static void Report(Turn turn, Room room)
    {
        if (Voices.Somebody(turn, Voices.Awake(turn)) is not (not 0 and var who))
            return;
        var (code, about) = (FirstOnStage, (Body?)null);
        var isNew = turn.Ledger.Level < KnowsTheTown;
        if (!isNew && turn.Server.Time.GetUtcNow() >= room.NextGreatNews && Rankings.BestOfStage(turn, 1) is [var first])
        {
            room.NextGreatNews = turn.Server.Time.GetUtcNow().AddSeconds(GreatNewsAfter);
            about = new Body { ["name"] = first["name"] };
        }
        else
        {
            var level = Person.Of(turn.Tables, who).LevelBeside(turn.Ledger.Level);
            code = isNew ? LevelNews : Notices.Keys.ElementAt(turn.Server.Whims.Next(Notices.Count));
            about = Notices[code](turn, who, level);
            if (about != null)
                about["name"] = Voices.Describe(turn, who, "", 0)["pn"];
        }

        if (about == null)
            return;
        about["code"] = code;
        turn.Tell(Say.News, about);
    }

    /// <summary>A little scene between neighbours, if there is one for which all are awake.</summary>
    private static bool Play(Turn turn)
    {
        var (awake, talk, hour) = (Voices.Awake(turn), turn.Of<Talk>(), turn.Server.Time.GetLocalNow().Hour);
        var time = Times.First(time => hour >= time.Hour).Occasion;
        var scenes = turn.Tables.Rows<SceneLine>("server_scenes").Where(static row => row.Value.Guild == 0)
            .GroupBy(static row => row.Value.Scene)
            .Where(scene => !talk.Said.Contains(-scene.Key)
                && scene.All(line =>
                    awake.Contains(line.Value.Who) && (line.Value.When ?? "") is var when && (when.Length == 0 || when == time)))
            .ToArray();
        if (scenes.Length == 0)
            return false;
        var chosen = scenes[turn.Server.Whims.Next(scenes.Length)];
        talk.Remember(-chosen.Key);
        var after = 0.0;
        foreach (var (_, line) in chosen)
        {
            after += line.Wait;
            turn.Server.Later(turn.Player, after, later => SayInTown(later, line.Who, Voices.Fill(later, line.Text)));
        }

        return true;
    }

    /// <summary>A member says something in the guild's channel.</summary>
    public static void SayInGuild(Turn turn, long who, string text) => Utter(turn, Guild, who, text, 0);

    private static void SayInTown(Turn turn, long who, string text) => Utter(turn, World, who, text, 0);

    private static void Utter(Turn turn, int channel, long who, string text, int horn, bool isFight = false)
    {
        if (text.Length == 0)
            return;
        var (talk, line) = (turn.Of<Talk>(), new Spoken(who, text, turn.Now, horn, isFight));
        if (who != turn.Player)
            talk.LastSpeaker = who;
        if (channel == Guild || channel == World && horn != BigHorn)
        {
            var lines = channel == Guild ? talk.Guild : talk.World;
            lines.Add(line);
            lines.RemoveRange(0, Math.Max(0, lines.Count - ShownLines));
        }

        turn.Tell(Say.ChatLine, Describe(turn, line, channel));

        // The big horn is heard outside the chat, too.
        if (horn == BigHorn)
            turn.Tell(Say.TaskNotice, new Body { ["ret"] = 0, ["opt2"] = RunsBy, ["opt3"] = Calls, ["user1"] = text,
                ["user2"] = turn.Of<Role>().PlayerName });
    }

    private static Body Describe(Turn turn, Spoken line, int channel = World)
    {
        var body = Voices.Describe(turn, line.Who, line.Text, line.At);
        (body["tp"], body["hn"], body["sr"]) = (channel, line.Horn, line.IsFight ? 1 : 0);
        return body;
    }

    /// <summary>The player speaks.</summary>
    private void Speak(Call call)
    {
        var (channel, text) = (call.Asked.Int("arg1"), call.Asked.Text("arg2"));
        CheckChannel(call, channel);
        if (string.IsNullOrWhiteSpace(text) || text.Length > MostLetters)
            throw new Refusal("chat_not_allowed");
        var horn = channel == World ? TakeHorn(call, call.Asked.Int("arg9")) : 0;
        if (rooms.TryGetValue(call.Player, out var room))
            room.Spoke = call.Server.Time.GetUtcNow();
        var target = call.Asked.Long("arg3");
        if (channel == Private && !Person.All(call.Tables).ContainsKey(target))
            throw new Refusal("not_found");
        var fight = call.Asked.Int("arg10") == 1 ? Arena.FightOf(call, int.TryParse(text, out var number) ? number : 0) : null;
        Utter(call, channel, call.Player, text, horn, fight != null);
        if (channel == World)
            call.Of<Deeds>()[Deeds.Talks]++;
        if (channel == Guild)
            call.Of<GuildMood>().PlayerSpoke = call.Now;
        AnswerTo(call, channel, target, text, fight == null ? Voices.Hear(call.Tables, text) : fight.IsWon ? "won" : "lost");
    }

    /// <summary>Nobody speaks where nobody hears them.</summary>
    private static void CheckChannel(Call call, int channel)
    {
        if (channel == Guild && call.Of<GuildBook>().Mine == 0)
            throw new Refusal("no_guild");
        if (channel == InTeam && !call.Of<Team>().IsThere)
            throw new Refusal("team_missing");
        if (channel is not (World or Guild or Private or Nearby or InTeam))
            throw new Refusal("chat_not_allowed");
    }

    /// <summary>Uses up a horn. Returns which one, 0 for whoever speaks without.</summary>
    private static int TakeHorn(Call call, int horn)
    {
        if (horn is not (SmallHorn or BigHorn))
            return 0;
        var horns = call.Of<Talk>().Horns;
        if (horns.GetValueOrDefault(horn) == 0)
            throw new Refusal("chat_not_allowed");
        horns[horn]--;
        return horn;
    }

    /// <summary>One neighbour answers: whoever was named, or anybody. Another one may have something to add.</summary>
    private static void AnswerTo(Call call, int channel, long target, string text, string about)
    {
        var awake = channel == Guild ? GuildTalk.Awake(call) : channel == InTeam ? [.. call.Of<Team>().Mates.Keys]
            : Voices.Awake(call);
        var first = channel == Private ? target : Voices.Named(call, text) is not 0 and var named && awake.Contains(named) ? named
            : Somebody(awake);
        if (first == 0)
            return;
        var after = Math.Min(Voices.Pause(call, first), SlowestAnswer - Breath);
        call.Server.Later(call.Player, after, turn => Utter(turn, channel, first, Voices.Answer(turn, first, about), 0));
        var second = channel == Private ? 0 : Somebody(awake.Where(who => who != first));
        if (second == 0 || call.Server.Whims.Next(100) >= Voices.TemperOf(call.Tables, second).Speaks)
            return;
        after = Math.Min(after + Voices.Pause(call, second), SlowestAnswer);
        call.Server.Later(call.Player, after, turn => Utter(turn, channel, second, Voices.Answer(turn, second, about), 0));

        // Whoever has something to say about it speaks up first.
        long Somebody(IEnumerable<long> people) =>
            Voices.Somebody(call, people, about) is not 0 and var expert ? expert : Voices.Somebody(call, people);
    }

    /// <summary>Somebody says hello to a newcomer, and to whoever was away for long.</summary>
    private static void Greet(Call call)
    {
        var talk = call.Of<Talk>();
        var occasion = talk.LastSeen == 0 ? "new" : call.Now - talk.LastSeen > LongAway ? "back" : "";
        talk.LastSeen = call.Now;
        if (occasion.Length > 0 && Voices.Somebody(call, Voices.Awake(call), occasion) is not 0 and var who)
            call.Server.Later(call.Player, GreetingAfter, turn => SayInTown(turn, who, Voices.Say(turn, who, occasion)));
    }

    /// <summary>What the player has just reached is talked about.</summary>
    private static void Notice(Call call, int request)
    {
        var talk = call.Of<Talk>();
        Grown("level", call.Ledger.Level, () => $"{call.Ledger.Level}");
        if (call.Touched<Roster>() && call.Of<Roster>().Heroes is { Count: > 0 } heroes)
            Grown("hero", heroes.Count, () => NameOf("HeroPbData", heroes.GetAt(heroes.Count - 1).Key));
        if (call.Touched<PetYard>() && call.Of<PetYard>().Kept is { Count: > 0 } pets)
            Grown("pet", pets.Count, () => NameOf("pet", pets.Values.Last().Kind));
        if (call.Touched<Stables>() && call.Of<Stables>().Owned is { Count: > 0 } mounts)
            Grown("mount", mounts.Count, () => NameOf("mount", mounts.Last()));
        if (request == Ask.HeroStar)
            Mention(call, "star", NameOf("HeroPbData", call.Asked.Int("arg1")));
        if (request != Ask.EndFight || LevelRow.Of(call.Tables, call.Asked.Int("arg2")) is not { } level)
            return;
        Grown("chapter", call.Of<Deeds>()[Deeds.Chapters], () => NameOf("worldMap", level.BigmapId));
        var (place, isWon) = (call.Asked.Int("arg2"), call.Asked.Int("arg3") == Won);
        (talk.LostAt, talk.Lost) = isWon ? (0, 0) : (place, talk.LostAt == place ? talk.Lost + 1 : 1);
        if (talk.Lost == LostOften)
            Mention(call, "stuck", NameOf("dungeons", place));

        void Grown(string occasion, int now, Func<string> about)
        {
            if (talk.Known.TryGetValue(occasion, out var before) && now > before)
                Mention(call, occasion, about());
            talk.Known[occasion] = now;
        }

        string NameOf(string table, long id) =>
            call.Tables.Text(call.Tables.Rows<Named>(table).GetValueOrDefault(id)?.Name ?? "", call.Server.Language);
    }

    /// <summary>The talk around one player.</summary>
    private sealed class Room(GameServer server, double silence)
    {
        public DateTimeOffset Next { get; set; } = server.Time.GetUtcNow().AddSeconds(silence);

        public DateTimeOffset NextNews { get; set; } = server.Time.GetUtcNow().AddSeconds(NewsAfter / 3);

        public DateTimeOffset NextGreatNews { get; set; } = server.Time.GetUtcNow().AddSeconds(GreatNewsAfter / 2);

        /// <summary>When the player last said something.</summary>
        public DateTimeOffset Spoke { get; set; } = server.Time.GetUtcNow();
    }

    private sealed record Named(string? Name);

    /// <param name="Guild">Whose quarrel it is; 0 for the town's scenes.</param>
    /// <param name="Wait">Seconds after the line before.</param>
    /// <param name="Ending">Of a quarrel: 1 when the player spoke meanwhile, 2 when not, 0 for what is always said.</param>
    internal sealed record SceneLine(int Scene, long Guild, string? When, long Who, double Wait, int Ending, string Text);
}
