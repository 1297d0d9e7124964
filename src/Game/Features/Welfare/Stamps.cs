using Harbour.Engine;

namespace Harbour.Game;

/// <summary>This month's stamps, wherever they are shown.</summary>
internal static class Stamps
{
    private static SingnData Data => playerData.GetInstance().singnData;

    /// <summary>The rewards of this month: those of its days, then those of its boxes.</summary>
    public static UISign_inNode[] Rows =>
        [.. Tables.Rows<UISign_inNode>().Where(static row => row.month == Data.SignInfo!.Month)];

    /// <summary>Asks the server how the player's stamps stand.</summary>
    public static void Ask(Action done, Action? refused = null) =>
        RewardClaim.Ask(MessageID.common_everyday_sign_list_req, [], reply =>
    {
        Data.SignInfo = new DailySigninInfo(reply);
        done();
    }, refused);

    /// <summary>Stamps the next place: for today, or for a day that was missed.</summary>
    /// <param name="isSeen">Whoever asks shows it.</param>
    public static void Add(uint request, bool isMadeUp, Action done, Action refused, bool isSeen = false) =>
        RewardClaim.Ask(request, [], reply =>
    {
        var info = Data.SignInfo!;
        var reward = GiftOf(Rows[info.SignCount]);
        info.Date = AscertainUtil.TryGetInt(reply, "sign_date", info.Date);
        info.SignCount++;
        info.ResignCount += isMadeUp ? 1 : 0;
        if (!isSeen)
        {
            AudioController.Instance.PlayUISound("confirm", false, true);
            RewardClaim.Show([reward]);
        }

        done();
    }, refused);

    /// <summary>The chests that so many stamps open and nobody has opened yet, by their numbers.</summary>
    public static IEnumerable<(int Number, ItemData Thing)> Chests(int stamps) =>
        Rows.Skip(UIDaySigninViewModel.Days).Take(UIDaySigninViewModel.AccumSignDays.Length - 1)
        .Select(static (row, at) => (Number: at + 1, Thing: RewardOf(row)))
        .Where(chest => stamps >= UIDaySigninViewModel.AccumSignDays[chest.Number - 1]
            && !Data.SignInfo!.AccumSignStatusList[chest.Number - 1]);

    /// <summary>What this player gets for a stamp: some days bring twice as much from a VIP level on.</summary>
    public static ItemData GiftOf(UISign_inNode row)
    {
        var reward = RewardOf(row);
        if (row.vip_limit > 0 && playerData.GetInstance().selfData.vip >= row.vip_limit)
            reward.Count *= 2;
        return reward;
    }

    public static ItemData RewardOf(UISign_inNode row)
    {
        var item = row.reward_money != 0
            ? GoodsDataOperation.Instance.SetItemDataByIdAndCount(GoodsDataOperation.Instance.GetMoneyId(MoneyType.Diamond),
                row.reward_money, "")
            : row.reward_prop is [var id, var count] ? GoodsDataOperation.Instance.SetItemDataByIdAndCount(id, (int)count, "")
            : null;
        return item ?? new ItemData();
    }
}

/// <summary>A place for a stamp in a row of them.</summary>
internal sealed record StampPlace(UISign_inNode Row, int Number, Action Stamped);

/// <summary>A stamp and its reward. Today's can be had by a touch; the others tell what they are.</summary>
public sealed class UISign_inItem : GUISingleItemList
{
    private const int VipOnly = 101304;

    public GUISingleButton icon;
    public GUISingleLabel count;
    public SceneObject Sign_inListOK, OK, VIP;

    private StampPlace? place;
    private ItemData item = new();

    private static DailySigninInfo Stamped => playerData.GetInstance().singnData.SignInfo!;

    private bool isCanGetItem => place!.Number == Stamped.SignCount && !Stamped.IsSignedToday;

    public override void Info(object? obj)
    {
        if (obj is not StampPlace shown)
            return;
        (place, item) = (shown, Stamps.RewardOf(shown.Row));
        Object.Find<Label>("Day").Text = $"{shown.Number + 1}";
        Object.Find<Label>("Name").Text = item.Node.name ?? "";
        Object.Find<Sprite>("Frame").SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        ItemLook.DrawIcon(icon.GetComponent<Sprite>()!, item);
        count.text = FerrowUtil.Amount(item.Count);
        VIP.Active = shown.Row.vip_limit != 0 && !UI_Setting.IsQuiet; // as the crown beside the name
        VIP.Find<Label>("VIPNum").Text = $"{TI18N.GetLang(VipOnly)}{shown.Row.vip_limit}";
        icon.onClick = OnIconClick;
        OK.GetComponent<GUISingleButton>()!.onClick = OnIconClick;
        ShowState();
    }

    private void ShowState()
    {
        OK.Active = isCanGetItem;
        Sign_inListOK.Active = place!.Number < Stamped.SignCount;
    }

    private void OnIconClick()
    {
        if (!isCanGetItem)
        {
            ItemLook.Tip(item);
            return;
        }

        OK.Active = false;
        Stamps.Add(MessageID.common_everyday_sign_req, isMadeUp: false, place!.Stamped, place.Stamped);
    }
}
