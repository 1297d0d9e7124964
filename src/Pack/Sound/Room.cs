using static Harbour.Pack.Signal;

namespace Harbour.Pack;

/// <summary>What surrounds a sound: a room of eight walls that feed one another, echoes, and drifting copies.</summary>
internal static class Room
{
    /// <summary>Samples until the first wall answers.</summary>
    private const int Ahead = 800;

    /// <summary>Seconds from wall to wall, and within the corners that blur what comes in.</summary>
    private static readonly float[] Walls = [0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0533f, 0.0599f, 0.0677f, 0.0731f];
    private static readonly float[] Corners = [0.0047f, 0.0036f, 0.0127f, 0.0093f, 0.0051f, 0.0034f, 0.0119f, 0.0099f];

    /// <summary>Adds the room's answer to what was sent into it. High tones die first.</summary>
    public static void Answer(StereoSound send, StereoSound to, float seconds)
    {
        send.Cut(160, keepAbove: true);
        var size = 0.7f + 0.3f * MathF.Min(seconds, 3);
        DelayLine[] lines = [.. Walls.Select(wall => new DelayLine(wall * size))];
        DelayLine[] corners = [.. Corners.Select(corner => new DelayLine(corner))];
        float[] keep = [.. Walls.Select(wall => MathF.Pow(0.001f, wall * size / seconds))];
        Span<float> dull = stackalloc float[8], heard = stackalloc float[8];
        for (var i = Ahead; i < to.Length; i++)
        {
            float left = send.Left[i - Ahead], right = send.Right[i - Ahead];
            for (var corner = 0; corner < 4; corner++)
                (left, right) = (corners[corner].Blur(left), corners[corner + 4].Blur(right));
            for (var wall = 0; wall < 8; wall++)
            {
                dull[wall] += 0.48f * (lines[wall].Now - dull[wall]);
                heard[wall] = keep[wall] * dull[wall];
            }

            to.Left[i] += 0.35f * (heard[0] - heard[2] + heard[4] - heard[6]);
            to.Right[i] += 0.35f * (heard[1] - heard[3] + heard[5] - heard[7]);
            Scatter(heard);
            for (var wall = 0; wall < 8; wall++)
                lines[wall].Push(heard[wall] * 0.35355f + (wall % 2 == 0 ? left : right) + 1e-20f);
        }
    }

    /// <summary>Adds repeats of a sound to itself: far apart they are an echo; near and drifting, a chorus.</summary>
    public static void Repeat(StereoSound sound, float seconds, float drift, float level)
    {
        foreach (var (ear, side) in sound.Sides.Index())
        {
            for (var i = (int)((seconds + drift) * Rate) + 1; i < side.Length; i++)
            {
                var back = (seconds + (drift > 0 ? drift * MathF.Sin(3.8f * i / Rate + 1.6f * ear) : 0)) * Rate;
                var at = i - (int)back;
                side[i] += level * (side[at] + (back - (int)back) * (side[at - 1] - side[at]));
            }
        }
    }

    /// <summary>Sends each wall's sound to all others, and loses nothing.</summary>
    private static void Scatter(Span<float> heard)
    {
        for (var half = 1; half < 8; half *= 2)
            for (var wall = 0; wall < 8; wall++)
                if ((wall & half) == 0)
                    (heard[wall], heard[wall + half]) = (heard[wall] + heard[wall + half], heard[wall] - heard[wall + half]);
    }

    private sealed class DelayLine(float seconds)
    {
        private readonly float[] line = new float[(int)(seconds * Rate)];
        private int at;

        public float Now => line[at];

        public void Push(float sample)
        {
            line[at] = sample;
            if (++at == line.Length)
                at = 0;
        }

        /// <summary>Blurs in time without colouring.</summary>
        public float Blur(float input)
        {
            var old = Now;
            var now = input + 0.6f * old;
            Push(now);
            return old - 0.6f * now;
        }
    }
}
