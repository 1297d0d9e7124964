using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Another player in town or on a field map, as the server describes them.</summary>
public sealed class RoleInfo
{
    public uint mapID;
    public uint keyID;
    public uint accID;
    public uint playID;
    public uint roleID;
    public int rc;
    public float posX, posY, posZ;
    public float orientX, orientY, orientZ;
    public string name = "";
    public int hp, maxHp;
    public int level = 1;
    public uint typeid;
    public uint type;
    public int title;
    public uint unionId;
    public string unionName = "";
    public long petid;
    public string petName = "";
    public long mount;
    public long skinId;
    public long areaId;

    /// <summary>The player's unit, once it stands there.</summary>
    public SceneObject? RoleObj;
}
