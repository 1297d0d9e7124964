using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>What all scenes are built with: pieces of the kit put at places, their lamps, and the light.</summary>
internal sealed class SceneWork(DescriptionBook book, Palette palette, float detail, bool isSeenFromAfar = false)
{
    /// <summary>Tiles are small enough that a camera leaves out most of a place.</summary>
    private const float TileSize = 10;

    /// <summary>The game draws the meshes for far away from about there on.</summary>
    private const float FarAway = 9 * Sculptor.Pace;

    private const float Reach = 1.3f;
    private const int Rays = 16;

    private int things;
    private readonly Dictionary<string, (float High, float Round)> sizes = [];
    private readonly Dictionary<(string Piece, float Grow), Vector2[]> feet = [];
    private readonly Dictionary<string, Piece> pieces = [];

    private readonly HashSet<string> inWind = [.. book.Find("theme-tones").Where(line => line.Kind == "wind").SelectMany(line => line.Words.Skip(1))];

    public List<PlacedShape> Parts { get; } = [];

    /// <summary>Parts of which only the shadow is seen.</summary>
    public List<PlacedShape> Unseen { get; } = [];

    public List<Lamp> Lamps { get; } = [];

    public Palette Palette => palette;

    /// <summary>From units of descriptions with z towards the viewer to the game's space.</summary>
    public static Matrix4x4 ToGame { get; } = Matrix4x4.CreateScale(new Vector3(1, 1, -1) / Sculptor.Pace);

    public static Vector3 Game(Vector3 point) => Vector3.Transform(point, ToGame);

    public static Vector2 Game(Vector2 point) => new Vector2(point.X, -point.Y) / Sculptor.Pace;

    /// <summary>"light way v sun v sky v ground v rim v fog v haze n from n", whatever of it is given.</summary>
    public static LightSetup LightOf(IEnumerable<DescriptionLine> lines)
    {
        var light = new LightSetup();
        foreach (var line in lines.Where(line => line.Kind == "light"))
        {
            light = light with
            {
                SunWay = line.Has("way") ? Vector3.Normalize(line.Vector("way") * new Vector3(1, 1, -1)) : light.SunWay,
                Sun = line.Vector("sun", light.Sun), Sky = line.Vector("sky", light.Sky),
                Ground = line.Vector("ground", light.Ground),
                Rim = line.Vector("rim", light.Rim), Fog = line.Vector("fog", light.Fog),
                FogDensity = line.Has("haze") || line.Has("fog") ? line.Number("haze", 0.02f) * Sculptor.Pace : light.FogDensity,
                FogFrom = line.Has("from") ? line.Number("from") / Sculptor.Pace : light.FogFrom,
                Clouds = line.Number("clouds", light.Clouds),
            };
        }

        return light;
    }

    public void AddLamp(Vector3 at, float reach, Vector3 colour) => Lamps.Add(new Lamp(Game(at), reach / Sculptor.Pace, colour));

    /// <summary>Puts a piece of the kit somewhere.</summary>
    /// <param name="piece">Its name in the kit.</param>
    /// <param name="at">Where its foot stands.</param>
    /// <param name="turn">Degrees about y.</param>
    /// <param name="grow">Its size.</param>
    /// <param name="asker">The line that wants it.</param>
    /// <param name="light">Makes all of it lighter or darker.</param>
    public void Put(string piece, Vector3 at, float turn, float grow, DescriptionLine asker, float light = 0)
    {
        var turned = Matrix4x4.CreateScale(grow) * Matrix4x4.CreateRotationY(turn * MathF.PI / 180);
        var place = turned * Matrix4x4.CreateTranslation(at);
        var swaps = asker.Swaps();
        var key = swaps.Count == 0 ? piece : piece + " " + string.Join(' ', swaps.Select(swap => $"{swap.Key}:{swap.Value}"));
        if (!pieces.TryGetValue(key, out var made))
        {
            made = new Piece();
            Make(made, piece, Matrix4x4.Identity, swaps, asker);
            pieces.Add(key, made);
        }

        things++;
        foreach (var shape in made.Shapes)
        {
            (shape.Line.Says("unseen") ? Unseen : Parts).Add(new PlacedShape
            {
                Thing = things,
                Shape = shape.Shape, Coarse = shape.Coarse, Place = shape.Place * place, Tone = palette.Get(shape.Tone, shape.Line, shape.Light + light),
                Base = at.Y, Ground = at.Y,
                Top = at.Y + shape.Tall * grow, Fade = shape.Fade, Shade = shape.Shade, Casts = shape.Casts,
                Sways = inWind.Contains(shape.Tone.TrimEnd('+', '-')),
            });
        }

        foreach (var (line, inner) in made.Lamps)
            AddLamp(Vector3.Transform(line.Vector("at"), inner * place), line.Number("reach", 3) * grow,
                line.Vector("color", Vector3.One));
    }

