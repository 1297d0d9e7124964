using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is known about the player's draws.</summary>
[PerAccount]
public sealed partial class LotteryInfoModel : Singleton<LotteryInfoModel>
{
    /// <summary>Free draws for gold that were taken today.</summary>
    public int goldDrawCount;

    /// <summary>When the next free draws may be taken; seconds since 1970 by the server's clock.</summary>
    public long goldTime;
    public long diamondTime;
}
