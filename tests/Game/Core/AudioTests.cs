/*
 * Checks the AudioController against a sound room without real sound files: how rows and names
 * find a sound, how scene music is interrupted and resumed, and how volumes, crowds and repeats
 * are handled. The class is itself the resource source, and Find makes a tiny sound whose length
 * follows from its name. The constructor registers it and fills the music and scene tables; tests
 * then play through Audio, let the Host run, and read Sounds.Playing or Heard.
 */
using System.Buffers.Binary;
using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

public sealed class AudioTests : IResourceSource, IDisposable
{
    private readonly Host host;
    private readonly CharacterState unit;

    public AudioTests()
    {
        Statics.Cover(typeof(Game).Assembly);
        host = new Host(null, new SoundRoom());
        Resources.Use(this);
        DataDefine.languageType = LanguageType.chinese;
        unit = new SceneObject("yx_001").AddComponent<CharacterState>();
        Add(10012, 1, "city-30");
        Add(10013, 1, "victory-5");
        Add(11003, 2, "tab-1");
        Add(12000, 4, "knight/attack1-2");
        // The scene's settings are stored under the scene id plus one, so Load(UI_MajorCity01)
        // finds "city-30" only with this shift.
        QvDataNodeTable<SceneCameraConfigNode>.GetSingleton()
            .AddData((int)EnumSceneID.UI_MajorCity01 + 1, new SceneCameraConfigNode { backgroundMusic = "city-30" });
    }

    /// <summary>
    /// Leaves out voices at volume 0, so muted music that is still running doesn't count as heard.
    /// The names are those of the clips, without folders: "knight/attack1-2" is heard as
    /// "attack1-2".
    /// </summary>
    private static string[] Heard => [.. Sounds.Playing.Where(v => v.Volume > 0).Select(v => v.Clip.Name)];

    private static AudioController Audio => AudioController.Instance;

    public void Dispose() => host.Dispose();

    /// <summary>The name tells the length in seconds.</summary>
    public Func<byte[]>? Find(string key)
    {
        // Two hit sounds are known by their full key. Other keys need exactly one dash, so
        // "missing" is not found, and further hit variants are refused so that a search for them
        // ends at "hit-2".
        var isHit = key is "sound/yx_001/hit" or "sound/yx_001/hit-2";
        if (!isHit && (!key.StartsWith("sound/", StringComparison.Ordinal) || key.Count(c => c == '-') != 1 || key.Contains("/hit")))
            return null;
        var data = new byte[12];
        "qoaf"u8.CopyTo(data);
        // Writes the sample count, then 100 samples per second as the rate. "city-30" gets 3000
        // samples, hence 30 seconds. Both hit sounds last 1 second, because the 2 in "hit-2" is a
        // variant and not a length.
        BinaryPrimitives.WriteUInt32BigEndian(data.AsSpan(4), 100u * (isHit ? 1 : uint.Parse(key[(key.LastIndexOf('-') + 1)..])));
        BinaryPrimitives.WriteUInt32BigEndian(data.AsSpan(8), 100);
        return () => data;
    }

    [Theory]
    [InlineData(10012, 0, null, "city-30")]
    [InlineData(10013, 0, null, "victory-5")]
    [InlineData(11003, 0, null, "tab-1")]
    [InlineData(0, 2, "tab-1", "tab-1")]
    [InlineData(0, 3, "Sound/Guide/hello-2", "hello-2")]
    [InlineData(0, 5, "gold-1", "gold-1")]
    [InlineData(12000, 0, null, "attack1-2")]
    [InlineData(999, 2, "tab-1", null)]
    [InlineData(0, 2, "missing", null)]
    [InlineData(0, 9, "tab-1", null)]
    public void Each_kind_of_row_finds_its_sound(int row, int kind, string? name, string? heard)
    {
        // A row other than 0 decides alone: 999 is not in the table and stays silent although
        // "tab-1" exists. With row 0, kind and name decide, and an unknown kind such as 9 plays
        // nothing.
        Audio.PlayMusic(row, kind, name, unit, true);
        host.Run(1f / 30);
        Assert.Equal(heard is null ? [] : [heard], Heard);
    }

    [Fact]
    public void The_scenes_music_comes_back_after_a_jingle_and_goes_on_when_it_is_asked_for_again()
    {
        Audio.Load(EnumSceneID.UI_MajorCity01);
        // Forty seconds exceed the clip's thirty, so the music has to loop. Asking for the same
        // music again must leave it running, hence one play in the count.
        host.Run(40);
        Audio.PlayMusic(10012, 0, null, null, true);
        Assert.Equal(1, Sounds.TimesPlayed("city-30"));
        Audio.PlayMusic(10013, 0, null, null, true);
        host.Run(6);
        // The jingle of 5 seconds has ended after 6, and nothing follows by itself. bgmPlaying
        // still names it until PlayBgMusic brings back the scene's music.
        Assert.Equal(("victory-5", 0), (Audio.bgmPlaying, Heard.Length));
        Audio.PlayBgMusic();
        host.Run(1);
        Assert.Equal(["city-30"], Heard);
    }

