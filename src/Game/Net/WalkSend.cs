using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tells the server that the game is still there, and where the player is on the shared maps.</summary>
public sealed partial class WalkSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>The game tells every ten seconds that it is there.</summary>
    public bool ping;

    public void Ping()
    {
        PingUtil.OnSent();
        var now = (long)Math.Round((Time.UtcNow - DateTime.UnixEpoch).TotalMilliseconds);
        Send(MessageID.player_ping_req, C2SMessageType.Ping,
            new JsonMap { ["key"] = playerData.GetInstance().selfData.keyId, ["ch"] = (uint)(now >> 32), ["cl"] = (uint)now });
    }

    /// <summary>These messages are many and carry nothing but their own values.</summary>
    private void Send(uint id, C2SMessageType kind, JsonMap values)
    {
        var message = new JsonMap { ["msgid"] = id };
        foreach (var (name, value) in values)
            message.Add(name, value);
        PacketDictAndSend(id, message, kind);
    }
}

public sealed partial class ClientSendDataMgr
{
    public WalkSend GetWalkSend() => Of<WalkSend>();
}
