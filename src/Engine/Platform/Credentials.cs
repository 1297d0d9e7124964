using System.ComponentModel;
using System.Diagnostics;

namespace Harbour.Engine;

/// <summary>
/// Secrets that outlast the game: kept in the desktop's keyring where there is one, else in a file of the host's home that only
/// its owner can read; without a home in memory only. A locked keyring asks the player, so that the first call may take long:
/// best made in a job. May be called from any thread.
/// </summary>
public static class Credentials
{
    /// <summary>Time to unlock the keyring.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);

    private static readonly Lock Access = new();
    private static readonly Dictionary<string, string> Known = [];
    private static SavedTexts file = new(null);

    /// <summary>Tells the secrets of several homes apart in the keyring; none: there is no keyring.</summary>
    private static string? keyring;

    /// <summary>The secret of that name; empty when there is none.</summary>
    public static string Get(string name)
    {
        lock (Access)
        {
            if (!Known.TryGetValue(name, out var secret))
            {
                secret = Ask("lookup", name) ?? "";
                Known[name] = secret = secret.Length > 0 ? secret : file.Get(name) ?? "";
            }

            return secret;
        }
    }

    /// <summary>Keeps a secret; an empty one is forgotten.</summary>
    public static void Set(string name, string secret)
    {
        lock (Access)
        {
            if (Get(name) == secret)
                return;
            Known[name] = secret;
            var isInKeyring = (secret.Length > 0 ? Ask("store", name, secret) : Ask("clear", name)) is not null;
            if (isInKeyring || secret.Length == 0)
                file.Delete(name);
            else
                file.Set(name, secret);
        }
    }

    internal static void Open(string? home, bool usesKeyring)
    {
        lock (Access)
        {
            Known.Clear();
            file = new SavedTexts(home is null ? null : Path.Combine(home, "credentials.json"), isPrivate: true);
            keyring = usesKeyring && OperatingSystem.IsLinux() ? home : null;
        }
    }

    /// <summary>Lets the desktop's own tool do it. Null: there is no keyring that answers. Secrets never are arguments.</summary>
    private static string? Ask(string what, string name, string secret = "")
    {
        if (keyring is null)
            return null;
        var start = new ProcessStartInfo("secret-tool")
        {
            RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true,
        };
        start.ArgumentList.Add(what);
        if (what == "store")
            start.ArgumentList.Add("--label=" + Path.GetFileName(keyring));
        foreach (var word in (string[])["home", keyring, "name", name])
            start.ArgumentList.Add(word);
        try
        {
            using var tool = Process.Start(start)!;
            tool.StandardInput.Write(secret);
            tool.StandardInput.Close();
            var answer = tool.StandardOutput.ReadToEndAsync();
            var complaint = tool.StandardError.ReadToEndAsync();
            if (tool.WaitForExit(Patience) && complaint.Result.Length == 0)
                return answer.Result;
            if (!tool.HasExited)
                tool.Kill();
        }
        catch (Exception exception) when (exception is Win32Exception or IOException)
        {
            // The tool isn't there, or went away.
        }

        keyring = null;
        return null;
    }
}
