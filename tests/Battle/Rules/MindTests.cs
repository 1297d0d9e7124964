/*
 * Puts units into a fight, gives them a mind or a companion's component, and lets the host run;
 * the checks then look at targets, places, skill states and cooldowns. Tough adds units with so
 * much health that ordinary blows don't end them, and BesideBeginner builds the leader, companion
 * and monsters for the two beginner tests. RunUntil stops as soon as its condition holds and tells
 * whether it did, so the time given there is an upper limit, while Run lets the full time pass.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What units do that nobody steers.</summary>
public sealed class MindTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Fight fight;

    public MindTests() => fight = new Fight(running: host);

    public void Dispose()
    {
        fight.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Monsters_set_out_one_after_the_other_and_surround_their_foe()
    {
        var hero = Tough("yx_010", 1, Vector3.Zero);
        var crabs = Enumerable.Range(0, 6).Select(_ => fight.Add("gw_001", 0)).ToList();
        crabs.ForEach(crab => fight.GiveMind(crab));
        var starts = new Dictionary<CharacterState, int>();
        host.RunUntil(() =>
        {
            // TryAdd keeps the first frame in which a crab was seen running, so later frames don't
            // overwrite its start.
            foreach (var crab in crabs.Where(static crab => crab.mCurSkillStatus == SkillStatus.run))
                starts.TryAdd(crab, Time.Frame);
            return starts.Count == crabs.Count;
        }, 2);
        Assert.InRange(starts.Values.Distinct().Count(), 3, 6);
        host.Run(6);
        Assert.All(crabs, crab => Assert.True(BattleUtil.ReachPos(crab, hero, 1)));
        Assert.All(crabs, crab => Assert.All(crabs, other => Assert.True(other == crab || !BattleUtil.ReachPos(crab, other, 0.25f))));
        // The mean of the directions from the hero to the crabs is near 0 in length when they
        // stand all round and near 1 when they stand together, so less than 0.6 means they have
        // spread.
        var middle = crabs.Aggregate(Vector3.Zero, (sum, crab) => sum + Vector3.Normalize(crab.Object.Position - hero.Object.Position)) / crabs.Count;
        Assert.True(middle.Length() < 0.6f, "they all stand on one side");
    }

    [Fact]
    public void Whoever_has_just_come_is_seen_before_their_first_trick()
    {
        Tough("yx_010", 1, Vector3.Zero);
        var echo = fight.Add("gw_044", 0, isLeader: true);
        Fight.Put(echo, new Vector3(0, 0, 1));
        fight.GiveMind(echo);
        bool Casts() => echo.mCurSkillStatus is >= SkillStatus.skill1 and <= SkillStatus.skill4;
        // The first 1.8 seconds must pass without a skill, and one must then begin within 3 more.
        Assert.False(host.RunUntil(Casts, 1.8f));
        Assert.True(host.RunUntil(Casts, 3));
    }

    [Fact]
    public void A_monster_that_was_drawn_too_far_away_goes_home_and_minds_nobody()
    {
        var hero = Tough("yx_010", 1, new Vector3(0, 0, -1));
        var crab = Tough("gw_001", 0, new Vector3(0, 0, 1));
        var home = crab.Object.Position;
        // Home is at z = 1, so with a range of 1.5 the crab gives up near z = -0.5, well short of
        // the hero, who is moved to -3.
        crab.CharData!.attrNode!.chase_range = 1.5f;
        fight.GiveMind(crab);
        host.RunUntil(() => crab.attackTarget == hero, 1);
        Fight.Put(hero, new Vector3(0, 0, -3));
        Assert.True(host.RunUntil(() => Vector3.Distance(crab.Object.Position, home) > 1.4f, 4));
        host.Run(0.5f);
        Assert.Null(crab.attackTarget);
        // The hero moves again while the crab is on its way back; taking a new target would keep
        // it from coming within 0.01 of home.
        Fight.Put(hero, new Vector3(0, 0, -4));
        Assert.True(host.RunUntil(() => Vector3.Distance(crab.Object.Position, home) < 0.01f, 4));
    }

    [Fact]
    public void A_boss_fights_the_nearest_then_goes_home_and_recovers()
    {
        var boss = Tough("boss_001", 0, Vector3.Zero);
        var home = boss.Object.Position;
        var (far, near) = (Tough("yx_010", 1, new Vector3(0, 0, -2)), Tough("yx_012", 1, new Vector3(1.5f, 0, 0)));
        fight.GiveMind(boss);
        host.Run(1);
        Assert.Equal(near, boss.attackTarget);
        // HandleDieLogic ends the hero outright, since a million of health would outlast the test.
        near.HandleDieLogic(boss, false);
        Assert.True(host.RunUntil(() => boss.attackTarget == far, 1));
        host.Run(2);
        far.HandleDieLogic(boss, false);
        boss.SetCurrentHp(boss.maxHp / 2);
        Assert.True(host.RunUntil(() => boss.GetComponent<Boss_AI>()!.aiState == CharacterAiStateId.BossIdle, 8));
        Assert.True(Vector3.Distance(boss.Object.Position, home) < 0.01f);
        host.Run(2.5f);
        // Health was set to a half before the boss got home, so its rest there must bring back
        // about 5 in a hundred.
        Assert.InRange(boss.hpPercent, 0.53f, 0.57f);
    }

    [Fact]
    public void A_companion_keeps_up_leaves_the_first_blow_to_the_player_and_then_helps()
    {
        var (leader, friend) = (Tough("yx_010", 1, new Vector3(0, 0, -3)), Tough("yx_012", 1, new Vector3(0.6f, 0, -3)));
        var crab = Tough("gw_001", 0, new Vector3(0, 0, 3));
        var hub = CharacterManager.GetOrCreate();
        hub.SetMainHero(leader);
        (leader.heroId, friend.heroId) = (1, 2);
        // The 2 is the friend's heroId given just above. The order to assemble is off so that the
        // friend may fight; turning it on further down must take its target away.
        hub.SetAssembleOrderState(2, false);
        var mind = friend.Object.AddComponent<Player_ManyPeopleAI>();
        mind.SetOtherPlayer(leader, null);
        var farthest = 0f;
        host.RunUntil(() =>
        {
            hub.PlayerMove(Vector3.UnitZ);
            farthest = Math.Max(farthest, Vector3.Distance(leader.Object.Position, friend.Object.Position));
            return leader.Object.Position.Z > 1;
        }, 5);
        Assert.InRange(farthest, 0.5f, 1.6f);
        hub.PlayerStop();
        host.Run(2);
        // No blow has been struck yet, so the friend must leave the crab alone although the leader
        // has walked towards it.
        Assert.Null(friend.attackTarget);
        fight.Strike(leader, crab, 0.1f);
        crab.SetAttackTargetTo(leader);
        host.Run(1);
        Assert.Equal(crab, friend.attackTarget);
        hub.SetAssembleOrderState(2, true);
        mind.Assemble();
        host.Frame();
        Assert.Null(friend.attackTarget);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(4, true)]
    public void Beside_a_beginner_on_auto_a_companion_keeps_skills_for_crowds_and_for_fights_that_last(int foes, bool isCrowd)
    {
        var (crabs, hands) = BesideBeginner(foes, isAuto: true);
        crabs.ForEach(static crab => crab.SetAttackTargetTo(CharacterManager.playerCS));
        host.Run(7);
        // The skill at index 4 is held back for the first 7 seconds against one foe and against
        // four, while other skills are used by then against the four alone. By 12 seconds the
        // fight has lasted long enough for it in both cases.
        Assert.Equal(0, hands.GetSkillCd()[4]);
        Assert.Equal(isCrowd, hands.GetSkillCd().Any(static left => left > 0));
        host.Run(5);
        Assert.NotEqual(0, hands.GetSkillCd()[4]);
    }

    [Fact]
    public void Beside_a_beginner_who_steers_a_companion_keeps_skills_until_the_player_sets_it_off()
    {
        var (crabs, hands) = BesideBeginner(4, isAuto: false);
        crabs.ForEach(static crab => crab.SetAttackTargetTo(CharacterManager.playerCS));
        host.Run(12);
        // Beside a leader on auto, four foes bring out skills within 7 seconds; here 12 seconds
        // pass without one, until JoinIn is called.
        Assert.DoesNotContain(hands.GetSkillCd(), static left => left > 0);
        hands.GetComponent<Player_ManyPeopleAI>()!.JoinIn(crabs[0]);
        host.Run(1.5f);
        Assert.Contains(hands.GetSkillCd(), static left => left > 0);
    }

    private (List<CharacterState> Crabs, AISkillHandler Hands) BesideBeginner(int foes, bool isAuto)
    {
        GameLibrary.dungeonId = 103;
        var (leader, friend) = (Tough("yx_010", 1, Vector3.Zero), Tough("yx_009", 1, Vector3.UnitX));
        var crabs = Enumerable.Range(0, foes).Select(n => Tough("gw_001", 0, new Vector3(0.5f * n, 0, 2))).ToList();
        var hub = CharacterManager.GetOrCreate();
        hub.SetMainHero(leader);
        (leader.heroId, friend.heroId) = (1, 2);
        hub.SetAssembleOrderState(2, false);
        friend.Object.AddComponent<Player_ManyPeopleAI>().SetOtherPlayer(leader, null);
        var hands = friend.GetComponent<AISkillHandler>()!;
        hands.SetSkills(friend.GetSkills(), null);
        leader.pm!.isAutoMode = isAuto;
        host.Run(0.5f);
        return (crabs, hands);
    }

    [Fact]
    public void Skills_are_ready_when_their_time_is_over_and_only_then()
    {
        var hero = Tough("yx_010", 1, Vector3.Zero);
        var hands = hero.Object.AddComponent<AISkillHandler>();
        var skills = hero.GetSkills();
        // The waits follow the order of the skills, and those with a wait of 0 are ready at once.
        // A skill that becomes ready goes to the end of skillsCDOver, so the one with 2.5 is last
        // after 2.6 seconds, and the one with 4 after 2.6 + 1.5 = 4.1.
        hands.SetSkills(skills, [0, 2.5f, 0, 4]);
        Assert.Equal([skills[0], skills[2]], hands.skillsCDOver.Select(static skill => skill.skill_id));
        host.Run(2.6f);
        Assert.Equal(skills[1], hands.skillsCDOver[^1].skill_id);
        hands.UseSkill(hands.skillsCDOver[0]);
        Assert.False(hands.CanSkill());
        // Three were ready, and the used one has left the list.
        Assert.Equal(3, hands.skillsCDOver.Count + 1);
        host.Run(1.5f);
        Assert.Equal(skills[3], hands.skillsCDOver[^1].skill_id);
        hero.SetCurrentHp(hero.maxHp / 2);
        Assert.True(hands.Restore());
        // The first use starts a wait, so a second one straight after is refused.
        Assert.False(hands.Restore());
        Assert.Equal(29, hands.restoreCD);
        hands.SetRestore(7.9f);
        Assert.Equal(6, hands.restoreCD);
    }

    /// <summary>Blows leave no gap by themselves: a mind makes one as soon as it has something better.</summary>
    [Fact]
    public void Skills_come_again_in_the_middle_of_a_fight()
    {
        var (hero, boss) = (Tough("yx_010", 1, Vector3.Zero), Tough("boss_023", 0, new Vector3(0, 0, 1)));
        var casts = new Dictionary<CharacterState, int> { [hero] = 0, [boss] = 0 };
        foreach (var unit in (CharacterState[])[hero, boss])
        {
            fight.GiveMind(unit);
            unit.OnAttact += who => casts[who] += who.mCurSkillNode!.site > 0 ? 1 : 0;
        }

        host.Run(40);
        Assert.True(casts[hero] >= 8 && casts[boss] >= 6, string.Join(' ', casts.Values));
    }

    [Theory]
    [InlineData("yx_009", 2.4f, "skill1")] // a wave along a lane
    [InlineData("yx_010", 0.7f, "skill2")] // all around the boss
    public void Heroes_leave_marked_ground_about_every_second_time(string name, float distance, string blow)
    {
        const int blows = 24;
        var (hero, boss) = (Tough(name, 1, Vector3.Zero), Tough("boss_010", 0, new Vector3(0, 0, distance)));
        fight.GiveMind(hero);
        var hits = 0;
        hero.OnAttackDmg += (_, _, _) => hits++;
        for (var i = 0; i < blows; i++)
        {
            host.Run(1.5f);
            fight.Order(boss, blow, hero);
            host.Run(2);
        }

        // Of 24 blows 6 to 20 may hit: fewer would mean that the hero dodges too well, more that
        // it hardly dodges.
        Assert.InRange(hits, blows / 4, blows * 5 / 6);
    }

    [Fact]
    public void A_hero_strikes_again_as_soon_as_a_skill_has_gone_far_enough()
    {
        var (hero, boss) = (Tough("yx_010", 1, Vector3.Zero), Tough("boss_010", 0, new Vector3(0, 0, 0.7f)));
        fight.GiveMind(hero);
        Assert.True(host.RunUntil(() => hero.pm!.GetCurrentState() == SkillStatus.skill1, 20));
        var (begun, clip) = (Time.Seconds, hero.pm!.ani!.Current().Length);
        Assert.True(host.RunUntil(() => hero.mCurSkillStatus == SkillStatus.attack1, 2));
        // The length of the clip is read as the skill begins, and the next blow must come between
        // 40 and 80 percent of it: not at once, but well before the animation ends.
        Assert.InRange(Time.Seconds - begun, clip * 0.4f, clip * 0.8f);
    }

    [Fact]
    public void Orders_of_skills()
    {
        SkillNode Of(float dist, int site, SkillCastType type = 0) => new() { dist = dist, site = site, skill_type = type };
        SkillNode[] skills = [Of(3, 1), Of(0, 2), Of(8, 3), Of(0, 4), Of(8, 5, SkillCastType.BlinkSkill)];
        int[] Sites(IComparer<SkillNode> order) => [.. skills.Order(order).Select(static skill => skill.site)];
        // Range 0 comes first, then longer ranges before shorter ones: 0, 0, 8, 8, 3. Order is a
        // stable sort, so equals stay as listed.
        Assert.Equal([2, 4, 3, 5, 1], Sites(SkillDistComparer.Instance));
        Assert.Equal([5, 4, 3, 2, 1], Sites(SkillSiteComparer.Instance));
        // Ties in range now go to the higher site, so 4 comes before 2 and 5 before 3.
        Assert.Equal([4, 2, 5, 3, 1], Sites(SkillDistAndSiteComparer.Instance));
        // Here a blink goes ahead of its equals in range, so 5 passes 3 while 2 and 4 stay as
        // listed.
        Assert.Equal([2, 4, 5, 3, 1], Sites(SkillChaseComparer.Instance));
        Assert.Equal(5, Sites(SkillDefendComparer.Instance)[0]);
    }

    [Fact]
    public void Who_goes_back_to_the_pool_leaves_their_mind_behind()
    {
        var crab = fight.Add("gw_001", 0);
        fight.GiveMind(crab);
        host.Run(0.1f);
        var body = crab.Object;
        EffectPool.Instance.Despawn(body, true);
        // Either the body is gone and compares equal to null, or it is kept and both components
        // must have been taken off it.
        Assert.True(body == null || body.GetComponent<BasePlayerAI>() == null && body.GetComponent<AISkillHandler>() == null);
    }

    private CharacterState Tough(string model, uint side, Vector3 place)
    {
        var unit = fight.Add(model, side);
        Fight.Put(unit, place);
        unit.maxHp = unit.currentHp = 1000000;
        return unit;
    }
}
