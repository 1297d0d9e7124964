using System.Numerics;
using System.Text.Json;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Makes a place from its plan and the theme of its region: the ground, what stands where the plan says so, and what chance
/// strews about. What is seen of it never hides a fighter.
/// </summary>
internal sealed partial class PlaceBuilder
{
    private const float Detail = 0.6f;

    /// <summary>
    /// How far the world goes on beyond the ground where one can walk: ahead of the camera, beside it and behind it.
    /// </summary>
    private const float Ahead = 20, Beside = 17, Behind = 8;

    /// <summary>The same for a camera that looks along the ground.</summary>
    private const float SeenLevel = 26;

    /// <summary>What is further beyond the edge is never seen from close by.</summary>
    private const float NearEdge = 4;

    /// <summary>How far no fog dims the picture, as a share of the way from the camera to the hero.</summary>
    private const float Clear = 1.35f;

    /// <summary>Nothing stands nearer to what lies on a way.</summary>
    private const float FindsRoom = 0.5f;

    /// <summary>The soil's triangles are larger than stones: where the ground bends, they would cut through them.</summary>
    private const float BelowSlopes = 0.3f;

    /// <summary>Nothing is strewn so near to the middle of a fight.</summary>
    private const float FightRoom = 7;

    /// <summary>Room for two who talk.</summary>
    private const float TalkRoom = 2.4f;

    /// <summary>More find more gaps through which something far away is seen, and take longer.</summary>
    private const int MostEyes = 500;

    private readonly DescriptionBook book;
    private readonly Plan plan;
    private readonly List<DescriptionLine> lines;

    /// <summary>What each paving that has a place of its own keeps for itself.</summary>
    private readonly Dictionary<DescriptionLine, PavedArea> areas;

    private readonly List<Inlay> inlays;
    private readonly DescriptionLine? floor;
    private readonly SceneWork work;
    private readonly Vector2 low;
    private readonly Vector2 high;
    private readonly List<(Vector2 At, float Round)> taken = [];

    /// <summary>Around these one has to walk, beside the holes of the plan.</summary>
    private readonly List<Vector2[]> solid = [];

    private PlaceBuilder(DescriptionBook book, Plan plan)
    {
        (this.book, this.plan) = (book, plan);
        var own = book.Find("dress " + plan.Dress).Where(line => line.Kind != "put").ToList();
        lines = [.. book.Get("theme " + plan.Theme).Where(line => !own.Any(bare => bare.Kind == "bare" && bare.Says(line.Kind))), .. own];
        floor = lines.Find(line => line.Kind == "floor");
        areas = lines.Where(line => line.Kind == "slabs" && line.Has("around")).ToDictionary(line => line, line => new PavedArea(line));
        var palette = new Palette(Palette.Common(book));
        palette.Read(book.Find("theme-tones"));
        palette.Read(lines.Where(line => line.Kind == "tones"));
        work = new SceneWork(book, palette, Detail, plan.IsSeenLevel);
        inlays = [.. lines.Where(line => line.Kind == "inlay").Select(line => new Inlay(line, work.Palette.Get(line.Word(1), line)))];
        Vector2[] beyond = plan.IsSeenLevel
            ? [new(SeenLevel), new(-SeenLevel)]
            : [plan.Away * Ahead, plan.Away * -Behind, plan.Across * Beside, plan.Across * -Beside];
        low = plan.Outline.Aggregate(Vector2.Min) + beyond.Aggregate(Vector2.Min);
        high = plan.Outline.Aggregate(Vector2.Max) + beyond.Aggregate(Vector2.Max);
    }

    /// <param name="book">Kit, themes and palette.</param>
    /// <param name="planLine">The place's line of places.jsonl.</param>
    public static Place Build(DescriptionBook book, string planLine)
    {
        using var json = JsonDocument.Parse(planLine);
        var plan = new Plan(json.RootElement);
        var builder = new PlaceBuilder(book, plan);
        builder.LayGround();
        builder.PutThings();
        foreach (var part in builder.work.Parts)
            part.IsFar = plan.Off(Plan.Flat(Vector3.Transform(part.Shape.Points[0], part.Place))) > NearEdge;

        var light = SceneWork.LightOf(builder.lines);
        if (plan.IsSeenLevel) // the town's camera sees far
            light = light with { FogDensity = MathF.Min(light.FogDensity, 0.011f * Sculptor.Pace),
                FogFrom = MathF.Max(light.FogFrom, 22 / Sculptor.Pace) };
        else if (!plan.IsMap) // fog begins behind the fighters, however far away the camera is
            light = light with { FogFrom = MathF.Max(light.FogFrom, plan.Distance / Sculptor.Pace * Clear) };
        Mesh[] meshes = [.. builder.work.Carve(plan.ToEye, plan.IsSeenLevel ? builder.Eyes() : null), .. builder.BelowPaving()];
        Wash.Over(meshes, builder.lines, builder.work.Palette, plan, builder.work.Lamps);
        return new Place
        {
            Meshes = meshes, Light = light, Lamps = [.. builder.work.Lamps],
            Spots = [.. plan.Spots.Select(SpotOf)],
            View = ViewOf(plan),
            Outline = Array.ConvertAll(plan.Outline, SceneWork.Game),
            Holes = [.. plan.Holes.Concat(builder.solid).Select(hole => Array.ConvertAll(hole, SceneWork.Game))],
            Floors = [.. plan.Floors.Select(floor => new Floor(Array.ConvertAll(floor.Outline, SceneWork.Game),
                floor.Low / Sculptor.Pace, floor.High / Sculptor.Pace))],
        };
    }

