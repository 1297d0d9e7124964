using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The arrow beside the hero that points at the nearest foe who is out of the picture.</summary>
public abstract partial class ArrowSetting : Component
{
    /// <summary>What one sees; active while there is somewhere to go.</summary>
    public SceneObject? arrow;
    public SceneObject? target;
}
