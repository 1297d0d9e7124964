using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>The machine's loudspeakers. Short clips are unpacked once and kept for a while, long ones are streamed.</summary>
internal sealed partial class SoundDevice : IDisposable
{
    /// <summary>Unpacked sound that is kept, in seconds: about 350 KB each.</summary>
    private const float MostKept = 180;

    /// <summary>Samples that are unpacked ahead: music goes on while a scene loads.</summary>
    private const int Ahead = 32768;

    private readonly Dictionary<Voice, Output> outputs = [];
    private readonly OrderedDictionary<SoundClip, Sound> kept = [];
    private readonly List<Voice> over = [];

    private SoundDevice()
    {
    }

    /// <summary>Null when the machine has no device: the game is silent then.</summary>
    public static SoundDevice? Open()
    {
        Hush();
        Raylib.SetAudioStreamBufferSizeDefault(Ahead);
        Raylib.InitAudioDevice();
        return Raylib.IsAudioDeviceReady() ? new SoundDevice() : null;
    }

    /// <summary>Makes exactly these voices audible.</summary>
    public void Play(List<Voice> voices)
    {
        foreach (var voice in voices)
        {
            if (!outputs.TryGetValue(voice, out var output))
                outputs.Add(voice, output = voice.Clip.File is { } file ? new Stream(voice, file) : new Short(voice, Unpack(voice.Clip)));
            output.Follow(voice);
        }

        over.Clear();
        foreach (var voice in outputs.Keys)
        {
            if (!voices.Contains(voice))
                over.Add(voice);
        }

        foreach (var voice in over)
        {
            outputs.Remove(voice, out var output);
            output?.Dispose();
        }
    }

    public void Dispose()
    {
        Play([]);
        foreach (var sound in kept.Values)
            Raylib.UnloadSound(sound);
        Raylib.CloseAudioDevice();
    }

    private Sound Unpack(SoundClip clip)
    {
        if (kept.Remove(clip, out var sound))
        {
            kept.Add(clip, sound);
            return sound;
        }

        var wave = Raylib.LoadWaveFromMemory(SoundClip.Format, clip.Data);
        kept.Add(clip, sound = Raylib.LoadSoundFromWave(wave));
        Raylib.UnloadWave(wave);
        while (kept.Keys.Sum(static c => c.Seconds) > MostKept && kept.Keys.FirstOrDefault(IsSilent) is { } oldest && !ReferenceEquals(oldest, clip))
        {
            Raylib.UnloadSound(kept[oldest]);
            kept.Remove(oldest);
        }

        return sound;
    }

    private bool IsSilent(SoundClip clip) => !outputs.Keys.Any(v => ReferenceEquals(v.Clip, clip));

    /// <summary>Where there is no device, Linux's sound library would fill the console with its search for one.</summary>
    private static unsafe void Hush()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetErrorHandler(&Ignore);
        }
        catch (Exception exception) when (exception is DllNotFoundException or EntryPointNotFoundException)
        {
            // Without the library nobody complains.
        }
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static unsafe partial int SetErrorHandler(delegate* unmanaged[Cdecl]<nint, int, nint, int, nint, void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(nint file, int line, nint function, int error, nint format)
    {
    }

    /// <summary>The device counts from right to left.</summary>
    private static float PanOf(Voice voice) => 0.5f - voice.Pan / 2;

    private abstract class Output : IDisposable
    {
        public abstract void Follow(Voice voice);

        public abstract void Dispose();
    }

    private sealed class Short : Output
    {
        private readonly Sound sound;

        /// <summary>Shares the samples with all that play the same clip.</summary>
        public Short(Voice voice, Sound whole)
        {
            sound = Raylib.LoadSoundAlias(whole);
            Follow(voice);
            Raylib.PlaySound(sound);
        }

        public override void Follow(Voice voice)
        {
            Raylib.SetSoundVolume(sound, voice.Volume);
            Raylib.SetSoundPitch(sound, voice.Pitch);
            Raylib.SetSoundPan(sound, PanOf(voice));
            if (voice.Loops && !Raylib.IsSoundPlaying(sound))
                Raylib.PlaySound(sound);
        }

        public override void Dispose()
        {
            Raylib.StopSound(sound);
            Raylib.UnloadSoundAlias(sound);
        }
    }

    private sealed class Stream : Output
    {
        private readonly Music music;

        public Stream(Voice voice, string file)
        {
            music = Raylib.LoadMusicStream(file);
            music.Looping = voice.Loops;
            Follow(voice);
            Raylib.PlayMusicStream(music);
        }

        public override void Follow(Voice voice)
        {
            Raylib.SetMusicVolume(music, voice.Volume);
            Raylib.SetMusicPitch(music, voice.Pitch);
            Raylib.SetMusicPan(music, PanOf(voice));
            Raylib.UpdateMusicStream(music);
        }

        public override void Dispose()
        {
            Raylib.StopMusicStream(music);
            Raylib.UnloadMusicStream(music);
        }
    }
}
