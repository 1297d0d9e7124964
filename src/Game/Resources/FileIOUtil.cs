using System.Text;

namespace Harbour.Game;

/// <summary>Writes and reads small files, and turns bytes, streams and texts into each other.</summary>
public static class FileIOUtil
{
    public static void WriteFile(string folderName, string fileName, string content) =>
        File.WriteAllText(folderName + "/" + fileName, content);

    /// <summary>The file's text. One that isn't there is made, empty.</summary>
    public static string ReadFile(string folderName, string fileName)
    {
        using var file = File.Open(folderName + "/" + fileName, FileMode.OpenOrCreate);
        return Encoding.UTF8.GetString(StreamToBytes(file));
    }

    public static MemoryStream FileToStream(string fileName) => new(File.ReadAllBytes(fileName));

    public static void StreamToFile(Stream stream, string fileName) => File.WriteAllBytes(fileName, StreamToBytes(stream));

    public static MemoryStream BytesToStream(byte[] bytes) => new(bytes);

    /// <summary>What is left of the stream, which then stands at its start again.</summary>
    public static byte[] StreamToBytes(Stream stream)
    {
        var bytes = new byte[stream.Length - stream.Position];
        stream.ReadExactly(bytes);
        stream.Position = 0;
        return bytes;
    }

    /// <summary>UTF-16, as are the bytes that <see cref="BytesToString"/> takes. The name doesn't matter.</summary>
    public static byte[] StringToBytes(string fileName, string input) => Encoding.Unicode.GetBytes(input);

    public static string BytesToString(string fileName, byte[] input) => Encoding.Unicode.GetString(input);

    /// <summary>Pictures come out of the resources.</summary>
    public static void ByteToImage(byte[] bytes)
    {
    }
}
