/*
 * Carries the state of the enchanting view and of the stones offered in it. Each value lives in a
 * DataProperty that the view binds to, and a plain property of the same name reads and writes it,
 * so writing the short one is enough to change what is bound. Clicks go the other way: the public
 * methods call delegates that the owner of the context has to assign. EnchantmentContext computes
 * nothing itself, while EquipEnchantItemContext fills its icon, frame and count from the stone
 * written to Data.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the view for enchanting binds to.</summary>
public sealed class EnchantmentContext : DataContext
{
    /// <summary>
    /// The three commands with a sender get this context, so one handler can read the state from
    /// it. Any of them may stay null, and its button then does nothing.
    /// </summary>
    public OnBtnClickedDelegate? m_OnGoToForgeBtnClicked;
    public OnBtnClickedDelegate? m_ConfirmEnchantmentBtnClicked;
    public OnBtnClickedDelegate? m_OnApproachOfAchievingBtnClicked;
    /// <summary>
    /// Unlike the commands above it takes no sender; InitEquipmentSite calls it.
    /// </summary>
    public Action? m_InitEquipmentSite;

    public DataProperty<int> CheckTypeProperty { get; } = new();

    /// <summary>
    /// The flags for having and not having are stored apart, and none is derived from another.
    /// Whoever writes HaveEnchantmentType has to write NotHaveEnchantmentType as well, or the view
    /// may show both states or neither.
    /// </summary>
    public DataProperty<bool> NotHaveEnchantmentLeftProperty { get; } = new();

    public DataProperty<bool> NotHaveEnchantmentRightProperty { get; } = new();

    public DataProperty<bool> NotHaveEnchantmentTypeProperty { get; } = new();

    public DataProperty<bool> HaveEnchantmentTypeProperty { get; } = new();

    public DataProperty<bool> HaveEnchantmentProperty { get; } = new();

    public DataProperty<bool> SelectEnchantmentProperty { get; } = new();

    public DataProperty<string?> HeroNameLabelProperty { get; } = new();

    public DataProperty<string?> TitleLabelProperty { get; } = new();

    /// <summary>
    /// The Now values and the Next values are two separate sets of icon, name and attributes.
    /// Writing one set leaves the other, so a change of place or stone has to renew or empty each
    /// that no longer holds.
    /// </summary>
    public DataProperty<string?> NowEnchantmentIconProperty { get; } = new();

    public DataProperty<string?> NowNameLabelProperty { get; } = new();

    public DataProperty<string?> NowAttributeLabelProperty { get; } = new();

    public DataProperty<string?> NextEnchantmentIconProperty { get; } = new();

    public DataProperty<string?> NextNameLabelProperty { get; } = new();

    public DataProperty<string?> NextAttributeLabelProperty { get; } = new();

    /// <summary>
    /// A bare number, unlike the labels above: any colour or wording for the price has to come from
    /// the view.
    /// </summary>
    public DataProperty<int> GoldLabelProperty { get; } = new();

    public DataProperty<bool> ConfirmEnchantmentBtnDisableProperty { get; } = new();

    /// <summary>The hero's places.</summary>
    public DataList<EquipmentSiteItemContext> Items { get; } = [];

    /// <summary>The stones that fit the chosen place.</summary>
    public DataList<EquipEnchantItemContext> EnchantmentItems { get; } = [];

    /// <summary>1 when stones were left after the last enchantment.</summary>
    public int CheckType { get => CheckTypeProperty.Value; set => CheckTypeProperty.Value = value; }

    /// <summary>
    /// Goes straight to the bound property, as do the other short forms; code may use either name
    /// and finds the same value.
    /// </summary>
    public bool NotHaveEnchantmentLeft { get => NotHaveEnchantmentLeftProperty.Value; set =>
        NotHaveEnchantmentLeftProperty.Value = value; }

    public bool NotHaveEnchantmentRight { get => NotHaveEnchantmentRightProperty.Value; set =>
        NotHaveEnchantmentRightProperty.Value = value; }

    public bool NotHaveEnchantmentType { get => NotHaveEnchantmentTypeProperty.Value; set =>
        NotHaveEnchantmentTypeProperty.Value = value; }

    /// <summary>Some stone in the bag fits the place.</summary>
    public bool HaveEnchantmentType { get => HaveEnchantmentTypeProperty.Value; set => HaveEnchantmentTypeProperty.Value =
        value; }

    /// <summary>The place has a stone.</summary>
    public bool HaveEnchantment { get => HaveEnchantmentProperty.Value; set => HaveEnchantmentProperty.Value = value; }

    /// <summary>A stone is chosen.</summary>
    public bool SelectEnchantment { get => SelectEnchantmentProperty.Value; set => SelectEnchantmentProperty.Value = value; }

    public string? HeroNameLabel { get => HeroNameLabelProperty.Value; set => HeroNameLabelProperty.Value = value; }

    public string? TitleLabel { get => TitleLabelProperty.Value; set => TitleLabelProperty.Value = value; }

    public string? NowEnchantmentIcon { get => NowEnchantmentIconProperty.Value; set => NowEnchantmentIconProperty.Value =
        value; }

    public string? NowNameLabel { get => NowNameLabelProperty.Value; set => NowNameLabelProperty.Value = value; }

    public string? NowAttributeLabel { get => NowAttributeLabelProperty.Value; set => NowAttributeLabelProperty.Value = value; }

    public string? NextEnchantmentIcon { get => NextEnchantmentIconProperty.Value; set => NextEnchantmentIconProperty.Value =
        value; }

    public string? NextNameLabel { get => NextNameLabelProperty.Value; set => NextNameLabelProperty.Value = value; }

    public string? NextAttributeLabel { get => NextAttributeLabelProperty.Value; set => NextAttributeLabelProperty.Value =
        value; }

    public int GoldLabel { get => GoldLabelProperty.Value; set => GoldLabelProperty.Value = value; }

    /// <summary>The button that enchants can be used.</summary>
    public bool ConfirmEnchantmentBtnDisable
    {
        // Stored like the other flags and not worked out from the chosen stone or the gold, so it
        // has to be written again whenever one of them changes.
        get => ConfirmEnchantmentBtnDisableProperty.Value;
        set => ConfirmEnchantmentBtnDisableProperty.Value = value;
    }

    /// <summary>
    /// This and the methods below are what the view calls; they are safe to call before the
    /// delegates are assigned, as a null one is skipped.
    /// </summary>
    public void OnGoToForgeBtnClicked() => m_OnGoToForgeBtnClicked?.Invoke(this);

    public void ConfirmEnchantmentBtnClicked() => m_ConfirmEnchantmentBtnClicked?.Invoke(this);

    public void OnApproachOfAchievingBtnClicked() => m_OnApproachOfAchievingBtnClicked?.Invoke(this);

    public void InitEquipmentSite() => m_InitEquipmentSite?.Invoke();
}

/// <summary>A stone that fits.</summary>
public sealed class EquipEnchantItemContext : DataContext
{
    /// <summary>
    /// The store behind Data. Writing it directly leaves icon, frame and count as they were; write
    /// Data, or call RefreshData afterwards.
    /// </summary>
    public ItemData? mdata;
    /// <summary>
    /// Gets the whole row and not just the stone, so the handler can also move the mark IsShow.
    /// </summary>
    public Action<EquipEnchantItemContext>? m_OnEquipEnchantIconBtnClicked;

    public DataProperty<long> CountLabelProperty { get; } = new();

    /// <summary>
    /// Each row keeps its own mark and knows nothing of the others, so choosing one means clearing
    /// the former by hand.
    /// </summary>
    public DataProperty<bool> IsShowProperty { get; } = new();

    public DataProperty<string?> EquipEnchantFrameIconProperty { get; } = new();

    public DataProperty<string?> EquipEnchantIconProperty { get; } = new();

    public DataProperty<string?> EquipEnchantIconAltasProperty { get; } = new();

    public ItemData? Data
    {
        get => mdata;
        set
        {
            // Stored before the refresh, which reads the field and takes no argument.
            mdata = value;
            RefreshData();
        }
    }

    public long CountLabel { get => CountLabelProperty.Value; set => CountLabelProperty.Value = value; }

    /// <summary>It is the chosen one.</summary>
    public bool IsShow { get => IsShowProperty.Value; set => IsShowProperty.Value = value; }

    public string? EquipEnchantFrameIcon { get => EquipEnchantFrameIconProperty.Value; set =>
        EquipEnchantFrameIconProperty.Value = value; }

    public string? EquipEnchantIcon { get => EquipEnchantIconProperty.Value; set => EquipEnchantIconProperty.Value = value; }

    public string? EquipEnchantIconAltas { get => EquipEnchantIconAltasProperty.Value; set =>
        EquipEnchantIconAltasProperty.Value = value; }

    /// <summary>
    /// Copies the stone's values at this moment. The count doesn't follow by itself: if a stone
    /// goes from 3 to 2, CountLabel stays 3 until this is called or Data is written again.
    /// </summary>
    public void RefreshData()
    {
        // With null the row keeps the picture and count of the former stone; it isn't emptied.
        if (mdata is not { } stone)
            return;
        (EquipEnchantIconAltas, EquipEnchantIcon) = (stone.Node.icon_atlas, stone.Node.icon_name);
        (EquipEnchantFrameIcon, CountLabel) = (stone.GradIconName, stone.Count);
    }

    /// <summary>
    /// Does nothing until a handler is assigned; choosing the stone is left to that handler.
    /// </summary>
    public void OnEquipEnchantIconBtnClicked() => m_OnEquipEnchantIconBtnClicked?.Invoke(this);
}

/// <summary>The row of a stone.</summary>
public sealed class EquipEnchantItemModel : ContextView<EquipEnchantItemContext>;
