using System.Globalization;
using System.Xml.Linq;

namespace Harbour.Pack;

/// <summary>What templates call by name: kinds of lettering, sprites, and what texts say in other languages.</summary>
internal sealed class Look
{
    public const string File = "templates/Look.xml";

    private readonly PackBench bench;
    private readonly Dictionary<string, Style> styles;
    private readonly Dictionary<string, string> sprites = [];
    private readonly Dictionary<string, string> anywhere = [];
    private readonly Dictionary<string, Drawing?> drawings = [];
    private readonly Translations translations;
    private readonly Lazy<Dictionary<string, string>> texts;

    public Look(PackBench bench)
    {
        this.bench = bench;
        texts = new(ReadTexts);
        var root = XmlText.Read(File, bench.Text(File));
        styles = root.Elements("Style").ToDictionary(s => s.Attribute("name")!.Value,
            s => new Style(s.Attribute("face")!.Value, (int)s.Attribute("font")!, s.Attribute("colour")!.Value));
        Colours = root.Element("Colours")!.Attributes().ToDictionary(a => a.Name.LocalName, a => a.Value);
        foreach (var (atlas, name, shown) in Names(root))
        {
            sprites[$"{atlas}/{name}"] = shown;
            anywhere.TryAdd(name, shown);
        }

        translations = new Translations(bench, TemplateReader.Folder);
    }

    public sealed record Style(string Face, int Font, string Colour);

    /// <summary>A drawn part's own size, and whether its edges never stretch.</summary>
    public sealed record Drawing(float Width, float Height, bool HasEdges);

    public IReadOnlyDictionary<string, string> Colours { get; }

    /// <summary>The atlases that the game's code knows: atlas, name, and the drawn part behind it.</summary>
    public static IEnumerable<(string Atlas, string Name, string Shown)> Names(XElement look) =>
        from atlas in look.Elements("Atlas")
        let own = atlas.Attribute("name")!.Value
        from sprite in atlas.Attributes().Skip(1).Select(a => (a.Name.LocalName, a.Value))
            .Concat(atlas.Elements("Sprite").Select(s => (s.Attribute("name")!.Value, s.Attribute("shows")!.Value)))
        select (own, sprite.Item1, sprite.Item2);

    public Style? FindStyle(string name) => styles.GetValueOrDefault(name);

    public bool KnowsColour(string text)
    {
        var name = text.Split(' ')[0];
        return Colours.ContainsKey(name) || (name.Length is 6 or 8 && uint.TryParse(name, NumberStyles.HexNumber, null, out _));
    }

    /// <summary>
    /// The drawn part behind a sprite's path: a file of the art folder, or what an atlas of the game shows under that name. A
    /// portrait and the plain white have no file. Null when nobody knows it.
    /// </summary>
    public string? FindSprite(string path)
    {
        if (path is "white" || path.StartsWith("heads/", StringComparison.Ordinal) || Open(path) is not null)
            return path;
        return sprites.GetValueOrDefault(path) ?? anywhere.GetValueOrDefault(path[(path.LastIndexOf('/') + 1)..]);
    }

    /// <summary>The size at which a part without fixed edges is drawn; null when it stretches.</summary>
    public Drawing? SizeOf(string path) => FindSprite(path) is { } shown && Open(shown) is { HasEdges: false } drawing ? drawing : null;

    /// <summary>English in another language, or null while nobody has translated it. Chinese stands in the templates.</summary>
    public string? Translate(string english, string language) => translations.Find(english, language);

    /// <summary>What a key of the game's own texts says in English.</summary>
    public string? TextOf(string? key) => key is { Length: > 0 } ? texts.Value.GetValueOrDefault(key) : null;

    private Dictionary<string, string> ReadTexts()
    {
        var found = new Dictionary<string, string>();
        foreach (var line in bench.Files("texts", "*.tsv").SelectMany(file => bench.Text(file).Split('\n').Skip(1)))
        {
            if (line.Split('\t') is [var key, var english, ..])
                found.TryAdd(key, english.Replace("\\n", "\n"));
        }

        return found;
    }

    private Drawing? Open(string path)
    {
        path = path.Split('+')[0];
        if (drawings.TryGetValue(path, out var known))
            return known;
        var file = $"art/{path}.svg";
        if (!bench.Exists(file))
            return drawings[path] = null;
        var root = XmlText.Read(file, bench.Text(file));
        var box = root.Attribute("viewBox")!.Value.Split(' ').Select(n => float.Parse(n, CultureInfo.InvariantCulture)).ToArray();
        return drawings[path] = new Drawing(box[2], box[3], root.Attribute("data-slice") is not null);
    }
}
