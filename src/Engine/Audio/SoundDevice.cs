using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// The machine's loudspeakers. They take what the mixer has whenever they need more, however long a frame takes.
/// </summary>
internal sealed partial class SoundDevice : IDisposable
{
    /// <summary>The library turns what stands in the middle down by as much.</summary>
    private const float MiddleVolume = 1 / 0.6875f;

    /// <summary>Asked from the device's own thread.</summary>
    private static volatile Mixer? playing;

    private readonly AudioStream stream;

    private unsafe SoundDevice(Mixer mixer)
    {
        playing = mixer;
        stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
        Raylib.SetAudioStreamVolume(stream, MiddleVolume);
        Raylib.SetAudioStreamCallback(stream, &Fill);
        Raylib.PlayAudioStream(stream);
    }

    /// <summary>Null when the machine has no device: the game is silent then.</summary>
    public static SoundDevice? Open(Mixer mixer)
    {
        Hush();
        Raylib.InitAudioDevice();
        return Raylib.IsAudioDeviceReady() ? new SoundDevice(mixer) : null;
    }

    public void Dispose()
    {
        Raylib.StopAudioStream(stream);
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
        playing = null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe void Fill(void* stereo, uint moments)
    {
        var samples = new Span<float>(stereo, 2 * (int)moments);
        if (playing is { } mixer)
            mixer.Read(samples);
        else
            samples.Clear();
    }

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
}