    /// <summary>Where the camera may stand around heroes all over the ground: behind them, further away in a fight, low in a talk, above them before a wall.</summary>
    private Vector3[] Eyes()
    {
        (float Away, float High)[] stands = [(1, 0.5f), (0.3f, 0.2f), (1.5f, 0.7f), (0.5f, 1)];
        Vector2 least = plan.Outline.Aggregate(Vector2.Min), most = plan.Outline.Aggregate(Vector2.Max);
        var step = MathF.Sqrt((most.X - least.X) * (most.Y - least.Y) / MostEyes);
        var eyes = new List<Vector3>();
        for (var x = least.X; x <= most.X; x += step)
        {
            for (var z = least.Y; z <= most.Y; z += step)
            {
                var hero = new Vector2(x, z);
                if (plan.Off(hero) > 0)
                    continue;
                var (away, high) = stands[eyes.Count % stands.Length];
                var (sin, cos) = MathF.SinCos(eyes.Count * 2.39996f);
                var at = hero + new Vector2(cos, sin) * (plan.Distance * away);
                eyes.Add(new Vector3(at.X, plan.Level(hero) + plan.Distance * high, at.Y));
            }
        }

        return [.. eyes];
    }

    private static Spot SpotOf(PlanSpot spot) => new(spot.Name, SceneWork.Game(spot.At), 180 - spot.Turn, spot.Size);

    private static Viewpoint ViewOf(Plan plan)
    {
        if (plan.IsMap)
            return new Viewpoint(Vector3.Zero, -plan.Turn, plan.Pitch, plan.Distance / Sculptor.Pace, plan.ViewAngle);
        var target = plan.Focus() + (plan.IsSeenLevel ? new Vector3(0, 2.7f, -1.6f) : new Vector3(0, 0.5f, -0.8f));
        return new Viewpoint(SceneWork.Game(target), -plan.Turn, plan.IsSeenLevel ? plan.Pitch - 7 : plan.Pitch,
            plan.Distance / Sculptor.Pace, 40);
    }

    private void LayGround()
    {
        foreach (var line in lines)
        {
            switch (line.Kind)
            {
                case "floor": LayFloor(line); break;
                case "grain": PaintGrain(line); break;
                case "line": PaintLines(line); break;
                case "slabs": LaySlabs(line); break;
                case "planks": LayPlanks(line); break;
                case "rim": LayRim(line); break;
                case "sea": LaySea(line); break;
            }
        }
    }

    private void PutThings()
    {
        var asker = lines[0];
        foreach (var thing in plan.Landmarks)
            PutLandmark(thing, asker);
        // special objects that have a body
        foreach (var spot in plan.Spots.Where(spot => book.Has("piece " + PieceName(spot.Name))))
            Stand(PieceName(spot.Name), spot.Flat, spot.Turn, 1, asker);
        foreach (var line in book.Find("dress " + plan.Name).Where(line => line.Kind == "put"))
            Dress(line);
        taken.AddRange(plan.Finds.Select(static find => (find.Flat, FindsRoom)));
        taken.AddRange(plan.People.Select(static person => (person.Flat, TalkRoom)));
        // Posts first: a gate of which one side is missing looks like none.
        foreach (var line in lines.Where(line => plan.IsSeenLevel || !line.Says("field")).OrderBy(static line => line.Kind != "door"))
        {
            switch (line.Kind)
            {
                case "door": PutPosts(line); break;
                case "along": PutAlong(line); break;
                case "round": PutRound(line); break;
                case "beside": PutBeside(line); break;
                case "wall": PutWall(line); break;
                case "strew": Strew(line); break;
            }
        }
    }

    /// <summary>
    /// Height of the ground: level where one walks, beyond it the profile "rise distance,height ..." of the floor.
    /// </summary>
    private float Height(Vector2 point)
    {
        float off = plan.Off(point), y = plan.Level(point);
        if (off < 0.1f && plan.IsSloping(point, 1.6f))
            return y - BelowSlopes;
        if (off < 0.1f || floor is null || !floor.Has("rise"))
            return y + MathF.Min(0, Scatter.Noise(point * 0.6f, 3) - 0.6f) * 0.12f * Math.Clamp(plan.Way(point) - 1.5f, 0, 1); // soil never drowns the stones on it
        var rise = Rise(floor, off) * (0.7f + 0.6f * Scatter.Noise(point * 0.35f, 4));
        return y + (rise > 0.6f ? MathF.Min(rise, plan.Room(point, 0.5f)) : rise);
    }

    private static float Rise(DescriptionLine line, float off)
    {
        var rows = line.Rows("rise", 2);
        for (var i = 1; i < rows.Length; i++)
        {
            var (from, to) = (rows[i - 1], rows[i]);
            if (off < to[0])
                return from[1] + (to[1] - from[1]) * Math.Clamp((off - from[0]) / (to[0] - from[0]), 0, 1);
        }

        return rows[^1][1];
    }
}
