using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>When a strike or skill is asked for: at the command, or at the moment of its movement.</summary>
public enum AttackOccasion { Natural, Animator }

/// <summary>
/// Turns a unit's commands and the moments of its movements into strikes and spells. Heroes and bosses with habits of their own
/// override what they do differently: see <see cref="AttackScripts"/>.
/// </summary>
public partial class AttackBase(CharacterState cs)
{
    public CharacterState thisCs { get; } = cs;

    /// <summary>The way in for every command and moment.</summary>
    /// <param name="key">The movement: "attack1", "skill2"; none at a command.</param>
    public void Attack(AttackOccasion occasion, SkillNode? skillNode, string? key)
    {
        if (skillNode is null)
            return;
        if (skillNode.seat != 0)
            Cast(occasion, skillNode, key ?? "");
        else
            Strike(occasion, skillNode, key ?? "");
    }

    /// <summary>The moment in which a strike or skill goes off: it becomes an effect in the world.</summary>
    protected void Attack(string key)
    {
        if (Aim(key) is { } row)
            Release(key, PointOf(row));
    }

    /// <summary>Chooses the target as a skill goes off, and turns to it. None when nothing may go off here.</summary>
    protected SkillNode? Aim(string key, bool retargets = true, bool turns = true)
    {
        if (GameLibrary.IsMajorOrLogin() || EffectEmission.GetSkillNodeByKey(key, thisCs) is not { } row)
            return null;
        AimAnew(row);
        if (row.site > 0 && thisCs == CharacterManager.Steered && CharacterManager.MeetsNobody(thisCs, row))
            FightTouch._instance.Alive()?.GiveBack(row.site, thisCs);
        if (retargets)
            SetAnimatorTarget(thisCs, row);
        if (!thisCs.Enabled)
            return null;
        if (turns)
            thisCs.AttackSetForward(row);
        if (turns && AimOf(row) is { } aim)
            thisCs.Object.FaceTo(aim.LookAtTarget);
        return row;
    }

    /// <summary>The effect comes out, at the target of this moment.</summary>
    protected void Release(string key, SceneObject? point)
    {
        if (thisCs.emission != null)
            thisCs.emission.PlayAttackEffect(key, Plaything.ShotAtBy(thisCs) == null ? (CharacterManager.WhoLeaves(thisCs) ?? thisCs.attackTarget.Alive() ?? CharacterManager.RingsOn(thisCs))?.Object : null, point);
        thisCs.LastAttack = thisCs.attackTarget;
    }

    /// <summary>A skill is asked for: its movement begins. False when the unit can't cast now.</summary>
    protected bool Skill(SkillNode skillNode)
    {
        if (thisCs.isDie || !BeginCast(skillNode))
            return false;
        var motion = thisCs.pm!;
        var segment = thisCs.GetMultiSegmentSkill(skillNode.site);
        AimAnew(skillNode);
        if (AimOf(skillNode) is { } aim)
            thisCs.Object.FaceTo(aim.LookAtTarget);
        motion.SetSkillAnimator(segment == 0 ? skillNode.site : skillNode.site * 100 + segment);
        FaceTarget(skillNode);
        InitEffectBossWarn(skillNode);
        motion.PlaySkillMusic(skillNode.spell_motion);
        return true;
    }

    /// <summary>A skill without a movement goes off in the frame of the command. False when the unit can't cast now.</summary>
    protected bool CastAtOnce(SkillNode skillNode, string? key = null)
    {
        if (!BeginCast(skillNode))
            return false;
        thisCs.pm!.SetNoAnimatorSkill(skillNode.site);
        thisCs.Attack(key ?? "skill" + skillNode.site);
        PlayEffectSoutByDataType(skillNode);
        FaceTarget(skillNode);
        thisCs.pm.PlaySkillMusic(skillNode.spell_motion);
        return true;
    }

    /// <summary>Whoever may cast now gives up hiding, and what waits for a skill takes effect.</summary>
    protected bool BeginCast(SkillNode skillNode)
    {
        if (!MayCast(skillNode))
            return false;
        UseSkillDelayCreateBuff();
        GameLibrary.BrokenInvisibility(thisCs);
        return true;
    }

    /// <summary>Turns to the target, unless the player has aimed.</summary>
    protected void FaceTarget(SkillNode skillNode)
    {
        if (AimOf(skillNode) is not null)
            return;
        if (GameLibrary.CheckNotHeroBoss(thisCs) && thisCs.attackTarget != null)
            thisCs.SetForward();
        else
            thisCs.AttackSetForward(skillNode);
    }

    /// <summary>Buffs that wait for the next skill take effect.</summary>
    protected void UseSkillDelayCreateBuff()
    {
        var buffs = SkillBuffManager.GetInst().GetSkillBuffListByCs(thisCs);
        for (var i = buffs.Count - 1; i >= 0; i--)
        {
            if (i < buffs.Count && buffs[i].node is { type: BuffType.DelayEffective, buffActionType: buffActionType.skill })
                SkillBuffManager.GetInst().RemoveCalculateCurTargetProp(thisCs, buffs[i]);
        }
    }

