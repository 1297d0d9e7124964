using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>Guests fight in acts, and each has a trick of his own.</summary>
public sealed class BossActTests : IDisposable
{
    private const int Level = 110, Clock = 310, FirstNight = 10000;

    /// <summary>His own game leaves so much of his bar: for blows at him, and for his last stand.</summary>
    private const float BeforeStand = 0.5f;

    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Fight fight;
    private readonly int before = GameLibrary.dungeonId;

    public BossActTests()
    {
        fight = new Fight(running: host);
        GameLibrary.dungeonId = Level;
    }

    public void Dispose()
    {
        (GameLibrary.dungeonId, Global.isFightGuide) = (before, false);
        fight.Dispose();
        host.Dispose();
    }

    /// <summary>Below two thirds of his health blows fall on marked ground: they hurt who stays there, and nobody else.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Marked_ground_hurts_who_stays(bool stays)
    {
        var (hero, boss) = Meet(isSteered: false);
        Assert.DoesNotContain(EffectBossWarn.Shown, IsOfAct);

        var mark = FirstMark(boss);
        Assert.True(mark.Covers(hero.Object.Position));
        if (!stays)
            Fight.Put(hero, hero.Object.Position - new Vector3(0, 0, 2));
        var (heaviest, end) = (0f, mark.Lands + 0.1f);
        hero.tdHeroAddSkillDamage += (_, damage) => heaviest = MathF.Max(heaviest, damage);
        host.RunUntil(() => Time.Seconds > end, 5);
        Assert.Equal(stays, heaviest > 3 * Formula.GetSingleAttribute(boss.CharData, AttrType.attack));
    }

    /// <summary>Marked ground throws the player's hero up, whatever they do.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Marked_ground_throws_up_who_stays(bool stays)
    {
        var (hero, boss) = Meet();
        var mark = FirstMark(boss);
        if (!stays)
            Fight.Put(hero, hero.Object.Position - new Vector3(0, 0, 2));
        var end = mark.Lands + 0.15f;
        host.RunUntil(() => Time.Seconds > end, 5);
        Assert.Equal(stays, hero.IsThrownOff);
    }

    /// <summary>Then a player who has stepped aside finds him out of breath, for as long as it takes to use that; who stayed finds his fists.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void He_gets_his_breath_back_when_a_mark_has_missed(bool stays)
    {
        var (hero, boss) = Meet();
        var mark = FirstMark(boss);
        if (!stays)
            Fight.Put(hero, hero.Object.Position - new Vector3(0, 0, 2));
        var end = mark.Lands + 0.3f;
        host.RunUntil(() => Time.Seconds > end, 5);
        Fight.Put(hero, boss.Object.Position + new Vector3(0, 0, 0.5f));
        host.Run(0.8f); // a blow that had begun
        var strikes = false;
        for (end = Time.Seconds + 1.5f; Time.Seconds < end; host.Frame())
            strikes |= boss.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.skill4;
        Assert.Equal(stays, strikes);
    }

    /// <summary>Who is out of breath before his first lesson has begun isn't beaten before it, however hard one strikes.</summary>
    [Fact]
    public void Nobody_is_beaten_before_his_first_lesson()
    {
        var (hero, boss) = Meet(103);
        for (var end = Time.Seconds + 60; !boss.IsOpen && Time.Seconds < end; host.Frame())
        {
            boss.SetCurrentHp(boss.maxHp);
            var isMarked = EffectBossWarn.Shown.Any(mark => mark.Covers(hero.Object.Position));
            if (isMarked)
                Fight.Put(hero, boss.Object.Position + new Vector3(0, 0, -9));
            else if (!EffectBossWarn.Shown.Any())
                Fight.Put(hero, boss.Object.Position + new Vector3(0, 0, 1));
        }

        Assert.True(boss.IsOpen);
        for (var i = 0; i < 12; i++)
        {
            host.Frame();
            boss.Hp((int)(boss.maxHp / 10), HUDType.DamagePlayer, false, hero, false);
        }

        Assert.InRange(boss.hpPercent, 0.2f, 0.95f);
    }