    [Fact]
    public void The_scenes_music_goes_on_where_another_interrupted_it_and_begins_anew_with_the_next_scene()
    {
        Add(10014, 1, "heroes-40");
        Audio.Load(EnumSceneID.UI_MajorCity01);
        host.Run(12);
        Audio.PlayMusic(10014, 0, null, null, true);
        host.Run(5);
        Audio.PlayBgMusic();
        // The scene's music resumes at the 12 seconds it had reached; the 5 seconds of the other
        // piece don't count.
        Assert.Equal(12, Sounds.Playing[^1].Source.At, 0.1f);
        Audio.PlayMusic(10014, 0, null, null, true);
        // Only the scene's music keeps its place. The other piece starts at 0 again, and so does
        // the scene's own after a new Load, even of the same scene.
        Assert.Equal(0, Sounds.Playing[^1].Source.At, 0.1f);
        Audio.Load(EnumSceneID.UI_MajorCity01);
        Assert.Equal(0, Sounds.Playing[^1].Source.At, 0.1f);
    }

    [Fact]
    public void Switches_and_volumes_act_on_what_sounds()
    {
        Audio.Mute(true);
        Audio.Load(EnumSceneID.UI_MajorCity01);
        host.Run(1);
        Assert.Empty(Heard);
        Audio.Mute(false);
        Audio.Volume(0.3f);
        Audio.SoundVolume(0.5f);
        Audio.PlayUISound("tab-1", false, true);
        Audio.PlayUISound("press-1", false, true);
        Audio.PlayEffectSound("knight/attack1-2", unit);
        Audio.PlayEffectSound("Sound/knight/skill1-2", unit);
        host.Run(0.1f);
        // The music has its own volume of 0.3. Four sounds were asked for beside it but three are
        // playing; the check shows the number and the volumes, not which one is absent.
        Assert.Equal([0.3f, 0.5f, 0.5f, 0.5f], Sounds.Playing.Select(v => v.Volume));
        Audio.SoundMute(true);
        Audio.PlayUISound("tab-1", false, true);
        host.Frame();
        Assert.Equal(["city-30"], Heard);
        // The unit goes while its sounds may still be listed, and the volume change must cope with
        // that. The check is that nothing throws.
        unit.Object.DestroyNow();
        Audio.SoundVolume(1);
    }

    [Fact]
    public void The_players_blows_stand_before_a_crowd_that_grows_quieter()
    {
        CharacterManager.playerCS = unit;
        var others = Enumerable.Range(0, 30).Select(_ => new SceneObject("gw_001").AddComponent<CharacterState>()).ToArray();
        // Each attacker gets a sound name of its own, since repeats of one sound at the same
        // moment are merged and would hide the limit tested here.
        foreach (var (i, other) in others.Index())
            Audio.PlayEffectSound($"gw_{i}/attack-1", other);
        Audio.PlayEffectSound("yx_001/attack-1", unit);
        Audio.PlayGoldEffectSound("warn-1", others[0]);
        var volumes = Sounds.Playing.Select(v => v.Volume).ToArray();
        // Of 32 requests, 14 sound: twelve of the thirty from the crowd, then the player's blow
        // and the gold effect. The last two keep full volume even though the crowd came first.
        Assert.Equal(14, volumes.Length);
        Assert.Equal(volumes[..12].OrderDescending(), volumes[..12]);
        Assert.True(volumes[0] < 0.7f && volumes[11] < 0.4f);
        Assert.Equal([1f, 1f], volumes[12..]);
    }

    [Fact]
    public void A_blow_that_strikes_ten_is_heard_once_and_the_next_one_differs()
    {
        for (var i = 0; i < 10; i++)
            Audio.PlayEffectSound("yx_001/hit", unit);
        // Ten requests at one moment give one voice. Half a second later the next request takes
        // the variant "hit-2", while the first, 1 second long, is still sounding.
        Assert.Equal(["hit"], Heard);
        host.Run(0.5f);
        Audio.PlayEffectSound("yx_001/hit", unit);
        Assert.Equal(["hit", "hit-2"], Heard);
    }

    [Fact]
    public void Music_steps_back_while_the_player_is_told_something()
    {
        Audio.Load(EnumSceneID.UI_MajorCity01);
        host.Run(1);
        Audio.PlayUISound("reward-3", false, true);
        host.Run(1);
        // While the 3-second notice plays, the music drops to half. After 4 seconds the notice is
        // over and the music is back at 1.
        Assert.Equal([0.5f, 1f], Sounds.Playing.Select(v => v.Volume));
        host.Run(3);
        Assert.Equal([1f], Sounds.Playing.Select(v => v.Volume));
    }

    private static void Add(int id, int type, string name) =>
        QvDataNodeTable<MusicNode>.GetSingleton().AddData(id, new MusicNode { type = type, MusicName = name });
}
