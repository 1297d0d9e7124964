using System.Collections.Concurrent;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Microsoft.Extensions.FileProviders;

namespace Harbour.Server;

/// <summary>
/// Offers every game what lies in a folder: files, and folders with files. Games fetch what they lack when they start, and drop
/// what isn't there any more.
/// </summary>
internal sealed class Updates : IDisposable
{
    public const string Address = "/res/src/AssetBundle/ChinineseAssetTest/";

    private const string Stamp = "CurrentVersion.txt";
    private const string List = "Version.txt";

    private readonly string folder;

    /// <summary>Gives no file outside the folder.</summary>
    private readonly PhysicalFileProvider files;

    /// <summary>The line of each file, as long as the file stays as it is: games ask often, and files are large.</summary>
    private readonly ConcurrentDictionary<string, (DateTime Changed, long Length, string Line)> known = [];

    public Updates(string folder)
    {
        this.folder = Path.GetFullPath(folder);
        Directory.CreateDirectory(this.folder);
        files = new PhysicalFileProvider(this.folder);
    }

    /// <summary>A file by its name; null when there is none.</summary>
    public byte[]? Find(string name) => name switch
    {
        Stamp => StampNow(),
        List => Encoding.UTF8.GetBytes(Lines()),
        _ => files.GetFileInfo(name) is { Exists: true, PhysicalPath: { } file } ? File.ReadAllBytes(file) : null,
    };

    public void Dispose() => files.Dispose();

    private static string Line(string name, long length, byte[] hash) =>
        string.Create(CultureInfo.InvariantCulture, $"{name}\t{length / 1024f:G7}\t{Convert.ToHexString(hash)}\n");

    private string NameOf(FileInfo file) => Path.GetRelativePath(folder, file.FullName).Replace('\\', '/');

    private IEnumerable<FileInfo> Offered() =>
        new DirectoryInfo(folder).GetFiles("*", SearchOption.AllDirectories).OrderBy(NameOf, StringComparer.Ordinal);

    /// <summary>Changes with every file, and is told without reading any; empty when there are none, as in a new game.</summary>
    private byte[] StampNow()
    {
        var state = string.Concat(Offered().Select(f => $"{NameOf(f)}\t{f.Length}\t{f.LastWriteTimeUtc.Ticks}\n"));
        return state.Length == 0 ? []
            : Encoding.UTF8.GetBytes(Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(state))));
    }

    /// <summary>The stamp is one of the files: a game that has it has all others.</summary>
    private string Lines()
    {
        var stamp = StampNow();
        return string.Concat(Offered().AsParallel().AsOrdered().Select(LineOf))
            + Line(Stamp, stamp.Length, SHA256.HashData(stamp));
    }

    private string LineOf(FileInfo file)
    {
        if (known.TryGetValue(file.FullName, out var line) && line.Changed == file.LastWriteTimeUtc && line.Length == file.Length)
            return line.Line;
        using var content = file.OpenRead();
        var made = Line(NameOf(file), file.Length, SHA256.HashData(content));
        known[file.FullName] = (file.LastWriteTimeUtc, file.Length, made);
        return made;
    }
}
