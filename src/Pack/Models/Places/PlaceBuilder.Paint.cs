using System.Numerics;
using static Harbour.Pack.Scatter;

namespace Harbour.Pack;

/// <summary>What is painted on the ground of a place: the grain of sand, grass and snow, and lines.</summary>
internal sealed partial class PlaceBuilder
{
    /// <summary>Above the ground, whose triangles are coarser than what is painted on it.</summary>
    private const float Lift = 0.045f;

    /// <summary>Each line lies on those before it.</summary>
    private const float Coat = 0.008f;

    /// <summary>Paint has no edges: however its thin faces lie, they are lit as one.</summary>
    private const float Even = 180;

    private int coats;

    /// <summary>
    /// "grain per n long a,b wide n turn n light n out a,b way n clump n": strokes in a lighter or darker tone of the floor they lie on, so
    /// many on 100 square units: ripples, ruts, blades pressed flat.
    /// </summary>
    private void PaintGrain(DescriptionLine line)
    {
        if (floor is null)
            return;
        var random = new Random(plan.Seed + (int)line.Number("seed", 17));
        Vector2 size = high - low, range = line.Pair("out", -99, 7), length = line.Pair("long", 0.5f, 1.1f);
        float wide = line.Number("wide", 0.07f), turn = line.Number("turn", 90), light = line.Number("light", 0.09f);
        var tones = floor.Words.Skip(1).Select(name => work.Palette.Get(name, floor)).ToArray();
        var skins = new Dictionary<(int, int, int), Shape>();
        var thin = plan.IsSeenLevel ? 0.2f : 1; // a level look hardly sees them
        for (var left = (int)(size.X * size.Y / 100 * line.Number("per", 30) * thin); left > 0; left--)
        {
            var at = low + size * new Vector2(random.NextSingle(), random.NextSingle());
            float chance = random.NextSingle(), along = length.X + (length.Y - length.X) * random.NextSingle();
            var off = plan.Off(at);
            if (off < range.X || off > range.Y || plan.Way(at) < line.Number("way") || Noise(at * 0.35f, 23) < line.Number("clump"))
                continue;
            var soil = SoilAt(floor, tones.Length, at);
            var tone = soil.Tones.Z > 0 ? 3 : soil.Tones.Y > 0 ? 2 : soil.Tones.X > 0 ? 1 : 0;
            var key = (tone, (int)MathF.Floor(at.X / 8), (int)MathF.Floor(at.Y / 8));
            if (!skins.TryGetValue(key, out var skin))
                skins.Add(key, skin = new Shape { Crease = Even });

            // Neighbours run almost the same way.
            var angle = (turn + (Noise(at * 0.2f, 24) - 0.5f) * 90 + (chance - 0.5f) * 14) * MathF.PI / 180;
            var (sin, cos) = MathF.SinCos(angle);
            Vector2 way = new Vector2(cos, sin) * along / 2, side = new Vector2(-sin, cos) * wide / 2, bend = side * (chance * 5 - 1);
            var lift = 0.012f + (Lift - 0.012f) * Math.Clamp(plan.Way(at) - 1.2f, 0, 1); // below the boards and stones of a way
            Span<Vector2> rim = [at - way, at - way * 0.3f + side + bend, at + way * 0.4f + side * 0.8f + bend, at + way,
                at + way * 0.4f - side * 0.8f + bend, at - way * 0.3f - side + bend];
            var corners = new List<Soil>();
            foreach (var corner in rim)
                corners.Add(new Soil(new Vector3(corner.X, Height(corner) + lift, corner.Y), off, soil.Light + light, default));
            Fill(skin, corners, 0);
        }

        foreach (var (key, skin) in skins)
            AddFlat(skin, tones[key.Item1], plan.Level(Plan.Flat(skin.Points[0])));
    }

