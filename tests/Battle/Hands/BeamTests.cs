/*
 * Lets a hero cast a beam with the D4 key in a running level and checks where it points and when
 * its caster may walk. The tests find the beam as the EffectAOECenter whose attackerCs is the
 * hero, then compare directions by the dot product of unit vectors, where 1 means the same way.
 * Foes are placed by hand, because whether one stands in reach decides if the direction keys turn
 * the beam or lead the hero away.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>A beam that the player turns lights the ground that it strikes.</summary>
public sealed class BeamTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public BeamTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void It_shines_where_it_strikes_and_where_its_caster_is_seen_to_look()
    {
        using var level = new LevelTrial(host, 101, "yx_014 60");
        host.Run(3);
        var hero = CharacterManager.playerCS!;
        host.Tap(hands, Key.D4);
        host.Run(1.5f);
        // Single fails both when the hero has no beam and when he has two.
        var light = World.FindComponents<EffectAOECenter>().Single(beam => beam.attackerCs == hero).Object.GetComponentsBelow<EffectPlayer>().First();
        Assert.InRange(hero.GetComponent<ModelRenderer>()!.Turned, -10, 10);
        // 0.99 allows about 8 degrees between light and hero; the upper bound leaves room for
        // rounding.
        Assert.InRange(Vector3.Dot(light.Ahead, hero.Object.Forward), 0.99f, 1.01f);
    }

    /// <summary>Whoever was on their way as they pressed it meant a step by that key, and by the skill whom they fight.</summary>
    [Fact]
    public void It_begins_at_whom_it_is_for_whichever_way_one_runs()
    {
        // As a dot product, 0.9 lets the hero look at most about 26 degrees past the foe.
        const float at = 0.9f;
        using var level = new LevelTrial(host, 101, "yx_014 60");
        host.Run(3);
        var hero = CharacterManager.playerCS!;
        var foe = level.Scene.enemy[0];
        foe.maxHp = foe.currentHp = 1000000;
        // The others go 30 away, so that the near foe is the one whom the skill is for.
        foreach (var other in level.Scene.enemy.Skip(1))
            Fight.Put(other, hero.Object.Position + ThirdCamera.Into * 30);
        // The switch is a counter; raising it keeps the foe from walking off while the beam is
        // watched.
        foe.pm!.canMoveSwitch++;
        Fight.Put(foe, hero.Object.Position + ThirdCamera.Into * 1.8f);
        // The key is held before the skill is pressed and until the beam has shone for a while, so
        // the aim has to win over the direction of the run.
        hands.Press(Key.S);
        host.Run(0.1f);
        host.Tap(hands, Key.D4);
        Assert.True(host.RunUntil(() => World.FindComponents<EffectAOECenter>().Any(beam => beam.attackerCs == hero), 1));
        host.Run(0.5f);
        hands.Release(Key.S);
        Assert.InRange(Vector3.Dot(hero.Object.Forward, Vector3.Normalize(BattleUtil.Flat(foe.Object.Position - hero.Object.Position))), at, 1.01f);
    }

    /// <summary>Once all are out of its reach the keys that turn it lead on.</summary>
    [Fact]
    public void One_walks_out_of_it_when_nobody_is_left_in_it()
    {
        using var level = new LevelTrial(host, 101, "yx_014 60");
        host.Run(3);
        var hero = CharacterManager.playerCS!;
        host.Tap(hands, Key.D4);
        Assert.True(host.RunUntil(() => World.FindComponents<EffectAOECenter>().Any(beam => beam.attackerCs == hero), 3));
        // The beam first shines for a while with the foes as they stand; only then are they put 6
        // ahead.
        host.Run(1.1f);
        foreach (var foe in level.Scene.enemy)
            Fight.Put(foe, hero.Object.Position + hero.Object.Forward * 6);
        var place = hero.Object.Position;
        hands.Press(Key.S);
        host.Run(0.5f);
        hands.Release(Key.S);
        Assert.True(Vector3.Distance(place, hero.Object.Position) > 0.4f);
    }

    /// <summary>The keys turn it, also to where nobody stands, and she stays. Only off red ground do they lead, and who goes on holding one once it has shone walks out of it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_keys_turn_it_and_lead_only_off_red_ground(bool isMarked)
    {
        using var level = new LevelTrial(host, 101, "yx_014 60");
        host.Run(3);
        var hero = CharacterManager.playerCS!;
        hero.maxHp = hero.currentHp = 1000000;
        host.Tap(hands, Key.D4);
        Assert.True(host.RunUntil(IsShining, 3));
        var foe = hero.attackTarget!;
        foe.maxHp = foe.currentHp = 1000000;
        foe.pm!.canMoveSwitch++;
        // Unmarked, the foe stays at 1.5. Marked, it stands at 4 and the next step lets it play an
        // approach on the hero.
        Fight.Put(foe, hero.Object.Position + hero.Object.Forward * (isMarked ? 4 : 1.5f));
        if (isMarked)
        {
            Approach.Of(foe, hero).Play();
            host.Frame();
            // Makes sure that the hero's place really is marked, or the rest of this case would
            // test plain ground.
            Assert.True(EffectBossWarn.IsMarkedFor(hero, hero.Object.Position));
        }

        var place = hero.Object.Position;
        // On red ground one key is enough to lead him out. Elsewhere three keys are tried in turn,
        // each held for 0.5, and each has to turn him to where the stick points.
        foreach (var key in isMarked ? [Key.S] : new[] { Key.A, Key.S, Key.D })
        {
            hands.Press(key);
            host.Run(0.5f);
            if (!isMarked)
                Assert.True(Vector3.Dot(hero.Object.Forward, Vector3.Normalize(TouchHandler.GetInstance().mOffset)) > 0.9f, $"{key} doesn't turn it");
            hands.Release(key);
            host.Run(0.1f);
        }

        // Marked, he has moved and the beam is over; unmarked, he has stayed within 0.4 and it
        // still shines.
        Assert.Equal(isMarked, Vector3.Distance(place, hero.Object.Position) > 0.4f);
        Assert.Equal(!isMarked, IsShining());
        if (isMarked)
            return;
        // Held for 1.2, more than twice as long as before, the same key ends the beam and takes
        // him away.
        hands.Press(Key.S);
        host.Run(1.2f);
        hands.Release(Key.S);
        Assert.False(IsShining());
        Assert.True(Vector3.Distance(place, hero.Object.Position) > 0.4f);

        // A beam counts only while it is active in the tree, so an object that is switched off
        // doesn't pass for a shining one.
        bool IsShining() => World.FindComponents<EffectAOECenter>().Any(beam => beam.attackerCs == hero && beam.Object.ActiveInTree);
    }
}
