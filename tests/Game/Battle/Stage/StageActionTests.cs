/*
 * Checks single actions of the stage script and the helpers around them: fades, removal of units,
 * coin drops, walls and the choice of buff targets. Where a graph matters, a test hangs steps on
 * an event, begins the stage and raises that event by hand. The others call the class in question
 * directly on a stage that has begun, partly with a short run so that a removal can take effect.
 */
using System.Numerics;
using BattleCore;
using Harbour.Engine;
using PB_Datas;
using PB_StageDatas;
using static Harbour.Game.EventTypeID;
using static Harbour.Game.TRIGGER_ACTION_SERIAL;

namespace Harbour.Game.Tests;

public sealed class StageActionTests : IDisposable
{
    private readonly StageBuilder stage = new();

    public void Dispose()
    {
        stage.Dispose();
        Assert.Empty(stage.Errors);
    }

    /// <summary>A graph whose files name an action that does nothing goes on behind it.</summary>
    [Fact]
    public void Every_action_that_stage_files_can_name_lets_the_graph_go_on()
    {
        // The factory has no action for these serials, and the loop below passes over them.
        TRIGGER_ACTION_SERIAL[] without =
        [
            T_A_S_Invalid, T_A_S_RandomGroup, T_A_S_BeginCatchRes, T_A_S_EndCatchRes, T_A_S_PushIntroMessage, T_A_S_ChangeTimeSpeed,
            T_A_S_AttackerAddHartedTarget, T_A_S_RemoveTargerFromAllOtherHartedList, T_A_S_MathCot, T_A_S_MathAcot,
        ];
        stage.Begin();
        Assert.All(without, serial => Assert.Null(TriggerActionFactory.Get().GetAction((int)serial)));
        foreach (var serial in Enum.GetValues<TRIGGER_ACTION_SERIAL>())
        {
            if (TriggerActionFactory.Get().GetAction((int)serial) is not { } action)
                continue;
            var ends = 0;
            // The action gets no parameters at all, yet it must report its end exactly once within
            // the run. A missing call would leave the graph hanging, a second one would run the
            // following steps twice.
            action.DoAction(new TriggerHandlerCellInfo(), _ => ends++, 0);
            stage.Run(0.1f);
            Assert.True(ends == 1, serial.ToString());
        }

        // Actions without parameters may log errors, which are not the matter here and would fail
        // the check in Dispose.
        stage.Errors.Clear();
    }

    [Theory]
    [InlineData(T_A_S_FadeInDarkUI, 1f, 50)]
    [InlineData(T_A_S_FadeOutDarkUI, 0.03f, 1)]
    [InlineData(T_A_S_FadeOutDarkUI, 0.01f, 0)]
    [InlineData(T_A_S_DisplyDialogue, 9f, 2)]
    public void Fades_and_dialogues_take_their_time(TRIGGER_ACTION_SERIAL what, float seconds, int ticks)
    {
        stage.On(RTTI_EditorEvent_EnityDied, 1, Step.Do(what, new TriggerHandlerParamInfo { handlerFloatParam = seconds }), Step.Say("over"));
        var running = stage.Begin();
        EditorEvent_EnityDied.GetPtr().Set(1, 0).Raise(1);
        var passed = 0;
        // Counts ticks until the step behind the action speaks. At 50 ticks a second 0.03 seconds
        // is one and a half ticks and gives 1, while 0.01 gives 0, so the graph goes on within the
        // raise itself. A dialogue takes 2 ticks whatever its seconds say. The limit of 100 ends a
        // graph that never goes on.
        for (; stage.Said.Count == 0 && passed < 100; passed++)
            running.Tick();
        Assert.Equal(ticks, passed);
    }

    [Fact]
    public void Whoever_set_the_trigger_off_is_taken_away()
    {
        // The target names 602, but its type asks for the entity that came with the event, so 601
        // has to go and 602 has to stay.
        stage.On(RTTI_EditorEvent_EntityHPDrop, 601, Step.Do(T_A_S_DestroyTarget, new TriggerHandlerParamInfo
            { handlerTarget = new TriggerTargetInfo { id = 602, type = (int)TriggerTargetType.TTT_RuntimeEntity } }));
        stage.Begin();
        var (unit, other) = (stage.Unit(601), stage.Unit(602));
        EditorEvent_EntityHPDrop.GetPtr().Set(601, unit.GetID()).Raise(601);
        stage.Run(0.1f);
        Assert.True(unit == null && other != null);
        // The destroyed unit equals null by the engine's operator, yet the object can still be
        // asked for its id.
        Assert.Null(EntityManager.Instance.GetCharacter(unit!.GetID()));
    }

    [Theory]
    [InlineData(95, "10,50,100")]
    [InlineData(95, "10,x,50")] // two sizes: the smaller one takes the rest
    [InlineData(7, "10")]
    [InlineData(1000, "300,20,1,0,-5")]
    [InlineData(0, "10,50,100")]
    public void Dropped_coins_are_worth_the_total(int total, string sizes)
    {
        var values = TC_DropCoin.Values(sizes);
        stage.Begin();
        for (var i = 0; i < 50; i++)
        {
            var batches = TC_DropCoin.Split(total, values);
            // A total of 7 with coins of 10 must still add up to 7. For a total of 0 no batch may
            // come, since any batch checked below would be worth more than 0.
            Assert.Equal(total, batches.Sum(b => b.Number * b.Count), 0.01f);
            Assert.All(batches, b => Assert.True(b.Count > 0 && b.Number > 0));
        }
    }

    [Fact]
    public void A_wall_closes_the_way_while_it_is_on()
    {
        stage.Begin();
        var wall = new Obstacle(new ObstacleInfo { id = 801, pos = new MP_Vector3 { x = 4 }, colliderSize = new MP_Vector3 { x = 6, y = 1, z = 1 } });
        var blocker = World.FindComponent<NavigationObstacle>()!;
        Assert.Equal((new Vector3(4, 0, 0), new Vector3(6, 1, 1)), (blocker.Object.Position, blocker.Size));
        wall.SetDisable();
        Assert.False(blocker.IsActiveAndEnabled);
        wall.SetEnable();
        Assert.True(blocker.IsActiveAndEnabled);
        wall.Dispose();
        // The blocker is gone after a run, not at the moment of Dispose.
        stage.Run(0.1f);
        Assert.True(blocker == null);
    }

    [Fact]
    public void Buffs_choose_the_nearby_allies_of_their_caster()
    {
        stage.Begin();
        // The caster stands at x = 0 on side 1. Radius 4 takes in the allies at 2, 4 and 1, the
        // edge included; the unit at 3 is on the other side and the one at 5 too far away.
        var units = new (float X, uint Side)[] { (0, 1), (2, 1), (3, 2), (4, 1), (5, 1), (1, 1) }.Select(at =>
        {
            var unit = new SceneObject("unit") { Position = new Vector3(at.X, 0, 0) }.AddComponent<CharacterState>();
            unit.CharData = new MonsterData(0) { groupIndex = at.Side };
            return (Entity)unit;
        }).ToList();
        var around = new SelectObjectData { selectObjectType = 2, number = 2, radius = 4 };
        // With room for two, the order of the list decides, not the distance: the ally at x = 1 is
        // the nearest but comes last.
        Assert.Equal([units[1], units[3]], ObjectSelecter.SelectObject(around, units[0], units));
        around.number = 9;
        Assert.Equal([units[1], units[3], units[5]], ObjectSelecter.SelectObject(around, units[0], units));
        Assert.Equal([units[0]], ObjectSelecter.SelectObject(new SelectObjectData { selectObjectType = 1 }, units[0], units));
    }
}
