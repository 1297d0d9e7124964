/*
 * Makes the buffs that call monsters, set off or pass on other buffs, or belong to one hero, and
 * lists them by id for BuffClasses.Gather. Most work in pairs: Excute puts something on the unit,
 * and Reverse has to take the same thing off. Some of it lives outside the buff, as flags on
 * CharacterState, listeners at MessageMediator and handlers on static events of PlayerSkillState,
 * and would outlive a buff that didn't undo it. BF_DelayEffective turns this round and does its
 * work in Reverse, while BF_AttackCritical may put off its own TimeOut until a strike is over.
 */
using System.Collections;
using System.Numerics;
using Harbour.Engine;
using static Harbour.Game.SkillBuffType;

namespace Harbour.Game;

// Buffs that call others to the unit, carry further buffs, or belong to a single hero.
internal static partial class BuffClasses
{
    /// <summary>
    /// A property, so the list is built when Gather asks for it. As a static field in this part of
    /// the class it might still be null while Makers is being filled, since the order of
    /// initializers across parts isn't defined. An id may stand in one family only, because
    /// Gather's Add throws on a duplicate.
    /// </summary>
    private static (Maker, SkillBuffType[])[] Carriers =>
    [
        (static (v, id, t) => new BF_Summon(v, id, t), [Summon]),
        (static (v, id, t) => new BF_DelayEffective(v, id, t), [DelayEffective]),
        (static (v, id, t) => new BF_SkillTalent(v, id, t), [SkillTalent]),
        (static (v, id, t) => new BF_Grown(v, id, t), [Grow]),
        (static (v, id, t) => new BF_ShuShiSkill1(v, id, t), [ShushiSkill1]),
        (static (v, id, t) => new BF_AttackCritical(v, id, t), [AttackCritical]),
        (static (v, id, t) => new BF_XuKongSkill3(v, id, t), [XukongSkill3]),
        (static (v, id, t) => new BF_AxKingPrwer(v, id, t), [AxKingPrwer]),
        (static (v, id, t) => new BF_AxeEdge(v, id, t), [AxeEdge]),
    ];
}

/// <summary>Calls monsters to the unit's side. They stay when the buff ends.</summary>
public sealed class BF_Summon(float v, long id, float t) : SkillBuff(v, id, t)
{
    private const string Arrivals = "Effect/Prefabs/NPC/shuaxin/";
    private const float Gap = 0.5f;

    private readonly List<CharacterState> mCurSummonCs = [];

    /// <summary>The row's entry for this buff names the monster: [buff, any, monster].</summary>
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        foreach (var entry in skillNode?.specialBuffs ?? [])
        {
            // An entry needs at least three numbers, the first being this buff's id: for id 70,
            // [70, 1, 9001] calls monster 9001. Shorter entries and those of other buffs are
            // passed over, and the first match ends the search.
            if (Json.Numbers<long>(entry) is not [var buff, _, var monster, ..] || buff != id)
                continue;
            CreateSummonMonster(cs, monster);
            return;
        }
    }

    private void CreateSummonMonster(CharacterState cs, long monsterId)
    {
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return;
        var wall = cs.Object.GetComponentAbove<EffectBlock>();
        // The monsters become siblings of the unit. A unit without a parent gets a new object to
        // hold them.
        var place = cs.Object.Parent != null ? cs.Object.Parent : new SceneObject("Helpers");
        // target_ceiling is how many are called, and zero calls none. skillNode can't be null
        // here, since Excute found the entry in it.
        for (var i = 0; i < skillNode!.target_ceiling; i++)
        {
            var level = LevelFor(cs);
            var data = new MonsterData(monsterId, level) { lvlRate = level, groupIndex = cs.groupIndex,
                state = Modestatus.Monster };
            if (scene.CreateBattleMonster(data, place, true) is not { } monster)
                continue;
            // Places them in a row one step ahead in z: three stand at x offsets 0, 0.5 and 1. One
            // that couldn't be created leaves its place empty.
            monster.Object.Position = cs.Object.Position + new Vector3(Gap * i, 0, 1);
            // Only a monster without a mind gets one, so that two don't steer it.
            if (monster.GetComponent<BasePlayerAI>() == null)
                monster.Object.AddComponent<Monster_AI>();
            // Has to follow the placing above, because the arrival effect takes the monster's
            // position.
            if (wall != null)
                Guard(wall, monster);
            mCurSummonCs.Add(monster);
        }
    }

    /// <summary>Heroes' helpers are as strong as the skill that called them.</summary>
    private int LevelFor(CharacterState cs)
    {
        // A hero who has learnt the skill to 3 calls monsters of level 3. When it isn't learnt, or
        // the unit is no hero, the unit's own level counts, and 1 if it has no data.
        var level = BattleUtil.IsHeroTarget(cs) && cs.CharData!.skill.TryGetValue(skillId, out var learnt) ? learnt : 0;
        return level > 0 ? level : cs.CharData?.lvl ?? 1;
    }

    /// <summary>The wall stays shut until this one is calm too.</summary>
    private static void Guard(EffectBlock wall, CharacterState monster)
    {
        if (monster.CharData?.attrNode is MonsterAttrNode { effect_sign.Length: > 0 } row)
            Resource.CreateByPool(row.effect_sign, monster.Object.Parent, monster.Object.LocalPosition, Arrivals);
        wall.AddMonsterCount();
        // Each AddMonsterCount is answered by one ChangeCount when that monster dies. The wall may
        // be gone by then, hence Alive.
        monster.OnDead += _ => wall.Alive()?.ChangeCount();
    }
}

