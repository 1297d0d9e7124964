using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The one sound player of the game: the music of the scene or panel, the sounds of the interface, and a source on each unit
/// that makes itself heard. It also carries the game's ears.
/// </summary>
public sealed partial class AudioController : Component
{
    private const string SourceTemplate = "Sound/EffectSound";

    /// <summary>Music shorter than this many seconds is a jingle: it never repeats.</summary>
    private const float JingleSeconds = 10;

    private const float MusicFadeSeconds = 0.6f;

    /// <summary>What lasts longer is more than a click: voices, rewards, names of guests.</summary>
    private const float ClickSeconds = 1.1f;

    private const float DuckedVolume = 0.5f;

    /// <summary>Share of the volume that music gives up or takes back in a second.</summary>
    private const float DuckPace = 2.5f;

    private static readonly string[] HeroSounds = ["attack1", "attack2", "skill1", "skill2", "skill3", "skill4", "dlg1", "dlg2"];

    private static AudioController? instance;

    /// <summary>Name of the background music that was started last.</summary>
    public string bgmPlaying = "";

    private readonly Dictionary<string, SoundClip> sounds = [];
    private readonly Dictionary<Component, SoundSource> unitSources = [];
    private readonly Crowd crowd = new();
    private SoundSource? uiSource;
    private SoundSource? musicSource;
    private SceneObject? mainCamera;
    private EnumSceneID sceneID;

    /// <summary>The scene's music, and how far it had come when something else took its place.</summary>
    private (string Name, float At) left = ("", 0);

    private float duck = 1;

    public static AudioController Instance
    {
        get
        {
            if (instance == null)
                instance = World.FindComponent<AudioController>();
            if (instance == null)
            {
                instance = new SceneObject(nameof(AudioController)).AddComponent<AudioController>();
                instance.Object.AddComponent<SoundListener>();
            }

            return instance;
        }
    }

    /// <summary>The kind of a row of the music table; 0 without one.</summary>
    public static int ReturnMusicType(int index) => Row(index)?.type ?? 0;

    public static string ReturnMusicName(int index) => Row(index)?.MusicName ?? "";

    /// <summary>
    /// Plays a row of the music table, or with index 0 a name. The kinds are 1 music, 2 interface, 3 interface with
    /// <paramref name="loop"/> telling that the name is a whole path, 4 unit and 5 unit in a dungeon.
    /// </summary>
    public SoundSource? PlayMusic(int index, int music_type, string? name, Component? unit, bool loop)
    {
        MoveEars();
        var kind = index == 0 ? music_type : ReturnMusicType(index);
        var sound = (index == 0 ? name : ReturnMusicName(index)) ?? "";
        switch (kind)
        {
            case 1:
                var music = string.IsNullOrEmpty(name) ? sound : name;
                GameDebug.Log($"{music} {sceneID}", DebugLevel.Test);
                return PlayBackgroundMusic(music, loop);
            case 2:
                return PlayUISound(sound, false, true);
            case 3:
                return PlayUISound(sound, loop, true);
            case 4:
                return PlayEffectSound(sound, unit);
            case 5:
                return PlayGoldEffectSound(sound, unit);
            default:
                return null;
        }
    }

    /// <summary>Plays the music of a scene that has been entered.</summary>
    public void Load(EnumSceneID sceneID)
    {
        this.sceneID = sceneID;
        left = ("", 0);
        PlayBgMusic();
    }

    /// <summary>Plays the current scene's music. That of the login begins before the tables are there.</summary>
    public void PlayBgMusic()
    {
        if (SceneMusic is { } music)
            PlayMusic(0, 1, music, null, true);
    }

