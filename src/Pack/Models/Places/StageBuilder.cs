/*
 * Turns the lines found under one heading into a finished Place. The constructor settles what the
 * rest relies on: the palette with the stage's own tones, the corners of the ground and the
 * SceneWork that collects parts and lamps. Build then hands each line to Add, whose handlers fill
 * that SceneWork, and carves the meshes once all lines are in. Off and Nearest tie the handlers
 * together: they measure how far a point is from paths and cliffs, which decides where ground,
 * stones and strewn pieces go. They read the descriptions, not what is already built, so a path
 * may be listed after the ground.
 */
using System.Numerics;
using Harbour.Engine;
using static Harbour.Pack.Scatter;

namespace Harbour.Pack;

/// <summary>
/// Makes a small stage by hand: ground, paved paths, cliffs, placed and strewn pieces, and the units that stand there. Places of
/// the game come from plans instead.
/// </summary>
internal sealed class StageBuilder
{
    private readonly IReadOnlyList<DescriptionLine> lines;
    private readonly SceneWork work;
    /// <summary>
    /// Corners of the stage in units of the descriptions; Y of these vectors is z on the ground.
    /// </summary>
    private readonly Vector2 low;
    private readonly Vector2 high;

    private StageBuilder(DescriptionBook book, string heading)
    {
        lines = book.Get(heading);
        var palette = new Palette(Palette.Common(book));
        palette.Read(lines.Where(line => line.Kind == "tones"));
        // Only a missing ground line is a mistake; its corners may be left out and then span -12
        // to 12 both ways.
        var ground = lines.FirstOrDefault(line => line.Kind == "ground") ?? throw lines[0].Mistake($"{heading} has no ground");
        work = new SceneWork(book, palette, Find("view")?.Number("detail", 1) ?? 1);
        (low, high) = (ground.Pair("from", -12, -12), ground.Pair("to", 12, 12));
    }

    public static Place Build(DescriptionBook book, string heading)
    {
        var stage = new StageBuilder(book, heading);
        foreach (var line in stage.lines)
            stage.Add(line);
        var view = stage.Find("view") ?? new DescriptionLine("view");
        return new Place
        {
            Meshes = stage.work.Carve(), Light = SceneWork.LightOf(stage.lines), Lamps = [.. stage.work.Lamps],
            Spots = [.. stage.lines.Where(line => line.Kind == "stand").Select(StandOf)],
            View = new Viewpoint(SceneWork.Game(view.Vector("at", new Vector3(0, 0.5f, 0))), -view.Number("turn"),
                view.Number("pitch", 45),
                view.Number("away", 12) / Sculptor.Pace, view.Number("fov", 40)),
        };
    }

    private static Spot StandOf(DescriptionLine line) => new(
        string.Join(' ', line.Words.Take(3)), SceneWork.Game(line.Vector("at")), 180 - line.Number("turn"), line.Number("time"));

    private DescriptionLine? Find(string kind) => lines.FirstOrDefault(line => line.Kind == kind);

    /// <summary>
    /// Kinds without a case add nothing here: tones are read by the constructor; light, view and
    /// stand by Build.
    /// </summary>
    private void Add(DescriptionLine line)
    {
        switch (line.Kind)
        {
            case "ground": LayGround(line); break;
            case "pave": Pave(line); break;
            case "cliff": RaiseCliff(line); break;
            case "put": Put(line); break;
            case "scatter": Strew(line); break;
            case "lamp": work.AddLamp(line.Vector("at"), line.Number("reach", 3), line.Vector("color", Vector3.One)); break;
        }
    }

    /// <summary>Distance to the middle of a path, as a share of its half width: below 1 is on it.</summary>
    private static float Off(DescriptionLine path, Vector2 point)
    {
        // 99 stands for "no path near" and caps the result; the default upper limits in Strew
        // match it, so a stage without paths passes them.
        var best = 99f;
        var points = path.Rows("path", 2);
        for (var i = 0; i < points.Length; i++)
        {
            // The last point is paired with itself, so a path of a single point is a disc.
            var (from, to) = (points[i], points[Math.Min(i + 1, points.Length - 1)]);
            // A third number at a point sets the width of the stretch that starts there, without
            // tapering to the next. With width 2, a point 0.5 from the middle gives 0.5.
            var wide = from.Length > 2 ? from[2] : path.Number("wide", 2);
            best = MathF.Min(best, Stretches.Distance(point, new(from[0], from[1]), new(to[0], to[1])) / (wide / 2));
        }

        return best;
    }

