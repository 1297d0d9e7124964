/*
 * Checks how stage triggers run as graphs of steps: child order, conditions, waiting, weighted
 * draws, circles, broken graphs and faults. A test sets up triggers through the shared
 * StageBuilder, calls Begin, makes a unit die where the event calls for it, and then reads what
 * was said or which errors were noted. Graph edits come before Begin. The test framework makes a
 * new instance for each test case, so builder, units and lines are not carried over, and Dispose
 * closes the stage afterwards.
 */
using PB_StageDatas;
using static Harbour.Game.EventTypeID;
using static Harbour.Game.TRIGGER_ACTION_SERIAL;

namespace Harbour.Game.Tests;

public sealed class TriggerGraphTests : IDisposable
{
    private readonly StageBuilder stage = new();

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Builds a condition on the runtime entity's character type. Unit 601 satisfies Is 202000100
    /// and therefore also Not 1, which gives the tests one condition for a way that holds and
    /// another that differs from it.
    /// </summary>
    private static Step IsSerial(OperatorType compare, int row) =>
        Step.If(OperatorTargetType.OTT_CharacterTypeOpt, TriggerTargetType.TTT_RuntimeEntity, 0, compare, row);

    [Fact]
    public void Children_run_in_order_and_each_to_its_end()
    {
        var trigger = stage.On(RTTI_EditorEvent_InitStage, 0);
        // With no steps passed to On, the root node has no followers yet, and the two chains below
        // become its first and second child.
        var root = trigger.nodes!.root!.node!;
        stage.Follow(trigger.nodes, root, Step.Say("1"), Step.Say("2"));
        // Line "3" stands behind another action in the second chain, so it is heard only if the
        // run goes on past that action, and only after the first chain has said both "1" and "2".
        stage.Follow(trigger.nodes, root, Step.Do((TRIGGER_ACTION_SERIAL)2016), Step.Say("3"));
        stage.Begin();
        Assert.Equal(["1", "2", "3"], stage.Said);
    }

    [Theory]
    [InlineData(OperatorType.Is, OperatorType.Is, 1)]
    [InlineData(OperatorType.Is, OperatorType.Not, 0)]
    [InlineData(OperatorType.Not, OperatorType.Is, 0)]
    public void Conditions_in_a_row_must_all_hold(OperatorType first, OperatorType second, int times)
    {
        // The conditions form one chain before the line. With Is then Not on the same row, the
        // first lets the run through and the second stops it, so the count is 0.
        stage.On(RTTI_EditorEvent_EnityDied, 601, IsSerial(first, 202000100), IsSerial(second, 202000100), Step.Say("yes"));
        stage.Begin();
        stage.Unit(601).Die();
        Assert.Equal(times, stage.Said.Count);
    }

    [Fact]
    public void Of_two_ways_to_one_step_the_first_that_holds_counts_once()
    {
        var trigger = stage.On(RTTI_EditorEvent_EnityDied, 601);
        var graph = trigger.nodes!;
        var gate = stage.Follow(graph, graph.root!.node!, IsSerial(OperatorType.Is, 202000100));
        var end = stage.Follow(graph, gate, IsSerial(OperatorType.Is, 202000100), Step.Say("yes"));
        var other = stage.Follow(graph, gate, IsSerial(OperatorType.Not, 1));
        // Joins the second way to the node that the first way returned, by id. Both conditions
        // below the gate hold, since the row is 202000100 and not 1, so a walk that didn't
        // remember its success would say "yes" twice.
        other.children.Add(end.id);
        stage.Begin();
        stage.Unit(601).Die();
        Assert.Equal(["yes"], stage.Said);
    }

    [Fact]
    public void A_step_that_waits_goes_on_for_the_unit_that_began_it()
    {
        // Asks after the wait who set off the run. If runs shared that unit, the death of 602 in
        // between would turn the answer for the first run to false.
        var whom = Step.If(OperatorTargetType.OTT_TriggerManOpt, TriggerTargetType.TTT_RuntimeEntity, 0, OperatorType.Is, 601);
        var trigger = stage.On(RTTI_EditorEvent_EnityDied, 601, Step.Wait(0.5f), whom, Step.Say("the first"));
        // Makes the same trigger answer to 602 as well, so that two runs of one graph overlap.
        trigger.nodes!.root!.targets.Add(new TriggerTargetInfo { id = 602 });
        stage.Begin();
        stage.Unit(601).Die();
        stage.Run(0.2f);
        stage.Unit(602).Die();
        // By now 1.2 seconds have passed since 601 died and 1 since 602 died, so both waits of 0.5
        // are over. The second run reaches the condition too and fails it, which leaves one line.
        stage.Run(1);
        Assert.Equal(["the first"], stage.Said);
    }

