using System.Globalization;

namespace Harbour.Client;

/// <summary>What the player, or whoever tests, asked for on the command line.</summary>
public sealed record Options
{
    public const string Help = """
        ./play [options]
          --drive FILE     plays a script of a player's steps and ends: with 0, or with the line that failed;
                           given again, the next script follows when the player comes back;
                           with - the steps are those that you type, one after the other
          --no-window      runs without a window, as fast as the processor allows
          --film           draws only the pictures that the script takes, and is nearly as fast as without a window
          --album DIR      keeps a picture there of each panel and tab that the script opens, and isn't there yet
          --sound FILE     writes what would be heard into a WAV file, and beside it when each clip begins
          --home DIR       keeps saves and settings there
          --server URL     uses the game server at that address instead of the one built in
          --slow MS        writes what each frame was spent on that takes longer
          --measure FILE   writes there what the frames of each scene took, and how memory grew
          --developer      Left Shift and T lead to any task
          --seed N         the same number gives the same run

        To look at what one builds there are --render, --skeleton, --fight, --level, --levels and --stage: see docs/README.md.
        """;

    /// <summary>The script's file, or <see cref="Typed"/>.</summary>
    public string? Drive { get; init; }

    /// <summary>The scripts that follow it.</summary>
    public IReadOnlyList<string> NextDrives { get; init; } = [];

    public const string Typed = "-";

    public bool HasWindow { get; init; } = true;

    /// <summary>Nobody watches: the window is hidden and drawn for pictures alone.</summary>
    public bool IsFilm { get; init; }

    /// <summary>Folder that gets a picture of each panel.</summary>
    public string? Album { get; init; }

    /// <summary>File that gets what would be heard.</summary>
    public string? Sound { get; init; }

    public string Home { get; init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "silver-harbour");

    public string? Server { get; init; }

    /// <summary>Folder of the content pack.</summary>
    public string Pack { get; init; } = FindPack();

    public int? Seed { get; init; }

    /// <summary>For trying things out: the server lets the player jump to any task.</summary>
    public bool IsDeveloper { get; init; }

    /// <summary>Frames that take longer, in milliseconds, write what they were spent on.</summary>
    public int? Slow { get; init; }

    /// <summary>File that gets what frames took.</summary>
    public string? Measure { get; init; }

    /// <summary>Reads the arguments. What can't be understood throws an <see cref="ArgumentException"/> that says so.</summary>
    public static Options Read(IReadOnlyList<string> arguments)
    {
        var options = new Options();
        for (var i = 0; i < arguments.Count; i++)
        {
            options = arguments[i] switch
            {
                "--drive" when options.Drive is null => options with { Drive = Next() },
                "--drive" => options with { NextDrives = [.. options.NextDrives, Next()] },
                "--developer" => options with { IsDeveloper = true },
                "--no-window" => options with { HasWindow = false },
                "--film" => options with { IsFilm = true },
                "--album" => options with { Album = Next() },
                "--sound" => options with { Sound = Next() },
                "--home" => options with { Home = Path.GetFullPath(Next()) },
                "--server" => options with { Server = Next() },
                "--seed" => options with { Seed = Number() },
                "--slow" => options with { Slow = Number() },
                "--measure" => options with { Measure = Next() },
                _ => throw new ArgumentException($"\"{arguments[i]}\" is unknown"),
            };

            int Number() => int.TryParse(Next(), CultureInfo.InvariantCulture, out var number)
                ? number : throw new ArgumentException($"{arguments[i - 1]} wants a number");

            string Next() => ++i < arguments.Count ? arguments[i] : throw new ArgumentException($"{arguments[i - 1]} wants a value");
        }

        return options;
    }

    /// <summary>The pack lies in the project that the program was built in, or beside the program.</summary>
    private static string FindPack()
    {
        for (var folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
        {
            if (Directory.Exists(Path.Combine(folder, "out", "pack")))
                return Path.Combine(folder, "out", "pack");
        }

        return Path.Combine(AppContext.BaseDirectory, "pack");
    }
}
