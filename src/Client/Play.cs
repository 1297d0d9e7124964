using System.Diagnostics;
using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Runs the game from its start to its end, in a window or without one.</summary>
public static class Play
{
    private const string FirstScene = "HotUpdateLoading";

    private const string WhenItFailed = "out/pictures/failed.png";

    /// <summary>When the last visit of a script ended, on the game's clock.</summary>
    private static DateTime left = HostOptions.UsualStart;

    /// <summary>None when nobody wants to know what frames cost.</summary>
    private static Measurement? measurement;

    /// <summary>The step with which who types has ended the visit.</summary>
    private static DriveStep? leaving;

    /// <summary>What every screen is made of, and the ground of pages: they get ready while the first scene shows.</summary>
    private static readonly string[] Sheets = ["Art/Parts", "Art/Icons", "Art/Places", "Art/frames/page-dusk"];

    public static int Run(Options options)
    {
        measurement = options is { Slow: null, Measure: null } ? null : new Measurement(options.Slow);
        string?[] scripts = [options.Drive, .. options.NextDrives];
        var result = scripts.Select(script => RunScript(options with { Drive = script })).FirstOrDefault(static result => result != 0);
        if (options.Measure is not null)
            measurement!.Write(options.Measure);
        return result;
    }

    private static int RunScript(Options options)
    {
        if (options.Drive is null)
            return Run(options, null, null);
        if (options.Drive == Options.Typed)
            return PlayTyped(options);
        var script = DriveScript.Read(File.ReadAllText(options.Drive));
        if (script is [{ Verb: "level" } level, ..])
            return LevelPlay.Run(options, level.Path, level.Rest, [.. script.Skip(1)]);
        var auditor = new Auditor();
        foreach (var visit in DriveScript.Visits(script))
        {
            if (Run(options, visit, auditor) is not 0 and var fault)
                return fault;
        }

        if (auditor.Faults == 0)
            return 0;
        Console.Error.WriteLine($"{options.Drive}: {auditor.Faults} faults");
        return 1;
    }

    /// <summary>Whoever types "leave" comes back later, too.</summary>
    private static int PlayTyped(Options options)
    {
        DriveStep[]? visit = null;
        do
        {
            leaving = null;
            Run(options, visit, null);
            visit = leaving is null ? null : [leaving];
        }
        while (visit is not null);
        return 0;
    }

    /// <summary>When the clock on the wall shows that time again.</summary>
    private static DateTime Next(TimeOnly time)
    {
        var now = left.ToLocalTime();
        var next = now.Date + time.ToTimeSpan();
        return (next > now ? next : next.AddDays(1)).ToUniversalTime();
    }

    /// <summary>Whoever comes back has other luck, or they would lose the same fight each evening.</summary>
    private static int returns;

