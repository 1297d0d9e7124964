using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whom a skill may reach, and whom it picks.
public partial class GameLibrary
{
    /// <summary>The layers of units.</summary>
    public const int GetAllLayer = 0b1110_0000_0000;

    /// <summary>Heroes and places of skills that always look for the weakest.</summary>
    private static readonly (MobaObjectID, int)[] HelpsTheWeakest =
        [(MobaObjectID.HeroShengqi, 2), (MobaObjectID.HeroLanpang, 3)];

    public static bool CanControlSwitch(MonsterAnimator? pm) => pm != null && pm.canControlSwitch == 0;

    /// <summary>The skill's row lets it reach this target.</summary>
    public static bool CheckHitCondition(SkillNode? skillNode, CharacterState? attackerCs, CharacterState? targetCs)
    {
        if (skillNode?.influence_type is not { } kinds || attackerCs == null || targetCs == null)
            return false;
        foreach (var kind in kinds)
        {
            if (Fits(kind, attackerCs, targetCs))
                return true;
        }

        return false;
    }

    /// <summary>Nobody turns on an enemy who can't be seen.</summary>
    public static bool IsInvisiblityCanSetTarget(CharacterState attackerCs, CharacterState targetCs) =>
        !targetCs.Invisible || attackerCs.groupIndex == targetCs.groupIndex;

    /// <summary>The radius of a unit's body.</summary>
    public static float GetExtendDis(CharacterState? target) =>
        target == null ? 0 : (target.CharData?.attrNode?.modelNode?.colliderRadius ?? 0) * target.Object.LocalScale.Z;

    /// <summary>How near the caster must come to the target's middle; 0 for as far as one likes.</summary>
    public static float GetSkillDistBySkillAndTarget(CharacterState cs, SkillNode skillNode) =>
        skillNode.dist == 0 || cs.isDie ? skillNode.dist : skillNode.dist + GetExtendDis(cs.attackTarget);

    /// <summary>Everybody whom a cast could be for.</summary>
    public static List<CharacterState> GetCsAttackTargetBySkillNode(SkillNode skillNode, CharacterState attackerCs)
    {
        var found = new List<CharacterState>();
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return found;
        var reach = GetSkillDistBySkillAndTarget(attackerCs, skillNode);
        foreach (var unit in scene.agents)
        {
            if (CanBeFor(skillNode, attackerCs, unit) && !BattleUtil.IsOffTheRoad(attackerCs, unit)
                && (skillNode.dist == 0 || Distance(attackerCs, unit) < reach))
                found.Add(unit);
        }

        return found;
    }

    /// <summary>Turns the caster on the nearest hero in sight, else on the nearest of all.</summary>
    public static void SetCsAttackTargetBySkillNode(SkillNode skillNode, CharacterState attackerCs)
    {
        if (SceneBaseManager.instance.Alive() is not { } scene || attackerCs == null)
            return;
        CharacterState? nearest = null;
        var least = attackerCs.TargetRange;
        var isHero = false;
        foreach (var unit in scene.agents)
        {
            if (!CanBeFor(skillNode, attackerCs, unit) || BattleUtil.IsOffTheRoad(attackerCs, unit))
                continue;
            var (distance, another) = (Distance(attackerCs, unit), BattleUtil.IsHeroTarget(unit));
            if (distance >= attackerCs.TargetRange || isHero && !another || isHero == another && distance >= least)
                continue;
            (nearest, least, isHero) = (unit, distance, another);
        }

        attackerCs.SetAttackTargetTo(nearest);
    }

    /// <summary>Turns the caster on whom the skill's row prefers.</summary>
    public static void SetCsAttackTargetByChoseTarget(SkillNode skillNode, CharacterState attackerCs)
    {
        if (SceneBaseManager.instance == null)
            return;
        var found = GetCsAttackTargetBySkillNode(skillNode, attackerCs);
        var chosen = skillNode.choseTarget switch
        {
            ChoseTarget.farthest => found.MaxBy(unit => Distance(attackerCs, unit)),
            ChoseTarget.random => found.Count == 0 ? null : found[Chance.Range(0, found.Count)],
            _ when HelpsTheWeakest.Contains((attackerCs.mCurMobalId, skillNode.site)) =>
                found.MinBy(static unit => unit.currentHp),
            _ => found.Where(BattleUtil.IsHeroTarget).MinBy(unit => Distance(attackerCs, unit))
                ?? found.MinBy(unit => Distance(attackerCs, unit)),
        };
        attackerCs.SetAttackTargetTo(chosen);
        if (attackerCs.IsMainHero)
            CharacterManager.GetOrCreate().ChangePlayerAttackTargetTo(chosen);
    }

    /// <summary>Before a cast: who has no fitting target gets one.</summary>
    public static void CheckLockTargetCastSkillValid(CharacterState cs, SkillNode skillNode)
    {
        if (cs.attackTarget == null || !CheckHitCondition(skillNode, cs, cs.attackTarget))
            SetCsAttackTargetBySkillNode(skillNode, cs);
    }

