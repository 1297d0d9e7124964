using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The account last used and the player's choices for sound, chat and picture. Each is read from where it is kept, and kept at
/// once.
/// </summary>
public sealed class TestData
{
    /// <summary>Name of the server entered last.</summary>
    public string Server { get => Settings.Get("server", ""); set => Settings.Set("server", value); }

    public int First { get => Settings.Get("first", 0); set => Settings.Set("first", value); }

    public int State { get => Settings.Get("state", 0); set => Settings.Set("state", value); }

    public string Account { get => Settings.Get("account", ""); set => Settings.Set("account", value); }

    /// <summary>Kept among the player's secrets: the first read may have to wait for the keyring.</summary>
    public string Password { get => Credentials.Get("password"); set => Credentials.Set("password", value); }

    /// <summary>Name of the role.</summary>
    public string Name { get => Settings.Get("name", ""); set => Settings.Set("name", value); }

    /// <summary>The account's number.</summary>
    public long Mobile { get => Long("mobile"); set => SetLong("mobile", value); }

    /// <summary>The music is muted.</summary>
    public bool IsPlay { get => Flag("isPlay"); set => SetFlag("isPlay", value); }

    /// <summary>Effect sounds are muted.</summary>
    public bool IsPlayEffectSound { get => Flag("isPlayEffectSound"); set => SetFlag("isPlayEffectSound", value); }

    public bool IsAutoPlayVoice { get => Flag("isAutoPlayVoice"); set => SetFlag("isAutoPlayVoice", value); }

    public bool IsPlayWorldVoice { get => Flag("isPlayWorldVoice"); set => SetFlag("isPlayWorldVoice", value); }

    public bool IsPlayUnionVoice { get => Flag("isPlayUnionVoice"); set => SetFlag("isPlayUnionVoice", value); }

    public bool IsPlayTeamVoice { get => Flag("isPlayTeamVoice"); set => SetFlag("isPlayTeamVoice", value); }

    public float VoiceValume { get => Settings.Get("voiceValume", 1f); set => Settings.Set("voiceValume", value); }

    public float BgVolume { get => Settings.Get("bgVolume", 1f); set => Settings.Set("bgVolume", value); }

    public float GameVolume { get => Settings.Get("gameVolume", 1f); set => Settings.Set("gameVolume", value); }

    public int CurrentPoint { get => Settings.Get("currentPoint", 0); set => Settings.Set("currentPoint", value); }

    public long FullTime { get => Long("fullTime"); set => SetLong("fullTime", value); }

    /// <summary>Version of the news shown last.</summary>
    public float VersionNum { get => Settings.Get("versionNum", 0f); set => Settings.Set("versionNum", value); }

    /// <summary>When the account was made: year without century, month, day, hour, minute, second, two digits each.</summary>
    public string CreateTime { get => Settings.Get("createTime", ""); set => Settings.Set("createTime", value); }

    /// <summary>Picture quality, 1 to 3.</summary>
    public int VideoNum { get => Settings.Get("videonum", DataDefine.defaultRenderQuality); set =>
        Settings.Set("videonum", value); }

    public bool ShowSystemChat { get => Flag("showSystemChat", 1); set => SetFlag("showSystemChat", value); }

    public bool ShowPersonageChat { get => Flag("showPersonageChat", 1); set => SetFlag("showPersonageChat", value); }

    /// <summary>Whether that player's heroes fight by themselves.</summary>
    public bool IsAuto(long player) => Flag($"auto{player}");

    public void SetAuto(long player, bool isAuto) => SetFlag($"auto{player}", isAuto);

    private static bool Flag(string key, int absent = 0) => Settings.Get(key, absent) != 0;

    private static void SetFlag(string key, bool value) => Settings.Set(key, value ? 1 : 0);

    private static long Long(string key) =>
        long.TryParse(Settings.Get(key, "0"), CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static void SetLong(string key, long value) => Settings.Set(key, value.ToString(CultureInfo.InvariantCulture));
}

/// <summary>What is kept for the player of this installation.</summary>
public sealed class UserData
{
    public readonly TestData testData = new();
}

/// <summary>What outlasts the game on this machine.</summary>
public sealed class GameDataSave
{
    public readonly UserData myData = new();

    /// <summary>The folder of the game's own files, with "/" at its end.</summary>
    public static string GetSavePath() => (Host.Current?.Options.Home ?? "") + "/";
}
