using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The controls of a battle: stick, skills and buttons.</summary>
public abstract partial class FightTouch : Component
{
    public static FightTouch? _instance;

    /// <summary>Lets the heroes fight by themselves, or no longer.</summary>
    public void OnAutoClick() => NotYet.Built("FightTouch.OnAutoClick");
}
