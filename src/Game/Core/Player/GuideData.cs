namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly GuideData guideData = new();
}

/// <summary>Where the player is in the guide for newcomers.</summary>
public sealed class GuideData
{
    /// <summary>Where the guide stood when the player came.</summary>
    public int guideId;

    public int scripId;
    public int typeId;
    public int stepId;

    /// <summary>The current step; 0 when none is active.</summary>
    public int uId;
}
