using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The way to the publisher: login, payment, sharing, and what the publisher wants to hear. There is one, made by the login
/// scene; with it the game starts. The publisher answers by calling operations by their names.
/// </summary>
public sealed partial class SDKMgr : Component
{
    /// <summary>The latest; it outlives its scene.</summary>
    public static SDKMgr? Instance;

    /// <summary>Prices by the store's name of a product.</summary>
    public JsonMap? LocalizeSkusDic;

    private SDKBase mSdkApi;

    public static bool valid => Instance != null;

    public void Init(int flag) => mSdkApi.Init(flag);

    public void Login() => mSdkApi.Login();

    public void QQLogin() => mSdkApi.QQLogin();

    public void WXLogin() => mSdkApi.WXLogin();

    public void FBLogin() => mSdkApi.FBLogin();

    public void GoogleLogin() => mSdkApi.GoogleLogin();

    public void FBLike() => mSdkApi.FBLike();

    public void LogOut()
    {
        try
        {
            mSdkApi.LogOut();
        }
        catch (Exception exception)
        {
            Log.Error("logout failed:" + exception.Message);
        }
    }

    public void GameCenter() => mSdkApi.GameCenter();

    public void Pay(string orderId, int rmb, int diamond, string productDes, string payUserInfo, string payType) =>
        mSdkApi.Pay(orderId, rmb, diamond, productDes, payUserInfo, payType);

    /// <summary>Asks for the store's prices, where the store tells them.</summary>
    public void LocalizeSkus()
    {
        if (!Global.IsLocalizeSkus)
            return;
        var products = QvDataNodeTable<ReChargeNode>.GetSingleton().DataNodeList?.Values.Select(static p => p.google_id)
            .ToArray() ?? [];
        mSdkApi.LocalizeSkus(Jsontext.WriteData(new JsonMap { ["skuIds"] = products }).ToString());
    }

    public void SendRoleInfo(string info) => mSdkApi.SendRoleInfo(info);

    public void StartLevel(string level) => mSdkApi.StartLevel(level);

    public void FinishLevel(string level) => mSdkApi.FinishLevel(level);

    public void FailLevel(string level) => mSdkApi.FailLevel(level);

    public void OnProfileSignIn(string userId) => mSdkApi.OnProfileSignIn(userId);

    public void OnProfileSignOff() => mSdkApi.OnProfileSignOff();

    /// <summary>No publisher wants to know.</summary>
    public void SetPlayerLevel(int level)
    {
    }

    public void Share(int sharePlatform, string filePath) => mSdkApi.Share(sharePlatform, filePath);

    /// <summary>How far the login has come: 3 the account is being checked, 4 the servers are shown.</summary>
    public void SendToPHP(int time) => mSdkApi.SendToPHP(time);

    public void Comment() => mSdkApi.Comment();

    public void UploadGameAction(string content)
    {
        if (DataDefine.platformType == PLATFOEMTYPE.Brisanne)
            mSdkApi.UploadGameAction(content);
    }

    public void AppsFlyerAchievementUnlockedEvent(string message) => mSdkApi.AppsFlyerAchievementUnlockedEvent(message);

    /// <summary>0 to 1.</summary>
    public float GetBatteryLevel() => Device.BatteryLevel;

    public void AppsFlyerTutorialCompletionEvent() => mSdkApi.AppsFlyerTutorialCompletionEvent();

    protected override void OnCreated()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Basic, ModuleInstructType.OpenGame, true);
        foreach (var older in World.FindComponents<SDKMgr>().Where(other => other != this))
            older.Object.Destroy();
        Object.KeepAcrossScenes();
        Instance = this;
        LoadServerTips();
        mSdkApi = new SDK_Android();
    }

    protected override void OnStarted()
    {
        mSdkApi.Init(0);
        StartGame();
    }

    protected override void OnFrame()
    {
        if (DataDefine.platformType == PLATFOEMTYPE.Brisanne && Input.WentDown(Key.Escape))
            mSdkApi.OnQuit();
    }

    /// <summary>The login already needs the texts of what the server refuses.</summary>
    private static void LoadServerTips()
    {
        if (Resources.Load<TextAsset>("jsondata/serverCode") is { } tips)
            QvDataNodeTable<SystemCommonNotifyNode>.GetSingleton().LoadJson(tips.Text);
    }

    private void StartGame()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Loding, ModuleInstructType.StartLoadingGame, false);
        GetGameNotice();
        if (Game.Instance is { } game)
            game.StartRoutine(game.VersionLoad());
        else
            new SceneObject("Game").AddComponent<Game>();
        serverMgr.GetInstance().gamedata = new GameDataSave();
        if (switchAccountMessage.Length > 0)
            CallLater(SwitchAccountLogin, 1);
        if ((int)DataDefine.platformType is 4 or 10 or >= 14)
            PlayerScreen.Current?.ShowLogin();
        else if (DataDefine.platformType != PLATFOEMTYPE.None)
            mSdkApi.Login();
    }
}
