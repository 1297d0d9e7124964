/*
 * Overrides the cast of a single skill in each hero so that it goes through CastAtOnce, which
 * returns whether the cast took place. Where a skill does more, that result is checked first, so a
 * refused cast changes nothing. Two of the heroes also raise a passivity flag on their character
 * for the skill's efficiency_time and keep the timer that lowers it, so that a new cast can
 * replace it.
 */
namespace Harbour.Game;

// Heroes with one skill that needs no movement: it goes off at once, and they go on with what they do.

public sealed class BingnvAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicNaturalAttack3(SkillNode skillNode) => CastAtOnce(skillNode);
}

public sealed class ShangjinlierenAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicNaturalAttack2(SkillNode skillNode) => CastAtOnce(skillNode);
}

public sealed class ChenmoAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicNaturalAttack2(SkillNode skillNode) => CastAtOnce(skillNode);
}

public sealed class MeidushaAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicNaturalAttack3(SkillNode skillNode) => CastAtOnce(skillNode);
}

public sealed class PaipaixiongAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicNaturalAttack2(SkillNode skillNode) => CastAtOnce(skillNode);
}

/// <summary>Dagny's flashes, too.</summary>
public sealed class ChaoxiAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicNaturalAttack3(SkillNode skillNode)
    {
        // The action follows only a cast that was accepted.
        if (CastAtOnce(skillNode))
            thisCs.QuartzAction("skill3");
    }
}

/// <summary>Isla also shoots her first skill straight on while she walks.</summary>
public sealed class FengxingzheAttack(CharacterState cs) : HeroAttack(cs)
{
    protected override void MagicNaturalAttack3(SkillNode skillNode) => CastAtOnce(skillNode);

    protected override void MagicAnimatorAttack1(SkillNode skillNode, string key)
    {
        // With both options off, aiming neither picks another target nor turns her, so the shot
        // leaves the way she is facing. A null row means that nothing is released.
        if (Aim(key, retargets: false, turns: false) is { } row)
            Release(key, PointOf(row));
    }
}

/// <summary>Ansel's lets his blows stun for a while.</summary>
public sealed class XuKongAttack(CharacterState cs) : HeroAttack(cs)
{
    /// <summary>
    /// The timer that lowers the flag, kept so that the next cast can remove it.
    /// </summary>
    private CDTimer.CD? end;

    protected override void MagicNaturalAttack3(SkillNode skillNode)
    {
        if (!CastAtOnce(skillNode))
            return;
        thisCs.isXukongSkill3Passivity = true;
        // Without this the earlier timer would end the newer cast: with 5 seconds and a second
        // cast after 3, the flag would fall at 5 instead of 8.
        CDTimer.GetInstance().RemoveCD(end);
        end = After(skillNode.efficiency_time, () => thisCs.isXukongSkill3Passivity = false);
    }
}

/// <summary>Petra loads: for a while her blows may explode.</summary>
public sealed class HuoqiangAttack(CharacterState cs) : HeroAttack(cs)
{
    private CDTimer.CD? end;

    protected override void MagicNaturalAttack3(SkillNode skillNode)
    {
        if (!CastAtOnce(skillNode))
            return;
        // She is both the striker and the struck here: the skill's own row is applied to herself.
        thisCs.HitBy(skillNode, thisCs, WorthOf(skillNode), false, true);
        // The light is shown at the weapon bone for as long as the flag is up, then shifted within
        // its parent's space.
        if (Show("skill3_weapon", thisCs.Object.Find("Bip001 Prop1"), skillNode.efficiency_time) is { } light)
            light.LocalPosition = new System.Numerics.Vector3(-0.08f, -0.23f, 0.2f);
        thisCs.QuartzAction("skill3");
        thisCs.isHuoqiangSkill3Passivity = true;
        // As the skill can be cast again while loaded, the old timer goes before a new one is set,
        // and the full time counts from the latest cast.
        CDTimer.GetInstance().RemoveCD(end);
        end = After(skillNode.efficiency_time, () => thisCs.isHuoqiangSkill3Passivity = false);
    }
}
