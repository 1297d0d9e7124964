/*
 * Plays levels inside a host started for units and checks how they end. A LevelTrial takes the
 * host, a level number and a team written as a comma-separated string, and the tests then read its
 * Scene. Some tests let the level run to its end; others stop it at a certain moment and bring the
 * situation about by hand, by felling a unit, moving a hero or swapping the scene controller.
 * xUnit builds a new instance for each case, so no two cases share a host. A level is disposed as
 * its test method returns, before Dispose takes the host away.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Battles with rules of their own: the first night, carts that have to arrive, waves between crates.</summary>
public sealed class RunTests : IDisposable
{
    /// <summary>
    /// These are level numbers, and the cases below add offsets to them: TollRoad + 63 plays level
    /// 30264.
    /// </summary>
    private const int FirstNight = 10000, BathingMachine = 113, HourCart = 307, CoalCart = 613, TollRoad = 30201;
    private const int HeavyGoods = 30301, QuickGoods = 30401, Files = 30501;

    /// <summary>Magic doesn't reach the quick ones, nothing else the clever ones.</summary>
    private const string Women = "yx_027, yx_009, yx_014", Blades = "yx_010, yx_009, yx_030", Mages = "yx_014, yx_001, yx_023";

    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(FirstNight, "yx_010 10")]
    [InlineData(HourCart, "yx_010 16, yx_007 16, yx_030 16")]
    [InlineData(CoalCart, "yx_010 38, yx_007 38, yx_030 38")]
    [InlineData(TollRoad, Blades)]
    [InlineData(TollRoad + 63, Blades)]
    [InlineData(HeavyGoods + 3, Women)]
    [InlineData(QuickGoods, Blades)]
    [InlineData(Files + 63, Mages)]
    public void Heroes_who_keep_up_win(int number, string heroes)
    {
        using var level = new LevelTrial(host, number, heroes);
        Assert.True(level.ToTheEnd());
        // Reaching the end and winning are two questions, since a lost level also comes to its
        // end. The story is passed along so that a lost run shows what happened in it.
        Assert.True(level.Scene.isWin, string.Join('\n', level.Story));
    }

    [Fact]
    public void What_lies_on_the_toll_road_is_taken_along()
    {
        using var level = new LevelTrial(host, TollRoad, Blades);
        Assert.True(level.ToTheEnd());
        Assert.InRange(level.Scene.GetCollectionCount(), 3, 15);
    }

    [Fact]
    public void Blades_are_no_use_among_the_files()
    {
        using var level = new LevelTrial(host, Files, Blades);
        Assert.True(level.ToTheEnd());
        Assert.False(level.Scene.isWin);
    }

    [Fact]
    public void Who_is_needed_among_the_files_may_come_back_in_the_middle_of_a_fight()
    {
        // The order matters: there are foes and nobody has fallen, so the strip must refuse; then
        // the first hero falls and it must allow a return within 15 seconds. Foes still being
        // there at the end shows that the fight was not over by then.
        using var level = new LevelTrial(host, Files, "yx_014 60, yx_010 60, yx_030 60");
        var scene = SceneActivityProps.instance!;
        Assert.True(host.RunUntil(() => scene.enemy.Count > 0, 20));
        var strip = new SceneObject("Strip").AddComponent<UIManyPeople>();
        scene.breakoffAttack = 1000;
        host.Run(1);
        Assert.False(strip.IsCanReborn);
        scene.mCurHero[0].HandleDieLogic(null, false);
        Assert.True(host.RunUntil(() => strip.IsCanReborn, 15));
        Assert.NotEmpty(scene.enemy);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_falls_in_the_warehouse_meets_who_stays_under_it(bool stepsAside)
    {
        using var level = new LevelTrial(host, Files, "yx_014 60, yx_027 60, yx_030 60");
        var (scene, hero) = (SceneActivityProps.instance!, CharacterManager.playerCS!);
        Assert.True(host.RunUntil(() => scene.enemy.Count > 0, 20));
        // Loops over a copy, because a foe that leaves scene.enemy as it dies would break a loop
        // over the list itself.
        foreach (var foe in scene.enemy.ToArray())
            foe.HandleDieLogic(null, false); // the first wave teaches something else
        EffectBossWarn? Mark() => EffectBossWarn.Shown.FirstOrDefault(static mark => mark.Outlives);
        Assert.True(host.RunUntil(() => Mark() is not null, 60));
        // Health is read before the mark lands, as the later comparison needs the value from
        // before the blow.
        var (mark, before) = (Mark()!, hero.currentHp);
        Assert.True(mark.Covers(hero.Object.Position));
        if (stepsAside)
            hero.Object.Position += new Vector3(1.8f, 0, 0);
        Assert.True(host.RunUntil(() => mark.IsFree, 3));
        // One line checks both cases. With 1000 health before, who stays must have 900 or less,
        // and who steps 1.8 aside must keep more than 900. Only the latter may find the word
        // "crates" in the scene's deed.
        Assert.Equal(stepsAside, hero.currentHp > before * 0.9f);
        Assert.Equal(stepsAside, scene.Deed.Words.Contains("crates", StringComparison.Ordinal));
    }

    [Fact]
    public void A_single_hero_can_escort_a_cart()
    {
        using var level = new LevelTrial(host, TollRoad, "yx_010 60");
        // The trial's own scene goes first, then a copy of the prefab has its NewSceneEscort
        // replaced by a SceneEscort, so that only the latter runs the level. From here on the
        // result has to be read from scene, because level.Scene is destroyed.
        level.Scene.Object.DestroyNow();
        var alone = Resources.Load<SceneObject>("Prefab/SceneCtrls/SceneCtrl_ACT_Yegesl")!.Copy();
        alone.GetComponent<NewSceneEscort>()!.DestroyNow();
        var scene = alone.AddComponent<SceneEscort>();
        scene.InitScene();
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        Assert.True(host.RunUntil(() => scene.isDungeonsEnd, 200));
        Assert.True(scene.isWin);
    }

    [Fact]
    public void Robbers_strike_the_cart_whoever_strikes_them()
    {
        using var level = new LevelTrial(host, BathingMachine, "yx_010 7");
        var scene = (NewSceneEscort)level.Scene;
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        CharacterState[] Robbers() => [.. scene.enemy.Where(static foe => foe.GetComponent<CartRobber_AI>() != null)];
        Assert.True(host.RunUntil(() => Robbers().Length > 0, 60));
        var robber = Assert.Single(Robbers());
        // Waits until the robber has lost over a tenth of its health, then half a second more in
        // which it could turn on whoever struck it. It must still be alive, or its target would
        // prove nothing.
        Assert.True(host.RunUntil(() => robber.isDie || robber.hpPercent < 0.9f, 30));
        host.Run(0.5f);
        Assert.False(robber.isDie);
        Assert.Equal(scene.cartCs, robber.attackTarget);
        // Some other foe goes for somebody else, so aiming at the cart is not simply what all foes
        // do here.
        Assert.Contains(scene.enemy, foe => foe.attackTarget != scene.cartCs);
    }

    [Fact]
    public void Friends_who_stand_before_a_cart_dont_hold_it_up()
    {
        using var level = new LevelTrial(host, CoalCart, "yx_010 5, yx_014 4, yx_007 4");
        var scene = (NewSceneEscort)level.Scene;
        host.Run(4);
        var cart = scene.cartCs!.Object;
        var start = cart.Position;
        // The flat direction of length one from the cart to its next point. Turning it by a
        // quarter gives the right-hand side: (0, 0, 1) becomes (1, 0, 0). One hero is put 1 ahead
        // of the cart, the other two 0.3 ahead and 0.2 to either side.
        var way = Vector3.Normalize((cart.GetComponent<BullockCarts>()!.autoPoint!.Position - start) with { Y = 0 });
        var right = new Vector3(way.Z, 0, -way.X);
        (float Right, float Ahead)[] places = [(0, 1), (0.2f, 0.3f), (-0.2f, 0.3f)];
        foreach (var (hero, place) in scene.mCurHero.Zip(places))
        {
            // The mind is switched off before the hero is stopped, otherwise it could walk out of
            // the way again and the cart would have nobody before it.
            hero.GetComponent<BasePlayerAI>()!.Enabled = false;
            hero.pm!.Stop(true);
            hero.Object.Position = start + right * place.Right + way * place.Ahead;
        }

        host.Run(5);
        Assert.True(Vector3.Distance(start, cart.Position) > 2);
    }

    [Theory]
    [InlineData(HourCart)]
    [InlineData(TollRoad)]
    public void Without_its_cart_an_escort_is_lost(int number)
    {
        // The cart falls after one second, and three seconds later the level must be over and
        // lost, although the hero was not touched.
        using var level = new LevelTrial(host, number, "yx_010 16");
        host.Run(1);
        ((NewSceneEscort)level.Scene).cartCs!.HandleDieLogic(null, false);
        host.Run(3);
        Assert.True(level.Scene is { isDungeonsEnd: true, isWin: false });
    }
}
