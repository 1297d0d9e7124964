/*
 * Draws the SVG files of one sheet per item and writes its texture together with a list of
 * sprites. Build sends each drawing one of three ways: pictures become textures outside the list,
 * large drawings get a sheet of their own within it, and the rest share one texture through
 * SheetPainter. The painter holds the images until Finish, so all sprites must be added before
 * that call.
 */
using Harbour.Engine;
using SkiaSharp;

namespace Harbour.Pack;

/// <summary>Draws all parts and icons of <c>content/art</c> onto a few large textures, and lists where each one lies.</summary>
public sealed class SheetStep : PackStep
{
    public const string Folder = "art";

    /// <summary>The sheets that every screen uses; whatever else there is shares the last one.</summary>
    private static readonly Dictionary<string, string> Sheets = new()
    {
        ["icons"] = "Icons",
        ["badges"] = "Parts", ["bars"] = "Parts", ["buttons"] = "Parts", ["cells"] = "Parts",
        ["frames"] = "Parts", ["stars"] = "Parts", ["tabs"] = "Parts",
    };

    private const string OtherSheet = "Places";
    /// <summary>
    /// It is made in code, not drawn; its folder decides which sheet takes it.
    /// </summary>
    private const string WhiteName = "frames/white";
    private const int WhiteSize = 8;
    private const int MostSteps = 4;
    private const float Density = 2;

    /// <summary>Backgrounds get a texture of their own, which is loaded only when it is shown.</summary>
    private const int LargeArea = 50000;
    private const float LargeDensity = 1.5f;

    /// <summary>What lies here is no sprite but a texture that the game loads by name, as large as it was drawn.</summary>
    private const string Pictures = "pictures/";

    public override string Name => "Art";

    /// <summary>Where the list of a sheet's sprites lies.</summary>
    public static string ListOf(string sheet) => $"Art/{sheet}.list";

    /// <summary>The sheets that these drawings lie on.</summary>
    public static IEnumerable<string> Names(IEnumerable<string> files) =>
        files.Select(SheetOf).Distinct().Order(StringComparer.Ordinal);

    /// <summary>
    /// A sheet exists only if some drawing belongs to it.
    /// </summary>
    public override IEnumerable<PackItem> Items(PackSources sources) =>
        Names(sources.Files(Folder, "*.svg")).Select(n => new PackItem(n));

    public override void Build(PackItem item, PackBench bench)
    {
        // The shared sheet is entered first and so has index 0; large drawings append theirs
        // behind it.
        var list = new AtlasFile { Sheets = { new($"Art/{item.Name}", Density) } };
        var sheet = new SheetPainter(Density);
        var files = bench.Files(Folder, "*.svg").Where(f => SheetOf(f) == item.Name);
        // The array is needed because the drawings are gone through again for stones and for
        // disposal. Those that could not be read are null and drop out here, so the others are
        // still built.
        var drawings = files.Select(f => Read(bench, f)).OfType<Drawing>().ToArray();
        // SheetPainter wants the highest first; the name settles ties, so that the layout does not
        // depend on the order of files.
        foreach (var drawing in drawings.OrderByDescending(d => d.Height).ThenBy(d => d.Name, StringComparer.Ordinal))
        {
            if (drawing.Name.StartsWith(Pictures, StringComparison.Ordinal))
            {
                // One pixel per unit, and colours not multiplied by alpha, unlike the sprites.
                using var picture = drawing.Draw(1);
                bench.Write($"Texture/{drawing.Name[Pictures.Length..]}", ".qoi", SheetPainter.FileOf(picture, SKAlphaType.Unpremul));
                continue;
            }

            if (IsLarge(drawing))
            {
                using var large = drawing.Draw(LargeDensity);
                var path = $"Art/{drawing.Name}";
                // Count is the index that the next line's sheet will get, so the sprite must be
                // added before the sheet. It starts at the corner, as it has the texture to
                // itself.
                list.Sprites.Add(SpriteOf(drawing, default) with { Sheet = list.Sheets.Count });
                list.Sheets.Add(new AtlasFile.Sheet(path, LargeDensity));
                bench.Write(path, ".qoi", SheetPainter.FileOf(large));
                continue;
            }

            // Not disposed here: the painter takes the image over and disposes it in Finish.
            // AddSteps may still draw from it until then.
            var image = drawing.Draw(Density);
            list.Sprites.Add(SpriteOf(drawing, sheet.Add(image)));
            if (drawing.Name.StartsWith("cells/cell-", StringComparison.Ordinal))
                AddSteps(drawing, image, drawings, sheet, list);
        }

        // Only the sheet to which "frames" belongs gets the white square, and it must be added
        // before Finish paints.
        if (item.Name == SheetOf($"{Folder}/{WhiteName}"))
            list.Sprites.Add(White(sheet));
        bench.Write($"Art/{item.Name}", ".qoi", sheet.Finish());
        bench.Write(ListOf(item.Name), ".txt", list.Write());
        // Only now, since AddSteps may need any drawing of the sheet as a stone.
        foreach (var drawing in drawings)
            drawing.Dispose();
    }