    /// <summary>
    /// "line tone edge|way|ring|across n wide n every n over a,b": where the distance from the edge of the ground, from the way, from the
    /// fight's middle or along the camera's look is n, and again every so much. "over" keeps it to a range of distances from the edge,
    /// "middle x,z" counts from there, in paces of the plan. On boards and stones it lies "lift n" above their ground.
    /// </summary>
    private void PaintLines(DescriptionLine line)
    {
        if (line.Word(2) == "end" && plan.Fights.Count == 0)
            return; // the entry of a level has no end
        float at = line.Number("at"), half = line.Number("wide", 0.16f) / 2, every = line.Number("every"), lift = line.Number("lift"),
            coat = Coat * coats++;
        var over = line.Pair("over", -99, -0.05f);
        var middle = line.Has("middle") ? Plan.At(line.Pair("middle", 0, 0).X, line.Pair("middle", 0, 0).Y)
            : plan.Fights.Count == 1 ? plan.Fights[0].Flat : plan.Route.Length == 1 ? plan.Route[0]
            : (plan.Outline.Aggregate(Vector2.Min) + plan.Outline.Aggregate(Vector2.Max)) / 2;
        Func<Vector2, float> measure = line.Word(2) switch
        {
            "edge" => plan.Off,
            "way" => plan.Way,
            "ring" => point => Vector2.Distance(point, middle),
            "end" => point => Vector2.Distance(point, plan.Fights[^1].Flat),
            "across" => point => Vector2.Dot(point - middle, plan.Away),
            "ahead" => point => Vector2.Dot(point - middle, plan.Across),
            var other => throw line.Mistake($"A line keeps its distance from edge, way, ring, end, across or ahead, not from {other}"),
        };
        const float step = 0.5f;
        const int tile = 14;
        var tone = work.Palette.Get(line.Word(1), line);
        int tilesX = (int)((high.X - low.X) / step / tile) + 1, tilesZ = (int)((high.Y - low.Y) / step / tile) + 1;
        var skins = new Shape[tilesX * tilesZ];
        Parallel.For(0, skins.Length, i =>
        {
            var skin = skins[i] = new Shape { Crease = Even };
            var from = low + new Vector2(i % tilesX, i / tilesX) * tile * step;
            if (plan.Off(from + new Vector2(tile * step / 2)) is var far && (far - tile * step > over.Y || far + tile * step < over.X))
                return;
            var spots = new Soil[tile + 1, tile + 1];
            for (var x = 0; x <= tile; x++)
            {
                for (var z = 0; z <= tile; z++)
                {
                    var point = from + new Vector2(x, z) * step;
                    spots[x, z] = new Soil(new Vector3(point.X, coat + (lift > 0 ? plan.Level(point) + lift : Height(point) + Lift), point.Y), plan.Off(point),
                        (Noise(point * 0.8f, 26) - 0.5f) * 0.16f, new Vector3(measure(point) - at, 0, 0));
                }
            }

            for (var x = 0; x < tile; x++)
            {
                for (var z = 0; z < tile; z++)
                {
                    Add(spots[x, z], spots[x, z + 1], spots[x + 1, z + 1]);
                    Add(spots[x, z], spots[x + 1, z + 1], spots[x + 1, z]);
                }
            }

            void Add(Soil a, Soil b, Soil c)
            {
                var nearest = every > 0 ? MathF.Round((a.Tones.X + b.Tones.X + c.Tones.X) / 3 / every) * every : 0;
                List<Soil> face = [a, b, c];
                face = Cut(Cut(face, soil => soil.Tones.X - nearest + half), soil => half - soil.Tones.X + nearest);
                if (face.Count > 2)
                    Fill(skin, Cut(Cut(face, soil => over.Y - soil.Off), soil => soil.Off - over.X), 0);
            }
        });
        foreach (var skin in skins)
        {
            if (skin.Points.Count > 0)
                AddFlat(skin, tone, plan.Level(Plan.Flat(skin.Points[0])));
        }
    }
}
