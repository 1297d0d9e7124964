/*
 * Plays levels in which a camp is held against waves, and checks when waves come, what the chosen
 * skills do and what ends the level. Each test opens a LevelTrial on the host and from then on
 * reaches the level through the static Scene. Where somebody steers, the waves wait for a skill to
 * be chosen, so most tests begin with StartFirstWave or Choose; Use puts a skill in place directly
 * and fires it. After that they step the time and hurt, move or fell units by hand.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>Camps that are held against waves.</summary>
public sealed class DefenceTests : IDisposable
{
    /// <summary>
    /// The first has two towers beside its camp, which the tests use by name; the second has the
    /// camp alone.
    /// </summary>
    private const int Sandcastle = 108, SmallCamp = 115;
    private const string Team = "yx_010, yx_007, yx_030";

    // On auto one night in ten ends badly; not with this seed.
    private readonly Host host = TestGame.Start(new HostOptions { Seed = 2 }, EngineRoom.ForUnits);

    /// <summary>
    /// Read anew at each use, so it follows the level that is open. It must not be used before a
    /// LevelTrial has been made.
    /// </summary>
    private static SceneTowerDefence Scene => SceneTowerDefence.instance!;

    /// <summary>
    /// xUnit makes a new instance of the class for each case and disposes it afterwards, so no case
    /// inherits a host. The trial, a local of the test, is gone by then.
    /// </summary>
    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(Sandcastle)]
    [InlineData(213)]
    [InlineData(313)]
    [InlineData(513)]
    [InlineData(713)]
    [InlineData(813)]
    [InlineData(913)]
    [InlineData(1013)]
    [InlineData(1113)]
    [InlineData(1213)]
    public void Heroes_who_keep_up_hold_the_camp(int number)
    {
        using var level = new LevelTrial(host, number, Team);
        Assert.True(level.ToTheEnd());
        Assert.True(level.Scene.isWin, string.Join('\n', level.Story));
        // A win before the sixth wave would not count: the camp has to have seen all of them.
        Assert.Equal(6, Scene.currentWaveId);
    }

    [Fact]
    public void Waves_come_when_it_is_time_or_when_nobody_is_left()
    {
        using var level = new LevelTrial(host, Sandcastle, Team);
        StartFirstWave();
        // Set on everyone present so that the first wave isn't beaten early: here only the clock
        // may call the second.
        foreach (var unit in Scene.agents.ToArray())
            unit.IngroHarm = true;
        // With a leftTime of 30 this is 31: for 30 seconds the second wave must stay away, and
        // within the next two it must be there.
        var time = Scene.monsterDataDict[1].leftTime + 1;
        Assert.False(host.RunUntil(static () => Scene.currentWaveId > 1, time - 1));
        Assert.True(host.RunUntil(static () => Scene.currentWaveId == 2, 2));
        Assert.Equal(6, Scene.monsterList.Count);

        // The other way to the next wave: with nobody left it comes within two seconds, without
        // waiting for its time. The copy is needed because the dead leave the list during the
        // loop.
        foreach (var unit in Scene.monsterList.ToArray())
            unit.HandleDieLogic(null, false);
        Assert.True(host.RunUntil(static () => Scene.currentWaveId == 3, 2));
    }

    [Fact]
    public void A_camp_stands_as_long_as_one_of_its_towers()
    {
        using var level = new LevelTrial(host, Sandcastle, Team);
        StartFirstWave();
        var camp = Scene.Camp!;
        // Five blows of half its health are two and a half times what the camp has, so it is not
        // mere luck that it stands while its towers do. The same five are deadly once both have
        // fallen.
        var blow = camp.maxHp / 2;
        for (var i = 0; i < 5; i++)
            Strike();
        Assert.False(camp.isDie);
        foreach (var tower in new[] { Scene.Tower1!, Scene.Tower2! })
            tower.HandleDieLogic(null, false);
        host.Run(2);
        Assert.False(Scene.isDungeonsEnd);
        for (var i = 0; i < 5; i++)
            Strike();
        host.Run(2);
        Assert.True(Scene is { isDungeonsEnd: true, isWin: false });

        // The striker is looked up at each call, so at least one monster has to be on the field.
        void Strike() => camp.Hp(blow, HUDType.DamageEnemy, false, Scene.monsterList[0], false);
    }

    [Fact]
    public void Each_skill_helps_those_whom_it_names()
    {
        using var level = new LevelTrial(host, Sandcastle, Team);
        StartFirstWave();
        var (tower, guest, hero) = (Scene.Tower1!, Scene.monsterList[0], Scene.mCurHero[0]);
        // Brought down to half first, so that the healing shows: the skill gives back a fifth of
        // full health, from 0.5 to 0.7.
        tower.SetCurrentHp(tower.maxHp / 2);
        Use(TDNewSkillType.TowerImmunity);
        Assert.Equal(0.7f, tower.hpPercent, 0.01f);
        Assert.True(tower.Invincible);

        Use(TDNewSkillType.MonstersDizziness);
        Assert.False(GameLibrary.CanControlSwitch(guest.pm));
        Assert.True(GameLibrary.CanControlSwitch(hero.pm));

        Use(TDNewSkillType.HeroAttackUp);
        Assert.True(Formula.GetSingleAttribute(hero.CharData!, AttrType.attack_hurt) >= 0.3f);
        // The hook is called directly with a damage of 100, of which three tenths, 30, are added.
        hero.tdHeroAddSkillDamage!(hero, 100);
        Assert.Equal(30, hero.addSkillDamage, 0.01f);
        // The node is that of the skill used last, so this waits out the attack skill. Afterwards
        // the attribute, the added damage and the hook must all be gone, or the bonus would
        // outlast its time.
        host.Run(Scene.newSkillNode!.durationTime + 1);
        Assert.Equal(0, Formula.GetSingleAttribute(hero.CharData!, AttrType.attack_hurt), 0.001f);
        Assert.Equal(0, hero.addSkillDamage);
        Assert.Null(hero.tdHeroAddSkillDamage);
    }

    [Fact]
    public void Towers_shoot_at_whoever_comes_near()
    {
        using var level = new LevelTrial(host, Sandcastle, Team);
        StartFirstWave();
        foreach (var hero in Scene.mCurHero)
            hero.DisableScripts(false);
        var (tower, guest) = (Scene.Tower1!, Scene.monsterList[0]);
        Fight.Put(guest, tower.Object.Position + new System.Numerics.Vector3(0, 0, 2));
        Assert.True(host.RunUntil(() => guest.hpPercent < 0.8f, 5));
        // Lost health alone could be a hero's work; this ties it to the tower.
        Assert.Equal(tower, guest.LastAttackBy);
    }

    [Fact]
    public void A_fallen_hero_comes_back_to_their_post()
    {
        using var level = new LevelTrial(host, Sandcastle, Team);
        StartFirstWave();
        var fallen = Scene.mCurHero[1];
        fallen.HandleDieLogic(null, false);
        host.Run(3);
        Assert.Equal(1, Scene.playerDeadNum);
        // The return is called by hand with the hero's slot. The same index finds the post in
        // heroPosList, and the slot then holds a new unit, not the fallen one revived.
        Scene.HeroReborn(1);
        var back = Scene.mCurHero[1];
        Assert.NotEqual(fallen, back);
        Assert.Equal(1, back.hpPercent);
        Assert.True(BattleUtil.ReachPos(back.Object.Position, Scene.heroPosList[1], 0.1f));
        Assert.True(back.GetComponent<TDHeroAI>() is { Enabled: true } mind && mind.bornPosition == Scene.heroPosList[1]);
    }

    [Fact]
    public void The_first_choice_waits_for_who_steers_and_on_auto_one_gets_any_of_the_three()
    {
        using var level = new LevelTrial(host, Sandcastle, Team);
        // False means that the 20 seconds ran out: while somebody steers, nothing is chosen for
        // them.
        Assert.False(host.RunUntil(static () => Scene.newSkillNode is not null, 20));
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        Assert.True(host.RunUntil(static () => Scene.newSkillNode is not null, 2));
        // Checked as soon as the choice is made: it comes before the first wave, not with it.
        Assert.Empty(Scene.monsterList);
        Assert.True(host.RunUntil(static () => Scene.monsterList.Count > 0, 4));
    }

    [Theory]
    [InlineData(TDNewSkillType.TowerImmunity)]
    [InlineData(TDNewSkillType.HeroAttackUp)]
    public void What_was_chosen_for_a_small_camp_helps_by_itself(TDNewSkillType help)
    {
        using var level = new LevelTrial(host, 313, Team);
        host.Run(0.5f);
        Choose(help);
        var (fire, hero) = (Scene.Camp!, CharacterManager.playerCS!);
        var helped = help == TDNewSkillType.HeroAttackUp ? hero : fire;
        helped.SetCurrentHp(helped.maxHp / 2);
        Assert.Equal(0.5f, helped.hpPercent, 0.01f);
        Fight.Put(hero, fire.Object.Position + new System.Numerics.Vector3(-2.5f, 0, -1.5f));
        // Nobody presses the skill's button here; choosing it and standing by the fire is enough.
        // The mark lies above the tolerance of the check at one half, so rounding can't pass for
        // healing.
        Assert.True(host.RunUntil(() => helped.hpPercent > 0.51f, 4));
    }

    [Fact]
    public void What_is_guarded_suffers_where_nobody_stands_in_the_way()
    {
        using var level = new LevelTrial(host, 213, Team);
        level.Scene.RunTime();
        host.Run(0.5f);
        Choose(TDNewSkillType.HeroAttackUp);
        var fire = Scene.Camp!;
        Assert.True(host.RunUntil(static () => Scene.monsterList.Count > 0, 5));
        // The hero stands six units off on one side and the monster close by on the other, so
        // nobody is between it and the fire.
        Fight.Put(CharacterManager.playerCS!, fire.Object.Position - new System.Numerics.Vector3(0, 0, 6));
        Fight.Put(Scene.monsterList[0], fire.Object.Position + new System.Numerics.Vector3(0, 0, 1.2f));
        Assert.True(host.RunUntil(() => fire.hpPercent < 0.95f, 8));
    }

    /// <summary>Each comes once those before are calm, and the last is nobody but the guest.</summary>
    [Theory]
    [InlineData(SmallCamp)]
    [InlineData(213)]
    [InlineData(313)]
    public void Who_steers_looks_after_a_single_thing_and_its_guest_comes_alone(int number)
    {
        using var level = new LevelTrial(host, number, Team);
        level.Scene.RunTime();
        host.Run(3.5f); // one sees the fire first
        // A second choice is made only where the level has none yet.
        if (Scene.newSkillNode is null)
            Choose(TDNewSkillType.HeroAttackUp);
        Assert.Equal([Scene.Camp!], Scene.agents.Where(static unit => unit.state == Modestatus.Tower));
        // Runs up to the wave before the last. Each is felled by hand, and the next must then come
        // within eight seconds, still without a boss.
        for (var wave = 1; wave < Scene.maxWaveId; wave++)
        {
            Assert.True(host.RunUntil(() => Scene.currentWaveId == wave && Scene.monsterList.Count > 0, 8));
            Assert.DoesNotContain(Scene.monsterList, static unit => unit.state == Modestatus.Boss);
            foreach (var unit in Scene.monsterList.ToArray())
                unit.HandleDieLogic(null, false);
        }

        // The pattern fits a list of exactly one monster, and that one a boss: company for him
        // would fail it.
        Assert.True(host.RunUntil(static () => Scene.monsterList is [{ state: Modestatus.Boss }], 8));
        Assert.Equal(Scene.maxWaveId, Scene.currentWaveId);

        // He bears more than on auto, and his bar is all of his health.
        var (guest, bar) = (Scene.monsterList[0], GameLibrary.bossBlood!);
        Assert.True(host.RunUntil(() => bar.Boss == guest, 8));
        host.Run(0.1f);
        // The cast drops the fraction, which the tolerance below allows for. A bar that covered
        // only part of his health would show another value than 0.98.
        guest.SetCurrentHp((int)(0.98f * guest.maxHp));
        bar.ShowBlood(guest);
        Assert.Equal(0.98f, bar.FgShow!.Value, 0.001f);
    }

    /// <summary>
    /// Goes through the screen's own click handlers, as a player would. Whatever is not
    /// TowerImmunity ends up as HeroAttackUp, so MonstersDizziness can't be chosen this way.
    /// </summary>
    private static void Choose(TDNewSkillType help)
    {
        var (screen, button) = (UITowerDefenceBattleMgr.Instance, new SceneObject("Button"));
        (help == TDNewSkillType.TowerImmunity ? screen.OnClickTowerImmunity : (Action<SceneObject?>)screen.OnClickHeroAttackUp)(button);
    }

    /// <summary>
    /// Gives the level half a second to set up, makes a choice and waits for the first monster.
    /// After it monsterList[0] can be read; if no wave comes, the test fails here.
    /// </summary>
    private void StartFirstWave()
    {
        host.Run(0.5f);
        UITowerDefenceBattleMgr.Instance.OnClickMonstersDizziness(new SceneObject("Button"));
        Assert.True(host.RunUntil(static () => Scene.monsterList.Count > 0, 5));
    }

    /// <summary>As if it had been chosen before the first wave.</summary>
    private static void Use(TDNewSkillType skill)
    {
        Scene.newSkill = skill;
        // Skill and row are set together so that they match, in place of any earlier choice. First
        // throws if the table has no row of this type.
        Scene.newSkillNode = QvDataNodeTable<TDNewSkillNode>.GetSingleton().DataNodeList!.Values.First(row => row.newSkillType == skill);
        // A new button for each use, so that no cooldown is left over from the skill before.
        var button = new SceneObject("Button").AddComponent<SkillBtnCD>();
        button.SetCd(Scene.newSkillNode.cdTime);
        // The call with true leaves the button ready; only the one with false starts its cooldown.
        // Both are made, in this order, and checked.
        Scene.NewSkillHandler(button, 0, true, false, default);
        Assert.False(button.isCD);
        Scene.NewSkillHandler(button, 0, false, false, default);
        Assert.True(button.isCD);
    }
}
