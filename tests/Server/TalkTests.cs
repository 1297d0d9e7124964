/*
 * Lets neighbours from a small set of tables talk with one player and checks who answers, when and
 * with which words. Say sends a line and returns what is heard with the reply; Pass moves the
 * clock second by second and gathers what comes later. Both read peer.Heard through Lines, and
 * Pass leaves the news in heardNews until its next call. The expected answers rest on the rows in
 * Neighbours, so a change there can change several tests.
 */
using System.Text.Json.Nodes;

namespace Harbour.Server.Tests;

/// <summary>Neighbours who talk: they answer in time, to the point, and don't repeat themselves.</summary>
public sealed class TalkTests : IDisposable
{
    /// <summary>
    /// Line and News are messages that arrive, Speak and Recent are requests.
    /// </summary>
    private const int Line = 1393, News = 1397, Speak = 9584, Recent = 37503;
    private const int World = 1, Guild = 2, Private = 3;

    /// <summary>
    /// The rows are chosen so that answers can be foretold. Ilse's hours keep her out of the talk
    /// at noon, and a warm voice has exactly two lines for hello. A who of 0 leaves a line to
    /// everybody, an empty voice to every voice. The 80 lines numbered 11 to 90 are the stock from
    /// which two hours of chatter can draw without repeating.
    /// </summary>
    private const string Neighbours = """
        INSERT INTO serverCode VALUES (201, 'chat_not_allowed'), (202, 'no_guild');
        CREATE TABLE server_people (id INTEGER PRIMARY KEY, name TEXT, voice TEXT, ahead INTEGER, hero INTEGER, hours TEXT);
        INSERT INTO server_people VALUES (901, 'oona', 'warm', 4, 201001000, '[0, 24]'), (902, 'bertil', 'grumpy', 1, 201001000, '[0, 24]'),
            (903, 'ilse', 'warm', 1, 201001000, '[2, 3]');
        INSERT INTO texts VALUES ('oona', 'Oona', '欧娜'), ('bertil', 'Bertil', '贝'), ('ilse', 'Ilse', '伊'), ('a', 'Hello, {0}.', ''), ('b', 'Soup?', ''),
            ('c', 'Hm.', ''), ('d', 'One roll left.', ''), ('e', 'Porridge.', ''), ('f', 'Good day.', '');
        CREATE TABLE server_voices (id INTEGER PRIMARY KEY, voice TEXT, wait REAL, speaks INTEGER);
        INSERT INTO server_voices VALUES (1, 'warm', 8, 100), (2, 'grumpy', 8, 100);
        CREATE TABLE server_chat (id INTEGER PRIMARY KEY, who INTEGER, "when" TEXT, voice TEXT, text TEXT);
        INSERT INTO server_chat VALUES (1, 0, 'hello', 'warm', 'a'), (2, 0, 'hello', 'warm', 'f'), (3, 0, 'food', '', 'b'), (4, 0, 'other', '', 'c'),
            (5, 901, 'idle', 'warm', 'd'), (6, 902, 'idle', 'grumpy', 'e'),
            (7, 0, 'morning', '', 'f'), (8, 0, 'noon', '', 'f'), (9, 0, 'evening', '', 'f'), (10, 0, 'night', '', 'f');
        WITH RECURSIVE number(n) AS (SELECT 11 UNION ALL SELECT n + 1 FROM number WHERE n < 90) INSERT INTO server_chat SELECT n, 0, 'idle', '', 'line ' || n FROM number;
        WITH RECURSIVE number(n) AS (SELECT 11 UNION ALL SELECT n + 1 FROM number WHERE n < 90) INSERT INTO texts SELECT 'line ' || n, 'Line ' || n, '' FROM number;
        CREATE TABLE server_hears (id INTEGER PRIMARY KEY, "when" TEXT, heard TEXT);
        INSERT INTO server_hears VALUES (1, 'hello', '[" hello "]'), (2, 'food', '[" soup"]');
        """;

    private readonly Town town = new(more: Neighbours);
    private readonly List<string> heardNews = [];
    private readonly Peer peer;

    public TalkTests() => peer = town.Enter("Rowan");

    public void Dispose() => town.Dispose();

    /// <summary>
    /// Both answers have to come within nine seconds, and then it stays quiet for 25 more. Who is
    /// first is left open, so the answers are sorted for the comparison, but the history has to
    /// keep the order in which they were heard. After Kill the same lines must be found in the
    /// store.
    /// </summary>
    [Fact]
    public void The_town_hears_the_player_and_answers_before_they_may_speak_again()
    {
        Assert.Equal(["Rowan: Any soup left?"], Say(World, "Any soup left?"));
        var answers = Pass(9);
        Assert.Equal(["Bertil: Soup?", "Oona: Soup?"], answers.Order());
        Assert.Empty(Pass(25));
        var recent = peer.Ask(Recent)["content"]!.AsArray().Select(Read).ToArray();
        Assert.Equal(["Rowan: Any soup left?", .. answers], recent[^3..]);
        town.Kill();
        Assert.Equal(recent, town.Stored<Talk>(100001).World.Select(line => $"{(line.Who == 901 ? "Oona" : line.Who == 902 ? "Bertil" : "Rowan")}: {line.Text}"));
    }

