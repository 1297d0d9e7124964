using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The panel on which heroes are equipped.</summary>
public abstract partial class EquipModel : GUIBase
{
    public static EquipModel? instance;

    /// <summary>A hero's fighting power has changed.</summary>
    public void RefreshFight(long heroId) => NotYet.Built("EquipModel.RefreshFight");
}
