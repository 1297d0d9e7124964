using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>The machine can't show a window. The message says in a sentence what is missing.</summary>
public sealed class NoScreenException(string message) : Exception(message);

/// <summary>Asks whether a window can open, before the drawing library tries: that would take the process down.</summary>
internal static partial class Screen
{
    /// <summary>What is missing for a window, or null.</summary>
    public static string? Missing()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        if (!NativeLibrary.TryLoad("libX11.so.6", out _) || !NativeLibrary.TryLoad("libGL.so.1", out _))
            return "The graphics libraries are missing: install libx11-6 and libgl1.";
        var screen = XOpenDisplay(0);
        if (screen == 0)
            return "There is no screen to open a window on: DISPLAY names none that answers.";
        _ = XCloseDisplay(screen);
        return null;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint screen);
}
