namespace Harbour.Game;

/// <summary>The icon of a gift bag that is offered for a limited time.</summary>
public sealed class TimeLimitData
{
    public int giftBagID;
    public int expireTime;
}

/// <summary>A function's icon appears early, or a time-limited one ends.</summary>
public sealed class Evt_FunctionID : EventArgs
{
    public TimeLimitData? iconData;
    public bool IsShow;

    public Evt_FunctionID()
    {
    }

    public Evt_FunctionID(TimeLimitData iconData, bool isShow)
    {
        this.iconData = iconData;
        IsShow = isShow;
    }
}
