/*
 * Starts the client: prepares the console, statics and component types of the game's assembly,
 * then lets the arguments choose between help, rendering, trials, printed tables and the game
 * itself. What the chosen branch returns is the exit code, and the catch blocks turn expected
 * failures into codes of their own.
 */
using Harbour.Client;
using Harbour.Engine;

PatientWriter.UseForConsole();
var game = typeof(Harbour.Game.Game).Assembly;
Statics.Cover(game);
ComponentTypes.Add(game);
Log.PrintsInfo = args is not ["--hands" or "--modes" or "--sea" or "--courts" or "--levels" or "--chances", ..]; // a table stands by itself
try
{
    // The arms are tried from the top, so "--level 3 --play" must stand before the plain
    // "--level". A lone "--stage" lacks its value, matches no arm of its own and reaches
    // Options.Read.
    return args switch
    {
        ["--help"] => Explain(),
        ["--render", ..] => Renders.Run(args[1..]),
        ["--skeleton", var panel] => PanelSkeleton.Write(panel),
        ["--stage", _, ..] => StageTrial.Run(args[1..]),
        ["--fight", _, ..] => Fight.Run(args[1..]),
        ["--level", _, _, ..] when args.Contains("--play") || args.Contains("--drive") => LevelPlay.Run(args[1..]),
        ["--level", _, ..] => LevelTrial.Run(args[1..]),
        ["--chances", _, ..] => ChanceTable.Run(args[1..]),
        ["--hands", _, ..] => HandTable.Run(args[1..]),
        ["--modes", ..] => ModeTable.Run(args[1..]),
        ["--sea", ..] => SeaTable.Run(args[1..]),
        ["--courts", ..] => CourtTable.Run(args[1..]),
        ["--levels", ..] => LevelTable.Run(args[1..]),
        _ => Play.Run(Options.Read(args)),
    };
}
catch (ArgumentException fault)
{
    Console.Error.WriteLine($"{fault.Message}\n{Options.Help}");
    return 2;
}
catch (Exception fault) when (fault is NoScreenException or DriveException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(fault.Message);
    return 1;
}

static int Explain()
{
    Console.WriteLine(Options.Help);
    return 0;
}
