using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Root of what the player sees and touches in a battle.</summary>
public partial class SceneUIManager : Component
{
    public static SceneUIManager? instance;

    /// <summary>Pattern of the speech bubbles.</summary>
    public SceneObject? bubble;
}