    private float Nearest(string kind, Vector2 point)
    {
        var best = 99f;
        foreach (var line in lines)
        {
            if (line.Kind == kind)
                best = MathF.Min(best, Off(line, point));
        }

        return best;
    }

    private void LayGround(DescriptionLine line)
    {
        // Carve files each of these shapes under the tile of its first point, so the ground is
        // split into patches of 6 by 6 squares instead of one shape that would land in a single
        // tile.
        const int patch = 6;
        var step = line.Number("step", 0.4f);
        int wide = (int)((high.X - low.X) / step), deep = (int)((high.Y - low.Y) / step);
        for (var fromX = 0; fromX < wide; fromX += patch)
        {
            for (var fromZ = 0; fromZ < deep; fromZ += patch)
            {
                Shape[] skins = [new() { Crease = 25 }, new() { Crease = 25 }];
                for (var x = fromX; x < Math.Min(fromX + patch, wide); x++)
                {
                    for (var z = fromZ; z < Math.Min(fromZ + patch, deep); z++)
                    {
                        Vector3 a = At(x, z), b = At(x, z + 1), c = At(x + 1, z + 1), d = At(x + 1, z);
                        // The diagonal changes from square to square, so that the folds don't all
                        // run one way; both cuts keep the same winding.
                        var isEven = (x + z) % 2 == 0;
                        var chance = (Chance(x, z, 9) - 0.5f) * 0.07f;
                        AddFace(skins, a, b, isEven ? c : d, chance);
                        AddFace(skins, isEven ? a : b, c, d, chance);
                    }
                }

                for (var i = 0; i < skins.Length; i++)
                {
                    // A patch wholly on or off the paving leaves one skin empty, and Carve reads
                    // the first point of each part.
                    if (skins[i].Points.Count > 0)
                        work.Parts.Add(new PlacedShape { Shape = skins[i], Tone = work.Palette.Get(line.Word(1 + i), line),
                            Fade = 0, Casts = false });
                }
            }
        }

        Vector3 At(int x, int z)
        {
            // The shift hangs on the corner's number alone, so neighbouring squares and patches
            // share corners without cracks. At most 0.35 of a step each way, it can't make two
            // neighbours change places.
            var point = low + new Vector2(x + (Chance(x, z, 1) - 0.5f) * 0.7f, z + (Chance(x, z, 2) - 0.5f) * 0.7f) * step;
            // Flat up to 0.9 of a path's half width, so paving stones rest on level ground; the
            // unevenness is full from 1.9 on.
            return new Vector3(point.X, (Noise(point * 0.6f, 3) - 0.6f) * 0.12f * Math.Clamp(Nearest("pave", point) - 0.9f, 0, 1),
                point.Y);
        }

        void AddFace(Shape[] skins, Vector3 a, Vector3 b, Vector3 c, float chance)
        {
            var point = Plan.Flat(a + b + c) / 3;
            // Cliff columns stand here. Stopping at 0.8 rather than 1 lets the ground run in under
            // their rim.
            if (Nearest("cliff", point) < 0.8f)
                return;
            // Noise moves the border by up to 0.25 either way. At 1.1 with noise 0.7 the edge is
            // 1.2: bare ground, in the lighter band along the path.
            var edge = Nearest("pave", point) + (Noise(point * 1.7f, 5) - 0.5f) * 0.5f;
            var light = (Noise(point * 0.45f, 7) - 0.5f) * 0.5f + chance + (edge is > 1.12f and < 1.35f ? 0.14f : 0);
            skins[edge < 1.12f ? 1 : 0].Triangle(a, b, c, light);
        }
    }

    /// <summary>
    /// "pave tone [other] path x,z ... wide n size n [rings n]": flat stones along a line; the border crumbles.
    /// </summary>
    private void Pave(DescriptionLine line)
    {
        var seed = (int)line.Number("seed", 11);
        var rings = line.Number("rings");
        foreach (var stone in Stones(low, high, line.Number("size", 0.6f), line.Number("gap", 0.07f), seed,
            p => Off(line, p) < 1))
        {
            var off = Off(line, stone.Middle);
            // The further out, the more stones are missing: at 0.9 those with a chance below 0.44,
            // at 0.75 or less none. A crumble of 0 keeps them all.
            if (off > 0.75f && stone.Chance < (off - 0.7f) * 2.2f * line.Number("crumble", 1))
                continue;
            // With 4 rings, 0.3 gives 1 and takes the second tone, 0.6 gives 2 and takes the
            // first.
            var tone = line.Word(rings > 0 && (int)(off * rings) % 2 == 1 ? 2 : 1);
            work.Parts.Add(new PlacedShape
            {
                Shape = Shape.Slab(stone.Outline, 0, 0.035f + 0.03f * stone.Other, 0.03f),
                Tone = work.Palette.Get(tone, line, (stone.Chance - 0.5f) * 0.22f), Fade = 0, Casts = false, IsPaving = true,
            });
        }
    }

