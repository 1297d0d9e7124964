using System.Diagnostics;

namespace Harbour.Engine;

/// <summary>Shows web pages in the player's own browser.</summary>
public static class Browser
{
    /// <summary>Opens a page. Addresses may come from outside: only those of web pages are ever opened.</summary>
    public static bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme is not ("http" or "https"))
        {
            Log.Warning($"Not the address of a web page: {address}");
            return false;
        }

        if (Host.Current is not { Options.HasWindow: true })
            return false;
        try
        {
            using var started = Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true });
            return true;
        }
        catch (Exception exception) when (exception is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Warning($"The browser can't be started: {exception.Message}");
            return false;
        }
    }
}
