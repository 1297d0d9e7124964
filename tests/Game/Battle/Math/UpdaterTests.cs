/*
 * Checks how RenderLogicUpdater turns elapsed time into logic, later and render ticks, and how
 * listeners and battle objects join and leave them. Tests push time in directly with Advance or
 * let the host run for a second, then count the calls, usually in the list heard. The battle
 * objects are never handed an updater; they follow the one GetClone returns once Init is called.
 * RandomTests checks the bounds, the spread and the seeding of SMath.Random, which starts over
 * with a new host.
 */
using Corvane;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class UpdaterTests : IDisposable
{
    private readonly Host host = new();
    private readonly List<float> heard = [];

    public void Dispose() => host.Dispose();

    [Fact]
    public void Frames_are_split_into_logic_and_picture_ticks()
    {
        var updater = RenderLogicUpdater.GetClone();
        var (logic, late, render) = (new List<float>(), new List<float>(), new List<float>());
        updater.RegisterToLogicUpdate(logic.Add);
        updater.RegisterToLaterUpdate(late.Add);
        updater.RegisterToRenderUpdate(render.Add);
        updater.Advance(40);
        Assert.Empty(logic);
        // The numbers fit render ticks of 33.3 and logic ticks of 66.6 milliseconds. After 40 a
        // render tick is due and overdue by 6.7, which listeners get as a negative value.
        Near.Equal(-6.7f, Assert.Single(render));
        updater.Advance(40);
        // After 80 in total the logic tick is overdue by 13.4. The later update gets the tick
        // length less that amount: 66.6 - 13.4 = 53.2.
        Near.Equal(-13.4f, Assert.Single(logic));
        Near.Equal(53.2f, Assert.Single(late));
        // A NaN must not cause a tick; the counts are those of the two frames before.
        updater.Advance(float.NaN);
        Assert.Equal((1u, 2u), (updater.logicFrameCount, updater.renderFrameCount));
    }

    [Fact]
    public void A_second_has_15_logic_ticks_and_twice_as_many_at_double_speed()
    {
        var updater = RenderLogicUpdater.GetClone();
        host.Run(1);
        Assert.Equal((15u, 30u), (updater.logicFrameCount, updater.renderFrameCount));
        updater.RegisterFactorUpdate(heard.Add);
        updater.SetFactor(2);
        host.Run(1);
        // The 15 ticks of the first second plus 30 at double speed.
        Assert.Equal(45u, updater.logicFrameCount);
        // The listener hears the new factor once, and nothing on registering.
        Assert.Equal([2], heard);
    }

    [Fact]
    public void Registered_twice_is_called_twice()
    {
        var updater = RenderLogicUpdater.GetClone();
        updater.RegisterToLogicUpdate(heard.Add);
        updater.RegisterToLogicUpdate(heard.Add);
        // 70 is just over one logic tick, so each registration accounts for one call.
        updater.Advance(70);
        Assert.Equal(2, heard.Count);
        // Takes away one of the two registrations. This expression makes a new delegate, which
        // still matches because delegates with the same target and method are equal.
        updater.UnRegisterToLogicUpdate(heard.Add);
        updater.Advance(70);
        Assert.Equal(3, heard.Count);
    }

    [Fact]
    public void Objects_follow_until_they_are_destroyed()
    {
        var updater = RenderLogicUpdater.GetClone();
        var (logic, render) = (new SceneObject().AddComponent<LogicPart>(), new SceneObject().AddComponent<RenderPart>());
        var (plainLogic, plainRender) = (new PlainLogic(heard), new PlainRender(heard));
        (logic.Heard, render.Heard) = (heard, heard);
        // The lists have to be swapped for the shared one before this, since objects may hear
        // ticks from here on.
        logic.Init();
        render.Init();
        plainLogic.Init();
        plainRender.Init();
        updater.Advance(70);
        // One call for each of the four objects: the render objects are called once, although 70
        // would have room for two render ticks.
        Assert.Equal(4, heard.Count);

        // Components leave by being destroyed, plain objects by their own Destory; after that the
        // count must stand still.
        logic.DestroyNow();
        render.DestroyNow();
        plainLogic.Destory();
        plainRender.Destory();
        updater.Advance(70);
        Assert.Equal(4, heard.Count);

        updater.DestroyNow();
        // Once the updater is destroyed, GetClone has to provide another one.
        Assert.True(RenderLogicUpdater.GetClone() != updater);
    }

    private sealed class LogicPart : BattleLogicGameObjectBase
    {
        /// <summary>
        /// AddComponent passes no arguments, so a component starts with a list of its own and is
        /// given the shared one afterwards.
        /// </summary>
        internal List<float> Heard = [];

        protected override void LogicUpdate(float delta) => Heard.Add(delta);
    }

    private sealed class RenderPart : BattleRenderGameObjectBase
    {
        internal List<float> Heard = [];

        protected override void RenderUpdate(float delta) => Heard.Add(delta);
    }

    private sealed class PlainLogic(List<float> heard) : BattleLogicObjectBase
    {
        protected override void LogicUpdate(float delta) => heard.Add(delta);
    }

    private sealed class PlainRender(List<float> heard) : BattleRenderObjectBase
    {
        protected override void RenderUpdate(float delta) => heard.Add(delta);
    }
}

public sealed class RandomTests : IDisposable
{
    private readonly Host host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Draws_stay_in_their_bounds()
    {
        var (sum, turned) = (SMath.Vector3.zero, SMath.Vector3.zero);
        for (var i = 0; i < 4000; i++)
        {
            // With whole numbers the upper bound is left out, so 0 to 1 can give just 0, while
            // equal bounds give that bound.
            Assert.Equal((5, 0), (SMath.Random.Range(5, 5), SMath.Random.Range(0, 1)));
            Assert.InRange(SMath.Random.Range(0, 100), 0, 99);
            Assert.InRange(SMath.Random.Range(-1f, 1f), -1, 1);
            // The small excess over 1 allows for rounding in the length.
            Assert.InRange(SMath.Random.insideUnitCircle.magnitude, 0, 1.00001f);
            Assert.InRange(SMath.Random.insideUnitSphere.magnitude, 0, 1.00001f);
            Near.Equal(1, SMath.Random.onUnitSphere.magnitude);
            Near.Equal(1, SMath.Quaternion.Magnitude(SMath.Random.rotation));
            sum += SMath.Random.onUnitSphere;
            turned += SMath.Random.rotationUniform * SMath.Vector3.forward;
        }

        // Without a favourite direction.
        Near.Equal(0, sum.magnitude / 4000, 0.05f);
        Near.Equal(0, turned.magnitude / 4000, 0.05f);
    }

    [Fact]
    public void The_seed_is_kept_and_steers_nothing()
    {
        var first = SMath.Random.value;
        // A second host starts the numbers over, so its first value equals the one drawn above,
        // even though a seed of 42 is stored in between.
        using var again = new Host();
        _ = new SMath.Random(42);
        Assert.Equal((42, first), (SMath.Random.seed, SMath.Random.value));
    }
}
