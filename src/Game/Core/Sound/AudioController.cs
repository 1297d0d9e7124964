using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The one sound player of the game.</summary>
public sealed partial class AudioController : Component
{
    private static AudioController? instance;

    /// <summary>Name of the background music that was started last.</summary>
    public string bgmPlaying = "";

    public static AudioController Instance
    {
        get
        {
            if (instance == null)
                instance = new SceneObject(nameof(AudioController)).AddComponent<AudioController>();
            return instance;
        }
    }

    public static string ReturnMusicName(int index)
    {
        NotYet.Built("AudioController.ReturnMusicName");
        return "";
    }

    public void PlayMusic(int index, int music_type, string? name, object? unit, bool loop) => NotYet.Built("AudioController.PlayMusic");

    /// <summary>Plays the current scene's music.</summary>
    public void PlayBgMusic() => NotYet.Built("AudioController.PlayBgMusic");

    /// <summary>Plays the music of a scene.</summary>
    public void Load(EnumSceneID scene) => NotYet.Built("AudioController.Load");
}
