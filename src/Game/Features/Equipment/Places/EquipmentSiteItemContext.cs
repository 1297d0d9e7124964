/*
 * Holds what a row shows of one place for gear: frame, worn item, level, enchantment stone and
 * gems. Writing Data is what fills it: the setter passes the place to Refresh, which turns ids and
 * levels into icon names and texts. The marks for being chosen, for being able to grow and for
 * shining are not derived from Data; the views that own the rows set them. A click goes out
 * through OnEquipSiteItemClicked with the row itself as the sender, which is how those views know
 * which place was meant.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One of a hero's places for gear, as the rows of the gear views show it.</summary>
public sealed class EquipmentSiteItemContext : DataContext
{
    /// <summary>Gems show once a place has all its slots.</summary>
    private const int GemSlots = 4;

    /// <summary>The place was clicked.</summary>
    public OnItemClickedDelegate? OnEquipSiteItemClicked;

    public delegate void OnItemClickedDelegate(object? sender);

    /// <summary>
    /// The DataProperty objects hold the values; the plain properties further down only read and
    /// write through them, so there is no second copy to keep in step.
    /// </summary>
    public DataProperty<string?> PlusIconProperty { get; } = new();

    public DataProperty<string?> EquipFrameIconProperty { get; } = new();

    public DataProperty<string?> EquipIconProperty { get; } = new();

    public DataProperty<string?> ItemIconAltasProperty { get; } = new();

    public DataProperty<string?> IntensifyLevelLabelProperty { get; } = new();

    public DataProperty<string?> EnchantmentStoneIconProperty { get; } = new();

    public DataProperty<bool> SelectIconIsShowProperty { get; } = new();

    public DataProperty<bool> IsShowProperty { get; } = new();

    public DataProperty<string?> GemIcon1Property { get; } = new();

    public DataProperty<string?> GemIcon2Property { get; } = new();

    public DataProperty<string?> GemIcon3Property { get; } = new();

    public DataProperty<string?> GemIcon4Property { get; } = new();

    public DataProperty<string?> EquipSiteDesProperty { get; } = new();

    public DataProperty<bool> EffctIsShowProperty { get; } = new();

    /// <summary>The place. Writing it shows it as it is now; it doesn't tell by itself when it changes.</summary>
    public EquipData? Data
    {
        get;
        set
        {
            // Refreshes even when the same object is written again, which is how a place changed
            // in between gets redrawn. Null is stored, but the row keeps its last look.
            field = value;
            if (value != null)
                Refresh(value);
        }
    }

    /// <summary>The sign that something can be put on here.</summary>
    public string? PlusIcon { get => PlusIconProperty.Value; set => PlusIconProperty.Value = value; }

    public string? EquipFrameIcon { get => EquipFrameIconProperty.Value; set => EquipFrameIconProperty.Value = value; }

    public string? EquipIcon { get => EquipIconProperty.Value; set => EquipIconProperty.Value = value; }

    public string? ItemIconAltas { get => ItemIconAltasProperty.Value; set => ItemIconAltasProperty.Value = value; }

    public string? IntensifyLevelLabel { get => IntensifyLevelLabelProperty.Value; set => IntensifyLevelLabelProperty.Value =
        value; }

    public string? EnchantmentStoneIcon { get => EnchantmentStoneIconProperty.Value; set => EnchantmentStoneIconProperty.Value =
        value; }

    /// <summary>
    /// The row doesn't clear this on the others; the view unmarks the old row before it marks a new
    /// one.
    /// </summary>
    public bool SelectIconIsShow { get => SelectIconIsShowProperty.Value; set => SelectIconIsShowProperty.Value = value; }

    /// <summary>The place can be strengthened now.</summary>
    public bool IsShow { get => IsShowProperty.Value; set => IsShowProperty.Value = value; }

    public string? GemIcon1 { get => GemIcon1Property.Value; set => GemIcon1Property.Value = value; }

    public string? GemIcon2 { get => GemIcon2Property.Value; set => GemIcon2Property.Value = value; }

    public string? GemIcon3 { get => GemIcon3Property.Value; set => GemIcon3Property.Value = value; }

    public string? GemIcon4 { get => GemIcon4Property.Value; set => GemIcon4Property.Value = value; }

    public string? EquipSiteDes { get => EquipSiteDesProperty.Value; set => EquipSiteDesProperty.Value = value; }

    /// <summary>The place shines: it has just changed.</summary>
    public bool EffctIsShow { get => EffctIsShowProperty.Value; set => EffctIsShowProperty.Value = value; }

    public void OnItemClicked()
    {
        // The handler runs before the click is reported, so the report reads Data as the handler
        // left it.
        OnEquipSiteItemClicked?.Invoke(this);
        BuriedPointMgr.BuriedPointCall(ModuleType.Equip, ModuleInstructType.EquipTabCli_SwitchToEquip, true,
            $"equipIndex: {Data?.EquipSiteId}");
    }

    /// <summary>Lets the place shine anew.</summary>
    internal void Shine() => (EffctIsShow, EffctIsShow) = (false, true);

    /// <summary>
    /// An id of 0 marks an empty slot, which gives no icon.
    /// </summary>
    private static string? IconOf(ItemData gem) => gem.Id != 0 ? gem.IconName : null;

    /// <summary>
    /// Starts from the look of a bare place and then overwrites it with the worn item, if there is
    /// one.
    /// </summary>
    private void Refresh(EquipData place)
    {
        (EquipFrameIcon, EquipIcon) = (place.frameIcon, null);
        // The worn item's own frame replaces the one of the place set just above, so the order
        // matters.
        if (place.EquipId != 0 && place.EquipItemData is { } worn)
            (ItemIconAltas, EquipFrameIcon, EquipIcon, PlusIcon) =
                (worn.Node.icon_atlas, worn.GradIconName, worn.Node.icon_name, null);
        // The place knows only the id of its stone, so an ItemData is made just to read the icon's
        // name.
        EnchantmentStoneIcon = place.EnchantmentId != 0 ? new ItemData(place.EnchantmentId).Node.icon_name : null;
        // Level 0 gives a single space and level 3 gives "+3".
        IntensifyLevelLabel = place.IntensifyLevel < 1 ? " " : $"+{place.IntensifyLevel}";
        // The gems are read at 1 to 4 below, so all four have to be there before the first is
        // touched.
        if (place.gemSite.Count < GemSlots)
            return;
        GemIcon1 = IconOf(place.gemSite[1]);
        GemIcon2 = IconOf(place.gemSite[2]);
        GemIcon3 = IconOf(place.gemSite[3]);
        GemIcon4 = IconOf(place.gemSite[4]);
    }
}

/// <summary>A groove for a gem. Nothing is shown of it.</summary>
public sealed class EquipGrooveItemContext : DataContext;
