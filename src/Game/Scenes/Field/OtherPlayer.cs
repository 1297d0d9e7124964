using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets a unit that the server leads follow its word: walk to the last place, then turn as it was told.</summary>
public sealed class OtherPlayer : Component
{
    private const float Arrived = 0.3f, Lost = 10, DegreesASecond = 360;

    private CharacterState? unit;
    private Vector3? goal;
    private float? turn;

    /// <summary>Whose unit it is; none for foes.</summary>
    public RoleInfo? roleInfo { get; set; }

    public void SetTargetPos(Vector3 pos) => goal = pos;

    /// <param name="angles">In degrees.</param>
    public void SetRot(Vector3 angles) => turn = angles.Y;

    /// <summary>Strikes at somebody once.</summary>
    public void Strike(CharacterState target)
    {
        if (unit.Alive() is not { isDie: false, pm: { } motion } || !motion.CanAttackState())
            return;
        motion.Stop(true);
        unit!.SetAttackTargetTo(target);
        motion.RotateTo(target.Object.Position);
        motion.ContinuousAttack();
    }

    protected override void OnCreated() => unit = GetComponent<CharacterState>();

    protected override void OnFrame()
    {
        if (unit.Alive() is not { isDie: false, pm: { } motion } || !motion.CanMoveState())
            return;
        if (goal is { } place)
            Walk(motion, place);
        else if (turn is { } wanted)
            TurnTo(motion.Walker, wanted);
    }

    /// <summary>Whoever takes the unit from the pool leads it anew.</summary>
    protected override void OnReturnedToPool() => Destroy();

    private void Walk(PlayerMotion motion, Vector3 place)
    {
        var distance = BattleUtil.V3ToV2Dis(motion.Walker.Position, place);
        if (distance > Lost)
        {
            motion.nav.Enabled = false;
            motion.Walker.Position = place;
            motion.nav.Enabled = true;
        }

        if (distance is > Arrived and <= Lost)
        {
            motion.Move(place, false);
            return;
        }

        motion.Stop(true);
        goal = null;
    }

    private void TurnTo(SceneObject walker, float wanted)
    {
        var left = Maths.DeltaAngle(walker.Angles.Y, wanted);
        var step = DegreesASecond * Time.Delta;
        walker.Angles = new Vector3(0, walker.Angles.Y + Math.Clamp(left, -step, step), 0);
        if (MathF.Abs(left) <= step)
            turn = null;
    }
}