    /// <summary>
    /// Lets music fade in; what is playing already simply goes on, and the scene's goes on where it was interrupted.
    /// </summary>
    public SoundSource? PlayBackgroundMusic(string musicName, bool loop)
    {
        if (GetSound(GameLibrary.Resource_Music + musicName) is not { } clip)
        {
            GameDebug.Log("@@ can't load music " + musicName, DebugLevel.None);
            return null;
        }

        if (musicSource == null)
            musicSource = MakeSource("BgMusic");
        if (!musicSource.IsActiveAndEnabled)
            return null;
        (musicSource.Volume, musicSource.Mute) = (GameSetting.bgmVolume * duck, GameSetting.isBgmMute);
        var before = bgmPlaying;
        bgmPlaying = musicName;
        if (loop && musicSource.IsPlaying && musicSource.Clip == clip)
            return musicSource;
        if (musicSource.IsPlaying && musicSource.Loops && before == SceneMusic)
            left = (before, musicSource.At);
        musicSource.Clip = clip;
        musicSource.Loops = loop && clip.Seconds > JingleSeconds;
        musicSource.FadeSeconds = musicSource.Loops ? MusicFadeSeconds : 0;
        musicSource.Play(musicSource.Loops && musicName == left.Name ? left.At : 0);
        return musicSource;
    }

    /// <param name="soundname">In the folder of the interface, unless the path is absolute.</param>
    /// <param name="absolutePath">The name is a whole path.</param>
    /// <param name="Interrupt">Ends the interface's sound before.</param>
    public SoundSource? PlayUISound(string soundname, bool absolutePath, bool Interrupt)
    {
        if (GetSound(absolutePath ? soundname : GameLibrary.Resource_UISound + soundname) is not { } clip)
            return null;
        if (Interrupt)
            StopUISound();
        return GameSetting.isSoundMute ? null : PlayOnce(UISource(), clip);
    }

    /// <summary>Plays the sound of a unit, beside those that it makes already.</summary>
    public SoundSource? PlayEffectSound(string soundname, Component? unit)
    {
        if (serverMgr.GetInstance().GetGameSoundEffect())
            return null;
        var folder = GameLibrary.Resource_Sound;
        return PlayUnit(soundname.StartsWith(folder, StringComparison.Ordinal) ? soundname : folder + soundname, unit,
            isSignal: false);
    }

    /// <summary>Plays a signal: a find, a warning, a tower. No crowd drowns it.</summary>
    public SoundSource? PlayGoldEffectSound(string soundname, Component? unit, float pitch = 1) =>
        PlayUnit(GameLibrary.Resource_DungenSound + soundname, unit, isSignal: true, pitch);

    public void StopEffectSound(Component unit)
    {
        if (unitSources.GetValueOrDefault(unit).Alive() is { } source)
            source.Stop();
    }

    public void StopUISound()
    {
        if (uiSource != null)
            uiSource.Stop();
    }

    /// <summary>Forgets the units' sources.</summary>
    public void ClearEffectSound() => unitSources.Clear();

    public void Mute(bool isMute)
    {
        GameSetting.isBgmMute = isMute;
        if (musicSource != null)
            musicSource.Mute = isMute;
    }

    public void Volume(float volume)
    {
        GameSetting.bgmVolume = volume;
        if (musicSource != null)
            musicSource.Volume = volume * duck;
    }

    /// <summary>For the interface and all units.</summary>
    public void SoundMute(bool isMute)
    {
        GameSetting.isSoundMute = isMute;
        foreach (var source in SoundSources())
            source.Mute = isMute;
    }

    /// <inheritdoc cref="SoundMute"/>
    public void SoundVolume(float volume)
    {
        GameSetting.soundVolume = volume;
        foreach (var source in SoundSources())
            source.Volume = volume;
    }

    /// <summary>Loads what a hero can be heard with, before the battle begins.</summary>
    public void CreateAudioClipPool(HeroAttrNode hero)
    {
        foreach (var name in HeroSounds)
            GetSound(GameLibrary.Resource_Sound + hero.icon_name + "/" + name);
    }

