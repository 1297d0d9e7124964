using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Weight: whoever sets off leans forwards, whoever stops leans back and swings out, and in a turn one leans into it. No body
/// changes its pace at once: it glides on for a hand's width, and comes after. Nobody faces another way at once: the head goes
/// first, then the shoulders, and the rest of the body comes round after them. Only the picture moves.
/// </summary>
internal struct Sway
{
    /// <summary>
    /// How long a body keeps its old pace, and how far it leans for what its feet do faster: radians for a pace a second.
    /// </summary>
    private const float Lag = 0.2f, PerPace = 0.29f, Most = 0.42f;

    /// <summary>Whoever stops catches their weight with their knees: they lean back by so much of it only, or they would fall over like a board.</summary>
    private const float Backwards = 0.45f;

    /// <summary>How fast the body swings, and how soon it is calm.</summary>
    private const float Swing = 15, Calm = 0.5f;

    /// <summary>How soon a body is back where it belongs that has glided on, or stayed behind, and how far it stays behind at most. Nothing halts whoever flies as fast as that.</summary>
    private const float Glides = 0.09f, MostBehind = 0.4f, Flies = 5;

    /// <summary>
    /// How soon most of a turn is done, how many radians of it a second, and how soon it is as fast as that: one sees somebody come
    /// round. Who is so far round goes on that way, also if the other one has become shorter.
    /// </summary>
    private const float Turning = 0.06f, Fastest = 15, SetsOff = 0.03f, GoesOn = 2.4f;

    /// <summary>
    /// So much of what is left of a turn shoulders are ahead of the hips, and at most, in radians; the head is as far ahead of them.
    /// So soon they are.
    /// </summary>
    private const float Ahead = 0.6f, MostAhead = 0.55f, Leads = 0.06f;

    /// <summary>Taller ones are slower and lean less.</summary>
    private const float Usual = 1.2f;

    /// <summary>Nobody walks as fast as that, and who is so far away at once is in another picture.</summary>
    private const float Leap = 9, Elsewhere = 3, Step = 1 / 60f, Longest = 0.2f;

    private Vector3 foot, pace, glide, gliding;
    private Vector2 lean, speed;
    private float time, facing, twist, turning;

    /// <summary>How fast its feet go, and where.</summary>
    public Vector3 Pace { get; private set; }

    /// <summary>How far it has glided on, or stayed behind.</summary>
    public readonly Vector3 Behind => glide;

    /// <summary>How far the body is behind where it faces.</summary>
    public float LeftToTurn { get; private set; }

    /// <summary>Where the unit is seen that stands there.</summary>
    /// <param name="leaps">One sees it leap there, however far that is: it turns on the way.</param>
    /// <param name="halts">A blow halts it: it stays where it is seen, and comes after once that is over.</param>
    public Matrix4x4 Move(Matrix4x4 place, float height, float now, bool leaps = false, bool halts = false)
    {
        var seconds = now - time;
        var way = place.Translation - foot;
        if (seconds != 0)
            (time, foot) = (now, place.Translation);
        var heading = MathF.Atan2(place.M31, place.M33);
        if (seconds is < 0 or > Longest || way.Length() > Elsewhere && !leaps)
        {
            (pace, lean, speed, facing, twist, turning) = (default, default, default, heading, 0, 0);
            (Pace, glide, gliding) = (default, default, default);
        }
        else if (seconds > 0)
        {
            var (size, before) = (MathF.Max(1, height / Usual), glide);
            if (way.Length() > Leap * seconds)
                (pace, lean, speed) = (default, default, default);
            else
                Follow(way / seconds, size, seconds);
            Glide(way.Length() > Leap * seconds ? Pace : way / seconds, size, seconds);
            if (halts && way.Length() < Flies * seconds && (before - way) with { Y = 0 } is var stays && stays.Length() < MostBehind)
                (glide, gliding) = (stays, default);
            var left = LeftOf(heading);
            var most = Fastest / size;
            turning += (Math.Clamp(left * (1 - MathF.Exp(-seconds / (Turning * size))) / seconds, -most, most) - turning) * (1 - MathF.Exp(-seconds / (SetsOff * size)));
            facing += turning * seconds;
            left = LeftOf(heading);
            twist += (Math.Clamp(left * Ahead, -MostAhead, MostAhead) - twist) * (1 - MathF.Exp(-seconds / (Leads * size)));
        }

        var (far, behind) = (lean.Length(), -LeftOf(heading));
        LeftToTurn = behind;
        place.Translation += glide;
        if (far < 0.002f && MathF.Abs(behind) < 0.01f)
            return place;
        // The axis lies across the way of the lean.
        var turn = far < 0.002f ? Quaternion.Identity
            : Quaternion.CreateFromAxisAngle(new Vector3(lean.Y, 0, -lean.X) / far, far);
        var at = place.Translation;
        return place * Matrix4x4.CreateTranslation(-at) * Matrix4x4.CreateRotationY(behind) * Matrix4x4.CreateFromQuaternion(turn)
            * Matrix4x4.CreateTranslation(at);
    }

    /// <summary>Head and shoulders look where the turn leads.</summary>
    /// <param name="looks">At somebody: their head finds that way by itself, and only goes along with the shoulders.</param>
    public readonly void Twist(Pose pose, bool looks = false)
    {
        var aside = new Vector3(0, twist / Maths.Radians, 0);
        pose[Track.Chest] += aside;
        pose[Track.Head] += aside * (looks ? 1 : 2);
    }

    /// <summary>How far one has still to turn, on the way on which one is.</summary>
    private readonly float LeftOf(float heading)
    {
        var left = MathF.IEEERemainder(heading - facing, MathF.Tau);
        return MathF.Abs(left) > GoesOn && left * turning < 0 ? left - MathF.CopySign(MathF.Tau, left) : left;
    }

    private void Glide(Vector3 now, float size, float seconds)
    {
        var haste = 1 / (Glides * MathF.Sqrt(size));
        gliding -= (now - Pace) with { Y = 0 };
        Pace = now;
        for (var left = seconds; left > 0; left -= Step)
        {
            var step = MathF.Min(left, Step);
            gliding -= (glide * haste + gliding * 2) * (haste * step);
            glide += gliding * step;
        }
    }

    private void Follow(Vector3 now, float size, float seconds)
    {
        var swing = Swing / MathF.Sqrt(size);
        for (var left = seconds; left > 0; left -= Step)
        {
            var step = MathF.Min(left, Step);
            pace += (now - pace) * (1 - MathF.Exp(-step / Lag));
            var goal = new Vector2(now.X - pace.X, now.Z - pace.Z) * (PerPace / size);
            var ahead = new Vector2(MathF.Sin(facing), MathF.Cos(facing));
            goal -= ahead * (MathF.Min(0, Vector2.Dot(goal, ahead)) * (1 - Backwards));
            if (goal.Length() is > Most and var far)
                goal *= Most / far;
            speed += ((goal - lean) * swing - speed * (2 * Calm)) * (swing * step);
            lean += speed * step;
        }
    }
}
