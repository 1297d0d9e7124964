namespace Harbour.Game;

// Addresses of the web services, and what depends on the publisher channel.
public static partial class Global
{
    public static string inserverip => GetAPIURL() + "res/";

    public static string inserverCodeIp => GetAPIURL() + "api/";

    public static string ServerListUrl => GetAPIURL() + "api/serverlist";

    public static string LoginUrl => GetAPIURL() + "api/login";

    public static string LoginOutLineUrl360 => GetAPIURL() + "api/extendaccount";

    public static string RegistLineUrl => GetAPIURL() + "api/reg";

    public static string GameNotice_URL => GetAPIURL() + "api/gamenotice";

    public static string SingleServerInfoUrl => GetAPIURL() + "api/srvinfo";

    public static string SingleChangeSeverInfoUrl => GetAPIURL() + "api/serverlist-game";

    public static string IOSPHPURL => GetAPIURL() + "platsdk/ios-pre-order";

    public static string IOSCHECKURL => GetAPIURL() + "platsdk/ios-callback";

    /// <summary>Takes record files and replays. One channel's own address is whole already.</summary>
    public static string replayNetUrl => DataDefine.isOutLine && DataDefine.platformType == PLATFOEMTYPE.Pardune
        ? ServiceHosts.Current.Records
        : ServiceHosts.Current.Records + "/index/sysupload";

    /// <summary>Hears from the desktop's publisher what was bought.</summary>
    public static string PublisherOrderUrl => GetAPIURL() + "platsdk/order";

    public static string SERVER_RES_URL => ServiceHosts.Common.Api + "res/src/AssetBundle/ChinineseAssetTest/";

    public static string MainSiteUrl => ServiceHosts.Of(DataDefine.platformType).Site;

    /// <summary>The store tells prices in the player's money.</summary>
    public static bool IsLocalizeSkus => DataDefine.platformType is PLATFOEMTYPE.Varnisk or PLATFOEMTYPE.Dellivar;

    public static bool IsOpenShare => DataDefine.platformType is PLATFOEMTYPE.Varnisk or PLATFOEMTYPE.Sevrin;

    public static string GetAPIURL() => ServiceHosts.Current.Api;

    /// <summary>Takes analytics points.</summary>
    public static string GetBuriedUrl() => ServiceHosts.Current.Log + "/upload";

    /// <summary>The number by which the servers know a publisher channel.</summary>
    public static int GetChannelMC(int platformType) => platformType switch
    {
        1 => 1002,
        2 => 1001,
        >= 3 and <= 8 => 1000 + platformType,
        9 => 2000,
        10 or 14 => 2001,
        11 => 2003,
        12 => 1009,
        15 => 1010,
        16 => 1011,
        _ => 1000,
    };
}
