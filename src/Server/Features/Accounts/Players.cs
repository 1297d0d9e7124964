using System.Globalization;
using System.Security.Cryptography;

namespace Harbour.Server;

/// <summary>Who a player is.</summary>
internal sealed class Role : ISaved
{
    public static string Name => "role";

    public string PlayerName { get; set; } = "";

    /// <summary>How often the player took another name.</summary>
    public int Renames { get; set; }

    /// <summary>The hero who stands for the player in town.</summary>
    public int Hero { get; set; }

    /// <summary>The hero on the player's picture, and its frame; 0 for none of their own choice.</summary>
    public int Portrait { get; set; }

    public int Frame { get; set; }

    public int Map { get; set; } = Scenes.City;
}

/// <summary>The way into the game: the account is checked, its player created or logged in, and enters.</summary>
internal sealed class Players : Feature
{
    private const int FirstPlayer = 100001;
    private const int ShortestName = 2;
    private const int LongestName = 16;

    /// <summary>What a kick says: the account is in use elsewhere.</summary>
    private const int SignedInElsewhere = 1;

    /// <summary>How far the wide forms of letters lie behind the narrow ones.</summary>
    private const int Wide = 0xFEE0;

    /// <summary>Whom a new player can begin with.</summary>
    public static readonly int[] FirstHeroes = [201001000, 201001500, 201001400];

    public override void Answer(Answers on)
    {
        on.Before(Ask.CheckAccount, CheckAccount);
        on.Before(Ask.CreatePlayer, Create);
        on.Before(Ask.PlayerLogin, LogIn);
        on.Before(Ask.EnterGame, EnterGame);

        // The connection ends by itself; this may even be the first thing that the next one says.
        on.Before(Ask.Quit, static _ => { });
    }

    public override void Login(Turn turn, Body record)
    {
        var role = turn.Of<Role>();
        record["playerId"] = turn.Player;
        record["ky"] = turn.Player;
        record["name"] = role.PlayerName;
        record["heroId"] = role.Hero;
        record["changeName"] = role.Renames;
        record["sysTime"] = turn.Now;
    }

    /// <summary>The account's player, or 0.</summary>
    public static long Of(GameServer server, long account) =>
        server.Store.One<long>("SELECT id FROM players WHERE account = $0", account);

    /// <summary>Gives the player a name that nobody has.</summary>
    public static void Rename(Call call, string name)
    {
        CheckName(call, name);
        call.Server.Store.Do("UPDATE players SET name = $1 WHERE id = $0", call.Player, KeyOf(name));
    }

    private static void CheckAccount(Call call)
    {
        var account = Accounts.Of(call.Server, call.Asked.Text("session"));
        call.Session.Account = account;
        if (call.Server.Queue.HasPlace(account))
            call.Reply.Add(Describe(call, account));
        else
            call.Server.Queue.Join(call);
    }

    /// <summary>What the game learns of an account's player before the login; all 0 when there is none yet.</summary>
    public static Body Describe(Turn turn, long account)
    {
        var player = Of(turn.Server, account);
        var role = player == 0 ? new Role() : turn.Of<Role>(player);
        return new Body
        {
            ["playerId"] = player,
            ["heroId"] = role.Hero,
            ["name"] = role.PlayerName,
            ["areaId"] = Harbourmaster.Area,
        };
    }

    private static void Create(Call call)
    {
        var store = call.Server.Store;
        var account = AccountOf(call);
        var (name, hero) = (call.Asked.Text("name").Trim(), call.Asked.Int("heroId"));
        if (Of(call.Server, account) is not 0 and var known)
        {
            // Whoever asks for the same player again never heard the reply.
            if (call.Of<Role>(known).PlayerName != name)
                throw new Refusal("already_taken");
            LogIn(call);
            return;
        }

        if (!FirstHeroes.Contains(hero))
            throw new Refusal("wrong_choice");
        CheckName(call, name);
        var player = Math.Max(FirstPlayer, store.One<long>("SELECT max(id) FROM players") + 1);
        store.Do("INSERT INTO players VALUES ($0, $1, $2, 0)", player, account, KeyOf(name));
        call.Become(player);
        call.Of<Role>().PlayerName = name;
        call.Of<Role>().Hero = hero;
        call.Server.Begin(call);
        Greet(call);
    }

