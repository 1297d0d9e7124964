using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Aims a skill while its button is held: the knob follows the finger, marks on the ground show what will be struck. What was aimed
/// at stays for the skill that goes off next; what wasn't aimed goes to the best target of the moment in which it does.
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

    /// <summary>The same on the ground.</summary>
    private Vector3 aim;
    private bool isPress, joystickMoved, onCancelUI, canUse;

    /// <summary>The player has said where it goes: by a drag, or by leaving marked ground.</summary>
    private bool isAimed;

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
    public Vector3 LookAtTarget => hero == null ? aim : hero.Object.Position + aim;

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

    /// <summary>The skill begins, or goes off. Since the press everybody has moved: unless the player has aimed it, it is for whom it reaches now.</summary>
    internal void AimAnew(CharacterState caster)
    {
        if (isAimed || isPress || skillNode is not { target: TargetState.None } skill)
            return;
        hero = caster;
        lean = LeanTo(CharacterManager.BestFor(hero, skill) ?? (hero.attackTarget.IsStanding() ? hero.attackTarget : CharacterManager.TurnsTo(hero)));
        Take();
        lean = Vector2.Zero;
    }

    /// <summary>The skill is ordered without a look at the ground: where the last one went says nothing.</summary>
    internal void Forget() => isAimed = canUse = false;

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

    /// <summary>Without a drag the skill goes to the best target in its reach. One that carries its hero goes where they are steered, or off marked ground.</summary>
    private void AimAtTarget()
    {
        isAimed = false;
        if (WayOut() is { } wayOut)
        {
            wayOut = Vector3.Transform(wayOut, Maths.Turn(-Yaw, Vector3.UnitY));
            (lean, isAimed) = (Vector2.Normalize(new Vector2(wayOut.X, wayOut.Z)), true);
            return;
        }

        lean = LeanTo(hero != null && skillNode is not null ? CharacterManager.BestFor(hero, skillNode) : null);
    }

    /// <summary>To somebody; no further than to the rim.</summary>
    private Vector2 LeanTo(CharacterState? target)
    {
        var radius = skillNode?.rangenValue?.outerRadius ?? 0;
        if (hero == null || target == null || radius == 0)
            return Vector2.Zero;
        var way = Vector3.Transform(target.Object.Position - hero.Object.Position, Maths.Turn(-Yaw, Vector3.UnitY));
        var to = new Vector2(way.X, way.Z) / radius;
        return to.Length() > 1 ? Vector2.Normalize(to) : to;
    }

    /// <summary>
    /// What carries its hero goes where the player holds. On marked ground it goes to free ground beside that way, and whoever only stands gets to the nearest, close to where they are wanted or to whom they fight.
    /// </summary>
    private Vector3? WayOut()
    {
        const float dear = 0.5f, inTheWay = 0.7f;
        if (hero == null || skillNode is not { IsWayOut: true, target: TargetState.None } skill)
            return null;
        var held = TouchHandler.GetInstance().mOffset;
        var here = hero.Object.Position;
        var isMarked = EffectBossWarn.IsMarkedFor(hero, here);
        if (held != Vector3.Zero)
        {
            var first = Vector3.Normalize(held);
            foreach (var turn in isMarked ? (ReadOnlySpan<float>)[0, -30, 30, -60, 60] : [])
            {
                var way = Vector3.Transform(first, Maths.Turn(turn, Vector3.UnitY));
                if (IsFree(way, skill.max_fly))
                    return way;
            }

            return isMarked || !MeetsSomebody(first) ? first : null;
        }

        if (!isMarked)
            return null;
        var foe = hero.attackTarget.IsStanding() ? BattleUtil.Flat(hero.attackTarget.Object.Position - here) : Vector3.Zero;
        var wanted = SceneBaseManager.instance.Alive()?.Errand.Alive() is { } goal ? BattleUtil.Flat(goal.Position - here) : foe;
        var (best, least) = ((Vector3?)null, float.MaxValue);
        for (var turn = 0; turn < 360; turn += 30)
        {
            var way = Vector3.Transform(-hero.Object.Forward, Maths.Turn(turn, Vector3.UnitY));
            if (foe != Vector3.Zero && Vector3.Dot(way, Vector3.Normalize(foe)) > inTheWay) // nobody runs through whom they fight
                continue;
            var far = EffectCharge.LeavesAfter(hero, way, skill);
            if (!IsFree(way, far))
                continue;
            var costs = far + dear * (way * far - wanted).Length();
            if (costs < least)
                (best, least) = (way, costs);
        }

        return best;

        bool IsFree(Vector3 way, float far) => !EffectBossWarn.IsMarkedFor(hero!, here + way * far) && !Navigation.Ray(here, here + way * far, out _, Navigation.WalkMask);

        // Then it is for them.
        bool MeetsSomebody(Vector3 way) => CharacterManager.BestFor(hero!, skill!) is { } one && Vector3.Dot(BattleUtil.Flat(one.Object.Position - here), way) > inTheWay * BattleUtil.V3ToV2Dis(one.Object.Position, here);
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
        isAimed |= joystickMoved;
        IfCancel = onCancelUI;
        Take();
        (lean, onCancelUI) = (Vector2.Zero, false);
        HideElements();
        SetElementState(true);
        if (knob != null)
            knob.LocalPosition = knobHome;
        if (CancelZone is { } zone)
            zone.Active = false;
        Object.Active = false;
    }

    /// <summary>What follows goes where the knob is.</summary>
    private void Take()
    {
        canUse = !onCancelUI && skillNode?.target != TargetState.Need && lean != Vector2.Zero; // who hasn't aimed strikes ahead
        offset = onCancelUI ? Vector2.Zero : lean;
        aim = onCancelUI ? Vector3.Zero : ToGround(lean);
    }
}
