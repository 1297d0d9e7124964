using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>Some waves of the first three chapters do something together, and there is something to do about it.</summary>
public sealed class CrowdActTests
{
    /// <summary>The arrow leads there, and blows from there have the others down: mostly one is enough. Nobody else's blow does, and on auto nothing of it happens.</summary>
    [Theory]
    [InlineData(101, 1, "gw_001")]
    [InlineData(103, 1, "gw_002")]
    [InlineData(103, 2, "gw_002")]
    [InlineData(105, 1, "gw_073")]
    [InlineData(107, 2, "gw_047")]
    [InlineData(109, 2, "gw_005", 1, true)]
    [InlineData(109, 1, "gw_001")]
    [InlineData(119, 1, "gw_001", 4)]
    [InlineData(201, 2, "gw_020")]
    [InlineData(205, 1, "gw_021")]
    [InlineData(209, 1, "gw_023")]
    [InlineData(117, 1, "gw_004")]
    [InlineData(211, 2, "gw_052")]
    [InlineData(217, 2, "gw_020")]
    [InlineData(215, 1, "gw_042", 2)]
    [InlineData(215, 2, "gw_042")]
    [InlineData(219, 1, "gw_052", 3)]
    [InlineData(301, 5, "gw_030")]
    [InlineData(303, 2, "gw_030")]
    [InlineData(305, 5, "gw_031", 3)]
    [InlineData(309, 4, "gw_030")]
    [InlineData(315, 5, "gw_031")]
    public void Blows_in_the_right_place_have_the_others_down(int level, int wave, string who, int blows = 1, bool areSkills = false)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, level, "yx_010, yx_013");
        var (scene, hero) = Meet(host, trial, wave);
        var friend = scene.players.Find(other => other != hero)!;
        host.Run(2.5f); // all have come, and one has seen them
        var (stand, meant) = (hero.Object.Position, friend);
        Strike(friend);
        host.Run(0.5f);
        Assert.NotNull(scene.Beckons);

        var (all, down) = (scene.enemy.ToArray(), new HashSet<CharacterState>());
        for (var n = 1; n <= blows && host.RunUntil(() => scene.Beckons != null, 3); n++)
        {
            var middle = scene.enemy.Aggregate(Vector3.Zero, static (sum, foe) => sum + foe.Object.Position) / scene.enemy.Count;
            Fight.Put(hero, stand);
            Strike(hero, foe => Fight.Put(hero, foe.Object.Position - Vector3.Normalize(BattleUtil.Flat(middle - foe.Object.Position)) * 0.6f));
            var others = all.Where(foe => foe != meant).ToArray();
            host.RunUntil(() =>
            {
                down.UnionWith(others.Where(IsDown));
                return false;
            }, n < blows ? 0.7f : 3);
        }

        Assert.True(down.Count >= 2, $"{down.Count} are down");

        void Strike(CharacterState by, Action<CharacterState>? goes = null)
        {
            var there = scene.Beckons!.Position;
            meant = scene.enemy.Where(foe => foe is { isDie: false, Invisible: false } && foe.GetMobaName() == who).MinBy(foe => BattleUtil.V3ToV2Dis(foe.Object.Position, there))!;
            goes?.Invoke(meant);
            Hit(by, meant, areSkills);
        }
    }

    /// <summary>It is the first thing that there is to see.</summary>
    [Fact]
    public void Whoever_only_watches_the_ball_game_stays_invited()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 101, "yx_010");
        var (scene, hero) = Meet(host, trial, 1);
        var health = hero.currentHp;
        host.Run(20);
        Assert.NotNull(scene.Beckons);
        Assert.Equal(health, hero.currentHp);
    }

    private static void Hit(CharacterState by, CharacterState foe, bool isSkill)
    {
        var blow = QvDataNodeTable<SkillNode>.GetSingleton().DataNodeList!.Values.First(row => row.types == 1 && row.alertedType == 0 && row.site > 0 == isSkill);
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, blow, by);
        worth!.skill_Damage = 1;
        foe.HitBy(blow, by, worth, false, true);
    }

    /// <summary>Crabs on a see-saw ask for somebody heavy.</summary>
    [Fact]
    public void Whoever_is_called_jumps_on_the_see_saw()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 117, "yx_010, yx_013");
        var (scene, hero) = Meet(host, trial, 2);
        host.Run(2.5f);
        var foes = scene.enemy.ToArray();
        Assert.DoesNotContain(foes, IsDown);
        hero.Summon = scene.players.Find(other => other != hero);
        Assert.True(host.RunUntil(() => foes.Count(IsDown) >= foes.Length - 1, 3)); // one carries it
    }

    /// <summary>Ants who are back with their melon push it at whoever it was before a skill may send them off.</summary>
    [Fact]
    public void Nobody_flies_off_before_they_have_had_their_go()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 105, "yx_010, yx_013");
        var (scene, hero) = Meet(host, trial, 1);
        host.Run(2.5f);
        Hit(hero, scene.enemy[0], isSkill: false);
        host.Run(3.5f); // they are up again
        var ants = scene.enemy.ToArray();
        UseSkill();
        Assert.DoesNotContain(ants, HasGone);

        var health = hero.currentHp;
        Assert.True(host.RunUntil(() => hero.currentHp < health, 8), "it runs over who stands there");
        UseSkill();
        Assert.All(ants, static ant => Assert.True(HasGone(ant)));

        void UseSkill()
        {
            hero.mCurSkillStatus = SkillStatus.skill1;
            Array.ForEach(ants, ant => Hit(hero, ant, isSkill: true));
        }

        static bool HasGone(CharacterState ant) => ant.GetComponent<FliesOff>() != null;
    }

    /// <summary>There nobody has to strike: whoever stands in the way of gulls, steers ants into a cake, jumps on a see-saw or runs into a trolley has them down.</summary>
    [Theory]
    [InlineData(101, 3)]
    [InlineData(107, 1)]
    [InlineData(105, 2)]
    [InlineData(117, 2)]
    [InlineData(119, 2)]
    [InlineData(203, 2)]
    [InlineData(311, 2)]
    [InlineData(317, 4)]
    public void Whoever_goes_where_the_arrow_leads_has_them_down(int level, int wave)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, level, "yx_010, yx_013");
        var (scene, hero) = Meet(host, trial, wave);
        var (foes, down) = (scene.enemy.ToArray(), new HashSet<CharacterState>());
        Assert.True(host.RunUntil(() =>
        {
            Follow();
            down.UnionWith(foes.Where(IsDown));
            return down.Count >= foes.Length - 1; // one carries the see-saw
        }, 12));
        if (level == 105)
        {
            Assert.True(host.RunUntil(() =>
            {
                Follow(); // the cake runs off with them
                return HomeBell.Current is { IsHeard: true };
            }, 15), "the bell at home hums, and they dance");
        }

        void Follow()
        {
            if (scene.Beckons is { } call && BattleUtil.Flat(call.Position - hero.Object.Position) is var way && way.Length() > 0.1f)
                Fight.Put(hero, hero.Object.Position + Vector3.Normalize(way) * Math.Min(way.Length(), 0.06f));
        }
    }

    /// <summary>Whoever shoots at the cake from the ants' backs is there: nobody sits on them and waits for what has been ticked off.</summary>
    [Fact]
    public void A_shot_at_the_cake_ends_the_ride_to_it()
    {
        const float far = 2.6f;
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 105, "yx_014, yx_013");
        var (scene, hero) = Meet(host, trial, 2);
        var foes = scene.enemy.ToArray();
        Assert.True(host.RunUntil(() =>
        {
            if (scene.Beckons is { } call)
                Fight.Put(hero, Maths.MoveTowards(hero.Object.Position, call.Position with { Y = hero.Object.Position.Y }, 0.06f));
            return foes.All(static foe => foe.Invisible);
        }, 12));
        var cake = scene.Beckons!;
        Fight.Put(hero, cake.Position with { Y = hero.Object.Position.Y } + Vector3.Normalize(BattleUtil.Flat(hero.Object.Position - cake.Position)) * far);
        host.Run(0.5f);
        hero.Object.FaceTo(cake.Position);
        hands.Press(Key.Space);
        Assert.True(host.RunUntil(() => foes.All(static foe => !foe.Invisible), 1.6f));
        hands.Release(Key.Space);
    }

    /// <summary>Who stands on the wrong side of the ball sends it into the wall, too. Kicked off before there is a wall it comes back: nobody has to look for it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_free_kick_ends_in_the_wall_from_wherever_it_is_taken(bool isEarly)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 101, "yx_010, yx_013");
        var (scene, hero) = Meet(host, trial, 3);
        host.Run(isEarly ? 0 : 0.5f);
        var (foes, down) = (scene.enemy.ToArray(), new HashSet<CharacterState>());
        var middle = foes.Aggregate(Vector3.Zero, (sum, foe) => sum + foe.Object.Position / foes.Length);
        Fight.Put(hero, Maths.MoveTowards(scene.Beckons!.Position, middle, 0.5f));
        Assert.True(host.RunUntil(() =>
        {
            if (isEarly)
                Fight.Put(hero, Maths.MoveTowards(hero.Object.Position, scene.Beckons?.Position ?? hero.Object.Position, 0.06f));
            down.UnionWith(foes.Where(IsDown));
            return down.Count >= foes.Length - 1; // not the gull
        }, isEarly ? 6 : 2));
    }

    /// <summary>A sword goes up to the pinwheel for that, an arrow reaches it. One tap is enough.</summary>
    [Theory]
    [InlineData("yx_010", true)]
    [InlineData("yx_010", false)]
    [InlineData("yx_015", true)]
    public void An_attack_turns_the_pinwheel(string model, bool isHeld)
    {
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 103, model);
        var (scene, _) = Meet(host, trial, 2);
        host.Run(isHeld ? 0 : 2); // one sees what it is about
        hands.Press(Key.Space);
        host.Run(0.1f);
        if (!isHeld)
            hands.Release(Key.Space);
        Assert.True(host.RunUntil(() => scene.enemy.Exists(IsDown), 6));
    }

    private static bool IsDown(CharacterState foe) => foe == null || foe.isDie || foe.GetComponent<FliesOff>() != null || foe.DamagePercent > 1 || !GameLibrary.CanControlSwitch(foe.pm);

    /// <summary>The first ones of the first night share a bed: two knocks don't get them out of it, however many feel them, and they have all night.</summary>
    [Fact]
    public void Who_sleeps_gets_up_at_the_third_knock()
    {
        const int firstNight = 10000;
        using var host = TestGame.Start(EngineRoom.ForUnits);
        using var trial = new LevelTrial(host, firstNight, "yx_010 10");
        trial.Scene.RunTime();
        var (sleepers, hero) = (trial.Scene.enemy, CharacterManager.playerCS!);
        host.Run(1);
        Assert.Equal(3, sleepers.Count);
        Fight.Put(hero, sleepers[0].Object.Position + Vector3.UnitX * 2);
        host.Run(30);
        for (var knocks = 0; knocks < 3; knocks++)
        {
            Assert.All(sleepers, static one => Assert.False(one.RecieveControl));
            sleepers.ForEach(one => one.OnBeAttack?.Invoke(hero));
            host.Run(1);
        }

        Assert.All(sleepers, static one => Assert.True(one.RecieveControl));
    }

    /// <summary>The player's own hero stands before the foes of a wave, and the arrow tells of them.</summary>
    private static (SceneDungeons Scene, CharacterState Hero) Meet(Host host, LevelTrial trial, int wave)
    {
        trial.Scene.RunTime();
        var scene = Assert.IsType<SceneDungeons>(trial.Scene);
        var hero = CharacterManager.playerCS!;
        hero.pm!.isAutoMode = false;
        hero.maxHp = hero.currentHp = 10_000_000;
        Assert.True(host.RunUntil(() =>
        {
            if (scene.indexSpawn < wave)
                scene.enemy.ToList().ForEach(static foe => foe.Hp(foe.maxHp, HUDType.DamagePlayer, false, null, false));
            else if (scene.enemy.Find(static foe => !foe.isDie) is { } one && !BattleUtil.ReachPos(one, hero, 6))
                Fight.Put(hero, Maths.MoveTowards(one.Object.Position, hero.Object.Position, 3));
            return scene.indexSpawn == wave && scene.Beckons != null;
        }, 30));
        return (scene, hero);
    }
}
