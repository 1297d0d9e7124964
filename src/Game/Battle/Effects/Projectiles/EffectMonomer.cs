/*
 * Flies in one of two ways, chosen once in Init. With a target it homes in on it, strikes when
 * near enough and ends; without one it flies straight on, looks for nobody, and a timer ends it.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A missile for one target: it hits that unit on arrival, or flies past everybody when it has none.</summary>
public class EffectMonomer : EffectTrackBase
{
    private const float Near = 0.2f;
    private const int SilencingBlow = 3;

    private bool hasTarget;

    public override void OnInit()
    {
        // Doubled here and once more in the search on arrival: a distance of 0.5 becomes 1, and
        // the search gets 2.
        distance *= 2;
        FindPosTrans(Object);
    }

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        // Kept apart from mHitTargetCs, so that losing the target later ends the missile instead
        // of making it fly on without one.
        hasTarget = targetTrans != null;
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (!hasTarget)
            WaitFixedUpdate(destoryTime, End);
    }

    public override void LogicUpdate()
    {
        if (!hasTarget)
        {
            Object.Position += Object.Forward * (mCurSkillNode!.flight_speed * logicDeltaTime);
            return;
        }

        if (!mHitTargetCs.IsStanding())
        {
            End();
            return;
        }

        if (FlyTo(hit!) > Near)
            return;
        HitAction(GetTargetByCondition(Fits, distance * 2, pos!, AoeType.CircleAoe));
        End();
    }

    public override bool CheckHitCondition(CharacterState cs) => mHitTargetCs != null && cs == mHitTargetCs;

    private void HitAction(List<CharacterState> struck)
    {
        if (struck.Count == 0)
            return;
        var hero = attackerCs.Alive()?.mCurMobalId;
        // Only the third blow of his series adds this buff, and it goes on before the damage.
        if (hero == MobaObjectID.HeroChenmo && attackerCs!.pm is { mCurAttackTime: SilencingBlow })
            Silence(struck);
        Hit(struck);
        // Cleared after the hit, so the flag still stands while that hit is dealt. If nobody was
        // struck it stays set.
        if (hero == MobaObjectID.HeroLanpang)
            attackerCs!.isStrengthenSkill = false;
    }

    private void Silence(List<CharacterState> struck)
    {
        foreach (var unit in struck)
        {
            if (!unit.isDie)
                SkillBuffManager.GetInst().AddBuffs(0, 401002100, 1, unit, attackerCs, null, 1, true);
        }
    }
}
