namespace Harbour.Game;

/// <summary>How far the player is with signing in, and with rewards for being online.</summary>
public sealed partial class SingnData
{
    public OnlineRewardInfo? OnlineRewardInfo;
}

/// <summary>Rewards of the first days.</summary>
public sealed partial class NewPlayerRewardList;
