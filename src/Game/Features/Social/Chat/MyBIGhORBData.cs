namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly MyBIGhORBData horbData = new();
}

/// <summary>A call through the big horn.</summary>
public sealed class BigHorbData
{
    public long horbPlayerID;

    /// <summary>The caller's picture: a hero's look.</summary>
    public long iconNameId;

    public string playerName = "";
    public int vipLevel;

    /// <summary>Seconds since 1970.</summary>
    public long sendTime;
    public string chatText = "";
}

/// <summary>Horn calls, heard by everybody.</summary>
public sealed class MyBIGhORBData
{
    /// <summary>The call that is up; a newer one takes its place.</summary>
    public BigHorbData? mBigHorbData;
}
