using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Walks the player's hero where the stick below it leans, as the camera sees it.</summary>
public sealed class EasyTouchMove : Component
{
    private const float DeadZone = 0.1f;
    private const float TellSeconds = 0.3f;

    /// <summary>Whoever looks across a run sees it lead to the right.</summary>
    private const float Aside = 90;

    public static EasyTouchMove? instance;

    /// <summary>Hears in each frame of a walk how long it has lasted; the count begins anew every 0.3 s.</summary>
    [NotContent] public Action<float>? OnMove;

    /// <summary>As the eye turns, the way of a stick that is held still turns after it by so many degrees a second: little in a fight, where one would run in a curve.</summary>
    private const float FollowsEye = 120, InFight = 20;

    /// <summary>From here on the stick was moved, and means what one sees now.</summary>
    private const float Moved = 0.4f;

    /// <summary>So long after a step its way still says who is meant.</summary>
    private const float Remembers = 0.25f;

    /// <summary>A step towards the ring in which one is to stand ends inside, if it would stop no further than this before it. It takes no longer than that.</summary>
    private const float LeadsIn = 1.2f, LedFor = 0.5f;

    private EasyTouch? up;
    private float tempTime, ahead, letGoAt = float.MinValue;
    private Vector2 leant;
    private Vector3 stepped;

    /// <summary>The stick leans far enough to walk.</summary>
    public bool isPress { get; private set; }

    /// <summary>When the player last walked.</summary>
    internal float SteppedAt { get; private set; } = float.MinValue;

    /// <summary>When the stick was last pushed anew, or another way: that is an order, and not only a walk that goes on.</summary>
    internal float PushedAt { get; private set; } = float.MinValue;

    /// <summary>The way in which the player steers, or did a moment ago; zero for none.</summary>
    internal Vector3 Meant => Time.Seconds - SteppedAt < Remembers ? stepped : default;

    /// <summary>Degrees from the world's north to where "up" leads now.</summary>
    public static float Up => instance.Alive() is { isPress: true } stick ? stick.ahead : Eye;

    private static float Eye => RunsTo is { } way ? Maths.Bearing(way) - Aside : Camera.Main is { } camera ? camera.Object.Angles.Y : 0;

    private static Vector3? RunsTo => SceneBaseManager.instance.Alive()?.RunsTo;

    protected override void OnCreated()
    {
        instance = this;
        up = Object.GetComponentBelow<EasyTouch>(withInactive: true);
    }

    protected override void OnFrame()
    {
        if (up == null || Time.Scale == 0 || CharacterManager.playerCS.Alive() is not { } hero)
            return;
        var lean = RunsTo is null ? up.upPosition : OnTheRun(up.upPosition);
        var way = new Vector3(lean.X, 0, lean.Y);
        if (lean != Vector2.Zero)
        {
            SceneBaseManager.instance.Alive()?.NoteStep();
            MessageMediator.Dispatch(MessageMediatType.MoveJoystick, way);
        }

        way = Vector3.Transform(way, Maths.Turn(UpFor(lean), Vector3.UnitY));
        var wasPress = isPress;
        isPress = MathF.Abs(lean.X) > DeadZone || MathF.Abs(lean.Y) > DeadZone;
        if (isPress)
            letGoAt = Time.Seconds;
        else if (wasPress && WayIn(hero) is { } onwards)
            (way, isPress) = (onwards, true);
        var keys = TouchHandler.GetInstance();
        keys.mOffset = way;
        if (isPress)
        {
            keys.Touch(TOUCH_KEY.Run);
            (stepped, SteppedAt) = (Vector3.Normalize(way), Time.Seconds);
            Walk(hero, way, isNew: !wasPress);
            return;
        }

        keys.Release(TOUCH_KEY.Run);
        tempTime = 0;
        if (wasPress && !CharacterManager.GetOrCreate().shouldMove)
            CharacterManager.GetOrCreate().PlayerStop();
    }

    /// <summary>Nobody stops half a step before the place to which they are sent.</summary>
    private Vector3? WayIn(CharacterState hero)
    {
        const float ahead = 0.3f;
        return Time.Seconds - letGoAt < LedFor && (StoryRules.IsStory || Global.isFightGuide) && Signs.WayInto(hero.Object.Position, stepped, LeadsIn) is { } way && !CharacterManager.IsHeldAtRim(hero, Vector3.Normalize(way) * ahead) ? way : null;
    }

    /// <summary>Up and down lead halfway to the sides of the way: one runs on with any key but that back.</summary>
    private static Vector2 OnTheRun(Vector2 lean) => lean.X < -DeadZone || MathF.Abs(lean.Y) <= DeadZone ? lean
        : Vector2.Normalize(new Vector2(Math.Max(lean.X, MathF.Abs(lean.Y)), lean.Y));

    protected override void OnDisabled()
    {
        if (!isPress)
            return;
        isPress = false;
        TouchHandler.GetInstance().Release(TOUCH_KEY.Run);
        CharacterManager.instance.Alive()?.PlayerStop();
    }

    /// <summary>A held key keeps its way while the eye turns.</summary>
    private float UpFor(Vector2 lean)
    {
        var turn = Maths.DeltaAngle(ahead, Eye);
        var most = (FightTouch.IsInTheThick ? InFight : FollowsEye) * Time.Delta;
        if (isPress && Vector2.Distance(lean, leant) < Moved)
            return ahead += Math.Clamp(turn, -most, most);
        if (lean != Vector2.Zero && lean != leant)
            PushedAt = Time.Seconds;
        leant = lean;
        return ahead = Eye;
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
        else if (hub.canControl && !IsAboutToStrike(hero))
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

    /// <summary>The player holds both keys, and a blow at whom they run into wins: a step would call it off before it has begun, each time anew, and the hero would do neither.</summary>
    private static bool IsAboutToStrike(CharacterState hero) => TouchHandler.GetInstance().IsTouched(TOUCH_KEY.Attack) && hero.pm is { HasBlowBegun: false, BlowAt: var at } && Time.Seconds - at < FightTouch.BeginsWithin;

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
