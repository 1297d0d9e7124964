using System.Numerics;

namespace Harbour.Engine;

/// <summary>What a blow will do to the ground: each has an outline of its own, before it falls.</summary>
public enum Blow
{
    /// <summary>Comes down beside one: all of the body rises, hands over the head.</summary>
    Slam,

    /// <summary>Straight ahead: low, leaning into it, and scraping.</summary>
    Charge,

    /// <summary>Through the air to somewhere else: leaning back, a hand behind the head, and the face to whom it is for.</summary>
    Throw,

    /// <summary>All around: it spins, faster and faster.</summary>
    Spin,

    /// <summary>All of the floor: it swells until it bursts.</summary>
    Burst,

    /// <summary>With the whole body through the air: deep down, as a spring.</summary>
    Leap,
}

/// <summary>
/// A whole body gathers for a blow and holds that until it falls, so that its outline alone tells which one comes, whatever it is made of. Only the picture moves.
/// </summary>
internal struct WindUp
{
    /// <summary>How soon it is gathered, at most this share of the time that there is; how soon the blow has fallen, how long it stands, and how soon that is over.</summary>
    private const float Gathers = 0.32f, GathersBy = 0.45f, Falls = 0.07f, Stands = 0.12f, Settles = 0.4f;

    /// <summary>Nobody asked for it in the last picture: it comes to nothing.</summary>
    private const float Kept = 0.15f, Ebbs = 0.25f;

    /// <summary>Taller ones do less of it: one sees their heads.</summary>
    private const float Usual = 1.7f;

    /// <summary>Whoever holds such a pose trembles, the more the nearer the blow is.</summary>
    private const float Trembles = 52, Scrapes = 15;

    /// <summary>Small ones begin with so much of it, have all of it after such a share of the time, and are so much larger then.</summary>
    private const float SmallAtFirst = 0.5f, SmallBy = 0.75f, Larger = 0.15f;

    private Blow blow;
    private bool isSmall;
    private Vector3 way;
    private float begun, lands, asked;

    /// <param name="Tall">So many times as high, and so much narrower; below 1 flat and wide.</param>
    /// <param name="Size">So many times as large.</param>
    /// <param name="Lean">In radians, to where the blow goes.</param>
    /// <param name="Twist">In radians, at most so far to where the blow goes.</param>
    /// <param name="Ahead">In heights of the body.</param>
    /// <param name="Right">Where the right hand is, in arm lengths.</param>
    private readonly record struct Outline(float Tall, float Size, float Lean, float Twist, float Ahead, Vector3 Right, Vector3 Left);

    private static readonly Outline Calm = new(1, 1, 0, 0, 0, default, default);

    /// <summary>How each is held, and how it falls.</summary>
    private static readonly (Outline Held, Outline Fallen)[] Outlines =
    [
        (new(1.36f, 1.04f, -0.08f, 0, -0.06f, new(0.35f, 0.95f, 0.05f), new(0.35f, 0.95f, 0.05f)), new(0.62f, 1.05f, 0.3f, 0, 0.1f, new(0.2f, -0.5f, 0.8f), new(0.2f, -0.5f, 0.8f))),
        (new(0.72f, 1.08f, 0.34f, 0, -0.2f, new(0.6f, -0.2f, -0.75f), new(0.6f, -0.2f, -0.75f)), new(0.9f, 1.05f, 0.45f, 0, 0.3f, new(0.2f, 0, 0.95f), new(0.2f, 0, 0.95f))),
        (new(1.12f, 1.04f, -0.14f, 0.7f, -0.2f, new(0.5f, 0.7f, -0.6f), new(0.2f, 0.35f, 0.9f)), new(0.86f, 1.04f, 0.45f, 0.7f, 0.14f, new(0, -0.1f, 1), new(0.5f, -0.3f, -0.7f))),
        (new(1.12f, 1.04f, 0, 0, 0, new(1, 0.15f, 0), new(1, 0.15f, 0)), new(0.72f, 1.12f, 0, 0, 0, new(1, -0.1f, 0.1f), new(1, -0.1f, 0.1f))),
        (new(1, 1.34f, -0.12f, 0, 0, new(0.8f, 0.3f, -0.2f), new(0.8f, 0.3f, -0.2f)), new(0.62f, 1, 0.12f, 0, 0, new(0.8f, 0.5f, 0.3f), new(0.8f, 0.5f, 0.3f))),
        (new(0.56f, 1.1f, 0.12f, 0, -0.1f, new(0.5f, -0.4f, -0.7f), new(0.5f, -0.4f, -0.7f)), new(1.2f, 1, 0, 0, 0, new(0.4f, 0.9f, 0), new(0.4f, 0.9f, 0))),
    ];

    /// <summary>The face that belongs to each.</summary>
    private static readonly string[] Faces = ["fierce", "gritted", "sly", "fierce", "strained", "gritted"];

    private readonly bool IsBroken(float now) => now < lands && now > asked + Kept;

