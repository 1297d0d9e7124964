using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Calls what other parts of the game want called in time.</summary>
public static partial class Tick
{
    /// <summary>Has an operation called once a frame.</summary>
    public static void AddUpdate(Action action) => NotYet.Built("Tick.AddUpdate");

    /// <summary>Called by the scene flow once a frame.</summary>
    public static void Update() => NotYet.Built("Tick.Update");
}