    /// <summary>Beside him all lanes of a clock's hand lie over each other: whom one has struck has a second to get away, after the ice has gone.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1.5f)]
    public void Who_was_struck_has_time_to_leave(float frozen)
    {
        var (hero, boss) = Meet(Clock, isSteered: false);
        boss.SetCurrentHp(boss.maxHp / 2);
        var strikes = new List<float>();
        hero.tdHeroAddSkillDamage += (_, damage) =>
        {
            if (damage > 3 * Formula.GetSingleAttribute(boss.CharData, AttrType.attack) && EffectBossWarn.Shown.Any(IsOfAct))
            {
                strikes.Add(Time.Seconds);
                if (frozen > 0)
                    SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Frozen, frozen, hero, null, null, 1, true);
            }
        };
        for (var end = Time.Seconds + 20; Time.Seconds < end; host.Run(0.1f))
            Fight.Put(hero, boss.Object.Position + new Vector3(0, 0, 0.3f));
        Assert.True(strikes.Count > 1);
        Assert.All(strikes.Zip(strikes.Skip(1)), pair => Assert.True(pair.Second - pair.First > frozen + 0.9f));
    }

    /// <summary>Madam Cuckoo calls an hour: one place of her clock stays free, and nobody can fight her until she has no more to call.</summary>
    [Fact]
    public void Only_the_hour_that_is_called_is_safe()
    {
        const int hours = 12;
        var (_, boss) = Meet(319, isSteered: false, guest: "boss_003");
        boss.SetCurrentHp((int)(boss.maxHp * 0.6f));
        Assert.True(host.RunUntil(() => boss.Invincible, 30));
        Assert.True(host.RunUntil(() => EffectBossWarn.Shown.Any(IsOfAct), 10));
        var mark = EffectBossWarn.Shown.First(IsOfAct);
        var free = Enumerable.Range(0, hours).Count(hour => !mark.Covers(boss.Object.Position + Maths.Towards(hour * 360f / hours, 2.7f), -0.2f));
        Assert.InRange(free, 1, 3);
        Assert.True(host.RunUntil(() => !boss.Invincible, 30));
    }

    /// <summary>At the end of the first two chapters he gathers strength for a blow that reaches everybody: some skills of the player's break it off, or many plain blows. Whom it strikes still stands, and can heal at once.</summary>
    [Theory]
    [InlineData(119, true, true)]
    [InlineData(119, true, false)]
    [InlineData(119, false, false)]
    [InlineData(219, true, true)]
    [InlineData(219, false, false)]
    public void A_great_blow_is_broken_off_or_leaves_one_in_need(int level, bool isBroken, bool hasSkills)
    {
        var (hero, boss) = Meet(level);
        boss.SetCurrentHp((int)(boss.maxHp * 0.22f));
        Assert.True(host.RunUntil(() =>
        {
            hero.SetCurrentHp(hero.maxHp);
            return boss.IsWindingUp;
        }, 90));
        if (isBroken)
            BreakOff(hero, boss, hasSkills);
        Assert.True(host.RunUntil(() => !boss.IsWindingUp, 15));
        Assert.Equal(isBroken, boss.isDie); // what he has gathered is his end
        Assert.Equal(!isBroken, hero.hpPercent is > 0.2f and < 0.5f);
        Assert.Equal(!isBroken, hero.HasBreather);
    }

    private static void BreakOff(CharacterState hero, CharacterState boss, bool hasSkills)
    {
        const int blows = 20;
        var rows = hero.CharData!.attrNode!.skill_id!.Select(AISkillHandler.GetNode).OfType<SkillNode>().Where(row => row.site > 0 == hasSkills).ToArray();
        foreach (var skill in hasSkills ? rows : Enumerable.Repeat(rows[0], blows))
        {
            CharacterData? worth = null;
            GameLibrary.SetSkillDamageCharaData(ref worth, skill, hero);
            worth!.skill_Damage = 1000;
            boss.HitBy(skill, hero, worth, false, false);
        }
    }

    /// <summary>As he falls his plates come down, and somebody catches each. No blow ends him before that.</summary>
    [Fact]
    public void What_he_has_piled_up_falls_with_him()
    {
        var (hero, boss) = Meet(119);
        boss.SetCurrentHp((int)(boss.maxHp * 0.22f));
        Assert.True(host.RunUntil(() =>
        {
            hero.SetCurrentHp(hero.maxHp);
            return boss.IsWindingUp;
        }, 90));
        host.Run(1);
        boss.Hp(boss.maxHp, HUDType.DamagePlayer, false, hero, false);
        Assert.False(boss.isDie);
        BreakOff(hero, boss, true);
        Assert.True(host.RunUntil(() => boss.isDie, 2));
        Assert.True(boss.Object.Children.Count(static one => one.GetComponent<Stuck>() is { Catcher: not null }) > 5);
    }

    /// <summary>He hides under one of four hats. The right one is a great blow; who never guesses sees him come out by himself.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void He_is_found_under_his_hat(bool guesses) => Outwit(109, guesses, GoAndStrike);

    /// <summary>Whoever has found him has him on their head, and shakes him off with blows. All others look for him once more.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_second_time_he_is_the_hat(bool isFirstFound) => OutwitAgain(109, isFirstFound, GoAndStrike,
        static () => World.FindComponents<Boss_AI>().First().Carries(CharacterManager.Steered!.Object), static (_, _) => { });

    /// <summary>Whoever strikes at the moment in which each lump comes down wins the match, and he tips over. Whoever only holds the key loses it, and he goes on.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_match_is_won_by_the_moment(bool waits)
    {
        var (hero, boss, mind) = MeetAtTrick(101);
        for (var end = Time.Seconds + 80; mind.IsAway && !boss.isDie && Time.Seconds < end; host.Frame())
        {
            if (waits)
                SendBack(hero, mind.Beckons);
            else
                hero.mCurSkillStatus = SkillStatus.attack1;
        }

        Assert.Equal((waits, waits), (boss.IsOpen, boss.hpPercent < 0.5f)); // the last of him is for one's own blows
        Assert.False(boss.isDie);
    }

    /// <summary>They would wait for it to close, and it is no longer for them.</summary>
    [Fact]
    public void The_ring_goes_out_for_whoever_has_struck_too_soon()
    {
        const float early = 1.35f;
        var (_, _, mind) = MeetAtTrick(101);
        Assert.True(host.RunUntil(() => mind.Beckons != null, 5));
        host.Run(early);
        FightTouch.PressedAt = Time.Seconds;
        host.Run(0.1f);
        Assert.NotNull(mind.Beckons);
        host.Run(Signs.ShowsTooSoon);
        Assert.Null(mind.Beckons);
    }

    /// <summary>And off the butter that somebody hungry throws, on this side of the fire or the other.</summary>
    private static void StrikeGolden(CharacterState hero, SceneObject? call)
    {
        const float pace = 3.5f;
        if (EffectBossWarn.IsMarkedFor(hero, hero.Object.Position))
            Fight.Put(hero, Maths.MoveTowards(hero.Object.Position, World.FindComponents<Boss_AI>().First().Object.Position, pace * Time.Delta));
        else if (call != null)
            Fight.Put(hero, call.Position);
        hero.mCurSkillStatus = call != null || World.FindComponents<Boss_AI>().First().IsWatching ? default : SkillStatus.attack1;
        if (hero.mCurSkillStatus == SkillStatus.attack1)
            FightTouch.PressedAt = Time.Seconds;
    }

    private static void SendBack(CharacterState hero, SceneObject? call)
    {
        if (call != null)
            Fight.Put(hero, call.Position);
        if (World.FindComponents<Boss_AI>().First().WantsBlow == true)
            FightTouch.PressedAt = Time.Seconds;
    }

    /// <summary>Whoever strikes each slice while it is golden has him inside a sandwich, and the last of his bar is for their own blows. Whoever strikes all the time never has a golden one, but raw ones in their face.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Bread_is_struck_when_it_is_golden(bool waits)
    {
        var (hero, boss, mind) = MeetAtTrick(115, 0.9f);
        for (var end = Time.Seconds + 100; mind.IsAway && Time.Seconds < end; host.Frame())
            (waits ? (Action<CharacterState, SceneObject?>)StrikeGolden : GoAndStrike)(hero, mind.Beckons);
        Assert.False(mind.IsAway);
        Assert.Equal((waits, waits, waits), (boss.IsOpen, boss.hpPercent < BeforeStand, hero.hpPercent > 0.9f));
    }

    /// <summary>Bread burns for whoever does nothing. The same comes again and again, his bar stays where it is, and it costs them more and more, and in between their fire.</summary>
    [Fact]
    public void Burnt_bread_wins_nothing()
    {
        var (hero, boss) = Meet(115);
        boss.SetCurrentHp((int)(boss.maxHp * 0.9f));
        Assert.True(host.RunUntil(() => boss.GetComponent<Boss_AI>()!.IsAway, 30));
        var (before, costs) = (boss.hpPercent, new List<float>());
        for (var end = Time.Seconds + 45; Time.Seconds < end; host.Frame())
        {
            if (hero.currentHp < hero.maxHp)
                costs.Add(1 - hero.hpPercent);
            hero.SetCurrentHp(hero.maxHp);
        }

        Assert.Equal(before, boss.hpPercent);
        Assert.True(costs.Count > 2 && costs[^1] > costs[0], string.Join(" ", costs));
    }

    private static void StrikeOn(CharacterState hero, SceneObject? call) => hero.mCurSkillStatus = Time.Seconds % 1 < 0.5f ? SkillStatus.attack1 : SkillStatus.attack2;

    /// <summary>Whoever won't let go of one's hand wants to be thrown. Whoever stays where they are swings him round in vain, and pays for it: they are leapt at.</summary>
    [Fact]
    public void Who_only_swings_him_round_is_leapt_at()
    {
        var (hero, _, mind) = MeetAtTrick(217);
        var least = 1f;
        for (var end = Time.Seconds + 45; mind.IsAway && Time.Seconds < end; host.Frame())
        {
            SwingAbout(hero, null);
            least = Math.Min(least, hero.hpPercent);
            hero.SetCurrentHp(hero.maxHp);
        }

        Assert.True(mind.IsAway);
        Assert.InRange(least, 0, 0.7f);
    }

    private static void SwingAbout(CharacterState hero, SceneObject? call)
    {
        const float pace = 3;
        if (World.FindComponents<Boss_AI>().First().WantsBlow != false)
            StrikeOn(hero, call);
        if (call != null && BattleUtil.Flat(call.Position - hero.Object.Position) is var way && way.Length() > 0.2f)
            Fight.Put(hero, hero.Object.Position + Vector3.Normalize(way) * (pace * Time.Delta));
    }

    /// <summary>Whoever steps off the lane along which he swoops sees him run aground, and strikes all out of him, last his own health bar. Who only strikes is run over, but that bar brings him down for them, too.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void He_runs_aground_and_only_whoever_steps_aside_stays_unhurt(bool stepsAside)
    {
        var (hero, boss, mind) = MeetAtTrick(107, 0.6f);
        var least = 1f;
        for (var end = Time.Seconds + 45; mind.IsAway && Time.Seconds < end; host.Frame())
        {
            boss.OnBeAttack?.Invoke(hero);
            if (stepsAside && EffectBossWarn.Shown.Any(mark => mark.Covers(hero.Object.Position)))
                Fight.Put(hero, hero.Object.Position + Maths.RightOf(boss.Object.Forward) * 2);
            least = Math.Min(least, hero.hpPercent);
            if (!stepsAside)
                hero.SetCurrentHp(hero.maxHp);
        }

        Assert.Equal((stepsAside, true, true), (least == 1, boss.IsOpen, !mind.IsAway));
    }

    /// <summary>A blow makes him leak, and the ground shows where the water will land: whoever steps off it stays dry and empties him, whoever stays is hit, and nothing is lost.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Water_only_lands_where_the_ground_is_marked(bool stepsOff)
    {
        var (hero, boss, mind) = MeetAtTrick(113, 0.9f);
        var least = 1f;
        for (var end = Time.Seconds + 40; mind.IsAway && Time.Seconds < end; host.Frame())
        {
            boss.OnBeAttack?.Invoke(hero);
            if (stepsOff && mind.Beckons is { } dry && EffectBossWarn.IsMarkedFor(hero, hero.Object.Position))
                Fight.Put(hero, dry.Position);
            least = Math.Min(least, hero.hpPercent);
            if (!stepsOff)
                hero.SetCurrentHp(hero.maxHp);
        }

        Assert.Equal((stepsOff, stepsOff, stepsOff), (least == 1, !mind.IsAway, boss.hpPercent < 0.5f));
    }

    /// <summary>It hails, and he is the only umbrella: blows from below him are too much for him.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Hail_turns_him_inside_out(bool isBelow) => Outwit(103, isBelow, GoAndBeat);

    /// <summary>Whoever takes his cake eats it, and he can't believe it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_cake_is_eaten_before_his_eyes(bool isEaten) => Outwit(105, isEaten, GoAndStrike, LeaveAlone);

    /// <summary>Another hero takes over while the last bite is being chewed.</summary>
    [Fact]
    public void The_cake_is_gone_whoever_plays_on()
    {
        var (hero, boss) = Meet(105);
        var next = fight.Add("yx_009", 1, 10);
        var mind = boss.GetComponent<Boss_AI>()!;
        boss.SetCurrentHp((int)(boss.maxHp * 0.6f));
        Assert.True(host.RunUntil(() => mind.IsAway, 30));
        for (var end = Time.Seconds + 25; World.FindComponents<ModelRenderer>().Any(static thing => thing.Object.Name == "cake_piece") && Time.Seconds < end; host.Frame())
            GoAndStrike(hero, mind.Beckons);
        Assert.True(mind.IsAway);

        CharacterManager.GetOrCreate().SetMainHero(next);
        host.Run(1);
        Assert.True(!mind.IsAway && boss.IsOpen);
        Assert.Equal(hero.mOriginLocalScale.X, hero.Object.LocalScale.X, 1f);
    }

    /// <summary>Then an umbrella flies to the sun with whoever holds on to him, and ants carry off their own guest: each blow knocks one of them away.</summary>
    [Theory]
    [InlineData(103, true)]
    [InlineData(103, false)]
    [InlineData(105, true)]
    [InlineData(105, false)]
    public void What_they_want_comes_true(int level, bool isFirstFound) => OutwitAgain(level, isFirstFound, level == 105 ? GoAndStrike : GoAndBeat,
        static () => World.FindComponents<ModelRenderer>().Any(static thing => thing.Object.Name is "sun_patch" or "porter_ant"), LeaveAlone);

    /// <summary>He has mopped his floor: footprints all over it make him slip.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Footprints_make_him_slip(bool walks) => Outwit(111, walks, static (hero, call) =>
    {
        if (call != null)
            Fight.Put(hero, call.Position);
    });

    /// <summary>With the bucket over his head each blow rings like a clock, and at midnight he sleeps. Whoever hasn't walked on his floor finds it clean once more.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_second_time_his_bucket_strikes_midnight(bool walks) => OutwitAgain(111, walks, GoOrStrike, static () => World.FindComponents<ModelRenderer>().Any(static thing => thing.Object.Name == "mop_bucket"));

    /// <summary>Whoever goes where the arrow leads, knocks where nothing leads, and stands still while he looks: a door that opens, a link that holds on, and nine who live by the clock.</summary>
    [Theory]
    [InlineData(FirstNight, true)]
    [InlineData(FirstNight, false)]
    [InlineData(301, true)]
    [InlineData(301, false)]
    [InlineData(303, true)]
    [InlineData(303, false)]
    [InlineData(305, true)]
    [InlineData(305, false)]
    [InlineData(307, true)]
    [InlineData(307, false)]
    [InlineData(309, true)]
    [InlineData(309, false)]
    [InlineData(311, true)]
    [InlineData(311, false)]
    [InlineData(313, true)]
    [InlineData(313, false)]
    [InlineData(315, true)]
    [InlineData(315, false)]
    [InlineData(317, true)]
    [InlineData(317, false)]
    public void Each_has_a_weakness_of_his_own(int level, bool isFound) => Outwit(level, isFound, FollowTheArrow);

    /// <summary>Nobody beats driftwood that wants to float: it is given the tide, and people on its back, and that ends its fight. Without that it goes on.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Driftwood_has_what_it_wished_for(bool isGiven)
    {
        var (hero, boss) = Meet(117);
        var mind = boss.GetComponent<Boss_AI>()!;
        Assert.True(host.RunUntil(() => mind.IsAway, 15));
        for (var end = Time.Seconds + 60; mind.IsAway && !boss.isDie && Time.Seconds < end; host.Frame())
        {
            if (!isGiven)
                continue;
            if (mind.Beckons == boss.Object)
                FightTouch.PressedAt = Time.Seconds; // beside him one hops on
            FollowTheArrow(hero, mind.Beckons);
        }

        Assert.Equal(isGiven, host.RunUntil(() => boss.isDie, 2));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_misses_his_only_trick_meets_it_once_more(bool isFound)
    {
        var (_, boss) = Outwit(305, isFound, FollowTheArrow);
        Assert.Equal(!isFound, host.RunUntil(() => boss.GetComponent<Boss_AI>() is { IsAway: true }, 15));
    }

    /// <summary>Some fights are one thing from beginning to end: whoever has understood it wins and isn't hurt, and nobody else costs him anything.</summary>
    [Theory]
    [InlineData(201, true)]
    [InlineData(201, false)]
    [InlineData(203, true)]
    [InlineData(203, false)]
    [InlineData(205, true)]
    [InlineData(205, false)]
    public void Whoever_has_understood_a_whole_fight_wins_it(int level, bool understands)
    {
        var (hero, boss, mind) = MeetAtTrick(level);
        var isHurt = false;
        for (var end = Time.Seconds + 60; !boss.isDie && Time.Seconds < end; host.Frame())
        {
            if (mind.IsAway && boss.hpPercent > BeforeStand) // his last stand asks for something else
                isHurt |= hero.currentHp < hero.maxHp;
            if (understands && mind.IsAway)
                (mind.IsAtHisStand ? GetAwayAndStrike : AnswerOf(level))(hero, mind.Beckons);
            else if (understands)
                boss.Hp((int)(boss.maxHp / 100), HUDType.DamagePlayer, false, hero, false); // the last of it is for one's own blows
        }

        Assert.Equal(understands, boss.isDie);
        Assert.False(understands && isHurt);
        Assert.Equal(understands ? 0 : 1, boss.hpPercent);
    }

    /// <summary>In 2-5 no moment comes in which one can simply strike her: they needn't wait for it.</summary>
    [Fact]
    public void A_called_friend_finds_her_back()
    {
        var (hero, boss, _) = MeetAtTrick(209);
        hero.Summon = fight.Add("yx_007", 1, 10);
        host.Run(1.5f);
        Assert.InRange(boss.hpPercent, 0.85f, 0.95f);
    }

    /// <summary>Whoever gets on, however slowly, isn't passed over; who gets nowhere isn't kept waiting, or is helped to it.</summary>
    [Theory]
    [InlineData(201, false)]
    [InlineData(209, true)]
    public void A_guest_is_patient_with_whoever_gets_on(int level, bool isHelped)
    {
        var (hero, boss, mind) = MeetAtTrick(level);
        for (var times = 0; times < 2; times++)
        {
            Wait(50);
            Assert.True(mind.IsAway);
            var before = boss.hpPercent;
            Assert.True(host.RunUntil(() =>
            {
                hero.SetCurrentHp(hero.maxHp);
                if (level == 209)
                    Fight.Put(hero, boss.Object.Position - boss.Object.Forward); // there each blow counts
                (level == 209 ? StrikeOn : AnswerOf(level))(hero, mind.Beckons);
                return boss.hpPercent < before;
            }, 20));
        }

        Wait(80);
        Assert.Equal(isHelped, mind.IsAway);

        void Wait(float seconds)
        {
            for (var end = Time.Seconds + seconds; Time.Seconds < end; host.Frame())
                hero.SetCurrentHp(hero.maxHp);
        }
    }

    /// <summary>He sneezes in any case: whoever stands in the open flies, more dearly each time, and he pays less for it. Another sneeze follows.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_is_behind_a_crate_stays_clean(bool hides)
    {
        var (hero, boss) = Meet(215);
        var mind = boss.GetComponent<Boss_AI>()!;
        boss.SetCurrentHp((int)(boss.maxHp * 0.9f));
        for (var sneezes = 0; sneezes < 2; sneezes++)
        {
            Assert.True(host.RunUntil(() => mind.IsAway, 30));
            var (before, own) = (boss.hpPercent, hero.currentHp);
            for (var end = Time.Seconds + 15; mind.IsAway && Time.Seconds < end; host.Frame())
            {
                if (hides && mind.Beckons is { } lee)
                    FollowTheArrow(hero, lee);
            }

            Assert.True(!mind.IsAway && boss.IsOpen);
            Assert.Equal(hides, boss.hpPercent < before - 0.1f);
            Assert.Equal(hides, hero.currentHp > own * 0.9f);
            boss.SetCurrentHp((int)(boss.maxHp * 0.62f));
        }
    }

    /// <summary>The third sneeze has to be beaten out of him. Then it is over, and comes all the same: to whom that is said, and who goes back to him.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_has_beaten_a_sneeze_out_of_him_keeps_away(bool isWary)
    {
        var (hero, boss) = Meet(215);
        var mind = boss.GetComponent<Boss_AI>()!;
        boss.SetCurrentHp((int)(boss.maxHp * 0.9f));
        for (var sneezes = 0; sneezes < 3; sneezes++)
        {
            Assert.True(host.RunUntil(() => mind.IsAway, 30));
            var own = hero.currentHp;
            if (sneezes == 2)
                Fight.Put(hero, boss.Object.Position + Vector3.UnitX);
            for (var end = Time.Seconds + 15; mind.IsAway && Time.Seconds < end; host.Frame())
            {
                if (sneezes < 2 || isWary)
                    GetAwayAndStrike(hero, null);
                else
                    GoOrStrike(hero, null);
            }

            Assert.False(mind.IsAway);
            Assert.Equal(sneezes < 2 || isWary, hero.currentHp > own * 0.9f);
            boss.SetCurrentHp((int)(boss.maxHp * (sneezes == 0 ? 0.57f : 0.43f)));
        }
    }

    /// <summary>Whoever strikes the lamp from his side has him fly into it, twice, and then he has swallowed the light. Whoever only strikes gives him a nice flight.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Light_leads_him_into_the_lamp(bool goesRound)
    {
        const string moth = "little_moth";
        var (hero, boss, mind) = MeetAtTrick(213, 0.9f);
        var before = boss.hpPercent;
        for (var end = Time.Seconds + (goesRound ? 40 : 12); Time.Seconds < end && !Things().Any(static thing => thing.Name == moth); host.Frame())
            GoAndStrike(hero, goesRound ? mind.Beckons : null);
        Assert.Equal(goesRound, boss.hpPercent < before - 0.25f);
        if (!goesRound)
        {
            Assert.Equal(before, boss.hpPercent);
            return;
        }

        // Moths run into him as often as somebody strikes as he comes past, wherever they stand.
        var own = hero.currentHp;
        for (var end = Time.Seconds + 20; mind.IsAway && Time.Seconds < end; host.Frame())
            SendBack(hero, null);
        Assert.Equal(own, hero.currentHp);

        Assert.True(!mind.IsAway && boss.IsOpen && boss.hpPercent < BeforeStand);
    }

    /// <summary>Whoever strikes a guest sees it count, also while he is at his own game and nothing can harm him; but nobody beats him that way.</summary>
    [Theory]
    [InlineData(201)]
    [InlineData(203)]
    [InlineData(211)]
    public void No_blow_is_for_nothing(int level)
    {
        var (hero, boss, _) = MeetAtTrick(level);
        Assert.True(host.RunUntil(() => boss.Invincible, 5));
        for (var blows = 0; blows < 200; blows++)
        {
            var left = boss.currentHp;
            boss.HitBy(new SkillNode { types = 1 }, hero, hero.CharData!, false, false);
            Assert.True(boss.currentHp < left, $"blow {blows}");
        }

        Assert.InRange(boss.hpPercent, 0.05f, 0.4f); // nor does anybody win by them
    }

    /// <summary>Some have only one thing on their minds, to their end: a ship who longs for water, a lady who never looks back, a jumper whose thread has caught. Whoever leaves it to auto for a while finds nothing left over, and begins again.</summary>
    [Theory]
    [InlineData(207, false)]
    [InlineData(207, true)]
    [InlineData(209, false)]
    [InlineData(209, true)]
    [InlineData(211, false)]
    [InlineData(211, true)]
    public void One_thing_is_their_whole_fight(int level, bool isLeftToAuto)
    {
        var (hero, boss) = Meet(level);
        var (mind, before, hasStood) = (boss.GetComponent<Boss_AI>()!, Things(), false);
        if (isLeftToAuto)
        {
            Assert.True(host.RunUntil(() => mind.IsAway, 15));
            Play(6);
            hero.pm!.isAutoMode = true;
            host.Run(8);
            host.RunUntil(() => !mind.IsAway, 30); // some have a trick for auto, too
            Assert.False(mind.IsAway || boss.Invisible || boss.Invincible);
            Assert.Empty(Things().Except(before));
            hero.pm.isAutoMode = false;
        }

        Play(120);
        Assert.True(boss.isDie);
        Assert.Equal(level == 211, hasStood); // the others end by what they long for

        void Play(float seconds)
        {
            for (var end = Time.Seconds + seconds; !boss.isDie && Time.Seconds < end; host.Frame())
            {
                hero.SetCurrentHp(hero.maxHp);
                if (mind.IsAtHisStand)
                {
                    hasStood = true;
                    var left = boss.hpPercent;
                    boss.Hp(boss.maxHp, HUDType.DamagePlayer, false, hero, false);
                    Assert.InRange(left - boss.hpPercent, 0, 0.15f); // nobody gets past it by striking, and one blow takes a piece
                    GetAwayAndStrike(hero, null);
                }
                else if (mind.IsAway)
                    GoAndStrike(hero, mind.Beckons);
                else if (boss.IsOpen)
                    boss.Hp((int)(boss.maxHp / 100), HUDType.DamagePlayer, false, hero, false); // the last of it is for one's own blows
            }
        }
    }

    /// <summary>Whoever changes to auto in the midst of a trick, or between two of them, finds nothing left over from it; and back again, he still falls.</summary>
    [Theory]
    [MemberData(nameof(Changes))]
    public void Nothing_is_left_over_when_auto_takes_over(int level, bool isBetween)
    {
        var (hero, boss) = Meet(level);
        var (mind, before) = (boss.GetComponent<Boss_AI>()!, Things());
        boss.SetCurrentHp((int)(boss.maxHp * 0.6f));
        Assert.True(host.RunUntil(() => mind.IsAway, 30));
        for (var end = Time.Seconds + (isBetween ? 25 : 2); mind.IsAway && Time.Seconds < end; host.Frame())
            AnswerOf(level)(hero, mind.Beckons);
        Assert.Equal(isBetween, !mind.IsAway && boss.IsOpen);

        hero.SetCurrentHp((int)hero.maxHp); // wrong guesses hurt
        hero.pm!.isAutoMode = true;
        host.Run(8); // what lies about goes by itself
        Assert.False(mind.IsAway || boss.Invisible || boss.Invincible || hero.Invincible);
        Assert.Empty(Things().Except(before));

        hero.pm.isAutoMode = false;
        for (var end = Time.Seconds + 60; !boss.isDie && Time.Seconds < end; host.Frame())
        {
            if (mind.IsAway)
                AnswerOf(level)(hero, mind.Beckons); // where his trick is the whole fight nothing else counts
            else
                boss.Hp((int)(boss.maxHp / 100), HUDType.DamagePlayer, false, hero, false);
        }

        Assert.True(boss.isDie);
    }

    public static TheoryData<int, bool> Changes
    {
        get
        {
            var all = new TheoryData<int, bool>();
            int[] once = [101, 107, 113, 115, 117, 201, 203, 205, 213, 215, 217, 301, 303, 305, 307, 309, 311, 313, 315, 317], twice = [103, 105, 111];
            foreach (var level in once.Concat(twice))
                all.Add(level, false);
            foreach (var level in twice)
                all.Add(level, true);
            all.Add(109, true); // auto looks for who hides, too
            return all;
        }
    }

    private static Action<CharacterState, SceneObject?> AnswerOf(int level) => level switch
    {
        101 => SendBack,
        103 => GoAndBeat,
        107 or 111 => GoOrStrike,
        115 => StrikeGolden,
        105 or 109 => GoAndStrike,
        213 => StrikeInTime,
        215 => GetAwayAndStrike,
        217 => SwingAbout,
        203 => LeadAndStepAside,
        _ => FollowTheArrow,
    };

    /// <summary>All that stands or lies about, but nobody.</summary>
    private static SceneObject[] Things() => [.. World.FindComponents<ModelRenderer>().Where(static thing => thing.Object is { Active: true } && thing.GetComponent<CharacterState>() == null).Select(static thing => thing.Object)];

    private static void GoOrStrike(CharacterState hero, SceneObject? call)
    {
        if (call != null)
            Fight.Put(hero, call.Position);
        else
            World.FindComponents<Boss_AI>().First().GetComponent<CharacterState>()!.OnBeAttack?.Invoke(hero);
    }

    private static void GoAndBeat(CharacterState hero, SceneObject? call)
    {
        GoOrStrike(hero, call);
        GoOrStrike(hero, null);
    }

    private static void GoAndStrike(CharacterState hero, SceneObject? call)
    {
        FollowTheArrow(hero, call);
        hero.mCurSkillStatus = call == null && Time.Seconds % 1 < 0.5f ? SkillStatus.attack1 : default;
        FightTouch.PressedAt = MathF.Floor(Time.Seconds * 2) / 2;
    }

    private static void StrikeInTime(CharacterState hero, SceneObject? call)
    {
        if (World.FindComponents<Boss_AI>().First().WantsBlow == null)
            GoAndStrike(hero, call);
        else
            SendBack(hero, call);
    }

    private static void LeadAndStepAside(CharacterState hero, SceneObject? call)
    {
        if (call != null)
            FollowTheArrow(hero, call);
        else if (EffectBossWarn.Shown.FirstOrDefault(mark => mark.Covers(hero.Object.Position)) is { Middle: var (_, way) })
            Fight.Put(hero, hero.Object.Position + Vector3.Normalize(new Vector3(way.Z, 0, -way.X)) * (3.5f * Time.Delta));
    }

    /// <summary>What a last stand asks for.</summary>
    private static void GetAwayAndStrike(CharacterState hero, SceneObject? call)
    {
        var here = hero.Object.Position;
        if (EffectBossWarn.IsMarkedFor(hero, here))
            Fight.Put(hero, Enumerable.Range(0, 40).Select(step => here + Maths.Towards(step * 45, 1 + step / 8)).FirstOrDefault(place => !EffectBossWarn.IsMarkedFor(hero, place) && Navigation.Nearest(place, out _, 0.2f), here));
        else
            GoOrStrike(hero, call);
    }

    private static void LeaveAlone(CharacterState hero, SceneObject? call) => Fight.Put(hero, (call ?? hero.Object).Position + Vector3.UnitX * 3);

    private static void FollowTheArrow(CharacterState hero, SceneObject? call)
    {
        const float pace = 3.5f;
        var mind = World.FindComponents<Boss_AI>().First();
        mind.Meet(); // the thing of the place
        if (mind.IsWatching)
            return;
        if (call != null && BattleUtil.Flat(call.Position - hero.Object.Position) is var way && way.Length() > 0.2f)
            Fight.Put(hero, hero.Object.Position + Vector3.Normalize(way) * (pace * Time.Delta));
        else if (call == null)
            mind.GetComponent<CharacterState>()!.OnBeAttack?.Invoke(hero);
    }

    /// <param name="answer">What a player does in each picture who has understood; the guest shows where.</param>
    /// <param name="otherwise">What the others do; nothing if they may stand anywhere.</param>
    private (CharacterState Hero, CharacterState Boss) Outwit(int level, bool isAnswered, Action<CharacterState, SceneObject?> answer, Action<CharacterState, SceneObject?>? otherwise = null)
    {
        Global.isFightGuide = level == FirstNight;
        var (hero, boss, mind) = MeetAtTrick(level, 0.6f);
        for (var end = Time.Seconds + 25; mind.IsAway && Time.Seconds < end; host.Frame())
        {
            if (isAnswered)
                answer(hero, mind.Beckons);
            else
                otherwise?.Invoke(hero, mind.Beckons);
        }

        Assert.False(mind.IsAway || boss.Invisible || hero.Invincible);
        var endsHisFight = isAnswered && level == 305; // a minute is all he wanted
        Assert.Equal((isAnswered, isAnswered), (endsHisFight ? boss.isDie : boss.IsOpen, boss.hpPercent < 0.53f)); // at a blow; more comes of what one does while he is good for nothing
        return (hero, boss);
    }

    /// <summary>He gets up and tries it once more: with a twist for whoever found the answer, as it was for who missed it. Now all of them find it.</summary>
    /// <param name="hasTwist">Something shows that only belongs to the second time.</param>
    private void OutwitAgain(int level, bool isFirstAnswered, Action<CharacterState, SceneObject?> answer, Func<bool> hasTwist, Action<CharacterState, SceneObject?>? otherwise = null)
    {
        var (hero, boss) = Outwit(level, isFirstAnswered, answer, otherwise);
        var (mind, isTwisted) = (boss.GetComponent<Boss_AI>()!, false);
        boss.SetCurrentHp(Math.Min(boss.currentHp, (int)(boss.maxHp * 0.39f)));
        Assert.True(host.RunUntil(() =>
        {
            hero.SetCurrentHp(hero.maxHp); // they stand on each mark, and some cost a share of all
            return mind.IsAway;
        }, 30));
        for (var end = Time.Seconds + 25; mind.IsAway && Time.Seconds < end; host.Frame())
        {
            answer(hero, mind.Beckons);
            isTwisted |= hasTwist();
        }

        var isContent = level == 103 && isFirstAnswered; // in the sun nobody strikes him any more
        Assert.True((isContent ? boss.isDie : boss.IsOpen) && boss.hpPercent < BeforeStand);
        Assert.Equal(isFirstAnswered, isTwisted);
    }

    /// <summary>A hero whom nobody can beat has met the guest of a level a second ago.</summary>
    private (CharacterState Hero, CharacterState Guest) Meet(int level = Level, bool isSteered = true, string guest = "boss_023")
    {
        GameLibrary.dungeonId = level;
        var hero = fight.Add("yx_010", 1, 10);
        hero.maxHp = hero.currentHp = 10_000_000;
        if (isSteered)
            CharacterManager.GetOrCreate().SetMainHero(hero);
        var boss = fight.Add(guest, 0, 10);
        fight.GiveMind(boss);
        host.Run(1);
        return (hero, boss);
    }

    /// <summary>With so much of his health he has just begun his own trick.</summary>
    private (CharacterState Hero, CharacterState Guest, Boss_AI Mind) MeetAtTrick(int level, float health = 1)
    {
        var (hero, boss) = Meet(level);
        boss.SetCurrentHp((int)(boss.maxHp * health));
        var mind = boss.GetComponent<Boss_AI>()!;
        Assert.True(host.RunUntil(() => mind.IsAway, 30));
        return (hero, boss, mind);
    }

    /// <summary>With half of his health he marks the ground.</summary>
    private EffectBossWarn FirstMark(CharacterState guest)
    {
        guest.SetCurrentHp(guest.maxHp / 2);
        Assert.True(host.RunUntil(() => EffectBossWarn.Shown.Any(IsOfAct), 10));
        return EffectBossWarn.Shown.First(IsOfAct);
    }

    private static bool IsOfAct(EffectBossWarn warning) => warning.Object.Name == "Marks";
}
