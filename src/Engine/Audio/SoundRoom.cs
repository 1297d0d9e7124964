namespace Harbour.Engine;

/// <summary>Keeps what sounds in step with its sources, and lets the player hear it when there is a window and a device.</summary>
public sealed class SoundRoom : EngineRoom
{
    private SoundDevice? device;

    public override void Begin(Host host) => device = host.Options.HasWindow ? SoundDevice.Open() : null;

    public override void Draw()
    {
        var voices = World.Current.Voices;
        foreach (var voice in voices)
            voice.Step();
        voices.RemoveAll(static v => v.IsOver);
        device?.Play(voices);
    }

    public override void End()
    {
        device?.Dispose();
        device = null;
    }
}
