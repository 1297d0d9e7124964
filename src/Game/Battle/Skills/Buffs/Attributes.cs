/*
 * Pairs buff types with the classes that carry them out, and defines those classes. A class
 * without a body is only a choice: which attributes or which number of the unit to change, and by
 * which measure. AttributeBuff writes to the buffAttrs of the unit's record, NumberBuff straight
 * to a field of the unit through a ref. Either way Excute applies the first dose by calling
 * Strengthen, later doses add to it, and Reverse takes back the sum that was noted, not a value
 * worked out anew.
 */
using static Harbour.Game.AttrType;
using static Harbour.Game.SkillBuffType;

namespace Harbour.Game;

// Buffs that make a unit stronger, harder or faster, or less so.
internal static partial class BuffClasses
{
    /// <summary>
    /// Types in one row share a class and so behave alike: Slow, LanpangSlow and ShushiSkill2 all
    /// make a BF_Slow. One that should differ needs a row and a class of its own. The strength
    /// passed in is read by the class's measure: 20 is 20 armour under Points, but 0.2 under
    /// Percent. Speeds go by the initial speed, so two slows of 25 on an initial 4 take 1 each,
    /// whatever the speed is by then.
    /// </summary>
    private static (Maker, SkillBuffType[])[] Attributes =>
    [
        (static (v, id, t) => new BF_AddArmor(v, id, t), [AddArmor]),
        (static (v, id, t) => new BF_ReduceArmor(v, id, t), [ReduceArmor]),
        (static (v, id, t) => new BF_ReduceMagicResist(v, id, t), [ReduceMagicResist]),
        (static (v, id, t) => new BF_ReduceAttack(v, id, t), [ReduceAttack]),
        (static (v, id, t) => new BF_AddAttack(v, id, t), [AddAttack, Fury, PaipxAddAttack]),
        (static (v, id, t) => new BF_AddMagicResist(v, id, t), [AddMagicResist]),
        (static (v, id, t) => new BF_AddMaxHp(v, id, t), [AddMaxHp]),
        (static (v, id, t) => new BF_AddSkillDamage(v, id, t), [AddSkillDamage]),
        (static (v, id, t) => new BF_AddonAttack(v, id, t), [AddonAttack, ChenmoAddonAttack]),
        (static (v, id, t) => new BF_AddSuckBlood(v, id, t), [AddSuckBlood]),
        (static (v, id, t) => new BF_CriticalRate(v, id, t), [CriticalRate, ChongwuAddCritical]),
        (static (v, id, t) => new BF_ReduceHit(v, id, t), [ReduceHit]),
        (static (v, id, t) => new BF_ChongwuAddAttack(v, id, t), [ChongwuAddAttack]),
        (static (v, id, t) => new BF_ChongwuAddCriticalAttack(v, id, t), [ChongwuCriticalAttack]),
        (static (v, id, t) => new BF_ChongwuAddMagicAttack(v, id, t), [ChongwuAddMagicAttack]),
        (static (v, id, t) => new BF_ChongwuAddMagicDef(v, id, t), [ChongwuAddMagicDef]),
        (static (v, id, t) => new BF_ChongwuAddPhysicsAttack(v, id, t), [ChongwuAddPhysicAttack]),
        (static (v, id, t) => new BF_ChongwuAddPhysicsDef(v, id, t), [ChongwuAddPhysicsDef]),
        (static (v, id, t) => new BF_ChongwuDoubleDenfence(v, id, t), [ChongwuDoubleDefence, AddArmorAndMagicDefAddtion]),
        (static (v, id, t) => new BF_ChongwuHurtAdd(v, id, t), [ChongwuHurtAdd]),
        (static (v, id, t) => new BF_ChongwuHurtRed(v, id, t), [ChongwuHurtRed]),
        (static (v, id, t) => new BF_AddAtkSpeed(v, id, t), [AddAtkSpeed, Rage, PaipxAddAtkSpeed, ChongwuAddAttackSpeed]),
        (static (v, id, t) => new BF_ReduceAtkSpeed(v, id, t), [ReduceAtkSpeed]),
        (static (v, id, t) => new BF_Fast(v, id, t), [Fast, FengxingzheJiasu, LanpangFast, ShengTangJiasu, ChongwuAddSpeed]),
        (static (v, id, t) => new BF_Slow(v, id, t), [Slow, LanpangSlow, ShushiSkill2]),
        (static (v, id, t) => new Bf_AddCureEffect(v, id, t), [AddCureEffect]),
        (static (v, id, t) => new BF_ReduceCure(v, id, t), [ReduceCure]),
        (static (v, id, t) => new BF_WoundDeeper(v, id, t), [WoundDeeper, ShushiSkill3]),
        (static (v, id, t) => new BF_DamageConvertHp(v, id, t), [DamageConvertHp]),
        (static (v, id, t) => new BF_SuckBloodHalo(v, id, t), [SuckBloodHalo]),
    ];
}

