/*
 * Shows the ways to supplies beside each other and hands the chosen one to the list of
 * difficulties. UIActivity asks the server for the list in OnLoadData; when an answer comes,
 * ReceiveData has UIActModeSelect redraw its items and then choose a way. A choice, by tap or by
 * ShowFirst, goes through OnItemClick, which sets m_touchIndex and the panel's type, moves the
 * frame and calls RefreshUI of ActDifficSelect. Open days and runs left come from
 * UIActivtityModel. The arrays modeItem, btnClick and Functions share one order, in which index 0
 * is way 1.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The ways to supplies beside each other, and the difficulties of the one that is chosen.</summary>
public sealed class UIActivity : GUIBase
{
    private static UIActivity? live;

    public UIActModeSelect ActModeSelect;
    public UIActDifficSelect ActDifficSelect;

    public static UIActivity? instance => live.Alive();

    /// <summary>The line-up of the way that is chosen.</summary>
    public OpenSourceType type { get; set; } = OpenSourceType.actGold;

    protected override uint[] HearsOf => [MessageID.pve_eventdungeon_list_ret, MessageID.pve_eventdungeon_flash_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIActivity;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        ActModeSelect.RefreshItem();
        ActModeSelect.ShowFirst();
    }

    protected override void OnLoad()
    {
        live = this;
        IsFullScreenUI = true;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
    }

    protected override void OnLoadData() => UIExpeditionMgr.RequesrDungonList();
}

/// <summary>The five ways.</summary>
public sealed class UIActModeSelect : Component
{
    /// <summary>
    /// Added to a way's number to get its OpenSourceType: way 1 becomes 3, way 5 becomes 7.
    /// </summary>
    private const int LineUpsBefore = 2;

    /// <summary>The functions that open the ways.</summary>
    private static readonly int[] Functions = [13, 92, 16, 93, 16];

    /// <summary>The map that was chosen last.</summary>
    public static int m_touchIndex;

    public Picture bg;
    public UIActivity activity;
    public GUISingleButton backBtn;
    public SceneObject selectFrame;
    public ActivityItem[] modeItem;
    public GUISingleButton[] btnClick;

    private UnitSheet? backdrop;
    /// <summary>
    /// Belongs to this component, whereas m_touchIndex is static and outlives it. A new panel
    /// therefore starts with the first open way and not with a map left over from an earlier one.
    /// </summary>
    private bool isChosen;

    /// <summary>Chooses a way by its map.</summary>
    public void OnItemClick(int map)
    {
        var way = LevelNumbers.WayOf(map);
        // Enter is asked only when functions aren't skipped, and a refusal leaves the earlier
        // choice as it was. The range check must come first, since way - 1 indexes Functions.
        if (way < 1 || way > modeItem.Length || !DataDefine.isSkipFunction && !CityWays.Enter(Functions[way - 1]))
            return;
        if (Tables.Row<MapNode>(map) is not { } row)
            return;
        (m_touchIndex, isChosen, activity.type) = (map, true, (OpenSourceType)(LineUpsBefore + way));
        selectFrame.SetParent(btnClick[way - 1].Object, Keep.Local);
        // The old sheet has to be rested before backdrop is overwritten, because afterwards
        // nothing here refers to it.
        backdrop.Alive()?.Rest();
        bg.Texture = ResourceManager.Instance.GetTexture2D(row.ordinary_bg_texture ?? "");
        backdrop = bg.Texture as UnitSheet;
        activity.ActDifficSelect.RefreshUI(row, (ActivityIndex)way);
    }

    /// <summary>Which ways are open today, and how often they can still be gone.</summary>
    public void RefreshItem()
    {
        foreach (var (i, item) in modeItem.Index())
        {
            item.SetBtnState(UIActivtityModel.IsOpen((ActivityIndex)(i + 1)),
                UIActivtityModel.TimesInfo((ActivityIndex)(i + 1)).LeftTimes);
            btnClick[i].Object.Find("Mask")!.Active = !IsUnlock2(i);
        }
    }

    /// <summary>Chooses the first way that is open; later the player's choice stays.</summary>
    public void ShowFirst()
    {
        // When no way is both unlocked and open, FirstOrDefault gives 0, so way 1 is tried and
        // OnItemClick decides whether it may be entered.
        var first = Enumerable.Range(0, modeItem.Length)
            .FirstOrDefault(static i => IsUnlock2(i) && UIActivtityModel.IsOpen((ActivityIndex)(i + 1)));
        OnItemClick(isChosen ? m_touchIndex : LevelNumbers.MapOf(first + 1));
        SublineTaskManager.Instance.GoOn(3);
    }

    protected override void OnStarted()
    {
        backBtn.onClick = static () =>
        {
            SublineTaskManager.Instance.Leave();
            UISceneEntry.Instance?.OnBackBtn();
            Control.HideGUI(UIPanelID.UIActivity);
        };
        foreach (var (i, button) in btnClick.Index())
        {
            var map = LevelNumbers.MapOf(i + 1);
            button.onClick = () => OnItemClick(map);
            if (Tables.Row<MapNode>(map) is { } row)
                modeItem[i].RefreshUI(row);
        }

        // Comes after the loop because SetBtnState shows the days that RefreshUI stores, and
        // because RefreshUI would write them over the runs left.
        RefreshItem();
    }

    protected override void OnDestroyed() => backdrop.Alive()?.Rest();

    private static bool IsUnlock2(int way) => DataDefine.isSkipFunction || CityWays.IsOpen(Functions[way]);
}

/// <summary>One of the ways.</summary>
public sealed class ActivityItem : Component
{
    /// <summary>
    /// Caps the day's index in DaysOf, where index 0 reads text 100462 and index 6 and beyond read
    /// 100468. An is_opened of [1, 0, 1] names texts 100462 and 100464.
    /// </summary>
    private const int Sunday = 6;

    public Label NameLabel, DesLabel;
    public Sprite Icon;
    public SceneObject maskObj;

    private string days = "";

    /// <summary>The sentence that names the days on which a way is open.</summary>
    public static string DaysOf(MapNode map) =>
        TI18N.GetLang(100459)
        + string.Join(TI18N.GetLang(100460),
            (map.is_opened ?? []).Index().Where(static day => day.Item == 1)
                .Select(static day => TI18N.GetLang(100462 + Math.Min(day.Index, Sunday))))
        + TI18N.GetLang(100461);

    public void RefreshUI(MapNode map)
    {
        NameLabel.Text = map.MapName ?? "";
        DesLabel.Text = days = DaysOf(map);
        Icon.SpriteName = map.MapId switch
        {
            30100 => "huangjinshanglu",
            30200 => "yaojishanglu",
            30300 => "musexiagu",
            30400 => "bingfengxuedi",
            _ => "zhaozeshidi",
        };
    }

    public void SetBtnState(bool isOpen, int times)
    {
        maskObj.Active = !isOpen;
        DesLabel.Text = isOpen ? TI18N.GetLang(102105) + times + TI18N.GetLang(102106) : days;
    }
}
