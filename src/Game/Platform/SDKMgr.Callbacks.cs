using Harbour.Engine;

namespace Harbour.Game;

// What the publisher calls by name, apart from the login.
public sealed partial class SDKMgr
{
    private const int PaymentFailed = 102027;

    public void PaySuccessCallBack(string orderId)
    {
        PlayerScreen.Current?.EndWait();
        ClientSendDataMgr.GetSingle().GetRechargeSend().SendSDKChargeSuccess(orderId);
    }

    public void PayFailedCallBack(string orderId)
    {
        PlayerScreen.Current?.EndWait();
        Tip(PaymentFailed);
    }

    public void LocalizeSkusCallback(string res) => LocalizeSkusDic = Jsontext.ReadeData(res) as JsonMap;

    /// <summary>The player wants to leave the game.</summary>
    public void OnQuitCallback(string reason) =>
        HintBox.Instance.InitUI(TI18N.GetLang(101928), Quit, null, TI18N.GetLang(101929), TI18N.GetLang(101930));

    public void ShowLogCallBack(string isDebug)
    {
        DataDefine.isOpenLog = Flag(isDebug, DataDefine.isOpenLog);
        Log.Printing = DataDefine.isOpenLog;
        if (!DataDefine.isOpenLog)
            DataDefine.isPrintDebugInfo = DebugLevel.None;
    }

    public void ShowFPSCallBack(string isShown) => DataDefine.showFPS = Flag(isShown, DataDefine.showFPS);

    /// <summary>Whether things are sold for money.</summary>
    public void IsRecharge(string isSold) => DataDefine.isRecharge = Flag(isSold, DataDefine.isRecharge);

    public void SetServerVersion(string version) => DataDefine.ver = version;

    /// <summary>Two numbers, the smaller of which is the notch's width; empty: the screen has none.</summary>
    public void ScreenAdaptation(string size)
    {
        Global.isLiuHai = !string.IsNullOrEmpty(size);
        Global.liuHaiWith = Global.isLiuHai ? size.Split('|').Min(FerrowUtil.StringToFloat) : 0;
    }

    public void Hide() => PlayerScreen.Current?.HideLogin();

    private static bool Flag(string text, bool otherwise) => bool.TryParse(text, out var flag) ? flag : otherwise;

    private void Quit() => mSdkApi.DoQuit();
}
