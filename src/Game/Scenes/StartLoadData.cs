using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Brings each scene to life once it has loaded.</summary>
public sealed partial class StartLoadData : Component
{
    private static StartLoadData? instance;

    public static StartLoadData? GetInstance() => instance.Alive();

    /// <summary>Asks for the list of servers.</summary>
    public void ServerList() => NotYet.Built("StartLoadData.ServerList");

    protected override void OnCreated() => instance = this;
}
