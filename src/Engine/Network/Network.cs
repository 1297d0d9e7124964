using System.Net;
using System.Net.NetworkInformation;

namespace Harbour.Engine;

/// <summary>What the machine knows about its own network.</summary>
public static class Network
{
    /// <summary>There is a way to that address. To this machine itself there always is one.</summary>
    public static bool HasWayTo(string address) =>
        address is "localhost" or "127.0.0.1" || (IPAddress.TryParse(address, out var ip) && IPAddress.IsLoopback(ip))
        || NetworkInterface.GetIsNetworkAvailable();

    /// <summary>All ways out lead through a mobile network, where downloads may cost the player money.</summary>
    public static bool IsMobile
    {
        get
        {
            var ways = NetworkInterface.GetAllNetworkInterfaces()
                .Where(static n => n.OperationalStatus == OperationalStatus.Up
                    && n.NetworkInterfaceType != NetworkInterfaceType.Loopback).ToArray();
            return ways.Length > 0 && Array.TrueForAll(ways,
                static n => n.NetworkInterfaceType is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2);
        }
    }
}