    private readonly bool IsOver(float now) => lands == 0 || now < begun || now > lands + Falls + Stands + Settles || IsBroken(now) && now > asked + Kept + Ebbs;

    /// <summary>Asked for in each picture until the blow falls.</summary>
    /// <param name="to">Where it goes.</param>
    public void Hold(Blow what, Vector3 to, float falls, float now, bool small = false)
    {
        isSmall = small;
        if (what != blow || IsOver(now) || now > lands + Falls + Stands)
            (blow, begun) = (what, now);
        (way, lands, asked) = (to with { Y = 0 }, falls, now);
    }

    /// <summary>What the face shows over what it feels otherwise.</summary>
    public readonly Mien Face(Mien own, float now) => IsOver(now) || now > lands + Falls ? own : own.Towards(Mien.Named(Faces[(int)blow]), Gathered(now));

    private readonly float Gathered(float now) =>
        Maths.Smooth(Math.Clamp((now - begun) / MathF.Max(MathF.Min(Gathers, (lands - begun) * GathersBy), 0.01f), 0, 1)) * (IsBroken(now) ? 1 - (now - asked - Kept) / Ebbs : 1)
        * (isSmall ? Maths.Lerp(SmallAtFirst, 1, Maths.Smooth(Math.Clamp((now - begun) / MathF.Max((lands - begun) * SmallBy, 0.01f), 0, 1))) : 1);

    /// <summary>From calm to what is held, from there to what has fallen, and back.</summary>
    private readonly (Outline From, Outline To, float Share) At(float now)
    {
        var (held, fallen) = Outlines[(int)blow];
        if (now < lands)
            return (Calm, held, Gathered(now));
        var after = now - lands - Falls;
        return after < 0 ? (held, fallen, 1 + after / Falls) : (fallen, Calm, Maths.Smooth(Math.Clamp((after - Stands) / Settles, 0, 1)));
    }

    /// <summary>Hands and claws go along; what walks on them leaves them on the ground.</summary>
    public readonly void Bend(Pose pose, bool hasHands, float now)
    {
        const float paws = 0.5f;
        if (IsOver(now))
            return;
        var (from, to, share) = At(now);
        Put(Track.HandR, from.Right, to.Right);
        Put(Track.HandL, from.Left, to.Left);

        void Put(Track hand, Vector3 before, Vector3 after)
        {
            var own = pose[hand];
            pose[hand] = Vector3.Lerp(Of(own, before), Of(own, after), share);
        }

        Vector3 Of(Vector3 own, Vector3 goal) => goal == default ? own : hasHands ? goal : own + new Vector3(goal.X, MathF.Max(goal.Y, 0), goal.Z) * paws;
    }

    /// <summary>Where the unit is seen that stands there.</summary>
    public readonly Matrix4x4 Move(Matrix4x4 place, float height, float now)
    {
        if (IsOver(now))
            return place;
        var ((from, to, share), modest) = (At(now), MathF.Min(1, Usual / height));
        var (tall, size, lean, twist, ahead) = (Of(from.Tall, to.Tall, 1), Of(from.Size, to.Size, 1), Of(from.Lean, to.Lean), Of(from.Twist, to.Twist), Of(from.Ahead, to.Ahead));
        var foot = place.Translation;
        var along = way.LengthSquared() > 0.01f ? Vector3.Normalize(way) : Vector3.Normalize(new Vector3(place.M31, 0, place.M33));
        twist = Math.Clamp(MathF.IEEERemainder(MathF.Atan2(along.X, along.Z) - MathF.Atan2(place.M31, place.M33), MathF.Tau), -twist, twist);
        if (now < lands)
        {
            var tense = share * Math.Clamp((now - begun) / MathF.Max(lands - begun, 0.01f), 0, 1);
            if (isSmall)
                size *= 1 + Larger * share;
            twist += 0.05f * tense * MathF.Sin(now * Trembles);
            if (blow == Blow.Charge)
                ahead += 0.09f * share * MathF.Sin((now - begun) * Scrapes);
            if (blow == Blow.Burst)
                size += 0.05f * tense * MathF.Sin(now * Trembles / 2);
        }

        if (blow == Blow.Spin)
            twist += Spun(now);
        var wide = size / MathF.Sqrt(tall);
        return place * Matrix4x4.CreateTranslation(-foot) * Matrix4x4.CreateRotationY(twist) * Matrix4x4.CreateScale(wide, size * tall, wide)
            * Matrix4x4.CreateFromAxisAngle(Maths.RightOf(along), lean) * Matrix4x4.CreateTranslation(foot + along * (ahead * height));

        float Of(float one, float other, float calm = 0) => calm + (Maths.Lerp(one, other, share) - calm) * modest;
    }

    /// <summary>Faster and faster, and as the blow falls it faces the same way again.</summary>
    private readonly float Spun(float now)
    {
        const float rounds = 1.6f;
        var seconds = MathF.Max(lands - begun, 0.01f);
        var gone = Math.Clamp((now - begun) / seconds, 0, 1);
        return MathF.Tau * MathF.Ceiling(rounds * seconds) * gone * gone;
    }
}
