using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero to choose for a line-up: a tap or a drag takes them in, another tap out again.</summary>
public class EmbattleListItem : Component
{
    private const string Heads = "UIHeroHead";

    /// <summary>The player wants them in, or out.</summary>
    [NotContent] public Action<EmbattleListItem, bool>? OnClickItem;

    public Sprite border;
    public GUISingleButton icon;
    public Label? heroName;
    public Label lvl;

    /// <summary>Marks who is in the line-up.</summary>
    public Sprite play;
    public Grid grid;

    /// <summary>Covers who has fought here already.</summary>
    public SceneObject? mask;
    public Sprite? deadSprite;
    public Label? deadLabel;

    public List<SceneObject> star = [];

    [NotContent] public HeroData? heroData;

    public virtual void RefreshItemUI(HeroData hero)
    {
        heroData = hero;
        SetPlay(hero.isPlay);
        border.SpriteName = GoodsDataOperation.Instance.GetFrameByGrade(hero.grade);
        lvl.Text = hero.lvl.ToString(CultureInfo.InvariantCulture);
        if (hero.heroSkin is { } skin)
            (icon.AtlasName, icon.spriteName) = (ResourceManager.Instance.GetUIAtlas(Heads), skin.iconName);
        for (var i = 0; i < star.Count; i++)
            star[i].Active = i < hero.star;
        grid.LayOut();
    }

    public void SetPlay(bool playing)
    {
        play.Object.Active = playing;
        if (heroData != null)
            heroData.isPlay = playing;
    }

    /// <summary>They can't come now, for this reason.</summary>
    public void SetUsed(string? reason)
    {
        var isUsed = reason != null;
        if (deadLabel != null && isUsed)
            deadLabel.Text = reason!;
        if (mask != null)
            mask.Active = !isUsed;
        if (deadSprite != null)
            deadSprite.Object.Active = isUsed;
    }

    public virtual void OnIconClick()
    {
        if (heroData != null)
            OnClickItem?.Invoke(this, !heroData.isPlay);
    }

    protected override void OnStarted() => icon.onClick = OnIconClick;
}