/// <summary>More armour.</summary>
public sealed class BF_AddArmor(float v, long id, float t) : AttributeBuff(v, id, t, Points, armor);

/// <summary>Less armour.</summary>
public sealed class BF_ReduceArmor(float v, long id, float t) : AttributeBuff(v, id, t, LostPoints, armor);

/// <summary>Less resistance to magic.</summary>
public sealed class BF_ReduceMagicResist(float v, long id, float t) : AttributeBuff(v, id, t, LostPoints, magic_resist);

/// <summary>Weaker blows.</summary>
public sealed class BF_ReduceAttack(float v, long id, float t) : AttributeBuff(v, id, t, LostPoints, attack);

/// <summary>Stronger blows.</summary>
public sealed class BF_AddAttack(float v, long id, float t) : AttributeBuff(v, id, t, OfOwn, attack)
{
    /// <summary>Blows after which the sword dancer's own strike follows.</summary>
    private const int BlowsToPassive = 3;

    /// <summary>
    /// Chosen by hero alone, so AddAttack, Fury and PaipxAddAttack give the same parts on the same
    /// hero; a hero who isn't named here has none.
    /// </summary>
    protected override RolePart[] PartsOf(MobaObjectID hero) => hero switch
    {
        MobaObjectID.HeroJiansheng => [RolePart.RightHand],
        MobaObjectID.HeroJumo => [RolePart.LeftHand],
        MobaObjectID.HeroXiaohei => [RolePart.LeftHand, RolePart.RightHand],
        _ => [],
    };

    /// <summary>
    /// Besides the base's work, this starts the sword dancer's blow count over, but only once it
    /// has reached BlowsToPassive: a count of 2 is kept, 3 or more becomes 0. The pattern also
    /// passes over a unit without a pm.
    /// </summary>
    protected override void HideParts(CharacterState cs)
    {
        base.HideParts(cs);
        if (cs.mCurMobalId == MobaObjectID.HeroJiansheng && cs.pm is { mCurAttackTime: >= BlowsToPassive } motion)
            motion.mCurAttackTime = 0;
    }
}

/// <summary>More resistance to magic.</summary>
public sealed class BF_AddMagicResist(float v, long id, float t) : AttributeBuff(v, id, t, OfOwn, magic_resist);

/// <summary>More health, and as much more of what is left.</summary>
public sealed class BF_AddMaxHp(float v, long id, float t) : AttributeBuff(v, id, t, OfOwn, hp)
{
    /// <summary>
    /// AttributeBuff.Excute calls Strengthen, so the first dose comes through here as well as later
    /// ones, and InitMaxHp follows each. With 2000 health of its own, a strength of 10 gives the
    /// unit 200 more.
    /// </summary>
    public override void Strengthen(CharacterState cs, float more)
    {
        base.Strengthen(cs, more);
        // Has to come after the base call, which is what puts the new health into the record.
        cs.InitMaxHp();
    }

