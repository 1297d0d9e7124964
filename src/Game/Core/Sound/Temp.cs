/*
 * Gives sound folders as constant paths without asking ChangeLanguage, and answers false for game
 * sound effects without reading any setting.
 */
namespace Harbour.Game
{
    public partial class GameLibrary
    {
        public static string Resource_Music => "Sound/BGM/";
        public static string Resource_Sound => "Sound/";
        public static string Resource_UISound => "Sound/UI/";
        public static string Resource_DungenSound => "Sound/dungen/";
    }
}
namespace Oremond
{
    public sealed partial class serverMgr
    {
        public bool GetGameSoundEffect() => false;
    }
}
