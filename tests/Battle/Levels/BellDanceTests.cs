using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What a woken bell gives: from the second chapter on guests hear it as they come, and begin their fight dancing.</summary>
public sealed class BellDanceTests : IDisposable
{
    private readonly Host host = TestGame.Start([new TouchRouter(), .. EngineRoom.ForUnits]);

    public BellDanceTests() => UiRoot.Make();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(119, true, false)]
    [InlineData(201, true, true)]
    [InlineData(201, false, false)]
    public void Guests_dance_for_whoever_steers_once_a_bell_is_awake(int number, bool isSteered, bool dances)
    {
        using var level = new LevelTrial(host, number, "yx_010 12, yx_007 12");
        host.Run(0.5f);
        CharacterManager.playerCS!.pm!.isAutoMode = !isSteered;
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.Hp(foe.currentHp, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
        level.Scene.bossChuChang!.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
        Assert.True(host.RunUntil(() => level.Scene.bossCs != null, 5));
        var guest = level.Scene.bossCs!;
        Assert.True(host.RunUntil(() => guest.GetComponent<Boss_AI>()!.Enabled, 8));
        host.Run(0.3f);
        Assert.Equal((dances, false), (guest.GetComponent<BellDance>().Alive() != null, guest.IsOpen));
        host.Run(2.5f);
        Assert.Null(guest.GetComponent<BellDance>().Alive());
    }
}
