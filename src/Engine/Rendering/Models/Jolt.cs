using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// What a blow does to the picture of a unit: it stands still for a moment, pressed flat, is thrown back and up, leans, and comes
/// back, still quivering, to where it stands. Only the picture moves; nobody else ever sees it elsewhere.
/// </summary>
internal struct Jolt
{
    /// <summary>How long one usually stands still, in which the blow already shifts one by this share of the way, but no further than a hand.</summary>
    public const float Still = 0.07f;
    private const float Shifted = 0.35f, Hand = 0.2f;

    /// <summary>
    /// How soon one is as far away as one gets, unless that is so far that one sees one fly there, at so many paces a second; how long
    /// the way back takes, at least, and how much longer for each pace that one is thrown up.
    /// </summary>
    private const float Out = 0.07f, Flies = 11, Back = 0.3f, Hang = 0.3f, Soonest = 0.25f;

    /// <summary>A blow that comes sooner shakes anew, but nobody stands still for longer: else they would seem stuck.</summary>
    private const float Between = 0.3f;

    /// <summary>How far one leans for each pace of the way, and at most.</summary>
    private const float Lean = 0.9f, MostLean = 0.6f;

    /// <summary>
    /// By which share for each pace of the way, and at most, the blow presses one flat; how quickly one quivers afterwards, and
    /// how soon that is over.
    /// </summary>
    private const float Squash = 0.5f, MostSquash = 0.48f, Quiver = 30, Calm = 9;

    /// <summary>
    /// How far a blow turns one who is thrown a pace, and at most, in radians: small ones much further than large ones. How much
    /// of it comes from the side, or else one turns either way.
    /// </summary>
    private const float Twists = 2, MostTwist = 0.85f, FromSide = 0.2f;

    /// <summary>
    /// How far a blow bends one for each pace of the way, and at most, in degrees; how quickly one swings back, and how soon that
    /// is over. Arms stay behind the chest, in their lengths.
    /// </summary>
    private const float Bends = 95, MostBent = 34, Swing = 13, Settles = 6.5f, Arms = 0.011f;

    /// <summary>
    /// Whoever is thrown so far screws up their face, for so long and for so much longer with each pace; and opens their eyes
    /// again before it next does that.
    /// </summary>
    private const float Felt = 0.08f, Winces = 0.2f, WincesOn = 0.35f, Opens = 0.12f, BetweenWinces = 0.55f;

    /// <summary>
    /// Somebody heavy staggers: so soon he is as far back as he gets, so long he needs to come back, in so many steps. He leans
    /// as far as the blow presses him flat, sways so far over each step and shakes himself so far, in radians, so often; hardly
    /// bends, and quivers so much more slowly.
    /// </summary>
    private const float HeavyOut = 0.16f, HeavyBack = 0.56f, Steps = 2, HeavyLean = 0.8f, Sways = 0.07f, Shakes = 0.13f,
        ShakesOften = 3, HeavyBends = 0.4f, HeavyQuivers = 0.45f;

    private Vector3 way, from;
    private Falling fall;
    private Answering answer, before;
    private bool isThrown;
    private float start, hold, shifted, wayOut, stillSince, still, lift, hurtAt, hurtFor, leant, flat, twist, twisted, side;

    private readonly bool IsHeavy => flat > 0;

    /// <summary>How far the last blow throws one; none before it.</summary>
    public readonly Vector3 Fallen => isThrown ? way : default;

    /// <param name="halt">How long one stands still: longer for a great blow, not at all for one that should hardly be
    /// seen.</param>
    /// <param name="up">How high one is thrown.</param>
    /// <param name="heavy">Somebody heavy slides back with dragging feet, and comes back step by step: by this share the blow
    /// presses him flat, however far he slides.</param>
    public void Begin(Vector3 to, float now, float halt = Still, float up = 0, float heavy = 0)
    {
        if (isThrown)
            return;
        // What should hardly be seen doesn't end a real blow's.
        if (halt == 0 && Share(now - start) > 0)
            return;
        (from, leant, twisted) = (AwayAt(now - start), Share(now - start), Share(now - start) > 0 ? twist : 0);
        var back = new Vector3(from.X, 0, from.Z);
        if (heavy > 0 && to != default && back.Length() > to.Length())
            to = back; // a lighter blow keeps him where a heavy one has driven him, but for one that drives nobody
        (way, start, hold, lift, flat, side) = (to, now, halt, up, heavy, 0);
        var leap = Vector3.Distance(to, from);
        (shifted, wayOut) = (MathF.Min(Shifted, Hand / MathF.Max(leap, Hand)), MathF.Max(heavy > 0 ? HeavyOut : Out, leap / Flies));
        if (halt > 0 && to.Length() is > Felt and var far && (now - hurtAt > BetweenWinces || now < hurtAt || hurtFor == 0))
            (hurtAt, hurtFor) = (now, halt + Winces + WincesOn * far);
        if (halt > 0 && (now - stillSince > Between || now < stillSince || halt > still))
            (stillSince, still) = (now, halt);
    }

