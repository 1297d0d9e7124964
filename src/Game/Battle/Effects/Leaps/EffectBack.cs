/*
 * Moves the caster in each logic step and keeps the effect's object on him. The row's target state
 * picks the way: a leap against the object's forward that searches for new units as it goes, or a
 * run at one target that ends with a single hit. Init sets the time limit, and OnDestroyThis gives
 * the caster back his control and his place on the ground.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Its caster leaps backwards and hits whom he passes; or he goes at his target, and hits it on arrival.</summary>
public sealed class EffectBack : EffectTrackBase
{
    /// <summary>Nobody is kept from arriving for longer.</summary>
    private const float Patience = 2;

    private static readonly HeroSlots HitsNobody = [(MobaObjectID.HeroDifa, 2)], EndsAtHit = [(MobaObjectID.HeroPaipaixiong, 3)],
        StaysInMove = [(MobaObjectID.HeroLuosa, 1)];

    private float mCurDeltaTime;

    private bool IsAtTarget => mCurSkillNode!.target == TargetState.Need;

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        // The base ends the effect when it can't take the caster; nothing may be timed or held
        // then.
        if (IsOver)
            return;
        WaitFixedUpdate(IsAtTarget ? Patience : efficiency_time, End);
        if (IsAtTarget)
            HoldCaster();
    }

    public override void LogicUpdate()
    {
        if (IsCasterStopped)
        {
            if (attackerCs != null)
                AudioController.Instance.StopEffectSound(attackerCs);
            End();
        }
        else if (IsAtTarget)
        {
            GoAtTarget(attackerCs!);
        }
        else if ((mCurDeltaTime += logicDeltaTime) <= destoryTime)
        {
            Leap(attackerCs!);
        }
    }

    public override void OnDestroyThis()
    {
        // Undoes the hold from Init, and does nothing if the caster was never held.
        ReleaseCaster();
        SetDown(attackerCs);
        if (IsAtTarget && attackerCs != null && !StaysInMove.Has(attackerCs, mCurSkillNode!))
            attackerCs.pm?.ForceChangePrepare();
    }

    private void Leap(CharacterState caster)
    {
        var row = mCurSkillNode!;
        caster.pm!.FastMove(-Object.Forward * (logicDeltaTime * row.flight_speed), row.ignoreTerrain);
        Object.Position = caster.Object.Position;
        // A row with beats of its own doesn't strike along the way.
        if (row.interval_time is { Length: > 0 } || HitsNobody.Has(caster, row))
            return;
        GetCommonDamageRange(pos!);
        Hit(mCurMonsters);
        // The hit itself may have ended the effect, hence the last check.
        if (mCurMonsters.Count == 0 || !EndsAtHit.Has(caster, row) || IsOver)
            return;
        caster.ResetBtnCD(caster);
        End();
    }

    private void GoAtTarget(CharacterState caster)
    {
        if (!mHitTargetCs.IsStanding())
        {
            End();
            return;
        }

        var row = mCurSkillNode!;
        var way = (mHitTargetCs.Object.Position - caster.Object.Position) with { Y = 0 };
        // Measured on the ground to the edge of the target's body: 3 away with a radius of 0.5
        // leaves 2.5. At or below 0 he is there already, and skipping the move also avoids
        // dividing by a zero length.
        var left = way.Length() - GetTargetRadius(mHitTargetCs);
        caster.Object.FaceTo(mHitTargetCs.Object.Position);
        if (left > 0)
            caster.pm!.FastMove(way / way.Length() * MathF.Min(left, logicDeltaTime * row.flight_speed), row.ignoreTerrain);
        Object.Position = caster.Object.Position;
        // Compares the distance from before the move: if one step covered it, he has arrived and
        // hits in this same step.
        if (left > logicDeltaTime * row.flight_speed)
            return;
        HitOne(mHitTargetCs, characterData!);
        End();
    }
}