    /// <summary>The game from its start to its end. A visit that begins with "leave" comes that many hours after the one before, or at that time.</summary>
    private static int Run(Options options, IReadOnlyList<DriveStep>? steps, Auditor? auditor)
    {
        if (steps is [{ Verb: "leave" } leave, ..])
        {
            left = leave.Path.Contains(':') ? Next(TimeOnly.Parse(leave.Path, CultureInfo.InvariantCulture)) : left.AddHours(DriveScript.Number(leave.Path, 0));
            returns++;
        }

        var seed = (options.Seed ?? Environment.ProcessId) + returns;
        var isLive = options is { HasWindow: true, IsFilm: false };

        // Both get ready while the window opens.
        var index = Task.Run(() => new PackIndex(options.Pack));
        var serving = options.Server is not null ? null
            : Task.Run(() => LocalServer.Start(Path.Combine(options.Home, "server"), options.Pack, isOnNetwork: isLive, seed, options.IsDeveloper));
        using var window = options.HasWindow ? new Window("Silver Harbour", visible: isLive) : null;
        if (isLive)
            window!.ShowGreeting();
        using var server = serving?.GetAwaiter().GetResult();
        var hands = new InputDevice();
        var widgets = window is null ? null : new WidgetRenderer();
        EngineRoom[] pictures = widgets is null ? [] : [new SceneRenderer(), widgets];
        using var host = new Host(new HostOptions
        {
            HasWindow = isLive,
            Seed = seed,
            Home = options.Home,
            Start = isLive ? DateTime.UtcNow : left,
        }, [hands, new TouchRouter(), .. EngineRoom.ForUnits, new SoundRoom(options.Sound), .. pictures]);

        Resources.Use(index.GetAwaiter().GetResult());
        if (window is not null)
            Prepare(Sheets);
        if (server is not null)
            server.Use();
        else
            LocalServer.Use(options.Server!.TrimEnd('/'));
        Global.taskGM = options.IsDeveloper;
        ChangeLanguage.Begin();
        Scenes.Load(FirstScene);
        UISelectServer.IsChosen = steps?.Any(static step => step.Path.StartsWith(nameof(UISelectServer), StringComparison.Ordinal)) != true;
        host.IsDrawing = !options.IsFilm;
        var loop = !isLive ? null : new WindowLoop(host, window!, hands) { Measured = Measured };
        Action nextFrame = loop is not null ? loop.NextFrame : server is null ? InStep(host) : Frames(host, window);
        Func<string, bool>? picture = loop is not null ? loop.Save : widgets is not null ? file => TakePicture(host, window!, widgets, file) : null;
        if (options.Drive == Options.Typed)
        {
            leaving = new Driver(hands, nextFrame, picture) { Album = AlbumOf(options, picture) }.Play(Console.In);
            left = Time.UtcNow;
            return 0;
        }

        if (steps is null)
        {
            while (!(loop?.IsOver ?? host.IsQuitting))
                nextFrame();
            SayFarewell(loop, window);
            return 0;
        }

        try
        {
            auditor?.Begin(server);
            var driver = new Driver(hands, nextFrame, picture) { Auditor = auditor, Album = AlbumOf(options, picture) };
            driver.Play(steps);
            auditor?.Compare(driver);
            left = Time.UtcNow;
            return 0;
        }
        catch (DriveException fault)
        {
            Console.Error.WriteLine($"{options.Drive}: {fault.Message}");
            picture?.Invoke(WhenItFailed);
            return 1;
        }
    }

    /// <summary>Everything is saved by now: another wish to close, or any touch, ends the game at once.</summary>
    private static void SayFarewell(WindowLoop? loop, Window? window)
    {
        if (loop is null)
            return;
        var end = Time.RealSeconds + UIFarewell.Say();
        while (Time.RealSeconds < end && Input.Touches.Count == 0)
        {
            loop.NextFrame();
            if (window!.ShouldClose)
                return;
        }
    }

    internal static Album? AlbumOf(Options options, Func<string, bool>? picture) =>
        options.Album is null || picture is null ? null : new Album(options.Album, picture);

    /// <summary>Hears what frames in a window cost.</summary>
    internal static Action<FrameUse>? Measured => measurement is null ? null : measurement.AddDrawn;

    /// <summary>As fast as they go, nobody watches.</summary>
    internal static Action Frames(Host host, Window? window) => measurement?.Frames(host, window) ?? host.Frame;

    /// <summary>
    /// The next frame, as a picture. What was never drawn gets its textures and sizes the first time, portraits a few each time: it is drawn until all is there, while the game stands still. So a film shows the very
    /// fight that is played without one.
    /// </summary>
    internal static bool TakePicture(Host host, Window window, WidgetRenderer widgets, string file)
    {
        const int most = 30;
        host.Frame();
        for (var times = 0; times < 1 || (widgets.IsBehind && times < most); times++)
        {
            window.Begin();
            host.Draw();
            window.End();
        }

        window.Begin();
        host.Draw();
        var isFilled = window.Screenshot(file);
        window.End();
        return isFilled;
    }

    /// <summary>A server outside lives in real time: a game without a window keeps to it, too.</summary>
    private static Action InStep(Host host)
    {
        var clock = Stopwatch.StartNew();
        return () =>
        {
            host.Frame();
            if (TimeSpan.FromSeconds(Time.RealSeconds) - clock.Elapsed is { Ticks: > 0 } early)
                Thread.Sleep(early);
        };
    }

    /// <summary>One after the other, so that no frame has to bring two of them to the graphics card.</summary>
    private static void Prepare(ReadOnlyMemory<string> sheets)
    {
        if (!sheets.IsEmpty)
            Resources.Load<SheetTexture>(sheets.Span[0]).Alive()?.Prepare(() => Prepare(sheets[1..]));
    }
}