    /// <summary>Shows where a foe's skill will come down.</summary>
    protected virtual void InitEffectBossWarn(SkillNode skillNode)
    {
        if (skillNode.alertedType != 0)
        {
            thisCs.Object.GetOrAddComponent<EffectBossWarn>().Init(skillNode, thisCs, lands: mark =>
            {
                thisCs.GetComponent<Boss_AI>().Alive()?.NoteTrick();
                Tumble.OnMark(thisCs, mark);
            });
        }
    }

    /// <summary>
    /// Shows one of several places of the same skill, and tells it; those that show already stay until their own blow.
    /// </summary>
    /// <param name="place">None to let the warning choose.</param>
    protected Vector3 WarnAlso(SkillNode skillNode, Vector3? place, float seconds)
    {
        var (next, before) = (thisCs.Object.GetOrAddComponent<EffectBossWarn>(), thisCs.ThrowBossWarn);
        if (!next.IsFree)
            next = thisCs.Object.GetComponents<EffectBossWarn>().Find(static warning => warning.IsFree).Alive()
                ?? thisCs.Object.AddComponent<EffectBossWarn>();
        next.Init(skillNode, thisCs, place, seconds);
        (place, thisCs.ThrowBossWarn) = (thisCs.ThrowBossWarn, before);
        return place.Value;
    }

    /// <summary>The effect comes out at a place that was marked before, whatever else its master marks by now.</summary>
    protected void ReleaseAt(Vector3 place, string key, SceneObject? point)
    {
        var before = thisCs.ThrowBossWarn;
        thisCs.ThrowBossWarn = place;
        Release(key, point);
        thisCs.ThrowBossWarn = before;
    }

    protected void PlayEffectSoutByDataType(SkillNode skillNode) => thisCs.PlayMusic("skill" + skillNode.site);

    public virtual void BeAttacked(SkillNode skillNode, CharacterState attacker) { }

    public virtual void PlayEffect(string id, SceneObject? target, SceneObject? emissionPoint) { }

    /// <summary>Looks for the target anew as the skill goes off. One that was aimed goes where it was aimed.</summary>
    protected virtual void SetAnimatorTarget(CharacterState cs, SkillNode skillNode)
    {
        if (cs.GetMobaName() != "yx_013")
            GameLibrary.AfreshTargetCastSkill(cs, skillNode);
        if (AimOf(skillNode) is not null && cs.attackTarget != null && cs.attackTarget.groupIndex != cs.groupIndex)
            cs.SetAttackTargetTo(null);
    }

    // Plain blows: nothing at the command, an effect at their moment.
    protected virtual void PhysicalNaturalAttack1(SkillNode skillNode) { }

    protected virtual void PhysicalNaturalAttack2(SkillNode skillNode) { }

    protected virtual void PhysicalNaturalAttack3(SkillNode skillNode) { }

    protected virtual void PhysicalNaturalAttack(SkillNode skillNode) { }

    protected virtual void PhysicalAnimatorAttack1(SkillNode skillNode, string key) => Attack(key);

    protected virtual void PhysicalAnimatorAttack2(SkillNode skillNode, string key) => Attack(key);

    protected virtual void PhysicalAnimatorAttack3(SkillNode skillNode, string key) => Attack(key);

    protected virtual void PhysicalAnimatorAttack(SkillNode skillNode, string key) => Attack(key);

    // Skills by their place: a movement at the command, an effect at its moment.
    protected virtual void MagicNaturalAttack1(SkillNode skillNode) => Skill(skillNode);

    protected virtual void MagicNaturalAttack2(SkillNode skillNode) => Skill(skillNode);

    protected virtual void MagicNaturalAttack3(SkillNode skillNode) => Skill(skillNode);

    protected virtual void MagicNaturalAttack4(SkillNode skillNode) => Skill(skillNode);

    protected virtual void MagicNaturalAttack5(SkillNode skillNode) => Skill(skillNode);

    protected virtual void MagicAnimatorAttack1(SkillNode skillNode, string key) => Attack(key);

    protected virtual void MagicAnimatorAttack2(SkillNode skillNode, string key) => Attack(key);

    protected virtual void MagicAnimatorAttack3(SkillNode skillNode, string key) => Attack(key);

    protected virtual void MagicAnimatorAttack4(SkillNode skillNode, string key) => Attack(key);

    protected virtual void MagicAnimatorAttack5(SkillNode skillNode, string key) => Attack(key);

    /// <summary>A skill of whoever is steered is for the best target in its reach at this moment, unless the player has aimed it.</summary>
    private void AimAnew(SkillNode skillNode)
    {
        if (skillNode.site == 0 || thisCs != CharacterManager.Steered || FightTouch._instance.Alive() is not { } controls)
            return;
        controls.GetSkillJoystick(skillNode.site).Alive()?.AimAnew(thisCs);
        if (skillNode.target == TargetState.Need && CharacterManager.BestFor(thisCs, skillNode) is { } best)
            thisCs.SetAttackTargetTo(best);
    }

