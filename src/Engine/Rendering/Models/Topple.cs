using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// How far a unit is turned over, as one sees it. Who turns steadily is seen as they are told. Who is suddenly to lie falls there: up in an arc, down with their weight, and
/// once more, lower; and who is suddenly to stand gathers themselves and gets up. Only the picture moves.
/// </summary>
internal struct Topple
{
    /// <summary>From this turn on it is sudden, in radians, unless it is one of many: nobody whirls faster than so much a second.</summary>
    private const float Sudden = 0.7f, Whirls = 36, Steady = 0.1f;

    /// <summary>How long one falls who turns by a radian, and how high, in heights of the body.</summary>
    private const float Falls = 0.32f, High = 0.16f;

    /// <summary>The second time one is so long in the air, so high, and rocks back by this share of the fall.</summary>
    private const float Again = 0.22f, AgainHigh = 0.1f, Rocks = 0.09f;

    /// <summary>How flat the ground presses one.</summary>
    private const float Flat = 0.3f;

    /// <summary>Whoever gets up first sinks back for this share of the time, by so much of the way, and swings past where they stand.</summary>
    private const float Rises = 0.65f, Gathers = 0.3f, Sinks = 0.06f, Past = 0.07f;

    private Lie wanted, last, from, before, wasFrom;
    private float putAt, begun, hadBegun;

    /// <summary>How long one falls or gets up until one touches the ground.</summary>
    public readonly float Lands => begun <= 0 ? 0 : IsUp ? Rises : Falls * MathF.Sqrt(Angle(from, wanted));

    private readonly bool IsUp => wanted.Upright > 0.95f;

    /// <param name="axis">Around which it is turned, and by how many radians.</param>
    /// <param name="middle">The height of the body around which it turns.</param>
    /// <param name="high">How high above its place it is.</param>
    /// <param name="falls">It is sudden, however far it is.</param>
    public void Put(Vector3 axis, float turn, float middle, float high, bool falls, float now)
    {
        var seconds = now - putAt;
        if (seconds != 0)
            (last, before, putAt, wasFrom, hadBegun) = (wanted, Seen(now), now, from, begun);
        wanted = new Lie(turn == 0 ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis, turn), middle > 0 ? middle : last.Middle, high);
        var angle = Angle(last, wanted);
        if (falls || angle > Sudden && (seconds is <= 0 or > Steady || angle > Whirls * seconds))
            (from, begun) = (before, now);
        else if (begun == now)
            (from, begun) = (wasFrom, hadBegun); // what was said a moment ago doesn't hold any more: what went on before does
    }

    /// <summary>At once, as it was told.</summary>
    public readonly Topple Settled => this with { begun = 0 };

    /// <summary>How high above its place it is seen.</summary>
    public readonly float HighAt(float now) => Seen(now).High;

    /// <summary>Where the unit is seen that stands there.</summary>
    public readonly Matrix4x4 Move(Matrix4x4 place, float now)
    {
        var seen = Seen(now);
        if (seen.IsUsual)
            return place;
        var foot = place.Translation;
        return place * Matrix4x4.CreateTranslation(-foot - new Vector3(0, seen.Middle, 0)) * Matrix4x4.CreateFromQuaternion(seen.Turn)
            * Matrix4x4.CreateTranslation(0, seen.Middle + seen.High, 0) * (begun <= 0 || IsUp ? Matrix4x4.Identity : Landing.Pressed(now - begun - Lands, Flat)) * Matrix4x4.CreateTranslation(foot);
    }

    private readonly Lie Seen(float now)
    {
        var (time, lands) = (now - begun, Lands);
        if (begun <= 0 || time < 0 || time >= lands + (IsUp ? 0 : Landing.Holds + Again))
            return wanted;
        if (IsUp)
        {
            var up = time / lands;
            var share = up < Gathers ? -Sinks * MathF.Sin(up / Gathers * MathF.PI) : Swing((up - Gathers) / (1 - Gathers));
            return Between(share, 0);
        }

        if (time < lands)
            return Between(time / lands, Maths.Thrown(time / lands) * High * Angle(from, wanted));
        var again = MathF.Max(0, time - lands - Landing.Holds) / Again;
        return Between(1 - Rocks * MathF.Sin(again * MathF.PI), Maths.Thrown(again) * AgainHigh);
    }

    /// <summary>A little further than upright, and back.</summary>
    private static float Swing(float gone) => Maths.Smooth(MathF.Min(1, gone * 1.4f)) + Past * MathF.Sin(MathF.PI * Math.Clamp(gone * 2 - 1, 0, 1));

    /// <summary>On the way nobody sinks into the ground: whoever is half turned is nearly as tall as upright.</summary>
    /// <param name="up">How high it flies, in heights of the body.</param>
    private readonly Lie Between(float share, float up)
    {
        var turn = Quaternion.Slerp(from.Turning, wanted.Turning, share);
        var middle = Maths.Lerp(from.Middle > 0 ? from.Middle : wanted.Middle, wanted.Middle, Math.Clamp(share, 0, 1));
        var seen = new Lie(turn, middle, 0);
        return seen with { High = Maths.Lerp(from.OverGround, wanted.OverGround, Math.Clamp(share, 0, 1)) - seen.Lower + up * 2 * middle };
    }

    private static float Angle(Lie one, Lie other) => 2 * MathF.Acos(MathF.Min(1, MathF.Abs(Quaternion.Dot(one.Turning, other.Turning))));

    /// <summary>How somebody lies there; by default they stand.</summary>
    private readonly record struct Lie(Quaternion Turn, float Middle, float High)
    {
        public Quaternion Turning => Turn == default ? Quaternion.Identity : Turn;

        public bool IsUsual => High == 0 && (Turn == default || Turn.IsIdentity);

        /// <summary>1 stands, 0 lies, -1 stands on the head.</summary>
        public float Upright => Vector3.Transform(Vector3.UnitY, Turning).Y;

        /// <summary>So much lower the middle of a thin body is that lies like this.</summary>
        public float Lower => Middle * (1 - MathF.Abs(Upright));

        public float OverGround => High + Lower;
    }
}
