/*
 * Lists the entries of one kind of equipment and remembers which kind was picked. SetUI reads
 * EquipBagModel.bagItems and makes a row context for each matching entry, with its values held in
 * bindable properties. The selection handler, attached once in OnCreated, turns the chosen row
 * into bagItem. The rows are a snapshot, so SetUI has to run again after the server's list was
 * replaced.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Pieces of one kind that one hero wears, or that nobody does.</summary>
public sealed class EquipListItemContext : DataContext
{
    /// <summary>
    /// The plain properties further down read and write these objects, so setting one of them is
    /// enough to change the bound value.
    /// </summary>
    public DataProperty<long> ItemIdProperty { get; } = new();

    public DataProperty<long> ItemNumProperty { get; } = new();

    public DataProperty<string?> ItemNameProperty { get; } = new();

    public DataProperty<bool> IsShowProperty { get; } = new();

    public DataProperty<string?> IconFrameProperty { get; } = new("");

    public DataProperty<string?> IconSpriteProperty { get; } = new("");

    public DataProperty<string?> HeroIconProperty { get; } = new("");

    public DataProperty<long> HeroIdProperty { get; } = new();

    public long ItemId { get => ItemIdProperty.Value; set => ItemIdProperty.Value = value; }

    public long ItemNum { get => ItemNumProperty.Value; set => ItemNumProperty.Value = value; }

    public string? ItemName { get => ItemNameProperty.Value; set => ItemNameProperty.Value = value; }

    /// <summary>A hero wears it.</summary>
    public bool IsShow { get => IsShowProperty.Value; set => IsShowProperty.Value = value; }

    public string? IconFrame { get => IconFrameProperty.Value; set => IconFrameProperty.Value = value; }

    public string? IconSprite { get => IconSpriteProperty.Value; set => IconSpriteProperty.Value = value; }

    public string? HeroIcon { get => HeroIconProperty.Value; set => HeroIconProperty.Value = value; }

    public long HeroId { get => HeroIdProperty.Value; set => HeroIdProperty.Value = value; }
}

/// <summary>All pieces of one kind.</summary>
public sealed class EquipListModelContext : DataContext
{
    /// <summary>
    /// This one list lives as long as the context. The handler attached to it in OnCreated relies
    /// on that, so rows are exchanged inside it and the list itself is not replaced.
    /// </summary>
    private readonly DataList<EquipListItemContext> items = [];

    public OnBtnClickedDelegate? m_OnCloseClick;

    /// <summary>Writing puts the given rows into the list, in place of its own.</summary>
    public DataList<EquipListItemContext> Items
    {
        get => items;
        set => items.Refill(value);
    }

    public void OnCloseBtnClick() => m_OnCloseClick?.Invoke(this);
}

/// <summary>Lets the player choose among the pieces of one kind.</summary>
public sealed class EquipListPanelModel : ContextView<EquipListModelContext>
{
    /// <summary>
    /// The atlas of the frames, joined to the sprite's name after a dollar sign.
    /// </summary>
    private const string Frames = "Prop";

    /// <summary>What was chosen last.</summary>
    public EquipBagItemData? bagItem;

    public void SetUI(long Id)
    {
        // Without this, the rows of an earlier call would stay above the new ones.
        m_Context.Items.Clear();
        // Worn pieces have entries of their own: one worn by hero 7 and three loose ones give two
        // rows, with ItemNum 1 and IsShow true, then ItemNum 3 and IsShow false. An id that is not
        // in the bag leaves the list empty.
        foreach (var piece in EquipBagModel.Instance.bagItems.Where(piece => piece.Id == Id))
        {
            var icon = $"{piece.IconName}${piece.Node.icon_atlas}";
            m_Context.Items.Add(new EquipListItemContext
            {
                IconSprite = icon, IconFrame = $"{ItemData.GetFrameByGradeType(piece.Node.grade)}${Frames}",
                ItemNum = piece.Count, ItemName = piece.Node.name, ItemId = piece.Node.props_id, IsShow = piece.heroId != 0,
                HeroId = piece.heroId, HeroIcon = piece.heroId != 0 ? icon : null,
            });
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        m_Context.m_OnCloseClick = static _ => { };
        // Attached before any SetUI call needs it, and only once, since later calls refill the
        // same list.
        m_Context.Items.SelectionChanged += row =>
        {
            // Anything but a row, such as null, leaves the last choice standing. The new object is
            // made from the item id alone and does not carry over the row's count or hero.
            if (row is EquipListItemContext chosen)
                bagItem = new EquipBagItemData(chosen.ItemId);
        };
    }
}
