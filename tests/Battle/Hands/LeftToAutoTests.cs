using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Playing a guest's own game is the quickest way to be rid of him.</summary>
public sealed class LeftToAutoTests : IDisposable
{
    private const float Near = 5;

    private readonly InputDevice hands = new();
    private readonly Host host;

    public LeftToAutoTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    private static Boss_AI? Guest => GameLibrary.isBossChuChang ? null : GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>();

    /// <summary>Also at the end of a ride and at a camp he plays it with whoever steers. Auto finds him as he was then, and no blow ends him at once.</summary>
    [Theory]
    [InlineData(107)]
    [InlineData(113)]
    [InlineData(213)]
    public void Auto_goes_on_where_the_player_has_left_a_guest(int which)
    {
        using var level = new LevelTrial(host, which, "yx_010, yx_009, yx_014");
        level.Scene.RunTime();
        new Steering(new Driver(hands, NextFrame, null), hands, PlayStyle.Good) { LetsGo = static () => Guest is { IsAway: true } }.Fight(200, isTold: false);
        Assert.True(Guest?.IsAway);
        host.Run(1); // the keys are up

        var (guest, hero) = (Guest!.GetComponent<CharacterState>()!, CharacterManager.playerCS!);
        guest.SetCurrentHp(guest.maxHp / 2);
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        host.Run(1);
        Assert.False(Guest!.IsAway || CharacterManager.IsSteered);
        guest.Hp(guest.maxHp * 10, HUDType.Crit, false, hero, false);
        Assert.InRange(guest.hpPercent, 0.45f, 0.5f);
    }

    /// <summary>A crowd that waits for an answer fights like anybody once nobody will give one.</summary>
    [Theory]
    [InlineData(103)]
    [InlineData(109)]
    [InlineData(113)]
    [InlineData(203)]
    [InlineData(211)]
    public void Auto_goes_on_where_the_player_has_left_a_crowd(int which)
    {
        using var level = new LevelTrial(host, which, "yx_010, yx_009, yx_014");
        level.Scene.RunTime();
        new Steering(new Driver(hands, host.Frame, null), hands, PlayStyle.Good) { LetsGo = () => level.Scene.enemy.Exists(static foe => BattleUtil.ReachPos(foe, CharacterManager.playerCS!, Near)) }.Fight(60, isTold: false);
        var there = level.Scene.enemy.FindAll(static foe => foe is { isDie: false });
        Assert.NotEmpty(there);
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        Assert.True(host.RunUntil(() => there.TrueForAll(static foe => foe == null || foe.isDie), 90));
    }

    /// <summary>All before him are calm at the first blow.</summary>
    private void NextFrame()
    {
        host.Frame();
        if (Guest == null)
            SceneBaseManager.instance?.enemy.FindAll(static foe => foe is { isDie: false, currentHp: > 1 } && !BattleUtil.IsBoss(foe.CharData)).ForEach(static foe => foe.SetCurrentHp(1));
    }
}
