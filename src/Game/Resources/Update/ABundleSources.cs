using System.Security.Cryptography;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A file of an update: its name, its size in kilobytes, and a tag that changes with its content. Tags that are a SHA-256 in
/// hexadecimal prove the content, too; a server may use others.
/// </summary>
public sealed record ABundleSources(string AssetName, float AssetFileSize, string AssetHash)
{
    /// <summary>Sizes are listed with seven digits at most.</summary>
    private const float SizeTolerance = 0.001f;

    /// <summary>The tag alone tells whether bytes are the right ones.</summary>
    public bool IsProof => AssetHash.Length == 2 * SHA256.HashSizeInBytes && AssetHash.All(char.IsAsciiHexDigit);

    /// <summary>The bytes are what was listed, as far as the list can tell.</summary>
    public bool Fits(byte[] bytes) =>
        MathF.Abs(bytes.Length / 1024f - AssetFileSize) <= SizeTolerance * MathF.Max(1, AssetFileSize)
        && (!IsProof || string.Equals(AssetHash, Convert.ToHexString(SHA256.HashData(bytes)),
            StringComparison.OrdinalIgnoreCase));

    /// <summary>As it stands in a list.</summary>
    public override string ToString() => $"{AssetName}\t{NumberText.Of(AssetFileSize)}\t{AssetHash}\n";

    /// <summary>
    /// Reads a list of files: a line each, fields apart by tabs. Of two lines with one name the first counts. Names come from
    /// outside: what doesn't name a file, or a file in one folder, is left out.
    /// </summary>
    public static OrderedDictionary<string, ABundleSources> Read(string list)
    {
        var files = new OrderedDictionary<string, ABundleSources>();
        foreach (var line in list.Split('\n'))
        {
            if (line.Split('\t') is not [var name, var size, .. var more])
                continue;
            if (IsName(name))
                files.TryAdd(name, new ABundleSources(name, FerrowUtil.StringToFloat(size),
                    more.Length > 0 ? more[0].Split('\r')[0] : ""));
            else
                Log.Warning($"The update lists \"{name}\", which is no name of a file");
        }

        return files;
    }

    /// <summary>Every system must take the name, and it must never lead out of the folder, or to its list.</summary>
    private static bool IsName(string name) => !name.StartsWith(UpdateFolder.List, StringComparison.OrdinalIgnoreCase)
        && name.Split('/') is { Length: <= 2 } parts && Array.TrueForAll(parts, static p =>
        p.Length is > 0 and < 200 && p[0] != '.' && p[^1] is not ('.' or ' ')
        && !p.Any(static c => c < ' ' || "\\:*?\"<>|".Contains(c)));
}