    /// <summary>
    /// Oona has two lines for hello and may begin with either, so the pair is compared in order of
    /// the alphabet. Saying one of them twice would fail. Case and punctuation don't keep a
    /// greeting from being recognised, and {0} becomes the player's name.
    /// </summary>
    [Fact]
    public void Who_is_named_answers_and_says_something_else_the_next_time()
    {
        Say(World, "HELLO, Oona!");
        var first = Pass(9)[0];
        Say(World, "Oona? Hello!");
        var second = Pass(9).First(static line => line.StartsWith("Oona", StringComparison.Ordinal));
        Assert.Equal(["Oona: Good day.", "Oona: Hello, Rowan."], new[] { first, second }.Order());
    }

    /// <summary>
    /// Psst matches nothing that the neighbours listen for, so Bertil takes the line for other. The
    /// words reach him through arg3 and stay out of the recent lines.
    /// </summary>
    [Fact]
    public void Private_words_are_answered_by_whom_they_were_for_and_nobody_else_hears_them()
    {
        Assert.Equal(["Rowan: Psst"], Say(Private, "Psst", 902));
        Assert.Equal(["Bertil: Hm."], Pass(9));
        Assert.DoesNotContain(peer.Ask(Recent)["content"]!.AsArray().Select(Read), static line => line.Contains("Psst", StringComparison.Ordinal));
    }

    /// <summary>
    /// Refused are an empty line, a horn the player doesn't have, a guild without membership, a
    /// private line to nobody and a channel of 0. The codes 201 and 202 come from the rows in
    /// Neighbours.
    /// </summary>
    [Theory]
    [InlineData(World, " ", 0, 201)]
    [InlineData(World, "No horn in the bag", 2, 201)]
    [InlineData(Guild, "Is this a guild?", 0, 202)]
    [InlineData(Private, "Nobody", 0, 16)]
    [InlineData(0, "News!", 0, 201)]
    public void Nobody_hears_what_may_not_be_said(int channel, string text, int horn, int code)
    {
        Assert.Equal(code, (int)peer.Ask(Speak, new JsonObject { ["arg1"] = channel, ["arg2"] = text, ["arg9"] = horn }.ToJsonString())["ret"]!);
        Assert.DoesNotContain(peer.Heard, static message => message.Id == Line);
    }

    [Fact]
    public void Somebody_says_something_new_every_few_minutes()
    {
        var (said, news) = (new List<string>(), new List<string>());
        for (var minute = 0; minute < 120; minute++)
        {
            // Cuts off the speaker, so that the same words from two neighbours count as a
            // repetition: in "Oona: Soup?" the colon is at 4, and the text begins at 6.
            said.AddRange(Pass(60).Select(static line => line[(line.IndexOf(':') + 2)..]));
            news.AddRange(heardNews);
        }

        // Thirty to sixty lines in 120 minutes are one every two to four minutes.
        Assert.InRange(said.Count, 30, 60);
        Assert.Distinct(said);
        Assert.InRange(news.Count, 4, 9);
        Assert.Contains("20019 Oona", news);
        Assert.DoesNotContain(town.Log, static line => line.StartsWith("time", StringComparison.Ordinal));
    }

    private static string Read(JsonNode? line) => $"{line!["pn"]}: {line["c"]}";

    private string[] Say(int channel, string text, long to = 0)
    {
        Assert.Equal(0, (int)peer.Ask(Speak, new JsonObject { ["arg1"] = channel, ["arg2"] = text, ["arg3"] = to }.ToJsonString())["ret"]!);
        return Lines();
    }

    /// <summary>
    /// Goes in steps of one second, because Listen replaces what the peer heard before; each step
    /// is gathered before the next.
    /// </summary>
    private string[] Pass(int seconds)
    {
        var heard = new List<string>();
        heardNews.Clear();
        for (; seconds > 0; seconds--)
        {
            town.Clock.Now += TimeSpan.FromSeconds(1);
            town.Server.Pass();
            peer.Listen();
            heard.AddRange(Lines());
            heardNews.AddRange(peer.Heard.Where(static message => message.Id == News).Select(static message => $"{message.Body["code"]} {message.Body["name"]}"));
        }

        return [.. heard];
    }

    /// <summary>
    /// Has to be called before the next Ask or Listen, which would replace Heard.
    /// </summary>
    private string[] Lines() => [.. peer.Heard.Where(static message => message.Id == Line).Select(static message => Read(message.Body))];
}
