/*
 * Shows the items that can be combined as rows, and lets the player move five pieces of one colour
 * into the places. Candidates lists gear or materials by compoundType, and CreateItem gives each
 * item id one row, named after that id. SelectSingleCompound moves a piece from its row into a
 * place, and CancelCompound gives it back. selectCompoundIndex and currenSelectGradeType describe
 * what lies in the places and must change together with them, as the buttons, the price and the
 * request depend on both. CompoundWin empties the places once an attempt is over.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The colour of what lies in the five places.</summary>
public enum SelectGradeType { None, Gray, Green, Blue, Purple, Orange }

/// <summary>What the workshop's other parts call on the page that combines.</summary>
public interface ICompoundCtrl
{
    void ChangeTitle(CompoundType type);

    void ClearGridItems();

    void CompoundWin(bool isShowEffect);

    void CreateItem(ItemData? data, int Count);

    void OnCompoundSettingBtnClick(object? sender);

    void OnEquipToggleClick(object? sender);

    void OnRefreshItemFromBag();

    void RefreshGrid();

    /// <summary>
    /// Anything but a CompoundItemPrefabView that holds data is ignored.
    /// </summary>
    void SelectSingleCompound(object row);

    void ShowOrHideAddFiveBtn();

    /// <summary>
    /// A null value hides the chance and the price together, and goldNum is then not used.
    /// </summary>
    void ShowOrHideSuccessProbabilityLabel(string? successProbabilityValue, int goldNum);
}

/// <summary>Five things of one colour make one of the next: gear or materials, by hand or all in one go.</summary>
public sealed partial class CompoundCtrl : GUIBase, ICompoundCtrl
{
    private const int Five = 5;
    private const int Colours = 5;
    /// <summary>
    /// The highest grade that OnRefreshItemFromBag lists; items outside 1 to 15 are left out there.
    /// </summary>
    private const int TopGrade = 15;

    /// <summary>Where a thing's number tells its colour.</summary>
    private const int ColourDigit = 4;

    // What opens the two kinds.
    private const int GearFunction = 71;
    private const int MaterialFunction = 74;

    /// <summary>
    /// Null until OnLoad has run.
    /// </summary>
    public static CompoundCtrl? Instance;

    public Label successProbabilityTipLabel, successProbabilityValueLabel, needGoldNumLabel;
    public Label titleLabel, emptyLabel, desTipLabel;
    public Sprite goldSprite;
    public GUISingleButton screenBtn, disBtn, compoundSettingBtn, addFiveBtn, compoundBtn, oneKeyCompoundBtn, equipToggle,
        metarilToggle;
    public SceneObject equipQuelityScreenObj, CompoundDisPanel, compoundSettingPanel;
    public SceneObject gridObj;

    /// <summary>The pattern of the list's rows; stays hidden.</summary>
    public SceneObject itemPrefab;

    public SceneObject effectObj;
    public SceneObject equipToggleMask, metarilToggleMask;

    /// <summary>The five places.</summary>
    public CompoundSelectIconCtrl[] selectIconCtrls = [];

    /// <summary>So many of them are filled.</summary>
    [NotContent] public byte selectCompoundIndex;

    /// <summary>
    /// None while no place is filled. The first piece sets it, and later pieces must have the same
    /// colour.
    /// </summary>
    [NotContent] public SelectGradeType currenSelectGradeType;
    public GoldTipPanelCtrl goldTipPanelCtrl;
    public CompoundMatSettingModel metrialSettingCtrl;
    /// <summary>
    /// Decides which items are listed, which texts appear and which request is sent. ChangeKind
    /// sets it and refreshes the page to match.
    /// </summary>
    [NotContent] public CompoundType compoundType;

    /// <summary>What was last sent to be combined.</summary>
    [NotContent] public List<long> currentCompoundItems = [];

    public Grid gridEnable;

    /// <summary>The row whose tip was last opened.</summary>
    [NotContent] public CompoundItemPrefabView? currSelectView;

    /// <summary>
    /// Hidden rows are included, because CreateItem reuses them; whoever wants only what is on
    /// screen must test Active as well.
    /// </summary>
    private IEnumerable<SceneObject> Rows => gridObj.Children.Where(row => row != itemPrefab);

    public override UIPanelID GetUIKey() => UIPanelID.CompoundModel;

    /// <summary>Whether things of a colour can be combined, or be what comes of it.</summary>
    public static bool IsReleased(int colour) => RuleOf(colour) is { released: true };

    /// <summary>
    /// Orange, colour 5, asks for a rule 6; without such a row the answer is false and it cannot be
    /// combined further.
    /// </summary>
    public bool IsNextGradeReleased(int colour) => IsReleased(colour + 1);

    /// <summary>What the texts call the things that are combined.</summary>
    public string GetCurrStr() => TI18N.GetLang(compoundType == CompoundType.CompoundEquip ? 101341 : 101342);

    /// <summary>Shows all that there is to combine.</summary>
    public void OnRefreshItemFromBag()
    {
        // The places are emptied along with the list, so a selection does not survive a refresh.
        // Each item is then drawn with count 0, which stands for all of it, in order of grade.
        ClearGridItems();
        ClearSelectItems();
        foreach (var item in Candidates().Where(static item => item.Node.grade is >= 1 and <= TopGrade)
            .OrderBy(static item => item.Node.grade))
            CreateItem(item, 0);
        RefreshGrid();
        FindScroll()?.ResetPosition();
        ShowOrHideEmpty();
    }

    public void ClearGridItems()
    {
        // Rows are only hidden and keep their names, so CreateItem can find them again. The array
        // is a snapshot, so changing rows does not disturb the walk.
        foreach (var row in Rows.ToArray())
            row.Active = false;
    }

    /// <summary>Shows an item in the list; with a count just one of it.</summary>
    public void CreateItem(ItemData? data, int Count)
    {
        if (data is null)
            return;
        var name = NameOf(data.Id);
        // An id gets only one visible row. If it already has one, that row is redrawn from the
        // data it holds, and the Count passed in is ignored.
        var row = Rows.FirstOrDefault(row => row.Active && row.Name == name);
        if (row.Alive()?.GetComponent<CompoundItemPrefabView>() is { data: { } known } shown)
        {
            shown.Show(known, 0);
            return;
        }

        // Where it stood before, if that place is free.
        row = Rows.FirstOrDefault(row => !row.Active && row.Name == name) ?? Rows.FirstOrDefault(static row => !row.Active);
        // The pattern is copied only when no hidden row is left to reuse, so the number of rows
        // grows to the most ever shown at once.
        if (row == null)
        {
            row = itemPrefab.Copy(gridObj);
            (row.LocalPosition, row.LocalScale) = (Vector3.Zero, Vector3.One);
        }

        // The name is the key by which CancelCompound and the add-five button find the row of an
        // item, so it must be the item's id.
        row.Name = name;
        row.Active = true;
        var view = row.GetComponent<CompoundItemPrefabView>()!;
        // A reused row may still bear the mark from its last use, so the mark is set anew each
        // time.
        view.selectSprite.Active = view == currSelectView;
        view.Show(data, Count);
        gridEnable.LayOutLater();
    }

    /// <summary>Closes the gap that a row left.</summary>
    public void RefreshGrid()
    {
        gridEnable.LayOutLater();
        FindScroll()?.InvalidateBounds();
    }

    /// <summary>Puts one of a row's items into the next free place.</summary>
    public void SelectSingleCompound(object row)
    {
        // The checks come before anything is moved, so a refused piece stays in its row and the
        // places keep what they hold.
        if (row is not CompoundItemPrefabView { data: { } item } view)
            return;
        if (selectCompoundIndex >= Five)
        {
            Control.Tip(TI18N.GetLang(101390) + GetCurrStr());
            return;
        }

        // The colour needs a released rule of its own and so does the next one up, since that is
        // what the combination would yield.
        var colour = ColourOf(item.Id);
        if (!IsReleased(colour) || !IsNextGradeReleased(colour))
        {
            var grade = item.Node.grade;
            Control.Tip(TI18N.GetLang(101386) + FerrowUtil.Get16BitColorByGrade(grade) + FerrowUtil.GetStringNameByGrade(grade)
                + TI18N.GetLang(101387) + GetCurrStr() + TI18N.GetLang(101388));
            return;
        }

        // The first piece fixes the colour, so the comparison below can only refuse a later one.
        if (currenSelectGradeType == SelectGradeType.None)
            currenSelectGradeType = (SelectGradeType)colour;
        if ((int)currenSelectGradeType != colour)
        {
            Control.Tip(TI18N.GetLang(101389) + GetCurrStr());
            return;
        }

        view.ChangeCount(1);
        // GetEmptyIndex also returns 0 when every place is filled, which would overwrite the first
        // place; the check against Five above prevents that.
        selectIconCtrls[GetEmptyIndex()].Show(item);
        selectCompoundIndex++;
        ShowOrHideAddFiveBtn();
        // Chance and price appear only with the fifth piece. A syn_probability of 0.35 becomes
        // "35%"; G7 keeps seven significant digits, which hides small rounding errors of the
        // multiplication.
        if (selectCompoundIndex == Five && RuleOf(colour) is { } rule)
        {
            var chance = (rule.syn_probability * 100).ToString("G7", CultureInfo.InvariantCulture);
            ShowOrHideSuccessProbabilityLabel(chance + "%", rule.syn_gold);
        }
    }

    /// <summary>Gives an item back to the list. Its place empties itself.</summary>
    public void CancelCompound(ItemData? data)
    {
        if (data is null)
        {
            GameDebug.LogError("data=null", DebugLevel.None);
            return;
        }

        // Call this only for a place that was filled: the counter is a byte, and taking one from 0
        // would wrap to 255. When the last piece leaves, the colour is free to choose again.
        if (--selectCompoundIndex == 0)
            currenSelectGradeType = SelectGradeType.None;
        var name = NameOf(data.Id);
        // If the row is still visible, its count is corrected. Otherwise its last piece had been
        // taken, or it was hidden, and a row for just this one piece is made.
        if (Rows.FirstOrDefault(row => row.Active && row.Name == name)?.GetComponent<CompoundItemPrefabView>() is { } view)
            view.ChangeCount(0);
        else
            CreateItem(data, 1);
        ShowOrHideEmpty();
    }

    /// <summary>Empties the five places.</summary>
    public void ClearSelectItems()
    {
        foreach (var place in selectIconCtrls)
            place.ClearInfo();
        // The counter must be back at 0 before ShowOrHideAddFiveBtn runs, because the buttons are
        // set from it.
        ShowOrHideSuccessProbabilityLabel(null, 0);
        selectCompoundIndex = 0;
        currenSelectGradeType = SelectGradeType.None;
        ShowOrHideAddFiveBtn();
    }

    /// <summary>The first free place; 0 when all are filled.</summary>
    public int GetEmptyIndex() => Math.Max(0, Array.FindIndex(selectIconCtrls, static place => place.data is null));

    /// <summary>Up to five copies of a grade of gear that may be combined.</summary>
    public List<ItemData> GetGradeItemDatas(int grade) =>
    [
        .. EquipBagModel.Instance.bagItems.Where(item => item.heroId == 0 && item.Node.grade == grade)
            .SelectMany(static item =>
                Enumerable.Repeat(item, Math.Max(0, item.Count - CompoundSettingInfo.compoundEquipSaveIndex)))
            .Take(Five),
    ];

    /// <summary>The attempt is over: the places are empty again.</summary>
    public void CompoundWin(bool isShowEffect)
    {
        // Hidden first, so that it begins anew.
        effectObj.Active = false;
        effectObj.Active = isShowEffect;
        currentCompoundItems.Clear();
        ClearSelectItems();
    }

    /// <summary>Shows the colours that are ticked, from the first.</summary>
    public void ScreenEquip(List<bool> flags)
    {
        // Only the list is rebuilt here; the five places are not emptied, unlike in
        // OnRefreshItemFromBag.
        ClearGridItems();
        // The first flag stands for colour 1, so the flags false, true show only colour 2.
        for (var colour = 1; colour <= flags.Count; colour++)
        {
            if (!flags[colour - 1])
                continue;
            foreach (var item in Candidates().Where(item => ColourOf(item.Id) == colour))
                CreateItem(item, 0);
        }

        RefreshGrid();
        FindScroll()?.ResetPosition();
        ShowOrHideEmpty();
    }

    public void ChangeTitle(CompoundType type)
    {
        var isGear = type == CompoundType.CompoundEquip;
        titleLabel.Text = TI18N.GetLang(isGear ? 101382 : 101384);
        desTipLabel.Text = TI18N.GetLang(isGear ? 101383 : 101385);
        if (isGear)
            FerrowUtil.SetLabelConfig(desTipLabel, 101383);
    }

    public void ShowOrHideAddFiveBtn()
    {
        // With no piece placed, only the add-five button shows. With one to four, the combine
        // button takes its position but is disabled, and with five it is enabled.
        addFiveBtn.Object.Active = selectCompoundIndex == 0;
        compoundBtn.Object.Active = selectCompoundIndex != 0;
        Workshop.Enable(compoundBtn, selectCompoundIndex == Five);
        successProbabilityTipLabel.Object.Active = selectCompoundIndex == Five;
    }

    public void ShowOrHideSuccessProbabilityLabel(string? successProbabilityValue, int goldNum)
    {
        var isShown = successProbabilityValue is not null;
        // The gold sprite must have a parent, as the whole group around it is switched.
        goldSprite.Object.Parent!.Active = isShown;
        successProbabilityTipLabel.Enabled = successProbabilityValueLabel.Enabled = needGoldNumLabel.Enabled =
            goldSprite.Enabled = isShown;
        successProbabilityValueLabel.Text = successProbabilityValue ?? "";
        needGoldNumLabel.Text = isShown ? FerrowUtil.Amount(goldNum) : "";
    }

    protected override void OnLoad()
    {
        Instance = this;
        screenBtn.onClick = () => Workshop.Open(equipQuelityScreenObj);
        disBtn.onClick = OnDesBtnClick;
        compoundSettingBtn.onClick = () => OnCompoundSettingBtnClick(null);
        addFiveBtn.onClick = OnAddFiveBtnClick;
        compoundBtn.onClick = OnCompoundBtnClick;
        oneKeyCompoundBtn.onClick = OnOneKeyCompoundBtnClick;
        equipToggle.onClick = () => OnEquipToggleClick(null);
        metarilToggle.onClick = OnMetarilToggleClick;
        // Rows leaves the pattern out, so no later step shows it; CreateItem activates only its
        // copies.
        itemPrefab.Active = false;
        base.OnLoad();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ChangeTitle(compoundType);
        OnRefreshItemFromBag();
        // Each showing of the page lets the add-five button take all five colours again, so a
        // narrower choice lasts only until the page is next shown.
        CompoundSettingInfo.compoundEquipOneKeyAddScreen = [.. Enumerable.Range(1, Colours)];
        CompoundSettingInfo.compoundMaterialOneKeyAddScreen = [.. Enumerable.Range(1, Colours)];
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        ClearGridItems();
        if (currSelectView != null)
            currSelectView.selectSprite.Active = false;
    }

    private static string NameOf(long id) => id.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// The fifth digit is the colour: 12343 gives 3. An id of four digits or fewer gives 0, which
    /// is none of the five colours.
    /// </summary>
    private static int ColourOf(long id) => NameOf(id) is { Length: > ColourDigit } text ? text[ColourDigit] - '0' : 0;

    /// <summary>
    /// Null when the table has no row for the colour; IsReleased then says false and CostOf 0.
    /// </summary>
    private static CompoundNode? RuleOf(int colour) => Tables.Row<CompoundNode>(colour);

    /// <summary>What of the chosen kind nobody wears.</summary>
    private IEnumerable<ItemData> Candidates() => compoundType == CompoundType.CompoundEquip
        ? EquipBagModel.Instance.bagItems.Where(static item => item.heroId == 0 && item.Node.types == (int)ItemType.Equip)
        : GoodsDataOperation.Instance.GetItemListByItmeType(ItemType.EnchantMaterial);

    private ScrollView? FindScroll() => ScrollView.Above(gridObj);

    private void ShowOrHideEmpty()
    {
        // Judged by the rows that are active now, so this must come after the list has been
        // changed.
        emptyLabel.Object.Parent!.Active = !Rows.Any(static row => row.Active);
        emptyLabel.Text = TI18N.GetLang(compoundType == CompoundType.CompoundEquip ? 101339 : 101340);
    }
}
