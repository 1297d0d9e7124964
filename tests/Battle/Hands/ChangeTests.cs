/*
 * Tests what becomes of locked buttons, half-used skills, early presses and the automatic when
 * heroes act in turn or the player changes between them. Enter opens a level and starts its run,
 * and Change hands the controls to another living hero of the team. The steered hero and the
 * buttons are looked up at each use, so after a change the same name means somebody else. A test
 * that needs the former hero therefore keeps them in a variable first.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using static Harbour.Game.SkillBuffType;

namespace Harbour.Battle.Tests;

/// <summary>The player changes to another hero of the team: what stays with the one who was steered, and what comes along.</summary>
public sealed class ChangeTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public ChangeTests() => host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);

    private static CharacterState Hero => CharacterManager.playerCS!;

    private static FightTouch Controls => FightTouch._instance!;

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(Dizzy, false)]
    [InlineData(Silence, true)]
    public void The_buttons_are_locked_for_whoever_is_held(SkillBuffType state, bool strikes)
    {
        // A team of two, so that the second change leads back to the first hero.
        using var level = Enter(101, "yx_010 20, yx_007 20");
        var held = Hero;
        // Sixty seconds outlast the test. What locks the buttons after the way there and back is
        // still this same state.
        SkillBuffManager.GetInst().AddBuffs(0, (long)state, 60, held, null, null, 1, true);
        Assert.Equal((strikes, false), Open());
        Change(level);
        Assert.Equal((true, true), Open());
        Change(level);
        Assert.Equal(held, Hero);
        Assert.Equal((strikes, false), Open());

        static (bool Attack, bool Skills) Open() => (Controls.attack!.IsEnabled, Controls.skill1!.IsEnabled);
    }

    /// <summary>Whose stroke could still have followed has used the skill. The next one hasn't, and doesn't cast by themselves what was pressed before.</summary>
    [Theory]
    [InlineData("yx_025")]
    [InlineData("yx_035")]
    public void A_skill_with_a_second_part_waits_for_its_own_hero_alone(string model)
    {
        using var level = Enter(101, model + " 40, yx_010 40");
        hands.Press(Key.D1);
        host.Frame();
        hands.Release(Key.D1);
        host.Run(1);
        var button = Controls.skill1!;
        // The first part is done and the button shows that a second could follow, but its wait
        // hasn't begun.
        Assert.True(button.skillCDSprite!.Object.Active && !button.isCD);
        Change(level);
        Assert.False(button.skillCDSprite.Object.Active);
        // Watched for two seconds, since a press carried over to the new hero might be cast only
        // after some frames.
        for (var i = 0; i < 20; i++)
        {
            Assert.False(button.isCD, $"{Hero.mCurSkillNode?.skill_id} was cast");
            host.Run(0.1f);
        }
    }

    [Theory]
    [InlineData("yx_010", Key.D1, Key.D2, SkillStatus.skill2)]
    [InlineData("yx_014", Key.D4, Key.D1, SkillStatus.skill1)]
    [InlineData("yx_014", Key.D2, Key.D4, SkillStatus.skill4)]
    public void A_skill_pressed_at_any_moment_of_another_follows_it(string model, Key first, Key next, SkillStatus deed)
    {
        using var level = Enter(319, model + " 10"); // up to 3-9 a skill may throw them into the sea
        var lost = new List<string>();
        // So much health that neither falls in any of the rounds.
        level.Scene.enemy[0].maxHp = Hero.maxHp = Hero.currentHp = 1_000_000_000;
        // The second key comes 0.02 s after the first, then 0.20 s, 0.38 s and so on up to about
        // two seconds, to meet the first skill in its different phases.
        for (var moment = 0.02f; moment < 2; moment += 0.18f)
        {
            level.Scene.enemy[0].currentHp = level.Scene.enemy[0].maxHp;
            Fight.Put(level.Scene.enemy[0], Hero.Object.Position + new Vector3(0, 0, 1.5f));
            // Waits left from the round before would refuse a press, and the round would then say
            // nothing about its moment.
            for (var i = 1; i <= 4; i++)
                Controls.GetSkillBtn(i)!.ResetCD(0);
            host.Run(1);
            Tap(first);
            host.Run(moment);
            Tap(next);
            // Lost moments are gathered instead of failing at once, so that a failure names them
            // all.
            if (!host.RunUntil(() => Hero.pm!.GetCurrentState() == deed, 7))
                lost.Add($"{moment:0.00}");
            host.Run(3);
        }

        Assert.Empty(lost);

        void Tap(Key key)
        {
            hands.Press(key);
            host.Frame();
            hands.Release(key);
        }
    }

    [Theory]
    [InlineData(101, true)]
    [InlineData(307, false)]
    [InlineData(407, true)]
    [InlineData(20101, false)]
    [InlineData(30101, false)]
    [InlineData(30301, false)]
    public void Who_chooses_a_hero_wants_to_play_them_except_in_ordinary_levels(int number, bool goesOn)
    {
        using var level = Enter(number, "yx_010 60, yx_007 60, yx_030 60");
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        Change(level);
        // Both the game's setting and the hero's own flag have to agree: on in 101 and 407, off in
        // the others.
        Assert.Equal((goesOn, goesOn), (GameLibrary.autoMode, Hero.pm!.isAutoMode));

        // Nobody chose whoever takes over from the fallen.
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        var fallen = Hero;
        // Falls without anybody who did it. The level itself then chooses who is steered, and here
        // the automatic stays on whatever the level.
        fallen.HandleDieLogic(null, false);
        host.Run(0.5f);
        Assert.NotEqual(fallen, Hero);
        Assert.True(GameLibrary.autoMode && Hero.pm!.isAutoMode);
    }

    /// <summary>
    /// The caller owns the level and has to dispose of it before the host goes, as the tests do
    /// with using.
    /// </summary>
    private LevelTrial Enter(int number, string heroes)
    {
        var level = new LevelTrial(host, number, heroes);
        level.Scene.RunTime();
        host.Run(0.5f);
        return level;
    }

    private void Change(LevelTrial level)
    {
        var before = Hero;
        // The first living hero who isn't steered now: from place 0 it goes to 1, from 1 back to
        // 0. It needs a second one alive and a level with a hero team, otherwise it fails here.
        level.Scene.ChangeControllerPlayer(((HeroTeamScene)level.Scene).mCurHero.FindIndex(hero => hero != before && !hero.isDie), true);
        Assert.NotEqual(before, Hero);
        host.Run(0.1f);
    }
}
