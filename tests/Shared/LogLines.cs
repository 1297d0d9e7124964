using Harbour.Engine;

namespace Harbour.Tests;

/// <summary>Keeps what is logged as an error while it is in use.</summary>
public sealed class LogLines : IDisposable
{
    public LogLines() => Log.Written += Keep;

    public List<string> Errors { get; } = [];

    public void Dispose() => Log.Written -= Keep;

    private void Keep(LogLine line)
    {
        if (line.Kind is LogKind.Error or LogKind.Exception)
            Errors.Add(line.Message);
    }
}
