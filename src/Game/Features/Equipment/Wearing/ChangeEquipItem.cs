/*
 * Fills and drives a row of wearable gear or fragments. ChangeEquipItemModel binds its
 * ChangeEquipItemContext to the view, and assigning the context's Data writes the labels, icons
 * and fragment controls from one bag entry. A click runs from the context through its delegate to
 * the model, which tells its own listener and then reports the click. The context reads btn and
 * countLable only while Data is being assigned, so they must be set before it. Wearer, which turns
 * a hero id into a face, also serves the rows of the named sets.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>From where a piece is put on: the list, or what is recommended.</summary>
public enum PutOnType { EquipPut = 0, Recommend = 1 }

/// <summary>A row of gear that could be worn, or of fragments that could become it.</summary>
public sealed class ChangeEquipItemContext : DataContext
{
    private const int Level = 101330;
    /// <summary>
    /// Widths of the name label: the smaller leaves room for the combine button, the larger is for
    /// rows where that button is hidden.
    /// </summary>
    private const float NameBesideButton = 232, NameAlone = 288;

    /// <summary>The row was clicked; the second one for what is recommended.</summary>
    public OnItemBtnDelegate? m_OnItemBtnClicked;
    /// <summary>
    /// ChangeEquipItemModel does not hook this up; a click is dropped until an owner assigns it.
    /// </summary>
    public OnItemBtnDelegate? m_OnRecommendItemBtnClicked;

    /// <summary>The button that makes gear of fragments, and how many there are. Only rows of a list have them.</summary>
    public SceneObject? btn;
    public SceneObject? countLable;

    /// <summary>
    /// Not the delegate of the same name in ChangeEquipItemModel: this one carries only a sender,
    /// which the click methods pass as null, while the model's adds the row and the PutOnType.
    /// </summary>
    public delegate void OnItemBtnDelegate(object? sender);

    public DataProperty<string?> EquipFrameIconProperty { get; } = new();

    public DataProperty<bool> IsShowProperty { get; } = new();

    public DataProperty<string?> NameLabelProperty { get; } = new();

    public DataProperty<SceneObject?> BtnProperty { get; } = new();

    public DataProperty<string?> LevelLabelProperty { get; } = new();

    public DataProperty<long> CountLabelProperty { get; } = new();

    public DataProperty<string?> HeroIconProperty { get; } = new();

    public DataProperty<bool> RecommendIconProperty { get; } = new();

    public DataProperty<string?> ItemIconProperty { get; } = new();

    public DataProperty<string?> ItemIconAltasProperty { get; } = new();

    public DataProperty<string?> HeroAtlasProperty { get; } = new();

    public DataProperty<bool> SelectIconIsShowProperty { get; } = new();

    public DataProperty<bool> CountLabelIsShowProperty { get; } = new();

    /// <summary>
    /// Each assignment refreshes the row, even with the same object, so assigning it again brings a
    /// changed Count to the screen. Null is stored but leaves the old contents.
    /// </summary>
    public EquipBagItemData? Data
    {
        get;
        set
        {
            field = value;
            if (value != null)
                Refresh(value);
        }
    }

    public string? EquipFrameIcon { get => EquipFrameIconProperty.Value; set => EquipFrameIconProperty.Value = value; }

    /// <summary>A hero wears it.</summary>
    public bool IsShow { get => IsShowProperty.Value; set => IsShowProperty.Value = value; }

    public string? NameLabel { get => NameLabelProperty.Value; set => NameLabelProperty.Value = value; }

    public SceneObject? Btn { get => BtnProperty.Value; set => BtnProperty.Value = value; }

    public string? LevelLabel { get => LevelLabelProperty.Value; set => LevelLabelProperty.Value = value; }

    public long CountLabel { get => CountLabelProperty.Value; set => CountLabelProperty.Value = value; }

    public string? HeroIcon { get => HeroIconProperty.Value; set => HeroIconProperty.Value = value; }

    public bool RecommendIcon { get => RecommendIconProperty.Value; set => RecommendIconProperty.Value = value; }

    public string? ItemIcon { get => ItemIconProperty.Value; set => ItemIconProperty.Value = value; }

    public string? ItemIconAltas { get => ItemIconAltasProperty.Value; set => ItemIconAltasProperty.Value = value; }

    public string? HeroAtlas { get => HeroAtlasProperty.Value; set => HeroAtlasProperty.Value = value; }

    public bool SelectIconIsShow { get => SelectIconIsShowProperty.Value; set => SelectIconIsShowProperty.Value = value; }

    public bool CountLabelIsShow { get => CountLabelIsShowProperty.Value; set => CountLabelIsShowProperty.Value = value; }

    public void OnItemBtnClicked() => m_OnItemBtnClicked?.Invoke(null);

    public void OnRecommendItemBtnClicked() => m_OnRecommendItemBtnClicked?.Invoke(null);

    /// <summary>
    /// Reads Data at the time of the click, so a reused row opens the panel for the piece it shows
    /// now.
    /// </summary>
    private void OnCompoun() => Control.ShowGUI(UIPanelID.UICompounPanel, [Data]);

    private void Refresh(EquipBagItemData piece)
    {
        var row = piece.Node;
        NameLabel = GoodsDataOperation.Instance.JointEquipNameColour(row.name, piece.GradeTYPE);
        ShowFragments(piece, row.types == (int)ItemType.Debris);
        (ItemIconAltas, EquipFrameIcon, ItemIcon) = (row.icon_atlas, piece.GradIconName, row.icon_name);
        // A count of 0 hides the label instead of showing 0; the old number stays in CountLabel
        // behind it.
        CountLabelIsShow = piece.Count != 0;
        if (piece.Count != 0)
            CountLabel = piece.Count;
        // Gear that GearDeeds counts as chosen shows its description in place of the level.
        LevelLabel = GearDeeds.IsChosen(row) ? GearDeeds.Describe(row) : FerrowUtil.WithLevel(TI18N.GetLang(Level), row.props_lv);
        // With heroId 0 the face below becomes null too, which clears that of an earlier wearer
        // from a reused row.
        IsShow = piece.heroId != 0;
        (HeroAtlas, HeroIcon) = Wearer.Of(piece.heroId);
    }

    private void ShowFragments(EquipBagItemData piece, bool isFragment)
    {
        // Rows without both controls stop here, so their name also keeps its width.
        if (btn == null || countLable == null)
            return;
        (btn.Active, countLable.Active) = (isFragment, isFragment);
        // Set in both cases because a row may change from fragment to whole gear. The button needs
        // a parent that has a label called "Name".
        btn.Parent!.Find<Label>("Name").Width = isFragment ? NameBesideButton : NameAlone;
        if (!isFragment)
            return;
        // Assigned, not added, so refreshing the row again does not stack up handlers.
        btn.GetComponent<GUISingleButton>()!.onClick = OnCompoun;
        // Twelve fragments where 30 are needed give "[2dd740]12[-]/30": only the 12 is coloured,
        // as [-] ends the colour.
        countLable.GetComponent<Label>()!.Text = $"[2dd740]{piece.Count}[-]/{piece.Node.Synthetic_quantity}";
    }
}

/// <summary>The face of whoever wears something.</summary>
internal static class Wearer
{
    /// <summary>Atlas and icon of a hero's own outfit; none for nobody.</summary>
    public static (string? Atlas, string? Icon) Of(long hero) =>
        hero != 0 && new HeroData(hero).heroSkin is { } outfit ? (outfit.headIconAtlas, outfit.iconName) : (null, null);
}

/// <summary>The row itself.</summary>
public sealed class ChangeEquipItemModel : Component
{
    private const string Combine = "UI_ZB_HC_001";
    private const int NameLayout = 120018;

    /// <summary>Told when the row is clicked.</summary>
    public OnItemBtnDelegate? mOnItemBtnClicked;

    /// <summary>
    /// View, combineBtn and name are used in OnCreated and must be assigned by then.
    /// </summary>
    public RootContext View;
    public Label countLable;
    public Label combineBtn;
    public Label name;
    public GUISingleButton btn;

    public delegate void OnItemBtnDelegate(SceneObject row, PutOnType type);

    /// <summary>
    /// Made together with the component, so it can be given Data before OnCreated has bound it to
    /// the view.
    /// </summary>
    public ChangeEquipItemContext m_Context { get; } = new();

    /// <summary>
    /// The sender is ignored, as the row's own Object is passed on. Without a listener the click is
    /// not reported either.
    /// </summary>
    public void OnItemBtnClicked(object? sender)
    {
        if (mOnItemBtnClicked == null)
            return;
        mOnItemBtnClicked(Object, PutOnType.EquipPut);
        BuriedPointMgr.BuriedPointCall(ModuleType.Equip, ModuleInstructType.EquipTabCli_EquipPutOn, true);
    }

    protected override void OnCreated()
    {
        View.SetContext(m_Context);
        // Replaces whatever handler was there; whoever wants the row's clicks should set
        // mOnItemBtnClicked instead.
        m_Context.m_OnItemBtnClicked = OnItemBtnClicked;
        combineBtn.Text = FerrowUtil.GetLanguageConfigValue(Combine);
        FerrowUtil.SetLabelConfig(name, NameLayout);
    }
}
