namespace Harbour.Game;

/// <summary>Takes the server's messages about achievements.</summary>
public sealed class UIAchieveinHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Achievements whose messages are to be seen.</summary>
    public static int num_now;

    /// <summary>Achievements reached outside the city, to be told there.</summary>
    public static List<int> achievementIdList = [];

    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_player_achievement_ret, MessageID.common_notice_achievement_reward_ret);
}
