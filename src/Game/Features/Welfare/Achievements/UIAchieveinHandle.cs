using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about achievements.</summary>
[PerAccount]
public sealed class UIAchieveinHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Achievements reached outside the city, to be told there.</summary>
    public static List<int> achievementIdList = [];

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_player_achievement_ret, GetAchievePanel);
        RegistHandle(MessageID.common_notice_achievement_reward_ret, GetAchieveinterface);
    }

    private static bool GetAchievePanel(CReadPacket packet)
    {
        if (packet.data == null || packet.GetInt("ret") != 0)
            return false;
        playerData.GetInstance().uiAchieveData.Take(packet.data);
        return true;
    }

    /// <summary>Something was achieved. It is told in the city; the toolbar there shows what came before.</summary>
    private static bool GetAchieveinterface(CReadPacket packet)
    {
        if (packet.GetInt("ret") != 0)
            return false;
        var id = packet.GetInt("achievementId");
        GameAnalyticsHelper.SendNewDesignEvent("PlayerInfo", "Achievement", "New", id);
        if (GameLibrary.IsMajorScene())
            AchieveIntfScrollVi.Tell(id);
        else
            achievementIdList.Add(id);
        return true;
    }
}
