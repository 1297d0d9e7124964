/*
 * Holds the pieces that the screen for breaking gear down is built from. A touch on a list row
 * opens ResolveNumPanel with the piece and the copies left; confirming hands the chosen number to
 * UIResolveModel, which fills an ItemResolve place, and a touch on that place takes the piece out
 * again. ItemNum keeps the tally per piece that UIResolveModel updates on the way. PreviewPanel
 * stands apart from this path and lists the possible yields of the pieces already placed.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How many of a piece of gear are to be broken down, are left, and were there.</summary>
public sealed class ItemNum(int resolveNum, int equipNum, int num)
{
    /// <summary>
    /// UIResolveModel keeps resolveNum + equipNum equal to num: of 5 copies with 3 chosen, these
    /// are 3, 2 and 5. Change the first two together.
    /// </summary>
    public int resolveNum = resolveNum;
    public int equipNum = equipNum;
    public int num = num;
}

/// <summary>Spare gear in the list. A touch asks how many of it.</summary>
public sealed class ItemPrefab : Component
{
    private const int Level = 101391;

    public Sprite icon;
    public Sprite iconFrameSprite;
    public Label countLabel;
    public SceneObject mark;
    public Label LevelLabel;
    public Label equipName;
    [NotContent] public ItemData? data;

    /// <summary>So many are left to choose.</summary>
    [NotContent] public int count;

    public void Show(ItemData? itemData, int itemCount)
    {
        // Without a piece the row keeps its former picture and data.
        if (itemData is null)
            return;
        data = itemData;
        (icon.Atlas, icon.SpriteName) = (itemData.UiAtlas, itemData.IconName);
        iconFrameSprite.SpriteName = itemData.GradIconName;
        LevelLabel.Text = FerrowUtil.WithLevel(TI18N.GetLang(Level), itemData.Node.props_lv);
        equipName.Text = itemData.Node.name ?? "";
        equipName.Colour = FerrowUtil.GetRGBAColorByGrade(itemData.Node.grade, 0);
        count = itemCount;
        countLabel.Text = FerrowUtil.Amount(itemCount);
    }

    protected override void OnCreated() => Notices.Of(Object).Click = _ => OnClick();

    private void OnClick()
    {
        // The mark goes on before any number is confirmed. The next refill of the list sets it
        // anew from the tally, which takes it off again if nothing was chosen.
        mark.Active = true;
        // With no copies left there is nothing to ask, so the panel stays closed. The order of the
        // two values must match the pattern in ResolveNumPanel.SetUI.
        if (count >= 1)
            Control.ShowGUI(UIPanelID.ResolveNumPanel, [data, count]);
    }
}

/// <summary>A place for gear that is to be broken down. A touch takes it out again.</summary>
public sealed class ItemResolve : Component
{
    public SceneObject item;
    public Sprite icon;
    public Sprite iconFrameSprite;
    public Label countLabel;
    public SceneObject mark;
    [NotContent] public ItemData? data;
    [NotContent] public int count;

    /// <summary>Shows so many of a piece, or nothing.</summary>
    public void Show(ItemData? itemData, int itemCount)
    {
        // A null piece marks the place as free: UIResolveModel tells free places from filled ones
        // by data alone. The count drops to 0 with it.
        data = itemData;
        item.Active = itemData != null;
        count = itemData is null ? 0 : itemCount;
        if (itemData is null)
            return;
        (icon.Atlas, icon.SpriteName) = (itemData.UiAtlas, itemData.IconName);
        iconFrameSprite.SpriteName = itemData.GradIconName;
        countLabel.Text = FerrowUtil.Amount(itemCount);
        countLabel.Colour = Colour.White;
    }

    /// <summary>
    /// The name is read at the touch, not now, because UIResolveModel.MakePlaces renames the places
    /// and uses those names as its keys.
    /// </summary>
    protected override void OnCreated() =>
        Notices.Of(Object).Click = _ => UIResolveModel.instances.Alive()?.RemoveResolveEquipList(Object.Name);
}

/// <summary>Asks how many of a piece are to be broken down.</summary>
public sealed class ResolveNumPanel : GUIBase
{
    private static readonly (string Label, string Key)[] Captions =
    [
        ("MaxCountBtn/Label1", "UISalePanelLCLabel1"), ("GoodsName5", "UI_ZB_FJ_010"), ("SureBtn/Label5", "CW_CW_023"),
        ("CancelBtn/Label4", "CW_CW_027"),
    ];

    /// <summary>
    /// Set by Init, which runs through the base class.
    /// </summary>
    public static ResolveNumPanel? instance;

    public GUISingleLabel saleCount;
    public GUISingleButton reduceBtn, addBtn, maxCountBtn, cancelBtn, sureBtn;
    public SceneObject? backObj;

    public ItemData? item;
    public ItemData? equipItem;
    public int currentCount = 1;
    public int maxCount;

    public override UIPanelID GetUIKey() => UIPanelID.ResolveNumPanel;

    public void SetData(object? obj) => item = obj as ItemData;

    public void OnCloseClick() => Control.HideGUI(GetUIKey());

    protected override void SetUI(object?[]? uiParams)
    {
        // Starts at the maximum, so confirming at once takes all copies left. Parameters of
        // another shape leave the earlier values in place.
        if (uiParams is [ItemData piece, int count])
            (equipItem, currentCount, maxCount) = (piece, count, count);
        base.SetUI([]);
    }

    protected override void Init()
    {
        base.Init();
        instance = this;
        backObj = Object.Find("Mask");
        foreach (var (path, key) in Captions)
            Object.Find<Label>(path).Text = TI18N.GetLang(key);
        reduceBtn.onClick = () => Choose(currentCount - 1);
        addBtn.onClick = () => Choose(currentCount + 1);
        maxCountBtn.onClick = () => Choose(maxCount);
        sureBtn.onClick = OnSure;
        cancelBtn.onClick = OnCancel;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // Goes through Choose to write the label and to force the starting number into its range.
        Choose(currentCount);
    }

    private void Choose(int count)
    {
        // Keeps the number from 1 to maxCount: with 5 copies, 0 becomes 1 and 6 becomes 5. The
        // lower bound falls to 0 when maxCount is 0, because Math.Clamp throws if the minimum
        // exceeds the maximum.
        currentCount = Math.Clamp(count, Math.Min(1, maxCount), maxCount);
        saleCount.text = $"{currentCount}/{maxCount}";
    }

    private void OnSure()
    {
        // The list is refilled by AddResolveEquipList itself, through its last argument.
        if (equipItem != null)
            UIResolveModel.instances.Alive()?.AddResolveEquipList(equipItem, currentCount, true);
        OnCloseClick();
    }

    private void OnCancel()
    {
        OnCloseClick();
        // Nothing was added, so the list has to be refilled here to take off the mark that the
        // touch on the row put on.
        UIResolveModel.instances.Alive()?.Refill();
    }
}

/// <summary>What may come of the gear that is to be broken down.</summary>
public sealed class PreviewPanel : Component
{
    private const string Template = "Prefab/UIPanel/PreviewItem";

    public static PreviewPanel? instances;

    public Grid grid;
    public GUISingleButton closeBtn;
    [NotContent] public List<ItemNodeState> previewList = [];

    /// <summary>Shows each thing once.</summary>
    /// <param name="list">How the pieces break down, by their rows.</param>
    public void Show(List<long> list)
    {
        Workshop.Open(Object);
        // The things of the last preview are removed first, or they would pile up in the grid.
        UIResolveModel.ClearChildren(grid.Object);
        var rows = QvDataNodeTable<ResolveNode>.GetSingleton();
        // Each id finds a row of yields, and the yields are merged: pieces giving 11, 12 and 12,
        // 13 list 11, 12, 13. Ids without a row, and yields that are not known items, drop out
        // silently.
        previewList =
        [
            .. list.SelectMany(id => rows.FindDataByType((int)id)?.items ?? []).Distinct()
                .Select(static id => GameLibrary.Instance().ItemStateList.GetValueOrDefault(id)).OfType<ItemNodeState>(),
        ];
        foreach (var row in previewList)
            Add(row);
        grid.LayOut();
    }

    protected override void OnCreated()
    {
        instances = this;
        closeBtn.onClick = () => Object.Active = false;
    }

    private void Add(ItemNodeState row)
    {
        var thing = ResourceManager.Instance.LoadPrefab(Template)!.Copy(grid.Object);
        thing.Name = row.props_id.ToString(CultureInfo.InvariantCulture);
        var icon = thing.Find<Sprite>("Icon");
        icon.Atlas = ResourceManager.Instance.GetUIAtlas(row.icon_atlas ?? "");
        icon.SpriteName = row.icon_name ?? "";
        var frame = icon.Object.Find<Sprite>("frame");
        (frame.Atlas, frame.SpriteName) = (Workshop.Edges, ItemData.GetFrameByGradeType(row.grade));
        // Fragments get a corner picture; everything else passes an empty name.
        ItemData.ShowCorner(thing.Find<Sprite>("debris"), row.types == (int)ItemType.Debris ? "materialdebris" : "");
    }
}
