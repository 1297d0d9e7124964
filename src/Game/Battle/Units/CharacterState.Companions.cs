using Harbour.Engine;

namespace Harbour.Game;

// Who goes with a unit.
public sealed partial class CharacterState
{
    /// <summary>The pet that is out; none at first.</summary>
    public SceneObject? pet;

    public void HidePet() => NotYet.Built("CharacterState.HidePet");
}
