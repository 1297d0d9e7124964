using System.Numerics;
using System.Text.Json;

namespace Harbour.Pack;

/// <summary>A thing that a plan names: where it is, which way it faces (degrees), how large it is.</summary>
internal sealed record PlanSpot(string Name, Vector3 At, float Turn, float Size)
{
    public Vector2 Flat => Plan.Flat(At);
}

/// <summary>
/// What a line of places.jsonl says of one place, in units of descriptions: x to the right, z towards the viewer. It answers
/// where one walks, how high the ground is, and what may stand where without hiding a fighter.
/// </summary>
internal sealed class Plan
{
    private const float Pace = Sculptor.Pace;
    private const float LevelPitch = 30;

    /// <summary>Who looks across a run looks down as far as this.</summary>
    private const float PitchAcross = 24;

    private readonly bool isSeenAcross;

    private readonly List<(Edge Edge, float Low, float High)> floors = [];
    private readonly Edge edge;
    private readonly Edge[] gaps;
    private readonly Stretches ways;

    public Plan(JsonElement plan)
    {
        Name = plan.GetProperty("scene").GetString()!;
        Theme = plan.GetProperty("theme").GetString()!.Replace(' ', '-');
        Dress = plan.TryGetProperty("dress", out var dress) ? dress.GetString()! : Name;
        Seed = plan.GetProperty("id").GetInt32() * 31;
        var camera = plan.GetProperty("camera");
        Pitch = camera.GetProperty("verticalAngle").GetSingle();
        Distance = camera.GetProperty("disToPlayer").GetSingle() * Pace;
        isSeenAcross = plan.TryGetProperty("across", out _);
        IsMap = plan.TryGetProperty("view", out var view);
        ViewAngle = IsMap ? view.GetProperty("fov").GetSingle() : 40;
        var (sin, cos) = MathF.SinCos(camera.GetProperty("flatAngle").GetSingle() * MathF.PI / 180);
        (Turn, Away) = (MathF.Atan2(cos, -sin) * 180 / MathF.PI, new(-cos, sin));
        Across = new Vector2(-Away.Y, Away.X);

        foreach (var ramp in All("ramps"))
            floors.Add((new Edge(Points(ramp.GetProperty("outline"))), Height(ramp, "from_y"), Height(ramp, "to_y")));
        foreach (var floor in All("floors"))
            floors.Add((new Edge(Points(floor.GetProperty("outline"))), Height(floor, "y"), Height(floor, "y")));
        Fights = [.. All("monster_grounds").Select(fight => Read(fight, "fight"))];
        Landmarks = [.. All("landmarks").Select(thing => Read(thing, "thing"))];
        Finds = [.. All("pick_ups").Select(thing => Read(thing, "find"))];
        People = [.. All("people").Select(thing => Read(thing, "person"))];
        Doors = [.. All("doors").Select(door => Read(door, "door"))];
        Start = Read(plan.GetProperty("start"), "start");
        Spots =
        [
            Start, .. All("starts").Select((at, i) => new PlanSpot($"start {i + 1}", Point(at), 0, 1)),
            .. Fights, .. Doors, .. All("objects").Select(thing => Read(thing, "object")),
        ];

        var outline = Points(plan.GetProperty("outline"));
        edge = new Edge(outline.Length > 0 ? outline : [new(-9, -6), new(9, -6), new(9, 6), new(-9, 6)]);
        Holes = [.. All("holes").Select(Points)];
        gaps = [.. Holes.Select(static hole => new Edge(hole))];
        Vector2[] route = [.. All("route").Select(at => Flat(Point(at)))];
        if (route.Length > 1 && !IsSeenLevel && Vector2.Distance(Start.Flat, route[0]) > 1)
            route = [Start.Flat, .. route]; // nobody begins beside the way
        Route = Bend(route);
        if (Route.Length == 0)
            Route = [edge.Points.Aggregate(Vector2.Add) / edge.Points.Length];
        var stretches = Route.Zip(Route.Skip(1)).ToList();
        if (Spots.FirstOrDefault(spot => spot.Name == "Camp") is { } camp)
            stretches.AddRange(Fights.Select(fight => (fight.Flat, Start.Flat)).Append((Start.Flat, camp.Flat))); // from the monsters to what they attack
        ways = new Stretches(stretches);
        (Behind, Under) = (Words("behind_the_edge"), Words("underfoot"));
        Heart = Landmarks.FirstOrDefault(thing => Off(thing.Flat) < -3)?.Flat ?? Route[^1];

        IEnumerable<JsonElement> All(string key) => plan.TryGetProperty(key, out var list) ? list.EnumerateArray() : [];
        string[] Words(string key) => [.. All(key).Select(word => word.GetString()!)];
    }

