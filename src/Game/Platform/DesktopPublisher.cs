using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Plays the publisher on a desktop. It knows the players of this installation and goes on with the last one, until that one
/// signs off; it asks before anything is bought, and takes no money; what else it is told goes into the log.
/// </summary>
internal sealed partial class DesktopPublisher : IPublisherFacade
{
    private const string Question = "DesktopPublisherBuy";

    private string callbackObject = "";

    public void Call(string method, params object?[] arguments)
    {
        switch (method)
        {
            case "InitSDK":
                callbackObject = Json.TextOf(arguments[1]);
                break;
            case "Login" or "QQLogin" or "WXLogin" or "FBLogin" or "GoogleLogin":
                Run(LogIn());
                break;
            case "LogOut":
                Tell("LogOutCallback");
                break;
            case "OnProfileSignOff":
                isSignedOff = true;
                break;
            case "SendRoleInfo":
                Remember(Json.TextOf(arguments[0]));
                break;
            case "OnQuit":
                Tell("OnQuitCallback", "");
                break;
            case "DoQuit":
                Host.Quit();
                break;
            case "Pay":
                Sell(Json.TextOf(arguments[0]), Json.TextOf(arguments[1]), Json.TextOf(arguments[3]), Json.TextOf(arguments[4]));
                break;
            case "Share":
                Log.Info($"Shared: {arguments[1]}");
                Tell("ShareCallback", "true");
                break;
            default:
                Log.Info($"The publisher is told: {method}");
                break;
        }
    }

    private static void Run(IEnumerator steps) => SDKMgr.Instance.Alive()?.StartRoutine(steps);

    private void Sell(string order, string price, string product, string info)
    {
        var isSold = false;
        var question = string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(Question), Label.Escape(product), price);
        HintBox.Instance.InitUI(question, () => isSold = true, () => Run(Settle(isSold, order, info)), "", "");
    }

    /// <summary>The service hears of the sale before the game does, as it is what credits the player.</summary>
    private IEnumerator Settle(bool isSold, string order, string info)
    {
        if (isSold)
        {
            var reply = Web.PostForm(Global.PublisherOrderUrl,
                [new("order", order), new("info", info), new("session", AccountService.Session)]);
            yield return reply;
            isSold = reply.Error == null && AscertainUtil.TryGetInt(Jsontext.ReadeData(reply.Text) as JsonMap, "ret", -1) == 0;
        }

        Tell(isSold ? "PaySuccessCallBack" : "PayFailedCallBack", order);
    }

    private void Tell(string operation, string? argument = null) => World.Find(callbackObject)?.Send(operation, argument);
}
