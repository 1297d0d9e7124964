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

    /// <summary>Ends the battle, once.</summary>
    /// <param name="isBackMajor">Straight to the town, without the result.</param>
    public override void WinCondition(bool isWin, bool isBackMajor) => NotYet.Built("SceneBaseManager.WinCondition");

    // The player's icons: whom they steer, who comes back.
    public virtual bool CanChangeControllerPlayer(int index) => true;

    public virtual void ChangeControllerPlayer(int index, bool isControl) { }

    public virtual void HeroReborn(int index) { }

    public virtual void SetMainPlayerAutoFight(bool isAuto) { }

    /// <summary>All on one target, or all to the main hero.</summary>
    public virtual void SetFireOrClumpHandler(bool isSetFire)
    {
        if (isSetFire)
            SetAISetFire();
        else
            SetClump();
    }

    public virtual void SetAISetFire() { }

    public virtual void SetClump() { }

    /// <summary>What the mode has the player collect.</summary>
    public virtual int GetCollectionCount() => 0;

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
