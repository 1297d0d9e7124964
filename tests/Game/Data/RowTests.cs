/*
 * Builds single rows of many game tables from a few JSON cells and checks what the row types make
 * of them: defaults for absent columns, rounding, derived fields and refused cells. The tests
 * share the helper at the end, which parses the cells and hands them straight to the row's
 * parseJson, with no table in between. A refused cell therefore reaches the test as a
 * BadCellException, unless the row type logs it itself, as ModelNode does. Rows with many columns
 * get them from two constants, to which a test appends the columns it is about.
 */
using System.Numerics;

namespace Harbour.Game.Tests;

/// <summary>Rows of each family: what a cell's spelling makes of a row.</summary>
public class RowTests
{
    /// <summary>
    /// It has neither outer braces nor a closing comma, so a test must put a comma before what it
    /// appends. star2_parameter is 0 and not a list, which is why star_parameter2 is expected to be
    /// null.
    /// </summary>
    private const string Scene = """
        "map_id":1,"name":"","map_name":"a","config":"","name_access":"","info":"","hint":"","type":1,"game_type":1,"bigmap_id":1,
        "released":1,"exp":0,"power_cost":0,"pass_cost":0,"drop_double":0,"pass_lv":0,"fighting_capacity":0,"boss_show":0,
        "model_size":1,"drop":0,"first_prize":0,"gold":0,"diamond":0,"elite_id":0,"star1_describe":"","star1_parameter":[1,2],
        "star2_describe":"","star2_parameter":0,"star3_describe":"","star3_parameter":[],"animation_name":"0","boss_animation":0,
        "buff":[]
        """;

    /// <summary>
    /// place1 and place2 are where the expected PlaceArr of 3 and 7 comes from.
    /// </summary>
    private const string Task = """
        "taskid":501,"task_type":1,"level":1,"prepose":0,"follow":0,"accept_npc":1,"finish_npc":1,"task_name":"","info":"",
        "require":"","place1":3,"condition1":0,"map_id":0,"place2":7,"condition2":0,"set_up2":0,"Task_effects":0,"reward_id":0,
        "lines":0
        """;

    [Fact]
    public void Skills_aim_with_a_mixed_list_and_turn_flags_round()
    {
        var skill = Read<SkillNode>("""
            "skill_id":7,"rangen_type":[1,5.5,3,2],"singular_aoe":0,"ignore_terrain":0,"pierce through":1,"skill_type":null,
            "dist":4,"add_state":[401001400,401001000],"skill_parts":[301,302],"buff_target":[[1,2],[3]]
            """);

        // The first number of rangen_type picks the shape; for shape 1 the others are outer
        // radius, length and width, in that order.
        Assert.Equal((RangenType.OuterCircle_InnerCube, 5.5f, 3f, 2f),
            (skill.rangenValue.type, skill.rangenValue.outerRadius, skill.rangenValue.length, skill.rangenValue.width));
        // These three columns count the other way round: 0 in singular_aoe and ignore_terrain
        // gives true, 1 in "pierce through" gives false.
        Assert.True(skill.isSingle && skill.ignoreTerrain && !skill.isPierce);
        Assert.True(skill.IsControl() && skill.IsRestore() && skill.IsSerialSkill());
        Assert.False(skill.IsProtect() || skill.IsBoost() || skill.IsPartSkill());
        Assert.Equal((0f, 0f, 0.5f), (skill.warn_time, skill.animatorTime, skill.hit_effect_destroy_time));
        Assert.Equal([[1, 2], [3]], skill.buff_target);
        // For shape 0 the second number is not taken as a radius.
        Assert.Equal(0, Read<SkillNode>("\"rangen_type\":[0,5]").rangenValue.outerRadius);
    }

    [Fact]
    public void A_skill_describes_itself_with_its_numbers()
    {
        var skill = new SkillNode
        {
            des = "A1NMA2 damage for S1, P1", base_num1 = [119.2f], add_state = [1], buff_add_time = [2.5f], damage_ratio = [0.5f],
        };
        // The base number 119.2 is shown as 120, so it is rounded up and not to the nearest. The
        // ratio of 0.5 turns it into 60, and the buff time keeps its fraction.
        Assert.Equal("[b2bbcc][FF9933]120[-] damage for [6ae878]2.5[-], 60[-]", skill.GetSkillDes(null, true));
        Assert.Equal("[d18609](+31)[-]", skill.JointExtraDamageString("31", 3));
        Assert.Equal("", skill.JointExtraDamageString("0", 3));
    }

