using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Brings the player back into the game after the connection was lost.</summary>
public sealed partial class ReloadGame : Singleton<ReloadGame>
{
    /// <summary>Logs the player in again at the publisher's.</summary>
    public string user_token = "";

    /// <summary>A request found no connection. False: that is known already, nobody else needs to hear of the request.</summary>
    public bool OnRequestLost(C2SMessageType type)
    {
        NotYet.Built("reconnecting");
        return true;
    }
}
