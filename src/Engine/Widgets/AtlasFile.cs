using System.Globalization;
using System.Text;

namespace Harbour.Engine;

/// <summary>
/// An atlas in the pack, as text. A line "@", path and density begins a sheet; the lines after it are its sprites: name, x, y,
/// width, height and, as far as they aren't 0, the edges left, top, right, bottom, what stands over, and a material's light. Tabs
/// part them.
/// </summary>
public sealed class AtlasFile
{
    private const string SheetMark = "@";

    /// <summary>A sheet with the path of its texture.</summary>
    public sealed record Sheet(string Path, float Density);

    public List<Sheet> Sheets { get; } = [];

    public List<AtlasSprite> Sprites { get; } = [];

    /// <summary>Reads an atlas and the textures that it names.</summary>
    public static Atlas Load(byte[] file, string path)
    {
        var content = Read(file);
        return new Atlas([.. content.Sheets.Select(Open)], content.Sprites);

        static AtlasSheet Open(Sheet sheet)
        {
            Texture? texture = sheet.Path.StartsWith(UnitSheet.Folder, StringComparison.Ordinal)
                ? Resources.Load<UnitSheet>(sheet.Path)
                : Resources.Load<SheetTexture>(sheet.Path);
            return texture != null
                ? new AtlasSheet(texture, sheet.Density)
                : throw new InvalidDataException($"its sheet \"{sheet.Path}\" is missing");
        }
    }

    public static AtlasFile Read(byte[] file)
    {
        var content = new AtlasFile();
        foreach (var line in Encoding.UTF8.GetString(file).Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = line.Split('\t');
            if (parts is [SheetMark, var path, var density])
                content.Sheets.Add(new Sheet(path, float.Parse(density, CultureInfo.InvariantCulture)));
            else if (parts.Length is >= 5 and <= 11 && content.Sheets.Count > 0)
                content.Sprites.Add(ReadSprite(parts, content.Sheets.Count - 1));
            else
                throw new InvalidDataException($"\"{line}\" is neither a sheet nor a sprite on one");
        }

        return content;
    }

    /// <summary>Sheets without sprites are left out.</summary>
    public byte[] Write()
    {
        var text = new StringBuilder();
        for (var sheet = 0; sheet < Sheets.Count; sheet++)
        {
            var own = Sprites.Where(s => s.Sheet == sheet).ToArray();
            if (own.Length == 0)
                continue;
            text.Append($"{SheetMark}\t{Sheets[sheet].Path}\t{NumberText.Of(Sheets[sheet].Density)}\n");
            foreach (var sprite in own)
                Write(sprite, text);
        }

        return Encoding.UTF8.GetBytes(text.ToString());
    }

    private static void Write(AtlasSprite s, StringBuilder to)
    {
        if (s.Name.Length == 0 || s.Name == SheetMark || s.Name.AsSpan().IndexOfAny('\t', '\n') >= 0)
            throw new ArgumentException($"A sprite can't be named \"{s.Name}\"");
        int[] numbers = [s.X, s.Y, s.Width, s.Height, s.Left, s.Top, s.Right, s.Bottom, s.Over, s.Light];
        var count = Math.Max(4, Array.FindLastIndex(numbers, n => n != 0) + 1);
        to.Append(s.Name);
        foreach (var number in numbers.AsSpan(0, count))
            to.Append('\t').Append(number.ToString(CultureInfo.InvariantCulture));
        to.Append('\n');
    }

    private static AtlasSprite ReadSprite(string[] parts, int sheet)
    {
        Span<int> n = stackalloc int[10];
        for (var i = 1; i < parts.Length; i++)
            n[i - 1] = int.Parse(parts[i], CultureInfo.InvariantCulture);
        return new AtlasSprite(parts[0], n[0], n[1], n[2], n[3], n[4], n[5], n[6], n[7], sheet, n[8], n[9]);
    }
}
