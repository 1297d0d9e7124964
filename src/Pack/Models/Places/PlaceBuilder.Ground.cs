using System.Numerics;
using Harbour.Engine;
using static Harbour.Pack.Scatter;

namespace Harbour.Pack;

/// <summary>What lies on the ground of a place: paving, boards, rocks beyond the edge, water.</summary>
internal sealed partial class PlaceBuilder
{
    /// <summary>
    /// "slabs tone tone2 [rows|squares|rounds] size n gap n way a,b": flat stones where the way is that far; they crumble at the outer end.
    /// With "around x,z ... out a,b" they lie only that far from there, and others keep off. "gone n piece": where the floor shows its second
    /// tone, that share of the stones is gone, and the piece grows there. There they can be "boards n" long, "turn n" against the width of the picture.
    /// </summary>
    private void LaySlabs(DescriptionLine line)
    {
        var way = line.Pair("way", 0, 99);
        var seed = (int)line.Number("seed", 11);
        float crumble = line.Number("crumble", 1.2f), over = line.Number("over", -0.15f), gone = line.Number("gone");
        float size = line.Number("size", 0.9f), gap = line.Number("gap", 0.08f), tall = line.Number("high", 0.035f), bevel = line.Number("bevel", 0.03f);
        var isSquare = line.Says("squares");
        var isDeck = floor?.Number("to", floor.Has("rise") ? 99 : 1.2f) < 0.5f; // below its edge is nothing: it is cut cleanly
        var own = areas.GetValueOrDefault(line);
        var others = areas.Where(other => other.Key != line && (own is null || lines.IndexOf(other.Key) < lines.IndexOf(line))).Select(other => other.Value).ToArray();
        var stones = line.Says("rounds") && own is not null ? own.Rings(size, gap, seed)
            : line.Has("boards") && own is not null ? own.Boards(size, line.Number("boards"), line.Number("turn"), gap, seed)
            : isSquare || line.Says("rows") ? Rows(low, high, size, gap, seed, isSquare, IsPaved) : Stones(low, high, size, gap, seed, IsPaved);
        foreach (var stone in stones)
        {
            var far = plan.Way(stone.Middle);
            if (far < way.X || far > way.Y - crumble * stone.Chance)
                continue;
            var outline = own is null || line.Says("rounds") || line.Has("boards") ? stone.Outline : own.Within(stone.Outline, stone.Middle, gap);
            foreach (var other in others)
            {
                if (outline.Length > 0)
                    outline = other.Without(outline, stone.Middle, gap);
            }

            if (isDeck && outline.Length > 0)
                outline = Outline.Cut(outline, point => 0.05f - plan.Off(point));
            if (outline.Length == 0)
                continue;
            var isOther = isSquare ? ((stone.X + stone.Z) & 1) == 1 : line.Has("rings")
                ? (int)(Vector2.Distance(stone.Middle, plan.Heart) / line.Number("rings", 3)) % 2 == 1
                : Noise(stone.Middle * 0.22f, seed + 2) > line.Number("share", 0.55f);
            var y = plan.Level(stone.Middle);
            if (gone > 0 && floor is not null && SoilAt(floor, 2, stone.Middle).Tones.X > 0.1f && Chance(stone.X, stone.Z, seed + 7) < gone)
            {
                if (line.Words.Count > 3)
                    work.Put(PieceFor(line.Words[^1]), new Vector3(stone.Middle.X, y, stone.Middle.Y), stone.Chance * 360, 0.7f + 0.5f * stone.Other, line);
                continue;
            }

            var top = y + tall + tall * 0.85f * stone.Other;
            var shape = Shape.Slab(outline, y, top, bevel);
            Lean(shape, stone.Middle);
            AddFlat(shape, work.Palette.Get(line.Word(isOther ? 2 : 1), line, (stone.Chance - 0.5f) * line.Number("motley", 0.2f)), y, isPaving: true,
                plan.IsSeenLevel ? Shape.Slab(outline, top, top, 0) : null);
            if (own is null)
                continue;
            LayInlays(outline, top, y, bevel, stone.Chance - 0.5f);

            // Whatever the ground around is made of, joints are only a darker shade of the stones.
            var centre = outline.Aggregate(Vector2.Add) / outline.Length;
            var joint = Array.ConvertAll(outline, point => point + Vector2.Normalize(point - centre) * (gap * 0.7f));
            var below = Shape.Slab(joint, y + tall * 0.4f, y + tall * 0.4f, 0);
            Lean(below, stone.Middle);
            AddFlat(below, work.Palette.Get(line.Word(1), line).Shade(-0.2f), y);
        }

        bool IsPaved(Vector2 point) => plan.Off(point) < (isDeck ? size : over);
    }

