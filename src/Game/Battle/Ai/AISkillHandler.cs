using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Knows which skills of its unit are ready, and strikes and casts for its mind.</summary>
public partial class AISkillHandler : Component
{
    /// <summary>Skills that take longer to be ready again are for special moments: no mind chooses them.</summary>
    private const float RareSeconds = 300;

    /// <summary>Nothing else is cast for so long after a cast.</summary>
    private const float Pause = 0.5f;
    private const int RestoreSeconds = 30;

    /// <summary>Seconds left by place; place 0 is the restore.</summary>
    private readonly float[] skillCd = new float[5];
    private readonly long[] skillIndex = new long[5];
    private readonly List<SkillNode> choice = [];
    private float castLock;

    /// <summary>Ready skills, in the order in which they became so.</summary>
    public List<SkillNode> skillsCDOver { get; } = [];

    /// <summary>It has cast something.</summary>
    public bool isUseSkill { get; private set; }

    /// <summary>A cast was just made: the next one waits.</summary>
    public bool allSkillCD => castLock > 0;

    /// <summary>Whole seconds until it can rest again.</summary>
    public int restoreCD => (int)MathF.Ceiling(skillCd[0]);

    public CharacterState thisCs { get; protected set; } = null!;

    private bool IsAlive => thisCs.IsStanding();

    public static SkillNode? GetNode(long id) => GameLibrary.skillNodeList?.GetValueOrDefault(id);

    /// <summary>Loads skills into their places.</summary>
    /// <param name="startCD">Seconds until each is ready, in the order of the skills.</param>
    public virtual void SetSkills(List<long> skills, List<float>? startCD)
    {
        skillsCDOver.Clear();
        for (var i = 0; i < skills.Count; i++)
        {
            if (GetNode(skills[i]) is not { } skill || IsForbidden(skills[i]))
                continue;
            if (skill.site >= skillCd.Length)
            {
                GameDebug.LogError($"Skill {skills[i]} has no place among {skillCd.Length}", DebugLevel.Exception);
                continue;
            }

            skillIndex[skill.site] = skills[i];
            if (startCD != null && i < startCD.Count && startCD[i] > 0)
                skillCd[skill.site] = startCD[i];
            else
                AddSkill(skill);
        }
    }

    /// <summary>Seconds left by place; place 0 is the restore.</summary>
    public float[] GetSkillCd() => skillCd;

    public void AddSkill(SkillNode? node)
    {
        if (node != null && !skillsCDOver.Contains(node))
            skillsCDOver.Add(node);
    }

    public bool CanSkill() => IsAlive && !allSkillCD && thisCs.pm is { } motion && motion.CanSkillState();

    /// <summary>Only its own blow keeps it from casting. Blows follow each other without a gap: who wants to cast lets the present one be the last.</summary>
    public bool CanSkillAfterBlow() => IsAlive && !allSkillCD && thisCs.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.attack4;

    public bool CanAttack() => IsAlive && thisCs.pm is { } motion && motion.CanAttackState();

    /// <summary>Those that fit, the best first. The list is the handler's own and holds until the next question.</summary>
    public List<SkillNode> GetSkillsCanUse(List<SkillNode> skills, Predicate<SkillNode>? filter, IComparer<SkillNode> usePriority)
    {
        choice.Clear();
        foreach (var skill in skills)
        {
            if (ShareOfWait(skill) == 0 || filter != null && !filter(skill))
                continue;
            var at = choice.Count;
            while (at > 0 && usePriority.Compare(skill, choice[at - 1]) < 0)
                at--;
            choice.Insert(at, skill);
        }

        return choice;
    }

    /// <summary>Casts a ready skill, or walks up to cast it: true when it did one of them.</summary>
    /// <param name="usePriority">Which goes first; by range if nothing is said.</param>
    /// <param name="restoreHpRate">The share of health at which the mind rests.</param>
    public virtual bool NormalAISkill(IComparer<SkillNode>? usePriority, Predicate<SkillNode>? filter, float restoreHpRate)
    {
        if (skillsCDOver.Count == 0 || !GameLibrary.CanControlSwitch(thisCs.pm) || !CanSkill() && !CanSkillAfterBlow())
            return false;
        SkillNode? best = null;
        foreach (var skill in GetSkillsCanUse(skillsCDOver, filter, usePriority ?? SkillDistComparer.Instance))
        {
            if (skill.cooling >= RareSeconds || !HasUse(skill))
                continue;
            best = skill;
            break;
        }

        if (best is null)
            return false;
        if (!CanSkill())
        {
            Hurry();
            return true;
        }

        if (thisCs.attackTarget.Alive() is not { } target)
            return best.target == TargetState.None && UseSkill(best);
        if (best.dist == 0 || Vector3.Distance(thisCs.Object.Position, target.Object.Position) < GameLibrary.GetSkillDistBySkillAndTarget(thisCs, best))
            return UseSkill(best);
        ComeUpTo(target, best.dist);
        return true;
    }

