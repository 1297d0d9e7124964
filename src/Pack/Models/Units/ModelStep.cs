/*
 * Turns each unit description outside the kit into one model. Build gathers the kit, the unit's
 * own text and that of its bases in a single book, from which UnitBuilder makes the model.
 */
namespace Harbour.Pack;

/// <summary>Makes a model of each unit: heroes, monsters, bosses, pets, mounts, people.</summary>
public sealed class ModelStep : PackStep
{
    public override string Name => "Models";

    public override int Version => 5;

    public override IReadOnlyList<string> Code => ["Models/Shapes", "Models/Units"];

    public override IEnumerable<PackItem> Items(PackSources sources) =>
        sources.Files("units", "*.txt").Where(file => !file.StartsWith("units/kit/", StringComparison.Ordinal))
            .Select(file => new PackItem(file));

    public override void Build(PackItem item, PackBench bench)
    {
        var book = bench.Book("units/kit/*.txt");
        book.Add(item.Name, bench.Text(item.Name));
        var unit = Path.GetFileNameWithoutExtension(item.Name);
        // The file's name decides which unit is built: units/wolf.txt must hold "unit wolf".
        if (!book.Has("unit " + unit))
            throw new SourceException(item.Name, 0, $"\"unit {unit}\" is missing");
        // Each base's text has to be in the book before the next turn asks for its own base; the
        // chain ends at a unit without one.
        for (var of = unit; UnitBuilder.BaseOf(book, of) is { } like; of = like)
        {
            var file = bench.Files("units", like + ".*").FirstOrDefault()
                ?? throw new SourceException(item.Name, 0, $"there is no unit \"{like}\"");
            book.Add(file, bench.Text(file));
        }

        bench.Write("models/" + unit, ".model", UnitBuilder.Build(book, unit).Write());
    }
}
