using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Oremond;

/// <summary>The known servers, and the front to what is kept for the account and of the player's choices.</summary>
public sealed class serverMgr
{
    private static serverMgr? instance;

    /// <summary>Comes with the publisher at start-up; until then reads give their defaults and writes do nothing.</summary>
    public GameDataSave? gamedata;

    /// <summary>Every server of the last list.</summary>
    public List<ServerData> AllServerlist = [];

    /// <summary>Those that the player may see.</summary>
    public List<ServerData> serverlist = [];

    public List<ServerData> serverRecommended = [];
    public List<ServerState> serverStates = [];

    private TestData? Kept => gamedata?.myData.testData;

    public static serverMgr GetInstance() => instance ??= new serverMgr();

    /// <summary>The lists tell which role the account has on each server: the next account gets its own.</summary>
    public void ForgetAccount() => (AllServerlist, serverlist, serverRecommended) = ([], [], []);

    /// <summary>Hidden servers are seen by testers only.</summary>
    public void FilterVisibleServer() => serverlist = AllServerlist.FindAll(static s => Global.ShowAllServer || s.state != 3);

    /// <summary>How many other players a town shows, by the picture quality.</summary>
    public int GetMaxShowOtherPlayerCount() => GetVideoNum() switch { 1 => 5, 3 => 15, _ => 10 };

    public string GetAccount() => Kept?.Account ?? "";

    public void SetAccount(string account) => Keep(k => k.Account = account);

    public string GetPassword() => Kept?.Password ?? "";

    public void SetPassword(string password) => Keep(k => k.Password = password);

    public string GetServer() => Kept?.Server ?? "";

    public void SetServer(string server) => Keep(k => k.Server = server);

    /// <summary>Name of the role.</summary>
    public string GetName() => Kept?.Name ?? "";

    public void SetName(string name) => Keep(k => k.Name = name);

    public int GetFirst() => Kept?.First ?? 0;

    public void SetFirst(int first) => Keep(k => k.First = first);

    /// <summary>The account's number.</summary>
    public long GetMobile() => Kept?.Mobile ?? 0;

    public void SetMobile(long value) => Keep(k => k.Mobile = value);

    public int GetCurrentPoint() => Kept?.CurrentPoint ?? 0;

    public long GetFullTime() => Kept?.FullTime ?? 0;

    /// <summary>Version of the news shown last.</summary>
    public float GetGameAfficheStart() => Kept?.VersionNum ?? 0;

    public void SetGameAfficheStart(float versionNum) => Keep(k => k.VersionNum = versionNum);

    public bool GetGameMusic() => Kept?.IsPlay ?? false;

    public void SetGameMusic(bool isMute) => Keep(k => k.IsPlay = isMute);

    public bool GetGameSoundEffect() => Kept?.IsPlayEffectSound ?? false;

    public void SetGameSoundEffect(bool isMute) => Keep(k => k.IsPlayEffectSound = isMute);

    public bool GetVoice() => Kept?.IsAutoPlayVoice ?? false;

    public void SetVoice(bool isMute) => Keep(k => k.IsAutoPlayVoice = isMute);

    public bool GetWorldVoice() => Kept?.IsPlayWorldVoice ?? false;

    public void SetWorldVoice(bool isMute) => Keep(k => k.IsPlayWorldVoice = isMute);

    public bool GetUnionVoice() => Kept?.IsPlayUnionVoice ?? false;

    public void SetUnionVoice(bool isMute) => Keep(k => k.IsPlayUnionVoice = isMute);

    public bool GetTeamVoice() => Kept?.IsPlayTeamVoice ?? false;

    public void SetTeamVoice(bool isMute) => Keep(k => k.IsPlayTeamVoice = isMute);

    public float GetVoiceVolume() => Kept?.VoiceValume ?? 1;

    public void SetVoiceVolume(float f) => Keep(k => k.VoiceValume = f);

    public float GetBgVolume() => Kept?.BgVolume ?? 1;

    public void SetBgVolume(float f) => Keep(k => k.BgVolume = f);

    public float GetGameVolume() => Kept?.GameVolume ?? 1;

    public void SetGameVolume(float f) => Keep(k => k.GameVolume = f);

    public bool GetShowSystemChat() => Kept?.ShowSystemChat ?? false;

    public void SetShowSystemChat(bool isShow) => Keep(k => k.ShowSystemChat = isShow);

    public bool GetShowPersonageChat() => Kept?.ShowPersonageChat ?? false;

    public void SetShowPersonageChat(bool isShow) => Keep(k => k.ShowPersonageChat = isShow);

    /// <summary>Whether that player's heroes fight by themselves.</summary>
    public bool GetAuto(long player) => Kept?.IsAuto(player) ?? false;

    public void SetAuto(long player, bool isAuto) => Keep(k => k.SetAuto(player, isAuto));

    /// <summary>Picture quality, 1 to 3; -1 when nothing is kept yet.</summary>
    public int GetVideoNum() => Kept?.VideoNum ?? -1;

    /// <summary>The best quality also shows what a place has for it below its object "high".</summary>
    public void SetVideoNum(int num) => Keep(k =>
    {
        k.VideoNum = num;
        if (num < 3 || World.Find("high") is not { } extras)
            return;
        foreach (var extra in extras.Children)
            extra.Active = true;
    });

    public string GetCreateAccountTime() => Kept?.CreateTime ?? "";

    /// <summary>Keeps when the account was made: now, or a moment told as year-month-day hours:minutes:seconds.</summary>
    public void SetCreateAccountTime(string timer, bool isCurrentTime) => Keep(k =>
    {
        if (isCurrentTime)
        {
            timer = DateTimeOffset.FromUnixTimeSeconds(Auxiliary.GetNowTime()).LocalDateTime
                .ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture);
        }

        var digits = string.Concat(timer.Where(static c => c is not ('-' or ' ' or ':')));
        k.CreateTime = digits.Length > 2 ? digits[2..] : "";
    });

    /// <summary>Callers end a set of changes with it. Each change is kept already.</summary>
    public void saveData()
    {
    }

    private void Keep(Action<TestData> change)
    {
        if (Kept is { } kept)
            change(kept);
    }
}
