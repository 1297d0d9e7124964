/*
 * Passes the game's publisher operations on to one facade, picked by channel number when the
 * object is made. SDKMgr creates it in OnCreated and calls Init in OnStarted, ahead of the login.
 * Apart from Pay, the operations go through the private Call, which forwards a method name and its
 * arguments. Nothing is returned: results come back later through SDKMgr's callbacks.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The kit of this build: hands each call to the facade of the channel's publisher, by the facade's own names. A channel without
/// a facade does nothing.
/// </summary>
public sealed class SDK_Android : SDKBase
{
    private const string CallbackObject = "SDKMgr";

    /// <summary>
    /// Opened once, at construction, so the platform type must be set before SDKMgr makes this
    /// object; changing it later doesn't switch the facade.
    /// </summary>
    private readonly IPublisherFacade? jc = PublisherFacades.Open(GetFacadeByPlatform((int)DataDefine.platformType));

    /// <summary>
    /// The same numbers decide how SDKMgr splits the login message and which fields it sends, so a
    /// new channel has to agree with both.
    /// </summary>
    public static string GetFacadeByPlatform(int platform) => platform switch
    {
        10 => "com.gamesdk.Facade.Pellamy",
        14 => "com.gamesdk.Facade.Dellivar",
        15 => "com.gamesdk.Sevrin",
        16 => "com.gamesdk.Facade.Quarnel",
        _ => "",
    };

    public override void Init(int flag) => Call("InitSDK", PublisherFacades.Activity, CallbackObject);

    public override void Login() => Call("Login");

    public override void OnQuit() => Call("OnQuit");

    public override void DoQuit() => Call("DoQuit");

    public override void QQLogin() => Call("QQLogin");

    public override void WXLogin() => Call("WXLogin");

    public override void LogOut() => Call("LogOut");

    public override void FBLogin() => Call("FBLogin");

    public override void FBLike() => Call("FBLike");

    public override void GoogleLogin() => Call("GoogleLogin");

    /// <summary>The player waits until the publisher has answered.</summary>
    public override void Pay(string orderId, int numBer, int diamond, string productDes, string payUserInfo, string payType)
    {
        // Without a facade no answer would come to end the wait, so it must not begin.
        if (jc == null)
            return;
        // The wait starts before the call, so that even an immediate answer finds it;
        // PaySuccessCallBack or PayFailedCallBack ends it.
        PlayerScreen.Current?.Wait();
        jc.Call("Pay", orderId, numBer, diamond, productDes, payUserInfo);
    }

    public override void LocalizeSkus(string ids) => Call("LocalizeSkus", ids);

    public override void GameCenter() => Call("GameCenter");

    public override void SendRoleInfo(string info) => Call("SendRoleInfo", info);

    public override void GetPlatform() => Call("GetPlatform");

    public override void StartLevel(string level) => Call("StartLevel", level);

    public override void FailLevel(string level) => Call("FailLevel", level);

    public override void FinishLevel(string level) => Call("FinishLevel", level);

    public override void OnProfileSignIn(string userId) => Call("OnProfileSignIn", userId);

    public override void OnProfileSignOff() => Call("OnProfileSignOff");

    public override void SetOpenLog() => Call("SetOpenLog");

    public override void Share(int sharePlatform, string filePath) => Call("Share", sharePlatform, filePath);

    public override void SendToPHP(int time) => Call("SendToPHP", time);

    /// <summary>
    /// The facade is asked by the string, here different from the method's name, so renaming the
    /// method must leave the string alone.
    /// </summary>
    public override void HideAndroidSplash() => Call("HideSplash");

    public override void OnSettingBrightness() => Call("SettingBrightness");

    public override void ScreenLiuHaiAdaptation() => Call("ScreenLiuHaiAdaptation");

    public override void onShowSplash() => Call("UseSplat");

    public override void AppsFlyerAchievementUnlockedEvent(string message) => Call("AppsFlyerAchievementUnlockedEvent", message);

    public override void AppsFlyerTutorialCompletionEvent() => Call("AppsFlyerTutorialCompletionEvent");

    public override void Comment() => Call("Comment");

    public override void UploadGameAction(string content) => Call("UploadGameAction", content);

    /// <summary>What goes wrong at the publisher's doesn't stop the game.</summary>
    private void Call(string method, params object?[] arguments)
    {
        try
        {
            // With no facade this is skipped silently and nothing is logged.
            jc?.Call(method, arguments);
        }
        catch (Exception exception)
        {
            // The caller isn't told of the failure; the log holds only the exception's message,
            // not which operation failed.
            Log.Error($"SDK_Android Msg : {exception.Message}");
        }
    }
}
