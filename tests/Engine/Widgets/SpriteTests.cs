/*
 * Checks what a sprite hands over to be drawn, the list of quads with positions, texture
 * coordinates and colours, and how it finds its picture by name in an atlas. The constructor gives
 * one shared sprite an atlas and a size of 100 by 50 centred on the origin, and each test changes
 * only the kind, name or fill it needs. Most tests then read the result through the helper Quads,
 * which reduces four corners to a low and a high one. Two tests go further out: one loads an atlas
 * from bytes, the other lets the host run time so that an animation changes the sprite's name.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class SpriteTests : IDisposable
{
    /// <summary>
    /// Field initialisers run in the order they stand, so a Host exists before the SceneObject
    /// below is made; keep this one first.
    /// </summary>
    private readonly Host host = new();
    private readonly Sprite sprite = new SceneObject("Sprite").AddComponent<Sprite>();

    public SpriteTests()
    {
        sprite.SpriteName = "plate";
        // The sheet has a density of 2, so a place in an AtlasSprite counts double in pixels: x =
        // 8 lies at pixel 16 of 128, which is 0.125 in texture coordinates.
        sprite.Atlas = new Atlas([new AtlasSheet(Texture.FromPixels(128, 128, new byte[128 * 128 * 4]), 2)],
            [new AtlasSprite("plate", 8, 8, 32, 32, 8, 4, 8, 6), new AtlasSprite("coin", 48, 8, 16, 16),
                new AtlasSprite("boards", 8, 8, 32, 32, 8, 4, 8, 6, Light: 50)]);
        sprite.Resize(100, 50);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_sliced_sprite_keeps_its_edges()
    {
        sprite.Kind = SpriteKind.Sliced;
        var quads = Quads();
        Assert.Equal(9, quads.Count);
        // Quads run row by row from the bottom left. The edges 8, 4, 8, 6 are left, top, right and
        // bottom: the first quad is 8 wide and 6 high, the last 8 wide and 4 high.
        Assert.Equal((new Vector2(-50, -25), new Vector2(-42, -19)), (quads[0].Low, quads[0].High));
        Assert.Equal((new Vector2(42, 21), new Vector2(50, 25)), (quads[8].Low, quads[8].High));
        // Quad 6 is the top left one. Its upper side has the smaller V, 8 * 2 / 128 = 0.125, since
        // V grows downwards while Y grows upwards.
        Assert.Equal(new Vector2(8, 8) * 2 / 128, quads[6].UvHigh with { X = quads[6].UvLow.X });
    }

    [Fact]
    public void A_material_repeats_in_whole_pieces_between_its_edges_and_darkens_downwards()
    {
        (sprite.Kind, sprite.SpriteName) = (SpriteKind.Sliced, "boards");
        var quads = Quads();
        // Between the edges 100 - 16 = 84 is left for pieces of 16, so 5 fit, stretched to 16.8;
        // upwards 50 - 10 = 40 for pieces of 22 rounds to 2. The edges add two columns and two
        // rows.
        Assert.Equal((5 + 2) * (2 + 2), quads.Count);
        Assert.All(quads.Skip(1).Take(5), q => Assert.Equal((16.8f, 0.25f), (MathF.Round(q.High.X - q.Low.X, 3), q.UvHigh.X - q.UvLow.X)));
        var corners = sprite.Quads(new Lettering()).Corners;
        // Light 50 halves the colour at the bottom, 255 to 127. The second corner from the end is
        // the high one of the last quad, at the top.
        Assert.Equal((127, 255), (corners[0].Colour.R, corners[^2].Colour.R));
    }

    [Theory]
    [InlineData(FillFrom.Left, false, -50, -25)]
    [InlineData(FillFrom.Left, true, 25, 50)]
    [InlineData(FillFrom.Right, false, 25, 50)]
    public void A_filled_sprite_is_cut_not_squeezed(FillFrom from, bool invert, float left, float right)
    {
        (sprite.Kind, sprite.From, sprite.Invert, sprite.Fill) = (SpriteKind.Filled, from, invert, 0.25f);
        var quads = Quads();
        // A quarter of 100 is 25 wide. Inverting a fill from the left leaves the same strip as
        // filling from the right.
        Assert.Equal((left, right), (quads.Min(q => q.Low.X), quads.Max(q => q.High.X)));
        // Two columns remain, an edge of the full 8 and a piece of the middle, so the cut falls on
        // the sliced picture and the edge keeps its width.
        Assert.Equal(2, quads.Select(q => q.Low.X).Distinct().Count());
    }

    [Theory]
    [InlineData(SpriteKind.Filled, 0, 0)]
    [InlineData(SpriteKind.Filled, 0.25, 1250)]
    [InlineData(SpriteKind.Filled, 0.6, 3000)]
    [InlineData(SpriteKind.Filled, 1, 5000)]
    [InlineData(SpriteKind.Rim, 0.5, 4018)]
    [InlineData(SpriteKind.Rim, 1, 5000)]
    public void A_radial_fill_and_a_rim_cover_their_share_of_a_square(SpriteKind kind, float fill, float area)
    {
        // A square of area 5000, so a radial fill of 0.25 covers 1250. For the rim, 4018 is 5000
        // less a circle of half the half side, 17.68: π * 312.5 is about 982.
        sprite.Resize(MathF.Sqrt(5000), MathF.Sqrt(5000));
        (sprite.Kind, sprite.From, sprite.Fill) = (kind, FillFrom.Radial, fill);
        sprite.SpriteName = "coin";
        var list = sprite.Quads(new Lettering());
        var sum = 0f;
        for (var q = 0; q < list.Count; q++)
        {
            var corners = list.Corners.Slice(q * 4, 4);
            // Half the cross product of neighbouring corners, summed round the quad, is its area.
            // Corners run clockwise, which makes Z negative, hence the subtraction; a quad wound
            // the other way would lower the sum.
            for (var i = 0; i < 4; i++)
                sum -= Vector3.Cross(corners[i].Position, corners[(i + 1) % 4].Position).Z / 2;
        }

        Assert.InRange(sum, area - 150, area + 150);
    }

    [Fact]
    public void A_tiled_sprite_repeats_at_its_natural_size_and_is_cut_at_the_end()
    {
        (sprite.Kind, sprite.SpriteName) = (SpriteKind.Tiled, "coin");
        var quads = Quads();
        // 100 / 16 = 6.25 needs 7 columns and 50 / 16 = 3.125 needs 4 rows. The seventh column has
        // 100 - 96 = 4 left, and its texture is cut to the same 4.
        Assert.Equal(7 * 4, quads.Count);
        Assert.Equal(4, quads[6].High.X - quads[6].Low.X);
        Assert.Equal(4 * 2 / 128f, quads[6].UvHigh.X - quads[6].UvLow.X, 5);
    }

    [Fact]
    public void Atlas_and_name_come_in_any_order_and_unknown_names_draw_nothing()
    {
        var atlas = sprite.Atlas;
        foreach (var name in new[] { "", " ", "nobody" })
        {
            sprite.SpriteName = name;
            Assert.Empty(Quads());
        }

        (sprite.Atlas, sprite.SpriteName) = (null, "coin");
        // The name is kept while there is no atlas, so setting the atlas afterwards is enough to
        // draw.
        Assert.Empty(Quads());
        sprite.Atlas = atlas;
        Assert.Single(Quads());
    }

    [Fact]
    public void An_atlas_comes_back_from_its_file()
    {
        var file = new AtlasFile { Sheets = { new("art/page", 2), new("art/empty", 1), new("art/large", 1.5f) } };
        file.Sprites.AddRange(sprite.Atlas!.Sprites);
        file.Sprites.Add(new AtlasSprite("Sprite (1)", 0, 8, 40, 40, Sheet: 2, Over: 5));
        // The first 24 bytes of a PNG, with width 128 and height 64 as big-endian numbers at
        // offsets 16 and 20. No pixels follow, so the size has to come from the head alone.
        byte[] head = [0x89, .. "PNG"u8, .. new byte[12], 0, 0, 0, 128, 0, 0, 0, 64];
        // Nothing is stored for "art/empty". The key is in small letters though the atlas is asked
        // for as "Atlas/Kit", whose last part becomes its name.
        Resources.Use(new Fixed(new() { ["atlas/kit"] = file.Write(), ["art/page"] = head, ["art/large"] = head }));
        var atlas = Resources.Load<Atlas>("Atlas/Kit")!;
        // The sheet without a picture is dropped and the later one moves up from 2 to 1, so
        // sprites that point to it must be renumbered too.
        var large = atlas.Sheets[1];
        Assert.Equal(("Kit", 128, 64, 1.5f), (atlas.Name, large.Texture.Width, large.Texture.Height, large.Density));
        Assert.Equal([.. sprite.Atlas.Sprites, new AtlasSprite("Sprite (1)", 0, 8, 40, 40, Sheet: 1, Over: 5)], atlas.Sprites);
    }

    [Theory]
    [InlineData(TweenRepeat.Loop, false, "f1 f2 f3 f1 f2 f3 f1")]
    [InlineData(TweenRepeat.PingPong, false, "f1 f2 f3 f2 f1 f2 f3")]
    [InlineData(TweenRepeat.Once, false, "f1 f2 f3 f3 f3 f3 f3")]
    [InlineData(TweenRepeat.Loop, true, "f3 f2 f1 f3 f2 f1 f3")]
    public void Frames_follow_each_other_also_while_the_game_is_paused(TweenRepeat repeat, bool reversed, string shown)
    {
        // Out of order and with a stranger on purpose: the prefix has to leave out "g", and the
        // frames have to be sorted by name.
        sprite.Atlas = new Atlas([], new[] { "f3", "g", "f1", "f2" }.Select(n => new AtlasSprite(n, 0, 0, 8, 8)));
        var frames = sprite.Object.AddComponent<FrameAnimation>();
        var ended = 0;
        (frames.Prefix, frames.Rate, frames.Repeat, frames.IsReversed, frames.Finished) = ("f", 15, repeat, reversed, () => ended++);
        using var pause = Time.Pause();
        frames.Play();
        var names = new List<string>();
        for (var i = 0; i < 7; i++)
        {
            // Read before time runs, so the first name is the one Play itself sets. Each run of 2
            // / 30 s is then one frame at a rate of 15.
            names.Add(sprite.SpriteName);
            host.Run(2 / 30f);
        }

        Assert.Equal(shown, string.Join(' ', names));
        Assert.Equal(repeat == TweenRepeat.Once ? 1 : 0, ended);
    }

    private sealed class Fixed(Dictionary<string, byte[]> files) : IResourceSource
    {
        /// <summary>
        /// Hands out a function that yields the bytes, or null for a key it doesn't have.
        /// </summary>
        public Func<byte[]>? Find(string key) => files.TryGetValue(key, out var bytes) ? () => bytes : null;
    }

    private List<(Vector2 Low, Vector2 High, Vector2 UvLow, Vector2 UvHigh)> Quads()
    {
        // Corners come in fours; the first is the low one and the third, opposite, the high one.
        var quads = sprite.Quads(new Lettering());
        var result = new List<(Vector2, Vector2, Vector2, Vector2)>();
        for (var q = 0; q < quads.Corners.Length; q += 4)
        {
            var (low, high) = (quads.Corners[q], quads.Corners[q + 2]);
            result.Add((new Vector2(low.Position.X, low.Position.Y), new Vector2(high.Position.X, high.Position.Y), low.Uv, high.Uv));
        }

        return result;
    }
}
