namespace Harbour.Engine;

/// <summary>
/// Lets its object sound: one clip of its own, as music does, and any number of others beside it. Volume and mute act while
/// it plays. When it is hidden or destroyed it falls silent.
/// </summary>
public sealed class SoundSource : Component
{
    private Voice? own;

    /// <summary>What <see cref="Play()"/> plays.</summary>
    [Content] public SoundClip? Clip { get; set; }

    [Content] public float Volume { get; set; } = 1;

    [Content] public float Pitch { get; set; } = 1;

    /// <summary>Sounds go on, but aren't heard.</summary>
    [Content] public bool Mute { get; set; }

    [Content] public bool Loops { get; set; }

    [Content] public bool PlaysWhenShown { get; set; }

    /// <summary>Seconds in which the own clip comes in and, when another follows or it is stopped, goes out.</summary>
    [Content] public float FadeSeconds { get; set; }

    /// <summary>Distance from the listener at which nothing is heard any more; 0 is heard everywhere alike.</summary>
    [Content] public float Reach { get; set; }

    /// <summary>The own clip sounds.</summary>
    public bool IsPlaying => own is { IsOver: false, IsLeaving: false };

    /// <summary>Seconds from the beginning of the own clip to what sounds of it now.</summary>
    public float At => own is { } voice && voice.Clip.Seconds > 0 ? (voice.From + voice.Age * Pitch) % voice.Clip.Seconds : 0;

    /// <summary>Plays the own clip from its beginning. Nothing sounds from a hidden or disabled source.</summary>
    public void Play() => Play(0);

    /// <summary>Plays the own clip from so many seconds on.</summary>
    public void Play(float from)
    {
        own?.Leave(FadeSeconds);
        own = Clip != null ? Start(Clip, Loops, FadeSeconds, from: from) : null;
    }

    /// <summary>Plays a clip once, beside all that sounds already; volume and pitch are shares of the source's own.</summary>
    public void PlayOnce(SoundClip? clip, float volume = 1, float pitch = 1)
    {
        if (clip != null)
            Start(clip, loops: false, fadeSeconds: 0, volume, pitch);
    }

    /// <summary>Ends everything that sounds from here.</summary>
    public void Stop() => Silence(FadeSeconds);

    protected internal override void OnEnabled()
    {
        // Several fires or stalls that began together would be one, several times as loud.
        if (PlaysWhenShown)
            Play(Loops && Reach > 0 && Clip != null ? Looks.Value * Clip.Seconds : 0);
    }

    protected internal override void OnDisabled() => Silence(0);

    private Voice? Start(SoundClip clip, bool loops, float fadeSeconds, float volume = 1, float pitch = 1, float from = 0) =>
        IsActiveAndEnabled ? Sounds.Start(new Voice(this, clip, loops, fadeSeconds) { OwnVolume = volume, OwnPitch = pitch,
            From = from }) : null;

    private void Silence(float fadeSeconds)
    {
        foreach (var voice in Sounds.Playing)
        {
            if (ReferenceEquals(voice.Source, this))
                voice.Leave(fadeSeconds);
        }
    }
}

/// <summary>The ears of the game: sources with a reach are heard from here.</summary>
public sealed class SoundListener : Component
{
    public static SoundListener? Current { get; private set; }

    protected internal override void OnEnabled() => Current = this;

    protected internal override void OnDisabled()
    {
        if (ReferenceEquals(Current, this))
            Current = null;
    }
}

/// <summary>Sounds its clip when its object is clicked.</summary>
public sealed class ClickSound : Component
{
    /// <summary>Path of the sound.</summary>
    [Content] public string Clip { get; set; } = "";

    private void OnClick()
    {
        if (IsActiveAndEnabled && Clip.Length > 0)
            Sounds.Interface.Alive()?.PlayOnce(Resources.Load<SoundClip>(Clip));
    }
}
