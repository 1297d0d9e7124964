/*
 * Checks that a secret outlives a reopening, once kept in a private file and once through a
 * keyring tool. Credentials and PATH are shared by the whole process, so Dispose puts both back
 * before it deletes the folder.
 */
namespace Harbour.Engine.Tests;

public sealed class CredentialsTests : IDisposable
{
    /// <summary>
    /// The blanks and the ampersand show whether the text passes through the store unchanged.
    /// </summary>
    private const string Secret = "open sesame & more";

    /// <summary>Stands for the desktop's tool: what it is told to keep lies in the folder beside it.</summary>
    private const string Tool = """
        #!/bin/sh
        kept="$(dirname "$0")/kept"
        case "$1" in
            store) cat > "$kept" ;;
            lookup) cat "$kept" 2>/dev/null ;;
            clear) rm -f "$kept" ;;
        esac
        """;

    private readonly string home = Directory.CreateTempSubdirectory().FullName;
    /// <summary>
    /// Null if the variable was not set; setting it back to null then removes it again.
    /// </summary>
    private readonly string? path = Environment.GetEnvironmentVariable("PATH");

    private string PrivateFile => Path.Combine(home, "credentials.json");

    public void Dispose()
    {
        Environment.SetEnvironmentVariable("PATH", path);
        Credentials.Open(null, usesKeyring: false);
        Directory.Delete(home, recursive: true);
    }

    [Fact]
    public void Without_a_keyring_a_secret_lies_in_a_file_that_only_its_owner_reads()
    {
        Credentials.Open(home, usesKeyring: false);
        Credentials.Set("password", Secret);
        // Opening again makes the next read come from what was stored.
        Credentials.Open(home, usesKeyring: false);
        Assert.Equal(Secret, Credentials.Get("password"));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(PrivateFile));
        Credentials.Set("password", "");
        Assert.DoesNotContain("password", File.ReadAllText(PrivateFile));
    }

    [Fact]
    public void A_keyring_keeps_secrets_out_of_files()
    {
        // Elsewhere the test passes without checking anything.
        if (!OperatingSystem.IsLinux())
            return;
        var tools = Directory.CreateDirectory(Path.Combine(home, "tools")).FullName;
        File.WriteAllText(Path.Combine(tools, "secret-tool"), Tool);
        File.SetUnixFileMode(Path.Combine(tools, "secret-tool"), UnixFileMode.UserRead | UnixFileMode.UserExecute);
        // The folder comes first so that this tool is found before an installed one; the old path
        // stays behind it because the script needs cat, dirname and rm.
        Environment.SetEnvironmentVariable("PATH", tools + Path.PathSeparator + path);

        Credentials.Open(home, usesKeyring: true);
        Credentials.Set("password", Secret);
        // The match is exact, so the secret must reach the tool without an added line end.
        Assert.Equal(Secret, File.ReadAllText(Path.Combine(tools, "kept")));
        Assert.False(File.Exists(PrivateFile));
        Credentials.Open(home, usesKeyring: true);
        Assert.Equal(Secret, Credentials.Get("password"));
        Credentials.Set("password", "");
        Assert.False(File.Exists(Path.Combine(tools, "kept")));
    }
}