    /// <summary>What else the blow that has just begun does to somebody heavy.</summary>
    /// <param name="side">To which side: 1 is to the left.</param>
    /// <param name="weight">To that of a plain blow.</param>
    /// <param name="pace">How fast he swings back.</param>
    public void Reply(Answer how, float side, float weight, float pace) => (before, answer) = (answer with { Ends = start }, new Answering(how, side, weight, start, hold, pace));

    /// <summary>The last blow: one is thrown that far and lies there.</summary>
    /// <param name="to">Where to; below one's feet past an edge, which one leaves before one sinks.</param>
    /// <param name="wait">So long one still stands there, struck: others fall first.</param>
    /// <param name="tall">One's height.</param>
    /// <returns>How long it takes until one touches the ground.</returns>
    public float Throw(Vector3 to, float now, float wait = 0, Downfall how = default, float tall = 1)
    {
        if (!isThrown)
            (from, twisted) = (AwayAt(now - start), Share(now - start) > 0 ? twist : 0);
        (isThrown, way, start) = (true, to, now + wait);
        fall = new Falling(how, to, from, start + Still, tall);
        if (wait > 0)
            (stillSince, still) = (now, wait + Still);
        return wait + Still + fall.Lands;
    }

    /// <summary>How long somebody heavy slides back.</summary>
    public const float Slide = HeavyOut;

    /// <summary>How long somebody is in the air who is thrown up so high, and comes back.</summary>
    public static float HopOf(float up) => Out + (Back + Hang * up) * 0.6f;

    private readonly float WayBack => IsHeavy ? HeavyBack : MathF.Max(Soonest, Out + Back + Hang * lift - wayOut);

    /// <summary>The pose waits: the one in which the blow arrives, not the one before it.</summary>
    /// <param name="shownAt">When that was last drawn.</param>
    public readonly bool IsStill(float now, float shownAt) => stillSince > 0 && shownAt >= stillSince && now - stillSince < still;

    /// <summary>How far one's face is screwed up, from 0 to 1.</summary>
    public readonly float Wince(float now) =>
        hurtFor == 0 || now < hurtAt ? 0 : Math.Clamp((hurtAt + hurtFor - now) / Opens, 0, 1);

    /// <summary>How far from its place a blow has one just now: one's feet go there, and back.</summary>
    public readonly Vector3 Away(float now) => isThrown ? default : AwayAt(now - start);

    /// <summary>Where the unit is seen that stands there.</summary>
    public Matrix4x4 Move(Matrix4x4 place, float now)
    {
        var (far, time) = (way.Length(), now - start);
        if (isThrown)
            return fall.Move(Matrix4x4.CreateRotationY(twisted * Math.Clamp(1 - (now - fall.Start) / Falling.Turning, 0, 1)) * place, now);
        if (far <= 0 || time < 0 || time > hold + wayOut + WayBack)
            return place;
        var foot = place.Translation;
        var share = Share(time);
        var (along, axis) = (way / far, Vector3.Normalize(Maths.RightOf(way)));
        if (IsHeavy)
            return place * Matrix4x4.CreateTranslation(-foot) * Pressed(along, flat, time)
                * before.Move(along, now) * answer.Move(along, now) * Staggering(along, axis, far, time) * Matrix4x4.CreateTranslation(foot + AwayAt(time));
        var lean = Quaternion.CreateFromAxisAngle(axis, MathF.Min(far * Lean, MostLean) * share);
        if (side == 0)
            side = SideOf(place, along);
        twist = MathF.Min(far * far * Twists, MostTwist) * side * share + twisted * MathF.Max(0, 1 - time / (hold + Out)); // whom the next blow turns the other way comes round from there
        return place * Matrix4x4.CreateTranslation(-foot) * Matrix4x4.CreateRotationY(twist)
            * Pressed(along, MathF.Min(far * Squash, MostSquash), time) * Matrix4x4.CreateFromQuaternion(lean)
            * Matrix4x4.CreateTranslation(foot + AwayAt(time));
    }

