/*
 * Decides, for each kind of unit event, whether it fits a row of the trigger table and what to
 * report of it. IEntityTrigger listens under its owner's id and hands the event to Match while the
 * trigger is enabled and has a row; null means no report, and a pair goes to the callback as
 * entity and number. EntityTriggerPool files a trigger under the type given to the base
 * constructor, but the listening follows the row's EventType, so a Match that reads the event
 * checks its class first. The triggers about an effect's result share their conditions through
 * EffectTrigger.Fits.
 */
using BattleCore;
using PB_Datas;
using static Harbour.Game.EventTypeID;

namespace Harbour.Game;

/// <summary>The unit casts a skill.</summary>
public sealed class ET_CastSkill() : IEntityTrigger(RTTI_EntityCastSkillEvent)
{
    /// <summary>
    /// The whole &amp;&amp; chain is the condition of the ?: at its end and stops at the first test
    /// that fails. An empty list in the row lets any value through, and a condition id of 0 any
    /// unit: if the row wants skills 101 and 102, a cast of group 103 gives null. The caster must
    /// meet both CasterConditionId and SourceConditionId, but it is the target that gets reported.
    /// </summary>
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) => e is EntityCastSkillEvent cast
        && Fits(row.ConditionSkillID, cast.m_nSkillGroupId)
        && Fits(row.ConditionSkillType, cast.m_nSkillType)
        && _CheckEntityCondition(cast.m_nCasterId, row.CasterConditionId)
        && _CheckEntityCondition(cast.m_nSkillTargetId, row.TargetConditionId)
        && _CheckEntityCondition(cast.m_nCasterId, row.SourceConditionId) ? (cast.m_nSkillTargetId, 0) : null;
}

/// <summary>A skill of the unit takes effect.</summary>
public sealed class ET_CastEffect() : IEntityTrigger(RTTI_EntityCastEffectEvent)
{
    /// <summary>
    /// The source has an id of its own here and is tested apart from the caster. The caster is
    /// reported, not the target as in ET_CastSkill.
    /// </summary>
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) => e is EntityCastEffectEvent cast
        && Fits(row.ConditionSkillID, cast.m_nSkillGroupId)
        && Fits(row.ConditionSkillType, cast.m_nSkillType)
        && Fits(row.ConditionEffectType, cast.m_nEffectType)
        && _CheckEntityCondition(cast.m_nCasterId, row.CasterConditionId)
        && _CheckEntityCondition(cast.m_nTargetId, row.TargetConditionId)
        && _CheckEntityCondition(cast.m_nSourceId, row.SourceConditionId) ? (cast.m_nCasterId, 0) : null;
}

/// <summary>What an effect of a skill did, as the entity triggers look at it.</summary>
public readonly record struct EffectNews(
    int SkillGroup, int SkillType, int EffectType, int HitType, int HpOptType, bool IsDead, long Caster, long Target,
    long Source);

/// <summary>A trigger that looks at what an effect did.</summary>
public abstract class EffectTrigger(EventTypeID eventType) : IEntityTrigger(eventType)
{
    /// <summary>
    /// The inner calls pass a list and a number, so they go to IEntityTrigger.Fits and not back to
    /// this overload. The entity conditions come last, so units are looked up only for news that
    /// has passed the plain comparisons.
    /// </summary>
    protected static bool Fits(TriggerData row, EffectNews news) =>
        Fits(row.ConditionSkillID, news.SkillGroup)
        && Fits(row.ConditionSkillType, news.SkillType)
        && Fits(row.ConditionEffectType, news.EffectType)
        && Fits(row.ConditionHitResultType, news.HitType)
        && Fits(row.ConditionHPCalaExpression, news.HpOptType)
        && _CheckAliveState(row, news.IsDead)
        && _CheckEntityCondition(news.Caster, row.CasterConditionId)
        && _CheckEntityCondition(news.Target, row.TargetConditionId)
        && _CheckEntityCondition(news.Source, row.SourceConditionId);

    /// <summary>
    /// 0 in the row asks nothing, 1 wants isDead false and 2 wants it true. Any other number fits
    /// no news, so a row with 3 never fires.
    /// </summary>
    private static bool _CheckAliveState(TriggerData row, bool isDead) => row.ConditionIsDead switch
    {
        0 => true,
        1 => !isDead,
        2 => isDead,
        _ => false,
    };
}