    /// <summary>As the skill goes off: keeps a fitting target that is still near, else looks for another.</summary>
    public static void AfreshTargetCastSkill(CharacterState cs, SkillNode skillNode)
    {
        if (cs.attackTarget == null || !CheckHitCondition(skillNode, cs, cs.attackTarget) || AlwaysChooses(cs, skillNode)
            || skillNode.dist != 0 && BattleUtil.V3ToV2Dis(cs.Object.Position, cs.attackTarget.Object.Position)
                >= cs.AttackRange + GetExtendDis(cs.attackTarget))
            SetCsAttackTargetByChoseTarget(skillNode, cs);
    }

    /// <summary>A hit gives the hidden unit away.</summary>
    public static bool CheckInvisiblityCanReveal(CharacterState cs) => cs.Invisible
        && SkillBuffManager.GetInst().GetSkillBuffListByCs(cs)
            .FindLast(static buff => buff is BF_Invisible) is BF_Invisible { CanReveal: true };

    /// <summary>Takes a unit out of the picture, with all that shows on it, or puts it back.</summary>
    public static void SetCsInvisible(CharacterState cs, bool b)
    {
        const int places = 3;
        foreach (var renderer in cs.Object.GetComponentsBelow<ModelRenderer>(withInactive: true))
            renderer.Enabled = !b;
        foreach (var effect in cs.Object.GetComponentsBelow<EffectPlayer>(withInactive: true))
            effect.Enabled = !b;
        if (cs.mShadowTrans != null)
            cs.mShadowTrans.Active = !b;
        foreach (var buff in SkillBuffManager.GetInst().GetSkillBuffListByCs(cs))
        {
            if (b && buff.buffGo != null)
                buff.buffGo.Active = false;
        }

        for (var place = 0; place < places && !b; place++)
            SkillBuffManager.GetInst().SetBuffActive(cs, place);
    }

    /// <summary>Whoever strikes is seen.</summary>
    public static void BrokenInvisibility(CharacterState cs)
    {
        if (!cs.Invisible)
            return;
        var manager = SkillBuffManager.GetInst();
        foreach (var buff in manager.GetSkillBuffListByCs(cs).FindAll(static buff => buff.id == (long)SkillBuffType.Invisible))
            manager.RemoveCalculateCurTargetProp(cs, buff);
    }

    /// <summary>The unit's skill of a place.</summary>
    public static SkillNode? GetCurrentSkillNodeByCs(CharacterState cs, int site)
    {
        foreach (var skill in cs.CharData?.attrNode?.skills ?? [])
        {
            if (skill?.site == site)
                return skill;
        }

        return null;
    }

    /// <summary>The segment that the skill of a place has come to; none before its second.</summary>
    public static SkillNode? GetMultiSegmentSkillNodeByCs(CharacterState cs, int site) =>
        GetMultiSegmentSkillId(cs, site, cs.GetMultiSegmentSkill(site)) is > 0 and var id ? skillNodeList?.GetValueOrDefault(id)
        : null;

    /// <summary>The skill behind a later segment; the first is the skill itself.</summary>
    public static long GetMultiSegmentSkillId(CharacterState cs, int site, int index) =>
        cs.CharData?.attrNode?.skill1_id?.ElementAtOrDefault(site - 1)?.ElementAtOrDefault(index - 2) ?? 0;

    /// <summary>"skill202" is the second segment of "skill2".</summary>
    public static string GetAnimatorName(string key) => key.LastIndexOf('0') is > 0 and var at ? key[..at] : "";

    public static int GetAnimatorIndex(string key) =>
        key.LastIndexOf('0') is > 0 and var at && int.TryParse(key.AsSpan(at + 1), out var segment) ? segment : 0;

    /// <summary>Heroes whose later segment has a movement of its own.</summary>
    public static bool CheckNeexMultiSegentSkillHero(CharacterState cs, string key) => (cs.mCurMobalId, key) is
        (MobaObjectID.HeroFuwang, "skill202") or (MobaObjectID.HeroYingmo, "skill402")
            or (MobaObjectID.HeroSiwangqishi, "skill102");

    private static bool Fits(int kind, CharacterState attacker, CharacterState target)
    {
        if (kind == 0 || attacker == target)
            return kind == 0 && attacker == target;
        var isFriend = attacker.groupIndex == target.groupIndex;
        return kind switch
        {
            1 => isFriend && BattleUtil.IsHeroTarget(target),
            2 => isFriend && target.state == Modestatus.Monster,
            3 => !isFriend && BattleUtil.IsHeroTarget(target),
            4 => !isFriend && target.state is (Modestatus.Monster or Modestatus.Boss),
            5 or 6 => !isFriend && target.state == Modestatus.Tower,
            _ => false,
        };
    }

    private static bool CanBeFor(SkillNode skillNode, CharacterState attacker, CharacterState target) =>
        target.IsStanding() && !target.Invincible && CheckHitCondition(skillNode, attacker, target)
        && IsInvisiblityCanSetTarget(attacker, target) && (target != attacker || skillNode.target == TargetState.None);

    private static bool AlwaysChooses(CharacterState cs, SkillNode skillNode) =>
        HelpsTheWeakest.Contains((cs.mCurMobalId, skillNode.site))
        || cs.mCurMobalId == MobaObjectID.HeroJiansheng && skillNode.site == 4 && cs.pm is { mCurSkillTime: not 0 };

    private static float Distance(CharacterState a, CharacterState b) => Vector3.Distance(a.Object.Position, b.Object.Position);
}
