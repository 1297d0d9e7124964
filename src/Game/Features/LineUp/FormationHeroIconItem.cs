using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A place in a line-up: a hero, a plus for whoever may still come, or a lock.</summary>
public sealed class FormationHeroIconItem : Component
{
    public enum HeroPlayedType { ZhaoHuan, ChuZhan, ZhuZhan }

    private const string Heads = "UIHeroHead";
    private const int GlowSize = 52;
    private const string Effects = "Effect/Prefabs/UI/";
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

    /// <summary>Where the place lies in a formation.</summary>
    [NotContent] public FormationPointIndex pointIndex;

    private EffectView? glow;

    public void RefreshUI(HeroData? hero, bool enableClick)
    {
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

        lvlLabel.Text = who.lvl.ToString(CultureInfo.InvariantCulture);
        mainBorder.SpriteName = GoodsDataOperation.Instance.GetFrameByGrade(who.grade);
        foreach (var (i, star) in grid.Object.Children.Index())
            star.Active = i < who.star;
        grid.LayOut();
    }

    public bool IsLocked => @lock != null && @lock.Object.Active;

    public void SetLock(bool show)
    {
        if (@lock == null)
            return;
        @lock.Object.Active = isShow = show;
    }

    /// <summary>A locked place never shows its plus.</summary>
    public void SetPlus(bool show) => plusSprite.Object.Active = show && (@lock == null || !@lock.Object.Active);

    /// <summary>Marks whom the player leads through an expedition.</summary>
    public void SetMainPlay(bool show)
    {
        if (mainPlay != null)
            mainPlay.Object.Active = show;
    }

    /// <summary>Marks whoever fights from the start, is called later, or leads.</summary>
    public void ChangeSubscript(bool typeIsKM, bool isEnable, bool isZhan)
    {
        subscript.Object.Active = isEnable && heroData != null;
        playedType = !typeIsKM ? HeroPlayedType.ZhuZhan : isZhan ? HeroPlayedType.ChuZhan : HeroPlayedType.ZhaoHuan;
        subscript.Atlas = ResourceManager.Instance.GetUIAtlas(typeIsKM ? Heads : City);
        if (playedType == HeroPlayedType.ZhaoHuan)
            ZhaohuanHero();
        else
            subscript.SpriteName = playedType == HeroPlayedType.ZhuZhan ? "zhu" : "hero_zhan";
    }

    /// <summary>Marks the skill that a called hero brings.</summary>
    public void ZhaohuanHero() => subscript.SpriteName = heroData is { } hero ? $"bz_no{hero.summonHeroSkillIndex}" : "hero_zhao";

    /// <summary>The mark of the class instead.</summary>
    public void ShowClass()
    {
        if (heroData is not { } hero)
            return;
        subscript.Object.Active = true;
        (subscript.Atlas, subscript.SpriteName) =
            (ResourceManager.Instance.GetUIAtlas(FormationUtil.ClassIcons), FormationUtil.GetDescribeSpritName(hero));
    }

    protected override void OnStarted()
    {
        Listen(mainBorder.Alive()?.Object);
        Listen(icon);
        Listen(plusSprite.Alive()?.Object);
        if (iconEvent.Alive()?.GetComponent<TouchEventTrigger>() is { } hold)
            hold.onLongPressEvent = OnLongPress;
    }

    /// <summary>The class that the place asks for, if any: grey until somebody of it stands there, then it glows.</summary>
    public void ShowNeed(HeroDescribe type, bool isMet)
    {
        subscript.Object.Active = type != HeroDescribe.All;
        subscript.Grey = !isMet;
        (subscript.Atlas, subscript.SpriteName) =
            (ResourceManager.Instance.GetUIAtlas(FormationUtil.ClassIcons), FormationUtil.GetDescribeSpritName(type));
        if (glow == null)
        {
            glow = new SceneObject("Glow", subscript.Object).AddComponent<EffectView>();
            glow.Resize(GlowSize, GlowSize);
        }

        glow.Object.Active = isMet;
        glow.Effect = Effects + FormationUtil.GetformationMatchEffectName(type);
    }

    /// <summary>Lets the player choose what a called hero brings.</summary>
    private void OnLongPress()
    {
        if (heroData == null || playedType != HeroPlayedType.ZhaoHuan
            || UIEmbattle.instance.Alive()?.summonHeroSkillPanel.Alive() is not { } choice)
            return;
        TouchRouter.Touch.ClickRule = ClickRule.Never;
        choice.OnHeroChanged(this, heroData);
        SublineTaskManager.Instance.GoOn(9);
    }

    private void Listen(SceneObject? part)
    {
        if (part.Alive()?.GetComponent<GUISingleButton>() is { } button)
            button.onClick = () => OnClickFormationHeroIconItem?.Invoke(heroData);
    }
}
