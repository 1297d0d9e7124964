/*
 * Shows which floors pay a reward for the first victory and lets the player claim it. SetUI stores
 * the panel as the instance, loads the icon pattern and hands the floors to CreateItems, which
 * sorts them and fills one FirstRwardItemView per floor. A claim only sends a request;
 * GetRewradResurt has to be called with the paid floor before its row changes and the list is
 * sorted again. Rows and icons are hidden and used again, so each drawing sets their contents
 * anew.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>How a floor's reward of the first time stands.</summary>
public enum FirstRewardBtnState { Reward = 0, NoReward = 1, AlreadyReward = 2 }

/// <summary>A floor that pays whoever gets past it for the first time.</summary>
public sealed class FirstRewardInfo
{
    /// <summary>
    /// Null when the table has no such id. The constructor only logs that, so users of the list
    /// must allow for it.
    /// </summary>
    public ThroneNode? node;

    /// <summary>The highest floor that the player has won.</summary>
    public int currLevel;
    /// <summary>
    /// Its number is also the first sort key of the panel: Reward 0, NoReward 1, AlreadyReward 2.
    /// </summary>
    public FirstRewardBtnState btnState;

    public FirstRewardInfo(long id)
    {
        node = Tables.Row<ThroneNode>(id);
        if (node == null)
            Log.Error($"frozenTower表中没有此ID:     {id}");
    }
}

/// <summary>What those who sleep on the floors leave to whoever wakes them.</summary>
public sealed class FirstRewardPanel : GUIBase
{
    private const string IconTemplate = "Prefab/UIPanel/iconPrefab";

    private static FirstRewardPanel? instance;

    public GUISingleButton backBtn;
    public Grid grid;

    /// <summary>Pattern of a row.</summary>
    public SceneObject item;
    public Label titleLabel;

    [NotContent] public SceneObject? iconPrefab;

    /// <summary>
    /// A sorted list of its own over the same info objects, so a state changed here is what the
    /// next drawing shows.
    /// </summary>
    private List<FirstRewardInfo> infos = [];

    /// <summary>The open panel.</summary>
    public static FirstRewardPanel? Instance => instance.Alive();

    public override UIPanelID GetUIKey() => UIPanelID.FirstRewardPanel;

    /// <summary>A floor has paid: its row moves down.</summary>
    public void GetRewradResurt(int floor)
    {
        // The floor is matched with player_lv, not with the id of the table row. An unknown floor
        // is logged and changes nothing.
        if (infos.Find(info => info.node?.player_lv == floor) is not { node: { } row } paid)
        {
            Log.Error($"{floor}服务器回复的此ID不正确");
            return;
        }

        // Must come before CreateItems, which sorts by this state.
        paid.btnState = FirstRewardBtnState.AlreadyReward;
        var things = new List<ItemData>();
        // A floor without an award counts as having no rows, and then no reward window opens.
        for (var i = 0; i < (row.first_clearance_award?.GetLength(0) ?? 0); i++)
            things.Add(FirstRwardItemView.Thing(row.first_clearance_award!, i));
        if (things.Count > 0)
            FerrowUtil.ShowReward(things, 0);
        CreateItems(infos);
    }

    /// <summary>The title, then the floors.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // The instance and the icon pattern have to be in place before CreateItems, because the
        // rows fetch the pattern through Instance.
        instance = this;
        backBtn.onClick = static () => Control.HideGUI(false);
        // The pattern itself stays hidden; CreateItems switches on each copy.
        item.Active = false;
        iconPrefab = ResourceManager.Instance.LoadPrefab(IconTemplate);
        if (uiParams is [var title, ..])
            titleLabel.Text = title?.ToString() ?? "";
        if (uiParams is [_, List<FirstRewardInfo> told, ..])
            CreateItems(told);
    }

    /// <summary>What can be taken comes first, what was taken last.</summary>
    private void CreateItems(List<FirstRewardInfo> told)
    {
        FerrowUtil.HideItem(grid);
        // By state, then by floor: floor 30 ready to claim stands before floor 10 already paid.
        // The new list is complete before it replaces the old one, so infos itself may be passed
        // in.
        infos = [.. told.OrderBy(static info => info.btnState).ThenBy(static info => info.node?.player_lv)];
        // A snapshot, since copying the pattern adds children to the grid during the loop.
        var rows = grid.Object.Children.ToArray();
        // Floors without an award are left out before counting, so the places have no gaps and
        // each fits an existing row or asks for a new copy.
        foreach (var (place, info) in infos.Where(static info => info.node?.first_clearance_award is { Length: > 0 }).Index())
        {
            var row = rows.ElementAtOrDefault(place) ?? item.Copy(grid.Object);
            row.Active = true;
            row.GetComponent<FirstRwardItemView>()!.Show(info);
        }

        grid.LayOut();
        // Sorting moves the rows, so the view is set back to its start.
        if (grid.Object.GetComponentAbove<ScrollView>() is { } view)
            view.ResetPosition();
    }
}

/// <summary>A floor with somebody large on it, and what they leave.</summary>
public sealed class FirstRwardItemView : Component
{
    private const int Floor = 101906, OfTower = 101907, Climbed = 101908, Claim = 100055;
    private const float IconGrowth = 1.2f;

    public SceneObject alreadyRewardSprite;
    public Grid grid;
    public GUISingleButton rewardBtn;
    public Sprite bossIcon;
    public Label tipLabel, ProgressLabel, rewardBtnLabel;

    /// <summary>
    /// The floor the row shows now. The click handler reads it, which lets a reused row claim for
    /// its new floor.
    /// </summary>
    [NotContent] public FirstRewardInfo? info;

    /// <summary>A row of a list of things and their counts.</summary>
    public static ItemData Thing(long[,] things, int row) => new(things[row, 0]) { Count = FerrowUtil.LongToInt(things[row, 1]) };

    /// <summary>
    /// Needs an info with a node and an award; CreateItems passes on only those.
    /// </summary>
    public void Show(FirstRewardInfo info)
    {
        this.info = info;
        var floor = info.node!;
        var number = floor.player_lv.ToString(CultureInfo.InvariantCulture);
        tipLabel.Text = TI18N.GetLang(Floor) + number + TI18N.GetLang(OfTower);
        ProgressLabel.Text = $"{TI18N.GetLang(Climbed)}{info.currLevel}/{number}";
        rewardBtnLabel.Text = TI18N.GetLang(Claim);
        if (floor.hero_id is [var boss, ..] && DatasManager.Instance.GetData<HeroPbData>((int)boss) is { } hero)
            HeroItemUI.DrawHead(bossIcon, hero);
        // A paid floor shows the sign in place of the button. Otherwise the button is visible, but
        // can be pressed only in the state Reward; NoReward leaves it disabled.
        alreadyRewardSprite.Active = info.btnState == FirstRewardBtnState.AlreadyReward;
        rewardBtn.Object.Active = info.btnState != FirstRewardBtnState.AlreadyReward;
        rewardBtn.SetState(info.btnState == FirstRewardBtnState.Reward ? ButtonState.Normal : ButtonState.Disabled);
        ShowThings(floor.first_clearance_award!);
    }

    /// <summary>
    /// Wired once per row rather than in Show, which runs again for each new drawing.
    /// </summary>
    protected override void OnCreated() => rewardBtn.onClick = OnRewardBtnClick;

    private void OnRewardBtnClick()
    {
        // Sends the floor number, the same player_lv by which GetRewradResurt finds the row.
        if (info?.node is { } floor)
            ClientSendDataMgr.GetSingle().GetIceTowerSend().GetItemReward(floor.player_lv);
    }

    private void ShowThings(long[,] things)
    {
        // Icons from an earlier floor are hidden first, so one with fewer things shows no
        // leftovers.
        FerrowUtil.HideItem(grid);
        for (var i = 0; i < things.GetLength(0); i++)
        {
            var icon = grid.Object.Children.ElementAtOrDefault(i);
            if (icon == null)
            {
                // The pattern belongs to the open panel; without it no further icons can be made
                // and the drawing ends.
                if (FirstRewardPanel.Instance?.iconPrefab is not { } pattern)
                    return;
                icon = pattern.Copy(grid.Object);
                // Only a new copy is enlarged; a reused icon already has this size.
                icon.LocalScale = new Vector3(IconGrowth, IconGrowth, 1);
            }

            icon.Active = true;
            icon.GetComponent<IconPrefabView>()!.Show(Thing(things, i), false, SovereignWelfareTipPosType.None);
        }

        grid.LayOutLater();
    }
}
