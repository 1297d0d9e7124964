using System.Numerics;
using BenchmarkDotNet.Attributes;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Speed;

/// <summary>
/// A frame in the thick of a real fight without a window: three heroes on auto among 57 monsters who don't fall, with all their
/// minds, blows and spells. It may take a fiftieth of the 33.3 ms that it stands for. Needs the content pack.
/// </summary>
[InProcess]
[MaxIterationCount(20)]
[MemoryDiagnoser]
public class MindSpeed
{
    private const int Monsters = 57, Endless = 1_000_000_000;

    private Fight fight = null!;

    [GlobalSetup]
    public void Begin()
    {
        Statics.Cover(typeof(UnitAnimator).Assembly);
        ComponentTypes.Add(typeof(UnitAnimator).Assembly);
        Resources.Use(new PackIndex(new Options().Pack));
        fight = new Fight();
        foreach (var hero in (string[])["yx_010", "yx_009", "yx_014"])
            Join(hero, 1);
        for (var i = 0; i < Monsters; i++)
            Join($"gw_{1 + i % 4:000}", 0);
        fight.Host.Run(30);
        if (fight.Scene.agents.Count(static unit => unit.attackTarget != null) < Monsters / 2)
            throw new InvalidOperationException("this battle sleeps");
    }

    [GlobalCleanup]
    public void End() => fight.Dispose();

    [Benchmark]
    public void Frame() => fight.Host.Frame();

    private void Join(string model, uint side)
    {
        var unit = fight.Add(model, side, 20);
        Fight.Put(unit, new Vector3(Chance.Range(-4f, 4f), 0, Chance.Range(-4f, 4f)));
        unit.maxHp = unit.currentHp = Endless;
        fight.GiveMind(unit);
    }
}
