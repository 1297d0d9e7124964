/*
 * Casts skills straight through a hero's emission and checks what their effects hit and what they
 * leave behind. Pair and Foe set up units whose scripts are switched off, so that nothing happens
 * but what a test asks for; Cast plays the effect and returns its object, and WorthOfHits listens
 * to the damage that reaches a unit. The tests then run the host for a while and look at the
 * effect pool, the count of hits or the trap queue. A listener has to be attached before the cast,
 * or it misses hits that land at once.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What casts become in the world, whom that hits, and that nothing of it stays.</summary>
public sealed class EffectTests : IDisposable
{
    private readonly Host host = TestGame.Start(new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());
    private readonly LogLines log = new();
    private readonly Fight fight;

    public EffectTests() => fight = new Fight(running: host);

    public void Dispose()
    {
        fight.Dispose();
        log.Dispose();
        host.Dispose();
    }

    /// <summary>One cast of each kind; what it ends with, and then again with the same object out of the pool.</summary>
    [Theory]
    [InlineData("yx_010", "attack1", 1)]
    [InlineData("yx_009", "attack1", 1)]
    [InlineData("yx_021", "skill1", 1)]
    [InlineData("yx_009", "skill2", 1)]
    [InlineData("yx_002", "skill3", 0)]
    [InlineData("yx_014", "skill2", 3)]
    [InlineData("yx_013", "skill4", 5)]
    [InlineData("yx_010", "skill1", 1)]
    [InlineData("yx_002", "skill1", 3)]
    [InlineData("yx_014", "skill1", 2)]
    [InlineData("yx_015", "skill3", 1)]
    [InlineData("yx_023", "skill3", 3)]
    [InlineData("yx_004", "skill4", 3)]
    [InlineData("yx_012", "skill4", 2)]
    [InlineData("yx_030", "skill4", 2)]
    [InlineData("yx_008", "skill1", 1)]
    [InlineData("yx_042", "skill2", 1)]
    [InlineData("yx_010", "skill2", 2)]
    [InlineData("yx_012", "skill1", 1)]
    [InlineData("yx_013", "skill2", 1)]
    [InlineData("yx_024", "skill3", 1)]
    [InlineData("yx_025", "skill2", 1)]
    [InlineData("yx_033", "skill1", 1)]
    [InlineData("yx_040", "skill4", 0)]
    [InlineData("yx_027", "skill4", 2)]
    [InlineData("yx_004", "skill3", 1)]
    public void However_a_cast_ends_nothing_of_it_reaches_the_next(string model, string key, int hits)
    {
        // First ending: the target takes a hit of its whole health shortly after the cast, and by
        // the end no effect may be left in the scene.
        var (hero, first) = Pair(model);
        var effect = Cast(hero, key, first);
        host.Run(0.05f);
        first.Hp(first.maxHp, HUDType.DamagePlayer, false, null, false);
        host.Run(9);
        Assert.Empty(EffectManager.EffectNip.Children);

        // Second ending: now the caster takes the hit of his whole health. The effect has to rest
        // in the pool and be rid of its track component right away, with no frame run in between.
        Cast(hero, key, Foe());
        host.Run(0.05f);
        hero.Hp(hero.maxHp, HUDType.DamagePlayer, false, null, false);
        Assert.True(EffectPool.Instance.Pool.IsResting(effect) && effect.GetComponent<EffectTrackBase>() == null);
        host.Run(4);

        var (next, target) = Pair(model);
        var struck = 0;
        target.OnAttackDmg += (_, _, _) => struck++;
        // The third cast has to get the very object that went through both endings, or the count
        // of hits below would prove nothing about reuse.
        Assert.Same(effect, Cast(next, key, target));
        host.Run(0.1f);
        // The hero's scripts are off, so the moment of the blow is given by hand.
        next.HitAction(key);
        host.Run(9);
        Assert.Equal(hits, struck);
        Assert.Empty(EffectManager.EffectNip.Children);

        Cast(next, key, target);
        // Hits that land within the cast itself are fair and are counted before the scene changes.
        // Any that come later, from an effect that outlived its scene, make the two numbers
        // differ.
        var atOnce = struck;
        World.Current.ChangeScene("Elsewhere", null);
        host.Run(9);
        Assert.Equal(atOnce, struck);
        Assert.True(log.Errors.Count == 0, string.Join('\n', log.Errors.Distinct()));
    }

    [Fact]
    public void A_blow_is_gone_in_the_frame_in_which_its_caster_loses_control()
    {
        var (hero, foe) = Pair("yx_010");
        var effect = Cast(hero, "attack1", foe);
        hero.pm!.SetControlSwitch(true);
        // One frame is all the effect gets to return to the pool after control is taken from its
        // caster.
        host.Frame();
        Assert.True(EffectPool.Instance.Pool.IsResting(effect));
    }

    /// <summary>20% more for each pace, up to the row's flight; a share for each beat.</summary>
    [Fact]
    public void Missiles_grow_on_their_way_and_beats_have_their_shares()
    {
        var (hero, foe) = Pair("yx_021");
        var row = hero.CharData!.attrNode!.skills.First(skill => skill!.skill_type == SkillCastType.TrackSkill)!;
        // The test overwrites three values of the row and puts them back before it asserts, so
        // that a failed assertion doesn't leave them changed.
        var (range, speed, reach) = (row.range_type, row.flight_speed, row.max_fly);
        (row.range_type, row.flight_speed, row.max_fly) = (rangeType.boost, 6, 2);
        // The foe stands 3.5 away, further than the flight of 2 that counts, so the growth has to
        // stop on the way.
        Fight.Put(foe, hero.Object.Position + hero.Object.Forward * 3.5f);
        var worth = WorthOfHits(foe);
        Cast(hero, "skill" + row.site, foe);
        host.Run(3);
        (row.range_type, row.flight_speed, row.max_fly) = (range, speed, reach);
        // A flight of 2 at 20% each gives 1 + 2 * 0.2 = 1.4 times the plain value; without the
        // limit, 3.5 paces would give about 1.7. Single also demands that the missile hits just
        // once.
        Assert.Equal(1.4f, Assert.Single(worth) / row.GetSkillBattleValue(hero.CharData), 0.02f);

        var (difa, other) = Pair("yx_013");
        var beats = EffectEmission.GetSkillNodeByKey("skill4", difa)!;
        var shares = beats.damage_ratio;
        beats.damage_ratio = [1, 1.5f, 2, 0.5f, 1];
        worth = WorthOfHits(other);
        Cast(difa, "skill4", other);
        host.Run(3);
        beats.damage_ratio = shares;
        // Each hit divided by the plain value of the skill gives back its share, so five beats
        // have to arrive, in the order of the array.
        Assert.Equal([1, 1.5f, 2, 0.5f, 1], worth.Select(value => MathF.Round(value / beats.GetSkillBattleValue(difa.CharData), 2)));
    }

    /// <summary>
    /// The angle is the whole opening, half of it to each side: 60 reaches 30 each way, so 25 is
    /// seen and 35 isn't. A negative one opens backwards: with -90, a point at 150 is 30 off
    /// straight behind and within 45, while one at 120 is 60 off. Zero sets no limit.
    /// </summary>
    [Theory]
    [InlineData(0, 120, true)]
    [InlineData(60, 25, true)]
    [InlineData(60, 35, false)]
    [InlineData(-90, 150, true)]
    [InlineData(-90, 120, false)]
    public void Rows_open_an_angle_ahead_or_behind(float angle, float at, bool isSeen) =>
        Assert.Equal(isSeen, GroundView.Sees(Vector3.One, Vector3.UnitZ, Vector3.One + Vector3.Transform(Vector3.UnitZ, Maths.Turn(new Vector3(0, at, 0))), angle));

    [Fact]
    public void Six_hives_stand_at_most_and_burst_under_foes_alone()
    {
        var (honora, foe) = Pair("yx_038");
        var traps = new List<SceneObject>();
        Fight.Put(foe, new Vector3(0, 0, -3));
        for (var i = 0; i < 7; i++)
        {
            traps.Add(Cast(honora, "skill2", null));
            host.Run(0.1f);
        }

        // Seven are cast and the queue holds the last six in the order of casting, so the oldest
        // had to make room.
        Assert.Equal(traps.Skip(1), GameLibrary.Instance().trap_queue);
        var health = foe.currentHp;
        // The caster steps on a trap first and all six must remain; only then is the foe put
        // there, which costs it health and empties the whole queue.
        honora.Object.Position = traps[1].Position;
        host.Run(0.1f);
        Assert.Equal(6, GameLibrary.Instance().trap_queue.Count);
        foe.Object.Position = traps[1].Position;
        host.Run(0.1f);
        Assert.True(foe.currentHp < health && GameLibrary.Instance().trap_queue.Count == 0);
    }

    /// <summary>A hero and a strong foe, face to face, who do nothing by themselves.</summary>
    private (CharacterState Hero, CharacterState Foe) Pair(string model)
    {
        var hero = fight.Add(model, side: 1);
        hero.DisableScripts(false);
        // Hero and foe stand 0.9 apart on the Z axis, the hero looking along it, so casts that go
        // straight ahead meet the foe.
        Fight.Put(hero, new Vector3(0, 0, -0.4f));
        hero.Object.LookAt(hero.Object.Position + Vector3.UnitZ);
        return (hero, Foe());
    }

    private CharacterState Foe()
    {
        var foe = fight.Add("boss_001", side: 0);
        foe.DisableScripts(false);
        Fight.Put(foe, new Vector3(0, 0, 0.5f));
        // So much health keeps the foe alive through many hits, and a test that wants it dead
        // takes maxHp from it.
        foe.maxHp = foe.currentHp = 1_000_000;
        host.Run(0.1f);
        return foe;
    }

    private static SceneObject Cast(CharacterState hero, string key, CharacterState? target)
    {
        hero.SetAttackTargetTo(target);
        // The effect is played directly, without the animation that would lead to it. Without a
        // target both calls get null, as for traps that are laid on the ground.
        hero.emission!.PlayAttackEffect(key, target.Alive()?.Object, null);
        return hero.emission.et!.Object;
    }

    /// <summary>What each cast that reaches a unit is worth, before armour.</summary>
    private static List<float> WorthOfHits(CharacterState unit)
    {
        // The list is returned empty and fills as hits arrive, so callers read it after they have
        // run the host.
        var worth = new List<float>();
        unit.tdHeroAddSkillDamage += (_, damage) => worth.Add(damage);
        return worth;
    }
}
