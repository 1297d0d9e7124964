namespace Harbour.Game;

/// <summary>The publisher channel of a build.</summary>
public enum PLATFOEMTYPE
{
    None = 0,
    Store1 = 1,
    Store2 = 2,
    Store3 = 3,
    Store4 = 4,
    Store5 = 5,
    Store6 = 6,
    Store7 = 7,
    Store8 = 8,
    IOS = 9,
    Varnisk = 10,
    Pardune = 11,
    OFFICIAL = 12,
    PellamyEditor = 13,
    Dellivar = 14,
    Sevrin = 15,
    Brisanne = 16,
}

/// <summary>The languages of the game; the numbers are stored.</summary>
public enum LanguageType { None = -1, chinese = 0, english = 1, vietnam = 2, arabic = 3, polish = 4, cChinese = 5 }

/// <summary>What this build is set to. The publisher's services and developers may change some of it in play.</summary>
public static class DataDefine
{
    public const string version = "1.0.1";
    public const string ClientVersion = "1.0.1";
    public const double dynamicVersion = 1.0;

    /// <summary>The largest frame of the game protocol, in bytes.</summary>
    public const int MAX_PACKET_SIZE = 1048576;

    public const bool FubenServer = false;
    public const float netTimeCancel = 600;
    public const byte isEFS = 0;
    public const bool isConectSocket = true;
    public const bool isShowFPS = false;

    public static PLATFOEMTYPE platformType = PLATFOEMTYPE.Sevrin;

    /// <summary>The players' servers; else those of the developers' own network.</summary>
    public static bool isOutLine = true;

    /// <summary>The server lists a newer version of the game's resources.</summary>
    public static bool isUpdate;

    public static bool IsHotUpdate;
    public static string Src_sign = "none";
    public static string ver = "0";

    public static LanguageType languageType = LanguageType.english;

    /// <summary>Whether the player reads Chinese, in simplified or traditional signs.</summary>
    public static bool IsChinese => languageType is LanguageType.chinese or LanguageType.cChinese;

    /// <summary>The language can't be changed.</summary>
    public static bool isSinglelanguage;

    public static int defaultRenderQuality = 2;

    public static bool isRecharge = true;

    /// <summary>Where nothing is sold, currency buttons say so.</summary>
    public static bool isShowNoRechargeTip;

    public static bool isSwitchAccount;
    public static bool shareSuccess;
    public static bool isNoNewTeachScene;

    /// <summary>Every function counts as unlocked.</summary>
    public static bool isSkipFunction;

    public static bool isIgnoreSkillCd;

    /// <summary>The one level whose debug lines are printed.</summary>
    public static DebugLevel isPrintDebugInfo = DebugLevel.None;

    public static bool isOpenLog;
    public static bool isShowLogOnScreen;
    public static bool isShowPing;
    public static bool showFPS;
    public static bool isShowView;
    public static bool isLogMsg;
    public static bool isLogMsgDetail;
    public static bool isLogWalkMsg;

    public static int ShareWechat = 1;
    public static int ShareWechatMoments = ShareWechat + 1;
    public static int ShareSinaWeibo = 3;
    public static int ShareQQ = 4;
    public static int ShareQZone = 5;

    /// <summary>Whether a message is worth a log line: those of walking come all the time.</summary>
    public static bool filterWalkMsg(int msgId) => msgId is not (259 or 260 or 261 or 8449) || isLogWalkMsg;
}
