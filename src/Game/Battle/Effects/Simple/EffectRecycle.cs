/*
 * Carries a wheel-shaped area of harm with two separate ways of hitting. Init finds the wheel and
 * schedules the rest: after one second a trigger sphere on it reports units to EnterTriggerTarget,
 * which hits them singly, while HitDamage gathers those around the wheel and hits them together.
 * LogicUpdate keeps its own clock to stop the pulses, and End comes after destoryTime.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A wheel that flies about: it hits whoever it comes upon, and twice everybody close to it.</summary>
public sealed class EffectRecycle : EffectTrackBase
{
    private const float TouchesFrom = 1, FirstPulse = 2, BetweenPulses = 1.5f, LastPulse = 4, PulseRadius = 1;

    private readonly List<Collider> near = [];
    private readonly List<CharacterState> monsterList = [];
    private SceneObject? lunzi;
    private ColliderDetect? detect;
    private float mDeltaTime;

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        // Falls back to the effect's own object, so the scheduled calls can use lunzi without a
        // null check.
        lunzi = Object.FindDeep("chilun").Alive() ?? Object;
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver)
            return;
        CallLater(AddColliderDetect, TouchesFrom);
        CallEvery(HitDamage, FirstPulse, BetweenPulses);
        WaitFixedUpdate(destoryTime, End);
    }

    public override void LogicUpdate()
    {
        mDeltaTime += logicDeltaTime;
        // Pulses fall at 2 and 3.5 seconds; the one due at 5 is cancelled, since the clock has
        // passed 4 by then.
        if (mDeltaTime > LastPulse)
            CancelCalls(HitDamage);
    }

    public override void OnDestroyThis()
    {
        // Still null when the effect ends within its first second.
        if (detect != null)
            detect.Remove();
    }

    private void AddColliderDetect()
    {
        detect = lunzi!.GetOrAddComponent<ColliderDetect>();
        detect.AddSphereCollider(true, default, mCurSkillNode!.aoe_long);
        detect.onTriggerEnterEvent = EnterTriggerTarget;
    }

    private void EnterTriggerTarget(SceneObject go)
    {
        if (go.GetComponent<CharacterState>() is { CharData: not null } unit && CheckHitCondition(unit)
            && CheckInView(unit, attackerCs))
            HitOne(unit, characterData!);
    }

    private void HitDamage()
    {
        monsterList.Clear();
        Physics.OverlapSphere(lunzi!.Position, PulseRadius, GameLibrary.GetAllLayer, near);
        foreach (var body in near)
        {
            if (body.GetComponent<CharacterState>() is { } unit && CheckHitCondition(unit))
                monsterList.Add(unit);
        }

        Hit(monsterList);
    }
}
