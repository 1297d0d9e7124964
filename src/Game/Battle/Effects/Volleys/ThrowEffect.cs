/*
 * Moves itself along an arc from the caster's shoulder to a fixed end point, then does its harm
 * once. Init settles both points and the flight time, LogicUpdate advances age and the position,
 * and Land hits and ends the effect. The axe is the exception: Land leaves a resting look behind,
 * and the effect lives on until efficiency_time is over or its caster no longer stands. While it
 * lives, the caster's mEffectPos points at it.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Thrown from behind the shoulder, over the heads of everybody, to where it was aimed. It bursts as it lands.</summary>
public sealed class ThrowEffect : EffectTrackBase
{
    private const float Depth = 1;

    /// <summary>
    /// In the caster's own space, so they turn with him: up and behind, for one hero also to the
    /// side.
    /// </summary>
    private static readonly Vector3 Shoulder = new(0, 0.4f, -0.5f), LanpangShoulder = new(-0.18f, 0.4f, -0.5f);

    private Vector3 startPoint, endPoint;
    private float age;
    private bool isThrow;

    /// <summary>One hero throws his axe first, and leaps after it: it stays where it has landed.</summary>
    private bool isAxe;
    private SceneObject? axe;

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        isAxe = attackerCs.mCurMobalId == MobaObjectID.HeroFuwang;
        if (isAxe)
        {
            attackerCs.mEffectPos = Object;
            WaitFixedUpdate(skillNode.efficiency_time, End);
        }

        var caster = attackerCs.Object;
        startPoint = caster.ToWorld(attackerCs.mCurMobalId == MobaObjectID.HeroLanpang ? LanpangShoulder : Shoulder);
        endPoint = WarnedPlace ?? FindEnd(attackerCs, skillNode);
        // A warned place is reached in the same time however near it is: max_fly 6 at speed 3
        // takes 2 seconds, even over a distance of 3.
        var way = WarnedPlace is not null ? skillNode.max_fly : Vector3.Distance(startPoint, endPoint);
        // With no speed the time is 0, so the first update lands it and the division by
        // destoryTime below is never reached.
        destoryTime = skillNode.flight_speed > 0 ? way / skillNode.flight_speed : 0;
        Object.Position = startPoint;
        isThrow = true;
        BeginLooksHere();
    }

    public override void LogicUpdate()
    {
        if (isAxe && (!attackerCs.IsStanding()))
            End();
        if (!isThrow || IsOver)
            return;
        age += logicDeltaTime;
        if (age >= destoryTime)
        {
            (Object.Position, isThrow) = (endPoint, false);
            Land();
            return;
        }

        // The arc turns about a point 1 below the middle of the way, which makes it bulge upwards.
        // Level ends 2 apart give arms of 1.41, so the top is about 0.41 above the straight line.
        var middle = (startPoint + endPoint) / 2 - new Vector3(0, Depth, 0);
        Object.Position = middle + Arc(startPoint - middle, endPoint - middle, age / destoryTime);
    }

    public override void OnDestroyThis()
    {
        EffectPool.Instance.Despawn(axe, true);
        // Cleared only if it still points here, so a place set by another effect in the meantime
        // survives.
        if (isAxe && attackerCs != null && attackerCs.mEffectPos == Object)
            attackerCs.mEffectPos = null;
    }

    /// <summary>A way between two directions that turns evenly, and grows or shrinks on the way.</summary>
    private static Vector3 Arc(Vector3 from, Vector3 to, float share)
    {
        // Rounding can push the product just past 1, where Acos would give NaN.
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(from), Vector3.Normalize(to)), -1, 1));
        var sine = MathF.Sin(angle);
        // Directions in one line have a sine near 0, and dividing by it would blow up; a straight
        // way serves instead.
        if (sine < 1e-3f)
            return Vector3.Lerp(from, to, share);
        var length = float.Lerp(from.Length(), to.Length(), share);
        return (Vector3.Normalize(from) * MathF.Sin((1 - share) * angle) + Vector3.Normalize(to) * MathF.Sin(share * angle))
            * (length / sine);
    }

    /// <summary>It lands on the ground: at the target's feet, or where it was aimed.</summary>
    private Vector3 FindEnd(CharacterState caster, SkillNode row) => mHitTargetCs != null ? mHitTargetCs.Object.Position
        : hit != null ? hit.Position : caster.Object.Position + Object.Forward * GetJoystickTargetPosZ(row.max_fly);

    private void Land()
    {
        var row = mCurSkillNode!;
        // For this one skill Bomb gets the row, and no Hit follows from here.
        if (attackerCs != null && attackerCs.GetMobaName() == "gw_296" && row.site == 3)
        {
            Bomb(row, Object);
        }
        else
        {
            Bomb(Object);
            GetCommonDamageRange(pos!);
            Hit(mCurMonsters);
        }

        if (attackerCs != null && attackerCs.mCurMobalId == MobaObjectID.HeroLanpang)
            attackerCs.isStrengthenSkill = false;
        if (isAxe)
            Stick(row);
        else
            End();
    }

    private void Stick(SkillNode row)
    {
        GetComponent<EffectPlayer>()?.Clear();
        axe = BattleUtil.AddEffectTo($"{mResourceRoot}skill{row.site}_rest", Object, "", row, attackerCs);
        if (axe == null)
            return;
        // No longer a child of this object, so OnDestroyThis has to despawn it by itself.
        axe.SetParent(EffectManager.EffectNip);
        axe.Active = true;
    }
}
