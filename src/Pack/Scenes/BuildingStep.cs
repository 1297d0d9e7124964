/*
 * Takes the names of the texts in the buildings folder, has Buildings.Make compose a tree for each
 * and writes it where Buildings.PathOf says; only a text's name is used here, so "Tower_Blue.txt"
 * gives the item "Tower_Blue".
 */
namespace Harbour.Pack;

/// <summary>Makes a template of each building in <c>content/units/buildings</c>.</summary>
public sealed class BuildingStep : PackStep
{
    public override string Name => "Buildings";

    public override IReadOnlyList<string> Code => ["Scenes"];

    public override IReadOnlyList<string> After => ["Models"];

    public override IEnumerable<PackItem> Items(PackSources sources) =>
        sources.Files(Buildings.Folder, "*.txt").Select(static file => new PackItem(Path.GetFileNameWithoutExtension(file)));

    public override void Build(PackItem item, PackBench bench)
    {
        var links = new TreeLinks();
        var path = Buildings.PathOf(item.Name);
        // Make has to run first: it fills the links that are then written with the tree.
        bench.Write(path, ".tree", links.Write(Buildings.Make(item.Name, links)));
        bench.Name(path + "_low", path);
    }
}
