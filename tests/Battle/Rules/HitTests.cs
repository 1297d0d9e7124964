/*
 * Sends hits of known size from one unit to another and checks health, shield, rebound and death
 * in exact numbers. The constructor clears both units' attributes and gives them 1000 health, so a
 * result rests on the values a test sets itself, mostly through Set and GiveArmour. Strike carries
 * its damage through the whole of HitBy, while other tests call the formulas or Hp directly.
 */
using BattleCore;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>What a hit takes, in numbers, and how a unit ends.</summary>
public sealed class HitTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Fight fight;
    private readonly CharacterState hero, foe;

    public HitTests()
    {
        fight = new Fight(running: host);
        (hero, foe) = (fight.Add("yx_010", side: 1), fight.Add("yx_011", side: 0));
        host.Run(0.1f);
        foreach (var unit in new[] { hero, foe })
        {
            unit.CharData!.useServerAttr = true;
            // Clearing comes before hp is set, and hp before InitMaxHp, which takes the maximum
            // from it; in another order the units would not start with 1000.
            Array.Clear(unit.CharData.finalAttrs);
            Set(unit, AttrType.hp, 1000);
            unit.InitMaxHp();
            unit.InitHp(1000);
        }
    }

    public void Dispose()
    {
        fight.Dispose();
        host.Dispose();
    }

    [Fact]
    public void A_heros_attribute_counts_the_servers_share_and_that_of_buffs()
    {
        Set(hero, AttrType.attack, 100);
        // This attribute counts from 100, so 100.5 means half as much again. The results fit 100 x
        // 1.5 x 1.2 + 10 = 190 here, and 100 x 1.2 + 10 = 130 once the value is down to 95.
        Set(hero, AttrType.attack_addition, 100.5f);
        Formula.AddAttrWith(ref hero.CharData!.buffAttrs, AttrType.attack, 10);
        Formula.AddAttrWith(ref hero.CharData.buffAttrs, AttrType.attack_addition, 0.2f);
        Assert.Equal(190, Formula.GetSingleAttribute(hero.CharData, AttrType.attack), 0.01f);
        Set(hero, AttrType.attack_addition, 95); // below nothing: no share
        Assert.Equal(130, Formula.GetSingleAttribute(hero.CharData, AttrType.attack), 0.01f);
    }

    [Theory]
    [InlineData(1, 1, 780)] // 1000 x 0.75 x 1.3 x 0.8
    [InlineData(1, 0, 750)] // neither blow nor skill: no bonuses
    [InlineData(3, 1, 1040)] // armour doesn't help
    [InlineData(4, 1, 0)]
    public void Armour_bonuses_and_their_limits_make_the_damage(byte kind, byte attack, float expected)
    {
        // GiveArmour solves share = armor / (a + b x armor) for armor, a and b being the two level
        // parameters, so a quarter of the hit is taken here.
        GiveArmour(foe, 0.25f);
        // Of this 0.5 just 0.3 counts, which gives the 1.3; the two values below make 1 + 0.1 -
        // 0.3 = 0.8.
        Set(hero, AttrType.attack_hurt, 0.5f);
        Set(hero, AttrType.hurt_addition, 0.1f);
        Set(foe, AttrType.hurt_remission, 0.3f);
        var damage = GameLibrary.NewCalcSkillDamage(1000, kind, 1, 1, new SkillNode { attack_type = attack }, foe, hero);
        Assert.Equal(expected, damage, 0.1f);
    }

    [Fact]
    public void A_rebound_ignores_the_armour_that_lessened_the_hit()
    {
        GiveArmour(foe, 0.4f);
        Set(foe, AttrType.physical_rebound, 0.2f);
        // The 300 is first taken back to 300 / 0.6 = 500, and a fifth of that is 100.
        Assert.Equal(100, GameLibrary.CalcReboundDamage(300, 1, 1, 1, new SkillNode { types = 1 }, foe, hero), 0.01f);
        Strike(500); // 300 arrive: 100 come back
        Assert.Equal((700, 900), (foe.currentHp, hero.currentHp));
    }

    [Theory]
    [InlineData(7, 0.5f, 0, 997, 0)]
    [InlineData(-7, 0.5f, 0, 1000, 0)]
    [InlineData(50, -0.4f, 0, 996, 0)] // what made it tender has ended, and no blow heals
    [InlineData(50, 1, 30, 980, 0)]
    [InlineData(50, 1, 80, 1000, 30)]
    public void Percents_round_down_and_a_shield_takes_its_part_once(int count, float percent, float shield, int health, float left)
    {
        (foe.DamagePercent, foe.CurePercent, foe.MagicShields) = (percent, percent, shield);
        // Health starts below the maximum here, so that a heal can show. In the second case -3.5
        // goes down to -4 and 996 becomes 1000; in the third 50 x -0.4 would heal 20, but health
        // stays at 996.
        if (count < 0 || percent < 0)
            foe.SetCurrentHp(996);
        foe.Hp(count, HUDType.DamagePlayer, false, hero, false);
        Assert.Equal((health, left), (foe.currentHp, foe.MagicShields));
    }

    [Fact]
    public void A_hit_tells_what_went_past_the_shield_and_takes_it_once()
    {
        // Starting at -1 tells a reported 0 from no report at all.
        var told = -1f;
        foe.OnAttackDmg += (_, _, damage) => told = damage;
        foe.MagicShields = 300;
        Strike(100);
        Assert.Equal((0f, 200f, 1000), (told, foe.MagicShields, foe.currentHp));
        Strike(250);
        Assert.Equal((50f, 0f, 950), (told, foe.MagicShields, foe.currentHp));
    }

    [Fact]
    public void A_side_heals_its_own_and_never_hurts_them()
    {
        foe.CharData!.groupIndex = 1;
        Strike(100);
        Assert.Equal(1000, foe.currentHp);
        foe.SetCurrentHp(500);
        Strike(-100);
        Assert.Equal(600, foe.currentHp);
    }

    [Fact]
    public void A_unit_dies_once_and_only_if_nobody_saves_it()
    {
        var deaths = 0;
        foe.OnDead += _ => deaths++;
        // The handler is called before the death is settled, so putting health back to 1 there
        // calls it off.
        CharacterState.LiveEvent save = unit => unit.SetCurrentHp(1);
        foe.OnDeadDmg += save;
        Strike(5000);
        Assert.Equal((1, false, 0), (foe.currentHp, foe.isDie, deaths));
        foe.OnDeadDmg -= save;
        foe.CharData!.attrNode = new MonsterAttrNode { types = 2, base_Propers = [], attrLvRates = [] };
        SceneManage.Instance.SceneType = EnumSceneType.Dungeons;
        Strike(5000);
        Strike(5000);
        host.Run(0.5f);
        Assert.Equal((0, true, 1), (foe.currentHp, foe.isDie, deaths));
        SceneManage.Instance.SceneType = EnumSceneType.Null;
    }

    [Fact]
    public void Less_of_the_most_health_kills_nobody()
    {
        foe.SetCurrentHp(100);
        Set(foe, AttrType.hp, 500);
        // The expected 1 fits health falling by the same 500 as the maximum and being held above
        // zero; keeping its share would give 50.
        foe.InitMaxHp();
        Assert.Equal((1, 500), (foe.currentHp, foe.maxHp));
    }

    /// <summary>
    /// A longer name isn't simply cut back to its base: yx_00102 finds nobody although yx_001 does.
    /// Capitals count as different.
    /// </summary>
    [Theory]
    [InlineData("yx_001", MobaObjectID.HeroBingnv)]
    [InlineData("yx_01102", MobaObjectID.HeroJiansheng)]
    [InlineData("yx_00102", MobaObjectID.None)]
    [InlineData("yx_04101", MobaObjectID.None)]
    [InlineData("yx_043", MobaObjectID.None)]
    [InlineData("YX_001", MobaObjectID.None)]
    public void A_models_name_tells_the_hero(string name, MobaObjectID hero) => Assert.Equal(hero, GameLibrary.GetHeroMobaId(name));

    private static void Set(CharacterState unit, AttrType type, float value) => unit.CharData!.finalAttrs[(int)type] = value;

    /// <summary>As much armour as takes this share of a hit from an attacker of level 1.</summary>
    private static void GiveArmour(CharacterState unit, float share) => Set(
        unit, AttrType.armor, share * Formula.GetAttackLevelParamas(1) / (1 - share * Formula.GetAdjustParamas(1)));

    /// <summary>A physical hit that is neither blow nor skill: no bonus, dodge or critical.</summary>
    private void Strike(float worth)
    {
        var data = hero.CharData!.Clone();
        data.skill_Damage = worth;
        foe.HitBy(new SkillNode { types = 1 }, hero, data, false, false);
    }
}
