/*
 * Init starts Begin at once or after releaseDelay, and Begin settles what strikes: the beats, the
 * caster's hit event or the movement itself. LogicUpdate then takes one of two ways at each step.
 * RunToTarget heads for a point fixed at the start and gives up when its time is over; RunAhead
 * follows the forward direction until destoryTime, then waits for the end booked at
 * efficiency_time. OnDestroyThis adds the last effects of certain rows and releases the caster
 * before the base class drops the hit listener.
 */
using System.Numerics;
using Harbour.Engine;
using static Harbour.Game.MobaObjectID;

namespace Harbour.Game;

/// <summary>A charge straight ahead, or up to its target. It strikes whom it meets, or at its beats.</summary>
public sealed class EffectForward : EffectCharge
{
    private const long BossStroke = 305003603, BossBlade = 305004003, GuestStroke = 307000005, Double = 3010035041,
        Lather = 401005300;
    private const float PulseSeconds = 0.3f, Patience = 0.5f;

    private static readonly HeroSlots LandsWithHit = [(HeroDifa, 2)], Pounces = [(HeroPaipaixiong, 3)], Slower = [(HeroMori, 1)];
    private static readonly HeroSlots StrikesAtEnd = [(HeroJunTuan, 4)], RunsToBarber = [(HeroLuosa, 1)];

    private bool isReachTarget, isDelay, isArrived;
    private Vector3 _Target;
    private float longest;

    /// <summary>Pulses so far of a charge that carries units along; the next of the jumps that have an effect each.</summary>
    private int count, HitCount = 1;

    private bool IsTargeted => mCurSkillNode!.target == TargetState.Need;

    private bool StrikesWithHit => LandsWithHit.Has(attackerCs, mCurSkillNode!) || mCurSkillNode!.skill_id == BossStroke;

