using System.Globalization;
using System.Text;

namespace Harbour.Engine;

/// <summary>
/// An atlas in the pack: a text beside its texture. The first line names the texture's path and its density, each further
/// one a sprite: name, x, y, width, height and, if it has any, the edges left, top, right, bottom; parted by tabs.
/// </summary>
public static class AtlasFile
{
    public static byte[] Write(string texturePath, float density, IEnumerable<AtlasSprite> sprites)
    {
        var text = new StringBuilder(texturePath).Append('\t').Append(NumberText.Of(density)).Append('\n');
        foreach (var s in sprites)
        {
            if (s.Name.AsSpan().IndexOfAny('\t', '\n') >= 0)
                throw new ArgumentException($"A sprite can't be named \"{s.Name}\"");
            text.Append(CultureInfo.InvariantCulture, $"{s.Name}\t{s.X}\t{s.Y}\t{s.Width}\t{s.Height}");
            if (s.HasEdges)
                text.Append(CultureInfo.InvariantCulture, $"\t{s.Left}\t{s.Top}\t{s.Right}\t{s.Bottom}");
            text.Append('\n');
        }

        return Encoding.UTF8.GetBytes(text.ToString());
    }

    /// <summary>Reads an atlas and the texture it names.</summary>
    public static Atlas Read(byte[] file, string path)
    {
        var lines = Encoding.UTF8.GetString(file).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        if (lines.Length == 0 || lines[0].Split('\t') is not [var texturePath, var density])
            throw new InvalidDataException("the first line must name a texture and its density");
        var texture = Resources.Load<AtlasPage>(texturePath) ?? throw new InvalidDataException($"its texture \"{texturePath}\" is missing");
        return new Atlas(texture, lines.Skip(1).Select(ReadSprite), float.Parse(density, CultureInfo.InvariantCulture));
    }

    private static AtlasSprite ReadSprite(string line)
    {
        var parts = line.Split('\t');
        if (parts.Length is not (5 or 9))
            throw new InvalidDataException($"\"{line}\" is no sprite");
        var numbers = parts.Skip(1).Select(p => int.Parse(p, CultureInfo.InvariantCulture)).ToArray();
        return numbers is [var x, var y, var width, var height, var left, var top, var right, var bottom]
            ? new AtlasSprite(parts[0], x, y, width, height, left, top, right, bottom)
            : new AtlasSprite(parts[0], numbers[0], numbers[1], numbers[2], numbers[3]);
    }
}
