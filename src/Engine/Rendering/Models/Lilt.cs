using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// How a body goes along with words, under whatever its hands do: a beat on each word that counts, and a bearing that changes with each
/// thought. Only the picture moves.
/// </summary>
internal struct Lilt
{
    /// <summary>How fast a beat swings, how soon it is calm, and how soon a new bearing is taken.</summary>
    private const float Swing = 11, Calm = 0.5f, Settles = 0.24f;

    /// <summary>A beat of 1 goes that far at its height.</summary>
    private const float Strength = Swing / 0.55f;

    /// <summary>The head comes later than the chest, hands last.</summary>
    private const float HeadFollows = 20, HandsFollow = 11;

    /// <summary>What a beat of 1 does: degrees of chest and head, arm lengths of hands.</summary>
    private const float Chest = 3.5f, Head = 8, Hands = 0.07f;

    /// <summary>What a bearing does whose weight is all on one side: leg lengths and degrees; the head leans back over.</summary>
    private const float Hips = 0.05f, Tilt = 2.5f, Over = 5, Aside = 0.4f;

    /// <summary>A blink that belongs to a new look.</summary>
    private const float Blinking = 0.18f;

    /// <summary>So little nobody sees.</summary>
    private const float Still = 1e-3f;

    /// <summary>Springs go on in steps of so many seconds, over pictures no longer than that.</summary>
    private const float Step = 1 / 60f, Longest = 0.25f;

    private Vector3 bearing, turning;
    private float beat, speed, head, hands, time;
    private float blinkedAt;

    /// <summary>Where chest and head go: degrees down, degrees aside, and from -1 to 1 how much weight is on the left foot.</summary>
    public Vector3 Goal { get; set; }

    /// <summary>How far brows go along: up with each word that counts.</summary>
    public readonly float Brows => MathF.Min(MathF.Abs(head), 1) * 0.5f;

    /// <param name="force">Above 0 one nods, below 0 one starts back.</param>
    public void Beat(float force) => speed += force * Strength;

    public void Blink(float now) => blinkedAt = now;

    /// <summary>How far eyes are shut.</summary>
    public readonly float Shut(float now) => (now - blinkedAt) / Blinking is > 0 and < 1 and var share && blinkedAt > 0 ? MathF.Min(1, 3 * (1 - MathF.Abs(2 * share - 1))) : 0;

    /// <param name="hasWeight">Stands on legs.</param>
    public void Stand(Pose pose, bool hasWeight, float now)
    {
        var seconds = Math.Clamp(now - time, 0, Longest);
        time = now;
        if (Goal == default && MathF.Abs(beat) + MathF.Abs(speed) + MathF.Abs(hands) + bearing.LengthSquared() < Still)
            return;
        for (; seconds > 0; seconds -= Step)
            Go(MathF.Min(seconds, Step));

        var (down, aside, side) = (bearing.X, bearing.Y, bearing.Z);
        pose[Track.Chest] += new Vector3(Chest * beat + down, aside * Aside, -Tilt * side);
        pose[Track.Head] += new Vector3(Head * head - down / 2, aside, Over * side);
        pose[Track.HandR] -= new Vector3(0, Hands * hands, 0);
        pose[Track.HandL] -= new Vector3(0, Hands * hands, 0);
        if (!hasWeight)
            return;
        pose[Track.Hips] += new Vector3(Hips * side, -Hips / 4 * MathF.Abs(side) - Hips / 4 * beat, 0);
        pose[Track.Turn] += new Vector3(0, Tilt * side, Tilt * side);
    }

    private void Go(float seconds)
    {
        bearing = Maths.SmoothDamp(bearing, Goal, ref turning, Settles, seconds);
        speed -= (beat * Swing * Swing + speed * 2 * Calm * Swing) * seconds;
        beat += speed * seconds;
        head += (beat - head) * (1 - MathF.Exp(-HeadFollows * seconds));
        hands += (beat - hands) * (1 - MathF.Exp(-HandsFollow * seconds));
    }
}
