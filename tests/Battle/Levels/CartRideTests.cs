/*
 * Plays the escort level 113 with the player steering, and checks what the cart does to foes, what
 * it suffers and when it rolls by itself. xUnit makes a new instance for each test, so the
 * constructor brings each one to the same point: auto off and the first foes there. The driving
 * tests move the hero a little at a time from inside a RunUntil condition, mostly through
 * DriveInto, and leave the cart to the scene.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>In 1-7 whoever steers drives the cart, and who stands before it flies.</summary>
public sealed class CartRideTests : IDisposable
{
    private readonly Host host;
    private readonly LevelTrial trial;
    private readonly NewSceneEscort scene;
    private readonly CharacterState hero, cart;

    public CartRideTests()
    {
        host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        trial = new LevelTrial(host, 113, "yx_010, yx_013");
        // The scene has to run before its hero and cart are taken below.
        trial.Scene.RunTime();
        scene = Assert.IsType<NewSceneEscort>(trial.Scene);
        (hero, cart) = (CharacterManager.playerCS!, scene.cartCs!);
        hero.pm!.isAutoMode = false;
        Assert.True(host.RunUntil(() => scene.enemy.Count > 0, 10));
        host.Run(0.5f); // they come in groups, and the fight begins at once
    }

    public void Dispose()
    {
        // The level goes first, as it was built on the host.
        trial.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Who_drives_bowls_over_all_who_stand_across_the_road()
    {
        // A copy, so that only this first group is judged, whoever joins or leaves scene.enemy
        // during the drive.
        var foes = scene.enemy.ToArray();
        Assert.True(host.RunUntil(() =>
        {
            DriveInto(foes);
            return Array.TrueForAll(foes, static foe => foe == null || foe.isDie);
        }, 20));
        Assert.True(BattleUtil.ReachPos(hero.Object.Position, cart.Object.Position, 1));
    }

    /// <summary>Else whoever holds the attack key there strikes them in vain for ever.</summary>
    [Fact]
    public void Who_drives_into_one_of_the_last_and_stops_can_strike_the_others()
    {
        const string umbrella = "gw_002";
        // Gathers them over the frames, so one that has left scene.enemy is still looked at. Until
        // the first is seen, the drive goes into whoever is nearest.
        var last = new HashSet<CharacterState>();
        Assert.True(host.RunUntil(() =>
        {
            last.UnionWith(scene.enemy.Where(static foe => foe.GetMobaName() == umbrella));
            DriveInto(last.Count > 0 ? last : scene.enemy);
            return last.Any(static foe => !foe.IsStanding());
        }, 60));
        host.Run(4);
        // Somebody must still be standing, or the next check would pass with nobody to look at.
        Assert.Contains(scene.enemy, static foe => foe.IsStanding());
        Assert.DoesNotContain(scene.enemy, static foe => foe.IsStanding() && foe.Keeps > 0);
    }

    /// <summary>Whoever sits on the doorstep is right before the driver, however the cart turns.</summary>
    [Fact]
    public void What_is_said_on_the_doorstep_is_heard_out()
    {
        var heard = new HashSet<FightLine>();
        // Runs the full 40 seconds, as the condition is never true; a line that stands for many
        // frames is kept once.
        host.RunUntil(() =>
        {
            if (FightBubble.Standing is { Speaker.Name: "Granny" } line)
                heard.Add(line);
            DriveInto(scene.enemy);
            return false;
        }, 40);
        Assert.NotEmpty(heard);
        // The line still standing at the end is left out, since it may not have had its time yet.
        Assert.All(heard.Where(static line => line != FightBubble.Standing), static line => Assert.True(line.IsHeardOut, line.Text));
    }

    private void DriveInto(IEnumerable<CharacterState> foes)
    {
        // MinBy gives null if nobody stands, and then the hero stays where they are.
        var next = foes.Where(static foe => foe.IsStanding()).MinBy(foe => BattleUtil.V3ToV2Dis(foe.Object.Position, hero.Object.Position));
        // Each call goes 0.08 towards the nearest foe: one that keeps still 2 away is reached in
        // 24 calls. Stopping at 0.1 avoids stepping past it, and normalizing a way of no length.
        if (next != null && BattleUtil.Flat(next.Object.Position - hero.Object.Position) is var way && way.Length() > 0.1f)
            Fight.Put(hero, hero.Object.Position + Vector3.Normalize(way) * 0.08f);
    }

    [Fact]
    public void Each_blow_on_its_wheels_is_felt()
    {
        var (before, foe) = (cart.currentHp, scene.enemy[0]);
        var blow = Tables.Rows<SkillNode>().First(static row => row.types == 1 && row.alertedType == 0);
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, blow, foe);
        // Set after the call that fills worth, so that the blow doesn't hang on the foe's own
        // figures. It has to cost about a twentieth: 40 to 60 of 1000.
        worth!.skill_Damage = 1;
        cart.HitBy(blow, foe, worth, false, true);
        Assert.InRange((float)(before - cart.currentHp) / cart.maxHp, 0.04f, 0.06f);
    }

    /// <summary>Whoever turns round before a crowd still has it before them: nobody throws anything, and nobody else comes.</summary>
    [Fact]
    public void Who_turns_round_has_passed_nobody()
    {
        var foes = scene.enemy.ToArray();
        // Taken once, so the hero keeps going straight away from where the first foe stood.
        var back = BattleUtil.Flat(hero.Object.Position - foes[0].Object.Position);
        host.RunUntil(() =>
        {
            Fight.Put(hero, hero.Object.Position + Vector3.Normalize(back) * 0.05f);
            return false;
        }, 1);
        Assert.Equal(foes.Length, scene.enemy.Count);
    }

    [Fact]
    public void On_auto_it_rolls_by_itself_again()
    {
        host.Run(1);
        hero.pm!.isAutoMode = true;
        var from = cart.Object.Position;
        // More than 3 from where it was as auto came on, with nobody moving the hero by hand.
        Assert.True(host.RunUntil(() => !BattleUtil.ReachPos(cart.Object.Position, from, 3), 40));
    }
}
