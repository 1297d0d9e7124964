using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using Harbour.Engine;

namespace Harbour.Game;

// Who plays: several people may share an installation.
internal sealed partial class DesktopPublisher
{
    /// <summary>Whoever plays now: token and number, as the game is told them.</summary>
    private const string Login = "publisherLogin";

    /// <summary>Everybody who has played here, a line each: token, number, name. The last one comes first.</summary>
    private const string Players = "publisherPlayers";

    private static bool isSignedOff;
    private static string rememberedName = "";

    /// <summary>The player's secrets may lie in a locked keyring: nothing waits for it but the login.</summary>
    private IEnumerator LogIn()
    {
        if (isSignedOff)
            yield return ChoosePlayer();
        var player = Jobs.Start(Player);
        yield return player;

        // Kind of login, token, number; one channel also wants to know the player's age.
        var message = "desktop|" + player.Result;
        Tell("LoginCallBack", DataDefine.platformType == PLATFOEMTYPE.Brisanne ? message + "|0" : message);
    }

    /// <summary>Whoever signed off isn't asked first: somebody else wants to play.</summary>
    private IEnumerator ChoosePlayer()
    {
        var known = Jobs.Start(() => (Current: Credentials.Get(Login), All: Everybody()));
        yield return known;
        var (current, all) = known.Result;
        var chosen = "";
        foreach (var (login, name) in all.Where(player => player.Login != current))
        {
            yield return Ask("DesktopPublisherPlayer", name, "DesktopPublisherMe", "DesktopPublisherElse", () => chosen = login);
            if (chosen.Length > 0)
                break;
        }

        if (chosen.Length == 0)
        {
            var name = all.FirstOrDefault(player => player.Login == current).Name ?? "";
            yield return Ask("DesktopPublisherNew", name, "DesktopPublisherNewcomer", "DesktopPublisherStay",
                () => chosen = MakeUp());
        }

        isSignedOff = false;
        rememberedName = "";
        if (chosen.Length == 0)
            yield break;
        yield return Jobs.Start(() =>
        {
            Credentials.Set(Login, chosen);
            return true;
        });
    }

    private static IEnumerator Ask(string question, string name, string yes, string no, Action accept)
    {
        var isAnswered = false;
        UIPopUp.Instance.InitUI("\n" + string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(question), Label.Escape(name)),
            UIPopupType.EnSureAndCancel, TI18N.GetLang(yes), TI18N.GetLang(no), () =>
            {
                accept();
                isAnswered = true;
            }, () => isAnswered = true, 0);
        while (!isAnswered)
            yield return null;
    }

    /// <summary>Whoever played last; made up at the first login.</summary>
    private static string Player()
    {
        var known = Credentials.Get(Login);
        if (known.Length == 0)
            Credentials.Set(Login, known = MakeUp());
        return known;
    }

    private static string MakeUp() =>
        $"{RandomNumberGenerator.GetHexString(32, lowercase: true)}|{RandomNumberGenerator.GetHexString(16, lowercase: true)}";

    private static (string Login, string Name)[] Everybody() =>
        [.. Credentials.Get(Players).Split('\n').Select(static line => line.Split('|', 3))
            .Where(static parts => parts.Length == 3)
            .Select(static parts => ($"{parts[0]}|{parts[1]}", parts[2]))];

    /// <summary>The game tells often who plays; only a new name is worth keeping.</summary>
    private void Remember(string role)
    {
        var name = Json.TextOf((Jsontext.ReadeData(role) as JsonMap)?.GetValueOrDefault("userName")).ReplaceLineEndings(" ");
        if (name.Length == 0 || name == rememberedName)
            return;
        rememberedName = name;
        Jobs.Run(() =>
        {
            var login = Credentials.Get(Login);
            var others = Everybody().Where(player => player.Login != login);
            Credentials.Set(Players, string.Join('\n',
                others.Prepend((Login: login, Name: name)).Select(static player => $"{player.Login}|{player.Name}")));
        });
    }
}
