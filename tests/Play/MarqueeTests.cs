/*
 * Feeds notices to CMarqueeHandle and runs frames until the strip has shown them. What opt3 holds
 * decides the order, and the current scene decides whether the strip may open at all, so the
 * constructor starts in the city.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>The strip on which news run by.</summary>
public sealed class MarqueeTests : IDisposable
{
    private readonly Host host = TestGame.Start();

    public MarqueeTests()
    {
        UiRoot.Make();
        new SceneObject("Game").AddComponent<Game.Game>();
        SceneManage.Instance.SetCurrentScene(EnumSceneID.UI_MajorCity01);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Calls_come_before_news_each_goes_by_once_and_then_the_strip_closes()
    {
        foreach (var (queue, text) in new[] { (3, "The gate shuts at ten."), (9, "Nobody has this queue."), (3, "Soup."), (1, "[b]Whose umbrella?") })
            CMarqueeHandle.Play(new MarqueeData { opt3 = queue, user1 = text, user2 = "Oona" });
        var shown = new List<string>();
        Assert.True(host.RunUntil(() =>
        {
            // Looks once per check and adds a text only when it differs from the last one, since a
            // notice stays up for many frames.
            if (Control.GetUIObject(UIPanelID.UIMarquee).Alive()?.GetComponent<UIMarquee>() is { isPlay: true } strip && Label.Printed(strip.m_Label.Text) is var text && shown.LastOrDefault() != text)
                shown.Add(text);
            // Waits for at least one text, because the panel is also absent before it first opens.
            return shown.Count > 0 && Control.GetUIObject(UIPanelID.UIMarquee) == null;
        }, 120));
        // Queue 1 overtakes the rest though it came last, the two of queue 3 keep their order, and
        // 9 follows. The [b] must be printed as plain characters.
        Assert.Equal(["Oona: [b]Whose umbrella?", "The gate shuts at ten.", "Soup.", "Nobody has this queue."], shown);
    }

    [Fact]
    public void In_a_fight_news_wait_for_the_way_back()
    {
        SceneManage.Instance.SetCurrentScene(EnumSceneID.Juedouchang);
        CMarqueeHandle.Play(new MarqueeData { opt3 = 3, user1 = "First" });
        host.Run(0.5f);
        Assert.Null(Control.GetUIObject(UIPanelID.UIMarquee));
        SceneManage.Instance.SetCurrentScene(EnumSceneID.UI_MajorCity01);
        CMarqueeHandle.Play(new MarqueeData { opt3 = 3, user1 = "Second" });
        host.Run(0.5f);
        // The notice from the fight was kept, so it is shown ahead of the one sent in the city.
        Assert.Equal("First", Control.GetUIObject(UIPanelID.UIMarquee)!.GetComponent<UIMarquee>()!.m_Label.Text);
    }
}
