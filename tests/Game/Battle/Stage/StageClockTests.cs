/*
 * Checks the clocks below the stage: counted timers, cooldowns and the timer trigger of the
 * script. The timer tests advance TimmerMgr through Pass and let Note write down at which tick
 * each call came. The cooldown test ticks its manager directly, and the trigger test runs the
 * whole host.
 */
using BattleCore;
using PB_StageDatas;
using static Harbour.Game.EventTypeID;

namespace Harbour.Game.Tests;

public sealed class StageClockTests : IDisposable
{
    private readonly StageBuilder stage = new();
    private readonly List<(int Tick, int Count)> calls = [];
    private int tick;

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(3, 2, false, "3:1 6:2")]
    [InlineData(0, 2, false, "1:1 2:2")]
    [InlineData(4, 1, true, "4:1 8:2")]
    public void A_timer_calls_every_so_many_ticks(int delta, int times, bool forEver, string expected)
    {
        // An interval of 0 acts like 1. With forEver the count of 1 is no limit: calls come at
        // ticks 4 and 8, and the next would be at 12.
        TimmerMgr.Instance.AddTimer(delta, times, forEver, Note);
        Pass(10);
        Assert.Equal(expected, string.Join(' ', calls.Select(c => $"{c.Tick}:{c.Count}")));
    }

    [Fact]
    public void What_a_call_adds_counts_from_the_next_tick_and_what_it_takes_back_never_runs()
    {
        TimmerMgr.Instance.AddTimer(1, 1, false, (_, _) =>
        {
            // Added during tick 1, this timer starts counting at tick 2 and calls at 3. The one
            // below is deleted before it can count.
            TimmerMgr.Instance.AddTimer(2, 1, false, Note);
            TimmerMgr.Instance.DelTimer(TimmerMgr.Instance.AddTimer(1, 1, false, Note));
        });
        Pass(6);
        Assert.Equal([(3, 1)], calls);
    }

    [Fact]
    public void A_paused_timer_keeps_what_it_has_counted()
    {
        var timer = TimmerMgr.Instance.AddTimer(3, 1, false, Note);
        Pass(2);
        TimmerMgr.Instance.PauseTimer(timer, true);
        // Ticks 3 to 7 pass uncounted. The two from before are kept, so the third comes at tick 8.
        Pass(5);
        TimmerMgr.Instance.PauseTimer(timer, false);
        Pass(1);
        Assert.Equal([(8, 1)], calls);
    }

    [Fact]
    public void Whoever_fails_as_they_become_ready_makes_nobody_else_ready_sooner()
    {
        stage.Begin();
        var (broken, other) = (new Pause { Fails = true }, new Pause());
        broken.SetCoolDown(1);
        other.SetCoolDown(5);
        Assert.Throws<InvalidOperationException>(CoolDownObjectMgr.Instance.Tick);
        // This tick must not throw again, so the failed object is no longer waiting. Of the two
        // ticks just one has counted for the other, which leaves 5 - 1 = 4.
        CoolDownObjectMgr.Instance.Tick();
        Assert.Equal(4, other.GetCdRemain());
    }

    [Fact]
    public void The_end_of_a_timer_trigger_ends_all_that_it_started()
    {
        stage.On(RTTI_EditorEvent_TimmerTriggered, 701, Step.Say("ring"));
        stage.Begin();
        var bell = TriggerFactory.CreatTimmer(new TimmerInfo { id = 701, time = 0.1f });
        bell.SetEnable();
        // Enabling twice starts two runs, each ringing after 0.1 seconds. Dispose has to end both.
        bell.SetEnable();
        stage.Run(0.15f);
        Assert.Equal(["ring", "ring"], stage.Said);
        bell.Dispose();
        stage.Run(1);
        Assert.Equal(2, stage.Said.Count);
    }

    private void Note(int timer, int count) => calls.Add((tick, count));

    private void Pass(int ticks)
    {
        for (var i = 0; i < ticks; i++)
        {
            // Counted before the manager ticks, so a call during the first tick is noted as 1.
            tick++;
            TimmerMgr.Instance.Tick();
        }
    }

    private sealed class Pause : ICoolDownObject
    {
        public bool Fails;

        public override void OnExitCoolDown()
        {
            if (Fails)
                throw new InvalidOperationException();
        }
    }
}