    public string Name { get; }

    public string Theme { get; }

    /// <summary>The place whose hour and small things it has: its own, or that of the place for which it stands.</summary>
    public string Dress { get; }

    public int Seed { get; }

    /// <summary>
    /// Of the camera: degrees downwards, how far from the hero, turn about y, and the level way from it to the hero.
    /// </summary>
    public float Pitch { get; }

    public float Distance { get; }

    public float ViewAngle { get; }

    /// <summary>Seen as a whole from high above; the picture's middle is the plan's.</summary>
    public bool IsMap { get; }

    public float Turn { get; }

    public Vector2 Away { get; }

    public Vector2 Across { get; }

    /// <summary>The camera looks along the ground and sees far, as in town.</summary>
    public bool IsSeenLevel => Pitch < LevelPitch;

    /// <summary>The way to the camera, which keeps its side; none where it sees far and wide, or from two sides.</summary>
    public Vector3? ToEye
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Pitch * MathF.PI / 180);
            return IsSeenLevel || isSeenAcross ? null : new Vector3(-Away.X * cos, sin, -Away.Y * cos);
        }
    }

    /// <summary>The ground goes on so far beyond where anybody's middle can be: feet have room on it. Towns and heaths are so wide that nobody comes to their edge.</summary>
    public float Feet => IsSeenLevel ? 0 : 0.5f;

    public Vector2[] Outline => edge.Points;

    public Vector2[] Route { get; }

    public IReadOnlyList<Vector2[]> Holes { get; }

    public PlanSpot Start { get; }

    public IReadOnlyList<PlanSpot> Landmarks { get; }

    public IReadOnlyList<PlanSpot> Fights { get; }

    /// <summary>What lies on the way to be taken along.</summary>
    public IReadOnlyList<PlanSpot> Finds { get; }

    /// <summary>Where somebody stands to whom players walk, and what they come to gather.</summary>
    public IReadOnlyList<PlanSpot> People { get; }

    public IReadOnlyList<PlanSpot> Doors { get; }

    /// <summary>Everything with a name that the game may ask for.</summary>
    public IReadOnlyList<PlanSpot> Spots { get; }

    /// <summary>Things to strew beyond the edge, and on the ground.</summary>
    public string[] Behind { get; }

    public string[] Under { get; }

    /// <summary>Around this the paving runs in rings: a landmark that one can walk around, or the middle.</summary>
    public Vector2 Heart { get; }

    public IEnumerable<(Vector2[] Outline, float Low, float High)> Floors =>
        floors.Select(floor => (floor.Edge.Points, floor.Low, floor.High));

    public static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    /// <summary>From paces of the plan.</summary>
    public static Vector2 At(float x, float z) => new Vector2(x, -z) * Pace;

    /// <summary>Distance to the ground; below 0 on it. Who walks stays half a body within its edge.</summary>
    public float Off(Vector2 point) => edge.Distance(point) - Feet;

    /// <summary>Distance to whoever may walk by, also from within a hole; below 0 where somebody would touch it.</summary>
    public float Clear(Vector2 point)
    {
        var off = edge.Distance(point);
        foreach (var gap in gaps)
            off = MathF.Max(off, -gap.Distance(point));
        return off - Feet;
    }

    /// <summary>Nobody walks there, in the midst of the ground.</summary>
    public bool IsHole(Vector2 point) => Array.Exists(gaps, gap => gap.Distance(point) < 0);

    /// <summary>Distance to the routes and the middles of the fights.</summary>
    public float Way(Vector2 point)
    {
        var best = ways.Distance(point);
        if (Route.Length == 1)
            best = MathF.Min(best, MathF.Max(0, Vector2.Distance(point, Route[0]) - 6.5f)); // an arena's middle is all way
        foreach (var fight in Fights)
            best = MathF.Min(best, MathF.Max(0, Vector2.Distance(point, fight.Flat) - fight.Size * Pace * 0.45f));
        return best;
    }

    /// <summary>Height of the floor here, or of the nearest one.</summary>
    public float Level(Vector2 point)
    {
        if (floors.Count == 0)
            return 0;
        var (floor, low, high) = floors.MinBy(floor => MathF.Max(0, floor.Edge.Distance(point)));
        if (low == high)
            return low;
        var corners = floor.Points;
        float below = Stretches.Distance(point, corners[3], corners[0]),
            above = Stretches.Distance(point, corners[1], corners[2]);
        return low + (high - low) * below / (below + above);
    }

    /// <summary>Whether the ground rises or falls nearer than this.</summary>
    public bool IsSloping(Vector2 point, float near)
    {
        if (!floors.Exists(static floor => floor.Low != floor.High))
            return false;
        var y = Level(point);
        foreach (var way in (ReadOnlySpan<Vector2>)[Away, -Away, Across, -Across])
        {
            if (MathF.Abs(Level(point + way * near) - y) > 0.02f)
                return true;
        }

        return false;
    }

    /// <summary>How high a thing may stand here without hiding fighters behind it from the camera.</summary>
    public float Room(Vector2 point, float round) =>
        MathF.Min(Room(point, round, Away, Across, Pitch), isSeenAcross ? Room(point, round, -Across, Away, PitchAcross) : 99);

    private float Room(Vector2 point, float round, Vector2 away, Vector2 across, float pitch)
    {
        var room = 99f;
        var slope = MathF.Tan(pitch * MathF.PI / 180);
        for (var side = -1; side <= 1; side++)
        {
            for (float far = 0.3f, off; far < 18; far += MathF.Max(0.5f, off))
            {
                off = Off(point + across * (round * side) + away * far);
                if (off > -1.2f)
                    continue; // at the very edge a fighter may stand behind something up to his chest
                room = MathF.Min(room, 0.6f + far * slope * 0.7f);
                break;
            }
        }

        return room;
    }

    /// <summary>The most telling spot for a picture: on the way, with a large landmark ahead.</summary>
    public Vector3 Focus()
    {
        if (IsSeenLevel || Landmarks.Count == 0)
            return Start.At;
        var way = Route.Length > 1
            ? Enumerable.Range(0, Route.Length * 8 - 8).Select(i => Vector2.Lerp(Route[i / 8], Route[i / 8 + 1], i % 8 / 8f))
            : Enumerable.Range(0, 14).Select(i => Route[0] + Away * i);

        // An edge behind closes the picture.
        var best = way.SelectMany(p => new[] { p - Across * 2.4f, p, p + Across * 2.4f }).Where(p => Off(p) < -2)
            .DefaultIfEmpty(Route[0])
            .MinBy(p => Landmarks.Min(thing => Cost(p, thing)) - (Off(p + Away * 11) > 0 ? 4 : 0));
        return new Vector3(best.X, Level(best), best.Y);

        float Cost(Vector2 point, PlanSpot thing)
        {
            var far = thing.Flat - point;
            return MathF.Abs(Vector2.Dot(far, Away) - 6)
                + MathF.Max(0, MathF.Abs(Vector2.Dot(far, Across)) - 5) * 1.6f - thing.Size * 1.5f;
        }
    }

    /// <summary>Cuts the corners, because ways bend.</summary>
    private static Vector2[] Bend(Vector2[] route)
    {
        for (var round = 0; round < 2 && route.Length > 2; round++)
        {
            var middle = route.Zip(route.Skip(1))
                .SelectMany(s => new[] { Vector2.Lerp(s.First, s.Second, 0.25f), Vector2.Lerp(s.First, s.Second, 0.75f) });
            route = [route[0], .. middle, route[^1]];
        }

        return route;
    }

    private static float Height(JsonElement of, string key) => of.GetProperty(key).GetSingle() * Pace;

    private static Vector3 Point(JsonElement at)
    {
        var parts = at.EnumerateArray().Select(number => number.GetSingle() * Pace).ToArray();
        return parts.Length > 2 ? new Vector3(parts[0], parts[1], -parts[2]) : new Vector3(parts[0], 0, -parts[1]);
    }

    private static Vector2[] Points(JsonElement list) => [.. list.EnumerateArray().Select(at => Flat(Point(at)))];

    private static PlanSpot Read(JsonElement spot, string kind)
    {
        var name = spot.TryGetProperty(kind, out var thing) || spot.TryGetProperty("name", out thing) ? thing.GetString()! : kind;
        return new PlanSpot(name, Point(spot.GetProperty("at")), 180 - Number("turn", 180),
            Number("size", Number("width", Number("radius", 1))));

        float Number(string key, float or) =>
            spot.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.Number ? value.GetSingle() : or;
    }
}
