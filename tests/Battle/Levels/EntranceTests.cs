/*
 * Plays level 119 against a simulated clock and checks what is shown and said around its boss.
 * Each test gets a new instance, so the constructor builds a fresh host, screen and level and lets
 * half a second pass, and Dispose closes the level before the host it runs on. Tests about the
 * boss mostly call Enter, which fells the foes and starts the entrance, then advance the host step
 * by step and look at flags, cameras and texts. The others use the same level as a stage for
 * hints, speech bubbles, the line that says what to do, and the places of companions.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>How the large guest of level 119 comes, and what is said while it is fought.</summary>
public sealed class EntranceTests : IDisposable
{
    private readonly Host host = TestGame.Start([new TouchRouter(), .. EngineRoom.ForUnits]);
    private readonly LevelTrial level;
    /// <summary>
    /// The condition given to FightWords.Warn reads this at each call: the warning holds while it
    /// is false, and setting it to true lets the next text in.
    /// </summary>
    private bool hasRun;

    public EntranceTests()
    {
        UiRoot.Make();
        level = new LevelTrial(host, 119, "yx_010 12, yx_007 12");
        host.Run(0.5f);
    }

    public void Dispose()
    {
        level.Dispose();
        host.Dispose();
    }

    /// <summary>
    /// The layers the screen's camera draws. Tests keep the value from before an entrance and
    /// compare it afterwards, to see that the picture was given back.
    /// </summary>
    private static int SeenOfScreen => UiRoot.Current!.Camera!.LayerMask;

    private static SceneObject? OwnCamera => World.Find("mEntranceCamera");

    /// <summary>
    /// Looked up at each use. It is there only once an entrance has been triggered and the host has
    /// run on, so no test may touch it sooner.
    /// </summary>
    private CharacterState Boss => level.Scene.bossCs!;

    [Fact]
    public void The_battle_waits_while_the_boss_is_shown_and_then_has_everything_back()
    {
        var (screen, ticks) = (SeenOfScreen, 0);
        // Started before the entrance, so that it would fire during it if cooldowns went on. After
        // 0.4 + 1 + 1.2 = 2.6 seconds it still has not fired.
        CDTimer.GetInstance().AddCD(1, (_, _) => ticks++, 100);
        Enter();
        host.Run(0.4f);
        Assert.True(GameLibrary.isBossChuChang && !Boss.GetComponent<Boss_AI>()!.Enabled);
        // Just bit 14 is set, so the screen shows nothing but layer 14, the one on which the
        // boss's name is found below.
        Assert.Equal(1 << 14, SeenOfScreen);
        // Two directions of length 1 that point at each other give -1; below -0.99 leaves about
        // eight degrees of play.
        Assert.True(Vector3.Dot(OwnCamera!.Forward, Boss.Object.Forward) < -0.99f, "the camera looks into its face");
        host.Run(1);
        Assert.Contains(World.FindComponents<Label>(), static label => label.Text == "Old Clatter" && label.Object.Layer == 14);
        host.Run(1.2f);
        Assert.False(GameLibrary.isBossChuChang);
        Assert.True(OwnCamera == null && Boss.GetComponent<Boss_AI>()!.Enabled && Boss.Object.Layer == Layers.Find("Unit"));
        Assert.Equal(0, ticks);
        // The mask is compared only after two more seconds, and the timer gets the time it needs
        // to fire.
        host.Run(2);
        Assert.Equal(screen, SeenOfScreen);
        Assert.True(ticks > 0, "cooldowns go on");
    }

    [Fact]
    public void A_boss_who_brings_a_camera_is_filmed_by_it()
    {
        const int doorman = 205003600;
        var (entrance, screen) = (level.Scene.bossChuChang!, SeenOfScreen);
        // Has to be set before TriggerBoss, as the entrance brings whoever stands in the queue by
        // then.
        entrance.bossobj!.GetComponent<SpawnMonster>()!.spawnQueue = doorman;
        entrance.TriggerBoss(2, "The Doorman", 0);
        host.Run(0.5f);
        Assert.True(GameLibrary.isBossChuChang && Boss.mBossShowCamera!.Active && Boss.mBossEnterEff!.Active);
        host.Run(6);
        Assert.False(GameLibrary.isBossChuChang || Boss.mBossShowCamera.Active);
        Assert.Equal(screen, SeenOfScreen);
    }

    [Fact]
    public void A_show_that_is_broken_off_gives_everything_back()
    {
        var screen = SeenOfScreen;
        Enter();
        host.Run(1);
        // Broken off after one second, while the entrance is still going on: the first test finds
        // the boss's name on the screen as late as 1.4 seconds. A single frame must be enough to
        // clear it all away.
        level.Scene.bossChuChang!.StopAni();
        host.Frame();
        Assert.False(GameLibrary.isBossChuChang);
        Assert.Equal(screen, SeenOfScreen);
        Assert.True(OwnCamera == null && World.Find("BossMaskUI") == null && Boss.GetComponent<Boss_AI>()!.Enabled);
    }

    [Fact]
    public void The_boss_complains_at_half_health_and_the_battle_is_won_after_the_last_words()
    {
        level.Scene.ReadTask(510);
        Enter();
        host.Run(5);
        Assert.True(host.RunUntil(() => // his first trick has to be seen before he comes down to half of it
        {
            CharacterManager.playerCS!.SetCurrentHp(CharacterManager.playerCS.maxHp); // who never steps aside would fall
            // A tenth of what is left, not of the whole, so no single blow can kill him: from 1000
            // he goes to 900, 810, 729, and the seventh blow takes him below half, to about 478.
            Boss.Hp(Boss.currentHp / 10, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
            Boss.OnHit?.Invoke(Boss);
            return level.Scene.isTaskDialoging;
        }, 60));
        host.Run(1);
        Assert.Equal((true, false), (level.Scene.isTaskDialoging, level.Scene.HasToListen)); // he only calls it out: meanwhile bells hum, and who lies there is helped up
        host.Run(7);
        Assert.False(level.Scene.isTaskDialoging);
        Assert.True(host.RunUntil(() => // he turns the fight round, and only the player's own blows on his last trick end him
        {
            CharacterManager.playerCS!.SetCurrentHp(CharacterManager.playerCS.maxHp);
            // He may have died between two checks; a dead boss isn't struck again.
            if (Boss.isDie)
                return true;
            // Even a blow worth his full health need not end him, so it is repeated at each check,
            // with a long limit, instead of being struck once.
            Boss.Hp(Boss.maxHp, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
            Boss.OnBeAttack?.Invoke(CharacterManager.playerCS);
            return Boss.isDie;
        }, 200));
        Assert.True(host.RunUntil(() => UIFubenTaskDialogue.instance.Alive() != null, 12)); // everybody has caught their cup first
        // The last words must stand while the level is still open; only after them may it end, and
        // as won.
        Assert.False(level.Scene.isDungeonsEnd);
        Assert.True(host.RunUntil(() => level.Scene is { isDungeonsEnd: true, isWin: true }, 60)); // lines turn by themselves
    }

    [Fact]
    public void One_thing_is_read_after_the_other_and_what_cant_wait_comes_at_once()
    {
        const string hint = "Nights are dark and long.", said = "What a night this is!", asked = "Walk into the light.", warning = "Run! He is coming!";
        host.Run(2); // until all foes have come
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.HandleDieLogic(null, false); // they would speak, and one would be told of them
        FightWords.Standing?.End(); // what the level itself has to say
        FightBubble.Standing?.End();
        host.Run(1); // hints let whatever there is to do next come first
        var hero = CharacterManager.playerCS!.Object;
        // The three calls from here on compete for two places: hints, requests and warnings share
        // the plate of FightWords, while what a hero says goes to a bubble of its own.
        FightWords.Hint(hint, 5);
        FightWords.Say(hero, said, 3);
        Is(hint, null);
        host.Run(1.3f);
        // The bubble was held back at first although its own place was free; 1.3 seconds later
        // both texts stand side by side.
        Is(hint, said);
        FightWords.Ask(asked, 3);
        // A request waits its turn: the hint was given 5 seconds, of which less than 2 have
        // passed.
        Is(hint, said);
        FightWords.Warn(warning, 1, () => !hasRun);
        // The warning pushes the hint off the plate at once and leaves the bubble alone.
        Is(warning, said);
        hasRun = true;
        host.Run(0.8f);
        // Once the warning is over, the waiting request follows and not the hint that was cut
        // short.
        Is(asked, said);

        // Compares both what is said to stand and what plates are really active in the world, so a
        // plate left behind or a doubled one fails too. Null for the second text means that no
        // bubble may be seen. Each call uses up 0.1 seconds of the running texts.
        void Is(string told, string? called)
        {
            host.Run(0.1f);
            Assert.Equal((told, called), (FightWords.Standing?.Text, FightBubble.Standing?.Text));
            Assert.Equal([told], World.FindComponents<FightWords>().Where(static place => place.plate.Object.ActiveInTree).Select(static place => place.words.Text));
            Assert.Equal(called is null ? [] : [called], World.FindComponents<FightBubble>().Where(static place => place.plate.Object.ActiveInTree).Select(static place => place.words.Text));
        }
    }

    [Fact]
    public void Nobody_tells_anything_twice_but_a_short_cry()
    {
        host.Run(2);
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.HandleDieLogic(null, false); // they would speak, too
        host.Run(3);
        var hero = CharacterManager.playerCS!.Object;
        // A text is cut at the slash and each call says one part. The third call finds nothing
        // left and yields null, which Join writes as nothing: hence the comma and space at the
        // end.
        Assert.Equal("Me next! With butter!, And me! On both sides!, ", Hear("Me next! With butter! / And me! On both sides!"));
        // Here the last part is short enough to be said again, so the third call repeats it
        // instead of staying silent.
        Assert.Equal("I'd rather have some jam!, Butter!, Butter!", Hear("I'd rather have some jam! / Butter!"));

        // Join draws the three results one by one, so the calls happen in order. Whatever stands
        // is ended first, lest it hold the new text back, and the five seconds at the end let the
        // bubble go before the next call.
        string Hear(string text) => string.Join(", ", Enumerable.Range(0, 3).Select(_ =>
        {
            FightBubble.Standing?.End();
            host.Run(0.1f);
            FightWords.Say(hero, text, 1);
            host.Run(0.3f);
            var heard = FightBubble.Standing?.Text;
            host.Run(5);
            return heard;
        }));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void One_line_says_what_to_do_as_long_as_it_can_be_done(bool isDone)
    {
        host.Run(2);
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.HandleDieLogic(null, false); // they have something in mind, too
        host.Run(1.5f);
        var line = World.FindComponents<DeedLine>().Single();
        var (first, next) = (new Errand("Fill the pool"), new Errand("Push her in"));
        DeedLine.Begin(first);
        Says("Fill the pool", 1);
        DeedLine.Begin(next);
        Says("Push her in", 1);
        // Changed while the other errand is on show: when this one returns, its line must have the
        // new count and not the 1 it had when it was covered.
        first.Done = 2;
        DeedLine.End(next, isDone);
        // Done: "Push her in" stays with all 3 pips lit, although its own count is 1. Not done: it
        // goes at once and "Fill the pool" is back with 2.
        Says(isDone ? "Push her in" : "Fill the pool", isDone ? 3 : 2); // what is done stands there for a moment
        host.Run(1.5f);
        Says("Fill the pool", 2);
        DeedLine.End(first, isDone: false);
        host.Run(0.1f);
        Assert.False(line.plate.Object.Active); // what can't be done any more just goes

        void Says(string asked, int done)
        {
            host.Run(0.3f); // what is asked for more briefly is nothing yet
            Assert.True(line.plate.Object.Active);
            Assert.Equal(asked, line.words.Text);
            // Pips that are not reached yet may be active as well, so the lit ones are told by
            // their colour, a red above 0.9.
            Assert.Equal(done, line.pips.Children.Where(static pip => pip.Active).Select(static pip => pip.GetComponent<Sprite>()!.Colour).Count(static colour => colour.R > 0.9f));
        }
    }

    [Fact]
    public void Steps_are_never_counted_without_saying_what_for()
    {
        host.Run(2);
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.HandleDieLogic(null, false);
        host.Run(1.5f);
        var line = World.FindComponents<DeedLine>().Single();
        // A patient errand without a single step done keeps its line invisible; the first step
        // brings it up.
        var errand = new Errand("Fill the pool") { IsPatient = true, Done = 0 };
        DeedLine.Begin(errand);
        host.Run(1);
        Assert.Equal(0, line.plate.Alpha); // they may find out
        errand.Done = 1;
        // Looked at once a second for four seconds, so a line that fades while its errand still
        // runs is caught.
        for (var n = 0; n < 4; n++)
        {
            host.Run(1);
            Assert.Equal((1, "Fill the pool"), (line.plate.Alpha, line.words.Text));
        }

        DeedLine.End(errand, isDone: true);
    }

    /// <summary>
    /// A stand-alone errand of three steps whose count the tests set by hand. One step is done from
    /// the start unless a test says otherwise.
    /// </summary>
    private sealed class Errand(string asks) : IDeed
    {
        public string Asks => asks;

        public bool IsPatient { get; init; }

        public int Done { get; set; } = 1;

        public (float Done, int All) Progress => (Done, 3);
    }

    [Fact]
    public void Companions_walk_behind_their_hero_to_both_sides()
    {
        var hero = CharacterManager.playerCS!;
        // With no rotation the hero looks along Z, so differences in the world can be read
        // directly as sideways (X) and backwards (negative Z).
        hero.Object.Angles = Vector3.Zero;
        var (left, right) = SceneBaseManager.GetAuxiliaryHeroPos(hero);
        Assert.Equal(-0.52f, left.X - hero.Object.Position.X, 0.01f);
        Assert.Equal(0.52f, right.X - hero.Object.Position.X, 0.01f);
        Assert.Equal(-0.3f, left.Z - hero.Object.Position.Z, 0.01f);
    }

    /// <summary>
    /// Takes from each foe all the health it has, in the player's name, and then starts the
    /// entrance. No time passes in here: callers have to run the host before they look at anything.
    /// </summary>
    private void Enter()
    {
        foreach (var guest in level.Scene.enemy.ToArray())
            guest.Hp(guest.currentHp, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
        // The -1 and the empty name leave the choice of the show to the level; the test with the
        // doorman passes values of its own.
        level.Scene.bossChuChang!.TriggerBoss(-1, "", 0);
    }
}
