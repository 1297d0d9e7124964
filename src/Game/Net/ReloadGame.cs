using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Brings the player back into the game after the connection was lost.</summary>
public sealed partial class ReloadGame : Singleton<ReloadGame>
{
    /// <summary>Logs the player in again at the publisher's.</summary>
    public string user_token = "";

    public const float WalkSeconds = 45;

    /// <summary>A step of the player's found no connection: the countdown to reconnecting runs.</summary>
    public bool isWalkReloadStart;
    public float IsWalkReloadStartTime = WalkSeconds;

    /// <summary>A reconnect is wanted.</summary>
    public bool Reload { get; set; }

    public bool NetWorkIsOK() => true;

    /// <summary>A request found no connection. False: that is known already, nobody else needs to hear of the request.</summary>
    public bool OnRequestLost(C2SMessageType type)
    {
        NotYet.Built("reconnecting");
        return true;
    }
}

/// <summary>What the waiting panel waits for: a reply, or the connection.</summary>
public enum ReloadUse { SendMessage, Reload }

/// <summary>Tells that the connection is lost.</summary>
public sealed partial class ReloadTips : Singleton<ReloadTips>
{
    /// <summary>The open notice.</summary>
    public SceneObject? objPanle;
}
