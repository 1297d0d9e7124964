using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A wave that flies straight ahead and hits each unit once as it passes. It ends at its first hit, unless its row lets it
/// through.
/// </summary>
public sealed class EffectStraightFly : EffectTrackBase
{
    /// <summary>Casts whose effect stays where it is while a part of it flies, seconds after the cast.</summary>
    private static readonly Standing[] StandingCasts =
    [
        new(MobaObjectID.HeroShengqi, "", 0, 3, "Position", null, 0.1f),
        new(MobaObjectID.None, "", 305004004, 0, "daoguang/guagnren (1)", new Vector3(0, 0.6f, 0), 1),
        new(MobaObjectID.None, "boss_041", 0, 1, "guagnren06/guagnren (1)", Vector3.Zero, 1.2f),
        new(MobaObjectID.HeroBoSaiDong, "", 0, 2, "2/jingyu", Vector3.Zero, 0.7f),
    ];

    private float mDeltaTime;
    private bool isDelay, stands;

    public override void OnInit()
    {
        FindPosTrans(Object);
        var cast = Array.Find(StandingCasts, cast => cast.Fits(attackerCs!, mCurSkillNode!));
        if (cast is null || Object.Find(cast.Part) is not { } part)
            return;
        (pos, stands, isDelay) = (part, true, true);
        if (cast.PlaceOfParent is { } place)
            part.Parent!.LocalPosition = place;
        CallLater(OpenDelay, cast.Pause);
    }

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        WaitFixedUpdate(efficiency_time, End);
    }

    public override void LogicUpdate()
    {
        mDeltaTime += logicDeltaTime;
        if (mDeltaTime >= destoryTime)
            return;
        if (!stands)
            Object.Position += Object.Forward * (mCurSkillNode!.flight_speed * logicDeltaTime);
        if (isDelay)
            return;
        GetCommonDamageRange(pos!);
        if (mCurMonsters.Count == 0)
            return;
        if (mCurSkillNode!.range_type == rangeType.spurting)
            Burst(mCurMonsters[0].mHitPoint.Alive() ?? mCurMonsters[0].Object);
        Hit(mCurMonsters);
        if (!mCurSkillNode.isPierce)
            End();
    }

    /// <summary>One hero throws two things that his effect keeps: the next throw begins at his hands again.</summary>
    public override void OnDestroyThis()
    {
        if (attackerCs.Alive() is not { mCurMobalId: MobaObjectID.HeroJumo } || mCurSkillNode!.site != 2
            || Object.Find("wp_jumo") is not { ChildCount: > 1 } thrown)
            return;
        thrown.GetChild(0).LocalPosition = thrown.GetChild(1).LocalPosition = Vector3.Zero;
    }

    private void OpenDelay() => isDelay = false;

    /// <summary>The burst hits everybody around the first unit that was met, also who was hit before.</summary>
    private void Burst(SceneObject middle)
    {
        Bomb(middle);
        mAllMonsters.Clear();
        GetCommonDamageRange(middle);
    }

    /// <param name="Hero">Who casts; others by model or by the row.</param>
    /// <param name="Part">What flies, below the effect.</param>
    private sealed record Standing(MobaObjectID Hero, string Model, long Skill, int Site, string Part, Vector3? PlaceOfParent,
        float Pause)
    {
        public bool Fits(CharacterState caster, SkillNode row) => Skill != 0 ? row.skill_id == Skill
            : row.site == Site && (Model.Length > 0 ? caster.GetMobaName() == Model : caster.mCurMobalId == Hero);
    }
}