    /// <summary>How high a piece is, and how far it reaches about its middle.</summary>
    public (float High, float Round) SizeOf(string piece, DescriptionLine asker)
    {
        if (sizes.TryGetValue(piece, out var size))
            return size;
        var made = new Piece();
        Make(made, piece, Matrix4x4.Identity, [], asker);
        foreach (var shape in made.Shapes.Where(static shape => !shape.Line.Says("unseen")))
        {
            foreach (var point in shape.Shape.Points)
            {
                var at = Vector3.Transform(point, shape.Place);
                size = (MathF.Max(size.High, at.Y), MathF.Max(size.Round, Plan.Flat(at).Length() * 0.8f));
            }
        }

        return sizes[piece] = size;
    }

    /// <summary>What of a piece one would run into, seen from above: a line around it. Nothing of it when one walks through or over all of it.</summary>
    public Vector2[] FeetOf(string piece, float grow, DescriptionLine asker)
    {
        float size = MathF.Ceiling(grow * 5) / 5, step = 0.35f / size, chest = 1.3f / size;
        const int sides = 12;
        if (feet.TryGetValue((piece, size), out var line))
            return line;
        var made = new Piece();
        Make(made, piece, Matrix4x4.Identity, [], asker);
        var hard = made.Shapes.Where(shape => !inWind.Contains(shape.Tone.TrimEnd('+', '-')))
            .Select(static shape => shape.Shape.Points.Select(point => Vector3.Transform(point, shape.Place)).ToArray())
            .Where(points => points.Max(static point => point.Y) > step && points.Min(static point => point.Y) < chest)
            .SelectMany(points => points.Where(point => point.Y < chest).DefaultIfEmpty(points.MinBy(static point => point.Y))).Select(Plan.Flat).ToArray();
        Vector2[] corners = hard.Length == 0 ? [] : [.. Enumerable.Range(0, sides).Select(side =>
        {
            var (sin, cos) = MathF.SinCos(side * MathF.Tau / sides);
            return hard.MaxBy(point => Vector2.Dot(point, new Vector2(cos, sin)));
        }).Distinct()];
        return feet[(piece, size)] = [.. corners.SelectMany((corner, i) => new[] { corner, Vector2.Lerp(corner, corners[(i + 1) % corners.Length], 0.5f) })];
    }

    /// <param name="eye">The way to a camera that never turns.</param>
    /// <param name="eyes">Where one stands that does.</param>
    public List<Mesh> Carve(Vector3? eye = null, Vector3[]? eyes = null)
    {
        var (thing, tile) = (0, 0);
        foreach (var part in Parts)
        {
            if (part.Thing == 0 || part.Thing != thing)
            {
                var at = Vector3.Transform(part.Shape.Points[0], part.Place) / TileSize;
                (thing, tile) = (part.Thing, (int)MathF.Floor(at.X) * 10000 + (int)MathF.Floor(at.Z));
            }

            part.Tile = tile;
        }

        var meshes = Sculptor.Build(Parts, null, Reach, Rays, ToGame, eye, eyes is null ? null : new Sights(eyes, FarAway));
        if (eyes is not null)
            Distances.Add(meshes, eyes, FarAway);
        foreach (var mesh in Unseen.Count == 0 ? [] : Sculptor.Build(Unseen, null, 0.1f, 1, ToGame))
        {
            (mesh.IsUnseen, mesh.Things) = (true, []);
            meshes.Add(mesh);
        }

        return meshes;
    }

    private void Make(Piece piece, string name, Matrix4x4 place, Dictionary<string, string> swaps, DescriptionLine asker)
    {
        foreach (var line in book.Get("piece " + name, asker))
        {
            if (line.Kind == "wear")
            {
                var own = line.Swaps();
                foreach (var (inner, _) in ShapeLines.PlacesOf(line))
                    Make(piece, line.Word(1), Matrix4x4.CreateScale(line.Vector("grow", Vector3.One)) * inner * place,
                        own.Count > 0 ? own : swaps, line);
                continue;
            }

            if (line.Kind == "lamp")
            {
                piece.Lamps.Add((line, place));
                continue;
            }

            var shape = ShapeLines.Read(line, detail);
            if (shape.Points.Count == 0)
                continue;
            var coarse = isSeenFromAfar ? ShapeLines.Read(line, detail, isFar: true) : null;
            if (coarse?.Points.Count == shape.Points.Count)
                coarse = null;
            var tone = line.Word(2);
            var plain = tone.TrimEnd('+', '-');
            if (swaps.TryGetValue(plain, out var other))
                tone = other + tone[plain.Length..];
            foreach (var (inner, light) in ShapeLines.PlacesOf(line))
            {
                piece.Shapes.Add(new PieceShape(shape, coarse, tone, line, light, inner * place, line.Number("tall", 2.5f),
                    line.Number("fade", 1), line.Number("shade", 1), !line.Says("flat")));
            }
        }
    }

    private sealed record PieceShape(
        Shape Shape, Shape? Coarse, string Tone, DescriptionLine Line, float Light, Matrix4x4 Place, float Tall, float Fade, float Shade,
        bool Casts);

    private sealed class Piece
    {
        public List<PieceShape> Shapes { get; } = [];

        public List<(DescriptionLine Line, Matrix4x4 Place)> Lamps { get; } = [];
    }
}
