namespace Harbour.Server;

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
