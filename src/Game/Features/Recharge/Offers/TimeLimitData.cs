namespace Harbour.Game;

/// <summary>The icon of a gift bag that is offered for a limited time.</summary>
public sealed class TimeLimitData
{
    public int giftBagID;
    public int expireTime;
}
