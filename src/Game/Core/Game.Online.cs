using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The player's time online, and the record file of their first half hour.
public partial class Game
{
    /// <summary>The record file is written up to this minute.</summary>
    private const int LastRecordedMinute = 32;

    /// <summary>What each request is about, by its number.</summary>
    public static Dictionary<long, RecordNode> recordNodeDic = [];

    /// <summary>Minutes that the player has been here, in all runs.</summary>
    private static int recordCountDown;

    private static string PlayerKey => playerData.GetInstance().selfData.playerId.ToString(CultureInfo.InvariantCulture);

    /// <summary>Counts a minute, or a login.</summary>
    public static void SetRecordValue()
    {
        var key = "recordCountDown" + PlayerKey;
        recordCountDown = Settings.Get(key, 1);
        Settings.Set(key, Settings.Has(key) ? recordCountDown + 1 : 1);
    }

    /// <summary>Appends an entry to the player's record file, which only their first minutes have.</summary>
    public static void SaveFile(string information)
    {
        if (recordCountDown > LastRecordedMinute || RecordFile(PlayerKey) is not { } file)
            return;
        try
        {
            File.AppendAllText(file, "\r\n" + information + "\n");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("The record can't be written: " + exception.Message);
        }
    }

    /// <summary>Uploads what was recorded before the player had a role, and since.</summary>
    public static void SendFile()
    {
        SendRecord("0");
        SendRecord(PlayerKey);
    }

    private static void OnOneMinuteFunc()
    {
        SetRecordValue();
        if (recordCountDown is 10 or 20 or 30)
            SendFile();
    }

    /// <summary>Adds the time online to what is stored for today. A new day begins with nothing.</summary>
    private static void ChangeTodayRecordOnlineTime()
    {
        var (day, time) = ("TodayRecordOnlineDate" + PlayerKey, "TodayRecordOnlineTime" + PlayerKey);
        var today = Time.Now.ToString("MM/dd", CultureInfo.InvariantCulture);
        var stored = Settings.Get(day, "");
        if (stored == today)
        {
            Settings.Set(time, FerrowUtil.LongToInt(Settings.Get(time, 0) + Global.onlineTimer));
            Global.onlineTimer = 0;
            return;
        }

        Settings.Set(day, today);
        Settings.Set(time, 0);
        if (stored.Length == 0)
            return;
        Global.onlineTimer = 0;
        BeginDay();
    }

    /// <summary>The first moment online of another day than the last time.</summary>
    static partial void BeginDay();

    /// <summary>The server's name comes from outside: it must not lead to another folder.</summary>
    private static string? RecordFile(string player) => Global.SelectedServer is { } server && Global.pathDir.Length > 0
        ? Global.pathDir + "maiDian" + string.Concat(server.name.Split(Path.GetInvalidFileNameChars())) + player + ".txt"
        : null;

    private static void SendRecord(string player)
    {
        if (RecordFile(player) is not { } file || !File.Exists(file))
            return;
        var name = $"{Global.SelectedServer?.name}_maiDian_{player}_{playerData.GetInstance().selfData.accountId}";
        try
        {
            SendFi(name, File.ReadAllText(file));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("The record can't be read: " + exception.Message);
        }
    }

    /// <summary>Nobody waits for the upload, or hears whether it arrived.</summary>
    private static void SendFi(string fileName, string recordData)
    {
        var envelope = new JsonMap { ["filename"] = fileName, ["extension"] = "json", ["basename"] = fileName + ".json" };
        Web.PostText(Global.replayNetUrl, recordData + "####" + Jsontext.WriteData(envelope));
    }
}
