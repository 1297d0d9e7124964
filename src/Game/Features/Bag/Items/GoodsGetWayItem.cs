/*
 * Shows one source of an item and takes the player there. Info receives the source's id, and Kind
 * sorts it by range into a feature of the town, a story level, an unnamed range or an activity.
 * ShowFeature or ShowLevel then draws the name, the picture and whether the way is open. A click
 * goes through ClickSkip, which opens the goal or tells that it is closed, and then hides the list
 * of ways where fitting. For levels the answer is kept in isOpened between drawing and click; for
 * features it is worked out again.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A place where a thing can be found: whether it is open, and the way there.</summary>
public sealed class GoodsGetWayItem : GUISingleItemList
{
    /// <summary>
    /// The first parameter handed to the level panel, ahead of the level's id.
    /// </summary>
    private const int OpenLevelById = 2;
    private const int NameLayout = 110009;

    public GUISingleLabel isOpen;
    public GUISingleButton btn;

    private Label wayName;
    private Sprite daguanSprite;
    private SceneObject bossIcon;
    private SceneObject openSprite;
    private int id;
    /// <summary>
    /// Only ShowLevel can set this to true; it stays false for features, whose click does not read
    /// it.
    /// </summary>
    private bool isOpened;
    /// <summary>
    /// Where the level panel should return to; -1 stands for no such panel.
    /// </summary>
    private UIPanelID fromPanel;
    private object?[]? fromPanelParams;
    private ItemFromData? itemFromData;

    private enum Way { Feature, StoryLevel, Unnamed, Activity }

    /// <summary>The arcade has no door in town yet: then there is none here either.</summary>
    private bool IsNotSoldYet => UI_Setting.IsQuiet && (UIPanelID?)itemFromData?.gotoPage == UIPanelID.UIShoppingMallPanel;

    /// <summary>
    /// The arms are tried in order, so each bound starts where the one before ended: 99 is a
    /// feature, 100 already a story level. An id above Supplies counts as an activity.
    /// </summary>
    private Way Kind => id switch
    {
        < 100 => Way.Feature,
        < LevelNumbers.FirstNight => Way.StoryLevel,
        <= LevelNumbers.Supplies => Way.Unnamed,
        _ => Way.Activity,
    };

    /// <summary>The source's id, alone or with the panel to return to and its parameters.</summary>
    public override void Info(object? obj)
    {
        if (obj == null)
            return;
        (id, fromPanel, fromPanelParams) = obj is object?[] { Length: 3 } told
            ? (FerrowUtil.StringToInt(told[0]?.ToString()), told[1] as UIPanelID? ?? (UIPanelID)(-1), told[2] as object?[])
            : (FerrowUtil.StringToInt(obj.ToString()), (UIPanelID)(-1), null);
        // Looked up for every kind, but only features use it, and it may be null.
        itemFromData = DatasManager.Instance.GetData<ItemFromData>(id);
        // Reset first, because a cell filled again would otherwise keep the last level's answer
        // when the new id has no row.
        isOpened = false;
        if (Kind == Way.Feature)
            ShowFeature();
        else if (Kind != Way.Unnamed && Tables.Row<SceneNode>(id) is { } level)
            ShowLevel(level);
    }

    protected override void InitItem()
    {
        base.InitItem();
        wayName = Object.Find<Label>("WayName");
        daguanSprite = Object.Find<Sprite>("DaguanSprite");
        openSprite = Object.Find("OpenSprite")!;
        bossIcon = Object.Find("BossIcon")!;
        bossIcon.Active = false;
        btn.onClick = ClickSkip;
    }

    private void ShowFeature()
    {
        wayName.Text = itemFromData == null ? "" : TI18N.GetLang(itemFromData.languageid);
        daguanSprite.SpriteName = itemFromData?.iconName ?? "";
        openSprite.Active = false;
        // An unlock of 0, or no source row at all, means that no function has to be opened first.
        var function = itemFromData?.unlock ?? 0;
        var leadsThere = !IsNotSoldYet && (function == 0 || CityWays.IsOpen(function));
        isOpen.Object.Active = !leadsThere;
        // A shop that does not sell yet explains itself before any locked function does.
        if (!leadsThere)
            isOpen.text = IsNotSoldYet ? UI_Setting.SellsAt : CityWays.OpensAt(function);
        ShowButton(leadsThere);
    }

    private void ShowLevel(SceneNode level)
    {
        var isStory = Kind == Way.StoryLevel;
        wayName.Text = isStory && DataDefine.IsChinese ? StoryName(level) : level.SceneName;
        FerrowUtil.SetLabelConfig(wayName, NameLayout);
        daguanSprite.SpriteName = isStory ? "maoxian" : "huodong";
        RefreshOpenState(isStory ? IsStoryOpen(level) : IsActivityOpen(level));
        // Must follow RefreshOpenState, which has just written the general text for a closed way;
        // a story level replaces it with the level it waits for.
        if (isStory && !isOpened)
            isOpen.text = NextLevel.OpensAfter(level);
    }

    private string StoryName(SceneNode level)
    {
        if (string.IsNullOrEmpty(level.accessName))
            return "";
        // Odd ids get one text in brackets, even ids another without them, so the two are told
        // apart by the id alone.
        var kind = id % 2 == 1 ? $"({TI18N.GetLang(102108)})" : TI18N.GetLang(100742);
        return $"{level.accessName} - {level.SceneName}{kind}";
    }

    /// <summary>
    /// Open only if the map and the level both have an entry, the function numbered bigmap_id / 100
    /// is open and the star value is not negative. The division drops the rest: 10200 gives 102.
    /// Zero stars still count as open.
    /// </summary>
    private bool IsStoryOpen(SceneNode level) =>
        GameLibrary.mapOrdinary.TryGetValue(level.bigmap_id, out var stars) && stars.TryGetValue(id, out var star)
        && CityWays.IsOpen(level.bigmap_id / 100) && Global.GetStar(star) >= 0;

    /// <summary>
    /// The level's place in the list is its distance from the map's id, counted from 0: scene 30203
    /// on map 30200 has index 2. A missing list means closed, and an index outside the list does
    /// not throw.
    /// </summary>
    private static bool IsActivityOpen(SceneNode level) =>
        GameLibrary.eventsList.GetValueOrDefault(LevelNumbers.WayOf(level.bigmap_id))?.ElementAtOrDefault(level.SceneId
            - level.bigmap_id - 1) is { } stars
        && Global.GetStar(stars) >= 0;

    private void RefreshOpenState(bool open)
    {
        isOpened = open;
        openSprite.Active = open;
        isOpen.Object.Active = !open;
        if (!open)
            isOpen.text = TI18N.GetLang(100743);
        ShowButton(open);
    }

    /// <summary>A way that is closed has a lock for a button, which says why.</summary>
    private void ShowButton(bool leadsThere)
    {
        // The closed state still takes clicks, so that ClickSkip can tell why the way is shut.
        btn.SetState(leadsThere ? ButtonState.Normal : ButtonState.CanClickDisabled);
        btn.Object.Find("Lock")!.Active = !leadsThere;
        btn.Label!.Object.Active = leadsThere;
    }

    private void ClickSkip()
    {
        // Runs before the panel is hidden, since the shop's branch reads the sought item from that
        // panel.
        if (Kind == Way.Feature)
            GoToFeature();
        // GoTo is called only for levels and activities, and the panel stays if it returns false.
        // For the other kinds the first test is already true and the panel is hidden whatever
        // happened.
        if (Kind is not (Way.StoryLevel or Way.Activity)
            || (Kind == Way.Activity ? GoTo(100738, UIPanelID.UIActivity)
                : GoTo(100737, UIPanelID.UILevel, OpenLevelById, id, fromPanel, fromPanelParams)))
            Control.HideGUI(UIPanelID.UIGoodsGetWayPanel);
    }

    /// <summary>Goes there, or tells that the way is closed.</summary>
    private bool GoTo(int closed, UIPanelID panel, params object?[] parameters)
    {
        if (isOpened)
            CityWays.Open(panel, parameters);
        else
            Control.Tip(closed);
        return isOpened;
    }

    private void GoToFeature()
    {
        // The order matters: CityWays.Enter is asked last, and only when a goal exists, the shop
        // sells and a function is required.
        if (itemFromData is not { gotoPage: not 0 } way || IsNotSoldYet || way.unlock != 0 && !CityWays.Enter(way.unlock))
            return;
        var panel = (UIPanelID)way.gotoPage;
        // The society's door is chosen by SocietyManager, so the panel named in the row only marks
        // the case.
        if (panel == UIPanelID.UIHaveJoinSocietyPanel)
            CityWays.Open(SocietyManager.Single().Door, SocietyIndexType.Donate);
        else if (panel == UIPanelID.UIShoppingMallPanel && UIGoodsGetWayPanel.Instance is { } search)
        {
            // The shop opens on the shelf of the item sought, not on the row's tab. Without a live
            // search panel the last branch uses gotoTab instead.
            var (department, tab) = UIShopMallDataAssemble.ShelfOf(search.Item);
            CityWays.Open(panel, department, tab);
        }
        else
            CityWays.Open(panel, way.gotoTab);
    }
}
