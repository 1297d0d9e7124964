using System.Numerics;
using BattleCore;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Spills coins out of a unit.</summary>
public sealed partial class DropCoinBehaviour : Component
{
    private const float HighestAngle = 0.7f;

    /// <param name="number">What each coin is worth.</param>
    /// <param name="type">Its size: 1 big, 2 normal, 3 small.</param>
    public void DropCoin(float number, int count, int type)
    {
        for (var i = 0; i < count; i++)
        {
            var (around, up) = (Looks.Range(0, MathF.Tau), Looks.Range(0, HighestAngle));
            CoinControl.Drop(Object.Position, new Vector3(MathF.Sin(around), MathF.Tan(up), MathF.Cos(around)), number, (CoinType)type);
        }
    }
}
