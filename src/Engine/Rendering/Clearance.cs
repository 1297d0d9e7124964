using System.Numerics;

namespace Harbour.Engine;

/// <summary>What of a place stands before the point that must be seen: each such thing fades as one piece, and comes back once nobody is behind it.</summary>
internal sealed class Clearance
{
    private const float FadeSeconds = 0.18f;

    /// <summary>So long it stays away: who walks along a fence sees no flicker.</summary>
    private const float AwaySeconds = 0.35f;

    /// <summary>One looks at these places around the point: who stands there is seen whole, and what fills the middle of the picture goes, too.</summary>
    private const float Near = 0.38f, Wide = 1;

    /// <summary>How many of the wider ones may be covered.</summary>
    private const int MostWide = 3;

    /// <summary>What stands further along the way than this is beside the point, not before it.</summary>
    private const float Before = 0.95f;

    /// <summary>Of a whole picture everything goes that stands in it nearer to the eye than this share of the way.</summary>
    private const float Foreground = 0.55f;

    /// <summary>In a fight that goes which stands nearer than this share of the way and covers more than so many spots of a fine grid.</summary>
    private const float Looming = Before;
    private const int Little = 3, Columns = 9, Rows = 7;
    private static readonly Vector2[] Grid =
        [.. Enumerable.Range(0, Columns * Rows).Select(static i => new Vector2(i % Columns / (Columns - 1f) * 3.4f - 1.7f, i / Columns / (Rows - 1f) * 1.8f - 0.9f))];

    /// <summary>What is no wider than this, as a lamp post, slips through between lines of sight: it goes when it stands anywhere before them and higher than their knees.</summary>
    private const float Slim = 1.2f, Knees = -0.35f, Across = 1.7f;

    /// <summary>Where one looks for it: over the picture, in halves of its height.</summary>
    private static readonly Vector2[] Spots =
        [.. new[] { -1.6f, -0.8f, 0, 0.8f, 1.6f }.SelectMany(static _ => new[] { -0.6f, -0.1f, 0.4f, 0.9f }, static (x, y) => new Vector2(x, y))];

    private static readonly Vector2[] Ring = [.. Enumerable.Range(0, 8).Select(static i => new Vector2(MathF.Cos(i * MathF.Tau / 8), MathF.Sin(i * MathF.Tau / 8)))];

    private readonly List<Faded> faded = [];

    /// <summary>Finds what is in the way now, and goes on fading.</summary>
    /// <param name="wide">Half the height of the picture at the point where all of it counts, else 1.</param>
    /// <param name="foreground">Half the height of the picture there, if nothing may cover much of it.</param>
    public void Clear(List<DrawItem> items, SceneObject place, Vector3 eye, Vector3 point, float wide = Wide, float foreground = 0)
    {
        if (!Matrix4x4.Invert(place.Matrix, out var inside))
            return;
        (eye, point) = (Vector3.Transform(eye, inside), Vector3.Transform(point, inside));
        var reach = Math.Max(wide, foreground * Across);
        Vector3 low = Vector3.Min(eye, point) - new Vector3(reach), high = Vector3.Max(eye, point) + new Vector3(reach);
        foreach (var item in items)
        {
            if (!Meet(item.Mesh.Low, item.Mesh.High, low, high))
                continue;
            foreach (var thing in item.Mesh.Things)
            {
                if (!Meet(thing.Low, thing.High, low, high) || !Hides(item.Mesh, thing, eye, point, wide) && !(foreground > 0 && Looms(item.Mesh, thing, eye, point, foreground)))
                    continue;
                var known = faded.Find(other => other.Whole == item && other.Thing == thing);
                if (known is null)
                    faded.Add(known = new Faded(item, thing, place.Matrix));
                known.AwayUntil = Time.RealSeconds + AwaySeconds;
                if (wide > Wide)
                    known.Leave();
            }
        }

        for (var i = faded.Count - 1; i >= 0; i--)
        {
            if (!faded[i].Fade())
                faded.RemoveAt(i);
        }
    }

    /// <summary>The place is gone.</summary>
    public void Forget()
    {
        foreach (var thing in faded)
            thing.End();
        faded.Clear();
    }

    private static bool Meet(Vector3 low, Vector3 high, Vector3 otherLow, Vector3 otherHigh) =>
        low.X <= otherHigh.X && low.Y <= otherHigh.Y && low.Z <= otherHigh.Z && high.X >= otherLow.X && high.Y >= otherLow.Y && high.Z >= otherLow.Z;

