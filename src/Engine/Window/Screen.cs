using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>The machine can't show a window. The message says in a sentence what is missing.</summary>
public sealed class NoScreenException(string message) : Exception(message);

/// <summary>
/// Asks whether a window can open, before the drawing library tries: that would take the process down. Stays connected as long as
/// the process runs: a screen may start anew when nobody looks at it, and the next window would find none.
/// </summary>
internal static partial class Screen
{
    private static nint connection;

    /// <exception cref="NoScreenException">There is none, or its libraries are missing.</exception>
    public static void Connect()
    {
        if (!OperatingSystem.IsLinux() || connection != 0)
            return;
        if (!NativeLibrary.TryLoad("libX11.so.6", out _) || !NativeLibrary.TryLoad("libGL.so.1", out _))
            throw new NoScreenException("The graphics libraries are missing: install libx11-6 and libgl1.");
        connection = XOpenDisplay(0);
        if (connection == 0)
            throw new NoScreenException("There is no screen to open a window on: DISPLAY names none that answers.");
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);
}
