/*
 * Presents one row of the item tables through bindable texts. SetUI turns the row into strings and
 * writes them to the context's plain properties, which pass them on to the DataProperty objects
 * that a template can bind to. The created view also puts itself into a static field, through
 * which other code can reach it. The hint at the end adds only an empty context to the common
 * view.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a row of the tables says about a piece of gear.</summary>
public sealed class EquipInfoContext : DataContext
{
    public Action? m_BackClick;

    /// <summary>
    /// Each text comes as a DataProperty for binding and a plain property that reads and writes its
    /// Value. Write through either of them, as there is no second copy to keep in step.
    /// </summary>
    public DataProperty<string?> ProfessionProperty { get; } = new();

    public DataProperty<string?> InCommonProperty { get; } = new();

    public DataProperty<string?> PartProperty { get; } = new();

    public DataProperty<string?> levelInfoProperty { get; } = new();

    public DataProperty<string?> SuitPropertiesProperty { get; } = new();

    public DataProperty<string?> ItemPropertiesProperty { get; } = new();

    public DataProperty<string?> SuitCountProperty { get; } = new();

    public DataProperty<string?> IconProperty { get; } = new();

    public DataProperty<string?> WeaponNameProperty { get; } = new();

    public DataProperty<string?> GradeInfoProperty { get; } = new();

    public string? Profession { get => ProfessionProperty.Value; set => ProfessionProperty.Value = value; }

    public string? InCommon { get => InCommonProperty.Value; set => InCommonProperty.Value = value; }

    public string? Part { get => PartProperty.Value; set => PartProperty.Value = value; }

    public string? levelInfo { get => levelInfoProperty.Value; set => levelInfoProperty.Value = value; }

    public string? SuitProperties { get => SuitPropertiesProperty.Value; set => SuitPropertiesProperty.Value = value; }

    public string? ItemProperties { get => ItemPropertiesProperty.Value; set => ItemPropertiesProperty.Value = value; }

    public string? SuitCount { get => SuitCountProperty.Value; set => SuitCountProperty.Value = value; }

    public string? Icon { get => IconProperty.Value; set => IconProperty.Value = value; }

    public string? WeaponName { get => WeaponNameProperty.Value; set => WeaponNameProperty.Value = value; }

    public string? GradeInfo { get => GradeInfoProperty.Value; set => GradeInfoProperty.Value = value; }

    /// <summary>
    /// Does nothing while no handler is set.
    /// </summary>
    public void BackClick() => m_BackClick?.Invoke();
}

/// <summary>Shows a row of the tables about a piece of gear.</summary>
public sealed class EquipInfoModel : ContextView<EquipInfoContext>
{
    /// <summary>
    /// The text id for place 1; the other places follow it without gaps.
    /// </summary>
    private const int FirstPart = 101415;
    private const int Parts = 6;

    public static EquipInfoModel? instance;

    public void SetUI(ItemNodeState row)
    {
        // Empty texts are left out, and each one kept gets three blanks and a line break: "A",
        // null and "C" become two lines. With no text at all the result is an empty string.
        m_Context.SuitProperties = string.Concat(new[] { row._describe2, row._describe3, row._describe4 }
            .Where(static gift => !string.IsNullOrEmpty(gift)).Select(static gift => gift + "   \n"));
        // Sprite and atlas travel in one string, parted by a dollar sign, the same form as the
        // icons in EquipListPanelModel.
        m_Context.Icon = $"{row.icon_name}${row.icon_atlas}";
        m_Context.levelInfo = $"{row.props_lv}";
        m_Context.Part = GetPartStr(row.place);
        // Every call replaces the handler with one that does nothing, so a handler of one's own
        // has to be set after SetUI.
        m_Context.m_BackClick = static () => { };
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // The view created last takes the field over from any earlier one.
        instance = this;
    }

    /// <summary>
    /// Place 1 gives text 101415 and place 6 gives 101420; anything outside that range gives an
    /// empty string. These ids differ from those used by EquipBagModel.GetInfo, so a change to one
    /// does not reach the other.
    /// </summary>
    private static string GetPartStr(int place) => place is >= 1 and <= Parts ? TI18N.GetLang(FirstPart - 1 + place) : "";
}

/// <summary>A hint with texts of its own.</summary>
public sealed class EquipItemInfoTips : ContextView<EquipItemInfoTips.EquipItemInfoContext>
{
    /// <summary>Nothing of it changes.</summary>
    public sealed class EquipItemInfoContext : DataContext;
}
