using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// All things of the running game that fall and lie about. Whoever and whatever runs, rolls or flies into one sends it off with all that stands on it, or shoves it aside.
/// None comes to lie in another or in the ground. Only the picture knows of them.
/// </summary>
public sealed class LooseBodies
{
    /// <summary>Boards and tiles lie so high over the ground on which one walks.</summary>
    public const float Boards = 0.08f;

    /// <summary>They move in steps as short as this, and after a wait no further than in so many seconds.</summary>
    private const float Step = 1 / 120f, Longest = 0.1f;

    /// <summary>What is run into flies so much faster than who runs, at most so fast, and not again for a moment. Who is slower than that shoves it aside, and one steps over what is as flat as this. Nobody is wider.</summary>
    private const float ByRun = 2, Fastest = 8, Again = 0.3f, Runs = 0.9f, Shoves = 1.1f, Flat = 0.2f, Widest = 2;

    /// <summary>How much of its pace goes up, and what it hops besides; up to how many degrees it strays; how fast it turns over, and about itself.</summary>
    private const float Up = 0.6f, Hops = 0.7f, Strays = 25, Spins = 11, Twists = 3;

    /// <summary>What is as near above something stands on it, and gets so much of its pace.</summary>
    private const float Near = 0.05f, LeastAbove = 0.5f, MostAbove = 0.8f;

    /// <summary>It leaves the edge of the ground with so much of its pace.</summary>
    private const float Rebounds = 0.4f;

    private readonly List<LooseBody> all = [];
    private Dictionary<ModelRenderer, Vector3> before = [], now = [];
    private float movedAt;

    public static LooseBodies Current => Scenery.Current.Loose;

    public void Add(LooseBody thing) => all.Add(thing);

    public void Remove(LooseBody thing) => all.Remove(thing);

    /// <summary>Moves them on to this moment.</summary>
    public void Update()
    {
        var seconds = MathF.Min(Time.Seconds - movedAt, Longest);
        movedAt = Time.Seconds;
        if (seconds <= 0 || all.Count == 0)
            return;
        foreach (var thing in all)
            thing.Struck = 0;
        (before, now) = (now, before);
        now.Clear();
        foreach (var body in Scenery.Current.Models)
        {
            if (!body.IsLoose && (body.HasWeight || body.CastsShadow) && body.Presence > 0 && body.Model.Alive() is { } looks)
                Meet(body, looks, seconds);
        }

        foreach (var thing in all)
        {
            if (!thing.IsStill)
                StayInside(thing, seconds);
        }

        var steps = (int)MathF.Ceiling(seconds / Step);
        for (var step = 0; step < steps; step++)
        {
            for (var i = 0; i < all.Count; i++)
            {
                if (!all[i].IsStill)
                    Go(i, seconds / steps);
            }
        }
    }

    /// <summary>Sends it off, and all that stands on it.</summary>
    /// <param name="fast">How fast a light thing flies.</param>
    public void Knock(LooseBody thing, Vector3 way, float fast)
    {
        if (Time.Seconds < thing.KnockedAt + Again)
            return;
        thing.KnockedAt = Time.Seconds;
        var above = all.FindAll(other => Stands(other, thing));
        way = Way(way);
        var (aside, pace) = (Vector3.Transform(way, Maths.Turn(Looks.Range(-Strays, Strays), Vector3.UnitY)), fast * thing.Flies);
        thing.Wake();
        thing.Speed = aside * pace + Vector3.UnitY * (pace * Up + Hops * thing.Flies);
        thing.Spin = Maths.RightOf(aside) * MathF.Min(Spins, pace / thing.Size) + Vector3.UnitY * Looks.Range(-Twists, Twists);
        foreach (var other in above)
            Knock(other, way, fast * Looks.Range(LeastAbove, MostAbove));
    }

    private void Go(int which, float seconds)
    {
        var thing = all[which];
        thing.Go(seconds, (Navigation.Surface?.HeightAt(thing.Middle) ?? 0) + Boards);
        for (var i = 0; i < all.Count; i++)
        {
            if (i >= which && !all[i].IsStill)
                continue; // moves itself, and looks for this one
            var stood = all[i].IsStill;
            thing.Part(all[i]);
            if (stood && !all[i].IsStill)
                WakeAbove(all[i]);
        }

        thing.Settle(seconds);
    }

    /// <summary>It bounces off the edge of the ground, and off what stands there.</summary>
    private static void StayInside(LooseBody thing, float seconds)
    {
        var (ground, flat) = (thing.Middle with { Y = Navigation.Surface?.HeightAt(thing.Middle) ?? 0 }, thing.Speed with { Y = 0 });
        if (flat.LengthSquared() > 0 && Navigation.Ray(ground, ground + flat * seconds + Way(flat) * thing.Reach(Way(flat)), out var edge) && Vector3.Dot(flat, edge.Normal) is < 0 and var against)
            thing.Speed -= (1 + Rebounds) * against * edge.Normal;
    }

    private void Meet(ModelRenderer who, Model looks, float seconds)
    {
        var place = who.Foot + who.Thrown;
        var pace = before.TryGetValue(who, out var last) ? (place - last) with { Y = 0 } / seconds : default;
        now[who] = place;
        var (size, back) = (who.Object.LocalScale.X, Quaternion.Inverse(who.Object.Rotation));
        foreach (var thing in all)
        {
            var off = (thing.Middle - place) with { Y = 0 };
            if (off.Length() > Widest + thing.Size || thing.Middle.Y > place.Y + looks.Plain.High.Y * size || thing.Middle.Y + thing.Reach(Vector3.UnitY) < place.Y + Flat)
                continue;
            var (way, own) = (Way(off), Vector3.Transform(Way(off), back));
            if (off.Length() > 1 / (new Vector2(own.X, own.Z) / (looks.Halves * size)).Length() + thing.Reach(-way))
                continue;
            if (pace.Length() > Runs)
                Knock(thing, off + pace, MathF.Min(Fastest, pace.Length() * ByRun));
            else if (Vector3.Dot(thing.Speed, way) < Shoves)
                Shove(thing, way);
        }
    }

    private void Shove(LooseBody thing, Vector3 way)
    {
        if (thing.IsStill)
        {
            thing.Wake();
            WakeAbove(thing);
        }

        thing.Speed = way * Shoves + Vector3.UnitY * thing.Speed.Y;
    }

    /// <summary>What stands on it has lost its hold.</summary>
    private void WakeAbove(LooseBody thing)
    {
        foreach (var other in all)
        {
            if (!Stands(other, thing))
                continue;
            other.Wake();
            WakeAbove(other);
        }
    }

    private static bool Stands(LooseBody other, LooseBody on) => other.IsStill && other.Middle.Y > on.Middle.Y && other.Overlaps(on, out _, Near) > 0;

    private static Vector3 Way(Vector3 off) => (off with { Y = 0 }).LengthSquared() > 0.0001f ? Vector3.Normalize(off with { Y = 0 }) : Vector3.UnitX;
}
