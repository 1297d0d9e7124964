using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the player set for sound and picture, as the game uses it now.</summary>
public class GameSetting : Component
{
    public const string BG_MUSIC_MUTE = "BG_MUSIC_MUTE";
    public const string EFFECT_SOUND_MUTE = "EFFECT_SOUND_MUTE";
    public const string BG_MUSIC_VOLUME = "BG_MUSIC_VOLUME";
    public const string EFFECT_SOUND_VOLUME = "EFFECT_SOUND_VOLUME";
    public const string SHACKING = "SHACKING";
    public const string POWER_CONSERVATION = "POWER_CONSERVATION";
    public const string GAME_QUALITY = "GAME_QUALITY";

    public static bool isBgmMute;
    public static bool isSoundMute;
    public static bool isAutoVoice;
    public static bool isWorldVoice;
    public static bool isUnionVoice;
    public static bool isTeamVoice;
    public static float voiceVolume = 1;
    public static float bgmVolume = 1;
    public static float soundVolume = 1;
    public static bool isPowerSave = true;
    public static bool isShacking = true;
    public static bool isHighQuality = true;
}

/// <summary>Sound switches of the whole device.</summary>
public static class GeneralDefine
{
    public static bool mSndOff;
    public static bool mBGMOff;
}

/// <summary>The sound switches in a player's record.</summary>
public sealed class GameSet
{
    public bool isPlay;
    public bool isPlaySoundEffect;
}
