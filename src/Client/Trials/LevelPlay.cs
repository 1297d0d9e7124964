using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Enters a level at once, without a server, to be fought by hand: client --level 101 "yx_010 3" --play. With --drive a script
/// fights instead, --no-window, --film and --seed are as in the whole game. With --shapes, outlines show where casts look for
/// targets. A script whose first step is "level" comes here by itself.
/// </summary>
internal static class LevelPlay
{
    public static int Run(string[] args)
    {
        string[] own = ["--play", "--shapes"];
        var (rest, task) = (args.Skip(2).Except(own).ToList(), 0);
        if (rest.IndexOf("--task") is >= 0 and var at && at + 1 < rest.Count)
        {
            task = int.Parse(rest[at + 1], CultureInfo.InvariantCulture);
            rest.RemoveRange(at, 2);
        }

        var options = Options.Read([.. rest]);
        var steps = options.Drive is null or Options.Typed ? null : DriveScript.Read(File.ReadAllText(options.Drive));
        return Run(options, args[0], args[1], steps, args.Contains("--shapes"), task);
    }

    /// <param name="steps">None for a player who fights, or types what to do.</param>
    public static int Run(Options options, string number, string heroes, IReadOnlyList<DriveStep>? steps, bool hasShapes = false,
        int task = 0)
    {
        using var window = options.HasWindow ? new Window("Silver Harbour", visible: !options.IsFilm) : null;
        var (hands, widgets) = (new InputDevice(), window is null ? null : new WidgetRenderer());
        EngineRoom[] pictures = widgets is null ? [] : [new SceneRenderer(), widgets];
        Resources.Use(new PackIndex(options.Pack));
        using var host = new Host(new HostOptions { Seed = options.Seed ?? 1, Home = options.Home },
            [hands, new TouchRouter(), .. EngineRoom.ForUnits, new SoundRoom(options.Sound), .. pictures]);
        ChangeLanguage.Begin();
        host.IsDrawing = !options.IsFilm;
        using var level = new LevelTrial(host, int.Parse(number, CultureInfo.InvariantCulture), heroes);
        if (task != 0)
            level.Scene.ReadTask(task);
        level.Scene.RunTime();
        if (hasShapes)
            new SceneObject("Shapes").AddComponent<HitShapes>();
        var loop = window is null || options.IsFilm ? null : new WindowLoop(host, window, hands) { Measured = Play.Measured };
        Func<string, bool>? picture = loop is not null ? loop.Save : widgets is null ? null : file =>
            Play.TakePicture(host, window!, widgets, file);
        var driver = new Driver(hands, loop is null ? Play.Frames(host, window) : loop.NextFrame,
            picture) { Album = Play.AlbumOf(options, picture) };
        if (options.Drive == Options.Typed)
        {
            driver.Play(Console.In);
            return 0;
        }

        if (steps is null)
        {
            while (!(loop?.IsOver ?? level.Scene.isDungeonsEnd))
                (loop is null ? host.Frame : (Action)loop.NextFrame)();
            return 0;
        }

        try
        {
            driver.Play(steps);
            return 0;
        }
        catch (DriveException fault)
        {
            Console.Error.WriteLine($"{options.Drive}: {fault.Message}");
            return 1;
        }
    }
}
