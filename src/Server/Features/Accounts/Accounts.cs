/*
 * Registers accounts, checks passwords and hands out sessions: random keys, stored with their
 * account and the time of their last use. Other code gives a session to Of or PlayerOf and gets
 * the account or player back. Register and SignIn do the slow hashing outside server.Alone and
 * their work on the store inside it. Both end in Welcome, which writes the session and builds the
 * reply. Changes must keep that split, or one login holds up the others.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Harbour.Server;

/// <summary>Registers accounts and signs them in.</summary>
internal sealed class Accounts : Feature
{
    private const int FirstAccount = 100001;
    private const int Rounds = 300_000;
    private const int ShortestSecret = 8;

    /// <summary>How long a game that has signed in is known without a word from it.</summary>
    private const int SecondsSignedIn = 24 * 60 * 60;

    public override void Answer(Answers on)
    {
        // Hashing a password takes long, so it holds up nobody else.
        on.SlowPage("/api/reg", (server, form) =>
        {
            var (name, password) = (form["mobile"], form.Secret("passwd"));
            // Only ASCII letters and digits pass, so these names never hold the colon that marks a
            // publisher's player below.
            if (name.Length is < 8 or > 16 || !name.All(char.IsAsciiLetterOrDigit) || password.Length < ShortestSecret)
                throw new Refusal("account_not_allowed");
            return Register(server, name, password);
        });
        on.SlowPage("/api/login", (server, form) => SignIn(server, form["account"], form.Secret("passwd")));

        // A publisher vouches for its players with a token; some have no name beside it. Accounts begin with their first login.
        on.SlowPage("/api/extendaccount", (server, form) =>
        {
            var token = form.Secret(form.Secret("token").Length > 0 ? "token" : "sid");
            if (token.Length < ShortestSecret || form["sid"].Length == 0)
                throw new Refusal("account_not_allowed");
            // The hash turns a "sid" of whatever length into 64 hex digits. With "mc" as 7, the
            // name is "7:" and those digits.
            var name = $"{form["mc"]}:{Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(form["sid"])))}";
            // Only the lookup runs in Alone. Should the same name be registered between it and
            // Register, the check there refuses the second one.
            return server.Alone(() => IdOf(server, name)) == 0 ? Register(server, name, token) : SignIn(server, name, token);
        });
    }

    /// <summary>
    /// The account that signed in with this session. Nobody can guess a session, as they could an account's number.
    /// </summary>
    public static long Of(GameServer server, string session)
    {
        // A session last used at second 1000 counts up to second 87399; at 87400 it is over.
        // Unknown and outdated sessions both end in 0 and the same refusal.
        var account = server.Store.One<long>("SELECT account FROM sessions WHERE key = $0 AND used > $1", session,
            Now(server) - SecondsSignedIn);
        if (account == 0)
            throw new Refusal("sign_in_again");
        // Each use starts the 24 hours anew, so a session ends only after a whole day without one.
        server.Store.Do("UPDATE sessions SET used = $1 WHERE key = $0", session, Now(server));
        return account;
    }

    /// <summary>The player of the account that signed in with this session.</summary>
    public static long PlayerOf(GameServer server, string session) =>
        Players.Of(server, Of(server, session)) is not 0 and var player ? player : throw new Refusal("player_missing");

    private static Body Register(GameServer server, string name, string password)
    {
        // Hashed before Alone begins, even though the name may turn out to be taken: the wait then
        // falls on this request only.
        var hidden = Hidden(password);
        return server.Alone(() =>
        {
            var (store, welcome) = (server.Store, new Body());
            // Checked in the same Alone as the insert, so that no other registration run through
            // Alone can take the name in between.
            if (IdOf(server, name) != 0)
                throw new Refusal("account_taken");
            store.Together(() =>
            {
                var id = Math.Max(FirstAccount, store.One<long>("SELECT max(id) FROM accounts") + 1);
                store.Do("INSERT INTO accounts (id, name, password, created) VALUES ($0, $1, $2, $3)", id, Key(name), hidden,
                    Now(server));
                // Handed out through the captured variable, because the action given to Together
                // returns nothing.
                welcome = Welcome(server, id);
            });
            return welcome;
        });
    }

    private static Body SignIn(GameServer server, string name, string password)
    {
        // Three steps: read the stored password in Alone, hash outside it, then go back in for the
        // session.
        var hidden = server.Alone(() => server.Store.One<string>("SELECT password FROM accounts WHERE name = $0", Key(name)));
        // Null means that nobody has this name; it is refused just like a wrong password.
        if (hidden is null || !IsSame(password, hidden))
            throw new Refusal("wrong_password");
        return server.Alone(() => Welcome(server, IdOf(server, name)));
    }

    private static long IdOf(GameServer server, string name) =>
        server.Store.One<long>("SELECT id FROM accounts WHERE name = $0", Key(name));

    /// <summary>
    /// Opens a session for an account whose password was just set or checked. Call it within Alone,
    /// as both callers do, since it changes the store.
    /// </summary>
    private static Body Welcome(GameServer server, long account)
    {
        // 32 hex digits stand for 16 random bytes.
        var session = RandomNumberGenerator.GetHexString(32, lowercase: true);
        // Clears outdated sessions of all accounts, with the same limit as Of: what is deleted
        // here would be refused there. Other sessions of this account that still count stay valid.
        server.Store.Do("DELETE FROM sessions WHERE used <= $0", Now(server) - SecondsSignedIn);
        server.Store.Do("INSERT INTO sessions VALUES ($0, $1, $2)", session, account, Now(server));
        var created = server.Store.One<long>("SELECT created FROM accounts WHERE id = $0", account);
        return new Body
        {
            ["account"] = account,
            ["session"] = session,
            ["actime"] = DateTimeOffset.FromUnixTimeSeconds(created)
                .ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture),
        };
    }

    private static long Now(GameServer server) => server.Time.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>
    /// Upper and lower case make no difference: "Sailor01" and "SAILOR01" are one account. Use it
    /// for writing and for searching alike, or stored names won't be found.
    /// </summary>
    private static string Key(string name) => name.ToUpperInvariant();

    /// <summary>Only this is stored of a password: how often it was hashed, the salt and the hash.</summary>
    private static string Hidden(string password)
    {
        var salt = RandomNumberGenerator.GetBytes(16);
        // Three parts joined by colons: the rounds, 32 hex digits of salt and 64 of hash. IsSame
        // takes them apart in this order.
        return $"{Rounds}:{Convert.ToHexString(salt)}:{Convert.ToHexString(Hash(password, salt, Rounds))}";
    }

    private static bool IsSame(string password, string hidden)
    {
        var parts = hidden.Split(':');
        // Takes the rounds from the stored text rather than from Rounds, so passwords hashed with
        // another count still match.
        var hash = Hash(password, Convert.FromHexString(parts[1]), int.Parse(parts[0], CultureInfo.InvariantCulture));
        return CryptographicOperations.FixedTimeEquals(hash, Convert.FromHexString(parts[2]));
    }

    private static byte[] Hash(string password, byte[] salt, int rounds) =>
        Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(password), salt, rounds, HashAlgorithmName.SHA256, 32);
}