/// <summary>The unit's skill did something to somebody.</summary>
public sealed class ET_SkillEffectRetroaction() : EffectTrigger(RTTI_EntitySkillEffectRetroactionEvent)
{
    /// <summary>
    /// EffectNews takes its numbers by position, so two swapped arguments of one type compile
    /// unnoticed and are tested against the wrong column. The unit that the effect reached is
    /// reported, with m_nHpOptVal as the number.
    /// </summary>
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) =>
        e is EntitySkillEffectRetroactionEvent news
        && Fits(row, new EffectNews(
            news.m_nSkillGroupId, news.m_nSkillType, news.m_nEffectType, news.m_nHitType, news.m_nHpOptType, news.m_bIsDead,
            news.m_nCasterId, news.m_nEffectTargetId, news.m_nSourceId)) ? (news.m_nEffectTargetId, news.m_nHpOptVal) : null;
}

/// <summary>An effect reaches the unit.</summary>
public sealed class ET_GetEffect() : EffectTrigger(RTTI_EntityGetEffectEvent)
{
    /// <summary>
    /// Reports the source of the effect, not its target as ET_SkillEffectRetroaction does.
    /// </summary>
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) => e is EntityGetEffectEvent news
        && Fits(row, new EffectNews(
            news.m_nSkillGroupId, news.m_nSkillType, news.m_nEffectType, news.m_nHitType, news.m_nHpOptType, news.m_bIsDead,
            news.m_nCasterId, news.m_nTargetId, news.m_nSourceId)) ? (news.m_nSourceId, news.m_nHpOptVal) : null;
}

/// <summary>The unit is hurt.</summary>
public sealed class ET_GetHurt() : EffectTrigger(RTTI_EntityGetHurtEvent)
{
    /// <summary>
    /// Conditions and report are those of ET_GetEffect; only the event differs.
    /// </summary>
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) => e is EntityGetHurtEvent news
        && Fits(row, new EffectNews(
            news.m_nSkillGroupId, news.m_nSkillType, news.m_nEffectType, news.m_nHitType, news.m_nHpOptType, news.m_bIsDead,
            news.m_nCasterId, news.m_nTargetId, news.m_nSourceId)) ? (news.m_nSourceId, news.m_nHpOptVal) : null;
}

/// <summary>The unit dies. It looks at the killer and reports it.</summary>
public sealed class ET_Die() : IEntityTrigger(RTTI_EntityDieEvent)
{
    /// <summary>
    /// Of the row only SourceConditionId is read here, and it is tested on the killer. With 0
    /// there, every death of the owner fits.
    /// </summary>
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) =>
        e is EntityDieEvent death && _CheckEntityCondition(death.m_nKillerID, row.SourceConditionId) ? (death.m_nKillerID, 0)
        : null;
}

/// <summary>The unit is about to die. It looks at the killer and reports the unit.</summary>
public sealed class ET_PreDie() : IEntityTrigger(RTTI_EntityPreDieEvent)
{
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) =>
        e is EntityPreDieEvent death && _CheckEntityCondition(death.m_nKillerID, row.SourceConditionId) ? (death.m_nGID, 0)
        : null;
}

/// <summary>The unit takes a target.</summary>
public sealed class ET_EnterBattleState() : IEntityTrigger(RTTI_EntityEnterBattleStateEvent)
{
    /// <summary>
    /// The condition is tested on the owner, while the reported id comes from the event.
    /// </summary>
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) =>
        e is EntityEnterBattleStateEvent news && _CheckEntityCondition(m_nOwner, row.SourceConditionId) ? (news.m_nGID, 0) : null;
}

/// <summary>The unit has no target any more.</summary>
public sealed class ET_ExitBattleState() : IEntityTrigger(RTTI_EntityExitBattleStateEvent)
{
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) =>
        e is EntityExitBattleStateEvent news && _CheckEntityCondition(m_nOwner, row.SourceConditionId) ? (news.m_nGID, 0) : null;
}

/// <summary>The battle begins for the unit.</summary>
public sealed class ET_BattleStart() : IEntityTrigger(RTTI_EntityBattleStartEvent)
{
    /// <summary>
    /// The event itself isn't looked at: whatever arrives under the row's EventType counts, if the
    /// owner meets the condition.
    /// </summary>
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) =>
        _CheckEntityCondition(m_nOwner, row.SourceConditionId) ? (m_nOwner, 0) : null;
}

/// <summary>The unit appears.</summary>
public sealed class ET_Born() : IEntityTrigger(RTTI_EntityBornEvent)
{
    /// <summary>
    /// Never null, so each event that arrives while the trigger is enabled gets reported, whatever
    /// conditions the row holds.
    /// </summary>
    protected override (long Entity, int Value)? Match(EventBase e, TriggerData row) => (m_nOwner, 0);
}
