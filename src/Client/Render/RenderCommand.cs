/*
 * Answers the drawing options of the command line with an exit code: 0 when drawn, 1 when a file
 * or argument error stopped it, 2 for wrong usage, and null when the arguments ask for no drawing.
 * Run picks the case and Draw opens a hidden Studio for it. Save then fills the studio's set with
 * a unit or a place and writes the picture. A gallery uses one studio for its whole run, as
 * Studio.Begin clears the set before each picture.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>
/// Draws one thing of the pack into a PNG file, without starting the game: "--render unit NAME FILE" shows a unit in its
/// movements, "--render scene NAME FILE" a place from its most telling side, "--gallery FOLDER" everything.
/// </summary>
internal static class RenderCommand
{
    public const string Usage = "--render unit|scene NAME FILE   or   --gallery FOLDER";

    private const int Width = 1280, Height = 720;

    /// <summary>What a unit shows from left to right: a clip at a time, and how it is turned.</summary>
    private static readonly (string Clip, float Time, float Turn)[] Movements =
    [
        ("idle", 0, 165), ("idle", 1.2f, 20), ("run", 0.05f, 120), ("attack", 0.3f, 130), ("attack", 0.45f, 130), ("hurt", 0.1f, 200),
        ("victory", 1, 180), ("down", 1, 110),
    ];

    /// <summary>Runs the command if the arguments hold one.</summary>
    /// <returns>The program's exit code, or null when there is nothing to draw.</returns>
    public static int? Run(string[] args, string pack)
    {
        // The order of cases matters: the exact forms come first, and the open pattern below them
        // catches whatever else begins with these options, such as a missing file name.
        switch (args)
        {
            case ["--render", "unit" or "scene", _, _]:
                return Draw(pack, studio => Save(studio, args[1], args[2], args[3]));
            case ["--gallery", var folder]:
                return Draw(pack, studio =>
                {
                    Directory.CreateDirectory(folder);
                    // "models/" and "places/" are both seven characters long, which is why [7..]
                    // leaves the bare name for either. Other paths are passed over.
                    foreach (var path in studio.Paths)
                    {
                        if (path.StartsWith("models/", StringComparison.Ordinal))
                            Save(studio, "unit", path[7..], Path.Combine(folder, path[7..] + ".png"));
                        else if (path.StartsWith("places/", StringComparison.Ordinal))
                            Save(studio, "scene", path[7..], Path.Combine(folder, path[7..] + ".png"));
                    }
                });
            case ["--render" or "--gallery", ..]:
                Console.Error.WriteLine(Usage);
                return 2;
            default:
                return null;
        }
    }

    /// <summary>
    /// A missing pack, unit or place arrives here as FileNotFoundException, which is an
    /// IOException, and becomes a message and 1. In a gallery it ends the loop, and pictures
    /// already saved remain. Other exceptions go on to the caller.
    /// </summary>
    private static int Draw(string pack, Action<Studio> draw)
    {
        try
        {
            using var studio = new Studio(pack, Width, Height);
            draw(studio);
            return 0;
        }
        catch (Exception mistake) when (mistake is IOException or ArgumentException)
        {
            Console.Error.WriteLine(mistake.Message);
            return 1;
        }
    }

    private static void Save(Studio studio, string kind, string name, string file)
    {
        if (kind == "unit")
            ShowUnit(studio, name);
        else
            ShowPlace(studio, name);
        studio.Save(file);
        Console.WriteLine($"{file}: {studio.TriangleCount} triangles");
    }

    private static void ShowUnit(Studio studio, string name)
    {
        var unit = studio.Unit(name);
        Vector3 low = unit.Plain.Low, high = unit.Plain.High;
        // The height, or 0.8 of the wider side of the footprint if that is more, and at least 0.5:
        // 1.8 high and 3 wide gives 2.4. Camera distance, spacing and shadow span are multiples of
        // it, so small and large units fill the picture alike.
        var size = MathF.Max(0.5f, MathF.Max(high.Y, MathF.Max(high.X - low.X, high.Z - low.Z) * 0.8f));
        var stage = studio.Place("poses");
        studio.Begin(stage, new Viewpoint(new Vector3(0, size * 0.62f, size * 0.3f), 0, 28, size * 5.6f, 28), size * 9);
        for (var i = 0; i < Movements.Length; i++)
        {
            var (clip, time, turn) = Movements[i];
            // Two rows of four, centred on x = 0: with size 2 the columns stand at -3.75, -1.25,
            // 1.25 and 3.75. A ninth movement would need another row.
            var at = new Vector3((i % 4 - 1.5f) * size * 1.25f, 0.02f, (i < 4 ? -0.62f : 0.95f) * size);
            studio.Stand(unit, clip, time, at, turn);
        }
    }

    private static void ShowPlace(Studio studio, string name)
    {
        var place = studio.Place(name);
        // Such a spot is named "stand UNIT CLIP", with single spaces between; the clip may be left
        // out.
        var stands = place.Spots.Where(spot => spot.Name.StartsWith("stand ", StringComparison.Ordinal)).ToList();
        studio.Begin(place, place.View, place.View.Distance * 2.2f);
        foreach (var stand in stands)
        {
            var words = stand.Name.Split(' ');
            // The spot's Size is passed as the time within the clip, not as a scale.
            studio.Stand(studio.Unit(words[1]), words.ElementAtOrDefault(2) ?? "", stand.Size, stand.Position, stand.Turn);
        }

        if (stands.Count > 0)
            return;
        // A few fighters give the measure.
        (string Unit, float X, float Z, float Turn)[] fighters =
            [("yx_010", -0.42f, -0.24f, 40), ("yx_017", -1.08f, -0.9f, 30), ("yx_003", 0.75f, -1.1f, -10), ("gw_001", 0.24f, 0.6f, 210), ("gw_010", -0.7f, 1.3f, 170), ("gw_030", 1.04f, 1.1f, 200)];
        // Offsets and turns are relative to the view, so the group looks the same from wherever
        // the camera faces: a turn of 40 under a view turned 90 becomes 130. With a pitch below 20
        // only the first fighter stands there.
        foreach (var (unit, x, z, turn) in fighters.Take(place.View.Pitch < 20 ? 1 : fighters.Length))
            studio.Stand(studio.Unit(unit), "", 0, place.View.Target with { Y = 0.02f } + Vector3.Transform(new Vector3(x, 0, z), Maths.Turn(place.View.Turn, Vector3.UnitY)), turn + place.View.Turn);
    }
}
