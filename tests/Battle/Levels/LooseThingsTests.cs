using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Battle.Tests;

/// <summary>What stands about on a guest's floor.</summary>
public sealed class LooseThingsTests
{
    /// <summary>Who walks into a stack has it come down: all of it lies on the ground afterwards, and on the floor.</summary>
    [Fact]
    public void A_stack_falls_over_whoever_runs_into_it()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, 105, "yx_010");
        Assert.True(host.RunUntil(static () => CharacterManager.playerCS != null, 15));
        var stack = trial.Scene.Object.Children.Where(static thing => thing.Name.StartsWith("loose jam_jar", StringComparison.Ordinal)).Take(6).ToArray();
        Assert.True(stack[^1].Position.Y > 0.8f);
        var hero = CharacterManager.playerCS!;
        for (var x = -1f; x < 1; x += 0.05f)
        {
            Fight.Put(hero, stack[1].Position with { Y = 0 } + new Vector3(x, 0, 0));
            host.Frame();
        }

        host.Run(3);
        Assert.All(stack, static jar => Assert.InRange(jar.Position.Y, 0, 0.6f));
        Assert.All(stack, static jar => Assert.False(Navigation.Ray(new Vector3(0, 0, 51), jar.Position with { Y = 0 }, out _)));
    }

    /// <summary>Each has a look and a sound.</summary>
    [Fact]
    public void All_of_them_are_there()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        var places = from chapter in (string[])["Daying_KM", "Anmaodao_KM"] from n in Enumerable.Range(1, 11) select $"places/{chapter}{n}";
        var spots = places.Where(Resources.Exists).SelectMany(static name => Resources.Load<Place>(name)!.Spots).Where(static spot => spot.Name.StartsWith("loose ", StringComparison.Ordinal)).ToArray();
        Assert.NotEmpty(spots);
        foreach (var kind in spots.Select(static spot => spot.Name).Distinct())
        {
            Assert.True(kind.Split(' ') is [_, var looks, var sound, .. var spills] && spills.Prepend(looks).All(static name => Resources.Load<Model>("models/" + name) != null) && Resources.Load<SoundClip>("Sound/dungen/knocked-" + sound) != null, kind);
        }
    }
}
