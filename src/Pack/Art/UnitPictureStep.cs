/*
 * Writes texts that describe shots of units and places, and atlases that say where each portrait
 * or card lies. Build picks the work by the item's name: two atlases, the maps, or all single
 * pictures. Arrange alone decides the places in an atlas; WriteAtlas and HeadsOf both use it on
 * names sorted by NamesOf, so a change to either moves portraits for both.
 */
using System.Text.Json;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Says which pictures of units there are. The game draws them itself when they are first shown, as only it has a graphics card:
/// portraits in the atlas "heads", cards in "HeroPainting", and single pictures for summoning, loading and behind heroes.
/// </summary>
public sealed class UnitPictureStep : PackStep
{
    /// <summary>The atlas of portraits, and the folder by which templates name them.</summary>
    public const string Heads = "heads";

    /// <summary>
    /// In pixels, while the head and card sizes are in units of two pixels each.
    /// </summary>
    private const int SheetSize = 1024;
    private const float Density = 2;
    /// <summary>
    /// 128 pixels, so 8 in a row and 64 on a sheet.
    /// </summary>
    private const int HeadSize = 64;
    /// <summary>
    /// 256 pixels, so 4 in a row and 16 on a sheet.
    /// </summary>
    private const int CardSize = 128;
    private const string Cards = "HeroPainting";

    private const string Maps = "Maps";

    /// <summary>The chapters' maps, a plan a line.</summary>
    private const string MapPlans = "scenes/maps.jsonl";

    /// <summary>Where heroes stand on the loading screen, in turn.</summary>
    private static readonly string[] Backdrops = ["ui_majorcity01", "first-a", "ui_login", "selcetrole", "room-quay", "room-roads"];

    /// <summary>Guests of the whole town, where they are met, and what the lobby calls their pictures.</summary>
    private static readonly (string Unit, string Place, string Picture)[] Guests =
        [("boss_001", "shijieBOSS01", "zs_shuwang"), ("boss_002", "shijieBOSS02", "zs_xuese"), ("boss_004", "shijieBOSS03", "zs_muguang")];

    /// <summary>Who waits at the end of each road out of town.</summary>
    private static readonly (string Unit, string Place, string Picture)[] Roads =
    [
        ("boss_008", "ACT_Dixialongcheng", "parade"), ("boss_007", "ACT_Yegesl", "toll"), ("boss_016", "ACT_Msxg", "heavy"),
        ("boss_012", "ACT_Bingfenggu", "quick"), ("boss_015", "ACT_Zhaozeshidi", "files"), ("boss_002", "shijieBOSS02", "guests"),
        ("boss_011", "Wujinshilian", "waves"), ("boss_009", "Pata", "floors"), ("boss_012", "Yuanzheng", "chart"),
        ("boss_005", "ZuDui", "bed"),
    ];

    public override string Name => "Pictures";

    public override IReadOnlyList<string> Code => ["Art"];

    /// <summary>
    /// WriteMaps reads the plans without asking whether they exist, so its item is offered only
    /// when they do. "Single" is named nowhere else: Build's last branch takes it.
    /// </summary>
    public override IEnumerable<PackItem> Items(PackSources sources) =>
        [new PackItem(Heads), new PackItem(Cards), new PackItem("Single"), .. sources.Exists(MapPlans) ? [new PackItem(Maps)] : Array.Empty<PackItem>()];

    public override void Build(PackItem item, PackBench bench)
    {
        // The order matters below: it sets the places in the atlases and the backdrops of the
        // loading pictures.
        var units = NamesOf(bench.Files("units", "*.txt"));
        if (item.Name == Heads)
            WriteAtlas(bench, Heads, units, ShotKind.Head, HeadSize);
        else if (item.Name == Cards)
            WriteAtlas(bench, Cards, units.Where(IsOwned), ShotKind.Bust, CardSize);
        else if (item.Name == Maps)
            WriteMaps(bench);
        else
            WriteSingle(bench, units);
    }

