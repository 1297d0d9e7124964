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

    private const int SheetSize = 1024;
    private const float Density = 2;
    private const int HeadSize = 64;
    private const int CardSize = 128;
    private const string Cards = "HeroPainting";

    /// <summary>Where heroes stand on the loading screen, in turn.</summary>
    private static readonly string[] Backdrops = ["ui_majorcity01", "first-a", "ui_login", "selcetrole"];

    public override string Name => "Pictures";

    public override IReadOnlyList<string> Code => ["Art"];

    public override IEnumerable<PackItem> Items(PackSources sources) =>
        [new PackItem(Heads), new PackItem(Cards), new PackItem("Single")];

    public override void Build(PackItem item, PackBench bench)
    {
        var units = NamesOf(bench.Files("units", "*.txt"));
        if (item.Name == Heads)
            WriteAtlas(bench, Heads, units, ShotKind.Head, HeadSize);
        else if (item.Name == Cards)
            WriteAtlas(bench, Cards, units.Where(IsOwned), ShotKind.Bust, CardSize);
        else
            WriteSingle(bench, units);
    }

    /// <summary>Portraits, and the sheet that each lies on.</summary>
    internal static IEnumerable<(AtlasSprite Sprite, AtlasFile.Sheet Sheet)> HeadsOf(IEnumerable<string> files) =>
        Arrange(NamesOf(files), HeadSize).Select(s => (s, new AtlasFile.Sheet(PathOf(Heads, s.Sheet), Density)));

    private static string[] NamesOf(IEnumerable<string> files) =>
    [
        .. files.Where(f => !f.StartsWith("units/kit/", StringComparison.Ordinal))
            .Select(f => Path.GetFileNameWithoutExtension(f)!)
            .OrderBy(name => !IsOwned(name)).ThenBy(name => name, StringComparer.Ordinal), // a player's own heroes share a sheet
    ];

    /// <summary>Heroes, pets and mounts have cards.</summary>
    private static bool IsOwned(string unit) => unit.Split('_')[0] is "yx" or "cw" or "zq";

    private static string PathOf(string atlas, int sheet) => $"{UnitSheet.Folder}{atlas}-{sheet + 1}";

    private static IEnumerable<AtlasSprite> Arrange(IEnumerable<string> units, int size)
    {
        var row = SheetSize / (int)(size * Density);
        return units.Select((unit, i) => new AtlasSprite(
            unit, i % row * size, i / row % row * size, size, size, Sheet: i / (row * row)));
    }

    private static void WriteAtlas(PackBench bench, string name, IEnumerable<string> units, ShotKind kind, int size)
    {
        var atlas = new AtlasFile();
        atlas.Sprites.AddRange(Arrange(units, size));
        foreach (var sheet in atlas.Sprites.GroupBy(s => s.Sheet))
        {
            var path = PathOf(name, sheet.Key);
            atlas.Sheets.Add(new AtlasFile.Sheet(path, Density));
            var pixels = (int)(size * Density);
            var shots = sheet.Select(s => new UnitShot(s.Name, kind, (int)(s.X * Density), (int)(s.Y * Density), pixels, pixels));
            bench.Write(path, ".txt", new UnitSheet(SheetSize, SheetSize, shots).Write());
        }

        bench.Write($"Atlas/{name}", ".txt", atlas.Write());
    }

    private static void WriteSingle(PackBench bench, string[] units)
    {
        for (var i = 0; i < units.Length; i++)
        {
            var unit = units[i];
            Write($"heads/{unit}", new UnitShot(unit, ShotKind.Head, 0, 0, 256, 256));
            if (!unit.StartsWith("yx_", StringComparison.Ordinal))
                continue;
            Write($"Texture/SummonPaint/{unit}", new UnitShot(unit, ShotKind.Whole, 0, 0, 512, 640));
            var place = Backdrops[i % Backdrops.Length];
            Write($"ETexture/loading_{unit}", new UnitShot(unit, ShotKind.Scene, 0, 0, 1280, 720, place));
        }

        for (var i = 0; i < Backdrops.Length; i++)
            Write($"Texture/HeroBg/hero_bg_{i + 1}", new UnitShot("", ShotKind.Scene, 0, 0, 1280, 720, Backdrops[i]));

        void Write(string path, UnitShot shot) =>
            bench.Write(path, ".txt", new UnitSheet(shot.Width, shot.Height, [shot]).Write());
    }
}
