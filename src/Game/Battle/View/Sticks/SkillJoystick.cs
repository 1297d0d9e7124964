using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Aims a skill while its button is held: the knob follows the finger, marks on the ground show what will be struck. What was aimed
/// at stays for the skill that goes off next.
/// </summary>
public partial class SkillJoystick : Component
{
    private const float bigCircleRadius = 100;
    private const float LeastWay = 5;
    private const string blueSprite = "jinengyaogan", redSprite = "jinengyaogan_hong";

    private SkillNode? skillNode;
    private SceneObject? knob;
    private Sprite? bigSprite;
    private Vector3 knobHome;
    private Vector2 startPressPos, dragPos;

    /// <summary>Where the knob is: 1 is the rim.</summary>
    private Vector2 lean;

    /// <summary>Where it was when the finger let go.</summary>
    private Vector2 offset;
    private bool isPress, joystickMoved, onCancelUI, canUse;

    /// <summary>The hero for whom the player aims.</summary>
    private CharacterState? hero;

    /// <summary>The button to which it belongs.</summary>
    public SkillBtnCD? SkillBtn { get; set; }

    /// <summary>The skill that it aims. One that needs somebody to strike isn't aimed.</summary>
    public SkillNode? SkillNode
    {
        get => skillNode;
        set
        {
            skillNode = value;
            canUse &= skillNode?.target != TargetState.Need;
        }
    }

    /// <summary>The player has aimed: turn and scale by what follows.</summary>
    public bool CanUse => canUse && CharacterManager.playerCS.Alive() is { pm: not { isAutoMode: true } };

    /// <summary>The point aimed at, a pace from the hero at most.</summary>
    public Vector3 LookAtTarget { get; private set; }

    /// <summary>The finger let go where it takes the skill back.</summary>
    public bool IfCancel { get; private set; }

    /// <summary>How much of a distance the player has chosen.</summary>
    public float GetDistance(float totalDistance) => canUse ? totalDistance * offset.Length() : totalDistance;

    /// <summary>The skill's button was pressed, or let go.</summary>
    public void OnJoystickPress(int id, bool isPress, Vector2 pos)
    {
        if (isPress)
            Press(pos);
        else
            Release();
    }

    public void OnTouchDrag(Vector2 pos) => dragPos = pos;

    /// <summary>Ends aiming as if the finger had let go.</summary>
    public void ForceHideAllSkill()
    {
        if (isPress)
            Release();
    }

    protected override void OnCreated()
    {
        bigSprite = GetComponent<Sprite>();
        knob = Object.ChildCount > 0 ? Object.GetChild(0) : null;
        knobHome = knob.Alive()?.LocalPosition ?? Vector3.Zero;
    }

    protected override void OnDisabled() => ForceHideAllSkill();

    protected override void OnLateFrame()
    {
        if (!isPress || GameLibrary.VRMode)
            return;
        if (hero == null || hero != CharacterManager.playerCS)
        {
            Release();
            ForceHideAllAttack();
            return;
        }

        MoveKnob();
        UpdateElements();
    }

    private static SceneObject? CancelZone => FightTouch._instance.Alive()?.skillJoystickCancelGo.Alive();

    /// <summary>From the stick to the ground, as the camera sees it.</summary>
    private static Vector3 ToGround(Vector2 way) => Vector3.Transform(new Vector3(way.X, 0, way.Y), Maths.Turn(Yaw, Vector3.UnitY));

    private static float Yaw => Camera.Main is { } camera ? camera.Object.Angles.Y : 0;

    private void Press(Vector2 pos)
    {
        (isPress, joystickMoved, onCancelUI) = (true, false, false);
        (startPressPos, dragPos) = (pos, pos);
        hero = CharacterManager.playerCS.Alive();
        Object.Active = true;
        if (CancelZone is { } zone)
            zone.Active = true;
        AimAtTarget();
        CreateElements();
    }

    /// <summary>Without a drag the skill goes to whom the hero fights, if they are in its reach. One that gets them off marked ground goes there.</summary>
    private void AimAtTarget()
    {
        if (WayOut() is { } wayOut)
        {
            wayOut = Vector3.Transform(wayOut, Maths.Turn(-Yaw, Vector3.UnitY));
            lean = Vector2.Normalize(new Vector2(wayOut.X, wayOut.Z));
            return;
        }

        var radius = skillNode?.rangenValue?.outerRadius ?? 0;
        if (hero == null || hero.attackTarget == null || radius == 0)
            return;
        var way = hero.attackTarget.Object.Position - hero.Object.Position;
        if (way.Length() > radius)
        {
            lean = Vector2.Zero;
            return;
        }

        way = Vector3.Transform(way, Maths.Turn(-Yaw, Vector3.UnitY));
        lean = new Vector2(way.X, way.Z) / radius;
    }

    /// <summary>Whoever holds a way goes there, or to free ground beside it. Whoever only stands goes the first way that ends on free ground, away from whom they face if there is one.</summary>
    private Vector3? WayOut()
    {
        if (hero == null || skillNode is not { IsWayOut: true, target: TargetState.None } skill || !EffectBossWarn.IsMarkedFor(hero, hero.Object.Position))
            return null;
        var held = TouchHandler.GetInstance().mOffset;
        var first = held != Vector3.Zero ? Vector3.Normalize(held) : -hero.Object.Forward;
        var here = hero.Object.Position;
        foreach (var turn in (ReadOnlySpan<float>)[0, -45, 45, -90, 90, -135, 135, 180])
        {
            var way = Vector3.Transform(first, Maths.Turn(turn, Vector3.UnitY));
            if (!EffectBossWarn.IsMarkedFor(hero, here + way * skill.max_fly) && !Navigation.Ray(here, here + way * skill.max_fly, out _, Navigation.WalkMask))
                return way;
        }

        return held != Vector3.Zero ? held : null;
    }

    private void MoveKnob()
    {
        joystickMoved |= Vector2.Distance(dragPos, startPressPos) > LeastWay;
        if (!joystickMoved)
            return;
        var way = dragPos - ScreenSpace.FromWorld(Object.Position);
        if (way.Y < 0)
            way.Y *= MathF.Max(1, bigCircleRadius / ScreenSpace.FromWorld(Object.Position).Y); // the picture's edge is near
        if (way.Length() > bigCircleRadius)
            way = Vector2.Normalize(way) * bigCircleRadius;
        lean = way / bigCircleRadius;
        if (knob != null)
            knob.LocalPosition = new Vector3(way, 0);
        onCancelUI = CancelZone?.GetComponent<HitArea>() is { } area && area.Contains(dragPos);
        SetElementState(!onCancelUI);
    }

    private void Release()
    {
        // The last stretch of the way counts, too.
        if (isPress)
            MoveKnob();
        isPress = false;
        IfCancel = onCancelUI;
        canUse = !onCancelUI && skillNode?.target != TargetState.Need && lean != Vector2.Zero; // who hasn't aimed strikes ahead
        offset = onCancelUI ? Vector2.Zero : lean;
        LookAtTarget = onCancelUI || hero == null ? Vector3.Zero : hero.Object.Position + ToGround(lean);
        (lean, onCancelUI) = (Vector2.Zero, false);
        HideElements();
        SetElementState(true);
        if (knob != null)
            knob.LocalPosition = knobHome;
        if (CancelZone is { } zone)
            zone.Active = false;
        Object.Active = false;
    }
}
