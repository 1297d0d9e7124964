/*
 * Holds what the page of stamps displays, apart from the view model that decides it.
 * UIDaySigninViewModel fills the lists when a month is loaded, then sets the flags of stamps and
 * boxes again after each change. Clicks travel the other way: the contexts pass themselves to the
 * Clicked action that the view model gave them.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The page of stamps.</summary>
public sealed class UIDaySigninContext : DataContext
{
    /// <summary>
    /// The order matters: an item's index is its place among the month's stamps, and Refresh
    /// compares it with the number of stamps.
    /// </summary>
    public DataList<UIDaySigninItemContext> Items { get; } = [];

    public DataList<UIDaySigninBoxItemContext> Boxes { get; } = [];

    public DataList<UIDaySignHeroSkillContext> HeroSkills { get; } = [];

    public DataProperty<string> HeroNameProperty { get; } = new("");

    public DataProperty<string> HeroTypeSpriteProperty { get; } = new("0");

    public string HeroName { get => HeroNameProperty.Value; set => HeroNameProperty.Value = value; }

    public string HeroTypeSprite { get => HeroTypeSpriteProperty.Value; set => HeroTypeSpriteProperty.Value = value; }
}

/// <summary>A stamp of the month, with its reward.</summary>
public sealed class UIDaySigninItemContext(ItemData reward) : DataContext
{
    /// <summary>
    /// The value of SignEffectProperty while the stamp can be had; otherwise it is 0.
    /// </summary>
    private const int TodaysLight = 2;

    public readonly ItemData RawData = reward;

    public Action<UIDaySigninItemContext>? Clicked;

    public DataProperty<string> IconAtlasNameProperty { get; } = new(reward.Node.icon_atlas ?? "");

    public DataProperty<string> IconSpriteNameProperty { get; } = new(reward.IconName);

    public DataProperty<string> SpriteNameProperty { get; } = new(ItemData.GetFrameByGradeType(reward.GradeTYPE));

    /// <summary>
    /// The plain count from the table. Doubling for VIPs is only announced by the properties below;
    /// Stamps.GiftOf applies it when the stamp is made.
    /// </summary>
    public DataProperty<int> CountProperty { get; } = new(reward.Count);

    public DataProperty<bool> HasSoulStoneProperty { get; } = new(reward.Node.types == (int)ItemType.SoulStone);

    public DataProperty<bool> IsVIPDoubleProperty { get; } = new();

    public DataProperty<string> viplevelProperty { get; } = new("");

    public DataProperty<string> vipdoublenumProperty { get; } = new("");

    public DataProperty<bool> IsSignedProperty { get; } = new();

    public DataProperty<bool> CanSignProperty { get; } = new();

    public DataProperty<int> SignEffectProperty { get; } = new();

    public DataProperty<bool> NeedReSignProperty { get; } = new();

    /// <summary>The stamp is there.</summary>
    public bool IsSigned { get => IsSignedProperty.Value; set => IsSignedProperty.Value = value; }

    /// <summary>It is today's, and not there yet.</summary>
    public bool CanSign
    {
        get => CanSignProperty.Value;
        // Both values change together. Setting CanSignProperty alone would leave the light as it
        // was.
        set => (CanSignProperty.Value, SignEffectProperty.Value) = (value, value ? TodaysLight : 0);
    }

    /// <summary>It can be made up for.</summary>
    public bool NeedReSign { get => NeedReSignProperty.Value; set => NeedReSignProperty.Value = value; }

    public void OnSigninClicked() => Clicked?.Invoke(this);
}

/// <summary>A box that enough stamps open.</summary>
public sealed class UIDaySigninBoxItemContext(int number, ItemData reward) : DataContext
{
    /// <summary>From 1 on.</summary>
    public readonly int AccumCount = number;

    /// <summary>
    /// Kept so that a click can show the contents, and so that the same reward is shown once the
    /// box is opened.
    /// </summary>
    public readonly ItemData RawData = reward;

    public Action<UIDaySigninBoxItemContext>? Clicked;

    public DataProperty<string> DayProperty { get; } = new("");

    public DataProperty<bool> IsOpenProperty { get; } = new();

    /// <summary>
    /// Refresh sets this only for a box that is still closed and has enough stamps; a click clears
    /// it while the request runs.
    /// </summary>
    public DataProperty<bool> CanOpenProperty { get; } = new();

    /// <summary>How many stamps it takes.</summary>
    public string Day { get => DayProperty.Value; set => DayProperty.Value = value; }

    public bool IsOpen { get => IsOpenProperty.Value; set => IsOpenProperty.Value = value; }

    public bool CanOpen { get => CanOpenProperty.Value; set => CanOpenProperty.Value = value; }

    public void OnClicked() => Clicked?.Invoke(this);
}

/// <summary>A skill of the month's hero.</summary>
public sealed class UIDaySignHeroSkillContext(string icon, Action clicked) : DataContext
{
    /// <summary>
    /// The action given beside the icon already knows the hero and the skill's place, so the click
    /// passes nothing on.
    /// </summary>
    public DataProperty<string> SkillIconNameProperty { get; } = new(icon);

    public void OnHeroSkillClicked() => clicked();
}
