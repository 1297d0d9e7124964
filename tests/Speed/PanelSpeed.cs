using BenchmarkDotNet.Attributes;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Speed;

/// <summary>
/// Opening the hero list, which costs more than any other panel, its first frame included, against a frame in which nothing
/// happens. It may take 33 ms once all that it shows is loaded. Needs the pack, and a screen such as that of xvfb-run.
/// </summary>
[InProcess]
[MaxIterationCount(20)]
public class PanelSpeed
{
    private readonly WidgetRenderer renderer = new();
    private Window window = null!;
    private Host host = null!;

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
        ItemPage.Begin(static () => Control.ShowGUI(UIPanelID.UIHeroList, EnumOpenUIType.HalfOrChild, false, []));
        do
            Frame();
        while (ItemPage.IsBusy || renderer.IsBehind);
        Control.HideGUI(UIPanelID.UIHeroList);
    }

    [GlobalCleanup]
    public void Close()
    {
        host.Dispose();
        window.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void Frame()
    {
        window.Begin();
        host.Frame();
        window.End();
    }

    [Benchmark]
    public void HeroList()
    {
        Control.ShowGUI(UIPanelID.UIHeroList, EnumOpenUIType.HalfOrChild, false, []);
        Frame();
        Control.HideGUI(UIPanelID.UIHeroList);
    }
}
