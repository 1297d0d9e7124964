using System.Collections;
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The start: tables, message handlers and services, and whether this version may still play.
public partial class Game
{
    /// <summary>The list of versions doesn't name this one, or hasn't been read.</summary>
    public static bool isoldversion = true;

    protected override void OnCreated()
    {
        if (gameInstance == null)
            gameInstance = this;
        PlayerScreen.Current = new PanelScreen();
        Object.KeepAcrossScenes();
        Settings.Delete("recordCountDown0");
        GameRedDot.Startup();
        JsonDataLoadManager.Instance.StartLoadDatas(null);
    }

    /// <summary>What a device can show, by its memory and its processor's speed. An unknown speed is fast enough.</summary>
    public static MobileLevel LevelOf(long megabytes, int? megahertz) => (megabytes, megahertz ?? int.MaxValue) switch
    {
        ( > 5500, > 2400) => MobileLevel.High,
        ( > 3500, > 2150) => MobileLevel.Common,
        _ => MobileLevel.Low,
    };

    private const int DamagedFile = 120014;

    protected override void OnStarted()
    {
        Global.mobileLevel = LevelOf(Device.MemoryMegabytes, Device.ProcessorMegahertz);
        ChangeTodayRecordOnlineTime();
        CHandleMgr.GetSingle().RegistAllHandle();
        AddServices();
        Resources.Damaged = static _ =>
        {
            Resources.Damaged = null; // saying it once is enough
            HintBox.Instance.InitUI(TI18N.GetLang(DamagedFile), Host.Quit, static () => { }, "确认", "取消");
        };
        StartRoutine(VersionLoad());
    }

    /// <summary>Asks which versions may play, and whether there is something newer.</summary>
    public IEnumerator VersionLoad()
    {
        var reply = Web.Get(Global.inserverip + "version.txt");
        yield return reply;
        if (reply.Error != null)
        {
            Log.Warning("The list of versions can't be read: " + reply.Error);
            Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, [TI18N.GetLang(102164)]);
            yield break;
        }

        var site = Global.MainSiteUrl;
        var channel = Global.GetChannelMC((int)DataDefine.platformType).ToString(CultureInfo.InvariantCulture);
        if (Jsontext.ReadeData(reply.Text) is JsonMap channels && channels.GetValueOrDefault(channel) is JsonMap versions)
        {
            site = Json.TextOf(versions.GetValueOrDefault("download")) ?? "";
            foreach (var line in versions.GetValueOrDefault("ver") as IEnumerable ?? Array.Empty<string>())
                ReadVersion(Json.TextOf(line) ?? "");
        }

        if (isoldversion && DataDefine.platformType == PLATFOEMTYPE.OFFICIAL)
            HintBox.Instance.InitUI(TI18N.GetLang(101927), () => Browser.Open(site), Host.Quit, "确认", "取消");
    }

    /// <summary>A line has a name, a version, and for this version how new its resources are: above 1 there are newer ones.</summary>
    private static void ReadVersion(string line)
    {
        var fields = line.Split('\t');
        if (fields.Length < 2 || fields[1] != DataDefine.ClientVersion)
            return;
        isoldversion = false;
        if (fields.Length > 2 && double.TryParse(fields[2], CultureInfo.InvariantCulture, out var newest))
            DataDefine.isUpdate = newest > 1;
    }

    /// <summary>What the whole game uses lives beside this component, and as long. The login scene may bring its own scene flow.</summary>
    private void AddServices()
    {
        Name = nameof(StartLoadData);
        if (StartLoadData.GetInstance() is { } flow)
            flow.Object.KeepAcrossScenes();
        else
            Object.AddComponent<StartLoadData>();
        Object.AddComponent<ShowFps>();
        Object.AddComponent<ScreenLog>();
        Object.AddComponent<CoroutineUtil>();
        Object.AddComponent<PingUtil>();
        Object.AddComponent<ResLoad>();
        Object.AddComponent<PreloadManager>();
        Object.AddComponent<CountdownManager>();
        Object.AddComponent<PanelKeys>();
    }
}