    /// <summary>Portraits, and the sheet that each lies on.</summary>
    internal static IEnumerable<(AtlasSprite Sprite, AtlasFile.Sheet Sheet)> HeadsOf(IEnumerable<string> files) =>
        Arrange(NamesOf(files), HeadSize).Select(s => (s, new AtlasFile.Sheet(PathOf(Heads, s.Sheet), Density)));

    /// <summary>
    /// Texts under units/kit/ are left out. False sorts before true, so owned units come first, and
    /// ordinal order within both groups keeps places the same on every machine.
    /// </summary>
    private static string[] NamesOf(IEnumerable<string> files) =>
    [
        .. files.Where(f => !f.StartsWith("units/kit/", StringComparison.Ordinal))
            .Select(f => Path.GetFileNameWithoutExtension(f)!)
            .OrderBy(name => !IsOwned(name)).ThenBy(name => name, StringComparer.Ordinal), // a player's own heroes share a sheet
    ];

    /// <summary>Heroes, pets and mounts have cards.</summary>
    private static bool IsOwned(string unit) => unit.Split('_')[0] is "yx" or "cw" or "zq";

    /// <summary>
    /// Sheets count from 0 in the atlas but from 1 in file names: sheet 0 of "heads" ends in
    /// "heads-1".
    /// </summary>
    private static string PathOf(string atlas, int sheet) => $"{UnitSheet.Folder}{atlas}-{sheet + 1}";

    private static IEnumerable<AtlasSprite> Arrange(IEnumerable<string> units, int size)
    {
        // How many fit side by side; a sheet is square, so it has as many rows.
        var row = SheetSize / (int)(size * Density);
        // Places are in units. With heads, unit 70 is in column 70 % 8 = 6, at x = 384; its row is
        // 70 / 8 % 8 = 0, and its sheet 70 / 64 = 1.
        return units.Select((unit, i) => new AtlasSprite(
            unit, i % row * size, i / row % row * size, size, size, Sheet: i / (row * row)));
    }

    private static void WriteAtlas(PackBench bench, string name, IEnumerable<string> units, ShotKind kind, int size)
    {
        var atlas = new AtlasFile();
        atlas.Sprites.AddRange(Arrange(units, size));
        // Arrange fills sheets in rising order and GroupBy keeps it, so each sheet is added at the
        // very index that its sprites name.
        foreach (var sheet in atlas.Sprites.GroupBy(s => s.Sheet))
        {
            var path = PathOf(name, sheet.Key);
            atlas.Sheets.Add(new AtlasFile.Sheet(path, Density));
            var pixels = (int)(size * Density);
            // Shots are placed in pixels, the atlas in units, hence the multiplication.
            var shots = sheet.Select(s => new UnitShot(s.Name, kind, (int)(s.X * Density), (int)(s.Y * Density), pixels, pixels));
            bench.Write(path, ".txt", new UnitSheet(SheetSize, SheetSize, shots).Write());
        }

        // Written last, when the loop has entered all sheets.
        bench.Write($"Atlas/{name}", ".txt", atlas.Write());
    }

    /// <summary>Pictures of places, as the plans of the maps list them: name, place and size.</summary>
    private static void WriteMaps(PackBench bench)
    {
        // Each line is a JSON document of its own; empty lines are passed over.
        foreach (var line in bench.Text(MapPlans).Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            using var plan = JsonDocument.Parse(line);
            foreach (var picture in plan.RootElement.GetProperty("pictures").EnumerateObject())
            {
                // An array of place, width and height, in this order; the property's name is the
                // texture's.
                var shot = picture.Value;
                WriteScene(bench, $"Texture/{picture.Name}", shot[0].GetString()!, shot[1].GetInt32(), shot[2].GetInt32());
            }
        }
    }

