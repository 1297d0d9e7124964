/*
 * Serves three web pages that create accounts or check their passwords, and keeps in the accounts
 * table when each one last signed in. The pages all end in SignIn, which stamps that time and
 * returns the account's number and creation time. IsSignedIn later compares the stamp with the
 * clock when a turn names an account. Names pass through Key on their way to the store, so
 * registering, checking and looking up agree on one spelling. Whatever fails is thrown as a
 * Refusal.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Harbour.Server;

/// <summary>Registers accounts and signs them in.</summary>
internal sealed class Accounts : Feature
{
    private const int FirstAccount = 100001;
    /// <summary>
    /// Stored with each password, so a new value holds only for passwords hashed from then on;
    /// older ones are still checked with their own count.
    /// </summary>
    private const int Rounds = 300_000;
    private const int ShortestSecret = 8;

    /// <summary>How long a game that has signed in may ask for its player.</summary>
    private const int SecondsSignedIn = 24 * 60 * 60;

    public override void Answer(Answers on)
    {
        on.Page("/api/reg", (server, form) =>
        {
            var (name, password) = (form["mobile"], form.Secret("passwd"));
            // Colons are refused here, so a name registered on this page can't equal one built for
            // a publisher's player, which contains one.
            if (name.Length is < 8 or > 16 || !name.All(char.IsAsciiLetterOrDigit) || password.Length < ShortestSecret)
                throw new Refusal("account_not_allowed");
            return SignIn(server, Register(server, name, password));
        });
        on.Page("/api/login", (server, form) => SignIn(server, Check(server, form["account"], form.Secret("passwd"))));

        // A publisher vouches for its players with a token; some have no name beside it. Accounts begin with their first login.
        on.Page("/api/extendaccount", (server, form) =>
        {
            // The token serves as the password. When none was posted, the posted "sid" takes its
            // place.
            var token = form.Secret(form.Secret("token").Length > 0 ? "token" : "sid");
            if (token.Length < ShortestSecret || form["sid"].Length == 0)
                throw new Refusal("account_not_allowed");
            var name = $"{form["mc"]}:{Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(form["sid"])))}";
            // The first visit stores the token as the password; later visits must bring the same
            // one, or Check refuses them.
            return SignIn(server, IdOf(server, name) == 0 ? Register(server, name, token) : Check(server, name, token));
        });
    }

    /// <summary>The game names only the number of its account: it counts while the account is signed in.</summary>
    public static bool IsSignedIn(Turn turn, long account) =>
        turn.Server.Store.One<long>("SELECT signed_in FROM accounts WHERE id = $0", account) > turn.Now - SecondsSignedIn;

    private static long Register(GameServer server, string name, string password)
    {
        var store = server.Store;
        if (IdOf(server, name) != 0)
            throw new Refusal("account_taken");
        // Numbers go on from the highest one, but never below FirstAccount: after 100007 comes
        // 100008.
        var id = Math.Max(FirstAccount, store.One<long>("SELECT max(id) FROM accounts") + 1);
        // The values follow the order of the table's columns. The last one, 0, leaves the account
        // signed out until SignIn stamps it.
        store.Do("INSERT INTO accounts VALUES ($0, $1, $2, $3, 0)", id, Key(name), Hidden(password), Now(server));
        return id;
    }

    private static long Check(GameServer server, string name, string password)
    {
        var id = IdOf(server, name);
        // The id is tested first, so no password is read for an unknown name. An unknown name and
        // a wrong password give the same refusal.
        return id != 0 && IsSame(password, server.Store.One<string>("SELECT password FROM accounts WHERE id = $0", id)!)
            ? id
            : throw new Refusal("wrong_password");
    }

    private static long IdOf(GameServer server, string name) =>
        server.Store.One<long>("SELECT id FROM accounts WHERE name = $0", Key(name));

    private static Body SignIn(GameServer server, long account)
    {
        server.Store.Do("UPDATE accounts SET signed_in = $1 WHERE id = $0", account, Now(server));
        var created = server.Store.One<long>("SELECT created FROM accounts WHERE id = $0", account);
        return new Body
        {
            ["account"] = account,
            ["actime"] = DateTimeOffset.FromUnixTimeSeconds(created).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture),
        };
    }

    private static long Now(GameServer server) => server.Time.GetUtcNow().ToUnixTimeSeconds();

    private static string Key(string name) => name.ToUpperInvariant();

    /// <summary>Only this is stored of a password: how often it was hashed, the salt and the hash.</summary>
    private static string Hidden(string password)
    {
        var salt = RandomNumberGenerator.GetBytes(16);
        return $"{Rounds}:{Convert.ToHexString(salt)}:{Convert.ToHexString(Hash(password, salt, Rounds))}";
    }

    private static bool IsSame(string password, string hidden)
    {
        var parts = hidden.Split(':');
        var hash = Hash(password, Convert.FromHexString(parts[1]), int.Parse(parts[0], CultureInfo.InvariantCulture));
        // Compares in a time that doesn't tell how many bytes agree.
        return CryptographicOperations.FixedTimeEquals(hash, Convert.FromHexString(parts[2]));
    }

    private static byte[] Hash(string password, byte[] salt, int rounds) =>
        Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(password), salt, rounds, HashAlgorithmName.SHA256, 32);
}