    private static bool Hides(Mesh mesh, MeshThing thing, Vector3 eye, Vector3 point, float wide)
    {
        var way = point - eye;
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way));
        var up = Vector3.Normalize(Vector3.Cross(way, right));
        if (Stops(mesh, thing, eye, way))
            return true;
        var covered = 0;
        foreach (var spot in Ring)
        {
            var aside = right * spot.X + up * spot.Y;
            if (Stops(mesh, thing, eye, way + aside * Near) || Stops(mesh, thing, eye, way + aside * Wide) && ++covered > MostWide)
                return true;
        }

        return wide > Wide && (IsPostBefore(thing, eye, way, right, up, wide) || Array.Exists(Spots, spot => Stops(mesh, thing, eye, way + (right * spot.X + up * spot.Y) * wide, Foreground)));
    }

    /// <summary>Whether it fills more than a little of the picture before those who fight there.</summary>
    private static bool Looms(Mesh mesh, MeshThing thing, Vector3 eye, Vector3 point, float half)
    {
        var way = point - eye;
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way));
        var up = Vector3.Normalize(Vector3.Cross(way, right));
        var covered = 0;
        foreach (var spot in Grid)
        {
            if (Stops(mesh, thing, eye, way + (right * spot.X + up * spot.Y) * half, Looming) && ++covered > Little)
                return true;
        }

        return false;
    }

    private static bool IsPostBefore(MeshThing thing, Vector3 eye, Vector3 way, Vector3 right, Vector3 up, float wide)
    {
        var size = thing.High - thing.Low;
        if (Math.Max(size.X, size.Z) > Slim)
            return false;
        var top = ((thing.Low + thing.High) / 2) with { Y = thing.High.Y } - eye;
        var share = Vector3.Dot(top, way) / way.LengthSquared();
        if (share <= 0 || share >= Before)
            return false;
        var off = top / share - way;
        return Math.Abs(Vector3.Dot(off, right)) < Across * wide && Vector3.Dot(off, up) > Knees * wide;
    }

    /// <summary>Whether a line of sight ends at the thing.</summary>
    private static bool Stops(Mesh mesh, MeshThing thing, Vector3 eye, Vector3 way, float before = Before)
    {
        if (!Crosses(thing, eye, way))
            return false;
        for (var i = thing.First; i < thing.First + thing.Count; i += 3)
        {
            var a = At(i);
            Vector3 b = At(i + 1) - a, c = At(i + 2) - a, across = Vector3.Cross(way, c);
            var slope = Vector3.Dot(b, across);
            if (MathF.Abs(slope) < 1e-7f)
                continue;
            var off = eye - a;
            var u = Vector3.Dot(off, across) / slope;
            if (u is < 0 or > 1)
                continue;
            var rest = Vector3.Cross(off, b);
            var v = Vector3.Dot(way, rest) / slope;
            if (v >= 0 && u + v <= 1 && Vector3.Dot(c, rest) / slope is > 0 and var share && share < before)
                return true;
        }

        return false;

        Vector3 At(int corner)
        {
            var vertex = mesh.Vertices[mesh.Triangles[corner]];
            return mesh.Origin + new Vector3(vertex.X, vertex.Y, vertex.Z) * mesh.Grain;
        }
    }

    /// <summary>Whether it comes through the box around the thing.</summary>
    private static bool Crosses(MeshThing thing, Vector3 eye, Vector3 way)
    {
        Vector3 a = (thing.Low - eye) / way, b = (thing.High - eye) / way;
        Vector3 first = Vector3.Min(a, b), last = Vector3.Max(a, b);
        var (from, to) = (MathF.Max(first.X, MathF.Max(first.Y, first.Z)), MathF.Min(last.X, MathF.Min(last.Y, last.Z)));
        return from <= to && to > 0 && from < Before;
    }

    /// <summary>A thing that makes way: its mesh has a gap there, and in it stands what is left to be seen.</summary>
    private sealed class Faded
    {
        private readonly DrawItem rest;
        private float presence = 1;

        public Faded(DrawItem whole, MeshThing thing, Matrix4x4 place)
        {
            (Whole, Thing) = (whole, thing);
            rest = new DrawItem(whole.Mesh) { Run = (thing.First, thing.Count), CastsShadow = false, Layer = whole.Layer };
            rest.Place(place);
            var at = whole.Gaps.FindIndex(gap => gap.First > thing.First);
            whole.Gaps.Insert(at < 0 ? whole.Gaps.Count : at, (thing.First, thing.Count));
            Scenery.Current.Items.Add(rest);
        }

        public DrawItem Whole { get; }

        public MeshThing Thing { get; }

        public float AwayUntil { get; set; }

        /// <summary>A picture of people has no half-seen posts in it, not even at its beginning.</summary>
        public void Leave() => presence = 0;

        /// <returns>False once it is whole again.</returns>
        public bool Fade()
        {
            presence = Maths.MoveTowards(presence, Time.RealSeconds < AwayUntil ? 0 : 1, Time.RealDelta / FadeSeconds);
            rest.Tint = Colour.White with { A = presence };
            if (presence < 1)
                return true;
            End();
            return false;
        }

        public void End()
        {
            Whole.Gaps.Remove((Thing.First, Thing.Count));
            Scenery.Current.Items.Remove(rest);
        }
    }
}
