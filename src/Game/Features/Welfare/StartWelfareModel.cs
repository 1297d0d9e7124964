namespace Harbour.Game;

/// <summary>The gifts for the first days on which the player comes.</summary>
internal static class StartWelfareModel
{
    /// <summary>A row for each day, from 1 on.</summary>
    public static NewPlayerRewardNode[] Rows => [.. Tables.Rows<NewPlayerRewardNode>()];

    /// <summary>Asks which day it is for the player, and how each gift stands.</summary>
    public static void Ask(Action<int, Dictionary<int, GiftState>> done, Action? refused = null) =>
        RewardClaim.Ask(MessageID.common_open_newbie_login_reward_list_req, [],
        reply => done(AscertainUtil.TryGetInt(reply, "day", 0), GiftStates.Read(reply)), refused);
}
