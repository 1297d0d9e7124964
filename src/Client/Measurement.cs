using System.Diagnostics;
using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// What frames cost, scene by scene, and how memory grows: tables as docs/speed.md has them (client --measure FILE). Where nobody
/// watches, every third second is drawn, and measured from its tenth frame on: the first ones bring to the screen what came in all those that weren't drawn, and
/// find the processor's memory filled with other things. Scenes that were measured often enough are drawn more seldom.
/// </summary>
internal sealed class Measurement(int? slow)
{
    private const int DrawnEvery = 90, SeldomEvery = 360, DrawnInARow = 30, FewestBefore = 10;

    /// <summary>After so many pictures of a scene one knows what they take.</summary>
    private const int EnoughPictures = 400;

    private const int FramesPerSecond = 30, FramesPerMinute = 60 * FramesPerSecond;
    private const int MinutesBetween = 5;

    /// <summary>Shorter stays, such as the loading screen's, say nothing.</summary>
    private const int FewestFrames = 5 * FramesPerSecond;

    private readonly Dictionary<string, Scene> scenes = [];
    private readonly List<string> evening = [];
    private int frames, sinceDrawn = SeldomEvery;
    private Scene? last;
    private string here = "";

    /// <summary>Runs the frames of a game without a visible window.</summary>
    public Action Frames(Host host, Window? window) => () =>
    {
        if (++sinceDrawn >= (last?.Pictures >= EnoughPictures ? SeldomEvery : DrawnEvery))
            sinceDrawn = 0;
        var isDrawn = window is not null && sinceDrawn < DrawnInARow;
        var use = FrameCost.Measure(isDrawn ? Draw : host.Frame, Clock);
        if (use.Seconds - use.SecondsAside > slow / 1000.0)
            Log.Info(FrameCost.Tell(use));
        Add(use, isDrawn && sinceDrawn >= FewestBefore);

        void Draw()
        {
            host.IsDrawing = true;
            window!.Begin();
            host.Frame();
            using (FrameCost.Aside("show"))
                window.End();
            host.IsDrawing = false;
        }
    };

    /// <summary>A frame of a game that people could watch.</summary>
    public void AddDrawn(FrameUse use)
    {
        if (use.Seconds > slow / 1000.0)
            Log.Info(FrameCost.Tell(use));
        Add(use, isDrawn: true);
    }

    public void Write(string file)
    {
        var measured = scenes.Where(static scene => scene.Value.Own.Count >= FewestFrames).ToArray();
        string[] lines =
        [
            "| scene | minutes | ms: median | 95 % | 99 % | longest | with drawing: median | 95 % | KB made: median | by drawing | heap | process |",
            "|---|---|---|---|---|---|---|---|---|---|---|---|",
            .. measured.Select(static scene => scene.Value.Row(scene.Key)),
            .. evening.Count == 0 ? [] : (string[])["", "| minute | heap | graphics card | process | in |", "|---|---|---|---|---|", .. evening],
        ];
        File.WriteAllLines(file, lines);
    }

    private void Add(FrameUse use, bool isDrawn)
    {
        TellScene();
        var fight = SceneBaseManager.instance.Alive();
        var name = $"{World.Current.SceneName}{(fight is null ? "" : " ")}{fight?.GetType().Name}";
        if (!scenes.TryGetValue(name, out var scene))
            scenes[name] = scene = new Scene();
        last = scene;
        scene.Add(use, isDrawn);
        if (++frames % (MinutesBetween * FramesPerMinute) == 0)
            evening.Add($"| {frames / FramesPerMinute} | {Memory("{0} | {1} | {2}")} | {name} |");
    }

    /// <summary>Whoever asks for slow frames also hears when each scene took over: so one sees how long a player waited.</summary>
    private void TellScene()
    {
        if (slow is null || World.Current.SceneName == here)
            return;
        here = World.Current.SceneName;
        using var own = Process.GetCurrentProcess();
        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{(DateTime.Now - own.StartTime).TotalSeconds:0.00} s: {here} is there"));
    }

    /// <summary>What the heap holds after it was tidied, what lies on the graphics card, and what the whole process takes.</summary>
    public static string Memory(string format)
    {
        var heap = GC.GetTotalMemory(forceFullCollection: true);
        return string.Format(CultureInfo.InvariantCulture, format, Megabytes(heap), Megabytes(CardMemory.Bytes), Megabytes(Environment.WorkingSet));
    }

    /// <summary>
    /// What a picture of this moment costs, drawn so many times: length, and processor time of this thread and of all. The lower quarter
    /// says most on a busy machine.
    /// </summary>
    public static string Redraw(int times)
    {
        if (Window.Current is not { } window || Host.Current is not { } host)
            return "no window, no picture";
        var costs = new double[3][];
        for (var i = 0; i < costs.Length; i++)
            costs[i] = new double[times];
        for (var i = -3; i < times; i++) // the first ones bring what was never drawn
        {
            var before = Now();
            window.Begin();
            host.Draw();
            window.End();
            var after = Now();
            for (var c = 0; c < costs.Length && i >= 0; c++)
                costs[c][i] = (after[c] - before[c]) * 1000;
        }

        foreach (var cost in costs)
            Array.Sort(cost);
        return string.Create(CultureInfo.InvariantCulture, $"{costs[0][times / 4]:0.0} ms, this thread {costs[1][times / 4]:0.0}, all threads {costs[2][times / 4]:0}, {SceneRenderer.TriangleCount} triangles");

        static double[] Now() => [Clock(), double.Parse(File.ReadAllText("/proc/thread-self/schedstat").Split(' ')[0], CultureInfo.InvariantCulture) / 1e9, Environment.CpuUsage.TotalTime.TotalSeconds];
    }

    private static double Clock() => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    private static string Megabytes(long bytes) => $"{bytes >> 20} MB";

    private sealed class Scene
    {
        public List<double> Own { get; } = [];

        public int Pictures => whole.Count;

        private readonly List<double> whole = [];
        private readonly List<double> made = [], madeByDrawing = [];
        private long heap, process;

        public void Add(FrameUse use, bool isDrawn)
        {
            Own.Add(use.Seconds - use.SecondsAside);
            made.Add(use.Made - use.MadeAside);
            if (isDrawn)
            {
                whole.Add(use.Seconds);
                madeByDrawing.Add(use.MadeAside);
            }

            if (Own.Count % FramesPerSecond != 0)
                return;
            heap = Math.Max(heap, GC.GetGCMemoryInfo(GCKind.Any).HeapSizeBytes);
            process = Math.Max(process, Environment.WorkingSet);
        }

        public string Row(string name)
        {
            foreach (var measured in (List<double>[])[Own, whole, made, madeByDrawing])
                measured.Sort();
            string[] cells =
            [
                name, Number(Own.Count / (double)FramesPerMinute),
                .. new[] { 0.5, 0.95, 0.99, 1 }.Select(share => Number(At(Own, share) * 1000)),
                .. new[] { 0.5, 0.95 }.Select(share => Number(At(whole, share) * 1000)),
                Number(At(made, 0.5) / 1024), Number(At(madeByDrawing, 0.5) / 1024), Megabytes(heap), Megabytes(process),
            ];
            return $"| {string.Join(" | ", cells)} |";
        }

        private static double At(List<double> measured, double share) => measured.Count == 0 ? 0 : measured[(int)((measured.Count - 1) * share)];

        private static string Number(double number) => number.ToString(number < 1 ? "0.00" : number < 10 ? "0.0" : "0", CultureInfo.InvariantCulture);
    }
}
