using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Rewards for being online.</summary>
[PerAccount]
public sealed partial class OnlineData : Singleton<OnlineData>
{
    /// <summary>The reward last taken today: 0 for none, -1 when all are taken.</summary>
    public static int currRewardId;
}
