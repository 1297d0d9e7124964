using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Strikes whom its rim passes, outward and inward. One hero's spreads around her and comes back; others' travel, and grow on
/// their way.
/// </summary>
public sealed class EffectMoveDiffusionShrink : EffectTrackBase
{
    /// <summary>Radius of a wave at first, and what each pace of its way adds.</summary>
    private const float Narrowest = 0.3f, Growth = 0.15f;

    private readonly Presence presence;
    private float mDeltaTime;
    private Vector3 origin;

    public EffectMoveDiffusionShrink() => presence = new Presence(HandleHit, HandleHit);

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        ShowAtCaster();
        origin = Object.Position;
        if (skillNode.interval_time is not { Length: >= 3 })
            End();
    }

    public override void LogicUpdate()
    {
        var (row, beats) = (mCurSkillNode!, mCurSkillNode!.interval_time!);
        var before = Share(beats, mDeltaTime);
        mDeltaTime += logicDeltaTime;
        var (now, most) = (Share(beats, mDeltaTime), row.max_fly + GameLibrary.GetExtendDis(mHitTargetCs));
        if (attackerCs.Alive() is { mCurMobalId: MobaObjectID.HeroHuanci })
        {
            if (!attackerCs!.isDie)
                Object.Position = attackerCs.Object.Position;
            distance = most * (now <= 1 ? now : 2 - now);
        }
        else
        {
            Object.Position += Object.Forward * (most * (now - before));
            distance = Narrowest + Vector3.Distance(origin, Object.Position) * Growth;
        }

        mAllMonsters.Clear();
        FindNew(pos!.Position, distance);
        presence.Update(mCurMonsters);
        if (mDeltaTime > beats[2])
            End();
    }

    /// <summary>0 at the first beat, 1 at the second, 2 at the third.</summary>
    private static float Share(float[] beats, float time) =>
        Part(time, beats[0], beats[1]) + Part(time, beats[1], beats[2]);

    private static float Part(float time, float from, float to) =>
        to <= from ? time >= to ? 1 : 0 : Math.Clamp((time - from) / (to - from), 0, 1);

    private void HandleHit(CharacterState unit) => HitOne(unit, characterData!);
}
