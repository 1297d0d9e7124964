namespace Harbour.Game;

/// <summary>A guild's envelope, and who has taken what out of it.</summary>
public sealed class RedPackInfo
{
    public int id;

    /// <summary>Its kind, a row of the envelopes' table.</summary>
    public int tId;

    public int getnum;
    public List<GetRedPackPeopleInfo> infos = [];
}

/// <summary>Somebody who has taken their share.</summary>
public sealed class GetRedPackPeopleInfo
{
    /// <summary>1 gold, 2 diamonds.</summary>
    public int icontype;

    public long playerid;
    public long getTime;
    public string name = "";
    public int getnum;

    /// <summary>Place in the order in which they came, from 0.</summary>
    public int index;

    /// <summary>All shares are taken, so that it is known who was luckiest.</summary>
    public bool getall;

    /// <summary>Nobody got more.</summary>
    public bool isLuckiest;
}
