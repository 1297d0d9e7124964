/*
 * Checks whom a blow is aimed at, when a skill is given back, and where the way off red ground is
 * shown. The constructor starts a level with real input, gives hero and foes health that no blow
 * can use up, switches the foes' minds off and parks them far away. Each test then fetches the
 * foes it needs with Fight.Put and places everything relative to home, the hero's first position.
 * LayRed has to come before SideFrom, which asserts that a way off is wanted.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>One knows before one presses whom a blow is for, loses no skill to the air, and sees one way off red ground.</summary>
public sealed class AimTests : IDisposable
{
    private const int Level = 319;
    private const long RedCircle = 306000041;

    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly LevelTrial level;
    private readonly Vector3 home;

    public AimTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        level = new LevelTrial(host, Level, "yx_010 10");
        host.Run(0.5f);
        Hero.maxHp = Hero.currentHp = 1_000_000_000;
        home = Hero.Object.Position;
        foreach (var foe in level.Scene.enemy)
        {
            foe.GetComponent<Monster_AI>()!.Enabled = false;
            foe.maxHp = foe.currentHp = 1_000_000_000;
            // At 500 away they are out of the way of every test until one is put elsewhere.
            Fight.Put(foe, home + new Vector3(500, 0, 0));
        }
    }

    private static CharacterState Hero => CharacterManager.playerCS!;

    public void Dispose()
    {
        level.Dispose();
        host.Dispose();
    }

    /// <summary>Also a moment after the step, as one presses.</summary>
    [Fact]
    public void A_blow_is_for_whom_one_walks_to_and_not_for_who_is_nearest()
    {
        var (meant, nearest) = (level.Scene.enemy[0], level.Scene.enemy[1]);
        hands.Press(Key.A);
        host.Run(0.3f);
        // The direction is taken from the way he really went, so the test needn't know where the
        // key leads under this camera.
        var way = Vector3.Normalize(BattleUtil.Flat(Hero.Object.Position - home));
        var here = Hero.Object.Position;
        // The foe that is meant stands 3 ahead, the other only 1.2 to the side, so a choice by
        // distance alone would pick the wrong one.
        Fight.Put(meant, here + way * 3);
        Fight.Put(nearest, here + Maths.RightOf(way) * 1.2f);
        host.Run(0.1f);
        Assert.Same(meant, Hero.attackTarget);
        hands.Release(Key.A);
        host.Run(0.4f);
        Assert.Same(meant, Hero.attackTarget);
        host.Tap(hands, Key.Space);
        Assert.True(host.RunUntil(() => meant.currentHp < meant.maxHp, 3));
    }

    /// <summary>What has met him is spent.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_skill_whose_guest_flies_off_before_it_lands_is_ready_again(bool hasMet)
    {
        var guest = level.Scene.enemy[0];
        GameLibrary.bossBlood!.ShowBlood(guest);
        Fight.Put(guest, home + new Vector3(0, 0, 1));
        host.Run(0.2f);
        host.Tap(hands, Key.D4);
        // The two cases part here: one waits until the skill has cost the guest health, the other
        // only until the button starts to cool down.
        Assert.True(host.RunUntil(() => hasMet ? guest.currentHp < guest.maxHp : Button.isCD, 3));
        host.Frame();
        guest.Invincible = guest.Invisible = true;
        host.Run(0.1f);
        // If the skill met him, the button goes on cooling; if he left before, it has to be ready
        // again.
        Assert.Equal(hasMet, Button.isCD);
    }

    private static SkillBtnCD Button => FightTouch._instance!.GetSkillBtn(4)!;

    [Fact]
    public void The_way_off_red_ground_is_chosen_once_and_lies_towards_the_ring()
    {
        const float aside = 0.3f;
        LayRed();
        // A positive answer is the side of greater X. From 0.3 the way lies there, and it stays
        // there when he is moved to -0.3 without leaving the red. Coming anew to -0.3 he gets the
        // other side.
        Assert.True(SideFrom(aside, isAnew: true) > 0);
        Assert.True(SideFrom(-aside, isAnew: false) > 0); // pushed a little, with no key held
        Assert.True(SideFrom(-aside, isAnew: true) < 0);

        // With a ring at X + 5 the way turns towards it, even from -0.3, where it has just pointed
        // away.
        Signs.Stand(level.Scene.Object, home + new Vector3(5, 0, 0), 1);
        Assert.True(SideFrom(-aside, isAnew: true) > 0);
    }

    /// <summary>There he is invisible to the rules, and one sees him all the same.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_way_off_red_ground_leads_to_no_guest_also_in_his_own_game(bool isInGame)
    {
        const float aside = 0.5f, free = 1.5f;
        LayRed();
        var guest = level.Scene.enemy[1];
        GameLibrary.bossBlood!.ShowBlood(guest);
        guest.Invisible = isInGame;
        Fight.Put(guest, home + new Vector3(3.5f, 0, 0));
        // The side doesn't matter here; the call puts the hero on the red and makes sure that a
        // way is shown.
        SideFrom(aside, isAnew: true);
        Assert.True(BattleUtil.V3ToV2Dis(Camera.Main!.WayOff.At, guest.Object.Position) > free);
    }

    /// <summary>Its edge is the edge of what counts.</summary>
    [Theory]
    [InlineData(0.9f, true)]
    [InlineData(1.1f, false)]
    public void A_golden_ring_shines_for_who_stands_within_what_one_sees_of_it(float away, bool shines)
    {
        const float size = 6;
        var ring = Signs.Stand(level.Scene.Object, home, size).GetComponent<ModelRenderer>()!;
        // The distance is the model's own edge times its size, so 0.9 stands just inside of what
        // is drawn and 1.1 just outside.
        Fight.Put(Hero, home + new Vector3(ring.Model!.Plain.High.X * size * away, 0, 0));
        host.Run(0.1f);
        Assert.Equal(shines, ring.Flash != Colour.Clear);
    }

    private void LayRed()
    {
        // The red is laid around home, so the places 0.3 and 0.5 from its middle lie well within
        // it.
        Hero.Object.AddComponent<EffectBossWarn>().Init(AISkillHandler.GetNode(RedCircle)!, level.Scene.enemy[0], home, 30, size: new Vector2(3));
        host.Run(0.5f);
    }

    /// <summary>On which side of the red it lies for who stands there.</summary>
    private float SideFrom(float aside, bool isAnew)
    {
        if (isAnew)
        {
            // He is taken off the red for a moment, so that the choice made before is dropped and
            // the next step onto it counts as new.
            Fight.Put(Hero, home + new Vector3(0, 0, 4));
            host.Run(0.4f);
        }

        Fight.Put(Hero, home + new Vector3(aside, 0, 0));
        host.Run(0.1f);
        Assert.True(Camera.Main!.WayOff.IsWanted);
        return Camera.Main.WayOff.At.X - home.X;
    }
}