    /// <summary>A plain blow at a target, or at whom the unit is after. It walks up first.</summary>
    public virtual void NormalAttack(CharacterState? target = null)
    {
        if (thisCs == null || thisCs.pm is null || (target != null ? target : thisCs.attackTarget).Alive() is not { } foe)
            return;
        if (!BattleUtil.ReachPos(thisCs, foe, thisCs.AttackRange + GameLibrary.GetExtendDis(foe)) || IsPassing(foe))
        {
            ComeUpTo(foe, thisCs.AttackRange);
            return;
        }

        Strike(foe);
    }

    /// <summary>Casts something at those who follow, without turning to hold them.</summary>
    public void ControllSkill()
    {
        if (thisCs.attackTarget.Alive() is not { } target || !GameLibrary.CanControlSwitch(thisCs.pm) || !CanSkill())
            return;
        var distance = Vector3.Distance(thisCs.Object.Position, target.Object.Position);
        SkillNode? best = null;
        var hasOthers = false;
        foreach (var skill in GetSkillsCanUse(skillsCDOver, null, SkillSiteComparer.Instance))
        {
            if (skill.IsControl())
                continue;
            hasOthers = true;
            if (skill.dist != 0 && skill.dist <= distance)
                continue;
            best = skill;
            break;
        }

        if (best != null)
            UseSkill(best);
        else if (hasOthers)
            ComeUpTo(target, thisCs.AttackRange);
    }

    /// <summary>Casts it now; false when the player's button isn't ready.</summary>
    public bool UseSkill(SkillNode node)
    {
        if (thisCs.IsMainHero && FightTouch._instance.Alive() is { IsActiveAndEnabled: true } controls
            && controls.GetSkillBtn(node.site).Alive() is { } button)
        {
            if (button.isCD)
                return false;
            button.StartCd();
        }

        if (thisCs.state is Modestatus.Player or Modestatus.NpcPlayer && thisCs.attackTarget != null)
            thisCs.SetForward();
        if (node.IsSerialSkill())
            StartAllSkillCD(UseSerialSkill(node) + Pause);
        else
            UseNormalSkill(node);
        StartAllSkillCD(Pause);
        skillsCDOver.Remove(node);
        if (node.site < skillCd.Length)
            (skillCd[node.site], skillIndex[node.site]) = (node.cooling * ShareOfWait(node) * (1 - Hastened), node.skill_id);
        return true;
    }

    /// <summary>What gear and runes take off the waits of heroes, as on the player's buttons.</summary>
    private float Hastened => thisCs.CharData is HeroData hero ? Formula.GetSingleAttribute(hero, AttrType.reduce_cd) : 0;

    /// <summary>Who is steered has only the skills that the player has learnt.</summary>
    private float ShareOfWait(SkillNode skill) => thisCs.IsMainHero ? FightTouch.WaitOf(skill) : 1;

    /// <summary>Casts it, if the unit lives, whatever else it does.</summary>
    public void ForcedUseSkill(SkillNode skillnode)
    {
        if (IsAlive)
            UseSkill(skillnode);
    }

    /// <summary>Queues one cast.</summary>
    public void UseNormalSkill(SkillNode node)
    {
        SkillManager.Instance.SkillList.Add(new SkillAndCharactr(node, thisCs));
        isUseSkill = true;
    }

    /// <summary>Rests, if it has not done so for a while and nobody disturbs it.</summary>
    public bool Restore()
    {
        if (restoreCD > 0 || !thisCs.Restore(!thisCs.IsMainHero))
            return false;
        SetRestore(RestoreSeconds);
        if (thisCs.IsMainHero && FightTouch._instance.Alive()?.skillRestore.Alive() is { } button)
            button.StartCd();
        StartAllSkillCD(Pause);
        return true;
    }

    /// <summary>The rest was used elsewhere: seconds as the player's button shows them, which begins with the first one gone.</summary>
    public void SetRestore(float cdTimer)
    {
        if (cdTimer != 0)
            skillCd[0] = Math.Max(0, (int)cdTimer - 1);
    }

