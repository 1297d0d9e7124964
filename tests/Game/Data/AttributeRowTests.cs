/*
 * Passes messages to the Init of MonsterAttrNode and HeroAttrNode and checks the attributes they
 * put into base_Propers by index. Init also looks things up in shared tables, skills for a monster
 * and the hero's own row for a hero, so a test stores those before it builds the row.
 */
using CustomDataType;
using Oremond;
using PB_Datas;

namespace Harbour.Game.Tests;

/// <summary>Attribute rows of heroes and monsters, built from their messages.</summary>
public class AttributeRowTests
{
    [Fact]
    public void A_monster_lists_its_attributes_and_how_they_grow()
    {
        var known = new SkillNode();
        QvDataNodeTable<SkillNode>.GetSingleton().AddData(30201, known);
        var row = new MonsterAttrNode();
        row.Init(new MonsterAttrData
        {
            ID = 5, hp = 1234.9f, attack = 50, lvAttack = 3, hpRegainValue = 2, skillId = new intArray2 { value = { 30201, 9 } },
        });

        // Health loses its fraction, 1234.9 to 1234. The growth of an attribute has the same index
        // as the attribute, and regained health fills index 43 in both arrays.
        Assert.Equal((1234, 1234f, 50f, 2f), (row.hp, row.base_Propers[0], row.base_Propers[2], row.base_Propers[43]));
        Assert.Equal((0f, 3f, 2f), (row.attrLvRates[1], row.attrLvRates[2], row.attrLvRates[43]));
        // Skill 9 is not in the table and leaves a null in its place.
        Assert.Equal([known, null], row.skills);
    }

    [Fact]
    public void A_hero_who_is_not_released_has_attributes_alone()
    {
        // Hero 2 is not released, and hero 3 is released but has no skills, which makes Init
        // throw.
        DatasManager.Instance.Store(new HeroPbDatatable
        {
            tlist =
            {
                new HeroPbData { ID = 1, released = 1, skillId = new longArray2 { value = { 7 } } },
                new HeroPbData { ID = 2 },
                new HeroPbData { ID = 3, released = 1 },
            },
        });

        var hero = Grade(1);
        Assert.Equal((4, 101L), (hero.grade, hero.next_grade));
        // The skills come from the hero's row, while the material comes from breakItem, one row
        // per array.
        Assert.Equal([7L], hero.skill_id!);
        Assert.Equal(new long[,] { { 1001, 3 } }, hero.material);
        Assert.Equal((0.1f, 0.2f), (hero.base_Propers[35], hero.base_Propers[36]));

        var hidden = Grade(2);
        Assert.Equal((0, null, 0.1f), (hidden.grade, hidden.skill_id, hidden.base_Propers[35]));

        Assert.Throws<FormatException>(() => Grade(3));
    }

    private static HeroAttrNode Grade(int hero)
    {
        var row = new HeroAttrNode();
        row.Init(new HeroAttrData
        {
            ID = 100, heroId = hero, grade = 4, nextGrade = 101, hurtAddition = 0.1f, hurtRemission = 0.2f,
            breakItem = { new intArray2 { value = { 1001, 3 } } },
        });
        return row;
    }
}
