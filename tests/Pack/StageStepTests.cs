/*
 * Tests how a stage written as text becomes the binary message that the game loads. Each test
 * writes its sources below a folder of its own and runs a build with the stage step alone. Good
 * stages are then read back from the pack and compared with the text, while bad ones must end with
 * a complaint that names file and line. The constructor supplies the one monster that stages may
 * use, and Dispose removes the folder.
 */
using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;
using ProtoBuf;

namespace Harbour.Pack.Tests;

public sealed class StageStepTests : IDisposable
{
    private const string Crab = "group crabs\n  monster 7 as chief at 1,2 level 3\nwhen the stage begins\n  place crabs\n";

    private readonly string root = Directory.CreateTempSubdirectory("stages").FullName;
    /// <summary>
    /// Collects what the builds say. xUnit makes a new object for each case, so complaints of other
    /// cases never show up here.
    /// </summary>
    private readonly List<string> said = [];

    /// <summary>
    /// Monster 7 has to be in the tables before a stage may name it; 8 is left out, and a case
    /// below relies on that.
    /// </summary>
    public StageStepTests() => Source("tables/MonsterAttrData/base.jsonl", "{\"ID\": 7, \"types\": 2}");

    public void Dispose() => Directory.Delete(root, true);

    [Fact]
    public void A_stage_becomes_the_message_that_the_game_loads()
    {
        var map = Build("""
            group crabs
              monster 7 as chief at 1,2 turn 90 level 3 // the boss
              monster 7 at 1,5,2
            value hits of 9
            zone yard corners 0,4 4,4 4,0 0,0

            alarm off: when chief or player is hurt
              if it is in yard and hits > 2
                hits = 0
                log "a b"
              one of
                weight 3
                  place crabs
                weight 1
                  do PlayEffect chief 2.5
            when the stage stands
              watch yard
              wake alarm
            """);
        var group = map.monsterDatas.Single();
        // Two numbers after "at" are x and z with a height of 0, and with three the height stands
        // in the middle. A monster without a level gets 1.
        Assert.Equal([(7, 1f, 0f, 2f, 3), (7, 1f, 5f, 2f, 1)], group.memberInfos.Select(m => (m.type, m.pos!.x, m.pos.y, m.pos.z, m.level)));
        var alarm = map.triggerDatas[0];
        Assert.False(alarm.defaultEnabled);
        Assert.Equal((int)EventTypeID.RTTI_EditorEvent_EntityHPDrop, alarm.nodes!.root!.eventInfo!.eventID);
        // The targets keep the order of the text: chief has the id of its member, and "player"
        // becomes a fixed id.
        Assert.Equal([group.memberInfos[0].id, 0x1010001], alarm.nodes.root.targets.Select(t => t.id));

        var tests = alarm.nodes.conditions;
        // Tests joined by "and" form a chain: the first has the second as its only child, and the
        // second has the first as its only parent.
        Assert.Equal((tests[1].node!.id, tests[0].node!.id), (tests[0].node!.children.Single(), tests[1].node!.parents.Single()));
        Assert.Equal((1, map.surveyedAreaDatas[0].id), (tests[0].conditionInfo!.target!.type, tests[0].conditionInfo!.selectParam!.id));
        Assert.Equal((map.valueDatas[0].id, 2), (tests[1].conditionInfo!.target!.id, tests[1].conditionInfo!.inputIntParam));
        // The weights stand in the node that draws, in the order of its branches.
        Assert.Equal([3, 1], alarm.nodes.actions.Single(a => a.actionInfo!.handlerID == TriggerDraw).node!.childrenWeights);
        // Actions are stored in the order of the text, so the log comes second, after the value is
        // set, and PlayEffect from the last branch comes last.
        Assert.Equal("a b", alarm.nodes.actions[1].actionInfo!.handlerParams[0].stringParam);
        Assert.Equal((group.memberInfos[0].id, 2.5f), (alarm.nodes.actions[^1].actionInfo!.handlerParams[0].handlerTarget!.id,
            alarm.nodes.actions[^1].actionInfo!.handlerParams[1].handlerFloatParam));
    }

