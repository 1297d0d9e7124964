/*
 * Fights the large guests in whole battles and checks how long they last, how much health is left
 * and which blows the heroes felt. In three of the tests a LevelTrial opens the level, handlers on
 * OnHit gather blow names, and ToTheEnd lets the heroes fight by themselves before the ranges are
 * checked. The last test stops the heroes and dictates the guest's health step by step.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Xunit.Abstractions;

namespace Harbour.Battle.Tests;

/// <summary>The fights with the large guests, by heroes who fight by themselves and are as far as who comes there.</summary>
public sealed class GuestTests(ITestOutputHelper output) : IDisposable
{
    private const string Team = "yx_010, yx_007, yx_030";
    private const int Nod = 20101;

    /// <summary>
    /// xUnit makes a new instance for each test case, so each fight starts on its own host with the
    /// same seed, and Dispose ends that host after the trial is gone.
    /// </summary>
    private readonly Host host = TestGame.Start(new HostOptions { Seed = 1 }, EngineRoom.ForUnits);

    /// <summary>
    /// Set only while a level with this kind of scene is open, so read it after the LevelTrial is
    /// made.
    /// </summary>
    private static SceneChalangeBoss Scene => SceneChalangeBoss.instance!;

    public void Dispose() => host.Dispose();

    /// <summary>One team alone is no match for a guest, but makes itself felt, and sees each kind of its blows.</summary>
    [Theory]
    [InlineData(Nod, "Acorns", "Roots", "Snore")]
    [InlineData(20201, "Wake", "Turn Over")]
    [InlineData(20301, "Draught", "Fresh Air", "Wrap Up Warm")]
    public void A_guest_stays_awake_for_one_team(int level, params string[] blows)
    {
        using var trial = new LevelTrial(host, level, Team);
        var felt = new HashSet<string>();
        // The handlers have to be in place before ToTheEnd, or early blows go unnoticed. A hit
        // without a blow is noted as an empty name, which does no harm below.
        foreach (var hero in Scene.mCurHero)
            hero.OnHit += hit => felt.Add(hit.LastBlow?.skill_name ?? "");
        Assert.True(trial.ToTheEnd());
        foreach (var line in trial.Story.Append($"{Scene.battleTime,4} over: {Scene.bossCs!.hpPercent:P0} left, heroes {Left(Scene.mCurHero)}; felt {string.Join(", ", felt)}"))
            output.WriteLine(line);
        Assert.InRange(Scene.battleTime, 120, 185);
        // The team has to take between 8 and 30 percent of the guest's health.
        Assert.InRange(Scene.bossCs.hpPercent, 0.7f, 0.92f);
        // The first argument is the larger set: each listed blow must have been felt, and others
        // may have been too.
        Assert.Subset(felt, blows.ToHashSet());
        // Times stand in a column four wide, so three blanks and a 0 mean the very start. Somebody
        // of side 0 has to come later than that.
        Assert.Contains(trial.Story, static line => line.Contains("side 0 comes", StringComparison.Ordinal) && !line.StartsWith("   0", StringComparison.Ordinal));
    }

    /// <summary>She receives first; nobody fights before. What the server counts lowers her health here.</summary>
    [Fact]
    public void The_guilds_guest_receives_and_is_fought()
    {
        using var trial = new LevelTrial(host, 20401, "yx_010 20, yx_007 20, yx_030 20");
        // Nobody is on the field during the first three seconds, so the handlers on the heroes can
        // only be added after the further two.
        host.Run(3);
        Assert.Empty(trial.Scene.agents);
        host.Run(2);
        var scene = SceneSocietyBoss.instance!;
        var felt = new HashSet<string>();
        foreach (var hero in scene.mCurHero)
            hero.OnHit += hit => felt.Add(hit.LastBlow?.skill_name ?? "");
        // The assignment gives back the halved value, so half is also all the health the guest has
        // in this fight. Refresh then has to bring it into currentHp.
        var half = SocietyManager.Single().SocietyBossData.curhp /= 2;
        scene.Refresh();
        Assert.Equal((int)half, scene.bossCs!.currentHp);
        scene.bossCs.DamagePercent = 1.5f;
        Assert.True(trial.ToTheEnd());
        output.WriteLine($"{scene.battleTime} s, {scene.GetAllDamage()} of {half} done, heroes {Left(scene.mCurHero)}; felt {string.Join(", ", felt)}");
        Assert.InRange(scene.GetAllDamage(), 0.1f * (float)half, (float)half);
        // Whoever is caught unawares loses more than blows are worth, and all of it counts.
        Assert.Equal(1, scene.GetAllDamage() / ((float)half - scene.bossCs.currentHp), 0.1f);
        Assert.Subset(felt, new HashSet<string> { "String of Pearls", "Undertow" });
    }

    /// <summary>Others fight along, but what they do to it comes from the server. One hero of the player's follows the other.</summary>
    [Fact]
    public void The_teams_guest_is_fought_by_one_hero_at_a_time()
    {
        using var trial = new LevelTrial(host, 20402, "yx_010 40, yx_007 40, yx_030 40");
        var scene = SceneTeamBoss.instance!;
        // The full health is kept before the fight starts, as the measure for all the damage
        // below.
        var (felt, all) = (new HashSet<string>(), scene.bossCs!.currentHp);
        foreach (var hero in scene.mCurHero)
            hero.OnHit += hit => felt.Add(hit.LastBlow?.skill_name ?? "");
        Assert.Single(scene.Others);
        Assert.Single(scene.mCurHero, static hero => !hero.Invisible);
        Assert.True(trial.ToTheEnd());
        foreach (var line in trial.Story.Append($"{scene.battleTime,4} over: {scene.bossCs.hpPercent:P0} left, heroes {Left(scene.mCurHero)}; felt {string.Join(", ", felt)}"))
            output.WriteLine(line);
        Assert.InRange(scene.GetAllDamage(), 0.4f * all, 1.2f * all);
        // While the guest lives, lost health and counted damage may differ by 2 percent of the
        // whole: of 100000 with 60000 counted, 38000 to 42000 may be left. A beaten guest is
        // exempt, since the last blows can count for more than it had.
        Assert.True(scene.bossCs.isDie || Math.Abs(all - scene.bossCs.currentHp - scene.GetAllDamage()) < 0.02f * all);
        Assert.Superset(new HashSet<string> { "Sweet Dreams" }, felt);
    }

    private static string Left(IEnumerable<CharacterState> heroes) => string.Join(' ', heroes.Select(static hero => $"{hero.hpPercent:P0}"));

    /// <summary>
    /// Three saplings come at 59 percent, and none are added at 50. Two fall, which leaves one, and
    /// at 19 percent three more make four.
    /// </summary>
    [Fact]
    public void Company_comes_when_the_guest_weakens_and_two_saplings_hush_grandfather_nod()
    {
        using var trial = new LevelTrial(host, Nod, Team);
        var guest = Scene.bossCs!;
        // With the heroes' scripts off, the guest's health follows the steps below and not their
        // blows.
        foreach (var hero in Scene.mCurHero)
            hero.DisableScripts(false);
        host.Run(0.5f);
        // Measured before any sapling has come, to compare with the armour while they stand.
        var armour = Formula.GetSingleAttribute(guest.CharData!, AttrType.armor);
        Neighbours(0.59f);
        Assert.Equal(3, Scene.GetMinTreeMonsterCount());
        Assert.True(IsHushed());
        Assert.True(Formula.GetSingleAttribute(guest.CharData!, AttrType.armor) > armour);

        Neighbours(0.5f);
        Assert.Equal(3, Scene.GetMinTreeMonsterCount());
        // The array is taken first because a death may change the enemy list while it is being
        // walked.
        foreach (var sapling in Scene.enemy.Where(static unit => !BattleUtil.IsBoss(unit.CharData)).Take(2).ToArray())
            sapling.HandleDieLogic(null, false);
        host.Run(3);
        Assert.Equal(1, Scene.GetMinTreeMonsterCount());
        Assert.False(IsHushed());

        Neighbours(0.19f);
        Assert.Equal(4, Scene.GetMinTreeMonsterCount());

        // The server's count is the true one, and whoever strikes then puts the guest to bed.
        Neighbours(0);
        host.Run(3);
        Assert.True(Scene is { isDungeonsEnd: true, isWin: true });

        // A guest without an entry among the buffs gives null, which counts as not hushed.
        bool IsHushed() => SkillBuffManager.GetInst().CharBuffs.GetValueOrDefault(guest)?.Exists(static buff => buff.id == 401002100) == true;

        // Reports the share that is left as the server would, 5000 of 10000 for 0.5, then lets a
        // hero strike for 1 so that the guest answers to the new count. At 0 that strike ends the
        // fight.
        void Neighbours(float left)
        {
            EventManager.Instance.Trigger(new Evt_WorldBossSyncHp(guest.maxHp, (int)(guest.maxHp * left)));
            guest.Hp(1, HUDType.DamageEnemy, false, Scene.mCurHero[0], false);
            host.Run(0.1f);
        }
    }
}
