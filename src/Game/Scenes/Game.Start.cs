using Harbour.Engine;

namespace Harbour.Game;

// The start: tables, message handlers and services.
public partial class Game
{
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

    /// <summary>
    /// What the whole game uses lives beside this component, and as long. The login scene may bring its own scene flow.
    /// </summary>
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
