/*
 * Changes name, frame and town hero through a recorded drive and checks that the city shows them
 * at once and again after a restart. Shown gathers all four values into one tuple, so the last
 * comparison covers them together.
 */
using Harbour.Game;

namespace Harbour.Heroes.Tests;

/// <summary>How players present themselves: name, portrait frame and the hero who walks in town for them.</summary>
public sealed class ProfileTests : Journey
{
    private static playerData Player => playerData.GetInstance();

    /// <summary>
    /// Pairs the stored name with the label on the screen, so that a label left behind shows up as
    /// a difference between the first two items.
    /// </summary>
    private static (string, string, long, string) Shown =>
        (Player.selfData.playeName, UIRole.Instance!.nameTxt.text, GameLibrary.mainPlayer, UIRole.Instance.roleIconBorder.spriteName);

    [Fact]
    public void Name_frame_and_hero_show_in_the_city_at_once_and_after_a_restart()
    {
        Begin();
        Play(Newcomer);
        var before = Shown;
        End();
        Begin();
        Play(File.ReadAllText(Path.Combine(TestPack.Folder, "../../tests/Play/Drives/account/4-profile.drive")));
        var chosen = Shown;
        Assert.NotEqual(before.Item1, chosen.Item1);
        Assert.NotEqual(before.Item3, chosen.Item3);
        Assert.Equal((chosen.Item1, "frame_coral"), (chosen.Item2, chosen.Item4));

        End();
        Begin();
        Play(Return);
        Host.Run(0.5f);
        Assert.Equal(chosen, Shown);
    }
}
