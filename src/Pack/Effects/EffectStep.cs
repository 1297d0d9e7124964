using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Makes the effects, and lets every path by which the game asks for one lead to it. <c>effects/paths.tsv</c> says which: path,
/// effect, what it shows. <c>effects/points.tsv</c> names places in some of them: end of the path, name, places, seconds from and
/// until, turn, what for.
/// </summary>
public sealed class EffectStep : PackStep
{
    private const string Folder = "effects";
    private const string Paths = Folder + "/paths.tsv";
    private const string Places = Folder + "/points.tsv";

    public override string Name => "Effects";

    public override IReadOnlyList<string> Code => ["Effects", "Models/Shapes"];

    /// <summary>One for each owner of effects: a hero, a monster, or all who share one.</summary>
    public override IEnumerable<PackItem> Items(PackSources sources) => sources.Files(Folder, "*.txt").Count == 0 ? [] :
        PathLine.Read(sources.Lines(Paths)).Select(line => line.Owner).Distinct().Select(owner => new PackItem(owner));

    public override void Build(PackItem item, PackBench bench)
    {
        var (book, kit) = (bench.Book(Folder + "/*.txt"), bench.Book("units/kit/*.txt", "scenes/kit.txt"));
        foreach (var file in bench.Files("units", item.Name + ".*"))
            kit.Add(file, bench.Text(file));

        // In another outfit a hero fights with the same effects.
        var outfits = bench.Files("units", item.Name + "_*.txt")
            .Select(static file => Path.GetFileNameWithoutExtension(file)).Distinct().ToArray();
        var places = bench.Text(Places).Split('\n').Skip(1).Where(line => line.Length > 0).Select(line => line.Split('\t')).ToArray();
        var own = PathLine.Read(bench.Lines(Paths, item.Name)).Where(line => line.Owner == item.Name);
        foreach (var effect in own.GroupBy(line => line.Effect))
        {
            try
            {
                var asker = new DescriptionLine(effect.Key, Paths, effect.First().Number);
                var path = $"{Folder}/{FileNameOf(effect.Key)}";
                bench.Write(path, ".effect", EffectCompiler.Build(book, kit, effect.Key, asker, PointsOf(effect, places)).Write());
                foreach (var line in effect)
                    bench.Name(line.Path, path);
                foreach (var outfit in outfits)
                {
                    foreach (var line in effect.Where(line => line.Path.Contains($"/{item.Name}/", StringComparison.Ordinal)))
                        bench.Name(line.Path.Replace($"/{item.Name}/", $"/{outfit}/", StringComparison.Ordinal), path);
                }
            }
            catch (SourceException mistake)
            {
                bench.Mistake(mistake.File, mistake.Line, mistake.Message);
            }
        }
    }

    private static EffectPoint[] PointsOf(IEnumerable<PathLine> asked, string[][] places)
    {
        return [.. places.Where(place => asked.Any(line => line.Path.EndsWith("/" + place[0], StringComparison.Ordinal))).Select(Read)];

        static EffectPoint Read(string[] place)
        {
            var numbers = new DescriptionLine($"way {place[2]} time {place[3]} turn {place[4]}", Places);
            var time = numbers.Rows("time", 2)[0];
            return new EffectPoint(place[1], [.. numbers.Rows("way", 3).Select(DescriptionLine.VectorOf)], time[0], time[1], numbers.Number("turn"));
        }
    }

    private static string FileNameOf(string effect) => effect.Replace("@", "-of-", StringComparison.Ordinal)
        .Replace("!", "-foe", StringComparison.Ordinal).Replace("<", "-flight", StringComparison.Ordinal)
        .Replace(">", "-end", StringComparison.Ordinal);

    /// <summary>A line of the list of paths.</summary>
    private sealed record PathLine(string Path, string Effect, int Number)
    {
        /// <summary>Whose effect it is: the name behind "@", or the one before "/".</summary>
        public string Owner => Effect.TrimEnd('!').Split('@')[^1].Split('/')[0];

        public static IEnumerable<PathLine> Read(IEnumerable<(int Number, string Text)> lines)
        {
            foreach (var (number, line) in lines)
            {
                if (number == 1 || line.Length == 0)
                    continue;
                yield return line.Split('\t') is [var path, var effect, ..]
                    ? new PathLine(path, effect, number)
                    : throw new SourceException(Paths, number, "a path and an effect belong here, parted by a tab");
            }
        }
    }
}
