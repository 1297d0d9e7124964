/*
 * Queues a line of news, lays a two-second warning over it and reads the visible text before,
 * during and after, expecting the news to come back once the warning has gone.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Large words over a fight share one place.</summary>
public sealed class HeadlineTests
{
    [Fact]
    public void News_of_who_beat_whom_gives_way_to_a_warning_and_is_told_after_it()
    {
        using var host = TestGame.Start();
        UiRoot.Make();
        SceneUIManager.Create();
        var screen = SceneUIManager.instance!;
        screen.MobaKoInfo!.KoInfosToPlay.Add(new MobaKOInfo { killDesc = "Take a seat" });
        host.Run(1);
        var before = Seen();
        screen.bossWarning!.ShowWarning(2);
        host.Run(1);
        var during = Seen();
        host.Run(2.5f);

        Assert.Equal(("Take a seat", "Here comes trouble", "Take a seat"), (before, during, Seen()));

        // Bands at an alpha of 0.1 or less are left out, and two visible at once would be joined
        // by a slash and fail the comparison.
        string Seen() => string.Join(" / ", new SceneObject[] { screen.MobaKoInfo!.Object, screen.bossWarning!.Object }
            .Where(static band => band.GetComponent<Widget>() is { Alpha: > 0.1f }).SelectMany(static band => band.GetComponentsBelow<Label>()).Select(static label => label.Text));
    }
}
