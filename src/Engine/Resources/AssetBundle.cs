using System.IO.Compression;

namespace Harbour.Engine;

/// <summary>Many small resources in one file, by name. Names are exact, also in their letter case.</summary>
public static class AssetBundle
{
    /// <summary>What the bundle holds, in its order.</summary>
    /// <exception cref="InvalidDataException">The bytes are no bundle.</exception>
    public static OrderedDictionary<string, byte[]> Read(byte[] bundle)
    {
        var assets = new OrderedDictionary<string, byte[]>();
        using var archive = new ZipArchive(new MemoryStream(bundle));
        foreach (var entry in archive.Entries)
        {
            var bytes = new byte[entry.Length];
            using var stream = entry.Open();
            stream.ReadExactly(bytes);
            assets[entry.FullName] = bytes;
        }

        return assets;
    }

    /// <summary>The same assets always give the same bytes.</summary>
    public static byte[] Write(IEnumerable<KeyValuePair<string, byte[]>> assets)
    {
        var memory = new MemoryStream();
        using (var archive = new ZipArchive(memory, ZipArchiveMode.Create))
        {
            foreach (var (name, bytes) in assets)
            {
                var entry = archive.CreateEntry(name, CompressionLevel.NoCompression);
                entry.LastWriteTime = new DateTimeOffset(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using var stream = entry.Open();
                stream.Write(bytes);
            }
        }

        return memory.ToArray();
    }
}

/// <summary>Resources that came together in one file. Its entries are called like files of the pack.</summary>
public sealed class ResourceBundle : IResourceSource
{
    private readonly Dictionary<string, byte[]> assets = [];

    /// <exception cref="InvalidDataException">The bytes are no bundle.</exception>
    public ResourceBundle(byte[] bundle)
    {
        foreach (var (name, bytes) in AssetBundle.Read(bundle))
            assets[Resources.KeyOf(Path.ChangeExtension(name, null))] = bytes;
    }

    public Func<byte[]>? Find(string key) => assets.TryGetValue(key, out var bytes) ? () => bytes : null;
}
