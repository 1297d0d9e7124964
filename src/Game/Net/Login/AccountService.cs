using System.Collections;
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Asks the account service over the web. Names and passwords travel in the request's body.</summary>
[PerAccount]
public static partial class AccountService
{
    /// <summary>Says that something went wrong, nothing more precise.</summary>
    private const int UnknownError = -1;

    /// <summary>Proves to the services that this game has signed in. Lasts until the next sign-in, and is kept nowhere.</summary>
    public static string Session { get; private set; } = "";

    public static WebReply Login(string account, string password) =>
        Send(Global.LoginUrl, ("account", account), ("passwd", password), ("types", "1"));

    public static WebReply Register(string account, string password) =>
        Send(Global.RegistLineUrl, ("mobile", account), ("passwd", password));

    /// <summary>Tells the service whom the publisher has logged in.</summary>
    public static WebReply LoginFromPublisher(params (string Name, string Value)[] proof) =>
        Send(Global.LoginOutLineUrl360, [.. proof, ("types", "1")]);

    /// <summary>
    /// Takes over the account that a reply names, and asks for the servers. 0, or the code of what is wrong, of which the player
    /// has been told.
    /// </summary>
    public static int Enter(JsonMap reply, string account, string password)
    {
        var code = AscertainUtil.TryGetInt(reply, "ret", UnknownError);
        var number = AscertainUtil.TryGetLong(reply, "account", 0);
        if (code == 0 && number == 0)
            code = UnknownError;
        if (code != 0)
        {
            ServerErrorCode.ShowServerErrorTip(code);
            return code;
        }

        var store = serverMgr.GetInstance();
        Enter(reply, number);
        store.SetAccount(account);
        store.SetPassword(password);
        return 0;
    }

    /// <summary>Takes over the account of that number, and asks for the servers.</summary>
    public static void Enter(JsonMap reply, long number)
    {
        var store = serverMgr.GetInstance();
        store.SetMobile(number);
        Session = AscertainUtil.TryGetString(reply, "session", "");
        if (reply.GetValueOrDefault("actime") is { } made)
            store.SetCreateAccountTime(Json.TextOf(made), isCurrentTime: false);
        AskForServers();
    }

    static partial void AskForServers();

    private static WebReply Send(string address, params (string Name, string Value)[] fields)
    {
        var all = fields.Append(("cv", DataDefine.ClientVersion)).Append(("udid", Device.Id))
            .Append(("mc", Global.GetChannelMC((int)DataDefine.platformType).ToString(CultureInfo.InvariantCulture)));
        return Web.PostForm(address, all.Select(static f => KeyValuePair.Create(f.Item1, f.Item2)));
    }
}

/// <summary>
/// Repeats a web request that can't be answered, with growing pauses. Counts the failures of all requests made through it, and
/// gives up at the eleventh.
/// </summary>
internal sealed class WebAttempts
{
    private const int Most = 10;
    private const float PauseSeconds = 0.1f;

    public int Failures { get; private set; }

    /// <summary>Routine: sends until a reply is JSON and taken. A reply that isn't taken counts as a failure.</summary>
    public IEnumerator Ask(Func<WebReply> send, Func<JsonMap, bool> take, Action giveUp)
    {
        while (true)
        {
            var reply = send();
            yield return reply;
            if (reply.Error == null && Jsontext.ReadeData(reply.Text) is JsonMap { Count: > 0 } data && take(data))
                yield break;
            if (++Failures > Most)
            {
                Failures = 0;
                giveUp();
                yield break;
            }

            yield return Wait.RealSeconds(PauseSeconds * Failures);
        }
    }
}
