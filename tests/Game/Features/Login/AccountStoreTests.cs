/*
 * Checks that the settings, password and account date held by serverMgr come back after the game
 * is closed and opened again. Each test has its own temporary directory, which the Host uses as
 * its home. Restart swaps the host but keeps the directory, so whatever is read afterwards must
 * have come from the files there.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

public sealed class AccountStoreTests : IDisposable
{
    private readonly string home = Directory.CreateTempSubdirectory().FullName;
    private Host host;

    public AccountStoreTests()
    {
        Statics.Cover(typeof(serverMgr).Assembly);
        host = new Host(new HostOptions { Home = home });
    }

    /// <summary>
    /// Asked for at each use, so no test carries an instance across a Restart.
    /// </summary>
    private static serverMgr Store => serverMgr.GetInstance();

    public void Dispose()
    {
        // The host goes first, as it works in the directory that is deleted next.
        host.Dispose();
        Directory.Delete(home, recursive: true);
    }

    [Fact]
    public void What_the_player_chose_outlasts_the_game()
    {
        // Without gamedata the setter leaves no trace: the volume still reads 1, not 0.5.
        Store.SetVoiceVolume(0.5f);
        Assert.Equal((1f, -1, "", 10), (Store.GetVoiceVolume(), Store.GetVideoNum(), Store.GetAccount(), Store.GetMaxShowOtherPlayerCount()));

        Store.gamedata = new GameDataSave();
        Assert.Equal((1f, 2, true, false), (Store.GetVoiceVolume(), Store.GetVideoNum(), Store.GetShowSystemChat(), Store.GetGameMusic()));

        // These values differ from the fresh ones above, so a lost one shows. Volume 0 must count
        // as a choice, and long.MaxValue would not survive a detour through a double.
        Store.SetVoiceVolume(0);
        Store.SetGameMusic(true);
        Store.SetShowSystemChat(false);
        Store.SetMobile(long.MaxValue);
        Store.SetVideoNum(3);
        Store.SetAuto(7, true);
        Restart();
        Assert.Equal((true, false), (Store.GetAuto(7), Store.GetAuto(8)));
        Assert.Equal((0f, 3, false, true), (Store.GetVoiceVolume(), Store.GetVideoNum(), Store.GetShowSystemChat(), Store.GetGameMusic()));
        Assert.Equal((long.MaxValue, 15), (Store.GetMobile(), Store.GetMaxShowOtherPlayerCount()));
    }

    [Fact]
    public void The_password_is_kept_where_only_its_owner_can_read_it()
    {
        Store.gamedata = new GameDataSave();
        Store.SetAccount("Harbour12");
        Store.SetPassword("OpenSesame");
        Restart();
        Assert.Equal("OpenSesame", Store.GetPassword());

        // Looks for the password in the files themselves, so the test needs no file name and also
        // fails if two files hold it.
        var holders = Directory.GetFiles(home).Where(f => File.ReadAllText(f).Contains("OpenSesame"));
        var file = Assert.Single(holders);
        // Unix file modes can't be read on Windows.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        // No Restart follows, so the file must already be rewritten when SetPassword returns.
        Store.SetPassword("");
        Assert.DoesNotContain("OpenSesame", File.ReadAllText(file));
    }

    [Fact]
    public void The_day_of_the_account_is_told_in_twelve_digits()
    {
        Store.gamedata = new GameDataSave();
        Store.SetCreateAccountTime("2026-03-05 08:07:06", false);
        Assert.Equal("260305080706", Store.GetCreateAccountTime());
        Store.SetCreateAccountTime("", true);
        Assert.Equal(Time.Now.ToString("yyMMddHHmmss"), Store.GetCreateAccountTime());
    }

    private void Restart()
    {
        // The old host must be closed before another opens on the same home; the new GameDataSave
        // then starts from what was kept.
        host.Dispose();
        host = new Host(new HostOptions { Home = home });
        Store.gamedata = new GameDataSave();
    }
}