    [Fact]
    public void Models_keep_what_was_read_before_a_bad_cell()
    {
        using var log = new LogLines();
        var model = Read<ModelNode>("""
            "id":9,"respath":"Character/Heros/hero_001","navSize":"x"
            """);
        // The fields filled before navSize keep their values, with respath split after its last
        // slash. colliderCenterY shows its default of 0.3, since the row has no colliderCenter.
        Assert.Equal((9, "Character/Heros/", "hero_001", "hero_001_low", 0.3f),
            (model.id, model.modelRoot, model.modelPath, model.modelLowPath, model.colliderCenterY));
        Assert.Contains("navSize", Assert.Single(log.Errors));

        var good = Read<ModelNode>("""
            "id":9,"respath":"a","navSize":1,"colliderSize":1,"ModelDataType":[1],"showSize":1,"colliderCenter":[0,0.5,0]
            """);
        Assert.Equal(0.5f, good.colliderCenterY);
    }

    [Fact]
    public void A_missing_showcase_vector_repeats_the_one_before()
    {
        var row = Read<ModelParameterNode>("""
            "id":1,"modelLocalPosition":[0.0,1.0,0.0],"modelLocalRotation":[0.0,90.0,0.0],"modelLocalScale":[1,1,1]
            """);
        // The scale column is present, but its numbers are spelled without a decimal point, unlike
        // the two vectors above. It is not taken, and the rotation before it is repeated, as it is
        // for the absent camera rotation.
        Assert.Equal(new Vector3(0, 90, 0), row.modelLocalScale);
        Assert.Equal(new Vector3(0, 90, 0), row.cameraLocalRotation);
    }

    [Fact]
    public void Equipment_lists_its_attributes_unless_it_is_not_released()
    {
        var sword = Read<ItemEquipNode>("""
            "released":1,"props_id":101,"hp":12.5,"magic":7,"hp_regain_value":3,"syn_cost":5,"suit_name":"0",
            "syn_condition":[[101,2],[102]]
            """);
        // The list has 44 fixed slots: health is in slot 0, where 12.5 becomes 12, magic in slot 3
        // and hp_regain_value in slot 43. A slot without a value holds 0.
        Assert.Equal((12f, 7f, 0f, 3f, 44),
            (sword.propertylist![0], sword.propertylist[3], sword.propertylist[34], sword.propertylist[43], sword.propertylist.Length));
        // A pair without its count is accepted here and gets the count 0.
        Assert.Equal(new long[,] { { 101, 2 }, { 102, 0 } }, sword.syn_condition);
        Assert.Equal(("", 999), (sword.suit_name, sword.piles));

        var state = new ItemNodeState();
        sword.setData(ref state);
        Assert.Equal((101, 12f, 999), (state.props_id, state.hp, state.piles));

        // With released at 0 the row stays unread, so even the props_id that is given remains 0.
        var hidden = Read<ItemEquipNode>("\"released\":0,\"props_id\":5");
        Assert.Equal((0, null), (hidden.props_id, hidden.propertylist));
    }

    /// <summary>
    /// The cell must be a list of pairs of whole numbers. The cases break this in turn with a flat
    /// list, a third number, a fraction, an empty element and a bare number.
    /// </summary>
    [Theory]
    [InlineData("""[101,2]""")]
    [InlineData("""[[1,2,3]]""")]
    [InlineData("""[[1.5,2]]""")]
    [InlineData("""[null]""")]
    [InlineData("""5""")]
    public void Lists_of_items_with_counts_hold_nothing_else(string items)
    {
        var bad = Assert.Throws<BadCellException>(() => Read<NewPlayerRewardNode>($"\"id\":1,\"item\":{items}"));
        Assert.Contains("\"item\"", bad.Message);
    }