/// <summary>Nothing happens, and at its end everything that it carries does.</summary>
public sealed class BF_DelayEffective(float v, long id, float t) : SkillBuff(v, id, t)
{
    private const string delayHit = "Effect/Prefabs/Buff/delayHit";
    private const float HitSeconds = 1.5f;

    /// <summary>
    /// The work hangs on Reverse and not on TimeOut, so whatever reverses the buff sets off what it
    /// carries.
    /// </summary>
    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        foreach (var buff in talentBuff)
        {
            // Asked anew for each buff, as the one before may have felled the unit; the rest are
            // then dropped.
            if (!cs.IsStanding())
                return;
            Manager.AddBuffs(buff.baseValue, buff.id, buff.existTime, cs, attacker.Alive(), buff.skillNode, buff.lvl, true);
            // A carried buff with a base value also strikes at once, on top of being added. One
            // with 0 is only added.
            if (buff.baseValue != 0)
                Strike(cs, buff);
            if (EffectPool.Instance.Spawn(delayHit) is not { } effect)
                continue;
            effect.SetParent(cs.mHitPoint != null ? cs.mHitPoint : cs.Object, Keep.Local);
            effect.LocalPosition = Vector3.Zero;
            EffectPool.Instance.Despawn(effect, HitSeconds, true);
        }
    }

    private void Strike(CharacterState cs, SkillBuff buff)
    {
        var words = cs.state == Modestatus.Player ? HUDType.DamagePlayer : HUDType.DamageEnemy;
        // The attacker is named as the source of the damage only when it is networking; otherwise
        // Hp gets null.
        var source = attacker.Alive() is { isNetworking: true } ? attacker : null;
        cs.Hp(BF_Bleeding.DamageOf(buff.baseValue, this, buff.lvl, cs), words, showHud, source, false);
    }
}

/// <summary>Passes what it carries on with every hit: see <see cref="CharacterState.AddBuffManager"/>.</summary>
public sealed class BF_SkillTalent(float v, long id, float t) : SkillBuff(v, id, t)
{
    protected override RolePart[] PartsOf(MobaObjectID hero) => hero == MobaObjectID.HeroLuosa ? [RolePart.RightHand] : [];
}

/// <summary>Is larger for a while.</summary>
public sealed class BF_Grown(float v, long id, float t) : SkillBuff(v, id, t)
{
    private const float mDeltaTime = 0.33f;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        Strengthen(cs, mCurValue);
    }

    /// <summary>
    /// An inactive unit can't run a routine, so its size changes in one go. Growing and shrinking
    /// both come through here, the latter with a negative number.
    /// </summary>
    public override void Strengthen(CharacterState cs, float more)
    {
        if (cs.IsActiveAndEnabled)
            cs.StartRoutine(GrownAndSmaller(cs.Object, more));
        else
            cs.Object.LocalScale += new Vector3(more);
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        Strengthen(cs, -Given);
    }

    /// <summary>Adds to the size, step by step, so that it may run beside another.</summary>
    private static IEnumerator GrownAndSmaller(SceneObject unit, float change)
    {
        // Ends for certain although it compares floats, because the last step sets done to change
        // itself; a change of 0 ends at once. With change 0.5 and frames of 0.165 s it adds 0.25
        // twice. Adding differences instead of setting a size lets a growth and a shrinking
        // overlap and still sum up rightly.
        for (float age = 0, done = 0; done != change;)
        {
            age += Time.Delta;
            var next = age >= mDeltaTime ? change : change * age / mDeltaTime;
            unit.LocalScale += new Vector3(next - done);
            done = next;
            yield return null;
        }
    }
}

/// <summary>Whoever carries it shares a part of the others' pain.</summary>
public sealed class BF_ShuShiSkill1(float v, long id, float t) : SkillBuff(v, id, t)
{
    private const int Share = 5;

    private int hitValue;

