using Harbour.Engine;

namespace Harbour.Game;

// The badges on the tabs: what the hero can gain right now.
public sealed partial class UI_HeroDetaill
{
    /// <summary>The badges lie over the tabs: level, stars, grade.</summary>
    private SceneObject redObj;
    private SceneObject[] redArr = [];

    public void ShowRedPoint()
    {
        var own = Global.selectHero is { isHas: true } selected ? Player.GetHeroDataByID(selected.id) : null;
        redObj.Active = own != null;
        if (own == null)
            return;
        (redArr[0].Active, redArr[1].Active, redArr[2].Active) = HeroNews.Of(own);
        HeroNews.Look();
    }
}
