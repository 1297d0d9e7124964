/*
 * Draws one hero of a line-up: Info keeps the entry and fills portrait, frame, level and stars,
 * and OnShow draws the kept entry again.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A hero of another player's line-up.</summary>
public sealed class RankListItemTipsHero : GUISingleItemList
{
    public Sprite icon, iconFrame;
    public Label levelLab;
    public Grid grid;
    public Sprite? lvBg;

    private RankItemTipsData? vo;

    public override void Info(object? obj)
    {
        vo = obj as RankItemTipsData;
        // A null entry, one of another type or one with id 0 hides the cell, and nothing else is
        // touched.
        Object.Active = vo is { id: not 0 };
        if (vo is not { id: not 0 } hero)
            return;
        if (GameLibrary.GetDefaultHeroSkin(DatasManager.Instance.GetData<HeroPbData>(hero.iconId)) is { } skin)
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        iconFrame.SpriteName = GoodsDataOperation.Instance.GetFrameByGrade(hero.grade);
        levelLab.Text = hero.lv.ToString(CultureInfo.InvariantCulture);
        if (lvBg != null)
            lvBg.Object.Active = true;
        // With 3 stars, children 0 to 2 are lit and the rest put out; the grid is laid out
        // afterwards, once their states are settled.
        foreach (var (at, star) in grid.Object.Children.Index())
            star.Active = at < hero.star;
        grid.LayOut();
    }

    /// <summary>Shows the hero anew, and tells the place in the line-up.</summary>
    public int OnShow()
    {
        Info(vo);
        return vo?.id ?? 0;
    }
}
