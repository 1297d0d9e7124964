namespace Harbour.Game;

/// <summary>
/// Where the game's web services are: logins and server lists (ends with "/"), the store of uploaded records, the log, and
/// the site that players visit.
/// </summary>
public sealed record ServiceHosts(string Api, string Records, string Log, string Site)
{
    /// <summary>Of channels that share the common services. The program sets it when the local server has an address.</summary>
    public static ServiceHosts Common = On("http://127.0.0.1:8460");

    /// <summary>Of test builds.</summary>
    public static ServiceHosts Test =
        On("http://127.0.0.1:1083") with { Records = "http://127.0.0.1:1085", Log = "http://127.0.0.1:1084" };

    /// <summary>Of channels with services of their own.</summary>
    public static Dictionary<PLATFOEMTYPE, ServiceHosts> OfChannel = [];

    /// <summary>The services that this build uses.</summary>
    public static ServiceHosts Current => DataDefine.isOutLine ? Of(DataDefine.platformType) : Test;

    /// <summary>The services a channel's players use, whether this is a test build or not.</summary>
    public static ServiceHosts Of(PLATFOEMTYPE channel) => OfChannel.GetValueOrDefault(channel, Common);

    /// <summary>All services of one server, given without "/" at the end.</summary>
    public static ServiceHosts On(string server) => new(server + "/", server, server, server + "/");
}