    [Fact]
    public void Prices_of_strengthening_skip_what_is_no_item()
    {
        var row = Read<EquipUpgradeNode>("""
            "consume":5,"break_item":[[101,2],"x",[103,1]]
            """);
        // The unreadable element keeps its place as a pair of zeros, so the entries after it do
        // not move up.
        Assert.Equal(new long[,] { { 101, 2 }, { 0, 0 }, { 103, 1 } }, row.break_item);
    }

    /// <summary>
    /// Each case starts with the value of require_type and may go on with further columns. In the
    /// first, the id 10101 occurs twice and the later count, 7, stands. Kind 3 takes the two long
    /// ids but gets nothing from 1001 and 1002, and kind 4 needs no goal at all.
    /// </summary>
    [Theory]
    [InlineData("""6,"Tracking_index":[[10101,5],[10101,7]]""", "7")]
    [InlineData("""2,"Tracking_index":20001""", "20001")]
    [InlineData("""3,"Tracking_index":[3002000001,3002000002]""", "3002000001,3002000002")]
    [InlineData("""3,"Tracking_index":[1001,1002]""", "")]
    [InlineData("""12,"Tracking_index":[3002000001],"target_count":[4]""", "3002000001,4")]
    [InlineData("""4""", "")]
    public void A_tasks_goal_depends_on_its_kind(string kindAndGoal, string read)
    {
        var task = Read<TaskDataNode>($$"""{{Task}},"reward_prop":[[5]],"set_up1":2,"all_monster1":"77","require_type":{{kindAndGoal}}""");
        // The kind decides which fields hold the goal, so the switch gathers them into one
        // sequence that can be compared as text.
        IEnumerable<long> goal = task.requiretype switch
        {
            6 => task.IdAndcountDic.Values.Select(count => (long)count),
            2 => [task.Opt1],
            12 => [.. task.WaBaoId!, .. task.WaBaoCount!.Select(count => (long)count)],
            _ => task.Opt5 ?? [],
        };
        Assert.Equal(read, string.Join(',', goal));
        Assert.Equal((77, 5), (task.Opt3, task.Reward_prop[0, 0]));
        Assert.Equal([3, 7], task.PlaceArr);
    }

    /// <summary>
    /// Halves go to the even neighbour: 90.5 gives 90 and 91.5 gives 92. An offset with a bad or
    /// missing part is dropped whole for the default 0, 3, 3. The space at the end of each text
    /// keeps its last quote apart from the quotes that close the raw string.
    /// </summary>
    [Theory]
    [InlineData("""90.5,"offsetToPlayer":"1,2,3" """, 90, 1, 2, 3)]
    [InlineData("""91.5,"offsetToPlayer":"1,x,3" """, 92, 0, 3, 3)]
    [InlineData("""null,"offsetToPlayer":"1,2" """, 0, 0, 3, 3)]
    public void Levels_round_their_time_and_read_the_cameras_offset(string timeAndOffset, float time, float x, float y, float z)
    {
        var level = Read<SceneNode>($"{Scene},\"treasure_box\":[1,2],\"cameraLock\":2,\"tweenObj\":2,\"time_limit\":{timeAndOffset}");
        Assert.Equal((time, new Vector3(x, y, z)), (level.time_limit, level.offsetToPlayer));
        Assert.Equal([1.0, 2.0], level.treasure_box!);
        Assert.Null(level.star_parameter2);
        // cameraLock and tweenObj are both 2 in the row: the first forbids turning the camera, the
        // second switches tweenObj on.
        Assert.Equal((false, true, 3), (level.canRotateCamera, level.tweenObj, level.star_describe.Count));
    }

    [Fact]
    public void Waves_of_the_endless_trial_count_out_their_monsters()
    {
        var wave = Read<EndlessTrialConfigNode>("""
            "id":15,"monsterID1":[501,3,502,1],"monsterlvl1":[10.0,12.0],"wavetime1":2,"monsterID3":[1,1]
            """);
        Assert.Equal(1, wave.bossCount);
        // The third group has monsters but neither levels nor a time, so it makes no wave.
        var group = Assert.Single(wave.swaveDataList);
        // monsterID1 holds pairs of id and count, and monsterlvl1 one level for each pair: 501
        // three times at level 10, then 502 once at level 12.
        Assert.Equal([(501, 10f), (501, 10f), (501, 10f), (502, 12f)], group.enemyDataList.Select(e => ((int)e.id, e.lv)));
        Assert.Throws<BadCellException>(() => Read<EndlessTrialConfigNode>(""" "monsterID1":[501,3],"monsterlvl1":[10],"wavetime1":2 """));
    }

