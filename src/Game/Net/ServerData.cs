using Harbour.Engine;

namespace Oremond;

/// <summary>One game server of the server list.</summary>
public sealed partial class ServerData
{
    public string name = "";
    public int areaId;
}

/// <summary>The known servers, and the front to what is stored for the account.</summary>
public sealed partial class serverMgr
{
    private static serverMgr? instance;

    public static serverMgr GetInstance() => instance ??= new serverMgr();

    /// <summary>The chosen picture quality: 0 automatic, 1 low, 2 middle, 3 high.</summary>
    public int GetVideoNum()
    {
        NotYet.Built("serverMgr.GetVideoNum");
        return 2;
    }

    /// <summary>The account's number.</summary>
    public long GetMobile()
    {
        NotYet.Built("serverMgr.GetMobile");
        return 0;
    }
}
