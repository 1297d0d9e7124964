using System.Text.RegularExpressions;
using PB_StageDatas;
using ProtoBuf;

namespace Harbour.Pack;

/// <summary>Makes the scripted stages: each text of <c>content/stages</c> becomes the file of its name below "mapData".</summary>
public sealed partial class StageStep : PackStep
{
    private const string Folder = "stages";

    /// <summary>Learns the format once: threads that do so at the same time would give up on each other on a busy machine.</summary>
    private static readonly Lazy<bool> Format = new(static () =>
    {
        Serializer.Serialize(Stream.Null, new MapEditConfigData());
        Serializer.PrepareSerializer<MapEditConfigData>();
        return true;
    });

    public override string Name => "Stages";

    public override IReadOnlyList<string> Code => ["Stages", "Models/Shapes"];

    public override IEnumerable<PackItem> Items(PackSources sources) =>
        sources.Files(Folder, "*.txt").Select(static file => new PackItem(file));

    public override void Build(PackItem item, PackBench bench)
    {
        var monsters = bench.Files("tables/MonsterAttrData", "*.jsonl")
            .SelectMany(file => RowId().Matches(bench.Text(file))).Select(static row => int.Parse(row.Groups[1].Value)).ToHashSet();
        var doors = bench.Files(DoorStep.Folder, "*.txt").Select(static file => Path.GetFileNameWithoutExtension(file)).ToHashSet();
        var lines = StageLine.Read(item.Name, bench.Text(item.Name));
        var map = StageCompiler.Build(lines, monsters, doors, mistake => bench.Mistake(mistake.File, mistake.Line, mistake.Message));
        if (bench.IsBroken)
            return;
        _ = Format.Value;
        var bytes = new MemoryStream();
        Serializer.Serialize(bytes, map);
        bench.Write("mapData" + item.Name[Folder.Length..^".txt".Length], ".stage", bytes.ToArray());
    }

    [GeneratedRegex("""^\{"ID": ?(\d+)""", RegexOptions.Multiline)]
    private static partial Regex RowId();
}
