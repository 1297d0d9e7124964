/*
 * Turns scene descriptions into ".place" files in two phases. Items lists the work: an item for
 * each non-empty line of the plans, with that line as its recipe, and one for each "scene "
 * heading of the stage files, with the file's path as its recipe. Build tells the two apart by
 * that recipe, gathers the descriptions the item needs in a new book, and hands it to StageBuilder
 * or PlaceBuilder.
 */
using System.Text.Json;

namespace Harbour.Pack;

/// <summary>Makes each place of the plans, and the stages made by hand.</summary>
public sealed class PlaceStep : PackStep
{
    /// <summary>Where one walks, and the chapters' maps.</summary>
    private static readonly string[] Plans = ["scenes/places.jsonl", "scenes/maps.jsonl"];

    /// <summary>Things that stand in one of these files alone are told there, too.</summary>
    private static readonly string[] Stages = ["scenes/stages.txt", "scenes/photographs.txt"];

    private const string Stage = "scene ";

    public override string Name => "Places";

    public override int Version => 4;

    public override IReadOnlyList<string> Code => ["Models/Shapes", "Models/Places"];

    /// <summary>A plan's line stands in its recipe, so that a change to one place makes only that one anew.</summary>
    public override IEnumerable<PackItem> Items(PackSources sources)
    {
        foreach (var plans in Plans)
        {
            var number = 0;
            foreach (var line in sources.Text(plans).Split('\n'))
            {
                // Counts empty lines too, so that a mistake is reported at its true line, the
                // first being 1.
                number++;
                if (line.Length > 0)
                    yield return new PackItem(NameOf(plans, line, number), line);
            }
        }

        foreach (var file in Stages)
        {
            var stages = new DescriptionBook();
            stages.Add(file, sources.Text(file));
            foreach (var heading in stages.Headings.Where(static heading => heading.StartsWith(Stage, StringComparison.Ordinal)))
                yield return new PackItem(heading, file);
        }
    }

    public override void Build(PackItem item, PackBench bench)
    {
        var book = new DescriptionBook();
        Read("units/kit/palette.txt");
        Read("scenes/kit.txt");
        Read("scenes/underfoot.txt");
        // A plan's recipe is JSON and so never equals one of these paths.
        if (Stages.Contains(item.Recipe))
        {
            Read(item.Recipe);
            // The heading "scene harbour" is written to "places/harbour", but the builder gets the
            // whole heading.
            bench.Write("places/" + item.Name[Stage.Length..], ".place", StageBuilder.Build(book, item.Name).Write());
            return;
        }

        using var plan = JsonDocument.Parse(item.Recipe);
        // Without a "dress" of its own choosing, a place looks for the file of its own name, which
        // may be missing.
        var dress = $"scenes/dress/{(plan.RootElement.TryGetProperty("dress", out var other) ? other.GetString() : item.Name)}.txt";
        if (bench.Exists(dress))
            Read(dress);
        // Theme "old mill" is read from "old-mill.txt"; Plan replaces the spaces likewise to find
        // its heading.
        Read($"scenes/themes/{plan.RootElement.GetProperty("theme").GetString()!.Replace(' ', '-')}.txt");
        bench.Write("places/" + item.Name, ".place", PlaceBuilder.Build(book, item.Recipe).Write());

        void Read(string file) => book.Add(file, bench.Text(file));
    }

    private static string NameOf(string plans, string line, int number)
    {
        try
        {
            using var plan = JsonDocument.Parse(line);
            // A missing "scene" throws KeyNotFoundException, reported below like broken JSON, with
            // file and line.
            return plan.RootElement.GetProperty("scene").GetString()!;
        }
        catch (Exception mistake) when (mistake is JsonException or KeyNotFoundException)
        {
            throw new SourceException(plans, number, mistake.Message);
        }
    }
}
