using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows how far the player is through their level.</summary>
public abstract partial class UIExpBar : GUIBase
{
    protected static UIExpBar? instance;

    /// <summary>The player's experience has changed: the bar moves.</summary>
    public bool ExpressionChange;

    public static UIExpBar? GetInstance() => instance.Alive();
}
