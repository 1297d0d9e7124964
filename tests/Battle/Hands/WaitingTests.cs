/*
 * Plays the battle controls through a simulated keyboard and pointer, and reads from a button's
 * Waits sign and cooldown whether a press was refused, kept for later or carried out. The test
 * framework builds the class anew for each test, so each has its own host. The hands given to that
 * host are the ones the tests press, and a press takes effect only as frames run. Most tests start
 * from Begin, which sets up a quiet level, then press, let time pass and look at the button again.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Commands that can't be carried out at once wait for their moment, and their buttons say so.</summary>
public sealed class WaitingTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public WaitingTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    private static FightTouch Controls => FightTouch._instance!;

    private static CharacterState Hero => CharacterManager.playerCS!;

    [Fact]
    public void Healing_is_refused_until_nobody_has_struck_the_hero_for_a_while()
    {
        using var level = Begin();
        var foe = level.Scene.enemy[0];
        Fight.Put(foe, Hero.Object.Position + new Vector3(0, 0, 6)); // whoever has nobody near who fights heals at once
        Hero.currentHp = Hero.maxHp / 2;
        // Both still count as fighting for 2 s, so the first touch is refused outright: the button
        // neither waits nor cools down. The 2.5 s run below outlasts that, and a button still off
        // cooldown then shows that the refused press wasn't kept.
        Hero.inBattleTimer = foe.inBattleTimer = 2;
        var button = Controls.skillRestore!;
        Touch(button);
        Assert.False(button.Waits!.Active || button.isCD);
        host.Run(2.5f);
        Assert.False(button.isCD);
        Touch(button);
        host.Run(0.5f);
        Assert.True(button.isCD && !button.Waits.Active);
        Assert.True(Hero.currentHp > Hero.maxHp * 0.55f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_skill_pressed_as_a_stun_ends_is_cast_after_it(bool byTouch)
    {
        using var level = Begin();
        // The stun lasts 1 s and 0.8 s of it pass, so the press falls into the last 0.2 s and has
        // to be kept until the hero can move.
        SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Dizzy, 1, Hero, null, null, 1, true);
        host.Run(0.8f);
        var button = Controls.skill2!;
        if (byTouch)
            Touch(button);
        else
            host.Tap(hands, Key.D2);
        Assert.True(button.Waits!.Active && !button.isCD);
        Assert.True(host.RunUntil(() => button.isCD, 1.5f));
        host.Frame();
        Assert.False(button.Waits.Active);
    }

    [Fact]
    public void A_press_a_moment_too_early_counts_and_the_button_shakes_at_an_earlier_one()
    {
        using var level = Begin();
        var button = Controls.skill2!;
        button.SetCd(2);
        button.StartCd();
        host.Tap(hands, Key.D2);
        Assert.True(button.Object.LocalAngles.Z != 0 && !button.Waits!.Active);
        host.RunUntil(() => button.CD < 0.2f, 2);
        host.Tap(hands, Key.D2);
        Assert.True(button.Waits.Active && button.Object.LocalAngles.Z == 0);
        // Here isCD would prove nothing, since the button was cooling down already. Only a new
        // cast lifts CD from below 0.2 back to nearly 2.
        Assert.True(host.RunUntil(() => button.CD > 1.9f, 0.5f));
    }

    [Fact]
    public void The_button_shines_while_the_hero_comes_near_to_cast()
    {
        using var level = Begin();
        Fight.Put(level.Scene.enemy[0], Hero.Object.Position + new Vector3(0, 0, 3));
        host.Tap(hands, Key.D1);
        // The attack key is held as well, to show that striking doesn't push out the skill that
        // waits.
        hands.Press(Key.Space);
        host.Run(0.1f);
        var button = Controls.skill1!;
        Assert.True(button.Waits!.Active && !Controls.skill2!.Waits!.Active);
        Assert.True(host.RunUntil(() => button.isCD, 5));
        host.Frame();
        Assert.False(button.Waits.Active);
    }

    [Fact]
    public void A_held_attack_stops_at_the_edge_of_a_camp()
    {
        using var level = new LevelTrial(host, 213, "yx_010 60");
        host.Run(1);
        UITowerDefenceBattleMgr.Instance.OnClickMonstersDizziness(new SceneObject("Button"));
        Assert.True(host.RunUntil(() => level.Scene.enemy.Count > 0, 40));
        var camp = Hero.Object.Position;
        Hero.maxHp = Hero.currentHp = 1_000_000;
        var foe = level.Scene.enemy[0];
        foe.maxHp = foe.currentHp = 1_000_000;
        hands.Press(Key.Space);
        for (var step = 0; step < 50; step++)
        {
            // The foes are put back 9.5 from the camp, not from the hero, so walking towards them
            // never brings them into a different place. Over 50 steps of 0.1 s a hero who followed
            // without limit would get beyond 8.
            foreach (var other in level.Scene.enemy)
                Fight.Put(other, camp + new Vector3(0, 0, 9.5f));
            host.Run(0.1f);
        }

        Assert.True(Vector3.Distance(Hero.Object.Position, camp) < 8, $"{Hero.Object.Position - camp}");
    }

    /// <summary>The interface's camera draws its own layer, the battle's all others.</summary>
    [Fact]
    public void One_sees_what_closes_the_way()
    {
        using var level = Begin();
        // Assert.All passes on an empty list, so without this line a level with no walls would
        // pass too.
        Assert.NotEmpty(level.Scene.effectList);
        Assert.All(level.Scene.effectList, static wall => Assert.NotEqual(Layers.Find("UI"), wall.Object.GetComponentBelow<ModelRenderer>()!.Object.Layer));
    }

    /// <summary>
    /// The foes stand 9 away with their AI off, so they don't disturb the timing. A test that needs
    /// one closer moves it afterwards. The caller disposes the level.
    /// </summary>
    private LevelTrial Begin()
    {
        var level = new LevelTrial(host, 101, "yx_010 3");
        host.Run(0.5f);
        foreach (var foe in level.Scene.enemy)
        {
            foe.GetComponent<Monster_AI>()!.Enabled = false;
            Fight.Put(foe, Hero.Object.Position + new Vector3(0, 0, 9));
        }

        return level;
    }

    /// <summary>
    /// Press and release each get a frame, so that the host sees them one after the other. With the
    /// extra frame at the end, three frames of game time pass before the caller looks.
    /// </summary>
    private void Touch(Component on)
    {
        hands.MovePointer(ScreenSpace.FromWorld(on.Object.Position));
        hands.Press();
        host.Frame();
        hands.Release();
        host.Frame();
        host.Frame();
    }
}
