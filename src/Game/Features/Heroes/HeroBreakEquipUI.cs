using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets the player choose one of several pieces of the same equipment.</summary>
public sealed partial class HeroBreakEquipUI
{
    private static HeroBreakEquipUI? _instance;

    /// <summary>The list, made below an object or the interface's root when there is none.</summary>
    public static HeroBreakEquipUI Instance(SceneObject? obj) => _instance ??= new HeroBreakEquipUI();

    /// <summary>Shows the pieces of an equipment.</summary>
    public void SetUIData(long Id) => NotYet.Built("HeroBreakEquipUI.SetUIData");
}
