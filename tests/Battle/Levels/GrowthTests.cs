/*
 * Checks what worn gear and grown skills do, mostly by pressing keys on a simulated input device
 * and watching the fight that follows. Begin is the usual start: it loads a level with one hero
 * and one piece of gear, waits until there are foes and the hero is steered, and puts the hero
 * beside the first of them. Other tests read the data tables to see that each deed can be won once
 * and has its effect, sound and text. The host lasts for one test, but GameLibrary's flags are
 * static, so tests that set isNetworkVersion set it back.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;
using PB_Datas;

namespace Harbour.Battle.Tests;

/// <summary>What a player has chosen to wear, and skills that have grown, do something in their hands and nothing on auto.</summary>
public sealed class GrowthTests : IDisposable
{
    private const long KettleHat = 101022280;

    private readonly InputDevice hands = new();
    private readonly Host host;

    public GrowthTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Looked up at each use, so it is the one of the level that runs now; there has to be one.
    /// </summary>
    private static FightTouch Controls => FightTouch._instance!;

    private static CharacterState Hero => CharacterManager.playerCS!;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_lifebuoy_holds_its_wearer_up_once_unless_auto_plays(bool isAuto)
    {
        using var level = Begin(107, GearDeed.Lifebuoy);
        CharacterManager.GetOrCreate().SwitchAutoMode(isAuto);
        // A hundred times the full health, so only the lifebuoy can make the difference between
        // life and death.
        Hero.Hp(Hero.maxHp * 100, HUDType.DamageEnemy, false, level.Scene.enemy[0], false);
        Assert.Equal(!isAuto, Hero.currentHp > 0);
        if (!isAuto)
        {
            Assert.InRange(Hero.hpPercent, 0, 0.01f); // one sees them fall
            Assert.True(host.RunUntil(static () => Hero.hpPercent > 0.3f, 3));
            // The second blow must come after the rescue is wholly over, or its protection could
            // still be at work: health is back, the bell is silent, and another 1.1 seconds have
            // passed.
            Assert.True(host.RunUntil(static () => !HomeBell.Current!.IsHeard, 2));
            host.Run(1.1f);
        }

        Hero.Hp(Hero.maxHp * 100, HUDType.DamageEnemy, false, level.Scene.enemy[0], false);
        Assert.Equal(0, Hero.currentHp);
    }

    [Fact]
    public void An_alarm_clock_makes_small_skills_ready_after_the_great_one()
    {
        using var level = Begin(103, GearDeed.Alarm);
        // The small skill has to be waiting beforehand; otherwise it would be ready in the end
        // without the clock having done anything.
        Controls.skill1!.StartCd();
        host.Tap(hands, Key.D4);
        Assert.True(host.RunUntil(() => Controls.skill4!.isCD && !Controls.skill1.isCD, 2));
    }

    /// <summary>Nobody leaves their place for it, whoever stands a few steps away.</summary>
    [Fact]
    public void In_a_shell_even_the_hardest_blow_bounces_off()
    {
        const float aStep = 0.3f, away = 3;
        using var level = Begin(103, GearDeed.Shell);
        // Puts the hero 3 before the foe as the camera sees it, near enough for a skill to leap at
        // it. Any such leap would be longer than the 0.3 allowed below.
        Fight.Put(Hero, level.Scene.enemy[0].Object.Position - ThirdCamera.instance!.IntoPicture * away);
        host.Run(0.2f);
        var place = Hero.Object.Position;
        host.Tap(hands, Key.D3);
        Assert.True(host.RunUntil(static () => Hero.MagicShields > 0, 0.4f));
        Assert.InRange(Vector3.Distance(place, Hero.Object.Position), 0, aStep);
        Hero.Hp((int)(Hero.maxHp * 0.9f), HUDType.DamageEnemy, false, level.Scene.enemy[0], false);
        Assert.Equal(Hero.maxHp, Hero.currentHp);
    }

    /// <summary>Whoever has won a thing sees it on them as long as they wear it.</summary>
    [Fact]
    public void Heroes_show_all_that_they_wear_in_a_fight_as_after_it()
    {
        using var level = new LevelTrial(host, 203, "yx_010 Kettle Drum Cake Soap Feather Tailwind, yx_009 Alarm");
        Assert.True(host.RunUntil(() => level.Scene.enemy.Count > 0 && CharacterManager.IsSteered, 15));
        host.Run(0.5f);
        var friend = level.Scene.players.First(static hero => hero != Hero);
        string[] shown = ["drummer-gloves", "feather-charm", "kettle-hat", "tailwind-boots", "trousers-keepsake"];
        // WornOn sorts the names, so the expected ones must be listed in alphabetical order.
        Assert.Equal(shown, WornOn(Hero));
        Assert.Equal(["alarm-clock-hat"], WornOn(friend));
        // The end is set by hand; what is worn must look the same on both sides of it.
        level.Scene.isDungeonsEnd = true;
        host.Run(0.5f);
        Assert.Equal(shown, WornOn(Hero));

        static IEnumerable<string> WornOn(CharacterState hero) => hero.Object.GetComponentBelow<ModelRenderer>()!.Worn.Select(static thing => Model.Things[thing]).Order();
    }

    /// <summary>Nobody is offered the same twice, and each deed is seen, heard and told.</summary>
    [Fact]
    public void Each_deed_lies_on_one_tray_or_is_left_by_one_guest_and_has_a_picture_a_sound_and_a_line()
    {
        using var level = new LevelTrial(host, 101, "yx_010");
        var deeds = Enum.GetValues<GearDeed>().Where(static deed => deed != GearDeed.None).ToArray();
        // The first of two sources: equipment among the first prizes of the levels. The trays are
        // the second.
        var left = QvDataNodeTable<SceneNode>.GetSingleton().DataNodeList!.Values.Select(static row => DatasManager.Instance.GetData<LootData>(row.first_prize)).OfType<LootData>()
            .SelectMany(static loot => loot.show).Select(static thing => new ItemData(thing.value[0])).Where(static thing => thing.Node.types == (int)ItemType.Equip).Select(static piece => piece.Node.deed).Where(static deed => deed != GearDeed.None);
        // Both sources are joined and sorted without removing doubles, so a deed that is missing
        // fails as much as one that is offered twice.
        Assert.Equal(deeds, QvDataNodeTable<ItemGiftsNode>.GetSingleton().DataNodeList!.Where(static row => GearChoice.IsTray(row.Key))
            .SelectMany(static row => Enumerable.Range(0, row.Value.item_random.GetLength(0)).Select(i => new ItemData(row.Value.item_random[i, 0]).Node.deed)).Concat(left).Order());
        Assert.All(deeds, static deed =>
        {
            var name = deed.ToString().ToLowerInvariant();
            Assert.NotNull(Resources.Load<SceneObject>("Effect/Prefabs/Gear/" + name));
            Assert.NotNull(Resources.Load<SoundClip>("Sound/dungen/gear-" + name));
            // A key that comes back unchanged counts as a missing text.
            Assert.NotEqual("Gear" + deed, TI18N.GetLang("Gear" + deed));
        });
    }

    /// <summary>Also those who are up to something.</summary>
    [Theory]
    [InlineData(301)]
    [InlineData(103)]
    public void Whoever_wears_the_duck_ring_runs_foes_over(int number)
    {
        using var level = Begin(number, GearDeed.Ring);
        var foe = level.Scene.enemy[0];
        // The foe then stands straight ahead in the picture, so holding W leads right into it.
        Fight.Put(Hero, foe.Object.Position - ThirdCamera.instance!.IntoPicture * 3);
        hands.Press(Key.W);
        Assert.True(host.RunUntil(() => foe.currentHp < foe.maxHp, 2));
        hands.Release(Key.W);
    }

    /// <summary>Each blow is worth more once one has done what the piece asks for, and no sooner.</summary>
    [Theory]
    [InlineData(GearDeed.Boxing, 3)]
    [InlineData(GearDeed.Cape, 2)]
    [InlineData(GearDeed.Boomerang, 3)]
    public void What_one_does_makes_the_next_blow_harder(GearDeed worn, float worth)
    {
        using var level = Begin(103, worn);
        var foe = level.Scene.enemy[0];
        // The foe faces the hero first, so that the cape's blow from behind can't already be part
        // of the value taken before.
        foe.Object.LookAt(Hero.Object.Position);
        var before = Worth();
        if (worn == GearDeed.Boxing)
            host.Tap(hands, Key.D1);
        else if (worn == GearDeed.Boomerang)
            Hero.OnBeAttack!.Invoke(foe);
        else
            foe.Object.LookAt(foe.Object.Position * 2 - Hero.Object.Position);
        // The last branch above looks at the point mirrored through the foe: with the hero at 2
        // and the foe at 5 that is 8, so the foe turns its back.
        Assert.Equal(before * worth, Worth(), 0.01f);

        // The same skill, hero and foe each time, so any change comes from what was done in
        // between.
        float Worth() => level.Scene.WorthOf(foe, Hero, AISkillHandler.GetNode(Hero.CharData!.attrNode!.skill_id![0])!);
    }

    [Fact]
    public void Clockmakers_gloves_stop_time_for_small_foes()
    {
        using var level = Begin(103, GearDeed.Hourglass);
        host.Tap(hands, Key.D4);
        Assert.True(host.RunUntil(() => SkillBuffManager.GetInst().GetSkillBuffListByCs(level.Scene.enemy[0]).Any(static state => state.id == (long)SkillBuffType.Petrified), 2));
    }

    [Fact]
    public void A_grown_skill_can_be_used_twice_before_it_waits()
    {
        using var level = Begin(219);
        GameLibrary.isNetworkVersion = true; // a player's, who has won what teaches it
        host.Tap(hands, Key.D1);
        host.Run(1.5f);
        // The first use leaves the skill ready; only the second starts its wait.
        Assert.False(Controls.skill1!.isCD);
        host.Tap(hands, Key.D1);
        Assert.True(host.RunUntil(() => Controls.skill1.isCD, 2));
        GameLibrary.isNetworkVersion = false;
    }

    /// <summary>Skills by their place, the two orders to friends, and the same skills once more.</summary>
    [Theory]
    [InlineData(101, new int[0])]
    [InlineData(103, new[] { 1, 2 })]
    [InlineData(107, new[] { 1, 2, 3, 4 })]
    [InlineData(109, new[] { 1, 2, 3, 4, BattleKind.Focus })]
    [InlineData(201, new[] { 1, 2, 3, 4, BattleKind.Focus, BattleKind.Gather })]
    [InlineData(301, new[] { 1, 2, 3, 4, BattleKind.Focus, BattleKind.Gather, 7, 8, 9, 10 })]
    public void A_player_who_comes_to_a_level_knows_what_those_before_it_teach(int level, int[] known)
    {
        // Loaded only for the tables and the scene; the level asked about is the number set below.
        using var loaded = new LevelTrial(host, 101, "yx_010");
        (GameLibrary.isNetworkVersion, GameLibrary.dungeonId) = (true, level);
        // Asks for all numbers from 1 to 10, so one that is known too early fails as well: 103
        // must give 1 and 2 and nothing more.
        Assert.Equal(known, Enumerable.Range(1, 10).Where(BattleKind.Knows));
        GameLibrary.isNetworkVersion = false;
    }

    /// <summary>
    /// The caller closes the level. When it returns, the list of foes is not empty and the hero has
    /// had 0.3 seconds to settle beside the first, so tests may use enemy[0] and press keys at
    /// once.
    /// </summary>
    private LevelTrial Begin(int number, GearDeed worn = GearDeed.None)
    {
        var level = new LevelTrial(host, number, $"yx_010 {worn}");
        Assert.True(host.RunUntil(() => level.Scene.enemy.Count > 0 && CharacterManager.IsSteered, 15));
        Fight.Put(Hero, level.Scene.enemy[0].Object.Position);
        host.Run(0.3f);
        return level;
    }
}
