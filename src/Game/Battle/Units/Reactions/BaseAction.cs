using System.Numerics;
using Harbour.Engine;
using static Harbour.Game.LogicStateController;

namespace Harbour.Game;

/// <summary>
/// A short movement that a hit forces on a unit. Added to the unit once and used again; while it runs nobody steers the unit. It holds
/// the unit once, however often it begins anew.
/// </summary>
public abstract class BaseAction : EffectBase
{
    public CharacterState? target;
    public NavigationAgent? nav;
    public float distance, speed, duration;
    public Vector3 dir;

    /// <summary>Seconds since it began.</summary>
    public float mDeltaTime;

    /// <summary>Where it began.</summary>
    protected Vector3 Origin { get; private set; }

    /// <summary>Whom it keeps from obeying.</summary>
    private PlayerMotion? held;

    /// <summary>Throws the unit.</summary>
    public virtual void Init(CharacterState cs, float duration, Vector3 dir, float mSpeed)
    {
        Begin(cs, duration, dir);
        cs.pm?.HitFly();
    }

    /// <summary>The same with the movement of a plain hit.</summary>
    public virtual void Init(CharacterState cs, float duration, Vector3 dir, float mSpeed, bool isHit)
    {
        Begin(cs, duration, dir);
        cs.pm?.Hit();
    }

    public override void LogicUpdate() => mDeltaTime += logicDeltaTime;

    /// <summary>Gives the unit back to whoever steers it, or takes it away from them.</summary>
    public virtual void SetTargetEnable(bool b)
    {
        Enabled = !b;
        if (held != null)
            held.SetControlSwitch(false);
        held = b || target == null ? null : target.pm;
        if (held != null)
            held.SetControlSwitch(true);
    }

    public virtual void ResetPosition() { }

    public virtual void Reverse(CharacterState cs, float mCurValue) { }

    public override void OnDestroyThis()
    {
        if (held != null)
            SetTargetEnable(true);
    }

    /// <summary>One step along the ground.</summary>
    protected void Push()
    {
        if (target != null && dir != Vector3.Zero)
            target.pm?.FastMove(Vector3.Normalize(dir) * (logicDeltaTime * speed), false);
    }

    private void Begin(CharacterState cs, float seconds, Vector3 way)
    {
        target = cs;
        nav = cs.pm?.nav;
        if (nav != null)
        {
            nav.Enabled = true;
            if (nav.IsOnSurface)
                cs.mOriginPos = cs.Object.Position;
        }

        Origin = cs.Object.Position;
        (dir, duration, mDeltaTime) = (way, seconds, 0);
        SetTargetEnable(false);
    }
}

/// <summary>Pushed along by a spell that sweeps units up.</summary>
public sealed class HitReAction : BaseAction
{
    private const float PushSpeed = 4, Idle = -1;

    private float mMoveDuration = Idle;
    private CharacterState? mCs;

    public override void Init(CharacterState cs, float duration, Vector3 dir, float mSpeed)
    {
        Release();
        base.Init(cs, duration, dir, mSpeed);
        cs.AddBuffState(EBattleState.EHitFly);
        (mCs, speed, mMoveDuration) = (cs, PushSpeed, Math.Max(0, duration));
    }

    public override void LogicUpdate()
    {
        base.LogicUpdate();
        if (mDeltaTime <= mMoveDuration)
            Push();
        if (mDeltaTime >= mMoveDuration)
            Release();
    }

    public override void OnDestroyThis() => Release();

    private void Release()
    {
        if (mMoveDuration == Idle)
            return;
        mMoveDuration = Idle;
        SetTargetEnable(true);
        if (mCs != null)
            mCs.RemoveBuffState(EBattleState.EHitFly);
    }
}

/// <summary>Knocked back a short way. Its buff ends it.</summary>
public sealed class HitRepelAction : BaseAction
{
    private const float mRepelSpeed = 5, Stagger = 0.3f, Whole = 0.6f;

    private float mMoveDuration;

    public override void Init(CharacterState cs, float distance, Vector3 dir, float mSpeed)
    {
        base.Init(cs, distance, dir, mSpeed);
        (speed, mMoveDuration) = (mSpeed == 0 ? mRepelSpeed : mSpeed, Math.Max(0, distance - Stagger));
    }

    /// <summary>Always as far, however long the unit is held.</summary>
    public override void Init(CharacterState cs, float duration, Vector3 dir, float mSpeed, bool isHit)
    {
        base.Init(cs, Whole, dir, mRepelSpeed, isHit);
        (speed, mMoveDuration) = (mRepelSpeed, Whole - Stagger);
    }

    public override void LogicUpdate()
    {
        base.LogicUpdate();
        if (mDeltaTime <= mMoveDuration)
            Push();
    }
}
