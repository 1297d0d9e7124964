/*
 * Puts single heroes into a small fight and checks habits that show when blows land or wards end:
 * chances, bursts, and attributes that follow health or gear. Units made through Add get a short
 * run of the host before they are used. Hits then go through HitBy, either by the local Strike or
 * with damage data worked out for a real skill. Chances are tested by repeating a blow 200 times
 * and allowing a margin around the expected count.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>What single heroes do when they hit or are hit.</summary>
public sealed class HeroHabitTests : IDisposable
{
    private const int Many = 200;

    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Fight fight;

    public HeroHabitTests() => fight = new Fight(running: host);

    public void Dispose()
    {
        fight.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Ansel_skips_a_blow_in_four()
    {
        var (rowan, ansel) = (Add("yx_010", 1), Add("yx_029", 0));
        var skipped = 0;
        for (var i = 0; i < Many; i++)
        {
            // Full health before each blow lets the comparison below tell a skipped blow from a
            // landed one, and keeps Ansel alive through the whole run.
            ansel.SetCurrentHp(ansel.maxHp);
            Strike(rowan, ansel);
            skipped += ansel.currentHp == ansel.maxHp ? 1 : 0;
        }

        // A quarter of 200 is 50, so 30 to 70 pass.
        Assert.InRange(skipped, Many / 4 - 20, Many / 4 + 20);
    }

    [Fact]
    public void Petras_blow_explodes_at_others_once_in_four()
    {
        var (petra, struck, near, far) = (Add("yx_036", 1), Add("boss_001", 0), Add("boss_001", 0), Add("boss_001", 0));
        // One unit stands 0.4 to the side, within reach of the burst, the other 1.6 ahead, out of
        // it.
        Fight.Put(near, struck.Object.Position + struck.Object.Right * 0.4f);
        Fight.Put(far, struck.Object.Position + struck.Object.Forward * 1.6f);
        host.Run(0.1f);
        petra.isHuoqiangSkill3Passivity = true;
        var hits = new Dictionary<CharacterState, int>();
        foreach (var unit in new[] { struck, near, far })
            unit.OnAttackDmg += (who, _, _) => hits[who] = hits.GetValueOrDefault(who) + 1;
        var blow = petra.CharData!.attrNode!.skills[0]!;
        for (var i = 0; i < Many; i++)
        {
            foreach (var unit in new[] { struck, near, far })
                unit.SetCurrentHp(unit.maxHp);
            CharacterData? worth = null;
            GameLibrary.SetSkillDamageCharaData(ref worth, blow, petra);
            worth!.skill_Damage = 10;
            struck.HitBy(blow, petra, worth, true, false);
        }

        // More than 200 would mean that the burst also hits the unit that was struck, so the upper
        // limit is exact while the lower one leaves room for 30 misses.
        Assert.InRange(hits[struck], Many - 30, Many);
        Assert.InRange(hits[near], Many / 4 - 20, Many / 4 + 20);
        Assert.False(hits.ContainsKey(far));
    }

    [Fact]
    public void Gear_and_runes_make_heroes_strike_faster()
    {
        var rowan = new HeroData(201001000, 10, 1, 1, true) { groupIndex = 1 };
        rowan.equipTotalAttrs[(int)AttrType.speed_addition] = 0.1f;
        var unit = fight.Scene.CreateBattleHero(rowan, new SceneObject("Rowan's place"))!;
        Assert.Equal(rowan.attrNode!.attack_speed * 1.1f, unit.attackSpeed, 0.001f);
        Assert.Equal(unit.attackSpeed, unit.attackInitSpeed);
    }

    [Theory]
    [InlineData(0.6f, 1)]
    [InlineData(0.3f, 1.2f)]
    [InlineData(0.05f, 1.4f)]
    public void Ulla_strikes_harder_the_worse_she_is(float health, float times)
    {
        var (rowan, ulla) = (Add("yx_010", 1), Add("yx_040", 0));
        var before = Formula.GetSingleAttribute(ulla.CharData, AttrType.attack);
        // The blow at a fifth of health comes first, so a bonus left over from it would show: at
        // 0.6 the attack must be back to 1 times what it was before, not raised on top of an
        // earlier rise.
        foreach (var share in new[] { 0.2f, health })
        {
            ulla.SetCurrentHp((int)(ulla.maxHp * share));
            Strike(rowan, ulla, 0);
        }

        Assert.Equal(before * times, Formula.GetSingleAttribute(ulla.CharData, AttrType.attack), before * 0.01f);
    }

    /// <summary>It hurts foes alone, and the next one is as good.</summary>
    [Theory]
    [InlineData("yx_014", "skill1")]
    [InlineData("yx_032", "skill3")]
    public void A_ward_bursts_over_foes_when_its_time_is_over(string model, string skill)
    {
        var (hero, foe) = (Add(model, 1), Add("boss_001", 0));
        Fight.Put(foe, hero.Object.Position + new System.Numerics.Vector3(0.8f, 0, 0));
        for (var cast = 0; cast < 2; cast++)
        {
            host.Run(8);
            fight.Cast(hero, skill, foe, 1.6f);
            Assert.True(hero.MagicShields > 0);
            var health = foe.currentHp;
            Assert.True(host.RunUntil(() => hero.MagicShields <= 0, 8));
            host.Run(0.1f);
            Assert.True(foe.currentHp < health);
            // The buff has to leave together with the shield it gave, or the second cast would
            // find the old one still there.
            Assert.DoesNotContain(SkillBuffManager.GetInst().GetSkillBuffListByCs(hero), static buff => buff is BF_AbsorbDamage);
        }
    }

    private static void Strike(CharacterState attacker, CharacterState struck, float worth = 10)
    {
        // The damage goes on a clone, so the attacker keeps its own data for the next blow.
        var data = attacker.CharData!.Clone();
        data.skill_Damage = worth;
        struck.HitBy(new SkillNode { types = 1 }, attacker, data, false, false);
    }

    private CharacterState Add(string model, uint side)
    {
        var unit = fight.Add(model, side);
        host.Run(0.1f);
        return unit;
    }
}
