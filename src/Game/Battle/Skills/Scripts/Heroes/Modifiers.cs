/*
 * Changes how single skills are released or paid for, mostly in the MagicAnimatorAttack methods,
 * which run with the key of the effect to release. A skill that needs no change in aiming calls
 * Attack; the others call Aim, stop when it gives no row, and then do the release or movement
 * themselves. Costs in health are taken after the skill has been accepted or carried out, and an
 * amount that rounds down to zero is not charged.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Heroes whose skills go off with something added: a price, a leap, luck.

/// <summary>Pavo's skills are stronger three times in ten.</summary>
public sealed class LanpangAttack(CharacterState cs) : HeroAttack(cs)
{
    private const float Luck = 0.3f, Shown = 2;

    protected override void MagicAnimatorAttack1(SkillNode skillNode, string key) => Cast(key);

    protected override void MagicAnimatorAttack2(SkillNode skillNode, string key) => Cast(key);

    protected override void MagicAnimatorAttack3(SkillNode skillNode, string key) => Cast(key);

    protected override void MagicAnimatorAttack4(SkillNode skillNode, string key)
    {
        // The flag has to be up while AddBuffManager runs and is lowered before Attack, so luck
        // strengthens the buffs of this skill and not its blow. Without luck no buffs are added at
        // all.
        if (TryStrengthen())
        {
            thisCs.AddBuffManager(skillNode, thisCs, WorthOf(skillNode));
            thisCs.isStrengthenSkill = false;
        }

        Attack(key);
    }

    private void Cast(string key)
    {
        // The result isn't needed: the flag it may raise stays up for the Attack that follows.
        TryStrengthen();
        Attack(key);
    }

    private bool TryStrengthen()
    {
        // A draw of 0.29 strengthens, one of 0.3 doesn't. On a miss the flag is left as it was.
        if (Chance.Value >= Luck)
            return false;
        Show("buff", thisCs.mHeadPoint, Shown);
        return thisCs.isStrengthenSkill = true;
    }
}

/// <summary>Ulla's third skill costs a fifth of her health.</summary>
public sealed class JunTuanAttack(CharacterState cs) : HeroAttack(cs)
{
    private const float Price = 0.2f;

    protected override void MagicNaturalAttack3(SkillNode skillNode)
    {
        // Paid only if the cast was accepted. The fifth is of her present health with fractions
        // cut, so 1004 costs 200 and 4 costs nothing, and the price alone can't take all she has.
        if (Skill(skillNode) && (int)(thisCs.currentHp * Price) is > 0 and var cost)
            thisCs.Hp(cost, HUDType.DamageEnemy, false, null, false);
    }
}

/// <summary>Tallow gives of his own health with his second skill.</summary>
public sealed class ShenlingAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicNaturalAttack3(SkillNode skillNode) => CastAtOnce(skillNode);

    protected override void MagicAnimatorAttack1(SkillNode skillNode, string key)
    {
        // The firing point is chosen here instead of by PointOf: none when isFiringPoint is 0,
        // otherwise emissionPoint1.
        if (Aim(key) is { } row)
            Release(key, row.isFiringPoint == 0 ? null : thisCs.emissionPoint1);
    }

    protected override void MagicAnimatorAttack2(SkillNode skillNode, string key)
    {
        Attack(key);
        // The cost is the final value of the skill's buff 0, reckoned with himself as the
        // receiver. It is taken after Attack, and also when there was no target.
        if ((int)thisCs.GetFinalBuffValue(skillNode, thisCs, WorthOf(skillNode), 0) is > 0 and var cost)
            thisCs.Hp(cost, HUDType.DamagePlayer, false, null, false);
    }
}

/// <summary>Marzipan doesn't turn for her second skill.</summary>
public sealed class BaiHuAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicAnimatorAttack2(SkillNode skillNode, string key)
    {
        if (Aim(key, turns: false) is { } row)
            Release(key, PointOf(row));
    }
}

/// <summary>Fenno's fourth skill dashes through its target before each strike.</summary>
public sealed class JianshengAttack(CharacterState cs) : HeroAttack(cs)
{
    private const float Aside = 0.3f, TurnsAfter = 0.2f;

    protected override void MagicAnimatorAttack4(SkillNode skillNode, string key)
    {
        if (Aim(key) is not { } row)
            return;
        // Without a living target there is no dash, but the strike below is still released.
        if (thisCs.attackTarget.Alive() is { } target)
        {
            // Up to 0.3 to either side on X and Z, drawn anew for each strike; the height isn't
            // changed.
            var beside = new Vector3(Chance.Range(-Aside, Aside), 0, Chance.Range(-Aside, Aside));
            thisCs.pm!.FastMove(target.Object.Position - thisCs.Object.Position + beside, true);
            thisCs.StartRoutine(thisCs.SetJSS1Offset(target, TurnsAfter));
        }

        Release(key, PointOf(row));
    }
}

/// <summary>Siskin leaps, and strikes as she lands.</summary>
public sealed class YinciAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicAnimatorAttack4(SkillNode skillNode, string key)
    {
        // Aim is called for its choice of target and as a check; its row isn't used, since nothing
        // is released here.
        if (Aim(key) is null)
            return;
        if (thisCs.attackTarget != null)
            thisCs.SetYinciS4Pos();
        // Set here because no Attack is called that could do it. It becomes null when there is no
        // target.
        thisCs.LastAttack = thisCs.attackTarget;
    }
}
