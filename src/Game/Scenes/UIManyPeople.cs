using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's heroes at the edge of the screen: a tap steers another one.</summary>
public abstract partial class UIManyPeople : GUIBase
{
    public static UIManyPeople? instance;

    public override UIPanelID GetUIKey() => UIPanelID.none;
}
