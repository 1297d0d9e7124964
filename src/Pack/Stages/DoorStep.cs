using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>Makes the doors that stages can name: each model of <c>content/units/doors</c>, in nobody's way unless it is shown.</summary>
public sealed class DoorStep : PackStep
{
    public const string Folder = "units/doors";

    private const string Doors = "Effect/Prefabs/scene/";

    /// <summary>What a closed door bars: a way three paces wide.</summary>
    private static readonly Vector3 Way = new Vector3(3.6f, 2.2f, 0.8f) / Sculptor.Pace;

    public override string Name => "Doors";

    public override IReadOnlyList<string> Code => ["Stages"];

    public override IReadOnlyList<string> After => ["Models"];

    public override IEnumerable<PackItem> Items(PackSources sources) =>
        sources.Files(Folder, "*.txt").Select(static file => new PackItem(Path.GetFileNameWithoutExtension(file)));

    public override void Build(PackItem item, PackBench bench)
    {
        var model = new TreePart(nameof(ModelRenderer));
        model.Set("Model", "models/" + item.Name);
        var bar = new TreePart(nameof(NavigationObstacle));
        bar.Set("Centre", $"0,{NumberText.Of(Way.Y / 2)},0");
        bar.Set("Size", $"{NumberText.Of(Way.X)},{NumberText.Of(Way.Y)},{NumberText.Of(Way.Z)}");
        bench.Write(Doors + item.Name, ".tree", TreeFile.Write(new TreeNode { Name = item.Name, Parts = { model, bar } }));
    }
}
