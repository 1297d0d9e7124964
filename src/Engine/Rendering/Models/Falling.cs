using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// How the last blow ends it for somebody: head over heels; as a top that tips over once it stands still; down on their seat; up like a cork; into the ground like a nail; or they take to
/// their heels.
/// </summary>
public enum Downfall { Bowled, Spun, Sat, Popped, Sunk, Fled }

/// <summary>The last blow throws one that far, and one bounces, and lies or sits there. Only the picture moves.</summary>
/// <param name="From">Where one was seen as it came, from one's place.</param>
/// <param name="Tall">One's height. Tall ones are heavy: all goes slower, and they hardly bounce.</param>
internal readonly record struct Falling(Downfall How, Vector3 Way, Vector3 From, float Start, float Tall)
{
    /// <summary>
    /// How long one is in the air until one first touches the ground, for how much longer with each pace, how high one flies for each pace and by oneself, and how often one turns around
    /// one's height.
    /// </summary>
    private static readonly (float Seconds, float OfPace, float HighOfPace, float High, float Turns)[] Kinds =
    [
        (0.27f, 0.13f, 0.42f, 0, 0), (0.3f, 0.1f, 0.1f, 0.1f, 3), (0.3f, 0.06f, 0.1f, 0.3f, 0), (0.62f, 0, 0, 1.7f, 2), (0.09f, 0, 0, 0, 0), (1.1f, 0, 0, 0.3f, 0),
    ];

    /// <summary>One bounces once, for so long and so high as a share of the flight; before that one has gone this share of the way.</summary>
    private const float Bounce = 0.22f, BounceHigh = 0.2f, Last = 0.82f;

    /// <summary>How flat the ground presses one; who sits or sticks there swings so quickly, and comes to rest so soon.</summary>
    private const float Flat = 0.36f, Swings = 11, Settles = 3.5f;

    /// <summary>How soon one's face is turned to where the blow came from; a top turns for so long; who sits rocks, and who sticks in the ground wags, by so many radians.</summary>
    internal const float Turning = 0.16f;
    private const float Whirls = 1.05f, Rocks = 0.16f, Wags = 0.3f;

    /// <summary>So much of one is in the ground then; and who runs hops so often.</summary>
    private const float Deep = 0.42f;
    private const int Hops = 5;

    /// <summary>What is taller than a usual foe is slower.</summary>
    private const float Usual = 1.3f, Slowest = 1.5f;

    private float Weight => Math.Clamp(MathF.Sqrt(Tall / Usual), 1, Slowest);

    /// <summary>How long it takes until one touches the ground.</summary>
    public float Lands => (Kinds[(int)How].Seconds + Kinds[(int)How].OfPace * Way.Length()) * Weight;

    /// <summary>Where the unit is seen that stands there.</summary>
    public Matrix4x4 Move(Matrix4x4 place, float now)
    {
        var (time, far, foot) = (now - Start, Way.Length(), place.Translation);
        var (there, up) = Flight(time);
        var goes = How == Downfall.Fled ? Way : -Way;
        var turn = far > 0 ? Maths.DeltaAngle(MathF.Atan2(place.M31, place.M33) / Maths.Radians, Maths.Bearing(goes)) * Maths.Radians * Math.Clamp(time / Turning, 0, 1) : 0;
        var whirled = Math.Clamp(time / (How == Downfall.Spun ? Whirls * Weight : Lands), 0, 1);
        turn += MathF.Tau * Kinds[(int)How].Turns * whirled * (2 - whirled);
        var seen = place * Matrix4x4.CreateTranslation(-foot) * Matrix4x4.CreateRotationY(turn) * (How == Downfall.Fled ? Matrix4x4.Identity : Landing.Pressed(time - Lands, Flat));
        var side = Vector3.Normalize(Maths.RightOf(far > 0 ? Way : Vector3.UnitZ));
        var (over, middle) = Leaning(time);
        if (over != 0)
            seen *= Matrix4x4.CreateTranslation(0, -middle, 0) * Matrix4x4.CreateFromAxisAngle(side, over) * Matrix4x4.CreateTranslation(0, middle, 0);
        var deep = Way.Y * there * (there - 1); // past an edge one leaves it before one sinks
        return seen * Matrix4x4.CreateTranslation(foot + Vector3.Lerp(From, Way, there) + new Vector3(0, up + deep, 0));
    }

    /// <summary>How much of the way one has gone, and how high one is.</summary>
    private (float There, float Up) Flight(float time)
    {
        if (time < 0)
            return (0, 0);
        var (_, _, ofPace, own, _) = Kinds[(int)How];
        var (lands, high) = (Lands, (ofPace * Way.Length() + own * Tall) / Weight);
        if (How == Downfall.Sunk)
            return (0, -Deep * Tall * Maths.Smooth(MathF.Min(1, time / lands)));
        if (How == Downfall.Fled)
            return (MathF.Min(1, time / lands), time < lands ? high * MathF.Abs(MathF.Sin(time / lands * MathF.PI * Hops)) : 0);
        if (time < lands)
            return (time / lands * Last, Maths.Thrown(time / lands) * high);
        var again = Math.Clamp((time - lands - Landing.Holds) / Bounce, 0, 1);
        return (Maths.Lerp(Last, 1, again), Maths.Thrown(again) * high * BounceHigh / Weight);
    }

    /// <summary>By how many radians one is turned over towards where one flies, and around which height.</summary>
    private (float Over, float Middle) Leaning(float time)
    {
        var after = time - Lands;
        var swing = after < 0 ? 0 : MathF.Exp(-Settles * after) * MathF.Cos(Swings * after);
        return How switch
        {
            Downfall.Bowled or Downfall.Popped => (time > 0 && after < 0 ? MathF.Tau * time / Lands : 0, Tall / 2),
            Downfall.Sat => (Rocks * swing, 0),
            Downfall.Sunk => (Wags * swing, Deep * Tall),
            _ => (0, 0),
        };
    }
}