    /// <summary>The stick that aims the skill, if the player's hero casts it and has aimed.</summary>
    protected SkillJoystick? AimOf(SkillNode skillNode)
    {
        if (!thisCs.IsMainHero || FightTouch._instance.Alive()?.GetSkillJoystick(skillNode.site) is not { } stick)
            return null;
        return stick != null && stick.CanUse ? stick : null;
    }

    /// <summary>Where on the unit the skill's effect begins; none for the unit itself.</summary>
    protected SceneObject? PointOf(SkillNode skillNode) => skillNode.isFiringPoint switch
    {
        1 => thisCs.emissionPoint,
        2 => thisCs.emissionPoint1,
        3 => thisCs.emissionPoint2,
        4 => thisCs.emissionPoint3,
        _ => null,
    };

    /// <summary>What a skill is worth as of now.</summary>
    protected CharacterData WorthOf(SkillNode skillNode)
    {
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, skillNode, thisCs);
        return worth!;
    }

    /// <summary>Gives one entry of a row's buffs to somebody.</summary>
    protected void Give(CharacterState to, SkillNode skillNode, int entry, float value)
    {
        if (skillNode.add_state?.ElementAtOrDefault(entry) is > 0 and var buff)
            SkillBuffManager.GetInst().AddBuffs(value, buff, skillNode.buff_add_time?.ElementAtOrDefault(entry) ?? 0, to, null,
                null, 1, true);
    }

    /// <summary>Runs something after a while of the battle, if the unit is still there.</summary>
    protected CDTimer.CD After(float seconds, Action action) => CDTimer.GetInstance().AddCD(seconds, (_, _) =>
    {
        if (thisCs != null)
            action();
    });

    /// <summary>Shows one of the unit's own effects on a part of it for a while.</summary>
    protected SceneObject? Show(string effect, SceneObject? part, float seconds)
    {
        var at = part.Alive() ?? thisCs.Object;
        if (thisCs.emission == null
            || BattleUtil.AddEffectTo(thisCs.emission.GetEffectResourceRoot() + effect, at, effect, null, thisCs)
            is not { } shown)
            return null;
        FerrowUtil.SetParent(shown, at);
        EffectPool.Instance.Despawn(shown, seconds, true);
        return shown;
    }

    /// <summary>A battle that is watched again repeats whatever was cast.</summary>
    private bool MayCast(SkillNode skillNode) => thisCs.pm is { } motion && (ReplaySystem.Instance is { isReplayMode: true }
        || !thisCs.isDie && (motion.CanSkillState() || !GameLibrary.CheckYingMoSkill4State(thisCs, skillNode.site)));

    private void Strike(AttackOccasion occasion, SkillNode row, string key)
    {
        switch (occasion, row.spell_motion)
        {
            case (AttackOccasion.Natural, "attack1"): PhysicalNaturalAttack1(row); return;
            case (AttackOccasion.Natural, "attack2"): PhysicalNaturalAttack2(row); return;
            case (AttackOccasion.Natural, "attack3"): PhysicalNaturalAttack3(row); return;
            case (AttackOccasion.Natural, _): PhysicalNaturalAttack(row); break;
            case (_, "attack1"): PhysicalAnimatorAttack1(row, key); return;
            case (_, "attack2"): PhysicalAnimatorAttack2(row, key); return;
            case (_, "attack3"): PhysicalAnimatorAttack3(row, key); return;
            default: PhysicalAnimatorAttack(row, key); break;
        }

        GameDebug.LogError($"传入的物理攻击参数异常：{row.skill_name}", DebugLevel.Message);
    }

    private void Cast(AttackOccasion occasion, SkillNode row, string key)
    {
        switch (occasion, row.site)
        {
            case (AttackOccasion.Natural, 1): MagicNaturalAttack1(row); return;
            case (AttackOccasion.Natural, 2): MagicNaturalAttack2(row); return;
            case (AttackOccasion.Natural, 3): MagicNaturalAttack3(row); return;
            case (AttackOccasion.Natural, 4): MagicNaturalAttack4(row); return;
            case (AttackOccasion.Natural, 5): MagicNaturalAttack5(row); return;
            case (_, 1): MagicAnimatorAttack1(row, key); return;
            case (_, 2): MagicAnimatorAttack2(row, key); return;
            case (_, 3): MagicAnimatorAttack3(row, key); return;
            case (_, 4): MagicAnimatorAttack4(row, key); return;
            case (_, 5): MagicAnimatorAttack5(row, key); return;
        }

        GameDebug.LogError($"传入的法术攻击参数异常：{row.skill_name}", DebugLevel.Message);
    }
}

/// <summary>A hero without habits of their own.</summary>
public class HeroAttack(CharacterState cs) : AttackBase(cs);
