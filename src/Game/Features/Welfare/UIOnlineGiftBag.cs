/*
 * Lists the day's gifts for online time, counts down to the next one and offers a dialog about it.
 * UIOnlineGiftBag.Refresh stores the server's reply in OnlineData and hands the list one
 * OnlineGift per row, from which an OnlineGiftBagItem draws itself. The shared currRewardId is
 * both the number of gifts taken and the index of the next one. A claim ends in the page's
 * Refresh, which builds the rows anew.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>All gifts of a day for minutes played. It is a page of the welfare panel.</summary>
public sealed class UIOnlineGiftBag : Component
{
    /// <summary>Asks how the gifts stand, and shows them.</summary>
    public void Refresh() => RewardClaim.Ask(MessageID.common_query_online_reward_req, [], reply =>
    {
        // Stored before the check for a closed page, since the dialog and the countdown read
        // OnlineData too.
        OnlineData.Take(reply);
        if (this == null)
            return;
        var list = Object.Find<GUISingleMultList>("GiftbagScrollView/MultList");
        object[] rows = [.. OnlineData.Gifts.Select((row, place) => new OnlineGift(row, place, this))];
        list.InSize(rows.Length, 1);
        list.Info(rows);
    });

    protected override void OnEnabled() => Refresh();
}

/// <summary>
/// Place counts from 0 and is compared with currRewardId. Page is carried along so that a cell can
/// reload the whole list after a claim.
/// </summary>
internal sealed record OnlineGift(OnlineRewardNode Row, int Place, UIOnlineGiftBag Page);

/// <summary>A gift for minutes played: the next one counts down.</summary>
public sealed class OnlineGiftBagItem : GiftBagItem
{
    private const int MinutesOnline = 100716;

    private Label countDownTime = null!;
    private OnlineGift? gift;
    /// <summary>
    /// The countdown last drawn. Info resets it to null, which equals no number, so a cell given
    /// another gift is sure to be drawn once.
    /// </summary>
    private long? left;

    public override void Info(object? obj)
    {
        if (obj is not OnlineGift shown)
            return;
        (gift, left) = (shown, null);
        countDownTime = Object.Find<Label>("CountDownTime");
        Show(shown.Row.online_time + TI18N.GetLang(MinutesOnline), OnlineData.Things(shown.Row), () => OnlineData.Claim(Refresh));
        Notices.Of(Object).Click = _ =>
        {
            // Compared at the time of the tap, so the dialog opens just for the gift that is next
            // at that moment.
            if (shown.Place == OnlineData.currRewardId)
                CityWays.OpenBeside(UIPanelID.UIOnlineRewardDialog);
        };
        SetItemState();

        void Refresh()
        {
            if (shown.Page != null)
                shown.Page.Refresh();
        }
    }

    protected override void OnFrame()
    {
        // Other cells hold 0 here, so just the next gift is looked at each frame, and that stops
        // once its countdown has reached 0.
        if (gift?.Place == OnlineData.currRewardId && left > 0)
            SetItemState();
    }

    private void SetItemState()
    {
        var taken = OnlineData.currRewardId;
        var isNext = gift!.Place == taken;
        var now = isNext ? OnlineData.Instance.GetCountDown() : 0;
        // OnFrame comes here every frame, so an unchanged number ends the work early.
        if (now == left)
            return;
        left = now;
        // With currRewardId 2, places 0 and 1 are taken, place 2 waits once its countdown is 0,
        // and place 3 onwards is not yet due.
        ShowState(gift.Place < taken ? GiftState.Taken : isNext && now == 0 ? GiftState.Waits : GiftState.NotYet);
        countDownTime.Object.Active = isNext && now > 0;
        if (!countDownTime.Object.Active)
            return;
        // Follows ShowState, so that the countdown stands alone whatever that call made visible.
        Object.Find("DontGet")!.Active = false;
        countDownTime.Text = TimeManager.Instance.GetTimeClockText(now);
    }
}

/// <summary>A closer look at the next gift for minutes played.</summary>
public sealed class UIOnlineRewardViewModel : GUIBase
{
    public RootContext View;

    public override UIPanelID GetUIKey() => UIPanelID.UIOnlineRewardDialog;

    protected override void OnLoad()
    {
        View.SetContext(new UIOnlineRewardContext());
        base.OnLoad();
    }
}

/// <summary>The next gift, and how many were taken today.</summary>
public sealed class UIOnlineRewardContext : DataContext
{
    public UIOnlineRewardContext()
    {
        // When all gifts are taken, currRewardId lies past the end, nothing is found and the list
        // stays empty.
        if (OnlineData.Gifts.ElementAtOrDefault(OnlineData.currRewardId) is { } next)
            RewardItems.Refill(OnlineData.Things(next).Select(static thing => new UIRewardItemContext(thing)));
    }

    /// <summary>
    /// Read once, when the context is made; an open dialog doesn't follow later changes.
    /// </summary>
    public DataProperty<int> TakenCountProperty { get; } = new(OnlineData.currRewardId);

    public DataProperty<int> TotalCountProperty { get; } = new(OnlineData.Gifts.Length);

    /// <summary>Both in one text, which also reads rightly from right to left.</summary>
    public DataProperty<string> TakenOfTotalProperty { get; } = new($"{OnlineData.currRewardId}/{OnlineData.Gifts.Length}");

    public DataList<UIRewardItemContext> RewardItems { get; } = [];

    public void CloseDialog() => Control.HideGUI(UIPanelID.UIOnlineRewardDialog);
}

/// <summary>A thing in a gift.</summary>
public sealed class UIRewardItemContext(ItemData item) : DataContext
{
    public readonly ItemData RawData = item;

    public DataProperty<string> RewardIconFrameProperty { get; } = new(ItemData.GetFrameByGradeType(item.GradeTYPE));

    public DataProperty<string> RewardIconProperty { get; } = new(item.IconName);

    public DataProperty<string> RewardIconAtlasProperty { get; } = new(item.Node.icon_atlas ?? "");

    public DataProperty<string> RewardNameProperty { get; } = new(item.Node.name ?? "");

    public DataProperty<int> RewardCountProperty { get; } = new(item.Count);

    public void OnClick() => ItemLook.Tip(RawData);
}
