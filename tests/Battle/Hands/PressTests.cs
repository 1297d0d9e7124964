/*
 * Plays levels frame by frame with scripted key presses and checks what becomes of a command:
 * done, kept while its button shines, refused, or given back. A test calls Enter once to load a
 * level, still its first foe and subscribe Count, then Begin before a trial to put hero, foe,
 * recharge and the blow counter back to a known state. After that it taps or holds keys through
 * the shared input device, lets the host run, and reads the outcome from blows, the skill buttons,
 * the hero's last cast or the foe's health. Hero and controls are reached through statics of the
 * game, so they exist only once a level runs.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What is pressed happens at once, or as soon as the hero's own deed has ended, while its button shines. Else one sees that it doesn't, and it never does.</summary>
public sealed class PressTests : IDisposable
{
    /// <summary>
    /// Distances from home at which a foe is put. Steps also serves as what is added to the hero's
    /// own reach, and Gone is where Begin sends whoever must play no part.
    /// </summary>
    private const float Near = 1.2f, Steps = 2.6f, Far = 6, OutOfSight = 25, Gone = 500;
    /// <summary>
    /// Counted in frames, not in seconds.
    /// </summary>
    private const int Patience = 200;

    /// <summary>Up to 3-9 a skill may throw a foe so far that the next command has to run after them.</summary>
    private const int First = 101, NobodyFlies = 319;

    /// <summary>
    /// Space has to stay first and the digits in order: Commands[1..] is taken for the skills, key
    /// - Key.D0 for the number of a button, and Begin readies as many buttons as there are keys
    /// after the first.
    /// </summary>
    private static readonly Key[] Commands = [Key.Space, Key.D1, Key.D2, Key.D3, Key.D4];

    private readonly InputDevice hands = new();
    private readonly Host host;
    /// <summary>
    /// Where the hero stood when Enter had loaded the level. Foes are placed relative to it, so it
    /// must be set before Begin.
    /// </summary>
    private Vector3 home;
    /// <summary>
    /// Blows the hero has begun since the last Begin, whether or not they hit anybody.
    /// </summary>
    private int blows;

    public PressTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose()
    {
        // The event is static and outlives the test. Left subscribed, it would keep this object
        // and go on counting during later tests.
        PlayerAttackState.onEnterAction -= Count;
        host.Dispose();
    }

    /// <summary>
    /// Read anew at each use, as the hero belongs to the running level. It is null before Enter.
    /// </summary>
    private static CharacterState Hero => CharacterManager.playerCS!;

    private static FightTouch Controls => FightTouch._instance!;

    /// <summary>
    /// The foe stands beyond the hero's reach by 2.6, so a blow has to show its sign within 1.5
    /// seconds. Three in a row prove that the sign comes again and not just the first time.
    /// </summary>
    [Theory]
    [InlineData("yx_010")]
    [InlineData("yx_007")]
    public void Each_blow_that_falls_short_shows_of_whom(string model)
    {
        const int nothingBesideThem = 205; // in others a clock stands there, and is struck
        using var level = Enter(model, nothingBesideThem);
        for (var n = 0; n < 3; n++)
        {
            Begin(level, Hero.AttackRange + Steps);
            host.Tap(hands, Key.Space);
            Assert.True(host.RunUntil(static () => Signs.PointsOut, 1.5f), $"blow {n + 1}");
            host.Run(1.5f);
        }
    }

    /// <summary>
    /// Presses pairs of commands at two distances and three intervals, and gathers all failures
    /// before asserting, so that one run names each lost pair.
    /// </summary>
    [Theory]
    [InlineData("yx_010")]
    [InlineData("yx_015")]
    [InlineData("yx_014")]
    [InlineData("yx_003")]
    [InlineData("yx_009")]
    [InlineData("yx_011")]
    public void Of_two_commands_none_is_lost(string model)
    {
        using var level = Enter(model, NobodyFlies);
        var lost = new List<string>();
        foreach (var away in new[] { Near, Steps })
        foreach (var first in Commands)
        foreach (var next in Commands)
        foreach (var moment in new[] { 0.04f, 0.3f, 1 })
        {
            // IsDone knows a skill only by its recharge, which the first press has already
            // started, so it couldn't tell a second press of the same skill. Blows are counted and
            // can be told apart.
            if (first == next && first != Key.Space)
                continue;
            Begin(level, away);
            host.Tap(hands, first);
            host.Run(moment);
            // Taken just before the second tap: if the first blow has begun by now, before is 1
            // and only a second one makes IsDone true for the next.
            var before = blows;
            host.Tap(hands, next);
            var unseen = 0;
            for (var frame = 0; frame < Patience && !(IsDone(next, before) && IsDone(first, 0)); frame++)
            {
                // Counts the frames in which the second command is neither done nor announced by
                // its button.
                if (!IsDone(next, before) && !Shines(next))
                    unseen++;
                host.Frame();
            }

            if (!IsDone(first, 0) || !IsDone(next, before) || unseen > 3) // a blow takes a few pictures to begin
                lost.Add($"{first} {next} after {moment}, {away} paces off: {(IsDone(first, 0) ? "" : "the first is lost, ")}{(IsDone(next, before) ? "" : "the second is lost, ")}{unseen} pictures without a sign");
        }

        Assert.Empty(lost);
    }

    /// <summary>
    /// Here a refusal is as good as a deed; only a press that meets with silence is lost. A null
    /// state means that the hero is free, and walks that a direction is held down during the press.
    /// </summary>
    [Theory]
    [InlineData(null, OutOfSight, false)]
    [InlineData(null, OutOfSight, true)]
    [InlineData(null, Far, true)]
    [InlineData(SkillBuffType.KnockBack, Near, false)]
    [InlineData(SkillBuffType.BlowUp, Near, false)]
    [InlineData(SkillBuffType.Dizzy, Near, false)]
    [InlineData(SkillBuffType.Frozen, Near, false)]
    [InlineData(SkillBuffType.Silence, Near, false)]
    public void Whatever_happens_to_the_hero_a_press_is_answered(SkillBuffType? held, float away, bool walks)
    {
        using var level = Enter("yx_015", First);
        var lost = new List<Key>();
        foreach (var key in Commands)
        {
            Begin(level, away);
            // The state lasts 0.8 seconds and the tap comes after 0.2, so the hero is still held
            // when the key goes down, yet free again long before the 6 seconds of waiting are
            // over.
            if (held is { } state)
                SkillBuffManager.GetInst().AddBuffs(0, (long)state, 0.8f, Hero, level.Scene.enemy[0], null, 1, true);
            if (walks)
                hands.Press(Key.A);
            host.Run(0.2f);
            // Words left from the key before would pass for an answer to this one.
            FightWords.Standing?.End();
            host.Tap(hands, key);
            // A silenced hero's skill button is disabled, and that counts as its answer. The blow
            // has no such exception.
            var isRefused = FightWords.Standing is not null || held == SkillBuffType.Silence && key != Key.Space && !Controls.GetSkillBtn(key - Key.D0)!.IsEnabled;
            if (!isRefused && !host.RunUntil(() => IsDone(key, 0) || FightWords.Standing is not null || IsRefused(key), 6))
                lost.Add(key);
            // Also done where nothing was held, so that no key stays down into the next round.
            hands.Release(Key.A);
        }

        Assert.Empty(lost);
    }

    /// <summary>
    /// Complements the test above: a press that can't be carried out soon must be refused, and must
    /// not come true later when nobody expects it.
    /// </summary>
    [Fact]
    public void What_has_to_wait_for_long_is_never_done()
    {
        using var level = Enter("yx_015", First);
        var late = new List<Key>();
        foreach (var key in Commands)
        {
            Begin(level, Near);
            // Of 1.6 seconds about 1.4 are left at the tap. The refusal has to come within 1
            // second, hence during the stun, and the 3 seconds watched after it reach well beyond
            // its end.
            SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Dizzy, 1.6f, Hero, level.Scene.enemy[0], null, 1, true);
            host.Run(0.2f);
            host.Tap(hands, key);
            // The second wait runs only if the refusal came, and there a deed is the failure.
            if (!host.RunUntil(() => IsRefused(key), 1) || host.RunUntil(() => IsDone(key, 0), 3))
                late.Add(key);
        }

        Assert.Empty(late);
    }

    /// <summary>The first night readies all buttons in the midst of a skill: the same one may follow itself, and the hero isn't held by it for ever.</summary>
    [Fact]
    public void A_skill_that_follows_itself_ends()
    {
        using var level = Enter("yx_010", NobodyFlies);
        var held = new List<float>();
        for (var moment = 0.1f; moment < 1.5f; moment += 0.1f)
        {
            Begin(level, Near);
            host.Tap(hands, Key.D1);
            host.Run(moment);
            // Starts the skill's animation directly, past the button and its recharge, at a
            // different point of the running skill in each round.
            Hero.pm!.SetSkillAnimator(1);
            // Time enough for both to end: a hero who isn't at ease by then is taken to be stuck.
            host.Run(4);
            if (!Hero.pm.NormalState())
                held.Add(moment);
        }

        Assert.Empty(held);
    }

    /// <summary>Who is struck, stunned or thrown as they draw back for it, or held still, can press it again at once.</summary>
    [Theory]
    [InlineData("yx_010")]
    [InlineData("yx_015")]
    [InlineData("yx_009")]
    public void A_skill_that_was_broken_off_is_not_spent(string model)
    {
        const float holds = 0.4f;
        using var level = Enter(model, First);
        var spent = new List<string>();
        // Null stands for a plain hit, which is played by the animator's trigger and not by a
        // buff.
        foreach (var key in Commands[1..])
        foreach (var how in new SkillBuffType?[] { null, SkillBuffType.Dizzy, SkillBuffType.KnockBack })
        foreach (var moment in new[] { 0.04f, 0.14f })
        {
            Begin(level, Near);
            var (button, pressed) = (Controls.GetSkillBtn(key - Key.D0)!, Time.Seconds);
            host.Tap(hands, key);
            host.Run(moment);
            if (how is { } state)
                SkillBuffManager.GetInst().AddBuffs(0, (long)state, holds, Hero, level.Scene.enemy[0], null, 1, true);
            else
                Hero.pm!.ani!.SetTrigger("Hit");
            host.Run(holds);
            // Recharging alone is no fault, as the skill may have gone off before it was broken.
            // It is one if the last cast is older than the press, for then the wait was paid for
            // nothing.
            if (button.isCD && Hero.LastCast.At < pressed)
                spent.Add($"{key}, {how?.ToString() ?? "struck"} after {moment}");
        }

        Assert.Empty(spent);
    }

    /// <summary>It was ready again at once, as when it is taught or a guest lies open: the second one is no empty gesture that costs its wait.</summary>
    [Theory]
    [InlineData("yx_010")]
    [InlineData("yx_015")]
    public void A_skill_that_follows_itself_goes_off_again(string model)
    {
        const float begins = 0.4f, step = 0.15f, aMoment = 0.05f;
        using var level = Enter(model, NobodyFlies);
        var empty = new List<string>();
        foreach (var key in Commands[1..])
        for (var moment = begins; moment < 1; moment += step)
        {
            Begin(level, Near);
            var pressed = Time.Seconds;
            host.Tap(hands, key);
            // The moments are counted from the cast and not from the press, so that heroes with
            // different wind-ups are compared at the same point.
            Assert.True(host.RunUntil(() => Hero.LastCast.At > pressed, 3));
            host.Run(moment);
            // Ends the recharge by hand; without it the second tap would meet a button that still
            // waits.
            Controls.GetSkillBtn(key - Key.D0)!.ResetCD(0);
            host.Run(aMoment);
            // Set anew, or the first cast would satisfy the check for the second.
            pressed = Time.Seconds;
            host.Tap(hands, key);
            if (!host.RunUntil(() => Hero.LastCast.At > pressed, 2))
                empty.Add($"{key} after {moment:0.00}");
        }

        Assert.Empty(empty);
    }

    /// <summary>One has stepped aside, or they have.</summary>
    [Theory]
    [InlineData("yx_010", Key.D4)]
    [InlineData("yx_015", Key.D1)]
    [InlineData("yx_014", Key.D3)]
    public void A_skill_lands_on_whoever_has_moved_since_the_press(string model, Key key)
    {
        using var level = Enter(model, NobodyFlies);
        Begin(level, Near);
        var foe = level.Scene.enemy[0];
        host.Tap(hands, key);
        host.Run(0.04f);
        // From 1.2 ahead to 2.4 at the side, 0.04 seconds after the tap: a skill that aims only at
        // the place of the press would miss.
        Fight.Put(foe, home + new Vector3(-2 * Near, 0, 0));
        // Begin has filled the foe's health, so anything below the maximum is a hit of this trial.
        Assert.True(host.RunUntil(() => foe.currentHp < foe.maxHp, 3));
    }

    /// <summary>It is given back if everybody has gone meanwhile, and else it isn't.</summary>
    [Theory]
    [InlineData("yx_010")]
    [InlineData("yx_015")]
    [InlineData("yx_014")]
    [InlineData("yx_003")]
    [InlineData("yx_009")]
    [InlineData("yx_007")]
    public void A_skill_is_spent_on_whom_it_meets(string model)
    {
        // The skill is judged 4 seconds after the tap. One that recharges in less would look given
        // back though it met somebody, so heroes added here need longer waits.
        const float waits = 4, leaves = 0.04f;
        using var level = Enter(model, NobodyFlies);
        var wrong = new List<string>();
        foreach (var key in Commands[1..])
        {
            var button = Controls.GetSkillBtn(key - Key.D0)!;
            // A skill that also serves others than foes may rightly be spent with no foe near.
            if (!CharacterManager.IsOnlyForFoes(button.skillNode!))
                continue;
            foreach (var stays in new[] { true, false })
            {
                Begin(level, Near);
                host.Tap(hands, key);
                host.Run(leaves);
                if (!stays)
                    Fight.Put(level.Scene.enemy[0], home + new Vector3(Gone, 0, 0));
                host.Run(waits - leaves);
                // Recharging must agree with the foe having stayed: true with somebody there,
                // false with nobody.
                if (button.isCD != stays)
                    wrong.Add($"{key}: {(stays ? "met somebody, and is given back" : "met nobody, and is gone")}");
            }
        }

        Assert.Empty(wrong);
    }

    /// <summary>Nobody waits for what they have pressed, whatever time a hero takes for it on their own.</summary>
    [Theory]
    [InlineData("yx_001")]
    [InlineData("yx_007")]
    [InlineData("yx_009")]
    [InlineData("yx_010")]
    [InlineData("yx_012")]
    [InlineData("yx_014")]
    [InlineData("yx_030")]
    public void A_skill_goes_off_at_once(string model)
    {
        const float atOnce = 0.35f;
        using var level = Enter(model, NobodyFlies);
        var late = new List<Key>();
        foreach (var key in Commands[1..])
        {
            Begin(level, Near);
            var pressed = Time.Seconds;
            host.Tap(hands, key);
            // LastCast tells when the skill really went off; the button's recharge may start
            // earlier and would prove nothing.
            if (!host.RunUntil(() => Hero.LastCast.At > pressed, atOnce))
                late.Add(key);
        }

        Assert.Empty(late);
    }

    /// <summary>Whoever strikes from near leaps at whom it is for, and shots fly.</summary>
    [Theory]
    [InlineData("yx_010", 0.8f)]
    [InlineData("yx_010", 1.3f)]
    [InlineData("yx_007", 1.3f)]
    [InlineData("yx_014", Near)]
    [InlineData("yx_009", Near)]
    public void A_blow_lands_while_the_finger_is_still_on_the_key(string model, float away)
    {
        const float press = 0.2f, shot = 0.08f;
        using var level = Enter(model, First);
        Begin(level, away);
        var foe = level.Scene.enemy[0];
        host.Tap(hands, Key.Space);
        // Judged by health lost and not by the blow's beginning. Shooters get 0.28 seconds instead
        // of 0.2 for the flight of the shot.
        Assert.True(host.RunUntil(() => foe.currentHp < foe.maxHp, press + (Hero.IsShooter ? shot : 0)));
    }

    [Fact]
    public void Thunder_strikes_before_one_looks_twice()
    {
        using var level = Enter("yx_010", First);
        Begin(level, Near);
        host.Tap(hands, Key.D4);
        Assert.True(host.RunUntil(() => level.Scene.enemy[0].currentHp < level.Scene.enemy[0].maxHp, 0.35f));
    }

    /// <summary>Nobody is there, or one runs elsewhere: the hero does it all the same, and it isn't spent.</summary>
    [Theory]
    [InlineData(OutOfSight, false)]
    [InlineData(OutOfSight, true)]
    [InlineData(Far, true)]
    public void A_skill_for_nobody_is_done_and_not_spent(float away, bool walks)
    {
        using var level = Enter("yx_010", First);
        foreach (var key in Commands[1..])
        {
            Begin(level, away);
            if (walks)
                hands.Press(Key.S);
            // Lets the walk get under way before the press.
            host.Run(0.2f);
            var (button, pressed) = (Controls.GetSkillBtn(key - Key.D0)!, Time.Seconds);
            host.Tap(hands, key);
            Assert.False(button.IconSprite.Grey);
            Assert.True(host.RunUntil(() => Hero.LastCast.At > pressed, 0.5f), $"{key}");
            hands.Release(Key.S);
            // Skills that aren't only for foes may stay spent. The others have to be ready again
            // within 3.2 seconds.
            Assert.True(!CharacterManager.IsOnlyForFoes(button.skillNode!) || host.RunUntil(() => !button.isCD, 3.2f), $"{key} is spent");
        }
    }

    /// <summary>A tap is one blow, at whom a step or two reach: further one walks oneself.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(Steps, true)]
    [InlineData(Far, false)]
    public void A_tap_is_for_whom_a_step_or_two_reach_and_strikes_once(float away, bool isMet)
    {
        using var level = Enter("yx_010", First);
        Begin(level, away);
        host.Tap(hands, Key.Space);
        // Long enough for the hero to run up and for an unwanted second blow to show itself.
        host.Run(6);
        // One blow is expected at Far too: it is struck at the air, and only the foe's health
        // differs.
        Assert.Equal(1, blows);
        Assert.Equal(isMet, level.Scene.enemy[0].currentHp < level.Scene.enemy[0].maxHp);
    }

    /// <summary>Whoever holds the key strikes no less than who taps, and stands idle before nobody.</summary>
    [Theory]
    [InlineData(Near)]
    [InlineData(Steps)]
    [InlineData(Far)]
    public void A_held_key_strikes_as_a_tapped_one_does(float away)
    {
        const float seconds = 5, rhythm = 0.2f;
        using var level = Enter("yx_010", NobodyFlies);
        Begin(level, away);
        hands.Press(Key.Space);
        host.Run(seconds);
        hands.Release(Key.Space);
        // Must be kept before the next Begin, which sets the counter to zero and heals the foe.
        var (held, struck) = (blows, level.Scene.enemy[0].currentHp < level.Scene.enemy[0].maxHp);
        host.Run(1);
        Begin(level, away);
        // The counter grows by 0.4 a round, from 0 to 4.8, which makes 13 taps.
        for (var since = 0f; since < seconds; since += 2 * rhythm)
        {
            host.Tap(hands, Key.Space);
            host.Run(rhythm);
        }

        Assert.True(held >= blows, $"{held} blows, and {blows} of who taps");
        Assert.Equal(away < Far, struck);
    }

    /// <summary>
    /// The foe is near enough to be run at but not to be struck at once, so the step aside falls
    /// into the run. Afterwards no blow may come and the hero may not set off again.
    /// </summary>
    [Fact]
    public void A_step_aside_calls_back_who_runs_for_a_tap()
    {
        using var level = Enter("yx_010", First);
        Begin(level, Steps);
        host.Tap(hands, Key.Space);
        host.Run(0.1f);
        hands.Press(Key.A);
        host.Run(0.3f);
        hands.Release(Key.A);
        host.Run(0.1f);
        var here = Hero.Object.Position;
        host.Run(2);
        Assert.Equal(0, blows);
        Assert.InRange(Vector3.Distance(Hero.Object.Position, here), 0, 0.2f);
    }

    /// <summary>Out of a skill the first step and a blow come at the same moment.</summary>
    [Theory]
    [InlineData("yx_010")]
    [InlineData("yx_009")]
    public void A_tap_as_the_hero_walks_out_of_a_skill_is_a_blow(string model)
    {
        using var level = Enter(model, NobodyFlies);
        var lost = new List<string>();
        for (var moment = 0.2f; moment < 1.6f; moment += 0.07f)
        {
            Begin(level, Near);
            host.Tap(hands, Key.D1);
            // The direction is held through the skill, so the hero walks as soon as it lets go of
            // them. Key up and tap then fall together, at moments spread over the whole skill.
            hands.Press(Key.A);
            host.Run(moment);
            hands.Release(Key.A);
            var before = blows;
            host.Tap(hands, Key.Space);
            if (!host.RunUntil(() => blows > before, 3))
                lost.Add($"{moment:0.00}");
        }

        Assert.Empty(lost);
    }

    /// <summary>What only the player may strike, as a cup that has run away, is met by a press that was meant for it.</summary>
    [Fact]
    public void One_press_follows_who_is_for_the_player_alone()
    {
        const float runs = 0.9f;
        using var level = Enter("yx_010", First);
        Begin(level, Near);
        var foe = level.Scene.enemy[0];
        // Replaces the foe's rule of whose attacks count: now the hero's alone.
        foe.Heeds = static by => by == Hero;
        host.Tap(hands, Key.Space);
        Assert.True(host.RunUntil(() => blows == 1, 1));
        // Moved only after the blow has begun, so the same press has to carry the hero 0.9
        // further. No second tap is made.
        Fight.Put(foe, foe.Object.Position + new Vector3(0, 0, runs));
        Assert.True(host.RunUntil(() => foe.currentHp < foe.maxHp, 1.5f));
    }

    /// <summary>
    /// Measures two limits from the start of the first blow: the feet must be free before the next
    /// blow is due, and the next blow may not use that freedom to come early.
    /// </summary>
    [Theory]
    [InlineData("yx_010")]
    [InlineData("yx_015")]
    [InlineData("yx_014")]
    public void A_blow_that_has_landed_holds_no_feet_and_brings_the_next_no_sooner(string model)
    {
        const float begins = 0.1f, step = 0.1f, fade = 0.1f;
        using var level = Enter(model, NobodyFlies);
        Begin(level, Near);
        host.Tap(hands, Key.Space);
        Assert.True(host.RunUntil(() => blows == 1, 1));
        var (foe, began) = (level.Scene.enemy[0], Time.Seconds);
        host.Run(begins);
        var (blow, from) = (Hero.pm!.ani!.Current(), Hero.Object.Position);
        // The next blow is due at a share of the blow's length. With a share of 0.6 and a length
        // of 1 second, the hero must have walked before 0.6 and may not strike again until after
        // 0.5, the fade being allowed for.
        var next = GameLibrary.skillNodeList![Hero.CharData!.attrNode!.skill_id![0]].castBefore * blow.Length;

        hands.Press(Key.A);
        Assert.True(host.RunUntil(() => Vector3.Distance(Hero.Object.Position, from) > step, 1));
        Assert.True(Time.Seconds - began < next);
        hands.Release(Key.A);
        hands.Press(Key.Space);
        Assert.True(host.RunUntil(() => blows == 2, 1));
        Assert.True(Time.Seconds - began > next - fade);
        Assert.True(foe.currentHp < foe.maxHp);
        hands.Release(Key.Space);
    }

    /// <summary>What only carries the hero off is no answer to that, nor is what somebody has taken: that stays theirs, however often one presses it.</summary>
    [Fact]
    public void Where_a_skill_is_asked_for_only_those_shine_that_help()
    {
        using var level = Enter("yx_010", NobodyFlies);
        Begin(level, Near);
        FightTouch.OfferSkill(5);
        host.Run(0.1f);
        // Compares the keys in order, and Space is among those asked: the blow's button may not
        // shine here either.
        Assert.Equal(Commands[1..].Where(static key => !Controls.GetSkillBtn(key - Key.D0)!.skillNode!.IsWayOut), Commands.Where(Shines));
        // Makes sure that some skill is left dark, or the comparison would hold even if everything
        // shone.
        Assert.Contains(Commands[1..], static key => !Shines(key));

        // From here the skill is taken, so its button goes dark and a tap does nothing, until
        // GiveBack lights it again.
        Assert.True(Controls.Take(static () => Hero.Object.Position));
        host.Run(0.1f);
        Assert.False(Shines(Key.D4));
        host.Tap(hands, Key.D4);
        Assert.False(host.RunUntil(() => IsDone(Key.D4, 0), 1));
        Controls.GiveBack();
        host.Run(0.1f);
        Assert.True(Shines(Key.D4));
    }

    /// <summary>
    /// A refusal is recognised by the component it puts on the button that was pressed.
    /// </summary>
    private static bool IsRefused(Key key) => (key == Key.Space ? Controls.attack!.Object : Controls.GetSkillBtn(key - Key.D0)!.Object).GetComponent<Refusal>() != null;

    private static bool Shines(Key key) => key == Key.Space ? Controls.attack!.Effect!.Active : Controls.GetSkillBtn(key - Key.D0)!.Waits!.Active;

    /// <summary>
    /// Call it once in a test: a second call would subscribe Count twice, each blow would count
    /// double, and Dispose would take off only one.
    /// </summary>
    private LevelTrial Enter(string model, int number)
    {
        var level = new LevelTrial(host, number, model + " 10");
        host.Run(0.5f);
        // The foe has to stay where Begin puts it, as the tests measure by distance.
        level.Scene.enemy[0].GetComponent<Monster_AI>()!.Enabled = false;
        // So much health that no fight in a long series of trials can end the hero; Begin does the
        // same for the foe.
        Hero.maxHp = Hero.currentHp = 1_000_000_000;
        home = Hero.Object.Position;
        PlayerAttackState.onEnterAction += Count;
        return level;
    }

    /// <summary>The hero stands at ease with all skills ready, and one foe so far ahead.</summary>
    private void Begin(LevelTrial level, float away)
    {
        // The chosen foe goes as well, so that nobody is near while the hero finishes what the
        // last trial began.
        foreach (var other in level.Scene.enemy)
            Fight.Put(other, home + new Vector3(Gone, 0, 0));
        // The result isn't looked at: after 5 seconds the trial starts even if the hero is still
        // busy.
        host.RunUntil(static () => Hero.pm!.NormalState(), 5);
        host.Run(0.2f);
        Fight.Put(Hero, home);
        for (var i = 1; i <= Commands.Length - 1; i++)
            Controls.GetSkillBtn(i)!.ResetCD(0);
        var foe = level.Scene.enemy[0];
        foe.maxHp = foe.currentHp = 1_000_000_000;
        Fight.Put(foe, home + new Vector3(0, 0, away));
        host.Run(0.1f);
        // Comes last, so that blows struck while things settled don't count for the trial.
        blows = 0;
    }

    /// <summary>
    /// The number before matters for the blow alone. A skill counts as done when it recharges or
    /// when its button shows that a second part may follow, since the recharge starts only after
    /// that.
    /// </summary>
    private bool IsDone(Key key, int before) => key == Key.Space ? blows > before
        : Controls.GetSkillBtn(key - Key.D0) is { } button && (button.isCD || button.skillCDSprite!.Object.Active);

    private void Count(Animator animator, StateInfo state)
    {
        // The event also reports other characters who enter the state, and their blows mustn't
        // count.
        if (animator.Object == Hero.Object)
            blows++;
    }
}
