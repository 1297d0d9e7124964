using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// What of a place stands before the point that must be seen: each such thing fades as one piece, and comes back once nobody is
/// behind it.
/// </summary>
internal sealed class Clearance
{
    private const float FadeSeconds = 0.18f;

    /// <summary>So long it stays away: who walks along a fence sees no flicker.</summary>
    private const float AwaySeconds = 0.35f;

    /// <summary>
    /// One looks at these places around the point: who stands there is seen whole, and what fills the middle of the picture goes,
    /// too.
    /// </summary>
    private const float Near = 0.38f, Wide = 1;

    /// <summary>How many of the wider ones may be covered.</summary>
    private const int MostWide = 3;

    /// <summary>What stands further along the way than this is beside the point, not before it.</summary>
    private const float Before = 0.95f;

    /// <summary>Of a whole picture everything goes that stands in it nearer to the eye than this share of the way.</summary>
    private const float Foreground = 0.55f;

    /// <summary>
    /// In a fight that goes which stands nearer than this share of the way and covers more than so many spots of a fine grid.
    /// </summary>
    private const float Looming = Before;
    private const int Little = 3, Columns = 9, Rows = 7;

    /// <summary>What is no higher than this lies on the ground and hides nobody.</summary>
    private const float Flat = 0.12f;

    /// <summary>Half the size of that grid, in halves of the picture's height.</summary>
    private static readonly Vector2 GridHalf = new(1.7f, 0.9f);

    /// <summary>
    /// What is no wider than this, as a lamp post, slips through between lines of sight: it goes when it stands anywhere before
    /// them and higher than their knees.
    /// </summary>
    private const float Slim = 1.2f, Knees = -0.35f, Across = 1.7f;

    /// <summary>Where one looks for it: over the picture, in halves of its height.</summary>
    private static readonly Vector2[] Spots =
        [.. new[] { -1.6f, -0.8f, 0, 0.8f,
            1.6f }.SelectMany(static _ => new[] { -0.6f, -0.1f, 0.4f, 0.9f }, static (x, y) => new Vector2(x, y))];

    private static readonly Vector2[] Ring =
        [.. Enumerable.Range(0, 8).Select(static i => new Vector2(MathF.Cos(i * MathF.Tau / 8), MathF.Sin(i * MathF.Tau / 8)))];

    /// <summary>
    /// Heights at which somebody's legs are looked for, half as wide as they are, and how near to them things still stand before
    /// them.
    /// </summary>
    private const float Shin = 0.12f, Knee = 0.4f, LegsHalf = 0.32f, BeforeLegs = 0.99f;

    /// <summary>A bush is so wide at least and at most, and no higher: whoever stands in one has it to themselves.</summary>
    private const float LeastBush = 0.4f, MostBush = 2, HighestBush = 1.3f;

    /// <summary>What is as large as a house stands beside a fight, not before it, as long as it covers nothing between these columns, and elsewhere no ground on which somebody could stand. Once it has to go it goes slowly, and stays away.</summary>
    private const float Large = 3, HouseWide = 1.5f, HouseHigh = 2.4f, LargeFadeSeconds = 0.6f, LargeAwaySeconds = 4;
    private const int FirstOfMiddle = 2, LastOfMiddle = Columns - 3;

    /// <summary>Somebody's feet and their head: a house hides them by either.</summary>
    private static readonly float[] Heights = [0, 1];

    private readonly List<Faded> faded = [];
    private float clearedAt = float.NegativeInfinity;

