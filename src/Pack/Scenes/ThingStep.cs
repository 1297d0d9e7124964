using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>Makes the things of <c>content/units/things</c>, which players gather, mend or light: at the path that rows of places name.</summary>
public sealed class ThingStep : PackStep
{
    private const string Folder = "Prefab/Character/Collect/";

    public override string Name => "Things";

    public override IReadOnlyList<string> Code => ["Scenes"];

    public override IReadOnlyList<string> After => ["Models"];

    public override IEnumerable<PackItem> Items(PackSources sources) =>
        sources.Files("units/things", "*.txt").Select(static file => new PackItem(Path.GetFileNameWithoutExtension(file)));

    public override void Build(PackItem item, PackBench bench)
    {
        var model = new TreePart(nameof(ModelRenderer));
        model.Set("Model", "models/" + item.Name);
        bench.Write(Folder + item.Name, ".tree", TreeFile.Write(new TreeNode { Name = item.Name, Layer = "Unit", Parts = { model } }));
    }
}
