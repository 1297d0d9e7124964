using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Walks the player's hero where the stick below it leans, as the camera sees it.</summary>
public sealed class EasyTouchMove : Component
{
    private const float DeadZone = 0.1f;
    private const float TellSeconds = 0.3f;

    public static EasyTouchMove? instance;

    /// <summary>Hears in each frame of a walk how long it has lasted; the count begins anew every 0.3 s.</summary>
    [NotContent] public Action<float>? OnMove;

    private EasyTouch? up;
    private float tempTime;

    /// <summary>The stick leans far enough to walk.</summary>
    public bool isPress { get; private set; }

    protected override void OnCreated()
    {
        instance = this;
        up = Object.GetComponentBelow<EasyTouch>(withInactive: true);
    }

    protected override void OnFrame()
    {
        if (up == null || Time.Scale == 0 || CharacterManager.playerCS.Alive() is not { } hero)
            return;
        var lean = up.upPosition;
        var way = new Vector3(lean.X, 0, lean.Y);
        if (lean != Vector2.Zero)
        {
            SceneBaseManager.instance.Alive()?.NoteStep();
            MessageMediator.Dispatch(MessageMediatType.MoveJoystick, way);
        }

        way = Vector3.Transform(way, Maths.Turn(Camera.Main is { } camera ? camera.Object.Angles.Y : 0, Vector3.UnitY));
        var wasPress = isPress;
        isPress = MathF.Abs(lean.X) > DeadZone || MathF.Abs(lean.Y) > DeadZone;
        var keys = TouchHandler.GetInstance();
        keys.mOffset = way;
        if (isPress)
        {
            keys.Touch(TOUCH_KEY.Run);
            Walk(hero, way, isNew: !wasPress);
            return;
        }

        keys.Release(TOUCH_KEY.Run);
        tempTime = 0;
        if (wasPress && !CharacterManager.GetOrCreate().shouldMove)
            CharacterManager.GetOrCreate().PlayerStop();
    }

    protected override void OnDisabled()
    {
        if (!isPress)
            return;
        isPress = false;
        TouchHandler.GetInstance().Release(TOUCH_KEY.Run);
        CharacterManager.instance.Alive()?.PlayerStop();
    }

    private void Walk(CharacterState hero, Vector3 way, bool isNew)
    {
        var hub = CharacterManager.GetOrCreate();
        if (FightTouch._instance.Alive() is { } controls)
        {
            if (hero.pm is { isAutoMode: true })
            {
                controls.OnAutoClick();
                hub.PlayerStop();
            }

            controls.CancelTp();
        }

        CharacterManager.HeroMoved?.Invoke();
        if (hub.shouldMove)
            TakeOver(hub, isNew);
        else if (hub.canControl)
            Step(hub, hero, way);
        tempTime += Time.Delta;
        OnMove?.Invoke(tempTime);
        if (tempTime > TellSeconds)
            tempTime = 0;
    }

    /// <summary>The hero is on the way to an enemy: a command given with the stick in hand wins, a new push of the stick calls them back.</summary>
    private static void TakeOver(CharacterManager hub, bool isNew)
    {
        if (isNew || !hub.IsComingToCast && !TouchHandler.GetInstance().IsTouched(TOUCH_KEY.Attack))
            hub.shouldMove = false;
    }

    private static void Step(CharacterManager hub, CharacterState hero, Vector3 way)
    {
        if (!hero.isDie && hero.IsCanRotate && hero.pm is { } motion && motion.CanMoveState())
        {
            hero.Object.Rotation = Maths.LookRotation(way, Vector3.UnitY);
            ClientSendDataMgr.GetSingle().GetWalkSend().SendSelfPos();
        }

        hub.PlayerMove(hero.pm?.AroundLargeOnes(way) ?? way);
    }
}
