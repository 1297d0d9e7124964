/*
 * Casts skills straight through a unit's emission and watches the objects they become, the hits
 * they deal and what remains afterwards. Pair sets up a hero and a strong foe, Cast makes the
 * effect without the movement that normally leads to it, and PlayMoments supplies the signals such
 * a movement would give. Live effects hang below EffectManager.EffectNip, so an empty list of
 * children there means that nothing is left. Some tests change rows of the skill table for a
 * moment; these rows outlast the unit, so the old values are put back before the assertions.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What casts become in the world, whom that hits, and that nothing of it stays.</summary>
public sealed class EffectTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly LogLines log = new();
    private readonly Fight fight;

    public EffectTests() => fight = new Fight(running: host);

    /// <summary>
    /// Taken down in the reverse order of construction: the fight runs on the host, so the host
    /// goes last.
    /// </summary>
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
    [InlineData("yx_030", "skill2", 5)]
    [InlineData("yx_030", "skill1", 1)]
    [InlineData("yx_031", "skill2", 1)]
    [InlineData("yx_017", "skill1", 5)]
    [InlineData("yx_005", "skill1", 1)]
    [InlineData("yx_016", "skill3", 1)]
    [InlineData("yx_020", "skill1", 1)]
    [InlineData("yx_018", "skill4", 1)]
    [InlineData("yx_034", "skill1", 1)]
    [InlineData("yx_028", "skill1", 1)]
    [InlineData("yx_039", "skill1", 1)]
    [InlineData("yx_006", "skill3", 1)]
    [InlineData("boss_019", "skill2", 1)]
    [InlineData("yx_031", "skill1", 3)]
    [InlineData("yx_027", "skill1", 2)]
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
    [InlineData("yx_010", "skill2", 4)]
    [InlineData("yx_012", "skill1", 1)]
    [InlineData("yx_013", "skill2", 1)]
    [InlineData("yx_024", "skill3", 1)]
    [InlineData("yx_025", "skill2", 1)]
    [InlineData("yx_033", "skill1", 1)]
    [InlineData("yx_040", "skill4", 1)]
    [InlineData("yx_027", "skill4", 4)]
    [InlineData("yx_004", "skill3", 1)]
    public void However_a_cast_ends_nothing_of_it_reaches_the_next(string model, string key, int hits)
    {
        // Round one: the target dies while the cast is in the air. Everything the cast has made is
        // remembered in known, and after 9 seconds all of it must have left the scene.
        var (hero, first) = Pair(model);
        var known = new HashSet<SceneObject> { Cast(hero, key, first) };
        host.Run(0.05f);
        Kill(first);
        known.UnionWith(EffectManager.EffectNip.Children);
        host.Run(9);
        Assert.Empty(EffectManager.EffectNip.Children);

        // Round two: the caster dies instead. His effect must lose its behaviour at once, before
        // another frame runs.
        var second = Foe();
        var effect = Cast(hero, key, second);
        known.Add(effect);
        host.Run(0.05f);
        known.UnionWith(EffectManager.EffectNip.Children);
        Kill(hero);
        Assert.True(effect.GetComponent<EffectTrackBase>() == null);
        Kill(second);
        host.Run(4);

        var (next, target) = Pair(model);
        var struck = 0;
        target.OnAttackDmg += (_, _, _) => struck++;
        // Round three must get an object seen in the first two, otherwise the test wouldn't show
        // that a used one comes back clean.
        Assert.Contains(Cast(next, key, target), known);
        // Some casts strike only on these signals, so without them the count of hits could fall
        // short.
        PlayMoments(next, key);
        host.Run(9);
        // The hits in the table are those on this round's target alone; a leftover of an earlier
        // round would raise the number.
        Assert.Equal(hits, struck);
        Assert.Empty(EffectManager.EffectNip.Children);

        Cast(next, key, target);
        // Round four: the scene changes right after the cast. Hits dealt within the call itself
        // are allowed for, but none may follow.
        var atOnce = struck;
        World.Current.ChangeScene("Elsewhere", null);
        host.Run(9);
        Assert.Equal(atOnce, struck);
        Assert.True(log.Errors.Count == 0, string.Join('\n', log.Errors.Distinct()));
    }

    [Fact]
    public void States_of_a_zone_last_as_long_as_one_stands_in_it()
    {
        var (hero, foe) = Pair("yx_023");
        Cast(hero, "skill3", foe);
        host.Run(0.1f);
        Assert.NotNull(SlowOf(foe));
        // At z = 4 the foe is outside the zone; the slowness has to go within a tenth of a second,
        // not when its own time runs out.
        Fight.Put(foe, new Vector3(0, 0, 4));
        host.Run(0.1f);
        Assert.Null(SlowOf(foe));

        static SkillBuff? SlowOf(CharacterState unit) => SkillBuffManager.GetInst().GetSkillBuffByCsAndBuffType(unit, (long)SkillBuffType.Slow);
    }

    [Fact]
    public void A_charge_that_is_cut_short_gives_the_hero_back()
    {
        var (hero, foe) = Pair("yx_033");
        // At 3 paces the charge is still under way after 0.1 seconds, so the next check finds the
        // hero unable to move by himself.
        Fight.Put(foe, new Vector3(0, 0, 3));
        Cast(hero, "skill1", foe);
        host.Run(0.1f);
        Assert.False(hero.pm!.CanMoveState());
        // Half a second of dizziness breaks the charge. After 2 seconds he must be free again and
        // the foe unhurt, so the charge was dropped and not resumed.
        SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Dizzy, 0.5f, hero, null, null, 1, true);
        host.Run(2);
        Assert.True(hero.pm!.NormalState() && foe.currentHp == foe.maxHp);
    }

    /// <summary>As wide as the blow reaches; who leaves it in time isn't hit. Whoever falls takes the warning along.</summary>
    [Theory]
    [InlineData("skill1")]
    [InlineData("skill2")]
    public void Foes_warn_where_their_blow_lands(string key)
    {
        var (hero, boss) = Pair("yx_010");
        // A second hero, who will step into the marked place after the warning has begun.
        var late = fight.Add("yx_003", side: 1);
        late.DisableScripts(false);
        var place = hero.Object.Position;
        var row = EffectEmission.GetSkillNodeByKey(key, boss)!;
        boss.SetAttackTargetTo(hero);
        boss.Object.AddComponent<EffectBossWarn>().Init(row, boss);
        host.Run(0.1f);
        var warning = Assert.Single(EffectManager.EffectNip.Children);
        var edge = warning.LocalScale.X;
        // The mark's scale is its reach, and it may exceed the row's by half a pace at most.
        Assert.InRange(edge, row.aoe_long, row.aoe_long + 0.5f);
        Assert.Equal(0, Vector3.Distance(place, warning.Position), 0.01f);
        // The target steps 0.02 beyond the edge while the other takes his place. The blow must hit
        // where the warning lies, not whom it was aimed at.
        Fight.Put(hero, place - new Vector3(0, 0, edge + 0.02f));
        Fight.Put(late, place);
        Cast(boss, key, hero);
        PlayMoments(boss, key);
        host.Run(3);
        Assert.True(hero.currentHp == hero.maxHp && late.currentHp < late.maxHp);

        // The same component is started again, and one frame after its owner's death the mark must
        // be gone.
        boss.GetComponent<EffectBossWarn>()!.Init(row, boss);
        Kill(boss);
        host.Frame();
        Assert.Empty(EffectManager.EffectNip.Children);
    }

    /// <summary>What an earlier warning has begun doesn't end the next one before its time.</summary>
    [Fact]
    public void A_warning_that_begins_anew_has_all_of_its_time()
    {
        var (hero, boss) = Pair("yx_010");
        var row = EffectEmission.GetSkillNodeByKey("skill1", boss)!;
        var (mark, landed) = (boss.Object.AddComponent<EffectBossWarn>(), 0);
        mark.Init(row, boss, hero.Object.Position, 1.5f, null, _ => landed++);
        host.Run(1);
        // Begun anew at 1.0, the warning ends at 2.5. At 2.0 the first one's end at 1.5 has
        // passed, yet nothing may have landed; at 2.7 exactly one landing is counted, so the first
        // never reports.
        mark.Init(row, boss, hero.Object.Position, 1.5f, null, _ => landed++);
        host.Run(1);
        Assert.Equal((0, false), (landed, mark.IsFree));
        host.Run(0.7f);
        Assert.Equal((1, true), (landed, mark.IsFree));
    }

    [Fact]
    public void A_blow_is_gone_in_the_frame_in_which_its_caster_loses_control()
    {
        var (hero, foe) = Pair("yx_010");
        var effect = Cast(hero, "attack1", foe);
        // Control is taken from the hero straight after the cast; a single frame later the effect
        // must already rest in the pool.
        hero.pm!.SetControlSwitch(true);
        host.Frame();
        Assert.True(EffectPool.Instance.Pool.IsResting(effect));
    }

    /// <summary>20% more for each pace, up to the row's flight; a share for each beat.</summary>
    [Fact]
    public void Missiles_grow_on_their_way_and_beats_have_their_shares()
    {
        var (hero, foe) = Pair("yx_021");
        var row = hero.CharData!.attrNode!.skills.First(skill => skill!.skill_type == SkillCastType.TrackSkill)!;
        // The row's own values are kept here and put back after the run, before the assertion, so
        // that a failure doesn't leave the changed row to other tests.
        var (range, speed, reach) = (row.range_type, row.flight_speed, row.max_fly);
        (row.range_type, row.flight_speed, row.max_fly) = (rangeType.boost, 6, 2);
        // The foe stands 3.5 paces off, beyond the flight of 2, so the limit counts: 1 + 2 * 0.2 =
        // 1.4 times the plain value, where growth over the whole way would give about 1.7.
        Fight.Put(foe, hero.Object.Position + hero.Object.Forward * 3.5f);
        var worth = WorthOfHits(foe);
        Cast(hero, "skill" + row.site, foe);
        host.Run(3);
        (row.range_type, row.flight_speed, row.max_fly) = (range, speed, reach);
        Assert.Equal(1.4f, Assert.Single(worth) / row.GetSkillBattleValue(hero.CharData), 0.02f);

        var (difa, other) = Pair("yx_013");
        var beats = EffectEmission.GetSkillNodeByKey("skill4", difa)!;
        var shares = beats.damage_ratio;
        // Unequal shares show that each beat takes its own entry, in order.
        beats.damage_ratio = [1, 1.5f, 2, 0.5f, 1];
        worth = WorthOfHits(other);
        Cast(difa, "skill4", other);
        host.Run(3);
        beats.damage_ratio = shares;
        // Dividing by the plain battle value leaves the shares; rounding to two places absorbs the
        // error of the floats.
        Assert.Equal([1, 1.5f, 2, 0.5f, 1], worth.Select(value => MathF.Round(value / beats.GetSkillBattleValue(difa.CharData), 2)));
    }

    /// <summary>
    /// The angle is the full opening: 60 reaches 30 to each side, so 25 is seen and 35 isn't. A
    /// negative one opens backwards: -90 covers 45 to each side of 180, so 150 is seen and 120
    /// isn't. Zero sees all round.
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
        // Out of the way, so that no hive bursts while they are being laid.
        Fight.Put(foe, new Vector3(0, 0, -3));
        for (var i = 0; i < 7; i++)
        {
            traps.Add(Cast(honora, "skill2", null));
            host.Run(0.1f);
        }

        // Seven were laid, but the queue holds the last six in order: the oldest gave way to the
        // seventh.
        Assert.Equal(traps.Skip(1), GameLibrary.Instance().trap_queue);
        var health = foe.currentHp;
        // Their owner stands on one first, and all six must remain. Only when the foe takes the
        // same place is he hurt, and then the whole queue empties.
        honora.Object.Position = traps[1].Position;
        host.Run(0.1f);
        Assert.Equal(6, GameLibrary.Instance().trap_queue.Count);
        foe.Object.Position = traps[1].Position;
        host.Run(0.1f);
        Assert.True(foe.currentHp < health && GameLibrary.Instance().trap_queue.Count == 0);
    }

    [Fact]
    public void Honora_is_where_her_queen_is_when_the_skill_is_pressed_again()
    {
        var (honora, foe) = Pair("yx_038");
        Fight.Put(foe, new Vector3(0, 0, -3));
        fight.Cast(honora, "skill3", null, 1.3f);
        var before = honora.Object.Position;
        // Noted before the second press, since that is what brings Honora there.
        var queen = honora.emission!.et_record!.Object.Find("1")!.Position;
        fight.Cast(honora, "skill3", null, 0.5f);
        // Makes sure that the queen was more than a pace away; otherwise the next check would pass
        // for a hero who never moved.
        Assert.True(Vector3.Distance(before, queen) > 1);
        Assert.Equal(0, BattleUtil.V3ToV2Dis(honora.Object.Position, queen), 0.1f);
    }

    /// <summary>Whoever a cast carries stands on the ground afterwards, and can walk on.</summary>
    [Theory]
    [InlineData("yx_008", "skill2")]
    [InlineData("yx_006", "skill3")]
    [InlineData("yx_027", "skill1")]
    [InlineData("yx_020", "skill1")]
    [InlineData("yx_030", "skill1")]
    [InlineData("yx_010", "skill2")]
    public void Nobody_ends_within_a_wall(string model, string key)
    {
        var (hero, foe) = Pair(model);
        // Walks from the middle along X until the walkable ground ends, which gives a spot at a
        // wall without fixing its place in the test.
        Navigation.Ray(Vector3.Zero, 50 * Vector3.UnitX, out var edge, Navigation.WalkMask);
        Fight.Put(hero, edge.Position - 0.3f * Vector3.UnitX);
        Fight.Put(foe, edge.Position);
        // All but yx_006 face the wall, which is 0.3 ahead of them.
        hero.Object.LookAt(hero.Object.Position + (model == "yx_006" ? -Vector3.UnitX : Vector3.UnitX));
        Cast(hero, key, model is "yx_020" or "yx_030" ? foe : null);
        PlayMoments(hero, key, 0.5f);
        host.Run(3);
        var place = hero.Object.Position;
        // The nearest walkable point must lie within 0.05 of where he stands.
        Assert.True(Navigation.Nearest(place, out _, 0.05f, hero.pm!.moveAreaMask), $"{place} isn't on the ground");
        // These switches are back at zero only when whatever held him during the cast has let go.
        Assert.True(hero.pm.canMoveSwitch == 0 && hero.pm.canSkillSwitch == 0);
        // Standing on walkable ground isn't enough: a way back to the middle shows that he isn't
        // cut off on a patch behind the wall.
        Assert.True(hero.pm.nav.FindPath(Vector3.Zero, new NavigationPath()));
    }

    [Fact]
    public void A_leap_ends_before_its_target_however_fast_it_is()
    {
        var (hero, foe) = Pair("yx_020");
        var row = EffectEmission.GetSkillNodeByKey("skill1", hero)!;
        var seconds = row.interval_time;
        // So short a leap is over within one frame, where a step by elapsed time could carry him
        // past his target.
        row.interval_time = [0.001f];
        Cast(hero, "skill1", foe);
        PlayMoments(hero, "skill1", 0.5f);
        row.interval_time = seconds;
        // He must stop one agent's height short of the foe, measured on the ground.
        Assert.Equal(foe.GetComponent<NavigationAgent>()!.Height, BattleUtil.V3ToV2Dis(hero.Object.Position, foe.Object.Position), 0.01f);
    }

    [Fact]
    public void Tomas_leaps_after_his_axe_and_takes_it_up()
    {
        var (tomas, _) = Pair("yx_032");
        Cast(tomas, "skill2", null);
        host.Run(1.5f);
        // The position is read while the axe lies there; once it is taken up, mEffectPos is
        // cleared.
        var axe = tomas.mEffectPos!.Position;
        Assert.Equal(3.4f, Vector3.Distance(tomas.Object.Position, axe), 0.1f);
        // The follow-up of skill2 has a key of its own. It must bring him to the axe, and 2
        // seconds later no effect may be left.
        Cast(tomas, "skill202", null);
        PlayMoments(tomas, "skill202", 0.5f);
        Assert.Equal(0, BattleUtil.V3ToV2Dis(tomas.Object.Position, axe), 0.1f);
        Assert.True(tomas.mEffectPos == null);
        host.Run(2);
        Assert.Empty(EffectManager.EffectNip.Children);
    }

    [Fact]
    public void Every_row_has_a_behaviour()
    {
        var (caster, _) = Pair("yx_010");
        // The message names the row, so a kind of cast without a behaviour can be found at once.
        foreach (var row in GameLibrary.skillNodeList!.Values)
            Assert.True(CastBehaviours.Make(row, new SceneObject("Cast"), caster) != null, $"{row.skill_id}: {row.skill_type}");
    }

    [Fact]
    public void Effects_of_templates_end_by_themselves_and_lamps_flash_now_and_then()
    {
        var effect = EffectPool.Instance.Spawn("Effect/Prefabs/Hit/Hit1")!;
        effect.AddComponent<ParticleAutoDestruction>();
        var lamp = new SceneObject("Lamp").AddComponent<LampLight>();
        // The component is off while both gaps are set to 1, so that the first pause, begun when
        // it is switched on, is exactly one second and not its default.
        var storm = lamp.Object.AddComponent<Thunder>();
        (storm.Enabled, storm.gapMin, storm.gapMax) = (false, 1, 1);
        storm.Enabled = true;
        host.Run(0.9f);
        // At 0.9 seconds the lamp is still steady; at 1.05 the flash has begun.
        Assert.Equal(1, lamp.Strength);
        host.Run(0.15f);
        Assert.NotEqual(1, lamp.Strength);
        storm.Enabled = false;
        // Switching it off in the middle of a flash restores colour and strength at once, without
        // another frame.
        Assert.Equal((Colour.White, 1f), (lamp.Colour, lamp.Strength));
        host.Run(2);
        Assert.False(effect.Active);
    }

    [Fact]
    public void A_platform_takes_the_hero_along_and_lets_go()
    {
        var (hero, _) = Pair("yx_010");
        var platform = new SceneObject("Platform") { Position = hero.Object.Position };
        platform.AddComponent<SphereCollider>().IsTrigger = true;
        var ride = platform.AddComponent<flyMove>();
        // The collider is a trigger, and the hero is taken aboard when it notices him, which needs
        // a few frames.
        host.Run(0.1f);
        platform.Position += Vector3.UnitX;
        Assert.Equal(platform, hero.Object.Parent);
        // No frame has run since the platform moved: the hero comes along because he is its child.
        Assert.Equal(platform.Position.X, hero.Object.Position.X, 0.01f);
        ride.onStopFly();
        // He must be free of the platform and have control of himself again.
        Assert.True(hero.Object.Parent != platform && hero.pm!.canControlSwitch == 0);
    }

    [Fact]
    public void The_hook_brings_home_whom_it_catches_unless_they_are_too_large()
    {
        var hero = fight.Add("yx_034", side: 1);
        var foe = fight.Add("gw_001", side: 0);
        // Enough health to survive the hook, since his place is checked afterwards.
        foe.maxHp = foe.currentHp = 1_000_000;
        foe.DisableScripts(false);
        hero.DisableScripts(false);
        host.Run(0.1f);
        Cast(hero, "skill1", null);
        host.Run(2);
        Assert.InRange(BattleUtil.V3ToV2Dis(hero.Object.Position, foe.Object.Position), 0.1f, 0.6f);

        var (other, boss) = Pair("yx_034");
        // The small foe is moved away, so that the second hook meets the boss and not him.
        foe.Object.Position = new Vector3(0, 0, -3);
        var place = boss.Object.Position;
        Cast(other, "skill1", null);
        host.Run(2);
        // Compared exactly: a boss who is too large mustn't be moved at all.
        Assert.Equal(place, boss.Object.Position);
    }

    /// <summary>The second wave of the peal is weaker; what leaps between two comes back to the first.</summary>
    [Fact]
    public void Bounces_go_from_one_to_the_next()
    {
        var (hero, first) = Pair("yx_016");
        var second = Foe();
        // One pace aside from the first. The leaps go to and fro between the two, five blows in
        // all, beginning and ending with the first.
        Fight.Put(second, first.Object.Position + Vector3.UnitX);
        var order = new List<CharacterState>();
        first.OnAttackDmg += (unit, _, _) => order.Add(unit);
        second.OnAttackDmg += (unit, _, _) => order.Add(unit);
        Cast(hero, "skill3", first);
        host.Run(3);
        Assert.Equal([first, second, first, second, first], order);

        var (barnaby, _) = Pair("yx_018");
        var worth = WorthOfHits(first);
        Cast(barnaby, "skill4", first);
        PlayMoments(barnaby, "skill4");
        host.Run(3);
        var row = EffectEmission.GetSkillNodeByKey("skill4", barnaby)!;
        // Distinct keeps the order of first appearance, so the full value must come before the
        // wave with a share of 0.2, however often each strikes.
        Assert.Equal([row.GetSkillBattleValue(barnaby.CharData), row.GetSkillBattleValueByRatio(barnaby.CharData, 0.2f)], worth.Distinct());
    }

    /// <summary>No row has such a wall yet, so one borrows it.</summary>
    [Fact]
    public void A_wall_stands_in_the_way_and_opens_again()
    {
        var (hero, _) = Pair("yx_002");
        var row = EffectEmission.GetSkillNodeByKey("skill3", hero)!;
        var before = (row.skill_type, row.angle, row.aoe_long, row.aoe_wide, row.efficiency_time);
        (row.skill_type, row.angle, row.aoe_long, row.aoe_wide, row.efficiency_time) = (SkillCastType.GenerateObstacle, 360, 2, 0.5f, 2);
        var wall = Cast(hero, "skill3", null);
        // The wall rises on this signal, so the row has to keep its borrowed values until then;
        // they are put back straight afterwards.
        hero.HitAction("skill3");
        (row.skill_type, row.angle, row.aoe_long, row.aoe_wide, row.efficiency_time) = before;
        // One pace to the left and one ahead of the hero. The line of 2 paces to the right runs
        // across his front, where the wall has to stop it.
        var aside = hero.Object.Position + new Vector3(-1, 0, 1);
        Assert.True(Navigation.Ray(aside, aside + 2 * Vector3.UnitX, out _, Navigation.WalkMask));
        // Longer than the borrowed 2 seconds. After that the same line must be free and the
        // colliders gone, even switched-off ones.
        host.Run(3);
        Assert.False(Navigation.Ray(aside, aside + 2 * Vector3.UnitX, out _, Navigation.WalkMask));
        Assert.True(wall.GetComponentsBelow<BoxCollider>(withInactive: true).Count == 0);
    }

    /// <summary>A hero and a strong foe, face to face, who do nothing by themselves.</summary>
    private (CharacterState Hero, CharacterState Foe) Pair(string model)
    {
        var hero = fight.Add(model, side: 1);
        hero.DisableScripts(false);
        // With the foe at z = 0.5 the two stand 0.9 apart, and the hero looks towards him.
        Fight.Put(hero, new Vector3(0, 0, -0.4f));
        hero.Object.LookAt(hero.Object.Position + Vector3.UnitZ);
        return (hero, Foe());
    }

    private CharacterState Foe()
    {
        var foe = fight.Add("boss_001", side: 0);
        foe.DisableScripts(false);
        Fight.Put(foe, new Vector3(0, 0, 0.5f));
        // A million health lets him live through casts unless a test kills him on purpose.
        foe.maxHp = foe.currentHp = 1_000_000;
        host.Run(0.1f);
        return foe;
    }

    /// <summary>
    /// A blow as large as the full health is enough, however much the unit has left, and no
    /// attacker is named.
    /// </summary>
    private static void Kill(CharacterState unit) => unit.Hp(unit.maxHp, HUDType.DamagePlayer, false, null, false);

    /// <summary>What the movement of a cast tells its unit on the way.</summary>
    private void PlayMoments(CharacterState hero, string key, float seconds = 0.1f)
    {
        // The order matters: the leap begins, time passes for the way, then it ends and the blow
        // lands. Tests of movement pass a longer time, so that the way is finished before the
        // landing.
        hero.FlashMove();
        hero.JumpDelegate(0);
        host.Run(seconds);
        hero.JumpDelegate(1);
        hero.HitAction(key);
    }

    private static SceneObject Cast(CharacterState hero, string key, CharacterState? target)
    {
        // The target is set on the unit as well as passed on, as with null it must also forget the
        // one from an earlier cast.
        hero.SetAttackTargetTo(target);
        hero.emission!.PlayAttackEffect(key, target.Alive()?.Object, null);
        // Read right after the cast, while et still is the effect it has just made; a later cast
        // replaces it.
        return hero.emission.et!.Object;
    }

    /// <summary>What each cast that reaches a unit is worth, before armour.</summary>
    private static List<float> WorthOfHits(CharacterState unit)
    {
        var worth = new List<float>();
        // The list goes on growing after it is returned, so call this before the cast and read it
        // after the run. The handler stays attached, and a second call for the same unit starts a
        // list of its own.
        unit.tdHeroAddSkillDamage += (_, damage) => worth.Add(damage);
        return worth;
    }
}