    private bool IsHurdling => mCurSkillNode!.site == 3 && attackerCs!.GetMobaName() == "gw_056";

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        if (skillNode.releaseDelay > 0)
            WaitFixedUpdate(skillNode.releaseDelay, () => Begin(skillNode, targetTrans, thisTrans, action));
        else
            Begin(skillNode, targetTrans, thisTrans, action);
    }

    public override void LogicUpdate()
    {
        if (IsCasterStopped)
            BreakOff();
        else if (IsTargeted)
            RunToTarget();
        else
            RunAhead();
    }

    public override void OnDestroyThis()
    {
        if (attackerCs != null && mCurSkillNode is { } row)
        {
            if (Pounces.Has(attackerCs, row))
                Land(attackerCs);
            if (row.skill_id == BossBlade)
                Leave("skill3_2");
            ReleaseCaster();
            if (IsTargeted && !attackerCs.isDie && !RunsToBarber.Has(attackerCs, row))
                attackerCs.pm?.ForceChangePrepare();
        }

        base.OnDestroyThis();
    }

    protected override void SingleHitDamage(long skillId)
    {
        base.SingleHitDamage(skillId);
        // Arrive doesn't end this row, so its hit has to. The row is compared too, because the
        // listener hears the caster's other skills as well.
        if (skillId == BossStroke && mCurSkillNode!.skill_id == BossStroke)
            End();
    }

    protected override void HitTarget()
    {
        if (!IsHurdling)
        {
            base.HitTarget();
            return;
        }

        mAllMonsters.Clear();
        OpenDelay(PulseSeconds);
        // HitCount starts at 1, so the jumps leave skill3_1, skill3_2 and so on, and each strikes
        // around its own landing. If none could be made, nobody is struck and the number stays.
        if (Leave("skill3_" + HitCount) is not { } landing)
            return;
        HitNew(landing.ChildCount > 0 ? landing.GetChild(0) : landing);
        HitCount++;
    }

    private void Begin(SkillNode row, SceneObject? target, SceneObject? caster, VoidResult? action)
    {
        base.Init(row, target, caster, action);
        if (IsOver || attackerCs == null)
            return;
        // Rows that strike with the caster's hit get no beats, or both would strike.
        if (isContinue && !StrikesWithHit)
        {
            foreach (var beat in row.interval_time!)
                WaitFixedUpdate(beat, HitTarget);
        }

        // A targeted row normally ends through RunToTarget. GuestStroke gets a booked end as well,
        // since Arrive returns early for it.
        if (!IsTargeted || row.skill_id == GuestStroke)
            WaitFixedUpdate(efficiency_time, End);
        if (row.skill_id == Double)
            TurnToPlace(attackerCs.Object);
        if (StrikesWithHit || row.skill_id is GuestStroke or Double)
            attackerCs.HitActionDelegate += SingleHitDamage;
        if (IsTargeted)
            Hold(row);
    }

    /// <summary>Until he is there he does nothing else.</summary>
    private void Hold(SkillNode row)
    {
        var caster = attackerCs!;
        // The place is read once, so a target that walks off later isn't followed. Without a
        // living target it is the caster's own place.
        _Target = (mHitTargetCs.Alive() ?? caster).Object.Position;
        // A way of 6 at speed 12 takes 0.5 seconds, and with Patience he has 1 second before
        // RunToTarget breaks off.
        longest = row.flight_speed > 0 ? Vector3.Distance(caster.Object.Position, _Target) / row.flight_speed + Patience
            : Patience;
        if (RunsToBarber.Has(caster, row))
            caster.pm?.ReachTarget(false);
        HoldCaster();
    }

    /// <summary>One actor's charge begins where it was aimed, and he follows it.</summary>
    private void TurnToPlace(SceneObject caster)
    {
        SetPosition();
        if (GroundView.Flat(Object.Position - caster.Position) is var way && way != Vector3.Zero)
            caster.Rotation = Object.Rotation = Maths.LookRotation(way, Vector3.UnitY);
    }

    private void RunAhead()
    {
        var (caster, row) = (attackerCs!, mCurSkillNode!);
        // This hero stops at the step after one that struck somebody, as mCurMonsters still holds
        // them.
        if (caster.mCurMobalId == HeroSiwangqishi && mCurMonsters.Count > 0)
        {
            End();
            return;
        }

        if (isDelay)
            return;
        if (mCurDeltaTime <= destoryTime)
        {
            Advance(row.flight_speed - (Slower.Has(caster, row) ? 1.1f : 0));
            StrikeOnTheWay(caster, row);
        }
        else if (!isArrived)
        {
            // RunAhead goes on being called after the way is over; the flag lets this part run
            // once.
            isArrived = true;
            if (StrikesAtEnd.Has(caster, row))
                StrikeLater();
            DetectionNavMesh();
        }

        mCurDeltaTime += logicDeltaTime;
    }

    private void StrikeOnTheWay(CharacterState caster, SkillNode row)
    {
        if (isContinue || StrikesWithHit)
        {
            // A pulse is due when the time reaches count * PulseSeconds: at 0, 0.3, 0.6 and so on.
            // Whoever carries nobody along is left to the beats or the hit event.
            if (!Carries || mCurDeltaTime < count * PulseSeconds)
                return;
            GetCommonDamageRange(pos!.Position);
            Hit(mCurMonsters);
            Push();
            count++;
            return;
        }

        // This hero strikes nobody on his way; for the row in StrikesAtEnd, StrikeLater does it on
        // arrival.
        if (caster.mCurMobalId == HeroJunTuan)
            return;
        HitNew(pos!);
        // A pounce ends with the first step that strikes somebody, and OnDestroyThis then calls
        // Land.
        if (!Pounces.Has(caster, row) || mCurMonsters.Count == 0)
            return;
        caster.ResetBtnCD(caster);
        End();
    }

    /// <summary>Those at the end of the way are struck a moment after he has stopped.</summary>
    private void StrikeLater()
    {
        const float seconds = 0.2f;
        // The units are chosen now and struck 0.2 seconds later, so mCurMonsters must not be
        // refilled in between.
        GetCommonDamageRange(pos!);
        WaitFixedUpdate(seconds, JunTuan4skillDamage);
    }

    private void JunTuan4skillDamage() => Hit(mCurMonsters);

    private void RunToTarget()
    {
        var (caster, row) = (attackerCs!, mCurSkillNode!);
        Object.Position = caster.Object.Position;
        if (isReachTarget)
            return;
        mCurDeltaTime += logicDeltaTime;
        if (mHitTargetCs == null || mCurDeltaTime > longest)
        {
            BreakOff();
            return;
        }

        caster.Object.FaceTo(_Target);
        var way = _Target - caster.Object.Position;
        // He stops at the target's edge: 5 away with a radius of 0.5 leaves 4.5. Capping the step
        // at what is left keeps him from running past it.
        var left = way.Length() - GetTargetRadius(mHitTargetCs);
        if (left <= 0.01f)
            Arrive(caster, row, mHitTargetCs);
        else if (!isDelay)
            caster.pm?.FastMove(Vector3.Normalize(way) * MathF.Min(left, logicDeltaTime * row.flight_speed), row.ignoreTerrain);
    }

    private void Arrive(CharacterState caster, SkillNode row, CharacterState target)
    {
        // These two strike in SingleHitDamage, so arriving neither strikes nor ends; later steps
        // come here again until the hit or the time ends it.
        if (row.skill_id is BossStroke or GuestStroke)
            return;
        isReachTarget = true;
        if (RunsToBarber.Has(caster, row))
        {
            // Only a Lather that the caster put on himself counts. It chooses the effect ending in
            // _2_2, otherwise the one ending in _1_2.
            var isLathered = SkillBuffManager.GetInst().GetSkillBuffListByCs(caster)
                .Exists(buff => buff.id == Lather && buff.attacker == caster);
            Leave($"skill{row.site}_{(isLathered ? 2 : 1)}_2");
            caster.pm?.ReachTarget(true);
            HitNew(pos!);
        }
        else if (row.skill_id != BossBlade)
        {
            mCurMonsters.Clear();
            mCurMonsters.Add(target);
            Hit(mCurMonsters);
        }

        End();
    }

    private void Land(CharacterState caster)
    {
        const float seconds = 0.1f;
        var landing = Leave("skill3_2");
        caster.pm?.ReachTarget(true);
        // The effect is already ending, so CDTimer makes the later call, and the caster is checked
        // again because he may be gone by then.
        if (landing != null)
            CDTimer.GetInstance().AddCD(seconds, (_, _) => caster.Alive()?.pm?.ReachTarget(false));
    }

    /// <summary>He stands still for a moment; that doesn't shorten his way.</summary>
    private void OpenDelay(float seconds)
    {
        isDelay = true;
        WaitFixedUpdate(seconds, () => isDelay = false);
    }
}
