using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>A beam that the player turns lights the ground that it strikes.</summary>
public sealed class BeamTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public BeamTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void It_shines_where_it_strikes_though_its_caster_is_seen_to_turn_to_the_player()
    {
        using var level = new LevelTrial(host, 101, "yx_014 60");
        host.Run(3);
        var hero = CharacterManager.playerCS!;
        host.Tap(hands, Key.D4);
        host.Run(1.5f);
        var light = World.FindComponents<EffectAOECenter>().Single(beam => beam.attackerCs == hero).Object.GetComponentsBelow<EffectPlayer>().First();
        Assert.True(Math.Abs(hero.GetComponent<ModelRenderer>()!.Turned) > 15, "nobody turns to the player, so this shows nothing");
        Assert.InRange(Vector3.Dot(light.Ahead, hero.Object.Forward), 0.99f, 1.01f);
    }
}
