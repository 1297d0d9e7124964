using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// One thing of a volley. It flies straight ahead as far as its row says, and hits each unit once, or only the first.
/// </summary>
public sealed class FlyEffect : EffectBase
{
    /// <summary>So much of its speed it has while it waits: a volley opens like a fan before it goes.</summary>
    private const float Opening = 0.1f;

    private readonly List<CharacterState> mCurMonsters = [];
    private readonly List<CharacterState> mAllMonsters = [];
    private readonly List<Collider> colliders = [];
    private EffectTrackBase? trackBase;
    private float wait, flown;
    private SceneObject? look;

    /// <summary>It has hit whom it could.</summary>
    private bool isFirst;
    private bool endsThere;

    /// <summary>Told with everybody whom it has just met.</summary>
    [NotContent] public Action<FlyEffect, List<CharacterState>>? isHitEvent;

    /// <param name="look">What one sees fly.</param>
    /// <param name="pause">Seconds before it goes.</param>
    /// <param name="endsThere">It is gone when it has flown as far as it can.</param>
    public void Begin(EffectTrackBase owner, SceneObject? look, float pause, bool endsThere)
    {
        (trackBase, wait, this.look, this.endsThere) = (owner, pause, look, endsThere);
        if (look == null)
            return;
        look.SetParent(Object, Keep.Nothing);
        SetLooks(look, owner.attackerCs, null);
        look.Active = true;
    }

    public override void RenderUpdate()
    {
        wait -= renderDeltaTime;
        var row = trackBase!.mCurSkillNode!;
        var step = MathF.Min(row.flight_speed * (wait > 0 ? Opening : 1) * renderDeltaTime, row.max_fly - flown);
        flown += step;
        Object.Position += Object.Forward * step;
        if (step == 0 && endsThere)
            Stop();
    }

    public override void LogicUpdate()
    {
        if (wait > 0 || isFirst)
            return;
        GetDamageRange(trackBase!);
        if (mCurMonsters.Count == 0)
            return;
        if (!trackBase!.mCurSkillNode!.isPierce)
            Stop();
        isHitEvent?.Invoke(this, mCurMonsters);
    }

    public override void OnDestroyThis()
    {
        Object.LocalPosition = Vector3.Zero;
        Stop();
    }

    private void GetDamageRange(EffectTrackBase owner)
    {
        mCurMonsters.Clear();
        Physics.OverlapSphere(Object.Position, owner.distance, GameLibrary.GetAllLayer, colliders);
        HitShapes.AddSphere(Object.Position, owner.distance);
        foreach (var body in colliders)
        {
            if (body.GetComponent<CharacterState>() is not { isDie: false } unit || mAllMonsters.Contains(unit)
                || !owner.CheckHitCondition_NotNeedCsTar(unit))
                continue;
            mAllMonsters.Add(unit);
            mCurMonsters.Add(unit);
            if (owner.mCurSkillNode!.isSingle)
                return;
        }
    }

    private void Stop()
    {
        isFirst = true;
        EffectPool.Instance.Despawn(look, true);
        look = null;
    }
}
