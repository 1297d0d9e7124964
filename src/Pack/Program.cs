/*
 * Reads the command line, runs the pack's steps and turns the outcome into an exit code: 0 when
 * neither Run nor the check of component names counts anything, 1 when one does or an expected
 * failure is caught, 2 for wrong arguments. Folders that weren't named are taken from the
 * project's root, which Root looks for. The check comes after the run, because it reads the index
 * in the output folder.
 */
using Harbour.Engine;
using Harbour.Pack;

// pack [--content DIR] [--out DIR] [--force] [--only STEP] [--times]
string? content = null, output = null, only = null;
var (force, times) = (false, false);
for (var i = 0; i < args.Length; i++)
{
    switch (args[i])
    {
        case "--force": force = true; break;
        case "--times": times = true; break;
        // An option with a value matches only when another argument follows, so "--out" at the
        // very end gets the usage text.
        case "--content" when i + 1 < args.Length: content = args[++i]; break;
        case "--out" when i + 1 < args.Length: output = args[++i]; break;
        case "--only" when i + 1 < args.Length: only = args[++i]; break;
        default:
            Console.Error.WriteLine("pack [--content DIR] [--out DIR] [--force] [--only STEP] [--times]");
            return 2;
    }
}

try
{
    content ??= Path.Combine(Root(), "content");
    output ??= Path.Combine(Root(), "out", "pack");
    var broken = new PackBuild(content, output, PackSteps.All, Console.WriteLine) { TellsTimes = times }.Run(force, only);
    return broken + ComponentNames.Check(new PackIndex(output), Console.WriteLine) == 0 ? 0 : 1;
}
catch (Exception exception) when (exception is IOException or ArgumentException or UnauthorizedAccessException)
{
    Console.Error.WriteLine($"pack: {exception.Message}");
    return 1;
}

// The project's root is above the program, wherever it was built to.
static string Root()
{
    for (var folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
        if (File.Exists(Path.Combine(folder, "Harbour.slnx")))
            return folder;
    return Environment.CurrentDirectory;
}