    [Fact]
    public void Weights_decide_the_draw()
    {
        var trigger = stage.On(RTTI_EditorEvent_EnityDied, 601);
        var graph = trigger.nodes!;
        var draw = stage.Follow(graph, graph.root!.node!, Step.Do(T_A_S_RandomGroup));
        foreach (var (text, weight) in new[] { ("never", 0), ("often", 3), ("seldom", 1) })
        {
            stage.Follow(graph, draw, Step.Say(text));
            // Weights go by position, so each is added in the same order as its child.
            draw.childrenWeights.Add(weight);
        }

        stage.Begin();
        var unit = stage.Unit(601);
        for (var i = 0; i < 1000; i++)
            unit.Die();
        Assert.DoesNotContain("never", stage.Said);
        Assert.Equal(1000, stage.Said.Count);
        // Weights 3 and 1 out of 4 give an expected 750 of 1000. The standard deviation is about
        // 14, so the bounds lie more than three deviations away on either side.
        Assert.InRange(stage.Said.Count(s => s == "often"), 700, 800);
    }

    [Fact]
    public void A_broken_trigger_is_left_out_and_the_others_stay()
    {
        // Triggers are numbered from 9000 in the order of the On calls. This one, 9000, points to
        // a child id that no node has; the next, 9001, has no graph at all. The third must still
        // run.
        stage.On(RTTI_EditorEvent_InitStage, 0).nodes!.root!.node!.children.Add(77777);
        stage.On(RTTI_EditorEvent_InitStage, 0).nodes = null;
        stage.On(RTTI_EditorEvent_InitStage, 0, Step.Say("alive"));
        stage.Begin();
        Assert.Equal(["alive"], stage.Said);
        Assert.Contains(stage.Errors, e => e.Contains("9000") && e.Contains("77777"));
        Assert.Contains("场景触发器创建失败,编号为:9001", stage.Errors);
    }

    [Fact]
    public void A_run_in_circles_is_stopped_and_the_next_one_works()
    {
        var trigger = stage.On(RTTI_EditorEvent_EnityDied, 601, Step.Say("round"));
        var graph = trigger.nodes!;
        // The line leads back to the root twice, so the circle also branches: without a limit on
        // the whole run, the steps would double with each round. Just one error is expected for
        // it, not one per branch.
        graph.actions[0].node!.children.AddRange([graph.root!.node!.id, graph.root.node.id]);
        stage.On(RTTI_EditorEvent_EnityDied, 602, Step.Say("fine"));
        stage.Begin();
        stage.Unit(601).Die();
        Assert.Single(stage.Errors);
        stage.Unit(602).Die();
        // Only the last line is compared, because the number of "round" lines before the stop is
        // left open.
        Assert.Equal("fine", stage.Said[^1]);
    }

    [Fact]
    public void A_fault_in_a_step_ends_its_run_alone()
    {
        // The value has to exist for the add step to change it. The change raises an event for id
        // 501, and the listener below throws in the middle of the first trigger's chain.
        stage.Map.valueDatas.Add(new ValueInfo { id = 501 });
        stage.On(RTTI_EditorEvent_EnityDied, 601, Step.Say("one"), Step.Do(T_A_S_IntValueAdd, 501, 1), Step.Say("never"));
        stage.On(RTTI_EditorEvent_EnityDied, 601, Step.Say("two"));
        stage.Begin();
        InnerEventManager.Instance.AddListener(RTTI_EditorEvent_ValueChanged, static _ => throw new InvalidOperationException("fault"), 501);
        stage.Unit(601).Die();
        // "never" is missing because the fault ends that chain, while "two" shows that the second
        // trigger on the same death still runs.
        Assert.Equal(["one", "two"], stage.Said);
        Assert.Single(stage.Errors);
    }

    [Fact]
    public void Conditions_in_a_circle_end()
    {
        var trigger = stage.On(RTTI_EditorEvent_EnityDied, 601, IsSerial(OperatorType.Not, 1), IsSerial(OperatorType.Not, 1));
        var graph = trigger.nodes!;
        // The second condition leads back to the first and both hold, so only a memory of visited
        // conditions or a limit ends the walk. Unlike a circle through actions, this one must
        // leave no error.
        graph.conditions[1].node!.children.Add(graph.conditions[0].node!.id);
        stage.Begin();
        stage.Unit(601).Die();
        Assert.Empty(stage.Errors);
    }
}
