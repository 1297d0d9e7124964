/*
 * Turns the time between a row's first two beats into rings of growing radius, target_ceiling of
 * them but at least one, and strikes newly reached units each tick until destoryTime ends it.
 */
namespace Harbour.Game;

/// <summary>Rings that spread over the ground, one after the other. Each strikes whom its rim reaches, once.</summary>
public sealed class EffectDiffuse : EffectTrackBase
{
    private float mDeltaTime;

    /// <summary>Rings that have reached their full width.</summary>
    private int pulse;

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, Engine.SceneObject? targetTrans, Engine.SceneObject? thisTrans,
        VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        ShowAtCaster();
        WaitFixedUpdate(destoryTime, End);
    }

    public override void LogicUpdate()
    {
        var row = mCurSkillNode!;
        mDeltaTime += logicDeltaTime;
        if (row.interval_time is not [var from, var to, ..] || to <= from || mDeltaTime < from)
            return;
        var pulses = Math.Max(1, (int)row.target_ceiling);
        // Counts in rings: beats 0 and 2 with two rings give 1.5 at 1.5 seconds, so one ring is
        // full and the next half wide.
        var way = Math.Min(1, (mDeltaTime - from) / (to - from)) * pulses;
        for (; pulse < pulses && way >= pulse + 1; pulse++)
        {
            Strike(row, 1);
            // Forgets who was struck, so that the next ring can strike them again.
            mAllMonsters.Clear();
        }

        if (pulse < pulses)
            Strike(row, way - pulse);
    }

    private void Strike(SkillNode row, float share)
    {
        FindNew(pos!.Position, share * (row.aoe_long + GameLibrary.GetExtendDis(mHitTargetCs)));
        Hit(mCurMonsters);
    }
}
