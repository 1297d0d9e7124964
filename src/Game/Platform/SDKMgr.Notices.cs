using Harbour.Engine;

namespace Harbour.Game;

// The operators' news for players: up to three, shown over the login.
public sealed partial class SDKMgr
{
    private const int MostNotices = 3;
    private const int NoNews = 102031;
    private const int NewsDidNotLoad = 102030;

    /// <summary>The setting that keeps what the player has read: notices open by themselves only when they are new.</summary>
    private const string ReadNews = "notices", ReadIn = "noticesLanguage";

    /// <summary>Text of each notice, by its number from 1.</summary>
    public OrderedDictionary<int, string> allNotice = [];

    /// <summary>Caption of each notice.</summary>
    public OrderedDictionary<int, string> allNoticeTypes = [];

    private readonly WebAttempts getGameNoticeTimes = new();

    private static WebReply AskForNotices() => Web.Get(
        $"{Global.GameNotice_URL}?mc={Global.GetChannelMC((int)DataDefine.platformType)}&lang={DataDefine.languageType}");

    private void GetGameNotice()
    {
        allNotice.Clear();
        allNoticeTypes.Clear();
        StartRoutine(getGameNoticeTimes.Ask(AskForNotices, TakeNotices, static () => Tip(NewsDidNotLoad)));
    }

    private bool TakeNotices(JsonMap reply)
    {
        for (var id = 1; id <= MostNotices; id++)
        {
            if (reply.GetValueOrDefault(id.ToString()) is not JsonMap line || AscertainUtil.TryGetInt(line, "id", 0) != id)
                continue;
            allNotice[id] = AscertainUtil.TryGetString(line, "notice", "");
            allNoticeTypes[id] = AscertainUtil.TryGetString(line, "notice_types", "");
        }

        if (World.Current.SceneName != "UI_Login")
            return true;
        var isFirstStart = Settings.Get(ReadNews, "") == "";
        if (allNotice.Count == 0)
            Tip(NoNews);
        else if (IsNew(string.Join('\n', allNotice.Values)) && !isFirstStart)
            ShowNews(); // to a newcomer everything is new

        BuriedPointMgr.BuriedPointCall(ModuleType.Loding, ModuleInstructType.EndLoading, false);
        return true;
    }

    private static void ShowNews() => PlayerScreen.Current?.ShowNews();

    /// <summary>Remembers what is shown. The same news in another language isn't new.</summary>
    private static bool IsNew(string news)
    {
        var (language, read) = (((int)DataDefine.languageType).ToString(), Settings.Get(ReadNews, ""));
        if (read == news && Settings.Get(ReadIn, language) == language)
            return false;
        var isTranslated = read != "" && Settings.Get(ReadIn, language) != language;
        Settings.Set(ReadNews, news);
        Settings.Set(ReadIn, language);
        return !isTranslated;
    }
}
