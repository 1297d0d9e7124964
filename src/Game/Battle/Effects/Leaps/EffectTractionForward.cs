/*
 * Sends an anchor ahead and moves the caster after it. One skill id starts with the flight; all
 * others dash at once. Fly leads to Land, which sets a pause and the length of the dash, and Dash
 * ends the effect when that time is used up. Meanwhile Meet looks for a first unit at the anchor
 * at each step until it has found one. The flags isFlying and isWaiting tell the phases apart, and
 * the dash runs only when both are false.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// An anchor on a chain: its caster draws herself along to it. It strikes around the first unit that it meets, and stays there.
/// What one sees of it is where it is.
/// </summary>
public sealed class EffectTractionForward : EffectTrackBase
{
    private const long ThrowsFirst = 301002704;
    private const float maoFlyspeed = 8, Pause = 0.3f, MaoSize = 0.25f, StunSeconds = 1, SplashSeconds = 2;

    private static readonly HeroSlots Splashes = [(MobaObjectID.HeroChaoxi, 1)];

    private float mCurDeltaTime, maoflydis;
    private bool isFlying, isWaiting, hasMet;

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        isFlying = skillNode.skill_id == ThrowsFirst;
        // Each entry is a moment after the cast at which the units around the caster are struck; a
        // row without a list has none.
        foreach (var beat in skillNode.interval_time ?? [])
            WaitFixedUpdate(beat, () => HitAround(attackerCs, true));
        // Casts that need a target go without the time limit and the hold below; they end with the
        // dash or when the caster is stopped.
        if (skillNode.target == TargetState.Need)
            return;
        WaitFixedUpdate(efficiency_time, End);
        HoldCaster();
    }

    public override void LogicUpdate()
    {
        if (IsCasterStopped)
        {
            if (attackerCs != null)
                AudioController.Instance.StopEffectSound(attackerCs);
            End();
            return;
        }

        // The order matters: Meet looks from where Fly has just put the anchor, and a landing in
        // this step sets isWaiting before the dash is considered.
        if (isFlying)
            Fly();
        if (!hasMet)
            Meet();
        if (!isFlying && !isWaiting && !IsOver)
            Dash(attackerCs!);
    }

    public override void OnDestroyThis()
    {
        ReleaseCaster();
        SetDown(attackerCs);
    }

    private void Fly()
    {
        var reach = mCurSkillNode!.max_fly;
        // The last step is cut to what the line still allows. With a max_fly of 5 and steps of
        // 0.02 s it moves 0.16 each time, 31 times to 4.96, and then 0.04. The small tolerance
        // below absorbs rounding in the sum.
        var step = MathF.Min(maoFlyspeed * logicDeltaTime, reach - maoflydis);
        maoflydis += step;
        Object.Position += Object.Forward * step;
        if (maoflydis >= reach - 1e-3f)
            Land();
    }

    /// <summary>The anchor lies: a moment later the caster goes after it, no further than it flew.</summary>
    private void Land()
    {
        (isFlying, isWaiting) = (false, true);
        // Turns the distance flown into the time of the dash: 4 units at a flight_speed of 10 give
        // 0.4 s. Without a flight the value from before stays in force.
        destoryTime = maoflydis / mCurSkillNode!.flight_speed;
        Splash("_02", Object.Position);
        WaitFixedUpdate(Pause, () => isWaiting = false);
    }

    private void Meet()
    {
        if (GetTargetByCondition(CheckHitCondition_NotNeedCsTar, MaoSize, Object, AoeType.CircleAoe).Count == 0)
            return;
        hasMet = true;
        // Meeting somebody cuts the flight short, and so the dash as well, since maoflydis stops
        // growing here.
        if (isFlying)
            Land();
        HitAround(this, true);
    }

    private void Dash(CharacterState caster)
    {
        // Counts only while dashing, so flight and pause take nothing from the dash.
        mCurDeltaTime += logicDeltaTime;
        if (mCurDeltaTime <= destoryTime)
        {
            caster.pm?.FastMove(Object.Forward * (mCurSkillNode!.flight_speed * logicDeltaTime), mCurSkillNode.ignoreTerrain);
            return;
        }

        if (Splashes.Has(caster, mCurSkillNode!))
        {
            Splash("_01", caster.Object.Position);
            HitAround(caster, false);
        }

        if (!IsOver)
            End();
    }

    /// <summary>Each time it may strike the same units again. The first of them is stunned, if it stuns.</summary>
    private void HitAround(Component? middle, bool isStunning)
    {
        if (middle == null)
            return;
        mAllMonsters.Clear();
        GetCommonDamageRange(middle.Object);
        // Stunned before the blow, and only if still alive; the closing strike of Dash passes
        // false and stuns nobody.
        if (isStunning && mCurMonsters.Count > 0 && !mCurMonsters[0].isDie)
            SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Dizzy, StunSeconds, mCurMonsters[0], attackerCs, null,
                1, true);
        Hit(mCurMonsters);
    }

    private void Splash(string name, Vector3 place)
    {
        if (!Splashes.Has(attackerCs, mCurSkillNode!)
            || BattleUtil.AddEffectTo($"{mResourceRoot}skill1{name}", Object, "", null, null) is not { } splash)
            return;
        // Taken from the anchor and given its own time, so that it stays where it was put while
        // the anchor goes on or ends.
        splash.SetParent(EffectManager.EffectNip);
        splash.Position = place with { Y = attackerCs!.Object.Position.Y };
        SetLooks(splash, null, null);
        splash.Active = true;
        EffectPool.Instance.Despawn(splash, SplashSeconds, true);
    }
}