    [Fact]
    public void One_group_comes_to_one_place()
    {
        var map = Build("point gate at 4,5\n" + Crab + "when chief dies\n  place crabs at gate");
        // Placing a group at a point needs a list around each of them, here with a single entry.
        // The action names the ids of these lists, not those of the group and the point.
        var (group, gate) = (map.monsterGroupArray.Single(), map.pointArray.Single());
        Assert.Equal((map.monsterDatas[0].id, map.pointDatas[0].id), (group.groupIds.Single(), gate.points.Single().id));
        // The trigger at index 0 comes from the shared text, so the one written here has index 1.
        Assert.Equal([group.id, gate.id], map.triggerDatas[1].nodes!.actions[0].actionInfo!.handlerParams.Select(p => p.handlerTarget!.id));
    }

    private const int TriggerDraw = (int)TRIGGER_ACTION_SERIAL.T_A_S_RandomGroup;

    /// <summary>
    /// The lines count from the top of the whole stage, where the shared text takes the first four.
    /// A complaint needs to match only in its beginning, so a case may leave out the end of a long
    /// one.
    /// </summary>
    [Theory]
    [InlineData("when the stage begins", 5, "this trigger leads nowhere")]
    [InlineData("when chief dies\n  call help", 6, "the stage has no trigger \"help\"")]
    [InlineData("path way here there", 5, "the stage has no point \"here\"")]
    [InlineData("timer chief every 2", 5, "\"chief\" is the name of a unit already")]
    [InlineData("timer bell every 2", 5, "nothing in the stage uses the timer \"bell\"")]
    [InlineData("timer bell every 0.001\nwhen chief dies\n  start bell", 5, "a timer rings every")]
    [InlineData("when chief dies\n  place chief", 6, "\"chief\" is a unit, not a group")]
    [InlineData("when chief dies\n  dance", 6, "a stage can't \"dance\"")]
    [InlineData("when chief sings\n  win", 5, "no stage tells \"chief sings\"")]
    [InlineData("when crabs comes\n  place crabs", 5, "this runs in circles without a wait: \"when crabs comes\" -> \"when crabs comes\"")]
    [InlineData("a: when chief dies\n  call b\nb: when called\n  log \"b\"\n  call a", 5, "this runs in circles without a wait")]
    [InlineData("group rats\n  monster 8 at 1,2", 6, "there is no monster 8")]
    [InlineData("door way heavy at 1,2", 5, "there is no door model \"heavy\"")]
    [InlineData("when chief dies\n    win\n  win", 7, "this line stands between two levels")]
    public void A_mistake_is_named_with_its_line(string text, int line, string complaint)
    {
        Source("stages/fight.txt", Crab + text);
        Assert.Equal(1, Run());
        Assert.Contains(said, told => told.StartsWith($"stages/fight.txt:{line}: {complaint}", StringComparison.Ordinal));
    }

    /// <summary>
    /// These look like the circles refused above, but each has a way out. The wait gives time back,
    /// counting up ends when n goes from 4 to 5 and the test fails, and setting n to 5 again
    /// changes nothing.
    /// </summary>
    [Theory]
    [InlineData("when crabs comes\n  wait 1\n  place crabs")]
    [InlineData("value n\nwhen n changes\n  if n < 5\n    n + 1")]
    [InlineData("value n\nwhen n changes\n  n = 5")]
    public void A_circle_that_can_end_is_none(string text) => Build(Crab + text);

    /// <summary>
    /// Fails with all complaints if the stage doesn't build. The folder "deep" must come back in
    /// the name in the pack, so each test that builds a stage also checks that path.
    /// </summary>
    private MapEditConfigData Build(string text)
    {
        Source("stages/deep/fight.txt", text);
        var result = Run();
        Assert.True(result == 0, string.Join('\n', said));
        using var file = File.OpenRead(new PackIndex(Path.Combine(root, "pack")).FileOf("mapData/deep/fight")!);
        return Serializer.Deserialize<MapEditConfigData>(file);
    }

    /// <summary>
    /// Returns 0 for a build without mistakes and 1 otherwise.
    /// </summary>
    private int Run() => new PackBuild(Path.Combine(root, "content"), Path.Combine(root, "pack"), [new StageStep()], said.Add).Run();

    private void Source(string file, string text)
    {
        var path = Path.Combine(root, "content", file);
        // WriteAllText makes no folders, so they must exist first.
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
