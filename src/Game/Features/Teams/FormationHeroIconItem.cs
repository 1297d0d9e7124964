/*
 * Draws one place of a line-up and reports clicks on it. RefreshUI stores the hero in heroData,
 * and ChangeSubscript and the click handlers read it from there, so the hero has to be set before
 * the mark is chosen. The lock's active state is shared too: SetPlus looks at it on each call.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

/// <summary>A place in a line-up: a hero, a plus for whoever may still come, or a lock.</summary>
public sealed class FormationHeroIconItem : Component
{
    public enum HeroPlayedType { ZhaoHuan, ChuZhan, ZhuZhan }

    private const string Heads = "UIHeroHead";
    private const string City = "UIMajorCity";

    [NotContent] public Action<HeroData?>? OnClickFormationHeroIconItem;
    public Sprite mainBorder, subscript, plusSprite;
    public SceneObject icon;
    public Sprite? @lock, mainPlay;

    /// <summary>Is held to choose what a called hero brings.</summary>
    public SceneObject? iconEvent;
    public Label? lockLabel;
    public Label lvlLabel;
    public Grid grid;

    /// <summary>The place is taken: by a hero, or by its lock.</summary>
    [NotContent] public bool isShow;
    [NotContent] public HeroData? heroData;
    [NotContent] public HeroPlayedType playedType;

    public void RefreshUI(HeroData? hero, bool enableClick)
    {
        // A hero with id 0 counts as nobody, so the rest of the class only has to test heroData
        // for null.
        heroData = hero is { id: not 0 } ? hero : null;
        var isThere = heroData != null;
        icon.Active = subscript.Object.Active = lvlLabel.Object.Active = grid.Object.Active = isThere;
        isShow = isThere || (@lock != null && @lock.Object.Active);
        SetPlus(!isThere);
        if (heroData is not { } who)
        {
            mainBorder.SpriteName = "hui";
            return;
        }

        SetLock(false);
        if (who.heroSkin is { } skin)
        {
            var head = icon.GetComponent<Sprite>()!;
            head.Atlas = ResourceManager.Instance.GetUIAtlas(Heads);
            head.SpriteName = skin.iconName;
        }

        lvlLabel.Text = ItemHeroList.LevelText(who.lvl);
        mainBorder.SpriteName = GoodsDataOperation.Instance.GetFrameByGrade(who.grade);
        // The first who.star children light up: with 3 stars, children 0, 1 and 2 are active.
        // LayOut follows so that the grid is arranged for the new set.
        foreach (var (i, star) in grid.Object.Children.Index())
            star.Active = i < who.star;
        grid.LayOut();
    }

    /// <summary>
    /// Leaves the plus untouched, so call SetPlus afterwards if it has to follow the lock. Without
    /// a lock sprite nothing changes, isShow included.
    /// </summary>
    public void SetLock(bool show)
    {
        if (@lock == null)
            return;
        @lock.Object.Active = isShow = show;
    }

    /// <summary>A locked place never shows its plus.</summary>
    public void SetPlus(bool show) => plusSprite.Object.Active = show && (@lock == null || !@lock.Object.Active);

    /// <summary>Marks whoever fights from the start, is called later, or leads.</summary>
    public void ChangeSubscript(bool typeIsKM, bool isEnable, bool isZhan)
    {
        subscript.Object.Active = isEnable && heroData != null;
        // When typeIsKM is false, isZhan has no say. With typeIsKM true and isZhan false, a hero
        // whose summonHeroSkillIndex is 2 gets "bz_no2", and an empty place "hero_zhao".
        playedType = !typeIsKM ? HeroPlayedType.ZhuZhan : isZhan ? HeroPlayedType.ChuZhan : HeroPlayedType.ZhaoHuan;
        subscript.Atlas = ResourceManager.Instance.GetUIAtlas(typeIsKM ? Heads : City);
        subscript.SpriteName = playedType switch
        {
            HeroPlayedType.ZhuZhan => "zhu",
            HeroPlayedType.ChuZhan => "hero_zhan",
            _ => heroData is { } hero ? $"bz_no{hero.summonHeroSkillIndex}" : "hero_zhao",
        };
    }

    protected override void OnStarted()
    {
        Listen(mainBorder.Alive()?.Object);
        Listen(icon);
        Listen(plusSprite.Alive()?.Object);
    }

    private void Listen(SceneObject? part)
    {
        // The handler reads heroData at the click, so a later RefreshUI needs no new hookup; an
        // empty place reports null.
        if (part.Alive()?.GetComponent<GUISingleButton>() is { } button)
            button.onClick = () => OnClickFormationHeroIconItem?.Invoke(heroData);
    }
}
