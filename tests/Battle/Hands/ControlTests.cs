/*
 * Tests the way from keys, pointer and gamepad stick through the touch controls to the hero's
 * deeds in level 101. Input is given to one InputDevice, and nothing comes of it until the host
 * runs frames, so the tests alternate between the two. Most prepare the field first: Meet puts the
 * hero before a foe who can stand much, SendAway clears the surroundings. They then read the
 * buttons, the hero's state and place, or the sounds played. What a test holds down stays down
 * until it lets go.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>From the player's hands to the hero, in the first level.</summary>
public sealed class ControlTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly LevelTrial level;

    public ControlTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        level = new LevelTrial(host, 101, "yx_010 3");
        host.Run(0.5f);
    }

    public void Dispose()
    {
        // The level was built on the host, so it goes first.
        level.Dispose();
        host.Dispose();
    }

    private static FightTouch Controls => FightTouch._instance!;

    private static CharacterState Hero => CharacterManager.playerCS!;

    /// <summary>
    /// Whoever is first in the list at that moment. It needs at least one enemy.
    /// </summary>
    private CharacterState Foe => level.Scene.enemy[0];

    /// <summary>All who open the level, also those who come a moment later.</summary>
    private void SendAway()
    {
        // Three seconds in steps of 0.1 s, with the list read again each time, so that latecomers
        // are moved off too.
        for (var i = 0; i < 30; i++)
        {
            foreach (var foe in level.Scene.enemy.ToArray())
                Fight.Put(foe, Hero.Object.Position + new Vector3(500, 0, 0));
            host.Run(0.1f);
        }
    }

    [Fact]
    public void The_attack_is_answered_in_the_frame_of_the_press_and_goes_on_while_it_is_held()
    {
        var blows = 0;
        Hero.HitActionDelegate += _ => blows++;
        var keys = TouchHandler.GetInstance();
        // Two keys and the button on the screen have to do the same, so each goes through the same
        // steps.
        foreach (var (press, release) in new (Action, Action)[]
        {
            (() => hands.Press(Key.Space), () => hands.Release(Key.Space)), (() => hands.Press(Key.Pad1), () => hands.Release(Key.Pad1)),
            (() => Press(Controls.attack!), hands.Release),
        })
        {
            Meet(); // anew: the last blow of a row may have thrown it away
            // Counted from the press on: whatever was struck during the meeting doesn't belong to
            // it.
            blows = 0;
            press();
            host.Frame();
            // After one frame the button already answers by shrinking and lighting up; the hero's
            // first blow is asked for one frame later.
            Assert.True(Controls.attack!.Object.LocalScale.X < 1 && Controls.attack.Effect!.Active);
            host.Frame();
            Assert.True(keys.IsTouched(TOUCH_KEY.Attack), "the attack counts as held");
            Assert.Equal(SkillStatus.attack1, Hero.mCurSkillStatus);
            host.Run(3);
            Assert.True(blows >= 3, $"{blows} blows");
            release();
            Assert.True(host.RunUntil(() => !keys.IsTouched(TOUCH_KEY.Attack), 0.5f), "let go once the blow that it was pressed for has begun");
            // The row of blows runs out, so that the next way to press starts from rest.
            host.Run(2);
        }
    }

    [Fact]
    public void With_nobody_near_a_held_attack_strikes_the_air_and_leads_nobody_on()
    {
        SendAway();
        host.Run(0.2f);
        FightWords.Standing?.End(); // of the level, not of the attack
        hands.Press(Key.Space);
        host.Run(0.3f);
        Assert.Equal(SkillStatus.attack1, Hero.pm!.GetCurrentState());
        // RunUntil tells whether it came to pass in time, so this demands four seconds in which
        // the hero doesn't once begin to run.
        Assert.False(host.RunUntil(static () => Hero.pm!.GetCurrentState() == SkillStatus.run, 4), "one walks oneself");
        hands.Release(Key.Space);
        host.Run(0.3f);
        Assert.NotEqual(SkillStatus.run, Hero.pm!.GetCurrentState());
    }

    [Theory]
    [InlineData(5)]
    [InlineData(8)]
    public void A_skill_carries_its_hero_to_nobody_far_away(float away)
    {
        SendAway();
        // Everybody is already far off and nobody comes late, so all foes stand at just this
        // distance.
        foreach (var foe in level.Scene.enemy.ToArray())
            Fight.Put(foe, Hero.Object.Position + new Vector3(0, 0, away));
        host.Run(0.2f);
        var here = Hero.Object.Position;
        Tap(Key.D1);
        // Makes sure that the skill was really cast. Otherwise a hero who merely did nothing would
        // pass the next check.
        Assert.True(host.RunUntil(static () => Controls.skill1!.isCD, 0.5f));
        Assert.InRange(Vector3.Distance(Hero.Object.Position, here), 0, 0.2f);
    }

    [Fact]
    public void The_way_leads_around_a_large_enemy_and_through_small_ones()
    {
        Meet();
        var foe = Foe;
        // Size is what decides: at 2.5 the hero must keep more than 0.4 from the foe's middle, at
        // 1 they must come closer than that.
        foreach (var (size, isLarge) in new[] { (2.5f, true), (1, false) })
        {
            foe.Object.LocalScale = new Vector3(size);
            var place = Hero.Object.Position + new Vector3(0.02f, 0, 1.2f);
            hands.Press(Key.W);
            // More than the 1.2 at the start, so the first frame replaces it.
            var nearest = 9f;
            for (var frame = 0; frame < 60; frame++)
            {
                Fight.Put(foe, place); // friends' blows would throw it out of the way
                host.Frame();
                nearest = MathF.Min(nearest, Vector3.Distance(foe.Object.Position, Hero.Object.Position));
            }

            hands.Release(Key.W);
            host.Run(0.2f);
            Assert.Equal(isLarge, nearest > 0.4f);
        }
    }

    [Fact]
    public void A_skill_pressed_at_any_moment_of_a_blow_follows_it()
    {
        Meet();
        // From 0.1 s to 1.1 s after the blow, in six rounds.
        for (var moment = 0.1f; moment < 1.2f; moment += 0.2f)
        {
            Tap(Key.Space);
            host.Run(moment);
            Tap(Key.D1);
            host.Run(1.2f);
            Assert.True(Controls.skill1!.isCD, $"the skill pressed {moment:0.0} s after the blow was lost");
            // Ends the wait, so that the next round depends on its moment alone.
            Controls.skill1.ResetCD(0);
            host.Run(1);
        }
    }

    [Fact]
    public void A_skill_pressed_between_two_blows_of_a_held_attack_is_cast()
    {
        Meet();
        Foe.GetComponent<Monster_AI>()!.Enabled = false; // whoever misses lies open, and is sent off
        hands.Press(Key.Space);
        var lost = new List<string>();
        // The attack is held through all the rounds. As each waits 0.04 s longer than the last,
        // the skill is pressed at ever other points of the row of blows.
        for (var moment = 0.5f; moment < 2.5f; moment += 0.04f)
        {
            host.Run(moment);
            // Refilled in each round, or the foe would fall to some fifty rounds of blows.
            Foe.currentHp = Foe.maxHp;
            Tap(Key.D1);
            host.Run(1);
            if (!Controls.skill1!.isCD)
                lost.Add($"{moment:0.00}");
            Controls.skill1.ResetCD(0);
        }

        Assert.Empty(lost);
    }

    [Fact]
    public void A_drag_aims_and_the_cancel_zone_takes_the_skill_back()
    {
        var (button, stick) = (Controls.skill4!, Controls.skillJoystick4!);
        Press(button);
        host.Frame();
        Assert.True(stick.Object.Active && Controls.skillJoystickCancelGo!.Active);
        // Far enough to the side for the full range: asked for a distance of 4, the stick gives 4
        // below.
        hands.MovePointer(Middle(button) + new Vector2(300, 0));
        host.Run(0.1f);
        hands.Release();
        host.Frame();
        Assert.True(stick.CanUse && !stick.Object.Active && button.isCD);
        Assert.Equal(4, stick.GetDistance(4), 0.01f);
        // A point one step to the camera's right, less the camera's own place, is the direction
        // that is right on the screen. The stick's target must lie that same step from the hero.
        var right = Camera.Main!.Object.ToWorld(Vector3.UnitX) - Camera.Main.Object.Position;
        Assert.True(Vector3.Distance(stick.LookAtTarget - Hero.Object.Position, right) < 0.05f, "it aims to the right");

        host.Run(2);
        button = Controls.skill2!;
        Press(button);
        host.Frame();
        // The frame between moving and letting go lets the stick notice that the pointer is over
        // the cancel zone.
        hands.MovePointer(Middle(Controls.skillJoystickCancelGo));
        host.Frame();
        hands.Release();
        host.Run(0.2f);
        Assert.True(Controls.skillJoystick2!.IfCancel && !button.isCD);
    }

    [Fact]
    public void A_skill_without_aim_and_target_goes_where_the_hero_looks()
    {
        SendAway();
        // Turns the hero by a short walk, so that the direction checked is one the player gave.
        hands.Press(Key.S);
        host.Run(0.5f);
        hands.Release(Key.S);
        host.Run(0.3f);
        var ahead = Hero.Object.Forward;
        Press(Controls.skill4!);
        host.Frame();
        hands.Release();
        host.Run(0.2f);
        // Pressed and let go without a drag, the stick has no aim to offer.
        Assert.False(Controls.skillJoystick4!.CanUse);
        // A product above 0.9 allows about 25 degrees to either side.
        Assert.True(Vector3.Dot(Hero.Object.Forward, ahead) > 0.9f, $"{ahead} {Hero.Object.Forward}");
    }

    [Fact]
    public void For_a_skill_the_hero_comes_up_to_whom_the_ring_shows_though_the_attack_is_held()
    {
        // Three paces off is too far to strike at once, so the hero has to walk first.
        Fight.Put(Hero, level.Scene.enemy[2].Object.Position + new Vector3(0, 0, -3));
        host.Run(0.2f);
        Assert.NotNull(Hero.attackTarget);
        Tap(Key.D1);
        hands.Press(Key.Space);
        host.Run(0.1f);
        // Not cast yet after 0.1 s, for the hero is still on the way. The held attack came after
        // the skill's key and must not take its place.
        Assert.False(Controls.skill1!.isCD);
        Assert.True(host.RunUntil(() => Controls.skill1.isCD, 3));
        Assert.True(Vector3.Distance(Hero.Object.Position, Hero.attackTarget!.Object.Position) < 2);
    }

    /// <summary>Rowan's second skill runs at a foe who is near. On marked ground its button shines, and it runs off that, whether he walks or stands.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_skill_that_carries_the_hero_gets_them_off_marked_ground(bool isWalking)
    {
        const long wide = 306000002;
        Meet();
        // The button may shine for other reasons at first. Only when it has gone dark does a later
        // shine tell of the mark.
        Assert.True(host.RunUntil(static () => !Controls.GetSkillBtn(2)!.Waits!.Active, 5));
        var mark = new SceneObject("Mark").AddComponent<EffectBossWarn>();
        // Laid right under the hero as if the foe had aimed at them there.
        mark.Init(AISkillHandler.GetNode(wide)!, Foe, Hero.Object.Position);
        if (isWalking)
            hands.Press(Key.D);
        host.Run(0.1f);
        Assert.True(mark.Covers(Hero.Object.Position) && Controls.GetSkillBtn(2)!.Waits!.Active);
        hands.Press(Key.D2);
        host.Run(0.1f);
        hands.Release(Key.D2);
        hands.Release(Key.D);
        Assert.True(host.RunUntil(() => !mark.Covers(Hero.Object.Position), 1.6f));
        // Getting off counts only if it happens before the blow lands.
        Assert.True(Time.Seconds < mark.Lands);
    }

    [Fact]
    public void Who_only_reads_what_a_skill_does_does_not_cast_it()
    {
        Press(Controls.skill1!);
        // Held this long, the press opens the description instead, and letting go then casts
        // nothing.
        host.Run(1.7f);
        Assert.True(Controls.SkillInfoPanel!.Active);
        hands.Release();
        host.Run(0.2f);
        Assert.True(!Controls.SkillInfoPanel.Active && !Controls.skill1!.isCD);
    }

    [Fact]
    public void Keys_and_stick_walk_the_hero_and_take_over_from_the_automatic()
    {
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        var from = Hero.Object.Position;
        hands.Press(Key.S);
        host.Run(0.5f);
        Assert.False(Hero.pm!.isAutoMode);
        var way = Hero.Object.Position - from;
        var ahead = Camera.Main!.Object.Forward with { Y = 0 };
        // Both are made of length 1 and flat, so below -0.9 means nearly straight towards the
        // camera.
        Assert.True(way.Length() > 0.3f && Vector3.Dot(Vector3.Normalize(way), Vector3.Normalize(ahead)) < -0.9f, $"{way}");
        hands.Release(Key.S);
        host.Run(0.2f);
        from = Hero.Object.Position;
        host.Run(0.3f);
        // Exactly equal: after 0.2 s the hero must have stopped, without any gliding on.
        Assert.Equal(from, Hero.Object.Position);

        // A lean of about 0.11 is too slight to count, as from a stick that doesn't rest quite in
        // its middle.
        hands.Lean(new Vector2(0.05f, 0.1f));
        host.Run(0.1f);
        Assert.Equal(Vector2.Zero, EasyTouch.instance!.upPosition);
        hands.Lean(new Vector2(0, -1));
        host.Run(0.3f);
        Assert.True(Vector3.Dot(Hero.Object.Position - from, ahead) < -0.1f, "a gamepad's stick walks, too");
        hands.Lean(Vector2.Zero);
        host.Run(0.2f);

        from = Hero.Object.Position;
        hands.MovePointer(new Vector2(200, 200));
        hands.Press();
        host.Frame();
        // Height counts upwards here: a pull from 200 to 270 leads ahead, away from the camera.
        hands.MovePointer(new Vector2(200, 270));
        host.Run(0.5f);
        Assert.True(Vector3.Dot(Hero.Object.Position - from, ahead) > 0.2f);
        hands.Release();
        host.Run(0.1f);
        Assert.Equal(Vector2.Zero, EasyTouch.instance.upPosition);
    }

    [Fact]
    public void Keys_rest_behind_a_page()
    {
        Controls.OnShareBtnClick();
        host.Frame();
        hands.Press(Key.W);
        host.Run(0.2f);
        Assert.Equal(Vector2.Zero, EasyTouch.instance!.upPosition);
        Control.HideGUI(UIPanelID.UISharePanel);
        host.Run(0.2f);
        // The key has been down all the while. It takes effect as soon as the page is gone,
        // without being pressed again.
        Assert.Equal(Vector2.UnitY, EasyTouch.instance.upPosition);
    }

    [Fact]
    public void One_hears_the_weapon_and_what_it_meets()
    {
        Meet();
        // Nothing has been heard yet, so the counts below belong to the held attack alone.
        Assert.Equal(0, Sounds.TimesPlayed("struck"));
        hands.Press(Key.Space);
        host.Run(2);
        // A blow sounds as one or the other, so both are added. The upper bound keeps one blow
        // from being heard many times over.
        Assert.InRange(Sounds.TimesPlayed("struck") + Sounds.TimesPlayed("critical"), 1, 4);
        Assert.InRange(Sounds.TimesPlayed("Hit"), 1, 4);
    }

    [Fact]
    public void Silenced_heroes_cast_nothing_and_another_hero_brings_other_waits()
    {
        Meet();
        Controls.ChangeAllCDTo(true, false);
        Tap(Key.D1);
        host.Run(0.2f);
        Assert.False(Controls.skill1!.isCD);
        Controls.ChangeAllCDTo(false, false);
        Tap(Key.D1);
        host.Run(0.2f);
        Assert.True(Controls.skill1.isCD);
        // Reading the waits also takes them off the buttons, as the next line shows: skill1 was
        // waiting just before and isn't any more.
        var left = Controls.GetPlayerSkillCd();
        Assert.True(left[1] > 0 && !Controls.skill1.isCD);
        // Waits brought along are cut to what the skill can have: 500 becomes 13, while the
        // shorter ones stay as they are.
        Controls.ChangeSkill(Hero, 0, [5, 3, 0, 500, 2]);
        Assert.Equal([5, 3, 0, 13, 2], Controls.GetPlayerSkillCd());
    }

    /// <summary>What two things keep from the hero comes back with the end of the second.</summary>
    [Fact]
    public void A_stun_covers_the_buttons_and_a_silence_only_the_skills()
    {
        var buffs = SkillBuffManager.GetInst();
        // Both begin together. At 1.3 s the stun is over and the silence isn't, so only the attack
        // is free; at 2.3 s both are over.
        Put(SkillBuffType.Dizzy, 1);
        Put(SkillBuffType.Silence, 2);
        Assert.Equal((false, false), Open());
        host.Run(1.3f);
        Assert.Equal((true, false), Open());
        host.Run(1);
        Assert.Equal((true, true), Open());

        void Put(SkillBuffType buff, float seconds) => buffs.AddBuffs(0, (long)buff, seconds, Hero, null, null, 1, true);
        static (bool Attack, bool Skills) Open() => (Controls.attack!.IsEnabled, Controls.skill1!.IsEnabled);
    }

    [Fact]
    public void The_battle_rests_until_the_player_goes_on()
    {
        Controls.OnPauseBtnClick();
        // Frames go on while the battle's time stands still, so the menu can appear and be used.
        host.Run(0.5f);
        var (left, menu) = (Time.Scale, World.FindComponent<UIPause>());
        Assert.Equal(0, left);
        menu!.continueBattleBtn.onClick!();
        host.Run(0.5f);
        Assert.True(Time.Scale == 1 && !Controls.GameStop && World.FindComponent<UIPause>() == null);
    }

    /// <summary>Brings hero and foe together, and lets the foe stand much.</summary>
    private void Meet()
    {
        // First of all, because the foe has to stay and fight for what follows.
        EndJoke(host);
        Foe.maxHp = Foe.currentHp = 1_000_000;
        Fight.Put(Hero, Foe.Object.Position + new Vector3(0, 0, -0.6f));
        host.Run(0.2f);
    }

    /// <summary>
    /// Without somebody who steers their joke ends unanswered: then the foes of 1-1 fight like any others, and none of them goes home.
    /// </summary>
    internal static void EndJoke(Host host)
    {
        host.Run(0.5f); // until all of them have come
        // Set on the hero alone and for a single frame: that is enough for the joke to find nobody
        // steering. Afterwards the hero obeys the hands again.
        Hero.pm!.isAutoMode = true;
        host.Frame();
        Hero.pm.isAutoMode = false;
    }

    /// <summary>
    /// Down and up before the first frame, so the key is never held while a frame runs, and the
    /// press must count even so. The second frame lets the controls pass it on to the hero.
    /// </summary>
    private void Tap(Key key)
    {
        hands.Press(key);
        hands.Release(key);
        host.Frame();
        host.Frame();
    }

    private void Press(Component on)
    {
        // The pointer has to be there before it is pressed, since the place decides which button
        // is meant. It stays down until the test releases it.
        hands.MovePointer(Middle(on));
        hands.Press();
    }

    private static Vector2 Middle(Component on) => Middle(on.Object);

    private static Vector2 Middle(SceneObject on) => ScreenSpace.FromWorld(on.Position);
}
