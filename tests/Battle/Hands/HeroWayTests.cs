/*
 * Plays single heroes by hand, and now and then by auto mode, and checks what sets their blows and
 * skills apart. Nearly all tests go the same way: Begin opens a level with one hero and waits for
 * enemies, Surround sets four of them in a ring, and then keys are pressed and the outcome is
 * watched. Begin has to come first, because Hero and Surround rely on the hero and the enemies of
 * the running level. The host and the input device are shared by all steps of a test and are made
 * anew for each case.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>The first five heroes each want to be played in another way, by whoever steers them.</summary>
public sealed class HeroWayTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public HeroWayTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Looked up at each use, so it follows whoever is steered now, and it holds only once a level
    /// has begun.
    /// </summary>
    private static CharacterState Hero => CharacterManager.playerCS!;

    /// <summary>Rowan's last blow shakes all around him, Mira's makes them flare up; a friend of theirs strikes one at a time.</summary>
    [Theory]
    [InlineData("yx_010", true)]
    [InlineData("yx_014", true)]
    [InlineData("yx_001", false)]
    public void A_row_of_blows_meets_a_whole_crowd(string hero, bool isAll)
    {
        using var level = Begin(hero);
        var foes = Surround(level, 0.9f);
        hands.Press(Key.Space);
        // RunUntil gives false when ten seconds pass, so for the friend the test demands that at
        // least one of the four is still untouched by then.
        Assert.Equal(isAll, host.RunUntil(() => Array.TrueForAll(foes, static foe => foe.LastBlow != null), 10));
    }

    [Fact]
    public void Siskin_kicks_off_who_stands_beside_her_without_leaving_her_place_and_strikes_harder_from_afar()
    {
        using var level = Begin("yx_015");
        var foes = Surround(level, 0.7f);
        var (start, far, room) = (Hero.Object.Position, 0f, 0f);
        hands.Press(Key.Space);
        // Goes frame by frame and keeps the greatest distances, since a hero who sprang away and
        // came back would look unmoved at the end.
        for (var end = Time.Seconds + 4; Time.Seconds < end; host.Frame())
        {
            far = Math.Max(far, Vector3.Distance(Hero.Object.Position, start));
            // The farthest foe decides: all start at 0.7, so one of them kicked beyond 1.2 is
            // enough.
            room = Math.Max(room, foes.Max(static foe => Vector3.Distance(foe.Object.Position, Hero.Object.Position)));
        }

        hands.Release(Key.Space);
        Assert.True(far < 0.5f, $"{far} paces");
        Assert.True(room > 1.2f, $"{room} paces");

        var blow = AISkillHandler.GetNode(Hero.CharData!.attrNode!.skill_id![0])!;
        var back = Hero.Object.Forward;
        // Both foes stand on one line before her, at 0.6 and 2.4, so distance is what sets their
        // worth apart: below 1 for the near one, above 1 for the far one.
        Fight.Put(foes[0], Hero.Object.Position + back * 0.6f);
        Fight.Put(foes[1], Hero.Object.Position + back * 2.4f);
        Assert.True(level.Scene.WorthOf(foes[0], Hero, blow) < 1);
        Assert.True(level.Scene.WorthOf(foes[1], Hero, blow) > 1);
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        // In auto mode the distance no longer counts, and the same far foe is worth exactly 1.
        Assert.Equal(1, level.Scene.WorthOf(foes[1], Hero, blow));
    }

    /// <summary>Whoever is only learning to strike stays where they stand.</summary>
    [Fact]
    public void Siskin_stays_in_the_first_night()
    {
        using var level = Begin("yx_015");
        Surround(level, 0.7f);
        var (start, far) = (Hero.Object.Position, 0f);
        // This switch is static and would outlive the test, hence the finally that turns it off
        // even when a step throws.
        Global.isFightGuide = true;
        try
        {
            hands.Press(Key.Space);
            // The condition also records the greatest distance, and it ends the wait early once
            // she has gone more than one pace.
            host.RunUntil(() => (far = Math.Max(far, Vector3.Distance(Hero.Object.Position, start))) > 1, 4);
        }
        finally
        {
            Global.isFightGuide = false;
        }

        Assert.True(far < 1, $"{far} paces");
    }

    /// <summary>Her great skill may meet the last of them, who is far off already.</summary>
    [Fact]
    public void Siskin_springs_with_nobody_near()
    {
        using var level = Begin("yx_015");
        var foe = Surround(level, 9)[0];
        // Surround moves only four; this gathers the whole list nine paces off, so that nobody is
        // left near her.
        foreach (var other in level.Scene.enemy)
            Fight.Put(other, foe.Object.Position);
        var skill = Hero.GetSkills().Select(AISkillHandler.GetNode).First(static row => row is { site: 4 })!;
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, skill, Hero);
        worth!.skill_Damage = 100;
        // The hit is dealt directly, without a cast, so that the last foe is met while she stands
        // far from all.
        foe.HitBy(skill, Hero, worth, false, true);
        Assert.True(foe.currentHp < foe.maxHp);
    }

    [Fact]
    public void Siskin_springs_off_whom_her_great_skill_has_met()
    {
        using var level = Begin("yx_015");
        var foes = Surround(level, 2);
        hands.Press(Key.D4);
        Assert.True(host.RunUntil(() => Array.Exists(foes, static foe => foe.LastBlow is { site: 4 }), 5));
        hands.Release(Key.D4);
        host.Run(0.5f);
        // The nearest foe is measured, so she must have come clear of all four and not only of the
        // one she struck.
        Assert.True(foes.Min(static foe => Vector3.Distance(foe.Object.Position, Hero.Object.Position)) > 0.7f);
    }

    /// <summary>A scene cuts off what was cast just before it: that is ready again. What has done its work isn't.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(5, false)]
    public void What_a_scene_cuts_off_is_ready_again(float seconds, bool isReady)
    {
        using var level = Begin("yx_014");
        Surround(level, 0.9f);
        host.Tap(hands, Key.D4);
        var button = FightTouch._instance!.GetSkillBtn(4)!;
        // The seconds of each case count from the moment the button starts to cool down, not from
        // the tap.
        Assert.True(host.RunUntil(() => button.isCD, 3));
        host.Run(seconds);
        FightTouch.OfferAgain();
        host.Run(0.1f);
        // The case of five seconds needs a cooldown that outlasts them, or the button would be
        // ready by itself.
        Assert.Equal(isReady, !button.isCD);
    }

    [Theory]
    [InlineData("yx_010", 0.75f)]
    [InlineData("yx_014", 0.5f)]
    [InlineData("yx_015", 1.6f)]
    public void Before_a_fourth_skill_lands_the_picture_stands_still_and_is_dim_and_shows_the_hero(string hero, float lands)
    {
        using var level = Begin(hero);
        Surround(level, 0.9f);
        // The second before the height is taken lets the picture come to rest; that height is the
        // measure for the one during the skill.
        host.Run(1);
        var (body, eye) = (Hero.GetComponent<ModelRenderer>()!, ThirdCamera.instance!.Object);
        var far = High();
        hands.Press(Key.D4);
        Assert.True(host.RunUntil(static () => Hero.mCurSkillStatus == SkillStatus.skill4, 2));
        var (faintest, darkest) = (1f, 1f);
        // The lowest values of all frames are kept, so a short flicker is found too, while the
        // height is compared only once, at the end.
        for (var end = Time.Seconds + lands; Time.Seconds < end; host.Frame())
            (faintest, darkest) = (Math.Min(faintest, body.Tint.A), Math.Min(darkest, eye.GetComponent<Camera>()!.Backdrop));
        Assert.InRange(High() / far, 0.93f, 1.07f);
        Assert.InRange(darkest, 0.3f, 0.7f);
        Assert.Equal(1, faintest); // also in a leap in which nobody can strike her

        float High() => eye.Position.Y - Hero.Object.Position.Y;
    }

    [Fact]
    public void A_step_aside_does_not_end_a_row_of_blows()
    {
        const float lands = 0.25f;
        using var level = Begin("yx_010");
        Surround(level, 0.7f);
        hands.Press(Key.Space);
        Assert.True(host.RunUntil(static () => Hero.pm!.GetCurrentState() == SkillStatus.attack2, 3));
        host.Run(lands);
        hands.Release(Key.Space);
        hands.Press(Key.D);
        Assert.True(host.RunUntil(static () => Hero.pm!.GetCurrentState() == SkillStatus.run, 2));
        hands.Release(Key.D);
        hands.Press(Key.Space);
        Assert.True(host.RunUntil(static () => Hero.pm!.GetCurrentState() is >= SkillStatus.attack1 and <= SkillStatus.attack3, 2));
        // After the second blow the third has to follow; a row that began anew would show attack1,
        // which the wait above lets through on purpose.
        Assert.Equal(SkillStatus.attack3, Hero.pm!.GetCurrentState());
    }

    private LevelTrial Begin(string hero)
    {
        var level = new LevelTrial(host, 101, hero);
        level.Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        // Surround takes four enemies, so fewer than that would leave gaps in the ring.
        Assert.True(host.RunUntil(() => level.Scene.enemy.Count >= 4, 20));
        return level;
    }

    /// <summary>Nobody falls, and nobody walks.</summary>
    private static CharacterState[] Surround(LevelTrial level, float far)
    {
        Hero.maxHp = Hero.currentHp = 10_000_000;
        var foes = level.Scene.enemy.Take(4).ToArray();
        for (var i = 0; i < foes.Length; i++)
        {
            foes[i].maxHp = foes[i].currentHp = 10_000_000;
            // Raised and not put back, so the foes stay unable to walk for the rest of the level.
            foes[i].pm!.canMoveSwitch++;
            // Four foes stand at 0, 90, 180 and 270 degrees, each at the given distance from the
            // hero.
            Fight.Put(foes[i], Hero.Object.Position + Maths.Towards(360f / foes.Length * i, far));
        }

        return foes;
    }
}
