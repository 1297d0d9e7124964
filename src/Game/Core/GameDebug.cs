using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a debug line is about; a build prints the lines of one level.</summary>
public enum DebugLevel
{
    None, Message, System, PlayerInPut, Exception, Test, ReloadGame, jsonData, ConfigurationTable, Battle, Task,
}

/// <summary>The game's debug lines.</summary>
public static class GameDebug
{
    public static void Log(object? message, DebugLevel level) => NotYet.Built("GameDebug.Log");

    public static void LogError(object? message, DebugLevel level) => NotYet.Built("GameDebug.LogError");
}