    /// <summary>Finds what is in the way now, and goes on fading.</summary>
    /// <param name="wide">Half the height of the picture at the point where all of it counts, else 1.</param>
    /// <param name="foreground">Half the height of the picture there, if nothing may cover much of it.</param>
    /// <param name="widest">What is wider may cover the picture all the same.</param>
    /// <param name="cleanTo">Up to this share of the way nothing stands in the picture.</param>
    /// <param name="shown">Where those stand of whom one wants to see the legs, too.</param>
    /// <param name="left">So much is left of what makes way, and of all that stands on it; null: each thing goes by itself, and wholly.</param>
    public void Clear(List<DrawItem> items, SceneObject place, Vector3 eye, Vector3 point, float wide = Wide,
        float foreground = 0, float widest = float.MaxValue, float cleanTo = 0, List<Vector3>? shown = null, float? left = null)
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
                if (!Meet(thing.Low, thing.High, low, high))
                    continue;
                var isBefore = Hides(item.Mesh, thing, eye, point, wide);
                if (!isBefore && !IsBushAround(thing, point)
                    && !(foreground > 0 && Math.Max(thing.High.X - thing.Low.X, thing.High.Z - thing.Low.Z) < widest
                        && Looms(item.Mesh, thing, eye, point, foreground, cleanTo, place.Matrix))
                            && !(shown is not null && HidesLegs(item.Mesh, thing, eye, shown, inside)))
                    continue;
                var rest = isBefore ? left ?? 0 : 0; // what only stands right before the eye would be a smear
                Fade(item, thing, place, wide > Wide, rest);
                if (left is not null)
                    TakeAlong(items, thing, place, wide > Wide, rest);
            }
        }

        var passed = Time.RealSeconds - clearedAt; // a film draws few of the frames
        clearedAt = Time.RealSeconds;
        for (var i = faded.Count - 1; i >= 0; i--)
        {
            if (!faded[i].Fade(passed))
                faded.RemoveAt(i);
        }
    }

    /// <summary>How much there is of what somebody stands on.</summary>
    /// <param name="point">Where, as the place's meshes count.</param>
    public float Below(Vector3 point)
    {
        var least = 1f;
        foreach (var one in faded)
        {
            if (Carries(one.Thing, point, point))
                least = MathF.Min(least, one.Presence);
        }

        return least;
    }

    private void Fade(DrawItem item, MeshThing thing, SceneObject place, bool isAtOnce, float rest)
    {
        var known = Known(item, thing);
        if (known is null)
            faded.Add(known = new Faded(item, thing, place.Matrix));
        (known.AwayUntil, known.Left) = (Time.RealSeconds + (known.IsLarge && rest == 0 ? LargeAwaySeconds : AwaySeconds), rest);
        if (isAtOnce)
            known.Leave();
    }

    /// <summary>The water of a fountain and the cat on its rim are no less see-through than its stone.</summary>
    private void TakeAlong(List<DrawItem> items, MeshThing thing, SceneObject place, bool isAtOnce, float rest)
    {
        foreach (var item in items)
        {
            if (!Meet(item.Mesh.Low, item.Mesh.High, thing.Low, thing.High))
                continue;
            foreach (var other in item.Mesh.Things)
            {
                if (other != thing && other.High.Y > thing.Low.Y + Flat && Carries(thing, other.Low, other.High))
                    Fade(item, other, place, isAtOnce, rest);
            }
        }
    }

    /// <summary>That box stands within a thing, or on it.</summary>
    private static bool Carries(MeshThing thing, Vector3 low, Vector3 high)
    {
        var middle = (low + high) / 2;
        return low.Y > thing.Low.Y - Flat && low.Y < thing.High.Y + Flat
            && high.X - low.X <= thing.High.X - thing.Low.X && high.Z - low.Z <= thing.High.Z - thing.Low.Z
            && middle.X > thing.Low.X && middle.X < thing.High.X && middle.Z > thing.Low.Z && middle.Z < thing.High.Z;
    }

    private Faded? Known(DrawItem whole, MeshThing thing)
    {
        foreach (var other in faded)
        {
            if (other.Whole == whole && other.Thing == thing)
                return other;
        }

        return null;
    }

    /// <summary>The place is gone.</summary>
    public void Forget()
    {
        foreach (var thing in faded)
            thing.End();
        faded.Clear();
    }

    private static bool Meet(Vector3 low, Vector3 high, Vector3 otherLow, Vector3 otherHigh) =>
        low.X <= otherHigh.X && low.Y <= otherHigh.Y && low.Z <= otherHigh.Z && high.X >= otherLow.X && high.Y >= otherLow.Y
        && high.Z >= otherLow.Z;

    private static bool Hides(Mesh mesh, MeshThing thing, Vector3 eye, Vector3 point, float wide)
    {
        var way = point - eye;
        var right = Vector3.Normalize(Maths.RightOf(way));
        var up = Vector3.Normalize(Vector3.Cross(way, right));
        if (Stops(mesh, thing, eye, way))
            return true;
        var covered = 0;
        foreach (var spot in Ring)
        {
            var aside = right * spot.X + up * spot.Y;
            if (Stops(mesh, thing, eye, way + aside * Near)
                || Stops(mesh, thing, eye, way + aside * Wide) && ++covered > MostWide)
                return true;
        }

        if (wide <= Wide)
            return false;
        foreach (var spot in Spots)
        {
            if (Stops(mesh, thing, eye, way + (right * spot.X + up * spot.Y) * wide, Foreground))
                return true;
        }

        return IsPostBefore(thing, eye, way, right, up, wide);
    }

    private static bool IsBushAround(MeshThing thing, Vector3 point)
    {
        var size = thing.High - thing.Low;
        return size.X is > LeastBush and < MostBush && size.Z is > LeastBush and < MostBush
            && size.Y is > LeastBush and < HighestBush
            && point.X > thing.Low.X && point.X < thing.High.X && point.Z > thing.Low.Z && point.Z < thing.High.Z
            && thing.Low.Y < point.Y;
    }

    private static bool HidesLegs(Mesh mesh, MeshThing thing, Vector3 eye, List<Vector3> shown, Matrix4x4 inside)
    {
        foreach (var foot in shown)
        {
            var way = Vector3.Transform(foot, inside) - eye;
            var right = Vector3.Normalize(Maths.RightOf(way)) * LegsHalf;
            for (var side = -1; side <= 1; side++)
            {
                var leg = way + right * side;
                if (Stops(mesh, thing, eye, leg + Vector3.UnitY * Shin, BeforeLegs)
                    || Stops(mesh, thing, eye, leg + Vector3.UnitY * Knee, BeforeLegs))
                    return true;
            }
        }

        return false;
    }

    /// <summary>Whether it fills more than a little of the picture before those who fight there.</summary>
    private static bool Looms(Mesh mesh, MeshThing thing, Vector3 eye, Vector3 point, float half, float cleanTo, Matrix4x4 place)
    {
        var way = point - eye;
        var right = Vector3.Normalize(Maths.RightOf(way));
        var up = Vector3.Normalize(Vector3.Cross(way, right));
        var (from, to) = IsLarge(thing) ? (FirstOfMiddle, LastOfMiddle) : (0, Columns - 1);
        Vector3 boxLow = new(float.MaxValue), boxHigh = new(float.MinValue);
        for (var i = 0; i < 8; i++)
        {
            var at = Seen(new Vector3((i & 1) == 0 ? thing.Low.X : thing.High.X, (i & 2) == 0 ? thing.Low.Y : thing.High.Y,
                (i & 4) == 0 ? thing.Low.Z : thing.High.Z));
            (boxLow, boxHigh) = (Vector3.Min(boxLow, at), Vector3.Max(boxHigh, at));
        }

        if (from == 0 && thing.High.Y - thing.Low.Y > Flat && boxHigh.Z < cleanTo && boxHigh.Z > 0 && boxHigh.Y > 0 && boxHigh.X > 0
            && boxLow.X < Columns - 1)
            return true;
        var looming = cleanTo is > 0 and < Foreground ? cleanTo : Looming; // who needs what stands there sees it
        if (boxLow.Z >= looming || boxHigh.Z <= 0 || boxLow.Z > 0.01f && SpotsIn(boxLow, boxHigh) <= Little)
            return false;
        var (covered, found) = (0UL, 0);
        for (var i = thing.First; i < thing.First + thing.Count; i += 3)
        {
            Vector3 a = mesh.At(i), b = mesh.At(i + 1), c = mesh.At(i + 2), first = Seen(a), second = Seen(b), third = Seen(c);
            Vector3 low = Vector3.Min(first, Vector3.Min(second, third)), high = Vector3.Max(first, Vector3.Max(second, third));
            if (low.Z >= Looming || high.Z <= 0)
                continue;
            if (low.Z < 0.01f)
                (low, high) = (Vector3.Zero, new Vector3(Columns, Rows, 0)); // it reaches behind the eye: it may be anywhere
            for (var y = Math.Max(0, (int)MathF.Ceiling(low.Y - 0.01f)); y < Rows && y <= high.Y + 0.01f; y++)
            {
                for (var x = Math.Max(from, (int)MathF.Ceiling(low.X - 0.01f)); x <= to && x <= high.X + 0.01f; x++)
                {
                    var spot = (new Vector2(x / (Columns - 1f), y / (Rows - 1f)) * 2 - Vector2.One) * GridHalf * half;
                    if ((covered >> (y * Columns + x) & 1) != 0
                        || !Meets(a, b, c, eye, way + right * spot.X + up * spot.Y, Looming)
                        || from > 0 && !HasFloorBehind(eye, way + right * spot.X + up * spot.Y, point, place))
                        continue;
                    covered |= 1UL << (y * Columns + x);
                    if (++found > Little)
                        return true;
                }
            }
        }

        return false;

        static int SpotsIn(Vector3 low, Vector3 high)
        {
            var columns = Math.Min(Columns - 1, MathF.Floor(high.X + 0.01f)) - Math.Max(0, MathF.Ceiling(low.X - 0.01f)) + 1;
            var rows = Math.Min(Rows - 1, MathF.Floor(high.Y + 0.01f)) - Math.Max(0, MathF.Ceiling(low.Y - 0.01f)) + 1;
            return columns <= 0 || rows <= 0 ? 0 : (int)(columns * rows);
        }

        // Its place among the columns and rows, and how far along the way.
        Vector3 Seen(Vector3 corner)
        {
            var off = corner - eye;
            var share = Vector3.Dot(off, way) / way.LengthSquared();
            var at = (new Vector2(Vector3.Dot(off, right), Vector3.Dot(off, up)) / (share * half) / GridHalf + Vector2.One) / 2;
            return new Vector3(at * new Vector2(Columns - 1, Rows - 1), share);
        }
    }

    /// <summary>Whether somebody could stand where that line of sight leads: behind a wall nobody is hidden.</summary>
    private static bool HasFloorBehind(Vector3 eye, Vector3 way, Vector3 point, Matrix4x4 place)
    {
        if (Ground.Current.Whole is not { } ground)
            return true;
        (eye, way) = (Vector3.Transform(eye, place), Vector3.TransformNormal(way, place));
        var floor = ground.HeightAt(Vector3.Transform(point, place));
        return way.Y < 0 && Array.Exists(Heights, high => eye + way * ((floor + high - eye.Y) / way.Y) is var at && ground.Off(new Vector2(at.X, at.Z)) < 0);
    }

    private static bool IsLarge(MeshThing thing) => thing.High - thing.Low is var size && (Math.Max(size.X, size.Z) > Large || Math.Min(size.X, size.Z) > HouseWide && size.Y > HouseHigh);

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
            if (Meets(mesh.At(i), mesh.At(i + 1), mesh.At(i + 2), eye, way, before))
                return true;
        }

        return false;
    }

    /// <summary>Whether a line of sight meets a triangle before that share of the way.</summary>
    private static bool Meets(Vector3 a, Vector3 b, Vector3 c, Vector3 eye, Vector3 way, float before)
    {
        (b, c) = (b - a, c - a);
        var across = Vector3.Cross(way, c);
        var slope = Vector3.Dot(b, across);
        if (MathF.Abs(slope) < 1e-7f)
            return false;
        var off = eye - a;
        var u = Vector3.Dot(off, across) / slope;
        if (u is < 0 or > 1)
            return false;
        var rest = Vector3.Cross(off, b);
        var v = Vector3.Dot(way, rest) / slope;
        return v >= 0 && u + v <= 1 && Vector3.Dot(c, rest) / slope is > 0 and var share && share < before;
    }

    /// <summary>Whether it comes through the box around the thing.</summary>
    private static bool Crosses(MeshThing thing, Vector3 eye, Vector3 way)
    {
        Vector3 a = (thing.Low - eye) / way, b = (thing.High - eye) / way;
        Vector3 first = Vector3.Min(a, b), last = Vector3.Max(a, b);
        var (from, to) = (MathF.Max(first.X, MathF.Max(first.Y, first.Z)), MathF.Min(last.X, MathF.Min(last.Y, last.Z)));
        return from <= to && to > 0 && from < BeforeLegs;
    }

    /// <summary>A thing that makes way: its mesh has a gap there, and in it stands what is left to be seen.</summary>
    private sealed class Faded
    {
        private readonly DrawItem rest;

        public Faded(DrawItem whole, MeshThing thing, Matrix4x4 place)
        {
            (Whole, Thing) = (whole, thing);
            rest = new DrawItem(whole.Mesh) { Run = (thing.First, thing.Count), CastsShadow = false, Layer = whole.Layer };
            rest.Place(place);
            whole.Leave(thing.First, thing.Count);
            Scenery.Current.Items.Add(rest);
        }

        public DrawItem Whole { get; }

        public MeshThing Thing { get; }

        public bool IsLarge => Clearance.IsLarge(Thing);

        public float AwayUntil { get; set; }

        /// <summary>So much of it stays.</summary>
        public float Left { get; set; }

        public float Presence { get; private set; } = 1;

        /// <summary>A picture of people has no half-seen posts in it, not even at its beginning.</summary>
        public void Leave() => Presence = 0;

        /// <returns>False once it is whole again.</returns>
        public bool Fade(float seconds)
        {
            Presence = Maths.MoveTowards(Presence, Time.RealSeconds < AwayUntil ? Left : 1, seconds / (IsLarge && Left == 0 ? LargeFadeSeconds : FadeSeconds));
            rest.Tint = Colour.White with { A = Presence };
            rest.CastsShadow = Left > 0; // else the ground would blink as one walks by
            if (Presence < 1)
                return true;
            End();
            return false;
        }

        public void End()
        {
            Whole.Return(Thing.First, Thing.Count);
            Scenery.Current.Items.Remove(rest);
        }
    }
}
