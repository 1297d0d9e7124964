using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>In the first chapters nobody wins for a player whose own hero lies there; whoever steps beside that hero helps them up.</summary>
public sealed class FallenHeroTests
{
    private const float UsualHelp = 0.5f;

    [Theory]
    [InlineData(107, true)]
    [InlineData(109, true)]
    [InlineData(303, false)]
    public void Friends_hold_out_until_the_players_hero_is_helped_up(int level, bool isHeld)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, level, "yx_010, yx_009, yx_014");
        trial.Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        host.Run(0.5f);
        var own = CharacterManager.playerCS!;
        var (id, place, force) = (own.heroId, own.Object.Position, own.Force.Plain);
        foreach (var friend in trial.Scene.players.Where(hero => hero != own))
            Fight.Put(friend, place + new System.Numerics.Vector3(0, 0, 4)); // who is at hand pulls them up at once
        own.Keeps = 0; // no bell saves them
        own.DropHp(own.maxHp * 10);
        host.Run(0.5f);

        var next = CharacterManager.playerCS!;
        Assert.NotEqual(id, next.heroId);
        Assert.Equal([next], WithRing());
        Assert.Equal(isHeld, trial.Scene.players.Where(hero => hero != null && !hero.isDie).All(static hero => hero.Force.Plain < UsualHelp));
        if (!isHeld)
            return;
        foreach (var foe in trial.Scene.enemy)
        {
            foe.moveSpeed = 0;
            Fight.Put(foe, place + new System.Numerics.Vector3(0, 0, 30));
        }

        host.Run(0.1f); // with nobody near all of them run
        Fight.Put(next, place);
        Assert.True(host.RunUntil(() => CharacterManager.playerCS!.heroId == id, 3));
        Assert.InRange(CharacterManager.playerCS!.hpPercent, 0.4f, 0.6f);
        Assert.Equal(force, CharacterManager.playerCS.Force.Plain);
        Assert.Equal([CharacterManager.playerCS], WithRing());

        // Whoever gets up keeps pace with the others.
        host.Run(0.1f);
        Assert.Single(trial.Scene.players.Select(static hero => hero.Haste).Distinct());

        CharacterState[] WithRing() => [.. trial.Scene.players.Where(static hero => hero != null && hero.Object.Find("jiaobiao") is { Active: true })]; // at a glance: this is me
    }

    /// <summary>Nobody has to fight their way to a guest again who has just beaten them. What it took counts all the same, however often they lose: a race can't be won that way.</summary>
    [Fact]
    public void Who_was_beaten_by_a_guest_finds_him_at_once()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        const int onTheWay = 40;
        var first = Begin();
        Assert.True(host.RunUntil(() => first.enemy.Count > 0, 10));
        first.currntTime += onTheWay;
        foreach (var foe in first.enemy.ToArray())
            foe.Hp(foe.currentHp, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
        first.bossChuChang!.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
        Assert.True(host.RunUntil(() => first.bossCs != null, 10));
        var came = first.Clock;
        Assert.True(came >= onTheWay);
        Lose(first);
        for (var i = 0; i < 2; i++)
        {
            var again = Begin();
            Assert.True(host.RunUntil(() => again.bossCs != null, 40));
            Assert.Empty(again.killDic);
            Assert.InRange(again.Clock, came, came + 1);
            Lose(again);
        }

        // Who leaves in its midst begins anew, and so does their clock.
        Begin();
        var last = Begin();
        Assert.True(host.RunUntil(() => last.enemy.Count > 1, 10));
        Assert.Null(last.bossCs);
        Assert.InRange(last.Clock, 0, 10);

        void Lose(SceneBaseManager fight)
        {
            CharacterManager.playerCS!.DropHp(CharacterManager.playerCS.maxHp * 10);
            host.Run(1);
            Assert.True(fight.isDungeonsEnd);
        }

        SceneBaseManager Begin()
        {
            var before = SceneBaseManager.instance.Alive();
            new LevelTrial(host, 109, "yx_010");
            Assert.True(host.RunUntil(() => SceneBaseManager.instance.Alive() is { } scene && scene != before, 30));
            SceneBaseManager.instance!.RunTime();
            CharacterManager.GetOrCreate().SwitchAutoMode(false);
            return SceneBaseManager.instance;
        }
    }

    /// <summary>Nobody is somebody else for a second: the first time a friend beside them pulls them up.</summary>
    [Fact]
    public void Who_falls_beside_a_friend_stays_who_they_are()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 109, "yx_010, yx_009, yx_014");
        trial.Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        host.Run(0.5f);
        var own = CharacterManager.playerCS!;
        foreach (var friend in trial.Scene.players.Where(hero => hero != own))
            Fight.Put(friend, own.Object.Position + new System.Numerics.Vector3(1, 0, 0));
        own.DropHp(own.maxHp * 10);
        host.Run(0.2f);
        var back = CharacterManager.playerCS!;
        Assert.Equal((own.heroId, false), (back.heroId, back.isDie));
        Assert.InRange(back.hpPercent, 0.4f, 0.6f);

        foreach (var friend in trial.Scene.players.Where(hero => hero != null && hero != back && !hero.isDie))
            Fight.Put(friend, back.Object.Position + new System.Numerics.Vector3(1, 0, 0));
        back.DropHp(back.maxHp * 10);
        host.Run(0.2f);
        Assert.NotEqual(back.heroId, CharacterManager.playerCS!.heroId);

        // The second time they get the body in which they fell first: they stand in it.
        host.Run(2);
        foreach (var foe in trial.Scene.enemy)
        {
            foe.moveSpeed = 0;
            Fight.Put(foe, back.Object.Position + new System.Numerics.Vector3(0, 0, 30));
        }

        Fight.Put(CharacterManager.playerCS!, back.Object.Position);
        Assert.True(host.RunUntil(() => CharacterManager.playerCS!.heroId == own.heroId, 3));
        host.Run(1);
        Assert.NotEqual("Die", CharacterManager.playerCS!.GetComponent<Animator>()!.Current().State!.Name);
    }

    /// <summary>Who has grown further lasts longer, and yet red ground fells whoever never leaves it.</summary>
    [Theory]
    [InlineData("yx_010", 2, 3)]
    [InlineData("yx_010 60", 4, 9)]
    public void Red_ground_fells_everybody_who_stays(string who, int least, int most)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 109, who);
        trial.Scene.RunTime();
        host.Run(0.5f);
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        Assert.True(host.RunUntil(() => trial.Scene.enemy.Exists(static foe => !foe.isDie), 20));
        var (hero, foe, marks) = (CharacterManager.playerCS!, trial.Scene.enemy.First(static foe => !foe.isDie), 0);
        (hero.Keeps, foe.Toll) = (0, 0.2f);
        for (; !hero.isDie && marks < 20; marks++)
            hero.Hp(trial.Scene.CostOfWarned(hero, foe, 0, true), HUDType.DamageEnemy, false, foe, false);
        Assert.InRange(marks, least, most);
    }
}
