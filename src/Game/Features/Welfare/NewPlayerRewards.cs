/*
 * Lays out the login gifts of the first days as a grid with one column a day, and claims the
 * waiting ones with a single request. Show turns the table into DayGift cells and hands them to
 * multList; UINewPlayerRewardItem draws one such cell. The gift states come from the caller, which
 * is told through changed when the server has accepted or refused.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>All gifts of the first days at a glance, a column for each day. Those that wait can be taken together.</summary>
public sealed class NewPlayerRewards : Component
{
    public GUISingleMultList multList;
    public GUISingleButton closeBtn, claimBtn;

    internal void Show(Dictionary<int, GiftState> states, Action changed)
    {
        Object.Active = true;
        var days = StartWelfareModel.Rows.Select(static row => RewardClaim.Things(row.goodsItem)).ToArray();
        // The day with the most things sets the number of lines. Max needs at least one row in the
        // table.
        var lines = days.Max(static things => things.Count);
        multList.InSize(lines * days.Length, days.Length);
        // Cells run line by line, so a cell's index is line * days + day. With 7 days, index 8 is
        // the second thing of day 2. Days count from 0 here but from 1 in states.
        multList.Info([.. Enumerable.Range(0, lines).SelectMany(line => days.Select((things, day) =>
            new DayGift(things.ElementAtOrDefault(line), states.GetValueOrDefault(day + 1, GiftState.NotYet))))]);
        ItemData[] waiting = [.. days.Where((_, day) => states.GetValueOrDefault(day + 1, GiftState.NotYet) == GiftState.Waits)
            .SelectMany(static things => things)];
        // The button and the list of things shown after the claim both rest on the states given to
        // this call.
        claimBtn.SetState(waiting.Length > 0 ? ButtonState.Normal : ButtonState.Disabled);
        closeBtn.onClick = () => Object.Active = false;
        claimBtn.onClick = () =>
        {
            Object.Active = false;
            RewardClaim.Ask(MessageID.common_newbie_reward_req, [], _ =>
            {
                RewardClaim.Show([.. waiting]);
                changed();
            }, changed);
        };
    }
}

/// <summary>
/// Thing is null where a day has fewer things than the longest one; the cell is then hidden.
/// </summary>
internal sealed record DayGift(ItemData? Thing, GiftState State);

/// <summary>A thing among the gifts of the first days: how many, or the stars of a hero.</summary>
public sealed class UINewPlayerRewardItem : GUISingleItemList
{
    internal const int CardsToHeroes = 94_000_000;

    public GUISingleButton icon;
    public GUISingleLabel count;
    public SceneObject debris, grid, taken;

    public override void Info(object? obj)
    {
        if (obj is not DayGift { Thing: var item, State: var state })
            return;
        Object.Active = item != null;
        if (item == null)
            return;
        GetComponent<Sprite>()!.SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        ItemLook.DrawIcon(icon.GetComponent<Sprite>()!, item);
        // A hero card's id plus the offset is the hero's id. An unknown hero gives 0 stars, and
        // the count is shown instead.
        var stars = item.Node.types == (int)ItemType.HeroCard
            ? DatasManager.Instance.GetData<HeroPbData>(item.Id + CardsToHeroes)?.initStar ?? 0 : 0;
        foreach (var (at, star) in grid.Children.ToArray().Index())
            star.Active = at < stars;
        grid.GetComponent<Grid>()!.LayOut();
        count.text = stars > 0 ? " " : FerrowUtil.Amount(item.Count);
        ItemData.ShowCorner(debris.GetComponent<Sprite>()!, DataHelp.CheckCorner(item.Node.types));
        taken.Active = state == GiftState.Taken;
        icon.onClick = () => ItemLook.Tip(item);
    }
}
