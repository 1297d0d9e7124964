/*
 * Hands a base folder to ChangeLanguage.GetSoundPath on every read and stores nothing, so a caller
 * that keeps the returned path won't follow a later change in its answer.
 */
namespace Harbour.Game;

// Folders of sounds in the player's language.
public partial class GameLibrary
{
    public static string Resource_Music => ChangeLanguage.GetSoundPath("Sound/BGM/");

    public static string Resource_Sound => ChangeLanguage.GetSoundPath("Sound/");

    public static string Resource_UISound => ChangeLanguage.GetSoundPath("Sound/UI/");

    public static string Resource_GuideSound => ChangeLanguage.GetSoundPath("Sound/Guide/");

    public static string Resource_DungenSound => ChangeLanguage.GetSoundPath("Sound/dungen/");
}