    protected override void OnCreated()
    {
        instance = this;
        Object.KeepAcrossScenes();
        Sounds.Interface = UISource();

        // As the player left it.
        var kept = new TestData();
        Mute(kept.IsPlay);
        Volume(kept.BgVolume);
        SoundMute(kept.IsPlayEffectSound);
        SoundVolume(kept.GameVolume);
    }

    /// <summary>Ears go along with the player. While the player is being told something, music steps back.</summary>
    protected override void OnFrame()
    {
        if (mainCamera != null)
            MoveEars();
        if (musicSource == null)
            return;
        var way = Time.RealDelta * (IsTelling() ? -DuckPace : DuckPace);
        duck = Math.Clamp(duck + way, DuckedVolume, 1);
        musicSource.Volume = GameSetting.bgmVolume * duck;
    }

    private bool IsTelling()
    {
        var playing = Sounds.Playing;
        for (var i = 0; i < playing.Count; i++)
        {
            if (ReferenceEquals(playing[i].Source, uiSource) && playing[i].Clip.Seconds > ClickSeconds && playing[i].Volume > 0
                && !playing[i].IsOver)
                return true;
        }

        return false;
    }

    private string? SceneMusic => Tables.Row<SceneCameraConfigNode>((int)sceneID + 1) is { } scene
        ? scene.backgroundMusic : sceneID == EnumSceneID.UI_Login ? "login" : null;

    private static MusicNode? Row(int index) => Tables.Row<MusicNode>(index);

    private static SoundSource PlayOnce(SoundSource source, SoundClip clip)
    {
        (source.Volume, source.Mute) = (GameSetting.soundVolume, GameSetting.isSoundMute);
        source.PlayOnce(clip);
        return source;
    }

    /// <summary>The game is heard from where the player stands, as the camera looks.</summary>
    private void MoveEars()
    {
        if (mainCamera == null)
            mainCamera = World.FindByTag(Camera.MainTag);
        if (mainCamera != null)
            (Object.Position, Object.Rotation) = (mainCamera.Position, mainCamera.Rotation);
        if (Player().Alive() is { } player)
            Object.Position = player.Object.Position;
    }

    /// <summary>The unit that the player controls.</summary>
    private static partial Component? Player();

    /// <summary>None for a missing clip, which is tried again the next time.</summary>
    private SoundClip? GetSound(string path)
    {
        if (sounds.TryGetValue(path, out var known))
            return known;
        if (!Resources.Exists(path) || Resources.Load<SoundClip>(path) is not { } clip)
            return null;
        return sounds[path] = clip;
    }

    private SoundSource? PlayUnit(string path, Component? unit, bool isSignal, float pitch = 1)
    {
        if (unit == null || GameSetting.isSoundMute || GetSound(path) is not { } first)
            return null;
        if (unitSources.GetValueOrDefault(unit).Alive() is not { } source)
            unitSources[unit] = source = MakeUnitSource(unit);
        var isOwn = isSignal || Player() == null || unit == Player();
        if (crowd.Choose(path, first, GetSound, isOwn) is not { } part)
            return null;
        (source.Volume, source.Mute) = (GameSetting.soundVolume, GameSetting.isSoundMute);
        source.PlayOnce(part.Clip, part.Volume, part.Pitch * pitch);
        return source;
    }

    private static SoundSource MakeUnitSource(Component unit)
    {
        var made = Resources.Load<SceneObject>(SourceTemplate) is { } template ? template.Copy(unit.Object)
            : new SceneObject("EffectSound");
        made.SetParent(unit.Object);
        made.LocalPosition = default;
        return made.GetOrAddComponent<SoundSource>();
    }

    private SoundSource UISource()
    {
        if (uiSource == null)
            uiSource = MakeSource("UISound");
        return uiSource;
    }

    private SoundSource MakeSource(string name)
    {
        var made = new SceneObject(name);
        made.SetParent(Object);
        return made.AddComponent<SoundSource>();
    }

    private IEnumerable<SoundSource> SoundSources() => unitSources.Values.Append(UISource()).Where(static s => s != null);
}
