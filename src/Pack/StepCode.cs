using System.Security.Cryptography;
using System.Text;

namespace Harbour.Pack;

/// <summary>
/// Knows when a step's code changed. The program carries its own source text for this, so nobody has to remember to raise a
/// version after an edit.
/// </summary>
internal static class StepCode
{
    public static string HashOf(PackStep step)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes($"{step.Name} {step.Version}"));
        foreach (var file in FilesOf(step))
        {
            using var source = step.GetType().Assembly.GetManifestResourceStream(file)!;
            hash.AppendData(SHA256.HashData(source));
        }

        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// <summary>The source files that decide what a step makes.</summary>
    public static IReadOnlyList<string> FilesOf(PackStep step) =>
        [.. step.GetType().Assembly.GetManifestResourceNames()
            .Where(name => step.Code.Any(folder => name.StartsWith(folder + "/", StringComparison.Ordinal)))
            .Order(StringComparer.Ordinal)];
}
