using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The result of a battle.</summary>
public abstract partial class UITheBattle : GUIBase
{
    public static UITheBattle? instance;

    /// <summary>Leaves the battle for where the player came from.</summary>
    public void OnLeaveBtnClick() => NotYet.Built("UITheBattle.OnLeaveBtnClick");
}
