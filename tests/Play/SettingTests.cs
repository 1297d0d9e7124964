/*
 * Starts real games on a temporary home folder, presses the settings panel through scripted steps,
 * and checks what is heard, drawn and stored. Each Running starts a host on that folder and opens
 * the panel. The first test disposes one Running before it starts the next on the same folder, so
 * that the second game can know the choices only from what the first left there. Dispose deletes
 * the folder once the games are over.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>The player's choices for sound, picture and language act at once, and are found again in the next game.</summary>
public sealed class SettingTests : IDisposable
{
    private const string Panel = "SystemSetting/ScrollView/Grid/";

    private readonly string home = Directory.CreateTempSubdirectory("settings").FullName;

    public void Dispose() => Directory.Delete(home, recursive: true);

    [Fact]
    public void Choices_act_at_once_and_last()
    {
        using (var game = new Running(home))
        {
            AudioController.Instance.PlayBackgroundMusic("login", loop: true);
            game.Play($"see {Panel}SetSound/YinyueSwitch/Slecte", $"tap {Panel}SetSound/BgSound", "pass 1");
            // The tap on BgSound sets the volume to about half; the tolerance leaves room for
            // where the tap lands.
            Assert.Equal(0.5f, Assert.Single(Sounds.Playing).Volume, 0.05f);
            game.Play($"tap {Panel}SetSound/YinyueSwitch", "pass 0.4");
            // Switched off means silent, not stopped: the music is still the single sound in the
            // list, at volume 0.
            Assert.Equal(0, Assert.Single(Sounds.Playing).Volume);
            game.Play($"tap {Panel}SetSound/YinxiaoSwitch", "pass 0.4", $"tap {Panel}Voice/TeamSwitch", "pass 0.4",
                $"gone {Panel}Voice/TeamSwitch/Slecte", $"tap {Panel}SetVideo/ToggleGroup/Checkbox01", "see SystemSetting/Notice/Label",
                "pass 0.8", "gone SystemSetting/Notice/Label");
            Assert.Equal((PictureQuality.Low, false), (Scenery.Current.Quality, Scenery.Current.HasFog));
            game.Play("tap SystemSetting/Language/ChangeBtn", "see ChangeLanguagePanel/Grid/English/mark");
        }

        using (var game = new Running(home))
        {
            AudioController.Instance.PlayBackgroundMusic("login", loop: true);
            AudioController.Instance.PlayUISound("press", absolutePath: false, Interrupt: true);
            game.Play($"gone {Panel}Voice/TeamSwitch/Slecte", $"see {Panel}Voice/WorldSwitch/Slecte");
            // This checks two choices at once. The music is there but silent, and the press sound
            // asked for just above isn't in the list, since effects were switched off in the first
            // game.
            Assert.Equal(0, Assert.Single(Sounds.Playing).Volume);
            game.Play($"tap {Panel}SetSound/YinyueSwitch", "pass 1");
            // The volume outlives the switch: half was chosen before the music was muted, and half
            // comes back when it is switched on again.
            Assert.Equal(0.5f, Assert.Single(Sounds.Playing).Volume, 0.05f);
            Assert.Equal((1, true, false), (serverMgr.GetInstance().GetVideoNum(), GameSetting.isSoundMute, GameSetting.isBgmMute));
        }
    }

    [Fact]
    public void Music_plays_from_the_first_moment_and_follows_the_player()
    {
        using var game = new Running(home);
        game.Enter("UI_Login");
        Assert.Contains("login", Sounds.Playing.Select(v => v.Clip.Name));
        game.Enter("UI_MajorCity01");
        string[] heard = [.. Sounds.Playing.Select(v => v.Clip.Name)];
        // Exactly one city-day may play, so a second start of the same music would fail here too.
        Assert.Single(heard, "city-day");
        Assert.Contains("fountain", heard);
        Assert.DoesNotContain("login", heard);
    }

    /// <summary>A game whose settings panel is open.</summary>
    private sealed class Running : IDisposable
    {
        private readonly Host host;
        private readonly Driver player;

        public Running(string home)
        {
            var hands = new InputDevice();
            host = TestGame.Start(new HostOptions { Home = home }, hands, new TouchRouter(), new SoundRoom());
            player = new Driver(hands, host.Frame, null);
            ChangeLanguage.Begin();
            // The panels have to survive the scene changes that Enter makes.
            UiRoot.Make().Object.KeepAcrossScenes();
            new SceneObject("Game").AddComponent<Harbour.Game.Game>();
            serverMgr.GetInstance().gamedata = new GameDataSave();
            Control.ShowGUI(UIPanelID.SystemSetting, EnumOpenUIType.HalfOrChild, false, null);
            host.Run(0.5f);
        }

        public void Enter(string scene)
        {
            Scenes.Load(scene);
            host.Run(2);
        }

        public void Play(params string[] steps) => player.Play(DriveScript.Read(string.Join('\n', steps)));

        public void Dispose() => host.Dispose();
    }
}