    /// <summary>
    /// The base first takes back all that was given, over however many doses, and only then is
    /// InitMaxHp called, so that it meets the record without this buff.
    /// </summary>
    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        cs.InitMaxHp();
    }
}

/// <summary>Stronger skills.</summary>
public sealed class BF_AddSkillDamage(float v, long id, float t) : AttributeBuff(v, id, t, Percent, skill_hurt);

/// <summary>Plain blows hurt more.</summary>
public sealed class BF_AddonAttack(float v, long id, float t) : AttributeBuff(v, id, t, Percent, attack_hurt)
{
    /// <summary>
    /// Goes by the hero, not by the buff type, so a plain AddonAttack on this hero names both hands
    /// just as ChenmoAddonAttack does.
    /// </summary>
    protected override RolePart[] PartsOf(MobaObjectID hero) =>
        hero == MobaObjectID.HeroChenmo ? [RolePart.LeftHand, RolePart.RightHand] : [];
}

/// <summary>Blows heal their striker.</summary>
public sealed class BF_AddSuckBlood(float v, long id, float t) : AttributeBuff(v, id, t, Percent, physical_sucking_rate)
{
    protected override RolePart[] PartsOf(MobaObjectID hero) =>
        hero == MobaObjectID.HeroShenling ? [RolePart.LeftHand, RolePart.RightHand] : [];
}

/// <summary>More critical hits.</summary>
public sealed class BF_CriticalRate(float v, long id, float t) : AttributeBuff(v, id, t, Percent, critical_rate);

/// <summary>Misses more often.</summary>
public sealed class BF_ReduceHit(float v, long id, float t) : AttributeBuff(v, id, t, LostPercent, hit_ratio);

/// <summary>A pet's help: stronger in blows and magic.</summary>
public sealed class BF_ChongwuAddAttack(float v, long id, float t)
    : AttributeBuff(v, id, t, Percent, magic_addition, attack_addition);

/// <summary>A pet's help: harder critical hits.</summary>
public sealed class BF_ChongwuAddCriticalAttack(float v, long id, float t) : AttributeBuff(v, id, t, Percent, critical_effect);

/// <summary>A pet's help: stronger magic.</summary>
public sealed class BF_ChongwuAddMagicAttack(float v, long id, float t) : AttributeBuff(v, id, t, Percent, magic_addition);

/// <summary>A pet's help: more resistance to magic.</summary>
public sealed class BF_ChongwuAddMagicDef(float v, long id, float t) : AttributeBuff(v, id, t, Percent, magic_resist_addition);

/// <summary>A pet's help: stronger blows.</summary>
public sealed class BF_ChongwuAddPhysicsAttack(float v, long id, float t) : AttributeBuff(v, id, t, Percent, attack_addition);

/// <summary>A pet's help: more armour.</summary>
public sealed class BF_ChongwuAddPhysicsDef(float v, long id, float t) : AttributeBuff(v, id, t, Percent, armor_addition);

/// <summary>A pet's help: armour and resistance are harder to get past.</summary>
public sealed class BF_ChongwuDoubleDenfence(float v, long id, float t)
    : AttributeBuff(v, id, t, Percent, physical_protection, magic_protection);

/// <summary>A pet's help: blows and skills hurt more.</summary>
public sealed class BF_ChongwuHurtAdd(float v, long id, float t) : AttributeBuff(v, id, t, Percent, attack_hurt, skill_hurt);

/// <summary>A pet's help: everything hurts less.</summary>
public sealed class BF_ChongwuHurtRed(float v, long id, float t) : AttributeBuff(v, id, t, Percent, hurt_remission);

