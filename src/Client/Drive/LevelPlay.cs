using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Enters a level at once, without a server, to be fought by hand: client --level 101 "yx_010 3" --play. With --drive FILE a script
/// fights instead, with --no-window as fast as the processor allows. With --shapes, outlines show where casts look for targets.
/// </summary>
internal static class LevelPlay
{
    public static int Run(string[] args)
    {
        var options = new Options();
        var script = Array.IndexOf(args, "--drive") is >= 0 and var at ? args[at + 1] : null;
        using var window = args.Contains("--no-window") ? null : new Window("Silver Harbour");
        var hands = new InputDevice();
        EngineRoom[] pictures = window is null ? [] : [new SceneRenderer(), new WidgetRenderer()];
        Resources.Use(new PackIndex(options.Pack));
        using var host = new Host(new HostOptions { Seed = Seed(args) },
            [hands, new TouchRouter(), new PhysicsRoom(), new NavigationRoom(), new AnimationRoom(), .. pictures]);
        ChangeLanguage.Begin();
        using var level = new LevelTrial(host, int.Parse(args[0], CultureInfo.InvariantCulture), args[1]);
        level.Scene.RunTime();
        if (args.Contains("--shapes"))
            new SceneObject("Shapes").AddComponent<HitShapes>();
        var loop = window is null ? null : new WindowLoop(host, window, hands);
        Action nextFrame = loop is null ? host.Frame : loop.NextFrame;
        if (script is null)
        {
            while (!(loop?.IsOver ?? level.Scene.isDungeonsEnd))
                nextFrame();
            return 0;
        }

        try
        {
            new Driver(hands, nextFrame, loop is null ? null : loop.Save).Play(DriveScript.Read(File.ReadAllText(script)));
            return 0;
        }
        catch (DriveException fault)
        {
            Console.Error.WriteLine($"{script}: {fault.Message}");
            return 1;
        }
    }

    private static int Seed(string[] args) =>
        Array.IndexOf(args, "--seed") is >= 0 and var at ? int.Parse(args[at + 1], CultureInfo.InvariantCulture) : 1;
}
