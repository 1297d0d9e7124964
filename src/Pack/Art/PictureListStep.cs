/*
 * Turns each line of the picture list into a small text that tells the game what to draw; no
 * pixels are made here. Build reads the whole list as one item, checks that the place and the
 * units have been built, and writes one sheet with a single shot per line.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>Pictures of companies before places, as <c>content/pictures.txt</c> lists them. The game draws them itself.</summary>
public sealed class PictureListStep : PackStep
{
    private const string List = "pictures.txt";

    /// <summary>Before a place: they stand on its ground.</summary>
    private const char Photo = '@';

    /// <summary>Before a place: the same behind a page, sharp only where they stand.</summary>
    private const char Room = '#';

    public override string Name => "Companies";

    public override IReadOnlyList<string> Code => ["Art"];

    /// <summary>
    /// Build asks for results under models/ and places/, so both steps must be done before it
    /// looks.
    /// </summary>
    public override IReadOnlyList<string> After => ["Models", "Places"];

    public override IEnumerable<PackItem> Items(PackSources sources) => [new PackItem(List)];

    public override void Build(PackItem item, PackBench bench)
    {
        // Without a list there are no lines, and the step writes nothing.
        var lines = bench.Exists(List) ? bench.Text(List).Split('\n') : [];
        foreach (var (i, line) in lines.Index())
        {
            if (line.Length == 0 || line[0] == '#')
                continue;
            // At least three words are needed; those after the place are units and may be none. A
            // malformed line throws and ends the build of the list, while a missing model or place
            // below only skips its line.
            if (line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var name, var size, var place, .. var company]
                || size.Split('x') is not [var wide, var tall] || !int.TryParse(wide, CultureInfo.InvariantCulture, out var width)
                || !int.TryParse(tall, CultureInfo.InvariantCulture, out var height))
                throw new SourceException(List, i + 1, "A picture has a name, a size such as 796x240, a place, and who stands there");
            // The sign must be read before TrimStart takes it off, or the place would be looked up
            // with it.
            ShotKind? marked = place[0] switch { Photo => ShotKind.Photo, Room => ShotKind.Room, _ => null };
            place = place.TrimStart(Photo, Room);
            if (company.Select(static unit => "models/" + unit).Prepend("places/" + place).FirstOrDefault(path => !bench.HasResult(path)) is { } missing)
            {
                bench.Mistake(List, i + 1, $"There is no \"{missing}\"");
                continue;
            }

            var shot = new UnitShot(string.Join('+', company), marked ?? (company.Length > 0 ? ShotKind.Company : ShotKind.Scene), 0, 0, width, height, place);
            bench.Write("Texture/" + name, ".txt", new UnitSheet(width, height, [shot]).Write());
        }
    }
}
