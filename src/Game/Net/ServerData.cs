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

    /// <summary>The account's number.</summary>
    public long GetMobile()
    {
        NotYet.Built("serverMgr.GetMobile");
        return 0;
    }
}
