/*
 * Checks how HeroData is filled from server JSON, how its attributes are worked out from table
 * rows, and how message handlers update the player's heroes. The constructor sets up one hero with
 * the rows its attributes need and registers the handlers, so it has to run before any HeroData is
 * made. Some tests then call the hero directly, and the last goes through the wire.
 */
using Oremond;
using PB_Datas;

namespace Harbour.Game.Tests;

public sealed class HeroDataTests : IDisposable
{
    private const int Id = 201000200;

    private readonly Wire wire = new();

    public HeroDataTests()
    {
        var hero = new HeroPbData { ID = Id, initStar = 2, skinId = new(), equipment = new(), equipmentAdd = new(), rate2 = new() };
        hero.skinId.value.AddRange([31, 32]);
        hero.equipment.value.AddRange([11, 11, 11, 11, 11, 11]);
        hero.equipmentAdd.value.Add(110);
        hero.rate2.value.AddRange([10, 2, 0, 1, 1]);
        DatasManager.Instance.Store(new HeroPbDatatable { tlist = { hero } });
        QvDataNodeTable<HeroAttrNode>.GetSingleton().AddData(Id + 1, new HeroAttrNode { base_Propers = Attributes((0, 1000), (37, 0.2f)) });
        // Small fractions are used on purpose, so that the rounding per position shows in the
        // sums.
        QvDataNodeTable<EquipPositionNode>.GetSingleton().AddData(11, new EquipPositionNode { hp = 2.4f, attack = 0.26f });
        for (var level = 1; level < 3; level++)
            QvDataNodeTable<EquipPostionLvNode>.GetSingleton().AddData(level, new EquipPostionLvNode { factor = level });
        // The bonus is meant for positions of level 2, which a later test uses to lose it again.
        QvDataNodeTable<EquipPositionAddNode>.GetSingleton().AddData(110, new EquipPositionAddNode
        {
            released = 1, equipment_lv = 2, reduce_cd = 0.1f, base_Propers = Attributes((2, 50), (15, 0.1f)),
        });
        CHandleMgr.GetSingle().RegistAllHandle();
    }

    public void Dispose() => wire.Dispose();

    [Fact]
    public void What_the_server_tells_of_a_hero_is_taken_over_and_the_rest_stays()
    {
        var hero = new HeroData(Json.Read($$"""
            {"id":{{Id}},"lv":7,"star":3,"skinId":32,"skins":[31,32],"fate":2,"passiveAttr":{"4":9},"hp":"80","chp":12.5,
             "equip":[{"pos":2,"lv":1,"eId":5,"g1":8},{"pos":7,"lv":1},3]}
            """));
        Assert.Equal((7, 3, 2, 9), (hero.lvl, hero.star, hero.destinyLevel, hero.skillPassiveArrtDic[4]));
        Assert.Equal([false, true], hero.haveSkinIDList.Values);
        // A single hp fills slot 0 even when it is sent as text. In the second update below, the
        // attr list takes precedence over hp.
        Assert.Equal((80, 12.5f), (hero.finalAttrs[0], hero.currentHp));
        var position = hero.equipSite[2];
        Assert.Equal((5, 4, 8, 0), (position.EquipId, position.gemSite.Count, position.gemSite[1].Id, position.gemSite[3].Id));

        hero.SetData(Json.Read("""{"attr":[70.5,null],"hp":1,"chp":3}"""));
        Assert.Equal((7, 70.5f, 3), (hero.lvl, hero.finalAttrs[0], hero.currentHp));
        var nobody = new HeroData(Json.Read("""{"id":0,"lv":7}"""));
        // With id 0 the other cells are not read, so the level stays 1.
        Assert.Equal((0, 1), (nobody.id, nobody.lvl));
    }

    [Fact]
    public void Attributes_come_from_grade_level_stars_and_gear_with_their_shares()
    {
        var hero = new HeroData(Id + 7, 5, 1, 2, true);
        // The last digits of the id are dropped to find the hero.
        Assert.Equal(Id, hero.id);
        hero.AddFakeEquips(2, 1);
        hero.RefreshAttr();

        // Each position gives 4.8 health, which counts as 5, and 0.52 attack, which counts as 0.5.
        Assert.Equal((1000 + 50 + 30) * 1.2f, hero.finalAttrs[0], 0.01f);
        Assert.Equal((10 + 3 + 50, 0.1f), (hero.finalAttrs[2], hero.finalAttrs[15]));

        // One position below level 2 is enough to lose the bonus for all of them.
        hero.equipSite[3].IntensifyLevel = 1;
        hero.RefreshAttr();
        Assert.Equal(0, hero.finalAttrs[15]);
    }

    [Fact]
    public void Bonuses_count_once_however_often_attributes_are_refreshed()
    {
        var hero = new HeroData(Id) { finalAttrs = Attributes((0, 1000), (37, 100.5f)), buffAttrs = Attributes((0, 10)) };
        hero.RefreshAttrPeople();
        hero.RefreshAttrPeople();
        // Of the 100.5 in slot 37 only 0.5 acts as a share: 1000 × 1.5, plus the buff's 10, which
        // is not multiplied, makes 1510. The second refresh must not start from that result.
        Assert.Equal(1510, hero.finalAttrs[0]);
        hero.finalAttrs[0] = 2000;
        hero.RefreshAttrPeople();
        // A value set from outside is a new base: 2000 × 1.5 + 10.
        Assert.Equal(3010, hero.finalAttrs[0]);
    }

    [Fact]
    public void Replies_change_what_they_name_and_nothing_else()
    {
        var player = playerData.GetInstance();
        player.selfData.expPool = 50;
        Tell(MessageID.common_update_hero_list_ret,
            $$"""{"ret":0,"types":1,"topfc":1235.5,"heros":[{"heroId":0},{"heroId":{{Id}},"fc":90}]}""");
        var hero = player.herodataList.Single();
        // The entry with heroId 0 makes no hero. The stars come from the table's initStar, as the
        // reply has none.
        Assert.Equal((1236, 90, 2, true), (player.selfData.FightLv, hero.fc, hero.star, hero.isHas));

        hero.lvl = 9;
        Tell(MessageID.common_upgrade_hero_level_ret, $$"""{"ret":0,"heroId":{{Id}},"fc":95}""");
        Tell(MessageID.common_hero_levelup_notify, $$"""{"heroId":{{Id}},"types":1,"exps":4}""");
        // The result code 5 marks a refusal, so level 1 is not taken. The spaces between the
        // closing braces are needed, since two together would count as the end of an interpolation
        // in a $$ string.
        Tell(MessageID.common_query_hero_attrib_ret, $$"""{"ret":5,"attr":{"{{Id}}":{"lv":1} } }""");
        Assert.Equal((9, 95, 4, 50), (hero.lvl, hero.fc, hero.exps, player.selfData.expPool));
        Tell(MessageID.common_player_hero_list_ret, $$"""{"ret":0,"item":[{"id":{{Id}},"lv":10}]}""");
        // The known hero object is updated and not replaced, so references held elsewhere stay
        // valid.
        Assert.Same(hero, player.herodataList.Single());
        Assert.Equal(10, hero.lvl);
    }

    /// <summary>
    /// Slots that are not given stay 0, and an index must be below 44.
    /// </summary>
    private static float[] Attributes(params (int At, float Value)[] given)
    {
        var attributes = new float[44];
        foreach (var (at, value) in given)
            attributes[at] = value;
        return attributes;
    }

    private void Tell(uint message, string body)
    {
        wire.Send(Wire.Frame(message, body));
        wire.Pass(0.1f);
    }
}
