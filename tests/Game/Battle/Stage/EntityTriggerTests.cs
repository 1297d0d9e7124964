/*
 * Checks the condition rows that judge a unit and the pooled entity triggers that report deaths
 * and hits. The constructor stores the condition table; Begin stores one trigger row, takes a
 * matching trigger from the pool and binds it to a unit. Tests then raise the entity events by
 * hand and compare what the trigger's callback put into told.
 */
using BattleCore;
using PB_Datas;

namespace Harbour.Game.Tests;

public sealed class EntityTriggerTests : IDisposable
{
    private const int Row = 1, Living = 11, Dead = 12, Heroes = 13, Citizens = 14;

    private readonly StageBuilder stage = new();
    private readonly List<(EventTypeID, long, int)> told = [];

    public EntityTriggerTests() => DatasManager.Instance.Store(new ConditionsDatatable
    {
        tlist =
        {
            new() { ID = Living, isDie = 1 }, new() { ID = Dead, isDie = 2 }, new() { ID = Heroes, actorType = { (int)ACTOR_TYPE.Actor_Hero } },
            new() { ID = Citizens, countryType = { 3 } },
        },
    });

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(Living, true, false)]
    [InlineData(Dead, false, true)]
    [InlineData(Heroes, false, false)]
    [InlineData(Citizens, false, false)]
    [InlineData(99, false, false)]
    [InlineData(0, false, false)]
    public void A_condition_looks_at_a_unit(int row, bool fitsLiving, bool fitsDead)
    {
        var unit = stage.Unit(601);
        // The same row is tried on the unit alive and then fallen. Rows 99 and 0 are not in the
        // table, and a missing row fits nobody.
        Assert.Equal(fitsLiving, ConditionsTester.ConditionTest(unit, row));
        unit.Die();
        Assert.Equal(fitsDead, ConditionsTester.ConditionTest(unit, row));
    }

    [Fact]
    public void A_death_is_told_with_its_killer_when_the_row_fits()
    {
        var (victim, killer, other) = (stage.Unit(601), stage.Unit(602), stage.Unit(603));
        var trigger = Begin(new TriggerData { ID = Row, EventType = (int)EventTypeID.RTTI_EntityDieEvent, SourceConditionId = Living }, victim);
        // The trigger is bound to the victim, so another unit's death must not reach it.
        Die(other);
        trigger.SetDisable();
        Die(victim);
        Assert.Empty(told);
        trigger.SetEnable();
        Die(victim);
        Assert.Equal([(0, killer.GetID(), 0)], told);
        // The row wants a living source. With the killer fallen, the victim's next death is
        // expected to stay untold.
        killer.Die();
        Die(victim);
        EntityTriggerPool.GetInstance().RecyceObject(trigger);
        Die(victim);
        Assert.Single(told);

        // Raises the event without marking the unit as fallen, so one victim can die several
        // times, and with a killer, which TestUnit.Die leaves at 0.
        void Die(TestUnit unit) => EntityDieEvent.GetPtr().Set(unit.GetID(), killer.GetID()).Raise(unit.GetID());
    }

    [Theory]
    [InlineData(0, 0, 5, true)]
    [InlineData(7, 0, 5, true)]
    [InlineData(8, 0, 5, false)]
    [InlineData(7, 1, 5, true)]
    [InlineData(7, 2, 5, false)]
    [InlineData(7, 3, 5, false)]
    [InlineData(7, 0, 6, false)]
    public void Hurt_is_told_when_skill_life_and_hit_fit(int skill, int life, int hit, bool fits)
    {
        // A life of 0 asks nothing, 1 fits the living unit, 2 and 3 do not. With skill 0 the skill
        // list stays empty and any skill fits.
        var row = new TriggerData { ID = Row, EventType = (int)EventTypeID.RTTI_EntityGetHurtEvent, ConditionIsDead = life, ConditionHitResultType = { hit } };
        if (skill != 0)
            row.ConditionSkillID.Add(skill);
        var unit = stage.Unit(601);
        Begin(row, unit);
        // The row is held against skill 7 and hit result 5; the callback gets 3 as the entity and
        // -40 as the value.
        EntityGetHurtEvent.GetPtr().Set(2, (int)unit.GetID(), 3, 7, 0, 0, 5, 0, false, -40).Raise(unit.GetID());
        Assert.Equal(fits ? [(0, 3L, -40)] : [], told);
    }

    private IEntityTrigger Begin(TriggerData row, Entity unit)
    {
        // The row has to be stored before Reset, which is given just its id.
        DatasManager.Instance.Store(new TriggerDatatable { tlist = { row } });
        var trigger = EntityTriggerPool.GetInstance().GetObject((EventTypeID)row.EventType)!;
        trigger.Reset(unit, Row, (kind, entity, value) => told.Add((kind, entity, value)));
        return trigger;
    }
}