    /// <summary>
    /// He leans back over his heels, and on the way back he sways from foot to foot and shakes himself. His face stays where it
    /// was.
    /// </summary>
    private readonly Matrix4x4 Staggering(Vector3 along, Vector3 axis, float far, float time)
    {
        var (back, strength) = (Math.Clamp((time - hold - wayOut) / WayBack, 0, 1), MathF.Min(1, far * 2));
        var leans = back > 0 ? Maths.Smooth(1 - back * 1.6f) : MathF.Max(Share(time), leant);
        var ebbs = MathF.Sin(back * MathF.PI) * strength;
        return Matrix4x4.CreateRotationY(Shakes * ebbs * MathF.Sin(back * MathF.Tau * ShakesOften))
            * Matrix4x4.CreateFromAxisAngle(along, Sways * ebbs * MathF.Sin(back * MathF.PI * Steps))
            * Matrix4x4.CreateFromAxisAngle(axis, flat * HeavyLean * leans);
    }

    /// <summary>A blow meets the chest: it goes first, arms and head follow, and all swing past where they belong.</summary>
    public readonly void Bend(Pose pose, Matrix4x4 place, float now)
    {
        if (IsHeavy && !isThrown)
        {
            before.Bend(pose, now);
            answer.Bend(pose, now);
        }

        var (far, time) = (way.Length(), now - start - hold);
        if (isThrown || far < 0.01f || time is < 0 or > 4 / Settles || !Matrix4x4.Invert(place, out var toUnit))
            return;
        var by = MathF.Min(far * Bends, MostBent) * (IsHeavy ? HeavyBends : 1) * MathF.Exp(-Settles * time)
            * MathF.Cos(Swing * time) * MathF.Min(1, time / Out + 0.5f);
        var along = Vector3.Normalize(Vector3.TransformNormal(way, toUnit) with { Y = 0 }) * by;
        pose[Track.Chest] += Maths.RightOf(along);
        pose[Track.Head] -= Maths.RightOf(along) * 0.4f;
        pose[Track.HandR] -= new Vector3(along.X, -MathF.Abs(by) / 2, along.Z) * Arms;
        pose[Track.HandL] -= new Vector3(-along.X, -MathF.Abs(by) / 2, along.Z) * Arms;
    }

    /// <summary>To which side a blow turns one: with it if it comes from there; one from the front spins now this shoulder back, now that.</summary>
    private readonly float SideOf(Matrix4x4 place, Vector3 along)
    {
        var aside = (place.M33 * along.X - place.M31 * along.Z) / MathF.Max(new Vector2(place.M31, place.M33).Length(), 1e-4f);
        return (MathF.Abs(aside) > FromSide ? aside > 0 : (int)(start * 10) % 2 == 0) ? 1 : -1;
    }

    /// <summary>Flat along the blow while it lasts; then long and flat in turn, less and less.</summary>
    private readonly Matrix4x4 Pressed(Vector3 along, float share, float time)
    {
        var after = (time - hold) * (IsHeavy ? HeavyQuivers : 1);
        var by = share * (after < 0 ? 1 : MathF.Exp(-Calm * after) * MathF.Cos(Quiver * after));
        var (thin, wide) = (-by, by * 0.5f);
        // Stretches what lies along the blow, and the rest the other way.
        var (x, z, more) = (along.X, along.Z, thin - wide);
        return new Matrix4x4(
            1 + wide + more * x * x, 0, more * x * z, 0,
            0, 1 + wide, 0, 0,
            more * x * z, 0, 1 + wide + more * z * z, 0,
            0, 0, 0, 1);
    }

    /// <summary>
    /// How far from its place one is seen, at a time since the blow. Whom the next blow meets on the way back is thrown on from
    /// there.
    /// </summary>
    private readonly Vector3 AwayAt(float time)
    {
        var share = Share(time);
        if (share <= 0)
            return default;
        var far = time < hold + wayOut ? Vector3.Lerp(from, way, share) with { Y = from.Y * (1 - share) / (1 - shifted) } : way * share; // whom it meets in the air stays up there while it lasts
        var flown = Math.Clamp((time - hold) / HopOf(lift), 0, 1);
        return far + new Vector3(0, Maths.Thrown(flown) * lift, 0);
    }

    private readonly float Share(float time)
    {
        if (time < 0 || time > hold + wayOut + WayBack)
            return 0;
        if (time < hold)
            return shifted;
        var gone = (time - hold) / wayOut;
        if (gone < 1)
            return Maths.Lerp(shifted, 1, gone * (2 - gone));
        var left = 1 - (time - hold - wayOut) / WayBack;
        return IsHeavy ? (MathF.Floor(left * Steps) + Maths.Smooth(left * Steps % 1)) / Steps : Maths.Smooth(left);
    }
}