    /// <summary>
    /// "cliff rock grass path x,z,width ... high n [flat 1]": columns of stone under a cap of grass, lower at the rim.
    /// </summary>
    private void RaiseCliff(DescriptionLine line)
    {
        var high = line.Number("high", 2);
        var isFlat = line.Has("flat");
        // The local high is the cliff's height; this.high is the corner of the stage.
        foreach (var stone in Stones(low, this.high, line.Number("size", 1.1f), 0.015f, (int)line.Number("seed", 31),
            p => Off(line, p) < 1))
        {
            var (off, chance) = (Off(line, stone.Middle), stone.Chance);
            // Rim columns reach 0.35 to 0.75 of the height, inner ones 0.85 to 1.15. With height
            // 2, a rim column of chance 0.5 is 1.1 high.
            var top = high * (isFlat ? 0.98f + 0.04f * chance : off > 0.72f ? 0.35f + 0.4f * chance : 0.85f + 0.3f * chance);
            var tilt = (chance - 0.5f) * 0.1f;
            work.Parts.Add(new PlacedShape
            {
                Shape = Shape.Slab(stone.Outline, -0.1f, top, 0.09f, tilt),
                Tone = work.Palette.Get(line.Word(1), line, (chance - 0.5f) * 0.2f), Top = high,
            });
            // Low chance also means a low column, so the rim stones left bare are those below 0.53
            // of the height.
            if (off > 0.72f && chance < 0.45f && !isFlat)
                continue;
            // Widened about its middle to cover the gaps between columns; it starts 0.1 below the
            // column's top and shares its tilt, so no slit shows.
            var wider = Array.ConvertAll(stone.Outline, p => stone.Middle + (p - stone.Middle) * (1.02f + 0.08f * chance));
            work.Parts.Add(new PlacedShape
            {
                Shape = Shape.Slab(wider, top - 0.1f, top + 0.1f, 0.06f, tilt),
                Tone = work.Palette.Get(line.Word(2), line, (chance - 0.5f) * 0.16f), Fade = 0,
            });
        }
    }

    private void Put(DescriptionLine line)
    {
        // Each place is x,z and then, if given, height, turn and size. A turn on the line
        // overrides those of the places, while sizes multiply: grow 2 with 0.5 gives 1.
        foreach (var at in line.Rows("at", 2))
        {
            var place = new Vector3(at[0], at.Length > 2 ? at[2] : 0, at[1]);
            work.Put(line.Word(1), place, line.Number("turn", at.Length > 3 ? at[3] : 0),
                line.Number("grow", 1) * (at.Length > 4 ? at[4] : 1), line);
        }
    }

    /// <summary>"scatter piece count n [pave a,b] [cliff a,b] [grow a,b]": strews pieces where the ground is free.</summary>
    private void Strew(DescriptionLine line)
    {
        // A fixed seed repeats the same layout. Another draw inside the loop, or a changed order,
        // would move the pieces that follow.
        var random = new Random((int)line.Number("seed", 5));
        Vector2 grow = line.Pair("grow", 0.8f, 1.3f), pave = line.Pair("pave", 1.15f, 99), cliff = line.Pair("cliff", 1.1f, 99);
        // Thirty tries for each piece wanted, 1500 for 50, so the loop ends even where hardly any
        // ground fits; fewer pieces are then put.
        for (int left = (int)line.Number("count", 50), tries = left * 30; left > 0 && tries > 0; tries--)
        {
            var point = low + (high - low) * new Vector2(random.NextSingle(), random.NextSingle());
            float toPave = Nearest("pave", point), toCliff = Nearest("cliff", point);
            // Limits are shares of the half width, as in Off. An upper limit below 99 rejects
            // every point when the stage has no line of that kind.
            if (toPave < pave.X || toPave > pave.Y || toCliff < cliff.X || toCliff > cliff.Y
                || Noise(point * 0.5f, 21) < line.Number("clump"))
                continue;
            var turn = random.Next(360);
            work.Put(line.Word(1), new Vector3(point.X, 0, point.Y), turn, grow.X + (grow.Y - grow.X) * random.NextSingle(), line,
                (random.NextSingle() - 0.5f) * 0.2f);
            left--;
        }
    }
}
