/*
 * Gives the operations of a publisher's kit empty bodies, so a kit overrides just what it supports
 * and a call to the rest returns without effect or error. Nothing is returned, so the caller can't
 * tell whether a kit acted.
 */
namespace Harbour.Game;

/// <summary>What a publisher's kit can be asked for. A kit leaves out what it doesn't have.</summary>
public class SDKBase
{
    public virtual void Init(int flag) { }

    public virtual void Login() { }

    public virtual void OnQuit() { }

    /// <summary>
    /// DesktopPublisher answers "OnQuit" with a callback only; "DoQuit" is what ends the program.
    /// </summary>
    public virtual void DoQuit() { }

    public virtual void QQLogin() { }

    public virtual void WXLogin() { }

    public virtual void LogOut() { }

    public virtual void FBLogin() { }

    public virtual void FBLike() { }

    public virtual void GoogleLogin() { }

    /// <summary>
    /// Both numbers are int and the texts are all strings, so swapped arguments still compile:
    /// overrides and callers must keep this order.
    /// </summary>
    public virtual void Pay(string orderId, int numBer, int diamond, string productDes, string payUserInfo, string payType) { }

    public virtual void LocalizeSkus(string ids) { }

    public virtual void GameCenter() { }

    /// <summary>
    /// DesktopPublisher reads such a text as JSON and remembers its userName.
    /// </summary>
    public virtual void SendRoleInfo(string info) { }

    public virtual void GetPlatform() { }

    public virtual void StartLevel(string level) { }

    public virtual void FailLevel(string level) { }

    public virtual void FinishLevel(string level) { }

    public virtual void OnProfileSignIn(string userId) { }

    /// <summary>
    /// In DesktopPublisher this makes the next login ask who plays; "LogOut" alone doesn't.
    /// </summary>
    public virtual void OnProfileSignOff() { }

    public virtual void SetPlayerLevel(int level) { }

    public virtual void SetOpenLog() { }

    public virtual void Share(int sharePlatform, string filePath) { }

    public virtual void SendToPHP(int time) { }

    public virtual void HideAndroidSplash() { }

    public virtual void OnSettingBrightness() { }

    public virtual void ScreenLiuHaiAdaptation() { }

    public virtual void onShowSplash() { }

    public virtual void AppsFlyerAchievementUnlockedEvent(string message) { }

    public virtual void AppsFlyerTutorialCompletionEvent() { }

    public virtual void Comment() { }

    public virtual void UploadGameAction(string content) { }
}
