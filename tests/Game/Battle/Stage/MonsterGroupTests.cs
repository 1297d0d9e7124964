/*
 * Checks how monster groups are placed, drawn into battle and beaten. The constructor registers
 * two monster kinds and a script that places the group on InitStage and logs what becomes of it.
 * Place then writes the group into the map and begins the stage, after which TestStage.Monsters
 * holds what was created, in order of placement. From there the tests kill monsters through Kill
 * or let script events take them away, and read the outcome from the log.
 */
using System.Numerics;
using BattleCore;
using Harbour.Engine;
using Oremond;
using PB_StageDatas;
using static Harbour.Game.EventTypeID;
using static Harbour.Game.TRIGGER_ACTION_SERIAL;

namespace Harbour.Game.Tests;

public sealed class MonsterGroupTests : IDisposable
{
    private const int Group = 301, Crab = 202000100, Boss = 202000900, Unknown = 1;

    private readonly StageBuilder stage = new();

    public MonsterGroupTests()
    {
        // The two kinds differ in what the tests look at: size 0 leaves the scale at 1 while size
        // 3 gives 3, and types 5 makes a boss where types 2 makes a plain monster.
        QvDataNodeTable<MonsterAttrNode>.GetSingleton().AddData(Crab, new MonsterAttrNode { id = Crab, model_size = 0, types = 2 });
        QvDataNodeTable<MonsterAttrNode>.GetSingleton().AddData(Boss, new MonsterAttrNode { id = Boss, model_size = 3, types = 5 });
        stage.On(RTTI_EditorEvent_MonsterGroupBorned, Group, Step.Say("placed"));
        stage.On(RTTI_EditorEvent_MonsterGroupEnterBattle, Group, Step.Say("fights"));
        stage.On(RTTI_EditorEvent_MonsterGroupDestroyed, Group, Step.Say("beaten"));
        stage.On(RTTI_EditorEvent_InitStage, 0, Step.Do(T_A_S_PlaceMonster, Group));
    }

    private List<CharacterState> Monsters => stage.Stage.Monsters;

    public void Dispose()
    {
        stage.Dispose();
        // A test that provokes an error on purpose has to clear the list itself, or it fails here.
        Assert.Empty(stage.Errors);
    }

    [Fact]
    public void A_group_stands_where_the_stage_wants_it_each_monster_with_its_mind()
    {
        // Kind 0 is an empty place: it creates nothing and logs no error, but its id 603 stays
        // used, so the last crab is 604.
        Place(Boss, Crab, 0, Crab);
        Assert.Equal([601, 602, 604], Monsters.Select(m => m.EditorID));
        var (boss, crab) = (Monsters[0], Monsters[1]);
        Assert.Equal((new Vector3(1, 0, 0), new Vector3(3), "Boss"), (boss.Object.Position, boss.Object.LocalScale, boss.Object.Tag));
        Assert.Equal((new Vector3(2, 0, 0), Vector3.One, Modestatus.Monster), (crab.Object.Position, crab.Object.LocalScale, crab.CharData!.state));
        Assert.NotNull(boss.GetComponent<Boss_AI>());
        Assert.NotNull(crab.GetComponent<Monster_AI>());
        Assert.Equal(["placed"], stage.Said);
    }

    [Fact]
    public void One_monster_that_finds_a_target_brings_them_all()
    {
        Place(Crab, Crab, Crab);
        var hero = Hero();
        // The group is told through its middle member, and "fights" must still be logged just once
        // for all three.
        Monsters[1].SetAttackTargetTo(hero);
        Assert.All(Monsters, m => Assert.Equal(hero, m.attackTarget));
        Assert.Equal(["placed", "fights"], stage.Said);
    }

    [Fact]
    public void The_last_death_beats_the_group_once()
    {
        Place(Crab, Crab);
        Kill(Monsters[0]);
        Assert.DoesNotContain("beaten", stage.Said);
        Kill(Monsters[1]);
        // The same death is raised a second time; a group that is already beaten must not report
        // it again.
        Kill(Monsters[1]);
        Assert.Single(stage.Said, "beaten");
    }

    /// <summary>Else a stage that waits for its end could never be won.</summary>
    [Fact]
    public void A_group_of_which_nothing_came_is_beaten_at_once()
    {
        // No attributes are registered for this kind, so the group stays empty. Unlike kind 0 this
        // logs an error.
        Place(Unknown);
        Assert.Equal(["placed", "beaten"], stage.Said);
        Assert.Equal(["Not fond monster id 601"], stage.Errors);
        stage.Errors.Clear();
    }

