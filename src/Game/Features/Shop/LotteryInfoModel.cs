using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What is known about the player's draws.</summary>
[PerAccount]
public sealed partial class LotteryInfoModel : Singleton<LotteryInfoModel>
{
    /// <summary>What is being drawn is shown.</summary>
    public static bool isShow;

    /// <summary>What the last draw brought.</summary>
    public List<ItemData> itemList = [];

    /// <summary>Free draws for gold that were taken today.</summary>
    public int goldDrawCount;

    /// <summary>When the next free draws may be taken; seconds since 1970 by the server's clock.</summary>
    public long goldTime;
    public long diamondTime;
}

/// <summary>Shows what a draw brought.</summary>
public abstract partial class UIResultLottery : GUIBase
{
    public static UIResultLottery? instance;

    public void ShowItem() => NotYet.Built("UIResultLottery.ShowItem");

    /// <summary>The next thing that was drawn comes into view.</summary>
    public void ShowItemHandle() => NotYet.Built("UIResultLottery.ShowItemHandle");
}
