/*
 * Keeps an area on its caster for as long as the caster stands. Play shows it and has Guard hook
 * the caster's shield and attack handlers or create presence, where the circle needs them. Each
 * LogicUpdate then follows the caster, moves it for charges and dashes, and updates presence;
 * OnDestroyThis unhooks everything.
 */
using System.Numerics;
using Harbour.Engine;
using static Harbour.Game.MobaObjectID;

namespace Harbour.Game;

/// <summary>An area that goes with its caster. For some it is their shield, and does something when that goes.</summary>
public sealed partial class EffectCircle : EffectAOECenter
{
    private const float delayTime = 0.5f, ChargeDelay = 1;

    private static readonly HeroSlots StaysWhereItStruck = [(HeroXiongmao, 1), (HeroFuwang, 3)], Dashes = [(HeroJumo, 1)];

    private float mCurDeltaTime;

    public override void LogicUpdate()
    {
        base.LogicUpdate();
        // The base update may have ended the effect already.
        if (IsOver)
            return;
        if (!attackerCs.IsStanding())
        {
            End();
            return;
        }

        Follow(attackerCs);
        mCurDeltaTime += logicDeltaTime;
        if (IsBoss("boss_041", 3) && mCurDeltaTime > ChargeDelay && mHitTargetCs != null)
            attackerCs.pm?.FastMove(attackerCs.Object.Forward * (logicDeltaTime * mCurSkillNode!.flight_speed), false);
        if (Dashes.Has(attackerCs, mCurSkillNode!) && attackerCs.pm?.GetCurrentState() == SkillStatus.skill1)
            Dash(attackerCs);
        if (presence is not null)
            presence.Update(GetDamageTarget());
    }

    public override void OnDestroyThis()
    {
        base.OnDestroyThis();
        if (attackerCs != null)
        {
            // Removing a handler that Guard never added changes nothing, so its conditions needn't
            // be repeated here.
            attackerCs.OnShieldOff -= DestoryShieldOff;
            attackerCs.OnBeAttack -= AddSlowToAttacker;
        }

        presence?.End();
    }

    /// <summary>Up to where arms reach.</summary>
    public override float GetTargetRadius(CharacterState target) =>
        target.GetComponent<NavigationAgent>() is { } agent ? agent.Height : target.cc.Alive()?.Radius ?? 0;

    protected override void Play()
    {
        ShowAtCaster();
        base.Play();
        if (!IsOver && !attackerCs!.isDie)
            Guard(attackerCs);
    }

    private void Follow(CharacterState caster)
    {
        // These turn with the caster too, but only until isHitAction is set; from then on they
        // stay put.
        var strikesOnce = StaysWhereItStruck.Has(caster, mCurSkillNode!);
        if (strikesOnce && isHitAction)
            return;
        Object.Position = caster.Object.Position;
        if (strikesOnce)
            Object.Rotation = caster.Object.Rotation;
    }

    /// <summary>The shorter the way that is left, the slower; without a target straight ahead.</summary>
    private void Dash(CharacterState caster)
    {
        if (mCurDeltaTime > delayTime)
        {
            DetectionNavMesh();
            return;
        }

        var way = caster.Object.Forward;
        if (mHitTargetCs != null)
        {
            way = (mHitTargetCs.Object.Position - caster.Object.Position) with { Y = 0 };
            // Stops at the target's edge: 5 away with radius 1 leaves 5 * (1 - 1/5) = 4. The 0.01
            // keeps a zero distance from dividing by zero.
            way *= MathF.Max(0, 1 - GetTargetRadius(mHitTargetCs) / MathF.Max(way.Length(), 0.01f));
        }

        // A share of what is left: dist 2 and a tick of 0.05 give 0.05 * 2 / 0.5 = 0.2 of it. The
        // cap of 1 prevents overshooting.
        caster.pm!.FastMove(way * MathF.Min(1, logicDeltaTime * mCurSkillNode!.dist / delayTime), true);
    }
}
