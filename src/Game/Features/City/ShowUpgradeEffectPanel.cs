using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Celebrates a function that has been unlocked.</summary>
public sealed partial class ShowUpgradeEffectPanel : Singleton<ShowUpgradeEffectPanel>
{
    public void SetUpgradeData(UnLockFunctionNode function) => NotYet.Built("ShowUpgradeEffectPanel.SetUpgradeData");
}
