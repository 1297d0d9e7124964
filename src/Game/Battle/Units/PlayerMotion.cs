using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Moves a unit, and plays what it does.</summary>
public partial class PlayerMotion : Component
{
    public bool isRiding;

    /// <summary>The server was asked for a mount, or to take it away.</summary>
    public bool isWaitingRideMsg;

    /// <summary>The unit is striking or casting.</summary>
    public bool CheckPlayerSkillState()
    {
        NotYet.Built("PlayerMotion.CheckPlayerSkillState");
        return false;
    }
}
