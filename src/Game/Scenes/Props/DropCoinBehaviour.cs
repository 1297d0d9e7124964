using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Spills coins out of a unit.</summary>
public sealed partial class DropCoinBehaviour : Component
{
    /// <param name="number">What each coin is worth.</param>
    /// <param name="type">Its size: 1 big, 2 normal, 3 small.</param>
    public void DropCoin(float number, int count, int type) => NotYet.Built("DropCoinBehaviour.DropCoin");
}