    [Theory]
    [InlineData("kill 0, take 1", true)]
    [InlineData("take 1, kill 0", true)]
    [InlineData("take 0, take 1", false)]
    [InlineData("kill 0, take group", false)]
    public void Monsters_that_the_script_takes_away_neither_beat_the_group_nor_save_it(string story, bool isBeaten)
    {
        // Lets the test take a monster or the whole group away by raising an HP drop about its id.
        // The group needs an explicit target type, which the short form of Step.Do does not set.
        stage.On(RTTI_EditorEvent_EntityHPDrop, 601, Step.Do(T_A_S_DestroyTarget, 601));
        stage.On(RTTI_EditorEvent_EntityHPDrop, 602, Step.Do(T_A_S_DestroyTarget, 602));
        stage.On(RTTI_EditorEvent_EntityHPDrop, Group, Step.Do(T_A_S_DestroyTarget, new TriggerHandlerParamInfo
            { handlerTarget = new TriggerTargetInfo { id = Group, type = (int)TriggerTargetType.TTT_MonsterGroup } }));
        Place(Crab, Crab);
        foreach (var step in story.Split(", "))
        {
            // Splits a step such as "take 1" into the verb, four letters long, and the number
            // behind the space, which becomes id 602. For "kill" the id is turned back into the
            // index in Monsters.
            var (what, who) = (step[..4], step[5..]);
            var about = who == "group" ? Group : 601 + int.Parse(who);
            if (what == "kill")
                Kill(Monsters[about - 601]);
            else
                EditorEvent_EntityHPDrop.GetPtr().Set(about, 0).Raise(about);
            // Runs after each step, so that a removal is complete before the next one.
            stage.Run(0.1f);
        }

        Assert.Equal(isBeaten, stage.Said.Contains("beaten"));
        // Each story takes monster 1 away, alone or with its group. The engine's own == treats a
        // destroyed object as null, although the reference in the list is still there, so
        // Assert.Null would not do.
        Assert.True(Monsters[1] == null);
        // Holds both when the group itself is gone and when it is still registered without a
        // living member.
        Assert.False((EditorObjectManager.Instance.GetEditerObject(Group) as MonsterGroup)?.IsAnyMemberAlive() ?? false);
    }

    [Fact]
    public void A_drawn_group_gathers_around_a_drawn_point()
    {
        // Both arrays hold a single entry, so the draw can come out in one way only and the
        // positions can be foretold.
        stage.Map.pointDatas.Add(new PointInfo { id = 11, position = new MP_Vector3 { x = 40 }, rotation = new MP_Vector3 { y = 90 } });
        stage.Map.pointArray.Add(new PointInfoArray { id = 12, points = { new PointInfo { id = 11 } } });
        stage.Map.monsterGroupArray.Add(new MonsterGroupArray { id = 13, groupIds = { Group } });
        stage.On(RTTI_EditorEvent_EnityDied, 1, Step.Do(
            T_A_S_PlaceRandomMonsterAtRandomPlace,
            new TriggerHandlerParamInfo { handlerTarget = new TriggerTargetInfo { id = 13 } },
            new TriggerHandlerParamInfo { handlerTarget = new TriggerTargetInfo { id = 12 } }));
        Place(Crab, Crab);
        // Set after Place, which builds the group, and before the event that places it a second
        // time.
        stage.Map.monsterDatas[0].memberInfos[0].isMaster = true;
        EditorEvent_EnityDied.GetPtr().Set(1, 0).Raise(1);
        // The first two monsters came with Begin. The drawn ones stand at the point plus their
        // relative position: x = 40 with z = 0 and 5. The point's turn of 90 degrees shows in
        // their angles but does not swing the offset.
        Assert.Equal([new Vector3(40, 0, 0), new Vector3(40, 0, 5)], Monsters.Skip(2).Select(m => m.Object.Position));
        Assert.Equal(90, Monsters[3].Object.Angles.Y, 0.01f);
    }

    [Theory]
    [InlineData(SceneType.MB3, 0, typeof(MonsterAI3v3))]
    [InlineData(SceneType.MB3, 99, typeof(Monster_WildAI))]
    [InlineData(SceneType.ACT_GOLD, 0, typeof(EscoerMonster_AI))]
    [InlineData(SceneType.TD, 0, typeof(TDMonsterAI))]
    public void The_kind_of_battle_and_the_side_decide_how_a_monster_thinks(SceneType kind, int camp, Type mind)
    {
        var info = new MonsterPlaceInfo { id = 601, type = Crab, camp = camp };
        stage.Map.monsterDatas.Add(new MonsterGroupInfo { id = Group + 1, memberInfos = { info } });
        stage.On(RTTI_EditorEvent_EnityDied, 1, Step.Do(T_A_S_PlaceMonster, Group + 1));
        // The kind of battle is set between Begin and the event, because the mind is chosen when
        // the monster is placed. Group 301 is not in this map, so Monsters[0] is the monster from
        // the extra group.
        stage.Begin().sceneType = kind;
        EditorEvent_EnityDied.GetPtr().Set(1, 0).Raise(1);
        Assert.Equal([mind], Monsters[0].Object.GetComponents<BasePlayerAI>().Select(m => m.GetType()));
    }

    /// <summary>Sets up a group whose monsters stand in a row, and begins.</summary>
    private void Place(params int[] kinds)
    {
        var group = new MonsterGroupInfo { id = Group };
        // The monster at index i gets id 601 + i and stands at x = i + 1; its relative z of i * 5
        // matters when the group is placed around a point.
        group.memberInfos.AddRange(kinds.Select((kind, i) => new MonsterPlaceInfo
        {
            id = 601 + i,
            type = kind,
            level = 5,
            pos = new MP_Vector3 { x = i + 1 },
            relativePos = new MP_Vector3 { z = i * 5 },
        }));
        stage.Map.monsterDatas.Add(group);
        stage.Begin();
        // These lines about positions and models would stand between the script's own, and the
        // tests compare Said as a whole.
        stage.Said.RemoveAll(static line => line.StartsWith("位置错误") || line.StartsWith("Not built"));
    }

    private static CharacterState Hero()
    {
        var hero = new SceneObject("hero").AddComponent<CharacterState>();
        hero.EditorID = 900;
        return hero;
    }

    private static void Kill(CharacterState unit)
    {
        // The flag comes before the event, so that whoever hears of the death already finds the
        // unit dead.
        unit.isDie = true;
        EntityDieEvent.GetPtr().Set(unit.GetID(), 0).Raise(unit.GetID());
    }
}
