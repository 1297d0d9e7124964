using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>What stands in a level to be used in the fight works for whoever steers a hero there, and for nobody else.</summary>
public sealed class PlaythingTests
{
    [Theory]
    [InlineData(101)] // rolls
    [InlineData(103)] // wind
    [InlineData(415)] // a wave
    [InlineData(405)] // falls on them
    public void A_touch_strikes_the_foes_before_it(int level) => Assert.InRange(Touch(level, isAuto: false, away: 2).Lost, 0.2f, 0.5f);

    /// <summary>Nobody stands nearer: the blow was for it.</summary>
    [Fact]
    public void So_does_a_blow_from_a_step_away() => Assert.InRange(Touch(103, isAuto: false, away: 4, isStruck: true).Lost, 0.2f, 0.5f);

    [Fact]
    public void Or_calls_them_together() => Assert.InRange(Touch(105, isAuto: false, away: 4).Far, 0, 1.5f);

    /// <summary>Or they run after what runs: none of them gets hold of it, and none strikes.</summary>
    [Fact]
    public void Or_leads_them_round() => Assert.InRange(Touch(311, isAuto: false, away: 4).Far, 0, 2.5f);

    /// <summary>For whoever is near a clock that stands it is still the same moment, and the player can strike.</summary>
    [Fact]
    public void Or_stops_time_for_them()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 301, "yx_010");
        Assert.True(host.RunUntil(() => trial.Scene.enemy.Count > 0, 15));
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        var thing = trial.Scene.Object.Children.First(static child => child.Name == "Plaything").Position;
        var (hero, foe) = (CharacterManager.playerCS!, trial.Scene.enemy[0]);
        hero.Force = (0, 0);
        Fight.Put(foe, thing + new Vector3(0, 0, 3));
        Fight.Put(hero, thing - new Vector3(0, 0, 0.5f));
        host.Run(0.2f);
        var place = foe.Object.Position;
        Assert.True(foe.DamagePercent > 1);
        host.Run(2.5f);
        Assert.Equal(place, foe.Object.Position);
        host.Run(3);
        Assert.NotEqual(place, foe.Object.Position);
    }

    [Fact]
    public void On_auto_it_stands_idle() => Assert.Equal(0, Touch(405, isAuto: true, away: 2).Lost);

    /// <summary>To a drum the others strike harder, until something has met the drummer or the drummer is down. Then they are tender, unless auto plays.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void A_drum_makes_foes_bold_until_it_is_silent(bool isHit, bool isAuto)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 101, "yx_010");
        Assert.True(host.RunUntil(() => trial.Scene.enemy.Count > 1, 15));
        var (drummer, other, hero) = (trial.Scene.enemy[0], trial.Scene.enemy[1], CharacterManager.playerCS!);
        CharacterManager.GetOrCreate().SwitchAutoMode(isAuto);
        var usual = other.Force;
        drummer.CharData!.id = drummer.CharData.id / 100 * 100 + 44;
        Drum.GiveTo(drummer, drummer.GetComponent<Monster_AI>()!);
        Fight.Put(hero, other.Object.Position + new Vector3(0, 0, -1));
        Assert.True(host.RunUntil(() => other.Force.Plain > usual.Plain, 5));
        if (isHit)
            Drum.Silence(drummer);
        else
            drummer.Hp(drummer.maxHp * 10, HUDType.DamagePlayer, false, hero, false);
        host.Run(1.7f);
        Assert.Equal(usual, other.Force);
        Assert.Equal(!isAuto, other.DamagePercent > 1);

        // The next one who wears that body is a plain foe.
        var body = drummer.Object;
        EffectPool.Instance.Despawn(body, true);
        host.Frame();
        Assert.Null(body.GetComponent<Drum>());
        Assert.DoesNotContain(body.Children, static part => part.Name.StartsWith("drum", StringComparison.Ordinal));
    }

    /// <summary>One goes past the others to whoever heals them, and it pays.</summary>
    [Fact]
    public void Whose_healer_is_calm_is_tender()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 107, "yx_010");
        trial.Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        var hero = CharacterManager.playerCS!;
        hero.Invincible = true;
        CharacterState? healer = null;
        Assert.True(host.RunUntil(
            () =>
            {
                healer = trial.Scene.enemy.Find(static foe => foe.GetMobaName() == "gw_047");
                if (healer == null)
                    trial.Scene.enemy.ToList().ForEach(foe => foe.Hp(foe.maxHp * 10, HUDType.DamagePlayer, false, hero, false));
                return healer != null && trial.Scene.enemy.Count > 1;
            },
            60));
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        var other = trial.Scene.enemy.First(foe => foe != healer);
        Fight.Put(other, healer!.Object.Position + new Vector3(0, 0, 1));
        healer.Hp(healer.maxHp * 10, HUDType.DamagePlayer, false, hero, false);
        Assert.True(host.RunUntil(() => healer.isDie, 1)); // some are thrown back first
        Assert.True(other.DamagePercent > 1);
    }

    /// <returns>The share of its health that a foe has lost, and how far from the thing it stands.</returns>
    private static (float Lost, float Far) Touch(int level, bool isAuto, float away, bool isStruck = false)
    {
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var trial = new LevelTrial(host, level, "yx_010");
        Assert.True(host.RunUntil(() => trial.Scene.enemy.Count > 0, 15));
        host.Run(1); // until all of them have come
        CharacterManager.GetOrCreate().SwitchAutoMode(isAuto);
        var thing = trial.Scene.Object.Children.First(static child => child.Name == "Plaything").Position;
        var way = new[] { Vector3.UnitZ, -Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitX }.First(way => !Navigation.Ray(thing, thing + way * (away + 1), out _)); // it may stand at an edge
        var (hero, foe) = (CharacterManager.playerCS!, trial.Scene.enemy[0]);
        hero.Force = (0, 0);
        foe.GetComponent<Monster_AI>()!.Enabled = away > 3 && !isStruck; // else it would come to the hero, and fall to anything, as the last of a wave does
        foreach (var other in trial.Scene.enemy.Skip(1).ToArray())
            other.HandleDieLogic(null, false); // whoever is alone does nothing together
        host.Run(0.3f);
        foe.maxHp = 1_000_000;
        foe.SetCurrentHp(foe.maxHp);
        Fight.Put(foe, thing + way * away);
        Fight.Put(hero, thing - way * (isStruck ? 1.4f : 0.5f));
        if (isStruck)
        {
            hero.Object.FaceTo(thing);
            host.Tap(hands, Key.Space);
            host.Run(0.2f);
        }

        host.Run(0.1f);
        Fight.Put(hero, thing + way * (away + 1)); // behind the foe: on the other side the guest of 1-3 would enter
        host.Run(2.5f);
        return (1 - (float)foe.currentHp / foe.maxHp, Vector3.Distance(foe.Object.Position with { Y = 0 }, thing with { Y = 0 }));
    }
}
