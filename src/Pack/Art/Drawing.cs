using System.Globalization;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Harbour.Pack;

/// <summary>One part or icon of the interface: an SVG text, its size, and the edges that never stretch.</summary>
internal sealed class Drawing : IDisposable
{
    private const int OutlineSteps = 16;
    private const float OutlineShare = 0.032f;

    private static readonly SKColor Ink = new(0x0A, 0x10, 0x30);

    private readonly SKSvg svg;

    private Drawing(string name, SKSvg svg, int width, int height, int[] edges, int light) =>
        (Name, this.svg, Width, Height, Edges, Light) = (name, svg, width, height, edges, light);

    /// <summary>Folder and file, such as "icons/coin".</summary>
    public string Name { get; }

    public int Width { get; }

    public int Height { get; }

    /// <summary>Left, top, right, bottom.</summary>
    public int[] Edges { get; }

    /// <summary>Of a material: what lies between the edges repeats, and so many percent of the light reach its lower edge.</summary>
    public int Light { get; }

    public static Drawing Read(PackBench bench, string file)
    {
        var text = bench.Text(file);
        var root = XmlText.Read(file, text);
        var box = Numbers(root, "viewBox");
        var edges = Numbers(root, "data-slice");
        if (box is not [0, 0, > 0, > 0] || edges.Length is not (0 or 1 or 4))
            throw new SourceException(file, 1, "A drawing needs viewBox=\"0 0 width height\"; data-slice has one or four numbers");
        var svg = new SKSvg();
        if (svg.FromSvg(text) is null)
            throw new SourceException(file, 1, "This can't be drawn");
        if (edges.Length < 4)
            edges = [.. Enumerable.Repeat(edges.FirstOrDefault(), 4)];
        return new Drawing(file[(file.IndexOf('/') + 1)..^4], svg, box[2], box[3], edges,
            Numbers(root, "data-material").FirstOrDefault());
    }

    /// <summary>Draws it with so many pixels to a unit.</summary>
    public SKImage Draw(float density)
    {
        var plain = Draw(density, canvas => canvas.DrawPicture(svg.Picture));
        if (!Name.StartsWith("icons/", StringComparison.Ordinal))
            return plain;

        // Icons stand out from any ground by a dark edge, a little lower than themselves.
        using (plain)
        {
            using var ink = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(Ink, SKBlendMode.SrcIn) };
            var reach = Width * OutlineShare * density;
            var soft = new SKSamplingOptions(SKFilterMode.Linear);
            return Draw(density, canvas =>
            {
                canvas.Scale(1 / density);
                for (var i = 0; i < OutlineSteps; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * MathF.Tau / OutlineSteps);
                    canvas.DrawImage(plain, cos * reach, (sin + 0.4f) * reach, soft, ink);
                }

                canvas.DrawImage(plain, 0, 0, SKSamplingOptions.Default);
            });
        }
    }

    public void Dispose() => svg.Dispose();

    private SKImage Draw(float density, Action<SKCanvas> draw)
    {
        var (width, height) = ((int)MathF.Ceiling(Width * density), (int)MathF.Ceiling(Height * density));
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale(density);
        draw(surface.Canvas);
        return surface.Snapshot();
    }

    private static int[] Numbers(XElement of, string attribute) => (of.Attribute(attribute)?.Value ?? "")
        .Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
        .Select(n => int.TryParse(n, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : -1).ToArray();
}