    [Fact]
    public void Escorts_meet_enemies_at_their_places()
    {
        var row = Read<EscortConfigNode>("""
            "creeps":[[501,3,90],[502,4,0]],"location":[[1.5,0.0,2.0]]
            """);
        // One enemy is made per creeps entry, whatever its middle number. The second entry has no
        // location of its own and stands at zero.
        Assert.Equal([new Vector3(1.5f, 0, 2), Vector3.Zero], row.enemyDataList.Select(e => e.position));
        Assert.Equal(new Vector3(0, 90, 0), row.enemyDataList[0].eulerAngle);
    }

    [Fact]
    public void The_attribute_trials_know_their_last_waves_however_often_the_table_loads()
    {
        // The results are static and outlive the rows. Loading the same waves twice must leave the
        // highest wave number of each thousand, which a running tally would not.
        for (var load = 0; load < 2; load++)
        {
            foreach (var wave in new[] { 1001, 1002, 2001, 3001 })
            {
                Read<ActivityPropsNode>($$"""
                    "wellen":{{wave}},"interval":1,"monster_simple":[1,2],"monster_ordinary":[[1,2]],"monster_difficult":0,
                    "monster_great":0,"monster_nightmare":0,"monster_abyss":0
                    """);
            }
        }

        Assert.Equal((1002, 2001, 3001),
            (SceneActivityProps.POWERCOUNT, SceneActivityProps.AGILECOUNT, SceneActivityProps.INTELCOUNT));
    }

    [Theory]
    [InlineData(1, 2400, "00:00-24:00")]
    [InlineData(930, 2200, "09:30-22:00")]
    public void Activities_tell_when_they_are_open(int begin, int end, string time) =>
        Assert.Equal(time, Read<ActivityopentimeNode>($"\"begin_time\":{begin},\"end_time\":{end}").opentime);

    [Fact]
    public void Small_rules_of_single_tables()
    {
        Assert.Equal(500, Read<GrowthFundNode>("\"id\":1,\"level\":0,\"reward\":[3,500],\"added\":\"x\"").reward_item_count);
        // -1 marks a reward that names an item but no count.
        Assert.Equal(-1, Read<GrowthFundNode>("\"id\":1,\"level\":1,\"reward\":[3],\"added\":null").reward_item_count);
        Assert.Equal(1, Read<EquipPostionLvNode>("\"x\":0").factor);
        Assert.Equal(44, Read<EquipPositionAddNode>("\"hp\":5").base_Propers.Length);
        // A list of pairs and a single flat pair are both accepted, and each adds one entry to the
        // result.
        Assert.Equal([[1001, 5], [2002, 10]],
            Read<DonateNode>("\"reward_item\":[[1001,5]],\"contribution\":[2002,10]").rewarditem!);
        // The empty first element of deviation1 is passed over, and the position comes from the
        // second.
        Assert.Equal(new Vector2(3, 4), Read<GuideNode>(
            "\"orientations\":1,\"deviation1\":[[],[3,4]],\"deviation2\":[[1,2]],\"voice\":null,\"guide_content\":\"\"").effectpos);
        Assert.Equal(YongYeLevelType.BossLevel, Read<ThroneNode>(
            "\"gateType\":\"3\",\"first_award\":null,\"day_award\":[],\"first_clearance_award\":[]").yongYeLevelType);
        Assert.Throws<BadCellException>(() => Read<MapInfoNode>("\"key\":-1"));
        Assert.Throws<BadCellException>(() => Read<MapNode>("\"bg_color\":\"\",\"ordinary\":[],\"elite\":[],\"is_opened\":[]"));
    }

    /// <summary>
    /// Takes the cells without their outer braces. An exception from parseJson goes on to the
    /// caller, which the tests of refused cells rely on.
    /// </summary>
    private static T Read<T>(string cells) where T : Oremond.QvDataNodeBase, new()
    {
        var row = new T();
        row.parseJson(Json.Read("{" + cells + "}"));
        return row;
    }
}
