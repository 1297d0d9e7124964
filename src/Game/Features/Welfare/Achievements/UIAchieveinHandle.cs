/*
 * Registers handlers for two achievement replies. The panel reply fills the player's
 * uiAchieveData, while the reward notice puts its id in a shared static list and refreshes the
 * achievement panel if one is open.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about achievements.</summary>
[PerAccount]
public sealed class UIAchieveinHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Achievements to be told when the player is in the city and looks at it.</summary>
    public static List<int> achievementIdList = [];

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_player_achievement_ret, GetAchievePanel);
        RegistHandle(MessageID.common_notice_achievement_reward_ret, GetAchieveinterface);
    }

    private static bool GetAchievePanel(CReadPacket packet)
    {
        // A missing body or a non-zero ret ends here, so the stored achievement data stays as it
        // was.
        if (packet.data == null || packet.GetInt("ret") != 0)
            return false;
        playerData.GetInstance().uiAchieveData.Take(packet.data);
        return true;
    }

    private static bool GetAchieveinterface(CReadPacket packet)
    {
        if (packet.GetInt("ret") != 0)
            return false;
        var id = packet.GetInt("achievementId");
        GameAnalyticsHelper.SendNewDesignEvent("PlayerInfo", "Achievement", "New", id);
        achievementIdList.Add(id);
        // With no panel open this does nothing, but the id already waits in achievementIdList.
        UIAchieveAll.Instance?.Renew();
        return true;
    }
}
