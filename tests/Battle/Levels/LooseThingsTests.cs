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

    /// <summary>On all twenty floors each has a look and a sound, stands on the ground or on another, and in none.</summary>
    [Fact]
    public void All_of_them_stand_apart()
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        var places = (from chapter in (string[])["Daying", "Anmaodao"] from kind in (string[])["KM", "ES", "TD"] from n in Enumerable.Range(1, 11) select $"places/{chapter}_{kind}{n}").Where(Resources.Exists);
        var (floors, faults) = (0, new List<string>());
        foreach (var place in places)
        {
            var things = new List<(string Name, LooseBody Body)>();
            foreach (var spot in Resources.Load<Place>(place)!.Spots.Where(static spot => spot.Name.StartsWith("loose ", StringComparison.Ordinal)))
            {
                var words = spot.Name.Split(' '); // loose, how it looks, what it is made of, what falls out of it
                Assert.True(words.Where(static (_, n) => n is 1 or > 2).All(static name => Resources.Load<Model>("models/" + name) != null) && Resources.Load<SoundClip>("Sound/dungen/knocked-" + words[2]) != null, spot.Name);
                things.Add((spot.Name, new LooseBody(Resources.Load<Model>("models/" + words[1])!, spot.Position, spot.Turn, spot.Size, Stuff.Wood)));
            }

            floors += things.Count > 0 ? 1 : 0;
            foreach (var (n, (name, body)) in things.Index())
            {
                faults.AddRange(things.Skip(n + 1).Where(other => body.Overlaps(other.Body, out _) > 0.02f).Select(other => $"{place}: {name} in {other.Name} by {body.Overlaps(other.Body, out _):0.00}"));
                if (body.Middle.Y - body.Reach(-Vector3.UnitY) > 0.05f && !things.Exists(other => other.Body.Middle.Y < body.Middle.Y && body.Overlaps(other.Body, out _, 0.03f) > 0))
                    faults.Add($"{place}: {name} stands on nothing");
            }
        }

        Assert.Equal(20, floors);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
