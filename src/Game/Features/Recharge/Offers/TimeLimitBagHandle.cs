namespace Harbour.Game;

/// <summary>
/// Gift bags for a limited time: a new one presents itself as soon as the town is at rest, and its button there opens them again.
/// </summary>
public sealed class TimeLimitBagHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int Button = 102;

    /// <summary>Asks what is on offer, and shows it. Without a bag the button goes.</summary>
    public static void RequestTimeLimitBag() => RewardClaim.Ask(MessageID.condition_reward_list_req, [], static reply =>
    {
        var bags = TopUpPage.Maps(reply, "data").Select(static bag => new TimeLimitData
        {
            giftBagID = AscertainUtil.TryGetInt(bag, "activity_id", 0),
            expireTime = AscertainUtil.TryGetInt(bag, "expire_time", 0),
        }).ToArray();
        ShowButton(bags.Length > 0);
        if (bags.Length > 0)
            UITimeLimitBagPanel.Offer(bags);
        else
            Control.HideGUI(UIPanelID.UITimeLimitBagPanel);
    });

    public override void RegistAllHandle() => RegistHandle(MessageID.condition_reward_ret, static packet =>
    {
        if (!Succeeded(packet))
            return false;
        ShowButton(true);
        GUIManager.Instance.Enqueue(UIPanelID.UITimeLimitBagPanel);
        return true;
    });

    private static void ShowButton(bool isShown) =>
        EventManager.Instance.Trigger(new Evt_FunctionID(new TimeLimitData { giftBagID = Button }, isShown));
}
