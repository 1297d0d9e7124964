using System.Globalization;
using System.Text;
using Harbour.Engine;

namespace Harbour.Game;

// How long the player has been online today, and the record of a new player's first steps, which goes to the game's makers.
public partial class Game
{
    /// <summary>What each request is about, by its number.</summary>
    public static Dictionary<long, RecordNode> recordNodeDic = [];

    private const int LastRecordedMinute = 32;

    /// <summary>The player's minutes and logins so far.</summary>
    private static int recordCountDown;

    private static string PlayerId => playerData.GetInstance().selfData.playerId.ToString(CultureInfo.InvariantCulture);

    /// <summary>Counts a minute, or a login.</summary>
    public static void SetRecordValue()
    {
        var key = "recordCountDown" + PlayerId;
        recordCountDown = Settings.Get(key, 1);
        Settings.Set(key, Settings.Has(key) ? recordCountDown + 1 : 1);
    }

    /// <summary>Adds the seconds since the last call to today's time online. A new day begins with none.</summary>
    public static void ChangeTodayRecordOnlineTime()
    {
        var (dayKey, timeKey) = ("TodayRecordOnlineDate" + PlayerId, "TodayRecordOnlineTime" + PlayerId);
        var today = Time.Now.ToString("MM/dd", CultureInfo.InvariantCulture);
        var day = Settings.Get(dayKey, today);
        if (day != today)
            OnlineData.currRewardId = 0;
        var seconds = day == today ? Settings.Get(timeKey, 0) + Global.onlineTimer : 0;
        Settings.Set(dayKey, today);
        Settings.Set(timeKey, FerrowUtil.LongToInt(seconds));
        Global.onlineTimer = 0;
    }

    /// <summary>Appends text to the player's record, as long as they are new.</summary>
    public static void SaveFile(string information)
    {
        if (recordCountDown > LastRecordedMinute || RecordFile(PlayerId) is not { } file)
            return;
        try
        {
            File.AppendAllText(file, $"\r\n{information}\r\n", Encoding.UTF8);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("The record can't be written: " + exception.Message);
        }
    }

    /// <summary>Uploads what was recorded before there was a role, and since. The game goes on meanwhile.</summary>
    public static void SendFile()
    {
        foreach (var id in new[] { "0", PlayerId }.Distinct())
        {
            if (RecordFile(id) is not { } file || !File.Exists(file))
                continue;
            try
            {
                SendFi($"{Global.SelectedServer?.name}_maiDian_{id}_{playerData.GetInstance().selfData.accountId}", File.ReadAllText(file));
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Log.Error("The record can't be read: " + exception.Message);
            }
        }
    }

    public static void SendFi(string fileName, string recordData)
    {
        var envelope = new JsonMap { ["filename"] = fileName, ["extension"] = "json", ["basename"] = fileName + ".json" };
        FerrowUtil.HttpSendStr(fileName, $"{recordData}####{Jsontext.WriteData(envelope)}");
    }

    private static void OnOneMinuteFunc()
    {
        SetRecordValue();
        if (recordCountDown is 10 or 20 or 30)
            SendFile();
    }

    /// <summary>One for each player and server; none when the game saves nothing or no server is chosen.</summary>
    private static string? RecordFile(string id)
    {
        if (Global.pathDir.Length == 0 || Global.SelectedServer is not { } server)
            return null;

        // The name comes from the server list: it may name a file, never a folder.
        var name = string.Concat(server.name.Select(static c => char.IsLetterOrDigit(c) || c == ' ' ? c : '_'));
        return $"{Global.pathDir}maiDian{name}{id}.txt";
    }
}
