using System.Numerics;

namespace Harbour.Engine;

/// <summary>What a sprite or picture needs to know to become quads.</summary>
internal ref struct SpriteShape
{
    private const int MostTiles = 128;
    private const int RoundSteps = 48;

    public required Texture Texture;

    /// <summary>The widget's rectangle.</summary>
    public required Vector2 Start;
    public required Vector2 Size;

    /// <summary>The texture's part, by its upper left corner, v downwards.</summary>
    public required Vector2 UvStart;
    public required Vector2 UvSize;

    /// <summary>Natural size, and the edges that never stretch: left, bottom, right, top.</summary>
    public Vector2 Natural;
    public Vector4 Edges;

    /// <summary>
    /// Of a material: which share of the light reaches its lower edge. What lies between its edges repeats, as often as it nearly
    /// keeps its size.
    /// </summary>
    public float Light;

    public SpriteKind Kind;
    public FillFrom From;
    public float Fill;
    public bool Invert;
    public bool FlipX;
    public bool FlipY;
    public required Rgba Colour;
    public QuadLook Look;

    /// <summary>A stretch along one axis: where it lies, and which share of the sprite it shows.</summary>
    private readonly record struct Piece(float From, float To, float ShareFrom, float ShareTo);

    public readonly void Draw(QuadList quads)
    {
        if (Size.X <= 0 || Size.Y <= 0)
            return;
        if (Texture is PaintedTexture painted)
            painted.Want(UvStart, UvSize);
        if (Kind == SpriteKind.Round)
        {
            DrawRound(quads);
            return;
        }

        if (Kind == SpriteKind.Rim)
        {
            DrawRim(quads);
            return;
        }

        if (Kind == SpriteKind.Filled && From == FillFrom.Radial)
        {
            DrawRadial(quads);
            return;
        }

        Span<Piece> across = stackalloc Piece[MostTiles];
        Span<Piece> up = stackalloc Piece[MostTiles];
        across = across[..Along(across, Size.X, Natural.X, Edges.X, Edges.Z, FlipX)];
        up = up[..Along(up, Size.Y, Natural.Y, Edges.Y, Edges.W, FlipY)];
        if (Kind == SpriteKind.Filled)
            Cut(ref across, ref up);

        foreach (var y in up)
        {
            foreach (var x in across)
            {
                quads.Add(Texture, Start + new Vector2(x.From, y.From), Start + new Vector2(x.To, y.To),
                    Uv(x.ShareFrom, y.ShareFrom), Uv(x.ShareTo, y.ShareTo), LightAt(y.From), LightAt(y.To), Look);
            }
        }
    }

    /// <summary>Shares count from the lower left corner.</summary>
    private readonly Vector2 Uv(float x, float y) => UvStart + UvSize * new Vector2(x, 1 - y);

    private readonly Rgba LightAt(float height)
    {
        if (Light <= 0)
            return Colour;
        var light = Light + (1 - Light) * height / Size.Y;
        return new Rgba((byte)(Colour.R * light), (byte)(Colour.G * light), (byte)(Colour.B * light), Colour.A);
    }

    private readonly int Along(Span<Piece> pieces, float size, float natural, float low, float high, bool flip)
    {
        var count = 0;
        if (Kind == SpriteKind.Tiled && natural > 0)
        {
            var step = Math.Max(natural, size / MostTiles);
            for (var at = 0f; at < size - 0.001f && count < MostTiles; at += step)
            {
                var to = Math.Min(at + step, size);
                pieces[count++] = new Piece(at, to, 0, (to - at) / step);
            }
        }
        else if (Kind != SpriteKind.Plain && low + high > 0 && natural > 0)
        {
            var shrink = Math.Min(1, size / (low + high));
            var (start, end) = (low * shrink, size - high * shrink);
            if (low > 0)
                pieces[count++] = new Piece(0, start, 0, low / natural);
            var times = Light > 0 ? Math.Clamp(MathF.Round((end - start) / (natural - low - high)), 1, MostTiles - 2) : 1;
            for (var i = 0; end > start && i < times; i++)
            {
                var (from, to) = (start + (end - start) * i / times, start + (end - start) * (i + 1) / times);
                pieces[count++] = new Piece(from, to, low / natural, 1 - high / natural);
            }

            if (high > 0)
                pieces[count++] = new Piece(end, size, 1 - high / natural, 1);
        }
        else
        {
            pieces[count++] = new Piece(0, size, 0, 1);
        }

        for (var i = 0; flip && i < count; i++)
            pieces[i] = new Piece(size - pieces[i].To, size - pieces[i].From, pieces[i].ShareTo, pieces[i].ShareFrom);
        return count;
    }

    private readonly void Cut(ref Span<Piece> across, ref Span<Piece> up)
    {
        var fromStart = (From is FillFrom.Left or FillFrom.Bottom) != Invert;
        if (From is FillFrom.Left or FillFrom.Right)
            across = Keep(across, Size.X, fromStart);
        else
            up = Keep(up, Size.Y, fromStart);
    }

    /// <summary>Keeps the filled share of an axis, from its start or its end.</summary>
    private readonly Span<Piece> Keep(Span<Piece> pieces, float size, bool fromStart)
    {
        var (low, high) = fromStart ? (0, size * Fill) : (size * (1 - Fill), size);
        var count = 0;
        foreach (var piece in pieces)
        {
            var (from, to) = (Math.Max(piece.From, low), Math.Min(piece.To, high));
            if (to <= from)
                continue;
            var share = (piece.ShareTo - piece.ShareFrom) / (piece.To - piece.From);
            var start = piece.ShareFrom - piece.From * share;
            pieces[count++] = new Piece(from, to, start + from * share, start + to * share);
        }

        return pieces[..count];
    }

    /// <summary>A clock hand's sweep from the top, clockwise unless inverted: triangles between the corners it passes.</summary>
    private readonly void DrawRadial(QuadList quads)
    {
        if (Fill <= 0)
            return;
        var middle = new Vector2(0.5f, 0.5f);
        var before = OnBorder(0);
        for (var eighth = 1; eighth <= 8; eighth += 2)
        {
            var corner = eighth / 8f;
            var next = OnBorder(Math.Min(corner, Fill));
            AddFan(quads, middle, before, next, next);
            before = next;
            if (Fill <= corner)
                return;
        }

        AddFan(quads, middle, before, OnBorder(Fill), OnBorder(Fill));
    }

    /// <summary>The point of the unit square's border that a hand points to after a share of its round.</summary>
    private readonly Vector2 OnBorder(float share)
    {
        var (sin, cos) = MathF.SinCos(share * MathF.Tau);
        var reach = 0.5f / Math.Max(MathF.Abs(sin), MathF.Abs(cos));
        return new Vector2(0.5f + (Invert ? -sin : sin) * reach, 0.5f + cos * reach);
    }

    /// <summary>What lies between the border and an ellipse.</summary>
    private readonly void DrawRim(QuadList quads)
    {
        var (middle, fill, before) = (new Vector2(0.5f, 0.5f), Fill, OnBorder(0));
        for (var i = 1; i <= RoundSteps; i++)
        {
            var next = OnBorder((float)i / RoundSteps);
            AddFan(quads, Inner(before), before, next, Inner(next));
            before = next;
        }

        Vector2 Inner(Vector2 border) => middle + Vector2.Normalize(border - middle) * (1 - fill) / 2;
    }

    /// <summary>An ellipse with a soft rim of one unit.</summary>
    private readonly void DrawRound(QuadList quads)
    {
        var middle = new Vector2(0.5f, 0.5f);
        var inner = middle - Vector2.One / Vector2.Max(Size, new Vector2(4));
        for (var i = 0; i < RoundSteps; i++)
        {
            var (from, to) = (Direction(i), Direction(i + 1));
            var (low, high) = (middle + from * inner, middle + to * inner);
            AddFan(quads, middle, low, high, high);
            AddFan(quads, low, middle + from * middle, middle + to * middle, high, softRim: true);
        }

        static Vector2 Direction(int step)
        {
            var (sin, cos) = MathF.SinCos(step * MathF.Tau / RoundSteps);
            return new Vector2(sin, cos);
        }
    }

    /// <summary>Any quad by points of the unit square. With a soft rim its second and third corner fade out.</summary>
    private readonly void AddFan(QuadList quads, Vector2 a, Vector2 b, Vector2 c, Vector2 d, bool softRim = false)
    {
        var quad = quads.Add(Texture);
        quad[0] = Corner(a, Colour);
        quad[1] = Corner(b, softRim ? Colour.Fade(0) : Colour);
        quad[2] = Corner(c, softRim ? Colour.Fade(0) : Colour);
        quad[3] = Corner(d, Colour);
    }

    private readonly QuadCorner Corner(Vector2 at, Rgba colour) => new()
    {
        Position = new Vector3(Start + Size * at, 0),
        Uv = Uv(FlipX ? 1 - at.X : at.X, FlipY ? 1 - at.Y : at.Y),
        Colour = colour,
        Look = Look,
    };
}
