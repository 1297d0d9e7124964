using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The publisher says who the player is; the account service makes an account of it.
public sealed partial class SDKMgr
{
    private const int NoAnswer = 102028;

    /// <summary>The login that the next login scene begins with; its own front replaces this one.</summary>
    private static string switchAccountMessage = "";

    private readonly WebAttempts loginGameTimes = new();
    private Routine? loginRequest;
    private string user_token = "";
    private string user_id = "";
    private string varnisk_mc_type = "";
    private string player_age = "0";

    /// <summary>The whole message of the last login.</summary>
    private static string lastLogin = "";

    /// <summary>The player has logged in: a token, for some channels with kind of login, token, name and age.</summary>
    public void LoginCallBack(string message)
    {
        if (string.IsNullOrEmpty(message))
            return;
        var channel = (int)DataDefine.platformType;
        user_token = message;
        if (channel is 9 or 12)
            return;
        if (channel is 10 or >= 14)
        {
            var parts = message.Split('|');
            if (parts.Length < (channel == 16 ? 4 : 3) || parts[1].Length == 0)
                return;
            (varnisk_mc_type, user_token, user_id) = (parts[0], parts[1], parts[2]);
            if (channel == 16)
                player_age = parts[3];
        }

        lastLogin = message;
        ReloadGame.Instance.user_token = user_token;
        StopRoutine(loginRequest);
        loginRequest = StartRoutine(loginGameTimes.Ask(SendLogin, TakeLogin, static () => Tip(NoAnswer)));
    }

    /// <summary>Logs in again with the token of the last login.</summary>
    public void ReloadLoginGame(string token) => LoginCallBack(token == ReloadGame.Instance.user_token ? lastLogin : token);

    /// <summary>The player has logged out: back to where one logs in.</summary>
    public void LogOutCallback()
    {
        if (Game.Instance is { } game)
            game.ReLogin();
        if (World.Current.SceneName == "UI_Login")
            PlayerScreen.Current?.ShowLogin();
        else
            SceneManage.Instance.ChangeScene(EnumSceneID.UI_Login, 0, false, null, null);
    }

    /// <summary>The player has changed to another account while playing.</summary>
    public void SwitchAccount(string message)
    {
        switchAccountMessage = message;
        LogOutCallback();
        if (World.Current.SceneName == "UI_Login")
            SwitchAccountLogin();
    }

    private static void Tip(int text) => PlayerScreen.Current?.Tip(TI18N.GetLang(text));

    private void SwitchAccountLogin()
    {
        LoginCallBack(switchAccountMessage);
        switchAccountMessage = "";
    }

    private WebReply SendLogin()
    {
        SendToPHP(3);
        var password = ("passwd", ServiceKeys.PublisherLogin);
        if (!DataDefine.isOutLine)
            return AccountService.LoginFromPublisher(("account", user_token), password);
        return (int)DataDefine.platformType switch
        {
            0 or 13 => AccountService.Login(user_token, ServiceKeys.PublisherLogin),
            10 or 14 => AccountService.LoginFromPublisher(("sid", user_token), password, ("mc_type", varnisk_mc_type)),
            15 => AccountService.LoginFromPublisher(("sid", user_id), ("token", user_token)),
            16 => AccountService.LoginFromPublisher(("sid", user_id), ("token", user_token), ("age", player_age)),
            _ => AccountService.LoginFromPublisher(("sid", user_token), password),
        };
    }

    private bool TakeLogin(JsonMap reply)
    {
        var code = AscertainUtil.TryGetInt(reply, "ret", -1);
        var account = AscertainUtil.TryGetLong(reply, "account", 0);
        if (code != 0 || account == 0)
        {
            if (Json.TextOf(reply.GetValueOrDefault("desc")) is { Length: > 0 } reason)
                PlayerScreen.Current?.Prompt(reason);
            else
                ServerErrorCode.ShowServerErrorTip(code == 0 ? -1 : code);
            return true;
        }

        serverMgr.GetInstance().SetAccount(account.ToString(CultureInfo.InvariantCulture));
        if (ServiceKeys.PublisherLogin.Length > 0)
            serverMgr.GetInstance().SetPassword(ServiceKeys.PublisherLogin);
        AccountService.Enter(reply, account);
        return true;
    }
}
