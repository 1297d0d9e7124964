namespace Harbour.Engine;

/// <summary>
/// Makes one stereo sound of all voices, as loudspeakers and recordings get it. The game tells once a frame what sounds; between,
/// everything glides, so that nothing clicks. It may be read on another thread.
/// </summary>
internal sealed class Mixer
{
    /// <summary>Moments a second.</summary>
    public const int Rate = 44100;

    /// <summary>The limiter looks so many moments ahead: 3 ms.</summary>
    private const int Block = 128;

    private const float Ceiling = 0.94f;

    /// <summary>Share of what the limiter has taken that it gives back with each block.</summary>
    private const float Recovery = 0.02f;

    /// <summary>
    /// Beside a quiet town and a loud fight, the limiter has work in few moments. Clips are made so loud that many of them
    /// together fit.
    /// </summary>
    private const float Volume = 1.25f;

    private readonly Dictionary<Voice, Track> known = [];
    private readonly List<Voice> over = [];

    /// <summary>Never changed once it can be read; another one takes its place.</summary>
    private volatile Track[] tracks = [];

    private float[] waiting = new float[2 * Block], next = new float[2 * Block];
    private float gain = 1, peak;
    private int given = Block;

    /// <summary>How far the loudest moment would have gone without the limiter; 1 is as far as a loudspeaker follows.</summary>
    public float Loudest { get; private set; }

    /// <summary>Makes exactly these voices audible.</summary>
    public void Follow(List<Voice> voices)
    {
        var isChanged = false;
        foreach (var voice in voices)
        {
            if (!known.TryGetValue(voice, out var track))
            {
                known.Add(voice, track = new Track(voice));
                isChanged = true;
            }

            track.Follow(voice);
        }

        over.Clear();
        foreach (var voice in known.Keys)
        {
            if (!voices.Contains(voice))
                over.Add(voice);
        }

        foreach (var voice in over)
        {
            // What has come to its end by itself may ring out.
            if (known.Remove(voice, out var track) && (voice.IsLeaving || voice.Loops))
                track.Leave();
        }

        if (isChanged || Array.Exists(tracks, static track => track.IsOver))
            tracks = [.. tracks.Where(static track => !track.IsOver), .. known.Values.Where(track => !tracks.Contains(track))];
    }

    /// <summary>Fills a stretch of time, left beside right.</summary>
    public void Read(Span<float> stereo)
    {
        while (!stereo.IsEmpty)
        {
            if (given == Block)
                Limit();
            var count = Math.Min(Block - given, stereo.Length / 2);
            waiting.AsSpan(2 * given, 2 * count).CopyTo(stereo);
            given += count;
            stereo = stereo[(2 * count)..];
        }
    }

    /// <summary>Turns the block that is due down to where both it and the one behind it fit.</summary>
    private void Limit()
    {
        (waiting, next) = (next, waiting);
        var due = peak;
        Array.Clear(next);
        foreach (var track in tracks)
            track.Add(next);
        peak = 0;
        for (var i = 0; i < next.Length; i++)
            peak = MathF.Max(peak, MathF.Abs(next[i] *= Volume));
        Loudest = MathF.Max(Loudest, peak);
        var end = MathF.Min(gain + (1 - gain) * Recovery, Ceiling / MathF.Max(Ceiling, MathF.Max(due, peak)));
        for (var i = 0; i < waiting.Length; i++)
            waiting[i] *= gain + (end - gain) * (i / 2) / Block;
        (gain, given) = (end, 0);
    }

    /// <summary>One voice on its way through its clip.</summary>
    private sealed class Track
    {
        /// <summary>Moments in which most of a change of volume is done.</summary>
        private const float Glide = Rate / 60f;

        private readonly SoundReader reader;
        private readonly bool loops;
        private float left, right, pitch = 1;
        private float nowLeft, nowRight;
        private bool hasBegun;
        private double at;

        /// <summary>The last four moments, left and right, between which the sound is drawn.</summary>
        private (float Left, float Right) a, b, c, d;

        private int read;
        private volatile bool isLeaving, isOver;

        public Track(Voice voice)
        {
            reader = new SoundReader(voice.Clip.File is { } file ? File.ReadAllBytes(file) : voice.Clip.Data);
            loops = voice.Loops;
            reader.Skip((long)(voice.From * reader.Rate));
            isOver = reader.Channels == 0;
            for (var i = 0; i < 3; i++)
                Step();
        }

        public bool IsOver => isOver;

        public void Follow(Voice voice)
        {
            pitch = voice.Pitch;

            // Who stands to the left is heard a little louder there, and less on the right.
            left = voice.Volume * MathF.Min(1, 1 - voice.Pan);
            right = voice.Volume * MathF.Min(1, 1 + voice.Pan);
        }

        public void Leave()
        {
            (left, right) = (0, 0);
            isLeaving = true;
        }

        public void Add(float[] stereo)
        {
            if (isOver)
                return;
            if (!hasBegun)
                (nowLeft, nowRight, hasBegun) = (left, right, true);
            var (stepLeft, stepRight) = ((left - nowLeft) / Glide, (right - nowRight) / Glide);
            var pace = pitch * reader.Rate / Rate;
            for (var i = 0; i < stereo.Length; i += 2)
            {
                var t = (float)at;
                stereo[i] += nowLeft * Between(a.Left, b.Left, c.Left, d.Left, t);
                stereo[i + 1] += nowRight * Between(a.Right, b.Right, c.Right, d.Right, t);
                nowLeft += stepLeft;
                nowRight += stepRight;
                for (at += pace; at >= 1; at--)
                    Step();
            }

            isOver |= isLeaving && nowLeft + nowRight < 0.001f;
        }

        /// <summary>A smooth curve through the two middle points.</summary>
        private static float Between(float a, float b, float c, float d, float t) =>
            b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));

        private void Step()
        {
            (a, b, c) = (b, c, d);
            if (read >= reader.Length && !Fetch())
            {
                d = default;
                isOver |= hasBegun && (a, b, c) == default;
                return;
            }

            var samples = reader.Samples;
            var i = read++ * reader.Channels;
            d = (samples[i] / 32768f, samples[i + reader.Channels - 1] / 32768f);
        }

        private bool Fetch()
        {
            read = 0;
            if (reader.Next())
                return true;
            if (!loops)
                return false;
            reader.Rewind();
            return reader.Next();
        }
    }
}
