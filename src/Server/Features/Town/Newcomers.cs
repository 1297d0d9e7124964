namespace Harbour.Server;

/// <summary>Marks no button: nothing new waits behind any.</summary>
internal sealed class RedFlags : Feature
{
    public override void Answer(Answers on) => on.Message(Ask.RedFlags, static _ => { });
}
