using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The gifts for each account level.</summary>
public abstract class UIUpgradeGiftBag : GUIBase
{
    protected static UIUpgradeGiftBag? instance;

    public static UIUpgradeGiftBag? Instance => instance.Alive();

    /// <summary>Shows which gifts wait, by their number.</summary>
    public void ChangeBtnState(IReadOnlyDictionary<int, int> states) => NotYet.Built("UIUpgradeGiftBag.ChangeBtnState");
}
