/*
 * Casting comes in through the MagicNaturalAttack methods, while the three PhysicalAnimatorAttack
 * methods all end in Blow. The second skill sets count to three, and Blow spends one of them at a
 * time on extra buffs until count is back at zero or the skill's timer runs out. The fourth skill
 * creates a double, kept in MonsterCs and guarded by _isSummon, and hooks events on both units.
 * Those hooks make the double's target watched for damage, which heals the hero, and tie the
 * double's end to hers. Leave is where the double's state is cleared, after its OnDead.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Lotte: she runs before she charges, her next blows share her health with her, and a double fights at her side.
/// </summary>
public sealed class BuxiuhunnvAttack(CharacterState cs) : HeroAttack(cs)
{
    private const long Runs = 301003504, Charges = 3010035041;
    private const int StrongBlows = 3;

    /// <summary>A strong blow gives her a share of her health as she gets her breath back.</summary>
    private const float BreathSeconds = 0.3f, BreathShare = 0.1f;

    /// <summary>What strong blows and the double's arrival do to their target.</summary>
    private const float Least = 5, Most = 10;
    private const float DoubleHeals = 0.4f, ArrivalReach = 1, ArrivalSeconds = 0.2f, ArrivalShown = 2;

    /// <summary>
    /// Goes up together with MonsterCs when a double is made and comes down with it in Leave, so a
    /// second cast in between makes none.
    /// </summary>
    private bool _isSummon;
    private int count;
    private SceneObject? obj;
    /// <summary>
    /// The timer that ends the strong blows. Disarm removes it too, so that one left from an
    /// earlier cast can't cut a later one short.
    /// </summary>
    private CDTimer.CD? skill2End;

    /// <summary>The double, and whom its last blow was meant for.</summary>
    private CharacterState? MonsterCs, TargetCs;

    /// <summary>
    /// Derived from count, so there is no second flag to keep in step: it holds at 3, 2 and 1 and
    /// falls with the third blow.
    /// </summary>
    private bool _isSkill2 => count > 0;

    /// <summary>
    /// The skill_id decides which part this is. With an id that is neither of the two, the cast
    /// still has its sound and music but no movement or buff.
    /// </summary>
    protected override void MagicNaturalAttack1(SkillNode skillNode)
    {
        if (!BeginCast(skillNode))
            return;
        PlayEffectSoutByDataType(skillNode);
        if (skillNode.skill_id == Charges)
            thisCs.pm!.SetSkillAnimator(102);
        else if (skillNode.skill_id == Runs)
            Run(skillNode);
        thisCs.pm!.PlaySkillMusic(skillNode.spell_motion);
    }

    protected override void MagicNaturalAttack2(SkillNode skillNode)
    {
        if (!CastAtOnce(skillNode))
            return;
        // Must come before count is set, since Disarm puts it to zero. It also clears the timer
        // and weapon effect of an earlier cast that is still running.
        Disarm();
        count = StrongBlows;
        if (thisCs.Object.Find("Bip001 Prop2") is { } weapon)
        {
            const float ahead = 0.36f;
            obj = Show("skill2_Bip001 Prop2", weapon, skillNode.efficiency_time);
            // The offset depends on where the weapon points: a Forward of (1, 0, 0) moves the
            // effect by (0.36, 0, -0.36), one of (0, 0, 1) not at all.
            if (obj != null)
                obj.Position = weapon.Position + (weapon.Forward - Vector3.UnitZ) * ahead;
        }

        skill2End = After(skillNode.efficiency_time, Disarm);
    }

    protected override void MagicNaturalAttack4(SkillNode skillNode)
    {
        if (!BeginCast(skillNode))
            return;
        thisCs.pm!.SetNoAnimatorSkill(skillNode.site);
        PlayEffectSoutByDataType(skillNode);
        // The double's id is the skin's id with the digits 901 replaced by 215, so 3901 gives
        // 3215; an id without them is used as it is. If the result isn't a whole number no double
        // comes, but the cast goes on.
        if (thisCs.CharData is HeroData hero
            && long.TryParse(hero.skinId.ToString(CultureInfo.InvariantCulture).Replace("901", "215", StringComparison.Ordinal),
                out var monster))
            CreateSummonMonster(monster, thisCs.attackTarget, skillNode);
        FaceTarget(skillNode);
        thisCs.pm.PlaySkillMusic(skillNode.spell_motion);
    }

    protected override void PhysicalAnimatorAttack1(SkillNode skillNode, string key) => Blow(key);

    protected override void PhysicalAnimatorAttack2(SkillNode skillNode, string key) => Blow(key);

    protected override void PhysicalAnimatorAttack3(SkillNode skillNode, string key) => Blow(key);

    private void Run(SkillNode skillNode)
    {
        thisCs.pm!.SetNoAnimatorSkill(skillNode.site);
        Show("skill1_buff", thisCs.emissionPoint, skillNode.efficiency_time);
        thisCs.AddBuffManager(skillNode, thisCs, WorthOf(skillNode));
    }

    private void Blow(string key)
    {
        // The blow is counted and its buffs are given before Attack, so it is spent even if Attack
        // then finds nothing to hit.
        if (_isSkill2)
        {
            count--;
            Skill2AddBuff();
        }

        Attack(key);
    }

    private void Skill2AddBuff()
    {
        if (EffectEmission.GetSkillNodeByKey("skill2", thisCs) is not { } row)
            return;
        // Buff 0 of the row goes to the living target with a random value between Least and Most;
        // without a target she still gets her breath back below.
        if (thisCs.attackTarget.Alive() is { } target)
            Give(target, row, 0, Chance.Range(Least, Most));
        After(BreathSeconds, () =>
        {
            if (thisCs.isDie)
                return;
            // The share is taken from her health at this moment, not from what she had when the
            // blow fell: at 500 it is 50.
            Give(thisCs, row, 1, thisCs.currentHp * BreathShare);
            // With the last blow spent, count is 0 and the weapon effect goes here, 0.3 seconds
            // after the blow. If she has cast the skill again meanwhile, count is 3 and the new
            // blows stay.
            if (!_isSkill2)
                Disarm();
        });
    }

    /// <summary>Her blows are plain again.</summary>
    private void Disarm()
    {
        count = 0;
        CDTimer.GetInstance().RemoveCD(skill2End);
        EffectPool.Instance.Despawn(obj, true);
        obj = null;
    }

    /// <summary>There is only one double at a time. It leaves with the skill's end, or with her.</summary>
    private void CreateSummonMonster(long monsterId, CharacterState? target, SkillNode skillNode)
    {
        if (_isSummon || SceneBaseManager.instance.Alive() is not { } scene || thisCs.Object.Parent is not { } holder)
            return;
        var data = new MonsterData(monsterId, thisCs.CharData!.lvl) { state = Modestatus.Monster, groupIndex = thisCs.groupIndex,
            lvlRate = 0 };
        if (scene.CreateBattleMonster(data, holder, false) is not { } twin)
            return;
        // Done before InitData, which is given the same data object.
        SceneBaseManager.ChangePlayerMonsterProp(thisCs.CharData, data);
        twin.InitData(data);
        // A place chosen with the skill joystick comes first; PlaceFor is the fallback.
        twin.Object.Position = AimOf(skillNode)?.SkillJoystickElement(skillNode) is { } aimed && aimed != null ? aimed.Position
            : PlaceFor(target);
        if (twin.GetComponent<BasePlayerAI>() == null)
            twin.Object.AddComponent<Monster_AI>();
        (twin.mCurMobalId, twin.Master, thisCs.Summon, MonsterCs, _isSummon) = (MobaObjectID.None, thisCs, twin, twin, true);
        var agent = twin.pm!.nav;
        agent.Avoidance = Avoidance.None;
        agent.Enabled = false;
        agent.Enabled = true;
        ShowArrival(twin, data);
        // The double's attacks move the watch in AttackTarget, its death clears the state in
        // Leave, and her own death sends it away. The last hook sits on her, who outlives many
        // doubles, so Leave has to take it off again.
        twin.OnAttact += AttackTarget;
        twin.OnDead += Leave;
        thisCs.OnDead += Dismiss;
        After(skillNode.efficiency_time, () =>
        {
            // A double may fall early and be followed by another before this timer ends. The
            // comparison keeps the old timer from dismissing the newer one.
            if (MonsterCs == twin)
                Dismiss(thisCs);
        });
        StrikeAround(twin, skillNode);
    }

    /// <summary>Beside the target, so that she doesn't stand in herself; before her when there is nobody.</summary>
    private Vector3 PlaceFor(CharacterState? target)
    {
        const float beside = 0.8f;
        return target == null ? thisCs.Object.Position + thisCs.Object.Forward
            : target.Object.Position + thisCs.Object.Right * beside;
    }

    private static void ShowArrival(CharacterState twin, MonsterData data)
    {
        // The arrival light hangs on the double and is despawned after two seconds. The second
        // effect is made only when the monster's row has a non-empty effect_sign.
        twin.pm!.Summon();
        if (twin.emission != null
            && BattleUtil.AddEffectTo(twin.emission.GetEffectResourceRoot() + "Summon", twin.Object, "Summon", null, twin)
            is { } light)
        {
            FerrowUtil.SetParent(light, twin.Object);
            EffectPool.Instance.Despawn(light, ArrivalShown, true);
        }

        if (data.attrNode is MonsterAttrNode { effect_sign.Length: > 0 } row)
            Resource.CreateByPool(row.effect_sign, twin.Object.Parent, twin.Object.LocalPosition, "Effect/Prefabs/NPC/shuaxin/");
    }

    /// <summary>Whoever stands where the double arrives is struck by her skill.</summary>
    private void StrikeAround(CharacterState twin, SkillNode skillNode)
    {
        var around = new List<Collider>();
        Physics.OverlapSphere(twin.Object.Position, ArrivalReach, GameLibrary.GetAllLayer, around);
        // Worked out once, so all who are struck by this arrival are struck with the same worth.
        var worth = WorthOf(skillNode);
        foreach (var body in around)
        {
            // The hit condition is checked from the double's side, but the blow itself is dealt in
            // the hero's name.
            if (body.GetComponent<CharacterState>() is not { } other || !GameLibrary.CheckHitCondition(skillNode, twin, other))
                continue;
            // Who is struck is settled now and the blow falls 0.2 seconds later, so each must
            // still be standing then. Walking out of reach in between doesn't help.
            After(ArrivalSeconds, () =>
            {
                if (other.IsStanding())
                    other.HitBy(skillNode, thisCs, worth, false, true);
            });
        }
    }

    private void AttackTarget(CharacterState twin)
    {
        // The former target is let go first, so at most one unit carries the GetHitValue hook, and
        // a blow without a target leaves none.
        StopWatching();
        if ((TargetCs = twin.attackTarget) != null)
            TargetCs!.OnAttackDmg += GetHitValue;
    }

    /// <summary>A part of what the double's blow takes comes to her, once for each blow.</summary>
    private void GetHitValue(CharacterState struck, CharacterState? attackCs, float damage)
    {
        // Others may hurt the watched target as well; their hits are passed over and the watch
        // goes on.
        if (attackCs == null || attackCs != MonsterCs)
            return;
        // Ending the watch at the first hit is what makes a blow with several hits heal once. The
        // double's next attack starts it anew.
        StopWatching();
        // Healing is a negative amount, and fractions are cut: damage of 57 gives 22.8, so Hp gets
        // -22.
        if (thisCs != null)
            thisCs.Hp(-(int)(damage * DoubleHeals), HUDType.Cure, true, null, false);
    }

    private void StopWatching()
    {
        if (TargetCs != null)
            TargetCs.OnAttackDmg -= GetHitValue;
        TargetCs = null;
    }

    /// <summary>
    /// The parameter is there to fit OnDead. The state isn't cleared here but in Leave, once the
    /// double's OnDead is raised; a double already dead is left alone.
    /// </summary>
    private void Dismiss(CharacterState hero)
    {
        if (MonsterCs.Alive() is { isDie: false } twin)
            twin.HandleDieLogic(null, false);
    }

    private void Leave(CharacterState twin)
    {
        StopWatching();
        (MonsterCs, _isSummon) = (null, false);
        if (thisCs != null)
            thisCs.OnDead -= Dismiss;
    }
}