    /// <summary>
    /// The folder below "art" decides: "art/tabs/x.svg" lies on "Parts", and a folder that is not
    /// listed on "Places".
    /// </summary>
    private static string SheetOf(string file) => Sheets.GetValueOrDefault(file.Split('/')[1], OtherSheet);

    private static bool IsLarge(Drawing drawing) => drawing.Width * drawing.Height > LargeArea;

    private static Drawing? Read(PackBench bench, string file)
    {
        try
        {
            return Drawing.Read(bench, file);
        }
        catch (SourceException mistake)
        {
            // The mistake is noted with its own file and line, and null lets Build go on with the
            // other drawings.
            bench.Mistake(mistake.File, mistake.Line, mistake.Message);
            return null;
        }
    }

    private static AtlasSprite SpriteOf(Drawing drawing, (int X, int Y) place) => new(
        drawing.Name, place.X, place.Y, drawing.Width, drawing.Height,
        drawing.Edges[0], drawing.Edges[1], drawing.Edges[2], drawing.Edges[3], Light: drawing.Light);

    private static AtlasSprite White(SheetPainter sheet)
    {
        using var surface = SKSurface.Create(new SKImageInfo((int)(WhiteSize * Density), (int)(WhiteSize * Density)));
        surface.Canvas.Clear(SKColors.White);
        var (x, y) = sheet.Add(surface.Snapshot());
        return new AtlasSprite(WhiteName, x, y, WhiteSize, WhiteSize);
    }

    /// <summary>A cell once more for each sub-step of its grade: "cell-blue+2" wears two stones on its upper edge.</summary>
    private static void AddSteps(Drawing cell, SKImage image, Drawing[] drawings, SheetPainter sheet, AtlasFile list)
    {
        const int size = 16, apart = 14, over = 5;
        // "cells/cell-blue" looks for "badges/step-blue"; without such a drawing the cell gets no
        // steps. Both folders must share a sheet, as only this sheet's drawings are searched.
        var stoneName = cell.Name.Replace("cells/cell-", "badges/step-", StringComparison.Ordinal);
        if (Array.Find(drawings, d => d.Name == stoneName) is not { } stone)
            return;
        // The scale makes the stone 16 units wide, whatever size it was drawn in.
        using var stoneImage = stone.Draw(Density * size / stone.Width);
        for (var count = 1; count <= MostSteps; count++)
        {
            // The picture grows by 5 units, here 10 pixels, at the top, where the stones stick
            // out.
            var height = image.Height + (int)(over * Density);
            using var surface = SKSurface.Create(new SKImageInfo(image.Width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
            surface.Canvas.DrawImage(image, 0, over * Density, SKSamplingOptions.Default);
            for (var i = 0; i < count; i++)
            {
                // Stones are 16 wide but 14 apart, so they overlap by 2, and the -1 keeps the row
                // centred. On a cell 64 wide, two stones start at 17 and 31 and end at 47, around
                // the middle at 32.
                var left = (cell.Width - count * apart) / 2f + i * apart - 1;
                surface.Canvas.DrawImage(stoneImage, left * Density, 0, SKSamplingOptions.Default);
            }

            var (x, y) = sheet.Add(surface.Snapshot());
            // The sprite's place is that of the cell itself, below the added strip; Over tells how
            // far the picture reaches above it.
            list.Sprites.Add(new AtlasSprite($"{cell.Name}+{count}", x, y + over, cell.Width, cell.Height, Over: over));
        }
    }
}
