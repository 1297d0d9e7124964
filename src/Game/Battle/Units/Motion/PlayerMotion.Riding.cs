/*
 * Seats a hero on a mount and sets them down again, exchanging the object that walks. Ride drops
 * the present mount, takes the new one, and then has CheckRidingState look repeatedly until the
 * animation agrees. GetOn hangs the hero below the mount and makes nav the mount's agent, while
 * the hero's own waits in ownAgent for GetOff to put back. Movement therefore has to go through
 * Walker and nav, which change together with the mount.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// On a mount the hero sits, and the mount walks.
public partial class PlayerMotion
{
    private const string Flash = "Effect/Prefabs/Item/ShangMa_01";
    private const float FlashSeconds = 2;
    private const float LookPeriod = 0.02f;
    private const float FirstIdle = 12, LastIdle = 30;

    /// <summary>The mount below the hero, and its row.</summary>
    public SceneObject? mount;
    /// <summary>
    /// 0 after getting off; Ride compares it to tell a change of mount from a repeated order.
    /// </summary>
    public long mountedId;

    /// <summary>
    /// The hero's own agent, switched off during the ride.
    /// </summary>
    private NavigationAgent? ownAgent;
    private float idleTimer;

    /// <summary>Who moves over the ground: the hero, or the mount.</summary>
    public SceneObject Walker => mount.Alive() ?? Object;

    /// <summary>Gets on a mount or off it, if the hero can ride at all.</summary>
    public void Ride(bool b, long mountId, bool showEffect)
    {
        // A repeated order does nothing, but another mount's id passes: riding 3 and asked for 5,
        // the hero gets off 3 and then on 5. Only getting on asks CanRide.
        if ((b == isRiding && mountId == mountedId) || (b && !CanRide()))
            return;
        if (isRiding)
            GetOff();
        if (b && mountId > 0)
            GetOn(mountId);
        if (showEffect && EffectPool.Instance.Spawn(Flash) is { } flash)
        {
            // Walker is read after the change, so the flash hangs on the new mount, or on the hero
            // who now stands.
            flash.SetParent(Walker, Keep.Nothing);
            EffectPool.Instance.Despawn(flash, FlashSeconds, true);
        }

        // Cancelled first, so that two quick orders don't leave two checks running.
        CancelCalls(CheckRidingState);
        CallEvery(CheckRidingState, LookPeriod, LookPeriod);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        StepOut();
        // The timer stands still while the mount runs, and goes on from there afterwards.
        if (!isRiding || mountAni == null || mountAni.Current().Is("Run"))
            return;
        idleTimer -= Time.Delta;
        if (idleTimer >= 0)
            return;
        idleTimer = Looks.Range(FirstIdle, LastIdle);
        mountAni.SetTrigger(Looks.Range(0, 2) == 0 ? "Idle02" : "Idle");
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The mount is hung beside the hero, not below, so it has to be given back to the pool
        // separately.
        if (mount != null)
            EffectPool.Instance.Despawn(mount, true);
    }

    public bool CanRide()
    {
        // The player's unit may lack HeroData here, and then the main hero's record decides; any
        // other unit without it can't ride.
        var hero = cs.CharData as HeroData;
        if (hero == null && cs == CharacterManager.playerCS)
            hero = playerData.GetInstance().FindOrNewHeroDataById(GameLibrary.mainPlayer);
        return hero is { CanRide: true };
    }

    private void GetOn(long mountId)
    {
        // All three must be found before anything changes, so a failure leaves the hero on foot
        // with their own agent.
        if (Tables.Row<UIMountNode>(mountId) is not { } row
            || Tables.Row<ModelNode>(FerrowUtil.StringToLong(row.model_id)) is not { } model
            || Resource.CreateByPool(model.respath, Object.Parent, Vector3.Zero) is not { } made)
            return;
        Stop(true);
        (mount, mountedId, isRiding) = (made, mountId, true);
        (made.Position, made.Angles, made.Tag) = (Object.Position, Object.Angles, Object.Tag);
        mountAni = made.GetComponent<Animator>();
        // Kept before _nav is replaced, or GetOff would have nothing to return to.
        ownAgent = nav;
        ownAgent.Enabled = false;
        _nav = made.GetOrAddComponent<NavigationAgent>();
        (nav.Radius, nav.Height, nav.Avoidance, nav.Priority, nav.AngularSpeed) = (0.1f, 0.6f, Avoidance.None, 49, ownAgent.AngularSpeed);
        nav.Enabled = false;
        nav.Enabled = true;

        var size = Object.LocalScale;
        FerrowUtil.SetParent(Object, made.Find("Center") ?? made);
        Object.LocalScale = size;
        // The mount's speed adds to the hero's, and movement_add raises the sum by a share: (1 +
        // 3) * (1 + 0.2) = 4.8.
        cs.moveSpeed = (row.movement_speed + cs.moveInitSpeed) * (1 + row.movement_add);
        idleTimer = Looks.Range(FirstIdle, LastIdle);
        if (ani != null)
            ani.SetBool("isRiding", true);
        LookAfter(made);
    }

    private void GetOff()
    {
        isRiding = false;
        if (ani != null)
            ani.SetBool("isRiding", false);
        if (mount.Alive() is not { } left)
            return;
        Stop(true);
        // Read while the hero still hangs below the mount, because the new parent is set without
        // keeping the placement.
        var (place, angles, size) = (left.Position, left.Angles, Object.LocalScale);
        Object.SetParent(left.Parent, Keep.Nothing);
        (Object.Position, Object.Angles, Object.LocalScale) = (place, angles, size);
        (_nav, mount, mountAni, mountedId) = (ownAgent, null, null, 0);
        // By now nav is the hero's own agent again, already at the place where the mount stood.
        nav.Enabled = true;
        cs.moveSpeed = cs.moveInitSpeed;
        // Only after the hero has left it, or they would go into the pool along with the mount.
        EffectPool.Instance.Despawn(left, true);
        LookAfter(Object);
    }

    /// <summary>The camera follows whoever walks.</summary>
    private void LookAfter(SceneObject walker)
    {
        if (cs == CharacterManager.playerCS && ThirdCamera.instance.Alive() is { } camera)
            camera._MainPlayer = walker;
    }

    /// <summary>The player may walk on as soon as the hero sits, or stands again.</summary>
    private void CheckRidingState()
    {
        // Waits while the animator's state and isRiding disagree, as when the hero has got off but
        // Ride still plays. Without an animator the first look ends the wait.
        if (ani != null && ani.Current().Is("Ride") != isRiding)
            return;
        isWaitingRideMsg = false;
        CancelCalls(CheckRidingState);
    }
}
