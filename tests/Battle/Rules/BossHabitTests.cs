/*
 * Sets one hero with a very large pool of health against single monsters and bosses, and checks in
 * simulated time what their skills do. The constructor starts the host, builds the fight on it and
 * adds the hero; a test then adds its foes through Add and starts a skill. Nothing happens until
 * the host is stepped by a frame or by a span of seconds, so expectations are tied to moments on
 * that clock. Effects and states of a cast outlive the call that began it, which is why the long
 * sweep over the monster table cleans up between skills.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>What single monsters and bosses do otherwise than all others.</summary>
public sealed class BossHabitTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Fight fight;
    private readonly CharacterState hero;

    public BossHabitTests()
    {
        fight = new Fight(running: host);
        hero = Add("yx_010", 1, new Vector3(0, 0, -0.5f));
        // Both values are raised together, so that he outlasts the blows of a whole test and none
        // of them ends it by his death.
        hero.maxHp = hero.currentHp = 10_000_000;
    }

    public void Dispose()
    {
        fight.Dispose();
        host.Dispose();
    }

    /// <summary>Shots of one cast, over some seconds; they end when their master falls.</summary>
    [Theory]
    [InlineData("boss_041", "skill4", 8, 9)]
    [InlineData("boss_041", "skill4", 2, 3)]
    [InlineData("boss_038", "skill3", 4, 3)]
    public void Volleys_go_on_as_long_as_their_master_stands(string model, string key, float seconds, int shots)
    {
        var boss = Add(model, 0, new Vector3(0, 0, 1));
        boss.SetAttackTargetTo(hero);
        // Compared by reference, so a shot that stays in view over many frames counts once, while
        // two shots of the same kind count as two.
        var seen = new HashSet<EffectTrackBase>(ReferenceEqualityComparer.Instance);
        boss.Attack(key);
        for (var end = Time.Seconds + 9; Time.Seconds < end;)
        {
            // The current shot is looked up before each frame, so the one that Attack itself may
            // have set is counted too.
            if (boss.emission!.et is { } shot)
                seen.Add(shot);
            // The loop runs 9 seconds, so end - 9 is its start. With 2 seconds the master takes a
            // blow of his whole health just after that moment, and only 3 shots are seen; with 8
            // there are 9. The check of isDie keeps the blow from being repeated on later frames.
            if (Time.Seconds > end - 9 + seconds && !boss.isDie)
                boss.Hp(boss.currentHp, HUDType.DamagePlayer, false, null, false);
            host.Frame();
        }

        Assert.Equal(shots, seen.Count);
    }

    [Fact]
    public void Old_Canvas_hangs_out_of_reach_until_he_comes_down()
    {
        var boss = Add("boss_006", 0, new Vector3(0, 0, 1));
        // Taken before the first cast, as both the height of his rise and his return are measured
        // from it.
        var ground = boss.Object.Position.Y;
        fight.Cast(boss, "skill1", hero, 4);
        Assert.True(boss.Invincible && boss.Object.Position.Y > ground + 4, $"he is {boss.Object.Position.Y - ground:0.0} up");
        fight.Cast(boss, "skill3", hero, 4);
        Assert.False(boss.Invincible);
        Assert.Equal(ground, boss.Object.Position.Y, 0.3f);
    }

    [Fact]
    public void Old_Canvas_crosses_the_court_from_another_side_each_time()
    {
        var boss = Add("boss_006", 0, new Vector3(0, 0, 1));
        boss.SetAttackTargetTo(hero);
        var row = boss.CharData!.attrNode!.skills.First(static skill => skill?.site == 2)!;
        var ways = new List<float?>();
        for (var i = 0; i < 3; i++)
        {
            // Read before the cast, so it is the way of the crossing about to begin. Nothing but
            // the cast lies between two readings, and the expected 180, 90, 180 shows that each
            // one turns the answer.
            ways.Add(EffectTrackBase.SailOf(boss, row)?.Yaw);
            fight.Cast(boss, "skill2", hero, 4);
        }

        Assert.Equal([180, 90, 180], ways);
    }

    [Fact]
    public void One_more_doll_steps_out_of_a_doll()
    {
        var doll = Add("gw_006", 0, new Vector3(0, 0, 1));
        foreach (var left in new[] { 1, 0 })
        {
            // Single demands that exactly one unit stands there, whichever doll that is. The first
            // blow fells the doll that was added and leaves its successor (1); the second fells
            // the successor, and nobody follows (0).
            fight.Side(0).Single().Hp(1_000_000, HUDType.DamagePlayer, false, hero, false);
            host.Run(2);
            Assert.Equal(left, fight.Side(0).Count());
        }

        Assert.True(doll == null || doll.isDie);
    }

    /// <summary>The blow comes two seconds after the movement, and leaves him stronger, but with a tender spot.</summary>
    [Fact]
    public void Gorm_winds_up()
    {
        var gorm = Add("boss_010", 0, new Vector3(0, 0, 0.6f));
        gorm.SetAttackTargetTo(hero);
        gorm.Attack("skill3");
        host.Run(1.8f);
        // At 1.8 seconds the movement is under way, but there must be neither a shot nor a state
        // on him yet.
        Assert.True(gorm.emission!.et == null && SkillBuffManager.GetInst().GetSkillBuffListByCs(gorm).Count == 0);
        var hits = 0;
        // Counting starts only now; with the next 1.2 seconds the window runs from 1.8 to 3.0 and
        // must hold exactly one hit.
        hero.tdHeroAddSkillDamage += (_, _) => hits++;
        host.Run(1.2f);
        Assert.Equal(1, hits);
        Assert.Equal(3, SkillBuffManager.GetInst().GetSkillBuffListByCs(gorm).Count);
        Assert.True(gorm.pm!.CanAttackState());
    }

    /// <summary>Whatever a monster or boss can do reaches the hero before it, or helps itself; but never before its warning is over.</summary>
    [Fact]
    public void Every_skill_of_a_foe_does_something_when_it_has_warned()
    {
        // In seconds: almost is the slack allowed before a warning's end, quiet the pause without
        // a hit that closes a skill, and patience the longest wait for that pause.
        const float almost = 0.05f, quiet = 1.2f, patience = 5;
        // Failures are gathered and asserted at the end, so one run names them all instead of
        // stopping at the first.
        var (idle, early, unspent) = (new List<string>(), new List<string>(), new List<string>());
        // A row without a model becomes an empty path, which the prefix test drops. Several rows
        // may share a model, hence the Distinct in the loop.
        var models = QvDataNodeTable<MonsterAttrNode>.GetSingleton().DataNodeList!.Values.Where(static row => row.types is 2 or 4 or 5)
            .Select(static row => row.modelNode?.modelPath ?? "").Where(static path => path.StartsWith("gw_", StringComparison.Ordinal) || path.StartsWith("boss_", StringComparison.Ordinal));
        foreach (var model in models.Distinct())
        {
            var foe = Add(model, 0, new Vector3(0, 0, 0.4f), isLeader: true);
            foreach (var row in foe.CharData!.attrNode!.skills.OfType<SkillNode>().Where(static row => row.site > 0).ToArray())
            {
                // Here first counts seconds from the start of a try, but last is a moment on the
                // clock. Without a hit, first stays at its maximum, so the skill can't be called
                // early.
                var (worked, begun, first, last) = (false, Time.Seconds, float.MaxValue, 0f);
                var (tender, tenderAt) = ((long)SkillBuffType.WoundDeeper, float.MaxValue);
                // It reads begun when a hit lands, not when it is declared, so each try is
                // measured from its own start and first keeps the shortest time of all tries.
                void Note(CharacterState who, float damage) => (worked, first, last) = (true, MathF.Min(first, Time.Seconds - begun), Time.Seconds);
                hero.SetCurrentHp(hero.maxHp);
                Fight.Put(hero, new Vector3(0, 0, -0.5f));
                // One who hangs out of reach stays where his own skill has put him.
                if (!foe.mIsHangIn)
                    Fight.Put(foe, new Vector3(0, 0, 0.4f));
                hero.tdHeroAddSkillDamage += Note;
                for (var tries = 0; tries < 3 && !worked; tries++)
                {
                    // One who scatters his shots may miss.
                    foe.SetAttackTargetTo(hero);
                    foe.SetForward();
                    foe.attack!.Attack(AttackOccasion.Natural, row, null);
                    begun = Time.Seconds;
                    for (var end = begun + 6; Time.Seconds < end;)
                    {
                        host.Frame();
                        var states = SkillBuffManager.GetInst().GetSkillBuffListByCs(foe);
                        // A skill that never hits still counts if it gives its caster a state or
                        // lifts him out of reach. The tender spot alone isn't enough, as it is
                        // judged separately below.
                        worked |= states.Exists(state => state.id != tender) || foe.mIsHangIn;
                        if (states.Exists(state => state.id == tender))
                            tenderAt = MathF.Min(tenderAt, Time.Seconds - begun);
                    }
                }

                // What lasts, and who was called, mustn't be taken for the next skill.
                TakeAway(fight.Side(0).Where(unit => unit != foe));
                SkillBuffManager.GetInst().ClearBuffsFrom(hero);
                SkillBuffManager.GetInst().ClearBuffsFrom(foe);
                // Note is still attached here, so a late hit moves last on and the wait with it:
                // it ends after 1.2 seconds without a hit, or after 5 at the latest.
                host.RunUntil(() => Time.Seconds > last + quiet, patience);
                hero.tdHeroAddSkillDamage -= Note;
                if (!worked)
                    idle.Add($"{model} skill {row.site} [{row.skill_type}]");
                // A tenderAt still at its maximum means the state never came, which is as wrong as
                // one that comes too soon.
                if (row.add_state?.Contains(tender) == true && (tenderAt == float.MaxValue || tenderAt < row.warn_time - almost))
                    unspent.Add($"{model} skill {row.site} [{row.skill_type}] after {tenderAt:0.00} s of {row.warn_time}");
                // With a warning of 2 seconds a hit after 1.90 is reported and one after 1.96
                // passes. Rows whose alertedType is 0 aren't held to this.
                if (row.alertedType != 0 && first < row.warn_time - almost)
                    early.Add($"{model} skill {row.site} [{row.skill_type}] after {first:0.00} s of {row.warn_time}");
            }

            // A skill may have left him invincible, as the hanging boss is above.
            foe.Invincible = false;
            TakeAway([foe]);
            host.Run(0.2f);
        }

        Assert.True(idle.Count == 0, $"{idle.Count} do nothing:\n" + string.Join('\n', idle));
        Assert.True(unspent.Count == 0, $"{unspent.Count} don't leave their caster a tender spot, or too early:\n" + string.Join('\n', unspent));
        Assert.True(early.Count == 0, $"{early.Count} strike too early:\n" + string.Join('\n', early));
    }

    private void TakeAway(IEnumerable<CharacterState> units)
    {
        // The list is copied first, because callers pass a lazy query over the very units that are
        // being removed.
        foreach (var unit in units.ToArray())
        {
            EffectPool.Instance.Despawn(unit.Object, true);
            fight.Scene.RemoveCs(unit);
        }
    }

    private CharacterState Add(string model, uint side, Vector3 place, bool isLeader = false)
    {
        var unit = fight.Add(model, side, 10, isLeader);
        unit.DisableScripts(false);
        Fight.Put(unit, place);
        // A short run lets the new unit settle at its place before a test measures or casts
        // anything.
        host.Run(0.1f);
        return unit;
    }
}
