using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps effects that have played, to play them again.</summary>
public sealed partial class EffectPool : Singleton<EffectPool>
{
    /// <summary>An instance of the effect at a path; none when there is no such effect.</summary>
    public SceneObject? Spawn(string name)
    {
        NotYet.Built("EffectPool.Spawn");
        return null;
    }
}