    protected override void OnCreated() => thisCs = GetComponent<CharacterState>()!;

    protected override void OnFrame()
    {
        if (Time.Scale == 0)
            return;
        if (castLock > 0)
            castLock -= Time.Delta;
        for (var site = 0; site < skillCd.Length; site++)
        {
            if (skillCd[site] == 0)
                continue;
            skillCd[site] = Math.Max(0, skillCd[site] - Time.Delta);
            if (skillCd[site] == 0)
                AddSkill(GetNode(skillIndex[site]));
        }

        if (IsAlive && !thisCs.ridicule && thisCs.pm is { } motion && motion.nav.HasPath && !motion.CanMoveState())
            motion.Stop(true);
    }

    protected override void OnReturnedToPool() => Destroy();

    /// <summary>A plain blow from where the unit stands, as soon as it may.</summary>
    internal virtual void Strike(CharacterState foe)
    {
        var canAttack = CanAttack();
        Stand(false);
        if (!canAttack)
        {
            Hurry();
            return;
        }

        thisCs.pm!.RotateTo(foe.Object.Position);
        thisCs.pm.ContinuousAttack();
    }

    /// <summary>Ends the way, if the unit is on one. A blow that has begun goes on.</summary>
    internal virtual void Stand(bool isAtEase)
    {
        if (thisCs.pm is { } motion && (thisCs.mCurSkillStatus == SkillStatus.run || motion.nav.HasPath))
            motion.Stop(isAtEase);
    }

    /// <summary>Walks to a place as soon as the unit may: first it ends what it is doing.</summary>
    internal virtual void WalkTo(Vector3 place)
    {
        if (IsHeldBack(ref place))
            return;
        if (thisCs.pm is { } motion && motion.CanMoveState())
            motion.Approaching(place, 0);
        else
            Hurry();
    }

    /// <summary>A hero goes on as soon as a player could. Foes play their blows out: that is when one gets at them.</summary>
    internal void Hurry()
    {
        if (thisCs.CharData is HeroData && thisCs.pm is { } motion)
            motion.isHurried = true;
    }

    /// <summary>The skill is for the caster, or may reach whom it is after.</summary>
    private bool HasUse(SkillNode skill) => GameLibrary.CheckHitCondition(skill, thisCs, thisCs)
        || thisCs.attackTarget != null && GameLibrary.CheckHitCondition(skill, thisCs, thisCs.attackTarget);

    /// <summary>Some skills only work in a player's hand.</summary>
    private bool IsForbidden(long skill) => IsAlive && thisCs.CharData is HeroData { node.skillForbidden.value: { } forbidden }
        && GetComponent<BasePlayerAI>() is { HeedsForbiddenSkills: true } && forbidden.Contains((int)skill);

    /// <summary>Casts nothing for so long.</summary>
    internal void Hold(float seconds) => StartAllSkillCD(seconds);

    /// <summary>The skill of this place is ready within so many seconds, or waits for its moment.</summary>
    internal bool IsSoonReady(int site, float seconds) => skillCd[site] > 0 ? skillCd[site] <= seconds : skillsCDOver.Exists(skill => skill.site == site);

    /// <summary>The skill of this place comes to nothing, and has to get ready anew.</summary>
    internal void Lose(int site)
    {
        if (GetNode(skillIndex[site]) is not { } skill)
            return;
        skillsCDOver.Remove(skill);
        skillCd[site] = skill.cooling;
    }

    /// <summary>What it waits for is ready sooner, by so many seconds.</summary>
    internal void Hurry(float seconds)
    {
        const float soon = 0.01f;
        for (var site = 1; site < skillCd.Length; site++)
        {
            if (skillCd[site] > soon)
                skillCd[site] = Math.Max(soon, skillCd[site] - seconds);
        }
    }

    private void StartAllSkillCD(float allCd) => castLock = Math.Max(castLock, allCd);

    /// <summary>Casts the parts one after the other; their rows say when. Tells how long that takes.</summary>
    private float UseSerialSkill(SkillNode node)
    {
        var delay = 0f;
        for (var i = 0; i < node.skill_parts!.Length; i++)
        {
            if (GetNode(node.skill_parts[i]) is not { } part)
                continue;
            delay = i == 0 ? 0 : part.cooling - node.cooling;
            CDTimer.GetInstance().AddCD(delay, (_, _) =>
            {
                if (this != null && IsAlive)
                    UseNormalSkill(part);
            });
        }

        return delay;
    }
}
