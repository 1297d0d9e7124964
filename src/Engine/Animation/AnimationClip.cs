using System.Numerics;

namespace Harbour.Engine;

/// <summary>Calls an operation on the animated object's components at a time of a clip.</summary>
/// <param name="Text">Handed to the operation; without one it gets the fraction, without that the number.</param>
public readonly record struct ClipEvent(float Time, string Operation, int Number = 0, float Fraction = 0, string Text = "");

/// <summary>A movement under the name that its users know, with its events. All units of one model share it.</summary>
/// <param name="poses">What it shows; without it the clip only takes its time.</param>
/// <param name="length">Seconds. A clip that outlasts its poses holds the last one.</param>
/// <param name="pace">How fast the poses pass.</param>
public sealed class AnimationClip(string name, PoseClip? poses, float length, float pace = 1)
{
    /// <summary>What a step of twice the length would do: leg lengths and degrees.</summary>
    private const float Lower = 0.2f, Lean = 26;

    /// <summary>How fast somebody breathes: no two alike.</summary>
    private const float Slowest = 0.88f, Faster = 0.24f;

    public string Name => name;

    public float Length => length;

    public bool Loops { get; } = poses?.Loops ?? false;

    /// <summary>May be replaced, for all who share the clip. What lies at or after the end is never called.</summary>
    public ClipEvent[] Events { get; set; } = [];

    internal void Sample(double time, Pose into) => poses?.Sample((float)((Loops ? time % length : time) * pace), into);

    /// <summary>The pictures have a movement of their own for it.</summary>
    internal bool HasLook => poses?.Look is not null;

    /// <summary>Its feet go as the ground does.</summary>
    internal bool IsRun => poses?.Look?.GroundPace > 0;

    /// <summary>It looks otherwise each time.</summary>
    internal bool Varies => poses?.Looks.Length > 1;

    /// <summary>
    /// How it looks: as <see cref="Sample"/>, but never asked by rules. Feet that run go as far as the ground does.
    /// </summary>
    /// <param name="round">How often it was played before.</param>
    internal void SampleLook(double time, Animator who, int round, Pose into)
    {
        // Whoever only waits breathes at their own pace.
        if (Loops && Events.Length == 0)
            time = time * (Slowest + Faster * who.Rhythm) + who.Rhythm * length;
        if (poses?.Look is not { } look)
        {
            Sample(time, into);
        }
        else if (look.GroundPace > 0)
        {
            var step = who.Step;
            look.Sample((float)(who.Ground / look.GroundPace % look.Length), into);
            // A long step reaches further, from lower hips, and the body lies into it.
            (into[Track.FootL], into[Track.FootR]) =
                (into[Track.FootL] * new Vector3(1, step, step), into[Track.FootR] * new Vector3(1, step, step));
            into[Track.Hips] -= new Vector3(0, MathF.Max(0, step - 1) * Lower, 0);
            into[Track.Turn] += new Vector3((step - 1) * Lean, 0, 0);
        }
        else
        {
            look = poses.Looks[round % poses.Looks.Length];
            time += Loops ? 0 : who.Ahead;
            look.Sample(look.InStep((float)((look.Loops ? time % look.Length : Loops ? time % length : time) * pace)), into);
        }

        if (poses?.Ready is { } ready && who.Readiness > 0)
            who.Ready(into, ready, time, isHandsOnly: IsRun);
    }

    /// <summary>Calls what lies between two moments since the clip began.</summary>
    internal void Fire(SceneObject target, double after, double until)
    {
        var events = Events;
        foreach (var moment in events)
        {
            if (moment.Time >= length)
                continue;
            var time = (double)moment.Time;
            if (Loops && time <= after)
                time += Math.Floor((after - time) / length + 1) * length;
            if (time > after && time <= until)
                target.Send(moment.Operation, Argument(moment));
        }
    }

    private static object Argument(ClipEvent moment) =>
        moment.Text.Length > 0 ? moment.Text : moment.Fraction != 0 ? moment.Fraction : moment.Number;
}
