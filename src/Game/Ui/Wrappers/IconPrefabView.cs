using Harbour.Engine;

namespace Harbour.Game;

/// <summary>An item's icon with its frame, count and name.</summary>
public abstract partial class IconPrefabView : Component
{
    public void Show(ItemData data, bool isShowName, SovereignWelfareTipPosType type) => NotYet.Built("IconPrefabView.Show");

    /// <summary>Marks the icon, and lets it take clicks.</summary>
    public void ChangeActiveState(bool isActive, bool isBtnClick) => NotYet.Built("IconPrefabView.ChangeActiveState");
}
