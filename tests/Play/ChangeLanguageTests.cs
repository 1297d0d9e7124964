/*
 * Drives the language panel of a running game whose home is a temporary folder. It first picks a
 * language and closes the panel without confirming, which must change nothing, and then confirms
 * another, which must lead to the login with the tables loaded again. The constructor needs its
 * order: host, driver, language, UI root and flow, and then the wait for the tables.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>The player changes the language of the running game.</summary>
public sealed class ChangeLanguageTests : IDisposable
{
    private readonly string home = Directory.CreateTempSubdirectory("language").FullName;
    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly Driver player;

    public ChangeLanguageTests()
    {
        host = TestGame.Start(new HostOptions { Home = home }, hands, new TouchRouter());
        player = new Driver(hands, host.Frame, null);
        ChangeLanguage.Begin();
        UiRoot.Make().Object.KeepAcrossScenes();
        TestGame.AddFlow();
        Assert.True(host.RunUntil(() => DatasManager.Instance.JsonDataIsLoadOver));
    }

    public void Dispose()
    {
        // The host goes first, so that it no longer works in the folder when that is deleted.
        host.Dispose();
        Directory.Delete(home, recursive: true);
    }

    [Fact]
    public void Another_language_leads_to_the_login_where_everything_speaks_it()
    {
        Control.ShowGUI(UIPanelID.ChangeLanguagePanel, EnumOpenUIType.HalfOrChild, false, null);
        // Arabic is marked but never confirmed, so the panel opened next must show English again.
        Play("see ChangeLanguagePanel/Grid/English/mark", "pass 0.4", "tap ChangeLanguagePanel/Grid/Arabic", "see ChangeLanguagePanel/Grid/Arabic/mark",
            "gone ChangeLanguagePanel/Grid/English/mark", "pass 0.4", "tap ChangeLanguagePanel/CloseBtn", "gone ChangeLanguagePanel");
        ChangeLanguagePanel.Instance!.ShowPanel();
        Play("see ChangeLanguagePanel/Grid/English/mark", "pass 0.4", "tap ChangeLanguagePanel/Grid/Polish", "pass 0.4",
            "see ChangeLanguagePanel/comfrimBtn/comfrimBtnLabel Confirm", "tap ChangeLanguagePanel/comfrimBtn");

        Assert.True(host.RunUntil(() => World.Current.SceneName == "UI_Login"));
        // Reaching the login scene is not enough: the texts and ItemStateList checked below come
        // from the tables, which are loaded anew.
        Assert.True(host.RunUntil(() => DatasManager.Instance.JsonDataIsLoadOver));
        // The choice is also kept in the home folder, where Polish is written as 4.
        Assert.Equal("4", File.ReadAllText(Path.Combine(home, "Language.txt")));
        Assert.NotEmpty(GameLibrary.Instance().ItemStateList);
        Control.ShowGUI(UIPanelID.ChangeLanguagePanel, EnumOpenUIType.HalfOrChild, false, null);
        Play("see ChangeLanguagePanel/Grid/Polish/mark", "see ChangeLanguagePanel/comfrimBtn/comfrimBtnLabel Potwierdź");
    }

    private void Play(params string[] steps) => player.Play(DriveScript.Read(string.Join('\n', steps)));
}
