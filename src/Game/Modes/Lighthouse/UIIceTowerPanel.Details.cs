/*
 * Fills the right side of the screen for the chosen floor, and the daily rent of the highest one.
 * SetDetailData is the way in for a floor: it remembers the floor, words the title and button by
 * its kind and its distance from the player, then draws who waits there and what the first win
 * pays. Both reward grids go through Things, which reads the table's pairs, and Fill, which reuses
 * cells.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// What waits on the chosen floor, what it pays the first time, and the highest floor's rent.
public sealed partial class UIIceTowerPanel
{
    private const int Floor = 101906, Plain = 101907, Treasure = 102469, Boss = 102470;

    /// <summary>Shows a floor. Only the one above the highest that was won can be fought.</summary>
    public void SetDetailData(ThroneNode nodeData)
    {
        // The buttons for battle, replay and formation read this when pressed, so it must be the
        // floor on show.
        _curActiIceItem = nodeData;
        _batTitleLa.Text = TI18N.GetLang(Floor) + nodeData.player_lv.ToString(CultureInfo.InvariantCulture)
            + TI18N.GetLang(nodeData.yongYeLevelType switch
        {
            YongYeLevelType.RewardLevel => Treasure,
            YongYeLevelType.BossLevel => Boss,
            _ => Plain,
        });
        var isChest = nodeData.yongYeLevelType == YongYeLevelType.RewardLevel;
        InContent<Label>("RightAnchor/Tween/EnemyHead/Label").Text =
            TI18N.GetLang(isChest ? "lighthouse_what" : "lighthouse_who");
        // With layer 5, floor 5 gives 0 and is done, floor 6 gives 1 and can be fought, and floor
        // 7 gives 2 and must wait for the one below.
        var steps = nodeData.player_lv - State.layer;
        _battleBtn.text = TI18N.GetLang(steps < 1 ? "lighthouse_done" : steps > 1 ? "lighthouse_below" : isChest
            ? "lighthouse_open" : "UI_YZ_005");
        SetObjectState(_battleBtn, steps == 1);
        SetHeroLineUp(nodeData);
        SetFirstClearanceRewards(nodeData);
    }

    public void SetDailyRewards(ThroneNode nodeData) => Fill(_dailyRewardUIList, _dailyRewardGridPar, Things(nodeData.day_award));

    /// <summary>The day's rent waits, or was paid.</summary>
    public void ShowRent() => SetObjectState(_getRewardBtn, State.receive == 0);

    /// <summary>
    /// Each row of the table is an id and a count: {{7, 5}} becomes one thing with id 7 and count
    /// 5. No table gives an empty list.
    /// </summary>
    private static List<ItemData> Things(long[,]? pairs)
    {
        var things = new List<ItemData>();
        for (var i = 0; i < (pairs?.GetLength(0) ?? 0); i++)
            Add(things, pairs![i, 0], pairs[i, 1]);
        return things;
    }

    private static void Add(List<ItemData> things, long id, long count)
    {
        // An id without a row in ItemStateList is left out, so the list can be shorter than the
        // table.
        if (GameLibrary.Instance().ItemStateList.TryGetValue(id, out var row))
            things.Add(new ItemData(id) { Count = FerrowUtil.LongToInt(count), Name = row.name ?? "",
                Describe = row.describe ?? "", Types = row.types });
    }

    private void SetHeroLineUp(ThroneNode floor)
    {
        // Chest and boss floors aren't plain, so their hero stays null below and all the small
        // heads are hidden.
        var isPlain = floor.yongYeLevelType is not (YongYeLevelType.RewardLevel or YongYeLevelType.BossLevel);
        boxObj.Active = floor.yongYeLevelType == YongYeLevelType.RewardLevel;
        bossObj.Object.Active = floor.yongYeLevelType == YongYeLevelType.BossLevel;
        if (floor.yongYeLevelType == YongYeLevelType.BossLevel && floor.hero_id is [var boss, ..])
        {
            if (DatasManager.Instance.GetData<HeroPbData>((int)boss) is { } row)
                bossObj.Show(floor.peculiarityDescribe, row, floor);
            else
                Log.Error($"策划表有问题,英雄表中没有对应的ID:     {boss}");
        }

        foreach (var (place, cell) in heroList.Index())
        {
            // Places beyond the floor's heroes, and ids without a row, also give null and hide the
            // cell.
            var hero = isPlain && place < (floor.hero_id?.Length ?? 0)
                ? DatasManager.Instance.GetData<HeroPbData>((int)floor.hero_id![place]) : null;
            cell.curTrans.Active = hero != null;
            if (hero != null)
                cell.SetHeroData(hero, floor);
        }
    }

    private void SetFirstClearanceRewards(ThroneNode floor)
    {
        // Gold and diamonds are plain numbers on the floor, so they are made into things here and
        // come after the table's.
        var things = Things(floor.first_award);
        Add(things, GoodsDataOperation.Instance.GetMoneyId(MoneyType.Gold), floor.first_gold);
        Add(things, GoodsDataOperation.Instance.GetMoneyId(MoneyType.Diamond), floor.first_diamond);
        Fill(_firClearUIList, _firClearGridPar, things);
    }

    private void Fill(List<RewardItemUI> cells, Grid grid, List<ItemData> things)
    {
        // Cells are only added. If four things are followed by two, the last two cells are hidden
        // and kept for a later floor.
        while (cells.Count < things.Count)
            cells.Add(new RewardItemUI(Of("rewardItem").Copy(grid.Object)));
        foreach (var (place, cell) in cells.Index())
        {
            cell.Show(place < things.Count);
            if (place < things.Count)
                cell.SetItemData(things[place]);
        }

        // Comes last, once it is settled which cells are shown.
        grid.LayOutLater();
    }
}
