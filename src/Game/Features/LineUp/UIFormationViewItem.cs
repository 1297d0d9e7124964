using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What stands at the feet of a figure on the stage: name, level, stars and the page of runes, which a tap changes.
/// </summary>
public sealed class UIFormationViewItem : Component
{
    /// <summary>The function that opens them.</summary>
    internal const int Runes = 44;

    private const int FullWidth = 176;
    private const int SmallWidth = 76;
    private const float FullTop = -68;
    private const float SmallTop = -54;

    /// <summary>The figure itself, to be dragged.</summary>
    public SceneObject DragSprite;

    public Label heroName;
    public Label lvl;
    public Grid grid;
    public SceneObject RuneBtn, RuneIcon;
    public Label RuneName, RuneLv;

    [NotContent] public HeroData? heroData;

    /// <summary>Where the figure is touched while it has its full size.</summary>
    private Vector3? touched;
    private bool isSmall;

    /// <summary>
    /// Follows the size of the figures. Small ones have room for a name and the level of their runes; their slots tell the rest.
    /// </summary>
    public void SetSize(float size)
    {
        isSmall = size < 1;
        touched ??= DragSprite.LocalPosition;
        (DragSprite.LocalPosition, DragSprite.LocalScale) = (touched.Value * size, new Vector3(size));
        RuneName.Object.Active = !isSmall;
        RuneBtn.GetComponent<Sprite>()!.Width = isSmall ? SmallWidth : FullWidth;
        var (icon, level) = isSmall ? (-18f, 30f) : (-67f, 76f);
        RuneIcon.LocalPosition = RuneIcon.LocalPosition with { X = icon };
        RuneLv.Object.LocalPosition = RuneLv.Object.LocalPosition with { X = level };
        RuneBtn.LocalPosition = RuneBtn.LocalPosition with { Y = isSmall ? SmallTop : FullTop };
    }

    public void RefreshHeroModul(HeroData? hero)
    {
        heroData = hero;
        heroName.Object.Active = hero != null;
        lvl.Object.Active = grid.Object.Active = hero != null && !isSmall;
        RuneBtn.Active = hero != null;
        if (hero == null)
            return;
        heroName.Text = hero.node?.name() ?? " ";
        lvl.Text = hero.lvl.ToString(CultureInfo.InvariantCulture);
        foreach (var (i, star) in grid.Object.Children.Index())
            star.Active = i < hero.star;
        grid.LayOut();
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
