using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Root of what the player sees and touches in a battle.</summary>
public partial class SceneUIManager : Component
{
    public static SceneUIManager? instance;

    /// <summary>Pattern of the speech bubbles.</summary>
    public SceneObject? bubble;

    /// <summary>Shows the way to those who are out of the picture.</summary>
    public ArrowSetting? guideArrow;

    /// <summary>Lets somebody say something over their head; none when two others are speaking.</summary>
    public SceneObject? InsDialogBubble(SceneObject? speaker, string text, float seconds) =>
        NotYet.Built<SceneObject?>("SceneUIManager.InsDialogBubble", null);
}
