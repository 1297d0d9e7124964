using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Draws one thing without the game and saves the picture: client --render KIND [PATH] FILE [--pack DIR] [--size 1920x1080]
/// [--language polish].
/// </summary>
public static class Renders
{
    private static readonly Dictionary<string, Action<string>> Pages = new()
    {
        ["widgets"] = _ => WidgetPage.Build(),
        ["template"] = ShowTemplate,
        ["box"] = BoxPage.Open,
    };

    public static int Run(string[] args)
    {
        var words = args.TakeWhile(a => !a.StartsWith("--", StringComparison.Ordinal)).ToArray();
        var size = Option("--size")?.Split('x').Select(int.Parse).ToArray() ?? [1280, 720];
        if (WorldPictures.Handles(words))
            return WorldPictures.Run(words, Option("--pack") ?? new Options().Pack, size[0], size[1]);
        if (words.Length is not (2 or 3) || !Pages.TryGetValue(args[0], out var build))
        {
            Console.Error.WriteLine($"--render {string.Join('|', Pages.Keys)} [PATH] FILE [--pack DIR] [--size 1280x720] [--language polish]\n{WorldPictures.Usage}");
            return 2;
        }

        Resources.Use(new PackIndex(Option("--pack") ?? new Options().Pack));
        using var window = new Window("Silver Harbour", size[0], size[1]);
        using var host = new Host(new HostOptions(), new WidgetRenderer());
        if (Option("--language") is { } language)
            DataDefine.languageType = Enum.Parse<LanguageType>(language);
        ChangeLanguage.Begin();
        build(words[1]);

        // Panels ease in: the last picture is the settled one.
        const int frames = 10;
        for (var i = 1; i <= frames; i++)
        {
            window.Begin();
            host.Frame();
            if (i == frames)
                window.Screenshot(Path.GetFullPath(words[^1]));
            window.End();
        }

        return 0;

        string? Option(string name) => Array.IndexOf(args, name) is > 0 and var i && i + 1 < args.Length ? args[i + 1] : null;
    }

    private static void ShowTemplate(string path)
    {
        if (Resources.Load<SceneObject>(path) is { } template)
            GUIManager.Instance.CheckTransCover(template.Copy(UiRoot.Make().Object).GetComponent<Panel>());
    }
}
