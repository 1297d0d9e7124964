/*
 * Lists the copies of one piece of gear and hands the chosen one to the pages that use it up.
 * SetUIData collects the copies and gives them to the loop list along with RefreshEquipUIData,
 * which fills the first rows and shows the panel; rows that scroll into sight are filled by their
 * index in Itemlist. A tap takes a copy that nobody wears at once and a worn one only after a
 * question. RefrHeroBreakUI then passes it to HeroThrough and the forge, as far as they are there,
 * and hides the panel.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Lets the player choose which copy of a piece of gear is used up: one that lies in the bag, or one that somebody wears. Made
/// when it is first asked for, then only hidden.
/// </summary>
public sealed partial class HeroBreakEquipUI
{
    private const string Folder = "Prefab/UIPanel/";
    private const string List = "EquipPanel/ScrollView";

    /// <summary>
    /// Made by the first call of Instance and let go by DestroyUIData. While it exists, a parent
    /// passed to Instance has no effect.
    /// </summary>
    private static HeroBreakEquipUI? _instance;

    /// <summary>The copies that are shown.</summary>
    public List<EquipBagItemData> Itemlist = [];
    public List<object> dataList = [];

    /// <summary>
    /// One entry for each row that the loop list made, not for each copy: rows are used again as
    /// the list scrolls.
    /// </summary>
    private readonly List<BreakEquipItemUI> _uiList = [];
    private SceneObject? _curTrans;
    private CommonWrapLoopList? _comWrap;

    private HeroBreakEquipUI(SceneObject? parent)
    {
        _curTrans = GUIManager.Instance.CreatPrefab(Folder + "HeroBreakEquipUIPanel", parent, null);
        // The object is kept as the instance even so: SetUIData then does nothing and Show only
        // logs, until DestroyInstance lets it go.
        if (_curTrans == null)
        {
            GameDebug.LogError("创建预设失败！！！", DebugLevel.Exception);
            return;
        }

        GUIManager.Instance.CheckTransCover(_curTrans.GetComponent<Panel>());
        if (_curTrans.Find("BackPanel/backBtn") is { } close)
            Notices.Of(close).Click = _ => Show(false);
        _comWrap = _curTrans.Find(List).Alive()?.GetComponent<CommonWrapLoopList>();
        if (_comWrap == null)
            return;
        _comWrap.setItemUIData = SetEquipItemUIData;
        if (_comWrap.OnInitUI(ResourceManager.Instance.LoadPrefab(Folder + "HeroBreakEquipItem")) is not { } rows)
            GameDebug.LogError("创建列表UI失败！！！", DebugLevel.Exception);
        else
            _uiList.AddRange(rows.Select(static row => new BreakEquipItemUI(row)));
    }

    /// <summary>The list, made below an object or the interface's root when there is none.</summary>
    public static HeroBreakEquipUI Instance(SceneObject? obj) => _instance ??= new HeroBreakEquipUI(obj);

    /// <summary>Puts it away, if it is there.</summary>
    public static void HideInstance() => _instance?.Show(false);

    public static void DestroyInstance() => _instance?.DestroyUIData();

    /// <summary>All copies of a piece of gear: first those that nobody wears.</summary>
    public static List<EquipBagItemData> GetNewEquipList(long Id)
    {
        // FindAll makes a new list, so sorting it leaves the order of the bag alone.
        var copies = EquipBagModel.Instance.bagItems.FindAll(copy => copy.Id == Id);
        SortList(copies);
        return copies;
    }

    public static void SortList(List<EquipBagItemData> list)
    {
        // False sorts before true, and OrderBy keeps the order of equals: copies with hero ids 7,
        // 0, 3, 0 become 0, 0, 7, 3. The result goes back into the list that was passed in.
        var sorted = list.OrderBy(static copy => copy.heroId != 0).ToList();
        list.Clear();
        list.AddRange(sorted);
    }

    /// <summary>Shows the copies of a piece of gear.</summary>
    public void SetUIData(long Id)
    {
        if (_comWrap == null)
            return;
        // Set before the loop list gets it, because rows that come into sight look their copy up
        // in this field.
        Itemlist = GetNewEquipList(Id);
        _comWrap.SetUIData(RefreshEquipUIData, Itemlist);
    }

    public void Show(bool isShow)
    {
        if (_curTrans == null)
        {
            GameDebug.LogError("UI为空！！！", DebugLevel.Exception);
            return;
        }

        _curTrans.Active = isShow;
        if (isShow)
            GUIManager.Instance.Set2Top(_curTrans);
    }

    public void DestroyUIData()
    {
        Itemlist.Clear();
        dataList.Clear();
        _comWrap = null;
        // The rows go before the panel that holds them. With _instance null at the end, the next
        // call of Instance makes both anew.
        foreach (var row in _uiList)
            row.OnDestroy();
        _uiList.Clear();
        _curTrans.Alive()?.Destroy();
        _curTrans = null;
        _instance = null;
    }

    public void RefreshEquipUIData(List<EquipBagItemData> Itemlist)
    {
        // The parameter hides the field of the same name. With 20 copies and 8 rows, copies 0 to 7
        // are filled in here and the others when they scroll into sight.
        for (var i = 0; i < Math.Min(Itemlist.Count, _uiList.Count); i++)
            _uiList[i].SetUIData(Itemlist[i], i);
        Show(true);
        Guide((12405, 5), (12407, 7));
        if (SublineTaskManager.Instance.startTaskId == 12901)
            SublineTaskManager.Instance.GoOn(5);
    }

    /// <summary>A row has come into sight.</summary>
    public void SetEquipItemUIData(SceneObject go, int index) =>
        FindUIByObject(go)?.SetUIData(EquipItemUIDataByIndex(index), index);

    /// <summary>
    /// Null outside the list; the row answers that with a log and stays as it is.
    /// </summary>
    public EquipBagItemData? EquipItemUIDataByIndex(int index) => Itemlist.ElementAtOrDefault(index);

    public BreakEquipItemUI? FindUIByObject(SceneObject go) => _uiList.Find(row => row._CurObj == go);

    /// <summary>Leads a side task on, if one of these steps is at hand.</summary>
    internal static void Guide(params ReadOnlySpan<(int Task, int Step)> steps)
    {
        foreach (var (task, step) in steps)
        {
            if (SublineTaskManager.Instance.currTaskId == task)
                SublineTaskManager.Instance.GoOn(step);
        }
    }
}

/// <summary>A copy in that list, with the portrait of whoever wears it.</summary>
public sealed class BreakEquipItemUI
{
    private const string Question = "Prefab/UIPanel/HeroBreakBomBoxPanel";

    private readonly Sprite _equIcon, _equFram, _equHeroIcon;
    private readonly Label _equCount, _equLv, _equName;
    private readonly SceneObject _heroParPoint;
    private SceneObject? _equTran;
    /// <summary>
    /// True while somebody wears the copy. It starts as true, so that a tap on a row not yet filled
    /// asks first and takes nothing.
    /// </summary>
    private bool _equIsDressing = true;
    private EquipBagItemData? _eBItemData;

    public BreakEquipItemUI(SceneObject obj)
    {
        _equTran = obj;
        _equIcon = obj.Find<Sprite>("EquipUIItem/Icon");
        _equFram = obj.Find<Sprite>("EquipUIItem/IconFram");
        _equCount = obj.Find<Label>("EquipUIItem/count");
        _equLv = obj.Find<Label>("Lv");
        _equName = obj.Find<Label>("Name");
        _heroParPoint = obj.Find("heroBg")!;
        _equHeroIcon = obj.Find<Sprite>("heroBg/heroIcon");
        Notices.Of(obj).Click = _ => On_ClickIcon();
    }

    public SceneObject? _CurObj => _equTran;

    public void Show(bool isShow)
    {
        if (_equTran != null)
            _equTran.Active = isShow;
    }

    public void SetUIData(EquipBagItemData? item, int index)
    {
        // The row keeps the copy it had, and a tap still means that one.
        if (item == null)
        {
            GameDebug.Log("数据为空！！！" + index, DebugLevel.None);
            return;
        }

        _eBItemData = item;
        _equIcon.Atlas = item.UiAtlas;
        _equIcon.SpriteName = item.IconName;
        _equFram.SpriteName = item.GradIconName;
        _equCount.Text = $"{item.Count}";
        _equLv.Text = FerrowUtil.WithLevel(TI18N.GetLang(100224), item.Node.props_lv);
        _equName.Text = GoodsDataOperation.Instance.JointEquipNameColour(item.Node.name, item.GradeTYPE);
        _equIsDressing = item.heroId != 0;
        // A HeroData is made from the wearer's id only to reach the portrait of their skin.
        if (_equIsDressing && new HeroData(item.heroId).heroSkin is { } skin)
        {
            _equHeroIcon.Atlas = ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas);
            _equHeroIcon.SpriteName = skin.iconName;
        }

        ShowEquipHero(_equIsDressing);
        Show(true);
    }

    public void ShowEquipHero(bool isShow) => _heroParPoint.Active = isShow;

    public void On_ClickIcon()
    {
        // A worn copy isn't taken here: the question gets RefrHeroBreakUI as its callback, the
        // same method that an unworn copy reaches directly.
        if (_equIsDressing)
        {
            ShowDressTipUI();
            return;
        }

        if (SublineTaskManager.Instance.startTaskId == 12901)
            SublineTaskManager.Instance.GoOn(6);
        RefrHeroBreakUI();
    }

    /// <summary>Asks before somebody loses what they wear.</summary>
    public void ShowDressTipUI() => CommonBomBoxUI.Instance(Question).SetInfo(TI18N.GetLang(100227),
        TI18N.GetLang(UIForgeCtrl.Instance == null ? 100225 : 100226), TI18N.GetLang(100228), TI18N.GetLang(100229), null,
            RefrHeroBreakUI);

    /// <summary>This is the copy.</summary>
    public void RefrHeroBreakUI()
    {
        if (_eBItemData is not { } copy)
            return;
        // Each page is told only if it is there, so the same list serves both the breakthrough and
        // the forge.
        HeroThrough.Instance.Alive()?.RefreshMaterialUIData(copy, true);
        HeroBreakEquipUI.HideInstance();
        HeroBreakEquipUI.Guide((12406, 6), (12408, 8));
        // The forge's first slot takes the copy along with its wearer's id, which is 0 when nobody
        // wears it.
        if (UIForgeCtrl.Instance.Alive()?.iconViews is [var slot, ..])
            slot.ChangeIcon(copy, copy.heroId);
    }

    public void OnDestroy()
    {
        // The copy is let go too, so that a late answer to the question finds none and
        // RefrHeroBreakUI returns at once.
        _equTran.Alive()?.Destroy();
        (_equTran, _eBItemData) = (null, null);
    }
}
