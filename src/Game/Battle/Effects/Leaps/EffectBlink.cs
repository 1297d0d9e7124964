/*
 * Hides the caster's skins, moves him when his BlinkDelegate is raised, and shows him again after
 * a fixed time. For the casts in Strikes, HitActionDelegate also triggers one hit around the
 * effect. Both handlers are added in Init and remove themselves on first use; OnDestroyThis
 * removes whatever is left, so none outlives the effect.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Its caster is gone for a moment, and then elsewhere: before the target, or straight ahead.</summary>
public sealed class EffectBlink : EffectTrackBase
{
    private const float Hidden = 0.4f, Before = 0.3f;

    private static readonly HeroSlots Strikes = [(MobaObjectID.HeroHuanci, 1)];

    private ModelRenderer[] renderList = [];

    /// <summary>It leads straight ahead, whoever is the target.</summary>
    private bool IsAhead => mCurSkillNode is { target: TargetState.None, dist: 0 };

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        // The base has set the looks on the target, which a blink straight ahead doesn't go to.
        if (IsAhead)
            ShowAtCaster();
        if (Strikes.Has(attackerCs, skillNode))
            attackerCs.HitActionDelegate += HitAction;
        attackerCs.BlinkDelegate += HandleBlink;
        renderList = attackerCs.GetSkins();
        SetRenderEnable(false);
        WaitFixedUpdate(Hidden, () => SetRenderEnable(true));
        WaitFixedUpdate(destoryTime, End);
    }

    public override void LogicUpdate()
    {
        if (!attackerCs.IsStanding())
            End();
        else
            Object.Position = attackerCs.Object.Position;
    }

    public override void OnDestroyThis()
    {
        // The effect may end before the hidden time is over, and the caster must not stay unseen.
        SetRenderEnable(true);
        if (attackerCs == null)
            return;
        attackerCs.HitActionDelegate -= HitAction;
        attackerCs.BlinkDelegate -= HandleBlink;
    }

    private void HandleBlink()
    {
        var caster = attackerCs!;
        caster.BlinkDelegate -= HandleBlink;
        caster.pm?.FastMove(Way(caster.Object.Position), true);
        // The move ignores terrain, so he may land off the walkable ground and is put on the
        // nearest point of it.
        SetDown(caster);
        Object.Position = caster.Object.Position;
    }

    private Vector3 Way(Vector3 from)
    {
        if (IsAhead || mHitTargetCs == null)
            return Object.Forward * mCurSkillNode!.max_fly;
        var way = mHitTargetCs.Object.Position - from;
        var length = way.Length();
        // Stops 0.3 short of the target: from 5 away he moves 4.7. When closer he stays, rather
        // than being moved backwards.
        return length <= Before ? Vector3.Zero : way * ((length - Before) / length);
    }

    private void HitAction(long skillId)
    {
        // The delegate passes a skill's id, and other skills must not set off this hit or use up
        // the handler.
        if (skillId != mCurSkillNode!.skill_id)
            return;
        attackerCs!.HitActionDelegate -= HitAction;
        GetCommonDamageRange(pos!);
        Hit(mCurMonsters);
    }

    private void SetRenderEnable(bool isShown)
    {
        foreach (var skin in renderList)
        {
            if (skin != null)
                skin.Enabled = isShown;
        }

        // Once shown, the skins are let go, so the later call from OnDestroyThis can't switch on
        // what has been hidden since.
        if (isShown)
            renderList = [];
    }
}
