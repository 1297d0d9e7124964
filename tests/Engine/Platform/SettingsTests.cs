/*
 * Plays the game twice over one temporary folder to check what the settings file carries from one
 * run to the next. Each using block is one run, and what it set must be on disk once its host is
 * disposed.
 */
namespace Harbour.Engine.Tests;

public class SettingsTests : IDisposable
{
    private readonly string home = Directory.CreateTempSubdirectory("settings").FullName;

    public void Dispose() => Directory.Delete(home, recursive: true);

    [Fact]
    public void Settings_are_found_again_after_a_restart()
    {
        using (Play())
        {
            Settings.Set("volume", 0f);
            Settings.Set("share", 0.1f);
            // Differs from the first key only in case, and both must keep their own value.
            Settings.Set("Volume", 3);
            Settings.Set("name", "Ångström \"quoted\"");
            Settings.Set("gone", 1);
            Settings.Delete("gone");
        }

        using (Play())
        {
            // The fallbacks differ from the stored values, so a lost setting can't pass for a kept
            // one.
            Assert.Equal(0f, Settings.Get("volume", 1f));
            Assert.Equal(0.1f, Settings.Get("share", 1f));
            Assert.Equal(3, Settings.Get("Volume", 1));
            Assert.Equal("Ångström \"quoted\"", Settings.Get("name", ""));
            Assert.Equal(7, Settings.Get("gone", 7));
            Assert.False(Settings.Has("gone"));
        }
    }

    [Fact]
    public void A_broken_file_costs_the_settings_but_not_the_game()
    {
        File.WriteAllText(Path.Combine(home, "settings.json"), "{\"volume\":");
        using (Play())
        {
            Assert.Equal(2, Settings.Get("volume", 2));
            Settings.Set("volume", 5);
        }

        using (Play())
            Assert.Equal(5, Settings.Get("volume", 2));
        // The unreadable text is kept beside the new file, which the first run could then write
        // afresh.
        Assert.Equal("{\"volume\":", File.ReadAllText(Path.Combine(home, "settings.json.damaged")));
    }

    private Host Play() => new(new HostOptions { Home = home });
}
