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

    public Updates(string folder)
    {
        this.folder = Path.GetFullPath(folder);
        Directory.CreateDirectory(this.folder);
        files = new PhysicalFileProvider(this.folder);
    }

    /// <summary>A file by its name; null when there is none.</summary>
    public byte[]? Find(string name) => name switch
    {
        Stamp => StampOf(Lines()),
        List => Encoding.UTF8.GetBytes(Lines() + Line(Stamp, StampOf(Lines()))),
        _ => files.GetFileInfo(name) is { Exists: true, PhysicalPath: { } file } ? File.ReadAllBytes(file) : null,
    };

    public void Dispose() => files.Dispose();

    /// <summary>Changes with every file; empty when there are none, as in a new game.</summary>
    private static byte[] StampOf(string lines) =>
        lines.Length == 0 ? [] : Encoding.UTF8.GetBytes(Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(lines))));

    private static string Line(string name, byte[] bytes) =>
        string.Create(CultureInfo.InvariantCulture, $"{name}\t{bytes.Length / 1024f:G7}\t{Convert.ToHexString(SHA256.HashData(bytes))}\n");

    private string Lines() => string.Concat(Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
        .Select(f => Line(Path.GetRelativePath(folder, f).Replace('\\', '/'), File.ReadAllBytes(f))));
}
