/*
 * Climbs from the folder that the tests run in to the nearest ancestor that holds out/pack, once
 * per process; if none does, using Folder throws a TypeInitializationException.
 */
namespace Harbour.Tests;

/// <summary>The content pack that ./test makes before the tests run.</summary>
internal static class TestPack
{
    public static string Folder { get; } = Find();

    private static string Find()
    {
        for (var folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
        {
            var pack = Path.Combine(folder, "out", "pack");
            if (Directory.Exists(pack))
                return pack;
        }

        throw new DirectoryNotFoundException("There is no content pack: run ./test, or dotnet run --project src/Pack");
    }
}
