using System.Net;
using System.Net.NetworkInformation;

namespace Harbour.Engine;

/// <summary>What the machine knows about its own network.</summary>
public static class Network
{
    /// <summary>There is a way to that address. To this machine itself there always is one.</summary>
    public static bool HasWayTo(string address) =>
        address == "localhost" || (IPAddress.TryParse(address, out var ip) && IPAddress.IsLoopback(ip))
        || NetworkInterface.GetIsNetworkAvailable();
}
