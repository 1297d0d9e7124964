using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Behaviour of an effect while it is out of the pool. One that a cast added leaves the object when that is returned, so that
/// nothing of a cast reaches the next; one that belongs to the template begins anew with <see cref="OnInit"/>.
/// </summary>
public abstract partial class EffectBase : Component
{
    [NotContent] public Action? OnEffectSpawn, OnEffectDespawn;

    /// <summary>
    /// Counts the casts that the behaviour has served: what waits for a later moment knows by it that its cast is over.
    /// </summary>
    private int cast;
    private bool isOfTemplate;

    /// <summary>The object is back in the pool, or gone.</summary>
    protected bool IsOver { get; private set; }

    /// <summary>Seconds of this frame, for <see cref="LogicUpdate"/>.</summary>
    protected static float logicDeltaTime => Time.Delta;

    /// <summary>Seconds of this frame, for <see cref="RenderUpdate"/>.</summary>
    protected static float renderDeltaTime => Time.Delta;

    public virtual void OnInit() { }

    /// <summary>Each frame, after it was drawn anew: what it does to others.</summary>
    public virtual void LogicUpdate() { }

    /// <summary>Each frame: how it moves and looks.</summary>
    public virtual void RenderUpdate() { }

    /// <summary>It is over: takes back what it gave to others.</summary>
    public virtual void OnDestroyThis() { }

    /// <summary>
    /// Runs something after a while, unless the effect is over by then. What must happen all the same goes to
    /// <see cref="CDTimer"/>.
    /// </summary>
    public CDTimer.CD WaitFixedUpdate(float waitTime, Action action)
    {
        var mine = cast;
        return CDTimer.GetInstance().AddCD(waitTime, (_, _) =>
        {
            if (this != null && cast == mine)
                action();
        });
    }

    /// <summary>What was cast before the victory still ends by its rules, but nobody sees it.</summary>
    internal static bool IsFightOver { get; set; }

    /// <summary>
    /// Names to an effect's looks who casts and who is struck, so that it begins at the weapon and flies the right way.
    /// </summary>
    /// <param name="target">None for what happens where the effect is.</param>
    public static void SetLooks(SceneObject effect, CharacterState? caster, SceneObject? target)
    {
        if (effect.GetComponent<EffectPlayer>() is not { } player)
            return;
        (player.Caster, player.Target, player.Side) =
            (caster == null ? null : caster.GetComponent<ModelRenderer>(), target, SideOf(caster));
        if (IsFightOver)
            player.Clear();
    }

    /// <summary>
    /// Whose doing it is, as the player sees it. Where two teams meet and nobody is steered, one looks at the great skills.
    /// </summary>
    internal static EffectSide SideOf(CharacterState? caster)
    {
        if (caster == null)
            return EffectSide.Any;
        if (CharacterManager.playerCS.Alive() is not { } player)
            return !GameLibrary.isPVP3 ? EffectSide.Any : caster.mCurSkillStatus == SkillStatus.skill4 ? EffectSide.Own
                : EffectSide.Friend;
        return caster.groupIndex != player.groupIndex ? EffectSide.Any : caster == player ? EffectSide.Own : EffectSide.Friend;
    }

    /// <summary>Ends the effect: its object goes back to the pool.</summary>
    protected void End() => EffectPool.Instance.Despawn(Object, true);

    protected sealed override void OnFrame()
    {
        if (Time.Delta <= 0 || IsOver)
            return;
        RenderUpdate();
        if (!IsOver)
            LogicUpdate();
    }

    protected override void OnTakenFromPool()
    {
        (isOfTemplate, IsOver) = (true, false);
        OnEffectSpawn?.Invoke();
        OnInit();
    }

    protected override void OnReturnedToPool()
    {
        Finish();
        if (!isOfTemplate)
            Destroy();
    }

    protected override void OnDestroyed() => Finish();

    private void Finish()
    {
        if (IsOver)
            return;
        IsOver = true;
        cast++;
        OnEffectDespawn?.Invoke();
        CancelCalls();
        StopAllRoutines();
        OnDestroyThis();
    }
}
