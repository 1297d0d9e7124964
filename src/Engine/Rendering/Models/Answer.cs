using System.Numerics;

namespace Harbour.Engine;

/// <summary>What a blow does to somebody heavy: those of a row differ, so that one sees each of them land.</summary>
public enum Answer
{
    None,

    /// <summary>It takes his shoulders and his head along.</summary>
    Turns,

    /// <summary>It drives him into the ground.</summary>
    Sinks,

    /// <summary>It lifts him off his feet, on one side.</summary>
    Tips,
}

/// <summary>
/// The body goes to the furthest point at once, stays there while the blow halts it, and swings back past where it belongs. It is the whole body that does so, whatever it is made of and
/// however it stands or lies.
/// </summary>
/// <param name="pace">How fast he swings: who is large takes longer.</param>
internal readonly struct Answering(Answer how, float side, float weight, float start, float hold, float pace)
{
    /// <summary>What is left of it as the next blow comes melts away so soon.</summary>
    private const float Melts = 0.12f;

    /// <summary>When the next blow has come.</summary>
    public float Ends { private get; init; } = float.MaxValue;

    private const float Most = 1.35f, Arrives = 0.025f, Swings = 9.5f, Ebbs = 4.6f, IsOver = 0.7f;

    /// <summary>How far, in radians and shares of the height, for a plain blow.</summary>
    private const float Turn = 0.5f, Sink = 0.26f, Tip = 0.24f;

    /// <summary>How far trunk, head and hands go, in degrees and arm lengths.</summary>
    private const float Chest = 16, Head = 34, Hands = 0.5f;

    private float At(float now)
    {
        var time = now - start;
        if (how == Answer.None || time < 0 || time > hold + IsOver)
            return 0;
        var strength = MathF.Min(weight, Most);
        if (time < hold)
            return strength * MathF.Min(1, time / Arrives);
        time -= hold;
        return strength * MathF.Exp(-Ebbs * pace * time) * MathF.Cos(Swings * pace * time) * MathF.Min(1, (IsOver - time) / 0.2f) * Math.Clamp(1 - (now - Ends) / Melts, 0, 1);
    }

    /// <summary>About the foot.</summary>
    /// <param name="along">The way of the blow.</param>
    public Matrix4x4 Move(Vector3 along, float now)
    {
        var by = At(now);
        return by == 0 ? Matrix4x4.Identity : how switch
        {
            Answer.Turns => Matrix4x4.CreateRotationY(Turn * side * by),
            Answer.Sinks => Matrix4x4.CreateScale(1 + Sink * by / 2, 1 - Sink * by, 1 + Sink * by / 2),
            _ => Matrix4x4.CreateFromAxisAngle(along, Tip * side * by),
        };
    }

    public void Bend(Pose pose, float now)
    {
        var by = At(now);
        if (by == 0)
            return;
        var (aside, down, up) = how switch { Answer.Turns => (side, 0f, 0.2f), Answer.Sinks => (0f, 0.6f, 1f), _ => (-side / 2, -0.6f, 1.2f) };
        pose[Track.Chest] += new Vector3(down, aside, 0) * (Chest * by);
        pose[Track.Head] += new Vector3(down, aside, 0) * (Head * by);
        pose[Track.HandR] += new Vector3(0, up * Hands * by, 0);
        pose[Track.HandL] += new Vector3(0, up * Hands * by, 0);
    }
}
