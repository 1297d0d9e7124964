using System.Numerics;
using BenchmarkDotNet.Attributes;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Speed;

/// <summary>
/// A frame of what lies over a fight: 60 units who walk and lose health, each with its bar, and 30 numbers in the air; against the same
/// units with nothing over them. The difference may be 2 ms, with what it takes to hand it to the graphics card. Needs the pack.
/// </summary>
[InProcess]
[MaxIterationCount(20)]
[MemoryDiagnoser]
public class HudSpeed
{
    private const int Units = 60, Numbers = 30, Endless = 1_000_000;
    private const float NumberSeconds = 0.8f, Way = 0.5f;

    private readonly List<CharacterState> units = [];
    private Host host = null!;
    private Fight fight = null!;
    private float due;

    [GlobalSetup]
    public void Begin()
    {
        Statics.Cover(typeof(UnitAnimator).Assembly);
        ComponentTypes.Add(typeof(UnitAnimator).Assembly);
        Resources.Use(new PackIndex(new Options().Pack));
        host = new Host(new HostOptions(), new PhysicsRoom(), new NavigationRoom(), new Screen());
        fight = new Fight(running: host);
        UiRoot.Make();
        SceneUIManager.Create();
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        (camera.Object.Position, camera.Object.Angles) = (new Vector3(0, 6, -6), new Vector3(45, 0, 0));
        for (var i = 0; i < Units; i++)
        {
            var unit = fight.Add(i < 6 ? $"yx_{10 + i:000}" : $"gw_{1 + i % 4:000}", i < 6 ? 1u : 0u, 20);
            Fight.Put(unit, new Vector3(i % 10 * 0.6f - 3, 0, i / 10 * 0.6f - 2));
            unit.maxHp = unit.currentHp = Endless;
            unit.AddHpBar(false);
            unit.RefreshHpBar();
            units.Add(unit);
        }

        for (var i = 0; i < 120; i++)
            WithHud();
        var shown = units.Count(static unit => unit.hpBar.Alive() is { Object.ActiveInTree: true });
        if (shown < Units)
            throw new InvalidOperationException($"only {shown} have a bar");
    }

    [GlobalCleanup]
    public void End()
    {
        host.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void Bare()
    {
        UiRoot.Current!.Object.Active = false;
        Move();
        host.Frame();
    }

    [Benchmark]
    public void WithHud()
    {
        UiRoot.Current!.Object.Active = true;
        Move();
        for (due += Numbers * Time.Delta / NumberSeconds; due >= 1; due--)
        {
            var struck = units[Looks.Range(0, Units)];
            struck.currentHp = Looks.Range(Endless / 2, Endless);
            struck.RefreshHpBar();
            HUDAndHPBarManager.instance!.HUD(struck.Object, Looks.Range(10, 2000), HUDType.DamagePlayer, 0);
        }

        host.Frame();
    }

    private void Move()
    {
        var (x, z) = MathF.SinCos(Time.Seconds);
        foreach (var unit in units)
            unit.Object.Position += new Vector3(x, 0, z) * (Way * Time.Delta);
    }

    /// <summary>Puts together what would be drawn.</summary>
    private sealed class Screen : EngineRoom
    {
        private readonly DrawList list = new();

        public override void Draw() => list.Update();
    }
}
