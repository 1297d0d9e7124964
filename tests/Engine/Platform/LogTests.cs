/*
 * Checks that a log line still reaches its listeners when the error console throws on writing.
 */
namespace Harbour.Engine.Tests;

public sealed class LogTests
{
    [Fact]
    public void A_console_that_takes_no_more_lines_ends_nothing()
    {
        var console = Console.Error;
        var heard = new List<string>();
        void Hear(LogLine line) => heard.Add(line.Message);
        Console.SetError(new FullDisk());
        Log.Written += Hear;
        try
        {
            Log.Warning("there is no room left");
        }
        finally
        {
            Log.Written -= Hear;
            Console.SetError(console);
        }

        Assert.Contains("there is no room left", heard);
    }

    private sealed class FullDisk : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("No space left on device");
    }
}
