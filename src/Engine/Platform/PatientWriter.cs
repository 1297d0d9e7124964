using System.Text;

namespace Harbour.Engine;

/// <summary>
/// Passes on what is printed, and goes on when nothing more can be written: desktops keep what a game prints in a file, whose
/// disk may be full.
/// </summary>
public sealed class PatientWriter(TextWriter to) : TextWriter
{
    public override Encoding Encoding => to.Encoding;

    /// <summary>From now on the console is written to in this way.</summary>
    public static void UseForConsole()
    {
        Console.SetOut(new PatientWriter(Console.Out));
        Console.SetError(new PatientWriter(Console.Error));
    }

    public override void Write(char value) => Write(value.ToString());

    public override void Write(char[] buffer, int index, int count) => Write(new string(buffer, index, count));

    public override void Write(string? value)
    {
        try
        {
            to.Write(value);
        }
        catch (IOException)
        {
            // There is nowhere else to tell it.
        }
    }

    public override void WriteLine(string? value) => Write(value + NewLine);
}
