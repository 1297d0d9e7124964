/*
 * Checks what units attack and where they walk when the scene kind gives them another goal than
 * beating everybody: a cart, a tower, a camp, a post or a player to help. A test first makes the
 * shared `fight`, then places units through MainHero and Tough, adds the mind under test and lets
 * the host run game time before it reads targets or positions. Distances between the units decide
 * the outcome, so the coordinates are part of what is tested. Tough gives a million hit points, so
 * that units last while the host runs.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What units want where something else counts than the last one standing.</summary>
public sealed class ModeMindTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    /// <summary>
    /// Made by the test itself, because the scene kind differs; it must come first, since Tough and
    /// Dispose use it without a null check.
    /// </summary>
    private Fight fight = null!;

    public void Dispose()
    {
        // The fight was built on the running host, so it goes before the host does.
        fight.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Who_hunts_the_cart_minds_nobody_until_the_players_hero_strikes()
    {
        fight = new Fight(running: host, kind: SceneType.ACT_GOLD);
        // The hero stands 0.5 away and the cart 3, so a choice by distance alone would give the
        // hero.
        var (hero, cart) = (MainHero(new Vector3(0.5f, 0, 0)), Tough("gw_014", 1, new Vector3(0, 0, -3)));
        var crab = Tough("gw_001", 0, Vector3.Zero);
        fight.GiveMind(crab);
        host.Run(1);
        Assert.Equal(cart, crab.attackTarget);
        // The crab may have walked during that second, so the hero is put beside where it is now.
        Fight.Put(hero, crab.Object.Position + new Vector3(0.5f, 0, 0));
        fight.Strike(hero, crab, 1);
        host.Run(0.3f);
        Assert.Equal(hero, crab.attackTarget);
    }

    /// <summary>
    /// With the tower 3 away, a hero at 1.5 is fought and one at 3.5 is passed by; OnlyTower leaves
    /// even the hero at 1.5 alone.
    /// </summary>
    [Theory]
    [InlineData(1.5f, 3, TDMonsterAttackType.Normal, true)]
    [InlineData(3.5f, 3, TDMonsterAttackType.Normal, false)]
    [InlineData(1.5f, 3, TDMonsterAttackType.OnlyTower, false)]
    public void Who_runs_against_a_wall_fights_those_in_the_way(float toHero, float toTower, TDMonsterAttackType type, bool fightsHero)
    {
        fight = new Fight(running: host, kind: SceneType.TD);
        var (hero, tower) = (MainHero(new Vector3(toHero, 0, 0)), Tough("gw_014", 1, new Vector3(0, 0, -toTower)));
        tower.CharData!.state = Modestatus.Tower;
        var crab = Tough("gw_001", 0, Vector3.Zero);
        ((TDMonsterAI)fight.GiveMind(crab)).SetAttackType(type);
        host.Run(0.5f);
        Assert.Equal(fightsHero ? hero : tower, crab.attackTarget);
    }

    [Fact]
    public void A_camp_answers_together_and_runs_home_unhurt()
    {
        fight = new Fight(running: host, kind: SceneType.MB3);
        var hero = MainHero(new Vector3(0, 0, 1));
        CharacterState[] camp = [Tough("gw_001", 99, Vector3.Zero), Tough("gw_001", 99, new Vector3(0.8f, 0, 0))];
        var home = camp[1].Object.Position;
        foreach (var unit in camp)
        {
            // Set before the mind is given; the hero is later put at 5, well beyond this range, to
            // make the camp turn back.
            unit.CharData!.attrNode!.chase_range = 2;
            fight.GiveMind(unit);
        }

        host.Run(1);
        // The hero stands only 1 away, yet the camp stays calm until it is struck.
        Assert.All(camp, static unit => Assert.Null(unit.attackTarget));
        fight.Strike(hero, camp[0], 1);
        // Only the first was struck; the second must answer too.
        Assert.All(camp, unit => Assert.Equal(hero, unit.attackTarget));
        // Half of its health is taken so that healing shows: 0.5 has to grow past 0.6 by the end.
        camp[1].SetCurrentHp(camp[1].maxHp / 2);
        Fight.Put(hero, new Vector3(0, 0, 5));
        Assert.True(host.RunUntil(() => camp[1].Invincible, 5));
        // The way home ends when the unit can be hurt again and stands within 0.05 of its old
        // place.
        Assert.True(host.RunUntil(() => !camp[1].Invincible && Vector3.Distance(camp[1].Object.Position, home) < 0.05f, 5));
        Assert.True(camp[1].hpPercent > 0.6f);
    }

    [Fact]
    public void A_guard_on_auto_keeps_to_the_cart()
    {
        fight = new Fight(running: host, kind: SceneType.KV);
        var (hero, cart) = (MainHero(Vector3.Zero), Tough("gw_014", 1, new Vector3(0, 0, -1)));
        var mind = hero.Object.AddComponent<Player_EscortAI>();
        mind.protectionCs = cart;
        mind.SetMainPlayerAutoFight(true);
        host.Run(1);
        // Measured after a first second, in which the guard may still find its place.
        var before = hero.Object.Position;
        host.Run(1);
        Assert.True(Vector3.Distance(before, hero.Object.Position) < 0.05f, "the cart stands, and so does the guard");
        Fight.Put(cart, new Vector3(0, 0, -4.5f));
        Assert.True(host.RunUntil(() => BattleUtil.ReachPos(hero, cart, 2.1f), 6));
    }

    [Fact]
    public void Who_has_a_post_returns_to_it_and_obeys()
    {
        fight = new Fight(running: host, kind: SceneType.EndlessTrial);
        var (leader, friend) = (MainHero(new Vector3(0, 0, 4)), Tough("yx_012", 1, Vector3.Zero));
        var mind = friend.Object.AddComponent<EndlessTrialHeroAI>();
        mind.bornPosition = friend.Object.Position;
        mind.SetOtherPlayer(leader, null);
        mind.Assemble();
        Assert.True(host.RunUntil(() => BattleUtil.ReachPos(friend, leader, 1.05f), 6));
        // No new order is given: having met the leader, the friend must go back by itself.
        Assert.True(host.RunUntil(() => Vector3.Distance(friend.Object.Position, mind.bornPosition) < 0.55f, 6));
        var (near, far) = (Tough("gw_001", 0, new Vector3(1, 0, 0)), Tough("gw_001", 0, new Vector3(-3, 0, 0)));
        host.Run(0.5f);
        Assert.Equal(near, friend.attackTarget);
        // Left to itself it chose the foe 1 away from its post; an order has to outweigh that and
        // still hold a second later.
        mind.SetTarget(far);
        host.Run(1);
        Assert.Equal(far, friend.attackTarget);
    }

    [Fact]
    public void A_lent_hero_helps_the_player()
    {
        fight = new Fight(running: host);
        var (player, guest) = (MainHero(new Vector3(0, 0, 3)), Tough("yx_012", 1, Vector3.Zero));
        guest.Object.AddComponent<DungeonNPC_AI>();
        Assert.True(host.RunUntil(() => BattleUtil.ReachPos(guest, player, 1.05f), 5));
        var crab = Tough("gw_001", 0, new Vector3(0, 0, 0.8f));
        player.SetAttackTargetTo(crab);
        host.Run(2);
        Assert.Equal(crab, guest.attackTarget);
        Assert.True(crab.currentHp < crab.maxHp);
    }

    [Fact]
    public void A_monster_of_the_trial_casts_only_when_it_is_half_beaten()
    {
        fight = new Fight(running: host, kind: SceneType.EndlessTrial);
        MainHero(Vector3.Zero);
        var chest = Tough("gw_014", 0, new Vector3(0.8f, 0, 0));
        var mind = fight.GiveMind(chest);
        host.Run(8);
        Assert.False(mind.aiSkillHandler.isUseSkill);
        // A third of the health is below the half at which casting begins; the 8 seconds before,
        // at full health, must pass without a skill.
        chest.SetCurrentHp(chest.maxHp / 3);
        Assert.True(host.RunUntil(() => mind.aiSkillHandler.isUseSkill, 8));
    }

    private CharacterState MainHero(Vector3 place)
    {
        var hero = Tough("yx_010", 1, place);
        CharacterManager.GetOrCreate().SetMainHero(hero);
        return hero;
    }

    private CharacterState Tough(string model, uint side, Vector3 place)
    {
        var unit = fight.Add(model, side);
        Fight.Put(unit, place);
        // Both are set, so the unit starts unhurt and shares of its health come out right.
        unit.maxHp = unit.currentHp = 1000000;
        return unit;
    }
}
