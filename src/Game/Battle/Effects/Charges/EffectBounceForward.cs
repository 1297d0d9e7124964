/*
 * Init books a strike for each beat and the end at efficiency_time, and LogicUpdate moves the
 * caster on until destoryTime. Without beats each step strikes instead. For the player's own
 * HeroChaoxi a beat also opens a joystick listener, which turns caster and effect, and Advance
 * then follows the new forward direction. mCurMonsters hands the units of the latest strike on to
 * Push and MonstersBlowUp.
 */
using System.Numerics;
using Harbour.Engine;
using static Harbour.Game.MobaObjectID;

namespace Harbour.Game;

/// <summary>
/// Leaps ahead, one for each beat. One hero turns with the stick between them, and her last one throws everybody up.
/// </summary>
public sealed class EffectBounceForward : EffectCharge
{
    private static readonly HeroSlots Parade = [(HeroChaoxi, 4)], AlsoLandsWithHit = [(HeroDifa, 2)];

    /// <summary>Every fourth landing is the heavy one.</summary>
    private static readonly string[] Landings = ["skill4_1_shifa", "skill4_1_shifa", "skill4_1_shifa", "skill4_2_shifa"];

    private int addindex;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        foreach (var beat in skillNode.interval_time ?? [])
            WaitFixedUpdate(beat, HitTarget);
        // Two fixed steps after the last beat its HitTarget has run, so mCurMonsters holds those
        // whom the last leap struck.
        if (isContinue && Parade.Has(attackerCs, skillNode))
            WaitFixedUpdate(skillNode.interval_time![^1] + Time.FixedDelta * 2, MonstersBlowUp);
        if (AlsoLandsWithHit.Has(attackerCs, skillNode))
            attackerCs.HitActionDelegate += SingleHitDamage;
        WaitFixedUpdate(efficiency_time, End);
    }

    public override void LogicUpdate()
    {
        if (IsCasterStopped)
        {
            BreakOff();
            return;
        }

        if (mCurDeltaTime >= destoryTime)
        {
            DetectionNavMesh();
            return;
        }

        Advance(mCurSkillNode!.flight_speed);
        mCurDeltaTime += logicDeltaTime;
        if (!isContinue)
            HitNew(pos!);
        if (Carries)
            Push();
    }

    public override void OnDestroyThis()
    {
        MessageMediator.RemoveListener<Vector3>(MessageMediatType.MoveJoystick, ListenJoystick);
        base.OnDestroyThis();
    }

    protected override void HitTarget()
    {
        if (attackerCs!.IsMainHero && attackerCs.mCurMobalId == HeroChaoxi)
        {
            // If the stick hasn't moved since the last beat, the old listener is still there;
            // removing it first keeps a single one.
            MessageMediator.RemoveListener<Vector3>(MessageMediatType.MoveJoystick, ListenJoystick);
            MessageMediator.AddListener<Vector3>(MessageMediatType.MoveJoystick, ListenJoystick);
        }

        // Calls 0, 1 and 2 leave the light landing, call 3 the heavy one, and call 4 begins again.
        if (Parade.Has(attackerCs, mCurSkillNode!))
            Leave(Landings[addindex++ % Landings.Length]);
        base.HitTarget();
    }

    /// <summary>The next leap goes where the stick points now.</summary>
    private void ListenJoystick(Vector3 vet)
    {
        // One message uses the listener up, even a zero one, so there is at most one turn for each
        // beat.
        MessageMediator.RemoveListener<Vector3>(MessageMediatType.MoveJoystick, ListenJoystick);
        if (vet == Vector3.Zero || attackerCs == null)
            return;
        // The stick is read relative to the camera's heading; without a main camera the angle is
        // 0.
        var way = Vector3.Transform(vet, Maths.Turn(Camera.Main is { } camera ? camera.Object.Angles.Y : 0, Vector3.UnitY));
        attackerCs.Object.Rotation = Object.Rotation = Maths.LookRotation(way, Vector3.UnitY);
    }

    private void MonstersBlowUp()
    {
        const float seconds = 1.4f;
        foreach (var unit in mCurMonsters)
        {
            if (unit.IsStanding())
                SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.BlowUp, seconds, unit, attackerCs, null, 1, true);
        }
    }
}
