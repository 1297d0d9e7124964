using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Brings each scene to life once it has loaded.</summary>
public sealed partial class StartLoadData : Component
{
    private static StartLoadData? instance;

    public static StartLoadData? GetInstance() => instance.Alive();

    protected override void OnCreated() => instance = this;
}