    /// <summary>
    /// The empty unit name makes it a place with nobody in it.
    /// </summary>
    private static void WriteScene(PackBench bench, string path, string place, int width, int height) =>
        bench.Write(path, ".txt", new UnitSheet(width, height, [new UnitShot("", ShotKind.Scene, 0, 0, width, height, place)]).Write());

    private static void WriteSingle(PackBench bench, string[] units)
    {
        for (var i = 0; i < units.Length; i++)
        {
            var unit = units[i];
            // Every unit gets a single portrait besides the one in the atlas; what follows the
            // check below is for "yx_" units alone.
            Write($"heads/{unit}", new UnitShot(unit, ShotKind.Head, 0, 0, 256, 256));
            if (!unit.StartsWith("yx_", StringComparison.Ordinal))
                continue;
            Write($"Texture/SummonPaint/{unit}", new UnitShot(unit, ShotKind.Whole, 0, 0, 512, 640));
            // The index counts all units, not just these, and starts over after the last backdrop:
            // with six, unit 6 gets the first again. A new unit that sorts earlier shifts the
            // backdrops of those behind it.
            var place = Backdrops[i % Backdrops.Length];
            Write($"Texture/ETexture/loading_{unit}", new UnitShot(unit, ShotKind.Scene, 0, 0, 1280, 720, place));
        }

        foreach (var (unit, place, picture) in Guests)
        {
            Write($"Texture/{picture}", new UnitShot(unit, ShotKind.AtHome, 0, 0, 496, 352, place));
            // The same meeting once more, larger, under the name with "bg" at its end.
            Write($"Texture/{picture}bg", new UnitShot(unit, ShotKind.AtHome, 0, 0, 1088, 612, place));
        }

        foreach (var (unit, place, picture) in Roads)
            Write($"Texture/roads/{picture}", new UnitShot(unit, ShotKind.AtHome, 0, 0, 608, 328, place));
        // The position in Backdrops becomes the file's number, from 1, so reordering that array
        // changes these pictures as well as the loading ones.
        for (var i = 0; i < Backdrops.Length; i++)
            WriteScene(bench, $"Texture/HeroBg/hero_bg_{i + 1}", Backdrops[i], 1280, 720);

        // The loop runs not at all when there is no such list.
        foreach (var file in bench.Files("art", "pictures.txt"))
        {
            foreach (var (i, line) in bench.Text(file).Split('\n').Index())
            {
                // Read runs before Write is entered, so a faulty line throws without leaving a
                // picture of its own. Numbers given to it count from 1.
                if (line.Length > 0 && line[0] != '#')
                    Write(line.Split('|')[0].Trim(), Read(line, file, i + 1, units));
            }
        }

        // The sheet is just as large as its only shot.
        void Write(string path, UnitShot shot) =>
            bench.Write(path, ".txt", new UnitSheet(shot.Width, shot.Height, [shot]).Write());
    }

    /// <summary>A line of the list of pictures: path | width height | place | unit.</summary>
    private static UnitShot Read(string line, string file, int number, string[] units)
    {
        var parts = line.Split('|', StringSplitOptions.TrimEntries);
        // Exactly one space must part width and height: "640 360" passes, while two spaces give
        // three pieces and throw.
        if (parts.Length is not (3 or 4) || parts[1].Split(' ') is not [var width, var height]
            || !int.TryParse(width, out var wide) || !int.TryParse(height, out var high))
            throw new SourceException(file, number, "A picture is path | width height | place | unit");
        // The unit may be left out or empty; both mean a bare place.
        var unit = parts.ElementAtOrDefault(3) ?? "";
        if (unit.Length > 0 && !units.Contains(unit))
            throw new SourceException(file, number, $"There is no unit {unit}");
        // "a | 640 360 | quay | yx_1" gives a Whole of that unit at quay, if it exists; without
        // the last part it is a Scene of quay.
        return new UnitShot(unit, unit.Length > 0 ? ShotKind.Whole : ShotKind.Scene, 0, 0, wide, high, parts[2]);
    }
}
