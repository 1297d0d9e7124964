using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Hears of what an effect has hit.</summary>
public delegate void VoidResult(SkillNode skillNode, SceneObject? hit);

/// <summary>Lives as long as one effect is out of the pool.</summary>
public abstract partial class EffectBase : Component
{
    [NotContent] public Action? OnEffectSpawn, OnEffectDespawn;

    public virtual void OnInit() { }

    /// <summary>Each frame, after it was drawn anew: what it does to others.</summary>
    public virtual void LogicUpdate() { }

    /// <summary>Each frame: how it moves and looks.</summary>
    public virtual void RenderUpdate() { }

    public virtual void OnDestroyThis() { }
}

/// <summary>What a cast becomes in the world: it finds who is hit, and hits them. Each kind of cast derives its own.</summary>
public partial class EffectTrackBase : EffectBase
{
    public SceneObject? hit, attackerTrans, pos;
    public CharacterState? mHitTargetCs, attackerCs;
    public SkillNode? mCurSkillNode;

    /// <summary>The caster's worth as of the cast.</summary>
    public CharacterData? characterData;
    public int groupIndex = -1;
    public float distance = 0.1f, destoryTime = 6, efficiency_time;

    /// <summary>Begins the effect of a cast.</summary>
    /// <param name="targetTrans">The target, a mark on the ground, or none.</param>
    public virtual void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action) =>
        NotYet.Built("EffectTrackBase.Init");
}
