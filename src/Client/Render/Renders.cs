/*
 * Draws interface pages, atlases, pictures, models and templates in a hidden window and saves them
 * as images. Run reads the words before the first option and offers them to WorldPictures first,
 * then handles "templates", and otherwise looks up a builder in Pages. Draw gives the builder a
 * new Host, runs frames until the page has settled, and takes the screenshot. The pack must be in
 * use and the window open before Draw is called, as the builders load from Resources.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Draws one thing without the game and saves the picture: client --render KIND [PATH] FILE [--pack DIR] [--size 1920x1080]
/// [--language polish].
/// </summary>
public static class Renders
{
    private const string PanelPrefix = "prefab/uipanel/";

    /// <summary>
    /// The builder receives the second word. With only KIND and FILE given, that word is the file
    /// itself, which suits "widgets" because it ignores its argument.
    /// </summary>
    private static readonly Dictionary<string, Action<string>> Pages = new()
    {
        ["widgets"] = _ => WidgetPage.Build(),
        ["template"] = ShowTemplate,
        ["panel"] = ItemPage.OpenPanel,
        ["atlas"] = ShowAtlas,
        ["picture"] = ShowPicture,
        ["model"] = ShowModel,
        ["photograph"] = ItemPage.OpenPhotograph,
        ["box"] = BoxPage.Open,
        ["items"] = ItemPage.Open,
    };

    public static int Run(string[] args)
    {
        // Stops at the first option, so KIND, PATH and FILE must stand before any of them; words
        // after an option are not seen here.
        var words = args.TakeWhile(a => !a.StartsWith("--", StringComparison.Ordinal)).ToArray();
        var size = Option("--size")?.Split('x').Select(int.Parse).ToArray() ?? [1280, 720];
        if (WorldPictures.Handles(words))
        {
            // After "gallery" the panel templates are saved into the same folder as well, but the
            // exit code remains the one from WorldPictures.
            var result = WorldPictures.Run(words, Option("--pack") ?? new Options().Pack, size[0], size[1]);
            if (words is ["gallery", var folder])
                SaveTemplates(PanelPrefix, Option("--pack") ?? new Options().Pack, folder, Option("--language"));
            return result;
        }

        if (words is ["templates", var prefix, var target])
        {
            SaveTemplates(prefix, Option("--pack") ?? new Options().Pack, target, Option("--language"));
            return 0;
        }

        // The count is tested first, so args[0] surely exists when it is looked up, and it equals
        // words[0].
        if (words.Length is not (2 or 3) || !Pages.TryGetValue(args[0], out var build))
        {
            Console.Error.WriteLine($"--render {string.Join('|', Pages.Keys)} [PATH] FILE [--pack DIR] [--size 1280x720] [--language polish]\n{WorldPictures.Usage}");
            return 2;
        }

        var pack = new PackIndex(Option("--pack") ?? new Options().Pack);
        Resources.Use(pack);
        using var window = new Window("Silver Harbour", size[0], size[1], visible: false);
        Draw(window, Option("--language"), () => build(words[1]), words[^1]);
        return 0;

        // Gives the argument after the option's name, or null when the option is absent or stands
        // last; the callers then use their defaults. Index 0 does not count, as the kind belongs
        // there.
        string? Option(string name) => Array.IndexOf(args, name) is > 0 and var i && i + 1 < args.Length ? args[i + 1] : null;
    }

    /// <summary>Saves a picture of each template whose path begins like this, without its figures.</summary>
    private static void SaveTemplates(string prefix, string pack, string folder, string? language)
    {
        var index = new PackIndex(pack);
        Resources.Use(index);
        using var window = new Window("Silver Harbour", visible: false);
        foreach (var path in index.Paths.Where(path => path.StartsWith(prefix, StringComparison.OrdinalIgnoreCase)))
        {
            // Cuts the path after the prefix's last slash, not after the whole prefix:
            // "prefab/uipanel/he" keeps "hero" whole. Further slashes become dashes, so
            // "prefab/uipanel/shop/item" is saved as "shop-item.png" and no subfolders are needed.
            var file = Path.Combine(folder, path[(prefix.LastIndexOf('/') + 1)..].Replace('/', '-') + ".png");
            Draw(window, language, () => ShowTemplate(path), file);
            Console.WriteLine(file);
        }
    }

    /// <summary>Builds a page in a game of its own, lets it settle, and saves its picture.</summary>
    private static void Draw(Window window, string? language, Action build, string file)
    {
        var widgets = new WidgetRenderer();
        using var host = new Host(new HostOptions(), new AnimationRoom(), new SceneRenderer(), widgets);
        // Set before ChangeLanguage.Begin and before the page is built. The name must match a
        // LanguageType exactly, capitals included, or Enum.Parse throws.
        if (language is not null)
            DataDefine.languageType = Enum.Parse<LanguageType>(language);
        ChangeLanguage.Begin();
        build();

        // Panels ease in, and portraits follow a few at a time: the last picture is the settled one.
        const int frames = 10;
        // Runs ten frames at least, then goes on until neither the widgets nor ItemPage have work
        // left. The screenshot falls between Frame and End of the last pass.
        for (var (i, isDone) = (1, false); !isDone; i++)
        {
            window.Begin();
            host.Frame();
            isDone = i >= frames && !widgets.IsBehind && !ItemPage.IsBusy;
            if (isDone)
                window.Screenshot(Path.GetFullPath(file));
            window.End();
        }
    }

    /// <summary>All sprites of an atlas, in rows that fill the screen.</summary>
    private static void ShowAtlas(string name)
    {
        if (Resources.Load<Atlas>("Atlas/" + name) is not { } atlas)
            return;
        var page = new SceneObject("Page", UiRoot.Make().Object);
        page.AddComponent<Panel>();
        // The side of a square cell, with twelve cells to spare because whole columns and rows
        // waste some room. For 88 sprites it is the root of 921600 / 100, so 96: 13 in a row, 7
        // rows, 672 of 720 high.
        var size = MathF.Floor(MathF.Sqrt(1280f * 720 / (atlas.Sprites.Count + 12)));
        var row = (int)(1280 / size);
        for (var i = 0; i < atlas.Sprites.Count; i++)
        {
            var shown = atlas.Sprites[i];
            var at = new Vector3((i % row + 0.5f) * size - 640, 360 - (i / row + 0.5f) * size, 0);
            var sprite = new SceneObject(shown.Name, page) { LocalPosition = at }.AddComponent<Sprite>();
            (sprite.Atlas, sprite.SpriteName) = (atlas, shown.Name);
            // Shrinks what is larger than its cell but enlarges nothing; 0.96 leaves a gap. In a
            // cell of 96, a sprite of 192 by 96 gets the scale 0.48.
            var scale = MathF.Min(1, size / MathF.Max(shown.Width, shown.Height)) * 0.96f;
            sprite.Resize(shown.Width * scale, shown.Height * scale);
        }
    }

    private static void ShowPicture(string path)
    {
        var page = new SceneObject("Page", UiRoot.Make().Object);
        page.AddComponent<Panel>();
        var shown = new SceneObject("Picture", page).AddComponent<Picture>();
        shown.Texture = Resources.Load<Texture>(path);
        shown.UseNaturalSize();
    }

    /// <summary>A unit as pages show it: alone, turned, faded.</summary>
    private static void ShowModel(string name)
    {
        var page = new SceneObject("Page", UiRoot.Make().Object);
        page.AddComponent<Panel>();
        for (var i = 0; i < 3; i++)
        {
            // The views stand at -420, 0 and 420, turned by 0, 60 and 120 degrees; the last is
            // half transparent.
            var view = new SceneObject(name, page) { LocalPosition = new Vector3(i * 420 - 420, 0, 0) }.AddComponent<ModelView>();
            (view.Model, view.Alpha, view.Object.LocalAngles) = (name, i == 2 ? 0.5f : 1, new Vector3(0, i * 60, 0));
            view.Resize(400, 600);
        }
    }

    /// <summary>
    /// Shows a copy under a new root, not the loaded template itself. An unknown path builds
    /// nothing, and Draw still saves a picture.
    /// </summary>
    private static void ShowTemplate(string path)
    {
        if (Resources.Load<SceneObject>(path) is { } template)
            GUIManager.Instance.CheckTransCover(template.Copy(UiRoot.Make().Object).GetComponent<Panel>());
    }
}
