using Harbour.Engine;

namespace Harbour.Game;

// The player's time online, and their record file.
public partial class Game
{
    /// <summary>What each request is about, by its number.</summary>
    public static Dictionary<long, RecordNode> recordNodeDic = [];

    /// <summary>Appends text to the player's record file.</summary>
    public static void SaveFile(string information) => NotYet.Built("Game.SaveFile");

    /// <summary>Counts the login in the player's record of time online.</summary>
    public static void SetRecordValue() => NotYet.Built("Game.SetRecordValue");

    private static void OnOneMinuteFunc() => NotYet.Built("Game.OnOneMinuteFunc");

    private static void ChangeTodayRecordOnlineTime() => NotYet.Built("Game.ChangeTodayRecordOnlineTime");
}