    private static void LogIn(Call call)
    {
        var player = Of(call.Server, AccountOf(call));
        if (player == 0)
            throw new Refusal("player_missing");
        call.Become(player);
        Greet(call);
    }

    private static long AccountOf(Call call) =>
        call.Session.Account != 0 ? call.Session.Account : throw new Refusal("sign_in_again");

    /// <summary>
    /// Everything that the game must know of its player, and the key with which it enters, also after the connection was lost.
    /// </summary>
    private static void Greet(Call call)
    {
        var key = BitConverter.ToInt64(RandomNumberGenerator.GetBytes(sizeof(long))) & long.MaxValue;
        call.Server.Store.Do("UPDATE players SET login_key = $1 WHERE id = $0", call.Player, key);
        call.Reply["login_key"] = key;
        Retired.Sort(call);
        call.Reply["account"] = call.Session.Account;
        call.Server.Login(call, call.Reply);
    }

    private static void EnterGame(Call call)
    {
        var key = call.Asked.Long("login_key");
        var player = key == 0 ? 0 : call.Server.Store.One<long>("SELECT id FROM players WHERE login_key = $0", key);
        if (player == 0)
            throw new Refusal("sign_in_again");
        if (call.Session.Player != player)
            call.Server.Leave(call.Session); // another player of this connection isn't there any more
        var playing = call.Server.Playing;
        var older = playing.GetValueOrDefault(player);
        playing[player] = call.Session;
        call.Session.Player = player;
        call.Become(player);
        if (older != null && older != call.Session)
        {
            older.Send(Say.Kick, new Body { ["typ"] = SignedInElsewhere });
            older.Close();
        }

        call.Server.Queue.Arrive(call.Server.Store.One<long>("SELECT account FROM players WHERE id = $0", player));

        // Nothing hides the buttons of these offers.
        call.Reply["GDisFirstRecharge"] = 0;
        call.Reply["GDisExtremeVIP"] = 0;
        Retired.Sort(call);
        call.Server.Enter(call);
    }

    /// <summary>Refuses words that nobody shall have to read, and letters that disturb those around them.</summary>
    public static void CheckWords(Turn turn, string name)
    {
        var key = KeyOf(name);
        if (name.Any(DisturbsOthers)
            || turn.Tables.Rows<BannedWord>("NastyWordsNode").Values.Any(word => key.Contains(KeyOf(word.Sensitive))))
            throw new Refusal("name_not_allowed");
    }

    private static void CheckName(Call call, string name)
    {
        if (name.Length < ShortestName)
            throw new Refusal("name_too_short");
        if (name.Length > LongestName)
            throw new Refusal("name_too_long");
        CheckWords(call, name);
        if (call.Server.Store.One<long>("SELECT id FROM players WHERE name = $0", KeyOf(name)) != 0)
            throw new Refusal("name_taken");
    }

    /// <summary>
    /// Brackets would be read as colours wherever the name stands; unseen letters turn the words around it, or hide it.
    /// </summary>
    private static bool DisturbsOthers(char letter) =>
        letter is '[' or ']' || char.GetUnicodeCategory(letter) is UnicodeCategory.Control or UnicodeCategory.Format;

    /// <summary>Names that look the same are the same.</summary>
    private static string KeyOf(string name) =>
        string.Concat(name.Select(letter => letter is > '\uFF00' and < '\uFF5F' ? (char)(letter - Wide) : letter))
            .ToUpperInvariant();

    private sealed record BannedWord(string Sensitive);
}
