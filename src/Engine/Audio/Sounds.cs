using System.Numerics;

namespace Harbour.Engine;

/// <summary>All that sounds. Known without a device too, so that tests can ask what a player would hear.</summary>
public static class Sounds
{
    /// <summary>
    /// Where clicks sound from; the game gives its source, so that its volume and mute hold for them, and for all that sounds by
    /// itself when it is shown.
    /// </summary>
    public static SoundSource? Interface { get; set; }

    /// <summary>What sounds now, muted or not, the oldest first.</summary>
    public static IReadOnlyList<Voice> Playing => World.Current.Voices;

    /// <summary>How often a clip has begun in this game, by its name without folders.</summary>
    public static int TimesPlayed(string name) => World.Current.TimesPlayed.GetValueOrDefault(name);

    internal static Voice Start(Voice voice)
    {
        var world = World.Current;
        world.Voices.RemoveAll(static v => v.IsOver);
        world.Voices.Add(voice);
        world.TimesPlayed[voice.Clip.Name] = TimesPlayed(voice.Clip.Name) + 1;
        voice.Step();
        return voice;
    }
}

/// <summary>One playing of a clip.</summary>
public sealed class Voice
{
    /// <summary>Sounds keep their full volume within this share of the reach.</summary>
    private const float NearShare = 0.2f;

    /// <summary>How far to one side a sound may go, from 0 to 1: the other ear always hears a little.</summary>
    private const float MostPan = 0.7f;

    /// <summary>Even a sudden end takes a moment, or it would click.</summary>
    private const float ShortestLeave = 0.03f;

    private readonly double start = Time.ExactRealSeconds;
    private readonly float fadeSeconds;
    private float pitch = 1;
    private double? leaveStart;
    private float leaveSeconds;
    private float leaveVolume;

    internal Voice(SoundSource source, SoundClip clip, bool loops, float fadeSeconds)
    {
        Source = source;
        Clip = clip;
        Loops = loops;
        this.fadeSeconds = fadeSeconds;
    }

    public SoundClip Clip { get; }

    public SoundSource Source { get; }

    public bool Loops { get; }

    /// <summary>How loud it is heard: 0 when muted or out of reach, up to 1.</summary>
    public float Volume { get; private set; }

    /// <summary>Seconds since it began.</summary>
    public float Age => (float)Since(start);

    public bool IsOver =>
        IsLeaving ? Since(leaveStart ?? 0) >= leaveSeconds : !Loops && From + Since(start) * pitch >= Clip.Seconds;

    /// <summary>Seconds of the clip that are left out at its beginning.</summary>
    internal float From { get; init; }

    /// <summary>Shares of the source's volume and pitch.</summary>
    internal float OwnVolume { get; init; } = 1;

    /// <inheritdoc cref="OwnVolume"/>
    internal float OwnPitch { get; init; } = 1;

    /// <summary>It was stopped and fades.</summary>
    internal bool IsLeaving => leaveStart is not null;

    /// <summary>-1 is left, 1 right.</summary>
    internal float Pan { get; private set; }

    internal float Pitch => pitch;

    internal void Leave(float seconds)
    {
        if (IsLeaving)
            return;
        leaveStart = Time.ExactRealSeconds;
        leaveSeconds = Math.Max(ShortestLeave, seconds);
        leaveVolume = Volume;
    }

    /// <summary>Follows the source as long as there is one; a fading voice keeps what it had.</summary>
    internal void Step()
    {
        if (IsLeaving)
        {
            Volume = leaveVolume * Math.Max(0, 1 - (float)Since(leaveStart ?? 0) / leaveSeconds);
            return;
        }

        pitch = Math.Max(0.01f, Source.Pitch * OwnPitch);
        var fade = fadeSeconds <= 0 ? 1 : Math.Min(1, (float)(Since(start) / fadeSeconds));
        var (nearness, pan) = Hear();
        var guide = Source.PlaysWhenShown ? Sounds.Interface : null;
        var (guideVolume, isMute) = guide == null ? (1, false) : (guide.Volume, guide.Mute);
        Volume = Source.Mute || isMute ? 0 : Math.Clamp(Source.Volume * guideVolume, 0, 1) * OwnVolume * fade * nearness;
        Pan = pan;
    }

    private (float Nearness, float Pan) Hear()
    {
        if (Source.Reach <= 0 || SoundListener.Current.Alive() is not { } listener)
            return (1, 0);
        var way = Source.Object.Position - listener.Object.Position;
        var near = Source.Reach * NearShare;
        var nearness = 1 - Math.Clamp((way.Length() - near) / (Source.Reach - near), 0, 1);
        var side = Vector3.Dot(way, Vector3.Transform(Vector3.UnitX, listener.Object.Rotation));
        return (nearness * nearness, MostPan * Math.Clamp(side / Math.Max(near, way.Length()), -1, 1));
    }

    private static double Since(double moment) => Time.ExactRealSeconds - moment;
}
