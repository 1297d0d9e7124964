/*
 * Carries a fight into a record and back out of it, one unit at a time. While recording, the
 * handler turns calls that repeat each frame into single begin and end events, and the element
 * passes these to ReplaySystem under the unit's replayId, with its place at intervals. While
 * watching, ReplaySystem hands each due record to Show, which either changes the unit directly or
 * sets flags and targets on its ReplayBaseAI. That mind acts on them at every fixed update until
 * another record changes them. SetElementId has to come first, since records find units only by
 * that name.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lies on a unit of a recorded battle: writes down what it does, or lets it do so again.</summary>
public abstract class ReplayElementBase : Component
{
    private const float WalkingSeconds = 0.1f, StandingSeconds = 0.5f;

    public string replayId = "";

    private CharacterState thisCs = null!;
    private bool isApproaching;
    private float recordLocalTransformTime;

    /// <summary>
    /// Null on a unit without a replaying mind; Show then ignores the record altogether.
    /// </summary>
    private ReplayBaseAI? Mind => GetComponent<ReplayBaseAI>();

    /// <summary>The unit's element while it is recorded.</summary>
    public static ReplayElementBase? Recorded(CharacterState unit) =>
        ReplaySystem.Instance is { isRecordMode: true } ? unit.GetComponent<ReplayElementBase>() : null;

    public void SetElementId(long id, uint groupIndex, int numberIndex)
    {
        // Hero 5 in group 1 with number 2 becomes "5_1_2". Recording and watching must pass the
        // same three values, or the records find nobody.
        replayId = ReplayConvert.GetReplayIdByIds(id, groupIndex, numberIndex);
        // Join may call Show at once with records that came early, so thisCs has to be set by
        // then.
        ReplaySystem.Instance?.Join(this);
    }

    public void OnTargetChanged(CharacterState? target) =>
        Write(RecordType.Target, record => record.tg = new(NameOf(target) ?? ""));

    public void OnApproach(bool approaching, CharacterState? target)
    {
        isApproaching = approaching;
        Write(RecordType.Approach, record => record.ap = new(approaching, approaching ? NameOf(target) : null));
    }

    public void OnAttack(bool isPress, CharacterState? target) =>
        Write(RecordType.Attack, record => record.at = new(isPress, NameOf(target)));

    public void OnSkill(long skillId) => Write(RecordType.Skill, record => record.sk = new(skillId));

    /// <summary>
    /// The sign and the fraction are dropped: -12.7 is written as 12.
    /// </summary>
    public void OnRecordDamage(float damage) =>
        Write(RecordType.Damage, record => record.dmg = new(replayId, (int)MathF.Abs(damage)));

    public void OnDeath(CharacterState? killer) => Write(RecordType.Death, record => record.die = new(NameOf(killer)));

    public void OnStop() => Write(RecordType.Stop, static record => record.st = new(true));

    /// <summary>Lets the unit do what the record tells.</summary>
    public void Show(RecordData record)
    {
        // A fallen unit still accepts its damage total, but nothing else.
        if (thisCs.isDie && record.dmg is null || Mind.Alive() is not { } mind)
            return;
        if (record.tg is { } aim)
            mind.target = UnitOf(aim.id);
        // The end of a walk is written without a name, so the last targetCs stays instead of being
        // cleared.
        if (record.ap is { } walk)
            (mind.approaching, mind.targetCs) = (walk.ai, UnitOf(walk.id) ?? mind.targetCs);
        if (record.at is { } strike)
            (mind.attacking, mind.targetCs) = (strike.at, UnitOf(strike.id) ?? mind.targetCs);
        if (record.sk is { } cast && AISkillHandler.GetNode(cast.id) is { } skill)
            mind.SetSkill(skill);
        if (record.dmg is { } dealt)
            CharacterState.SetReplayDamage(thisCs, dealt.dmg);
        if (record.lTr is { } place)
        {
            Object.LocalPosition = new Vector3(place.x, place.y, place.z);
            Object.LocalAngles = Object.LocalAngles with { Y = place.aY };
        }

        if (record.st is { st: true })
            mind.SetStop();
        if (record.die is not { } death)
            return;
        thisCs.ChangeHp(0, HUDType.DamagePlayer, false);
        thisCs.HandleDieLogic(UnitOf(death.id), false);
    }

    protected override void OnCreated() => thisCs = GetComponent<CharacterState>()!;

    protected override void OnFixedStep()
    {
        // Time adds up in either state and only the limit differs: a unit that stood for 0.3
        // seconds and starts walking is past 0.1, and is written at the next step.
        recordLocalTransformTime += Time.Delta;
        if (thisCs.isDie || recordLocalTransformTime < (isApproaching ? WalkingSeconds : StandingSeconds)
            || ReplaySystem.Instance is not { isRecordMode: true })
            return;
        recordLocalTransformTime = 0;
        var (place, angle) = (Object.LocalPosition, Object.LocalAngles.Y);
        Write(RecordType.LocalTransform, record => record.lTr =
            new(RecordData.Round(place.X), RecordData.Round(place.Y), RecordData.Round(place.Z), RecordData.Round(angle)));
    }

    protected override void OnReturnedToPool() => Destroy();

    /// <summary>
    /// Without a system, outside record mode or before Start, the event is dropped and fill doesn't
    /// run.
    /// </summary>
    private void Write(RecordType type, Action<RecordData> fill) => ReplaySystem.Instance?.RecordBattle(replayId, type, fill);

    private static string? NameOf(CharacterState? unit) => unit.Alive()?.GetComponent<ReplayElementBase>()?.replayId;

    /// <summary>
    /// A dictionary refuses a null key, hence the empty text for nobody.
    /// </summary>
    private static CharacterState? UnitOf(string? name) =>
        ReplaySystem.Instance?.elementDict.GetValueOrDefault(name ?? "").Alive()?.thisCs;
}

/// <summary>A hero of a recorded battle.</summary>
public sealed class ReplayElementHero : ReplayElementBase;

/// <summary>Does what the record tells, the way the hero's own mind did it.</summary>
public sealed class ReplayBaseAI : BasePlayerAI
{
    public bool approaching, attacking;

    /// <summary>Whom the unit was after.</summary>
    public CharacterState? target;

    public void SetSkill(SkillNode skillNode)
    {
        // A skill record holds only the skill's number, so the aim comes from the latest target
        // record.
        thisCs.SetAttackTargetTo(target.Alive());
        if (thisCs.attackTarget != null)
            thisCs.SetForward();
        aiSkillHandler.UseNormalSkill(skillNode);
    }

    public void SetStop()
    {
        approaching = false;
        aiSkillHandler.Stand(true);
    }

    protected override void OnFixedUpdate()
    {
        if (ReplaySystem.Instance is not { isReplaying: true })
            return;
        thisCs.SetAttackTargetTo(target.Alive());
        // Walking goes before striking when both flags are set, so a record has to end the walk
        // before the blows show.
        if (approaching && targetCs != null)
            aiSkillHandler.WalkTo(targetCs.Object.Position);
        else if (attacking && targetCs != null)
            aiSkillHandler.Strike(targetCs);
        else
            aiSkillHandler.Hurry();
    }
}

/// <summary>Tells the record when its hero begins and ends to walk and to strike.</summary>
public sealed class AISkillHandlerReplay : AISkillHandler
{
    /// <summary>The last frame in which the hero wanted to; 0 when it doesn't.</summary>
    private int walked, struck;

    public override bool NormalAISkill(IComparer<SkillNode>? usePriority, Predicate<SkillNode>? filter, float restoreHpRate)
    {
        var isBusy = base.NormalAISkill(usePriority, filter, restoreHpRate);
        if (isBusy)
            EndStrike();
        return isBusy;
    }

    internal override void WalkTo(Vector3 place)
    {
        EndStrike();
        // Must be asked before walked is set below, as 0 is what marks the first call of a walk.
        if (walked == 0)
            ReplayElementBase.Recorded(thisCs)?.OnApproach(true, thisCs.attackTarget);
        walked = Time.Frame;
        base.WalkTo(place);
    }

    internal override void Strike(CharacterState foe)
    {
        // Writes the walk's end ahead of the strike's beginning, the order the replaying mind
        // relies on.
        EndWalk();
        if (struck == 0)
            ReplayElementBase.Recorded(thisCs)?.OnAttack(true, foe);
        struck = Time.Frame;
        base.Strike(foe);
    }

    internal override void Stand(bool isAtEase)
    {
        EndWalk();
        base.Stand(isAtEase);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // One frame's gap is allowed, as this may run before the frame's own WalkTo. Last walked
        // in frame 12: 13 changes nothing, 14 ends it.
        if (Time.Frame - walked > 1)
            EndWalk();
        if (Time.Frame - struck > 1)
            EndStrike();
    }

    private void EndWalk()
    {
        if (walked == 0)
            return;
        // Cleared even when nothing is recorded, so the next walk counts as new.
        walked = 0;
        if (ReplayElementBase.Recorded(thisCs) is not { } record)
            return;
        record.OnApproach(false, null);
        record.OnStop();
    }

    private void EndStrike()
    {
        if (struck == 0)
            return;
        struck = 0;
        // With no attackTarget left the name is null, and the watched unit keeps its former
        // targetCs.
        ReplayElementBase.Recorded(thisCs)?.OnAttack(false, thisCs.attackTarget);
    }
}
