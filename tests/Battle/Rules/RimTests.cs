using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Red ground hurts who stands on it, and nobody at its rim.</summary>
public sealed class RimTests : IDisposable
{
    private const long RedCircle = 306000041;
    private const int Usual = 305;

    private readonly InputDevice hands = new();
    private readonly Host host;

    public RimTests() => host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);

    public void Dispose() => host.Dispose();

    /// <summary>Until a guest's own game has ended: whoever sets one foot off each red is never hit, and is called off it for longer than it can hit them.</summary>
    [Theory]
    [InlineData(103)]
    [InlineData(107)]
    [InlineData(111)]
    [InlineData(113)]
    [InlineData(117)]
    [InlineData(119)]
    [InlineData(203)]
    [InlineData(207)]
    [InlineData(211)]
    [InlineData(213)]
    [InlineData(217)]
    public void A_foot_outside_is_outside(int level)
    {
        using var fight = new Fight(running: host);
        var before = GameLibrary.dungeonId;
        GameLibrary.dungeonId = level;
        var hero = fight.Add("yx_010", 1, 10);
        hero.maxHp = hero.currentHp = 10_000_000;
        CharacterManager.GetOrCreate().SetMainHero(hero);
        var guest = fight.Add("boss_023", 0, 10);
        fight.GiveMind(guest);
        host.Run(1);
        guest.SetCurrentHp((int)(guest.maxHp * 0.6f));
        var (mind, steps, hits, hasBegun) = (guest.GetComponent<Boss_AI>()!, 0, new List<string>(), false);
        for (var end = Time.Seconds + 40; (!hasBegun || mind.IsAway) && Time.Seconds < end;)
        {
            hasBegun |= mind.IsAway;
            if (level == 117)
                mind.Meet(); // the tide: until then nothing is red
            guest.OnBeAttack?.Invoke(hero);
            if (EffectBossWarn.Exposes(hero) && AtRim(hero) is { } rim)
            {
                steps++;
                Fight.Put(hero, rim);
                Assert.True(EffectBossWarn.IsMarkedFor(hero, rim));
            }

            host.Frame();
            if (hero.currentHp < hero.maxHp)
                hits.Add($"{mind.Does} at {Time.Seconds - end + 40:0.0} s");
            hero.currentHp = hero.maxHp;
        }

        GameLibrary.dungeonId = before;
        Assert.Empty(hits);
        Assert.True(hasBegun && steps > 0);
    }

    /// <summary>The nearest place with one foot off it.</summary>
    private static Vector3? AtRim(CharacterState hero)
    {
        const float step = 0.05f, furthest = 8;
        var here = hero.Object.Position;
        for (var far = step; far < furthest; far += step)
        {
            for (var turn = 0; turn < 360; turn += 30)
            {
                Fight.Put(hero, here + Maths.Towards(turn, far));
                var isFree = !EffectBossWarn.Exposes(hero) && EffectBossWarn.IsMarkedFor(hero, hero.Object.Position);
                var place = hero.Object.Position;
                Fight.Put(hero, here);
                if (isFree)
                    return place;
            }
        }

        return null;
    }

    /// <summary>Beside red ground the key leads nobody onto it, and on it nobody off it, held or tapped.</summary>
    [Theory]
    [InlineData("yx_010", true, 0.1f)]
    [InlineData("yx_010", false, 0.1f)]
    [InlineData("yx_010", true, -0.1f)]
    [InlineData("yx_010", false, -0.1f)]
    [InlineData("yx_009", true, 0.1f)]
    [InlineData("yx_011", false, 0.1f)]
    public void No_blow_carries_anybody_over_the_rim(string model, bool isHeld, float beside)
    {
        const float wide = 1.6f, tap = 0.2f;
        UiRoot.Make();
        using var level = new LevelTrial(host, Usual, model + " 10");
        var (hero, foe) = Begin(level);
        var home = hero.Object.Position;
        Fight.Put(foe, home + new Vector3(0, 0, wide + beside + 0.3f));
        hero.Object.AddComponent<EffectBossWarn>().Init(AISkillHandler.GetNode(RedCircle)!, foe, home + new Vector3(0, 0, wide + beside), 9, size: new Vector2(wide));
        host.Run(0.2f);
        var isOnIt = EffectBossWarn.Awaits(hero);
        Assert.Equal(beside < 0, isOnIt);
        for (var end = Time.Seconds + 4; Time.Seconds < end;)
        {
            hands.Press(Key.Space);
            host.Run(tap);
            if (!isHeld)
                hands.Release(Key.Space);
            host.Run(tap);
            Assert.True(isOnIt == EffectBossWarn.Awaits(hero), $"{Vector3.Distance(home, hero.Object.Position):0.00} paces in {hero.mCurSkillStatus}");
        }
    }

    /// <summary>Rowan runs behind his shield, whoever stands beyond: no further than to the rim.</summary>
    [Fact]
    public void No_skill_carries_anybody_over_the_rim()
    {
        const float wide = 1.2f, ahead = 1;
        UiRoot.Make();
        using var level = new LevelTrial(host, Usual, "yx_010 10");
        var (hero, foe) = Begin(level);
        var home = hero.Object.Position;
        Fight.Put(foe, home + new Vector3(0, 0, wide + ahead));
        hero.Object.AddComponent<EffectBossWarn>().Init(AISkillHandler.GetNode(RedCircle)!, foe, home + new Vector3(0, 0, wide + ahead), 9, size: new Vector2(wide));
        host.Run(0.2f);
        host.Tap(hands, Key.D2);
        var far = 0f;
        Assert.False(host.RunUntil(() =>
        {
            far = MathF.Max(far, hero.Object.Position.Z - home.Z);
            return EffectBossWarn.Awaits(hero);
        }, 2));
        Assert.True(far > ahead / 2, $"{far} paces");
    }

    /// <summary>Siskin leaps out of the picture: what comes by meanwhile meets nobody, and afterwards it does.</summary>
    [Fact]
    public void Who_is_up_in_the_air_is_not_hit()
    {
        const long arrow = 301001501;
        UiRoot.Make();
        using var level = new LevelTrial(host, Usual, "yx_015 10");
        var (hero, foe) = Begin(level);
        Fight.Put(foe, hero.Object.Position + new Vector3(0, 0, 2));
        host.Run(0.2f);
        host.Tap(hands, Key.D4);
        Assert.True(host.RunUntil(() => hero.LastCast.Skill is { GoesUp: true }, 2));
        for (var end = Time.Seconds + 0.9f; Time.Seconds < end; host.Run(0.1f))
            Assert.Equal(0, Lost());
        host.Run(1.5f);
        Assert.True(Lost() > 0);

        long Lost()
        {
            var (before, blow, worth) = (hero.currentHp, AISkillHandler.GetNode(arrow)!, foe.CharData);
            GameLibrary.SetSkillDamageCharaData(ref worth, blow, foe);
            hero.HitBy(blow, foe, worth!, isNeedSetFix: true, isBindEffect: false);
            return before - hero.currentHp;
        }
    }

    /// <summary>A dodge that gets its hero off red ground, unhurt, is ready again in half of its time.</summary>
    [Fact]
    public void Who_is_good_at_dodging_dodges_again_soon()
    {
        UiRoot.Make();
        using var level = new LevelTrial(host, Usual, "yx_010 10");
        var (hero, foe) = Begin(level);
        var home = hero.Object.Position;
        float[] left = [Dodge(isOnRed: true), Dodge(isOnRed: false)];
        Assert.InRange(left[0], 0, left[1] * 0.6f);

        float Dodge(bool isOnRed)
        {
            var dodge = FightTouch._instance!.GetSkillBtn(2)!;
            dodge.ResetCD(0);
            Fight.Put(hero, home);
            if (isOnRed)
                foe.Object.AddComponent<EffectBossWarn>().Init(AISkillHandler.GetNode(RedCircle)!, foe, home, 1.2f, size: new Vector2(1));
            host.Run(0.5f);
            Assert.Equal(isOnRed, EffectBossWarn.Awaits(hero));
            host.Tap(hands, Key.D2);
            host.Run(2);
            return dodge.CD;
        }
    }

    /// <summary>Whoever leaves red ground at the last moment has their skills ready sooner; who leaves it early, or only stands there, hasn't.</summary>
    [Theory]
    [InlineData(0.2f, false)]
    [InlineData(0.85f, true)]
    [InlineData(9, false)]
    public void The_last_moment_wakes_ones_skills(float waits, bool isRewarded)
    {
        const float lands = 1.4f, sooner = 4;
        UiRoot.Make();
        using var level = new LevelTrial(host, Usual, "yx_010 10");
        var (hero, foe) = Begin(level);
        var skill = FightTouch._instance!.GetSkillBtn(3)!;
        skill.StartCd();
        var (before, since) = (skill.CD, Time.Seconds);
        foe.Object.AddComponent<EffectBossWarn>().Init(AISkillHandler.GetNode(RedCircle)!, foe, hero.Object.Position, lands, size: new Vector2(1));
        host.Run(Math.Min(waits, lands));
        if (waits < lands)
            hands.Press(Key.S);
        host.Run(lands - Math.Min(waits, lands) + 1);
        hands.Release(Key.S);
        Assert.Equal(isRewarded, before - skill.CD > Time.Seconds - since + sooner);
    }

    /// <summary>Whoever has seen red ground for a moment has time to walk out of its middle: what comes down too soon for that is smaller.</summary>
    [Theory]
    [InlineData(1, 1.4f, 1)]
    [InlineData(2.5f, 1.4f, 0)]
    [InlineData(1.5f, 1, 0)]
    public void Red_ground_can_be_left_on_foot(float wide, float lands, float stays)
    {
        const float sees = 0.45f;
        using var level = new LevelTrial(host, Usual, "yx_010 10");
        var (hero, foe) = Begin(level);
        var mark = foe.Object.AddComponent<EffectBossWarn>();
        mark.Init(AISkillHandler.GetNode(RedCircle)!, foe, hero.Object.Position, lands, lands: static _ => { }, size: new Vector2(wide));
        Assert.True(sees + mark.WayOut / hero.moveSpeed < lands, $"{mark.WayOut} paces in {lands} s");
        Assert.True(stays == 0 ? mark.WayOut < wide : mark.WayOut == stays);
    }

    /// <summary>No blow comes from nobody: whoever flies off takes their red ground along. Only what they have thrown comes down all the same.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Red_ground_goes_with_whoever_made_it(bool isThrown)
    {
        using var level = new LevelTrial(host, Usual, "yx_010 10");
        var ((hero, foe), landed) = (Begin(level), false);
        var mark = new SceneObject("Mark", EffectManager.EffectNip).AddComponent<EffectBossWarn>();
        mark.Outlives = isThrown;
        mark.Init(AISkillHandler.GetNode(RedCircle)!, foe, hero.Object.Position, 0.6f, lands: _ => landed = true, size: new Vector2(1));
        FliesOff.Begin(foe, hero, Vector3.UnitX);
        host.Run(0.7f);
        Assert.Equal(isThrown, landed);
    }

    /// <summary>A hero whom nobody can beat, and one foe who only stands there.</summary>
    private (CharacterState Hero, CharacterState Foe) Begin(LevelTrial level)
    {
        host.Run(0.5f);
        var (hero, foe) = (CharacterManager.playerCS!, level.Scene.enemy[0]);
        hero.maxHp = hero.currentHp = foe.maxHp = foe.currentHp = 1_000_000_000;
        foe.GetComponent<Monster_AI>()!.Enabled = false;
        foreach (var other in level.Scene.enemy.Skip(1))
            Fight.Put(other, hero.Object.Position + new Vector3(500, 0, 0));
        return (hero, foe);
    }
}
