using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Speed;

/// <summary>
/// Opening the panel that costs most, its first frames included, against the same frames without a panel. It may take 33 ms once
/// its template is loaded. Needs the pack, and a screen such as that of xvfb-run.
/// </summary>
[InProcess]
[MaxIterationCount(20)]
public class PanelSpeed
{
    private const int Frames = 2;

    private readonly WidgetRenderer renderer = new();
    private Window window = null!;
    private Host host = null!;
    private UIPanelID heaviest;

    [GlobalSetup]
    public void Start()
    {
        var game = typeof(Game.Game).Assembly;
        Statics.Cover(game);
        ComponentTypes.Add(game);
        Resources.Use(new PackIndex(new Options().Pack));
        window = new Window("Speed");
        host = new Host(new HostOptions(), renderer);
        ChangeLanguage.Begin();
        ItemPage.Begin(static () => { });
        while (ItemPage.IsBusy)
            Pass();

        var costs = Enum.GetValues<UIPanelID>().Where(id => Resources.Exists(GUIManager.GetPrefabPathFromKey(id)))
            .ToDictionary(id => id, id => Enumerable.Range(0, 4).Min(_ => Cost(id)));
        foreach (var (id, cost) in costs.OrderByDescending(static c => c.Value).Take(5))
            Console.WriteLine($"// {id} takes {cost:0.0} ms");
        heaviest = costs.MaxBy(static c => c.Value).Key;
    }

    [GlobalCleanup]
    public void Close()
    {
        host.Dispose();
        window.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void Nothing() => Pass();

    [Benchmark]
    public void HeaviestPanel() => Open(heaviest);

    private void Open(UIPanelID id)
    {
        Control.ShowGUI(id, EnumOpenUIType.HalfOrChild, false, []);
        Pass();
        Control.HideGUI(id);
    }

    private double Cost(UIPanelID id)
    {
        var start = Stopwatch.GetTimestamp();
        Open(id);
        var cost = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        Pass();
        return cost;
    }

    private void Pass()
    {
        for (var i = 0; i < Frames; i++)
        {
            window.Begin();
            host.Frame();
            window.End();
        }
    }
}
