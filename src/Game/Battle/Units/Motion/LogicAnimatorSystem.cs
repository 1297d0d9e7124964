using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets the moments of a unit's movements happen on the game's own clock.</summary>
public sealed partial class LogicAnimatorSystem : Component
{
    /// <summary>A movement has been triggered: "Attack1", "Skill3".</summary>
    public void OnAnimatorStart(string state) => NotYet.Built("LogicAnimatorSystem.OnAnimatorStart");

    /// <summary>What was still to happen in it won't.</summary>
    public void OnAnimatorExit(string state) => NotYet.Built("LogicAnimatorSystem.OnAnimatorExit");
}
