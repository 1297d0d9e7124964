namespace Harbour.Engine;

/// <summary>
/// Keeps what sounds in step with its sources, and lets the player hear it when there is a window and a device.
/// </summary>
/// <param name="recording">A file that gets what would be heard, in place of the device.</param>
public sealed class SoundRoom(string? recording = null) : EngineRoom
{
    private Mixer? mixer;
    private SoundDevice? device;
    private SoundRecorder? recorder;

    public override void Begin(Host host)
    {
        if (recording is not null)
            recorder = new SoundRecorder(mixer = new Mixer(), recording);
        else if (host.Options.HasWindow)
            device = SoundDevice.Open(mixer = new Mixer());
        if (recorder is null && device is null)
            mixer = null;
    }

    public override void Animate()
    {
        var voices = World.Current.Voices;
        foreach (var voice in voices)
            voice.Step();
        voices.RemoveAll(static v => v.IsOver);
        mixer?.Follow(voices);
        recorder?.Frame(voices);
    }

    public override void End()
    {
        device?.Dispose();
        recorder?.Dispose();
        (mixer, device, recorder) = (null, null, null);
    }
}
