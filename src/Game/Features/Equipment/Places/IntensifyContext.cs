using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the view for strengthening binds to.</summary>
public sealed class IntensifyContext : DataContext
{
    public OnBtnClickedDelegate? m_OnIntensifyAttributeAddClicked;
    public Action? m_InitEquipmentSite;

    /// <summary>The hero's places.</summary>
    public DataList<EquipmentSiteItemContext> Items { get; } = [];

    /// <summary>What the next level of the chosen place takes beside gold.</summary>
    public DataList<MaterialsIntensifyItemContext> MaterialsItems { get; } = [];

    public void IntensifyAttributeAddBtnClicked() => m_OnIntensifyAttributeAddClicked?.Invoke(this);

    public void InitEquipmentSite() => m_InitEquipmentSite?.Invoke();
}

/// <summary>A material, how many there are and how many it takes.</summary>
public sealed class MaterialsIntensifyItemContext : DataContext
{
    public DataProperty<string?> MaterialsFrameIconProperty { get; } = new();

    public DataProperty<string?> MaterialsIconProperty { get; } = new();

    public DataProperty<string?> MaterialsIconAtlasProperty { get; } = new();

    public DataProperty<string?> CountTextProperty { get; } = new();

    public string? MaterialsFrameIcon { get => MaterialsFrameIconProperty.Value; set => MaterialsFrameIconProperty.Value =
        value; }

    public string? MaterialsIcon { get => MaterialsIconProperty.Value; set => MaterialsIconProperty.Value = value; }

    public string? MaterialsIconAtlas { get => MaterialsIconAtlasProperty.Value; set => MaterialsIconAtlasProperty.Value =
        value; }

    public string? CountText { get => CountTextProperty.Value; set => CountTextProperty.Value = value; }
}

/// <summary>The row of a material.</summary>
public sealed class MaterialsIntensifyItemModel : ContextView<MaterialsIntensifyItemContext>;