    /// <summary>
    /// Far away nobody sees the soil below paving that lies everywhere, so it isn't there. What still shines through a joint looks like the stones: joints
    /// fade into them before.
    /// </summary>
    private List<Mesh> BelowPaving()
    {
        if (!plan.IsSeenLevel || lines.Find(static line => line.Kind == "slabs" && !line.Has("around") && !line.Has("way")) is not { } paving)
            return [];
        const float step = 2, deep = 0.1f;
        var shape = new Shape();
        for (var z = low.Y; z < high.Y; z += step)
        {
            for (var x = low.X; x < high.X; x += step)
            {
                var from = x;
                while (IsWithin(x, z) && IsWithin(x + step, z) && IsWithin(x, z + step) && IsWithin(x + step, z + step))
                    x += step;
                if (x == from)
                    continue;
                Vector3 a = At(from, z), b = At(from, z + step), c = At(x, z + step), d = At(x, z);
                shape.Triangle(a, b, c);
                shape.Triangle(a, c, d);
            }
        }

        var sheet = new PlacedShape { Shape = shape, Tone = work.Palette.Get(paving.Word(1), paving), Fade = 0, Shade = 0, Casts = false };
        return shape.Points.Count == 0 ? [] : Sculptor.Build([sheet], null, 1, 1, SceneWork.ToGame);

        bool IsWithin(float x, float z) => plan.Off(new Vector2(x, z)) < 0;

        Vector3 At(float x, float z) => new(x, plan.Level(new Vector2(x, z)) - deep, z);
    }

    /// <summary>On a slope a flat stone lies as the ground does, or one half of it would stick out and the other drown.</summary>
    private void Lean(Shape stone, Vector2 middle)
    {
        if (!plan.IsSloping(middle, 1))
            return;
        var level = plan.Level(middle);
        for (var i = 0; i < stone.Points.Count; i++)
            stone.Points[i] += new Vector3(0, plan.Level(Plan.Flat(stone.Points[i])) - level, 0);
    }

    /// <summary>Colours a stone where the shapes of a mosaic cover it, each above those before it.</summary>
    private void LayInlays(Vector2[] outline, float top, float ground, float bevel, float light)
    {
        if (inlays.Count == 0)
            return;
        var centre = outline.Aggregate(Vector2.Add) / outline.Length;
        var share = 1 - 0.6f * bevel / MathF.Max(bevel * 2, outline.Average(point => Vector2.Distance(point, centre)));
        var stone = Array.ConvertAll(outline, point => centre + (point - centre) * share);
        foreach (var (tone, skin) in Inlay.On(stone, inlays, top))
            AddFlat(skin, tone.Shade(light * 0.24f), ground);
    }

    /// <summary>
    /// "planks tone wide n every n": boards across the route, here and there one is missing; "long n": boards of this length
    /// everywhere, "turn n" against the width of the picture. "planks tone other" mends it with boards of another tone, a "share" of them.
    /// </summary>
    private void LayPlanks(DescriptionLine line)
    {
        float every = line.Number("every", 0.62f), size = line.Number("long");
        if (size > 0)
        {
            var (sin, cos) = MathF.SinCos(line.Number("turn") * MathF.PI / 180);
            Vector2 way = new(cos, sin), side = new(-sin, cos), along = way * (size / 2 - 0.03f), across = side * ((every - line.Number("gap", 0.06f)) / 2);
            Vector2[] corners = [low, new(high.X, low.Y), high, new(low.X, high.Y)];
            float Least(Vector2 axis) => corners.Min(corner => Vector2.Dot(corner, axis));
            float Most(Vector2 axis) => corners.Max(corner => Vector2.Dot(corner, axis));
            for (var z = (int)(Least(side) / every) - 1; z * every < Most(side); z++)
            {
                for (var x = (int)(Least(way) / size) - 1; x * size < Most(way); x++)
                {
                    var middle = way * ((x + Chance(0, z, 72)) * size) + side * (z * every);
                    foreach (var (from, to) in OnGround(middle - along, middle + along, across.Length(), 0.05f + line.Number("over", 0.3f) * Chance(x, z, 74)))
                        AddBoard(line, (from + to) / 2, (to - from) / 2, across, Chance(x, z, 73), Chance(x, z, 75) < line.Number("share", 0.07f));
                }
            }

            return;
        }

        var left = 0f;
        for (var i = 0; i + 1 < plan.Route.Length; i++)
        {
            Vector2 from = plan.Route[i], way = plan.Route[i + 1] - from;
            var length = way.Length();
            for (way /= length; left < length; left += every)
            {
                var middle = from + way * left;
                var chance = Chance((int)MathF.Round(middle.X * 9), (int)MathF.Round(middle.Y * 9), 71);
                if (line.Says("neat"))
                    chance = 0.45f + chance * 0.1f;
                if (chance < 0.1f || plan.Off(middle) > 0 || areas.Values.Any(area => area.Reaches(middle, every / 2)))
                    continue;
                var along = way * (every / 2 - line.Number("gap", 0.08f) / 2);
                var across = Vector2.Normalize(new Vector2(-way.Y, way.X) + way * (chance - 0.5f) * 0.16f);
                AddBoard(line, middle, along, across * (line.Number("wide", 2) / 2 * (0.88f + 0.24f * chance)), chance);
            }

            left -= length;
        }
    }

