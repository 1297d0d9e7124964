/*
 * Runs whole stages from start to end: the order of the first events, counting up to victory,
 * timers, triggers, doors, a second start, repeatability and memory use. Each test writes data and
 * triggers into the builder's map, begins the stage and then lets time pass or raises events.
 * Scripts without a wait run within the raise, so the log can be read right after it. What happens
 * with time, such as the start event or the removal of objects, needs a run first.
 */
using BattleCore;
using PB_StageDatas;
using static Harbour.Game.EventTypeID;
using static Harbour.Game.TRIGGER_ACTION_SERIAL;

namespace Harbour.Game.Tests;

public sealed class StageRunTests : IDisposable
{
    private const int Score = 501;

    private readonly StageBuilder stage = new();

    public void Dispose()
    {
        stage.Dispose();
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void A_stage_tells_that_it_stands_and_a_tick_later_that_it_begins()
    {
        stage.On(RTTI_EditorEvent_InitStage, 0, Step.Say("stands"));
        stage.On(RTTI_EditorEvent_StageStart, 0, Step.Say("begins"), Step.Wait(0.5f), Step.Say("half a second later"));
        stage.Begin();
        // InitStage is raised inside Begin, whereas StageStart waits for the first tick.
        Assert.Equal(["stands"], stage.Said);
        stage.Run(0.1f);
        Assert.Equal(["stands", "begins"], stage.Said);
        stage.Run(0.5f);
        Assert.Equal("half a second later", stage.Said[^1]);
    }

    [Fact]
    public void Three_deaths_count_up_to_victory_and_a_star()
    {
        stage.Map.valueDatas.Add(new ValueInfo { id = Score, maxValue = 3 });
        foreach (var id in new[] { 601, 602, 603 })
            stage.On(RTTI_EditorEvent_EnityDied, id, Step.Do(T_A_S_IntValueAdd, Score, 1));
        // The steps hang behind the condition. After the first and second death the value is 1 and
        // 2 and the chain stops; at 3 it is bigger than 2, and star and victory follow.
        stage.On(
            RTTI_EditorEvent_ValueChanged,
            Score,
            Step.If(OperatorTargetType.OTT_StageIntValueOpt, TriggerTargetType.TTT_IntValue, Score, OperatorType.BiggerThanValue, 2),
            Step.Do(T_A_S_EnableStageStar, 0, 2),
            Step.Do(T_A_S_StageSucess, 0));
        var running = stage.Begin();
        var units = new[] { stage.Unit(601), stage.Unit(602), stage.Unit(603) };
        units[0].Die();
        units[1].Die();
        Assert.Empty(running.Outcomes);
        units[2].Die();
        Assert.Equal([true], running.Outcomes);
        // Star 2 is the second bit, hence 0b10, and the stage manager must hold the same stars as
        // the stage.
        Assert.Equal((0b10, 0b10), (running.GetStageStar(), StageManager.Instance.LastStageStar));
    }

    [Fact]
    public void A_timer_tells_the_time_until_it_is_destroyed()
    {
        stage.Map.TimmerDatas.Add(new TimmerInfo { id = 701, time = 0.2f });
        // Rings come after 0.2, 0.4 and 0.6 seconds; at 0.7 the timer is destroyed. The run goes
        // on to 3 seconds to show that no fourth ring follows.
        stage.On(RTTI_EditorEvent_StageStart, 0, Step.Do(T_A_S_CreateTimmer, 701), Step.Wait(0.7f), Step.Do(T_A_S_DestroyTimmer, 701));
        stage.On(RTTI_EditorEvent_TimmerTriggered, 701, Step.Say("tick"));
        stage.Begin();
        stage.Run(3);
        Assert.Equal(["tick", "tick", "tick"], stage.Said);
    }

    [Fact]
    public void Triggers_are_switched_on_and_off_and_called()
    {
        // Starts disabled. The three HP events below merely serve as switches that start, stop and
        // call this trigger.
        var sleeper = stage.On(RTTI_EditorEvent_EnityDied, 601, enabled: false, Step.Say("heard"));
        stage.On(RTTI_EditorEvent_EntityHPDrop, 601, Step.Do(T_A_S_StartTrigger, sleeper.id));
        stage.On(RTTI_EditorEvent_EntityHPRise, 601, Step.Do(T_A_S_StopTrigger, sleeper.id));
        stage.On(RTTI_EditorEvent_EntityHPChange, 601, Step.Do(T_A_S_CallTrigger, sleeper.id));
        stage.Begin();
        var unit = stage.Unit(601);
        // Counts the lines that the action itself causes, which works because these scripts finish
        // before the raise returns.
        int Heard(Action what)
        {
            var before = stage.Said.Count;
            what();
            return stage.Said.Count - before;
        }

        Assert.Equal(0, Heard(unit.Die));
        // A direct call runs the steps although the trigger is still disabled, and it does not
        // enable it: the count for Die rises only after the start below.
        Assert.Equal(1, Heard(() => EditorEvent_EntityHPChange.GetPtr().Set(601, 1).Raise(601)));
        EditorEvent_EntityHPDrop.GetPtr().Set(601, 1).Raise(601);
        Assert.Equal(1, Heard(unit.Die));
        EditorEvent_EntityHPRise.GetPtr().Set(601, 1).Raise(601);
        Assert.Equal(0, Heard(unit.Die));
    }

    [Fact]
    public void A_door_opens()
    {
        stage.Map.doors.Add(new DoorInfo { id = 801, state = 1, position = new MP_Vector3 { x = 3 }, modelName = "" });
        // Step.Do passes 0 as its number here, so the door changes from state 1, where it stands
        // active, to 0, where it is inactive.
        stage.On(RTTI_EditorEvent_EnityDied, 601, Step.Do(T_A_S_SetDoorStateAction, 801));
        var running = stage.Begin();
        var door = running.GetDoor(801)!;
        Assert.Equal((true, 3f), (door.Object.Active, door.Object.Position.X));
        stage.Unit(601).Die();
        Assert.False(door.Object.Active);
        stage.Begin();
        stage.Run(0.1f);
        // The old door is destroyed, which the engine's == shows as null. The reference itself
        // remains, so NotSame can still compare it with the new door.
        Assert.True(door == null);
        Assert.NotSame(door, running.GetDoor(801));
    }

    [Fact]
    public void Beginning_again_leaves_nothing_of_the_first_run()
    {
        stage.On(RTTI_EditorEvent_EnityDied, 601, Step.Say("heard"));
        stage.Begin();
        var monster = new Harbour.Engine.SceneObject("monster").AddComponent<CharacterState>();
        stage.Stage.CreateMonsterGroup(new MonsterGroupInfo { id = 900 }, [monster]);
        stage.Begin();
        // The monster of the first run is checked after a run, once its removal has taken effect.
        stage.Run(0.1f);
        Assert.True(monster == null);
        stage.Unit(601).Die();
        // One line for one death proves that the triggers of the first run no longer listen;
        // otherwise it would be heard twice.
        Assert.Equal(["heard"], stage.Said);
        stage.Stage.Dispose();
        stage.Unit(601).Die();
        Assert.Equal(["heard"], stage.Said);
    }

    [Fact]
    public void One_seed_gives_one_run()
    {
        // Builds its own stage for each seed and disposes of it before the next, so the runs share
        // no builder.
        static string Play(int seed)
        {
            using var stage = new StageBuilder(seed);
            stage.Map.valueDatas.Add(new ValueInfo { id = Score });
            stage.Map.TimmerDatas.Add(new TimmerInfo { id = 701, time = 0.1f });
            stage.On(RTTI_EditorEvent_StageStart, 0, Step.Do(T_A_S_CreateTimmer, 701));
            // Draws a new value at each ring and logs it. The bounds are given as 9 and 3, larger
            // first, and the draws must still lie from 3 to 9, both included.
            stage.On(
                RTTI_EditorEvent_TimmerTriggered,
                701,
                Step.Do(
                    T_A_S_RandomRange,
                    new TriggerHandlerParamInfo { handlerTarget = new TriggerTargetInfo { id = Score } },
                    new TriggerHandlerParamInfo { handlerIntParam = 9 },
                    new TriggerHandlerParamInfo { handlerIntParam = 3 }),
                Step.Do(T_A_S_PrintTargetInfo, Score));
            stage.Begin();
            stage.Run(3);
            return string.Join("\n", stage.Said);
        }

        var first = Play(7);
        Assert.Equal(first, Play(7));
        Assert.NotEqual(first, Play(8));
        // The value has no maximum set. It is printed as 0, yet values above it are kept, so 0
        // does not act as a limit.
        Assert.All(first.Split('\n'), line => Assert.Matches(@"^\[,501\]:value=[3-9],maxvalue=0$", line));
    }

    [Fact]
    public void A_quiet_stage_allocates_nothing()
    {
        // Fifty timers of 1000 seconds keep counting throughout the test, but none of them rings.
        for (var id = 701; id < 751; id++)
            stage.Map.TimmerDatas.Add(new TimmerInfo { id = id, time = 1000 });
        foreach (var timer in stage.Map.TimmerDatas)
            stage.On(RTTI_EditorEvent_StageStart, 0, Step.Do(T_A_S_CreateTimmer, timer.id));
        var running = stage.Begin();
        for (var i = 0; i < 60; i++)
            stage.Unit(600 + i);
        // Lets the start triggers create the timers and the buffers grow, so that the measured
        // ticks show the steady state.
        stage.Run(1);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 500; i++)
            running.Tick();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
