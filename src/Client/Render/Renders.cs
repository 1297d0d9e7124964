using Harbour.Engine;

namespace Harbour.Client;

/// <summary>Draws one thing without the game and saves the picture: client --render KIND [PATH] FILE [--pack DIR] [--size 1920x1080].</summary>
public static class Renders
{
    private static readonly Dictionary<string, Action<string>> Pages = new()
    {
        ["widgets"] = _ => WidgetPage.Build(),
        ["template"] = ShowTemplate,
    };

    public static int Run(string[] args)
    {
        var words = args.TakeWhile(a => !a.StartsWith("--", StringComparison.Ordinal)).ToArray();
        if (words.Length is not (2 or 3) || !Pages.TryGetValue(args[0], out var build))
        {
            Console.Error.WriteLine($"--render {string.Join('|', Pages.Keys)} [PATH] FILE [--pack DIR] [--size 1280x720]");
            return 2;
        }

        var size = Option("--size")?.Split('x').Select(int.Parse).ToArray() ?? [1280, 720];
        Resources.Use(new PackIndex(Option("--pack") ?? PackFolder()));
        using var window = new Window("Silver Harbour", size[0], size[1]);
        using var host = new Host(new HostOptions(), new WidgetRenderer());
        build(words[1]);

        // The second picture is the settled one: starts have run and layouts are done.
        for (var i = 0; i < 2; i++)
        {
            window.Begin();
            host.Frame();
            if (i == 1)
                window.Screenshot(Path.GetFullPath(words[^1]));
            window.End();
        }

        return 0;

        string? Option(string name) => Array.IndexOf(args, name) is > 0 and var i && i + 1 < args.Length ? args[i + 1] : null;
    }

    private static void ShowTemplate(string path)
    {
        if (Resources.Load<SceneObject>(path) is { } template)
            template.Copy(UiRoot.Make().Object);
    }

    private static string PackFolder()
    {
        for (var folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
        {
            if (Directory.Exists(Path.Combine(folder, "out", "pack")))
                return Path.Combine(folder, "out", "pack");
        }

        return Path.Combine("out", "pack");
    }
}
