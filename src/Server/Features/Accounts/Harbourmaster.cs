/*
 * Answers a game's web requests for versions, notices and the list of servers, and takes in its
 * records. Most replies are put together from constants and tables; the server list also looks up
 * the account's player in the store. The language is kept on the server and not for each request:
 * the page for notices sets it, and the server list reads it afterwards. Fights sent in as records
 * go to the server's Replays, whose result is returned as the "url".
 */
namespace Harbour.Server;

/// <summary>Tells a game that has just started what there is: versions, notices, servers.</summary>
internal sealed class Harbourmaster : Feature
{
    /// <summary>The one server that there is.</summary>
    public const int Area = 1;

    /// <summary>
    /// Stands in the version line, and in the server list when the tables have no text for
    /// "server_name".
    /// </summary>
    private const string ServerName = "Silver Harbour";
    private const string ClientVersion = "1.0.1";

    /// <summary>A newer content than this asks the game for an update.</summary>
    private const string ContentVersion = "1.0";

    /// <summary>
    /// 1000 to 1011 and three more: 15 channels, each with an entry of its own in the version
    /// reply.
    /// </summary>
    private static readonly int[] Channels = [.. Enumerable.Range(1000, 12), 2000, 2001, 2003];

    /// <summary>
    /// From the game's name of a language to the code used by the tables. Case doesn't matter, and
    /// a name that is missing here becomes "en".
    /// </summary>
    private static readonly Dictionary<string, string> Languages = new(StringComparer.OrdinalIgnoreCase)
    {
        ["chinese"] = "zh", ["vietnam"] = "vi", ["polish"] = "pl", ["arabic"] = "ar", ["cChinese"] = "hant",
    };

    public override void Answer(Answers on)
    {
        on.Page("/res/version.txt", (_, _) =>
        {
            var versions = new Body();
            // One object shared by all channels: a change to it would show under each of them.
            // Name and versions are parted by tabs.
            var version = new Body { ["download"] = "", ["ver"] = new[] { $"{ServerName}\t{ClientVersion}\t{ContentVersion}" } };
            foreach (var channel in Channels)
                versions[channel.ToString()] = version;
            return versions;
        });
        on.Page("/api/gamenotice", (server, form) =>
        {
            server.Language = Languages.GetValueOrDefault(form["lang"], "en");
            return Notices(server.Tables, server.Language);
        });
        // A missing or unreadable number becomes 0. Registered accounts begin at 100001, so 0
        // finds no player and the reply is that for a newcomer.
        on.Page("/api/serverlist", (server, form) =>
            Servers(server, long.TryParse(form["account"], out var account) ? account : 0));

        // Records of how the game is used. Nobody here reads them.
        on.Page("/upload", (_, _) => []);

        // Fights to be watched again come to the same address as other records.
        on.Page("/index/sysupload",
            static (server, form) => new Body { ["code"] = 0, ["url"] = server.Replays.Keep(form.Whole) });
    }

    private static Body Notices(Tables tables, string language)
    {
        var notices = new Body();
        // A row holds only the names of its texts; the words are looked up in the language that
        // was just set.
        foreach (var (id, notice) in tables.Rows<Notice>("server_notices"))
        {
            notices[id.ToString()] = new Body
            {
                ["id"] = (int)id,
                ["version"] = 1,
                ["notice_types"] = tables.Text(notice.Title, language),
                ["notice"] = tables.Text(notice.Text, language),
            };
        }

        return notices;
    }

    /// <summary>
    /// Describes the one server, and the account's player on it if there is one. Login has its own
    /// port; game, chat and map share the other.
    /// </summary>
    private static Body Servers(GameServer server, long account)
    {
        const int Open = 2;
        var (host, loginPort, gamePort) = server.Address;
        // Begins as for somebody without a player: "playerId" and "is_role" are 0 until a player
        // is found below.
        var entry = new Body
        {
            ["name"] = server.Tables.Text("server_name", server.Language) is { Length: > 0 } name ? name : ServerName,
            ["ip"] = host, ["port"] = gamePort, ["loginIp"] = host, ["loginPort"] = loginPort,
            ["state"] = Open, ["state_style"] = "green", ["state_mark"] = "", ["desc"] = "", ["areaId"] = Area, ["group"] = 1,
            ["playerId"] = 0, ["is_role"] = 0, ["roleCount"] = server.Playing.Count, ["roleLimit"] = server.Places,
            ["chatIp"] = host, ["chatPort"] = gamePort, ["mapIp"] = host, ["mapPort"] = gamePort,
        };
        var player = Players.Of(server, account);
        if (player != 0)
        {
            // Used for reading only: Save isn't called, so nothing that is loaded here gets
            // stored.
            var turn = new Turn(server, player);
            entry["playerId"] = player;
            entry["is_role"] = 1;
            entry["playerName"] = turn.Of<Role>().PlayerName;
            entry["heroId"] = turn.Of<Role>().Hero;
            entry["level"] = turn.Ledger.Level;
        }

        // The same entry goes out three times: in "host", in "host_rec", and under "last" for an
        // account with a player or "new" without.
        var list = new[] { entry };
        return new Body
        {
            [player != 0 ? "last" : "new"] = entry,
            ["host"] = list,
            ["host_rec"] = list,
        };
    }

    /// <summary>Names of texts.</summary>
    private sealed record Notice(string Title, string Text);
}
