using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What stands at the feet of a figure on the stage: name, level, stars and the page of runes, which a tap changes.</summary>
public sealed class UIFormationViewItem : Component
{
    /// <summary>The function that opens them.</summary>
    internal const int Runes = 44;

    /// <summary>The figure itself, to be dragged.</summary>
    public SceneObject DragSprite;

    public Label heroName;
    public Label? lvl;
    public Grid? grid;
    public SceneObject RuneBtn;
    public Label RuneName, RuneLv;

    [NotContent] public HeroData? heroData;

    public void RefreshHeroModul(HeroData? hero)
    {
        heroData = hero;
        heroName.Object.Active = hero != null;
        if (lvl != null)
            lvl.Object.Active = hero != null;
        if (grid != null)
            grid.Object.Active = hero != null;
        RuneBtn.Active = hero != null;
        if (hero == null)
            return;
        heroName.Text = hero.node?.name() ?? " ";
        if (lvl != null)
            lvl.Text = ItemHeroList.LevelText(hero.lvl);
        if (grid != null)
        {
            foreach (var (i, star) in grid.Object.Children.Index())
                star.Active = i < hero.star;
            grid.LayOut();
        }

        SetHeroRuneName();
    }

    /// <summary>The page of runes that the hero uses; none before runes are open.</summary>
    public void SetHeroRuneName()
    {
        RuneBtn.Active = heroData != null && (DataDefine.isSkipFunction || CityWays.IsOpen(Runes));
        if (heroData == null || !RuneBtn.Active)
            return;
        var page = InscriptionModel.Instance.datalist.Find(page => page.Id == heroData.runeId);
        RuneLv.Text = (page?.Level ?? 0).ToString(CultureInfo.InvariantCulture);
        if (page != null)
            RuneName.Text = page.Name;
    }

    protected override void OnStarted() => Notices.Of(RuneBtn).Click += _ => SelecteUseRune();

    /// <summary>Lets the player choose another page.</summary>
    private void SelecteUseRune()
    {
        if (heroData != null)
            CityWays.OpenBeside(UIPanelID.InscriptionPageListPanle, Inspector.Use, heroData.runeId, heroData);
    }
}