    /// <summary>The stretches of a board that lie on the ground, or that far beyond its edge, and not on other paving.</summary>
    private IEnumerable<(Vector2 From, Vector2 To)> OnGround(Vector2 from, Vector2 to, float deep, float over)
    {
        const float step = 0.1f;
        var (way, steps) = (to - from, (int)(Vector2.Distance(from, to) / step));
        var first = -1;
        for (var i = 0; i <= steps + 1; i++)
        {
            var isOn = i <= steps && from + way * i / steps is var at && plan.Off(at) < over && !areas.Values.Any(area => area.Reaches(at, deep));
            if (isOn && first < 0)
                first = i;
            else if (!isOn && first >= 0)
            {
                if (i - 1 - first > 1)
                    yield return (from + way * first / steps, from + way * (i - 1) / steps);
                first = -1;
            }
        }
    }

    private void AddBoard(DescriptionLine line, Vector2 middle, Vector2 along, Vector2 across, float chance, bool isMended = false)
    {
        float y = plan.Level(middle) + line.Number("lift"), top = y + 0.06f + 0.03f * chance, bevel = line.Number("bevel", 0.03f);
        Vector2[] outline = [middle - along - across, middle + along - across, middle + along + across, middle - along + across];
        AddFlat(Shape.Slab(outline, y, top, bevel), work.Palette.Get(line.Word(isMended && line.Words.Count > 2 ? 2 : 1), line, (chance - 0.5f) * line.Number("motley", 0.3f)), y, isPaving: true);
        if (line.Has("long"))
            LayInlays(outline, top, y, bevel, chance - 0.5f);
    }

    private void AddFlat(Shape shape, Tone tone, float ground, bool isPaving = false, Shape? coarse = null) => work.Parts.Add(new PlacedShape
    {
        Shape = shape, Coarse = coarse, Tone = tone, Fade = 0, Casts = false, Ground = ground, IsPaving = isPaving,
    });

    /// <summary>
    /// "rim rock [cap] size n out a,b rise distance,height ... foot n": columns of stone beyond the edge, up or down.
    /// </summary>
    private void LayRim(DescriptionLine line)
    {
        const float step = 0.2f;
        var range = line.Pair("out", 0.1f, 14);
        float foot = line.Number("foot", -0.1f), rough = line.Number("rough", 0.4f), stair = line.Number("stair"), size = line.Number("size", 1.3f);
        foreach (var stone in Stones(low, high, size, 0.015f, (int)line.Number("seed", 31),
            p => plan.Off(p) is var off && off > range.X && off < range.Y))
        {
            var (middle, chance) = (stone.Middle, stone.Chance);
            var rise = Rise(line, plan.Off(middle));
            var top = stair > 0 ? MathF.Round(rise / stair) * stair : rise * (1 - rough / 2 + rough * chance)
                + rough * (chance - 0.5f) * 0.4f;
            var level = plan.Level(middle);
            var bottom = level + foot;
            top = level + (top > 0.6f ? MathF.Min(top, plan.Room(middle, 0.6f)) : top);
            if (top < bottom + 0.1f)
                continue;
            var outline = top > level + step ? Outline.Cut(stone.Outline, point => plan.Off(point)) : stone.Outline; // nobody stands in a rock
            if (outline.Length == 0)
                continue;
            var tilt = stair > 0 ? 0 : (chance - 0.5f) * 0.1f;
            var isAmongOthers = top < level + 0.2f && plan.Off(middle) < range.Y - size * 1.2f; // only the last ones show their sides
            work.Parts.Add(new PlacedShape
            {
                Shape = Shape.Slab(outline, bottom, top, 0.09f, tilt),
                Coarse = plan.IsSeenLevel ? Shape.Slab(outline, isAmongOthers ? top : bottom, top, 0, tilt) : null,
                Tone = work.Palette.Get(line.Word(1), line, (chance - 0.5f) * 0.2f),
                Base = bottom, Top = MathF.Max(top, bottom + 2), Ground = bottom,
            });
            if (line.Words.Count < 3)
                continue;
            var wider = Array.ConvertAll(outline, p => middle + (p - middle) * (1.02f + 0.08f * chance));
            work.Parts.Add(new PlacedShape
            {
                Shape = Shape.Slab(wider, top - 0.1f, top + 0.1f, 0.06f, tilt),
                Coarse = plan.IsSeenLevel ? Shape.Slab(wider, top - 0.1f, top + 0.1f, 0, tilt) : null,
                Tone = work.Palette.Get(line.Word(2), line, (chance - 0.5f) * 0.16f),
                Fade = 0, Ground = bottom,
            });
        }
    }

