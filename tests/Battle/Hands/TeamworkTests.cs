using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What friends and foes do beside a player who steers in the first two chapters.</summary>
public sealed class TeamworkTests : IDisposable
{
    private readonly Host host = TestGame.Start(new HostOptions { Seed = 3 }, EngineRoom.ForUnits);

    public void Dispose() => host.Dispose();

    [Fact]
    public void Foes_share_themselves_out_among_the_team()
    {
        using var level = Begin(119, isAuto: false);
        foreach (var one in level.Scene.players)
            one.maxHp = one.currentHp = 10_000_000; // until their joke is over
        Assert.True(host.RunUntil(() => level.Scene.enemy.Count(static foe => foe.attackTarget != null) >= 3, 90));
        Assert.InRange(level.Scene.enemy.GroupBy(static foe => foe.attackTarget).Max(static after => after.Count()), 1, level.Scene.enemy.Count - 1);
    }

    /// <summary>Two or three of them step forward together, and the others wait for their turn.</summary>
    [Fact]
    public void Foes_take_turns_in_striking()
    {
        using var level = Begin(303, isAuto: false);
        Assert.True(host.RunUntil(() => level.Scene.enemy.Exists(static foe => foe.attackTarget != null), 20));
        foreach (var foe in level.Scene.enemy)
            foe.maxHp = foe.currentHp = 10_000_000;
        var most = 0;
        host.RunUntil(() =>
        {
            most = Math.Max(most, level.Scene.enemy.Count(static foe => foe.attackTarget.Alive() is { IsMainHero: true } && foe.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.skill4));
            return false;
        }, 20);
        Assert.InRange(most, 1, 3);
    }

    /// <summary>A foe that has come to stand exactly where its hero does still knows where to leap back to.</summary>
    [Fact]
    public void Who_leaps_back_from_the_same_place_stays_in_the_world()
    {
        using var level = Begin(105, isAuto: false);
        var hero = CharacterManager.playerCS!;
        var isLost = host.RunUntil(() =>
        {
            foreach (var foe in level.Scene.enemy.Where(foe => foe != null && !foe.isDie && foe.attackTarget == hero && BattleUtil.ReachPos(foe, hero, 1.5f)))
                Fight.Put(foe, hero.Object.Position);
            return level.Scene.enemy.Exists(static foe => foe != null && float.IsNaN(foe.Object.Position.X));
        }, 20);
        Assert.False(isLost);
    }

    /// <summary>What a foe has warned of throws its own friends who stand there, but never on auto.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_foes_warn_of_meets_their_friends(bool isAuto)
    {
        using var level = Begin(303, isAuto);
        host.RunUntil(() =>
        {
            foreach (var foe in level.Scene.enemy.Where(static foe => foe != null && !foe.isDie))
                foe.maxHp = foe.currentHp = 10_000_000;
            if (EffectBossWarn.Shown.FirstOrDefault() is { } mark && level.Scene.enemy.Find(foe => !mark.IsBy(foe)) is { } friend)
                Fight.Put(friend, mark.Middle.From + mark.Middle.Way / 2);
            return level.Scene.Toppled > 0;
        }, 20);
        Assert.Equal(!isAuto, level.Scene.Toppled > 0);
    }

    /// <summary>Friends hold foes off, but one runs past them all at whoever only stands there, with a bow or a sword.</summary>
    [Theory]
    [InlineData("yx_015, yx_010, yx_009")]
    [InlineData("yx_010, yx_015, yx_009")]
    public void Somebody_comes_for_a_hero_who_only_stands(string team)
    {
        using var level = Begin(303, isAuto: false, team); // in the first levels such a run costs less, and later ones have crowds with other things in mind
        var hero = CharacterManager.playerCS!;
        var (last, most) = (hero.hpPercent, 0f);
        host.RunUntil(() =>
        {
            foreach (var foe in level.Scene.enemy.Where(static foe => foe != null && !foe.isDie))
                foe.maxHp = foe.currentHp = 10_000_000;
            (last, most) = (hero.hpPercent, Math.Max(most, last - hero.hpPercent));
            return most > 0.15f;
        }, 20);
        Assert.True(most > 0.15f);
    }

    /// <summary>Who steps aside from what a foe has warned of finds them stunned and open.</summary>
    [Fact]
    public void Whose_great_blow_misses_lies_open()
    {
        using var level = Begin(303, isAuto: false);
        var hero = CharacterManager.playerCS!;
        CharacterState? caster = null;
        Assert.True(host.RunUntil(() => (caster = level.Scene.enemy.Find(static foe => foe.mCurSkillStatus is >= SkillStatus.skill1 and <= SkillStatus.skill4 && foe.mCurSkillNode is { alertedType: > 0 })) != null, 40));
        caster!.maxHp = caster.currentHp = 10_000_000;
        Fight.Put(hero, caster.Object.Position - caster.Object.Forward * 1.5f);
        Assert.True(host.RunUntil(() => caster.IsTender, 6));
        Assert.True(caster.currentHp > 0);
    }

    /// <summary>A friend holds somebody down, and the player's skill there lets all of them go. On auto nobody waits for that.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_skill_on_whom_a_friend_holds_sets_off_the_team(bool isAuto)
    {
        using var level = Begin(303, isAuto);
        Assert.True(host.RunUntil(() => level.Scene.enemy.Exists(static foe => foe.attackTarget != null), 20));
        foreach (var foe in level.Scene.enemy)
            foe.maxHp = foe.currentHp = 10_000_000;
        var isHeld = host.RunUntil(() => level.Scene.enemy.Exists(static foe => foe.IsTender), 15);
        Assert.Equal(!isAuto, isHeld);
        if (isAuto)
            return;
        var friends = ((HeroTeamScene)level.Scene).mCurHero.Where(static friend => !friend.IsMainHero).ToArray();
        Assert.DoesNotContain(friends, IsCasting);
        Cast(level.Scene.enemy.First(static foe => foe.IsTender));
        Assert.True(host.RunUntil(() => Array.Exists(friends, IsCasting), 2));
    }

    private static bool IsCasting(CharacterState hero) => hero.mCurSkillStatus is >= SkillStatus.skill1 and <= SkillStatus.skill4;

    private LevelTrial Begin(int which, bool isAuto, string team = "yx_010, yx_009, yx_003")
    {
        var level = new LevelTrial(host, which, team);
        level.Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(isAuto);
        foreach (var hero in ((HeroTeamScene)level.Scene).mCurHero)
            hero.maxHp = hero.currentHp = 10_000_000;
        return level;
    }

    /// <summary>Somebody may dodge it.</summary>
    private static void Cast(CharacterState foe)
    {
        var (hero, left) = (CharacterManager.playerCS!, foe.currentHp);
        var skill = hero.GetSkills().Select(AISkillHandler.GetNode).First(static row => row is { site: 1 })!;
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, skill, hero);
        worth!.skill_Damage = skill.GetSkillBattleValue(hero.CharData!);
        for (var i = 0; i < 20 && foe.currentHp == left; i++)
            foe.HitBy(skill, hero, worth, false, false);
    }
}
