using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps effects and units that have served, to use them again. Paths may be written with "/" or "\".</summary>
public sealed partial class EffectPool : Singleton<EffectPool>
{
    private ObjectPool? pool;

    /// <summary>Templates on their way.</summary>
    private int underWay;

    public ObjectPool Pool => pool ??= new ObjectPool("Effect");

    /// <summary>Something that was asked for with <see cref="PreLoad"/> hasn't arrived yet.</summary>
    public bool IsPreLoading => underWay > 0;

    /// <summary>Makes sure that there is a pool.</summary>
    public void Init() => _ = Pool;

    /// <summary>Loads a template beside the game and lays an instance ready. What isn't there is passed over.</summary>
    public void PreLoad(string name)
    {
        if (!Resources.Exists(name))
            return;
        underWay++;
        ResourceManager.Instance.LoadAsync<SceneObject>(name, loaded =>
        {
            underWay--;
            if (loaded is SceneObject template)
                Pool.Prepare(name, template);
        });
    }

    /// <summary>An instance of the template at a path; none when there is no such template.</summary>
    public SceneObject? Spawn(string name) => Spawn(name, Vector3.Zero, Quaternion.Identity);

    public SceneObject? Spawn(string name, Vector3 pos, Quaternion rot, SceneObject? parent = null) =>
        Resources.Load<SceneObject>(name) is { } template ? Pool.Take(name, template, pos, rot, parent) : null;

    /// <summary>Shows an effect at a place for a while, or on somebody with whom it goes along.</summary>
    public SceneObject? Show(string name, Vector3 place, float seconds, SceneObject? on = null)
    {
        var shown = Spawn(name, place, Quaternion.Identity, on.Alive() ?? EffectManager.EffectNip);
        Despawn(shown, seconds, true);
        return shown;
    }

    /// <summary>The same for what the world holds its breath for: one sees it at once, and it goes on meanwhile.</summary>
    public void ShowAtOnce(string name, Vector3 place, float seconds)
    {
        foreach (var part in Show(name, place, seconds).Alive()?.GetComponentsBelow<EffectPlayer>() ?? [])
            part.InRealTime = true;
    }

    /// <summary>Puts an instance back. One that isn't the pool's is destroyed if asked.</summary>
    public void Despawn(SceneObject? go, bool destroy) => Pool.Return(go, destroy);

    public void Despawn(SceneObject? go, float time, bool destroy)
    {
        if (go != null)
            Pool.Return(go, time);
    }

    /// <summary>Destroys everything that the pool ever made.</summary>
    public void Destroy() => pool?.Clear();
}
