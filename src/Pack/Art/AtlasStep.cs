/*
 * Writes one atlas file for each art folder, listing where its sprites lie on sheets that are
 * already drawn. Build creates an AtlasBuilder, whose constructor indexes the sprites of all
 * sheets and the unit heads, then adds those of its folder and writes the result. Sprites must be
 * added before Write, which puts out what has been gathered so far.
 */
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>Gathers sprites from the sheets into the atlases that templates name: one for each folder of the art.</summary>
public sealed class AtlasStep : PackStep
{
    public override string Name => "Atlases";

    public override IReadOnlyList<string> Code => ["Art"];

    public override IReadOnlyList<string> After => ["Art"];

    /// <summary>
    /// The second part of a path is the folder, so root/icons/coin.svg gives the item "icons", once
    /// however many files it has.
    /// </summary>
    public override IEnumerable<PackItem> Items(PackSources sources) => sources.Files(SheetStep.Folder, "*.svg")
        .Select(f => f.Split('/')[1]).Distinct().Select(folder => new PackItem(folder));

    public override void Build(PackItem item, PackBench bench)
    {
        var atlas = new AtlasBuilder(bench);
        // The slash keeps a folder "icon" from also taking "icons/coin". Within the atlas "icons"
        // that sprite is called just "coin".
        foreach (var sprite in atlas.All.Where(s => s.StartsWith(item.Name + "/", StringComparison.Ordinal)))
            atlas.Add(sprite[(item.Name.Length + 1)..], sprite);
        bench.Write($"Atlas/{item.Name}", ".txt", atlas.Write());
    }
}

/// <summary>Puts sprites of any sheet under new names into one atlas.</summary>
internal sealed class AtlasBuilder
{
    private readonly OrderedDictionary<string, (AtlasSprite Sprite, AtlasFile.Sheet Sheet)> drawn = new(StringComparer.Ordinal);
    private readonly AtlasFile atlas = new();

    public AtlasBuilder(PackBench bench)
    {
        foreach (var sheet in SheetStep.Names(bench.Files(SheetStep.Folder, "*.svg")))
        {
            // A sheet without a result is passed over, and Add then returns false for its sprites.
            if (bench.Result(SheetStep.ListOf(sheet)) is not { } file)
                continue;
            var list = AtlasFile.Read(file);
            // A sprite's sheet number counts only within its own list, so the sheet itself is
            // stored beside it. Names must be unique over all sheets and heads, since a second Add
            // of the same key throws.
            foreach (var sprite in list.Sprites.OrderBy(s => s.Name, StringComparer.Ordinal))
                drawn.Add(sprite.Name, (sprite, list.Sheets[sprite.Sheet]));
        }

        foreach (var (head, sheet) in UnitPictureStep.HeadsOf(bench.Files("units", "*.txt")))
            drawn.Add($"{UnitPictureStep.Heads}/{head.Name}", (head, sheet));
    }

    /// <summary>All drawn sprites by folder and name.</summary>
    public IEnumerable<string> All => drawn.Keys;

    /// <summary>False when nothing is drawn under that name.</summary>
    public bool Add(string name, string shown)
    {
        if (!drawn.TryGetValue(shown, out var found))
            return false;
        if (!atlas.Sheets.Contains(found.Sheet))
            atlas.Sheets.Add(found.Sheet);
        // The sheet is numbered anew by its place in this atlas: a sprite from sheet 3 of its list
        // gets 0 if that sheet is the first one taken here.
        atlas.Sprites.Add(found.Sprite with { Name = name, Sheet = atlas.Sheets.IndexOf(found.Sheet) });
        return true;
    }

    public byte[] Write() => atlas.Write();
}
