/*
 * Keeps the main city's screen and passes server messages on to four parts: tasks, role, chat and
 * settings. OnLoadData finds those parts, then sends its requests and starts a repeating look for
 * a gained level. ReceiveData picks the part by message ID and Tell delivers it, dropping it where
 * the part is null. CelebrateLevel feeds a level-up through that same ReceiveData once nothing
 * covers the city.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The screen of the main city: who the player is, the menu, the tasks and the talk. It hears the server's replies for its parts.
/// </summary>
public sealed class MajorCityDefaultPanle : GUIBase
{
    private const float LookPeriod = 0.5f;

    private UITaskTracker? task;
    private UIRole? role;
    private UIChat? chat;
    private UI_Setting? setting;

    /// <summary>
    /// An ID needs both an entry here and a case in ReceiveData: without the case it gets no
    /// further than the base class.
    /// </summary>
    protected override uint[] HearsOf =>
    [
        MessageID.common_change_hero_skin_ret, MessageID.common_offer_reward_mission_list_ret, MessageID.common_notice_common_ex_req,
        MessageID.common_notice_common_ret, MessageID.common_mission_list_ret, MessageID.common_mission_complete_list_ret,
        MessageID.common_ask_branch_mission_ret, MessageID.login_change_name_ret, MessageID.c_plsyer_Fixed_info_ret,
        MessageID.common_msg_notify, MessageID.common_query_online_reward_ret, MessageID.union_redpacket_notify,
        MessageID.union_query_redpacket_info_ret, MessageID.common_server_chat_friend_msg_notify_push,
        MessageID.common_server_chat_msg_notify, MessageID.common_player_levelup_notify, MessageID.common_set_current_hero_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.MajorCityDefaultPanle;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        switch (messageID)
        {
            case MessageID.c_plsyer_Fixed_info_ret or MessageID.common_query_online_reward_ret:
                Tell(setting, messageID);
                break;
            case MessageID.common_mission_complete_list_ret or MessageID.common_notice_common_ret
                or MessageID.common_notice_common_ex_req or MessageID.common_offer_reward_mission_list_ret
                or MessageID.common_ask_branch_mission_ret:
                Tell(task, messageID);
                break;
            case MessageID.login_change_name_ret or MessageID.common_change_hero_skin_ret or MessageID.common_set_current_hero_ret:
                Tell(role, messageID);
                break;
            // Two parts hear of a level. CelebrateLevel also comes through here, with no message
            // from the server.
            case MessageID.common_player_levelup_notify:
                Tell(role, messageID);
                Tell(setting, messageID);
                break;
            // While that panel is open, the reply stops here and the chat doesn't get it. This
            // case has to stand before the next one, which takes the same ID without a condition.
            case MessageID.union_query_redpacket_info_ret when Control.GetUIObject(UIPanelID.UIHaveJoinSocietyPanel) != null:
                break;
            case MessageID.common_server_chat_msg_notify or MessageID.common_server_chat_friend_msg_notify_push
                or MessageID.common_msg_notify or MessageID.union_redpacket_notify or MessageID.union_query_redpacket_info_ret:
                Tell(chat, messageID);
                break;
        }
    }

    protected override void OnLoadData()
    {
        Time.Factor = 1;
        task = BrevikUtil.FindCtrl<UITaskTracker>(Object, "UITaskTracker", true);
        role = BrevikUtil.FindCtrl<UIRole>(Object, "UIRole", true);
        chat = BrevikUtil.FindCtrl<UIChat>(Object, "UIChat", true);
        setting = BrevikUtil.FindCtrl<UI_Setting>(Object, "UISetting", true);

        // A missing control leaves the field null, so Tell skips it; only the object of that name
        // still has to be hidden.
        if (task == null)
            HideNotBuilt("UITaskTracker");
        if (chat == null)
            HideNotBuilt("UIChat");

        // Asked after the parts are found, since a list that arrived while task was null would be
        // lost.
        MessageController.Instance.Send(MessageID.common_mission_complete_list_req, C2SMessageType.Active);
        ClientSendDataMgr.GetSingle().GetRedDotSend().SendRedDotInfoRequest();
        UIAchieveAll.SendReq();
        Show();
        CallEvery(CelebrateLevel, LookPeriod, LookPeriod);
    }

    /// <summary>The city's screen lies below all others.</summary>
    protected override void SetDepthToTop()
    {
    }

    /// <summary>
    /// What the last look found. Two free looks in a row are needed, so a short gap between two
    /// screens doesn't count.
    /// </summary>
    private bool wasFree;

    /// <summary>A level gained in the city is celebrated once the player sees the city.</summary>
    private void CelebrateLevel()
    {
        // What has brought the level comes first, also when it is only about to be shown.
        var isFree = Global.isMainCityUpgrade && !Control.HasFullScreenUIActive() && UITaskRewardPanel.Instance == null;
        // With a look each 0.5 seconds: free at 0.5 is only noted, still free at 1.0 celebrates. A
        // panel at 1.0 sets it back, and the count starts over.
        if (!isFree || !wasFree)
        {
            wasFree = isFree;
            return;
        }

        // Both are cleared first, or the same level would be celebrated again at later looks.
        wasFree = false;
        Global.isMainCityUpgrade = false;
        ReceiveData(MessageID.common_player_levelup_notify);
        UIUpgrade.Celebrate();
    }

    /// <summary>A part that isn't built would be empty boxes.</summary>
    private void HideNotBuilt(string name)
    {
        // Where nothing bears the name, there is nothing to hide.
        if (Object.Find(name) is { } part)
            part.Active = false;
    }

    private static void Tell(GUIBase? part, uint messageID)
    {
        if (part != null)
            part.ReceiveData(messageID);
    }
}
