using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Drives the escorted cart along its way.</summary>
public sealed partial class BullockCarts : Component
{
    /// <summary>The cart may drive.</summary>
    public bool isMove { get; set; }

    /// <summary>The point that it drives to; none after the last.</summary>
    public SceneObject? autoPoint { get; private set; }
}
