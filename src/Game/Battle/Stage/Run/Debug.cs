using EngineLog = Harbour.Engine.Log;

namespace BattleCore;

/// <summary>Where stages write what they have to say.</summary>
public static class Debug
{
    public static void Log(object message) => EngineLog.Info($"{message}");

    public static void LogWarning(object message) => EngineLog.Warning($"{message}");

    public static void LogError(object message) => EngineLog.Error($"{message}");
}
