/*
 * Builds small packs from drawings written on the spot and reads them back the way the game does.
 * Draw writes the sources below root, Run builds them into root/pack and returns the result, and
 * Resources.Use points the loader at that pack. Broken sources are checked by the result 1 and by
 * a message that names file and line. The last test needs no pack and checks the picture format
 * alone.
 */
using System.Runtime.InteropServices;
using Harbour.Engine;
using Raylib_cs;

namespace Harbour.Pack.Tests;

/// <summary>
/// Resources.Use changes what the whole process loads from. Classes of one xUnit collection don't
/// run at the same time, so none swaps the pack under another.
/// </summary>
[Collection("What Resources reads from")]
public sealed class ArtTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so each one works in a folder of its own, which
    /// Dispose removes with all that was built.
    /// </summary>
    private readonly string root = Directory.CreateTempSubdirectory("art").FullName;

    public void Dispose() => Directory.Delete(root, true);

    [Fact]
    public void Drawings_become_atlases_by_folder()
    {
        Draw("frames/window", 96, 96, "32");
        Draw("frames/sea", 1280, 740);
        Draw("cells/cell-blue", 80, 80, "24");
        Draw("badges/step-blue", 16, 16);
        Draw("icons/coin", 64, 64);
        Assert.Equal(0, Run());

        Resources.Use(new PackIndex(Path.Combine(root, "pack")));
        var frames = Resources.Load<Atlas>("Atlas/frames")!;
        // Nobody drew white: the build adds it to the atlas.
        Assert.Equal(["sea", "white", "window"], frames.Sprites.Select(s => s.Name).Order());
        var window = frames.Find("window")!;
        Assert.Equal((96, 96, 32, 32), (window.Width, window.Height, window.Left, window.Bottom));
        var sea = frames.Sheets[frames.Find("sea")!.Sheet].Texture;
        // The texture is one and a half times the drawing, 1280 * 1.5 = 1920 and 740 * 1.5 = 1110,
        // and holds nothing beside it.
        Assert.Equal((1920, 1110), (sea.Width, sea.Height));

        var cells = Resources.Load<Atlas>("Atlas/cells")!;
        // This sprite has no drawing of its own either; the build makes it, in the size of
        // cell-blue.
        var cell = cells.Find("cell-blue+4")!;
        Assert.Equal((80, 80, 5), (cell.Width, cell.Height, cell.Over));
        // Atlases go by folder but their textures don't: cells and frames share one sheet.
        Assert.Same(cells.Sheets[0].Texture, frames.Sheets[window.Sheet].Texture);
    }

    [Fact]
    public void Every_unit_has_a_portrait_that_the_game_draws()
    {
        Draw("icons/coin", 64, 64);
        Directory.CreateDirectory(Path.Combine(root, "content/units/heroes"));
        // Empty files are enough, as the names alone make the units known. They are written with
        // gw_001 first, yet the sheet puts yx_001 first.
        foreach (var unit in new[] { "gw_001", "yx_001" })
            File.WriteAllText(Path.Combine(root, $"content/units/heroes/{unit}.txt"), "");
        Assert.Equal(0, Run());

        Resources.Use(new PackIndex(Path.Combine(root, "pack")));
        var heads = Resources.Load<Atlas>("Atlas/heads")!;
        var sheet = Assert.IsType<UnitSheet>(heads.Sheets[0].Texture);
        Assert.Equal(["yx_001", "gw_001"], sheet.Shots.Select(s => s.Unit));
        var (sprite, shot) = (heads.Find("gw_001")!, sheet.Shots[1]);
        // The sheet is drawn at twice the size in which sprites are measured, so a sprite at 100
        // has its shot at 200.
        Assert.Equal((shot.X, shot.Width), (sprite.X * 2, sprite.Width * 2));
        Assert.Equal(1280, Resources.Load<Texture>("Texture/ETexture/loading_yx_001")!.Width);
    }

    [Fact]
    public void A_broken_drawing_is_named_and_the_others_are_made()
    {
        Draw("icons/coin", 64, 64);
        // The folder exists only because Draw made it just before. The path is never closed, which
        // shows at the closing tag in the second line, hence the 2 in the message.
        File.WriteAllText(Path.Combine(root, "content/art/icons/gem.svg"), "<svg viewBox=\"0 0 64 64\">\n<path></svg>");
        var said = new List<string>();
        Assert.Equal(1, Run(said.Add));
        Assert.Contains(said, line => line.Contains("art/icons/gem.svg:2"));
    }

    [Fact]
    public void A_listed_picture_needs_its_place_and_its_people()
    {
        // The comment counts as a line, so stamp is on the third. It has a word where banner has
        // its size, and names nobody.
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(root, "content")).FullName, "pictures.txt"),
            "# who stands where\nbanner 796x240 square baker\nstamp small square\n");
        var said = new List<string>();
        Assert.Equal(1, new PackBuild(Path.Combine(root, "content"), Path.Combine(root, "pack"), [new PictureListStep()], said.Add).Run(false, null));
        Assert.Contains(said, static line => line.Contains("pictures.txt:3"));
    }

    [Fact]
    public void Pictures_come_back_from_their_file()
    {
        const int width = 61, height = 47;
        var chance = new Random(3);
        var rgba = new byte[width * height * 4];
        // Starts at the second pixel because the cases look four bytes back; the first stays all
        // zero. The kind changes every 700 bytes, or 175 pixels, so the 11468 bytes go through all
        // four kinds several times.
        for (var i = 4; i < rgba.Length; i++)
        {
            // Runs, small steps, colours seen before, and noise: every way in which a pixel can be written.
            rgba[i] = (i / 700 % 4) switch
            {
                0 => rgba[i - 4],
                1 => (byte)(rgba[i - 4] + chance.Next(-2, 2)),
                2 => (byte)(i % 4 == 3 ? 255 : chance.Next(3) * 90),
                _ => (byte)chance.Next(256),
            };
        }

        // Raylib does the reading, so the writer is held against a decoder other than its own.
        var image = Raylib.LoadImageFromMemory(".qoi", Qoi.Write(width, height, rgba));
        var read = new byte[rgba.Length];
        unsafe
        {
            Marshal.Copy((nint)image.Data, read, 0, read.Length);
        }

        Assert.Equal((width, height), (image.Width, image.Height));
        Assert.Equal(rgba, read);
    }

    /// <summary>
    /// The name carries the folder, which decides the atlas. The shape is the same in each drawing;
    /// only size and slice edges vary.
    /// </summary>
    private void Draw(string name, int width, int height, string edges = "")
    {
        var file = Path.Combine(root, "content/art", name + ".svg");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, $"""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}" data-slice="{edges}">
              <path fill="#FF0000" d="M4 4H9V9Z"/>
            </svg>
            """);
    }

    /// <summary>
    /// Returns 0 when the build succeeds and 1 when a source is broken. Without say, the messages
    /// are dropped.
    /// </summary>
    private int Run(Action<string>? say = null)
    {
        PackStep[] steps = [new SheetStep(), new AtlasStep(), new UnitPictureStep()];
        return new PackBuild(Path.Combine(root, "content"), Path.Combine(root, "pack"), steps, say ?? (_ => { })).Run(false, null);
    }
}
