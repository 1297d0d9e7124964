using Harbour.Engine;

namespace Harbour.Game;

// The badges on the tabs: what the hero can gain right now.
public sealed partial class UI_HeroDetaill
{
    /// <summary>The badges lie over the tabs: level, stars, grade.</summary>
    private SceneObject redObj;
    private SceneObject[] redArr = [];

    /// <summary>From one tab to the next.</summary>
    private const float TabHeight = 72;

    /// <summary>Which tab each badge belongs to.</summary>
    private static readonly int[] BadgeTabs = [1, 2, 4];

    private readonly List<float> badgeHeights = [];

    /// <summary>Who is new sees only the ways to grow that are open, with their plates and badges.</summary>
    private void LeaveOutClosed()
    {
        detailsTab.LeaveOut(IsAway);
        var away = Enumerable.Range(0, Functions.Length).Count(IsAway);
        for (var i = 0; i < Functions.Length; i++)
            Object.Find($"TabPlate{i + 1}")!.Active = i < Functions.Length - away;
        if (badgeHeights.Count == 0)
            badgeHeights.AddRange(redArr.Select(static badge => badge.LocalPosition.Y));
        foreach (var (i, badge) in redArr.Index())
            badge.LocalPosition = badge.LocalPosition with { Y = badgeHeights[i] + Enumerable.Range(0, BadgeTabs[i]).Count(IsAway)
                * TabHeight };

        static bool IsAway(int tab) => UI_Setting.IsQuiet && Functions[tab] != 0 && !CityWays.IsOpen(Functions[tab]);
    }

    public void ShowRedPoint()
    {
        var own = Global.selectHero is { isHas: true } selected ? Player.GetHeroDataByID(selected.id) : null;
        redObj.Active = own != null;
        if (own == null)
            return;
        var (level, star, grade) = HeroNews.Of(own);
        bool[] news = [level, star, grade];
        // Where only one dot may shine, it is that of the page that is open, if there is something to do.
        var here = UI_Setting.IsQuiet ? Array.IndexOf(BadgeTabs, _index) : -1;
        foreach (var (i, badge) in redArr.Index())
            badge.Active = news[i] && (i == here || here < 0 || !news[here]);
        HeroNews.Look();
    }
}
