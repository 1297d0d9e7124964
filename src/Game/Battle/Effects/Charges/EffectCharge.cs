using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The caster himself rushes forward, and strikes on his way. The effect goes with him.</summary>
public abstract class EffectCharge : EffectTrackBase
{
    private static readonly HeroSlots CarriesAlong = [(MobaObjectID.HeroXiongmao, 2)];

    private readonly List<Collider> ahead = [];

    /// <summary>It strikes at the beats of its row instead of all the way.</summary>
    protected bool isContinue { get; private set; }

    /// <summary>Seconds on the way.</summary>
    protected float mCurDeltaTime { get; set; }

    /// <summary>Whom he meets he pushes along.</summary>
    protected bool Carries => CarriesAlong.Has(attackerCs, mCurSkillNode!);

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        isContinue = skillNode.interval_time is { Length: > 0 };
        if (skillNode.target != TargetState.Need)
            ShowAtCaster();
    }

    public override void OnDestroyThis()
    {
        if (attackerCs == null || mCurSkillNode is null)
            return;
        attackerCs.HitActionDelegate -= SingleHitDamage;
        SetDown(attackerCs);
    }

    /// <summary>The caster's weapon arrives.</summary>
    protected virtual void SingleHitDamage(long skillId)
    {
        if (attackerCs == null || skillId != mCurSkillNode!.skill_id)
            return;
        attackerCs.HitActionDelegate -= SingleHitDamage;
        HitTarget();
    }

    /// <summary>A beat: it may strike the same units again.</summary>
    protected virtual void HitTarget()
    {
        mAllMonsters.Clear();
        HitNew(pos!);
    }

    protected void HitNew(SceneObject middle)
    {
        GetCommonDamageRange(middle);
        Hit(mCurMonsters);
    }

    /// <summary>So far beyond the edge of marked ground one stands well.</summary>
    private const float Clear = 0.5f;

    private float leavesAfter;
    private bool hasStopped;

    /// <summary>How far it carries a hero who only wants to get off marked ground: no further than to its edge, or they would be far from whom they fight.</summary>
    internal static float LeavesAfter(CharacterState hero, Vector3 way, SkillNode skill)
    {
        const float step = 0.25f;
        if (skill.skill_type is not (SkillCastType.FrontSprintSkill or SkillCastType.FrontSprintSkill2))
            return skill.max_fly;
        for (var far = step; far < skill.max_fly; far += step)
        {
            if (!EffectBossWarn.IsMarkedFor(hero, hero.Object.Position + way * far, Clear))
                return far;
        }

        return skill.max_fly;
    }

    /// <summary>One step ahead, up to the end of the way or a boss. The effect stays with the caster.</summary>
    protected void Advance(float speed)
    {
        if (mCurDeltaTime == 0)
        {
            hasStopped = false;
            var isOnlyLeaving = attackerCs == CharacterManager.Steered && StoryRules.IsStory && TouchHandler.GetInstance().mOffset == Vector3.Zero && EffectBossWarn.IsMarkedFor(attackerCs!, attackerCs!.Object.Position);
            leavesAfter = isOnlyLeaving ? LeavesAfter(attackerCs!, Object.Forward, mCurSkillNode!) : float.MaxValue;
        }

        var seconds = MathF.Min(logicDeltaTime, destoryTime - mCurDeltaTime);
        if (seconds > 0 && !hasStopped && mCurDeltaTime * speed < leavesAfter && WayOn(attackerCs!) is { } way && !LeadsOntoRed(attackerCs!, way))
            attackerCs!.pm?.Charge(way * (seconds * speed), mCurSkillNode!.ignoreTerrain);
        else if (seconds > 0 && !hasStopped && attackerCs == CharacterManager.Steered && StoryRules.IsStory && attackerCs!.pm is { } legs)
            (hasStopped, legs.StoppedAt) = (true, Time.Seconds);
        Object.Position = attackerCs!.Object.Position;
    }

    /// <summary>The player's own skill carries nobody onto marked ground that they see.</summary>
    private static bool LeadsOntoRed(CharacterState caster, Vector3 way)
    {
        const float toes = 0.3f;
        if (caster != CharacterManager.Steered || !StoryRules.IsStory)
            return false;
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (mark.IsSeen && mark.Threatens(caster) && !mark.Covers(caster.Object.Position) && mark.Covers(caster.Object.Position + way * toes))
                return true;
        }

        return false;
    }

    /// <summary>Nobody runs into a boss: one would stand inside him. Only a dodge of the player's own slips round him, and out behind his back.</summary>
    /// <returns>Nothing where it ends.</returns>
    private Vector3? WayOn(CharacterState caster)
    {
        if (InTheWay(caster) is not { } boss)
            return Object.Forward;
        if (caster != CharacterManager.Steered || !StoryRules.IsStory || !mCurSkillNode!.IsWayOut)
            return null;
        var past = Maths.RightOf(Vector3.Normalize(BattleUtil.Flat(boss.Object.Position - caster.Object.Position) + Object.Forward * 0.01f));
        return Vector3.Dot(past, Object.Forward) < 0 ? -past : past;
    }

    private CharacterState? InTheWay(CharacterState caster)
    {
        if (caster.cc is not { } body || body == null)
            return null;
        var middle = caster.Object.Position + new Vector3(0, body.Centre.Y * caster.Object.LocalScale.Y, 0);
        Physics.OverlapSphere(middle, body.Radius * caster.Object.LocalScale.Z, GameLibrary.GetAllLayer, ahead);
        return ahead.Select(static other => other.GetComponent<CharacterState>()).FirstOrDefault(boss => boss != null && boss.state == Modestatus.Boss && boss.groupIndex != caster.groupIndex
            && Vector3.Dot(boss.Object.Position - caster.Object.Position, Object.Forward) > 0);
    }

    /// <summary>Pushes whom it has just met along for the rest of the way.</summary>
    protected void Push()
    {
        var row = mCurSkillNode!;
        var seconds = (row.max_fly - row.flight_speed * mCurDeltaTime) / row.flight_speed;
        foreach (var unit in mCurMonsters)
        {
            if (unit.IsStanding() && !unit.Invincible && unit.RecieveControl && unit.state != Modestatus.Boss)
                unit.Object.GetOrAddComponent<HitReAction>().Init(unit, seconds, attackerCs!.Object.Forward, row.flight_speed);
        }
    }

    /// <summary>He was stopped on his way.</summary>
    protected void BreakOff()
    {
        if (attackerCs != null)
        {
            AudioController.Instance.StopEffectSound(attackerCs);
            attackerCs.pm?.ReachTarget(true);
        }

        End();
    }

    /// <summary>Another of the caster's effects, shown where the charge is now.</summary>
    protected SceneObject? Leave(string name)
    {
        const float seconds = 2;
        var left = BattleUtil.AddEffectTo(mResourceRoot + name, Object, "", null, null);
        if (left == null)
            return null;
        left.SetParent(EffectManager.EffectNip);
        SetLooks(left, attackerCs, null);
        left.Active = true;
        EffectPool.Instance.Despawn(left, seconds, true);
        return left;
    }
}
