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
        using var level = Enter(101, "yx_010 20, yx_007 20");
        var held = Hero;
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
        Assert.True(button.skillCDSprite!.Object.Active && !button.isCD);
        Change(level);
        Assert.False(button.skillCDSprite.Object.Active);
        for (var i = 0; i < 20; i++)
        {
            Assert.False(button.isCD, $"{Hero.mCurSkillNode?.skill_id} was cast");
            host.Run(0.1f);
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
        Assert.Equal((goesOn, goesOn), (GameLibrary.autoMode, Hero.pm!.isAutoMode));

        // Nobody chose whoever takes over from the fallen.
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        var fallen = Hero;
        fallen.HandleDieLogic(null, false);
        host.Run(0.5f);
        Assert.NotEqual(fallen, Hero);
        Assert.True(GameLibrary.autoMode && Hero.pm!.isAutoMode);
    }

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
        level.Scene.ChangeControllerPlayer(((HeroTeamScene)level.Scene).mCurHero.FindIndex(hero => hero != before && !hero.isDie), true);
        Assert.NotEqual(before, Hero);
        host.Run(0.1f);
    }
}