    /// <summary>
    /// The unit's own events feed the message: OnAttackDmg stores the damage, and OnEndAttack sends
    /// it to all carriers. Reverse has to remove all three handlers, or the ended buff would go on
    /// passing pain.
    /// </summary>
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        MessageMediator.AddListener<CharacterState, int>(MessageMediatType.ShushiSkill1, GetShushiSkill1);
        cs.OnAttackDmg += GetHitValue;
        cs.OnEndAttack += TellOthers;
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        MessageMediator.RemoveListener<CharacterState, int>(MessageMediatType.ShushiSkill1, GetShushiSkill1);
        cs.OnAttackDmg -= GetHitValue;
        cs.OnEndAttack -= TellOthers;
    }

    private void GetHitValue(CharacterState cs, CharacterState? attackCs, float damage) => hitValue = (int)damage;

    private void TellOthers(CharacterState cs) => MessageMediator.Dispatch(MessageMediatType.ShushiSkill1, cs, hitValue);

    private void GetShushiSkill1(CharacterState struck, int damage)
    {
        // The one who was struck hears its own message too and is left out. The division is whole:
        // a hit of 103 costs each other carrier 20, and a hit below 5 costs 0.
        if (target != null && struck != target)
            target.Hp(damage / Share, HUDType.DamagePlayer, true, null, false);
    }
}

/// <summary>The second part of the driller's skill strikes critically for certain, once.</summary>
public sealed class BF_AttackCritical(float v, long id, float t)
    : AttributeBuff(v, id, t, static (_, _, _) => 0, AttrType.critical_rate)
{
    private const long SecondPart = 3010013051;

    /// <summary>
    /// isStriking holds from the second part's start to its end. isTimeUp remembers that the time
    /// ran out in between, so that the end of the strike can finish the buff.
    /// </summary>
    private bool isStriking, isTimeUp;

    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        // The event is static and tells of other units' animations as well, which is why both
        // handlers first ask IsSecondPart.
        PlayerSkillState.onEnterAction += DiFaAttackCriticalBegin;
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        StopListening();
    }

    /// <summary>A strike that has begun keeps its luck to the end.</summary>
    protected override void TimeOut()
    {
        isTimeUp = true;
        if (!isStriking)
            base.TimeOut();
    }

    /// <summary>
    /// True only for this unit's own animator, in a state whose lower-case name leads to the skill
    /// row of SecondPart.
    /// </summary>
    private bool IsSecondPart(Animator ai, StateInfo aiInfo) => target != null && ai.Object == target.Object
        && EffectEmission.GetSkillNodeByKey(aiInfo.State?.Name.ToLowerInvariant(), target)?.skill_id == SecondPart;

    private void DiFaAttackCriticalBegin(Animator ai, StateInfo aiInfo)
    {
        if (isStriking || !IsSecondPart(ai, aiInfo))
            return;
        isStriking = true;
        // Until now the buff gives no critical rate, as the function handed to AttributeBuff
        // returns 0. This has to be matched by the Give with -1 at the strike's end.
        Give(0, 1);
        PlayerSkillState.onExitAction += DiFaAttackCriticalEnd;
    }

    private void DiFaAttackCriticalEnd(Animator ai, StateInfo aiInfo)
    {
        if (!IsSecondPart(ai, aiInfo))
            return;
        Give(0, -1);
        // Listening stops after one strike, so the buff is spent even if it has time left. If its
        // time ran out meanwhile, the TimeOut that was put off happens now.
        StopListening();
        if (isTimeUp)
            base.TimeOut();
    }

    /// <summary>
    /// Called from the strike's end and again from Reverse. That does no harm, because taking off a
    /// handler that isn't there changes nothing.
    /// </summary>
    private void StopListening()
    {
        isStriking = false;
        PlayerSkillState.onEnterAction -= DiFaAttackCriticalBegin;
        PlayerSkillState.onExitAction -= DiFaAttackCriticalEnd;
    }
}

/// <summary>Plain blows stun now and then.</summary>
public sealed class BF_XuKongSkill3(float v, long id, float t) : SkillBuff(v, id, t)
{
    public override void Excute(CharacterState cs, float mCurValue)
    {
        base.Excute(cs, mCurValue);
        cs.isXukongSkill3Passivity = true;
    }

    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        cs.isXukongSkill3Passivity = false;
    }
}

/// <summary>While it lasts, the axe king saves up damage for his next blow.</summary>
public sealed class BF_AxKingPrwer(float v, long id, float t) : SkillBuff(v, id, t)
{
    public override void Reverse(CharacterState cs, float mCurValue)
    {
        base.Reverse(cs, mCurValue);
        // Damage saved but not spent is lost when the buff ends. It is cleared on the attacker,
        // not on the unit passed in.
        if (attacker != null)
            (attacker.mPassiveValue, attacker.isHitPassive) = (0, false);
    }
}

/// <summary>The axe gleams.</summary>
public sealed class BF_AxeEdge(float v, long id, float t) : SkillBuff(v, id, t);