/// <summary>Strikes faster.</summary>
public sealed class BF_AddAtkSpeed(float v, long id, float t) : NumberBuff(v, id, t, AttackSpeed, OfAttackSpeed)
{
    /// <summary>The fire dancer counts her casts anew.</summary>
    public override void Reverse(CharacterState cs, float mCurValue)
    {
        // The speed goes back by the sum that NumberBuff has noted; mCurValue has no part in that
        // and only decides below whether the casts are counted anew.
        base.Reverse(cs, mCurValue);
        // Holds for each type that makes this class, Rage and the pet's speed included, as long as
        // the value isn't zero and the unit has a pm.
        if (mCurValue != 0 && cs.mCurMobalId == MobaObjectID.HeroHuonv && cs.pm is { } motion)
            motion.huoNvPassivityNumber = 0;
    }
}

/// <summary>Strikes slower.</summary>
public sealed class BF_ReduceAtkSpeed(float v, long id, float t) : NumberBuff(v, id, t, AttackSpeed, LostAttackSpeed);

/// <summary>Runs faster.</summary>
public sealed class BF_Fast(float v, long id, float t) : NumberBuff(v, id, t, MoveSpeed, OfMoveSpeed);

/// <summary>Runs slower.</summary>
public sealed class BF_Slow(float v, long id, float t) : NumberBuff(v, id, t, MoveSpeed, LostMoveSpeed);

/// <summary>Healing does more.</summary>
public sealed class Bf_AddCureEffect(float v, long id, float t)
    : NumberBuff(v, id, t, static (CharacterState cs) => ref cs.CurePercent, Percent);

/// <summary>Healing does less.</summary>
public sealed class BF_ReduceCure(float v, long id, float t)
    : NumberBuff(v, id, t, static (CharacterState cs) => ref cs.CurePercent, LostPercent);

/// <summary>Everything hurts more.</summary>
public sealed class BF_WoundDeeper(float v, long id, float t)
    : NumberBuff(v, id, t, static (CharacterState cs) => ref cs.DamagePercent, Percent);

/// <summary>Hits heal.</summary>
public sealed class BF_DamageConvertHp(float v, long id, float t)
    : NumberBuff(v, id, t, static (CharacterState cs) => ref cs.DamageConvertHp, Percent);

/// <summary>Each attack lets the unit drain more, in blows or magic, for as long as the buff lasts.</summary>
public sealed class BF_SuckBloodHalo(float v, long id, float t)
    : AttributeBuff(v, id, t, static (_, _, _) => 0, physical_sucking_rate, magic_sucking_rate)
{
    /// <summary>
    /// Values of a skill node's types. Less Physical they become 0 and 1, the places of
    /// physical_sucking_rate and magic_sucking_rate in the list given to the base, so the two
    /// orders must agree.
    /// </summary>
    private const int Physical = 1, Magic = 2;

    /// <summary>
    /// Sum of the strengths so far, in percent: what each further attack adds, not what has been
    /// added.
    /// </summary>
    private float _suckValue;

    /// <summary>
    /// The base call sets the record and, through Strengthen, _suckValue; both are there before the
    /// first attack is heard.
    /// </summary>
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        cs.OnAttact += AddSuckRate;
    }

    /// <summary>
    /// Leaves out the base, so the measure that returns 0 isn't asked and no attribute changes yet.
    /// A further dose makes only the attacks after it count for more.
    /// </summary>
    public override void Strengthen(CharacterState cs, float more) => _suckValue += more;

    /// <summary>
    /// Give has noted each attack's gain, so the base can take back the whole sum. The handler must
    /// come off the same unit that it was put on, or its attacks would go on raising the rate.
    /// </summary>
    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        _suckValue = 0;
        cs.OnAttact -= AddSuckRate;
    }

    /// <summary>
    /// Each physical or magic attack adds once more to its own rate, while other types add nothing.
    /// At strength 10, three physical attacks give 0.1 each, 0.3 in all; after a further dose of 5
    /// the next one gives 0.15. Nothing here caps the sum.
    /// </summary>
    public void AddSuckRate(CharacterState cs)
    {
        if (cs.mCurSkillNode is { types: Physical or Magic } skill)
            Give(skill.types - Physical, _suckValue / 100);
    }
}
