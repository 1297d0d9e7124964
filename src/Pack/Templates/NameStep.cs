namespace Harbour.Pack;

/// <summary>
/// Makes the atlases whose sprites the game's code sets by name, and one of all names: where a widget finds a sprite that its
/// own atlas lacks.
/// </summary>
public sealed class NameStep : PackStep
{
    /// <summary>Where the names of all pictures wait for the tables.</summary>
    internal const string PictureNames = "Texts/Pictures";

    private const string Everything = "Everything";

    /// <summary>The atlas where the game looks for the portraits of units.</summary>
    private const string Portraits = "UIHeroHead";

    public override string Name => "Names";

    public override IReadOnlyList<string> Code => ["Templates", "Art"];

    public override IReadOnlyList<string> After => ["Art"];

    public override IEnumerable<PackItem> Items(PackSources sources) => XmlText.Read(Look.File, sources.Text(Look.File))
        .Elements("Atlas").Select(a => new PackItem(a.Attribute("name")!.Value)).Append(new PackItem(Everything));

    public override void Build(PackItem item, PackBench bench)
    {
        var atlas = new AtlasBuilder(bench);
        var added = new HashSet<string>(StringComparer.Ordinal);
        var look = XmlText.Read(Look.File, bench.Text(Look.File));
        foreach (var (owner, name, shown) in Look.Names(look).Where(n => item.Name is Everything || n.Atlas == item.Name))
        {
            if (added.Add(name) && !atlas.Add(name, shown == "white" ? "frames/white" : shown))
                bench.Mistake(Look.File, 0, $"{owner}/{name} shows \"{shown}\", which nothing draws");
        }

        if (item.Name is Portraits)
        {
            foreach (var head in atlas.All.Where(s => s.StartsWith(UnitPictureStep.Heads + "/", StringComparison.Ordinal)).ToArray())
                atlas.Add(head[(head.IndexOf('/') + 1)..], head);
        }

        if (item.Name is Everything)
        {
            foreach (var sprite in atlas.All.ToArray())
            {
                if (added.Add(sprite[(sprite.IndexOf('/') + 1)..]))
                    atlas.Add(sprite[(sprite.IndexOf('/') + 1)..], sprite);
            }

            bench.Write(PictureNames, ".txt", string.Join('\n', added.Order(StringComparer.Ordinal)));
        }

        bench.Write($"Atlas/{item.Name}", ".txt", atlas.Write());
    }
}
