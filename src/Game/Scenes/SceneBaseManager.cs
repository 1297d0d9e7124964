using BattleCore;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Runs the battle of a scene; each kind of battle has its own.</summary>
public partial class SceneBaseManager : Stage
{
    /// <summary>The running battle's; null outside battles.</summary>
    public static SceneBaseManager? instance;

    [Content]
    public SceneType sceneType { get; set; }

    /// <summary>Makes the battle's own objects below the scene's controller.</summary>
    public virtual void CreateScenePrefab(SceneObject sceneCtrl) => NotYet.Built($"{GetType().Name}.CreateScenePrefab");

    /// <summary>Counts down to the battle.</summary>
    public virtual void StartCD() => NotYet.Built($"{GetType().Name}.StartCD");

    /// <summary>Puts everybody in their place.</summary>
    public virtual void InitScene() => NotYet.Built($"{GetType().Name}.InitScene");

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
        StageManager.Instance.CurStage = this;
    }

    protected override void OnDestroyed()
    {
        StageManager.Instance.CurStage = null;
        Dispose();
        base.OnDestroyed();
    }
}
