using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What can follow or carry the player.</summary>
public enum MountAndPet { Null = 0, Mount = 1, Pet = 2 }

/// <summary>The player's mounts and the pets that are only for show.</summary>
[PerAccount]
public sealed partial class MountAndPetNodeData : Singleton<MountAndPetNodeData>
{
    /// <summary>The mount in use; 0 or less is none.</summary>
    public long currentMountID;

    /// <summary>The mount that the player sits on; 0 is none.</summary>
    public long goMountID;
    public long godefPetID;

    /// <summary>How many of a pet the player has, or whether they have a mount.</summary>
    public int GetMountOrPetCount(long id, MountAndPet type)
    {
        NotYet.Built("MountAndPetNodeData.GetMountOrPetCount");
        return 0;
    }

    /// <summary>1 when the player owns the hero that an item stands for. Their ids differ in the first three digits.</summary>
    public int GetHeroCount(long itemId)
    {
        var id = ItemLook.Number(itemId);
        var hero = FerrowUtil.StringToLong("201" + (id.Length > 3 ? id[3..] : ""));
        return playerData.GetInstance().herodataList.Exists(owned => owned.id == hero) ? 1 : 0;
    }
}