    /// <summary>
    /// "sea tone foam at height": a calm plane, lighter towards the shore. Water has its foam from the way it is drawn; what else
    /// a sea may be made of gets broken lines of it. "from n": so far in below the ground it reaches, where one sees it past an edge.
    /// </summary>
    private void LaySea(DescriptionLine line)
    {
        float y = line.Number("at", -0.5f), step = line.Number("step", 1.5f), shore = line.Number("shore", 1), from = line.Number("from", shore - 2),
            tile = step * Patch;
        var tones = line.Words.Skip(1).Take(2).Select(name => work.Palette.Get(name, line)).ToArray();
        var isWater = tones[0].IsWater;
        var deepest = floor is not null && floor.Has("rise") ? Rise(floor, float.MaxValue) : y;
        for (var tileX = (int)MathF.Floor(low.X / tile); tileX * tile < high.X; tileX++)
        {
            for (var tileZ = (int)MathF.Floor(low.Y / tile); tileZ * tile < high.Y; tileZ++)
            {
                Shape[] skins = [new() { Crease = 20 }, new() { Crease = 20 }];
                for (var x = tileX * Patch; x < (tileX + 1) * Patch; x++)
                {
                    for (var z = tileZ * Patch; z < (tileZ + 1) * Patch; z++)
                    {
                        Add(skins, At(x, z), At(x, z + 1), At(x + 1, z + 1));
                        Add(skins, At(x, z), At(x + 1, z + 1), At(x + 1, z));
                    }
                }

                var middle = new Vector2(tileX + 0.5f, tileZ + 0.5f) * tile;
                if (line.Has("color") && plan.Off(middle) is > 0 and < 9)
                    work.AddLamp(new Vector3(middle.X, y + 0.6f, middle.Y), step * 5, line.Vector("color"));
                for (var i = 0; i < skins.Length; i++)
                {
                    if (skins[i].Points.Count > 0)
                        work.Parts.Add(new PlacedShape { Shape = skins[i], Tone = tones[i], Fade = 0, Shade = 0, Casts = false });
                }
            }
        }

        Vector3 At(int x, int z) => new(
            (x + (Chance(x, z, 61) - 0.5f) * 0.6f) * step, isWater ? y : y + 0.05f * Chance(x, z, 63),
            (z + (Chance(x, z, 62) - 0.5f) * 0.6f) * step);

        void Add(Shape[] skins, Vector3 a, Vector3 b, Vector3 c)
        {
            var p = Plan.Flat(a + b + c) / 3;
            var off = plan.Off(p);
            if (off < from)
                return;
            if (isWater)
            {
                skins[0].Triangle(a, b, c);
                foreach (var corner in (ReadOnlySpan<Vector3>)[a, b, c])
                {
                    var beyond = plan.Off(Plan.Flat(corner)) - shore;
                    skins[0].SoftLight.Add(Math.Clamp(0.2f - beyond * 0.035f, -0.2f, 0.2f));
                    skins[0].Depth.Add(Math.Clamp(deepest < y ? (y - Height(Plan.Flat(corner))) / (y - deepest) : beyond / 4, 0, 1));
                }

                return;
            }

            var isFoam = off < shore + 2.2f * Noise(p * 0.5f, 64) * Noise(p * 0.5f, 64);
            var streak = Noise(p * new Vector2(0.2f, 0.9f), 65) > 0.76f ? 0.16f : 0;
            skins[isFoam ? 1 : 0].Triangle(a, b, c, Math.Clamp(0.22f - (off - shore) * 0.05f, -0.25f, 0.25f)
                + (Noise(p * 0.3f, 66) - 0.5f) * 0.2f + streak);
        }
    }
}
