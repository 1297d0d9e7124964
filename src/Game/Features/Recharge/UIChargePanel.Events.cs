/*
 * Runs the three event tabs of the bank. The constructor calls AskForEvents, which hides the tabs
 * and asks the server for the end times; the reply fills the ends dictionary and shows the tabs of
 * events still running. From then on Count, driven by the countdown clock, passes the remaining
 * time to the event window that is open. ShowEvent and CloseEvents switch between these windows
 * and the product list.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The events of the month, the week and the day: their tabs are there once the server has said when they end.
public sealed partial class UIChargePanel
{
    /// <summary>
    /// The order is a rule: tab index 1 opens the first entry, as index 0 is the product list. Key
    /// is the name under which the server sends the end.
    /// </summary>
    private static readonly (string Tab, string Key, UIPanelID Panel)[] Events =
    [
        ("SurpriseMonthBtn", "type9", UIPanelID.UIChargeMonthActivity),
        ("SurpriseWeekBtn", "type10", UIPanelID.UIChargeWeekActivity),
        ("ExcessRecommendBtn", "type11", UIPanelID.UIChargeDayActivity),
    ];

    /// <summary>
    /// Ends by tab name, on the scale of Time.RealSeconds. A tab without an entry gets no
    /// countdown.
    /// </summary>
    private readonly Dictionary<string, float> ends = [];

    private void AskForEvents()
    {
        tabs.GetBoxList();
        foreach (var (tab, _, _) in Events)
            Find("CheckBoxs/Grid/" + tab).Active = false;
        tabs.onClick = (index, _) => ShowEvent(index);
        RewardClaim.Ask(MessageID.common_surprise_event_recharge_time_left_req, [], reply =>
        {
            // The panel may be gone when the reply comes, and without the server's time no end can
            // be worked out.
            if (panel == null || !DateTime.TryParse(AscertainUtil.TryGetString(reply, "srvTime", ""),
                CultureInfo.InvariantCulture, out var now))
                return;
            foreach (var (key, told) in TopUpPage.Maps(reply, "timeLeft").SelectMany(static entry => entry))
            {
                if (Array.Find(Events, entry => entry.Key == key) is not { Tab: { } tab } || told is not JsonMap times
                    || !DateTime.TryParse(AscertainUtil.TryGetString(times, "endTime", ""), CultureInfo.InvariantCulture,
                        out var end) || end <= now)
                    continue;
                // Both times are the server's, so a wrong clock on the device does no harm. With
                // srvTime 12:00, endTime 13:30 and RealSeconds at 200, the end is 200 + 5400 =
                // 5600.
                ends[tab] = Time.RealSeconds + (float)(end - now).TotalSeconds;
                Find("CheckBoxs/Grid/" + tab).Active = true;
            }

            Find("CheckBoxs/Grid").GetComponent<Layout>()!.LayOut();
            Count();
        });
        if (CountdownManager.instance.Alive() is { } clock)
            clock.OnSecondNotifyEvent += Count;
    }

    /// <summary>Each second: what is left of the open event.</summary>
    private void Count()
    {
        // CloseUI doesn't unsubscribe this method; it does so itself at the first tick after the
        // panel is gone.
        if (panel == null)
        {
            if (CountdownManager.instance.Alive() is { } clock)
                clock.OnSecondNotifyEvent -= Count;
            return;
        }

        foreach (var (tab, _, id) in Events)
        {
            if (!ends.TryGetValue(tab, out var end))
                continue;
            var left = TimeSpan.FromSeconds(Math.Max(0, end - Time.RealSeconds));
            // The format holds only hours within a day, so days go in front: 93784 seconds give 1,
            // the word for days, and 02:03:04. After the end it stays at 00:00:00.
            var text = (left.Days > 0 ? left.Days + TI18N.GetLang(100042) : "")
                + left.ToString(@"hh\:mm\:ss", CultureInfo.InvariantCulture);
            if (Control.GetUI<MonthActivityBase>(id) is { Object.ActiveInTree: true } open)
                open.ShowLeft(text);
        }
    }

    private void ShowEvent(int index)
    {
        CloseEvents();
        Find("VipList").Active = index == 0;
        if (index > 0)
            Control.ShowGUI(Events[index - 1].Panel, EnumOpenUIType.HalfOrChild, false, null);
    }

    private static void CloseEvents()
    {
        foreach (var (_, _, id) in Events)
        {
            if (Control.GetUI<MonthActivityBase>(id) is not null)
                Control.HideGUI(id);
        }
    }
}
