/*
 * Fights whole battles between units that act for themselves and checks their outcome, the order
 * of blows and that a seed repeats a fight. Each test makes its own Fight on a running host, adds
 * units to sides 1 and 0 and lets them go on to the end or for a set time. The fight's Story, a
 * list of lines, serves as the record that the tests count and compare.
 */
using Harbour.Client;
using Harbour.Engine;

namespace Harbour.Battle.Tests;

/// <summary>From the held button to the health that is gone.</summary>
public sealed class FirstBlowTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_hero_beats_a_crab_and_the_crab_leaves()
    {
        using var fight = new Fight(running: host);
        var (hero, crab) = (fight.Add("yx_010", side: 1), fight.Add("gw_001", side: 0, level: 4));
        // The answer is the side that won, here the hero's.
        Assert.Equal(1u, fight.ToTheEnd());
        Assert.True(crab.isDie && crab.currentHp == 0 && !hero.isDie && hero.currentHp < hero.maxHp);
        Assert.Equal((1, 0), (fight.Scene.killDic[crab.CharData!.attrNode!.id], fight.Scene.enemy.Count));
        host.Run(3);
        // The variable still holds its reference; the comparison counts a unit that has been
        // destroyed as null.
        Assert.True(crab == null);
    }

    [Fact]
    public void Blows_follow_each_other_in_their_order_and_each_lands_once()
    {
        using var fight = new Fight(running: host);
        var (hero, boss) = (fight.Add("yx_010", side: 1), fight.Add("boss_001", side: 0));
        Fight.Put(boss, hero.Object.Position + hero.Object.Forward * 0.5f);
        // The boss must outlast the whole series, or the blows would break off.
        boss.maxHp = boss.currentHp = 100000;
        var blows = new List<string>();
        hero.HitActionDelegate += _ => blows.Add(hero.mCurSkillNode!.spell_motion);
        fight.Strike(hero, boss, 4);
        Assert.Equal(["attack1", "attack2", "attack3", "attack1", "attack2", "attack3"], blows.Take(6));
        Assert.InRange(blows.Count, 7, 10);
        // As many lines of hits as blows struck means that none missed and none landed twice.
        Assert.Equal(blows.Count, fight.Story.Count(line => line.Contains("yx_010 hits")));
    }

    [Fact]
    public void The_same_seed_gives_the_same_fight()
    {
        // Each call builds and disposes its own host, so the seed is all that the two fights
        // share.
        Assert.Equal(Story(3), Story(3));

        static List<string> Story(int seed)
        {
            using var host = TestGame.Start(new HostOptions { Seed = seed }, EngineRoom.ForUnits);
            using var fight = new Fight(running: host);
            fight.Add("yx_010", 1);
            for (var i = 0; i < 3; i++)
                fight.Add("gw_001", 0);
            fight.ToTheEnd();
            return fight.Story;
        }
    }
}
