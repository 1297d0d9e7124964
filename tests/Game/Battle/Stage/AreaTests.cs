/*
 * Checks how surveyed areas notice units that come and go, and how a TrapComponent finds the units
 * around its owner. The scripted tests put a zone and its triggers into the builder's map through
 * Watch, which also begins the stage, then move a unit and read through Heard what the script
 * said. A zone looks when it is ticked, so a new position shows in the log only after a run. The
 * trap test and the memory test do without a script and call the tick methods themselves.
 */
using System.Numerics;
using BattleCore;
using PB_StageDatas;
using static Harbour.Game.EventTypeID;
using static Harbour.Game.TRIGGER_ACTION_SERIAL;

namespace Harbour.Game.Tests;

public sealed class AreaTests : IDisposable
{
    private const int Zone = 401;

    private readonly StageBuilder stage = new();

    public void Dispose()
    {
        // The builder stops listening to the log here, so Errors holds what was logged up to this
        // point.
        stage.Dispose();
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void A_zone_tells_once_who_comes_in_and_once_who_leaves()
    {
        Watch(new SurveyedAreaInfo { id = Zone, position = new MP_Vector3 { x = 10 }, radius = 5 });
        var (walker, dead) = (stage.Unit(601), stage.Unit(602, x: 10));
        // The fallen unit lies at the very centre of the zone, yet neither its coming nor its
        // leaving may be told.
        dead.Die();
        Assert.Empty(stage.Said);
        walker.Object.Position = new Vector3(13, 0, 4); // exactly at the radius
        Assert.Empty(Heard());
        // The offset from the centre is now (3, 3), a distance of about 4.24. The step before was
        // (3, 4), exactly 5, which counts as outside.
        walker.Object.Position = new Vector3(13, 0, 3);
        Assert.Equal(["in"], Heard());
        Assert.Empty(Heard());
        walker.Object.Position = Vector3.Zero;
        Assert.Equal(["out"], Heard());
    }

    [Theory]
    [InlineData(1, 5, true)] // just inside of each side's middle
    [InlineData(19, 5, true)]
    [InlineData(10, 1, true)]
    [InlineData(10, 9, true)]
    [InlineData(21, 5, false)]
    [InlineData(10, -1, false)]
    public void A_square_zone_reaches_from_corner_to_corner_at_any_height(float x, float z, bool isInside)
    {
        Watch(Square());
        // Height 7 lies above the corners, which are all at 0, so x and z alone decide.
        stage.Unit(601).Object.Position = new Vector3(x, 7, z);
        Assert.Equal(isInside ? ["in"] : [], Heard());
    }

    [Fact]
    public void A_trigger_asks_who_stands_in_the_zone()
    {
        stage.On(
            RTTI_EditorEvent_EntityHPChange,
            601,
            Step.If(OperatorTargetType.OTT_SurveyedAreaTrapedStateOpt, TriggerTargetType.TTT_RuntimeEntity, 0, OperatorType.Is, Zone),
            Step.Say("stands there"));
        Watch(Square());
        var unit = stage.Unit(601, x: 10, z: 5);
        void Ask() => EditorEvent_EntityHPChange.GetPtr().Set(601, unit.GetID()).Raise(601);
        // Asks before the zone has looked for the first time. Heard clears the log before it runs,
        // so an answer to this call would not be counted.
        Ask();
        Assert.Equal(["in"], Heard());
        Ask();
        Assert.Equal("stands there", stage.Said[^1]);
        unit.Object.Position = Vector3.One * -5;
        // Gives the zone time to notice that the unit left. The "out" from this is cleared next,
        // so an empty log proves that the condition failed.
        Heard();
        stage.Said.Clear();
        Ask();
        Assert.Empty(stage.Said);
    }

    [Fact]
    public void Zones_are_silenced_woken_and_destroyed()
    {
        stage.On(RTTI_EditorEvent_EntityHPRise, 1, Step.Do(T_A_S_StartTrigger, Zone));
        stage.On(RTTI_EditorEvent_EntityHPDrop, 1, Step.Do(T_A_S_StopTrigger, Zone));
        stage.On(RTTI_EditorEvent_EnityDied, 1, Step.Do(T_A_S_DestroySurveyedArea, Zone));
        Watch(Square());
        var unit = stage.Unit(601, x: 10, z: 5);
        Assert.Equal(["in"], Heard());
        EditorEvent_EntityHPDrop.GetPtr().Set(1, 0).Raise(1);
        unit.Object.Position = Vector3.One * -5;
        Assert.Empty(Heard());
        EditorEvent_EntityHPRise.GetPtr().Set(1, 0).Raise(1);
        // The unit left while the zone was stopped. The zone still held it as inside, so the
        // leaving is told late, once the zone is started again.
        Assert.Equal(["out"], Heard());
        EditorEvent_EnityDied.GetPtr().Set(1, 0).Raise(1);
        unit.Object.Position = new Vector3(10, 0, 5);
        Assert.Empty(Heard());
        Assert.Null(EditorObjectManager.Instance.GetEditerObject(Zone));
    }

    [Fact]
    public void A_stage_that_begins_anew_leaves_no_zone_behind()
    {
        Watch(Square());
        // The second Begin raises InitStage again and so creates the zone anew. Had the first zone
        // survived, the unit would be told twice.
        stage.Begin();
        stage.Run(0.1f);
        stage.Unit(601, x: 10, z: 5);
        Assert.Equal(["in"], Heard());
    }

    [Fact]
    public void Traps_around_one_owner_each_find_their_own()
    {
        stage.Begin();
        var owner = stage.Unit(1);
        var others = new[] { stage.Unit(2, x: 2), stage.Unit(3, x: 4), stage.Unit(4, x: 6) };
        var found = new List<string>();
        var traps = new TrapComponent(owner);
        void Hear(long id, List<Character> units) => found.Add($"{id}: {string.Join(' ', units.Select(u => u.EditorID))}");
        // Traps get the ids 1, 2 and 3 as they are added. Around x = 0, radius 3 finds the units
        // at 2 and 0, radius 5 also the one at 4; the owner counts as found. The expected lists
        // name the newest trap and the newest unit first.
        traps.AddTrap(3, Hear);
        traps.AddTrap(5, Hear);
        traps.AddTrap(5, Hear);
        traps.TickTrap();
        Assert.Equal(["3: 3 2 1", "2: 3 2 1", "1: 2 1"], found);
        found.Clear();
        // Runs from left to right: trap 2 goes, trap 1 grows to 7 and so reaches the unit at x =
        // 6, and deleting trap 2 again must give false.
        Assert.True(traps.DelTrap(2) && traps.ChangeTrapRadius(1, 7) && !traps.DelTrap(2));
        traps.TickTrap();
        Assert.Equal(["1: 4 3 2 1", "3: 3 2 1"], found);
    }

    /// <summary>Sixty units and fifty zones are a full battle, fifty times a second.</summary>
    [Fact]
    public void Watching_costs_no_memory_once_warm()
    {
        stage.Begin();
        for (var i = 0; i < 50; i++)
        {
            SurveyedArea.Create(i % 2 == 0 ? Square() : new SurveyedAreaInfo { id = Zone, radius = 8 });
        }

        var units = Enumerable.Range(0, 60).Select(i => stage.Unit(1000 + i, x: i % 20, z: i / 6f)).ToList();
        var zones = EntityManager.Instance.GetEntities().OfType<SurveyedArea>().ToList();
        void Look() => zones.ForEach(static z => z.Tick());
        // Two rounds beforehand let buffers grow and the cached delegate come into being, so that
        // the measured rounds start warm.
        Look();
        Look();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Look();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.NotEmpty(units);
    }

    /// <summary>
    /// Spans x from 0 to 20 and z from 0 to 10; coordinates that are not set stay 0.
    /// </summary>
    private static SurveyedAreaInfo Square() => new()
    {
        id = Zone,
        type = (int)SURVEYED_AREA_TYPE.SAT_Square,
        pointLeftTop = new MP_Vector3 { z = 10 },
        pointRightTop = new MP_Vector3 { x = 20, z = 10 },
        pointLeftBottom = new MP_Vector3(),
        pointRightBottom = new MP_Vector3 { x = 20 },
    };

    /// <summary>
    /// Fills the map first and begins last, because the zone is created by the trigger on
    /// InitStage, which runs inside Begin.
    /// </summary>
    private void Watch(SurveyedAreaInfo zone)
    {
        stage.Map.surveyedAreaDatas.Add(zone);
        stage.On(RTTI_EditorEvent_InitStage, 0, Step.Do(T_A_S_CreateSurveyedArea, Zone));
        stage.On(RTTI_EditorEvent_EntityEnterArea, Zone, Step.Say("in"));
        stage.On(RTTI_EditorEvent_EntityLeaveArea, Zone, Step.Say("out"));
        stage.Begin();
    }

    /// <summary>What the zone says within the next steps.</summary>
    private List<string> Heard()
    {
        stage.Said.Clear();
        stage.Run(0.1f);
        return [.. stage.Said];
    }
}
