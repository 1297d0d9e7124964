namespace Harbour.Server;

/// <summary>
/// Ends a request that can't be granted: nothing of it is stored, and the player is told why.
/// </summary>
/// <param name="reason">The "server_name" of a row in the table of notices.</param>
/// <param name="more">Further values for the reply.</param>
internal sealed class Refusal(string reason, Body? more = null) : Exception(reason)
{
    public Body More { get; } = more ?? [];
}
