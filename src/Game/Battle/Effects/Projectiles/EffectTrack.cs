/*
 * Flies towards its target at each step and ends when that unit no longer stands. The row's
 * range_type decides the rest: spurting waits until it is near and then bursts, while the others
 * search for a hit at each step. The override of Hit gives boost its own damage, which grows with
 * the distance from the start.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A missile that follows its target and hits whom it reaches. Some burst on arrival, others hurt more the further they flew.
/// </summary>
public sealed class EffectTrack : EffectTrackBase
{
    private const float Near = 0.1f, MoreByPace = 0.2f, StaysWithCaster = 1;

    private Vector3 mOriginPos;

    /// <summary>The caster; behind a summoned hero stands another.</summary>
    private CharacterState? mAttackerCs;

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        WaitFixedUpdate(destoryTime, End);
        mOriginPos = Object.Position;
        // For a summoned hero it is his master who counts as owner, both for the burst and for
        // what comes back. Checks on who cast it still use attackerCs.
        mAttackerCs = attackerCs.Alive() is { state: Modestatus.SummonHero } ? attackerCs!.Master : attackerCs;
    }

    public override void LogicUpdate()
    {
        if (!mHitTargetCs.IsStanding())
        {
            End();
            return;
        }

        var left = FlyTo(hit!);
        if (mCurSkillNode!.range_type != rangeType.spurting)
            HitDamage();
        else if (left <= Near)
            Burst(mHitTargetCs);
    }

    public override void Hit(List<CharacterState> monsters)
    {
        if (mCurSkillNode!.range_type != rangeType.boost)
        {
            base.Hit(monsters);
            return;
        }

        // Measured in a straight line from the start, not along the path, and capped by the row.
        // With a max_fly of 10, 4 units give a factor of 1.8, and 15 count as 10 and give 3.
        var flown = MathF.Min(Vector3.Distance(Object.Position, mOriginPos), mCurSkillNode.max_fly);
        var worth = Worth(1 + flown * MoreByPace);
        for (var i = 0; i < monsters.Count; i++)
            HitOne(monsters[i], worth);
    }

    /// <summary>Towers aren't hurt by what bursts.</summary>
    private void Burst(CharacterState target)
    {
        // The burst itself is left out unless the owner is a main hero; the damage below doesn't
        // depend on that.
        if (mAttackerCs != null && mAttackerCs.IsMainHero)
            Bomb(target.Object);
        if (target.state != Modestatus.Tower)
            HitDamage();
        // HitDamage ends the effect only when it strikes somebody; a tower or an empty search is
        // ended here.
        if (!IsOver)
            End();
    }

    private void HitDamage()
    {
        var struck = GetTargetByCondition(Fits, distance, pos!, AoeType.CircleAoe);
        // Nobody in reach yet: a missile that doesn't burst flies on and searches again at the
        // next step.
        if (struck.Count == 0)
            return;
        Hit(struck);
        if (attackerCs.Alive() is { mCurMobalId: MobaObjectID.HeroShenling } && mAttackerCs.Alive() is { isDie: false } owner)
            ComeBack(owner);
        End();
    }

    /// <summary>What it has taken goes to its caster.</summary>
    private void ComeBack(CharacterState owner)
    {
        var goal = owner.mHitPoint.Alive() ?? owner.Object;
        var gift = BattleUtil.AddEffectTo($"{mResourceRoot}skill{mCurSkillNode!.site}_1", goal, "", null, null);
        if (gift == null)
            return;
        // Moved out from under the goal, so that EffectFollowTarget alone places it, for one
        // second.
        gift.SetParent(EffectManager.EffectNip);
        gift.Rotation = Object.Rotation;
        gift.Active = true;
        gift.AddComponent<EffectFollowTarget>().init(owner, StaysWithCaster);
    }
}
