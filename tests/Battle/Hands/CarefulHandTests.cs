using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What playing is worth beside looking on.</summary>
public sealed class CarefulHandTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public CarefulHandTests() => host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);

    public void Dispose() => host.Dispose();

    /// <summary>Whoever steps aside is whole, and has the moment after a boss's great blow for themselves.</summary>
    [Fact]
    public void A_great_blow_leaves_its_boss_a_tender_spot_though_it_has_met_nobody()
    {
        using var fight = new Fight(running: host);
        var (hero, boss) = (fight.Add("yx_010", 1, 10), fight.Add("boss_010", 0, 10));
        Fight.Put(hero, boss.Object.Position + new Vector3(0, 0, 0.7f));
        host.Run(1);
        fight.Order(boss, "skill3", hero);
        Assert.True(host.RunUntil(() => EffectBossWarn.Shown.Any(mark => mark.Covers(hero.Object.Position)), 3));
        Assert.Equal(1, boss.DamagePercent, 0.001f);
        Fight.Put(hero, boss.Object.Position + new Vector3(0, 0, 8));
        Assert.True(host.RunUntil(() => boss.DamagePercent > 1.2f, 5));
        Assert.Empty(EffectBossWarn.Shown);
        Assert.Equal(hero.maxHp, hero.currentHp);
        Assert.True(host.RunUntil(() => boss.DamagePercent == 1, 5));
    }

    /// <summary>Whoever stuns a foe in the midst of winding up sees at once that nothing will come.</summary>
    [Fact]
    public void A_stunned_foe_marks_no_ground()
    {
        using var fight = new Fight(running: host);
        var (hero, foe) = (fight.Add("yx_010", 1, 10), fight.Add("gw_001", 0, 10, isLeader: true));
        Fight.Put(hero, foe.Object.Position + new Vector3(0, 0, 0.7f));
        host.Run(1);
        fight.Order(foe, "skill1", hero);
        Assert.True(host.RunUntil(static () => EffectBossWarn.Shown.Any(), 3));
        host.Run(0.5f);
        Assert.Equal(1, Strength());
        SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Dizzy, 1, foe, null, null, 1, true);
        host.Run(0.1f);
        Assert.Equal(0, Strength());
        host.Run(2);
        Assert.Equal(hero.maxHp, hero.currentHp);

        float Strength() => World.FindComponents<EffectPlayer>().First(looks => Vector3.Distance(looks.Object.Position, foe.Object.Position) < 1 && looks.Name.Contains("quan", StringComparison.Ordinal)).Strength;
    }

    /// <summary>Whoever is hit by a guest is slower for it than their fight was long: nobody has a record who only strikes.</summary>
    [Fact]
    public void Each_hit_by_a_guest_costs_seconds()
    {
        using var level = new LevelTrial(host, 109, "yx_010, yx_007");
        level.Scene.RunTime();
        Assert.Equal(0, level.Scene.Hits);
        new Steering(new Driver(hands, host.Frame, null), hands, PlayStyle.Careless).Fight(200, isTold: false);
        Assert.True(level.Scene.Hits > 0);
        Assert.Equal(level.Scene.Hits * SceneBaseManager.SecondsPerHit, level.Scene.Clock - level.Scene.battleTime, 3.0);
    }

    /// <summary>However far ahead of a guest's next act somebody is, their blows don't suddenly take next to nothing from his bar, and the number says what it loses. In his last stand only the blow after each exchange counts, and one sees that.</summary>
    [Theory]
    [InlineData(103)]
    [InlineData(109)]
    public void Blows_at_a_guest_never_grow_weak_without_a_reason(int id)
    {
        using var level = new LevelTrial(host, id, "yx_010, yx_009, yx_007");
        level.Scene.RunTime();
        var (guest, taken) = ((CharacterState?)null, new List<int>());
        new Steering(new Driver(hands, Look, null), hands, PlayStyle.Good).Fight(200, isTold: false);
        Assert.True(taken.Count > 5, $"{taken.Count} blows");
        for (var i = 3; i < taken.Count; i++)
            Assert.True(taken[i] * 3.5f > taken[(i - 3)..i].Average(), $"{taken[i]} after {string.Join(", ", taken[(i - 3)..i])}");

        void Look()
        {
            host.Frame();
            if (guest != null || level.Scene.bossCs is not { OwnHealth: { } own } boss)
                return;
            guest = boss;
            boss.OwnHealth = new Overheard(own, (blow, by, bite) =>
            {
                if (by != CharacterManager.Steered || blow.site != 0 || bite is not var (costs, says) || costs >= boss.currentHp)
                    return;
                Assert.Equal(costs, says);
                if (!boss.GetComponent<Boss_AI>()!.IsAtHisStand)
                    taken.Add(costs);
            });
        }
    }

    private sealed class Overheard(HealthRule own, Action<SkillNode, CharacterState?, (int Costs, int Says)?> hears) : HealthRule
    {
        public override (int Costs, int Says)? Bite(SkillNode blow, CharacterState? by, int wanted)
        {
            var bite = own.Bite(blow, by, wanted);
            hears(blow, by, bite);
            return bite;
        }

        public override float Pace => own.Pace;

        public override float LeftBy(CharacterState? by, bool isBite) => own.LeftBy(by, isBite);
    }

    /// <summary>Who keeps a great skill for the tender spot cheers the team on; who only strikes is left alone with it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Friends_follow_a_lead(bool isIdle)
    {
        using var level = new LevelTrial(host, 410, "yx_010, yx_009, yx_014");
        level.Scene.RunTime();
        var (isCheered, isLeftAlone) = (false, false);
        new Steering(new Driver(hands, Look, null), hands, isIdle ? PlayStyle.Idle : PlayStyle.Good).Fight(200, isTold: false);
        Assert.Equal((!isIdle, !isIdle, isIdle), (level.Scene.isWin, isCheered, isLeftAlone));

        void Look()
        {
            host.Frame();
            foreach (var friend in level.Scene.players.Where(static friend => friend != null && !friend.isDie && !friend.IsMainHero))
            {
                isCheered |= IsCheered(friend);
                isLeftAlone |= friend.Force.Plain < 0.5f;
            }
        }
    }

    [Fact]
    public void Who_takes_over_before_the_teams_guest_has_heard_the_cheers()
    {
        using var level = new LevelTrial(host, 20402, "yx_010, yx_009, yx_014");
        var scene = SceneTeamBoss.instance!;
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        CastAt(scene.bossCs!);
        Assert.False(IsCheered(CharacterManager.playerCS!));
        scene.bossCs!.DamagePercent = 1.5f;
        CastAt(scene.bossCs);
        Assert.True(IsCheered(CharacterManager.playerCS!));
        scene.ChangeControllerPlayer(1, true);
        Assert.True(IsCheered(scene.mCurHero[1]));
    }

    /// <summary>Whoever steps out from under the sack of a match finds their rivals dazed, and worth a great skill.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_sack_that_misses_the_player_is_their_chance(bool isTeam)
    {
        SceneMobaBase match = isTeam ? CourtTrial.BeginTeams(host, 1) : CourtTrial.BeginDuel(host, 1);
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        host.Run(6);
        var (hero, rival) = (CharacterManager.playerCS!, match.herosRed[0]!);
        Fight.Put(rival, hero.Object.Position + new Vector3(1, 0, 0));
        Assert.True(host.RunUntil(() => EffectBossWarn.Shown.Any(mark => mark.Covers(hero.Object.Position)), 3));
        Fight.Put(hero, hero.Object.Position - new Vector3(4, 0, 0));
        Fight.Put(rival, hero.Object.Position + new Vector3(4, 0, 0));
        Assert.True(host.RunUntil(() => rival.DamagePercent > 1, 3));
        CastAt(rival);
        Assert.All(match.herosBlue, static mate => Assert.True(IsCheered(mate!)));
    }

    /// <summary>As the page of 1-5 says. On auto the shield has to be worn down.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_skill_opens_whatever_a_foe_has_buttoned_up(bool isAuto)
    {
        const float whole = 1e9f;
        using var level = new LevelTrial(host, 109, "yx_010");
        level.Scene.RunTime();
        Assert.True(host.RunUntil(() => level.Scene.agents.Exists(static unit => unit.groupIndex == 0 && !unit.isDie), 10));
        CharacterManager.GetOrCreate().SwitchAutoMode(isAuto);
        var foe = level.Scene.agents.Find(static unit => unit.groupIndex == 0 && !unit.isDie)!;
        foe.maxHp = foe.currentHp = 10_000_000;
        foe.MagicShields = whole;
        CastAt(foe);
        Assert.Equal(isAuto, foe.MagicShields > 0);
    }

    /// <summary>Once for each sack, however many rivals are struck.</summary>
    [Fact]
    public void A_great_skill_on_who_has_sand_in_their_eyes_scores_at_the_point()
    {
        using var level = new LevelTrial(host, 407, "yx_010");
        level.Scene.RunTime();
        var (court, hero, score) = (SceneTotalPoints.instance!, CharacterManager.playerCS!, UITowerPoint.mInstance!);
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        hero.maxHp = hero.currentHp = 10_000_000;
        Assert.True(host.RunUntil(() => StepAside(court.Tower!.Position) && court.mEnemyHero.TrueForAll(static rival => rival!.DamagePercent > 1), 30));
        hands.Press(Key.D1);
        host.Run(0.1f);
        hands.Release(Key.D1);
        var scores = court.mEnemyHero.ConvertAll(rival =>
        {
            var before = score.currBlueScore;
            CastAt(rival!);
            return score.currBlueScore - before;
        });
        Assert.Equal([SceneTotalPoints.WorthOfSkill, 0, 0], scores);

        bool StepAside(Vector3 post)
        {
            Fight.Put(hero, EffectBossWarn.Shown.Any(mark => mark.Covers(post)) ? post - new Vector3(4, 0, 0) : post);
            foreach (var (place, rival) in court.mEnemyHero.Index())
            {
                rival!.maxHp = rival.currentHp = 10_000_000;
                Fight.Put(rival, post + new Vector3(place - 1, 0, 0.5f));
            }

            return true;
        }
    }

    /// <summary>Somebody may dodge it.</summary>
    private static void CastAt(CharacterState foe)
    {
        var (hero, left) = (CharacterManager.playerCS!, foe.currentHp);
        var skill = hero.GetSkills().Select(AISkillHandler.GetNode).First(static row => row is { site: 3 })!;
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, skill, hero);
        worth!.skill_Damage = skill.GetSkillBattleValue(hero.CharData!);
        for (var i = 0; i < 20 && foe.currentHp == left; i++)
            foe.HitBy(skill, hero, worth, false, false);
    }

    private static bool IsCheered(CharacterState hero) => SkillBuffManager.GetInst().GetSkillBuffByCsAndBuffType(hero, (long)SkillBuffType.ChongwuAddAttack) != null;

    /// <summary>Waves that leap at one, an escort, a lit guest, a level in which the first foes are few, a point to hold, a duel and a chase with its short fight, with the heroes that one has there.</summary>
    [Theory]
    [InlineData(103, "yx_014")]
    [InlineData(109, "yx_010, yx_007")]
    [InlineData(113)]
    [InlineData(215)]
    [InlineData(217)]
    [InlineData(407)]
    [InlineData(413)]
    [InlineData(507)]
    public void Holding_the_attack_key_wins_no_kind_of_level(int which, string team = "yx_010, yx_009, yx_014")
    {
        using var level = new LevelTrial(host, which, team);
        level.Scene.RunTime();
        new Steering(new Driver(hands, host.Frame, null), hands, PlayStyle.Idle).Fight(330, isTold: false);
        Assert.False(level.Scene.isWin);
        Assert.True(level.Scene.isDungeonsEnd || level.Scene is SceneMobaBase { IsOver: true });
    }

    /// <summary>Whoever beats a guest in his own way has the third star, also where that is his end in the same moment. Who lets him win his game hasn't.</summary>
    [Theory]
    [InlineData(101, true)]
    [InlineData(101, false)]
    [InlineData(111, true)]
    [InlineData(207, true)]
    [InlineData(209, true)]
    [InlineData(211, true)]
    [InlineData(217, true)]
    public void A_guests_own_game_is_worth_the_star(int which, bool plays)
    {
        using var level = new LevelTrial(host, which, "yx_010, yx_009, yx_014");
        level.Scene.RunTime();
        new Steering(new Driver(hands, host.Frame, null), hands, plays ? PlayStyle.Good : PlayStyle.Idle).Fight(200, isTold: false);
        Assert.Equal((true, plays), (level.Scene.isWin, level.Scene.Condition10()));
    }

    /// <summary>Neither a blow nor a guest's body carries whoever only holds the attack key off marked ground, and they find nobody off guard.</summary>
    [Theory]
    [InlineData(105, "yx_010")]
    [InlineData(215, "yx_015")]
    public void Marked_ground_is_left_on_foot(int which, string hero)
    {
        using var level = new LevelTrial(host, which, hero + ", yx_014, yx_009");
        level.Scene.RunTime();
        foreach (var one in level.Scene.players)
            one.maxHp = one.currentHp = 10_000_000; // who only strikes doesn't get past a crowd's joke for long
        var (met, left, isOpen, wasAway, wasOpen) = (0, new List<string>(), false, false, false);
        (CharacterState Hero, Vector3 Place, (EffectBossWarn Mark, Vector3 Lies)[] Marks)? before = null;
        new Steering(new Driver(hands, Look, null), hands, PlayStyle.Idle).Fight(200, isTold: false);
        Assert.True(met > 0);
        Assert.Empty(left);
        Assert.False(isOpen);

        void Look()
        {
            host.Frame();
            var guest = GameLibrary.bossBlood.Alive()?.Boss.Alive();
            CharacterManager.Steered?.SetCurrentHp(CharacterManager.Steered.maxHp); // who only strikes would fall before the first mark
            if (CharacterManager.Steered is not { } now || guest?.GetComponent<Boss_AI>() is not { IsAway: false })
            {
                (before, wasAway) = (null, true);
                return;
            }

            isOpen |= guest.IsOpen && !wasOpen && !wasAway && !SceneBaseManager.GuestIsAtTrick && met > 0; // whom a trick has left so was outwitted
            (wasAway, wasOpen) = (false, guest.IsOpen);
            if (before is var (then, place, marks) && then == now)
                left.AddRange(marks.Where(mark => mark.Mark.Middle.From == mark.Lies && !mark.Mark.Covers(now.Object.Position)).Select(_ => $"{place} to {now.Object.Position}"));
            before = (now, now.Object.Position, [.. EffectBossWarn.Shown.Where(mark => mark.IsOfBoss && mark.Covers(now.Object.Position)).Select(static mark => (mark, mark.Middle.From))]);
            met += before.Value.Marks.Length;
        }
    }

    /// <summary>One great skill on a crowd carries friends along, and whoever waits at the end is open after his trick.</summary>
    [Theory]
    [InlineData(909)]
    [InlineData(1208)]
    public void Ordinary_levels_have_moments_for_great_skills(int which)
    {
        using var level = new LevelTrial(host, which, "yx_010, yx_009, yx_014");
        level.Scene.RunTime();
        var (isCheered, isTender) = (false, false);
        new Steering(new Driver(hands, Look, null), hands, PlayStyle.Good).Fight(200, isTold: false);
        Assert.True(level.Scene.isWin);
        Assert.Equal((true, true), (isCheered, isTender));

        void Look()
        {
            host.Frame();
            var last = level.Scene.agents.Find(static unit => !unit.isDie && unit.state == Modestatus.Boss);
            isTender |= last != null && last.DamagePercent > 1;
            isCheered |= last == null && level.Scene.players.Exists(static friend => friend != null && !friend.isDie && IsCheered(friend));
        }
    }

    /// <summary>Standing there is what wins.</summary>
    [Fact]
    public void Held_blows_and_skills_lead_nobody_away_from_the_point_that_they_hold()
    {
        using var level = new LevelTrial(host, 407, "yx_010, yx_007, yx_030");
        level.Scene.RunTime();
        var (hero, middle) = (CharacterManager.playerCS!, SceneTotalPoints.instance!.Tower!.Position);
        host.Run(4);
        Fight.Put(hero, middle);
        hands.Press(Key.Space);
        for (var i = 0; i < 40; i++)
        {
            Key[] skills = [Key.D1, Key.D3]; // his second is a run behind his shield
            var skill = skills[i % skills.Length];
            hands.Press(skill);
            host.Run(0.1f);
            hands.Release(skill);
            host.Run(0.4f);
            if (hero.isDie)
                break;
            Assert.True(Vector3.Distance(hero.Object.Position, middle) < 2, $"{Vector3.Distance(hero.Object.Position, middle)} paces away after {i} skills");
        }
    }
}
