using System.Security.Cryptography;
using System.Text;

namespace Harbour.Server;

/// <summary>Records of fights, as games sent them: files named by what is in them. The newest are kept.</summary>
internal sealed class Replays(string folder)
{
    /// <summary>Where games find them; links are told relative to where they were sent.</summary>
    public const string Address = "/index/" + Links;

    private const string Links = "replays/", EndOfRecord = "####";
    private const int MostBytes = 1 << 20, MostFiles = 200;

    /// <summary>The link looks like one that <see cref="Keep"/> gave.</summary>
    private static bool IsLink(string link) => link.StartsWith(Links, StringComparison.Ordinal) && IsName(link[Links.Length..]);

    /// <summary>A link that a game sent; an empty text for anything else.</summary>
    public static string Read(string link) => IsLink(link) ? link : "";

    /// <summary>Gives the link; an empty text for what is no record, or too long.</summary>
    public string Keep(string posted)
    {
        if (!posted.StartsWith('[') || posted.LastIndexOf(EndOfRecord, StringComparison.Ordinal) is var end && end < 0)
            return "";
        var record = Encoding.UTF8.GetBytes(posted[..end]);
        if (record.Length > MostBytes)
            return "";
        var name = Convert.ToHexStringLower(SHA256.HashData(record));
        var files = Directory.CreateDirectory(folder);
        File.WriteAllBytes(Path.Combine(folder, name), record);
        foreach (var old in files.GetFiles().OrderByDescending(static file => file.LastWriteTimeUtc).Skip(MostFiles))
            old.Delete();
        return Links + name;
    }

    /// <summary>A record by its name; null when there is none.</summary>
    public byte[]? Find(string name) =>
        IsName(name) && Path.Combine(folder, name) is var file && File.Exists(file) ? File.ReadAllBytes(file) : null;

    private static bool IsName(string name) => name.Length == 2 * SHA256.HashSizeInBytes && name.All(char.IsAsciiHexDigitLower);
}
