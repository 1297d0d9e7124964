/*
 * Drives the timer classes through a Screen's host and records their callbacks as words in one
 * list, so that order is checked along with number. Host.Run lets a span of seconds pass, Step a
 * number of frames, and Host.Frame a single one. Many of the timers are reached through shared
 * instances, and some must outlive a change of scene while others must end with it. Periods is a
 * small TimeBase that exposes its protected hooks to a test.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class TimerTests : IDisposable
{
    private readonly Screen screen = new();
    private readonly List<string> calls = [];

    private Host Host => screen.Host;

    public void Dispose() => screen.Dispose();

    [Fact]
    public void Pooled_timers_fire_as_often_as_asked_and_may_end_themselves_and_others()
    {
        using var log = new LogLines();
        var timers = TimmerManager.Instance;
        var (other, self) = (0, 0);
        timers.AddTimmer(2, 3, () => calls.Add("three times"));
        // A count of 0 still fires once.
        timers.AddTimmer(0, 0, () => calls.Add("once"));
        // A callback that throws is logged, and the timers after it go on.
        timers.AddTimmer(0.5f, 1, () => throw new InvalidOperationException("broken"));
        // The callback reads self and other when it fires, by which time both ids are set; that is
        // why they are declared beforehand. Both timers are due at the same moment, so the removed
        // one must be skipped even within that pass.
        self = timers.AddTimmer(1, 9, () =>
        {
            calls.Add("ends both");
            timers.RemoveTimmer(self);
            timers.RemoveTimmer(other);
        });
        other = timers.AddTimmer(1, 9, () => calls.Add("never"));
        timers.RemoveTimmer(timers.AddTimmer(1, 1, () => calls.Add("never")));
        Host.Run(10);

        Assert.Equal(["once", "ends both", "three times", "three times", "three times"], calls);
        Assert.Equal("InvalidOperationException: broken", Assert.Single(log.Errors));
        // Six timers were added before and have ended, yet the next id is 7: ids are not reused.
        Assert.Equal(7, timers.AddTimmer(1, 1, () => { }));
    }

    /// <summary>
    /// The call made at once under IMMEDIATELY counts as one of the three.
    /// </summary>
    [Theory]
    [InlineData(RunState.LOOP, 0, 3)]
    [InlineData(RunState.IMMEDIATELY, 1, 3)]
    public void Repeated_actions_run_every_interval(RunState state, int atOnce, int inAll)
    {
        RunTimeUtil.Instance.InAction(Call, 1000, 3, state);
        Assert.Equal(atOnce, calls.Count);
        // Actions of RunTimeUtil go on after the scene has changed.
        World.Current.ChangeScene("another", null);
        Host.Run(5);
        Assert.Equal(inAll, calls.Count);
        RunTimeUtil.Instance.InAction(Call, 100, -1, RunState.LOOP);
        Host.Run(1);
        // A count of -1 repeats without end. Calls fall on whole frames, so an interval of 100
        // milliseconds may give fewer than ten in a second.
        Assert.InRange(calls.Count - inAll, 7, 10);
        // Call is turned into a new delegate here, but it equals the one passed to InAction
        // because method and target are the same.
        RunTimeUtil.Instance.OutAction(Call);
        calls.Clear();
        Host.Run(1);
        Assert.Empty(calls);

        void Call() => calls.Add("call");
    }

    [Theory]
    [InlineData(false, true, "2 1 0")]
    [InlineData(false, false, "1 2 3")]
    [InlineData(true, true, "2 1 0")]
    public void Cooldowns_tell_what_is_left_or_done(bool isRealTime, bool isCountDown, string told)
    {
        // The first true makes the cooldown tell at once, so its three calls come at 0, 1 and 2
        // seconds, and it is gone before 2.2.
        var cd = CDTimer.GetInstance().AddCD(1, Tell, 3, true, isRealTime, isCountDown);
        cd.OnRemove += (left, _) => calls.Add("removed");
        Assert.Single(calls);
        Host.Run(2.2f);
        Assert.Equal(told + " removed", string.Join(' ', calls));
        Assert.Null(CDTimer.GetInstance().GetCD(cd.Id));
    }

    [Fact]
    public void Cooldowns_follow_the_battle_and_end_with_the_scene()
    {
        var timer = CDTimer.GetInstance();
        timer.AddCD(2, Tell, 1, false, false, true);
        Host.Run(1);
        // While stopped, the cooldown keeps the second it has run: the five seconds do not count,
        // and one more is needed afterwards.
        timer.CDRunOrStop(false);
        Host.Run(5);
        timer.CDRunOrStop(true);
        Host.Run(0.9f);
        Assert.Empty(calls);
        Host.Run(0.1f);
        Assert.Equal(["0"], calls);

        timer.AddCD(1, Tell);
        // The cooldown just added must end with the scene, so the list keeps the single "0" from
        // before.
        World.Current.ChangeScene("another", null);
        Host.Run(2);
        Assert.Single(calls);
        Assert.Null(CDTimer.GetInstance().GetCD(2));
    }

    [Fact]
    public void A_cooldown_may_end_all_others()
    {
        using var log = new LogLines();
        var timer = CDTimer.GetInstance();
        var others = Enumerable.Range(0, 3).Select(_ => timer.AddCD(1, Tell)).ToList();
        // The four cooldowns are due together, and Tell must not be called even once. The one
        // added last therefore has to run before the others, and removing them in the middle of
        // the pass must raise no error.
        timer.AddCD(1, (_, _) => others.ForEach(timer.RemoveCD));
        Host.Run(2);
        Assert.Empty(calls);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void Ticks_run_each_action_once_a_frame_whoever_joins_or_leaves()
    {
        Tick.AddUpdate(First);
        // Adding the same action again has no effect; it runs once a frame.
        Tick.AddUpdate(First);
        for (var i = 0; i < 20; i++)
            Tick.AddDelayCallback(0.1f, () => calls.Add("later"));
        Step(1);
        Assert.Equal(["first"], calls);
        Step(1);
        // Joined was added during the first frame and starts in the second. First adds it again
        // each time without doubling it.
        Assert.Equal(["first", "first", "joined"], calls);
        Tick.RemoveUpdate(First);
        calls.Clear();
        Step(6);
        // Twenty callbacks due at the same time must each be called, although the list shrinks as
        // they end.
        Assert.Equal(20, calls.Count(c => c == "later"));
        Assert.Equal(6, calls.Count(c => c == "joined"));

        void First()
        {
            calls.Add("first");
            Tick.AddUpdate(Joined);
        }

        void Joined() => calls.Add("joined");
    }

    [Fact]
    public void Timed_callbacks_in_real_time_go_on_while_the_game_stands_still()
    {
        // With an interval and a count of 0 the callback runs in each frame without end, and in
        // real time the pause does not hold it.
        Tick.AddCallback(() => calls.Add("real"), 0, 0, true);
        var id = Tick.AddCallback(() => calls.Add("game"), 0.5f, 2, false);
        using (Time.Pause())
            Step(30);
        Assert.Equal(30, calls.Count);
        // The half second of the other callback starts to count after the pause, so 16 frames
        // bring its first call. Its second is cancelled below.
        Step(16);
        Assert.Single(calls, "game");
        Tick.RemoveCallback(id);
        Step(30);
        Assert.Single(calls, "game");
    }

    [Fact]
    public void Routines_of_the_game_tell_each_step()
    {
        var util = CoroutineUtil.Instance;
        // A negative wait calls back at once, before a frame has run; a wait of 0, further down,
        // takes until the next frame.
        util.WaitTime(-1, false, () => calls.Add("now"));
        // The value is told after each step, so 0 to 3 gives 1, 2, 3 and 2 to 0 gives 1, 0. Equal
        // ends give no call.
        util.WaitPerSecond(0, 3, 1, false, v => calls.Add("up " + v));
        util.WaitPerSecond(2, 0, 1, true, v => calls.Add("down " + v));
        util.WaitPerSecond(2, 2, 1, true, _ => calls.Add("never"));
        util.WaitFixedUpdate(0, o => calls.Add("fixed " + o![0]), [7]);
        util.WaitTime(0, false, () => calls.Add("next"));
        util.Stop(util.WaitTime(1, false, () => calls.Add("never")));
        Assert.Equal(["now"], calls);
        Host.Frame();
        Assert.Equal(["now", "fixed 7", "next"], calls);
        Host.Run(4);
        Assert.Equal(["up 1", "down 1", "up 2", "down 0", "up 3"], calls[3..]);
    }

    /// <summary>
    /// A period ends in the first frame that goes past it, not in the one that reaches it: with
    /// frames of 0.25 seconds, half a second ends in frame 3 and a second in frame 5. A longer
    /// period takes the shorter ones with it and they start afresh, so the next half second ends in
    /// frame 8. Half a minute ends in frame 121, at 30.25 seconds.
    /// </summary>
    [Fact]
    public void Periods_end_together_longest_first()
    {
        var at = screen.Root.AddComponent<Periods>();
        for (var frame = 1; frame <= 241; frame++)
        {
            at.Pass(0.25f);
            if (at.Ended.Count > 0)
                calls.Add(frame + ":" + string.Concat(at.Ended));
            at.Ended.Clear();
        }

        Assert.Equal(["3:h", "5:sh", "8:h", "10:sh"], calls[..4]);
        Assert.Contains("121:Msh", calls);
        Assert.Equal("241:mMsh", calls[^1]);
    }

    [Fact]
    public void The_count_before_a_battle_holds_the_game()
    {
        var at = new SceneObject("Count");
        at.SetParent(screen.Root);
        var label = at.AddComponent<Label>();
        var delay = at.AddComponent<Delay>();
        delay.OnDelayDone = () => calls.Add("done");
        // The count goes on in real time, since it sets the game's time scale to 0 itself. The
        // text is checked at 0.9 of each second, clear of the change.
        delay.DoLockTime(3);
        foreach (var shown in new[] { "3", "2", "1" })
        {
            Host.Run(0.9f);
            Assert.Equal((shown, 0f), (label.Text, Time.Scale));
            Host.Run(0.1f);
        }

        Host.Run(0.1f);
        Assert.Equal((1f, false), (Time.Scale, label.Enabled));

        delay.Do(2, 1);
        Host.Run(0.5f);
        Assert.Equal("2", label.Text);
        Host.Run(2);
        Assert.False(at.Active);
        Assert.Equal(["done", "done"], calls);
    }

    [Fact]
    public void Every_second_the_game_counts_time_online_and_energy()
    {
        // Energy is below its maximum, so both times left, in milliseconds, lose 1000 a second.
        // Once strength reaches the maximum they drop to 0.
        var player = playerData.GetInstance();
        (player.actionData.maxEnergyCount, player.baginfo.strength) = (100, 90);
        (player.actionData.energyTime, player.actionData.allEnergyTime) = (60_000, 600_000);
        var before = Online();
        CountdownManager.instance!.OnSecondNotifyEvent += () => calls.Add("second");
        Host.Run(3);
        Assert.Equal(before + 3, Online());
        Assert.Equal(3, calls.Count);
        Assert.Equal((57_000L, 597_000L), (player.actionData.energyTime, player.actionData.allEnergyTime));
        player.baginfo.strength = 100;
        Host.Run(1.1f);
        Assert.Equal((0L, 0L), (player.actionData.energyTime, player.actionData.allEnergyTime));

        // Time online is split between a running counter and a saved one; their sum stays right
        // when seconds move from one to the other.
        static long Online() => Global.onlineTimer + Settings.Get("TodayRecordOnlineTime0", 0);
    }

    [Fact]
    public void The_main_thread_takes_back_one_finished_task_a_frame()
    {
        using var log = new LogLines();
        var worker = ThreadTaskManager.Instance;
        worker.AddTaskRequest(d => calls.Add("work " + d), 1, "", d => calls.Add("done " + d), 1);
        // The finishing callback still gets its 2 although the work throws; the error goes to the
        // log under the name "rows".
        worker.AddTaskRequest(_ => throw new FormatException("bad row"), null, "rows", d => calls.Add("done " + d), 2);
        Loom.QueueOnMainThread(d => calls.Add("queued " + d), 3);
        Loom.QueueOnMainThread(d => calls.Add("late " + d), 4, 2);
        Host.Frame();
        // The first frame takes back one finished task together with the queued action. The second
        // task has to wait for the next frame.
        Assert.Equal(["work 1", "done 1", "queued 3"], calls);
        Host.Frame();
        Assert.Equal("done 2", calls[^1]);
        Assert.Equal("ExecuteTask type:rows Error, ErrorMsg:    bad row", Assert.Single(log.Errors));
        // Two frames and 1.8 seconds are still short of the delay of two seconds.
        Host.Run(1.8f);
        Assert.Equal(4, calls.Count);
        Host.Run(0.2f);
        Assert.Equal("late 4", calls[^1]);
    }

    private void Tell(int count, long id) => calls.Add(count.ToString());

    private void Step(int frames)
    {
        for (var i = 0; i < frames; i++)
            Host.Frame();
    }

    public sealed class Periods : TimeBase
    {
        /// <summary>
        /// The order of the letters is the order in which the hooks were called; the test clears
        /// the list after each frame.
        /// </summary>
        public readonly List<string> Ended = [];

        public void Pass(float seconds) => UpdateRfresh(seconds);

        protected override void Onhalfsecond() => Ended.Add("h");

        protected override void OnOneSecondFunc() => Ended.Add("s");

        protected override void OnHalfMinuteFunc() => Ended.Add("M");

        protected override void OnOneMinuteFunc() => Ended.Add("m");

        protected override void OnFrame()
        {
        }
    }
}
