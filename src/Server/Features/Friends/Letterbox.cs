namespace Harbour.Server;

/// <summary>What the player and single neighbours write to each other.</summary>
internal sealed class Letterbox : Feature
{
    private const int Private = 3;
    private const int MostLetters = 120, MostUnread = 100, MostStrangers = 50;

    public override void Answer(Answers on)
    {
        on.Message(Ask.FriendLine, Speak);
        on.Message(Ask.ReadLines, static call =>
        {
            var who = call.Asked.Long("destId");
            call.Of<Bonds>().Unread.RemoveAll(line => line.Who == who);
            call.Reply["destId"] = who;
        });
        on.Message(Ask.TalkToStranger, static call =>
        {
            var who = call.Asked.Long("destId");
            (call.Reply["destId"], call.Reply["info"]) = (who, Friends.Describe(call, who));
            Meet(call, who);
        });
    }

    /// <summary>Lines may wait from when their writers weren't listed anywhere.</summary>
    public override void Enter(Turn turn)
    {
        foreach (var who in turn.Of<Bonds>().Unread.Select(static line => line.Who).Distinct().ToArray())
            Meet(turn, who);
    }

    /// <summary>What waits to be read, by who wrote it.</summary>
    public static Body[] Unread(Turn turn) =>
    [
        .. turn.Of<Bonds>().Unread.GroupBy(static line => line.Who)
            .Select(lines =>
                new Body { ["chatlist"] = lines.Select(line => Describe(turn, line.Who, turn.Player, line.Text, line.At))
                    .ToArray() }),
    ];

    /// <summary>What somebody wrote can't be read once they are neither a friend nor an acquaintance.</summary>
    public static void Drop(Turn turn, long who)
    {
        var bonds = turn.Of<Bonds>();
        if (!bonds.Friends.ContainsKey(who) && !bonds.Strangers.Contains(who))
            bonds.Unread.RemoveAll(line => line.Who == who);
    }

    /// <summary>Somebody writes to the player on an occasion: a `when` of `server_chat`.</summary>
    /// <param name="about">What it is about: a name, a number.</param>
    public static void Write(Turn turn, long who, string occasion, string about = "")
    {
        var (bonds, text) = (turn.Of<Bonds>(), Voices.Say(turn, who, occasion, about));
        if (text.Length == 0 || bonds.Blocked.Contains(who))
            return;
        Meet(turn, who);
        bonds.Unread.Add(new Spoken(who, text, turn.Now));
        if (bonds.Unread.Count > MostUnread)
            bonds.Unread.RemoveAt(0);
        turn.Tell(Say.FriendLine, Describe(turn, who, turn.Player, text, turn.Now));
    }

    /// <summary>The same, after the time that they need to find the words.</summary>
    public static void Answer(Turn turn, long who, string occasion, string about = "") =>
        turn.Server.Later(turn.Player, Voices.Pause(turn, who), later => Write(later, who, occasion, about));

    private static void Speak(Call call)
    {
        var (bonds, who, text) = (call.Of<Bonds>(), call.Asked.Long("arg3"), call.Asked.Text("arg2").Trim());
        if (!Person.All(call.Tables).ContainsKey(who))
            throw new Refusal("player_missing");
        if (bonds.Blocked.Contains(who))
            throw new Refusal("blocked");
        if (text.Length is 0 or > MostLetters || call.Asked.Int("arg1") != Private)
            throw new Refusal("chat_not_allowed");
        if (bonds.Friends.GetValueOrDefault(who) is not { } friend)
            Meet(call, who);
        else if (friend.TalkDay != call.Today)
        {
            friend.TalkDay = call.Today;
            Friends.BringCloser(call, who, friend, 1);
        }

        call.Reply["tid"] = who;
        call.Tell(Say.FriendLine, Describe(call, call.Player, who, text, call.Now));
        Answer(call, who, Voices.Hear(call.Tables, text));
    }

    /// <summary>Whoever talked with the player and is no friend stays in a list of their own.</summary>
    private static void Meet(Turn turn, long who)
    {
        var bonds = turn.Of<Bonds>();
        if (bonds.Strangers.Contains(who) || bonds.Friends.ContainsKey(who) || bonds.Blocked.Contains(who))
            return;
        bonds.Strangers.Add(who);
        if (bonds.Strangers.Count > MostStrangers)
            Friends.Forget(turn, bonds.Strangers[0], (bonds.Strangers, Friends.Stranger));
        Friends.TellNew(turn, Friends.Stranger, who);
    }

    private static Body Describe(Turn turn, long from, long to, string text, long at)
    {
        var body = Voices.Describe(turn, from, text, at);
        (body["tid"], body["tp"]) = (to, Private);
        return body;
    }
}
