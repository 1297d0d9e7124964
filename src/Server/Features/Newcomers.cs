namespace Harbour.Server;

/// <summary>Tells every player that it knows nobody.</summary>
internal sealed class Friends : Feature
{
    public override void Answer(Answers on)
    {
        on.Message(Ask.Friends, call =>
        {
            foreach (var list in new[] { "friend", "inviter", "black", "stranger", "invitee" })
                call.Reply[list] = Array.Empty<Body>();
            call.Reply["fightmax"] = call.Reply["bqt"] = call.Reply["bat"] = 0;
        });
        on.Message(Ask.Followed, call => call.Reply["list"] = Array.Empty<Body>());
    }
}

/// <summary>Tells every player that it is in no guild.</summary>
internal sealed class Guilds : Feature
{
    public override void Login(Turn turn, Body record)
    {
        record["unionId"] = record["unionPosition"] = 0;
        record["unionName"] = "";
    }
}

/// <summary>Marks no button: nothing new waits behind any.</summary>
internal sealed class RedFlags : Feature
{
    public override void Answer(Answers on) => on.Message(Ask.RedFlags, static _ => { });
}
