/*
 * Hit receives the covered units and settles how much each takes and when. It first asks whether
 * the strike may happen, then applies the share of the current beat, and only then looks at the
 * caster's hero and skill site. Most branches end in HitOne with a changed copy of characterData,
 * or in base.Hit at once or after a delay. RepeatDamage stands apart: Init schedules it, and it
 * works from the XukongSkill4 list.
 */
using Harbour.Engine;
using static Harbour.Game.MobaObjectID;

namespace Harbour.Game;

// What the strike does to those whom it covers. Heroes differ here; the first rule that fits decides.
public partial class EffectAOECenter
{
    private const long YinciHammer = 302302701, ChargedScream = 3010023071;
    private const float Execution = 0.25f;

    private static readonly HeroSlots NeedsMovement = [(HeroBingnv, 4), (HeroHuonv, 4)];

    /// <summary>Seconds until the strike lands on those who stood there.</summary>
    private static readonly Dictionary<(MobaObjectID Hero, int Site), float> Delays = new()
    {
        [(HeroPaipaixiong, 1)] = 0.3f, [(HeroBingnv, 2)] = 0.2f, [(HeroShawang, 2)] = 0.5f, [(HeroShangjinlieren, 3)] = 0.3f,
        [(HeroTongkunvwang, 3)] = 0.3f, [(HeroYinci, 3)] = 0.3f, [(HeroShengqi, 4)] = 0.8f, [(HeroLuosa, 3)] = 0.6f,
        [(HeroFengHuang, 1)] = 0.6f,
    };

    public override void Hit(List<CharacterState> monsters)
    {
        var row = mCurSkillNode!;
        // The && binds tighter than the ||: the movement is asked only for the slots in
        // NeedsMovement. For those a missing pm also stops the strike, since null is not true.
        if (attackerCs == null || NeedsMovement.Has(attackerCs, row) && attackerCs.pm?.CheckPlayerSkillState() != true)
            return;
        // A beat with a share other than 1 ends here and skips the hero rules below. With shares
        // of 0.5 and 1, the first beat goes through Worth(0.5) and the second falls through to the
        // switch.
        if (row.damage_ratio is { } shares && mCdIndex < shares.Length && shares[mCdIndex] != 1)
        {
            HitAll(monsters, Worth(shares[mCdIndex]));
            return;
        }

        var caster = attackerCs;
        switch (caster.mCurMobalId, row.site)
        {
            case (HeroLuosa, 4):
                foreach (var unit in monsters)
                    HitOne(unit, WorthAgainstWounded(unit));
                break;
            case (HeroFuwang, 4):
                foreach (var unit in monsters)
                    Execute(unit, caster);
                break;
            case (HeroFuwang, 3) when caster.isHitPassive:
                HitAll(monsters, WorthOf(caster.mPassiveValue));
                break;
            case (HeroYingmo, 4) when row.skill_id == ChargedScream:
                // The share grows with the charge and stops at 1: with cooling 4, a charge of 3
                // seconds gives 0.75 and one of 6 gives 1. The check for zero cooling avoids a
                // division by zero.
                HitAll(monsters, Worth(row.cooling > 0 ? MathF.Min(caster.chargeTime, row.cooling) / row.cooling : 1));
                break;
            case (HeroKulouwang, 4):
                // The caster joins a new list and so takes the strike too; the list passed in
                // stays as it was.
                base.Hit([.. monsters, caster]);
                break;
            // This pattern fits any slot, so it must stay below the named cases: one of those
            // would win over an entry in Delays.
            case var slot when Delays.TryGetValue(slot, out var delay):
                // A copy is needed because the next search refills the shared list before the
                // delay is over.
                HitLater([.. monsters], delay);
                break;
            default:
                if (row.skill_id == YinciHammer)
                    HitLater([.. monsters], 0.5f);
                else if (IsBoss("boss_029", 3))
                    Crush(monsters, caster);
                else
                    base.Hit(monsters);
                break;
        }
    }

    private void HitAll(List<CharacterState> monsters, CharacterData worth)
    {
        // Counting by index lets the list change during HitOne, where a foreach would throw.
        for (var i = 0; i < monsters.Count; i++)
            HitOne(monsters[i], worth);
    }

    private void HitLater(List<CharacterState> monsters, float delay) => WaitFixedUpdate(delay, () => base.Hit(monsters));

    private CharacterData WorthOf(float damage)
    {
        // characterData serves the whole effect, so the changed damage goes into a clone and does
        // not carry over to other units or beats.
        var worth = characterData!.Clone();
        worth.skill_Damage = damage;
        return worth;
    }

    private CharacterData WorthAgainstWounded(CharacterState unit)
    {
        // Lost health in percent, rounded up: 200 left of 300 gives 34. A maxHp of 0 counts as
        // nothing lost.
        var lost = unit.maxHp == 0 ? 0 : MathF.Ceiling((unit.maxHp - unit.currentHp) * 100f / unit.maxHp);
        return WorthOf(mCurSkillNode!.GetSkillBattleValueByLuosa(characterData, lost));
    }

    /// <summary>Heroes below a quarter of their health fall. If the player's hero did that, all skills are ready again.</summary>
    private void Execute(CharacterState unit, CharacterState caster)
    {
        if (!BattleUtil.IsHeroTarget(unit))
        {
            HitOne(unit, characterData!);
            return;
        }

        CharacterState.LiveEvent reward = _ =>
        {
            if (caster.IsMainHero)
                caster.ResetBtnCD(caster);
        };
        // Attached for this one blow only, so a death from another cause before or after it brings
        // no reward.
        unit.OnFuWangDead += reward;
        // Strictly below: of 1000 health, 249 is near death and 250 is not. It is read before the
        // blow, which changes currentHp.
        var isNearDeath = unit.currentHp < unit.maxHp * Execution;
        HitOne(unit, isNearDeath ? WorthOf(unit.currentHp) : characterData!, isNearDeath);
        unit.OnFuWangDead -= reward;
    }

    /// <summary>A share of what health they have: more for those on whom it lands.</summary>
    private static void Crush(List<CharacterState> monsters, CharacterState caster)
    {
        const float near = 0.5f;
        foreach (var unit in monsters)
        {
            // At 800 health a unit within 0.5 of the caster loses 600, one further off 400. The
            // share is of current health and the cast rounds down, so a unit with 1 health loses
            // nothing.
            var share = BattleUtil.V3ToV2Dis(unit.Object.Position, caster.Object.Position) < near ? 0.75f : 0.5f;
            unit.Hp((int)(unit.currentHp * share), HUDType.DamageEnemy, false, null, false);
        }
    }

    /// <summary>Shortly before its end, everybody takes again what the strike has cost them.</summary>
    private void RepeatDamage()
    {
        foreach (var (unit, damage) in XukongSkill4)
        {
            if (unit.IsStanding())
                unit.Hp((int)damage, HUDType.DamagePlayer, true, attackerCs, false);
        }

        // Emptied so that the same damage is not taken a second time.
        XukongSkill4.Clear();
    }
}
